// The server, ads, consent and the like.
#pragma once

#include "scenes/shared_assets.h"

// --- The server

NOTICE(GameEvent, backend_login_successful);
CHANNEL(GameEventData, send_loaded_user_data);              // BackendRecords
CHANNEL(GameEventData, send_loaded_user_data_specific);     // BackendRecords
CHANNEL(GameEventData, send_loaded_user_server_side_data);  // BackendRecords
// A notice, unlike the three channels just above: in tests, a raise without a listener is let
// pass.
NOTICE(GameEventData, send_title_data);                     // TextMap
CHANNEL(GameEvent, get_title_news);
NOTICE(GameEventData, send_title_news);        // std::vector<NewsItem>
CHANNEL(GameEvent, toggle_title_news_button);  // whether there are news
CHANNEL(GameEvent, show_cloud_save_overwrite_confirmation_panel);
CHANNEL(GameEvent, force_download_cloud_save_data);
NOTICE(GameEvent, logout_of_social_account);
NOTICE(GameEvent, backend_time_received);
// Success and failure are two notices, so whoever waits for the end of a download has to listen to
// both.
NOTICE(GameEvent, data_download_succeeded);
NOTICE(GameEvent, data_download_failed);
NOTICE(GameEvent, new_data_available);
// Fields are matched by their very class. A pointer to a SharedString called _backend_player_id
// would stay none, whether or not the two classes are related.
ASSET(SharedStringAdvanced, backend_player_id);
ASSET(SharedPlayerStatisticResult, player_statistics);
ASSET(SharedBool, social_account_is_linked);
ASSET(ServerTime, server_time);
ASSET(SharedTitleNewsData, title_news_data);

// --- Play time

NOTICE(GameEventString, day_played_string);  // days since the first
NOTICE(GameEvent, playtime_one_minute);
NOTICE(GameEventString, playtime_time_played);  // minutes
ASSET(Playtime, playtime);

// --- Consent, ads, reviews and notifications

CHANNEL(GameEvent, consent_done);
CHANNEL(GameEvent, consent_form_done);
NOTICE(GameEventString, consent_string);
CHANNEL(GameEvent, ads_sdk_initialized);
CHANNEL(GameEventData, show_internal_ad);      // InternalAdData
CHANNEL(GameEventData, grant_reward_from_ad);  // int
NOTICE(GameEvent, ad_watched_count_updated);
ASSET(SharedBool, analytics_is_ticked);
ASSET(SharedBool, advertising_is_ticked);
ASSET(SharedBool, ad_is_showing);
ASSET(AdRewardSettings, ad_reward_settings);
// Both units are of one class and have no further field names, so a component that calls its unit
// otherwise must be given the right one by hand.
ASSET(RewardedAdUnit, ad_gems);
ASSET(RewardedAdUnit, ad_fairy);
ASSET(InternalAdStrategy, ad_showcase);
ASSET(InternalAdStrategy, ad_breathing);
CHANNEL(GameEvent, show_ask_to_review_prompt);
NOTICE(GameEventString, review_interaction);
NOTICE(GameEventString, notification_interaction_string);
ASSET(Notifications, local_notifications);
// So general a name can be claimed here because it counts just for pointers to Notifications.
FIELD(_notifications, local_notifications);

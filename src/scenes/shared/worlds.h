// What lies beyond one run of one world: other worlds, the prestige, skins and talents.
#pragma once

#include "scenes/shared_assets.h"

// --- Worlds

CHANNEL(GameEvent, show_world_selection_panel);
CHANNEL(GameEvent, show_world_conditions_panel);
CHANNEL(GameEvent, ask_to_restart_world);
CHANNEL(GameEventData, show_notification_after_loading);  // RewardAlertInfo
ASSET(WorldContainer, selected_world);
// The container is the same under both names, so a world selected through one is seen through the
// other.
FIELD(_curr_selected_world, selected_world);
ASSET(WorldScoreNone, world_score_none);
ASSET(SharedInt, hollow_clearings);
ASSET(TimeData, race_time);
ASSET(SharedBool, auto_call_waves);
FIELD(_auto_call_shared_bool, auto_call_waves);
NOTICE(GameEvent, world_unlocked);
NOTICE(GameEvent, world_conditions_met);
NOTICE(GameEventString, world_score);
NOTICE(GameEvent, stat_sheet_loaded);
NOTICE(GameEvent, new_stat_sheet_started);
ASSET(RunStatSheet, current_run);
// Planted and merged have one class and no further names, so a component that calls its field
// otherwise needs the right one set by hand.
ASSET(FloraTypeAndCostInfos, info_floratc_planted);
ASSET(FloraTypeAndCostInfos, info_floratc_merged);
NOTICE(GameEvent, update_towers);
NOTICE(GameEvent, hide_next_wave_indicator);

// --- The prestige

ASSET(PrestigeSettings, prestige_settings);
// A field must point to PrestigeSettings to get it, whatever boost its name speaks of.
FIELD(_prestige_boost_settings, prestige_settings);
ASSET(SharedBool, prestige_in_progress);
ASSET(IdleAttributeList, dawn_upgrades);
// These three are channels, so in tests each needs a listener when it is raised. The three after
// them are notices and may go unheard.
CHANNEL(GameEvent, prestige_start);
CHANNEL(GameEvent, show_prestige_confirm_panel);
CHANNEL(GameEvent, handle_prestige);
// Shares its stem with prestige_string, but a field gets this one only if it is a GameEvent called
// prestige or _prestige.
NOTICE(GameEvent, prestige);
NOTICE(GameEventString, prestige_string);
NOTICE(GameEvent, save_notification_prestige_custom);

// --- Skins and talents

CHANNEL(GameEventData, update_skins_with_requirement_data);  // Requirement
CHANNEL(GameEventData, show_skins_panel);                    // SkinManager
CHANNEL(GameEventData, show_skin_info_panel);                // SkinData
CHANNEL(GameEvent, refresh_skins_panel);
CHANNEL(GameEventData, show_talent_info_panel);  // TalentData
CHANNEL(GameEvent, show_talent_refund_confirm_panel);
CHANNEL(GameEvent, talent_refund_happened);
ASSET(TalentDatas, talent_datas);
ASSET(TalentData, dawn_glow);

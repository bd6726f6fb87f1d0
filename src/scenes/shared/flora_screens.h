// The journal, and the other screens about plants.
#pragma once

#include "scenes/shared_assets.h"

CHANNEL(GameEventData, open_flora_journal_to_entry);  // FloraData, FloraLine or FloraRank
CHANNEL(GameEvent, close_flora_journal);
CHANNEL(GameEvent, show_flora_production_info_panel);
CHANNEL(GameEvent, show_rested_xp_info_panel);
NOTICE(GameEvent, wild_flora_interaction_panel_closed);
CHANNEL(GameEventData, show_flora_rotation);  // FloraRotationAnimationData
CHANNEL(GameEvent, show_flora_rotation_random);
CHANNEL(GameEventData, show_meditation_circle);  // MeditationCircleData
CHANNEL(GameEvent, set_house_camera_active);     // whether it is on
ASSET(SharedBool, flora_rotation_animation_active);
ASSET(SharedBools, screen_blockers);  // while one is true, the counters, menus and panels are gone
ASSET(SharedBool, away_screen_enabled);
ASSET(SharedBool, player_phone_sleep_enabled);
ASSET(SharedFloat, player_away_threshold_mins);
ASSET(FloraDatas, flora_datas_starters);
ASSET(FloraSortOption, sort_by_line);
ASSET(FloraSortOption, sort_by_rank);

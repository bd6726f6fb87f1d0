// Fairies and minigames, whose news goes through their hub.
#pragma once

#include "scenes/shared_assets.h"

CHANNEL(GameEventData, fairy_tapped);              // the fairy
CHANNEL(GameEventData, treasure_goblin_spawned);   // the fairy
CHANNEL(GameEventData, treasure_goblin_returned);  // the fairy
NOTICE(GameEventData, treasure_goblin_caught);     // the fairy
NOTICE(GameEventString, treasure_goblin_interaction);
ASSET(TreasureGoblinSettings, fairy_settings);
ASSET(TreasureGoblinDatas, treasure_goblin_datas);

// --- Tilling and weeding

ASSET(MinigameInfos, valid_minigames);
ASSET(MinigameSpawnData, minigame_spawn_data);
ASSET(MinigameInfo, tilling_minigame);
ASSET(InteractionMode, mode_tilling);
ASSET(InteractionMode, mode_weeding);

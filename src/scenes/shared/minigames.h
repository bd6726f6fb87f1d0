// Fairies. The minigames' news goes through their hub.
#pragma once

#include "scenes/shared_assets.h"

CHANNEL(GameEventData, fairy_tapped);              // the fairy
CHANNEL(GameEventData, treasure_goblin_spawned);   // the fairy
CHANNEL(GameEventData, treasure_goblin_returned);  // the fairy
NOTICE(GameEventData, treasure_goblin_caught);     // the fairy
NOTICE(GameEventString, treasure_goblin_interaction);

// The player's level.
#include "scenes/shared/economy.h"

#include "economy/experience.h"
#include "scenes/garden/garden.h"
#include "scenes/wiring.h"

void AddEconomy(Garden& garden) {
    auto& experience = Put<XPSystemManager>(garden.scene, "XPSystemManager");
    experience._xp_system_persistent_player = xp_player;
    experience._player_gold = gold;
    When(gold_changed, experience, &XPSystemManager::Refresh);
    When(save_notification, experience, &XPSystemManager::Save);
}

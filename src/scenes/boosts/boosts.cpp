// Boosts, gifts, and what time away brings.
#include "scenes/boosts/boosts.h"

#include "boosts/early_boost.h"
#include "scenes/garden/garden.h"
#include "scenes/shared/app.h"
#include "scenes/shared/boosts.h"
#include "scenes/shared/economy.h"
#include "scenes/wiring.h"
#include "worlds/worlds.h"

void AddBoosts(Garden& garden) {
    auto& early = Put<BoostEarlyGame>(garden.scene, "BoostEarlyGame");
    early._currency = lumen;
    early._animation_curve = {{{0, 2}, {early._threshold, 1}}};

    AddBoostMenu(garden);
    AddGifts(garden);
    // A world that has an end is a race, in which neither the bank nor the moth helps.
    const bool is_race = current_world->Value()->gameplay_data->world_conditions != nullptr;
    AddTimeAway(garden, !is_race);
    if (!is_race)
        AddOffers(garden);
}

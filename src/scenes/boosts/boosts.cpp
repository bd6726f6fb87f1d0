// Boosts, gifts, and what time away brings.
#include "scenes/boosts/boosts.h"

#include "boosts/early_boost.h"
#include "scenes/garden/garden.h"
#include "scenes/shared/boosts.h"
#include "scenes/shared/economy.h"
#include "scenes/wiring.h"

void AddBoosts(Garden& garden) {
    auto& early = Put<BoostEarlyGame>(garden.scene, "BoostEarlyGame");
    early._currency = lumen;
    early._animation_curve = {{{0, 2}, {early._threshold, 1}}};

    AddBoostMenu(garden);
    AddGifts(garden);
    AddTimeAway(garden);
    AddOffers(garden);
}

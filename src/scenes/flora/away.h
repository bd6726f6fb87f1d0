// Growth while the player is away, and the screen that tells him of it.
#pragma once

struct Garden;

void AddGrowthWhileAway(Garden& garden);

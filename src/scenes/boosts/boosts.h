// The reasons to come back, in the order in which their buttons stand at the right edge.
#pragma once

struct Garden;

void AddBoostMenu(Garden& garden);
void AddGifts(Garden& garden);
// What has grown, the bank, and the moonlight.
void AddTimeAway(Garden& garden, bool with_bank);
void AddOffers(Garden& garden);

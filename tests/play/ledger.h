// All that the player has in the present world, to see that a restart neither loses nor doubles any of it.
#pragma once

#include <map>
#include <string>

using Ledger = std::map<std::string, double>;

Ledger CountTheGarden();
// Right after the game's start. No time passes for the garden until it is counted, so that nothing can grow or pay.
Ledger CountOnceLoaded();

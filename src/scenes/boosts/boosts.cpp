// Boosts, gifts, and what time away brings.
#include "scenes/garden/garden.h"

void AddBoosts(Garden&) {}

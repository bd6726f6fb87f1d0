// The player's level.
#include "scenes/garden/garden.h"

void AddEconomy(Garden&) {}

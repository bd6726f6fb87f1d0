// The bag, the store, and loot.
#include "scenes/garden/garden.h"

void AddInventory(Garden&) {}

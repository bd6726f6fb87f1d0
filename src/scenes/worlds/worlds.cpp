// What lies beyond one run of this world.
#include "scenes/garden/garden.h"
#include "scenes/worlds/world_list.h"

void AddWorlds(Garden& garden) {
    AddWorldList(garden.hud);
}

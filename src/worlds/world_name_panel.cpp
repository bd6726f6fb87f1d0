/*
 * Fills two labels once at the start, from the world and its gameplay data.
 */
#include "worlds/world_name_panel.h"

#include "worlds/worlds.h"

void WorldNamePanel::Started() {
    const WorldData& world = *_world_container->Value();
    _title->SetText(world.display_name());
    _subtitle->SetText(world.gameplay_data->display_name());
}

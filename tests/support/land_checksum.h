// The land of a new world as one number. The tests and the optimised benchmarks must both come to the same.
#pragma once

#include "engine/scene/scenes.h"
#include "gridmap/terrain/node_generator.h"
#include "gridmap/tile_grid.h"
#include "scenes/shared/gridmap.h"

inline constexpr uint32_t kMeadowChecksum = 3211519281, kHollowChecksum = 3920976845;

// Of the map's cells, and of each tree's and rock's look, place, size and turn.
inline uint32_t LandChecksum() {
    std::string land;
    tile_grid->tiles().ForEachCell([&](Coord cell) { land += tile_grid->tiles()[cell]->Name(); });
    for (NodeController* node : Scenes::Find<NodeGenerator>()->node_controllers()) {
        const SceneObject& look = node->object().Child(0);
        land += Format("{0} {1} {2} {3:F4} {4:F3};", look.made_from(), look.position().x, look.position().z,
                       look.local_scale().x, look.forward().x);
    }
    uint32_t sum = 2166136261u;
    for (char letter : land)
        sum = (sum ^ uint8_t(letter)) * 16777619u;
    return sum;
}

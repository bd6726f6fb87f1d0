// A map as a new player gets it: with the trees and rocks that its seed brings, and the world's first buildings.
#pragma once

#include "workshop/command.h"

struct MapSeedData;

inline const Command::Option kMapPictureOption{"--picture", "FILE.png", "also draws it, with all sections open"};

// Both start the game for each map, and say whether it found all in order.
bool ShowMap(Call& call, const MapSeedData& map, int stage);
// A row for each.
bool CompareMaps(Call& call, const std::vector<MapSeedData>& maps, int stage);

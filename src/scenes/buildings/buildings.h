// The pieces that AddBuildings is made of.
#pragma once

#include "scenes/garden/garden.h"

void AddBuildMenu(Garden& garden);
void AddBuildingPanels(Garden& garden);
void AddResearchPanels(Garden& garden);

// Names of materials.
inline constexpr char kJarLight[] = "jar_light";
inline constexpr char kBuildingGhost[] = "building_ghost";

// The pieces that AddBuildings is made of.
#pragma once

#include "scenes/garden/garden.h"
#include "scenes/kit/look.h"

void AddBuildMenu(Garden& garden);
void AddBuildingPanels(Garden& garden);
void AddResearchPanels(Garden& garden);

// For a line that helps to find a fault, and would only puzzle a player.
inline Label& AddUnseenLabel(Rectangle& place) {
    Rectangle& line = place.New("Unseen");
    line.object().SetActive(false);
    return line.Add<Label>();
}

// Names of materials.
inline constexpr char kJarLight[] = "jar_light";
inline constexpr char kBuildingGhost[] = "building_ghost";

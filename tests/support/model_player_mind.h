// What the model player sees in his garden, and what he makes of it. Nothing here changes anything.
#pragma once

#include <functional>
#include <span>
#include <vector>

#include "engine/core/vectors.h"
#include "gridmap/coord.h"

class BuildingData;
class FloraController;
class FloraData;
class InventorySpace;
class Item;
class MergeRecipe;
class Quest;
class ResearchSlot;
struct QuestActionDataRequirement;

namespace Mind {

// --- The garden

bool IsInHollow();
int SectionsOpen();
int Workers();
bool KnowsRank(int rank);
// The tutorial has come to this step, or there is none.
bool HasLearnt(const char* step);
InventorySpace& Bag();
// The world's random seed.
Item* SeedOfRank(int rank);

// Those that stand and fit, the highest rank first.
std::vector<FloraController*> Plants(const std::function<bool(FloraController&)>& fits);
int EmptyPlots();
float WayFromHouse(Vec3 place);
// The first cell of each free square of this width, the nearest to the house first.
std::vector<Coord> FreeSpots(int width = 1);

// --- Buildings

struct PlannedBuilding {
    const char *key, *tab;
};
// Those that he builds once, and could build now.
std::vector<PlannedBuilding> WaitingBuildings();
int WidthOf(const BuildingData& building);
// The cells that he keeps free: one, or while a large building waits the square that is easiest to clear.
std::vector<Coord> BuildingSite();

// --- Research and quests

// None while no greenhouse stands.
std::span<ResearchSlot* const> ResearchSlots();
ResearchSlot* FreeResearchSlot();
// Those that lack nothing but their lumen.
std::vector<FloraData*> KindsToResearch();
double LumenToResearch(const FloraData& kind);

// What the quest's present step still asks for.
std::vector<const QuestActionDataRequirement*> OpenActions(const Quest* quest);
// His ripe plants but those that a research or the main quest needs, the highest rank first. What is kept for a
// certain merge is free for that one.
std::vector<FloraController*> PlantsToSpare(const MergeRecipe* for_merge = nullptr);
// None when some are missing.
std::vector<FloraController*> Ingredients(const MergeRecipe& recipe, std::vector<FloraController*> out_of);
// So many of this seed are asked for by a research.
int SeedsOwed(const Item* seed);
// The highest seed that he holds and can pay, unless he lacks something that only a lower one leads to.
const Item* SeedToSow();
const Item* PackToBuy();

}  // namespace Mind

/*
 * Gives the garden's layers their names while the program starts, so that no other code has to
 * call for it. Files know the layers by these names, so a changed name no longer fits the files
 * that use the old one.
 */
#include "framework/garden_layers.h"

namespace {

// Nobody reads the constant: it is there for its initializer, which runs the lambda once.
[[maybe_unused]] const bool layers_have_names = [] {
    Layers::SetName(kTerrainObjectsLayer, "TerrainObjects");
    Layers::SetName(kNodesLayer, "Nodes");
    Layers::SetName(kBasesLayer, "Bases");
    Layers::SetName(kForSaleSignLayer, "ForSaleSign");
    Layers::SetName(kLightSourcesLayer, "LightSources");
    Layers::SetName(kEffectTargetsLayer, "EffectTargets");
    Layers::SetName(kGroundLayer, "Ground");
    Layers::SetName(kPlotsLayer, "Plots");
    Layers::SetName(kSeedsLayer, "Seeds");
    Layers::SetName(kFloraLayer, "Flora");
    Layers::SetName(kLootLayer, "Loot");
    Layers::SetName(kCellsLayer, "Cells");
    Layers::SetName(kCharactersLayer, "Characters");
    Layers::SetName(kExclusiveCellsLayer, "ExclusiveCells");
    Layers::SetName(kTutorialCellLayer, "TutorialCell");
    Layers::SetName(kVisitorsLayer, "Visitors");
    Layers::SetName(kMinigamesLayer, "Minigames");
    Layers::SetName(kPortraitLayer, "Portrait");
    Layers::SetName(kShowcaseLayer, "Showcase");
    return true;
}();

}  // namespace

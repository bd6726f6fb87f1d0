// A garden with its first section open, for tests that till, sow and merge.
#pragma once

#include "engine/scene/scenes.h"
#include "flora/plants/flora_manager.h"
#include "flora/plants_test.h"

class SoilTest : public PlantsTest {
protected:
    void SetUp() override {
        PlantsTest::SetUp();
        OpenSections(1);
        CloseNews();
    }

    static std::string TileAt(Coord cell) { return tile_grid->GetTileAtCoord(cell)->Name(); }

    // The nearest to where the player begins.
    static Coord FreeCell() {
        auto way = [](Coord cell) {
            return tile_grid->IsTileType(tile_explored, cell) ? glm::distance(PlaceOf(cell), PlaceOf(kHere)) : 1e9f;
        };
        return std::ranges::min(tile_grid_manager->grid().all_tile_coords(), {}, way);
    }

    static FloraController& Grow(const std::string& kind, bool is_ripe = true) {
        FloraController* plant = The<FloraManager>().SpawnFlora(Kind(kind), PlaceOf(FreeCell()), false, false);
        plant->object().SetActive(true);
        if (is_ripe)
            plant->ForceMature();
        return *plant;
    }

    // The kinds of all that is planted, sorted.
    static std::string Plants() {
        std::vector<std::string> kinds;
        for (FloraController* plant : active_flora_controllers->GetList())
            kinds.push_back(plant->flora_data->key);
        std::ranges::sort(kinds);
        return JoinTexts(kinds, " ", std::identity());
    }
};

// A garden with its first section open, for tests that till, sow and merge.
#pragma once

#include "economy/currency.h"
#include "engine/scene/scenes.h"
#include "flora/catalogue.h"
#include "flora/flora_controller.h"
#include "flora/flora_list.h"
#include "flora/flora_manager.h"
#include "gridmap/tile_grid_manager.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "support/garden_test.h"

class SoilTest : public GardenTest {
protected:
    void SetUp() override {
        GardenTest::SetUp();
        OpenSections(1);
        CloseNews();
    }

    template <class T>
    static T& The() {
        return *Scenes::Find<T>();
    }
    static FloraData* Kind(std::string_view key) { return Assets::Get<FloraData>(key); }
    static Vec3 PlaceOf(Coord cell) { return tile_grid_manager->grid().CoordToPosition(cell); }
    static Coord CellOf(const Component& thing) {
        return tile_grid_manager->grid().PositionToCoord(thing.object().position());
    }
    static std::string TileAt(Coord cell) { return tile_grid->GetTileAtCoord(cell)->Name(); }

    // The nearest to where the player begins.
    static Coord FreeCell() {
        auto way = [](Coord cell) {
            return tile_grid->IsTileType(tile_explored, cell) ? glm::distance(PlaceOf(cell), PlaceOf({9, 9})) : 1e9f;
        };
        return std::ranges::min(tile_grid_manager->grid().all_tile_coords(), {}, way);
    }

    static FloraController& Grow(std::string_view kind, bool is_ripe = true) {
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

// Plays with buildings, by taps.
#pragma once

#include "buildings/house.h"
#include "buildings/panels/build_menu.h"
#include "buildings/storage.h"
#include "economy/currency.h"
#include "gridmap/tile_grid_manager.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/gridmap.h"
#include "support/garden_test.h"

// Fixture for tests that put up buildings and work them by taps. A building is named by the key of
// its BuildingData asset; Data fetches that asset, and its type is what active_buildings is
// searched by.
class BuildingsTest : public GardenTest {
protected:
    static constexpr Coord kHouseCell{10, 10}, kJarCell{8, 11};

    static BuildingData& Data(const char* key) { return *Assets::Get<BuildingData>(key); }
    static BuildableObject* Standing(const char* key) { return active_buildings->FirstOfKind(Data(key).type); }
    static int Count(const char* key) { return active_buildings->CountOfKind(Data(key).type); }
    static int LevelOf(const BuildableObject* building) {
        // The cast is to a reference, so a building whose type has no levels throws std::bad_cast
        // here.
        return dynamic_cast<BuildingTypeUpgradeable&>(*building->building_type).GetLevel();
    }
    static bool IsFree(Coord cell) { return tile_grid_manager->IsLocationBuildable(cell, 1, 1); }

    void OpenTab(const std::string& tab) {
        Use("Menu/Build");
        Use("Tabs/" + tab);
    }
    // In the open tab.
    SceneObject& Offer(const char* key) {
        auto rows = Find("Panels/td_build").GetAllBelow<BuildingBuildPanel>();
        // Rows are told apart by the name they show. If the tab in use does not offer the
        // building, no row is left and at(0) throws.
        std::erase_if(rows, [=](auto* row) { return row->_name->text() != Data(key).GetName(); });
        return rows.at(0)->object();
    }
    SceneObject& BuyButton(const char* key) { return *Offer(key).FindBelow("Buy"); }
    // Until its ghost shows.
    void Buy(const std::string& tab, const char* key) {
        OpenTab(tab);
        Use(BuyButton(key));
    }
    // On this cell, or a large one on the four around its far corner.
    void Build(const std::string& tab, const char* key, Coord cell) {
        Buy(tab, key);
        // Asked for after Buy, so that the pixel belongs to the view in which the ghost is placed.
        // With size.x above 2 the tap goes 30 pixels further, to the corner that four cells share.
        const Vec2 pixel = ReachCell(cell);
        Use(Data(key).size.x > 2 ? pixel + Vec2(0, 30) : pixel);
        Confirm();
    }
    void Confirm() { Use("Placing/Confirm"); }
};

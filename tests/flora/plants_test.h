// For tests about plants that stand already: how they are sown is another story.
#pragma once

#include "economy/currency.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora/plants/flora_requests.h"
#include "flora/plants/resources.h"
#include "gridmap/tile_grid_manager.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "support/garden_test.h"

class PlantsTest : public GardenTest {
protected:
    // Free cells of the Meadow's first section.
    static constexpr Coord kHere{9, 9}, kThere{9, 8}, kYonder{8, 8};

    static int PlantCount() { return active_flora_controllers->value.Count(); }

    // Raises the game's own request and looks in the cell straight after, so the request has to be
    // carried out at once and the cell has to be free.
    static FloraController& Plant(const std::string& kind, Coord cell) {
        spawn_flora->Raise("Test", PlantedFloraRequest{Kind(kind), PlaceOf(cell)});
        return *Ref(PlantAt(cell));
    }
    static FloraController& Wild(const std::string& kind, Coord cell, float delay = 0) {
        spawn_wild_flora->Raise("Test", WildFloraRequest{Kind(kind), PlaceOf(cell), delay});
        return *Ref(PlantAt(cell));
    }
    // Stops at the first part that is missing and names it together with the whole text. Success
    // carries the text as well, so that a failed EXPECT_FALSE shows it too.
    static testing::AssertionResult Mentions(const std::string& text, std::initializer_list<const char*> parts) {
        for (const char* part : parts)
            if (text.find(part) == std::string::npos)
                return testing::AssertionFailure() << '"' << part << "\" is not in: " << text;
        return testing::AssertionSuccess() << text;
    }
    // The live record and not a copy: tests write to it to put a plant at a chosen point of its
    // life.
    static ResourceData& RecordOf(FloraController& plant) { return plant.flora_resource_controller->resource_data; }
};

// Where a player might think himself stuck.
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_requests.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "support/model_player.h"
#include "support/model_player_mind.h"

namespace {

struct DeadEndTest : ModelPlayer {};

// Fills each free spot with a ripe tulip_2 and the bag with daisies, then expects the player to
// get a tulip_1 out of it all the same.
TEST_F(DeadEndTest, AFullGardenAFullBagAndNoMoneyAreNone) {
    OpenFirstSection();
    Kind("tulip_2")->Discover(true);  // three of them merge only after a research
    for (Coord cell : Mind::FreeSpots()) {
        spawn_flora->Raise("test", PlantedFloraRequest{Kind("tulip_2"), PlaceOf(cell)});
        PlantAt(cell)->ForceMature();
    }
    while (Mind::Bag().HasSlotCapacity())
        Mind::Bag().Add(Kind("daisy_1")->item_flora(), 1);

    auto has_sprout = [] {
        return !Mind::Plants([](FloraController& plant) { return plant.flora_data == Kind("tulip_1"); }).empty();
    };
    // The condition takes his lumen away each time it is asked, so that he can't save up for a way
    // out.
    PlayUntil(3, [&] {
        lumen->Set(0);
        return has_sprout();
    });
    EXPECT_TRUE(has_sprout());
}

}  // namespace

// Each errand of the notice board hears of the deeds that a player really does.
#include "economy/currency.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_requests.h"
#include "gridmap/terrain/node_generator.h"
#include "gridmap/terrain_objects.h"
#include "gridmap/tile_grid_manager.h"
#include "inventory/inventory_space.h"
#include "inventory/items_reference.h"
#include "minigames/fairies.h"
#include "quests/quest.h"
#include "quests/quest_catalogue.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/quests.h"
#include "support/model_player.h"

namespace {

struct ErrandsTest : ModelPlayer {
    // Starts each daily errand, whatever state it was in, and keeps its first status line.
    // Uncounted compares with these lines later, so deeds done before this call don't count.
    void StartAllErrands() {
        for (QuestInfo* info : quest_infos_manager->GetCurrentlyValidQuests(QuestType::Daily)) {
            Quest* errand = quest_map->GetQuestById(info->id);
            errand->state = QuestState::CAN_START;
            info->StartQuest();
            first_lines.emplace_back(errand, LineOf(*errand));
        }
    }
    static std::string LineOf(const Quest& errand) { return errand.GetQuestStepState(0)->status; }
    // An errand has heard of a deed once the status of its first step reads differently from the
    // line kept at the start. The ids of the others are returned, so a failure names them.
    std::string Uncounted() const {
        std::string ids;
        for (const auto& [errand, line] : first_lines)
            if (LineOf(*errand) == line)
                ids += errand->info->id + " ";
        return ids;
    }
    static Coord PlantRipe(const char* kind) {
        // Takes the first explored cell, and there must be one, as the result is dereferenced.
        // Planting changes the kind of the cell, so the next call finds another.
        const Coord cell = *std::ranges::find_if(tile_grid_manager->grid().all_tile_coords(),
                                                 [](Coord one) { return tile_grid->IsTileType(tile_explored, one); });
        Kind(kind)->Discover(true);
        spawn_flora->Raise("test", PlantedFloraRequest{Kind(kind), PlaceOf(cell)});
        PlantAt(cell)->ForceMature();
        return cell;
    }

    std::vector<std::pair<const Quest*, std::string>> first_lines;
};

TEST_F(ErrandsTest, CountWhatThePlayerDoes) {
    OpenSections(3);
    for (const char* kind : {"daisy_1", "tulip_2", "tulip_4"})
        Kind(kind)->Discover(true);
    const Coord first = PlantRipe("tulip_3"), second = PlantRipe("tulip_3"), companion = PlantRipe("daisy_3");
    for (int i = 0; i < 3; ++i)
        PlantRipe("daisy_2");
    // The gifts come before the errands start, so that only what he does himself can change their
    // lines.
    player_inventory->Value()->Add(items_reference->Get("seed_meadow_2"), 3);
    gold->Add(100);
    lumen->Add(8000, true);
    StartAllErrands();
    // Guards the test against errands that silently drop out of the valid ones.
    ASSERT_EQ(first_lines.size(), 13u);

    // What he would do only much later.
    Play(1);
    CloseNews();
    UseCell(first);
    Use("Plant/Merge");
    UseCell(second);
    UseCell(companion);
    Use("Merging/Finish");
    Play(3);
    CloseNews();
    const auto& nodes = The<NodeGenerator>().node_controllers();
    // Picks a node on lit ground; at least one must exist in the three open sections.
    UseCell(CellOf(**std::ranges::find_if(
        nodes, [](NodeController* node) { return tile_grid_manager->IsIlluminated(CellOf(*node)); })));
    Use("Removal/Clear");
    The<TreasureGoblinManager>().SpawnLumenFairy();

    // His lumen is set back to 300 each time the condition is asked, and he stops as soon as each
    // errand has counted something.
    PlayUntil(15, [this] {
        lumen->Set(300);  // enough to merge, too little to spend his time on building
        return Uncounted().empty();
    });
    EXPECT_EQ(Uncounted(), "");
}

}  // namespace

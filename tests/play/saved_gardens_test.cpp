// The saved gardens keep up with the game. When this fails after a change of the saves, mend the game: players have
// such saves too. After a change of the content, tools/saved_garden makes them anew.
#include "support/saved_gardens.h"

#include "persistence/save_containers.h"
#include "persistence/save_files.h"
#include "support/model_player.h"
#include "support/model_player_mind.h"

namespace {

// Starts the game on saves that were laid beforehand. The kept gardens must show the expected
// sections and workers exactly, at least so many plants, and buildings that begin with the given
// list; then they are played on. A second fixture spoils numbers in a save before the start, and
// expects each to be named in the complaints, no plant to be lost, and a later restart to have
// nothing to complain of.
struct Saved {
    const char* garden;
    int sections, workers, least_plants;
    const char* buildings;
};
// GoogleTest finds this by its name and prints the garden's name for the parameter, where it would
// otherwise print raw bytes.
void PrintTo(const Saved& saved, std::ostream* out) {
    *out << saved.garden;
}

struct SavedGardenTest : ModelPlayer, testing::WithParamInterface<Saved> {
    // Done in the constructor, because the game starts in SetUp and has to find the save by then.
    SavedGardenTest() {
        BeANewPlayer();
        LaySavedGarden(GetParam().garden);
    }
};

TEST_P(SavedGardenTest, LoadsWholeAndCanBePlayedOn) {
    EXPECT_EQ(Mind::SectionsOpen(), GetParam().sections);
    EXPECT_EQ(Mind::Workers(), GetParam().workers);
    EXPECT_GE(Mind::Plants([](FloraController&) { return true; }).size(), GetParam().least_plants);
    std::string standing;
    // The order must be that of Saved::buildings, as the texts are compared from their beginning.
    // Further buildings at the end do no harm, but without the jar "house bower" would not match
    // "house jar".
    for (std::string key : {"house", "jar", "bower", "greenhouse", "stump", "dial", "board", "compost", "cottage"})
        standing += Standing(key.c_str()) ? key + " " : "";
    EXPECT_TRUE(standing.starts_with(GetParam().buildings)) << standing;
    PlayUntil(0.5);
}

INSTANTIATE_TEST_SUITE_P(, SavedGardenTest,
                         testing::Values(Saved{"early", 3, 2, 5, "house jar bower greenhouse"},
                                         Saved{"late", 10, 5, 60,
                                               "house jar bower greenhouse stump dial board compost cottage"}));

// The empty SetUp keeps the game from starting, so that the test can spoil the save first and call
// Start itself.
struct DamagedGardenTest : GardenTest {
    void SetUp() override {}
};

TEST_F(DamagedGardenTest, ImpossibleNumbersAreNamedAndNothingIsLost) {
    LaySavedGarden("early");
    const Loader file("game_key", "world_1");
    auto world = std::make_shared<UserDataWorld>();
    ASSERT_TRUE(file.Load(world));
    constexpr float kHuge = std::numeric_limits<float>::max();
    std::vector<std::string> damaged;
    // Notes the key of the first entry as a name that the complaints must contain, and returns a
    // reference, so that an assignment spoils the entry in place.
    auto first = [&](auto& field) -> auto& {
        damaged.push_back(field.Value().begin()->first);
        return field.Value().begin()->second;
    };
    world->loot.Set("lost loot", {"loot_coin", Vector3Simple(kHuge, 0, -kHuge), 1});
    // Nothing is assigned here, as the loot was added with its impossible place; just the first
    // key is noted.
    first(world->loot);
    first(world->flora).position.y = kHuge;
    first(world->seeds).position.y = -kHuge;
    first(world->tilled_plots).position.y = kHuge;
    first(world->buildings).position.y = -kHuge;
    first(world->npcs).position.y = kHuge;
    first(world->nodes).scale_factor = -kHuge;
    world->idle_attributes.Set("bag_slots", -3);
    world->ints.Set("house_level_house", std::numeric_limits<int>::min());
    world->doubles.Set("xp_worker_pim_xp_lifetime_xp", -5);
    world->doubles.Set("lumen", -7);
    // These go with the four numbers above: -3 bag slots, the least int as the house level, -5
    // experience and -7 lumen.
    damaged.insert(damaged.end(), {"level -3", "level -2147483648", "experience -5", "amount -7"});
    SaveBatch save;
    save.Add(file, *world);
    save.Write();

    Start();
    const std::string complaints = Complaints();
    for (const std::string& name : damaged)
        EXPECT_PRED_FORMAT2(testing::IsSubstring, name, complaints);
    // The plant with the impossible height is among those saved, so dropping it would show here.
    EXPECT_GE(Mind::Plants([](FloraController&) { return true; }).size(), world->flora.Value().size());
    Play(30);
    Restart();
    // Mending the numbers in memory alone would not do, as the spoilt ones would be loaded and
    // named again.
    EXPECT_EQ(Complaints(), "") << "it is mended for good";
}

}  // namespace

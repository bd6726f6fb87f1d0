// The saved gardens keep up with the game. When this fails after a change of the saves, mend the game: players have
// such saves too. After a change of the content, tools/saved_garden makes them anew.
#include "support/saved_gardens.h"

#include "support/model_player.h"
#include "support/model_player_mind.h"

namespace {

struct Saved {
    const char* garden;
    int sections, workers, least_plants;
    const char* buildings;
};
void PrintTo(const Saved& saved, std::ostream* out) {
    *out << saved.garden;
}

struct SavedGardenTest : ModelPlayer, testing::WithParamInterface<Saved> {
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
    for (std::string key : {"house", "jar", "bower", "greenhouse", "stump", "dial", "board", "compost", "cottage"})
        standing += Standing(key.c_str()) ? key + " " : "";
    EXPECT_TRUE(standing.starts_with(GetParam().buildings)) << standing;
    PlayUntil(0.5);
}

INSTANTIATE_TEST_SUITE_P(, SavedGardenTest,
                         testing::Values(Saved{"early", 3, 2, 5, "house jar bower greenhouse"},
                                         Saved{"late", 10, 5, 60,
                                               "house jar bower greenhouse stump dial board compost cottage"}));

}  // namespace

/*
 * Checks the catalogue of plant kinds against the lines it is built from, follows one discovery
 * through its events, notice and restart, and pins the random draw to test the amounts of loot.
 */
#include "engine/core/random.h"
#include "flora/merging/merge_patterns.h"
#include "flora/plants_test.h"
#include "inventory/loot.h"

namespace {

using CatalogueTest = PlantsTest;

TEST_F(CatalogueTest, AWorldHasItsOwnLinesAndRemembersWhatWasFound) {
    std::vector<FloraLine*> lines = Assets::Get<FloraLines>("meadow_lines")->Value();
    int kinds = 0;
    for (const FloraLine* line : lines)
        kinds += line->NumFlora();
    EXPECT_EQ(valid_flora->Value().size(), kinds);
    // The line that stands for all leaves the weeds out, while valid_flora above counts them.
    EXPECT_EQ(flora_line_all->NumFlora(), kinds - Kind("weed_1")->line->NumFlora());
    lines.insert(lines.begin(), flora_line_all);
    EXPECT_EQ(valid_flora_lines->Value(), lines);
    EXPECT_LT(Kind("tulip_1")->line->CompareTo(Kind("daisy_1")->line), 0);

    // An unfound kind hides its name but keeps its rank, and the next rank can't be researched
    // until this one is found.
    EXPECT_EQ(Kind("daisy_3")->GetName(), "Strange sprout III");
    EXPECT_FALSE(Kind("daisy_4")->ResearchRequirementsMet());
    Raised();
    Kind("daisy_3")->Discover(false);
    Kind("daisy_3")->Discover(false);
    EXPECT_TRUE(Raised().starts_with("flora_kind_discovered show_notification"));
    RunUntil([&] { return Sees("Daisy III discovered!"); }, 8);
    Restart();
    EXPECT_EQ(Kind("daisy_3")->GetName(), "Daisy III");
    EXPECT_TRUE(Kind("daisy_4")->ResearchRequirementsMet());
    EXPECT_EQ(flora_line_all->NumFloraDiscovered(), 2);
}

TEST_F(CatalogueTest, LuckDoublesTheRangeOfLoot) {
    auto units = [](double luck, int count) {
        // The next random draw is fixed to luck: 0.01 is under 0.05 and boosts the loot to 8 or
        // more, 0.9 leaves it at 6 or less. A count given by the caller, 4 below, stays as it is
        // even when boosted.
        Random::GiveNext({luck});
        double sum = 0;
        for (const Loot& loot : Kind("tulip_4")->GetLoot(count, 3, true)) {
            EXPECT_EQ(loot.is_boosted(), luck < 0.05);
            sum += loot.count();
        }
        return sum;
    };
    EXPECT_LE(units(0.9, 0), 6);
    EXPECT_GE(units(0.01, 0), 8);
    EXPECT_EQ(units(0.01, 4), 4);
}

}  // namespace

// Random ranges, and options with a name.
#include "ui/widgets/ranges.h"

#include "engine/core/random.h"
#include "support/engine_test.h"
#include "ui/texts/translations.h"

namespace {

// The fixture adds nothing of its own; it only gives these tests the set-up of EngineTest.
struct RangesTest : EngineTest {};

TEST_F(RangesTest, StepsAreRound) {
    struct Case {
        MinMaxFloat range;
        float drawn, result;
    };
    // The drawn number goes to the nearest step, and the step depends on the range. Up to 8 it is
    // a half, so 3.2 gives 3 and 3.3 gives 3.5; up to 0.2 it is finer, for 0.13 gives 0.1 where
    // halves would give 0.
    for (const Case& test : {Case{{0, 1}, 0.4f, 0.5f},
                             {{0, 1}, 0.6f, 0.5f},
                             {{0, 1}, 0.95f, 1},
                             {{0, 0.2f}, 0.13f, 0.1f},
                             {{0, 8}, 3.2f, 3},
                             {{0, 8}, 3.3f, 3.5f},
                             {{2, 2}, 2, 2}}) {
        Random::GiveNext({double(test.drawn)});
        EXPECT_FLOAT_EQ(test.range.GetInRangeWithStep(), test.result) << test.drawn;
    }
}

TEST_F(RangesTest, ReachFromOneEndToTheOther) {
    bool seen[3] = {};
    for (int i = 0; i < 100; ++i)
        seen[MinMaxInt(0, 2).GetInRange()] = true;
    EXPECT_TRUE(seen[0] && seen[1] && seen[2]);
    EXPECT_EQ(MinMaxInt(3, 3).GetInRange(), 3);
    // Each call draws an upper end and goes the given share of the way to it: 4 + 0.5 * (9 - 4) =
    // 6.5, and in the last one 4 + 0.25 * (6 - 4) = 4.5.
    Random::GiveNext({9, 9, 6});
    EXPECT_EQ(MinMaxInt(4, 9).GetBetweenRange(0.5f), 6) << "6.5 gives the even one";
    EXPECT_EQ(MinMaxInt(4, 9).GetBetweenRange(0), 4);
    EXPECT_FLOAT_EQ(MinMaxFloat(4, 8).GetBetweenRange(0.25f), 4.5f);
}

TEST_F(RangesTest, TheTranslationOfANameCounts) {
    auto* option = Assets::Create<StringOption>("fine");
    option->_display_name = "Fine";
    EXPECT_EQ(option->display_name(), "Fine");
    option->_translation_data = Assets::Create<TranslationData>("td_fine");
    option->_translation_data->text = "Fein";
    EXPECT_EQ(option->display_name(), "Fein");
}

}  // namespace

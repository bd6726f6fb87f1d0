/*
 * Takes an upgrade with two tiers through loading, buying, refunding and copying. One count of
 * levels runs across both tiers: 0 to 4 lie in the first, 5 to 14 in the second. Place shows the
 * tier and the level within it, so 7 reads as 1:2.
 */
#include "economy/idle_attribute.h"

#include "economy/currency.h"
#include "support/engine_test.h"

namespace {

struct IdleAttributeTest : EngineTest {
    void Start() override {
        gold = Assets::Create<Currency>("gold");
        speed = Assets::Create<IdleAttribute>("speed");
        speed->key = "speed";
        speed->_currency = gold;
        Attribute<double> value{1, 1, 0, Assets::Create<LinearIncreasing>("linear")};
        // Growing by 1.5 a level and cut to whole numbers, the prices are 10, 15, 22, 33 and 50.
        Attribute<double> cost{10, 1.5f, 0, Assets::Create<ExponentialIncreasing>("exponential")};
        speed->tier_attributes = {{.max_level = 5, .value = value, .cost = cost},
                                  {.max_level = 10, .value = value, .cost = cost}};
        speed->on_level_up.Add([this] { ++level_ups; });
    }
    // Tier and level.
    std::string Place() const { return Format("{0}:{1}", speed->index, speed->curr_tier_curr_level()); }

    Currency* gold = nullptr;
    IdleAttribute* speed = nullptr;
    int level_ups = 0;
};

TEST_F(IdleAttributeTest, ClimbsFromTierToTier) {
    struct Case {
        int saved;
        const char* place;
        int level;
    };
    for (const Case& test : {Case{0, "0:0", 0}, Case{4, "0:4", 4}, Case{7, "1:2", 7}, Case{40, "1:9", 14}}) {
        // 40 lies past the end and stops at the last level, 14. Loading tells no listener, or
        // level_ups would be above 1 further down.
        speed->LoadCascade(test.saved);
        EXPECT_EQ(Place(), test.place);
        EXPECT_EQ(speed->GetCascadeLevel(), test.level);
    }
    EXPECT_FALSE(speed->CanLevelUp());
    speed->LevelUp();
    EXPECT_EQ(Place(), "1:9");
    EXPECT_EQ(level_ups, 1) << "told, though nothing moved";

    speed->LoadCascade(4);
    EXPECT_TRUE(speed->NextLevelIsTierUp());
    speed->LevelUp();
    EXPECT_EQ(Place(), "1:0");
    EXPECT_EQ(speed->curr_cost(), 50) << "the price of the last level before";
    speed->LevelDown();
    EXPECT_EQ(Place(), "0:4");
}

TEST_F(IdleAttributeTest, BuysAsFarAsTheMoneyLasts) {
    gold->Value = 25;  // 10, 15, 22
    EXPECT_EQ(speed->CostFor(3), 47);
    EXPECT_EQ(speed->MaxCanPurchaseWith(25, 5), 2);
    // 25 pays for 10 and 15 but not for 22. The two levels are kept, and false says that the third
    // is missing.
    EXPECT_FALSE(speed->Upgrade(3, 1));
    EXPECT_EQ(Place(), "0:2");
    EXPECT_EQ(gold->Value, 0);
    speed->RefundAll();
    EXPECT_EQ(Place(), "0:0");
    EXPECT_EQ(gold->Value, 25);
    // A float scales the price of one level, where a whole number counts levels: 10 * 3 is too
    // dear, 10 * 0.5 leaves 20.
    EXPECT_FALSE(speed->Upgrade(3.0f));
    EXPECT_TRUE(speed->Upgrade(0.5f));
    EXPECT_EQ(gold->Value, 20);
}

TEST_F(IdleAttributeTest, ReplaysALifetimeAtOnce) {
    EXPECT_EQ(speed->LoadCascadeCost(5), 5);  // the first step costs 6, the price before the first level
    // 6 and 10 buy two levels, and the 3 left over can't pay the next price, 15.
    EXPECT_EQ(speed->LoadCascadeCost(6 + 10 + 3), 3);
    EXPECT_EQ(Place(), "0:2");
    EXPECT_LT(speed->LoadCascadeCost(1e300), speed->curr_cost());
    EXPECT_EQ(speed->GetCascadeLevel(), speed->NumTotalLevels());
}

TEST_F(IdleAttributeTest, CopiesHaveLevelsOfTheirOwn) {
    auto* worker = Assets::Create<CombinedIdleAttribute>("worker");
    worker->level = speed;
    worker->sub_attributes = {speed};
    // From here on the worker holds copies, so its load leaves speed at 0. GetLevel counts from
    // one, which turns 7 into 8.
    worker->InstantiateDataAssets();
    worker->Load(7);
    EXPECT_EQ(worker->GetLevel(), 8);
    EXPECT_EQ(speed->GetCascadeLevel(), 0);
    EXPECT_EQ(worker->GetIAByKeyContains("pee"), worker->sub_attributes[0]);
    EXPECT_EQ(worker->GetIAByKey("pee"), nullptr);
}

}  // namespace

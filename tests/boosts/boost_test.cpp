/*
 * Buys, uses, saves and reloads one boost while the clock is moved by hand, and checks the seconds
 * left and the factor it gives. A purchase adds 300 s up to 600 s in total, and its strength is
 * added to 1 to make the factor. Stronger purchases wait until the earlier ones have run out.
 * BoostLoader carries the boost between memory and the save of the world.
 */
#include "boosts/boost.h"

#include "economy/currency.h"
#include "support/engine_test.h"

namespace {

struct BoostTest : EngineTest {
    void Start() override {
        boost = Assets::Create<Boost>("compost");
        boost->key = "compost";
        boost->seconds_to_grant_per_purchase = 300;
        boost->max_seconds = 600;
        boost->boost_increase = 2;
        boost->_current_boost_value = Assets::Create<SharedFloat>("compost_factor");
        boost->currency_required = Assets::Create<Currency>("boost_gems");
        boost->currency_required->Value = 100;
        boost->cost = 10;
        // An end of now and no multipliers: nothing left, so the factor is 1.
        boost->Load({Clock::UtcNow()}, Clock::UtcNow(), {});
    }
    float Factor() const { return boost->_current_boost_value->Value(); }
    double Left() const { return boost->GetTimeRemaining().TotalSeconds(); }

    Boost* boost = nullptr;
};

TEST_F(BoostTest, GrantsOnlyTheTimeThereIsRoomFor) {
    EXPECT_EQ(Factor(), 1);
    boost->PurchaseBoost(1, 1);
    // The first number is the strength, the second how many are bought: 100 - 10 - 2 * 10 = 70
    // gems. The time would be 300 + 2 * 300 = 900 s and is cut to 600.
    boost->PurchaseBoost(3, 2);
    EXPECT_EQ(Left(), 600);
    EXPECT_EQ(boost->currency_required->Value, 70);
    EXPECT_EQ(Factor(), 2) << "the first purchase is still in force";
    EXPECT_FALSE(boost->PurchaseIsValid(1));
    Clock::Move(TimeSpan::FromSeconds(100));
    // 500 s are left, so only 100 of the 300 fit.
    boost->UseBoostItem();
    EXPECT_EQ(Left(), 600);
    Clock::Move(TimeSpan::FromSeconds(600));
    boost->UpdateMultiplier();
    EXPECT_EQ(Factor(), 1);
    EXPECT_FALSE(boost->is_active());
}

TEST_F(BoostTest, IsKeptWhereItBelongs) {
    auto* loader = Assets::Create<BoostLoader>("loader");
    loader->_valid_boosts = Assets::Create<SharedBoosts>("boosts");
    loader->_valid_boosts->_value = {boost};
    loader->_data_persistent = Assets::Create<UserDataPersistentContainer>("persistent");
    loader->_data_world = Assets::Create<UserDataWorldContainer>("world");
    loader->Load();
    boost->PurchaseBoost(3);
    EXPECT_EQ(Factor(), 4);
    loader->Save();
    EXPECT_TRUE(loader->_data_persistent->data->boosts.Value().empty());

    // Empties the boost in memory, so that what follows can only come from the save.
    boost->Load({Clock::UtcNow()}, Clock::UtcNow(), {});
    loader->Load();
    EXPECT_EQ(Left(), 300);
    EXPECT_EQ(Factor(), 4);

    for (int days_behind : {9, 0, 0, 9, 20, 0}) {
        const DateTime now = Clock::UtcNow();
        // Seen from nine days back, the end lies nine days ahead and is cut to 600 s.
        Clock::Move(TimeSpan::FromDays(-days_behind));
        loader->Load();
        EXPECT_EQ(Left(), days_behind ? 600 : 300) << "it must not last for days, nor be lost by a wrong clock";
        EXPECT_EQ(boost->increase_multipliers.front().item_1, boost->time_boost_ends()) << "nor its strength";
        // Saved under the wrong clock too: the next pass with 0 must still find 300 s, so the cut
        // may not reach the save.
        loader->Save();
        Clock::Set(now);
    }

    // An older save has the true end among the boosts.
    auto& saved = *loader->_data_world->data;
    const DateTime moved = Clock::UtcNow() - TimeSpan::FromDays(9);
    saved.boosts.Set("compost", moved);
    saved.boosts.Set("compost_true_end", Clock::UtcNow().AddSeconds(300));
    saved.boost_increase_multipliers.Set("compost", {{moved, 3}});
    loader->Load();
    EXPECT_EQ(Left(), 300);
    EXPECT_EQ(boost->increase_multipliers.front().item_1, boost->time_boost_ends());
}

}  // namespace

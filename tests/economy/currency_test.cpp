/*
 * Runs a currency against its save containers and checks what it holds, what it has earned in its
 * lifetime and what its listeners hear. Start builds a fresh lumen whose listener writes the
 * reported amounts to heard. Heard reads that log and empties it, so an expectation covers only
 * what came since the last read.
 */
#include "economy/currency.h"

#include "framework/event_channels.h"
#include "support/engine_test.h"

namespace {

struct CurrencyTest : EngineTest {
    void Start() override {
        lumen = Assets::Create<Currency>("lumen");
        lumen->key = "lumen";
        lumen->_data_persistent = Assets::Create<UserDataPersistentContainer>("persistent");
        lumen->_data_world = Assets::Create<UserDataWorldContainer>("world");
        lumen->_prestige_data_world = Assets::Create<UserDataWorldContainer>("next_run");
        lumen->on_currency_changed.Add([this](double amount) { heard += Format("{0} ", amount); });
    }
    std::string Heard() { return std::exchange(heard, {}); }

    Currency* lumen = nullptr;
    std::string heard;
};

TEST_F(CurrencyTest, FillsUpToItsCap) {
    SharedFloat* modifier = Assets::Create<SharedFloat>("modifier");
    modifier->_value = 1.5f;
    lumen->_currency_max_value_modifier = modifier;
    lumen->has_max_value = true;
    lumen->SetMaxValue(1000);
    // The cap is 1000 * 1.5 = 1500, so the second gain has room for only 10 of its 50. Listeners
    // still hear 50, and the lifetime sum leaves out even the 10 that fitted.
    lumen->Add(1490);
    lumen->Add(50);
    EXPECT_EQ(lumen->Value, 1500);
    EXPECT_EQ(lumen->Value_lifetime, 1490) << "what is cut off doesn't count";
    EXPECT_EQ(Heard(), "1490 50 ");
    lumen->Add(1);
    EXPECT_EQ(Heard(), "");
    // The first flag lets the sum pass the cap, the second keeps the listeners from hearing of it.
    lumen->Add(100, true, false);
    EXPECT_EQ(lumen->Value, 1600);
    EXPECT_EQ(Heard(), "");
}

TEST_F(CurrencyTest, PaysOnlyWhatIsThere) {
    lumen->Add(100, false, false);
    EXPECT_FALSE(lumen->Purchase(120));
    EXPECT_EQ(lumen->Value, 100);
    // By force the purchase takes the 100 there is, yet it reports the 120 asked for.
    EXPECT_TRUE(lumen->Purchase(120, true));
    EXPECT_EQ(lumen->Value, 0);
    lumen->Refund(20);
    EXPECT_EQ(Heard(), "120 ") << "a refund is no change that others hear of";
    EXPECT_EQ(lumen->Value_lifetime, 100);
}

TEST_F(CurrencyTest, MovesBetweenContainers) {
    lumen->_data_persistent->data->doubles.Set("lumen", 7);
    lumen->HandleLoad();
    EXPECT_EQ(lumen->Value, 0);
    // Without this flag a load ignores the 7 in the persistent container. Once ported, it is saved
    // to the world's.
    lumen->_port_data_if_it_exists = true;
    lumen->HandleLoad();
    EXPECT_EQ(lumen->Value, 7);
    EXPECT_TRUE(lumen->on_currency_changed.empty()) << "a load drops all listeners";
    lumen->HandleSave();
    EXPECT_EQ(lumen->_data_world->data->doubles.Get("lumen"), 7);
}

TEST_F(CurrencyTest, TiersAreToldOnce) {
    auto* tiers = Assets::Create<CurrencyAnalytics>("tiers");
    tiers->Currency = lumen;
    tiers->Currency_tier_reached = Assets::Create<GameEventString>("reached");
    tiers->Currency_tiers = {100, 1000, 10000};
    tiers->_data_persistent = lumen->_data_persistent;
    tiers->_data_world = lumen->_data_world;
    tiers->Load();
    lumen->Add(50);
    EXPECT_EQ(tiers->Curr_tier, 0);
    // 5000 passes both 100 and 1000, so one gain moves the tier from 0 to 2.
    lumen->Add(4950);
    EXPECT_EQ(tiers->Curr_tier, 2);
    tiers->Save();
    EXPECT_EQ(lumen->_data_world->data->ints.Get("lumen_multiple"), 2);
}

TEST_F(CurrencyTest, OldMoneyBecomesNew) {
    auto* gold = Assets::Create<Currency>("gold");
    gold->key = "gold";
    gold->_data_world = lumen->_data_world;
    auto* porter = Assets::Create<CurrencyPorter>("porter");
    porter->_currency_from = lumen;
    porter->_currency_to = gold;
    lumen->Set(0.005);
    porter->Do();
    EXPECT_EQ(gold->Value, 0);
    lumen->Set(100);
    porter->Do();
    EXPECT_EQ(gold->Value, 9);
    EXPECT_EQ(lumen->Value + lumen->Value_lifetime, 0);
    // The porter has saved the new sum itself, as nothing here calls HandleSave.
    EXPECT_EQ(lumen->_data_world->data->doubles.Get("gold"), 9);
    EXPECT_EQ(Complaints(), "porter Porting Currency lumen to gold; porter Porting Currency 100, 100; 1");
}

}  // namespace

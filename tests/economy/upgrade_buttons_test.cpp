/*
 * Drives two upgrade widgets the way a player would: one shows a single attribute, the other a
 * main attribute with others in tow. The fixture builds both on one card; a test then makes
 * attributes, hands them to Setup, adds gold, taps a button and compares the shown texts, the gold
 * left and the levels reached. Shown runs a frame before it reads, so that texts written during
 * that frame are seen. The expected balances count on gold starting each test at 0.
 */
#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "engine/canvas/canvas.h"
#include "scenes/kit/look.h"
#include "scenes/kit/upgrades.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/screens.h"
#include "support/garden_test.h"

namespace {

struct UpgradeButtonsTest : GardenTest {
    void SetUp() override {
        GardenTest::SetUp();
        SceneObject& root = SceneObject::New("Test");
        // Both widgets are put together while the root is off, and wake together once they are
        // complete.
        root.SetActive(false);
        Rectangle& card = Look::Card(ScreenCanvas::New("Levels", &root).New("Card").At(Spot::kCenter, {960, 900}));
        single = Upgrades::Single(card.New("Single").AlongTop(Upgrades::kSingleHeight, 40));
        combined = Upgrades::Combined(card.New("Combined").AlongBottom(0, 40), 2);
        root.SetActive(true);
    }

    // Each level is worth one more, and costs 10 gold.
    static IdleAttribute* NewAttribute(const std::string& name, std::vector<int> tiers, float first_value = 0) {
        auto* attribute = Assets::Create<IdleAttribute>(name);
        attribute->display_name = name;
        attribute->_currency = gold;
        auto* linear = Assets::Get<LinearIncreasing>("Lin");
        // Each number opens a tier with that many levels. Levels count from 0, so {2} leaves room
        // for one upgrade and {1} for none.
        for (int levels : tiers)
            attribute->tier_attributes.push_back({0, levels, {first_value, 1, 0, linear}, {10, 0, 0, linear}});
        return attribute;
    }
    std::string Shown(const char* what) {
        RunFrame();
        return Read(what);
    }

    Ref<IdleButton> single;
    Ref<CombinedIdleButton> combined;
    int upgrades = 0;
    Callback<> count_upgrade{[this] { ++upgrades; }};
};

TEST_F(UpgradeButtonsTest, OneAttributeRisesToItsEnd) {
    // 29.5 raised by the buff's 12.5% is 33.1875, shown as 33.19, and the step of 1 becomes 1.125,
    // shown as +1.13. The upgrade takes 10 of the 25 gold. After it 30.5 * 1.125 = 34.3125 is
    // shown as 34, and a dash and MAX replace the gain and the price.
    IdleAttribute* speed = NewAttribute("Speed", {2}, 29.5f);
    speed->buff_attribute = NewAttribute("Buff", {1}, 12.5f);
    single->Setup(count_upgrade, speed);
    single->SetActive(true);
    EXPECT_EQ(Shown("Single"), "Speed; 33.19; +1.13; +12.5%; 10; Upgrade");
    EXPECT_NE(WhyNot("Single/Upgrade"), "");
    EXPECT_EQ(single->_cost_text->color(), Color(Look::kRedText));
    gold->Add(25);
    Play(0.3);
    Tap("Single/Upgrade");
    EXPECT_EQ(Shown("Single"), "Speed; 34; --; +12.5%; MAX; Upgrade");
    EXPECT_EQ(single->_value_curr_level_text->text(), "t0 (1 / 1)");
    EXPECT_NE(WhyNot("Single/Upgrade"), "");
    EXPECT_EQ(gold->Value, 15);
    EXPECT_EQ(upgrades, 1);

    single->Setup({}, NewAttribute("Whole", {2}));
    EXPECT_EQ(Shown("Single"), "Whole; 0; +1; 10; Upgrade");
    // One level leaves no steps to measure progress by, 0 of 0, and the bar has to be full then.
    single->Setup({}, NewAttribute("One level", {1}));
    EXPECT_EQ(single->_fill_image->fill(), 1);
}

TEST_F(UpgradeButtonsTest, TheTopLevelIsNotTooDearAndGainsTurnLightAtNight) {
    IdleAttribute* too_dear = NewAttribute("Too dear", {2});
    // With no gold this Setup turns the price red. The next Setup on the same widget must take the
    // red back, as a finished attribute has no price to fall short of.
    single->Setup({}, too_dear);
    IdleAttribute* top = NewAttribute("Top", {1});
    single->Setup({}, top);
    combined->Setup({}, top, {}, false);
    combined->SetActive(true);
    EXPECT_EQ(single->_cost_text->color(), Color(Look::kText));
    EXPECT_NE(combined->_cost_text->color(), combined->_insufficient_cost_color);
    EXPECT_EQ(Shown("Combined/Buttons"), "MAX; Upgrade");
    RunFrame();
    EXPECT_EQ(single->_value_diff_text->color(), Color(Look::kPaleText)) << "a dash is no gain";

    single->Setup({}, too_dear);
    RunFrame();
    const Color by_day = single->_value_diff_text->color();
    EXPECT_GT(by_day.g, by_day.r);
    darkmode_enabled->SetValue(true);
    RunFrame();
    EXPECT_GT(single->_value_diff_text->color().g, by_day.g);
}

TEST_F(UpgradeButtonsTest, SkillsRiseWithTheLevelUpToWhatTheHouseAllows) {
    IdleAttribute *level = NewAttribute("Level", {3, 3}), *room = NewAttribute("Room", {3, 3}, 5);
    // With false as the fourth argument the main attribute alone is paid for and Room rises along
    // with it. The house stops them at level 2, so Max out costs 2 * 10 = 20, though the tiers
    // hold six levels.
    combined->Setup(count_upgrade, level, {room}, false, [] { return ExternalMaxLevel{2, "A larger house first"}; });
    combined->SetActive(true);
    EXPECT_EQ(Shown("Combined"), "1/3; Room; 5; +1; 20; Max out; 10; Upgrade");
    EXPECT_EQ(combined->_cost_text->color(), combined->_insufficient_cost_color);
    gold->Add(100);
    Play(1.1);
    if (const char* folder = std::getenv("GARDEN_PICTURES"))
        TakePicture().Save(folder + std::string("/upgrade buttons.png"));
    // Two levels are bought in one go, 100 - 20 = 80, and the callback runs once for the purchase,
    // not once a level.
    Tap("Combined/Upgrade all");
    EXPECT_EQ(gold->Value, 80);
    EXPECT_EQ(room->GetCascadeLevel(), 2);
    EXPECT_EQ(upgrades, 1);
    EXPECT_TRUE(Sees("A larger house first"));
    // Called directly, past the button and with 80 gold at hand: the house's limit has to hold
    // inside Upgrade too.
    combined->Upgrade();
    EXPECT_EQ(level->GetCascadeLevel(), 2);

    // Without the limit level 3 can be reached. Counted from 1 it is the fourth of 3 + 3, and it
    // opens the second tier, hence t1 and 4/6.
    combined->Setup({}, level, {room}, false);
    combined->SetActive(true);
    Tap("Combined/Upgrade");
    EXPECT_EQ(Shown("Combined/Level"), "t1.4/6");
}

TEST_F(UpgradeButtonsTest, AllLevelsAtOnceCostWhatTheHouseAllowsOfThem) {
    IdleAttribute *level = NewAttribute("Level", {9}), *room = NewAttribute("Room", {9});
    gold->Add(60);
    // With true each attribute has its price: three allowed levels at 10 make 30 for Level and 30
    // for Room, which uses up the 60 gold.
    combined->Setup({}, level, {room}, true, [] { return ExternalMaxLevel{3, "A larger house first"}; });
    combined->SetActive(true);
    EXPECT_EQ(Shown("Combined/Upgrade all"), "30\n30; Max out");
    Tap("Combined/Upgrade all");
    EXPECT_EQ(gold->Value, 0);
    EXPECT_EQ(level->GetCascadeLevel(), 3);
}

TEST_F(UpgradeButtonsTest, CombinedPricesNeedTheMoneyForAll) {
    IdleAttribute *level = NewAttribute("Level", {3}), *room = NewAttribute("Room", {3});
    // One level of both costs 10 + 10, so 19 is one short. UpgradeMax must then buy nothing,
    // rather than raise the one attribute that the gold would cover.
    gold->Add(19);
    combined->Setup({}, level, {room}, true);
    combined->SetActive(true);
    EXPECT_NE(WhyNot("Combined/Upgrade"), "");
    combined->UpgradeMax();
    EXPECT_EQ(gold->Value, 19);
    gold->Add(1);
    Play(1.1);
    Tap("Combined/Upgrade");
    EXPECT_EQ(gold->Value, 0);
    EXPECT_EQ(level->GetCascadeLevel() + room->GetCascadeLevel(), 2);
}

}  // namespace

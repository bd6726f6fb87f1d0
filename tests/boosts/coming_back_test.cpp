/*
 * Plays the game through its screens after time away: the clock is moved, cards are read and
 * buttons used by name, and the currencies show what was paid. Earnings wait on the Away, Rested
 * and Bank cards, while boosts, free gems, the moth's offers and the gifts each keep times of
 * their own. Those times have to survive a restart and, for several of them, a clock that was
 * turned. Gems link the parts: a button he can't afford leads to the menu with the free ones, and
 * the first card is still open behind it.
 */
#include "boosts/coming_back_test.h"

#include "boosts/bank.h"
#include "boosts/free_gems.h"
#include "boosts/gifts.h"
#include "boosts/panels/away_panel.h"
#include "boosts/panels/gift_calendar.h"
#include "boosts/panels/offer_panel.h"
#include "boosts/rested_xp.h"
#include "boosts/sampled_income.h"
#include "buildings/building_types.h"
#include "engine/canvas/image.h"
#include "engine/canvas/pointer_events.h"
#include "engine/platform/notification_center.h"
#include "engine/platform/platform.h"
#include "flora/kinds/flora_ranks.h"
#include "flora/plants/idle_maturity.h"
#include "framework/number_display.h"
#include "gridmap/tile_grid_manager.h"
#include "inventory/inventory_space.h"
#include "inventory/items_reference.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/services.h"
#include "support/everyday_warnings.h"
#include "worlds/worlds.h"

namespace {

// In hours, as ComeBackAfter takes them.
constexpr double kYears = 3 * 365 * 24;

// --- The return

TEST_F(ComingBackTest, AfterEightHoursTwoScreensComeInTurnAndTheBankWaitsAtItsButton) {
    is_welcomed_back_ = true;
    GiveDial();
    ComeBackAfter(8);
    rested_bonus->boost_capacity_requirement = 0;
    // Room for all that the card pays; otherwise the jars would cut it short.
    lumen->SetMaxValue(1e6);
    // Joins the names of the cards that can be seen, so a result of one name also says that no
    // other is open.
    auto open = [&] {
        Play(0.5);
        std::string names;
        for (const std::string screen : {"Away", "Bank", "Rested"})
            names += Sees(screen + "/Collect") ? screen : "";
        return names;
    };

    EXPECT_EQ(open(), "Away");
    EXPECT_EQ(Read("Away/Owned gems"), "100") << "it asks for some";
    const Vec3 collect = Find("Away/Collect").position();
    Use("Away/Collect");
    EXPECT_GT(lumen->Value, 10'000);
    EXPECT_FALSE(PointerEvents::IsTooSoon(collect)) << "he is at it, and can go on";

    // Without enough gems the menu comes over it, and it is still there afterwards.
    EXPECT_EQ(open(), "Rested");
    EXPECT_EQ(Find("Rested/Collect").position(), collect) << "whatever stands above it";
    EXPECT_TRUE(Mentions(Read("Rested"), {"4:00 / 4:00"}));
    EXPECT_FALSE(Says("Rested", "T: ") || Says("Rested", "“Collect” gives"));
    // The label has the full eight hours but isn't shown on the card, so it is read directly. What
    // counts stops at four.
    EXPECT_TRUE(Mentions(The<RestedXPPanel>()._time_played_text->text(), {"T: 8:00:0"}));
    // Read before collecting, which empties it. The comparison below has some slack, because
    // moonlight drains as soon as he has it.
    const double moonlight = rested_bonus->value_uncollected();
    Use("Rested/Boosted");
    Use("Free gems/Claim");
    Use("Boosts/Close");
    EXPECT_FALSE(Sees("Moonlight left"));
    Tap("Rested/Collect");
    EXPECT_NEAR(rested_xp->Value, moonlight, 400);
    EXPECT_EQ(open(), "");

    // The 36,000 in the bank fit into this room, so the card says nothing of a limit.
    lumen->SetMaxValue(lumen->Value + 50'000);
    Use("Bank button/Open");
    EXPECT_EQ(open(), "Bank");
    EXPECT_TRUE(Mentions(Read("Bank"), {"Bank Earnings", "Earnings Rate: 12,000 / hour", "03:00 / 03:00", "+36k"}));
    EXPECT_FALSE(Says("Bank", "room for"));
    double before = lumen->Value;
    Use("Bank/Boosted");
    // 2.5 times the 36,000. That is more than the room of 50,000, and is paid in full all the
    // same.
    EXPECT_NEAR(lumen->Value - before, 90'000, 1000);
    // 100 at the start, 100 free ones, and 100 paid here. Collecting the moonlight without the
    // boost cost nothing.
    EXPECT_EQ(boost_gems->Value, 100);
    EXPECT_FALSE(Sees("Bank button/Open"));

    Use("Moonlight left");
    EXPECT_TRUE(Says("Moonlight info/Rates", "200%; 150%; 200%"));
    Use("Moonlight info/Close");
    for (Coord cell : {kHere, kThere})
        PlantAt(cell)->Remove(false);
    Play(1);
    rested_xp->Set(rested_xp->max_value() / 4);
    EXPECT_EQ(rested_bonus->GetPercentLeftString(), "25%");
    // Drains to nothing within four seconds, and the button that shows it goes too.
    rested_xp->Set(3);
    Play(4);
    EXPECT_EQ(rested_xp->Value, 0);
    EXPECT_FALSE(Sees("Moonlight left"));

    // What was collected is not offered again.
    Restart();
    EXPECT_EQ(open(), "");
}

TEST_F(ComingBackTest, WhatIsNotTakenWaits) {
    is_welcomed_back_ = true;
    GiveDial();
    ComeBackAfter(3.5);
    Use("Away/Collect");
    Play(0.5);
    const double moonlight = rested_bonus->value_uncollected();
    // The room is 40 both times, but the card names it only under the maximum of 4000, where it is
    // a hundredth of the whole. Beside the usual maximum it says that the moonlight waits.
    rested_xp->Set(rested_xp->max_value() - 40);
    EXPECT_TRUE(Says("Rested", "It waits for you"));
    rested_xp->SetMaxValue(4000);
    rested_xp->Set(3960);
    EXPECT_TRUE(Says("Rested", "“Collect” gives 40"));
    RunFrame();  // the card has grown
    Use("Rested/Close");
    Use("Bank button/Open");
    // The jars are full. Nothing can be bought, and the button that would collect puts it off
    // instead, leaving the bank as it was.
    EXPECT_TRUE(Says("Bank", "room for 0"));
    EXPECT_NE(WhyNot("Bank/Boosted"), "");
    EXPECT_EQ(Read("Bank/Collect"), "Later");
    Use("Bank/Collect");

    // Gems are taken only while they can buy something, however the jars fill meanwhile.
    lumen->SetMaxValue(100'000);
    lumen->Set(0);
    Use("Bank button/Open");
    EXPECT_EQ(WhyNot("Bank/Boosted"), "");
    // Leaves room for 30,000 of the 36,000 while the card is open, so its buttons have to follow.
    lumen->Add(70'000);
    EXPECT_NE(WhyNot("Bank/Boosted"), "");
    EXPECT_EQ(Read("Bank/Collect"), "Collect");
    double given = 0;
    // Keeps the largest single amount that is announced, which may differ from what the jars take
    // in.
    const auto hearing = lumen->on_currency_given.Add([&](double amount) { given = std::max(given, amount); });
    Use("Bank/Collect");
    lumen->on_currency_given.Remove(hearing);
    EXPECT_EQ(lumen->Value, lumen->max_value());
    EXPECT_LE(given, 30'000) << "an errand would count the rest now and when it is fetched";
    lumen->Set(0);
    // 36,000 - 30,000 leaves about 6000 in the bank.
    Use("Bank button/Open");
    EXPECT_TRUE(Says("Bank", "+6.")) << "what didn't fit";
    Use("Bank/Collect");
    EXPECT_NEAR(lumen->Value, 6000, 1500) << "the plants give some, too";
    EXPECT_FALSE(Sees("Bank button/Open"));
    // Planted after the return and before the restart: the moonlight still uncollected must not be
    // reckoned anew with it.
    Plant("tulip_5", kYonder);
    Restart();
    EXPECT_TRUE(Says("Rested", "3:30 / 4:00"));
    EXPECT_EQ(rested_bonus->value_uncollected(), moonlight) << "a plant that came later adds nothing";
}

TEST_F(ComingBackTest, AClockThatIsTurnedTakesNothingAndLocksNothing) {
    auto take_all = [&] {
        // Raised so that full jars can't be the reason why nothing is paid.
        lumen->SetMaxValue(1e6);
        free_gems->HandleFreeGems("test");
        lumen_bank->Collect(false);
        Use("Gift button/Open");
        // Two days are enough, as no more than two gifts are taken here. A day whose button is
        // closed is passed over.
        for (const char* day : {"intro_1", "intro_2"})
            if (daily_reward_is_available->Value() && WhyNot(std::string(day) + "/Take").empty())
                Use(std::string(day) + "/Take");
        Use("Gifts/Close");
    };
    // Without plants, lumen comes only from what is taken.
    for (Coord cell : {kHere, kThere})
        PlantAt(cell)->Remove(false);
    ComeBackAfter(1);
    take_all();

    // A little back, and right again.
    ComeBackAfter(-10);
    const double light = lumen->Value;
    take_all();
    EXPECT_EQ(lumen->Value, light);
    ComeBackAfter(10);
    // 100 at the start and 100 free ones, claimed once.
    EXPECT_EQ(boost_gems->Value, 200);
    EXPECT_FALSE(free_gems->AreFreeGemsAvailable());
    EXPECT_LT(lumen_bank->GetMinutesAway(), 2);
    EXPECT_FALSE(lumen_bank->AbleToCollect());

    // Years ahead, and right again.
    ComeBackAfter(kYears);
    // 12,000 an hour for three hours, however long he was away.
    EXPECT_EQ(lumen_bank->GetCollectValue(false), 36'000);
    take_all();
    // Used while the clock is years ahead, so its end lies there too.
    BoostOf("boost_lumen").UseBoostItem();
    ComeBackAfter(-kYears);
    EXPECT_FALSE(daily_reward_is_available->Value());
    // Twenty hours are enough for the gems, the gift and the bank. None may wait for the far date
    // at which it was last taken, and the boost may not last until then.
    ComeBackAfter(20);
    EXPECT_TRUE(free_gems->AreFreeGemsAvailable());
    EXPECT_TRUE(daily_reward_is_available->Value());
    EXPECT_TRUE(lumen_bank->IsAtMax());
    EXPECT_FALSE(BoostOf("boost_lumen").is_active());
}

// With so much room, after so many returns at which he has closed the card, and by this button.
struct PaidAsShownTest : ComingBackTest, testing::WithParamInterface<std::tuple<double, int, std::string>> {
    // Leaves exactly this much room below a maximum of 100,000.
    void Empty(Currency& currency, double room) {
        currency.SetMaxValue(1e5);
        currency.Set(1e5 - room);
        RunFrame();  // the card has another height
    }
    // At once: the garden goes on meanwhile.
    double PaidBy(const std::string& button, Currency& currency) {
        double before = currency.Value, paid = 0;
        // Keeps the largest step between two changes. Small earnings of the garden come as steps
        // of their own and are not added to the payment.
        const auto hearing = currency.on_currency_changed.Add(
            [&](double) { paid = std::max(paid, currency.Value - std::exchange(before, currency.Value)); });
        Use(button);
        currency.on_currency_changed.Remove(hearing);
        return paid;
    }
};

TEST_P(PaidAsShownTest, OnEachCard) {
    const auto& [room, closed, button] = GetParam();
    is_welcomed_back_ = true;
    GiveDial();
    for (int i = 0; i < closed; ++i) {
        ComeBackAfter(8);
        Use("Away/Close");
    }
    ComeBackAfter(8);
    rested_bonus->boost_capacity_requirement = 0;
    boost_gems->Set(500);
    // Removed after the return, so that they count for the time away but add nothing between
    // reading a card and paying it.
    for (Coord cell : {kHere, kThere})
        PlantAt(cell)->Remove(false);
    for (const std::string card : {"Away", "Rested", "Bank"}) {
        Currency& currency = card == "Rested" ? *rested_xp : *lumen;
        if (card == "Bank")
            Use("Bank button/Open");
        rested_xp->Set(9);
        RunUntil([] { return rested_xp->Value < 9; });  // it drains again in a second
        Empty(currency, room);
        // Read before the button is used, which closes the card.
        const std::string shown = Read(card), full_button = card + "/" + button;
        if (!WhyNot(full_button).empty())
            continue;  // the bank sells nothing for which there is no room
        const double paid = PaidBy(full_button, currency);
        // Written by the converter into the form a card uses, so that the two texts can be
        // compared.
        const std::string amount = DisplayNumberConverter::ConvertNumber(paid, 10);
        const auto says = [&](const std::string& text) { return shown.find(text) != shown.npos; };
        // The cards word it differently: what fits, the room there is, or the full amount. If
        // nothing was paid, the card may also say that it waits.
        EXPECT_TRUE(says("“Collect” gives " + amount) || says("room for " + amount) || says("(" + amount + ")") ||
                    says("+" + amount) || (paid == 0 && says("It waits for you")))
            << amount << " of " << shown;
    }
}

// Twelve cases: three sizes of room, with and without closed cards, and both buttons.
INSTANTIATE_TEST_SUITE_P(, PaidAsShownTest,
                         testing::Combine(testing::Values(0, 2000, 1e5), testing::Values(0, 2),
                                          testing::Values("Collect", "Boosted")));

// --- Boosts and free gems

TEST_F(ComingBackTest, BoostsAreBoughtChangeTheGardenAndEnd) {
    // Empties the jars first, so the result is one gift of 5 times the factor now in force.
    auto gift_of_a_plant = [&] {
        lumen->Set(0);
        PlantAt(kHere)->AddResource(5, 0);
        Play(0.2);
        return lumen->Value;
    };
    auto finds_are_doubled = [] {
        // Eight finds in a row, because a single one could be doubled by luck. The values in the
        // vector are not used.
        return std::ranges::all_of(std::vector<int>(8), [](int) {
            return Assets::Get<FloraRank>("rank_2")->GetLoot(1, 1, true).at(0).is_boosted();
        });
    };
    // Its lumen would mix with the gift that is measured.
    PlantAt(kThere)->Remove(false);
    Play(1);
    EXPECT_EQ(gift_of_a_plant(), 5);
    EXPECT_FALSE(finds_are_doubled());

    Use("Top bar/Gems");
    EXPECT_TRUE(Mentions(Read("Boosts/Rows/boost_lumen"), {"Bright hour", "+ 5 min", "100"}));
    Use("Rows/boost_lumen/Buy");
    EXPECT_EQ(boost_gems->Value, 0);
    // He has gems again, so it isn't for lack of them that the button is closed.
    boost_gems->Set(100);
    EXPECT_NE(WhyNot("Rows/boost_lumen/Buy"), "") << "a double tap buys it once";
    boost_gems->Set(0);
    EXPECT_TRUE(Says("Rows/boost_lumen", "00:04:59"));
    EXPECT_NE(WhyNot("Rows/boost_loot/Buy"), "");
    grant_reward_from_ad->Raise("Test", 5.0f);
    grant_reward_from_ad->Raise("Test", 100);
    Use("Rows/boost_loot/Buy");
    EXPECT_EQ(boost_gems->Value, 0);
    EXPECT_FALSE(Sees("Rows/boost_compost")) << "there is no compost yet";
    Use("Boosts/Close");
    BoostOf("boost_compost").UseBoostItem();
    EXPECT_EQ(gift_of_a_plant(), 10);
    EXPECT_TRUE(finds_are_doubled());
    EXPECT_EQ(Read("Boost button/Factor"), "x2");

    // A stronger purchase waits for its turn, also over a restart.
    BoostOf("boost_lumen").PurchaseBoost(3);
    Restart();
    EXPECT_EQ(Read("Boost button/Factor"), "x2");
    // Takes it past the 300 s of the first purchase and about halfway through the second, which
    // gives 1 + 3 = 4 and leaves the ring half full.
    Pass(435);
    EXPECT_EQ(Read("Boost button/Factor"), "x4");
    EXPECT_NEAR(Find<Image>("Rings/boost_lumen/Fill").fill(), 0.5, 0.06);
    // Beyond both purchases. The compost boost lasts longer, so its ring stays.
    Pass(200);
    EXPECT_EQ(gift_of_a_plant(), 5);
    EXPECT_FALSE(finds_are_doubled());
    EXPECT_FALSE(Sees("Rings/boost_lumen/Fill"));
    EXPECT_TRUE(Sees("Rings/boost_compost/Fill"));
}

TEST_F(ComingBackTest, FreeGemsComeAfterTenMinutesAndThenEverySixHours) {
    Use("Boost button/Open");
    EXPECT_TRUE(Mentions(Read("Free gems"), {"every 6 hours", "00:09:", "100"}));
    EXPECT_NE(WhyNot("Free gems/Claim"), "");
    Use("Boosts/Close");
    EXPECT_FALSE(Sees("Boost button/Dot"));
    Pass(600);
    // The dot may come up to a minute after the gems.
    RunUntil([&] { return Sees("Boost button/Dot"); }, 61);

    Use("Boost button/Open");
    Use("Free gems/Claim");
    // Called past the closed button, it must give nothing either.
    free_gems->HandleFreeGems("another button");
    EXPECT_EQ(boost_gems->Value, 200);
    EXPECT_TRUE(Says("Free gems", "06:00:00"));
    EXPECT_FALSE(Sees("Boost button/Dot"));

    ComeBackAfter(3);
    Use("Away/Collect");
    Use("Boost button/Open");
    // Three of the six hours.
    EXPECT_NEAR(Find<Image>("Free gems/Bar/Fill").fill(), 0.5, 0.01);
    // With this flag a claim gives 200 in place of 100, so 200 become 400.
    Assets::Get<UserDataServerSideContainer>("save_server_side")->data->bools.Set("discord_user", true);
    Pass(3 * 3600);
    Use("Free gems/Claim");
    EXPECT_EQ(boost_gems->Value, 400);
}

// --- The moth

TEST_F(ComingBackTest, TheMothBringsOneOfferAtATime) {
    // Leaves nothing to chance: whichever offer is due does come.
    for (BoostSpecialOffer* offer : boost_special_offers->Value())
        offer->offer_chance = 1;
    // Moves the clock and asks at once, then gives the key of the offer the moth carries, if she
    // is there.
    auto comes_after = [&](double hours) {
        Clock::Move(TimeSpan::FromHours(hours));
        Moths().CheckForSpecialOffers();
        return Moth() ? Moth()->boost_special_offer()->key : "nobody";
    };
    EXPECT_EQ(comes_after(7), "nobody");  // the offers' own wait begins only now

    // Untapped she leaves, and makes room for the next.
    Assets::Get<BoostSpecialOffer>("offer_blaze")->duration_of_offer = 1;
    EXPECT_EQ(comes_after(6.1), "offer_blaze");
    Play(2);
    // Less than three hours after the last offer nobody comes; 0.2 hours more are enough.
    EXPECT_EQ(comes_after(2.9), "nobody");
    Assets::Get<BoostSpecialOffer>("offer_finds")->duration_of_offer = 3;
    EXPECT_EQ(comes_after(0.2), "offer_finds");

    // Opened, it holds until its timer ends.
    TapMoth();
    EXPECT_TRUE(Mentions(Read("Offer"), {"Get double finds for ", "10 minutes", "50", "00:00:02"}));
    EXPECT_FALSE(Says("Offer", "Bonus"));
    // Three hours have passed again, but the opened offer keeps the place. Once it has ended the
    // next comes at once, without more waiting.
    EXPECT_EQ(comes_after(3.1), "nobody");
    RunUntil([&] { return !Sees("Offer/Buy"); }, 7);
    EXPECT_FALSE(Sees("Offers/Open"));

    Assets::Get<BoostSpecialOffer>("offer_blaze")->duration_of_offer = 180;
    EXPECT_EQ(comes_after(0), "offer_blaze");
    TapMoth();
    EXPECT_TRUE(Says("Offer", "3x"));
    Use("Offer/Later");
    Use("Offers/Open");
    // He has 100, so the menu opens. With the free ones it is 200, and 50 are left after buying.
    Use("Offer/Buy");  // 150 gems
    Use("Free gems/Claim");
    Use("Boosts/Close");
    Use("Offer/Buy");
    EXPECT_EQ(boost_gems->Value, 50);
    // 1 + 3, the "3x" of the offer.
    EXPECT_EQ(flora_data_generic->lumen_production_boost->Value(), 4);
    EXPECT_FALSE(Sees("Offers/Open"));

    // The wait between offers goes on over a restart.
    Restart();
    EXPECT_EQ(comes_after(2.9), "nobody");
}

TEST_F(ComingBackTest, DoubleTapsOpenOneOfferAndBuyItOnce) {
    boost_gems->Set(1000);
    Moths().SendSpecialOffer(*Assets::Get<BoostSpecialOffer>("offer_glow"));
    Play(1);
    // Noted beforehand: both taps must land on the same spot, with no frame between them, though
    // the first may already remove the moth.
    const Vec2 moth = PlaceOfMoth();
    Tap(moth);
    Tap(moth);
    Play(1);
    EXPECT_EQ(Moth(), nullptr);
    EXPECT_EQ(Find("Right column/Offers").GetAllBelow<OfferTimer>().size(), 1u);

    const Rectangle& button = Find<Rectangle>("Offer/Buy");
    // Kept as a point for the same reason. The offer costs 50, so paying twice would leave 900.
    const Vec2 buy = button.ToPointer(button.rect().Center());
    Tap(buy);
    Tap(buy);
    EXPECT_EQ(boost_gems->Value, 950);

    // More than enough to fill the boost to its limit.
    for (int tonic = 0; tonic < 6; ++tonic)
        BoostOf("boost_lumen").UseBoostItem();
    Moths().SendSpecialOffer(*Assets::Get<BoostSpecialOffer>("offer_glow"));
    Play(1);
    TapMoth();
    EXPECT_NE(WhyNot("Offer/Buy"), "") << "more can't be added to the boost";
}

// --- The race

TEST_F(ComingBackTest, TheHollowHasNoBankNoMothAndNoRewardForTimeAway) {
    is_welcomed_back_ = true;
    Restart();
    StayAway(TimeSpan::FromSeconds(1));
    EXPECT_EQ(platform.notifications->Status(8888), NotificationStatus::kScheduled);
    WorldData& hollow = *Assets::Get<WorldData>("world_2");
    // Unlocked and saved before the journey, so that the new scene finds it open.
    hollow.UnlockWorld();
    hollow.Save(save_persistent);
    BoostOf("boost_lumen").UseBoostItem();
    go_to_world->Raise("test", &hollow);
    Play(6);
    EXPECT_EQ(flora_data_generic->lumen_production_boost->Value(), 1);  // that one runs in the Meadow
    StayAway(TimeSpan::FromSeconds(1));
    EXPECT_EQ(platform.notifications->Status(8888), NotificationStatus::kUnknown) << "nothing waits here";
    OpenSections(1);
    // The first cell that has light and room for one plant. Opening a section beforehand gives it
    // ground to find.
    Plant("cap_2", *std::ranges::find_if(tile_grid_manager->grid().all_tile_coords(), [](Coord cell) {
              return tile_grid_manager->IsIlluminated(cell) && tile_grid_manager->IsLocationBuildable(cell, 1, 1);
          }));
    CloseNews();
    ComeBackAfter(8);
    Play(1);
    // Anywhere else, missing cards would prove nothing about the Hollow.
    ASSERT_EQ(current_world->Value()->key, "world_2");
    for (const char* target : {"Away/Collect", "Bank/Collect", "Rested/Collect", "Bank button/Open"})
        EXPECT_FALSE(Sees(target)) << target;
    EXPECT_FALSE(Scenes::Find<BoostSpecialOfferManager>());
    EXPECT_EQ(active_flora_controllers->GetCount(), 1);
}

// --- Gifts

TEST_F(ComingBackTest, GiftsComeDayByDayAndThenANewCalendar) {
    auto take = [&](const std::string& day) { Use("Gifts/" + day + "/Take"); };
    EXPECT_TRUE(Sees("Gift button/Dot"));
    Use("Gift button/Open");
    EXPECT_NE(WhyNot("intro_2/Take"), "");
    take("intro_1");
    EXPECT_EQ(player_inventory->Value()->CountOfItem(items_reference->Get("tonic_lumen")), 1);
    EXPECT_FALSE(Sees("Gift button/Dot"));
    EXPECT_TRUE(Says("intro_2", "Day 2 - 20:00:00"));
    EXPECT_EQ(Read("Gifts/intro_6"), "Gems; Day 6; x200");
    const double gold_before = gold->Value;
    // Tapped while it is still closed: there is a warning, but no gold.
    take("intro_2");
    EXPECT_EQ(EverydayWarnings::Heard(), "Gifts HandleClick: Daily Reward not available yet");
    EXPECT_EQ(gold->Value, gold_before) << "it is not due yet";

    Restart();
    Pass(20 * 3600);
    EXPECT_TRUE(Sees("Gift button/Dot"));
    Use("Gift button/Open");
    const double coins = gold->Value;
    for (int day = 2; day <= 6; ++day) {
        take(Format("intro_{0}", day));
        // Twenty hours bring the next day, and the last step makes the seventh due.
        Clock::Move(TimeSpan::FromHours(20));
    }
    EXPECT_EQ(gold->Value, coins + 200);
    EXPECT_EQ(talent_tokens->Value, 3);
    // 100 at the start and 200 from the sixth day.
    EXPECT_EQ(boost_gems->Value, 300);

    // A full bag loses him nothing.
    InventorySpace& bag = *player_inventory->Value();
    Item* filler = items_reference->Get("seed_meadow_2");
    const int added = int(bag.GetCapacityAvailable(filler));
    // Fills the bag to the last place. The gift then stays untaken and the calendar unfinished
    // until there is room.
    bag.Add(filler, added);
    take("intro_7");
    EXPECT_TRUE(Sees("There is no room left. (1)"));
    EXPECT_FALSE(Sees("New calendar"));
    bag.Remove(filler, added);
    take("intro_7");

    Restart();
    EXPECT_TRUE(Sees("Gift button/Dot")) << "a new week can begin";
    Use("Gift button/Open");
    Use("New calendar");
    // Choosing a new calendar gives nothing at once: its first day has the same wait of 20 hours.
    EXPECT_TRUE(Says("repeat_1", "Day 1 - 20:00:00"));
    EXPECT_FALSE(Sees("Gift button/Dot"));
    The<BoostDailyRewardManager>().GetNextDailyReward();
    EXPECT_TRUE(daily_reward_is_available->Value());
    // A key that no calendar has: the repeating one is used in its place.
    save_persistent->data->strings.Set("daily_calendar_key", "gone");
    Restart();
    EXPECT_EQ(Complaints(), "bdr_calendar_manager Could not find calendar with key gone, returning repeat to be safe");
    EXPECT_EQ(save_persistent->data->ints.Get("daily_calendar_index_key"), 1);
}

// --- Sampled income

TEST_F(ComingBackTest, SampledIncomePaysAShareOfTheAverageRate) {
    IdleIncome& income = *Assets::Create<IdleIncome>("sampled");
    income._currency = gold;
    income._boost_currency = boost_gems;
    income._bt_idle_income = idle_maturity->_bt_idle_income;  // 8 %
    income._data_world = save_current_world;
    income._notifications = idle_maturity->_notifications;
    income._show_idle_income_panel = Assets::Create<GameEvent>("sampled_income_waits");
    income._update_every_x_seconds = 0.25f;
    // Sets the last visit back by so many minutes and loads, as a return would. A negative number
    // puts it in the future.
    auto load_after = [&](double minutes) {
        save_current_world->data->dates.Set("last_played", Clock::UtcNow() - TimeSpan::FromMinutes(minutes));
        income.Load(Moths());
        return income.GetIdleIncomeUncollected();
    };
    // The rate is per second: a quarter of it in a frame of a quarter second makes one sample.
    auto earn = [&](double rate, int samples) {
        for (int i = 0; i < samples; ++i) {
            gold->Add(rate / 4);
            RunFrame(0.25);
        }
    };
    save_current_world->data->Idle_income_rates.SetValue(std::vector<double>(9, 25));
    // Nine samples are too few to pay by.
    EXPECT_EQ(load_after(30), 0);
    // So small a rate is not kept as a sample. The next two make eleven, the ten after them 21.
    earn(0.05, 2);
    EXPECT_EQ(income.GetCurrRates().size(), 9u);
    earn(25, 2);
    earn(1000, 10);
    income.Save();
    EXPECT_EQ(platform.notifications->Status(8888), NotificationStatus::kScheduled);

    EXPECT_EQ(load_after(4.9), 0);
    EXPECT_EQ(load_after(-60), 0);
    // 8 % of 25 is 2 a second, and 240 minutes are the most that count: 28,800. The ten samples of
    // 1000 don't raise it.
    EXPECT_EQ(load_after(600), 2 * 240 * 60);  // by the oldest eleven
    EXPECT_EQ(load_after(30), 2 * 30 * 60);
    // No more than 21 samples are kept.
    earn(1000, 3);
    EXPECT_EQ(income.GetCurrRates().size(), 21u);
    const double before = gold->Value;
    EXPECT_TRUE(income.PurchaseBoost());
    // 2 * 30 * 60 = 3600, doubled by the boost. The second call finds nothing left to pay.
    income.Collect(true);
    income.Collect(true);
    EXPECT_EQ(gold->Value - before, 7200);
}

}  // namespace

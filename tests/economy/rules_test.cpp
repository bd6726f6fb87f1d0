// Conditions, costs and rewards, with the designer's assets in a real garden.
#include "buildings/building_rules.h"
#include "buildings/storage.h"
#include "economy/basic_conditions.h"
#include "economy/idle_attribute.h"
#include "economy/panels/show_on_condition.h"
#include "economy/reward.h"
#include "economy/unlock_requirement.h"
#include "flora/flora_conditions.h"
#include "flora/soil/plots.h"
#include "flora/soil_test.h"
#include "inventory/inventory_space.h"
#include "inventory/item_rules.h"
#include "inventory/items.h"
#include "persistence/game_clock.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/inventory.h"
#include "scenes/wiring.h"
#include "tutorial/tutorial_rules.h"
#include "tutorial/tutorial_state.h"
#include "workers/npc_controllers.h"

namespace {

// Pairs rules with requirements by asset name: If, Price and Gain look up the rule under its own
// prefix and the requirement under "req_", and add a count. Triggers write words to heard, so a
// test can check both which of them fired and in what order.
struct RulesTest : SoilTest {
    static Requirement* Req(const std::string& of) { return Assets::Get<Requirement>("req_" + of); }
    static ConditionCount If(const std::string& kind, const std::string& of, float count = 1) {
        return {Assets::Get<Condition>("condition_" + kind), Req(of), count};
    }
    static CostCount Price(const std::string& kind, const std::string& of, float count) {
        return {Assets::Get<Cost>("cost_" + kind), Req(of), count};
    }
    static RewardCount Gain(const std::string& kind, const std::string& of, float count) {
        return {Assets::Get<Reward>("reward_" + kind), Req(of), count};
    }
    // A copy that the test may change.
    template <class T>
    static T* Own(Asset* original) {
        // The rule looked up by name keeps its flags, as only the copy is changed. T must be the
        // asset's real type or a base of it, or the cast gives null.
        return Assets::Copy(dynamic_cast<T*>(original));
    }
    static RequirementGameEvent* NewChannel(const std::string& name) {
        // The prefix lets the other helpers find the channel: after NewChannel("bell"),
        // If("game_event", "bell") listens to it. The channel must therefore be made before the
        // condition.
        auto* channel = Assets::Create<RequirementGameEvent>("req_" + name);
        channel->game_event = Assets::Create<GameEvent>(name);
        return channel;
    }

    // Only the pointer to the word is kept, so the text must live as long as the callback does;
    // literals do.
    Callback<> Note(const char* word) {
        return [this, word] { heard += word; };
    }
    // Reading empties the log. Tests that wait for heard to fill rely on this.
    std::string Heard() { return std::exchange(heard, {}); }
    std::string heard;
};

// Halves go to the even side, so 2.5 falls and 3.5 rises. With the flag set, the count is a power
// of ten: 3 stands for 10^3.
TEST(AmountTest, IsRoundedToTheEvenNeighbour) {
    EXPECT_EQ(AmountOfCount(2.5f, false), 2);
    EXPECT_EQ(AmountOfCount(3.5f, false), 4);
    EXPECT_EQ(AmountOfCount(3, true), 1000);
}

TEST_F(RulesTest, PricesInOneCurrencyNeedTheMoneyForAll) {
    UnlockRequirement unlock{{Price("currency", "gold", 300), Price("currency", "gold", 200)}, {}};
    // 499 would cover either price alone but not 300 + 200 = 500. A refused payment must take
    // nothing, not even the first price.
    gold->Add(499);
    EXPECT_FALSE(Costs{unlock.costs}.CanPay());
    EXPECT_FALSE(unlock.PayCost());
    EXPECT_EQ(gold->Value, 499);
    gold->Add(1);
    EXPECT_TRUE(unlock.PayCost());
    EXPECT_EQ(gold->Value, 0);
    const std::string coin = gold->type->sprite_string();
    EXPECT_EQ(unlock.GetCostTextString(), "300 " + coin + "\n200 " + coin + "\n");

    EXPECT_TRUE(Costs().CanPay());
    // Even a price of 0 can't be paid when the requirement isn't a currency, while an empty list
    // of costs can.
    EXPECT_FALSE(Price("currency", "tulip_1", 0).CanPay());
    EXPECT_FALSE(UnlockRequirement().HasUnlockConditionsThatAreMet()) << "free is not the same as earned";
}

TEST_F(RulesTest, ACostHasItsOwnExponentAndARewardThatOfItsRequirement) {
    // The flag on the requirement makes the reward 10^3 = 1000, though its label still shows the
    // bare 3.
    auto* powers = Own<RequirementCurrency>(Req("gold"));
    powers->_use_exponential = true;
    const RewardCount gain{Assets::Get<Reward>("reward_currency"), powers, 3};
    gain.GrantReward();
    EXPECT_EQ(gold->Value, 1000);
    EXPECT_EQ(gain.Label(), "3");

    auto* cost = Own<CostCurrency>(Assets::Get<Cost>("cost_currency"));
    // The cost ignores the requirement's flag and takes 4, not 10^4.
    cost->Pay(powers, 4);
    EXPECT_EQ(gold->Value, 996);
    // Now the cost's own flag asks for 10^4 = 10000, far above the 996 left. Pay doesn't refuse as
    // CanPay does, but empties the purse.
    cost->_use_exponential = cost->_overflow_currency_cap = true;
    EXPECT_FALSE(cost->CanPay(powers, 4));
    cost->Pay(powers, 4);
    EXPECT_EQ(gold->Value, 0) << "by force it takes what is there";
}

TEST_F(RulesTest, ARisingPriceIsSavedWithTheWorld) {
    // The price gets its own copy of the levels, so raising it leaves the shared asset alone.
    const CurrencyCostPairingIdleAttribute price{gold, Assets::Copy(Assets::Get<IdleAttribute>("level_talent_fairy"))};
    gold->Add(2);
    EXPECT_TRUE(price.Purchase());
    // Buying and raising the price are separate steps, and the caller has to do both.
    price.LevelUp();
    EXPECT_FALSE(price.Enough());
    price.Save(save_current_world);
    // Going down first puts the refund at the level where the purchase was made. The load then
    // brings back level 1 from the save but leaves the gold as it is.
    price.LevelDown();
    price.Refund();
    price.Load(save_current_world);
    EXPECT_EQ(price.cost->GetCascadeLevel(), 1);
    EXPECT_EQ(gold->Value, 2);
}

TEST_F(RulesTest, ItemsAndDugUpPlantsGoIntoTheBagAndOutOfIt) {
    auto* nuts = Assets::Create<RequirementLoot>("req_nuts");
    // One reward of this loot is worth 2, so granting 3 of them brings the 6 tokens checked below.
    nuts->_loot = {Assets::Get<LootData>("loot_nut"), 2};
    const Rewards gifts{{Gain("item", "seed_meadow_2", 3), Gain("item", "tulip_2", 2), Gain("loot", "nuts", 3)}};
    const ConditionCount has_seed = If("has_item", "seed_meadow_2", 5);
    // The trigger has to be set before the rewards are granted, as it waits for a change in the
    // bag.
    has_seed.SetupTrigger(Note("seed"));
    EXPECT_EQ(has_seed.GetDescription(), "0 " + Req("seed_meadow_2")->GetName());
    EXPECT_TRUE(gifts.CanGrantReward());
    // The seeds and the plants need one space for each kind, whatever their number; the loot needs
    // none.
    EXPECT_EQ(gifts.NumInventorySpaceRequired(), 2);
    gifts.GrantRewards();
    EXPECT_EQ(talent_tokens->Value, 6);
    EXPECT_EQ(Heard(), "seed") << "one is enough, whatever the count";

    auto* seed_here = Assets::Create<RequirementItemByWorld>("req_seed_here");
    seed_here->_item_by_world = Assets::Get<ItemByWorld>("talent_rank_2_seed");
    // This condition takes the number it needs from the shared count, not from its own count of 1.
    // The bag holds 3 seeds, so 3 is met and 4 is not.
    count_to_purchase->SetValue(3);
    EXPECT_TRUE(If("has_item_count", "seed_here").IsMet());
    count_to_purchase->SetValue(4);
    EXPECT_EQ(If("has_item_count", "seed_here").GetDescription(), "4 " + Req("seed_meadow_2")->GetName());

    // 2.9 is cut down to 2 here, not rounded to 3, so one of the three seeds remains.
    const Costs prices{{Price("item", "seed_meadow_2", 2.9f), Price("item_flora", "tulip_2", 2)}};
    EXPECT_TRUE(prices.CanPay());
    prices.Pay();
    EXPECT_EQ(JoinTexts(prices.cost_counts(), "; ", &CostCount::ProgressText), "1 / 2; 0 / 2");
    EXPECT_FALSE(prices.CanPay());

    // A requirement of the wrong kind gives no progress and leaves a complaint in the log.
    EXPECT_EQ(Price("item", "gold", 1).PercentageComplete(), 0);
    EXPECT_EQ(Complaints(),
              "cost_item Tried to Get Pct Complete of type req_gold RequirementCurrency but is currently unsupported");
}

TEST_F(RulesTest, APriceInPlantsTakesThePickedOnes) {
    const CostCount price = Price("flora", "tulip_1", 2);
    FloraController &picked = Grow("tulip_1"), &young = Grow("tulip_1", false);
    // Only the ripe plant counts towards the price; the young one stands in the garden but can't
    // pay.
    EXPECT_EQ(price.ProgressText(), "1 / 2");
    EXPECT_FALSE(price.CanPay());
    Grow("tulip_1");
    EXPECT_TRUE(price.CanPay());

    // Two plants are picked, but just one of them is ripe. Pay uses that one and complains about
    // the second. It doesn't take the ripe plant that nobody picked, so two remain.
    flora_selected_for_consumption->value.AddRange({picked, young});
    price.Pay();
    EXPECT_EQ(Plants(), "tulip_1 tulip_1");
    EXPECT_EQ(Complaints(), "cost_flora tried to use Tulip but not enough available [1 < 2]");
}

TEST_F(RulesTest, ConditionsJudgeTheGarden) {
    Grow("tulip_1");
    Grow("tulip_1", false);
    Grow("tulip_2");
    // This daisy grows wild. The table below expects it in the count of wild flora and in no
    // other.
    The<FloraManager>().SpawnFlora(Kind("daisy_1"), PlaceOf(FreeCell()), true, false)->object().SetActive(true);
    Kind("tulip_2")->Discover(true);
    gold->Add(50);
    // The exact test needs a copy, because the table also uses the plain flora_count, where more
    // than enough is fine.
    auto* exactly = Own<ConditionFloraCount>(If("flora_count", "tulip_1").condition);
    exactly->is_exactly = true;

    // For each row, whether the condition is met and how far it has come. The two are judged
    // apart: progress can reach the count without the condition being met.
    struct Case {
        ConditionCount condition;
        bool is_met;
        int progress;
    };
    for (const auto& [condition, is_met, progress] : {
             // No condition at all counts as met. Current money must exceed the count, so 50 of 50
             // fails, while lifetime earnings need only reach it. A requirement of the wrong kind
             // fails even when 0 is asked for, as with lifetime earnings of a tulip. The exact
             // count is rounded first, so 2.5 matches two plants. An index past the last section,
             // such as 99, is simply not unlocked.
             Case{{}, true, 0},
             Case{If("currency_current", "gold", 50), false, 50},
             Case{If("lifetime_earnings", "gold", 50), true, 50},
             Case{If("lifetime_earnings", "tulip_1", 0), false, 0},
             Case{If("flora_count", "tulip_1", 2), true, 2},
             Case{If("ripe_flora_count", "tulip_1", 2), false, 1},
             Case{If("flora_count", "flora_any", 4), false, 3},
             Case{If("flora_count", "daisy_1"), false, 0},
             Case{If("wild_flora_count", "daisy_1"), true, 1},
             Case{If("flora_count", "gold", 0), false, 0},
             Case{{exactly, Req("tulip_1"), 2.5f}, true, 2},
             Case{{exactly, Req("tulip_1"), 1}, false, 2},
             Case{If("flora_rank_count", "rank_1", 2), true, 2},
             Case{If("flora_value", "tulip_2", 3), false, 2},
             Case{If("flora_discovered", "tulip_2"), true, 1},
             Case{If("flora_undiscovered", "tulip_2"), false, 0},
             Case{If("flora_rank_discovered", "rank_2"), true, 1},
             Case{If("flora_rank_discovered", "rank_3"), false, 0},
             Case{If("flora_combined_option_discovered", "seed_meadow_3"), false, 0},
             Case{If("flora_planted_in_run", "tulip_1", 2), true, 2},
             Case{If("tilled_plot_count", "gold", 9), false, tilled_plots->value.Count()},
             Case{If("grid_section_unlocked_by_index", "grid_index", 1), true, 1},
             Case{If("grid_section_unlocked_by_index", "grid_index", 2), false, 0},
             Case{If("grid_section_unlocked_by_index", "grid_index", 99), false, 0},
             Case{If("building_count", "jar", 2), false, 1},
             Case{If("building_level", "house", 1), true, 1},
             Case{If("building_level", "dial", 1), false, 0},
             Case{If("npc", "pim"), true, 1},
             Case{If("npc", "pim", 2), false, 0},
             Case{If("npc", "hob"), false, 0},
             Case{If("npc_resting", "pim"), false, 0},
             Case{If("world_unlocked", "world_1"), true, 1},
             Case{If("world_unlocked", "world_2"), false, 0},
             Case{If("ad_watched_lifetime", "gold", 1), false, 0},
         }) {
        // Names the row in the message of a failed check, since all rows share the same two
        // expectations.
        SCOPED_TRACE(Format("{0} {1} {2}", condition.condition, condition.requirement, condition.count));
        EXPECT_EQ(condition.IsMet(), is_met);
        EXPECT_EQ(condition.Progress(), progress);
    }

    // The text shows the count as it was given, 2.5, although a count of plants is rounded when it
    // is judged.
    EXPECT_EQ(If("ripe_flora_count", "flora_any", 2.5f).ProgressText(), "Grow: 2.5 plants (ripe)");
    EXPECT_EQ(If("lifetime_earnings", "gold", 1500).ProgressText(), "50 / 1.50k");
    EXPECT_EQ(If("lifetime_earnings", "gold", 20).ProgressText(), "20 / 20") << "never more than was asked for";
    EXPECT_EQ(If("flora_rank_discovered", "rank_2").ProgressText(), "Discover " + Req("rank_2")->GetName() + " (1/1)");
    // A requirement of the wrong kind gives an empty text, not a broken sentence.
    EXPECT_EQ(If("flora_discovered", "gold").ProgressText(), "");
}

TEST_F(RulesTest, TheJarsAreJudgedByThreeTests) {
    auto* jars = Own<ConditionLumenCapacity>(Assets::Get<Condition>("condition_lumen_capacity"));
    const ConditionCount condition{jars};
    EXPECT_FALSE(condition.IsMet());
    // The other two tests are off in this asset, so without the upgrades nothing is left to fail.
    jars->require_number_of_upgrades_on_lumen_storage = false;
    EXPECT_TRUE(condition.IsMet());

    // With all three switched on, every one has to pass at the same time. The condition points to
    // the same copy, so later changes to these fields reach a trigger already set.
    jars->require_percentage_of_lumen_capacity_filled = jars->require_count_of_lumen_storage = true;
    jars->require_number_of_upgrades_on_lumen_storage = true;
    jars->percentage_of_lumen_capacity_filled = 0.5f;
    jars->count_of_lumen_storage_required = jars->count_of_upgrades_required = 1;
    condition.SetupTrigger(Note("jars"));
    lumen->Add(lumen->max_value() / 2);
    EXPECT_EQ(Heard(), "") << "no jar has a level";
    // Changing the rule wakes no trigger; only a change in the garden does. The purchase is such a
    // change, but it takes the jars just below half.
    jars->count_of_upgrades_required = 0;
    lumen->Purchase(1);
    EXPECT_EQ(Heard(), "");
    // This brings the lumen back to exactly half, which is enough.
    lumen->Add(1);
    EXPECT_EQ(Heard(), "jars");
}

TEST_F(RulesTest, ATriggerFiresOnceAtTheChangeThatMeetsIt) {
    // The cancelling callback is dropped here, and the trigger goes on waiting all the same.
    If("currency_current", "gold", 10).SetupTrigger([this] {
        heard += "ten ";
        gold->Add(1);
    });
    const Callback<> cancel_twenty = If("currency_current", "gold", 20).SetupTrigger(Note("twenty "));
    // A listener hears every change, whether or not the condition is met, and goes on until it is
    // cancelled.
    const Callback<> cancel_listener = If("currency_current", "gold", 20).SetupListener(Note("moved "));
    // 10 is not more than 10, so the trigger still waits while the listener already reports.
    gold->Add(10);
    EXPECT_EQ(Heard(), "moved ");
    cancel_listener();
    // Cancelling twice must do no harm.
    cancel_listener();
    // At 11 the trigger fires and its callback adds 1 more. It must have been taken off before
    // that, or the gain to 12 would fire it again.
    gold->Add(1);
    EXPECT_EQ(Heard(), "ten ") << "though it changes what it watches";
    cancel_twenty();
    gold->Add(100);
    EXPECT_EQ(Heard(), "");

    // The plant is young but already stands, so the first condition is met from the start and the
    // second is not. Growing up is the change that fires both.
    FloraController& plant = Grow("tulip_1", false);
    If("flora_count", "tulip_1").SetupTrigger(Note("stands "));
    If("ripe_flora_count", "tulip_1").SetupTrigger(Note("ripe "));
    EXPECT_EQ(Heard(), "") << "what is met already waits for a change";
    plant.ForceMature();
    EXPECT_EQ(Heard(), "stands ripe ");

    If("flora_rank_discovered", "rank_2").SetupTrigger(Note("rank "));
    If("grid_section_unlocked_by_index", "grid_index", 2).SetupTrigger(Note("section "));
    Kind("tulip_2")->Discover(true);
    OpenSections(2);
    EXPECT_EQ(Heard(), "rank section ");
    // A requirement that doesn't fit gives an empty callback, so a caller can tell that nothing
    // was set up.
    EXPECT_FALSE(If("flora_count", "gold").SetupTrigger(Note("never")));
}

TEST_F(RulesTest, TriggersHearWhatThePlayerAndHisWorkersDo) {
    // Pim has to be in the garden before a trigger can watch him or he can be given work.
    RunUntil([] { return Character("pim"); });
    auto* tilled = Own<ConditionTilledPlotCount>(If("tilled_plot_count", "gold").condition);
    // Marking a plot and finishing its tilling are different moments. The plain condition fires at
    // the tap, this copy only once a worker has done the job.
    tilled->require_plots_to_be_finished_tilling = true;
    If("tilled_plot_count", "gold").SetupTrigger(Note("marked "));
    ConditionCount{tilled}.SetupTrigger(Note("tilled "));
    If("npc_resting", "pim").SetupTrigger(Note("rests "));
    UseCell(kHere);
    Tap("Hoe");
    EXPECT_EQ(Heard(), "marked ");
    // Heard has just emptied the log, so this really waits for the next word.
    RunUntil([this] { return !heard.empty(); });
    EXPECT_EQ(Heard(), "tilled ");
    // Takes far more stamina than needed, so that he goes to rest without a long day of work.
    Character("pim")->fsm_controller->ReduceStamina(1000);
    RunUntil([this] { return !heard.empty(); });
    EXPECT_EQ(Heard(), "rests ");

    If("npc", "hob").SetupTrigger(Note("hob "));
    If("wild_flora_count", "daisy_1").SetupTrigger(Note("daisy "));
    // The newly opened land brings both the worker and the wild daisies. Their order doesn't
    // matter, so the words are looked for one by one.
    OpenSections(4);
    CloseNews();
    EXPECT_TRUE(Mentions(Heard(), {"hob ", "daisy "}));

    If("lumen_capacity", "gold").SetupTrigger(Note("jar "));
    // The second callback reports a change that concerns the condition, met or not. It stays
    // silent while the jars are upgraded, and at the house it runs just before the trigger.
    If("building_level", "house", 2).SetupTrigger(Note("house "), Note(". "));
    // The flag lets the lumen pass its cap, so that both upgrades can be paid for.
    lumen->Add(100'000, true);
    UseCell({8, 11});
    Tap("Jars panel/Buttons/Upgrade");
    EXPECT_EQ(Heard(), "jar ");
    Use("Jars panel/Close");
    UseCell({11, 11});
    Tap("House panel/Buttons/Upgrade");
    EXPECT_EQ(Heard(), ". house ");
}

TEST_F(RulesTest, ADiscoveryIsAReward) {
    If("flora_discovered", "daisy_2").SetupTrigger(Note("daisy"));
    const RewardCount gain = Gain("flora_discovery", "daisy_2", 1);
    EXPECT_EQ(gain.Icon(), Req("daisy_2")->Icon());
    // Empties the list of raised channels, so that the next read shows only what the reward
    // causes.
    Raised();
    gain.GrantReward();
    EXPECT_EQ(Heard(), "daisy");
    EXPECT_TRUE(Mentions(Raised(), {"show_flora_rotation", "show_notification"}));
    gain.GrantReward();
    EXPECT_EQ(Raised().find("show_flora_rotation"), std::string::npos) << "nothing is revealed twice";
    // The discovery has to come back from the save, not just from memory.
    Restart();
    EXPECT_TRUE(If("flora_discovered", "daisy_2").IsMet());
}

TEST_F(RulesTest, ARequirementNamesTheChannelToListenTo) {
    using GameEventListenerExtensions::SetupListener;
    // The requirement's type decides which kind of channel is used: plain, with a text or with
    // data. NewChannel makes only the plain kind, so the other two are built by hand.
    RequirementGameEvent* plain = NewChannel("bell");
    auto* text = Assets::Create<RequirementGameEventString>("req_text");
    text->game_event_string = Assets::Create<GameEventString>("text");
    auto* data = Assets::Create<RequirementGameEventData>("req_data");
    data->game_event_data = Assets::Create<GameEventData>("data");
    SetupListener(plain, Note("plain "));
    SetupListener(text, Note("text "));
    SetupListener(data, Note("data "));
    If("game_event_string", "text").SetupTrigger(Note("text "));
    If("game_event_data", "data").SetupTrigger(Note("data "));
    // Gold names no channel, and a plain event condition can't use a text channel. Both must give
    // an empty callback.
    EXPECT_FALSE(SetupListener(Req("gold"), Note("never")) || If("game_event", "text").SetupTrigger(Note("never")));
    plain->game_event->Raise("test");
    text->game_event_string->Raise("test", "any");
    data->game_event_data->Raise("test", 1);
    // Listeners run in the order they signed up. The text and data channels have two each, the
    // bell just one.
    EXPECT_EQ(Heard(), "plain text text data data ");
}

TEST_F(RulesTest, AChannelIsHeardUntilItsOwnerEndsThat) {
    GameEvent* bell = NewChannel("bell")->game_event;
    const Callback<> cancel = If("game_event", "bell").SetupTrigger(Note("first "));
    // Unlike a condition on the garden, an event has no state that could stay met, so its trigger
    // fires at each raise until it is cancelled.
    bell->Raise("test");
    bell->Raise("test", false);
    EXPECT_EQ(Heard(), "first first ");
    cancel();

    auto* delay = Own<RequirementSeconds>(Req("seconds"));
    delay->seconds = 5;
    const ConditionCount timed{Assets::Get<Condition>("condition_timed"), delay};
    const Callback<> cancel_timed = timed.SetupTrigger(Note("cancelled "));
    // Cancelled before its 5 seconds are over, this timer must stay silent for the rest of the
    // test.
    cancel_timed();
    // These get the object that the others have given back.
    If("game_event", "bell").SetupTrigger(Note("second "));
    timed.SetupTrigger(Note("timed "));
    // Both callbacks are stale by now. If they still acted on the object they once held, they
    // would silence the new triggers that have taken it over.
    cancel();
    cancel_timed();
    bell->Raise("test");
    // 4.5 of the 5 seconds: the bell is heard at once, the timer not yet.
    Play(4.5);
    EXPECT_EQ(Heard(), "second ");
    Play(7);
    EXPECT_EQ(Heard(), "timed ");
}

TEST_F(RulesTest, TheClockIsAGoalOrALimit) {
    time_data->SetTimeInSeconds(57, 57);
    // Time that has already passed fires at once, without waiting for a change as conditions on
    // the garden do. The limit, though met as well, waits for the next tick.
    If("time_complete", "seconds", 50).SetupTrigger(Note("past "));
    If("time_limit", "seconds", 60).SetupTrigger(Note("in time "));
    EXPECT_EQ(Heard(), "past ");
    const ConditionCount minute = If("time_complete", "seconds", 60);
    // From 57 the clock ticks at 58, 59 and 60. Each tick runs the second callback, which gives
    // three dots, and the last one also meets the goal.
    minute.SetupTrigger(Note("minute"), Note(". "));
    Play(6);
    EXPECT_EQ(Heard(), "in time . . . minute");
    // The clock has run past the minute by now, but the text stops at the goal.
    EXPECT_EQ(minute.ProgressText(), "1:00 / 1:00 played");
    EXPECT_FALSE(If("time_limit", "seconds", 60).IsMet());
}

TEST_F(RulesTest, AStepOfTheTutorialIsShowingOrDone) {
    auto* step = Assets::Create<RequirementTutorial>("req_step");
    step->tutorial_state = Assets::Create<TutorialStateData>("step");
    auto* done = Assets::Create<ConditionTutorialState>("condition_done");
    done->_active_states = Assets::Create<SharedTutorialStates>("active");
    done->_state_status = Assets::Create<SharedDictionaryStringBool>("status");
    done->_state_entered = Assets::Create<SharedDictionaryStringBool>("entered");
    // Copied after its three containers are set, so both conditions read the same ones and the
    // test fills them only once.
    ConditionTutorialState* showing = Assets::Copy(done);
    showing->_on_state_exit = false;
    // Shows the two answers side by side: first whether the step is showing, then whether it is
    // done.
    const auto state = [&] { return Format("{0} {1}", showing->IsMet(step, 1), done->IsMet(step, 1)); };

    If("done", "step").SetupTrigger(Note("done"));
    done->_active_states->value.Add(step->tutorial_state);
    done->_state_entered->Value()[step->tutorial_state->key] = true;
    EXPECT_EQ(state(), "True False");
    // Leaving the step is enough for the trigger, which doesn't look at the saved status. The
    // second run shows that it fires only once.
    step->tutorial_state->OnStateExit.Run();
    step->tutorial_state->OnStateExit.Run();
    EXPECT_EQ(Heard(), "done") << "before the step is marked";
    // Only now does the step leave the active list and get its mark, so the answers change places.
    done->_active_states->value.Clear();
    done->_state_status->Value()[step->tutorial_state->key] = true;
    EXPECT_EQ(state(), "False True");
}

TEST_F(RulesTest, APanelWaitsForItsCondition) {
    GameEvent* bell = NewChannel("bell")->game_event;
    const auto add_panel = [](ConditionCount condition, bool is_hide) -> CanvasGroupController& {
        SceneObject& object = SceneObject::New("Panel");
        // The object stays off until its fields are set, so the component can't start with an
        // empty condition.
        object.SetActive(false);
        auto& shows = Put<ShowOnCondition>(object);
        shows._canvas_group_controller = Pieces::Panel(object.Add<Rectangle>());
        shows._condition_to_show_on = condition;
        shows._is_hide = is_hide;
        object.SetActive(true);
        return *shows._canvas_group_controller;
    };
    // Four cases: no condition shows the panel at once, a condition shows it when met, the hiding
    // kind is visible until then, and the last one is destroyed while it still waits.
    CanvasGroupController& always = add_panel({}, false);
    CanvasGroupController& rich = add_panel(If("currency_current", "gold", 5), false);
    CanvasGroupController& until_bell = add_panel(If("game_event", "bell"), true);
    CanvasGroupController& gone = add_panel(If("game_event", "bell"), false);
    RunFrame();
    EXPECT_TRUE(always.is_active() && !rich.is_active() && until_bell.is_active());
    // A destroyed panel must take its listener off the bell, or the raise below would call into an
    // object that is gone.
    Destroy(&gone.object());
    gold->Add(6);
    bell->Raise("test");
    EXPECT_TRUE(rich.is_active() && !until_bell.is_active());
    // An event trigger doesn't end by itself, so the panel that has been hidden must have
    // cancelled its own too.
    EXPECT_TRUE(bell->listeners.empty());
}

}  // namespace

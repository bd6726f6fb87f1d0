// A screen that stands open shows what it would show if it were opened now, whatever happens meanwhile.
#include <random>
#include <regex>

#include "economy/currency.h"
#include "engine/canvas/button.h"
#include "flora/kinds/catalogue.h"
#include "framework/game_events_manager.h"
#include "inventory/inventory_space.h"
#include "inventory/items_reference.h"
#include "quests/daily/slots.h"
#include "quests/daily/week.h"
#include "quests/quest.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/quests.h"
#include "support/garden_test.h"
#include "support/saved_gardens.h"

namespace {

// Opens a screen in a far advanced garden, lets drawn events happen while it stands open, and
// compares its reading with the one after closing and opening it again. The constructor lays the
// save and moves the clock, as both must be done before the game starts in SetUp. Each of the
// twelve rounds goes on from the state that the one before has left.
struct OpenScreenTest : GardenTest, testing::WithParamInterface<const char*> {
    OpenScreenTest() {
        LaySavedGarden("late");
        Clock::Move(TimeSpan::FromDays(1));  // to new errands
    }

    // What it says, and which of its buttons work. Times run on while it is opened anew.
    std::string Reading(const std::string& screen) {
        // Matches times such as 1:05:30 and 2h 15m, which differ between the two readings for no
        // fault of the screen. A plain amount such as 500 stays and is compared.
        static const std::regex kTimes("[0-9]+(:[0-9]{2})+|[0-9]+[dhms]( [0-9]+[hms])*");
        std::string reading = std::regex_replace(Read(screen), kTimes, "a while");
        for (Button* button : Find(screen).GetAllBelow<Button>())
            if (Sees(*button))
                reading += Format("\n{0} {1}", button->name(), button->interactable() ? "works" : "rests");
        return reading;
    }

    // What may come to him while he looks.
    void LetSomethingHappen() {
        const double amounts[] = {0, 30, 500, 20'000};
        Currency* const moneys[] = {boost_gems, gold, talent_tokens};
        // Of the eight draws, 0 to 2 set a currency, 3 adds a tonic, 4 takes the boosts away, 5
        // discovers a plant, and 6 and 7 go on to the quests. A currency is set and not added to,
        // so it can fall as well as rise.
        const size_t draw = chance_() % 8;
        if (draw < 3)
            return moneys[draw]->Set(amounts[chance_() % 4]);
        if (draw == 3) {
            player_inventory->Value()->Add(items_reference->Get("tonic_lumen"), 1);
            return;
        }
        if (draw == 4) {
            for (const auto& tonics : player_inventory->Value()->GetSlotsOfType(item_type_boost))
                tonics->RemoveAll();
            return;
        }
        if (draw == 5) {
            // Once every plant is discovered, this draw changes nothing.
            const auto unknown = std::ranges::find_if_not(valid_flora->Value(), &FloraData::Discovered);
            if (unknown != valid_flora->Value().end())
                (*unknown)->Discover(true);
            return;
        }
        // One quest is finished per draw. The rewards of the week are reached only when no slot is
        // both occupied and unlocked.
        for (QuestSlot* slot : daily_quest_slots->value)
            if (slot->occupied() && slot->IsUnlocked())
                return slot->AdvanceAndFinishQuest();
        for (int day = 0; day < 7; ++day)
            DailyQuestHub()->CollectRewardForDailyQuestDay(day);
    }

    std::mt19937 chance_{1};
};

TEST_P(OpenScreenTest, IsNeverBehind) {
    // "td_quests td_quests_story" gives the menu td_quests and the tab td_quests_story. Without a
    // space, find returns npos and npos + 1 is 0, so the tab equals the menu and open() leaves the
    // tabs alone.
    const std::string path = GetParam(), menu = path.substr(0, path.find(' ')), tab = path.substr(path.find(' ') + 1);
    const std::string screen = "Panels/" + menu;
    const auto open = [&] {
        Use("Menu/" + menu);
        if (tab != menu)
            Use("Tabs/" + tab);
        Play(2);
    };
    Use("Away/Collect");
    CloseNews();
    daily_quest_settings->UpdateRefreshTime();  // trading them costs gems from here on
    open();
    for (int round = 0; round < 12; ++round) {
        LetSomethingHappen();
        Play(2);
        CloseNews();
        // Read before the screen is closed, since afterwards it would already show the new state.
        const std::string before = Reading(screen);
        Use(screen + "/Close");
        open();
        ASSERT_EQ(before, Reading(screen)) << round;
    }
}

INSTANTIATE_TEST_SUITE_P(Of, OpenScreenTest,
                         testing::Values("td_bag", "td_build", "td_quests td_quests_story", "td_quests td_quests_daily",
                                         "td_worlds td_land", "td_worlds td_new_dawn"));

}  // namespace

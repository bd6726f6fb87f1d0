// The model player's days, and how far he has got.
#include "support/model_player.h"

#include <iostream>

#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "quests/quest.h"
#include "scenes/shared/app.h"
#include "scenes/shared/quests.h"
#include "scenes/shared/worlds.h"
#include "support/model_player_mind.h"
#include "worlds/prestige.h"
#include "worlds/worlds.h"

using namespace Mind;

namespace {

const DateTime kFirstMorning(2026, 5, 1, 9);
constexpr int kVisitsADay = 4, kHoursBetweenVisits = 4;
constexpr double kFirstVisit = 30, kLaterVisit = 8;  // minutes

DateTime TimeOfVisit(int visit) {
    // Whole division gives the day and the remainder the hour. Visit 5 is 5 / 4 = 1 day and 5 % 4
    // = 1 step of 4 hours, 28 hours after the first morning: 2 May at 13:00.
    return kFirstMorning + TimeSpan::FromHours(visit / kVisitsADay * 24 + visit % kVisitsADay * kHoursBetweenVisits);
}

// Higher ranks count too, so a plant of rank 3 also fulfils HasPlant(2). Wild plants do not count,
// as he hasn't grown them.
bool HasPlant(int rank, bool is_ripe = false) {
    return !Plants([=](FloraController& plant) {
                return !plant.is_wild && plant.flora_data->rank_value() >= rank && (!is_ripe || plant.IsMature());
            }).empty();
}

std::string GardenInWords() {
    std::map<std::string, int> counts;
    for (FloraController* plant : Plants([](FloraController&) { return true; }))
        ++counts[plant->flora_data->key];
    std::string words = Format("{0:F0} of {1:F0} lumen, {2} gold, {3} free cells;", lumen->Value, lumen->max_value(),
                               gold->Value, FreeSpots().size());
    for (const auto& [kind, count] : counts)
        words += Format(" {0}:{1}", kind, count);
    for (const auto& [id, quest] : quest_map->Value())
        if (quest->is_active())
            words += Format("; {0} step {1}", id, quest->current_quest_step_index() + 1);
    return words;
}

}  // namespace

// --- His days

ModelPlayer::ModelPlayer() {
    is_welcomed_back_ = true;
    // Set before the first start, so that Start() finds the clock exactly at visit 0 and doesn't
    // move it.
    Clock::Set(kFirstMorning);
}

void ModelPlayer::Start() {
    // The clock only ever goes forward here, and before the game loads, so that the game finds the
    // hours of absence already passed. If he has played past the time of his next visit, he comes
    // back at once.
    if (Clock::UtcNow() < TimeOfVisit(absences_))
        Clock::Move(TimeOfVisit(absences_) - Clock::UtcNow());
    Pupil::Start();
    // Taken after the load, so that loading doesn't count as minutes of play.
    sitting_began_ = last_tap_ = Clock::UtcNow();
}

// A failed expectation ends the loop as well, so that one fault isn't reported again for hours of
// play.
void ModelPlayer::PlayUntil(double minutes, const std::function<bool()>& is_enough) {
    while (minutes_played() < minutes && !(is_enough && is_enough()) && !HasFailure()) {
        // The minutes add up over all visits: he leaves at 30, then at 38, then at 46. In the
        // Hollow he stays.
        if (!IsInHollow() && minutes_played() >= kFirstVisit + kLaterVisit * absences_)
            ComeBackLater();
        Act();
        EXPECT_EQ(Complaints(), "") << "in minute " << minutes_played();
        Raised(), Sounds();  // or they would pile up for hours
    }
}

void ModelPlayer::Act() {
    hindrances_.clear();
    using Me = ModelPlayer;
    if (CloseNotices() || FollowTutorial()) {
        waiting_ = 0;
        return;
    }
    // Until then the tutorial allows only what it asks for.
    if (HasLearnt("t_more"))
        for (auto deed :
             {&Me::CatchFairy,   &Me::PlayMinigame,  &Me::Gather,      &Me::EmptyBag, &Me::FinishResearch,
              &Me::CollectQuest, &Me::CollectErrand, &Me::CollectGift, &Me::HandIn,   &Me::BeginNewDawn,
              &Me::BuyGlow,      &Me::BuyWish,       &Me::Water,       &Me::Merge,    &Me::ClearBuildingSite,
              &Me::PullWeed,     &Me::Sow,           &Me::ClearLand,   &Me::BuySeeds, &Me::Till,
              &Me::MakeRoom})
            if ((this->*deed)()) {
                // A deed that was tried in vain gives false, and the loop goes on to the next one.
                // So the order of the list is his order of preference, and one blocked deed
                // doesn't hold up the rest.
                waiting_ = 0;
                return;
            }
    Wait(1);
    // Counts the seconds of waiting in a row, since every deed that succeeds sets it back to 0.
    // MakeRoom() goes by it too.
    longest_wait_ = std::max(longest_wait_, ++waiting_);
}

void ModelPlayer::EnterTheHollow() {
    // ASSERT_TRUE leaves the method when the journey fails, so the old milestones and minutes then
    // stay as they are.
    ASSERT_TRUE(OpenTab("td_worlds", "td_worlds") && Travel("world_2/Go")) << hindrances_;
    milestones_ = HollowMilestones();
    // Both parts of minutes_played() begin anew. The absences are kept, so day() counts on.
    minutes_before_sitting_ = 0;
    sitting_began_ = Clock::UtcNow();
}

void ModelPlayer::ComeBackLater() {
    Note("leaves with " + GardenInWords());
    // The order matters: the minutes must be summed up before Start() sets sitting_began_ anew,
    // and the absence counted before it works out the time of the next visit.
    minutes_before_sitting_ = minutes_played();
    ++absences_;
    Restart();
}

void ModelPlayer::Wait(double seconds) {
    Play(seconds);
    last_tap_ = Clock::UtcNow();
    // Milestones are looked at here, after time has passed, and each is recorded once. What comes
    // and goes again between two waits is missed.
    for (Milestone& milestone : milestones_)
        if (!milestone.reached && milestone.holds()) {
            milestone.reached = minutes_played();
            milestone.day = day();
        }
}

double ModelPlayer::minutes_played() const {
    return minutes_before_sitting_ + (Clock::UtcNow() - sitting_began_).TotalMinutes();
}

int ModelPlayer::day() const {
    // Absences 0 to 3 fall on day 1, and the fourth begins day 2.
    return 1 + absences_ / kVisitsADay;
}

void ModelPlayer::Note(const std::string& line) const {
    // Read once for the whole run. Any value will do, even an empty one.
    static const bool is_wanted = std::getenv("GARDEN_DIARY");
    if (is_wanted)
        std::cout << Format("day {0}, {1:F1}: {2}", day(), minutes_played(), line) << std::endl;
}

// --- How far he has got

std::vector<ModelPlayer::Milestone> ModelPlayer::MeadowMilestones() {
    // With dawns left at 0 only the sections matter. "section 10 again" asks for a dawn as well,
    // or it would hold as soon as section 10 is first reached.
    auto sections = [](int count, int dawns = 0) {
        return [=] { return SectionsOpen() >= count && prestige_settings->GetNumPrestiges() >= dawns; };
    };
    auto built = [](const char* key) { return [=] { return Standing(key) != nullptr; }; };
    return {
        {"first sprout", 0.25, 1, [] { return HasPlant(1); }},
        {"first ripe plant", 0.6, 2, [] { return HasPlant(1, true); }},
        {"first merge", 0.8, 3, [] { return HasPlant(2); }},
        {"section 2", 2, 5, sections(2)},
        {"fairy bower", 2.5, 7, built("bower")},
        {"second jar", 2.5, 10, [] { return Count("jar") >= 2; }},
        {"section 3 and second worker", 5, 11, [] { return Workers() >= 2; }},
        {"greenhouse", 6, 14, built("greenhouse")},
        {"first research done", 9, 18, [] { return KnowsRank(3); }},
        {"first rank 3", 9, 20, [] { return HasPlant(3); }},
        {"stump shop", 10, 22, built("stump")},
        {"section 4", 15, 28, sections(4)},
        {"moon dial", 16, 30, built("dial")},
        {"first rank 4", 32, 70, [] { return HasPlant(4); }},
        {"section 5", 31, 62, sections(5)},
        {"notice board", 32, 70, built("board")},
        {"compost", 36, 78, built("compost")},
        {"section 6", 50, 94, sections(6)},
        {"section 7", 66, 126, sections(7)},
        {"cottage", 66, 126, built("cottage")},
        {"section 8 and second world", 86, 150, [] { return Assets::Get<WorldData>("world_2")->unlocked; }},
        {"first rank 5", 86, 166, [] { return HasPlant(5); }},
        {"section 9", 118, 198, sections(9)},
        {"section 10", 150, 246, sections(10)},
        {"New Dawn", 150, 246, sections(0, 1)},
        {"section 10 again", 230, 375, sections(10, 1)},
        {"section 12", 320, 535, sections(12, 1)},
        {"last main quest", 320, 535,
         [] { return quest_map->GetQuestById("quest_31")->state == QuestState::FINISHED; }},
    };
}

std::vector<ModelPlayer::Milestone> ModelPlayer::HollowMilestones() {
    return {{"last clearing", 35, 65, [] { return SectionsOpen() == 8; }}};
}

bool ModelPlayer::HasReached(const std::string& milestone) const {
    return std::ranges::any_of(milestones_, [&](const Milestone& one) { return one.what == milestone && one.reached; });
}

bool ModelPlayer::Misses(const Milestone& milestone) const {
    // A milestone not yet reached is measured by the present minute, and can be late but not
    // early. With a band of 2 to 5, it is fine at minute 4 and missed at 5.1; reached at 1.5, it
    // is missed as too early.
    return milestone.reached.value_or(minutes_played()) > milestone.latest ||
           milestone.reached.value_or(milestone.earliest) < milestone.earliest;
}

std::string ModelPlayer::MissedMilestones() const {
    std::vector<Milestone> missed = milestones_;
    std::erase_if(missed, [this](const Milestone& one) { return !Misses(one); });
    return JoinTexts(missed, "; ", &Milestone::what);
}

std::string ModelPlayer::MilestoneTable() const {
    std::string table = "                              minute  day   band\n";
    for (const Milestone& milestone : milestones_) {
        // What is still to come and not yet late is left out. A late one is shown with a dash and
        // today's number.
        if (!milestone.reached && !Misses(milestone))
            continue;
        char line[120];
        std::snprintf(line, sizeof(line), "%-29s %6s %4d   %g to %g%s\n", milestone.what.c_str(),
                      milestone.reached ? Format("{0:0.0}", *milestone.reached).c_str() : "-",
                      milestone.reached ? milestone.day : day(), milestone.earliest, milestone.latest,
                      Misses(milestone) ? "   <- misses" : "");
        table += line;
    }
    return table;
}

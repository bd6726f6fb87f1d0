// The player whom the game's pace is made for. He may read the game's state to decide, but he acts only as a person
// can: by taps and drags on what is on the screen, once every 1.8 seconds. Whenever he is free he does the first thing
// on his list that he can.
//
// He plays for 30 minutes at 9:00 on his first day, and from then on for 8 minutes at 13:00, 17:00, 21:00 and 9:00. In
// between the game is closed. He spends no gems, watches no ads, and buys nothing that lasts but the morning glow.
//
// With GARDEN_DIARY set he prints what he buys, what he fails at, and how he leaves his garden.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "tutorial/newcomer.h"

class Item;
class MergeRecipe;
class ResearchSlot;
class TreasureGoblinManager;

class ModelPlayer : public Pupil {
protected:
    ModelPlayer();
    void Start() override;
    void Use(const Target& target) override;

    // Until he has played so long in all, or it has come.
    void PlayUntil(double minutes, const std::function<bool()>& is_enough = {});
    // One deed, or a moment's wait.
    void Act();
    // His minutes and his milestones begin anew, and he stays until the race is over.
    void EnterTheHollow();

    double minutes_played() const;
    double longest_wait() const { return longest_wait_; }  // seconds in which he had nothing to do
    int purchases_in_store() const { return purchases_in_store_; }

    bool HasReached(const std::string& milestone) const;
    // Those that he has reached outside their bands, or should have reached by now.
    std::string MissedMilestones() const;
    // Beside their bands.
    std::string MilestoneTable() const;

private:
    struct Milestone {
        std::string what;
        double earliest, latest;  // minutes of play
        std::function<bool()> holds;
        std::optional<double> reached = {};
        int day = 0;
    };
    static std::vector<Milestone> MeadowMilestones();
    static std::vector<Milestone> HollowMilestones();
    bool Misses(const Milestone& milestone) const;

    // The next big thing that he saves for.
    struct Wish {
        std::string what;
        double price;
        std::function<bool()> buy;
    };

    // --- His day

    void ComeBackLater();
    void Wait(double seconds);
    int day() const;
    void Note(const std::string& line) const;

    // --- His list. Each says whether there was something to do.

    bool CloseNotices();
    bool FollowTutorial();
    bool CatchFairy();
    bool Gather();
    bool PlayMinigame();
    bool EmptyBag();
    bool FinishResearch();
    bool CollectQuest();
    bool CollectErrand();
    bool CollectGift();
    bool HandIn();
    bool BeginNewDawn();
    bool BuyGlow();
    bool BuyWish();
    bool Water();
    bool Merge();
    bool ClearBuildingSite();
    bool PullWeed();
    bool Sow();
    bool ClearLand();
    bool BuySeeds();
    bool Till();
    bool MakeRoom();

    // --- What he wants

    std::vector<Wish> Wishes();
    std::vector<Wish> WishesForRoomInJars();
    std::optional<Wish> WishForLand();
    std::optional<Wish> WishToBuild(BuildingData& building, const char* tab);
    std::optional<Wish> WishToUpgrade(const char* building, const char* panel);
    Wish WishToResearch(FloraData* kind);

    // --- His hands. Each says whether it could be done.

    static constexpr double kSecondsForTap = 1.8;
    // Also when news have come between him and it.
    bool Press(const Target& button);
    void TapAndWait(const Target& target);
    bool TapNewsAway();
    const TutorialStateData* StepShowing();  // may be none
    // He drags the list until it is in sight.
    bool PressInList(SceneObject& button);
    bool IsOpen(const std::string& panel);
    bool PressAny(std::initializer_list<std::string> buttons);
    // He drags the view until the place is in front of him, and gives its pixel.
    Vec2 BringIntoView(Vec3 place);
    // Also where the ring asks which of several things he means.
    bool Touch(Component& thing, float height = 0.2f);
    // Out of the ring that is open, or the list behind it.
    bool UseTool(const Item* tool);
    // The tile that shows it in this panel.
    bool PressItem(const std::string& panel, const Item* item);
    // Gives the slot's place on the screen; none when it didn't open.
    SceneObject* OpenGreenhouse(const ResearchSlot* slot);
    bool OpenTab(const std::string& field, const std::string& tab);
    bool DigUp(FloraController& plant);
    // A tap after which a world loads.
    bool Travel(const Target& button);
    // Closes whatever a deed has left open, and gives back whether the deed was done.
    bool Leave(bool is_done, std::source_location deed = std::source_location::current());

    std::vector<Milestone> milestones_ = MeadowMilestones();
    int absences_ = 0;
    int bank_seen_after_ = 0;  // so many absences
    DateTime sitting_began_, last_tap_;
    double minutes_before_sitting_ = 0;
    double waiting_ = 0, longest_wait_ = 0;
    int purchases_in_store_ = 0;
    bool jars_have_overflowed_ = false;  // and he has bought nothing since
    std::string hindrances_;             // since his last tap
    // Found once, since a search of the scene takes long.
    std::map<std::string, Ref<SceneObject>> panels_;
    Ref<RewardAlertPanel> news_;
    Ref<TutorialManager> tutorial_;
    Ref<TreasureGoblinManager> fairies_;
};

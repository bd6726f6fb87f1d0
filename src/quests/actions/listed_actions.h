// What most kinds of action share: a list of things with a number for each, and a line of text for each.
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "economy/cost.h"
#include "flora/merging/consumption.h"
#include "inventory/items.h"
#include "quests/quest_step.h"

class BuildingData;
class FloraRank;
class GameEvent;
class TreasureGoblinData;

struct BuildingCount {
    BuildingData* building = nullptr;
    int count = 0;
};

struct FloraRankCount {
    FloraRank* flora_rank = nullptr;
    int count = 0;
};

struct TreasureGoblinCount {
    TreasureGoblinData* treasure_goblin = nullptr;
    int count = 0;
};

struct GameEventCount {
    std::string display_name = {};
    GameEvent* game_event = nullptr;
    int count = 0;
    const Sprite* icon = nullptr;
};

// A whole number, from 0 on. A goal of nothing has been reached.
int PercentOfGoal(double amount, double goal);
// "1.50k/2k"
std::string AmountOfGoal(double amount, double goal);

// Count is one of the records above, or a FloraCount, an ItemCount or a CurrencyCostPairing.
template <class Count>
class ListedQuestAction : public QuestAction {
public:
    // Every entry has to reach its own goal.
    void CheckIfStepIsFinished() override;
    // The sums. An entry may be past its goal.
    ProgressAndGoal GetProgressAndGoal() const override;
    const Sprite* GetIcon() const override;
    std::string GetStatus() const override;
    DoneLines GetDoneLines() const override;

protected:
    void SetupRequirements(const std::vector<RequirementCount>& requirements) override;

    virtual double AmountOf(const Count& entry) const = 0;
    bool IsDone(const Count& entry) const;
    virtual std::string StatusLine(const Count& entry, double amount) const = 0;
    // None for a requirement of another kind.
    virtual std::optional<Count> Accept(const RequirementCount& requirement) const;
    // How it complains of requirements that it can't use, and of having none at all.
    struct Warnings {
        bool with_bar = false;
        const char* none_loaded = nullptr;
    };
    virtual Warnings warnings() const;

    std::vector<Count> _required;
};

// It keeps an amount for each entry by its key, and saves them as JSON: {"tulip_1":2}
template <class Count, class Amount = int>
class TalliedQuestAction : public ListedQuestAction<Count> {
public:
    std::string GetState() const override;
    void SetActionAsCompleted() override;

protected:
    void SetupRequirements(const std::vector<RequirementCount>& requirements) override;
    void ResetData() override;
    // What was saved for other entries counts as done, except in a daily quest.
    void SetQuestStepActionState(const std::string& state) override;
    double AmountOf(const Count& entry) const override;
    // What the garden has already, at the step's start and at each load. No more than the goal is credited.
    virtual int StartingAmount(const Count&) const { return 0; }

    // False when no entry has this key.
    bool AddTo(std::string_view key, Amount amount);
    // One more for this key, and one more for the entry that stands for any.
    void CountOne(std::string_view key, std::string_view any_key = {});
    double Remaining(const Count& entry) const;

    OrderedMap<std::string, Amount> _amounts;

private:
    void CreditWhatTheGardenHas();
};

// For the kinds that list plants, of which one may stand for any.
template <class Base>
class FloraQuestAction : public Base {
public:
    FloraData* _any_flora = nullptr;
    NEEDS(_any_flora);

protected:
    std::optional<FloraCount> Accept(const RequirementCount& requirement) const override {
        std::optional<FloraCount> entry = Base::Accept(requirement);
        if (entry && !entry->flora)
            entry->flora = _any_flora;
        return entry;
    }
};

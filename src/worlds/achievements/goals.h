// What an achievement asks of the player.
#pragma once

#include <string>
#include <vector>

#include "engine/core/action.h"
#include "framework/resettable_assets.h"

class FloraData;
class FloraDatas;
class FloraLine;
class FloraRank;
class IntInfos;
class RunStatSheet;
class RunStatSheetAction;
class TimeData;
class TranslationData;
class WorldData;

class AchievementGoal : public StateDataAsset {
public:
    Action<> OnGoalAchieved, OnProgress;
    double target_count = 0;
    std::string description;
    TranslationData* _td_description = nullptr;

    void ResetUnconditional() override;
    void ResetConditional() override { _current_count = 0; }
    virtual bool GoalMet() = 0;  // may bring the count up to date
    virtual void Setup() = 0;
    virtual void Breakdown() {}
    virtual void UpdateGoalProgress() { (GoalMet() ? OnGoalAchieved : OnProgress).Run(); }

    double current_count() const { return _current_count; }
    void Load(double current_count) { _current_count = current_count; }
    std::string GetDescription() const;

    void Fields(FieldList& field) override;

protected:
    double _current_count = 0;
};

// Before: the first, while the second is not met yet.
enum class GoalConditionalOperator { Both, Either, Before };

class ConditionalGoal : public AchievementGoal {
public:
    AchievementGoal *_first_goal = nullptr, *_second_goal = nullptr;
    GoalConditionalOperator _conditional_operator = GoalConditionalOperator::Both;

    bool GoalMet() override;
    void Setup() override;
    void Fields(FieldList& field) override;
};

// Looks again whenever one of its lists of the run's statistics tells it to. Never met in a world that is not its own.
class RunStatSheetGoal : public AchievementGoal {
public:
    RunStatSheet* _current_run = nullptr;
    std::vector<RunStatSheetAction*> _check_for_progress_on_action;
    std::vector<WorldData*> _worlds_active_for;  // none means all

    bool GoalMet() final { return IsValidWorld() && IsReached(); }
    void Setup() override;
    void Breakdown() override;
    void Fields(FieldList& field) override;

private:
    virtual bool IsReached() = 0;
    bool IsValidWorld() const;
};

class FloraDiscoveredGoal : public RunStatSheetGoal {
public:
    FloraData* _flora_data = nullptr;
    void Fields(FieldList& field) override;

private:
    bool IsReached() override;
};

// A kind of each line.
class FloraLineDiscoveredGoal : public RunStatSheetGoal {
public:
    std::vector<FloraLine*> _flora_lines;
    void Fields(FieldList& field) override;

private:
    bool IsReached() override;
};

// A kind of each rank.
class FloraRankDiscoveredGoal : public RunStatSheetGoal {
public:
    std::vector<FloraRank*> _flora_ranks;
    FloraDatas* _flora_datas = nullptr;
    void Fields(FieldList& field) override;

private:
    bool IsReached() override;
};

class MapUnlockedGoal : public RunStatSheetGoal {
public:
    int _index = 0;
    IntInfos* _map_unlocked_info = nullptr;
    void Fields(FieldList& field) override;

private:
    bool IsReached() override;
};

// So many seconds of the world's clock.
class TimeCompleteGoal : public RunStatSheetGoal {
public:
    TimeData* _time_data = nullptr;
    void Fields(FieldList& field) override;

private:
    bool IsReached() override;
};

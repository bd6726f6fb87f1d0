// Actions that measure time: a wait, and a limit within which the rest of the step has to be done.
#pragma once

#include "engine/scene/routine.h"
#include "quests/quest_step.h"

class TimeData;

// By the device's clock, so it goes on while the game is closed.
class SecondsQuestAction : public QuestAction {
public:
    const Sprite* _icon = nullptr;

    void InitializeQuestStepAction(const Assignment& assignment) override;
    void HandleTimePassed();
    TimeSpan time_elapsed() const { return Clock::UtcNow() - _start_time; }
    TimeSpan max_time_span() const { return TimeSpan::FromSeconds(_seconds_required); }
    bool IsFinished() const { return time_elapsed() >= max_time_span(); }

    void CheckIfStepIsFinished() override;
    void SetActionAsCompleted() override;
    ProgressAndGoal GetProgressAndGoal() const override;
    const Sprite* GetIcon() const override { return _icon; }
    std::string GetStatus() const override;
    std::string GetState() const override { return _start_time.ToIso(); }

private:
    void SetupRequirements(const std::vector<RequirementCount>& requirements) override;
    void ResetData() override { _start_time = Clock::UtcNow(); }
    void SetQuestStepActionState(const std::string& state) override;
    void Breakdown() override { _countdown_routine.Stop(); }
    void ForgetTheFuture();
    TimeSpan TimeWaited() const;  // between none and all of it

    DateTime _start_time;
    float _seconds_required = 0;
    Routine _countdown_routine;
};

// Completed while the world has been played for less than the limit; then it fails for good.
class RSSTimeLimitQuestAction : public QuestAction {
public:
    TimeData* _time_data = nullptr;
    NEEDS(_time_data);

    void UpdateTimePassed();
    static std::string GetTimeText(double seconds);

    void CheckIfStepIsFinished() override;
    void SetActionAsCompleted() override;
    ProgressAndGoal GetProgressAndGoal() const override;
    const Sprite* GetIcon() const override;
    std::string GetStatus() const override;
    std::string GetState() const override;

private:
    void SetupRequirements(const std::vector<RequirementCount>& requirements) override;
    void ResetData() override { _seconds_passed = 0; }
    void SetQuestStepActionState(const std::string& state) override;
    void Breakdown() override { UnsubscribeFromTime(); }
    void SubscribeToTime();
    void UnsubscribeFromTime();

    double _seconds_required = 0;
    double _seconds_passed = 0;
};

// Achievements: goals with rewards, kept in the save of their world and through its prestiges. No screen shows them
// yet.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "framework/shared_collections.h"

class Achievement;
class AchievementGoal;
class Currency;
class ExecutionState;
class GameEvent;
class GameEventData;
class IdleAttribute;
class LoadingPanelController;
class Sprite;
class UserDataWorldContainer;
class WorldContainer;
class WorldData;

// --- What has to come first

class AchievementRequirement : public StateDataAsset {
public:
    Action<> OnRequirementMet;

    void ResetUnconditional() override { OnRequirementMet.Clear(); }
    void ResetConditional() override {}
    virtual void Setup() = 0;
    virtual bool RequirementMet() const = 0;
    virtual void UpdateRequirementProgress();
};

class PreviousAchievementRequirement : public AchievementRequirement {
public:
    std::vector<Achievement*> _required_achievements;

    void Setup() override;
    bool RequirementMet() const override;
    void Fields(FieldList& field) override;

private:
    void HandleAchieved(Achievement* achievement);
};

// --- What it gives

class AchievementReward : public Asset {
public:
    double reward_amount = 0;

    virtual void GiveReward() = 0;
    virtual Sprite* GetRewardIcon() const = 0;
    virtual std::string GetDescription() const = 0;

    void Fields(FieldList& field) override { field("reward_amount", reward_amount); }
};

class CurrencyReward : public AchievementReward {
public:
    Currency* _currency = nullptr;

    void GiveReward() override;
    Sprite* GetRewardIcon() const override;
    std::string GetDescription() const override;
    void Fields(FieldList& field) override;
};

// Only words, for what something else hands out.
class AchievementsStubReward : public AchievementReward {
public:
    std::string description;

    void GiveReward() override {}
    Sprite* GetRewardIcon() const override { return nullptr; }
    std::string GetDescription() const override { return description; }
    void Fields(FieldList& field) override;
};

// --- They themselves

enum class AchievementVisibility { Visible, DescriptionHidden, Hidden };

class Achievement : public StateDataAsset {
public:
    std::string title;
    bool achieved = false;
    bool reward_collected = false;
    bool show_notification = false;
    Sprite* icon = nullptr;
    AchievementVisibility visibility = AchievementVisibility::Visible;
    std::vector<AchievementGoal*> _goals;  // all must be met
    std::vector<AchievementRequirement*> _requirements;
    std::vector<AchievementReward*> _rewards;
    std::vector<WorldData*> _worlds_active_for;  // none means all
    UserDataWorldContainer* _data_world = nullptr;
    ExecutionState* _execution_state = nullptr;  // it loads when this is complete

    Action<Achievement*> OnAchieved, OnProgress, OnRequirementsMet;
    Action<> OnAchievedEvent;  // after OnAchieved

    // Drops all other listeners: set it up before whatever waits for it.
    void Setup(const Callback<Achievement*>& on_achieved);
    void Unsubscribe(const Callback<Achievement*>& on_achieved) { OnAchieved.Remove(on_achieved); }
    void Save();
    void GiveRewards();  // once

    bool RequirementsMet() const;
    bool AreGoalsMet() const;
    bool IsValidForCurrentWorld() const;
    std::string description() const { return GetGoalDescriptions(); }
    std::string GetGoalDescriptions() const;
    std::string GetRewardText() const;

    void ResetUnconditional() override;
    void ResetConditional() override {}
    void Fields(FieldList& field) override;

private:
    void Load();
    void CheckIfAchieved();
    void UpdateProgress() { OnProgress.Run(this); }
    void CheckIfRequirementsMet();
    std::string KeyOf(const std::string& what) const { return name() + "_" + what; }
};

class Achievements : public SharedList<Achievement*> {};

// A ladder of them.
class AchievementGroup : public Asset {
public:
    std::string display_name;
    Achievements* achievements = nullptr;

    // The first that is not achieved and collected; the last one when all are.
    int CurrIndex() const;
    Achievement* GetCurrActive() const { return At(CurrIndex()); }
    Achievement* GetNextAchievement() const { return At(CurrIndex() + 1); }  // none at the end
    int TotalCount() const { return int(achievements->Value().size()); }

    void Fields(FieldList& field) override;

private:
    Achievement* At(int index) const;
};

class AchievementGroups : public SharedList<AchievementGroup*> {};

// --- What they open

// Keeps an attribute locked until all of them are achieved.
class AchievementGatedIdleAttribute : public Asset {
public:
    IdleAttribute* _idle_attribute = nullptr;
    std::vector<Achievement*> _achievements;
    bool _grant_on_unlock = false;  // a level

    void Setup();
    void UpdateStatus();

    void Fields(FieldList& field) override;
};

class AchievementGatedManager : public Asset {
public:
    std::vector<AchievementGatedIdleAttribute*> achievement_gated_idle_attributes;

    void Setup() { Setup(achievement_gated_idle_attributes); }
    void Setup(const std::vector<AchievementGatedIdleAttribute*>& gated_achievements);

    void Fields(FieldList& field) override;
};

// What a screen of achievements will need.
// In no scene.
class AchievementManager : public Component {
public:
    Achievements* _achievements = nullptr;
    GameEventData* _display_achievement = nullptr;
    GameEvent* _show_unclaimed_reward_notification = nullptr;
    GameEventData* _achievement_granted = nullptr;
    AchievementGatedManager* _achievement_gated_manager = nullptr;
    WorldContainer* _curr_selected_world = nullptr;
    Ref<LoadingPanelController> _loading_panel_controller;
    ExecutionState* _execution_state = nullptr;
};

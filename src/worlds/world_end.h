// How a world ends, and what it pays then. A world without conditions never does.
#pragma once

#include <string>
#include <vector>

#include "engine/data/asset.h"
#include "engine/scene/component.h"

class Currency;
class GameEvent;
class Lives;
class SharedDouble;
class SharedInt;
class TimeData;
class TranslationData;
class UserDataWorldContainer;
class WorldContainer;

class WorldCondition : public Asset {
public:
    std::string description;
    TranslationData* _td_description = nullptr;
    bool is_loss_condition = false;
    bool is_win_condition = false;
    int max_value = 0;

    // The action runs once, at the first change after which it is met.
    virtual void Setup(const Callback<>& game_over);
    virtual void Breakdown();
    virtual bool IsMet() const { return false; }
    virtual void OnWin() { End(); }
    virtual void OnLoss() { End(); }
    virtual void OnNeutral() { End(); }

    void CheckIsMet();
    void ClearActions() { _on_game_over = {}; }
    std::string GetDescription() const;  // translated where there is a translation
    std::string SuccessString() const;

    void Fields(FieldList& field) override;

private:
    virtual Action<>& changed() const = 0;  // of what it looks at
    void End();

    Callback<> _on_game_over;
};

// Once the world has been played for so many seconds.
class WorldConditionTime : public WorldCondition {
public:
    TimeData* _time_data = nullptr;

    bool IsMet() const override;
    void Fields(FieldList& field) override;

private:
    Action<>& changed() const override;
};

// With so many lives, or more.
class WorldConditionLives : public WorldCondition {
public:
    Lives* _lives = nullptr;

    bool IsMet() const override;
    void Fields(FieldList& field) override;

private:
    Action<>& changed() const override;
};

// Beyond this wave; any other count will do, too.
class WorldConditionWave : public WorldCondition {
public:
    SharedInt* _curr_wave_index = nullptr;

    bool IsMet() const override;
    void Fields(FieldList& field) override;

private:
    Action<>& changed() const override;
};

class WorldConditions : public Asset {
public:
    std::vector<WorldCondition*> conditions;

    void Setup(const Callback<>& game_over);
    void Breakdown();
    std::string GetString() const;

    void Fields(FieldList& field) override { field("conditions", conditions); }
};

class WorldReward : public Asset {
public:
    virtual void GrantReward() = 0;
    virtual std::string GetText() const { return {}; }  // for the results
};

class WorldRewardCurrency : public WorldReward {
public:
    Currency* _currency = nullptr;
    double _amount = 0;

    void GrantReward() override;
    std::string GetText() const override;
    void Fields(FieldList& field) override;
};

class WorldRewardCurrencyBasedOnSharedDouble : public WorldReward {
public:
    Currency* _currency = nullptr;
    SharedDouble* _amount = nullptr;

    void GrantReward() override;
    void Fields(FieldList& field) override;
};

// Waits for the end of the present world. The results come whenever a condition is met, the rewards once a run.
class WorldConditionsManager : public Component {
public:
    WorldContainer* _world_container = nullptr;
    UserDataWorldContainer* _data_world = nullptr;
    GameEvent* _show_world_conditions_panel = nullptr;
    GameEvent* _world_conditions_met = nullptr;
    NEEDS(_world_container, _data_world, _show_world_conditions_panel, _world_conditions_met);

    void HandleGameOver();
    void HandleWorldAlreadyOver() { HandleGameOver(); }
    void UserEnded() {}

protected:
    void Started() override;
    void Destroyed() override;

private:
    WorldConditions* _world_conditions = nullptr;
};

// Actions that count deeds: planting, merging, discovering, weeding, catching, building, and whatever a channel tells.
// Their templates pass on what they hear to the public handlers.
#pragma once

#include "quests/actions/listed_actions.h"

class BuildableObjects;
class ComponentListener;
class FloraDatas;
class IdleAttributeList;

// New plants, by kind or by rank: "Grow 2/3 Tulip by planting".
struct NewFloraSettings {
    SharedFloraControllers* _active_flora = nullptr;
    TranslationData* _td_create = nullptr;
    bool _active_flora_are_valid = false;  // those that stand in the garden at the start count too
};

class PlantFloraQuestAction : public FloraQuestAction<TalliedQuestAction<FloraCount>>, public NewFloraSettings {
public:
    TranslationData* _td_quests_planting = nullptr;
    NEEDS(_active_flora, _td_create, _td_quests_planting);

    void FloraPlanted(const std::string& flora_key);

private:
    int StartingAmount(const FloraCount& entry) const override;
    std::string StatusLine(const FloraCount& entry, double amount) const override;
};

class MergeFloraQuestAction : public FloraQuestAction<TalliedQuestAction<FloraCount>>, public NewFloraSettings {
public:
    TranslationData* _td_quests_merging = nullptr;
    NEEDS(_active_flora, _td_create, _td_quests_merging);

    // Takes a MergeRecipe, and counts its outcome.
    void FloraMerged(const Payload& incoming_data);

private:
    int StartingAmount(const FloraCount& entry) const override;
    std::string StatusLine(const FloraCount& entry, double amount) const override;
};

class FloraRankQuestAction : public TalliedQuestAction<FloraRankCount>, public NewFloraSettings {
public:
    FloraData* _any_flora = nullptr;  // a rank with its key stands for any
    TranslationData* _td_flora = nullptr;
    NEEDS(_active_flora, _any_flora, _td_create, _td_flora);

protected:
    int StartingAmount(const FloraRankCount& entry) const override;
    std::string LineOf(const FloraRankCount& entry, double amount, const TranslationData& how) const;
};

class PlantFloraRankQuestAction : public FloraRankQuestAction {
public:
    FloraDatas* _valid_flora = nullptr;
    TranslationData* _td_quests_planting = nullptr;
    NEEDS(_valid_flora, _td_quests_planting);

    void FloraPlanted(const std::string& flora_key);

private:
    std::string StatusLine(const FloraRankCount& entry, double amount) const override;
};

class MergeFloraRankQuestAction : public FloraRankQuestAction {
public:
    TranslationData* _td_quests_merging = nullptr;
    NEEDS(_td_quests_merging);

    void FloraMerged(const Payload& incoming_data);

private:
    std::string StatusLine(const FloraRankCount& entry, double amount) const override {
        return LineOf(entry, amount, *_td_quests_merging);
    }
};

// Each kind once, whatever its count.
class DiscoverFloraQuestAction : public FloraQuestAction<TalliedQuestAction<FloraCount, bool>> {
public:
    FloraDatas* _valid_flora = nullptr;
    bool _past_discoveries_are_valid = true;
    NEEDS(_valid_flora);

    void FloraDiscovered(const std::string& flora_key);

private:
    std::optional<FloraCount> Accept(const RequirementCount& requirement) const override;
    Warnings warnings() const override { return {.with_bar = true}; }
    int StartingAmount(const FloraCount& entry) const override;
    std::string StatusLine(const FloraCount& entry, double amount) const override;
};

// Those that were pulled earlier in this run count too, except in a daily quest.
class RemoveWeedQuestAction : public FloraQuestAction<TalliedQuestAction<FloraCount>> {
public:
    const Sprite* _any_weed_icon = nullptr;  // "any plant" is pictured as a flower
    SharedFloraControllers* _active_flora = nullptr;
    IdleAttributeList* _weed_prices = nullptr;  // each weed that was ordered has raised one
    NEEDS(_active_flora, _weed_prices);

    void WeedRemoved(const std::string& flora_key);
    // Enough of them stand for what is left.
    bool IsActionPossible() const;
    const Sprite* GetIcon() const override;

private:
    void UpdateState() override { UpdateStateWith(&RemoveWeedQuestAction::IsActionPossible); }
    int StartingAmount(const FloraCount& entry) const override;
    std::string StatusLine(const FloraCount& entry, double amount) const override;
};

class CatchTreasureGoblinQuestAction : public TalliedQuestAction<TreasureGoblinCount> {
public:
    TreasureGoblinData* _any_fairy = nullptr;
    NEEDS(_any_fairy);

    // Takes a TreasureGoblinController.
    void TreasureGoblinCaught(const Payload& incoming_data);

private:
    std::string StatusLine(const TreasureGoblinCount& entry, double amount) const override;
};

class BuildBuildingQuestAction : public TalliedQuestAction<BuildingCount> {
public:
    BuildableObjects* _active_buildings = nullptr;
    bool _active_buildings_are_valid = false;  // those that stand at the start count too
    NEEDS(_active_buildings);

    // Takes a PlacedBuilding. One that comes from the save doesn't count.
    void BuildingPlaced(const Payload& incoming_data);

private:
    int StartingAmount(const BuildingCount& entry) const override;
    std::string StatusLine(const BuildingCount& entry, double amount) const override;
};

// Counts the raises of one channel.
class GameEventQuestAction : public QuestAction {
public:
    void InitializeQuestStepAction(const Assignment& assignment) override;
    void GameEventRaised();

    void CheckIfStepIsFinished() override;
    void SetActionAsCompleted() override;
    ProgressAndGoal GetProgressAndGoal() const override { return {_count, _game_event_required.count}; }
    const Sprite* GetIcon() const override { return _game_event_required.icon; }
    std::string GetStatus() const override;
    std::string GetState() const override { return std::to_string(_count); }

private:
    void SetupRequirements(const std::vector<RequirementCount>& requirements) override;
    void ResetData() override { _count = 0; }
    void SetQuestStepActionState(const std::string& state) override;

    GameEventCount _game_event_required;
    int _count = 0;
    Ref<ComponentListener> _listener;
};

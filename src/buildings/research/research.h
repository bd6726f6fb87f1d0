// Some kinds of plants have to be studied before others can merge into them. A study is a quest, which runs in one of
// the greenhouse's slots; it has no clock of its own.
#pragma once

#include <string>
#include <vector>

#include "engine/core/date_time.h"
#include "engine/data/asset.h"

class FloraData;
class FloraDatas;
class GameEvent;
class Quest;
class ResearchBuildingController;
class ResearchFillObjectController;
class SharedInventorySpace;
class TranslationData;
struct QuestStepState;

// The place for one research: locked, empty, running, or ready to be collected.
class ResearchSlot : public Asset {
public:
    int unlock_level = 0;  // of the greenhouse, from 0
    TranslationData* _td_menu_title_inventory = nullptr;
    TranslationData* _td_out_of_space = nullptr;
    SharedInventorySpace* _shared_is_player = nullptr;
    GameEvent* _research_ready_for_completion = nullptr;

    bool unlocked = false;
    FloraData* flora_being_researched = nullptr;
    const DateTime flora_research_started = DateTime::kMax;  // a save with an earlier one is ready at once
    bool research_quest_completed = false;
    Action<> OnResearchStarted, OnResearchFinished, OnResearchUnlocked, OnResearchReadyForCompletion,
        OnResearchCanceled;

    // Whenever the greenhouse loads. There may be no fill object.
    void Setup(ResearchBuildingController& building, ResearchFillObjectController* fill_object, bool is_unlocked);
    void LoadResearch(FloraData* flora_to_research, DateTime start_time);
    void Unlock(bool status);

    // --- Asking

    bool IsOccupied() const { return flora_being_researched; }
    bool IsFree() const { return unlocked && !IsOccupied(); }
    bool research_ready_for_completion() const { return research_quest_completed; }
    bool IsResearchComplete() const { return research_quest_completed; }
    bool CanBoost() const { return false; }
    Quest* quest() const;  // none while it is empty
    // A step is done, and the player has to confirm it.
    bool IsQuestStepComplete() const;

    // In any slot of its greenhouse.
    bool IsFloraAlreadyBeingResearch(const FloraData* flora_to_research) const;
    // A kind is listed one level before it can be started.
    bool IsResearchBuildingRankSufficientToShowFloraRank(const FloraData* flora) const;
    bool IsResearchBuildingRankSufficientForFloraRank(const FloraData* flora) const;

    // --- Acting

    // Pays without asking, unless it is forced.
    void StartResearch(FloraData* flora_to_research, bool force);
    void FinishQuestStep();
    // Tells the player when there is no room for the rewards.
    bool CanFinishResearch();
    void FinishResearch();
    // Nothing is paid back.
    void CancelResearch();

    // --- For testers

    void ForceStartResearch(FloraData* flora_data) { StartResearch(flora_data, true); }
    void ForceCompleteResearchStep();
    void ForceAdvanceResearch();

    void Fields(FieldList& field) override;

private:
    void StartQuest(FloraData* flora);
    void SkipSteps();  // only what they bring is left to be collected
    bool IsAbout(const std::string& quest_id) const;
    void CheckResearchQuestForCompletion(Quest& quest);
    void HandleFinished();
    void UpdateResearchQuestStepProgress(const std::string& id, int step_index, const QuestStepState& quest_step_state);
    void ShowProgress(float fraction);
    void Vacate();
    int SpaceRequired() const;
    void TellOutOfSpace(const std::string& how_much) const;

    Ref<ResearchBuildingController> _research_building_controller;
    Ref<ResearchFillObjectController> _research_fill_object_controller;
};

// Which kinds the greenhouse lists, and which of them can be started.
class ResearchManager : public Asset {
public:
    FloraDatas* _valid_flora = nullptr;

    // The highest rank first.
    std::vector<FloraData*> GetValidFloraToResearch(const ResearchSlot* current_research_slot) const;
    bool IsValid(const ResearchSlot* current_research_slot, const FloraData* flora) const;
    // The greenhouse's level is not asked here.
    bool CanResearch(const ResearchSlot* current_research_slot, const FloraData* flora) const;
    bool AnyValidFloraCanResearch(const std::vector<ResearchSlot*>& research_slots) const;
    bool IsAllResearched() const;

    // Also one that needs no research.
    static bool FloraAlreadyDiscovered(const FloraData* flora);
    static bool PrereqsAndRequirementsMet(const FloraData* flora);
    // The player is no more than two merges away from it.
    static bool PrereqsofReqsAreDiscovered(const FloraData* flora);

    void Fields(FieldList& field) override;
};

// The greenhouse as it stands in the garden: it owns the research slots, saves them, and shows how far they are.
#pragma once

#include <vector>

#include "buildings/buildable_object.h"
#include "buildings/building_taps.h"
#include "buildings/highlights.h"

class ExecutionState;
class FloraData;
class FloraDatas;
class MeshRenderer;
class ResearchManager;
class ResearchSlot;
class SharedQuestMap;

// A flask that fills with each step of a research.
class ResearchFillObjectController : public Component {
public:
    Ref<MeshRenderer> _mesh_renderer;
    Color _in_progress_color, _almost_finished, _finished_color;
    NEEDS(_mesh_renderer);

    // From 0 to 1.
    void UpdateFillAmount(float value);
    void UpdateColor(float value);
    void UpdateColor(Color color);
};

class ResearchBuildingController : public UpgradeableBuildingController {
public:
    std::vector<ResearchSlot*> research_slots;
    SharedQuestMap* shared_quest_map = nullptr;
    FloraDatas* _valid_flora_datas = nullptr;
    std::vector<Ref<ResearchFillObjectController>> _research_fill_object_controllers;  // in the order of the slots
    GameEvent* _research_started = nullptr;
    GameEvent* _research_finished = nullptr;
    GameEvent* _research_time_elapsed = nullptr;
    GameEvent* _research_controller_upgraded = nullptr;
    GameEvent* _research_building_built = nullptr;
    GameEventString* _research_started_analytics = nullptr;
    ExecutionState* _execution_state = nullptr;  // the quests must be running before the research is restored
    NEEDS(shared_quest_map, _valid_flora_datas, _research_started, _research_finished, _research_time_elapsed,
          _research_controller_upgraded, _research_building_built, _research_started_analytics, _execution_state);

    void Load(BuildingData* data) override;
    void Save() override;

    int CurrBuildingLevel() const;  // from 0
    void LevelUp() override;
    void RefreshStats();
    void ShowResearchBuildingPanel() { ShowManagementPanel(); }

    // --- Its slots tell it

    void NotifyResearchStarted(const ResearchSlot& research_slot);
    void NotifyResearchTimeElapsed();
    void NotifyResearchFinished();
    void FinishResearch(const FloraData& flora_being_researched);
    void CancelResearch(const FloraData& flora_being_researched);

private:
    void SetupResearchSlots();
    void UpdateResearchSlots();
    // The slots are filled from the first on, whichever the research ran in.
    void LoadResearch();
    void SaveResearch();
};

// The handler of all buildings with levels serves the greenhouse too: a router has that one or this.
// In no scene: the game uses UpgradeableBuildingInteractionManager.
class ResearchBuildingInteractionManager : public PicturedBuildingInteractionManager<ResearchBuildingController> {};

// A slot is free, and a research can be paid for.
class BuildingResearchAvailableHighlightController : public BuildingHighlightController {
public:
    Ref<ResearchBuildingController> _research_building_controller;
    ResearchManager* _research_manager = nullptr;
    NEEDS(_research_building_controller, _research_manager);

    bool UpgradeIsAvailable() override;
};

// A research, or one of its steps, waits for the player.
class BuildingResearchCompleteHighlightController : public BuildingHighlightController {
public:
    Ref<ResearchBuildingController> _research_building_controller;
    NEEDS(_research_building_controller);

    bool UpgradeIsAvailable() override;
};

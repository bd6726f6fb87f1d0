/*
 * Runs the research side of the greenhouse and shows its progress in flasks. Loading sets up the
 * slots with their flasks, then waits for the execution state to complete before it puts the saved
 * research back into them. Saving goes the other way and rebuilds the stored list from the
 * occupied slots. The slots report their progress through the Notify methods, which pass it on as
 * events, while two highlight controllers look at the same slots to tell when the player can act.
 */
#include "buildings/research/greenhouse.h"

#include <algorithm>

#include "buildings/research/research.h"
#include "engine/render/material.h"
#include "engine/render/mesh_renderer.h"
#include "flora/kinds/catalogue.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"

// --- A flask

void ResearchFillObjectController::UpdateFillAmount(float value) {
    // The fill stops at 0.99, while the color goes by the unclamped value, so a research at 1
    // still gets the finished color.
    _mesh_renderer->own_material().Set("_Fill", std::clamp(value, 0.0f, 0.99f));
    UpdateColor(value);
}

void ResearchFillObjectController::UpdateColor(float value) {
    // For example, 0.75 is in progress, 0.8 is almost finished, and 1 or more is finished.
    UpdateColor(value >= 1 ? _finished_color : value >= 0.8f ? _almost_finished : _in_progress_color);
}

void ResearchFillObjectController::UpdateColor(Color color) {
    Material& material = _mesh_renderer->own_material();
    // Both properties are set together, so comparing one is enough to skip needless writes.
    if (material.GetVector("_FillColor") == color.AsVec4())
        return;
    material.Set("_FillColor", color);
    material.Set("_Emission", color);
}

// --- The greenhouse

void ResearchBuildingController::Load(BuildingData* data) {
    UpgradeableBuildingController::Load(data);
    // Has to precede the request below, whose callback fills these slots.
    SetupResearchSlots();
    _execution_state->HasCompleted(name(), {this, &ResearchBuildingController::LoadResearch});
    _research_building_built->Raise(name());
}

void ResearchBuildingController::SetupResearchSlots() {
    const auto& flasks = _research_fill_object_controllers;
    for (ResearchFillObjectController* flask : flasks)
        flask->object().SetActive(false);
    // Flasks are matched to slots by index; a slot beyond the last flask gets none.
    for (size_t i = 0; i < research_slots.size(); ++i)
        research_slots[i]->Setup(*this, i < flasks.size() ? flasks[i].get() : nullptr,
                                 CurrBuildingLevel() >= research_slots[i]->unlock_level);
}

void ResearchBuildingController::LoadResearch() {
    size_t next = 0;
    for (const auto& [key, start_time] : _user_data_world_container->data->flora_research.Value()) {
        // Counts entries, not successes: a key that isn't found leaves its slot empty. With two
        // slots, a third entry only logs a warning.
        const size_t slot = next++;
        if (slot >= research_slots.size())
            Log::Warning(name() + " more research going on than available slots", this);
        else if (FloraData* flora = _valid_flora_datas->Find(key))
            research_slots[slot]->LoadResearch(flora, start_time);
    }
}

void ResearchBuildingController::Save() {
    if (!_is_loaded)
        return;
    UpgradeableBuildingController::Save();
    if (_execution_state->has_completed())  // until then the slots are empty, and the save knows better
        SaveResearch();
}

void ResearchBuildingController::SaveResearch() {
    // Built afresh, so research that has ended or was canceled drops out of the save.
    OrderedMap<std::string, DateTime> running;
    for (const ResearchSlot* slot : research_slots)
        if (slot->unlocked && slot->IsOccupied())
            running[slot->flora_being_researched->key] = slot->flora_research_started;
    _user_data_world_container->data->flora_research.Value() = running;
}

int ResearchBuildingController::CurrBuildingLevel() const {
    return ToInt(building_type_upgradeable->ia_level()->curr_value());
}

void ResearchBuildingController::LevelUp() {
    // The slots are unlocked before the events go out, so listeners see the new level's state.
    RefreshStats();
    _action_on_status_changed();
    _research_controller_upgraded->Raise(name());
    _building_upgraded->Raise(name(), building_type->key);
}

void ResearchBuildingController::RefreshStats() {
    UpdateModelBasedOnLevel();
    UpdateResearchSlots();
}

void ResearchBuildingController::UpdateResearchSlots() {
    for (ResearchSlot* slot : research_slots)
        slot->Unlock(CurrBuildingLevel() >= slot->unlock_level);
}

void ResearchBuildingController::NotifyResearchStarted(const ResearchSlot& research_slot) {
    _research_started->Raise(name());
    _research_started_analytics->Raise(name(), research_slot.flora_being_researched->key);
}

void ResearchBuildingController::NotifyResearchTimeElapsed() {
    _research_time_elapsed->Raise(name());
}

void ResearchBuildingController::NotifyResearchFinished() {
    _research_finished->Raise(name());
}

// Finishing drops the same saved number as canceling does; only the event sets them apart.
void ResearchBuildingController::FinishResearch(const FloraData& flora_being_researched) {
    CancelResearch(flora_being_researched);
    NotifyResearchFinished();
}

void ResearchBuildingController::CancelResearch(const FloraData& flora_being_researched) {
    _user_data_world_container->data->floats.Remove("research_" + flora_being_researched.key);
}

// --- Its sparkles

bool BuildingResearchAvailableHighlightController::UpgradeIsAvailable() {
    const auto& slots = _research_building_controller->research_slots;
    // The research manager is asked only when a slot is free.
    return std::ranges::any_of(slots, &ResearchSlot::IsFree) && _research_manager->AnyValidFloraCanResearch(slots);
}

bool BuildingResearchCompleteHighlightController::UpgradeIsAvailable() {
    return std::ranges::any_of(_research_building_controller->research_slots, [](const ResearchSlot* slot) {
        // Occupancy is tested first, so an empty slot never counts as complete.
        return slot->IsOccupied() && (slot->research_quest_completed || slot->IsQuestStepComplete());
    });
}

/*
 * Runs a worker's bond with his house, his stamina, his experience and his recruitment. Setup
 * links the house before the base class sets up the rest. From then on the house's events change
 * his stats, place or home, and the state machine's events send him to rest or earn him
 * experience. The flag _is_loaded divides his life: before it is set, stamina comes from the
 * record and nothing is saved.
 */
#include <algorithm>

#include "buildings/house.h"
#include "economy/experience.h"
#include "framework/event_channels.h"
#include "ui/messages/chat_bubble.h"
#include "workers/focus_boost.h"
#include "workers/interactable_object.h"
#include "workers/npc_controllers.h"

void NPCWorkerController::Setup(const NPCSpawnData& npc_spawn_data, SceneObject& character_object) {
    // Cleared first, since a controller from the pool may still have it set from its last use.
    _is_loaded = false;
    _worker_template = &dynamic_cast<NPCWorkerDataTemplate&>(*npc_spawn_data.template_);
    UpdateHouse(npc_spawn_data.house_controller);
    fsm_controller->SetValidNodes(_worker_template->valid_nodes);
    focus_boost->Setup(*this);
    NPCController::Setup(npc_spawn_data, character_object);
}

State* NPCWorkerController::GetStartState(State* loaded_state, InteractableObject* loaded_target) const {
    if (is_lost())
        return _lost_start_state;
    // Found, but saved in the state of the lost: nothing would ever get him out of it.
    return loaded_state == _lost_start_state ? _start_state : NPCController::GetStartState(loaded_state, loaded_target);
}

// A lost one is held to the place where he stands; for one who is found the anchor is released.
void NPCWorkerController::SetAnchored() {
    fsm_controller->SetAnchored(is_lost(), is_lost() ? object().position() : Vec3(0));
}

void NPCWorkerController::SetListeners() {
    NPCController::SetListeners();
    FSMController* fsm = fsm_controller;
    Listen(fsm->on_resting, fsm, this, &NPCWorkerController::HandleResting);
    Listen(xp_system->action_on_level_up, xp_system, this, &NPCWorkerController::NotifyLeveledUp);
    if (_npc_spawn_data.template_->can_upgrade)
        Listen(fsm->interact_successful, fsm, this, &NPCWorkerController::InteractSuccessful);
}

void NPCWorkerController::RemoveListeners() {
    NPCController::RemoveListeners();
    StopListeningToHouse();
}

void NPCWorkerController::Save() {
    // Before loading is done the stats do not yet hold his saved values, and writing them would
    // overwrite the record.
    if (!_is_loaded)
        return;
    _npc_save_data.base_controller_key = house_controller ? house_controller->name() : "";
    _npc_save_data.is_lost = is_lost();
    _npc_save_data.curr_stamina = stats_controller->stamina->current_value();
    SaveRecord();
}

// With a maximum of 10 and 4 left, a rise to 12 leaves him 6. On loading, a saved value of 0 or
// more is used and a negative one means full. A saved 15 under a maximum of 12 becomes 12.
void NPCWorkerController::UpdateStats() {
    NPCController::UpdateStats();
    ConsumableStat& stamina = *stats_controller->stamina;
    const float most = template_()->stamina(), saved = _npc_save_data.curr_stamina;
    // He stays as tired as he is: only what a new level adds is fresh.
    const float kept = stamina.current_value() + std::max(most - stamina.default_value(), 0.0f);
    const float left = _is_loaded ? kept : saved >= 0 ? saved : most;
    stamina.SetDefaultValue(most);
    stamina.SetCurrentValue(std::min(left, most));
}

void NPCWorkerController::RecruitLostNPC() {
    if (!is_lost())
        return;
    // He must no longer be lost before the new state starts, because is_lost decides his anchor
    // and start state.
    SetLost(false);
    _npc_recruited->Raise(name(), template_key());
    fsm_controller->StopMoving();
    fsm_controller->TransitionToState(_start_state);
    Cheer();
}

// --- His house

void NPCWorkerController::UpdateHouse(HouseBuildingController* house) {
    if (!house)
        return;
    // Works on house_controller, so it must come before the exchange. Given the same house again,
    // it also keeps the listeners from being added twice.
    StopListeningToHouse();
    HouseBuildingController* former = std::exchange(house_controller, house);
    if (former)
        former->UnregisterNPC(this);
    fsm_controller->spawn_point = house->spawn_point;
    fsm_controller->rest_point = house->rest_point;
    house->on_leveL_up.Add(this, &NPCWorkerController::UpdateStats);
    house->on_destroy.Add(this, &NPCWorkerController::HandleHouseGone);
    house->on_move.Add(this, &NPCWorkerController::HandleHouseMoved);
    house->on_rotate.Add(this, &NPCWorkerController::HandleHouseMoved);
    house->RegisterNPC(this);
    // He may have been asleep in the former house. His rest there is ended only now, when the new
    // house and its points are already in place.
    if (former && former != house && std::ranges::count(former->workers_resting(), Ref(this)) > 0)
        former->FinishWorkerRest(this);
}

void NPCWorkerController::StopListeningToHouse() {
    if (!house_controller)
        return;
    house_controller->on_leveL_up.Remove(this, &NPCWorkerController::UpdateStats);
    house_controller->on_destroy.Remove(this, &NPCWorkerController::HandleHouseGone);
    house_controller->on_move.Remove(this, &NPCWorkerController::HandleHouseMoved);
    house_controller->on_rotate.Remove(this, &NPCWorkerController::HandleHouseMoved);
}

// While he rests his place is the rest point, so he has to go along with the house. One who is up
// stays where he is.
void NPCWorkerController::HandleHouseMoved() {
    if (fsm_controller->is_resting)
        object().SetPosition(house_controller->rest_point->position());
}

void NPCWorkerController::HandleHouseGone() {
    UpdateHouse(_main_house->Value());
}

void NPCWorkerController::HandleResting() {
    house_controller->RestWorker(this);
    _interaction_chat_bubble->ShowAndHideAfterDelay(nullptr, "zZzZ", kBubbleSeconds);
}

void NPCWorkerController::AddStamina(float value) {
    ConsumableStat& stamina = *stats_controller->stamina;
    if (value <= 0)
        return;
    // Cut to what is missing before it is shown: 10 offered with 3.5 missing shows and adds 3.5.
    // An amount of 0.4 is added without being shown.
    value = std::min(value, stamina.MissingStamina());
    if (value >= 1)  // no "+0"
        ShowResourceChange(value, stamina.icon);
    stamina.Increase(value);
}

void NPCWorkerController::HandleIdleRest(float seconds) {
    house_controller->RestWorkerImmediate(this, seconds);
}

// --- Experience

void NPCWorkerController::InteractSuccessful(InteractableObject* job) {
    // The cost of the finished job is the experience he gets for it.
    if (template_()->can_upgrade)
        AddXP(job->Cost());
}

void NPCWorkerController::AddXP(float amount) {
    xp_system->Add(double(amount));
}

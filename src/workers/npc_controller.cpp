/*
 * Sets a character up from spawn data and a model, then turns what his FSMController reports into
 * animation, tools and bubbles. Setup copies his data assets, loads level and experience, and
 * connects the listeners; StartFSM has to follow it, as it uses the template and model stored
 * there. From then on notices drive the animator, SaveRecord writes state and target by name for a
 * later StartFSM, and Destroy undoes the connections and returns both objects to their pools.
 */
#include <algorithm>

#include "economy/experience.h"
#include "economy/idle_attribute.h"
#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/data/asset_copies.h"
#include "engine/render/animator.h"
#include "framework/event_channels.h"
#include "framework/object_pools.h"
#include "gridmap/tile_grid_manager.h"
#include "persistence/save_containers.h"
#include "ui/messages/chat_bubble.h"
#include "ui/messages/rising_texts.h"
#include "workers/npc_controllers.h"
#include "workers/npc_figure.h"
#include "workers/sensors.h"
#include "workers/states.h"

Animator* NPCController::animator() const {
    return _animator;
}

// --- Coming and going

void NPCController::Setup(const NPCSpawnData& npc_spawn_data, SceneObject& character_object) {
    // Stays false until the last line, so that SaveRecord and SavePrestige do nothing while the
    // character is half set up and can't overwrite his save.
    _is_loaded = false;
    _npc_spawn_data = npc_spawn_data;
    _npc_save_data = npc_spawn_data.npc_save_data;
    _is_lost = _npc_save_data.is_lost;
    // Has to come before the loading: LoadLevel writes into the copied stats, and both save keys
    // are taken from _template.
    InstantiateDataAssets(npc_spawn_data.template_);
    LoadLevel();
    xp_system->LoadWithKey(xp_save_key());

    _character_object = character_object;
    SetListeners();
    _animator = character_object.Get<Animator>();
    _npc_tool_manager = character_object.Get<NPCToolManager>();
    SetToolActive(nullptr);
    UpdateStats();
    UpdateName();
    if (_speed_boost_particle_effect) {
        _speed_boost_particle_effect->SetParent(&character_object);
        _speed_boost_particle_effect->SetActive(false);
    }
    if (_uses_speed_modifier)
        Listen(_npc_speed_modifier->OnValueChanged, _npc_speed_modifier, this, &NPCController::UpdateSpeedByModifier);
    _is_loaded = true;
}

void NPCController::InstantiateDataAssets(NPCDataTemplate* original) {
    _template = AssetCopies::For(*this, original);
    // Stats and experience get copies of their own, because LoadLevel and LoadWithKey put this
    // character's progress into them.
    _template->cia_stats = AssetCopies::For(*this, original->cia_stats);
    _template->cia_stats->InstantiateDataAssets();
    xp_system = AssetCopies::For(*this, original->xp_system);
}

void NPCController::StartFSM(const std::string& state_key, const std::string& target_name) {
    const std::vector<State*>& states = _fsm_states->Value();
    // A key that is not in _fsm_states leads to _start_state. So does a state that needs a target
    // when none of that name is found, unless a subclass chooses otherwise in GetStartState.
    const auto loaded_state = std::ranges::find(states, state_key, &State::key);
    InteractableObject* loaded_target = fsm_controller->interaction_collider_io->GetObjectWithName(target_name);
    State* start_state = GetStartState(loaded_state == states.end() ? _start_state : *loaded_state, loaded_target);

    fsm_controller->Setup(_template->range, &object(), _character_object, _uses_interaction_collider, stats_controller);
    UpdateSpeed();
    SetAnchored();
    // Given before the machine starts, so that the first state finds its target; a state that
    // needs none doesn't get the loaded one.
    if (start_state->requires_target && loaded_target)
        fsm_controller->SetTarget(&loaded_target->object());
    SetAnimationSpeedToZero();  // a state that doesn't begin with a walk would leave him treading on the spot
    fsm_controller->StartFSM(start_state);
}

State* NPCController::GetStartState(State* loaded_state, InteractableObject* loaded_target) const {
    return loaded_state->requires_target && !loaded_target ? _start_state : loaded_state;
}

void NPCController::SetAnchored() {
    fsm_controller->SetAnchored(true, _tile_grid_manager->grid().CoordToPosition(_template->anchor_coord));
}

void NPCController::SetListeners() {
    FSMController* fsm = fsm_controller;
    Listen(fsm->update_speed, fsm, this, &NPCController::UpdateSpeed);
    Listen(fsm->set_animation_speed_to_zero, fsm, this, &NPCController::SetAnimationSpeedToZero);
    Listen(fsm->interacting, fsm, this, &NPCController::AnimateWorking);
    Listen(fsm->complete_and_untarget, fsm, this, &NPCController::AnimateStopWorking);
    Listen(fsm->transition_to_state, fsm, this, &NPCController::CheckForInteractionChatBubble);
    Listen(xp_system->action_on_level_up, xp_system, this, &NPCController::OnLevelUp);
}

void NPCController::RemoveListeners() {
    // The member is emptied before the calls run, so a second RemoveListeners finds nothing to
    // undo.
    std::exchange(_stop_listening, {}).Run();
}

void NPCController::Save() {
    // These fields are reset so that values which came with the spawn data are not saved again for
    // a character without a house.
    _npc_save_data.base_controller_key.clear();
    _npc_save_data.is_lost = false;
    SaveRecord();
}

void NPCController::SaveRecord() {
    if (!_is_loaded)
        return;
    const FSMController& fsm = *fsm_controller;
    _npc_save_data.template_key = template_key();
    _npc_save_data.position = object().position();
    // Saved by name, since pointers mean nothing in the next session; without a state or target
    // the entry is empty.
    _npc_save_data.fsm_state = fsm.current_state ? fsm.current_state->key : "";
    _npc_save_data.fsm_target = fsm.current_target ? fsm.current_target->name() : "";
    _user_data_world_container->data->npcs.Set(save_key(), _npc_save_data);
    SaveLevel(_user_data_world_container);
}

void NPCController::SavePrestige() {
    // Level and experience go into the prestige container, not position or state, and only for
    // templates that keep their level.
    if (_is_loaded && _template->level_is_prestige_resistant)
        SaveLevel(_user_data_prestige);
}

void NPCController::Destroy() {
    // The machine ends first, while model and listeners are still there; this object goes back
    // last because the steps before it use its members.
    fsm_controller->Destroy();
    RemoveListeners();
    if (_speed_boost_particle_effect)
        _speed_boost_particle_effect->SetParent(&object());  // the model may go to somebody else
    _character_object->Get<PooledObjectController>()->Return();
    object().Get<PooledObjectController>()->Return();
}

void NPCController::HandleClick() {
    _npc_interaction->Raise(name(), "tapped");
}

// --- Levels

int NPCController::GetLevel() const {
    return _template->cia_stats->level->GetCascadeLevel();
}

int NPCController::saved_level() const {
    return _user_data_world_container->data->ints.Get(level_save_key());
}

void NPCController::LoadLevel() {
    const int level = saved_level();
    if (level < 0)
        Log::Warning(Format("{0} was saved with level {1}", template_key(), level), this);
    // A negative level is loaded as 0; the stored number stays until the level is saved again.
    _template->cia_stats->Load(std::max(level, 0));
}

void NPCController::SaveLevel(UserDataWorldContainer* container) {
    container->data->ints.Set(level_save_key(), GetLevel());
    xp_system->SaveToWorld(container);
}

void NPCController::ResetLevel() {
    _user_data_world_container->data->ints.Set(level_save_key(), 0);
    LoadLevel();
}

void NPCController::OnLevelUp() {
    UpdateStats();
    Cheer();
}

void NPCController::UpdateStats() {
    stats_controller->speed->Setup(_template->speed_walk());
    stats_controller->speed_action->Setup(_template->speed_action());
    stats_controller->strength->Setup(_template->strength());
    fsm_controller->interaction_collider_io->SetInteractionColliderRadius(_template->range);
}

void NPCController::UpdateSpeedByValue(float bonus) {
    // A bonus of 0 gives the factor 1; at 0 or below the effect is hidden.
    stats_controller->speed->AdjustBy(1 + bonus);
    if (_speed_boost_particle_effect)
        _speed_boost_particle_effect->SetActive(bonus > 0);
}

void NPCController::UpdateSpeedActionByValue(float bonus) {
    stats_controller->speed_action->AdjustBy(1 + bonus);
}

// --- What one sees

void NPCController::Cheer() {
    _animator->SetTrigger("cheer");
}

void NPCController::ShowResourceChange(float amount, const Sprite* icon) {
    _rising_text_display->ShowValueAndImage(int(amount), icon);
}

void NPCController::ShowSpeed(float speed) {
    _animator->SetFloat("speed", speed);
    UpdateSpeedMultipliers();
}

void NPCController::UpdateSpeedMultipliers() {
    // At walk speed 3 the pace is 1.5: walking plays at 1.5 and running at 1.5 / 4 = 0.375. At 10
    // the pace is 5, so walking is capped at 2 while running gets 1.25.
    const float pace = fsm_controller->walk_speed_modifier() / _walk_speed_default;
    _animator->SetFloat("speed_multiplier", std::min(pace, _speed_mult_max));
    _animator->SetFloat("run_speed_multiplier", std::min(pace / _run_speed_cutoff, _speed_mult_max));
}

void NPCController::AnimateWorking(InteractableObject* job) {
    const AnimationIndex* animation = job->GetAnimationIndex();
    if (!animation)
        return;
    SetToolActive(animation);
    _animator->SetInt(animation->index_name, animation->index_value);
    _animator->SetFloat("working_speed_mult", job->GetAnimationSpeed());
    _animator->SetBool(animation->trigger, true);
    // Kept so that AnimateStopWorking can still clear the flag when the job no longer names it.
    _curr_animations.push_back(animation->trigger);
}

void NPCController::AnimateStopWorking(InteractableObject* job) {
    // A job may name another animation by now: a wild plant that he has just discovered wants water next.
    const AnimationIndex* animation = job ? job->GetAnimationIndex() : nullptr;
    // No job, no animation or a flag that isn't on: each ends in clearing every remembered flag,
    // so none is left playing.
    const auto playing = animation ? std::ranges::find(_curr_animations, animation->trigger) : _curr_animations.end();
    if (playing == _curr_animations.end())
        return StopAllAnimationIndexes();
    _animator->SetBool(*playing, false);
    _curr_animations.erase(playing);
}

void NPCController::StopAllAnimationIndexes() {
    for (const std::string& trigger : _curr_animations)
        _animator->SetBool(trigger, false);
    _curr_animations.clear();
}

void NPCController::SetToolActive(const AnimationIndex* animation_index) {
    if (_npc_tool_manager)
        _npc_tool_manager->SetToolActive(animation_index);
}

void NPCController::CheckForInteractionChatBubble() {
    // Reads current_state unchecked, so the new state must be set before the notice comes; one
    // without an icon hides the last bubble at once.
    if (const Sprite* icon = fsm_controller->current_state->icon)
        _interaction_chat_bubble->ShowAndHideAfterDelay(icon, "", kBubbleSeconds);
    else
        _interaction_chat_bubble->Hide();
}

ASSET_CLASS(NPCControllers);

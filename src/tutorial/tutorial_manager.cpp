/*
 * Takes the steps of a world from saved flags to completion. The manager registers all steps, then
 * gives each one that may start a pooled controller, which waits for entrance and timer and queues
 * itself. CheckForNextState shows one queued step at a time, and the controller's IsDone writes
 * the flags and calls CompleteState, which starts the paths and shows the next in line. Much of
 * this can happen within a single call when delays are zero and conditions are already met, so
 * state is set before the calls that may re-enter. current_state_showing is the lock on the
 * window.
 */
#include "tutorial/tutorial_manager.h"

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "framework/event_channels.h"
#include "framework/garden_layers.h"
#include "framework/routines.h"
#include "gridmap/editor_tile.h"
#include "gridmap/tile_grid_manager.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"
#include "tutorial/tutorial_window.h"
#include "ui/widgets/buttons.h"
#include "worlds/worlds.h"

namespace {

// False for an empty list. A step without fallbacks is thus never ended by them, while callers
// that take no conditions as met test for empty themselves.
bool AnyIsMet(const std::vector<ConditionCount>& conditions) {
    return std::ranges::any_of(conditions, &ConditionCount::IsMet);
}

// Without a positive delay the action runs before this returns, so callers must have their state
// ready first.
void DoAfter(Component* host, float delay, std::function<void()> action) {
    if (delay > 0)
        RoutineHelpers::DoAfterDelay(host, delay, std::move(action));
    else
        action();
}

}  // namespace

// --- A live step

void TutorialStateController::Setup(TutorialManager& manager, TutorialStateData* step,
                                    Callback<TutorialStateController&> on_complete, float delay) {
    tutorial_manager = manager;
    state = step;
    _on_complete = std::move(on_complete);
    // Controllers are pooled, so flags left by the last step must be cleared before SetupEntrance,
    // which may run within this very call.
    _state_triggered = _state_timer_finished = _is_done = false;
    DoAfter(this, delay, [this] { SetupEntrance(); });
}

void TutorialStateController::SetupEntrance() {
    // A step whose fallback already holds is finished without queuing for the window.
    if (AnyIsMet(state->fallback_conditions))
        return IsDone();
    _fallback_check_routine.Stop();
    _fallback_check_routine = StartRoutine(CheckFallback());
    // With no delay this fires at once, but the step can't queue yet, as _state_triggered is still
    // false.
    DoAfter(this, state->delay_before_step, [this] { StateTimerFinished(state); });

    listener->SetActive(false);
    if (state->entrance_conditions.empty() || AnyIsMet(state->entrance_conditions))
        StateTriggered(state);
    else
        SetupTriggers(_state_entrance_trigger_actions, state->entrance_conditions,
                      {this, [this] { StateTriggered(state); }});
    listener->SetActive(true);
    tutorial_manager->OnStatesUpdated();
}

Routine TutorialStateController::CheckFallback() {
    // Waits before the first test, since SetupEntrance has just made one. Despite its name
    // step_check_frequency is an interval: 2 means a test every two seconds, not two a second.
    do
        co_await Wait::Seconds(double(state->step_check_frequency));
    while (!AnyIsMet(state->fallback_conditions));
    IsDone();
}

void TutorialStateController::StateTriggered(TutorialStateData*) {
    // One met condition is enough, so the triggers for the others are dropped.
    Cancel(_state_entrance_trigger_actions);
    if (!std::exchange(_state_triggered, true))
        CheckToProceed();
}

void TutorialStateController::StateTimerFinished(TutorialStateData*) {
    if (!std::exchange(_state_timer_finished, true))
        CheckToProceed();
}

void TutorialStateController::CheckToProceed() {
    // Both halves call this, and the later one gets through: an entrance after 1 second and a
    // timer of 3 queue the step at 3. The last test stops a step that a fallback finished in the
    // meantime.
    if (_state_triggered && _state_timer_finished && !_is_done)
        tutorial_manager->QueueStateToShow(*this);
}

void TutorialStateController::ShowState() {
    if (state->game_event_to_fire_on_start)
        state->game_event_to_fire_on_start->Raise(name());
    const RewardAlertInfo& news = state->notification_contents;
    // Either a title or a description is enough to send the notification.
    if (state->notification_game_event && !(news.title.empty() && news.description.empty()))
        state->notification_game_event->Raise(name(), news);
    // The events above may already have finished the step; setting up its exit then would leave
    // triggers behind and change the window again.
    if (!_is_done)
        SetupExit();
}

void TutorialStateController::SetupExit() {
    listener->SetActive(false);
    tutorial_manager->UpdateTutorialWindowForExitTriggers(*this, state);
    // Without exit conditions the step is done right away, so one that is to stay for its button
    // needs a condition that isn't met yet. Fallbacks are tested here too, rather than waiting for
    // the next round of CheckFallback.
    if (state->exit_conditions.empty() || AnyIsMet(state->exit_conditions) || AnyIsMet(state->fallback_conditions))
        IsDone();
    else
        SetupTriggers(_state_exit_trigger_actions, state->exit_conditions, {this, &TutorialStateController::IsDone});
    listener->SetActive(true);
}

void TutorialStateController::IsDone() {
    // Button, triggers and fallback all end here. The flag is set before anything is raised, so a
    // call that comes back in through an event does nothing.
    if (std::exchange(_is_done, true))
        return;
    if (state->game_event_to_fire_on_completion)
        state->game_event_to_fire_on_completion->Raise(name());
    listener->SetActive(false);
    _fallback_check_routine.Stop();
    Cancel(_state_entrance_trigger_actions);
    Cancel(_state_exit_trigger_actions);

    // The flags must be true before CompleteState, because the paths it tries to start may require
    // this step.
    _shared_state_status->Value()[state->key] = _shared_state_entered->Value()[state->key] = true;
    _data_persistent->data->tutorial_states.Set(state->key, true);
    state->HandleComplete();
    // A fallback can finish a step that is still queued. It has to leave the queue before
    // CompleteState looks for the next one to show.
    tutorial_manager->RemoveStateFromQueue(*this);
    tutorial_manager->CompleteState(state);
    // The controller goes back to the pool a little later, as its own methods, such as SetupExit,
    // may still be running further up the call stack.
    RoutineHelpers::DoAfterDelay(this, 0.1f, [this] { Complete(); });
}

// Keeps what SetupTrigger returns, which is the way to cancel each trigger. Older ones are
// cancelled first, so that none is lost from the list while still live.
void TutorialStateController::SetupTriggers(Triggers& triggers, const std::vector<ConditionCount>& conditions,
                                            const Callback<>& on_met) {
    Cancel(triggers);
    for (const ConditionCount& condition : conditions)
        triggers.push_back(condition.SetupTrigger(on_met));
}

void TutorialStateController::Cancel(Triggers& triggers) {
    // The list is emptied before the callbacks run, so cancelling again, even from within one of
    // them, finds nothing left.
    for (const Callback<>& cancel : std::exchange(triggers, {}))
        cancel();
}

void TutorialStateController::Destroyed() {
    // Triggers call back into this controller, so they mustn't outlive it.
    Cancel(_state_entrance_trigger_actions);
    Cancel(_state_exit_trigger_actions);
}

// --- Loading

void TutorialManager::Started() {
    _close_button->object().SetActive(false);
    _confirm_button->object().SetActive(false);
    // Both buttons are hidden above, and from here on only the chosen one is shown or wired.
    _currently_used_button = _use_confirm_button_over_close ? _confirm_button : _close_button;
    SetBackgroundPanelActive(false);
    tutorialWindow->SetActive(false, true);
    _execution_state->HasStarted(name(), {this, &TutorialManager::Load});
}

void TutorialManager::Load() {
    // UpdateState reads and writes saved flags, so it has to wait for the save to be loaded.
    _data_persistent->data->IsLoaded({this, &TutorialManager::UpdateState});
}

void TutorialManager::UpdateState() {
    // All flags first: a step may require one that is registered after it.
    Steps steps;
    const bool has_prestiged = _data_world->data->ints.Get("prestige") > 0;
    for (const TutorialStates* set : _current_world->Value()->gameplay_data->tutorial_state_sets)
        Register(set->list, set->disable_after_first_prestige && has_prestiged, steps);
    // A step can finish within its own setup and start its paths, some of which come later in this
    // loop. MayStart then turns those down, so none gets a second controller.
    for (TutorialStateData* step : steps)
        if (MayStart(step))
            SetupStateController(step, 0);

    _tutorial_states_updated->Raise(name());
    on_states_updated();
    // Comes last, so that whoever waits for completion finds the flags and the live steps in
    // place.
    _execution_state->Complete(name());
}

// Walks the steps and, through their paths, all that follow. A key is flagged before its paths are
// visited, so paths that meet or loop back stop at the duplicate check.
void TutorialManager::Register(const Steps& steps, bool auto_complete, Steps& registered) {
    for (TutorialStateData* step : steps) {
        if (_shared_state_status->Value().Find(step->key)) {
            Log::Warning(name() + " Duplicate keys found in tutorial states: " + step->key +
                             ". This might cause issues with state management.",
                         this);
            continue;
        }
        step->is_active_in_current_world = true;
        auto& saved = _data_persistent->data->tutorial_states;
        // Any of three reasons makes a step done, and the result is saved. With prestige at 1, a
        // set marked disable_after_first_prestige is completed whole, paths included.
        const bool is_done = auto_complete || saved.Get(step->key) || AnyIsMet(step->fallback_conditions);
        saved.Set(step->key, is_done);
        _shared_state_status->Value()[step->key] = _shared_state_entered->Value()[step->key] = is_done;
        if (is_done)
            step->LoadComplete();
        registered.push_back(step);
        Register(step->paths, auto_complete, registered);
    }
}

void TutorialManager::SaveState() {
    // Only keys with a live flag are written; other saved keys keep their values.
    for (const auto& [key, is_done] : _shared_state_status->Value())
        _data_persistent->data->tutorial_states.Set(key, is_done);
}

// --- From step to step

// That of another world is none to wait for.
bool TutorialManager::IsDone(const TutorialStateData* step) const {
    const bool* is_done = _shared_state_status->Value().Find(step->key);
    return !is_done || *is_done;
}

bool TutorialManager::MayStart(const TutorialStateData* step) const {
    // Three tests: not done, not already live, and all requirements done. As IsDone counts an
    // unregistered step as done, such a step never starts, but as a requirement it holds nothing
    // up.
    return !IsDone(step) && std::ranges::count(states_curr_active, step) == 0 &&
           std::ranges::all_of(step->requirements, [this](auto* required) { return IsDone(required); });
}

// Passes through finished steps to what lies behind them: if A leads to B and B to C, and B is
// already done, finishing A tries C. A path that still lacks a requirement is left alone until
// another finished step leads to it. The passed set ends loops.
void TutorialManager::FollowPaths(const TutorialStateData* step, float delay,
                                  std::set<const TutorialStateData*>& passed) {
    if (!passed.insert(step).second)
        return;
    for (TutorialStateData* path : step->paths) {
        if (MayStart(path))
            SetupStateController(path, delay);
        else if (IsDone(path))
            FollowPaths(path, delay, passed);
    }
}

void TutorialManager::SetupStateController(TutorialStateData* step, float delay) {
    // Listed before Setup, which without a delay may run the step to its end. CompleteState would
    // then remove it first, and adding it afterwards would leave a finished step among the live
    // ones.
    states_curr_active.push_back(step);
    _shared_active_states->value.Add(step);
    auto* controller = _state_controller_pooler->Get<TutorialStateController>();
    controller->object().SetActive(true);
    controller->Setup(*this, step, {this, &TutorialManager::ReturnStateController}, delay);
}

void TutorialManager::ReturnStateController(TutorialStateController& controller) {
    _state_controller_pooler->Return(&controller.object());
}

void TutorialManager::CompleteState(TutorialStateData* step) {
    const bool was_showing = step == current_state_showing;
    // A step may be finished by a fallback while another one has the window, which must then stay
    // as it is.
    if (was_showing) {
        HighlightTile(step, false);
        _currently_used_button->object().SetActive(false);
        SetBackgroundPanelActive(false);
        _canvas_group_controller->SetActive(false, true);
        tutorialWindow->SetActive(false, false);
    }
    std::set<const TutorialStateData*> passed;
    FollowPaths(step, step->delay_after_step, passed);
    if (was_showing)  // only now, so that all its paths have queued before one of them shows
        current_state_showing = nullptr;
    std::erase(states_curr_active, step);
    _shared_active_states->value.Remove(step);
    // With the window free and the paths queued, this shows the next step.
    OnStatesUpdated();
}

void TutorialManager::OnStatesUpdated() {
    on_states_updated();
    CheckForNextState();
}

// --- The queue and the window

void TutorialManager::QueueStateToShow(TutorialStateController& controller) {
    auto& queue = state_controllers_queued;
    // A controller already in the queue keeps its place.
    if (std::ranges::any_of(queue, [&](TutorialStateController* queued) { return queued == &controller; }))
        return;
    // With A and B waiting, C with skip_queue gives C, A, B, and a further such step D goes before
    // C. The step on show isn't interrupted.
    queue.emplace(controller.state->skip_queue ? queue.begin() : queue.end(), controller);
    CheckForNextState();
}

void TutorialManager::RemoveStateFromQueue(TutorialStateController& controller) {
    std::erase_if(state_controllers_queued, [&](TutorialStateController* queued) { return queued == &controller; });
}

void TutorialManager::CheckForNextState() {
    if (state_is_currently_showing() || state_controllers_queued.empty())
        return;
    // Refers to the controller itself and not to the queue's entry, so it stays valid when the
    // entry is removed below.
    TutorialStateController& controller = *state_controllers_queued.front();
    // Set before ShowState, which may finish the step at once: CompleteState compares against it
    // to know whether to close the window, and it keeps nested calls from showing another step.
    current_state_showing = controller.state;
    RemoveStateFromQueue(controller);
    SetWindowActive(controller.state);
    controller.ShowState();
}

void TutorialManager::SetWindowActive(TutorialStateData* step) {
    TutorialWindow& window = *tutorialWindow;
    window.SetArrowActive(step->arrow);
    // Without a position or size of its own, a step takes over what the window had before.
    if (step->window_position)
        window.UpdateAnchoredPosition(step->window_position->position);
    if (step->window_size)
        window.UpdateSize(step->window_size->size);
    window.UpdateText(step->translated_text());
    window.UpdateTitle(step->translated_title());
    window.UpdateTitleImage(step->icon);
    _canvas_group_controller->SetActive(!step->passthrough, true);
    window.SetActive(!step->passthrough, step->passthrough);
    window.SetTerms(step->terms);
    HighlightTile(step, true);
    // Entered is set as soon as the step is shown; the status flag follows only when it is done.
    _shared_state_entered->Value()[step->key] = true;
    step->HandleStart();
}

void TutorialManager::UpdateTutorialWindowForExitTriggers(TutorialStateController& controller,
                                                          TutorialStateData* step) {
    const bool has_button = step->show_exit_button && !step->passthrough;  // or nothing would lift the block
    // A press ends the step just as a met exit condition does.
    if (has_button)
        SetClick(*_currently_used_button, &controller, &TutorialStateController::IsDone);
    _currently_used_button->object().SetActive(has_button);
    // Without a button the window turns see-through, at the configured alpha.
    if (!step->passthrough)
        _canvas_group_controller->SetWindowSeeThrough(!has_button, _alpha_of_persistent_tutorial_messages);
    SetBackgroundPanelActive(has_button);
}

// SetWindowActive turns the highlight on and CompleteState turns it off. Without a marked tile,
// before the grid is set up, or for a place outside it, nothing happens, and the input event isn't
// raised either.
void TutorialManager::HighlightTile(const TutorialStateData* step, bool on) {
    if (!step->highlight_grid_location || !_tile_grid_manager->is_setup() ||
        !_tile_grid_manager->CoordIsInBounds(step->grid_location))
        return;
    EditorTile& tile = *_tile_grid_manager->editor_tiles()[step->grid_location];
    tile.SetTutorialHighlightActive(on);
    // The layer has to go back as well, or the tile would stay on the tutorial's layer after the
    // step.
    tile.object().SetLayer(on ? kTutorialCellLayer : kCellsLayer);
    _toggle_restricted_input->Raise(name(), on);
}

// --- The log

void TutorialManager::Output(const OrderedMap<std::string, bool>& flags) const {
    // One line per flag: this object's name, the key and whether it is done.
    for (const auto& [key, is_done] : flags)
        Log::Message(Format("{0} {1} {2}", name(), key, is_done), this);
}

void TutorialManager::OutputDict() const {
    Output(_shared_state_status->Value());
}

void TutorialManager::OutputDictSavedData() const {
    // The heading tells these lines from those of OutputDict, which have the same form but come
    // from the live flags.
    Log::Message(name() + " Saved Data", this);
    Output(_data_persistent->data->tutorial_states.Value());
}

// The tutorial runs. A step is live once those that it requires are done. It waits for its entrance and its delay,
// queues for the one window, and is done for good by an exit, its button or a fallback. Then its paths come to life.
#pragma once

#include <set>
#include <vector>

#include "engine/scene/routine.h"
#include "tutorial/tutorial_state.h"

class Button;
class ExecutionState;
class TileGridManager;
class TutorialManager;
class TutorialWindow;
class UserDataPersistentContainer;
class UserDataWorldContainer;
class WorldContainer;

// Runs the triggers and timers of one live step.
class TutorialStateController : public Component {
public:
    TutorialStateData* state = nullptr;
    Ref<SceneObject> listener;  // for a scene's own wires; it sleeps while triggers are set up, and at the end
    Ref<TutorialManager> tutorial_manager;
    UserDataPersistentContainer* _data_persistent = nullptr;
    SharedDictionaryStringBool* _shared_state_status = nullptr;
    SharedDictionaryStringBool* _shared_state_entered = nullptr;
    NEEDS(listener, _data_persistent, _shared_state_status, _shared_state_entered);

    void Setup(TutorialManager& manager, TutorialStateData* step, Callback<TutorialStateController&> on_complete,
               float delay);
    // The step queues when both have come.
    void StateTriggered(TutorialStateData* step);
    void StateTimerFinished(TutorialStateData* step);
    // Its turn at the window has come.
    void ShowState();
    // Finishes the step. Only the first call counts.
    void IsDone();
    void Complete() { _on_complete(*this); }

private:
    using Triggers = std::vector<Callback<>>;  // what cancels them

    void Destroyed() override;
    void SetupEntrance();
    void SetupExit();
    Routine CheckFallback();
    void CheckToProceed();
    void SetupTriggers(Triggers& triggers, const std::vector<ConditionCount>& conditions, const Callback<>& on_met);
    static void Cancel(Triggers& triggers);

    bool _state_triggered = false;
    bool _state_timer_finished = false;
    Triggers _state_entrance_trigger_actions, _state_exit_trigger_actions;
    Callback<TutorialStateController&> _on_complete;
    Routine _fallback_check_routine;
    bool _is_done = false;
};

// Loads the steps of the world, and keeps the queue and the window.
class TutorialManager : public Component {
public:
    TutorialStateData* current_state_showing = nullptr;
    std::vector<TutorialStateData*> states_curr_active;
    std::vector<Ref<TutorialStateController>> state_controllers_queued;
    Action<> on_states_updated;

    Ref<CanvasGroupController> _canvas_group_controller;  // around the window
    Ref<TutorialWindow> tutorialWindow;
    Ref<Button> _close_button, _confirm_button;
    Ref<SceneObject> _background_panel;  // keeps fingers from what lies behind a window with a button
    UserDataPersistentContainer* _data_persistent = nullptr;
    UserDataWorldContainer* _data_world = nullptr;
    GameEvent* _toggle_restricted_input = nullptr;
    GameEvent* _tutorial_states_updated = nullptr;
    TileGridManager* _tile_grid_manager = nullptr;
    WorldContainer* _current_world = nullptr;
    bool _use_confirm_button_over_close = false;
    float _alpha_of_persistent_tutorial_messages = 0.8f;         // of a window without a button
    SharedTutorialStates* _shared_active_states = nullptr;       // the live ones
    SharedDictionaryStringBool* _shared_state_status = nullptr;  // by key: it is done
    SharedDictionaryStringBool* _shared_state_entered = nullptr;
    Ref<ObjectPoolerUI> _state_controller_pooler;
    ExecutionState* _execution_state = nullptr;
    NEEDS(_canvas_group_controller, tutorialWindow, _close_button, _confirm_button, _background_panel, _data_persistent,
          _data_world, _toggle_restricted_input, _tutorial_states_updated, _tile_grid_manager, _current_world,
          _shared_active_states, _shared_state_status, _shared_state_entered, _state_controller_pooler,
          _execution_state);

    bool state_is_currently_showing() const { return current_state_showing; }

    void Load();
    void SaveState();

    // --- For the controllers

    void QueueStateToShow(TutorialStateController& controller);
    void RemoveStateFromQueue(TutorialStateController& controller);
    void UpdateTutorialWindowForExitTriggers(TutorialStateController& controller, TutorialStateData* step);
    void CompleteState(TutorialStateData* step);
    void ReturnStateController(TutorialStateController& controller);
    void OnStatesUpdated();
    void SetBackgroundPanelActive(bool active) { _background_panel->SetActive(active); }

    // --- Into the log

    void OutputDict() const;
    void OutputDictSavedData() const;

private:
    using Steps = std::vector<TutorialStateData*>;

    void Started() override;
    void UpdateState();
    void Register(const Steps& steps, bool auto_complete, Steps& registered);
    bool IsDone(const TutorialStateData* step) const;
    bool MayStart(const TutorialStateData* step) const;
    void FollowPaths(const TutorialStateData* step, float delay, std::set<const TutorialStateData*>& passed);
    void SetupStateController(TutorialStateData* step, float delay);
    void CheckForNextState();
    void SetWindowActive(TutorialStateData* step);
    void HighlightTile(const TutorialStateData* step, bool on);
    void Output(const OrderedMap<std::string, bool>& flags) const;

    Ref<Button> _currently_used_button;
};

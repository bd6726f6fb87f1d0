/*
 * Runs a start-up as a graph of steps. ExecutionManager::Load files the steps by key together with
 * those that require them, then starts the first one. Starting a step hands it a callback to the
 * manager, so that Complete leads to NotifyExecutionStateComplete, which starts the dependents
 * whose requirements are now met. Between two starts both classes have to be reset, as their
 * flags, listeners and dictionary last as long as the assets do.
 */
#include "persistence/execution_states.h"

#include "engine/core/log.h"
#include "persistence/save_containers.h"

// Names are noted only until the step is complete: one that outlasts the worlds would gather them for ever.
void ExecutionState::HasStarted(const std::string& name, const Callback<>& action) {
    if (!_has_completed)
        _scripts_listening.push_back(name);
    if (_has_started)
        action();
    else
        on_start.Add(action);
}

void ExecutionState::HasCompleted(const std::string& name, const Callback<>& action) {
    if (!_has_completed)
        _scripts_listening.push_back(name);
    if (_has_completed)
        action();
    else
        before_complete.Add(action);
}

void ExecutionState::Complete(const std::string& name) {
    if (_has_completed)
        return;
    _scripts_completing.push_back(name);
    // Set before the callbacks run: the manager's callback asks AreRequirementsMet, which reads
    // this flag, and a listener that calls Complete again returns at once.
    _has_completed = true;
    before_complete.Run();
    on_complete.Run();
}

// True for a step without requirements. That alone doesn't start it, though: the manager asks only
// about steps that require the one just finished.
bool ExecutionState::AreRequirementsMet() const {
    return std::all_of(requirements.begin(), requirements.end(),
                       [](const ExecutionState* required) { return required->_has_completed; });
}

void ExecutionState::Load(const Callback<>& when_complete) {
    if (_has_started || _has_completed)
        return;
    _has_started = true;
    // The manager's callback replaces whatever was in on_complete, so other code should wait
    // through HasCompleted, which uses before_complete.
    on_complete.Clear();
    on_complete.Add(when_complete);
    // Comes after on_complete is filled, since a listener may complete the step right here and the
    // manager must hear of it. The automatic Complete below then does nothing.
    on_start.Run();
    if (_auto_complete) {
        Log::Message(Asset::name() + " AutoCompletes", this);
        Complete(Asset::name());
    }
}

void ExecutionState::ResetUnconditional() {
    on_start.Clear();
    on_complete.Clear();
    before_complete.Clear();
    _scripts_listening.clear();
    _scripts_completing.clear();
}

void ExecutionState::ResetConditional() {
    _has_started = false;
    _has_completed = false;
}

void ExecutionState::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("key", key);
    field("requirements", requirements);
    field("_auto_complete", _auto_complete);
}

void ExecutionManager::Load() {
    for (ExecutionState* state : _execution_states)
        if (!_execution_state_dictionary.try_emplace(state->key, 1, state).second)
            throw AssetError(name() + ": there is a step \"" + state->key + "\" already");
    // A second pass, so that a step may require one that stands later in the list. If B requires
    // A, the entry of A becomes {A, B}.
    for (ExecutionState* state : _execution_states)
        for (const ExecutionState* required : state->requirements) {
            auto found = _execution_state_dictionary.find(required->key);
            if (found != _execution_state_dictionary.end())
                found->second.push_back(state);
            else
                Log::Warning(name() + " Adding state that has requirement that doesn't exist in dictionary", this);
        }

    if (_wait_on_user_data)
        _user_data_world->data->IsLoaded({this, &ExecutionManager::LoadFirstExecutionState});
    else
        LoadFirstExecutionState();
    // Without the wait, the first step has already started by now, along with any that followed
    // from it at once.
    on_load.Run();
    _has_loaded = true;
}

void ExecutionManager::HasLoaded(const Callback<>& action) {
    if (_has_loaded)
        action();
    else
        on_load.Add(action);
}

void ExecutionManager::LoadFirstExecutionState() {
    if (_execution_states.empty())
        Log::Message(name() + " No States to Load", this);
    else
        LoadExecutionState(_execution_states.front());
}

void ExecutionManager::LoadExecutionState(ExecutionState* state) {
    state->Load({this, &ExecutionManager::NotifyExecutionStateComplete, state});
}

// The finished step is in its own entry, but is skipped as it has started. If C requires A and B,
// the end of A leaves C waiting and the end of B starts it.
void ExecutionManager::NotifyExecutionStateComplete(ExecutionState* finished) {
    // A copy: a step may load another world, which empties the dictionary.
    for (ExecutionState* state : std::vector(_execution_state_dictionary[finished->key]))
        if (!state->has_started() && !state->has_completed() && state->AreRequirementsMet())
            LoadExecutionState(state);
}

// A key left in the dictionary would make the next Load throw, as if two steps shared it.
void ExecutionManager::ResetConditional() {
    _execution_state_dictionary.clear();
    _has_loaded = false;
}

void ExecutionManager::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("_user_data_world", _user_data_world);
    field("_wait_on_user_data", _wait_on_user_data);
    field("_execution_states", _execution_states);
}

ASSET_CLASS(ExecutionState);
ASSET_CLASS(ExecutionManager);

// The order in which a world starts up. Components don't call one another: they wait for a named step to start or to
// complete, and say when they have completed one themselves.
//
//     _execution_state->HasStarted(name(), {this, &FloraLoader::LoadFlora});
//     …
//     _execution_state->Complete(name());
#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/core/action.h"
#include "framework/resettable_assets.h"

class UserDataWorldContainer;

class ExecutionState : public StateDataAsset {
public:
    std::string key;
    std::vector<ExecutionState*> requirements;
    bool _auto_complete = false;  // complete as soon as it has started

    Action<> on_start;
    Action<> before_complete;  // before the steps that require this one start
    Action<> on_complete;

    // A step that kept its state would never start again in the next world.
    ExecutionState() { reset_data = true; }

    // The name is the caller's. The action runs at once when the step has got so far already.
    void HasStarted(const std::string& name, const Callback<>& action);
    void HasCompleted(const std::string& name, const Callback<>& action);
    // Only the first call counts. Call it once the step has started: else the steps that require it never will.
    void Complete(const std::string& name);

    bool has_started() const { return _has_started; }
    bool has_completed() const { return _has_completed; }
    bool AreRequirementsMet() const;

    // For the manager.
    void Load(const Callback<>& on_complete);

    void ResetUnconditional() override;
    void ResetConditional() override;
    void Fields(FieldList& field) override;

private:
    // For whoever looks into a start that got stuck.
    std::vector<std::string> _scripts_listening;
    std::vector<std::string> _scripts_completing;

    bool _has_started = false;
    bool _has_completed = false;
};

// Starts the first step of its list once the world's data is there, and every other one as soon as all that it requires
// are complete.
class ExecutionManager : public StateDataAsset {
public:
    UserDataWorldContainer* _user_data_world = nullptr;
    bool _wait_on_user_data = true;
    std::vector<ExecutionState*> _execution_states;

    Action<> on_load;

    ExecutionManager() { reset_data = true; }

    // Once after each reset. Throws an AssetError when two steps have the same key.
    void Load();
    void HasLoaded(const Callback<>& action);
    const std::vector<ExecutionState*>& execution_states() const { return _execution_states; }

    void LoadFirstExecutionState();
    void LoadExecutionState(ExecutionState* state);
    void NotifyExecutionStateComplete(ExecutionState* finished);

    void ResetUnconditional() override { on_load.Clear(); }
    void ResetConditional() override;
    void Fields(FieldList& field) override;

private:
    // For each key the step itself, then those that require it.
    std::map<std::string, std::vector<ExecutionState*>> _execution_state_dictionary;
    bool _has_loaded = false;
};

/*
 * Lists the execution states in a label and writes the whole list anew whenever one of them starts
 * or is about to complete. It subscribes to the states only after the execution manager has
 * loaded, since that is when it reads their list.
 */
#include "app/execution_progress_panel.h"

#include "engine/core/format.h"
#include "persistence/execution_states.h"

void ExecutionStateProgressPanel::Created() {
    _execution_manager->HasLoaded({this, &ExecutionStateProgressPanel::OnLoad});
}

void ExecutionStateProgressPanel::OnLoad() {
    for (ExecutionState* state : _execution_manager->execution_states()) {
        state->on_start.Add(this, &ExecutionStateProgressPanel::UpdateText);
        state->before_complete.Add(this, &ExecutionStateProgressPanel::UpdateText);
    }
}

void ExecutionStateProgressPanel::UpdateText() {
    if (!_canvas_group_controller->is_active())
        Show();
    std::string text = "In Process\n";
    const auto& states = _execution_manager->execution_states();
    for (const ExecutionState* state : states)
        text += Format("{0}: [{1}] [{2}]\n", state->key, state->has_started() ? "started" : "",
                       state->has_completed() ? "completed" : "");
    _text->SetText(text);
    // back() needs a list that is not empty; the calls come from events of the states in it.
    if (states.back()->has_completed())
        _canvas_group_controller->SetActive(false);
}

/*
 * Shows the actions of one quest step as pooled rows and sends deposit requests from them.
 * QuestActionEntries takes updates for the step given to Setup, finds or fetches the row of an
 * action and passes the state on; the row draws it and raises _start_deposit on a tap.
 */
#include "quests/panels/action_rows.h"

#include "framework/event_channels.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "quests/quest_step.h"
#include "ui/messages/tooltips.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/fill_bars.h"

void QuestActionEntry::Enabled() {
    _check_for_interactable =
        RoutineHelpers::DoEvery(this, _frequency_of_interactability_checks, [this] { UpdateInteractable(); });
}

void QuestActionEntry::UpdateEntry(const std::string& id, int step_index, int action_index,
                                   const QuestActionState& action_state, bool animated) {
    _icon->SetSprite(action_state.icon);
    _fill_bar->SetFill(action_state.progress, action_state.progress_goal, animated);
    _status->SetText(action_state.status);
    _tool_tip_hold_button->SetupHoldButton("", action_state.status);
    _button->object().SetActive(action_state.type == QuestActionDataType::Consumption);
    _quest_step_action_state = action_state;
    UpdateInteractable();
    // Set anew at each update because a pooled row may come to serve another step. The id and
    // indices are captured as they are now, while the action state is read at the tap.
    SetClick(*_button, this, [this, id, step_index, action_index] {
        _start_deposit->Raise(name(), QuestDepositRequest{id, step_index, action_index, _quest_step_action_state});
    });
}

void QuestActionEntry::UpdateInteractable() {
    const QuestActionState& state = _quest_step_action_state;
    // An action without a predicate counts as possible; a full bar, such as 5 of 5, turns the
    // button off regardless.
    _button->SetInteractable(state.progress < state.progress_goal &&
                             (!state.action_is_possible || state.action_is_possible()));
}

bool QuestActionEntry::IsAnimating() const {
    return _fill_bar->IsAnimating();
}

void QuestActionEntry::DoAfterAllAnimationsAreFinished(const Callback<>& action) {
    _fill_bar->DoAfterAnimationIsDone(action);
}

void QuestActionEntry::ClearOnComplete() {
    _fill_bar->ClearOnComplete();
}

// --- QuestActionEntries

void QuestActionEntries::Setup(const std::string& id, int step_index) {
    _id = id;
    _step_index = step_index;
    Reset();
}

void QuestActionEntries::Reset() {
    _icon_pooler->ReturnAll();
    _quest_action_entries.clear();
}

void QuestActionEntries::UpdateEntry(const std::string& id, int step_index, int action_index,
                                     const QuestActionState& action_state) {
    if (id != _id || step_index != _step_index)
        return;
    if (auto shown = _quest_action_entries.find(action_index); shown != _quest_action_entries.end()) {
        shown->second->UpdateEntry(id, step_index, action_index, action_state, true);
    } else if (auto* row = _icon_pooler->Get<QuestActionEntry>()) {
        // Filled before it is activated, so a new row appears at its value without the bar running
        // up.
        row->UpdateEntry(id, step_index, action_index, action_state, false);
        _quest_action_entries[action_index] = row;
        row->object().SetActive(true);
    }
}

bool QuestActionEntries::IsAnimating() const {
    return std::ranges::any_of(_quest_action_entries, [](const auto& row) { return row.second->IsAnimating(); });
}

void QuestActionEntries::DoAfterAllAnimationsAreFinished(const Callback<>& action) {
    // The rows share one waiting callback. A report returns while some bar still moves; the first
    // to find them at rest clears the bars and empties the callback as it runs, so later reports
    // cannot run the action twice.
    const Callback<> report(this, [this, waiting = std::make_shared<Callback<>>(action)] {
        if (IsAnimating())
            return;
        ClearOnCompletes();
        std::exchange(*waiting, {})();
    });
    // Loops over a copy because the action may call Setup or Reset, which empties the map.
    for (const auto& [index, row] : std::map(_quest_action_entries))
        row->DoAfterAllAnimationsAreFinished(report);
}

void QuestActionEntries::ClearOnCompletes() {
    for (const auto& [index, row] : _quest_action_entries)
        row->ClearOnComplete();
}

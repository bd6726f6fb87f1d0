/*
 * Shows the focus boost of one worker or of all, and passes taps on to it. Both panels draw
 * through ShowFocus, with the stored power in one bar and the running bonus in the other. The
 * worker's panel listens to the boost of whoever it shows, while the common one is itself the
 * Focus and keeps its bonus in _npc_speed_modifier.
 */
#include "workers/panels/focus_panels.h"

#include <algorithm>
#include <cmath>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "ui/panels/panels.h"
#include "ui/widgets/buttons.h"
#include "workers/npc_controllers.h"

void FocusWidgets::ShowFocus(const Focus& focus, float part_of_bonus) {
    // A power of 30 out of 40 fills three quarters; the clamp keeps anything beyond the ends
    // within the bar.
    _fill_image->SetFill(std::clamp(focus.curr_power_amount() / focus.max_power_value(), 0.0f, 1.0f));
    _boost_fill_image->SetFill(std::clamp(part_of_bonus, 0.0f, 1.0f));
    _icon_image->SetColor(focus.is_boosted() ? _active_color : _inactive_color);
}

void NPCFocusBoostTapPanel::Started() {
    SetClick(*_button, this, &NPCFocusBoostTapPanel::OnClick);
}

void NPCFocusBoostTapPanel::Show(NPCWorkerController& worker) {
    // Lets go of the worker shown before, while _curr_controller still points to him. The new one
    // must be set before the next two calls, which read him.
    UnsubscribeFromEvents();
    _curr_controller = worker;
    SubscribeToEvents();
    OnBoostUpdated();
    _confirmation_panel->SetActive(true);
}

void NPCFocusBoostTapPanel::OnClick() {
    if (_curr_controller)
        _curr_controller->focus_boost->ActivateBoost();
}

void NPCFocusBoostTapPanel::OnBoostUpdated() {
    const NPCFocusBoost& focus = *_curr_controller->focus_boost;
    ShowFocus(focus, focus.speed_modifier / focus.boost_value());
    _button->SetInteractable(focus.boost_available());
}

void NPCFocusBoostTapPanel::SubscribeToEvents() {
    NPCFocusBoost& focus = *_curr_controller->focus_boost;
    for (Action<>* notice : {&focus.on_boost_updated, &focus.on_boost_active, &focus.on_boost_inactive})
        notice->Add(this, &NPCFocusBoostTapPanel::OnBoostUpdated);
}

void NPCFocusBoostTapPanel::UnsubscribeFromEvents() {
    // Takes the pointer and empties it in one step, so a second call finds nobody and does
    // nothing.
    NPCWorkerController* worker = std::exchange(_curr_controller, nullptr);
    if (!worker)
        return;
    NPCFocusBoost& focus = *worker->focus_boost;
    for (Action<>* notice : {&focus.on_boost_updated, &focus.on_boost_active, &focus.on_boost_inactive})
        notice->Remove(this, &NPCFocusBoostTapPanel::OnBoostUpdated);
}

void FocusBoostTapPanel::Started() {
    // The bonus is set to 0 before Updated reads it for the bar.
    UpdateNPCSpeedModifier(0);
    Reset();
    Updated();
    SetClick(*_button, this, &FocusBoostTapPanel::OnClick);
}

// Grows more slowly than the number of workers: 1 gives 1 and 32 give 8. An empty garden counts as
// one worker, so the result is never below 1.
float FocusBoostTapPanel::Crowding() const {
    return std::pow(float(std::max(_active_npc_controllers->value.Count(), 1)), 0.6f);
}

void FocusBoostTapPanel::UpdateNPCSpeedModifier(float bonus) {
    _npc_speed_modifier->SetValue(bonus);
}

void FocusBoostTapPanel::OutputSpeedModifier() const {
    Log::Message(Format("{0} _npc_speed_modifier.value: {1}", name(), _npc_speed_modifier->Value()), this);
}

void FocusBoostTapPanel::Updated() {
    ShowFocus(*this, _npc_speed_modifier->Value() / _boost_value);
}

// The panel is visible only while a boost can be started.
void FocusBoostTapPanel::AvailabilityChanged() {
    _confirmation_panel->SetActive(boost_available());
}

/*
 * Keeps the list of picked plants and takes the game into and out of the mode in which taps pick.
 * A tap comes in through AddToSelection, which turns unfit plants away, opens a selection if none
 * is running, unpicks a plant already in the list, and otherwise asks the derived class whether it
 * fits. The derived class also decides what is complete and which plants get an outline.
 * _selection_initiated ties it together: it is set once on the way in, and both CancelSelection
 * and FinishSelection lower it, empty the list and restore the default mode.
 */
#include "flora/merging/selection.h"

#include <algorithm>

#include "engine/physics/collider.h"
#include "flora/plants/flora_controller.h"
#include "framework/event_channels.h"
#include "input/interaction_mode.h"
#include "input/outlines.h"

void FloraSelector::InitiateSelection() {
    if (_selection_initiated)
        return CancelSelection(true);
    // Goes out while is_selecting() is still false, so a cancel that arrives in answer to it does
    // nothing.
    ShowSelectionPanel();
    _selection_initiated = true;
    _current_interaction_mode->SetInteractionMode(_interaction_mode);
    _selection_started->Raise(name());
    AlertSelectionPossibilities();
}

void FloraSelector::AddToSelection(const Payload& flora_controller) {
    if (auto* plant = flora_controller.As<FloraController>())
        AddToSelection(plant);
}

void FloraSelector::AddToSelection(FloraController* flora_controller) {
    // Tested before a selection is opened, so a tap on an unfit plant doesn't change the mode.
    if (FloraIsInvalidForSelector(*flora_controller))
        return;
    if (!_selection_initiated)
        InitiateSelection();
    // Has to come before the questions below: a selection that takes no more plants must still let
    // one go.
    if (IsPicked(flora_controller))
        return DeselectFlora(flora_controller);
    if (!IsSelectionValidToAddTo() || !IsFloraValidForSelection(flora_controller))
        return;

    _flora_selected.push_back(flora_controller);
    // Its object will serve another plant, which the player has not picked.
    flora_controller->on_remove.Add(this, [this, plant = Ref(flora_controller)] {
        // Unpicking doesn't take this handler off, so the plant may have left the list long before
        // it is removed.
        if (IsPicked(plant))
            DeselectFlora(plant.get());
    });
    ShowPossibilities();
}

void FloraSelector::ShowPossibilities() {
    if (IsSelectionComplete()) {
        // Clears the outlines of mere candidates, which would otherwise stay beside those of the
        // picks.
        TurnOffAllHighlights();
        HighlightSelected();
    } else {
        AlertSelectionPossibilities();
    }
    ShowSelectionPanel();
}

void FloraSelector::CheckSoon() {
    if (!_check.IsRunning())
        _check = StartRoutine([this]() -> Routine {
            co_await Wait::EndOfFrame();
            Check();
        });
}

void FloraSelector::Check() {
    // The selection may have ended between CheckSoon and the end of the frame, and then the
    // outlines are no longer its own.
    if (_selection_initiated)
        ShowPossibilities();
}

void FloraSelector::CancelSelection(bool alert) {
    // A panel that closes cancels once more, when the mode and the outlines may be somebody else's already.
    if (!_selection_initiated)
        return;
    TurnOffAllHighlights();
    _flora_selected.clear();
    // Lowered before the event, so a listener that cancels again is stopped by the test at the
    // top.
    _selection_initiated = false;
    _current_interaction_mode->SetDefaultMode();
    if (alert)
        _selection_canceled->Raise(name());
}

void FloraSelector::DeselectFlora(FloraController* flora_controller) {
    Unpick(std::find(_flora_selected.begin(), _flora_selected.end(), flora_controller));
}

// With picks of kinds X, Y, X in that order, one call for X leaves Y, X.
void FloraSelector::DeselectFlora(FloraData* flora_data) {
    Unpick(std::find_if(_flora_selected.begin(), _flora_selected.end(),
                        [&](const FloraController* pick) { return pick->flora_data == flora_data; }));
}

// Takes an iterator into _flora_selected, whose end means that nothing was found. Removing the
// last pick doesn't end the selection: the mode stays on.
void FloraSelector::Unpick(Plants::iterator pick) {
    if (pick == _flora_selected.end())
        return;
    _flora_selected.erase(pick);
    AlertSelectionPossibilities();
    ShowSelectionPanel();
}

void FloraSelector::DeselectAll() {
    TurnOffAllHighlights();
    _flora_selected.clear();
    ShowSelectionPanel();
}

void FloraSelector::FinishSelection(GameEventData* completed, const Payload& what) {
    // Emptied before the events, so a plant that is removed because of them is no longer picked
    // and sets off no unpicking. A caller that still needs the picks must copy them first.
    _flora_selected.clear();
    _selection_completed->Raise(name());
    completed->Raise(name(), what);
    _selection_initiated = false;
    _current_interaction_mode->SetDefaultMode();
}

void FloraSelector::ShowSelectionPanel() {
    _show_selection_panel->Raise(name(), this);
}

bool FloraSelector::IsPicked(const FloraController* flora_controller) const {
    return std::any_of(_flora_selected.begin(), _flora_selected.end(),
                       [&](const FloraController* pick) { return pick == flora_controller; });
}

int FloraSelector::CountPicked(const FloraData* flora_data) const {
    return int(std::count_if(_flora_selected.begin(), _flora_selected.end(),
                             [&](const FloraController* pick) { return pick->flora_data == flora_data; }));
}

void FloraSelector::TurnOffAllHighlights() {
    _line_renderer_highlight_manager->TurnOffAllHighlights(true);
}

void FloraSelector::Highlight(FloraController& plant, HighlightState state) {
    _line_renderer_highlight_manager->SetHighlight(plant.object(), *plant.interaction_collider, state, false);
}

void FloraSelector::HighlightAll(const Plants& plants,
                                 const std::function<HighlightState(const FloraController&)>& state_of) {
    std::vector<LineRendererHighlightData> outlines;
    for (FloraController* plant : plants)
        if (HighlightState state = state_of(*plant); state != HighlightState::Off)
            outlines.push_back(_line_renderer_highlight_manager->GetLineRendererHighlightData(
                plant->object(), *plant->interaction_collider, state));
    _line_renderer_highlight_manager->SetHighlights(std::move(outlines), true);
}

bool FloraSelector::FloraIsWildAndWildFloraNotAllowed(const FloraController& plant) const {
    return !_allow_wild_flora_in_selection && plant.is_wild;
}

bool FloraSelector::FloraIsImmatureAndImmatureFloraNotAllowed(const FloraController& plant) const {
    return _require_matured_flora_for_selection && !plant.IsMature();
}

bool FloraSelector::FloraIsInvalidForSelector(const FloraController& plant) const {
    // A plant on its way out may well be ripe and planted, so the other two tests would let it
    // through.
    return plant.is_removing || FloraIsWildAndWildFloraNotAllowed(plant) ||
           FloraIsImmatureAndImmatureFloraNotAllowed(plant);
}

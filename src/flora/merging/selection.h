// Picking several plants in the garden, to merge them or to give them up. This is what both have in common: the list of
// picks, the mode in which taps pick, and the notices for the panel.
#pragma once

#include <string>
#include <vector>

#include "economy/cost.h"
#include "engine/core/payload.h"
#include "engine/scene/routine.h"

class CurrentInteractionMode;
class FloraController;
class FloraData;
class InteractionMode;
class LineRendererHighlightManager;
class ObjectPoolerWorld;
class Template;
enum class HighlightState;

class FloraSelector : public Component {
public:
    using Plants = std::vector<Ref<FloraController>>;

    bool _allow_auto_select = true;
    bool _allow_wild_flora_in_selection = false;
    bool _require_matured_flora_for_selection = true;
    GameEventData* _show_selection_panel = nullptr;  // carries the selector, whenever the panel is to show or refresh
    GameEvent* _selection_started = nullptr;
    GameEvent* _selection_completed = nullptr;
    GameEvent* _new_selection_available = nullptr;
    GameEvent* _selection_canceled = nullptr;
    InteractionMode* _interaction_mode = nullptr;
    CurrentInteractionMode* _current_interaction_mode = nullptr;
    LineRendererHighlightManager* _line_renderer_highlight_manager = nullptr;
    NEEDS(_show_selection_panel, _selection_started, _selection_completed, _selection_canceled, _interaction_mode,
          _current_interaction_mode, _line_renderer_highlight_manager);

    // --- Picking

    // Cancels one that is in progress.
    virtual void InitiateSelection();
    // Unpicks one that is picked. The first plant starts a selection.
    virtual void AddToSelection(FloraController* flora_controller);
    void AddToSelection(const Payload& flora_controller);
    virtual void CancelSelection(bool alert);
    virtual void DeselectFlora(FloraController* flora_controller);
    // The first of this kind.
    virtual void DeselectFlora(FloraData* flora_data);
    virtual void DeselectAll();
    virtual void AutoSelect() = 0;
    virtual void FinalizeSelection() = 0;

    // The plants have changed. At the end of the frame, and once, however many of them ripen in it.
    void CheckSoon();

    // --- What the panel shows

    void ShowSelectionPanel();
    bool allow_auto_select() const { return _allow_auto_select; }
    bool is_selecting() const { return _selection_initiated; }
    // In the order in which they were picked.
    virtual const Plants& GetFloraSelected() const { return _flora_selected; }
    virtual bool IsSelectionValidAndActionable() const = 0;
    virtual bool IsSelectionComplete() const = 0;
    virtual std::vector<CurrencyCostPairing> GetCostsToFinalizeSelection() const = 0;
    virtual Sprite* GetOutcomeSprite() const = 0;
    virtual std::string GetExplanationText() const = 0;
    virtual int GetFloraTypeNeededCount(const FloraData* flora_data) const = 0;

    // --- What could still be picked

    // Outlines each plant by what it could add.
    virtual void AlertSelectionPossibilities() = 0;
    virtual bool IsSelectionValidToAddTo() const = 0;
    virtual bool IsFloraValidForSelection(const FloraController* flora_controller) const = 0;

protected:
    // Shows him what he may pick by now.
    virtual void Check();
    virtual void TurnOffAllHighlights();
    // Once the selection is complete.
    virtual void HighlightSelected() = 0;

    bool IsPicked(const FloraController* flora_controller) const;
    int CountPicked(const FloraData* flora_data) const;
    void Highlight(FloraController& plant, HighlightState state);
    // These outlines take the place of all others.
    void HighlightAll(const Plants& plants, const std::function<HighlightState(const FloraController&)>& state_of);
    // Tells that it has been carried out, also with this payload, and goes back to the default mode.
    void FinishSelection(GameEventData* completed, const Payload& what);

    Plants _flora_selected;
    bool _selection_initiated = false;

private:
    bool FloraIsWildAndWildFloraNotAllowed(const FloraController& plant) const;
    bool FloraIsImmatureAndImmatureFloraNotAllowed(const FloraController& plant) const;
    bool FloraIsInvalidForSelector(const FloraController& plant) const;
    void Unpick(Plants::iterator pick);
    void ShowPossibilities();

    Routine _check;
};

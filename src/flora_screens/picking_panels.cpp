/*
 * Draws a running selection as slots, cost and buttons, lists the recipes that go with it, and
 * counts what a consumption still asks for. Each panel is handed its source as a payload and
 * stores it; the redraw methods read that stored source, so showing has to come before updating. A
 * tap on a filled slot changes the selector and then redraws the selection panel. Closing that
 * panel runs through its canvas group's OnBeforeHide, where the routines stop and the selection is
 * cancelled. The requirements panel has no opening logic of its own and follows another canvas
 * group.
 */
#include "flora_screens/picking_panels.h"

#include <algorithm>
#include <limits>

#include "economy/currency.h"
#include "engine/core/format.h"
#include "flora/kinds/catalogue.h"
#include "flora/merging/consumption.h"
#include "flora/merging/merge.h"
#include "flora/merging/recipes.h"
#include "flora/merging/selection.h"
#include "flora/plants/flora_controller.h"
#include "flora_screens/entries.h"
#include "flora_screens/showing.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "ui/widgets/buttons.h"

// --- A slot

void FloraSelectionSlot::SetFlora(FloraData* flora_data, const Callback<>& on_click, int count, int max_count) {
    _flora_data = flora_data;
    _icon->SetSprite(flora_data->flora_type->icon());
    SetInteractable(true);
    // A lone plant needs no count, so the section is hidden at 1 although its text is set. A count
    // of 2 with a maximum of 3 reads "2/3".
    _count_info_section->SetActive(count > 1);
    _count_text->SetText(Format("{0}/{1}", count, max_count));
    SetClick(*_button, this, [on_click] {
        if (!PointerEvents::IsDoubleTap())  // the next pick has taken its place
            on_click();
    });
}

// SetInteractable ends by activating the canvas group, so the hiding has to come after it. Without
// _hide_if_empty the slot keeps its place, with both icons fully transparent.
void FloraSelectionSlot::SetAsEmpty() {
    _flora_data = nullptr;
    _count_info_section->SetActive(false);
    SetInteractable(false);
    if (_hide_if_empty)
        _canvas_group_controller->SetActive(false);
}

// The icons are hidden through their alpha alone. _x_color was read in Created, so the remove icon
// gets its own tint back when the slot is filled again.
void FloraSelectionSlot::SetInteractable(bool status) {
    _icon->SetColor({1, 1, 1, status ? 1.0f : 0.0f});
    _remove_icon->SetColor(status ? _x_color : _x_color.WithAlpha(0));
    _button->SetInteractable(status);
    _canvas_group_controller->SetActive(true);
}

// --- What is picked

void FloraSelectionPanel::Started() {
    _canvas_group_controller->OnBeforeHide.Add(this, &FloraSelectionPanel::HandleHiding);
    // Kept now, because UpdateButtons overwrites the image's sprite and needs this one to go back
    // to.
    _auto_select_button_default_sprite = _auto_select_button_image->sprite();
    SetupSelectionSlots();
}

void FloraSelectionPanel::SetupSelectionSlots() {
    // The slots go back to the pool before the list is cleared, so calling this again doesn't
    // leave the old ones out.
    _flora_selection_slot_pooler->ReturnAll();
    _flora_selection_slots.clear();
    for (int i = 0; i < _flora_selection_slot_count; ++i)
        _flora_selection_slots.emplace_back(_flora_selection_slot_pooler->Get<FloraSelectionSlot>())
            ->object()
            .SetActive(true);
}

void FloraSelectionPanel::Show(const Payload& flora_selector) {
    auto* selector = flora_selector.As<FloraSelector>();
    if (!selector)
        return;
    _flora_selector = selector;
    // Filled before it is activated, so that it doesn't open with the last selection's contents.
    // If it is open already, Show just swaps the selector and redraws.
    UpdateContents();
    if (!_canvas_group_controller->is_active())
        _canvas_group_controller->SetActive(true);
}

void FloraSelectionPanel::UpdateContents() {
    UpdateSlots();
    const bool is_actionable = _flora_selector->IsSelectionValidAndActionable();
    if (is_actionable) {
        UpdateCost();
        // FollowFunds never returns, so without the stop each update would leave one more loop
        // running.
        _button_status_routine.Stop();
        _button_status_routine = StartRoutine(FollowFunds());
    } else {
        _cost_text->SetText("-? ");
    }
    UpdateButtonStatus();
    Showing::Picture(_outcome_image, is_actionable ? _flora_selector->GetOutcomeSprite() : _no_recipe_met_sprite);
    _explanation_text->SetText(_flora_selector->GetExplanationText());
    UpdateButtons();
}

// Gives each plant its own slot while they fit, and otherwise one slot to each kind. With three
// slots, three picks are shown singly; four picks, two each of two kinds, become two slots with a
// count of 2 and one empty slot.
void FloraSelectionPanel::UpdateSlots() {
    const auto picked = _flora_selector->GetFloraSelected();
    const auto& slots = _flora_selection_slots;
    Showing::Only(_selection_panel_text, picked.empty());
    size_t used = 0;
    if (slots.size() < picked.size()) {
        std::vector<FloraData*> kinds;
        for (FloraController* plant : picked)
            kinds.push_back(plant->flora_data);
        // The number of slots is passed along because slots[used++] isn't checked: more groups
        // than slots would run past the end.
        for (auto [kind, count] : Showing::Grouped(kinds, slots.size())) {
            auto drop_all = [this, kind = kind, count = count] {
                // The kind is deselected once for each plant counted, so one tap empties the whole
                // slot. The redraw waits until all are gone.
                for (int i = 0; i < count; ++i)
                    _flora_selector->DeselectFlora(kind);
                UpdateContents();
            };
            slots[used++]->SetFlora(kind, {this, drop_all}, count, _flora_selector->GetFloraTypeNeededCount(kind));
        }
    } else {
        for (Ref<FloraController> plant : picked) {
            auto drop = [this, plant] {
                _flora_selector->DeselectFlora(plant.get());
                UpdateContents();
            };
            slots[used++]->SetFlora(plant->flora_data, {this, drop}, 1, 1);
        }
    }
    // Clears what an earlier, larger selection has left in the other slots.
    for (; used < slots.size(); ++used)
        slots[used]->SetAsEmpty();
}

// With no costs the coin and the text go away, and costs[0] is not touched. UpdateButtonStatus
// tests the same first entry that is shown here.
void FloraSelectionPanel::UpdateCost() {
    const auto& costs = _flora_selector->GetCostsToFinalizeSelection();
    Showing::Only(_coin_image, !costs.empty());
    Showing::Picture(_coin_image, costs.empty() ? nullptr : costs[0].currency->type->icon);
    _cost_text->SetText(costs.empty() ? "" : "-" + Showing::Number(costs[0].cost));
}

// The funds can change while the selection stays the same, so the button is checked again every
// frame. UpdateContents replaces this loop and HandleHiding ends it.
Routine FloraSelectionPanel::FollowFunds() {
    while (true) {
        co_await Yielders::EndOfFrame();
        UpdateButtonStatus();
    }
}

void FloraSelectionPanel::UpdateButtonStatus() {
    // Asked again here, since FollowFunds may still be running after a change has made the
    // selection unusable. A valid selection without costs can be finalized at once.
    bool is_usable = _flora_selector->IsSelectionValidAndActionable();
    if (is_usable) {
        const auto& costs = _flora_selector->GetCostsToFinalizeSelection();
        is_usable = costs.empty() || costs[0].Enough();
    }
    _cost_text->SetColor(is_usable ? _default_text_color : _insufficient_cost_color);
    _finalize_selection_button->SetSprite(is_usable ? _merge_valid_merge_button_sprite : _default_merge_button_sprite);
    _finalize_selection_button->SetInteractable(is_usable);
}

void FloraSelectionPanel::UpdateButtons() {
    SetClick(*_cancel_button, this, &FloraSelectionPanel::Hide);
    SetClick(*_finalize_selection_button, this, &FloraSelectionPanel::Finish);
    Showing::Only(_auto_select_button, _flora_selector->allow_auto_select());
    const bool is_complete = _flora_selector->IsSelectionComplete();
    _auto_select_button_text->SetText(is_complete ? _deselect_all_text : _auto_select_text);
    _auto_select_button_image->SetSprite(is_complete ? _auto_select_button_deselect_sprite
                                                     : _auto_select_button_default_sprite);
    // is_complete is captured by value, so a tap does what the label said when it was drawn. Label
    // and click have to be set together.
    SetClick(*_auto_select_button, _flora_selector.get(), [selector = _flora_selector.get(), is_complete] {
        if (!PointerEvents::IsDoubleTap())
            is_complete ? selector->DeselectAll() : selector->AutoSelect();
    });
}

void FloraSelectionPanel::Finish() {
    // This must come before Hide, which leads through HandleHiding to CancelSelection. The other
    // way round, the selection would be cancelled before it could be finalized.
    _flora_selector->FinalizeSelection();
    Hide();
}

void FloraSelectionPanel::Hide() {
    _canvas_group_controller->SetActive(false);
}

void FloraSelectionPanel::HandleHiding() {
    // The routines stop even if no selector has been shown yet. The closing event, which is
    // optional, is raised before the selection is cancelled.
    StopAllRoutines();
    if (!_flora_selector)
        return;
    if (_flora_selection_panel_closed)
        _flora_selection_panel_closed->Raise(name());
    CancelMerge();
}

void FloraSelectionPanel::CancelMerge() {
    if (_flora_selector)
        _flora_selector->CancelSelection(false);
}

// --- Recipes

void MergeRecipeDisplayPanel::Started() {
    _canvas_group_controller->OnBeforeSetActive.Add(this, &MergeRecipeDisplayPanel::SetActive);
}

void MergeRecipeDisplayPanel::SetActive(bool active) {
    for (FloraEntry* entry : _flora_entries)
        entry->SetActive(active);
}

void MergeRecipeDisplayPanel::ShowPanel(const Payload& merge_manager) {
    auto* manager = merge_manager.As<MergeManager>();
    if (!manager || !manager->is_selecting())
        return;
    _merge_manager = manager;
    UpdatePanel();
    if (!_canvas_group_controller->is_active())
        _canvas_group_controller->SetActive(true);
}

void MergeRecipeDisplayPanel::Refresh() {
    // A closed panel can stay out of date, as ShowPanel redraws it before opening it.
    if (_canvas_group_controller->is_active())
        UpdatePanel();
}

void MergeRecipeDisplayPanel::UpdatePanel() {
    _flora_entry_object_pooler->ReturnAll();
    _flora_entries.clear();
    // With nothing picked, the list shows what the planted flora allows; from the first pick on,
    // it shows what is valid for the selection.
    const bool has_picked = !_merge_manager->GetFloraSelected().empty();
    auto find = [&](int max) {
        return has_picked ? _merge_manager->GetRecipesValidForFloraSelected(max)
                          : _merge_manager->GetAllMergeOptionsForPlantedFlora(max);
    };
    const auto recipes = find(_max_entries);
    for (MergeRecipe* recipe : recipes)
        AddEntry(recipe);

    // The search is repeated without a limit just to compare sizes. If 13 recipes match and 10 are
    // listed, the text appears; with exactly 10 it stays hidden.
    _too_many_recipes_text->SetActive(find(std::numeric_limits<int>::max()).size() > recipes.size());
    _too_many_recipes_text->MoveToEnd();
    const bool needs_research = recipes.empty() && _merge_manager->NeedsResearch();
    _no_valid_recipes_text->GetBelow<Label>(true)->SetText(needs_research ? _undiscovered_message
                                                                          : _no_recipes_message);
    _no_valid_recipes_text->SetActive(recipes.empty());
}

// Backgrounds tell what is picked and highlights what is available, for the recipe as a whole and
// for each ingredient. Answers of true and false for two ingredients give the first the success
// colour and the second the failure colour.
void MergeRecipeDisplayPanel::AddEntry(MergeRecipe* recipe) {
    auto colors = [](const std::vector<bool>& answers, const Color& yes, const Color& no) {
        std::vector<Color> colors;
        for (bool answer : answers)
            colors.push_back(answer ? yes : no);
        return colors;
    };
    MergeManager& manager = *_merge_manager;
    FloraEntry& entry = *_flora_entries.emplace_back(_flora_entry_object_pooler->Get<FloraEntry>());
    entry.Setup(recipe->outcome, true, {}, "");
    entry.SetBackgroundColors(manager.IsRecipeCurrentlySelected(recipe) ? _success_background_recipe_selected
                                                                        : _failure_background_recipe_selected,
                              colors(manager.AreIngredientsSelected(recipe), _success_background_ingredient_selected,
                                     _failure_background_ingredient_selected));
    entry.SetHighlightColors(manager.RecipeHasAllIngredients(recipe) ? _success_highlight_recipe_possible
                                                                     : _failure_highlight_recipe_possible,
                             colors(manager.AreIngredientsAvailable(recipe), _success_highlight_ingredient_possible,
                                    _failure_highlight_ingredient_possible));
    // A pooled entry may still sit at an old place among its siblings. Moving each to the end puts
    // them in the order of the recipes.
    entry.object().MoveToEnd();
    entry.object().SetActive(true);
}

// --- What is asked for

void FloraConsumptionRequirementsDisplayPanel::Enabled() {
    _selection_panel_canvas_group->OnAfterSetActive.Add(this, &FloraConsumptionRequirementsDisplayPanel::SetActive);
}

void FloraConsumptionRequirementsDisplayPanel::Disabled() {
    // The other panel may be gone before this one is disabled.
    if (_selection_panel_canvas_group)
        _selection_panel_canvas_group->OnAfterSetActive.Remove(this,
                                                               &FloraConsumptionRequirementsDisplayPanel::SetActive);
}

void FloraConsumptionRequirementsDisplayPanel::SetActive(bool status) {
    _canvas_group_controller->SetActive(status);
}

void FloraConsumptionRequirementsDisplayPanel::Show(const Payload& flora_consumption_manager) {
    if (auto* manager = flora_consumption_manager.As<FloraConsumptionManager>()) {
        _flora_consumption_manager = manager;
        UpdateContents();
    }
}

// Reuses the displays by index, adds one when the requirements outnumber them, and gives back the
// surplus at the end.
void FloraConsumptionRequirementsDisplayPanel::UpdateContents() {
    FloraConsumptionManager& manager = *_flora_consumption_manager;
    const auto& required = manager.GetConsumptionRequirements();
    auto& displays = _flora_required_displays;
    for (size_t i = 0; i < required.size(); ++i) {
        if (i == displays.size()) {
            auto* display = _text_image_pooler->Get<ImageTextPairing>();
            // Ends the update when the pool has nothing to give. There are fewer displays than
            // requirements here, so the trimming below would have nothing to do.
            if (!display)
                return;
            displays.emplace_back(display)->object().SetActive(true);
        }
        const FloraData* kind = required[i].flora;
        // Null means that none of this kind has been consumed, and counts as 0. With 1 consumed, 1
        // picked and 3 required, the text is "2/3".
        const int* given = manager.GetFloraAlreadyConsumed().Find(kind->key);
        const auto picked = std::ranges::count_if(manager.GetFloraSelected(),
                                                  [=](FloraController* plant) { return plant->flora_data == kind; });
        displays[i]->Setup(kind->flora_type->icon(),
                           Format("{0}/{1}", (given ? *given : 0) + picked, required[i].count));
    }
    // The body returns the display before pop_back drops it from the list, so back() is still the
    // right one.
    for (; displays.size() > required.size(); displays.pop_back())
        _text_image_pooler->Return(&displays.back()->object());
}

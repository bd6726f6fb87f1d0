/*
 * Drives the menu in which buildings are bought: rows for single buildings, tabs that fill
 * themselves with rows, the panel around them, and a dot that tells when something can be built.
 * The menu passes its visibility to the tabs, and a tab passes it on to its rows, which look at
 * prices only while they are seen. A row compares how many buildings are bought with how many are
 * placed; one that is bought but not placed can be built for nothing.
 */
#include "buildings/panels/build_menu.h"

#include "buildings/panels/building_info.h"
#include "economy/currency.h"
#include "economy/panels/price_label.h"
#include "framework/number_display.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "persistence/execution_states.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"

// --- A row

void BuildingBuildPanel::Created() {
    _button->on_click.Add(this, &BuildingBuildPanel::Build);
    _building_management_button->on_click.Add(this, &BuildingBuildPanel::ShowManagementPanel);
}

void BuildingBuildPanel::Setup(BuildingData* building_data, Callback<> on_click) {
    // A row can be set up again for another building, so it must leave the old one's event before
    // the pointer is overwritten.
    if (_building_data)
        _building_data->on_unlocked.Remove(this, &BuildingBuildPanel::UpdateOverlay);
    building_data->on_unlocked.Add(this, &BuildingBuildPanel::UpdateOverlay);
    _building_data = building_data;
    _on_click = std::move(on_click);
    _icon->SetSprite(building_data->GetIcon());
    _name->SetText(building_data->GetName());
    _locked_name->SetText(building_data->GetName());
    _description->SetText(building_data->GetDescription());
    _building_info_button->Setup(building_data);
    SetupCostPairings();
    UpdateButtonStatus();
    UpdateOverlay();
}

// Needs Setup first when it is switched on. The old routine is stopped in either case, so that two
// never run side by side, and everything is refreshed because prices and levels may have changed
// while the row was hidden.
void BuildingBuildPanel::SetActive(bool active) {
    StopUpdateRoutine();
    if (!active)
        return;
    UpdateButtonStatus();
    _update_routine = StartRoutine(UpdateRoutine());
    UpdateOverlay();
    SetupCostPairings();
}

// Ends as soon as the price can be paid or no level is left. The button is updated before the
// condition is tested, so the last round has already enabled it.
Routine BuildingBuildPanel::UpdateRoutine() {
    do {
        co_await Yielders::Get(0.25f);
        if (!_building_data->HasMoreLevels())
            co_return;
        UpdateButtonStatus();
    } while (!_building_data->Enough());
}

void BuildingBuildPanel::SetupCostPairings() {
    const std::vector<IdleAttribute*>& costs = _building_data->costs();
    _rect_transform->SetHeight(costs.size() > 1 ? _height_with_two_prices : _height);
    // Goes over the labels rather than the costs, so that surplus labels are hidden: with one cost
    // and two labels, the second goes dark.
    for (size_t i = 0; i < _currency_cost_pairing_uis.size(); ++i) {
        CurrencyCostPairingUI& price = *_currency_cost_pairing_uis[i];
        price.SetActive(i < costs.size());
        if (i < costs.size())
            price.Setup(costs[i]->cost_currency_icon(),
                        DisplayNumberConverter::ConvertNumber(costs[i]->next_cost(), 10), costs[i]->Enough());
    }
}

void BuildingBuildPanel::UpdateCostPairings() {
    const std::vector<IdleAttribute*>& costs = _building_data->costs();
    for (size_t i = 0; i < std::min(costs.size(), _currency_cost_pairing_uis.size()); ++i)
        _currency_cost_pairing_uis[i]->UpdateColor(costs[i]->Enough());
}

void BuildingBuildPanel::UpdateButtonStatus() {
    const int placed = _curr_buildable_objects->CountOfKind(_building_data->type);
    // Fewer bought than placed would break the sums below, so the cost is ranked up to the number
    // placed and the level is read anew afterwards.
    if (_building_data->CurrLevel() < placed) {
        Log::Warning(name() + " Should not have happened. Too many buildings.", this);
        _building_data->RankCostUp(placed);
    }
    const int bought = _building_data->CurrLevel();
    const bool is_on_sale = _building_data->HasMoreLevels();
    // With 3 bought and 2 placed, one is still owed: the button is enabled whatever the player can
    // pay, and the price is hidden.
    _is_building_free = placed < bought;

    _button->SetInteractable(_is_building_free || (is_on_sale && _building_data->Enough()));
    UpdateCostPairings();
    _button_text->SetText(_is_building_free ? _td_free->text : is_on_sale ? _td_build->text : "--");
    // Either the price or the note that all are built is shown, and neither while a free one is
    // waiting.
    _cost_currency_panel->SetActive(is_on_sale && !_is_building_free);
    _all_built->SetActive(!is_on_sale && !_is_building_free);
    _button->object().SetActive(is_on_sale || _is_building_free);
    const int most = _building_data->MaxLevel();
    // With 2 placed, 3 bought and at most 5, this reads "2 | 3/5" and the tally "2/5". A building
    // that can exist only once gets no tally.
    _count->SetText(Format("{0} | {1}/{2}", placed, bought, most));
    _tally->SetText(most > 1 ? Format("{0}/{1}", placed, most) : "");
}

void BuildingBuildPanel::UpdateOverlay() {
    const bool is_unlocked = _building_data->IsUnlocked();
    _locked_overlay->object().SetActive(!is_unlocked);
    _terms->SetActive(is_unlocked);
    _locked_overlay_text->SetText(_building_data->unlock_condition().GetDescription());
}

// Whether it is free was settled by the last UpdateButtonStatus. Nothing is raised unless the
// building is free or the purchase went through.
void BuildingBuildPanel::Build() {
    if (!_is_building_free) {
        if (!_building_data->Enough())
            return;
        if (!_building_data->Purchase())
            return Log::Warning(name() + " Should not have happened. Don't have enough currency.", this);
    }
    _building_purchased_analytics->Raise(name(), _building_data->type->key);
    // Comes before the build event, so that the tab has asked for the menu to be hidden by the
    // time building starts.
    _on_click();
    _build_building->Raise(name(), _building_data);
    // A purchase can change the next price and the number bought, so both are shown anew.
    SetupCostPairings();
    UpdateButtonStatus();
}

void BuildingBuildPanel::ShowManagementPanel() {
    // Does nothing if none of this kind is placed or if the kind has no panel event. Of several,
    // the first one is shown.
    GameEventData* show = _building_data->type->show_management_panel;
    if (BuildableObject* first = _curr_buildable_objects->FirstOfKind(_building_data->type); first && show)
        show->Raise(name(), first);
}

// --- A tab

void BuildingContentPanel::Created() {
    _canvas_group_controller->OnBeforeShow.Add(this, &BuildingContentPanel::Show);
    _canvas_group_controller->OnBeforeHide.Add(this, &BuildingContentPanel::Hide);
}

void BuildingContentPanel::Show() {
    _is_active = true;
    UpdateActiveState(_menu_is_shown);
}

void BuildingContentPanel::Hide() {
    _is_active = false;
    UpdateActiveState(_menu_is_shown);
}

// A tab is seen only when it is chosen and the menu is open. Both facts are remembered, so they
// may arrive in either order. The rows must be made before the loop that switches them on.
void BuildingContentPanel::UpdateActiveState(bool menu_is_shown) {
    _menu_is_shown = menu_is_shown;
    const bool is_seen = _is_active && menu_is_shown;
    if (is_seen)
        SetupButtons();
    for (BuildingBuildPanel* row : _builder_buttons)
        row->SetActive(is_seen);
}

// Done once, when the tab is first seen; later calls keep the same rows.
void BuildingContentPanel::SetupButtons() {
    if (std::exchange(_is_setup, true))
        return;
    for (BuildingData* building_data : _building_datas->Value()) {
        auto* row = _object_pooler_ui->Get<BuildingBuildPanel>();
        row->object().SetActive(true);
        row->Setup(building_data, {this, &BuildingContentPanel::OnClick});
        _builder_buttons.emplace_back(row);
    }
    // Fills up short tabs: with 4 buildings and a minimum of 6, two placeholders are added.
    for (int shown = int(_builder_buttons.size()); shown < _minimum_buttons; ++shown)
        _object_pooler_placeholders->Get()->SetActive(true);
}

void BuildingContentPanel::OnClick() {
    _hide_builder_panel->Raise(name());
}

// --- The menu

void BuilderPanel::Started() {
    _canvas_group_controller->OnBeforeShow.Add(this, &BuilderPanel::Show);
    _canvas_group_controller->OnBeforeHide.Add(this, &BuilderPanel::Hide);
}

void BuilderPanel::UpdateTabs(bool is_shown) {
    for (BuildingContentPanel* tab : _building_content_panels)
        tab->UpdateActiveState(is_shown);
}

void BuilderPanel::OnClick() {
    _canvas_group_controller->SetActive(false);
}

void BuilderPanelNotificationDot::Started() {
    _execution_state->HasCompleted(name(), {this, &BuilderPanelNotificationDot::StartLooking});
}

void BuilderPanelNotificationDot::StartLooking() {
    DetermineWhichBuildingsShouldNotify();
    // Money that comes in bit by bit raises none of the events listened to below, so this timer
    // notices it, up to 30 seconds late.
    RoutineHelpers::DoEvery(this, 30, [this] { DetermineWhichBuildingsShouldNotify(); });
    _curr_buildable_objects->value.Updated.Add(this, &BuilderPanelNotificationDot::DetermineWhichBuildingsShouldNotify);
    for (const BuildingData* building : AllOf(_buildings))
        for (const IdleAttribute* cost : building->costs())
            cost->currency()->on_currency_purchased.AddOnce(
                this, &BuilderPanelNotificationDot::DetermineWhichBuildingsShouldNotify);
}

// A building that is bought but not placed lights the dot even when the player can't pay for
// another. A locked one never does.
void BuilderPanelNotificationDot::DetermineWhichBuildingsShouldNotify() {
    _canvas_group_controller->SetActive(std::ranges::any_of(AllOf(_buildings), [this](BuildingData* building) {
        const bool is_waiting = _curr_buildable_objects->CountOfKind(building->type) < building->CurrLevel();
        return building->IsUnlocked() && (is_waiting || (building->Enough() && building->HasMoreLevels()));
    }));
}

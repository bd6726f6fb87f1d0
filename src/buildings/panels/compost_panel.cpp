/*
 * Shows what lies in a compost and keeps weight, rate and remaining time up to date. Opening it
 * lists the heap and listens to its inventory space; Hide stops listening before the base class
 * forgets the building. Throwing in takes two steps: Add asks for a list of suitable slots, and
 * the slot picked there is passed on by AddToCompost to a panel for the amount.
 */
#include "buildings/panels/compost_panel.h"

#include "framework/event_channels.h"
#include "framework/number_display.h"
#include "inventory/inventory_requests.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "inventory/panels/inventory_panel.h"
#include "ui/texts/translations.h"

using DisplayNumberConverter::ConvertNumber;

void CompostBuildingManagementPanel::Started() {
    BuildingManagementPanel::Started();
    _add_button->on_click.Add(this, &CompostBuildingManagementPanel::Add);
}

// The base Show would close the panel for the building that is already open; this one goes
// straight to Open and fills it again.
void CompostBuildingManagementPanel::Show(const Payload& my_object) {
    if (Fits(my_object))
        Open(*my_object.As<BuildableObject>());
}

void CompostBuildingManagementPanel::UpdateContent() {
    BuildingManagementPanel::UpdateContent();
    ShowHeap();
    InventorySpace& heap = *building().inventory_space;
    // Show can open the same compost again with no Hide in between, so a plain Add would leave the
    // handler in the list twice.
    heap.on_item_changed.AddOnce(this, &CompostBuildingManagementPanel::UpdateCapacityText);
    heap.on_slot_updated.AddOnce(this, &CompostBuildingManagementPanel::UpdateCapacityText);  // after each pass
}

void CompostBuildingManagementPanel::ShowHeap() {
    UpdateCapacityText();
    // What has been thrown in can be looked at, but no longer used.
    _inventory_panel->SetActiveWithCustomInteraction(InventoryCustomInteraction{
        building().inventory_space, {this, [](InventorySlot&) {}}, [](InventorySlot&) { return true; }});
}

void CompostBuildingManagementPanel::SetupButtons() {
    BuildingTypeCompost& type = *building().building_type_compost;
    // One upgrade covers both the number of slots and the rate. The house limits it only if the
    // type says so.
    SetupUpgradeButton(type, {building().inventory_space->expansion_slots(), type.ia_rate()},
                       type.combined_idle_attribute->combine_costs, type.restrict_upgrades_based_on_house_controller);
}

void CompostBuildingManagementPanel::UpdateCapacityText() {
    const CompostBuildingController& compost = building();
    const int weight = compost.GetCurrentInventorySpaceWeight();
    const double rate = compost.building_type_compost->ia_rate()->curr_value();
    // This is null when there is nothing to work on; the text is then empty, and both it and the
    // time are switched off below.
    const Item* next = compost.NextCompostItem();
    // The progress reads like "Apple: 30 / 50", stored value against the item's weight. The cast
    // to a reference throws for an item that isn't organic, so NextCompostItem has to return an
    // organic one or null.
    _next_process_text->SetText(next ? Format("{0}{1}: {2} / {3}", next->GetName(),
                                              next->IsRightToLeft() ? "\u200F" : "",  // or its "III" joins the numbers
                                              ConvertNumber(compost.stored_compost_value(), 10),
                                              ConvertNumber(dynamic_cast<const IItemOrganic&>(*next).weight(), 10))
                                     : "");
    _capacity_text->SetText(_td_weight->text + ": " + ConvertNumber(weight, 10));
    _rate_text->SetText(_td_compost_rate->text + ": " + ConvertNumber(rate, 10));
    // What is already stored counts as done. With a weight of 120, 30 stored and a rate of 45 a
    // minute, 90 is left, which takes 2 minutes and shows as 00:00:02:00. The lower bound of 0
    // keeps the time from going negative.
    const double to_go = std::max(weight - double(compost.stored_compost_value()), 0.0);
    // A rate of 0 would divide by zero, so the time is then 0.
    const TimeSpan left = TimeSpan::FromMinutes(rate > 0 ? to_go / rate : 0);
    _time_text->SetText(Format(R"({0}: {1:dd\:hh\:mm\:ss})", _td_time_remaining->text, left));
    _time_text->object().SetActive(next);
    _next_process_text->object().SetActive(next);
}

void CompostBuildingManagementPanel::LevelUp() {
    building().LevelUp();
    // The upgrade includes the slots, so the list is set up anew along with the numbers.
    ShowHeap();
}

void CompostBuildingManagementPanel::Hide() {
    // Hide can run with no building open, and then there is no heap to let go of.
    if (_building) {
        InventorySpace& heap = *building().inventory_space;
        heap.on_item_changed.Remove(this, &CompostBuildingManagementPanel::UpdateCapacityText);
        heap.on_slot_updated.Remove(this, &CompostBuildingManagementPanel::UpdateCapacityText);
    }
    _inventory_panel->Hide();
    // This comes last because it clears _building, which is needed above to find the heap.
    BuildingManagementPanel::Hide();
}

// --- Throwing in

void CompostBuildingManagementPanel::Add() {
    _show_inventory_panel_custom_interaction->Raise(
        name(),
        InventoryContextualPanelData(
            {this, &CompostBuildingManagementPanel::AddToCompost},
            [this](InventorySlot& slot) { return CanAddToCompost(slot); }, building().compostable_item_types()));
}

void CompostBuildingManagementPanel::AddToCompost(InventorySlot& inventory_slot) {
    // The list that holds this callback may still call it after Hide has cleared _building; the
    // tap then does nothing.
    if (_building)
        _show_inventory_amount_selected_panel->Raise(
            name(), InventoryAmountSelectedData{_shared_is_player->Value(), building().inventory_space,
                                                inventory_slot.shared_from_this(), false});
}

bool CompostBuildingManagementPanel::CanAddToCompost(InventorySlot& inventory_slot) const {
    // For the same reason no slot is accepted once the panel has let go of its building.
    return _building && building().CanAddToCompost(inventory_slot);
}

/*
 * Sells levels for storage jars, either one jar at a time or all of them as one. The combined
 * panel buys through the jar with the lowest level and lifts to it those that lie below. The list
 * has a row for each jar and sells to that jar alone, which is how their levels come to differ.
 * Both work from the same shared collection of jars, and a purchase in one row refreshes the
 * buttons of all rows.
 */
#include "buildings/panels/storage_panels.h"

#include "economy/panels/upgrade_buttons.h"
#include "framework/number_display.h"
#include "framework/object_pools.h"
#include "ui/panels/panels.h"

void StorageManagementPanel::Started() {
    BuildingManagementPanel::Started();
    _show_resource_storages_button->on_click.Add(this, &StorageManagementPanel::ShowResourceStorages);
}

void StorageManagementPanel::SetupButtonsFor(const ResourceStorageController& jar) {
    BuildingTypeStorage& type = *jar.building_type_storage;
    SetupUpgradeButton(type, {type.ia_storage_capacity()}, false, is_capped_by_house());
}

void StorageManagementPanel::ShowResourceStorages() {
    _show_resource_storages_management_panel->Raise(name());
    _canvas_group_controller->SetActive(false);
}

void ResourceStorageManagementPanel::Show(const Payload& my_object) {
    // Has no toggle: asking for the jar that is already shown calls Open again instead of closing
    // the panel. A payload of another kind is ignored.
    if (auto* jar = my_object.As<ResourceStorageController>())
        Open(*jar);
}

// --- All jars as one

void ResourceStorageCombinedManagementPanel::ShowMain() {
    // The first jar merely stands in as the panel's building; outline, price and texts take in all
    // jars. Without a jar the panel stays shut, which SetupButtons relies on.
    if (_resource_storage_controllers->value.Count() > 0)
        Open(*_resource_storage_controllers->value[0]);
}

void ResourceStorageCombinedManagementPanel::ShowOutline(bool active) {
    // True for the first jar only, and only when switching on: three jars get true, false, false.
    // If each jar cleared the others, just the last would stay outlined.
    bool clears_others = active;
    for (ResourceStorageController* jar : _resource_storage_controllers->value)
        jar->ShowHighlight(active, true, std::exchange(clears_others, false));
}

// Those that were raised by themselves, in the list, keep what was paid for them.
void ResourceStorageCombinedManagementPanel::SetupButtons() {
    const auto& jars = _resource_storage_controllers->value;
    // Of several jars on the lowest level the first is taken. The collection must not be empty, as
    // the result is dereferenced at once.
    _lowest = **std::ranges::min_element(jars, {}, &ResourceStorageController::level);
    SetupButtonsFor(*_lowest);
    RefreshText();
}

void ResourceStorageCombinedManagementPanel::LevelUp() {
    // Comes first, because the others are measured against the new level. With levels 1, 1 and 3,
    // the first rises to 2, the second is brought up to 2 and the third stays at 3. No jar is then
    // below _lowest, so it needn't be chosen again.
    _lowest->LevelUp();
    for (ResourceStorageController* jar : _resource_storage_controllers->value)
        if (jar->level() < _lowest->level())
            jar->UpdateLevel(_lowest->level());
    // Announced after the loop, when the other jars have caught up.
    _lowest->NotifyLevelUp();
    RefreshText();
}

void ResourceStorageCombinedManagementPanel::RefreshText() {
    auto shown = [](double number) { return DisplayNumberConverter::ConvertNumber(number, 10); };
    const BuildingTypeStorage& type = *_lowest->building_type_storage;
    const IdleAttribute& capacity = *type.ia_storage_capacity();
    const auto& jars = _resource_storage_controllers->value;
    double total = 0, gain = 0;
    bool are_alike = true;
    for (const ResourceStorageController* jar : jars) {
        const double holds = jar->building_type_storage->ia_storage_capacity()->curr_value();
        total += holds;
        // Each jar gains only what it lacks to the next capacity. If jars hold 100, 100 and 300
        // and the next value is 200, the gain is 100 + 100 + 0 = 200. Without a next value it is
        // 0.
        gain += std::max(capacity.next_value().value_or(0) - holds, 0.0);
        are_alike &= holds == capacity.curr_value();
    }
    // A price above what all jars hold together can't be saved up. With a total of 500 and a next
    // cost of 600, the overlay covers the purchase and no gain is shown.
    const bool is_within_reach = total >= type.ia_level()->next_cost();
    _capacity_text->SetText(
        are_alike ? Format("{0} x {1} = {2}", shown(capacity.curr_value()), shown(jars.Count()), shown(total))
                  : shown(total));
    _capacity_increase_text->SetText(is_within_reach ? "+" + shown(gain) : "");
    _build_overlay->SetActive(!is_within_reach);
}

// --- The list

void ResourceStoragePanel::Setup(ResourceStorageController* resource_storage_controller, Callback<> on_upgrade) {
    _curr_resource_storage_controller = resource_storage_controller;
    _on_upgrade = std::move(on_upgrade);
}

void ResourceStoragePanel::Show() {
    if (!_curr_resource_storage_controller)
        return;
    _canvas_group_controller->SetActive(true);
    const BuildingTypeStorage& type = *_curr_resource_storage_controller->building_type_storage;
    _combined_idle_button->Setup({this, &ResourceStoragePanel::LevelUp}, type.ia_level(), {type.ia_storage_capacity()},
                                 false);
    Refresh();
    UpdateTitle();
}

void ResourceStoragePanel::Refresh() {
    // This is all that a row needs after a purchase in another one: its own level hasn't moved, so
    // its title still holds.
    _combined_idle_button->SetActive(true);
}

void ResourceStoragePanel::Hide() {
    _combined_idle_button->SetActive(false);
    _canvas_group_controller->SetActive(false);
}

void ResourceStoragePanel::LevelUp() {
    // The level has to rise before the title reads it. The callback comes last and lets the list
    // refresh every row's button, this one included.
    _curr_resource_storage_controller->LevelUp();
    UpdateTitle();
    _on_upgrade();
}

void ResourceStoragePanel::UpdateTitle() {
    _title_text->SetText(Format("R{0}", _curr_resource_storage_controller->level()));
}

void ResourceStoragePanel::ShowResourceStorageManagementPanel() {
    _show_resource_storage_management_panel->Raise(name(), _curr_resource_storage_controller.get());
    constexpr Vec3 kDownTheScreen{-2, 0, -2};  // or the panel would lie over the jar
    _move_camera_to_position->Raise(name(), _curr_resource_storage_controller->object().position() + kDownTheScreen);
}

void ResourceStoragesManagementPanel::Started() {
    _canvas_group_controller->OnBeforeHide.Add(this, &ResourceStoragesManagementPanel::Hide);
}

void ResourceStoragesManagementPanel::Show() {
    // Rows have to exist for all jars before they are shown below.
    CheckForNewResourceControllers();
    _canvas_group_controller->SetActive(true);
    for (ResourceStoragePanel* row : _resource_storage_panels)
        row->Show();
    _resource_storages_management_panel_shown->Raise(name());
}

void ResourceStoragesManagementPanel::OnUpgrade() {
    for (ResourceStoragePanel* row : _resource_storage_panels)
        row->Refresh();
}

void ResourceStoragesManagementPanel::Hide() {
    for (ResourceStoragePanel* row : _resource_storage_panels)
        row->Hide();
}

void ResourceStoragesManagementPanel::CheckForNewResourceControllers() {
    // Compares numbers only: as long as there are as many rows as jars, the rows are kept with the
    // jars they were given.
    if (_resource_storage_controllers->value.Count() == int(_resource_storage_panels.size()))
        return;
    _object_pooler_ui->ReturnAll();
    _resource_storage_panels.clear();
    for (ResourceStorageController* jar : _resource_storage_controllers->value) {
        auto* row = _object_pooler_ui->Get<ResourceStoragePanel>();
        row->object().MoveToEnd();
        row->object().SetActive(true);
        row->Setup(jar, {this, &ResourceStoragesManagementPanel::OnUpgrade});
        _resource_storage_panels.emplace_back(row);
    }
}

/*
 * Opens, fills and closes the panel of one building at a time. Show checks the payload and either
 * closes the panel or calls Open, which stores the building and then runs UpdateContent and
 * SetupButtons, the steps that each kind of panel adapts. Closing goes through the canvas group,
 * which calls Hide beforehand, and Hide clears the building. Moving and removing therefore close
 * the panel first and raise their event with a copy of the reference.
 */
#include "buildings/panels/management_panels.h"

#include "buildings/panels/building_info.h"
#include "economy/panels/upgrade_buttons.h"
#include "framework/object_pools.h"
#include "ui/panels/panels.h"
#include "ui/widgets/buttons.h"

void BuildingManagementPanel::Started() {
    _move_button->on_click.Add(this, &BuildingManagementPanel::Move);
    // Hide is virtual, so this calls the override of a derived panel too, however the canvas group
    // comes to be closed.
    _canvas_group_controller->OnBeforeHide.Add(this, &BuildingManagementPanel::Hide);
}

void BuildingManagementPanel::Show(const Payload& my_object) {
    if (!Fits(my_object))
        return;
    auto* building = my_object.As<BuildableObject>();
    // A second tap on the same building closes the panel. Hide then clears _building, so a third
    // tap opens it again.
    if (building == _building.get())
        _canvas_group_controller->SetActive(false);
    else
        Open(*building);
}

void BuildingManagementPanel::Open(BuildableObject& building) {
    // Going from one building straight to another involves no Hide, so the old outline has to go
    // before _building is replaced.
    if (_building)
        ShowOutline(false);
    _building = building;
    _canvas_group_controller->SetActive(true);
    ShowOutline(true);  // only now: the panel that has just closed may have taken its own off this very building
    _building_info_button->Setup(building.building_data);
    // Both steps read _building, so they can't run before it is set.
    UpdateContent();
    SetupButtons();
    if (GameEvent* shown = shown_event())
        shown->Raise(name());
}

void BuildingManagementPanel::UpdateContent() {
    const BuildingType& type = *_building->building_type;
    _icon->SetSprite(type.icon);
    _title_text->SetText(type.translated_name());
    _subtitle_text->SetText(type.translated_description());
}

void BuildingManagementPanel::SetupUpgradeButton(BuildingTypeUpgradeable& type,
                                                 const std::vector<IdleAttribute*>& sub_attributes, bool combine_costs,
                                                 bool is_capped_by_house) {
    // Stays empty when the house sets no limit.
    CombinedIdleButton::GetMaxLevel get_cap;
    if (is_capped_by_house)
        get_cap = [&type] {
            // The limit is worked out at each call and not stored, so a change in it counts
            // without a new setup. The type is held by reference and must outlive the callback.
            auto [level, reason] = type.GetMaxUpgradeLevel();
            return ExternalMaxLevel{level, reason};
        };
    // A type with 0 levels has nothing to upgrade, so its button is hidden.
    _combined_idle_button->object().SetActive(type.ia_level()->NumTotalLevels() > 0);
    _combined_idle_button->Setup({this, &BuildingManagementPanel::LevelUp}, type.ia_level(), sub_attributes,
                                 combine_costs, get_cap);
    _combined_idle_button->SetActive(true);
}

void BuildingManagementPanel::Move() {
    // Closing the panel runs Hide, which clears _building; without this copy the event would carry
    // null.
    const Ref<BuildableObject> building = _building;
    _canvas_group_controller->SetActive(false);
    _move_building->Raise(name(), building.get());
}

void BuildingManagementPanel::Hide() {
    // Not every kind of panel has an upgrade button.
    if (_combined_idle_button)
        _combined_idle_button->SetActive(false);
    if (_building)
        ShowOutline(false);
    _building = nullptr;
}

// --- Kinds

void DecorationManagementPanel::Started() {
    BuildingManagementPanel::Started();
    _remove_button->on_click.Add(this, &DecorationManagementPanel::Remove);
}

void DecorationManagementPanel::Remove() {
    // Kept for the same reason as in Move: _building is null once the panel has closed.
    const Ref<BuildableObject> decoration = _building;
    _canvas_group_controller->SetActive(false);
    _remove_building->Raise(name(), decoration.get());
}

void UpgradeableBuildingManagementPanel::SetupButtons() {
    const CombinedIdleAttribute& levels = *type()->combined_idle_attribute;
    SetupUpgradeButton(*type(), levels.sub_attributes, levels.combine_costs,
                       type()->restrict_upgrades_based_on_house_controller);
    // The extra buttons differ from type to type, so those of the last building go back before new
    // ones are taken.
    _object_pooler_ui->ReturnAll();
    for (ButtonDetails* details : type()->building_button_details) {
        auto* button = _object_pooler_ui->Get<ButtonDetailsButton>();
        // The button gets the building as well as its details, so it has to be set up again even
        // for another building of the same type.
        button->Setup(*details, &building());
        button->object().MoveToEnd();
        button->object().SetActive(true);
    }
}

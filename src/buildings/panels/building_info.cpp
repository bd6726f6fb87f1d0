/*
 * Fills the card that tells what a building is good for. A tap on the button raises an event with
 * the BuildingData it was last set up with. BuildingInfoPanel::ShowPanel takes such a payload,
 * shows itself and has its entry write the texts, then one pooled row for each attribute that can
 * rise.
 */
#include "buildings/panels/building_info.h"

#include "framework/object_pools.h"
#include "ui/panels/panels.h"

void BuildingIdleAttributeDescription::Show(const IdleAttribute& idle_attribute) {
    _icon->SetSprite(idle_attribute.icon);
    // Icon and title are switched in opposite ways, so a reused row never keeps both from an
    // earlier attribute.
    _icon->object().SetActive(idle_attribute.icon);
    _title->SetText(idle_attribute.display_units);
    _title->object().SetActive(!idle_attribute.icon);
    _description->SetText(idle_attribute.translated_description());
}

void BuildingDataEntry::Setup(BuildingData* building_data) {
    _building_data = building_data;
    UpdateContents();
    UpdateAttributes();
}

void BuildingDataEntry::UpdateContents() {
    _name_text->SetText(_building_data->GetName());
    _description_text->SetText(_building_data->GetDescription());
    _description_long_text->SetText(_building_data->GetDescriptionLong());
    _icon->SetSprite(_building_data->GetIcon());
}

void BuildingDataEntry::UpdateAttributes() {
    // Without this, the rows of the building shown before would stay in the list.
    _attribute_pooler_ui->ReturnAll();
    std::vector<IdleAttribute*> attributes = _building_data->type->GetSubIdleAttributes();
    std::erase_if(attributes, [](const IdleAttribute* attribute) { return attribute->max_level() == 1; });  // no skill
    // With max levels of 1, 5 and 10 two rows are left; with nothing but 1s the whole section
    // goes.
    _attributes_section->SetActive(!attributes.empty());
    for (const IdleAttribute* attribute : attributes) {
        auto* row = _attribute_pooler_ui->Get<BuildingIdleAttributeDescription>();
        row->Show(*attribute);
        // A pooled row may sit anywhere among its siblings; moving each to the end gives the order
        // of the attributes.
        row->object().MoveToEnd();
        row->object().SetActive(true);
    }
}

void BuildingInfoPanel::ShowPanel(const Payload& my_object) {
    if (auto* building_data = my_object.As<BuildingData>()) {
        _canvas_group_controller->SetActive(true);
        _building_data_entry->Setup(building_data);
    }
}

void BuildingGameEventDataButton::HandleClick() {
    _show_building_info_panel->Raise(name(), _building_data);
}

// What a building is good for: the card behind each "?".
#pragma once

#include "buildings/building_data.h"
#include "engine/canvas/button.h"
#include "engine/canvas/label.h"

class CanvasGroupController;
class ObjectPoolerUI;

// One of the numbers that rise with the level.
class BuildingIdleAttributeDescription : public Component {
public:
    Ref<Label> _title, _description;  // the title stands in for a missing icon
    Ref<Image> _icon;
    NEEDS(_title, _description, _icon);

    void Show(const IdleAttribute& idle_attribute);
};

class BuildingDataEntry : public Component {
public:
    Ref<Label> _name_text, _description_text, _description_long_text;
    Ref<Image> _icon;
    Ref<ObjectPoolerUI> _attribute_pooler_ui;  // of BuildingIdleAttributeDescription
    Ref<SceneObject> _attributes_section;
    NEEDS(_name_text, _description_text, _description_long_text, _icon, _attribute_pooler_ui, _attributes_section);

    void Setup(BuildingData* building_data);
    void UpdateContents();
    void UpdateAttributes();

private:
    BuildingData* _building_data = nullptr;
};

class BuildingInfoPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<BuildingDataEntry> _building_data_entry;
    NEEDS(_canvas_group_controller, _building_data_entry);

    void ShowPanel(const Payload& my_object);  // a BuildingData
};

// Opens that card.
class BuildingGameEventDataButton : public Component {
public:
    GameEventData* _show_building_info_panel = nullptr;
    Ref<Button> _button;
    NEEDS(_show_building_info_panel, _button);

    void Setup(BuildingData* building_data) { _building_data = building_data; }
    void HandleClick();

private:
    void Started() override { _button->on_click.Add(this, &BuildingGameEventDataButton::HandleClick); }

    BuildingData* _building_data = nullptr;
};

// The designer's panel for how much of a map each kind of tile takes.
#pragma once

#include "engine/canvas/button.h"
#include "engine/canvas/slider.h"
#include "engine/canvas/text_input.h"
#include "engine/data/fields.h"
#include "ui/panels/panels.h"

// A share as a slider, and in percent as a text. Each follows the other.
class MapTileTypeSettingsField : public Component {
public:
    float _default_value = 0;  // from 0 to 1
    Ref<TextInput> _percentage_input_field;
    Ref<Slider> _percentage_slider;
    NEEDS(_percentage_input_field, _percentage_slider);

    float value() const { return _percentage_slider->value(); }

    void UpdateLabel(float value);
    // What is no number changes nothing.
    void UpdateSlider(const std::string& text);
    void SaveCurrentValueAsNewDefault() {}  // the map's file is what keeps them

private:
    void Started() override;
    void Destroyed() override;
};

class MapTileSettingsUI : public Component {
public:
    std::vector<Ref<MapTileTypeSettingsField>> _tile_settings_fields;
    Ref<Button> _back_button;
    Ref<CanvasGroupController> _canvas_group_controller;
    NEEDS(_back_button, _canvas_group_controller);

    void SetupButtons();
    void SaveCurrentValuesAsNewDefaults();
    // Empty: a field doesn't know its kind of tile. Whoever has made the fields reads them.
    OrderedMap<std::string, float> GetTileFillDictionary() const { return {}; }

private:
    void Started() override { SetupButtons(); }
};

// With a field for each of these shares, which is called like its kind.
MapTileSettingsUI& AddTileSettings(SceneObject& scene, const OrderedMap<std::string, float>& shares);

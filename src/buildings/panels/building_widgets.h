// Small parts for the screens and models of buildings.
#pragma once

#include <string>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/tween.h"

// How full a building is: "1,200 / 5,000".
// In no scene.
class BuildingInventoryUI : public Component {
public:
    Ref<Image> _fill_image, _icon;
    Ref<Label> _max_capacity_text, _curr_capacity_text;
    NEEDS(_fill_image, _icon, _max_capacity_text, _curr_capacity_text);

    void Setup(const Sprite* icon, float curr_capacity, float max_capacity);
    void UpdateUI(float curr_capacity, float max_capacity);
    void UpdateFillImage(float start_value, float end_value, float duration);

private:
    Tween fill_routine;
};

// In no scene.
class BuildingDesignModel : public Component {
public:
    void UpdateSize(float scale) { object().SetLocalScale(scale); }
};

// A tile for something that is asked for, which fills as it comes together. One that the player hasn't found yet is
// blacked out.
class ImageLabelWithBackground : public Component {
public:
    Ref<Image> _icon, _background, _highlight;
    Ref<Label> _label;
    Ref<Label> _rank;  // may be none
    Color _filling_color, _filled_color;
    Ref<HoldButton> _hold_button;
    NEEDS(_icon, _background, _highlight, _label, _hold_button);

    void Set(const Sprite* icon, std::string_view label, Color background_color, Color highlight_color,
             bool use_tooltip);
    void Set(const Sprite* icon, std::string_view label, bool use_tooltip) { Set(icon, label, "", use_tooltip); }
    void Set(const Sprite* icon, std::string_view label, std::string_view rank, bool use_tooltip);
    void SetTooltip(std::string header, std::string content);
    void SetBackgroundColor(Color color) { _background->SetColor(color); }
    void SetHighlightColor(Color color) { _highlight->SetColor(color); }
    // Counts from the next Set on.
    void SetBlackout(bool is_blackout) { _is_blackout = is_blackout; }
    void SetFillAmount(float amount);

private:
    void Started() override;

    bool _is_blackout = false;
    bool _use_tooltip = false;
    std::string _tooltip_header, _tooltip_content;
};

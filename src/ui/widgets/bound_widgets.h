// Widgets that show a shared value, or set one. Whoever else uses the value and the widget know nothing of each other.
//
//     auto& amount = row.Add<SharedIntUIManager>();
//     amount.tmp = label;
//     amount.data = _water;
//     amount.text_template = "# litres";
#pragma once

#include <string>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/canvas/slider.h"
#include "engine/canvas/toggle.h"
#include "engine/core/format.h"
#include "framework/event_channels.h"
#include "framework/shared_values.h"
#include "ui/panels/panels.h"

// --- Texts

void ShowValue(Label& label, const std::string& text_template, const std::string& value);

// In no scene.
template <class Value>
class SharedValueLabel : public Component {
public:
    Ref<Label> tmp;
    Value* data = nullptr;
    std::string text_template = "#";  // each "#" stands for the value; numbers with decimals show also without any
    NEEDS(tmp, data);

protected:
    void Started() override {
        data->OnValueChanged.Add(this, &SharedValueLabel::Show);
        Show();
    }
    virtual std::string ValueText() const { return Format("{0}", data->Value()); }

private:
    void Show() {
        constexpr bool kShowsAlone = std::is_floating_point_v<decltype(Value::_value)>;
        ShowValue(*tmp, kShowsAlone && text_template.empty() ? "#" : text_template, ValueText());
    }
};

// In no scene.
class SharedDoubleUIManager : public SharedValueLabel<SharedDouble> {};
// In no scene.
class SharedIntUIManager : public SharedValueLabel<SharedInt> {};
// In no scene.
class SharedStringUIManager : public SharedValueLabel<SharedString> {};
// In no scene.
class SharedFloatUIManager : public SharedValueLabel<SharedFloat> {
public:
    bool _display_as_percentage = false;  // 0.5 is shown as 50
    bool _use_formatting = false;         // with a letter for thousands

private:
    std::string ValueText() const override;
};

// --- Numbers

// Writes the value, and does not follow it.
class SharedFloatSlider : public Component {
public:
    SharedFloat* _shared_float = nullptr;
    Ref<Slider> _slider;
    NEEDS(_shared_float, _slider);

    void SetValues(float value, float max_value);
    void SetValue(float value) { _slider->SetValue(value); }
    void SetMaxValue(float max) { _slider->SetHighest(max); }
    void SetMinValue(float min) { _slider->SetLowest(min); }

protected:
    void Started() override { _slider->on_change.Add(_shared_float, &SharedFloat::SetValue); }
};

class SharedIntSlider : public Component {
public:
    SharedInt* _shared_int = nullptr;
    Ref<Slider> _slider;
    NEEDS(_shared_int, _slider);

    void SetValues(int value, int max_value);
    void SetValue(int value) { _slider->SetValue(float(value)); }
    void SetMaxValue(int max) { _slider->SetHighest(float(max)); }
    void SetMinValue(int min) { _slider->SetLowest(float(min)); }
    void UpdateSlider();

protected:
    void Started() override;

private:
    void OnValueChanged(float value);
};

// "+5": adds as much at each press, up to the limit, or takes it away.
class SharedIntButton : public Component {
public:
    SharedInt* _shared_int = nullptr;
    int _value = 0;      // below 0 takes away
    int _max_value = 0;  // the least one if it takes away
    bool is_subtraction = false;
    Ref<Button> _button;
    Ref<Label> _text;
    NEEDS(_shared_int, _button, _text);

    void HandleClick();
    void SetMaxValue(int max) { _max_value = max; }

protected:
    void Started() override;
};

// --- Switches

// On a switch or a tick box: it shows a shared value, and the player sets it.
class CheckBoxController : public Component {
public:
    SharedBool* _bool_to_toggle = nullptr;
    bool _invert_state = false;  // on while the value is false
    NEEDS(_bool_to_toggle);

    bool status() const { return _bool_to_toggle->Value(); }
    void ForceUpdate() { _toggle->SetOn(status() != _invert_state); }
    void ForceIsOn() { _toggle->SetOn(true); }

protected:
    void Created() override;

private:
    void HandleToggle(bool is_on);

    Ref<Toggle> _toggle;
};

// One press after the other switches on and off. It shows by its picture, or by having one at all.
class SharedBoolButton : public Component {
public:
    SharedBool* _shared_bool = nullptr;
    Ref<Button> _button;
    Ref<Image> _image;
    const Sprite* _active = nullptr;
    const Sprite* _inactive = nullptr;
    bool _hide_image = false;
    NEEDS(_shared_bool, _button, _image);

    void HandleClick();
    void UpdateSprite();

protected:
    void Started() override;
};

// The same with two pictures, and a channel that is raised when it is this button that switches.
// In no scene: the game uses SharedBoolButton.
class ToggleButton : public Component {
public:
    Ref<Image> _image, _button_image;
    const Sprite* _toggled_on_sprite = nullptr;
    const Sprite* _toggled_on_button_sprite = nullptr;
    SharedBool* _bool_to_toggle = nullptr;
    GameEvent* _game_event_to_fire = nullptr;
    Ref<Button> _button;
    NEEDS(_image, _button_image, _bool_to_toggle, _button);

    void Toggle() { SetActive(!_active); }
    void SetActive(bool active);
    // Only what it shows.
    void UpdateActive(bool active);

protected:
    void Started() override;

private:
    const Sprite* _main_sprite = nullptr;  // those that it has at the start show that it is off
    const Sprite* _main_button_image = nullptr;
    bool _active = false;
};

// A panel that is there as long as the value is true.
// In no scene.
class SharedBoolCanvasGroup : public Component {
public:
    SharedBool* _shared_bool = nullptr;
    Ref<CanvasGroupController> _canvas_group_controller;
    NEEDS(_shared_bool, _canvas_group_controller);

    void UpdateContent(bool active) { _canvas_group_controller->SetActive(active); }

protected:
    void Started() override;
};

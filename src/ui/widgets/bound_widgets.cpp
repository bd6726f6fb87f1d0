/*
 * Ties labels, sliders, buttons and switches to shared values. The widgets subscribe when they are
 * created or started, and those that follow a value also show it then, without waiting for a
 * change. Where control and value listen to each other, as in SharedIntSlider and
 * CheckBoxController, the handler writes only if the two differ, which ends the echo between them.
 */
#include "ui/widgets/bound_widgets.h"

#include "engine/core/rounding.h"
#include "framework/number_display.h"
#include "ui/widgets/buttons.h"

void ShowValue(Label& label, const std::string& text_template, const std::string& value) {
    std::string text;
    // The inserted value is not searched again, so a "#" inside it stays as it is.
    for (char character : text_template)
        character == '#' ? text += value : text += character;
    label.SetText(text);
}

std::string SharedFloatUIManager::ValueText() const {
    float value = data->Value() * (_display_as_percentage ? 100 : 1);
    return _use_formatting ? DisplayNumberConverter::ConvertNumber(double(value), 10) : Format("{0}", value);
}

void SharedFloatSlider::SetValues(float value, float max_value) {
    // The maximum goes first, so that the value is set against the new range.
    SetMaxValue(max_value);
    SetValue(value);
}

void SharedIntSlider::Started() {
    _slider->on_change.Add(this, &SharedIntSlider::OnValueChanged);
    _shared_int->OnValueChanged.Add(this, &SharedIntSlider::UpdateSlider);
    UpdateSlider();
}

void SharedIntSlider::SetValues(int value, int max_value) {
    SetMaxValue(max_value);
    SetValue(value);
}

void SharedIntSlider::OnValueChanged(float value) {
    // The slider moves in fractions: at 3.2 with a shared value of 3 nothing is written, and
    // listeners hear only of whole steps.
    if (int whole = ToInt(double(value)); whole != _shared_int->Value())
        _shared_int->SetValue(whole);
}

void SharedIntSlider::UpdateSlider() {
    // Compared as whole numbers, so that a slider at 3.2 is not pulled back to 3 while the player
    // drags it.
    if (_shared_int->Value() != ToInt(double(_slider->value())))
        SetValue(_shared_int->Value());
}

void SharedIntButton::Started() {
    SetClick(*_button, this, &SharedIntButton::HandleClick);
    _text->SetText(Format(_value < 0 ? "{0}" : "+{0}", _value));
}

void SharedIntButton::HandleClick() {
    // Added in 64 bits, so the sum cannot overflow before it is limited. 8 + 5 with a limit of 10
    // gives 10; as a subtraction, 3 - 5 with a limit of 0 gives 0. The flag picks the kind of
    // limit, not the sign of `_value`.
    int64_t sum = int64_t(_shared_int->Value()) + _value, limit = _max_value;
    _shared_int->SetValue(int(is_subtraction ? std::max(sum, limit) : std::min(sum, limit)));
}

void CheckBoxController::Created() {
    _toggle = object().Get<Toggle>();
    // The toggle takes its state before anyone here listens to it, so setting up writes nothing
    // back.
    ForceUpdate();
    _toggle->on_change.Add(this, &CheckBoxController::HandleToggle);
    _bool_to_toggle->OnValueChanged.Add(this, &CheckBoxController::ForceUpdate);
}

void CheckBoxController::HandleToggle(bool is_on) {
    if (bool value = is_on != _invert_state; value != status())
        _bool_to_toggle->SetValue(value);
}

void SharedBoolButton::Started() {
    SetClick(*_button, this, &SharedBoolButton::HandleClick);
    UpdateSprite();
    _shared_bool->OnValueChangedBool.Add(this, &SharedBoolButton::UpdateSprite);
}

void SharedBoolButton::HandleClick() {
    // The second press of a double tap would undo the first.
    if (!PointerEvents::IsDoubleTap())
        _shared_bool->SetValue(!_shared_bool->Value());
}

void SharedBoolButton::UpdateSprite() {
    bool active = _shared_bool->Value();
    if (_hide_image)
        _image->SetAlpha(active);
    else
        _image->SetSprite(active ? _active : _inactive);
}

void ToggleButton::Started() {
    // Both pictures must be kept before UpdateActive, which may put the switched-on ones in their
    // place.
    _main_sprite = _image->sprite();
    _main_button_image = _button_image->sprite();
    UpdateActive(_bool_to_toggle->Value());
    _bool_to_toggle->OnValueChangedBool.Add(this, &ToggleButton::UpdateActive);
    SetClick(*_button, this, &ToggleButton::Toggle);
}

void ToggleButton::UpdateActive(bool active) {
    _active = active;
    _image->SetSprite(active ? _toggled_on_sprite : _main_sprite);
    _button_image->SetSprite(active ? _toggled_on_button_sprite : _main_button_image);
}

void ToggleButton::SetActive(bool active) {
    // The value is set before the channel is raised, so its listeners already read the new state.
    _bool_to_toggle->SetValue(active);
    UpdateActive(active);
    if (_game_event_to_fire)
        _game_event_to_fire->Raise(name(), active);
}

void SharedBoolCanvasGroup::Started() {
    UpdateContent(_shared_bool->Value());
    _shared_bool->OnValueChangedBool.Add(this, &SharedBoolCanvasGroup::UpdateContent);
}

/*
 * Keeps a slider and a shared float in step in both directions, and shows the value as text and by
 * the colour of the handle. The slider's scale is the float times _value_modifier: with 100, a
 * float of 0.4 stands at 40.
 */
#include "audio/volume_slider.h"

#include <cmath>

#include "audio/sound.h"
#include "engine/canvas/label.h"
#include "engine/canvas/slider.h"

void VolumeSlider::Started() {
    _float_to_slide->OnValueChanged.Add(this, &VolumeSlider::HandleValueChanged);
    UpdateContents();
    _slider->SetLowest(_min_value);
    _slider->SetHighest(_max_value);
    _slider->SetValue(_float_to_slide->Value() * _value_modifier);
    // Added last, so that placing the slider at the start doesn't play the sound.
    _slider->on_change.Add(this, &VolumeSlider::HandleSliderMoved);
}

void VolumeSlider::HandleSliderMoved(float value) {
    _float_to_slide->SetValue(value / _value_modifier);
    if (_sound_on_change)
        _sound_on_change->Play();
}

void VolumeSlider::HandleValueChanged() {
    const float place = _float_to_slide->Value() * _value_modifier;
    // A move of the slider comes back here through the float; the tolerance keeps rounding from
    // setting the slider again.
    if (std::abs(_slider->value() - place) > 0.01f)
        _slider->SetValue(place);
    UpdateContents();
}

void VolumeSlider::UpdateContents() {
    const float value = _float_to_slide->Value();
    _value_text->SetText(_display_as_percent ? Format("{0:N0}%", value * 100) : Format("{0}", value));
    _slider_handle->SetColor(value > 0 ? Color{0, 1, 0} : Color{1, 0, 0});
}

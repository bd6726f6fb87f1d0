// The slider with which the player sets how loud something is. It also follows when the value changes elsewhere.
#pragma once

#include "engine/scene/component.h"
#include "framework/shared_values.h"

class Image;
class Label;
class Slider;
class Sound;

class VolumeSlider : public Component {
public:
    Ref<Image> _slider_handle;  // green as long as there is anything to hear
    Ref<Label> _value_text;
    SharedFloat* _float_to_slide = nullptr;
    Ref<Slider> _slider;
    Sound* _sound_on_change = nullptr;  // may be none
    float _max_value = 10, _min_value = 0;
    float _value_modifier = 10;  // the slider stands at so many times the value
    bool _display_as_percent = true;
    NEEDS(_slider_handle, _value_text, _float_to_slide, _slider);

protected:
    void Started() override;

private:
    void HandleSliderMoved(float value);
    void HandleValueChanged();
    void UpdateContents();
};

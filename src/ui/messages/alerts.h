// Short texts that come up for a moment.
#pragma once

#include <string>
#include <string_view>

#include "engine/canvas/label.h"
#include "engine/canvas/layout.h"
#include "framework/singleton.h"
#include "ui/panels/panels.h"

class TranslationData;

// Pops up, drifts away and fades. The next one takes its place.
class AlertController : public Component {
public:
    Ref<Label> _content;
    Ref<WidthLimit> _layout_element;  // on only for long texts
    Ref<CanvasGroupController> _canvas_group_controller;
    int _character_wrap_limit = 0;
    float _animate_in_starting_scale = 0.8f;
    float _animate_in_max_scale = 1.4f;
    float _animate_y_movement = 150;
    float _scale_in_duration = 0.65f;
    float _scale_bounce_duration = 0.35f;
    float _movement_duration = 3;
    float _wait_after_duration = 0.25f;
    float _movement_start_time = 0.25f;
    Ease _movement_ease = Ease::kOutQuart;
    Ease _scale_in_ease = Ease::kLinear;
    Ease _scale_bounce_ease = Ease::kLinear;
    NEEDS(_content, _layout_element, _canvas_group_controller);

    void SetText(std::string_view text);
    void SetText(const TranslationData& translation_data);
    void SetActive(bool active, bool instant);
    void CheckForOverflowSize();

protected:
    void Created() override { _starting_location = object().local_position(); }

private:
    Tween _animation;
    Vec3 _starting_location{0};
};

//     AlertSystem::Show("Not here");
class AlertSystem : public Singleton<AlertSystem> {
public:
    Ref<AlertController> _alert;

    static void Show(std::string_view text) { ShowAny(text); }
    static void Show(const TranslationData& translation_data) { ShowAny(translation_data); }
    static void Hide();

private:
    template <class Text>
    static void ShowAny(const Text& text);
    static AlertSystem* WithAlert();
};

// Shows what a channel says, for as long as it takes to read.
class AlertPanel : public CanvasGroupController {
public:
    Ref<Label> _text;
    float _delay_before_setting_inactive = 2;  // seconds, for each line of the text
    NEEDS(_text);

    void ShowAlert(const Payload& text);

private:
    Routine HideLater(float delay);

    Routine _hiding;
};

// A calm moment: a ring that grows while the player breathes in, and shrinks while he breathes out.
#pragma once

#include <vector>

#include "flora_screens/showcase.h"

// Times are seconds.
struct MeditationCircleData {
    class Builder;

    float duration = 0;          // until it closes by itself
    float loop_duration = 0;     // of one breath, with both its rests
    float breath_ratio = 0.65f;  // in by out
    float rest_duration = 2;
    float delay = 0;
    bool loops = false;
    bool lock_interaction = false;  // the player can't close it
    bool use_house_camera = false;  // in place of the background
    const Sprite* background = nullptr;
    Callback<> on_complete;
};

class MeditationCircleData::Builder {
public:
    Builder& WithDuration(float seconds) { return Set(_data.duration, seconds); }
    Builder& WithLoop(float seconds) { return Set(_data.loop_duration, seconds).Set(_data.loops, true); }
    Builder& WithBreathRatio(float ratio) { return Set(_data.breath_ratio, ratio); }
    Builder& WithRestDuration(float seconds) { return Set(_data.rest_duration, seconds); }
    Builder& WithDelay(float seconds) { return Set(_data.delay, seconds); }
    Builder& LockInteraction() { return Set(_data.lock_interaction, true); }
    Builder& UseHouseCamera(bool active) { return Set(_data.use_house_camera, active); }
    Builder& WithBackground(const Sprite* sprite) { return Set(_data.background, sprite); }
    Builder& WithOnComplete(const Callback<>& action) { return Set(_data.on_complete, action); }
    MeditationCircleData Build() const { return _data; }

private:
    template <class T>
    Builder& Set(T& field, const T& value) {
        field = value;
        return *this;
    }

    MeditationCircleData _data;
};

class MeditationCirclePanel : public Component {
public:
    Action<> on_close_tapped;
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Button> _close_button;
    Ref<Image> _background_image;
    Ref<SceneObject> _overall_circle;
    // These are turned about the middle of the ring.
    Ref<SceneObject> _active_point;
    std::vector<Ref<SceneObject>> _resting_points;  // where breathing in begins, and where it ends
    Ref<Label> _text;
    TranslationData* _breath_in_td = nullptr;
    TranslationData* _breathe_out_td = nullptr;
    TranslationData* _rest_td = nullptr;
    NEEDS(_canvas_group_controller, _close_button, _background_image, _overall_circle, _active_point, _resting_points,
          _text, _breath_in_td, _breathe_out_td, _rest_td);

    void Setup(const MeditationCircleData& data);
    void SetActive(bool active);
    void ResetDefaults();
    void SetBackground(const Sprite* background, bool disable_background);
    void SetupRestingPoint(float breath_ratio);
    void StartAnimation(const MeditationCircleData& data);
    void HandleCloseButton();

protected:
    void Started() override;

private:
    Sequence Words(double in, double out, double rest);

    Tween _animation;
    bool _is_locked = false;
};

class MeditationCircleController : public ViewInPlaceOfGarden {
public:
    Ref<MeditationCirclePanel> _panel;
    GameEvent* _set_house_camera_active = nullptr;
    NEEDS(_panel, _set_house_camera_active);

    // What is no MeditationCircleData is ignored.
    void Show(const Payload& data_object);
    void SetActive(bool active);

    // For developers.
    void ShowExample();

protected:
    void Started() override;
    void Close() override { SetActive(false); }
};

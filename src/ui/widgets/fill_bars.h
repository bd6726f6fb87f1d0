// Bars and pictures that fill up.
#pragma once

#include "engine/canvas/image.h"
#include "engine/core/action.h"
#include "engine/core/curves.h"
#include "engine/scene/tween.h"

class Label;

// Fills smoothly, takes the colour of its fill, and beats once when it is full.
//
//     _progress->SetFill(quest.done, quest.goal, true);
//     _progress->DoAfterAnimationIsDone(Callback<>(this, &QuestCard::ShowReward));
class FillBar : public Component {
public:
    Ref<Image> _fill_image;
    float _animation_duration = 0.25f;  // seconds
    Ease _ease = Ease::kInOutCirc;
    Color _default_color, _filled_color;
    bool _use_gradient_for_colors = false;
    Gradient _color_gradient;  // in place of the two colours
    NEEDS(_fill_image);

    float fill_amount() const { return _fill_image->fill(); }
    void SetFill(double current_value, double max_value, bool animate);
    void SetColor(const Color& default_color, const Color& filled_color);
    bool IsAnimating() const { return _animation.IsPlaying(); }

    // At once when nothing moves, else when the bar has filled up: perhaps not this time. It waits for one action only.
    void DoAfterAnimationIsDone(const Callback<>& action);
    void ClearOnComplete() { _on_complete = {}; }
    void CheckForFinishAnimation(bool animate);

private:
    void ShowColor(double seconds);
    void HandleFilled();
    void RunOnComplete();

    Tween _animation, _color_fade;
    Callback<> _on_complete;
};

// One picture over another, such as a full star over an empty one.
// In no scene.
class FilledUnfilledImage : public Component {
public:
    Ref<Image> _filled_image, _unfilled_image;
    const Sprite* _filled_default_sprite = nullptr;
    const Sprite* _unfilled_default_sprite = nullptr;
    float _animation_duration = 0.2f;  // seconds
    NEEDS(_filled_image, _unfilled_image);

    void SetFilled(bool filled, bool skip_animation);

protected:
    void Started() override;

private:
    Tween _filled_image_animation;
};

// A small gauge, as seeds and places to rest have it.
// In no scene: the game uses SlicedFillImageUI.
class FillImageUI : public Component {
public:
    Ref<Image> _fill_image;
    Ref<Image> _background_image;  // shows only when there is something
    NEEDS(_fill_image, _background_image);

    void Setup(float current, float maximum);

private:
    Tween fill_routine;
};

// A bar with its numbers: "1.50k / 2k".
class SlicedFillImageUI : public Component {
public:
    Ref<Image> _fill_image;
    Ref<Label> _text;
    NEEDS(_fill_image, _text);

    // Numbers below the threshold keep their decimals.
    void Setup(double current, double maximum, float threshold);
    void UpdateColor(const Color& color) { _fill_image->SetColor(color); }
};

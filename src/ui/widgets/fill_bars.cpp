/*
 * Fills images to a share of a maximum, at once or by tweens. In FillBar an animated SetFill ends
 * in HandleFilled, which fades the colour and, if the bar is full, starts the beat; the end of the
 * beat runs the stored action. Fill and beat share `_animation`, so IsAnimating covers both and a
 * new SetFill stops either.
 */
#include "ui/widgets/fill_bars.h"

#include <cmath>

#include "engine/canvas/canvas_tweens.h"
#include "framework/number_display.h"

void FillBar::SetFill(double current_value, double max_value, bool animate) {
    if (IsAnimating()) {
        _animation.Kill();
        // A beat stopped halfway would leave the image enlarged.
        _fill_image->object().SetLocalScale(1);
    }
    ShowColor(0);
    // A maximum of 0 counts as empty instead of dividing by it; 3 of 4 gives 0.75.
    float target = max_value == 0 ? 0 : float(current_value / max_value);
    // Already there: no tween starts, so neither a beat nor a waiting action follows from this
    // call.
    if (std::abs(fill_amount() - target) < 0.0001f)
        return;
    if (animate) {
        _animation = Tweens::Fill(*_fill_image, target, double(_animation_duration))
                         .Eased(_ease)
                         .OnComplete(this, &FillBar::HandleFilled);
    } else {
        _fill_image->SetFill(target);
        ShowColor(0);
    }
}

void FillBar::SetColor(const Color& default_color, const Color& filled_color) {
    _default_color = default_color;
    _filled_color = filled_color;
    ShowColor(double(_animation_duration));
}

// An older fade would go on and end in the colour of an older fill.
void FillBar::ShowColor(double seconds) {
    // Judged by the fill shown now, not the one aimed for, so the filled colour appears only once
    // the bar is full.
    float fill = fill_amount();
    Color color = _use_gradient_for_colors ? _color_gradient.At(fill) : fill >= 1 ? _filled_color : _default_color;
    _color_fade.Kill();
    if (seconds > 0)
        _color_fade = Tweens::Tint(*_fill_image, color, seconds);
    else
        _fill_image->SetColor(color);
}

void FillBar::HandleFilled() {
    ShowColor(double(_animation_duration));
    CheckForFinishAnimation(true);
}

void FillBar::CheckForFinishAnimation(bool animate) {
    // With animation, a bar that is not full does nothing here, and the action waits for a later
    // fill.
    if (!animate)
        RunOnComplete();
    else if (fill_amount() >= 1)
        _animation =
            Tweens::PunchScale(_fill_image->object(), Vec3(0.1f), 0.4, 0, 0).OnComplete(this, &FillBar::RunOnComplete);
}

void FillBar::DoAfterAnimationIsDone(const Callback<>& action) {
    if (IsAnimating())
        _on_complete = action;
    else
        action();
}

void FillBar::RunOnComplete() {
    // Emptied before the call, so the action runs once and may itself leave a new one.
    std::exchange(_on_complete, {})();
}

void FilledUnfilledImage::Started() {
    _filled_image->SetSprite(_filled_default_sprite);
    _unfilled_image->SetSprite(_unfilled_default_sprite);
}

void FilledUnfilledImage::SetFilled(bool filled, bool skip_animation) {
    _filled_image_animation.Kill();
    // The flag serves as the alpha to reach: 1 when filled, 0 when not.
    _filled_image_animation = Tweens::Alpha(*_filled_image, filled, skip_animation ? 0 : double(_animation_duration));
}

void FillImageUI::Setup(float current, float maximum) {
    // Either the whole background or none of it, not a share.
    _background_image->SetFill(current != 0);
    fill_routine.Kill();
    fill_routine = Tweens::Fill(*_fill_image, current / maximum, 0.25);
}

void SlicedFillImageUI::Setup(double current, double maximum, float threshold) {
    using DisplayNumberConverter::ConvertNumber;
    _text->SetText(ConvertNumber(current, threshold) + " / " + ConvertNumber(maximum, threshold));
    _fill_image->SetFill(float(current / maximum));
}

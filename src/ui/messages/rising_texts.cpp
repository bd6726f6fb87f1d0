/*
 * Lets amounts and icons pop up, rise and fade, using one pool for texts and one for images.
 * Showing one takes an element from its pool, switches the canvas on and starts a tween whose
 * callback brings the element back and checks the canvas again. The width of the latest text is
 * remembered, so that an image can be placed beside it.
 */
#include "ui/messages/rising_texts.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/canvas_tweens.h"
#include "engine/core/format.h"
#include "engine/core/random.h"
#include "framework/object_pools.h"
#include "framework/routines.h"

namespace {

// It grows for the first part of the time and fades in the second half. What it shows is awake from here on.
Tween Rise(Rectangle& rectangle, Graphic& shown, Vec2 by, double seconds, double part_to_grow,
           const Callback<>& on_complete) {
    constexpr double kPause = 0.05;
    SceneObject& object = rectangle.object();
    // A rise that was stopped early may have left the element larger.
    object.SetLocalScale(1);
    const double grown = part_to_grow * seconds;
    Sequence rise;
    // Starts from where the rectangle is now, so callers place it first. With 1 second and 0.1 to
    // grow, it grows until 0.1, holds until 0.15, shrinks back until 1 and fades from 0.5. The
    // time must be long enough to leave something after growth and pause.
    rise.Insert(0,
                Tweens::AnchoredPosition(rectangle, rectangle.anchored_position() + by, seconds).Eased(Ease::kLinear));
    rise.Insert(0, Tweens::Scale(object, 1.25f, grown).Eased(Ease::kLinear));
    rise.Insert(grown + kPause, Tweens::Scale(object, 1, seconds - grown - kPause).Eased(Ease::kLinear));
    rise.Insert(seconds / 2, Tweens::Alpha(shown, 0, seconds / 2).Eased(Ease::kLinear));
    rise.Eased(Ease::kOutSine).OnComplete(on_complete);
    object.SetActive(true);
    return rise;
}

}  // namespace

void RisingText::SetupAndAnimate(const std::string& value, const Color& color, const Callback<>& on_complete, bool bold,
                                 bool random_position) {
    _text->SetText(bold ? "<b>" + value + "</b>" : value);
    // Setting the colour anew also undoes the fade of the last use.
    _text->SetColor(color);
    // Kept because the element moves on from here, while ShowValueAndImage still needs the
    // starting point for its icon.
    _start_position = random_position ? Vec2(Random::Range(-_random_range.x, _random_range.x),
                                             Random::Range(-_random_range.y, _random_range.y))
                                      : Vec2(0);
    rectangle().SetAnchoredPosition(_start_position);
    _rise = Rise(rectangle(), *_text, _end_position_offset, _duration, 0.1, on_complete);
}

void RisingImage::SetupAndAnimate(const Sprite* image, const Color& color, const Callback<>& on_complete, Vec2 start) {
    _image->SetSprite(image);
    _image->SetColor(color);
    // Moves the middle half a width to the right of the start: an image 40 wide with start 100 is
    // placed at 120.
    rectangle().SetAnchoredPosition(start + Vec2(rectangle().width() / 2, 0));
    _rise = Rise(rectangle(), *_image, _end_position_offset, _duration, 0.25, on_complete);
}

void RisingTextDisplay::Created() {
    _text_pooler = object().Add<ObjectPoolerUI>();
    _text_pooler->Setup(_text_template, _rect_transform);
    _image_pooler = object().Add<ObjectPoolerUI>();
    _image_pooler->Setup(_image_template, _rect_transform);
    UpdateCanvas();
}

void RisingTextDisplay::UpdateCanvas() {
    // Counts both pools, so it has to run after an element is taken or returned.
    if (_own_canvas)
        _own_canvas->SetEnabled(_text_pooler->GetCountActive() + _image_pooler->GetCountActive() > 0);
}

RisingText& RisingTextDisplay::ShowText(const std::string& value, const Color& color, bool bold, bool random_position) {
    auto& text = *_text_pooler->Get<RisingText>();
    UpdateCanvas();
    text.SetupAndAnimate(value, color, {this, &RisingTextDisplay::ReturnText, &text.object()}, bold, random_position);
    _most_recent_text_width = text.text_width();
    return text;
}

void RisingTextDisplay::ShowImageAt(const Sprite* image, Vec2 start) {
    auto& icon = *_image_pooler->Get<RisingImage>();
    UpdateCanvas();
    icon.SetupAndAnimate(image, {}, {this, &RisingTextDisplay::ReturnImage, &icon.object()}, start);
}

void RisingTextDisplay::ShowValue(const std::string& value, double pct_of_normal, bool bold, bool random_position) {
    // 0.8 counts as low, 1 as normal, and 1.19 already as high.
    ShowText(value, pct_of_normal < 0.81 ? _low : pct_of_normal >= 1.19 ? _high : _normal, bold, random_position);
}

void RisingTextDisplay::ShowValue(const std::string& value, bool is_negative, bool is_bonus, bool random_position) {
    ShowText(value, is_negative ? _low : is_bonus ? _high : _normal, false, random_position);
}

void RisingTextDisplay::ShowImage(const Sprite* image, bool show_adjacent_to_last_text) {
    ShowImageAt(image, {show_adjacent_to_last_text ? _most_recent_text_width : 0, 0});
}

void RisingTextDisplay::ShowValueAndImage(const std::string& value, bool is_negative, const Sprite* image,
                                          bool is_bonus) {
    // The text goes first, because ShowImage reads the width that it leaves behind.
    ShowValue(value, is_negative, is_bonus);
    ShowImage(image, true);
}

void RisingTextDisplay::ShowValueAndImage(int value, const Sprite* image, bool random_position) {
    // Zero gets no plus sign, and a negative number brings its own minus.
    const RisingText& text = ShowText(Format(value > 0 ? "<b>+</b>{0:N0}" : "{0:N0}", value),
                                      value < 0 ? _low : _normal, false, random_position);
    // A text 80 wide that starts at 0 puts the left edge of the icon at 40 + 10 = 50. A random
    // start moves both alike.
    ShowImageAt(image, text.start_position() + Vec2(text.text_width() / 2 + 10, 0));
}

Routine RisingTextDisplay::ShowValueAndImageAfterDelay(std::string value, bool is_negative, const Sprite* image,
                                                       float delay, bool is_bonus) {
    // The text is moved into the lambda because it runs after this call has returned. The sprite
    // is held by pointer and must outlive the delay.
    return RoutineHelpers::DoAfterDelay(
        this, delay, [=, this, value = std::move(value)] { ShowValueAndImage(value, is_negative, image, is_bonus); });
}

// What is returned early would go on rising in its next use.
void RisingTextDisplay::ReturnText(SceneObject* text) {
    // Also runs when a rise ends by itself.
    text->Get<RisingText>()->Stop();
    _text_pooler->Return(text);
    UpdateCanvas();
}

void RisingTextDisplay::ReturnImage(SceneObject* image) {
    image->Get<RisingImage>()->Stop();
    _image_pooler->Return(image);
    UpdateCanvas();
}

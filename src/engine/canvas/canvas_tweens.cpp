#include "engine/canvas/canvas_tweens.h"

NewTween Tweens::Alpha(CanvasGroup& group, float end, double seconds) {
    return Value(group, &CanvasGroup::alpha, &CanvasGroup::SetAlpha, end, seconds);
}

NewTween Tweens::Alpha(Graphic& graphic, float end, double seconds) {
    return Value(graphic, &Graphic::alpha, &Graphic::SetAlpha, end, seconds);
}

NewTween Tweens::Tint(Graphic& graphic, const Color& end, double seconds) {
    return Value(graphic, &Graphic::color, &Graphic::SetColor, end, seconds);
}

NewTween Tweens::AnchoredPosition(Rectangle& rectangle, Vec2 end, Pace pace) {
    return Value(rectangle, &Rectangle::anchored_position, &Rectangle::SetAnchoredPosition, end, pace);
}

NewTween Tweens::Size(Rectangle& rectangle, Vec2 end, double seconds) {
    return Value(rectangle, &Rectangle::size, &Rectangle::SetSize, end, seconds);
}

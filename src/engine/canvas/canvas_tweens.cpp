/*
 * Builds tweens for what canvases show. Most hand a getter and a setter to Value(), which moves
 * the property from where it is to the end. Typing needs a motion of its own, since it must
 * compare the old text with the new one; counting and punching give a fixed start instead of
 * reading one.
 */
#include "engine/canvas/canvas_tweens.h"

#include <algorithm>
#include <cmath>

#include "engine/core/format.h"

namespace {

class TypeMotion final : public Motion {
public:
    TypeMotion(Label& label, std::string text) : label_(label), text_(std::move(text)) {}

    void Begin(bool) override {
        // Compared when the tween begins, not when it is made, as the label may get another text
        // in between.
        const std::string& old = label_.text();
        const size_t same =
            size_t(std::mismatch(old.begin(), old.end(), text_.begin(), text_.end()).second - text_.begin());
        // From "Help" to "Helmet" three characters are the same and "met" is left, so of six
        // letters typing starts after three. At half time 3 + int(0.5 * 3) = 4 are shown.
        const int left = RichText(std::string_view(text_).substr(same)).CountVisible();
        label_.SetText(text_);
        count_ = label_.CountVisible();
        // Never below zero, should the rest, read on its own, count more letters than the whole
        // has.
        start_ = std::max(count_ - left, 0);
    }
    void Show(double progress) override {
        if (label_.text() == text_)  // else it got another one meanwhile
            label_.SetShown(progress < 1 ? start_ + int(progress * (count_ - start_)) : INT_MAX);
    }

private:
    Label& label_;
    std::string text_;
    int start_ = 0, count_ = 0;
};

}  // namespace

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

NewTween Tweens::Fill(Image& image, float end, Pace pace) {
    return Value(image, &Image::fill, &Image::SetFill, end, pace);
}

NewTween Tweens::Type(Label& label, std::string text, double seconds) {
    return NewTween(label, std::make_unique<TypeMotion>(label, std::move(text)), seconds);
}

NewTween Tweens::Count(Label& label, double from, double to, double seconds) {
    // Starts at the given number, whatever the label says. The setter rounds, so 1199.6 already
    // reads as 1,200.
    return Value(
        label, [from](Label&) { return from; },
        [](Label& label, double number) { label.SetText(Format("{0:N0}", std::round(number))); }, to, seconds);
}

NewTween Tweens::PunchLetters(Label& label, int letters, float amount, double seconds, int vibrations,
                              float elasticity) {
    // The tweened value is the time itself, from 0 to 1, and Punched() makes the swing of it. With
    // an amount of 0.5, a swing of 1 scales a letter to 1.5. Everything is captured by value,
    // because the tween runs on after this call.
    auto show = [=](Label& label, double time) {
        for (int i = 0; i < letters; ++i)
            label.SetLetterScale(i, 1 + amount * float(Punched(time, vibrations, elasticity)));
    };
    return Value(
        label, [](Label&) { return 0.0; }, show, 1, seconds);
}

/*
 * Adds small labels to buttons and other places. IconButton and Under lay out their label once,
 * while Over attaches a component that checks in each frame whether the button's text needs a
 * caption and makes room for it.
 */
#include "scenes/kit/captions.h"

namespace {

constexpr float kLetters = 28, kHeight = 36;

// A label tells nobody of a new text, so this looks in each frame.
class ButtonCaption : public Component {
public:
    // Over sets these and the test below in the same call that adds the component, as LateUpdate
    // uses them from its first run.
    Ref<Label> _caption, _text;
    std::function<bool()> _is_bare;

private:
    void LateUpdate() override {
        // The caption's own active state is the memory of the last answer, so the layout is
        // touched only on a change. While the caption shows, the text starts 36 + 4 = 40 lower.
        if (const bool is_bare = _is_bare(); is_bare != _caption->object().active()) {
            _caption->object().SetActive(is_bare);
            _text->rectangle().Fill({20, is_bare ? kHeight + 4 : 0, 20, 0});
        }
        // Copied in each frame, because the button may recolour its text while the caption stays
        // as it is.
        _caption->SetColor(_text->color());
    }
};

}  // namespace

Button& Captions::IconButton(Rectangle& place, const Look::Words& name, std::string_view icon) {
    Button& button = Look::Button(place, name, Look::kSecond);
    Label& label = Look::LabelOf(button);
    label.SetFontSize(kLetters);
    Rectangle& face = *label.rectangle().AlongBottom(kHeight, {10, 0, 10, 6}).parent();
    Image& picture = Look::Icon(face.New("Picture").At(Spot::kTop, {62, 62}, {0, 10}), icon);
    // The captured references lead to the button and the image themselves, not to locals of this
    // function, so they hold after it returns.
    button.on_look_change.Wire(&button, [&] { picture.SetAlpha(button.interactable() ? 1 : 0.5f); });
    return button;
}

Label& Captions::Under(Rectangle& place, const Look::Words& text, Vec2 align) {
    Label& label = Look::DimText(place.New("Caption").AlongBottom(kHeight), text, kLetters, align);
    label.SetOneLine(true);
    return label;
}

void Captions::Over(Button& button, const Look::Words& text, std::function<bool()> is_bare) {
    auto& over = button.object().Add<ButtonCaption>();
    over._text = Look::LabelOf(button);
    over._is_bare = std::move(is_bare);
    Rectangle& face = *over._text->rectangle().parent();
    // The height is read once, so the button needs its final size before this call. At 104 the
    // caption starts 52 - 42 = 10 from the top, at 120 it starts at 18.
    Rectangle& place = face.New("Caption").AlongTop(kHeight, {12, button.rectangle().height() / 2 - 42, 12, 0});
    over._caption = Look::Text(place, text, kLetters, Spot::kCenter);
    over._caption->SetOneLine(true);
    place.object().SetActive(false);
}

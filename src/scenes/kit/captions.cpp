#include "scenes/kit/captions.h"

namespace {

constexpr float kLetters = 28, kHeight = 36;

}  // namespace

Button& Captions::IconButton(Rectangle& place, const Look::Words& name, std::string_view icon) {
    Button& button = Look::Button(place, name, Look::kSecond);
    Label& label = Look::LabelOf(button);
    label.SetFontSize(kLetters);
    Rectangle& face = *label.rectangle().AlongBottom(kHeight, {10, 0, 10, 6}).parent();
    Image& picture = Look::Icon(face.New("Picture").At(Spot::kTop, {62, 62}, {0, 10}), icon);
    button.on_look_change.Wire(&button, [&] { picture.SetAlpha(button.interactable() ? 1 : 0.5f); });
    return button;
}

Label& Captions::Under(Rectangle& place, const Look::Words& text, Vec2 align) {
    Label& label = Look::DimText(place.New("Caption").AlongBottom(kHeight), text, kLetters, align);
    label.SetOneLine(true);
    return label;
}

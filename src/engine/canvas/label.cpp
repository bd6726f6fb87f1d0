/*
 * Keeps a text with its style and draws it into its rectangle. The setters of size, font and
 * direction change a copy of the style and end in Set, which does nothing when text and style are
 * the same. What alters the room it needs is reported as changed content, the rest only as a
 * changed look.
 */
#include "engine/canvas/label.h"

#include <algorithm>

#include <glm/gtc/matrix_transform.hpp>

#include "engine/canvas/canvas.h"
#include "engine/render/flat_batch.h"

void Label::Set(std::string_view text, const TextStyle& style) {
    if (text == text_.text() && style == text_.style())
        return;
    text_.Set(text, style);
    rectangle().ContentChanged();
    rectangle().Changed();
}

void Label::SetText(std::string_view text) {
    SetText(text, right_to_left());
}

void Label::SetText(std::string_view text, bool right_to_left) {
    // Comes before Set, which returns early for an equal text, though all of it has to show again
    // then too.
    SetShown(INT_MAX);
    letter_scales_.clear();
    TextStyle style = text_.style();
    style.right_to_left = right_to_left;
    Set(text, style);
}

void Label::SetRightToLeft(bool right_to_left) {
    TextStyle style = text_.style();
    style.right_to_left = right_to_left;
    SetStyle(style);
}

void Label::SetFontSize(float size) {
    TextStyle style = text_.style();
    style.size = size;
    SetStyle(style);
}

void Label::SetFont(const Font* font) {
    TextStyle style = text_.style();
    style.font = font;
    SetStyle(style);
}

void Label::SetAlign(Vec2 spot) {
    align_ = spot;
    rectangle().Changed();
}

void Label::SetEdge(std::optional<Color> edge) {
    edge_ = edge;
    rectangle().Changed();
}

void Label::SetOneLine(bool one_line) {
    one_line_ = one_line;
    rectangle().ContentChanged();
    rectangle().Changed();
}

void Label::SetShown(int letters) {
    if (letters == shown_)
        return;
    shown_ = letters;
    rectangle().Changed();
}

void Label::SetLetterScale(int letter, float scale) {
    // Letters that are skipped get 1, their normal size.
    if (letter >= int(letter_scales_.size()))
        letter_scales_.resize(size_t(letter) + 1, 1);
    letter_scales_[size_t(letter)] = scale;
    rectangle().Changed();
}

void Label::Draw(FlatBatch& batch) const {
    const TextLook look{color(), align_, edge_, shown_, letter_scales_};
    const Rect room = rectangle().rect();
    // Broken texts want 0 here, so they are never made smaller.
    const float width = room.Size().x, wanted = one_line_ ? text_.Size().x : 0;
    if (wanted <= width) {
        text_.Draw(batch, room, look);
        return;
    }
    // With 150 of room for a text of 200 this is 0.75. The room is divided by it below, so it is
    // 200 wide inside the scaled space and 150 again on the canvas.
    const float scale = width / wanted;
    if (scale <= 0)
        return;
    const Mat4 place = batch.place;
    batch.place = glm::scale(place, Vec3(scale));
    text_.Draw(batch, {room.min / scale, room.max / scale}, look);
    // The batch is shared, so its place is put back for whoever draws next.
    batch.place = place;
}

Vec2 Label::ContentSize(float room) const {
    return one_line_ ? glm::min(text_.Size(), Vec2(room, RichText::kAnyWidth)) : text_.Size(room);
}

WorldLabel::WorldLabel() {
    object().GetOrAdd<Canvas>();
    rectangle().Fit();
    SetFontSize(kFontSize);
    SetAlign(Spot::kCenter);
}

void WorldLabel::SetOrder(int order) {
    object().Get<Canvas>()->order = order;
}

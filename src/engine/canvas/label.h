// Texts on a canvas, and in the world. rich_text.h tells which tags they may have.
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/canvas/graphic.h"
#include "engine/canvas/rich_text.h"

class Label : public Graphic {
public:
    Label() { takes_pointer = false; }

    // All of it shows at once, whatever was shown of the text before.
    const std::string& text() const { return text_.text(); }
    void SetText(std::string_view text);
    void SetText(std::string_view text, bool right_to_left);
    bool right_to_left() const { return text_.style().right_to_left; }
    void SetRightToLeft(bool right_to_left);

    float font_size() const { return text_.style().size; }
    void SetFontSize(float size);
    const Font* font() const { return text_.style().font; }
    void SetFont(const Font* font);  // none: the game's own

    // Where it stands in its rectangle. A text that runs from right to left is mirrored.
    Vec2 align() const { return align_; }
    void SetAlign(Vec2 spot);
    // A darker copy below it, so that it can be read over the garden.
    void SetEdge(std::optional<Color> edge);
    // Stays on one line and gets smaller where it doesn't fit. Others are broken into lines.
    void SetOneLine(bool one_line);

    // --- Letter by letter. Blanks do not count, and a picture is one letter.

    int CountVisible() const { return text_.CountVisible(); }
    // Only the first ones. Nothing moves when the others come.
    void SetShown(int letters);
    // About its own middle, until there is another text.
    void SetLetterScale(int letter, float scale);

    void Draw(FlatBatch& batch) const override;
    Vec2 ContentSize(float room) const override;

private:
    void SetStyle(const TextStyle& style) { Set(text_.text(), style); }
    void Set(std::string_view text, const TextStyle& style);

    RichText text_;
    Vec2 align_{0, 0.5f};
    std::optional<Color> edge_;
    bool one_line_ = false;
    int shown_ = INT_MAX;
    std::vector<float> letter_scales_;
};

// One that stands in the world by itself, as large as its text: flat on the ground, or towards a camera, as its object
// is turned. Its size counts in world units.
//
//     auto& gain = SceneObject::New("Gain", &plot).Add<WorldLabel>();
//     gain.SetText("+24 <sprite name=\"icon_lumen\">");
class WorldLabel : public Label {
public:
    static constexpr float kFontSize = 0.7f;
    WorldLabel();

    // Those with a higher order lie over the others.
    void SetOrder(int order);
};

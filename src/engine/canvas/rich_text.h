// Texts with tags, broken into lines and ready to be drawn.
//
//     <b>bold</b>   <color=#D85F4B>red</color>   <size=54>large</size>   <sprite name="icon_lumen">
//
// Tags nest; an unknown one is printed as it stands.
#pragma once

#include <climits>
#include <limits>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

#include "engine/core/vectors.h"

class FlatBatch;
class Font;

struct TextStyle {
    float size = 40;
    const Font* font = nullptr;  // none: the game's own
    bool right_to_left = false;
    bool operator==(const TextStyle&) const = default;
};

struct TextLook {
    Color color;
    // Where it stands in its room: {0, 1} is the top left. A text that runs from right to left is mirrored.
    Vec2 align{0, 1};
    std::optional<Color> edge;      // a darker copy peeps out below, to be read over the garden
    int shown = INT_MAX;            // only so many visible letters
    std::span<const float> scales;  // of the first visible letters, each about its own middle
};

// Whether the first letter of a text is of a script that runs from right to left. Tags don't count.
bool RunsRightToLeft(std::string_view text);

class RichText {
public:
    static constexpr float kAnyWidth = std::numeric_limits<float>::infinity();

    explicit RichText(std::string_view text = {}, const TextStyle& style = {});
    RichText(RichText&&) noexcept;
    RichText& operator=(RichText&&) noexcept;
    ~RichText();

    // Costs nothing when both are as before. The work is done when somebody asks for the size or draws.
    void Set(std::string_view text, const TextStyle& style);
    const std::string& text() const { return text_; }
    const TextStyle& style() const { return style_; }

    // The room it takes when no line may be wider than this. Given just that room, it breaks into the same lines.
    Vec2 Size(float widest = kAnyWidth) const;
    // Letters and pictures; blanks do not count.
    int CountVisible() const;
    // Lines are broken to fit the room's width.
    void Draw(FlatBatch& batch, const Rect& room, const TextLook& look) const;

private:
    struct Shaped;
    Shaped& Shape() const;
    const Shaped& BreakLines(float widest) const;

    std::string text_;
    TextStyle style_;
    mutable std::unique_ptr<Shaped> shaped_;
};

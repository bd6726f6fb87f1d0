// Texts with tags, broken into lines and ready to be drawn.
//
//     <b>bold</b>   <color=#D85F4B>red</color>   <size=54>large</size>   <sprite name="icon_lumen">
//
// Tags nest; an unknown one is printed as it stands.
#pragma once

#include <limits>
#include <memory>
#include <string>
#include <string_view>

#include "engine/core/vectors.h"

class Font;

struct TextStyle {
    float size = 40;
    const Font* font = nullptr;  // none: the game's own
    bool right_to_left = false;
    bool operator==(const TextStyle&) const = default;
};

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

private:
    struct Shaped;
    const Shaped& ShapeFor(float widest) const;

    std::string text_;
    TextStyle style_;
    mutable std::unique_ptr<Shaped> shaped_;
    mutable bool is_shaped_ = false;
};

// A line of text that the player types.
#pragma once

#include <string>
#include <string_view>

#include "engine/canvas/widget.h"
#include "engine/scene/routine.h"

class Label;
struct Stroke;

// What can be typed. Code can set any text.
enum class ContentType { kAny, kInteger, kDecimal, kAlphanumeric, kName, kEmail };

// The first tap selects all, so that typing replaces it; the next one puts the caret where it lands.
class TextInput : public Widget, public ClickHandler {
public:
    TextInput();

    const std::string& text() const { return text_; }
    void SetText(std::string_view text);
    ContentType content_type = ContentType::kAny;

    // At each change, whoever has made it.
    Event<const std::string&> on_change;
    // The player has typed and is done: with Enter, or by touching something else.
    Event<const std::string&> on_submit;

    void Focus();
    bool has_focus() const { return has_focus_; }

    // Their font, colour and place.
    Label& label() const { return *label_; }
    Label& hint() const { return *hint_; }  // shows while there is no text
    // The room for the text within the field.
    Rectangle& room() const { return *room_; }
    void SetCaretColor(const Color& color);

    bool TakesClicks() const override { return interactable(); }
    void OnClick(const PointerEvent& event) override;

private:
    void Enabled() override { Show(); }
    void Disabled() override;

    Routine Listen();
    Routine Blink();
    void Leave();
    void Submit();
    void Handle(const Stroke& stroke);
    void Type(std::string_view typed);
    bool Accepts(char32_t character, std::string_view before) const;
    void MoveCaret(size_t to) { caret_ = selected_from_ = to; }
    void ReplaceSelection(std::string_view by);

    void Show();
    float WidthTo(size_t place) const;  // from the start of the text

    std::string text_;
    size_t caret_ = 0, selected_from_ = 0;  // bytes; what lies between them is selected
    bool has_focus_ = false;
    bool has_typed_ = false;
    Routine listening_, blinking_;

    Ref<Rectangle> room_, line_;
    Ref<Label> label_, hint_;
    Ref<Image> selection_, caret_image_;
};

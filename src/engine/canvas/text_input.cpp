/*
 * Edits one line of UTF-8 text. Focus() shows the keyboard and starts Listen(), which each frame
 * hands the strokes to Handle(); typed text passes through Type() and Accepts() into
 * ReplaceSelection(), which changes text_ and reports it. caret_ and selected_from_ are byte
 * offsets into text_ that belong on character boundaries; when they are equal, nothing is
 * selected. Show() lays out text, caret and selection anew from these fields. Submit() gives up
 * the focus and may report the text, while Disabled() gives it up without on_submit.
 */
#include "engine/canvas/text_input.h"

#include <algorithm>
#include <cmath>

#include <hb.h>

#include "engine/canvas/canvas.h"
#include "engine/canvas/label.h"
#include "engine/core/text.h"
#include "engine/device/input.h"
#include "engine/device/window.h"

namespace {

constexpr float kCaretWidth = 5;
constexpr double kBlink = 0.5;  // seconds

// Marks count too, since an accent can be a character of its own: e followed by U+0301 makes é.
bool IsLetter(char32_t character) {
    switch (hb_unicode_general_category(hb_unicode_funcs_get_default(), character)) {
        case HB_UNICODE_GENERAL_CATEGORY_LOWERCASE_LETTER:
        case HB_UNICODE_GENERAL_CATEGORY_UPPERCASE_LETTER:
        case HB_UNICODE_GENERAL_CATEGORY_TITLECASE_LETTER:
        case HB_UNICODE_GENERAL_CATEGORY_MODIFIER_LETTER:
        case HB_UNICODE_GENERAL_CATEGORY_OTHER_LETTER:
        case HB_UNICODE_GENERAL_CATEGORY_NON_SPACING_MARK:
        case HB_UNICODE_GENERAL_CATEGORY_SPACING_MARK: return true;
        default: return false;
    }
}
bool IsOneOf(char32_t character, std::u32string_view characters) {
    return characters.find(character) != characters.npos;
}

// What the player types is no tag.
std::string AsPlainText(std::string_view text) {
    // U+2060 is the word joiner, which has no width: it parts < from what follows without showing.
    // text_ itself never holds these additions, so measuring has to cut text_ first and convert
    // afterwards.
    constexpr std::string_view kNothing = "\u2060";
    std::string plain;
    for (char letter : text) {
        plain += letter;
        if (letter == '<')
            plain += kNothing;
    }
    return plain;
}

// Bytes of the form 10xxxxxx continue a UTF-8 character and are stepped over. In "aé", which has
// three bytes, 3 leads to 1; 0 stays 0.
size_t Before(std::string_view text, size_t place) {
    while (place > 0 && (text[--place] & 0xC0) == 0x80) {
    }
    return place;
}
size_t After(std::string_view text, size_t place) {
    while (place < text.size() && (text[++place] & 0xC0) == 0x80) {
    }
    return place;
}

}  // namespace

TextInput::TextInput() {
    room_ = rectangle().New("Room");
    room_->Add<Mask>();
    line_ = room_->New("Line").AlongLeft(0);
    selection_ = line_->New("Selection").Add<Image>();
    label_ = line_->New("Text").Add<Label>();
    caret_image_ = line_->New("Caret").AlongLeft(kCaretWidth).Add<Image>();
    hint_ = room_->New("Hint").Add<Label>();
    hint_->SetOneLine(true);
    for (Image* image : {selection_.get(), caret_image_.get()}) {
        image->takes_pointer = false;
        image->SetEnabled(false);
    }
    SetCaretColor(Color::Hex(0xE89339));
}

void TextInput::SetCaretColor(const Color& color) {
    caret_image_->SetColor(color);
    selection_->SetColor(color.WithAlpha(0.35f));
}

void TextInput::SetText(std::string_view text) {
    // Setting the same text calls nobody, so an on_change handler may set what it was given
    // without going round in circles.
    if (text == text_)
        return;
    text_ = text;
    MoveCaret(text_.size());
    Show();
    on_change(text_);
}

// --- Who types

void TextInput::Focus() {
    if (!working())
        return;
    selected_from_ = 0;
    caret_ = text_.size();
    // Only a newly gained focus starts Listen(); a second routine would handle each stroke twice.
    // Selecting all happens either way.
    if (!has_focus_) {
        has_focus_ = true;
        has_typed_ = false;
        Window::ShowKeyboard(true);
        listening_ = StartRoutine(Listen());
        SetSelected(true);
    }
    Show();
}

void TextInput::OnClick(const PointerEvent& event) {
    if (!has_focus_) {
        Focus();
        return;
    }
    const float x = line_->FromPointer(event.position).x - line_->rect().min.x;
    // Tries each character boundary and keeps the closest. With boundaries at 0, 10 and 24, an x
    // of 18 picks 24; at 17 the tie stays with 10.
    size_t nearest = 0;
    for (size_t place = 0; place < text_.size();) {
        place = After(text_, place);
        if (std::abs(WidthTo(place) - x) < std::abs(WidthTo(nearest) - x))
            nearest = place;
    }
    MoveCaret(nearest);
    Show();
}

Routine TextInput::Listen() {
    for (;;) {
        co_await Wait::Frame();
        const PlayersDeed answering_him;
        // Asked before each stroke, because Enter gives up the focus and the strokes after it in
        // the same frame must not change the text.
        for (const Stroke& stroke : Input::Strokes())
            if (has_focus_)
                Handle(stroke);
        // An older touch stands for the field itself, so only a touch that has just begun can end
        // the typing, be it on another object or on none.
        auto is_elsewhere = [this](const Touch& touch) {
            const SceneObject* touched = touch.just_begun ? PointerEvents::Topmost(touch.position) : &object();
            return !touched || !touched->IsBelow(object());
        };
        const auto& touches = Input::Touches();
        if (!IsUsable() || std::any_of(touches.begin(), touches.end(), is_elsewhere))
            Submit();
    }
}

Routine TextInput::Blink() {
    for (bool on = true;; on = !on) {
        caret_image_->SetEnabled(on);
        co_await Wait::Seconds(kBlink);
    }
}

void TextInput::Submit() {
    // Read before Leave(), whose change of look calls listeners: a Focus() from there would reset
    // it.
    const bool has_typed = has_typed_;
    Leave();
    Show();
    if (has_typed)
        on_submit(text_);
}

void TextInput::Leave() {
    // Cleared before anything else, so a call that comes while leaving, or without focus, does
    // nothing.
    if (!std::exchange(has_focus_, false))
        return;
    Window::ShowKeyboard(false);
    listening_.Stop();
    MoveCaret(text_.size());
    SetSelected(false);
}

void TextInput::Disabled() {
    Widget::Disabled();
    Leave();
}

// --- What is typed

void TextInput::Handle(const Stroke& stroke) {
    const bool has_selection = caret_ != selected_from_;
    switch (stroke.key) {
        case Key::kText: Type(stroke.text); break;
        case Key::kBackspace:
            // Without a selection, the neighbouring character becomes one and is then removed. At
            // the start of the text it stays empty, and ReplaceSelection() does nothing.
            if (!has_selection)
                selected_from_ = Before(text_, caret_);
            ReplaceSelection("");
            break;
        case Key::kDelete:
            if (!has_selection)
                selected_from_ = After(text_, caret_);
            ReplaceSelection("");
            break;
        // An arrow first drops a selection by going to its edge; only without one does it step
        // over a character.
        case Key::kLeft: MoveCaret(has_selection ? std::min(caret_, selected_from_) : Before(text_, caret_)); break;
        case Key::kRight: MoveCaret(has_selection ? std::max(caret_, selected_from_) : After(text_, caret_)); break;
        case Key::kHome: MoveCaret(0); break;
        case Key::kEnd: MoveCaret(text_.size()); break;
        case Key::kEnter:
            // Enter submits even if nothing was changed, unlike a touch elsewhere.
            has_typed_ = true;
            Submit();
            return;
        case Key::kBack:
        case Key::kSpace: return;  // a blank comes as text, too
    }
    Show();
}

void TextInput::Type(std::string_view typed) {
    std::string accepted;
    // Grows with each accepted character, so that the rules also hold within one stroke. In an
    // empty decimal field "1,5.2" becomes "1.52": the comma turns into a point, and the second
    // point is refused.
    std::string before = text_.substr(0, std::min(caret_, selected_from_));
    while (!typed.empty()) {
        char32_t character = TakeCharacter(typed);
        if (content_type == ContentType::kDecimal && character == ',')
            character = '.';
        if (!Accepts(character, before))
            continue;
        AppendCharacter(before, character);
        AppendCharacter(accepted, character);
    }
    // If everything was refused, the selected text stays instead of being replaced by nothing.
    if (!accepted.empty())
        ReplaceSelection(accepted);
}

bool TextInput::Accepts(char32_t character, std::string_view before) const {
    // The selected text is on neither side, since it is about to go: with all of "1.5" selected, a
    // point is accepted.
    const std::string_view after = std::string_view(text_).substr(std::max(caret_, selected_from_));
    auto is_there = [&](char letter) { return before.find(letter) != before.npos || after.find(letter) != after.npos; };
    switch (content_type) {
        // Keeps out control characters such as tabs and line breaks, which all lie below the
        // blank.
        case ContentType::kAny: return character >= ' ';
        case ContentType::kDecimal:
            if (character == '.')
                return !is_there('.');
            [[fallthrough]];
        case ContentType::kInteger: return IsDigit(character) || (character == '-' && before.empty() && !is_there('-'));
        case ContentType::kAlphanumeric: return IsDigit(character) || IsLetter(character);
        case ContentType::kName:
            if (character == ' ')
                return !before.empty() && !before.ends_with(' ') && !after.starts_with(' ');
            return IsLetter(character) || IsOneOf(character, U"'’-");
        case ContentType::kEmail:
            if (character == '@')
                return !before.empty() && !is_there('@');
            return IsDigit(character) || IsLetter(character) || IsOneOf(character, U".!#$%&'*+-/=?^_`{|}~");
    }
    return true;
}

void TextInput::ReplaceSelection(std::string_view by) {
    // Either offset can be the lower one: Delete puts selected_from_ after the caret, Backspace
    // before it.
    const size_t start = std::min(caret_, selected_from_), end = std::max(caret_, selected_from_);
    if (start == end && by.empty())
        return;
    text_.replace(start, end - start, by);
    MoveCaret(start + by.size());
    has_typed_ = true;
    on_change(text_);
}

// --- What shows

float TextInput::WidthTo(size_t place) const {
    TextStyle style{label_->font_size(), label_->font(), label_->right_to_left()};
    const float width = RichText(AsPlainText(std::string_view(text_).substr(0, place)), style).Size().x;
    // Places count from the left edge, but right-to-left text begins at the right: with 100 in all
    // and 30 up to the place, it is at 70.
    return style.right_to_left ? RichText(AsPlainText(text_), style).Size().x - width : width;
}

void TextInput::Show() {
    auto* canvas = object().GetAbove<ScreenCanvas>();
    room_->object().SetLocalScale(Vec3(canvas && canvas->mirrored() ? -1 : 1, 1, 1));  // it goes by what is written
    label_->SetText(AsPlainText(text_), RunsRightToLeft(text_));
    hint_->SetEnabled(text_.empty());

    const float width = label_->ContentSize(RichText::kAnyWidth).x, caret = WidthTo(caret_);
    float align = label_->align().x, shift = 0;
    // The caret's width is set aside so that it still fits behind the last character.
    if (float room = std::max(room_->width() - kCaretWidth, 0.f); has_focus_ && width > room) {
        align = 0;  // it moves along with the caret
        // Moves the line only as far as the caret needs. With room 200 and width 300, a caret at
        // 300 gives -100; going back to 150 keeps -100, and at 40 it becomes -40. The bounds can't
        // cross, as width exceeds room and the caret lies within the width.
        shift = std::clamp(line_->anchored_position().x, std::max(room - width, -caret), std::min(room - caret, 0.f));
    }
    line_->SetAnchors({align, 0}, {align, 1});
    line_->SetPivot({align, 0.5f});
    line_->SetSizeDelta({width, 0});
    line_->SetAnchoredPosition({shift, 0});

    const float from = WidthTo(selected_from_), height = label_->font_size() * 1.2f;
    selection_->SetEnabled(has_focus_ && from != caret);
    selection_->rectangle().At(Spot::kLeft, {std::abs(caret - from), height}, {std::min(caret, from), 0});
    caret_image_->rectangle().At(Spot::kLeft, {kCaretWidth, height}, {caret, 0});
    // Starting over at each change lets the caret begin its blinking switched on. It shows only
    // while nothing is selected.
    blinking_.Stop();
    caret_image_->SetEnabled(false);
    if (has_focus_ && from == caret)
        blinking_ = StartRoutine(Blink());
}

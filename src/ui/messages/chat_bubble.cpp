/*
 * Fills a bubble with a picture, a text and a click, switches off the parts that were not given,
 * and can hide it after a delay.
 */
#include "ui/messages/chat_bubble.h"

#include "framework/routines.h"
#include "ui/widgets/buttons.h"

void ChatBubble::Show(const Sprite* sprite, std::string_view text, const Callback<>& on_click) {
    _image->SetSprite(sprite);
    _image->object().SetActive(sprite);
    _button->SetEnabled(bool(on_click));
    SetClick(*_button, on_click);
    _text->SetText(text);
    _text->object().SetActive(!text.empty());
    _canvas_group_controller->SetActive(true);
}

void ChatBubble::ShowAndHideAfterDelay(const Sprite* sprite, std::string_view text, float delay) {
    // An older countdown would hide the new text too soon.
    _hide_routine.Stop();
    Show(sprite, text);
    _hide_routine = RoutineHelpers::DoAfterDelay(this, delay, [this] { Hide(); });
}

void ChatBubble::Hide() {
    _canvas_group_controller->SetActive(false);
    _hide_routine.Stop();
}

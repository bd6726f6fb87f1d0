// Copies a text, such as the player's number, so that it can be pasted elsewhere.
#pragma once

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/device/clipboard.h"

class ClipboardButton : public Component {
public:
    Ref<Label> _text_to_copy;
    Ref<Button> _button;

    void CopyTextToClipboard() { Clipboard::Put(_text_to_copy->text()); }

protected:
    void Started() override {
        _button->on_click.RemoveAll();
        _button->on_click.Add(this, &ClipboardButton::CopyTextToClipboard);
    }
};

// Copies a text, such as the player's number, so that it can be pasted elsewhere.
#pragma once

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"

// In no scene.
class ClipboardButton : public Component {
public:
    Ref<Label> _text_to_copy;
    Ref<Button> _button;
    NEEDS(_text_to_copy, _button);

    void CopyTextToClipboard();

protected:
    void Started() override;
};

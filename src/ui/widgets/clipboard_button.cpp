/*
 * Hands the label's text, as it stands at the press, to the clipboard.
 */
#include "ui/widgets/clipboard_button.h"

#include "engine/device/clipboard.h"
#include "ui/widgets/buttons.h"

void ClipboardButton::Started() {
    SetClick(*_button, this, &ClipboardButton::CopyTextToClipboard);
}

void ClipboardButton::CopyTextToClipboard() {
    Clipboard::Put(_text_to_copy->text());
}

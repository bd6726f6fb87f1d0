/*
 * Remembers the last text it was given and, while a window is open, passes it to the desktop;
 * reading returns the remembered text and never asks the desktop.
 */
#include "engine/device/clipboard.h"

#include <SDL.h>

#include "engine/core/log.h"
#include "engine/device/window.h"

namespace {

std::string last;

}  // namespace

void Clipboard::Put(const std::string& text) {
    last = text;
    if (Window::IsOpen() && SDL_SetClipboardText(text.c_str()) != 0)
        Log::Error(std::string("The text was not copied: ") + SDL_GetError());
}

const std::string& Clipboard::Text() {
    return last;
}

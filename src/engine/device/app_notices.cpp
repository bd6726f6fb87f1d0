/*
 * Keeps whether the app is paused, focused or quitting, and runs the listeners when SetPaused,
 * SetFocused or Quit changes that. Flags are set before listeners run, so these already see the
 * new state. After Quit, both setters do nothing until Reset.
 */
#include "engine/device/app_notices.h"

namespace {

bool is_paused = false;
bool is_focused = true;
bool is_quitting = false;

}  // namespace

Action<bool>& AppNotices::Paused() {
    static Action<bool> paused;
    return paused;
}
bool AppNotices::IsPaused() {
    return is_paused;
}
Action<bool>& AppNotices::Focused() {
    static Action<bool> focused;
    return focused;
}
Action<>& AppNotices::Quitting() {
    static Action<> quitting;
    return quitting;
}

void AppNotices::Quit() {
    if (is_quitting)
        return;
    // Set first, so that a listener that calls Quit again returns at once.
    is_quitting = true;
    is_focused = false;
    Focused().Run(false);  // also when it was lost long ago: much may have happened since
    Quitting().Run();
}
bool AppNotices::IsQuitting() {
    return is_quitting;
}

void AppNotices::SetPaused(bool paused) {
    if (is_paused == paused || is_quitting)
        return;
    is_paused = paused;
    Paused().Run(paused);
}

void AppNotices::SetFocused(bool focused) {
    if (is_focused == focused || is_quitting)
        return;
    is_focused = focused;
    Focused().Run(focused);
}

// Sets the flags alone and runs no listener.
void AppNotices::Reset() {
    is_paused = is_quitting = false;
    is_focused = true;
}

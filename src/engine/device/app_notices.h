// What the desktop or the phone tells the app: gone to the background, in use again, about to end.
#pragma once

#include "engine/core/action.h"

namespace AppNotices {

// In the background (true) and back from it (false). No frames run in between.
Action<bool>& Paused();
bool IsPaused();
Action<bool>& Focused();
// Comes once, after the focus was lost: that is when the game saves.
Action<>& Quitting();

// Ends the app after the present frame.
void Quit();
bool IsQuitting();

// --- Told by the window or by a test

void SetPaused(bool paused);
void SetFocused(bool focused);
// As if the app had just been started. Who listens goes on listening.
void Reset();

}  // namespace AppNotices

// The game's window, which everything is drawn into with OpenGL ES 3.0. All but drawing works without one.
#pragma once

#include <stdexcept>
#include <string>

#include "engine/core/vectors.h"

struct Pixels;

// Says what is missing here and what helps.
struct WindowError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

enum class ScreenSleep { kAsTheSystemSays = -2, kNever = -1 };

namespace Window {

// Without a size it is a portrait as high as the desktop allows. Its OpenGL context belongs to the calling thread.
// With SDL_VIDEODRIVER=offscreen in the environment it draws without a display. Throws a WindowError.
void Open(const std::string& title, Int2 size = {0, 0});
void Close();
bool IsOpen();
void SetIcon(const Pixels& icon);
// In a box of its own, which waits for the player. No window has to be open; without a display there is no box.
void ShowFailure(const std::string& title, const std::string& text);

// Passes on to Input and AppNotices what has happened since the last frame. Does not return while it is minimised.
void ReadEvents();
// Shows what has been drawn.
void Show();
// Sleeps until the next frame is due, which is at once while vertical sync sets the pace.
void WaitForNextFrame();

// In pixels. Without a window it is 1080 x 1920, or what SetSize says.
Int2 Size();
void SetSize(Int2 size);
// "1920 x 1080 @ 60Hz"
std::string DisplayMode();

// Vertical sync, frame rate and sleep as at the start.
void ResetSettings();

// The phone's own, which covers a part of the window. Real keys work anyway.
void ShowKeyboard(bool shown);

// Screen refreshes for each frame; 0 is off, as at the start.
int VSyncCount();
void SetVSyncCount(int count);
// Frames a second without vertical sync; 60 at the start.
int TargetFrameRate();
void SetTargetFrameRate(int rate);

// As the system says, until it is set.
ScreenSleep Sleep();
void SetSleep(ScreenSleep sleep);

}  // namespace Window

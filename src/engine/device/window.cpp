/*
 * Owns the one SDL window with its OpenGL context, and turns SDL's events into calls to Input and
 * AppNotices. Open creates both and then applies the settings, which can be made before there is a
 * window and are kept in variables here. In each frame ReadEvents comes first, Show swaps the
 * buffers after drawing, and WaitForNextFrame keeps the pace where vertical sync doesn't.
 */
#include "engine/device/window.h"

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <cstring>
#include <thread>
#include <utility>

#include <SDL.h>

#include "engine/core/log.h"
#include "engine/device/app_notices.h"
#include "engine/device/input.h"
#include "engine/render/pixels.h"

namespace {

using SteadyClock = std::chrono::steady_clock;

SDL_Window* window = nullptr;
SDL_GLContext context = nullptr;
Int2 size{1080, 1920};
int vsync_count = 0;
int target_frame_rate = 60;
// When the frame now being waited for is due; moved on by WaitForNextFrame alone.
SteadyClock::time_point next_frame;
ScreenSleep screen_sleep = ScreenSleep::kAsTheSystemSays;

bool IsOffscreen(const char* driver) {
    return driver && std::strcmp(driver, "offscreen") == 0;
}

// The highest portrait that leaves some of the desktop to be seen.
Int2 FittingSize() {
    SDL_Rect desktop{0, 0, 1080, 1920};
    SDL_GetDisplayUsableBounds(0, &desktop);
    // Nine tenths of the desktop's height, unless a 9:16 portrait of that height would be wider
    // than the desktop. 1920 x 1080 gives min(972, 3413) = 972, and a width of 546.
    int height = std::min(desktop.h * 9 / 10, desktop.w * 16 / 9);
    return {height * 9 / 16, height};
}

// What a finger held is no longer under it.
void SetKnownSize(Int2 known) {
    // The new size is stored before the fingers are lifted, and an unchanged size lifts none.
    if (std::exchange(size, known) != known)
        Input::LiftAll();
}

void ReadSize() {
    Int2 drawable;
    // In pixels, which can be more than the window's own units on a high-density display.
    SDL_GL_GetDrawableSize(window, &drawable.x, &drawable.y);
    SetKnownSize(drawable);
}

// From the window's own units, whose origin is at the upper left.
Vec2 InPixels(int x, int y) {
    int width = 1, height = 1;
    SDL_GetWindowSize(window, &width, &height);
    // Scales units to pixels and turns y around. In a window of 540 x 960 units with 1080 x 1920
    // pixels, the point (270, 0) at the upper edge becomes (540, 1919).
    return {float(x) * float(size.x) / float(width), float(size.y) - 1 - float(y) * float(size.y) / float(height)};
}
Vec2 InPixels(const SDL_TouchFingerEvent& finger) {
    // SDL gives fingers as fractions from 0 to 1, with y downwards. With size - 1, a fraction of 1
    // falls on the last pixel and not beyond it.
    return Vec2(finger.x, 1 - finger.y) * Vec2(size - 1);
}

void HearKey(const SDL_KeyboardEvent& event) {
    static constexpr struct {
        SDL_Keycode code;
        Key key;
    } kKeys[] = {
        {SDLK_ESCAPE, Key::kBack},   {SDLK_AC_BACK, Key::kBack},   {SDLK_SPACE, Key::kSpace},
        {SDLK_RETURN, Key::kEnter},  {SDLK_KP_ENTER, Key::kEnter}, {SDLK_BACKSPACE, Key::kBackspace},
        {SDLK_DELETE, Key::kDelete}, {SDLK_LEFT, Key::kLeft},      {SDLK_RIGHT, Key::kRight},
        {SDLK_HOME, Key::kHome},     {SDLK_END, Key::kEnd},
    };
    // Other keys are passed over here; what they type arrives as SDL_TEXTINPUT.
    for (const auto& known : kKeys)
        if (known.code == event.keysym.sym)
            Input::Press(known.key, event.repeat);
}

void HearWindow(const SDL_WindowEvent& event) {
    switch (event.event) {
        // SDL sends this for the player's resizing and for SDL_SetWindowSize alike, so SetSize
        // needs no other way to learn the new size.
        case SDL_WINDOWEVENT_SIZE_CHANGED: ReadSize(); break;
        case SDL_WINDOWEVENT_FOCUS_GAINED: AppNotices::SetFocused(true); break;
        case SDL_WINDOWEVENT_FOCUS_LOST:
            Input::LiftAll();  // nobody tells us any more when they go up
            AppNotices::SetFocused(false);
            break;
    }
}

void Hear(const SDL_Event& event) {
    switch (event.type) {
        case SDL_MOUSEMOTION: Input::PointerMove(InPixels(event.motion.x, event.motion.y)); break;
        case SDL_MOUSEBUTTONDOWN:
            if (event.button.button == SDL_BUTTON_LEFT)
                Input::PointerDown(InPixels(event.button.x, event.button.y));
            break;
        case SDL_MOUSEBUTTONUP:
            if (event.button.button == SDL_BUTTON_LEFT)
                Input::PointerUp();
            break;
        case SDL_MOUSEWHEEL:
            // A flipped wheel reports the opposite sign, which is turned back so that forward
            // stays positive. preciseY keeps parts of a notch.
            Input::TurnWheel(event.wheel.direction == SDL_MOUSEWHEEL_FLIPPED ? -event.wheel.preciseY
                                                                             : event.wheel.preciseY);
            break;
        case SDL_FINGERDOWN: Input::PointerDown(InPixels(event.tfinger), int(event.tfinger.fingerId)); break;
        case SDL_FINGERMOTION: Input::PointerMove(InPixels(event.tfinger), int(event.tfinger.fingerId)); break;
        case SDL_FINGERUP: Input::PointerUp(int(event.tfinger.fingerId)); break;
        case SDL_KEYDOWN: HearKey(event.key); break;
        case SDL_TEXTINPUT: Input::Type(event.text.text); break;
        case SDL_WINDOWEVENT: HearWindow(event.window); break;
        case SDL_QUIT: AppNotices::Quit(); break;
    }
}

bool IsMinimized() {
    return SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED;
}

}  // namespace

void Window::Open(const std::string& title, Int2 wanted) {
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // Input makes one out of the other itself
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
    SDL_SetHint(SDL_HINT_VIDEO_X11_FORCE_EGL, "1");
    bool has_display = SDL_InitSubSystem(SDL_INIT_VIDEO) == 0;
    // Where nothing else works, it quietly takes the driver that shows nothing.
    if (!has_display || (IsOffscreen(SDL_GetCurrentVideoDriver()) && !IsOffscreen(std::getenv("SDL_VIDEODRIVER")))) {
        Close();
        throw WindowError(
            "The game found no display to open its window on. Start it from a desktop session (DISPLAY or "
            "WAYLAND_DISPLAY must be set), or set SDL_VIDEODRIVER=offscreen to draw without a display.");
    }

    // SDL chooses the window's pixel format by these, so they have to be set before the window is
    // created.
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 24);
    if (wanted == Int2(0))
        wanted = FittingSize();
    window = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, wanted.x, wanted.y,
                              SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    context = window ? SDL_GL_CreateContext(window) : nullptr;
    if (!context) {
        // Copied before Close, whose SDL calls could replace the message.
        std::string reason = SDL_GetError();
        Close();
        throw WindowError("The game needs OpenGL ES 3.0, which this machine's graphics driver does not offer (" +
                          reason +
                          "). Install the driver of your graphics card, or the software renderer: apt-get install "
                          "libegl1 libgles2 libgl1-mesa-dri");
    }
    // Unless it is loaded, libepoxy searches the disk for it several times with each OpenGL function that is new to it.
    [[maybe_unused]] static void* const library = SDL_LoadObject("libGL.so.1");
    SDL_SetWindowMinimumSize(window, 180, 320);
    // The system may have given another size than the wanted one, so the real one is asked for.
    ReadSize();
    // Settings made without a window were only remembered. The swap interval needs a current
    // context, which SDL_GL_CreateContext has just provided.
    SetVSyncCount(vsync_count);
    SetSleep(screen_sleep);
}

// The context goes before the window that it was made for. Either may be null, so Open can call
// this after getting only halfway.
void Window::Close() {
    if (context)
        SDL_GL_DeleteContext(context);
    if (window)
        SDL_DestroyWindow(window);
    context = nullptr;
    window = nullptr;
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Window::IsOpen() {
    return window;
}

void Window::SetIcon(const Pixels& icon) {
    // The surface borrows the icon's bytes, four to a pixel, without copying them. SDL takes its
    // own copy for the window, so the surface can go at once, and the icon need only last for this
    // call.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<uint8_t*>(icon.bytes.data()), icon.width,
                                                              icon.height, 32, icon.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

void Window::ShowFailure(const std::string& title, const std::string& text) {
    if (IsOffscreen(std::getenv("SDL_VIDEODRIVER")))  // the box would take any other display that there is
        return;
    std::string lines = text;  // a sentence in each, since the box breaks none
    // Puts a line break in place of the space after each full stop: in "Ab. Cd" the match is at 2,
    // and the space at 3 is replaced. The search goes on from there, so it ends.
    for (size_t end = 0; (end = lines.find(". ", end)) != std::string::npos;)
        lines[++end] = '\n';
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), lines.c_str(), window);
}

void Window::ReadEvents() {
    if (!window)
        return;
    SDL_Event event;
    while (SDL_PollEvent(&event))
        Hear(event);
    if (!IsMinimized())
        return;
    // No frame runs from here until the window is back, because SDL_WaitEvent sleeps until
    // something happens. Quitting has to end the loop too, or a minimised game would wait to be
    // restored first.
    AppNotices::SetPaused(true);
    while (IsMinimized() && !AppNotices::IsQuitting() && SDL_WaitEvent(&event))
        Hear(event);
    AppNotices::SetPaused(false);
}

void Window::Show() {
    if (window)
        SDL_GL_SwapWindow(window);
}

void Window::WaitForNextFrame() {
    if (window && vsync_count > 0)
        return;
    // Counts from the last due time and not from now, so that sleeping a little too long doesn't
    // add up. At 60 frames a second it moves on by 16,666,666 ns. A frame that comes late sets it
    // to now, so no hurried frames follow to catch up.
    next_frame += std::chrono::nanoseconds(1'000'000'000 / target_frame_rate);
    SteadyClock::time_point now = SteadyClock::now();
    if (next_frame > now)
        std::this_thread::sleep_until(next_frame);
    else
        next_frame = now;
}

Int2 Window::Size() {
    return size;
}
void Window::SetSize(Int2 wanted) {
    // With a window, Size() keeps its old answer until ReadEvents has heard of the change.
    if (window)
        SDL_SetWindowSize(window, wanted.x, wanted.y);
    else
        SetKnownSize(wanted);
}

std::string Window::DisplayMode() {
    SDL_DisplayMode mode{};
    // Without a window, or if SDL can't tell the mode, the known size stands in for it. The
    // refresh rate is then 0 and is left out of the text.
    if (!window || SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(window), &mode) != 0) {
        mode.w = size.x;
        mode.h = size.y;
    }
    std::string text = std::to_string(mode.w) + " x " + std::to_string(mode.h);
    return mode.refresh_rate ? text + " @ " + std::to_string(mode.refresh_rate) + "Hz" : text;
}

void Window::ShowKeyboard(bool shown) {
    // Where there is no keyboard on the screen, SDL's text input is left as it is.
    if (!window || !SDL_HasScreenKeyboardSupport())
        return;
    shown ? SDL_StartTextInput() : SDL_StopTextInput();
}

int Window::VSyncCount() {
    return vsync_count;
}
void Window::SetVSyncCount(int count) {
    vsync_count = std::max(count, 0);
    // If the display refuses, the count goes back to 0, so that WaitForNextFrame sleeps between
    // frames instead of relying on a sync that isn't there. Turning it off gives no warning.
    if (window && SDL_GL_SetSwapInterval(vsync_count) != 0 && vsync_count > 0) {
        Log::Warning("This display has no vertical sync");
        vsync_count = 0;
    }
}
int Window::TargetFrameRate() {
    return target_frame_rate;
}
void Window::SetTargetFrameRate(int rate) {
    // At least 1, because WaitForNextFrame divides by it.
    target_frame_rate = std::max(rate, 1);
}

void Window::ResetSettings() {
    SetVSyncCount(0);
    SetTargetFrameRate(60);
    SetSleep(ScreenSleep::kAsTheSystemSays);
}

ScreenSleep Window::Sleep() {
    return screen_sleep;
}
void Window::SetSleep(ScreenSleep sleep) {
    screen_sleep = sleep;
    if (!window)
        return;
    if (sleep == ScreenSleep::kNever)
        SDL_DisableScreenSaver();
    else
        SDL_EnableScreenSaver();
}

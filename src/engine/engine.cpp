#include "engine/engine.h"

#include <algorithm>
#include <chrono>
#include <utility>

#include "engine/canvas/canvas.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/pointer_events.h"
#include "engine/core/earlier_moment.h"
#include "engine/core/log.h"
#include "engine/core/main_thread.h"
#include "engine/device/app_notices.h"
#include "engine/device/input.h"
#include "engine/device/window.h"
#include "engine/physics/physics.h"
#include "engine/platform/notification_center.h"
#include "engine/platform/platform.h"
#include "engine/render/drawing.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/life_cycle.h"
#include "engine/scene/routine.h"
#include "engine/scene/scenes.h"
#include "engine/scene/tween.h"
#include "engine/scene/unloading.h"

namespace {

// Between two frames: no frame is so slow. Should one be, the pause costs no more than a save.
constexpr TimeSpan kLongGap{30 * TimeSpan::kSecond};

double time_to_step = 0;
DateTime last_awake;

const bool components_hear_notices = [] {
    AppNotices::Paused().Add(LifeCycle::TellPaused);
    AppNotices::Paused().Add([](bool) { last_awake = Clock::UtcNow(); });  // this gap has been told of
    AppNotices::Focused().Add(LifeCycle::TellFocused);
    AppNotices::Quitting().Add(LifeCycle::TellQuitting);
    return true;
}();

// Nobody tells the app that the machine falls asleep, or that its process is stopped. So it makes up for the pause and
// the return that a phone would have reported.
void NoticeSleep() {
    const DateTime before = std::exchange(last_awake, Clock::UtcNow());
    if (last_awake - before < kLongGap)
        return;
    Clock::AsIfAt(before, [] { AppNotices::SetPaused(true); });
    AppNotices::SetPaused(false);
}

void RunFixedSteps(double seconds) {
    time_to_step = std::min(time_to_step + seconds, Engine::kMostFixedSteps * Engine::kFixedStep);
    while (time_to_step >= Engine::kFixedStep - FrameTime::kTolerance) {
        time_to_step -= Engine::kFixedStep;
        Physics::RunStep();
        Routines::RunFixedStep();
    }
}

// What fails has been told of inside of most steps. For the rest, this keeps an error from ending the game.
void Try(void (*step)()) {
    try {
        step();
    } catch (const std::exception& error) {
        Log::Error(std::string("A part of the frame failed: ") + error.what());
    }
}

}  // namespace

void Engine::RunFrame(double seconds) {
    seconds = std::min(seconds, kLongestFrame);
    FrameTime::Advance(seconds);
    Try([] {
        if (platform.notifications)
            platform.notifications->NextFrame();
    });
    MainThread::RunWaiting();
    ScreenCanvas::FollowWindow();
    Input::NextFrame();
    Try(PointerEvents::Run);
    RunEarlyUnloads();
    LifeCycle::StartNew();
    Scenes::StartedNew();
    RunFixedSteps(seconds);
    LifeCycle::Update();
    Tweens::Run();
    Routines::RunDue();
    LifeCycle::LateUpdate();
    Routines::RunEndOfFrame();
    Layout::UpdateAll();
    Try(Drawing::DrawFrame);
    LifeCycle::DestroyDue();
    Scenes::RunChanges();
    LifeCycle::FreeDestroyed();
}

void Engine::Run() {
    using Time = std::chrono::steady_clock;
    auto last_frame = Time::now();
    last_awake = Clock::UtcNow();
    while (!AppNotices::IsQuitting()) {
        auto before = Time::now();
        NoticeSleep();  // first: what has happened meanwhile may end the app
        Window::ReadEvents();
        last_frame += Time::now() - before;  // while it is minimised, no time passes in the game
        auto now = Time::now();
        RunFrame(std::chrono::duration<double>(now - last_frame).count());
        last_frame = now;
        Window::Show();
        Window::WaitForNextFrame();
    }
}

void Engine::Clear() {
    Scenes::Clear();
    Tweens::KillAll();
    Drawing::Clear();
    MainThread::Clear();
    Input::Reset();
    PointerEvents::Reset();
    AppNotices::Reset();
    Window::ResetSettings();
    FrameTime::Reset();
    time_to_step = 0;
}

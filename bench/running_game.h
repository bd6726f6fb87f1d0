// The real game in a new world, with a graphics driver that takes no time. Its saves lie in memory, not on a disk.
#pragma once

#include <unistd.h>

#include <ctime>
#include <filesystem>

#include "engine/core/log.h"
#include "engine/device/files.h"
#include "engine/engine.h"
#include "engine/offscreen_gl.h"
#include "engine/render/drawing.h"
#include "engine/scene/scenes.h"
#include "game.h"
#include "idle_driver.h"
#include "support/past_the_tutorial.h"
#include "ui/panels/panels.h"

inline constexpr double kFrame = 1.0 / 60;

// The processor's time for this thread: others who use the machine don't count.
template <class Function>
double SecondsFor(Function work) {
    auto now = [] {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
    };
    const double before = now();
    work();
    return now() - before;
}

struct RunningGame {
    RunningGame() {
        Log::SetConsole(false);
        Files::SetDataFolder(folder + "/garden");
        Drawing::Begin();
        Game::Start();
        Run(5);
    }
    ~RunningGame() {
        Game::End();
        Drawing::End();
        std::filesystem::remove_all(folder);
    }
    static void Run(double seconds) {
        for (double time = 0; time < seconds; time += kFrame)
            Engine::RunFrame(kFrame);
    }
    static CanvasGroupController& Panel(std::string_view name) {
        for (SceneObject* root : Scenes::Roots())
            for (auto* panel : root->GetAllBelow<CanvasGroupController>())
                if (panel->name() == name)
                    return *panel;
        std::abort();
    }

    std::string folder = "/dev/shm/garden-game-bench-" + std::to_string(getpid());
    OffscreenGl gl{{1080, 1920}};
    IdleDriver idle;
    PastTheTutorial past_the_tutorial;
};

// The real game, with a graphics driver that takes no time. Its saves lie in memory, not on a disk.
#pragma once

#include <optional>

#include "engine/core/log.h"
#include "engine/device/files.h"
#include "engine/engine.h"
#include "engine/offscreen_gl.h"
#include "engine/render/drawing.h"
#include "engine/scene/scenes.h"
#include "folder_in_memory.h"
#include "game.h"
#include "idle_driver.h"
#include "processor_time.h"
#include "support/past_the_tutorial.h"
#include "support/saved_gardens.h"
#include "ui/panels/panels.h"

inline constexpr double kFrame = 1.0 / 60;

// The date moves along.
inline void PlayFrame() {
    Clock::Move(TimeSpan::FromSeconds(kFrame));
    Engine::RunFrame(kFrame);
}

// A data folder in memory, with one of the saved gardens or with none.
struct SavesInMemory {
    explicit SavesInMemory(const char* garden) {
        Log::SetConsole(false);
        Files::SetDataFolder(folder.path() + "/garden");
        if (garden)
            LaySavedGarden(garden);
    }
    ~SavesInMemory() { Clock::Release(); }

    const FolderInMemory folder;
};

struct RunningGame {
    explicit RunningGame(const char* saved_garden = nullptr, Int2 window = {1080, 1920})
        : saves(saved_garden), gl(window) {
        Drawing::Begin();
        Game::Start();
        Run(5);
    }
    ~RunningGame() {
        Game::End();
        Drawing::End();
    }
    static void Run(double seconds) {
        for (double time = 0; time < seconds; time += kFrame)
            PlayFrame();
    }
    static CanvasGroupController& Panel(std::string_view name) {
        for (SceneObject* root : Scenes::Roots())
            for (auto* panel : root->GetAllBelow<CanvasGroupController>())
                if (panel->name() == name)
                    return *panel;
        std::abort();
    }

    SavesInMemory saves;
    OffscreenGl gl;
    std::optional<IdleDriver> idle{std::in_place};
    PastTheTutorial past_the_tutorial;
};

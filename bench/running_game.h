// The real game in a new world, with a graphics driver that takes no time.
#pragma once

#include <filesystem>

#include "engine/core/log.h"
#include "engine/device/files.h"
#include "engine/engine.h"
#include "engine/offscreen_gl.h"
#include "engine/render/drawing.h"
#include "engine/scene/scenes.h"
#include "game.h"
#include "idle_driver.h"
#include "ui/panels/panels.h"

inline constexpr double kFrame = 1.0 / 60;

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

    std::string folder = std::filesystem::temp_directory_path() / "garden-game-bench";
    OffscreenGl gl{{1080, 1920}};
    IdleDriver idle;
};

/*
 * Brings the real game to where a new player could begin, on saves that are thrown away, and then
 * runs it in fixed steps of game time. The order of the members matters: the save folder is
 * switched before the workbench loads the content, and at the end the game stops before the map it
 * points to and the folder are gone.
 */
#include "workshop/trial_garden.h"

#include <filesystem>

#include "engine/device/facts.h"
#include "engine/device/files.h"
#include "engine/engine.h"
#include "engine/platform/platform.h"
#include "engine/scene/scenes.h"
#include "game.h"
#include "persistence/save_containers.h"
#include "persistence/save_files.h"
#include "persistence/scrambler.h"
#include "scenes/shared/app.h"
#include "worlds/worlds.h"

namespace {

constexpr double kFrameSeconds = 0.1;
constexpr int kMostFramesToLoad = 600;

std::vector<WorldData*>& AllWorlds() {
    return Assets::Get<Worlds>("worlds")->list;
}

}  // namespace

WorldData& ChosenWorld(const Call& call) {
    return call.Has(kWorldOption.name) ? *Assets::Get<WorldData>(call.Text(kWorldOption.name)) : *AllWorlds().at(0);
}

// Two folders deep, since the platform's stand-ins keep their files beside the saves.
TrialGarden::EmptySaves::EmptySaves() : usual_folder(Files::DataFolder()) {
    Files::SetDataFolder(usual_folder + "/trial/garden");
    Files::CreateFolder(Files::DataFolder());
}

TrialGarden::EmptySaves::~EmptySaves() {
    std::error_code ignored;
    std::filesystem::remove_all(usual_folder + "/trial", ignored);
    Files::SetDataFolder(usual_folder);
}

TrialGarden::TrialGarden(Call& call, const std::optional<MapSeedData>& map, int stage) : bench_(call) {
    bench_.ShowMessages(false);
    WorldData& world = ChosenWorld(call);
    std::ranges::stable_partition(AllWorlds(), [&](WorldData* other) { return other == &world; });  // he starts there
    if (map) {
        map_.emplace(map->key(), EncryptorDecryptor::EncryptDecrypt(JSONLoader::ToJson(*map)));
        world.gameplay_data->maps = {&*map_};
    }

    Facts::Get().region = "US";  // where nobody has to answer for consent first
    platform = LocalPlatform();
    Scenes::LoadAlone("App");
    // The first frame runs whatever IsLoading says. At 0.1 seconds each, 600 frames give the
    // loading a minute of game time.
    for (int frame = 0; frame == 0 || Game::IsLoading(); ++frame) {
        if (frame == kMostFramesToLoad)
            throw std::runtime_error(world.name() + " never ends loading");
        // The save's data may not be there in the first frames, so the stage is set again before
        // each frame that finds it. A stage of 0 leaves the data alone.
        if (stage > 0 && save_current_world->data)
            save_current_world->data->ints.Set("grid_sequence", stage);
        Engine::RunFrame(kFrameSeconds);
    }
}

void TrialGarden::Play(double seconds) {
    // A part of a frame counts as a whole one: 0.25 seconds run three frames, 0 seconds none.
    for (double played = 0; played < seconds; played += kFrameSeconds)
        Engine::RunFrame(kFrameSeconds);
}

// What saving and loading a grown garden costs, without the disk: its files lie in memory.
#include <benchmark/benchmark.h>

#include <filesystem>

#include "engine/core/content.h"
#include "engine/core/log.h"
#include "engine/device/files.h"
#include "engine/platform/backend.h"
#include "folder_in_memory.h"
#include "persistence/save_containers.h"
#include "persistence/user_data_manager.h"

namespace {

// Adds count copies of record under names of equal length, "flora-268435456" being the first of
// the flora. Where the type has a position, each copy gets its own: number 81 lies at x = 81 % 80
// * 2 + 1 = 3 and z = 81 / 40 = 2.025.
template <class T>
void Fill(DataByName<T>& field, const std::string& kind, int count, const T& record) {
    for (int i = 0; i < count; ++i) {
        T& added = field.Value()[kind + "-" + std::to_string(0x10000000 + i)] = record;
        if constexpr (requires { added.position.x; })
            added.position = {float(i % 80) * 2 + 1, 0.0001f, float(i) / 40};
    }
}

struct GrownGarden {
    GrownGarden() {
        Log::SetConsole(false);
        Files::SetDataFolder(folder.path());
        Assets::Load(ContentFolder() + "/assets/saves");
        manager = Assets::Get<UserDataManager>("user_data_manager");
        manager->Load();
        manager->LoadUserDataWorld(false);

        auto& world = *manager->_curr_data_world_container->data;
        DateTime then = Clock::UtcNow();
        Fill(world.flora, "flora", 2000, {"moon_rose", "null", {}, DateTime::kMax, {17, 1234, 12345.67f, true}});
        Fill(world.nodes, "tree", 800, {"birch", {}, 12.5f, 22.387f, 1, 2, 0.9137f});
        Fill(world.tilled_plots, "plot", 300, {{}, 2.8f, true});
        Fill(world.buildings, "house", 60, {"house_small", {}, 270});
        const QuestStepState step{"", std::make_shared<QuestActionStates>(2, QuestActionState{R"({"moon_rose":12})"})};
        Fill(world.quests, "quest", 200, {QuestState::IN_PROGRESS, 2, false, {3, step}});
        Fill(world.quest_storage, "quest", 200, {QuestState::IN_PROGRESS, 1});
        Fill(world.doubles, "currency", 100, 123456.789);
        Fill(world.dates, "date", 50, then);
        // Writes the files once, so that LoadGarden and StartWithGarden find the full garden
        // without saving it themselves.
        manager->Save(false);
    }
    ~GrownGarden() {
        // The manager comes from the assets, so the pointer must not be used after this; the next
        // GrownGarden gets its manager anew.
        Assets::Forget();
        Log::SetConsole(true);
    }

    // Members are destroyed after the destructor's body, so the folder is still there while the
    // assets are forgotten.
    const FolderInMemory folder;
    UserDataManager* manager;
};

void SaveGarden(benchmark::State& state) {
    GrownGarden garden;
    for (auto _ : state)
        garden.manager->Save(false);
    // The size of the world's file as the last save left it, asked for after the loop so that it
    // costs no measured time.
    state.counters["bytes"] = double(std::filesystem::file_size(garden.folder.path() + "/game_key_world_1.json"));
}
BENCHMARK(SaveGarden)->Unit(benchmark::kMillisecond);

// The same garden as in SaveGarden, so the difference between the two is what the argument true
// adds.
void SaveGardenToCloud(benchmark::State& state) {
    GrownGarden garden;
    for (auto _ : state)
        garden.manager->Save(true);
}
BENCHMARK(SaveGardenToCloud)->Unit(benchmark::kMillisecond);

void LoadGarden(benchmark::State& state) {
    GrownGarden garden;
    for (auto _ : state)
        garden.manager->LoadUserDataWorld(false);
}
BENCHMARK(LoadGarden)->Unit(benchmark::kMillisecond);

// All containers, as when the game starts.
void StartWithGarden(benchmark::State& state) {
    GrownGarden garden;
    for (auto _ : state) {
        garden.manager->Load();
        garden.manager->LoadUserDataWorld(false);
    }
}
BENCHMARK(StartWithGarden)->Unit(benchmark::kMillisecond);

}  // namespace

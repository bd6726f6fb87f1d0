// Saving and loading a garden that has been played for long, and the start with all of the designer's files.
#include <benchmark/benchmark.h>

#include <fstream>

#include "engine/data/asset.h"
#include "engine/data/json.h"
#include "folder_in_memory.h"

namespace {

struct Position {
    float x = 1.25f, y = 0, z = -31.7f;
    // The one list of names serves both ways: the fields are handed over by reference, and
    // Json::Write and Json::Read both go through it.
    void Fields(FieldList& field) {
        field("x", x);
        field("y", y);
        field("z", z);
    }
};

// A plant, a plot, a stone: some 15 fields.
struct Record {
    std::string key = "carrot_2", name = "Carrot (Clone)";
    Position position;
    float experience = 12345.67f;
    double value = 1500, produced = 0.1;
    int level = 3, productions = 17, state = 2;
    bool is_wild = false, is_discovered = true, is_depleted = false;
    // One ordinary date, and one at the lowest value that the type has.
    DateTime planted = DateTime(2026, 5, 1, 18, 30), tended = DateTime::kMin;
    std::vector<float> rates = {1, 1.5f};

    void Fields(FieldList& field) {
        field("key", key);
        field("name", name);
        field("position", position);
        field("experience", experience);
        field("value", value);
        field("produced", produced);
        field("level", level);
        field("productions", productions);
        field("state", state);
        field("is_wild", is_wild);
        field("is_discovered", is_discovered);
        field("is_depleted", is_depleted);
        field("planted", planted);
        field("tended", tended);
        field("rates", rates);
    }
};

struct World {
    OrderedMap<std::string, std::shared_ptr<Record>> plants, terrain, plots, quests;

    void Fields(FieldList& field) {
        field("plants", plants);
        field("terrain", terrain);
        field("plots", plots);
        field("quests", quests);
    }
};

// Fills four maps with 2,000 + 800 + 300 + 200 = 3,300 records.
World GrownWorld() {
    World world;
    auto fill = [](OrderedMap<std::string, std::shared_ptr<Record>>& records, const std::string& kind, int count) {
        for (int i = 0; i < count; ++i) {
            // A record of its own for each key, not one shared by many, so that the numbers can
            // differ.
            auto record = std::make_shared<Record>();
            record->position.x = float(i) * 0.37f;
            record->experience = float(i) * 1.7f;
            // Sevenths seldom end: 1 / 7.0 is 0.142857..., so writer and reader get numbers with
            // many digits as well as short ones.
            record->produced = i / 7.0;
            // The number makes the key unique within its map; an equal key would replace a record
            // and shrink the world.
            records[kind + std::to_string(i)] = record;
        }
    };
    fill(world.plants, "plant_", 2000);
    fill(world.terrain, "stone_", 800);
    fill(world.plots, "plot_", 300);
    fill(world.quests, "quest_", 200);
    return world;
}

void WriteWorld(benchmark::State& state) {
    // Built before the loop, so that the time is that of writing alone.
    World world = GrownWorld();
    for (auto _ : state)
        benchmark::DoNotOptimize(Json::Write(world));
}
BENCHMARK(WriteWorld)->Unit(benchmark::kMillisecond);

void ReadWorld(benchmark::State& state) {
    std::string text = Json::Write(GrownWorld());
    for (auto _ : state)
        benchmark::DoNotOptimize(Json::Read<World>(text));
    // The length of the text, by which the time can be turned into a speed: 2,000,000 bytes in 20
    // ms are 100 MB a second.
    state.counters["bytes"] = double(text.size());
}
BENCHMARK(ReadWorld)->Unit(benchmark::kMillisecond);

class Plant : public Asset {
public:
    Record record;
    // Pointers to other assets. In the files they are names, such as "plant_7", which loading has
    // to resolve.
    std::vector<Plant*> parents;
    void Fields(FieldList& field) override {
        field("record", record);
        field("parents", parents);
    }
};
// The files below name this class in their "class" field.
ASSET_CLASS(Plant);

void LoadAssets(benchmark::State& state) {
    const FolderInMemory folder;
    // Makes plant_0 to plant_2999, so both parents named in each file exist. Some references point
    // to a file not yet read, whatever the order, and plant_7 and plant_2999 name themselves. Each
    // stream is a temporary that closes at the end of its statement, so the files are complete
    // before the first load.
    for (int i = 0; i < 3000; ++i)
        std::ofstream(folder.path() + "/plant_" + std::to_string(i) + ".json") << R"({
    "class": "Plant",
    "record": {"key": "carrot", "name": "Carrot", "level": 2, "value": 1500, "rates": [1, 2.5]},
    "parents": ["plant_7", "plant_2999"]
})";
    for (auto _ : state) {
        Assets::Load(folder.path());
        // Makes the next turn load everything anew. The forgetting is part of the measured time.
        Assets::Forget();
    }
}
BENCHMARK(LoadAssets)->Unit(benchmark::kMillisecond);

}  // namespace

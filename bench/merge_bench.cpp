// Merging among 2,000 ripe plants of all kinds.
#include <benchmark/benchmark.h>

#include "engine/scene/template.h"
#include "flora/kinds/catalogue.h"
#include "flora/merging/merge.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "running_game.h"
#include "scenes/flora/plant.h"
#include "scenes/shared/flora.h"

namespace {

// They take no cells: no map has so many.
MergeManager& GrowPlants() {
    std::vector<FloraData*> kinds = all_flora->Value();
    std::erase_if(kinds, std::mem_fn(&FloraData::is_weed));
    for (int i = 0; i < 2000; ++i) {
        FloraData* kind = kinds[size_t(i) % kinds.size()];
        kind->LoadDiscovered(true);
        auto& plant = *kPlant.Copy(nullptr, Vec3(i % 45, 0, i / 45) * 2.0f).Get<FloraController>();
        plant.Setup(kind, {}, false, {}, true);
        plant.ForceMature();
        active_flora_controllers->value.Add(plant);
    }
    return *Scenes::Find<MergeManager>();
}

void MergePossibilities(benchmark::State& state) {
    RunningGame game;
    MergeManager& merging = GrowPlants();
    for (auto _ : state)
        merging.CheckForNewMergePossibilities();
    state.counters["recipes"] = double(merging.current_merge_possibilities().size());
}
BENCHMARK(MergePossibilities)->Unit(benchmark::kMillisecond);

// With the outlines and both panels. Every other tap takes the pick back, and outlines all plants again.
void MergeTap(benchmark::State& state) {
    RunningGame game;
    MergeManager& merging = GrowPlants();
    for (auto _ : state)
        merging.AddToSelection(active_flora_controllers->value[0].get());
}
BENCHMARK(MergeTap)->Unit(benchmark::kMillisecond);

}  // namespace

/*
 * Times one Raise on a channel with 100 listeners, whose handler adds one to a plant's count.
 * Channel, plants and listeners are made before the loop and cleared after it, objects first, so
 * neither step is counted.
 */
#include <benchmark/benchmark.h>

#include "engine/engine.h"
#include "framework/event_listeners.h"

namespace {

struct Plant : Component {
    int ripe = 0;
    void Grow() { ++ripe; }
};

// A crowded channel: it may take 2 µs.
void RaiseToHundredListeners(benchmark::State& state) {
    auto* channel = Assets::Create<GameEvent>("channel");
    for (int i = 0; i < 100; ++i) {
        SceneObject& object = SceneObject::New("Plant");
        auto& plant = object.Add<Plant>();
        object.SetActive(false);
        CreateComponent(object, channel, &plant, &Plant::Grow);
        object.SetActive(true);
    }
    for (auto _ : state)
        channel->Raise("sender");
    Engine::Clear();
    Assets::Forget();
}
BENCHMARK(RaiseToHundredListeners);

}  // namespace

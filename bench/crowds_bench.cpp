// What happens to one among many: it is to cost about the same among 100 as among 12,800.
#include <benchmark/benchmark.h>

#include "engine/engine.h"
#include "engine/scene/routine.h"
#include "engine/scene/tween.h"
#include "framework/event_listeners.h"
#include "framework/object_pools.h"
#include "processor_time.h"

namespace {

// Grow does nothing, so what is measured is the keeping of lists and not the work of a handler.
struct Plant : Component {
    void Grow() {}
    Routine WaitForEver() {
        // The condition never holds, so the routine stays in the crowd until it is stopped.
        co_await Wait::Until([] { return false; });
    }
};

const Template kPlant("Plant in a crowd", [](SceneObject& plant) { plant.Add<Plant>(); });

// The scene owns the plant; the pointer is good until it is cleared at the end of InCrowd.
Plant* NewPlant() {
    return kPlant.Copy(nullptr).Get<Plant>();
}

// Makes the crowd, then acts on one after the other, all over it. A frame tidies up each time that all have had a turn.
template <class Make, class Act>
void InCrowd(benchmark::State& state, Make make, Act act) {
    // Holds whatever make returns: a pointer or a callback. Act gets the element itself and may
    // put a new one in its place.
    std::vector<decltype(make())> crowd(size_t(state.range(0)));
    std::ranges::generate(crowd, make);
    size_t turn = 0;
    for (auto _ : state) {
        // 7919 is a prime that divides neither 100 nor 12,800, so each member has one turn before
        // any has a second. Among 100 the order is 0, 19, 38, 57 and so on. A size that is a
        // multiple of 7919 would always give member 0.
        act(crowd[turn * 7919 % crowd.size()]);
        // The frame is inside the measured time, but comes once in as many turns as there are
        // members, so its cost is shared out among them.
        if (++turn % crowd.size() == 0)
            Engine::RunFrame(0);
    }
    // Objects go before assets, because the listeners among them were made with a channel that is
    // an asset.
    Engine::Clear();
    Assets::Forget();
}

void ListenerComesAndGoes(benchmark::State& state) {
    auto* channel = Assets::Create<GameEvent>("channel");
    auto make = [&] {
        Plant* plant = NewPlant();
        // Inactive while the listener is put together, and active again once it has its channel
        // and its handler.
        plant->object().SetActive(false);
        auto& listener = CreateComponent(plant->object(), channel, plant, &Plant::Grow);
        plant->object().SetActive(true);
        return &listener;
    };
    // The same listener leaves and comes back, so the channel has its full number again after each
    // turn.
    InCrowd(state, make, [&](GameEventListener* listener) {
        channel->UnregisterListener(listener);
        channel->RegisterListener(listener);
    });
}
BENCHMARK(ListenerComesAndGoes)->Arg(100)->Arg(12800);

void CallbackComesAndGoes(benchmark::State& state) {
    Action<> action;
    // The callback that Add returns is kept, since Remove is given it to find the entry. The
    // action is declared outside and outlives the crowd.
    auto make = [&] { return action.Add(NewPlant(), &Plant::Grow); };
    InCrowd(state, make, [&](const Callback<>& callback) {
        action.Remove(callback);
        action.AddOnce(callback);
    });
}
BENCHMARK(CallbackComesAndGoes)->Arg(100)->Arg(12800);

void PoolTakesAndGives(benchmark::State& state) {
    auto& pool = SceneObject::New("Pool").Add<ObjectPoolerWorld>();
    pool.Setup(&kPlant, &SceneObject::New("Garden"));
    // With 100, 200 are taken and given back; the crowd then takes 100 and leaves 100 idle.
    for (int i = 0; i < 2 * state.range(0); ++i)  // as many stay idle as are out
        pool.Get();
    pool.ReturnAll();
    auto take = [&] { return pool.Get(); };
    // By reference, because the pool may hand out another object than the one it got back, and the
    // next turn has to return that one.
    InCrowd(state, take, [&](SceneObject*& object) {
        pool.Return(object);
        object = take();
    });
}
BENCHMARK(PoolTakesAndGives)->Arg(100)->Arg(12800);

void SiblingComesAndGoes(benchmark::State& state) {
    // The garden is made once, with the lambda, so all cells become children of the same parent.
    auto make = [&garden = SceneObject::New("Garden")] { return &SceneObject::New("Cell", &garden); };
    InCrowd(state, make, [&](SceneObject*& object) {
        // The element is overwritten at once, so no later turn meets the destroyed object.
        Destroy(object);
        object = make();
    });
}
BENCHMARK(SiblingComesAndGoes)->Arg(100)->Arg(12800);

void RoutineStopsAndStarts(benchmark::State& state) {
    // On a plant's first turn there is nothing to stop; from the second round on, one routine ends
    // and one begins.
    InCrowd(state, NewPlant, [](Plant* plant) {
        plant->StopAllRoutines();
        plant->StartRoutine(plant->WaitForEver());
    });
}
BENCHMARK(RoutineStopsAndStarts)->Arg(100)->Arg(12800);

void TweensAreKilled(benchmark::State& state) {
    // Leaves one tween on each plant that has had its turn. The frames between rounds pass no
    // time, so a tween does not come to its end by itself.
    InCrowd(state, NewPlant, [](Plant* plant) {
        Tweens::KillAllOf(plant->object());
        Tweens::Scale(plant->object(), 2, 1);
    });
}
BENCHMARK(TweensAreKilled)->Arg(100)->Arg(12800);

void TweensOfOneObjectEnd(benchmark::State& state) {
    SceneObject& object = SceneObject::New("Plant");
    for (auto _ : state) {
        for (int i = 0; i < state.range(0); ++i)
            Tweens::Scale(object, 2, 1).Kill();
        // Making and killing the tweens is left out; the run that follows, and finds them all
        // dead, is what counts.
        state.SetIterationTime(SecondsFor(Tweens::Run));
    }
    Engine::Clear();
}
BENCHMARK(TweensOfOneObjectEnd)->Arg(12800)->Iterations(5)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace

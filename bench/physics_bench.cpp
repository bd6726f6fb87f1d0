/*
 * Measures the physics engine on scenes of thousands of colliders: rays and sphere queries among
 * objects that stand still, and fixed steps while workers with large trigger spheres move through
 * them. PlaceOf scatters the objects the same way in each run, so that results can be compared.
 * The engine holds what SceneObject::New makes, not the benchmark, so each benchmark builds its
 * scene before the loop and has to end with Engine::Clear, or the next would measure these objects
 * as well.
 */
#include <benchmark/benchmark.h>

#include "engine/engine.h"
#include "engine/physics/physics.h"

namespace {

constexpr float kGarden = 160;

// The factors share no divisor with 1600 and 1597, which spreads neighbouring numbers out, and
// results stay from 0 to below kGarden. Number 1 gives x = 37 / 1600 * 160 = 3.7 and z = about
// 10.1.
Vec3 PlaceOf(int number) {
    return {float(number * 37 % 1600) / 1600 * kGarden, 0, float(number * 101 % 1597) / 1597 * kGarden};
}

// Trees, plants and plots over the whole garden, and the ground.
std::vector<SceneObject*> Plant5000() {
    std::vector<SceneObject*> plants;
    for (int i = 0; i < 4999; ++i) {
        SceneObject& plant = SceneObject::New("Plant");
        plant.SetPosition(PlaceOf(i));
        plant.SetEuler({0, float(i % 4 * 90 + i % 3), 0});
        if (i % 5)
            plant.Add<BoxCollider>().SetSize({1, 1.5f, 1});
        else
            plant.Add<SphereCollider>();
        plants.push_back(&plant);
    }
    SceneObject& ground = SceneObject::New("Ground");
    ground.SetPosition({kGarden / 2, -1, kGarden / 2});
    ground.Add<BoxCollider>().SetSize({2 * kGarden, 1, 2 * kGarden});
    return plants;
}

// Aim: 2 ms.
void Ask1000RaysAnd1000Spheres(benchmark::State& state) {
    Plant5000();
    std::array<RayHit, 20> hits;
    std::array<Collider*, 30> found;
    int count = 0;
    for (auto _ : state)
        for (int i = 0; i < 1000; ++i) {
            Vec3 place = PlaceOf(i * 7);
            Vec3 camera = place + Vec3(0, 30, -20);
            // The place lies about 36.1 units from the camera, the root of 30 * 30 + 20 * 20,
            // which is less than the 50 given here.
            count += Physics::CastRay({camera, place - camera}, 50, hits);
            count += Physics::FindInSphere(place, 1, LayerSet::All(), found);
        }
    state.counters["found"] = benchmark::Counter(count, benchmark::Counter::kAvgIterations);
    Engine::Clear();
}
BENCHMARK(Ask1000RaysAnd1000Spheres)->Unit(benchmark::kMillisecond);

// A step in which workers walk about with their wide senses, and one in which nobody does.
void Step(benchmark::State& state) {
    Plant5000();
    std::vector<SceneObject*> workers;
    for (int i = 0; i < 10; ++i) {
        SceneObject& worker = SceneObject::New("Worker");
        auto& sense = worker.Add<SphereCollider>();
        sense.SetTrigger(true);
        sense.SetRadius(48);
        workers.push_back(&worker);
    }
    float time = 0;
    for (auto _ : state) {
        time += 0.01f;
        // All ten workers exist in both variants; with 0 none of them is moved.
        for (int i = 0; i < state.range(0); ++i)
            workers[size_t(i)]->SetPosition(PlaceOf(i * 300) + Vec3(std::sin(time), 0, std::cos(time)));
        Physics::RunStep();
    }
    Engine::Clear();
}
BENCHMARK(Step)->Arg(0)->Arg(10)->Unit(benchmark::kMicrosecond);

// The largest garden: 80 by 80 cells and 2,000 plants. The workers have bodies, and turn as they walk 3 units a second.
void WorkersWalk(benchmark::State& state) {
    for (int i = 0; i < 8400; ++i) {
        SceneObject& object = SceneObject::New("Cell or plant");
        object.SetPosition(i < 6400 ? Vec3(i % 80 * 2 + 1, 0, i / 80 * 2 + 1) : PlaceOf(i));
        object.Add<BoxCollider>().SetSize(i < 6400 ? Vec3(2, 0.2f, 2) : Vec3(1, 1.5f, 1));
    }
    std::vector<SceneObject*> workers;
    for (int i = 0; i < 40; ++i) {
        SceneObject& worker = SceneObject::New("Worker");
        worker.Add<CapsuleCollider>();
        auto& sense = worker.Add<SphereCollider>();
        sense.SetTrigger(true);
        sense.SetRadius(float(48 + i % 13));
        workers.push_back(&worker);
    }
    constexpr float kRound = 20, kSpeed = 3;
    float walked = 0;
    auto step = [&] {
        walked += kSpeed * float(Engine::kFixedStep);
        for (int i = 0; i < 40; ++i) {
            const float angle = walked / kRound + float(i);
            // The centres lie from 40 to below 120, so that a round of 20 stays within the
            // garden's 160.
            workers[size_t(i)]->SetPosition(PlaceOf(i * 211) / 2.0f + Vec3(40, 0, 40) +
                                            kRound * Vec3(std::sin(angle), 0, std::cos(angle)));
            // On this circle the way ahead is (cos, -sin), which is the (sin, cos) of an angle 90
            // degrees further on.
            workers[size_t(i)]->SetEuler({0, glm::degrees(angle) + 90, 0});
        }
        Physics::RunStep();
    };
    // The first step meets all the new colliders at once, so it stays out of the measurement.
    step();
    for (auto _ : state)
        step();
    Engine::Clear();
}
BENCHMARK(WorkersWalk)->Unit(benchmark::kMicrosecond);

}  // namespace

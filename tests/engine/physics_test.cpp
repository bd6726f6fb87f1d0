// What is found where, and what triggers tell.
#include <random>
#include <set>

#include "engine/engine.h"
#include "engine/physics/physics.h"
#include "engine/scene/template.h"
#include "support/engine_test.h"

namespace {

// A layer of the tests' own, to tell apart queries for one layer from those for all.
constexpr Layer kPlots = 9;

struct PhysicsTest : EngineTest {
    static BoxCollider& Box_(std::string name, Vec3 position, Vec3 size) {
        SceneObject& object = SceneObject::New(std::move(name));
        object.SetPosition(position);
        auto& box = object.Add<BoxCollider>();
        box.SetSize(size);
        return box;
    }
};

std::string Names(std::span<Collider* const> found) {
    std::string names;
    for (Collider* collider : found)
        names += collider->name();
    return names;
}

// The number of slots can be set lower than the number of hits, to see what a full buffer does.
std::string InSphere(Vec3 center, float radius, LayerSet layers = LayerSet::All(), size_t slots = 30) {
    std::vector<Collider*> found(slots);
    // The query returns how many slots it filled; the rest must be cut off before the names are
    // read, as they hold null.
    found.resize(size_t(Physics::FindInSphere(center, radius, layers, found)));
    return Names(found);
}

std::string InBox(Vec3 center, Vec3 half, LayerSet layers = LayerSet::All()) {
    // The array starts without values, so only the first count entries may be read.
    std::array<Collider*, 30> found;
    int count = Physics::FindInBox({center, half}, layers, found);
    return Names(std::span(found).first(size_t(count)));
}

// Down from a height of 10.
std::string Below(float x, float z, LayerSet layers = LayerSet::AllVisible(), size_t slots = 20) {
    std::vector<RayHit> hits(slots);
    hits.resize(size_t(Physics::CastRay({{x, 10, z}, {0, -1, 0}}, 50, hits, layers)));
    std::string names;
    for (const RayHit& hit : hits) {
        names += hit.collider->name();
        // The ray goes straight down from 10, so point and distance must tell the same height.
        EXPECT_NEAR(hit.point.y, 10 - hit.distance, 1e-4);
    }
    return names;
}

TEST_F(PhysicsTest, QueriesSeeThisVeryLine) {
    // The ground's upper face lies at 0. Above it, a ends at 0.5 and b, its neighbour from x = 0.5
    // on, at 1; the ball of radius 0.5 floats at 4, and the pole reaches from 0 to 4 at x = -3.
    Collider& ground = Box_("g", {0, -1, 0}, {300, 2, 300});
    Collider& a = Box_("a", {0, 0, 0}, {1, 1, 1});
    Collider& b = Box_("b", {1, 0, 0}, {1, 2, 1});
    auto& ball = SceneObject::New("s").Add<SphereCollider>();
    ball.object().SetPosition({0, 4, 0});
    auto& pole = SceneObject::New("c").Add<CapsuleCollider>();
    pole.object().SetPosition({-3, 2, 0});
    pole.SetHeight(4);
    const LayerSet all = LayerSet::All();

    struct Case {
        const char* name;
        std::function<void()> change;
        std::function<std::string()> ask;
        std::string answer;
    };
    // The cases build on each other: each starts from what the earlier ones left, so their order
    // matters. A change is followed by its question with no step between, which shows that queries
    // never answer from an older state.
    const Case cases[] = {
        {"nearest first", {}, [] { return Below(0.2f, 0); }, "sag"},
        {"a full buffer keeps the nearest", {}, [&] { return Below(0.2f, 0, all, 2); }, "sa"},
        {"neighbours only touch",
         {},
         [] {
             // The box ends at x = 0.5, exactly where b begins; touching alone does not count as
             // overlap.
             return InBox({0, 0, 0}, {0.5f, 10, 0.5f});
         },
         "gas"},
        {"a point",
         {},
         [] {
             return InSphere({0.4f, 0.4f, 0}, 0);
         },
         "a"},
        {"slots are enough or not",
         {},
         [&] {
             return InSphere({0, 0, 0}, 9, all, 3);
         },
         "gab"},
        {"round ends",
         {},
         [] {
             // The pole's radius is 0.5. At 0.4 from its axis the ray meets it; at 0.4 in both
             // directions it is 0.57 away and misses. The sphere is about 0.78 from the middle of
             // the upper cap, within 0.5 + 0.3, so it is found.
             return Below(-2.6f, 0) + Below(-2.6f, 0.4f) + InSphere({-2.4f, 4, 0}, 0.3f);
         },
         "cggc"},
        {"moved",
         [&] {
             a.object().SetPosition({20, 0, 20});
         },
         [] { return Below(0, 0) + Below(20, 20); }, "sgag"},
        {"turned",
         [&] {
             // Turned by 45 degrees, the box reaches 0.71 along x, so 20.6 is now inside, while
             // its old corner region at 20.4, 20.4 is 0.57 from the middle and outside.
             a.object().SetEuler({0, 45, 0});
         },
         [] { return Below(20.6f, 20) + Below(20.4f, 20.4f); }, "agg"},
        {"found at its corner",
         {},
         [] {
             // The second box overlaps the upright bounds of a, which reach 20.71, but not the
             // turned box itself, so a test of bounds alone would wrongly find it.
             return InBox({21, 0, 20}, Vec3(0.4f)) + InBox({20.9f, 0, 20.9f}, Vec3(0.4f));
         },
         "gag"},
        {"grown with its parent",
         [&] {
             // The parent's scale doubles both the place, from 20 to 40, and the width along x.
             // The turn swaps two equal sides, so a still covers 39 to 41 along x but only 19.5 to
             // 20.5 along z.
             SceneObject& parent = SceneObject::New("p");
             a.object().SetParent(&parent);
             parent.SetLocalScale({2, 1, 1});
             a.object().SetEuler({0, 90, 0});
         },
         [] { return Below(40.9f, 20) + Below(40, 20.9f); }, "agg"},
        {"off", [&] { a.SetEnabled(false); }, [] { return Below(40, 20); }, "g"},
        {"on again", [&] { a.SetEnabled(true); }, [] { return Below(40, 20); }, "ag"},
        {"asleep", [&] { a.object().SetActive(false); }, [] { return Below(40, 20); }, "g"},
        {"hidden", [&] { b.object().SetLayer(kHiddenLayer); },
         [] {
             // Rays skip the hidden layer because Below asks for visible ones by default; the box
             // query asks for all layers and still finds b.
             return Below(1, 0) + InBox({1, 0, 0}, Vec3(0.1f));
         },
         "ggb"},
        {"only one layer", [&] { b.object().SetLayer(kPlots); },
         [] {
             return Below(1, 0, kPlots) + InSphere({1, 0, 0}, 9, kPlots);
         },
         "bb"},
        {"a trigger", [&] { b.SetTrigger(true); },
         [] {
             // A trigger is found by neither rays nor overlap queries, even when all layers are
             // asked for.
             return Below(1, 0) + InSphere({1, 0, 0}, 0.1f);
         },
         "gg"},
        {"gone", [&] { Destroy(&ground); }, [] { return Below(1, 0); }, ""},
    };
    for (const Case& one : cases) {
        if (one.change)
            one.change();
        EXPECT_EQ(one.ask(), one.answer) << one.name;
    }

    std::array<RayHit, 4> hits;
    EXPECT_EQ(Physics::CastRay({{0, 4, 0}, {0, 1, 0}}, 50, hits), 0) << "what it starts in is not met";
    // A ray without a direction meets nothing.
    EXPECT_EQ(Physics::CastRay({{0, 9, 0}, Vec3(0)}, 50, hits), 0);
    // The top of the ball is at 4.5, so from 9 the ray would need a length of 4.5.
    EXPECT_EQ(Physics::CastRay({{0, 9, 0}, {0, -1, 0}}, 4.4f, hits), 0) << "too short";
    // The direction is not of length one, yet distances come in world units: the ball's middle is
    // 90 * sqrt(2) away and its surface 0.5 nearer, about 126.8.
    ASSERT_EQ(Physics::CastRay({{-90, 4, -90}, {1, 0, 1}}, 500, hits), 1) << "across many squares";
    EXPECT_NEAR(glm::distance(hits[0].normal, Normalized({-1, 0, -1})), 0, 1e-3);
    EXPECT_NEAR(hits[0].distance, 90 * std::sqrt(2) - 0.5, 1e-3);

    pole.object().SetLayer(kPlots);
    SceneObject& handle = SceneObject::New("h", &pole.object());
    EXPECT_EQ(&handle.Add<BoxCollider>().body(), &handle);
    // A collider belongs to its own object until a Body appears above it; one added later must be
    // picked up too.
    pole.object().Add<Body>();
    EXPECT_EQ(&handle.Get<BoxCollider>()->body(), &pole.object());
}

// Scaled to a tenth, the walls are 2 by 0.7 by 3, and their own turn of 270 degrees swaps width
// and depth, so the halves are 1.5, 0.35 and 1.
const Template kBarn("Barn", [](SceneObject& barn) {
    barn.SetLocalScale(0.1f);
    SceneObject& walls = SceneObject::New("Walls", &barn);
    walls.SetLocalEuler({0, 270, 0});
    walls.Add<BoxCollider>().SetSize({20, 7, 30});
});

TEST_F(PhysicsTest, QuarterTurnsKeepWholeSizes) {
    EXPECT_EQ(kBarn.Get<BoxCollider>()->extent().half, Vec3(1.5f, 0.35f, 1));
    SceneObject& barn = kBarn.Copy(nullptr);
    // The extent has to be right for a sleeping object as well.
    barn.SetActive(false);
    for (int turn = 1; turn < 9; ++turn) {
        barn.SetLocalEuler({0, 90.0f * float(turn), 0});
        Vec3 half = barn.GetBelow<BoxCollider>(true)->extent().half;
        // Compared exactly, not nearly: sines and cosines of quarter turns must leave no rounding
        // behind. Odd turns swap width and depth, and eight turns go round twice.
        EXPECT_EQ(half, turn % 2 ? Vec3(1, 0.35f, 1.5f) : Vec3(1.5f, 0.35f, 1)) << turn;
    }
}

// Writes down what it is told as + or - with the other's name and its tag at that moment, and can
// run one action in the middle of being told.
struct Sensor : Component {
    std::string notes;
    std::function<void()> act;
    void Entered(Collider& other) override {
        notes += "+" + other.name() + other.object().tag() + " ";
        // The action is taken out before it runs, so a second collider entering cannot start it
        // again.
        if (act)
            std::exchange(act, nullptr)();
    }
    void Left(Collider& other) override { notes += "-" + other.name() + other.object().tag() + " "; }
};

TEST_F(PhysicsTest, TriggersTellAtTheNextStep) {
    Collider& plant = Box_("a", {1, 0, 0}, Vec3(1));
    Collider& tree = Box_("b", {2, 0, 0}, Vec3(1));
    SceneObject& worker = SceneObject::New("w");
    auto& sensor = worker.Add<Sensor>();
    auto& sphere = worker.Add<SphereCollider>();
    sphere.SetTrigger(true);
    sphere.SetRadius(3);

    struct Case {
        const char* name;
        std::function<void()> act;
        const char* notes;
    };
    // Each case goes on from the one before. Switching a collider off or putting it to sleep is
    // told as leaving, even if it is back by the step; destroying it is not told, and neither is
    // what a sensor loses while it is off or asleep itself.
    const Case cases[] = {
        {"all inside at first", {}, "+a +b "},
        {"nothing happens", {}, ""},
        {"out and in again within a step",
         [&] {
             // Only where things stand at the step counts, so a way out and back leaves no trace.
             tree.object().SetPosition({90, 0, 0}), tree.object().SetPosition({2, 0, 0});
         },
         ""},
        {"out",
         [&] {
             tree.object().SetPosition({90, 0, 0});
         },
         "-b "},
        {"the sensor moves",
         [&] {
             // At 88 the radius of 3 reaches b, which begins at 89.5, and leaves a far behind.
             worker.SetPosition({88, 0, 0});
         },
         "-a +b "},
        {"off, another tag, on", [&] { tree.SetEnabled(false), tree.object().SetTag("!"), tree.SetEnabled(true); },
         "-b! +b! "},
        {"asleep", [&] { tree.object().SetActive(false); }, "-b! "},
        {"hidden things are felt", [&] { tree.object().SetLayer(kHiddenLayer), tree.object().SetActive(true); },
         "+b! "},
        {"destroyed", [&] { Destroy(&tree.object()); }, ""},
        {"a new one in its place",
         [&] {
             Box_("c", {90, 0, 0}, Vec3(1));
         },
         "+c "},
        {"other triggers are not felt",
         [&] {
             Box_("d", {90, 0, 0}, Vec3(1)).SetTrigger(true);
         },
         ""},
        {"it wakes anew", [&] { worker.SetActive(false), worker.SetActive(true); }, "+c "},
        {"it was away for a while", [&] { sphere.SetEnabled(false), Engine::RunFrame(0.1), sphere.SetEnabled(true); },
         "+c "},
        {"grown", [&] { sphere.SetRadius(100); }, "+a "},
        {"what it wakes comes a step later",
         [&] {
             // Far away the sensor loses everything, and those notes are cleared, so that on its
             // return a and c both enter in one step.
             worker.SetPosition({1000, 0, 0});
             Engine::RunFrame(Engine::kFixedStep);
             sensor.notes.clear();
             worker.SetPosition({0, 0, 0});
             // Run from within the first Entered, this wakes and then destroys the very collider
             // being told of. The step must still go on to c and tell nothing more about a.
             sensor.act = [&] { plant.SetEnabled(false), plant.SetEnabled(true), Destroy(&plant.object()); };
         },
         "+a +c "},
    };
    for (const Case& one : cases) {
        sensor.notes.clear();
        if (one.act)
            one.act();
        // Changes by themselves tell nothing; the notes come with the fixed step that the next
        // line runs.
        EXPECT_EQ(sensor.notes, "") << one.name << ": never inside the call";
        Engine::RunFrame(Engine::kFixedStep);
        EXPECT_EQ(sensor.notes, one.notes) << one.name;
    }
}

// Keeps the set of what is inside, and fails at once if something enters twice or leaves without
// having entered.
struct Tally : Component {
    std::set<Collider*> inside;
    void Entered(Collider& other) override { EXPECT_TRUE(inside.insert(&other).second); }
    void Left(Collider& other) override { EXPECT_EQ(inside.erase(&other), 1u); }
};

// Lets a trigger and many boxes move at random and compares, after each step, what the trigger was
// told over time with what a fresh query finds at that moment.
TEST_F(PhysicsTest, AWanderingTriggerKnowsWhatAQueryFinds) {
    // A fixed seed gives the same numbers in each run, so a failure at some step can be repeated.
    std::mt19937 random(1);
    // Gives a number from -reach to reach in steps of a thousandth of it.
    auto within = [&](float reach) { return reach * (float(random() % 2001) / 1000 - 1); };
    auto somewhere = [&](float reach) { return Vec3{within(reach), within(reach / 2), within(reach)}; };
    // The ground's top is at -21.5, just out of reach of a radius of 20 at height 0, so it enters
    // and leaves as the worker sinks, rises or changes its radius.
    std::vector<Collider*> all{&Box_("ground", {0, -22, 0}, {200, 1, 200})};
    for (int i = 0; i < 400; ++i) {
        all.push_back(&Box_("plant", somewhere(30), {2, 1, 3}));
        all.back()->object().SetEuler({0, within(180), 0});
    }
    SceneObject& worker = SceneObject::New("w");
    auto& tally = worker.Add<Tally>();
    auto& sense = worker.Add<SphereCollider>();
    sense.SetTrigger(true);
    sense.SetRadius(20);

    Vec3 pace{0};
    for (int step = 0; step < 400; ++step) {
        // Every 20 steps the worker takes a new direction, with a pull back towards the middle
        // that grows with its distance, so it does not wander off from the boxes.
        if (step % 20 == 0)
            pace = somewhere(0.3f) - worker.position() / 100.0f;
        // Mostly small moves, with a jump every 45th step, so that both slow crossings and a
        // complete change of neighbours occur.
        worker.SetPosition(step % 45 == 44 ? somewhere(step % 2 ? 5 : 30) : worker.position() + pace);
        if (step % 30 == 29)
            sense.SetRadius(20 + within(3));
        // Index 0 is the ground, which stays as it is. One box changes per step: it is switched on
        // or off at every fourth and moved at the others.
        Collider& one = *all[1 + random() % 400];
        step % 4 ? one.object().SetPosition(somewhere(30)) : one.SetEnabled(!one.enabled());
        Physics::RunStep();

        // There is room for every collider, so the query cannot cut its answer short and spoil the
        // comparison.
        std::vector<Collider*> found(all.size());
        found.resize(size_t(Physics::FindInSphere(worker.position(), sense.radius(), LayerSet::All(), found)));
        ASSERT_EQ(tally.inside, std::set(found.begin(), found.end())) << step;
    }
}

}  // namespace

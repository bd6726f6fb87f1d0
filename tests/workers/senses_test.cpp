/*
 * Puts sensors, jobs, nodes and plain colliders at chosen points on one line and checks what is
 * found there. Entering and leaving a range shows after a short run of the engine, so a test that
 * adds or moves something runs for 0.1 seconds before it asks. What is destroyed or switched off
 * is asked about at once, without such a run. The last test needs no space at all: it feeds
 * directions to a figure and reads back the animation names.
 */
#include "engine/render/animator.h"
#include "gridmap/terrain_objects.h"
#include "support/engine_test.h"
#include "workers/collision_manager.h"
#include "workers/errand.h"
#include "workers/node_sensors.h"
#include "workers/npc_figure.h"

namespace {

struct SensesTest : EngineTest {
    static SceneObject& At(float x) {
        SceneObject& object = SceneObject::New("Somebody");
        object.SetPosition({x, 0, 0});
        return object;
    }
    template <class Kind>
    static Kind& SensorAt(float x) {
        // The sensor hangs below a body of its own at x; that parent is what later targets the
        // jobs.
        auto& sensor = SceneObject::New("Senses", &At(x)).Add<Kind>();
        sensor._sphere_collider = sensor.object().template Add<SphereCollider>();
        sensor._sphere_collider->SetTrigger(true);
        // The qualified name calls Sensor's own Setup even if Kind overrides it.
        sensor.Sensor::Setup(InteractableObject::kTag, 20);
        return sensor;
    }
};

TEST_F(SensesTest, OnlyAClearlyCloserWorkerTakesOver) {
    Errand& job = Errand::At({0, 0, 0});
    struct {
        // Gains of 2.6, 2.4 and 0.9. The last is 30 percent of 3, more than the 26 percent that
        // wins in the first case, so a share alone does not decide.
        float holder, candidate;
        bool is_better;
    } cases[] = {{10, 7.4f, true}, {10, 7.6f, false}, {3, 2.1f, false}};
    for (auto [holder, candidate, is_better] : cases) {
        job.Target(&At(holder));
        EXPECT_EQ(job.IsBetterTargeter(&At(candidate)), is_better) << candidate;
        EXPECT_FALSE(job.IsBetterTargeter(job.targeter));
    }
}

TEST_F(SensesTest, TheBestJobIsUrgentAndNear) {
    auto& sensor = SensorAt<InteractionColliderInteractableObject>(0);
    Errand &rock = Errand::At({0.1f, 0, 0}, 40), &seed = Errand::At({2, 0, 0}, 25), &wild = Errand::At({10, 0, 0}, 30);
    Errand& thirsty = Errand::At({0.5f, 0, 0}, 5);
    Errand::At({30, 0, 0}, 999);  // out of sight
    RunSeconds(0.1);
    std::vector<float> scores;
    while (sensor.HasNextObject()) {
        InteractableObject& best = *sensor.GetNextObject();
        scores.push_back(sensor.GetPriorityAndDistanceFromPosition(best, Vec3(0)));
        // A targeted job is no longer offered, which is what ends this loop.
        best.Target(sensor.object().parent());
    }
    // These fit priority * (1 + 1 / distance) with the distance taken as at least 0.2: 25 * 1.5 =
    // 37.5 for the seed, 40 * 6 = 240 for the rock.
    EXPECT_EQ(scores, (std::vector{240.0f, 37.5f, 33.0f, 15.0f}));

    Destroy(&rock.object());
    thirsty.object().SetActive(false);
    EXPECT_TRUE(sensor.HasAnyObject());
    EXPECT_EQ(sensor.GetAnyRandomObject(), &wild);  // of two, the farther
    wild.object().SetPosition({50, 0, 0});
    RunSeconds(0.1);
    EXPECT_EQ(sensor.GetObjectWithName("Errand"), &seed);
    EXPECT_EQ(sensor.interactable_objects.size(), 1u);
}

TEST_F(SensesTest, TreesAndRocksAreFoundByKindAndNearness) {
    auto& picky = SensorAt<InteractionCollider>(0);
    auto& any = SensorAt<InteractionColliderGeneric>(0);
    int entered = 0;
    any.AddActionOnEnter([&] { ++entered; });
    std::vector<NodeController*> nodes;
    for (float x : {2.0f, 4.0f, 6.0f}) {
        NodeController* node = nodes.emplace_back(&At(x).Add<NodeController>());
        node->object().Add<BoxCollider>();
        node->Node_data = Assets::Create<NodeData>("node " + std::to_string(x));
        node->Node_data->type = Assets::Create<NodeType>("type " + std::to_string(x));
    }
    picky.valid_nodes = {nodes[0]->Node_data->type, nodes[2]->Node_data->type};
    // Taken, so both sensors must pass over the nearest node, though it still counts as entered.
    nodes[0]->TryToOccupy(&At(0));
    RunSeconds(0.1);
    ASSERT_TRUE(picky.HasNextSceneObject() && any.HasNextSceneObject());
    EXPECT_EQ(picky.GetNextSceneObject(), &nodes[2]->object());
    EXPECT_EQ(any.GetNextSceneObject(), &nodes[1]->object());
    EXPECT_EQ(entered, 3);
}

TEST_F(SensesTest, ACollisionEndsWithWhatCollides) {
    auto& ghost = At(0).Add<CollisionManager>();
    ghost.object().Add<BoxCollider>().SetTrigger(true);
    ghost.tags_to_monitor = {InteractableObject::kTag};
    At(0).Add<BoxCollider>();
    RunSeconds(0.1);
    EXPECT_FALSE(ghost.currently_colliding());

    Errand &leaves = Errand::At({0, 0, 0}), &vanishes = Errand::At({0, 0, 0});
    leaves.object().SetLayer(3);
    RunSeconds(0.1);
    EXPECT_TRUE(ghost.IsCollidingOnLayer(3));
    leaves.object().SetPosition({9, 0, 0});
    RunSeconds(0.1);
    EXPECT_TRUE(ghost.currently_colliding() && !ghost.IsCollidingOnLayer(3));
    Destroy(&vanishes.object());
    EXPECT_FALSE(ghost.currently_colliding());
}

TEST_F(SensesTest, AFlatFigureFacesOneOfEightWays) {
    auto& figure = At(0).Add<NPCAnimator>();
    figure._animator = figure.object().Add<Animator>();
    std::string played;
    // (0, 0) keeps the last facing and stands still; (0.1, 1) is about 6 degrees off north and
    // counts as north.
    for (Vec2 direction : {Vec2(0, 1), {-1, 0}, {0, -1}, {1, 0}, {-1, 1}, {0, 0}, {0.1f, 1}})
        played += figure.SetDirection(direction) + ", ";
    EXPECT_EQ(played, "Walk N, Walk W, Walk S, Walk E, Walk NW, Static NW, Walk N, ");
}

}  // namespace

// Objects that are put aside and used again.
#include "framework/object_pools.h"
#include "support/engine_test.h"

namespace {

// Scaled to 2, so a test can tell whether an object kept its template's scale. Pools are looked up
// by the address of the template, hence one constant for the whole file.
const Template kPebble("Pebble", [](SceneObject& pebble) { pebble.SetLocalScale(2); });

struct ObjectPoolsTest : EngineTest {
    SceneObject& garden = SceneObject::New("garden");
};

TEST_F(ObjectPoolsTest, HandOutWhatHasBeenIdleLongest) {
    auto& pool = SceneObject::New("pool").Add<ObjectPoolerWorld>();
    pool.Setup(&kPebble, &garden);
    SceneObject* first = pool.Get(Vec3(1, 2, 3));
    SceneObject* second = pool.Get();
    // Handed out asleep; whoever asked for it switches it on.
    EXPECT_FALSE(first->active());
    EXPECT_EQ(first->name().size(), std::string("Pebble-12345678").size());
    // The last argument turns off the dash and eight characters that otherwise follow the
    // template's name.
    EXPECT_EQ(pool.Get(Vec3(0), kNoRotation, false)->name(), "Pebble");
    EXPECT_EQ(pool.GetCountActive(), 3);

    second->SetActive(true);
    pool.Return(second);
    // Returned twice but queued once. Otherwise the third Get below would hand out second again
    // while it is in use.
    pool.Return(second);
    pool.Return(first);
    EXPECT_EQ(second->parent(), &pool.object());
    EXPECT_FALSE(second->active());
    // Moves the parent away from the origin, so that a local position of 5 and a world position of
    // 5 are no longer the same thing.
    garden.SetPosition({10, 0, 0});
    EXPECT_EQ(pool.Get(Vec3(5, 0, 0)), second);
    EXPECT_EQ(second->local_position(), Vec3(5, 0, 0));
    EXPECT_EQ(pool.Get(), first);
    EXPECT_NE(pool.Get(), second) << "returned twice, it was idle once";

    pool.ReturnAll();
    EXPECT_EQ(pool.GetCountActive(), 0);
}

TEST_F(ObjectPoolsTest, PassOverWhatWasDestroyedOrRemovedWhileIdle) {
    auto& pool = SceneObject::New("pool").Add<ObjectPoolerWorld>();
    pool.Setup(&kPebble, &garden);
    std::vector<Ref<SceneObject>> all;
    for (int i = 0; i < 6; ++i)
        all.push_back(pool.Get());
    // Idle in the order 4, 0, 2, 1. With 4 destroyed and 2 removed, the next two calls must give 0
    // and 1, which join 3 and 5 at the end of the active ones.
    for (size_t i : {4, 0, 2, 1})
        pool.Return(all[i]);
    Destroy(all[4].get());
    pool.Remove(all[2]);
    pool.Get(), pool.Get();
    EXPECT_EQ(pool.GetActive(), (std::vector{all[3], all[5], all[0], all[1]}));
}

TEST_F(ObjectPoolsTest, ForgetWhatWentWithItsWorld) {
    auto& pool = SceneObject::New("pool").Add<ObjectPoolerWorld>();
    pool.Setup(&kPebble);
    // 200 objects are handed out and destroyed with their parents, without ever being returned.
    // The pool may drop dead entries late, so a bound of 20 is checked and not zero.
    for (int load = 0; load < 20; ++load) {
        SceneObject& world = SceneObject::New("world");
        for (int i = 0; i < 10; ++i)
            pool.Get(&world);
        Destroy(&world);
    }
    EXPECT_LE(pool.GetCountActive(), 20);
}

TEST_F(ObjectPoolsTest, GoWithTheirObjects) {
    auto& pool = SceneObject::New("pool").Add<ObjectPoolerWorld>();
    Ref<ObjectPoolerWorld> lives = pool;
    pool.Setup(&kPebble, &garden);
    Ref<SceneObject> out = pool.Get(), idle = pool.Get(), kept = pool.Get();
    // Once removed, the object no longer belongs to the pool. The pool does not wait for it and
    // does not take it along at the end.
    pool.Remove(kept);
    idle->Get<PooledObjectController>()->Return();
    pool.DestroyOnComplete();
    // Already returned through its controller. This second return must not be taken for the one
    // that is still out, or the pool would go too early.
    pool.Return(idle);
    RunSeconds(0.3);
    EXPECT_TRUE(lives) << "its last object is still out";
    out->SetActive(true);
    // Due after 0.5 seconds: the pool is still there at 0.4 and gone at 0.8, together with both
    // objects it owned.
    out->Get<PooledObjectController>()->ReturnAfterDelay(0.5f);
    RunSeconds(0.4);
    EXPECT_TRUE(lives);
    RunSeconds(0.4);
    EXPECT_FALSE(lives || out || idle);
    EXPECT_TRUE(kept);
}

TEST_F(ObjectPoolsTest, AreFoundByTheirTemplate) {
    EXPECT_EQ(ObjectPoolerDispatcher::GetPooler(&kPebble), ObjectPoolerDispatcher::GetPooler(&kPebble));
    // No template, no pool: the answer is null, with a complaint.
    EXPECT_EQ(ObjectPoolerDispatcher::GetPooler(nullptr), nullptr);
    EXPECT_EQ(Complaints(), "ObjectPoolerDispatcher Null gameobject!!!");

    auto& dictionary = garden.Add<ObjectPoolerDictionary>();
    SceneObject* pebble = dictionary.GetSceneObjectAtPosition(&kPebble, {1, 0, 0});
    EXPECT_EQ(pebble->parent(), &garden);
    // The template sets 2, but the dictionary hands its objects out at scale 1.
    EXPECT_EQ(pebble->local_scale(), Vec3(1));
    // The template is given along with the object because it decides which pool takes it back.
    dictionary.Return(&kPebble, pebble);
    EXPECT_EQ(dictionary.GetSceneObject(&kPebble), pebble);
}

}  // namespace

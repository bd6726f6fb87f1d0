// The order in which objects wake, work, sleep and go.
#include "engine/scene/routine.h"
#include "engine/scene/scenes.h"
#include "engine/scene/template.h"
#include "support/engine_test.h"

namespace {

// The diary of all hooks, shared by the components of a test. Entries are a short word, the name
// of the object and a space.
std::string calls;

// Writes each hook it gets into the diary and then runs what the test has hung on it. The entry
// comes first, so whatever the action sets off stands behind it. Updates are written only on
// request, or they would fill every frame.
struct Teller : Component {
    std::function<void()> when_created, when_disabled, when_destroyed;
    bool updates = false;

    void Created() override {
        Tell("c");
        if (when_created)
            when_created();
    }
    void Enabled() override { Tell("e"); }
    void Started() override { Tell("s"); }
    void Disabled() override {
        Tell("d");
        if (when_disabled)
            when_disabled();
    }
    void Destroyed() override {
        Tell("x");
        if (when_destroyed)
            when_destroyed();
    }
    void Update() override {
        if (updates)
            Tell("u");
    }
    void AppPaused(bool on) override { Tell(on ? "pause" : "resume"); }
    void AppFocused(bool on) override { Tell(on ? "focus" : "blur"); }
    void AppQuitting() override { Tell("quit"); }
    void Tell(const char* what) { calls += what + name() + " "; }
};
// Moves one place forward for being created and one back for being started. That is why B, though
// a child of A, comes as cB before cA and as sB after sC.
struct Early : Teller {
    static constexpr Places kPlaces{.created = -1, .started = 1};
};

const Template kPair("A", [](SceneObject& object) {
    object.Add<Teller>();
    SceneObject::New("B", &object).Add<Early>();
});
const Scene kFirst("First", [](SceneObject& scene) {
    kPair.Copy(&scene);
    SceneObject::New("C", &scene).Add<Teller>().updates = true;
});
// Fails after one object has been made, so a test can see what becomes of the part that was built.
const Scene kBroken("Broken", [](SceneObject& scene) {
    SceneObject::New("E", &scene).Add<Teller>();
    throw std::runtime_error("no ground");
});
const Scene kSecond("Second", [](SceneObject& scene) { SceneObject::New("D", &scene).Add<Teller>(); });

struct SceneTest : EngineTest {
    SceneTest() { calls.clear(); }
    static void Frame() { RunFrame(); }
    // Gives what happened during the act alone. Everything written before is thrown away.
    static std::string Since(const std::function<void()>& act) {
        calls.clear();
        act();
        return calls;
    }
};

TEST_F(SceneTest, HooksComeInOrder) {
    // The load is only asked for here and takes place in the next frame. Starting takes one frame
    // more, and C has its first update right after that.
    Scenes::LoadAlone("First");
    EXPECT_EQ(Since(Frame), "cB cA cC eA eB eC ") << "all are created before any is enabled, early ones first";
    EXPECT_EQ(Since(Frame), "sA sC sB uC ");
    Ref<SceneObject> a = Scenes::Find<Teller>()->object();
    SceneObject* b = a->children()[0];
    EXPECT_EQ(Since([&] { a->SetActive(false); }), "dA dB ");
    EXPECT_EQ(Since([&] { b->SetActive(false), a->SetActive(true); }), "eA ");
    EXPECT_EQ(Since([&] { b->SetActive(true); }), "eB ") << "awake again, it is neither created nor started again";
    // dA comes from switching off the component, dB from putting the object to sleep and eB from
    // waking it. The component of A stays switched off and so is silent both times.
    EXPECT_EQ(Since([&] { a->Get<Teller>()->SetEnabled(false), a->SetActive(false), a->SetActive(true); }),
              "dA dB eB ");

    auto load = Scenes::LoadAlone("Second");
    // The old scene still has its last update. Then all of its components are disabled before the
    // first is destroyed, and only after that is the new scene made.
    EXPECT_EQ(Since(Frame), "uC dB dC xA xB xC cD eD ") << "the old ones have gone before any new one comes";
    EXPECT_FALSE(a || load.IsDone());
    Frame();
    EXPECT_TRUE(load.IsDone());
}

TEST_F(SceneTest, ScenesChangeInOneCall) {
    Scenes::LoadAlone("First");
    Frame();
    Scenes::Load("Second");
    Frame();
    // Both are asked for in the same frame. The unload takes the copy that is already there and
    // leaves the one just ordered, so the count is still 2 after D has gone and come.
    auto load = Scenes::Load("Second");
    auto unload = Scenes::Unload("Second");
    EXPECT_EQ(Since(Frame), "sD uC dD xD cD eD ");
    EXPECT_TRUE(unload.IsDone());
    EXPECT_EQ(Scenes::Count(), 2);
    EXPECT_EQ(Scenes::Active(), "First");

    EXPECT_TRUE(Scenes::Load("Thrid").IsDone());
    EXPECT_TRUE(Complaints().starts_with("There is no scene \"Thrid\". There are: "));

    auto broken = Scenes::Load("Broken");
    // E comes to life although its scene threw behind it. The first frame gives sD uC cE eE, the
    // second sE uC.
    EXPECT_EQ(Since([] { Frame(), Frame(); }), "sD uC cE eE sE uC ");
    EXPECT_TRUE(broken.IsDone()) << "or the loading screen would never close";
    EXPECT_EQ(Complaints(), "The scene \"Broken\" is not whole: no ground");

    Scenes::Unload("Second");
    Frame();
    // This time no copy is there, so the unload takes back the load that waits.
    load = Scenes::Load("Second");
    unload = Scenes::Unload("Second");
    EXPECT_EQ(Since([] { Frame(), Frame(); }), "uC uC ") << "what is taken back never comes";
    EXPECT_TRUE(load.IsDone() && unload.IsDone());
}

TEST_F(SceneTest, AnythingMayBeDestroyedAnywhere) {
    SceneObject& parent = SceneObject::New("P");
    SceneObject& child = SceneObject::New("Q", &parent);
    auto& teller = child.Add<Teller>();
    // Both are asked to go once more in the middle of their going. The hooks must still run just
    // once.
    teller.when_disabled = [&] { Destroy(&parent), Destroy(&child); };
    Ref<Teller> ref = teller;
    EXPECT_EQ(Since([&] { Destroy(&parent); }), "dQ xQ ");
    EXPECT_FALSE(ref);
    EXPECT_EQ(Since([&] { Destroy(&parent), Frame(); }), "");

    SceneObject& holder = SceneObject::New("H");
    for (int i = 0; i < 3; ++i)
        SceneObject::New(std::to_string(i), &holder).Add<Teller>();
    holder.SetActive(false);
    // The children are destroyed while their list is being walked, so the list must hold still
    // until the loop is done.
    for (SceneObject* one : holder.children())
        Destroy(one);
    EXPECT_EQ(holder.ChildCount(), 0);

    // One that goes while the whole tree is waking is neither enabled nor started.
    SceneObject& late = SceneObject::New("L", &holder);
    auto& first = late.Add<Teller>();
    Ref<SceneObject> second = SceneObject::New("M", &late);
    second->Add<Teller>();
    // M goes before its own turn to be created has come. It has had no hook until then, so it gets
    // none for its end either.
    first.when_created = [&] { Destroy(second.get()); };
    EXPECT_EQ(Since([&] { holder.SetActive(true), Frame(); }), "cL eL sL ");
}

TEST_F(SceneTest, WhatComesToSomethingThatGoesGoesWithIt) {
    SceneObject& parent = SceneObject::New("P");
    SceneObject& child = SceneObject::New("Q", &parent);
    SceneObject& stranger = SceneObject::New("S");
    auto& first = parent.Add<Teller>();
    auto& last = child.Add<Teller>();
    stranger.Add<Teller>();
    // While P goes, its child leaves, a stranger joins and a new object is made below it. Q goes
    // all the same, S is drawn in, and N, which was never created, says nothing.
    first.when_disabled = [&] {
        child.SetParent(nullptr);
        stranger.SetParent(&parent);
        SceneObject::New("N", &parent).Add<Teller>();
    };
    last.when_disabled = [&] { first.StartRoutine([]() -> Routine { co_await Wait::Frame(); }); };
    EXPECT_EQ(Since([&] { Destroy(&parent); }), "dP dS dQ xP xQ xS ");
    EXPECT_EQ(Complaints(), "A routine can't start on a sleeping object");
    // What has gone stays silent even if it is moved out or gets something new.
    EXPECT_EQ(Since([&] { stranger.SetParent(nullptr), SceneObject::New("M", &parent).Add<Teller>(), Frame(); }), "");
}

TEST_F(SceneTest, AChildThatGoesMayDestroyOrWakeItsParent) {
    SceneObject& parent = SceneObject::New("P");
    parent.Add<Teller>();
    auto& child = SceneObject::New("Q", &parent).Add<Teller>();
    child.when_destroyed = [&] { Destroy(&parent); };
    EXPECT_EQ(Since([&] { Destroy(&child.object()), Frame(); }), "dQ xQ dP xP ");

    SceneObject& sleeper = SceneObject::New("S");
    auto& waker = SceneObject::New("W", &sleeper).Add<Teller>();
    sleeper.SetActive(false);
    waker.when_destroyed = [&] { sleeper.SetActive(true); };
    // W was disabled when its parent fell asleep, so only xW is left to say. Its parent wakes up
    // during that hook, and W must not be enabled again on its way out.
    EXPECT_EQ(Since([&] { Destroy(&waker.object()), Frame(), Frame(); }), "xW ") << "it does not wake with it";
}

TEST_F(SceneTest, SiblingsKeepTheirOrder) {
    SceneObject& parent = SceneObject::New("P");
    std::map<char, SceneObject*> all;
    for (char name : std::string("abcdefgh"))
        all[name] = &SceneObject::New({name}, &parent);
    // The cases build on each other, each starting from the order the last one left. A child that
    // comes back joins at the end. In the third, fghade becomes fhagde as g moves to place 3. In
    // the fourth, -1 is taken as the first place and 99 as the last.
    const std::pair<std::function<void()>, std::string> cases[] = {
        {[&] { Destroy(all['b']), all['d']->SetParent(nullptr); }, "acefgh"},
        {[&] { all['a']->MoveToEnd(), all['d']->SetParent(&parent), all['e']->MoveToEnd(); }, "cfghade"},
        {[&] { Destroy(all['c']), all['g']->SetSiblingIndex(3); }, "fhagde"},
        {[&] { all['d']->SetSiblingIndex(-1), all['f']->SetSiblingIndex(99); }, "dhagef"},
        {[&] { Destroy(all['e']), Destroy(all['f']), Destroy(all['d']), Destroy(all['a']); }, "hg"},
    };
    for (auto& [act, order] : cases) {
        act();
        ASSERT_EQ(parent.ChildCount(), int(order.size())) << order;
        for (int i = parent.ChildCount(); i-- > 0;) {
            EXPECT_EQ(all[order[size_t(i)]]->SiblingIndex(), i) << order;
            EXPECT_EQ(&parent.Child(i), all[order[size_t(i)]]) << order;
        }
    }

    SceneObject& gone = *all['f'];  // has no parent, like a template's copy while it is built
    gone.MoveToEnd();
    gone.SetSiblingIndex(2);
    EXPECT_EQ(gone.SiblingIndex(), 0);
}

TEST_F(SceneTest, AHookMayTurnThingsRound) {
    SceneObject& object = SceneObject::New("O");
    auto& first = object.Add<Teller>();
    object.Add<Early>();
    first.when_disabled = [&] { first.when_disabled = nullptr, object.SetActive(true); };
    EXPECT_EQ(Since([&] { object.SetActive(false); }), "dO eO ") << "awake again, the second one just goes on";
    EXPECT_TRUE(object.Get<Early>()->working());
}

TEST_F(SceneTest, AnErrorInAHookStopsNothing) {
    auto& teller = SceneObject::New("T").Add<Teller>();
    SceneObject& sleeping = SceneObject::New("U", &teller.object());
    // On a sleeping object the created hook waits until it wakes, so there is still time to hang
    // an action on it after Add.
    sleeping.SetActive(false);
    sleeping.Add<Teller>().when_created = [] { throw std::runtime_error("no water"); };
    // U throws when created and is still enabled and started like any other.
    EXPECT_EQ(Since([&] { sleeping.SetActive(true), Frame(); }), "cU eU sT sU ");
    EXPECT_TRUE(Complaints().ends_with("Teller on \"U\" failed when created: no water"));
}

TEST_F(SceneTest, ComponentsHearWhatHappensToTheApp) {
    SceneObject::New("A").Add<Teller>();
    SceneObject& sleeping = SceneObject::New("B");
    sleeping.Add<Teller>();
    sleeping.SetActive(false);
    // The sleeping B hears nothing of the app. At the end it gets no d, since it was disabled long
    // before, but it was created once and so gets its x.
    EXPECT_EQ(Since([] { StayAway(TimeSpan::FromHours(1)); }), "blurA pauseA resumeA focusA ");
    EXPECT_EQ(Since([&] { Restart(); }), "blurA quitA dA xA xB ") << "the game saves before it quits";
}

TEST_F(SceneTest, ATemplateAnswersWithoutACopy) {
    // Asking a template for a component runs no hook at all.
    EXPECT_EQ(Since([] { EXPECT_TRUE(kPair.Get<Early>()); }), "");
    SceneObject& parent = SceneObject::New("P");
    parent.SetLocalPosition({10, 0, 0});
    parent.SetLocalEuler({0, 90, 0});
    // The place is given in the world. The parent stands at x = 10 and is turned by 90 degrees, so
    // the 5 units along z in the world are -5 along its own x.
    SceneObject& copy = kPair.Copy(&parent, {10, 0, 5});
    EXPECT_NEAR(copy.position().z, 5, 1e-5);
    EXPECT_NEAR(copy.local_position().x, -5, 1e-5);
    EXPECT_EQ(copy.made_from(), &kPair);
    EXPECT_EQ(calls, "cB cA eA eB ");
}

TEST_F(SceneTest, PlacesInTheWorld) {
    SceneObject& parent = SceneObject::New("P");
    SceneObject& child = SceneObject::New("C", &parent);
    // The 2 units forward are doubled by the scale of the parent and turned to point along x: 1 +
    // 2 * 2 = 5.
    child.SetLocalPosition({0, 0, 2});
    parent.SetPosition({1, 0, 0});
    parent.SetEuler({0, 90, 0});
    parent.SetLocalScale(2);
    EXPECT_NEAR(glm::distance(child.position(), {5, 0, 0}), 0, 1e-5)
        << "a turn of 90 degrees points forward to the right";
    Vec3 before = child.position();
    // With true the child keeps its place in the world, and the scale of 2 it had from its parent
    // becomes its own.
    child.SetParent(nullptr, true);
    EXPECT_NEAR(glm::distance(child.position(), before), 0, 1e-5);
    EXPECT_NEAR(child.local_scale().x, 2, 1e-5);
    child.LookAt(before + Vec3(0, -1, 1));
    EXPECT_NEAR(child.euler().x, 45, 1e-3) << "a positive pitch looks down";
    // Angles are read back between 0 and 360, so -30 comes out as 330.
    child.SetEuler({-30, 200, 10});
    EXPECT_NEAR(glm::distance(child.euler(), {330, 200, 10}), 0, 1e-3);
}

struct Waiter : Component {
    // The name is taken by value because a coroutine outlives the call that made it. A reference
    // to a temporary string would be dead after the first wait.
    Routine Count(std::string name, Wait wait, int times) {
        for (int i = 0; i < times; ++i) {
            calls += name + std::to_string(i) + " ";
            co_await wait;
        }
        calls += name + "end ";
    }
    Routine WaitFor(std::string key) {
        co_await Wait::Until([this, key] { return name() == key; });
        calls += key;
    }
    Routine GoAway() {
        // Sleeping ends a routine at its next wait and not at once, so the line after SetActive
        // still runs.
        co_await Wait::Frame();
        object().SetActive(false);
        calls += "still here ";
        co_await Wait::Frame();
        calls += "never ";
    }
};

TEST_F(SceneTest, RoutinesWaitAndEnd) {
    auto& waiter = SceneObject::New("W").Add<Waiter>();
    // A routine runs up to its first wait within StartRoutine itself, so a0 and b0 are there
    // before any frame.
    Routine half = waiter.StartRoutine(waiter.Count("a", Wait::Seconds(0.5), 2));
    waiter.StartRoutine(waiter.Count("b", Wait::Seconds(0.5), 1));
    EXPECT_EQ(calls, "a0 b0 ");
    EXPECT_EQ(Since([] { RunSeconds(29 / 60.0); }), "");
    EXPECT_EQ(Since(Frame), "a1 bend ") << "30 frames are half a second";
    // Stopping twice is the same as stopping once.
    half.Stop();
    half.Stop();
    EXPECT_EQ(Since([] { RunSeconds(1); }), "");
    EXPECT_EQ(Since([&] { waiter.StartRoutine(half); }), "aend ")
        << "it goes on behind the wait in which it was stopped";
    EXPECT_TRUE(half.HasEnded());
    EXPECT_EQ(Since([&] { waiter.StartRoutine(half); }), "");

    // A frame of 1 / 120 is too short to bring a fixed step. The second one completes it.
    EXPECT_EQ(Since([&] { waiter.StartRoutine(waiter.Count("s", Wait::FixedStep(), 1)), RunFrame(1.0 / 120); }), "s0 ");
    EXPECT_EQ(Since([&] { RunFrame(1.0 / 120); }), "send ");

    bool open = false;
    // StartRoutine also takes a function that makes the routine. The test keeps a pointer to open,
    // not its value, so it notices the change later.
    Routine test = waiter.StartRoutine(
        [&waiter, open = &open] { return waiter.Count("u", Wait::Until([open] { return *open; }), 1); });
    EXPECT_EQ(Since(Frame), "");
    open = true;
    EXPECT_EQ(Since(Frame), "uend ");
}

TEST_F(SceneTest, AWaitKeepsWhatItsTestHolds) {
    // A text this long lies outside its string object, so a test that was copied badly or freed
    // too early would be noticed. Two of the three routines are stopped, and the third must still
    // hold a whole key, which is then written once.
    const std::string key = "a name that is too long to lie inside its string";
    auto& waiter = SceneObject::New("W").Add<Waiter>();
    Routine first = waiter.StartRoutine(waiter.WaitFor(key));
    Routine second = waiter.StartRoutine(waiter.WaitFor(key));
    waiter.StartRoutine(waiter.WaitFor(key));
    EXPECT_EQ(Since([&] { first.Stop(), Frame(), second.Stop(), Frame(); }), "");
    waiter.object().SetName(key);
    EXPECT_EQ(Since(Frame), key);
}

TEST_F(SceneTest, RoutinesEndWithTheirHost) {
    auto& waiter = SceneObject::New("W").Add<Waiter>();
    waiter.StartRoutine(waiter.GoAway());
    waiter.StartRoutine(waiter.Count("a", Wait::Frame(), 5));
    // Switching off the component leaves its routines running. GoAway then puts the object to
    // sleep, which ends both, so the count goes no further than a0.
    waiter.SetEnabled(false);
    EXPECT_EQ(Since(Frame), "still here ") << "switched off alone it went on, asleep it ends";
    EXPECT_EQ(Routines::Count(), 0);
    // Waking the object does not bring its routines back.
    waiter.object().SetActive(true);
    EXPECT_EQ(Since(Frame), "");
    Routine kept = waiter.StartRoutine(waiter.Count("b", Wait::EndOfFrame(), 9));
    // Destroying the host ends the routine at once, without a frame in between, and the handle
    // kept outside may still be asked.
    Destroy(&waiter.object());
    EXPECT_FALSE(kept.IsRunning());
    EXPECT_EQ(Since(Frame), "");
}

}  // namespace

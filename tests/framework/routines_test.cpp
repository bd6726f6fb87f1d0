// What happens later, and services that are there when somebody asks.
#include "framework/routines.h"

#include "engine/engine.h"
#include "support/engine_test.h"

namespace {

struct RoutinesTest : EngineTest {
    SceneObject& panel = SceneObject::New("Panel");
    int calls = 0;
};

// Has no behaviour of its own; it is there to own the routines, which end when its object is
// switched off.
struct Clockwork : Component {};

TEST_F(RoutinesTest, WaitsAreRoundedAndShared) {
    struct Case {
        float asked;
        // A double filled from float literals on purpose: the float nearest to 0.35, widened, is
        // not the double 0.35, and the comparison is exact.
        double waits;
    };
    // Short waits fit steps of 0.05, 12.34 goes to tenths, and above 30 whole seconds are used,
    // with halves going to the even number: 30.5 to 30 but 31.5 to 32.
    for (const Case& test : {Case{0.33f, 0.35f}, Case{0.34f, 0.35f}, Case{10, 10}, Case{12.34f, 12.3f}, Case{30, 30},
                             Case{30.5f, 30}, Case{31.5f, 32}})
        EXPECT_EQ(Yielders::Get(test.asked).seconds, test.waits) << test.asked;
    // Both round to 0.35 and get the very same object. With true the wait is exact and not
    // rounded.
    EXPECT_EQ(&Yielders::Get(0.33f), &Yielders::Get(0.34f));
    EXPECT_EQ(Yielders::Get(0.33f, true).seconds, double(0.33f));
}

TEST_F(RoutinesTest, LaterAndAgainAndAgain) {
    auto& clockwork = panel.Add<Clockwork>();
    RoutineHelpers::DoEvery(&clockwork, 1, [this] { ++calls; });
    RoutineHelpers::DoAfterDelay(&clockwork, 2.5f, [this] { calls += 10; });
    RunSeconds(0.9);
    EXPECT_EQ(calls, 0);
    RunSeconds(2);
    // At 2.9 seconds the repeated call has run at 1 and 2, and the delayed one has added its 10 at
    // 2.5.
    EXPECT_EQ(calls, 12);
    // A step that throws must end neither itself nor its neighbour: the counter goes on to 14, and
    // a separator among the complaints proves at least two failures.
    RoutineHelpers::DoEvery(&clockwork, 1, [] { throw std::runtime_error("made up"); });
    RunSeconds(2);
    EXPECT_EQ(calls, 14);
    EXPECT_NE(Complaints().find("; "), std::string::npos) << "it is tried again";
    panel.SetActive(false);
    panel.SetActive(true);
    RunSeconds(2);
    EXPECT_EQ(calls, 14) << "a panel that was asleep has to start them anew";
}

TEST_F(RoutinesTest, SwitchedOnAgainARoutineGoesOnWhereItWaited) {
    auto& clockwork = panel.Add<Clockwork>();
    // Takes calls by reference, which the coroutine keeps across its waits. That works because the
    // fixture outlives it. A restart from the top would show, as it sets 100 again.
    auto count = [](int& calls) -> Routine {
        for (calls = 100;; ++calls)
            co_await Wait::Seconds(1);
    };
    RoutineController controller(&clockwork, count(calls));
    controller.SetActive(true);
    // Each switching on steps at once, even if already on: the first sets 100, the second goes
    // past the wait to 101.
    controller.SetActive(true);
    RunSeconds(1.5);
    EXPECT_EQ(calls, 102) << "it has stepped twice at once, and once after a second";
    controller.SetActive(false);
    RunSeconds(2);
    EXPECT_EQ(calls, 102);
    // Goes on inside the loop with 103 instead of beginning again at 100.
    controller.SetActive(true);
    EXPECT_EQ(calls, 103);
}

TEST_F(RoutinesTest, ServicesAreMadeOnDemandButNotBroughtBack) {
    auto* manager = RemoteRoutineManager::Instance();
    EXPECT_EQ(manager->name(), "RemoteRoutineManager (Singleton)");
    EXPECT_EQ(RemoteRoutineManager::Instance(), manager);
    // Even without a delay the call is not made here and now but by the next frame.
    manager->DoAsRoutine([this] { ++calls; }, 0);
    RunFrame();
    EXPECT_EQ(calls, 1);

    Destroy(&manager->object());
    // Destroyed while the game runs, it is not made again on demand, so late callers must be ready
    // for null. One that is placed by hand takes over.
    EXPECT_EQ(RemoteRoutineManager::Instance(), nullptr);
    EXPECT_EQ(Complaints(), "[Singleton] Instance 'RemoteRoutineManager' already destroyed. Returning null.");
    auto& placed = panel.Add<RemoteRoutineManager>();
    EXPECT_EQ(RemoteRoutineManager::Instance(), &placed);

    // Clearing the engine also clears the memory of the destroyed one, so asking creates a new one
    // again.
    Engine::Clear();
    EXPECT_TRUE(RemoteRoutineManager::Instance()) << "the next game has its own";
}

}  // namespace

// The steps of a start-up, one after the other.
#include "persistence/execution_states.h"

#include "app/execution_progress_panel.h"
#include "engine/canvas/canvas.h"
#include "persistence/save_containers.h"
#include "support/engine_test.h"

namespace {

struct ExecutionStatesTest : EngineTest {
    void Start() override {
        manager = Assets::Create<ExecutionManager>("manager");
        // States may start as soon as Load is called. With true they wait until the world's data
        // is loaded, as StartAnewWithEachWorld shows.
        manager->_wait_on_user_data = false;
    }
    ExecutionState* Add(const std::string& key, std::vector<ExecutionState*> requirements = {},
                        bool auto_complete = false) {
        auto* state = Assets::Create<ExecutionState>(key);
        state->key = key;
        state->requirements = std::move(requirements);
        state->_auto_complete = auto_complete;
        manager->_execution_states.push_back(state);
        return state;
    }
    // Says what happens to all of them from now on.
    void Load() {
        // The callbacks are added before the manager loads, because states can start and even
        // complete within its Load. "+a" stands for the start of a, "-a" for its completion.
        for (ExecutionState* state : manager->_execution_states) {
            state->HasStarted("test", [=, this] { happened += "+" + state->key; });
            state->HasCompleted("test", [=, this] { happened += "-" + state->key; });
        }
        manager->Load();
    }
    // Reading empties the log, so each expectation sees only what has happened since the last one.
    std::string Happened() { return std::exchange(happened, {}); }

    ExecutionManager* manager;
    std::string happened;
};

TEST_F(ExecutionStatesTest, StartWhenAllThatTheyNeedIsComplete) {
    auto* a = Add("a");
    auto* b = Add("b", {a});
    auto* c = Add("c", {a, b});
    Add("d", {c}, true);
    Add("e", {b});
    Add("alone");
    Load();
    // "alone" needs nothing either, but it is not started: Load begins with a, the first in the
    // list.
    EXPECT_EQ(Happened(), "+a");
    a->Complete("test");
    EXPECT_EQ(Happened(), "-a+b");
    a->Complete("test");
    EXPECT_EQ(Happened(), "");
    b->Complete("test");
    // One completion can start several states, and they follow in the order of the list. d is not
    // among them, as it still needs c.
    EXPECT_EQ(Happened(), "-b+c+e");
    c->Complete("test");
    EXPECT_EQ(Happened(), "-c+d-d");
    c->HasCompleted("test", [this] { happened += "at once"; });
    EXPECT_EQ(Happened(), "at once");
}

TEST_F(ExecutionStatesTest, CanAllBeOverBeforeTheLoadIs) {
    auto* a = Add("a", {}, true);
    auto* b = Add("b", {a}, true);
    Add("c", {b});
    Add("d", {a}, true);
    Load();
    // A state that completes at once starts its followers before its own caller goes on. So the
    // whole branch of b, with c, comes before d, although d also needs only a.
    EXPECT_EQ(Happened(), "+a-a+b-b+c+d-d");
}

TEST_F(ExecutionStatesTest, CompleteBeforeItsStartLeadsNowhere) {
    auto* a = Add("a");
    auto* b = Add("b", {a});
    Add("c", {b});
    Load();
    // The completion of b is reported, but c does not follow from it. When a completes later, b is
    // not started any more, so the chain ends here.
    b->Complete("test");
    a->Complete("test");
    EXPECT_EQ(Happened(), "+a-b-a");
}

TEST_F(ExecutionStatesTest, StartAnewWithEachWorld) {
    auto* world = manager->_user_data_world = Assets::Create<UserDataWorldContainer>("world");
    manager->_wait_on_user_data = true;
    auto* a = Add("a", {}, true);
    for (int load = 0; load < 2; ++load) {
        // Everything is reset before the callbacks are added again in Load. The second round gives
        // the same log as the first, so no callback of the first round is left over.
        manager->Reset();
        a->Reset();
        world->data->Reset();
        Load();
        EXPECT_EQ(Happened(), "");
        manager->HasLoaded([this] { happened += "loaded"; });
        world->data->OnLoaded();
        EXPECT_EQ(Happened(), "loaded+a-a");
    }
    EXPECT_THROW(manager->Load(), AssetError) << "without a reset";
}

TEST_F(ExecutionStatesTest, ShowHowFarTheyAre) {
    auto* a = Add("a");
    auto* b = Add("b", {a});
    Rectangle& place = ScreenCanvas::New("Progress");
    place.object().SetActive(false);
    place.Add<CanvasGroup>();
    auto& progress = place.Add<ExecutionStateProgressPanel>();
    progress._execution_manager = manager;
    progress._canvas_group_controller = place.Add<CanvasGroupController>();
    progress._text = place.Add<Label>();
    place.object().SetActive(true);
    Load();
    a->Complete("test");
    EXPECT_EQ(progress._text->text(), "In Process\na: [started] [completed]\nb: [started] []\n");
    EXPECT_TRUE(progress._canvas_group_controller->is_active());
    b->Complete("test");
    EXPECT_FALSE(progress._canvas_group_controller->is_active());
}

TEST_F(ExecutionStatesTest, TellWhatIsWrongWithTheList) {
    // This first Load finds an empty list and has nothing to complain about. The complaint comes
    // from the second one, because "unlisted" exists as an asset but was never put into the
    // manager's list.
    Load();
    auto* unlisted = Assets::Create<ExecutionState>("unlisted");
    Add("a", {unlisted});
    manager->Load();
    EXPECT_EQ(Complaints(), "manager Adding state that has requirement that doesn't exist in dictionary");
}

}  // namespace

// The rules of steps, their window and their arrows, on steps that are made for it.
#include "economy/basic_conditions.h"
#include "engine/canvas/button.h"
#include "engine/data/json.h"
#include "engine/device/files.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_requests.h"
#include "input/external_data.h"
#include "scenes/shared/input.h"
#include "scenes/wiring.h"
#include "texts/common.h"
#include "tutorial/newcomer.h"
#include "tutorial/tutorial_rules.h"
#include "tutorial/tutorial_window.h"
#include "worlds/worlds.h"

namespace {

// Steps are built in memory here, with no tutorial of the game's own: Step makes and links them,
// Load hands them to Tutorial(), and each one that starts adds its key to shown. A test compares
// that string with the order it expects, so a step that is passed over is noticed because its key
// is missing.
struct TutorialStepsTest : Newcomer {
    PastTheTutorial past_the_real_one;

    // It ends at its button.
    TutorialStateData* Step(const std::string& key, std::vector<TutorialStateData*> after = {}) {
        auto* step = Assets::Create<TutorialStateData>(key);
        step->UpdateKey();
        step->text = key;
        step->show_exit_button = step->is_active_in_current_world = true;
        step->exit_conditions = {{Assets::Get<Condition>("condition_button_press")}};
        step->requirements = after;
        if (!after.empty())
            after.front()->paths.push_back(step);
        // The key is a reference to the caller's string, and the listener runs long after this
        // returns, so it has to hold a copy.
        step->OnStateStart.Add([=, this] { shown += key + " "; });
        return step;
    }
    static ConditionCount MoreGoldThan(float amount) {
        return {Assets::Get<Condition>("condition_currency_current"), Assets::Get<Requirement>("req_gold"), amount};
    }
    // The set needs only the roots, since further steps are found through the paths of those
    // before them. It replaces the world's own sets, and must be in place before Tutorial().Load()
    // reads them. The 0.3 s let the first step come up.
    void Load(std::vector<TutorialStateData*> roots) {
        auto* set = Assets::Create<TutorialStates>("set");
        set->list = std::move(roots);
        current_world->Value()->gameplay_data->tutorial_state_sets = {set};
        Tutorial().Load();
        Play(0.3);
    }
    // It ends only when no step is showing, so each step that comes up on the way needs its
    // button.
    void ConfirmAll() {
        while (!Showing().empty())
            Use("Tutorial/OK");
    }

    std::string shown;
};

// Of the roots, saved is done already and never shows, and urgent overtakes b although it is
// listed behind it. Gold is above -1 from the start, so fallen completes by its fallback without
// showing and lets behind_fallen through.
TEST_F(TutorialStepsTest, TakeTurnsAndEachComesOnce) {
    auto *a = Step("a"), *b = Step("b"), *urgent = Step("urgent"), *saved = Step("saved");
    urgent->skip_queue = true;
    auto* both = Step("both", {saved, b});  // it is registered before b
    // This is the second way to both, besides the path from saved that Step has made. Reaching it
    // twice is what the complaint about duplicate keys below is about.
    b->paths = {both};
    auto* fallen = Step("fallen", {a});
    fallen->fallback_conditions = {MoreGoldThan(-1)};
    // Step puts the new path on a, the first of its arguments. The next lines move it to fallen,
    // so that behind_fallen can be reached only through a step that falls back, while it still
    // requires both.
    Step("behind_fallen", {a})->requirements = {fallen, a};
    fallen->paths = {a->paths.back()};
    a->paths.pop_back();
    auto* at_once = Step("at_once", {both});
    // With no exit conditions it is over as soon as it has started. Its 2 s afterwards and the 2 s
    // that late waits beforehand add up to 4: nothing shows after 3, and late is there after one
    // more.
    at_once->exit_conditions.clear();
    at_once->delay_after_step = 2;
    Step("late", {at_once, Assets::Get<TutorialStateData>("t_dawn")})->delay_before_step = 2;  // of no set
    save_persistent->data->tutorial_states.Set("saved", true);
    // No step has this key. Loading must put up with it in silence, for the complaint below is
    // about both alone.
    save_persistent->data->tutorial_states.Set("gone", false);

    Load({saved, a, b, urgent});
    EXPECT_EQ(Complaints(),
              "TutorialManager Duplicate keys found in tutorial states: both. This might cause issues "
              "with state management.");
    ConfirmAll();
    EXPECT_EQ(shown, "a urgent b behind_fallen both at_once ");
    Play(3);
    EXPECT_EQ(Showing(), "");
    Play(1);
    EXPECT_EQ(Showing(), "late");
    const ConditionCount done{Assets::Get<Condition>("condition_tutorial_state"),
                              Assets::Create<RequirementTutorial>("req_late")};
    // paths[0] is late, since at_once is the first requirement it was made with.
    static_cast<RequirementTutorial*>(done.requirement)->tutorial_state = at_once->paths[0];
    // Showing is not enough for this condition: it is met only once the step has been confirmed.
    EXPECT_FALSE(done.IsMet());
    ConfirmAll();
    EXPECT_TRUE(done.IsMet() && save_persistent->data->tutorial_states.Get("late"));
}

// The first 15 gold meet both conditions of more than 10, but not the 20 that overtaken waits for,
// so it completes by its fallback and never starts. The same gold ends hidden and brings plain,
// and 20 more pass the 30 that plain needs.
TEST_F(TutorialStepsTest, WaitForTheirConditionsAndDressTheWindow) {
    auto *overtaken = Step("overtaken"), *hidden = Step("hidden"), *plain = Step("plain", {hidden});
    overtaken->entrance_conditions = {MoreGoldThan(20)};
    overtaken->fallback_conditions = hidden->exit_conditions = {MoreGoldThan(10)};
    hidden->passthrough = true;
    plain->show_exit_button = false;
    plain->exit_conditions = {MoreGoldThan(30)};
    auto* rich = Step("rich", {plain});
    rich->title = "Title";
    // The empty second term must be skipped: the window reads one OK for the term and one for the
    // button.
    rich->terms = {Assets::Create<TutorialTermData>("term"), nullptr};
    rich->terms[0]->td_text = td_ok;
    // The file is read over a step that is already set up. What it doesn't mention stays, as the
    // title shows further down.
    const std::string file = Files::DataFolder() + "/rich.json";
    Files::Write(file, R"({"notification_game_event": "show_notification",
        "notification_contents": {"description": "Well done", "icon": "icon_gift", "style": "Short"}})");
    EXPECT_TRUE(Json::ReadFile(file, *rich).empty());

    Load({overtaken, hidden});
    EXPECT_FALSE(Sees("Tutorial/Window") || Sees("Tutorial/Block"));
    gold->Add(15);
    Play(1.2);
    EXPECT_EQ(Read("Tutorial/Window"), "plain");
    // WhyNot tells what keeps a tap from its target and is empty if nothing does, so any answer
    // here means that the window itself doesn't take the tap.
    EXPECT_NE(WhyNot("Tutorial/Window"), "") << "taps pass through";
    gold->Add(20);
    Play(0.5);
    EXPECT_EQ(shown, "hidden plain rich ");
    EXPECT_TRUE(overtaken->has_completed);
    EXPECT_EQ(Read("Tutorial/Window"), "Title; rich; OK; OK");
    EXPECT_TRUE(Sees("Well done"));
    EXPECT_NE(WhyNot("For sale/Sign"), "") << "a window with a button holds taps back";

    auto& window = Find<TutorialWindow>("Tutorial/Window");
    // It has to be noted before the bounce, which moves this very position.
    const Vec3 home = window.object().local_position();
    window.Bounce(false);
    Play(1);
    // After a second the window is about 30 above its place. The long wait then shows that the
    // bounce ends where it began, with no drift left over.
    EXPECT_NEAR(window.object().local_position().y, home.y + 30, 0.5);
    Play(20);
    EXPECT_NEAR(window.object().local_position().y, home.y, 0.01);
}

TEST_F(TutorialStepsTest, AnArrowAtAWidgetGoesWithAPressAndAnEntryWithItsStep) {
    auto *first = Step("first"), *second = Step("second", {first});
    SceneObject& gear = Find("Top bar/Settings");
    // The object sleeps while components are put on it, so that none of them starts before its
    // fields are filled.
    gear.SetActive(false);
    auto& target = Put<ArrowTarget>(gear);
    target._state_to_trigger_on = first;
    target._show_arrow = show_widget_arrow;
    target._buttons_to_dismiss_on_click = {gear.Get<Button>()};
    auto& going = Put<ShowOnTutorialState>(gear);
    going._state_to_show_on = first;
    going._state_to_hide_on = second;
    going._hide_comes_second = true;
    gear.Add<CanvasGroup>();
    going._canvas_group_controller = gear.Add<CanvasGroupController>();
    gear.SetActive(true);
    Play(0.1);

    Load({first});
    EXPECT_EQ(Find("Loose arrow").position(), gear.position());
    EXPECT_TRUE(Sees("Loose arrow"));
    // The press takes the arrow away while the step goes on: its own button is pressed only
    // further down.
    Use(gear);
    EXPECT_FALSE(Sees("Loose arrow"));
    Use("td_settings/Close");
    // Called for its side effect: it hands over the events so far, and the check below sees only
    // those that come with the end of the step. The arrow is gone by then and must not be
    // dismissed again.
    Raised();
    Use("Tutorial/OK");
    EXPECT_EQ(Raised().find("dismiss_arrow"), std::string::npos);
    EXPECT_FALSE(Sees(gear));
}

// Two ways to leave an arrow behind: its step ends before its delay has run out, or the plant it
// points at goes and its object is used again.
TEST_F(TutorialStepsTest, NoArrowIsLeftBehind) {
    auto *quick = Step("quick"), *merging = Step("merging", {quick});
    auto* late = Assets::Create<BouncingArrowTargetData>("late");
    late->state_to_trigger_on = quick;
    late->delay_to_show = 2;
    auto* at_tulips = Assets::Get<BouncingArrowFloraTargetData>("t_merge_arrow");
    at_tulips->state_to_trigger_on = merging;
    OpenSections(1);
    for (Coord cell : {Coord{8, 8}, Coord{9, 8}})
        spawn_flora->Raise("test", PlantedFloraRequest{Kind("tulip_1"), PlaceOf(cell)});
    Play(1);
    // Only one of the two tulips is ripe, which is why a single arrow is expected below.
    PlantAt({8, 8})->ForceMature();
    CloseAllNews();

    Load({quick});
    auto& on_screen = Put<BouncingArrowTargetController>(Find("Top bar/Settings"));
    on_screen._data = late;
    on_screen._show_arrow = show_screen_arrow;
    on_screen._execution_state = es_tutorial;
    // The second manager sits on the same object as the garden's own and shares its pool and its
    // event, but knows only the tulip target.
    auto &real = Find<BouncingArrowFloraManager>("Garden"), &finder = Put<BouncingArrowFloraManager>(real.object());
    finder._target_data = {at_tulips};
    finder._object_pooler = real._object_pooler;
    finder._show_arrow = real._show_arrow;
    Play(0.3);
    Use("Tutorial/OK");  // before its arrow has come
    Play(2);
    SceneObject* ripe = &PlantAt({8, 8})->object();
    ASSERT_EQ(Pointed(), std::vector{ripe});

    // Its object serves the next plant.
    PlantAt({8, 8})->Remove(false);
    Play(2);
    spawn_flora->Raise("test", PlantedFloraRequest{Kind("tulip_1"), PlaceOf({10, 8})});
    Play(1);
    // Were this another object, the check for arrows after it would prove nothing.
    ASSERT_EQ(&PlantAt({10, 8})->object(), ripe);
    EXPECT_TRUE(Pointed().empty());
}

struct TutorialDebugPanelTest : Newcomer {
    void Start() override {
        // The test mode has to be on while the game starts, and not just afterwards. A listener
        // switches it on at the first channel raised during the start, and is removed at the end
        // so that later events leave the setting alone.
        const auto testing = channel_raised.Add([](const Asset&) { external_data->test_mode = true; });
        Newcomer::Start();
        channel_raised.Remove(testing);
    }
};

TEST_F(TutorialDebugPanelTest, ListsTheLiveSteps) {
    // Folded, the panel reads as empty, so it has to be unfolded before its steps can be looked
    // for.
    EXPECT_EQ(Read("Live steps"), "");
    Use("Live steps/Fold");
    EXPECT_TRUE(Says("Live steps", "t_sign"));
    OpenSections(1);
    EXPECT_TRUE(Says("Live steps", "t_hello"));
    EXPECT_FALSE(Says("Live steps", "t_sign"));
    Use("Live steps/Fold");
    EXPECT_EQ(Read("Live steps"), "");
}

}  // namespace

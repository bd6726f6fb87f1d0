/*
 * Checks how panels fade, tell their listeners, close one another and carry canvases and their
 * order in a row along with them. All tests but the one about taps make their panels with
 * NewPanel, whose listeners write to one shared string: plus signs for showing, minus signs for
 * hiding, doubled once it is done, and "gone" when the fade is over. Heard hands out that string
 * and empties it, so a check sees just what was told since the last one.
 */
#include "ui/panels/panels.h"

#include "engine/canvas/button.h"
#include "engine/device/input.h"
#include "persistence/execution_states.h"
#include "support/engine_test.h"

namespace {

struct PanelsTest : EngineTest {
    CanvasGroupController& NewPanel(const std::string& name, std::function<void(CanvasGroupController&)> set = {}) {
        SceneObject& object = SceneObject::New(name);
        // The object stays inactive until the listeners are added and set has run. Otherwise the
        // first state would be told to nobody, and _start_active would come too late.
        object.SetActive(false);
        object.Add<CanvasGroup>();
        auto& panel = object.Add<CanvasGroupController>();
        panel.OnBeforeShow.Add([this, name] { heard += name + "+ "; });
        panel.OnAfterShow.Add([this, name] { heard += name + "++ "; });
        panel.OnBeforeHide.Add([this, name] { heard += name + "- "; });
        panel.OnAfterHide.Add([this, name] { heard += name + "-- "; });
        panel.OnAfterHideAnimation.Add([this, name] { heard += name + "gone "; });
        if (set)
            set(panel);
        object.SetActive(true);
        return panel;
    }
    std::string Heard() { return std::exchange(heard, {}); }
    static float Alpha(const CanvasGroupController& panel) { return panel.object().Get<CanvasGroup>()->alpha(); }

    std::string heard;
};

TEST_F(PanelsTest, FadeAndTell) {
    auto& panel = NewPanel("p");
    EXPECT_EQ(Heard(), "p- p-- ") << "the first state is applied and told";
    // "gone" waits for the end of the fade, even for a panel that was never shown.
    RunSeconds(0.3);
    EXPECT_EQ(Heard(), "pgone ");
    panel.SetActive(false);
    EXPECT_EQ(Heard(), "") << "hidden already";

    panel.SetActive(true);
    RunSeconds(0.1);
    EXPECT_GT(Alpha(panel), 0);
    EXPECT_LT(Alpha(panel), 1);
    panel.SetActive(false);
    EXPECT_FALSE(panel.object().Get<CanvasGroup>()->interactable) << "a second tap must not count";
    panel.SetActive(true);
    // Showing is told again for a panel that is shown already, while hiding a hidden one is
    // silent. No "gone" is heard in between, because the fade was turned round before its end.
    panel.SetActive(true);
    RunSeconds(0.3);
    EXPECT_EQ(Heard(), "p+ p++ p- p-- p+ p++ p+ p++ ") << "shown again before it was gone";
    EXPECT_EQ(Alpha(panel), 1);

    // The second argument skips the fade: all three messages come and alpha is 0 before the call
    // returns.
    panel.SetActive(false, true);
    EXPECT_EQ(Heard(), "p- p-- pgone ");
    EXPECT_EQ(Alpha(panel), 0);
}

// Else it would take a tap that was meant for what lies below it.
TEST_F(PanelsTest, WhatOpensByItselfTakesNoTapInItsFirstSecond) {
    Rectangle& screen = ScreenCanvas::New("Screen");
    auto& open = screen.New("Open").At(Spot::kBottomLeft, {200, 200}).Add<Button>();
    Rectangle& place = screen.New("Results").At(Spot::kTopRight, {200, 200});
    place.Add<CanvasGroup>();
    auto& results = place.Add<CanvasGroupController>();
    auto& again = place.Add<Button>();
    again.on_click.Add([this] { heard += "again "; });
    auto tap = [](Button& button) {
        // A real press at the button's centre, turned into pointer coordinates, so the tap passes
        // through the same checks as a player's.
        Input::PointerDown(button.rectangle().ToPointer(button.rectangle().rect().Center()));
        RunFrame();
        Input::PointerUp();
        RunFrame();
    };
    tap(open);  // which has nothing to do with it
    results.SetActive(true);
    // The taps come about 0, 0.5 and 1 second after the panel opened. The first two are swallowed
    // and the third, just past the second, counts.
    for (const char* expected : {"", "", "again "}) {
        tap(again);
        EXPECT_EQ(Heard(), expected);
        RunSeconds(0.5);
    }
    results.SetActive(false);
    RunSeconds(0.5);
    // Now the panel is opened from within the handling of a tap, so it needs no waiting time and
    // the very next tap counts.
    open.on_click.Add([&] { results.SetActive(true); });
    tap(open);
    tap(again);
    EXPECT_EQ(Heard(), "again ") << "the player has opened it";
}

TEST_F(PanelsTest, ExclusiveOnesCloseOneAnother) {
    auto* close_others = Assets::Create<GameEventData>("close_others");
    Ref<CanvasGroupController> panels[3];
    for (int i = 0; i < 3; ++i) {
        panels[i] = NewPanel(std::to_string(i));
        panels[i]->object().Add<ExclusiveCanvasGroup>()._close_other_exclusive_canvas_groups = close_others;
    }
    // The link is set on one side only. Panel 1 stays when panel 2 opens because it names panel 2;
    // panel 0 has no such link and closes when panel 1 opens.
    panels[1]->object().Get<ExclusiveCanvasGroup>()->_linked_menus_to_keep_open = {panels[2]};
    RunFrame();
    panels[0]->SetActive(true);
    panels[1]->SetActive(true);
    panels[2]->SetActive(true);
    EXPECT_FALSE(panels[0]->is_active());
    EXPECT_TRUE(panels[1]->is_active() && panels[2]->is_active());
    // Raised by something that is no panel, the event closes them all, linked or not.
    close_others->Raise("a tap on nothing", nullptr);
    EXPECT_FALSE(panels[1]->is_active() || panels[2]->is_active());
}

TEST_F(PanelsTest, CanvasesAreOffWhileSomethingBlocksThem) {
    auto* photo = Assets::Create<SharedBool>("photo");
    SceneObject& screens = SceneObject::New("Screens");
    screens.SetActive(false);
    auto& toggle = screens.Add<MasterCanvasToggle>();
    toggle._blockers = Assets::Create<SharedBools>("blockers");
    // The canvases go off while a value in this list is true, but only once _es_final is complete.
    toggle._blockers->value.Add(photo);
    toggle._es_final = Assets::Create<ExecutionState>("final");
    auto add = [&](const char* name) { return &ScreenCanvas::New(name, &screens).Add<CanvasController>(); };
    CanvasController *map = add("map"), *chat = add("chat");
    screens.SetActive(true);
    RunFrame();
    chat->SetActive(false);
    auto shown = [&] {
        std::string names;
        for (CanvasController* canvas : {map, chat})
            if (canvas->object().Get<Canvas>()->enabled())
                names += canvas->object().name() + " ";
        return names;
    };
    photo->SetValue(true);
    EXPECT_EQ(shown(), "map ") << "the world has not started yet";
    toggle._es_final->Complete("test");
    // The value is true already. It is set again so that the toggle hears of it now that the state
    // is complete.
    photo->SetValue(true);
    EXPECT_EQ(shown(), "");
    // A canvas shown while blocked stays off, but the wish is kept: chat appears together with map
    // as soon as the photo is over.
    chat->SetActive(true);
    EXPECT_EQ(shown(), "");
    photo->SetValue(false);
    EXPECT_EQ(shown(), "map chat ");

    auto& panel = NewPanel("panel", [](CanvasGroupController& panel) { panel._start_active = true; });
    auto& all = SceneObject::New("All").Add<HideUIManager>();
    all._canvases_to_hide = {map, chat};
    all._canvas_groups_to_hide = {panel};
    // The first toggle hides what is listed, the second brings it back.
    all.ToggleUIHidden();
    EXPECT_EQ(shown(), "");
    EXPECT_FALSE(panel.is_active());
    all.ToggleUIHidden();
    EXPECT_EQ(shown(), "map chat ");
    EXPECT_TRUE(panel.is_active());
}

TEST_F(PanelsTest, ACanvasIsOnWithItsPanel) {
    auto& panel = NewPanel("panel");
    auto& follower = panel.object().Add<CanvasGroupControllerExtended>();
    follower.canvas = ScreenCanvas::New("Canvas").object().Get<Canvas>();
    RunFrame();
    // The canvas follows within the call, with no frame in between.
    for (bool shown : {false, true, false}) {
        panel.SetActive(shown);
        EXPECT_EQ(follower.canvas->enabled(), shown);
    }
}

TEST_F(PanelsTest, ShownOnesStandAheadOfHiddenOnes) {
    SceneObject& row = SceneObject::New("Row");
    auto& order = row.Add<CanvasGroupOrderManager>();
    for (const char* name : {"a", "b", "c"}) {
        // Compares the first letter of the name, so a and c start shown and b hidden.
        auto& panel = NewPanel(name, [=](CanvasGroupController& panel) { panel._start_active = *name != 'b'; });
        panel.object().SetParent(&row);
        order._canvas_group_controllers.push_back(panel);
    }
    auto names = [&] {
        std::string names;
        for (SceneObject* panel : row.children())
            names += panel->name();
        return names;
    };
    RunFrame();
    EXPECT_EQ(names(), "acb");
    order._canvas_group_controllers[0]->SetActive(false);
    // A panel that hides keeps its place until its fade is over, and only then moves behind the
    // shown ones.
    EXPECT_EQ(names(), "acb") << "it still fades";
    RunSeconds(0.3);
    EXPECT_EQ(names(), "cab");
    order._canvas_group_controllers[1]->SetActive(true);
    // Showing moves a panel at once. b goes right behind c, which is still shown, and ahead of the
    // hidden a; it doesn't return to its first place between them.
    EXPECT_EQ(names(), "cba");
}

}  // namespace

// From a finger on the glass to the feature that owns what is under it.
#include "scenes/input/input.h"

#include "engine/canvas/canvas.h"
#include "engine/canvas/pointer_events.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "engine/render/line_renderer.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/sprite.h"
#include "framework/garden_layers.h"
#include "input/avatar_controls.h"
#include "input/camera_tools.h"
#include "input/outlines.h"
#include "input/player_input.h"
#include "input/screen_sleep.h"
#include "scenes/kit/look.h"
#include "scenes/shared/screens.h"
#include "support/garden_test.h"
#include "tutorial/tutorial_arrows.h"
#include "tutorial/tutorial_state.h"
#include "ui/messages/reward_alerts.h"
#include "ui/panels/panels.h"
#include "worlds/worlds.h"

namespace {

// Written by the handlers below and emptied by Heard(). It outlives a single test, which is why
// SetUp clears it.
std::string heard;

class Gnome : public Component {};

class GnomeTaps : public SceneObjectInteractionManager<Gnome> {
public:
    void HandleObjectTapped(Gnome& gnome, const InteractionModeAction&) override { heard += gnome.name() + " "; }
    void HandleObjectPressed(Gnome&, const InteractionModeAction&) override { heard += "pressed "; }
    // Asked before a tap but not before a press: a shy gnome still adds its "pressed ", yet it is
    // neither tapped nor offered in the ring.
    bool IsInteractionAllowed(Gnome& gnome) override { return gnome.name() != "shy"; }
};

// At a place of the screen where a new garden has nothing but mist.
struct TapsTest : GardenTest {
    void SetUp() override {
        GardenTest::SetUp();
        heard.clear();
        pixel = Vec2(Window::Size()) * Vec2(0.7f, 0.3f);
        auto& router = Find<InputInteractionManager>("InputInteractionManager");
        taps = &Put<GnomeTaps>(router.object());
        taps->sprite = Sprites::Find("icon_star");
        // A manager without an action for the current mode lets taps pass, so this has to come
        // before any test taps.
        taps->AddAction(mode_default, nullptr);
        // The router asks the managers in this list, so without this line no gnome would hear of a
        // tap.
        router._interaction_mode_managers.push_back(taps);
        Play(2);  // the first start has more to say
        // Throws away what the start has raised, so that tests can compare the events exactly.
        Raised();
    }
    // Under the finger, so far from the camera.
    SceneObject& AddGnome(const char* name, float distance, Layer layer = kFloraLayer) {
        SceneObject& gnome = SceneObject::New(name);
        gnome.Add<Gnome>();
        gnome.Add<BoxCollider>();
        gnome.SetLayer(layer);
        // Placed on the ray through the current pixel, so it is under the finger only as long as
        // neither the pixel nor the camera changes. The distance decides which of several gnomes
        // is in front.
        gnome.SetPosition(Camera::Base()->RayThrough(pixel).At(distance));
        return gnome;
    }
    // Takes the text and empties it in one go, so each call tells what has come since the last.
    std::string Heard() { return std::exchange(heard, {}); }
    Vec3 Axis() { return Find("Camera axis").position(); }

    Vec2 pixel;
    GnomeTaps* taps = nullptr;
};

TEST_F(TapsTest, APressIsATapALongPressOrADrag) {
    Tap(pixel);
    EXPECT_EQ(Raised(), "mouse_button_down mouse_button_up close_other_exclusive_canvas_groups");
    AddGnome("gnome", 20);
    const std::string press = "mouse_button_down input_game_objects_selected_down ";
    Tap(pixel);
    EXPECT_TRUE(Raised().starts_with(press + "mouse_button_up input_game_objects_selected_up"));
    EXPECT_EQ(Heard(), "pressed gnome ");
    // At 1.2 s the press counts as long and ends in a deselection, not in a tap. That is why the
    // record below holds one "pressed " for this and one for the drag, but no name.
    Hold(pixel, 1.2);
    EXPECT_EQ(Raised(), press + "mouse_button_up input_game_object_deselected_long_data");
    Drag(pixel, {-60, 0});
    EXPECT_TRUE(Raised().starts_with(press + "input_is_dragging input_drag_data"));
    EXPECT_EQ(Heard(), "pressed pressed ");

    Tap("Settings");
    EXPECT_EQ(Raised().find("mouse_button_up"), std::string::npos) << "the interface took it";
}

TEST_F(TapsTest, APinchEndsInNoTapAndNothingZoomsThroughAPanel) {
    AddGnome("gnome", 20);
    // Each pair says which finger lifts last and how many frames lie between the two. With the
    // fingers 1 and 2, the other one is 3 - last.
    for (auto [last, frames_between] : {std::pair{1, 1}, {1, 5}, {2, 1}, {2, 5}}) {
        for (int finger : {1, 2}) {
            Input::PointerDown(pixel + Vec2(finger, 0), finger);
            RunSeconds(0.05);
        }
        Input::PointerUp(3 - last);
        for (int frame = 0; frame < frames_between; ++frame)
            RunFrame();
        Input::PointerUp(last);
        RunSeconds(0.05);
        EXPECT_EQ(Heard().find("gnome"), std::string::npos) << last << " " << frames_between;
    }

    Tap("Menu/Worlds");
    Play(0.5);
    // Empties the record after the panel has opened, so that a zoom found below could come only
    // from the wheel or the pinch.
    Raised();
    TurnWheel("td_land tab", -3);
    Pinch("td_land tab", 1.5f);
    EXPECT_EQ(Raised().find("input_zoom_data"), std::string::npos);
}

TEST_F(TapsTest, ADoubleTapHitsNothingThatItsFirstTapBrings) {
    const Vec2 gifts = Find("Gift button/Open").position();
    for (double gap : {0.0, 0.1, 0.3}) {
        // The first round opens the gifts and the second hits the same pixel, where something new
        // may have appeared. The panel must still offer its gift afterwards, for each of the three
        // gaps.
        for (int taps = 0; taps < 2; ++taps) {
            Input::PointerDown(gifts);
            RunFrame();
            Input::PointerUp();
            RunFrame();
            RunSeconds(gap);
        }
        Play(0.5);
        EXPECT_TRUE(Says("Panels/Gifts", "Tap to collect")) << gap;
        Tap("Gifts/Close");
        Play(0.5);
    }
}

TEST_F(TapsTest, NewsAreTappedAwayAtOnce) {
    show_notification->Raise("test", RewardAlertInfo("Good news", nullptr));
    RunUntil([&] { return Sees("Good news"); }, 0.5);
    // The protection against double taps that the test above relies on must not cover news.
    EXPECT_FALSE(PointerEvents::IsTooSoon(Find("Good news").position())) << "they are gone after a second";
    Use("Good news");
    EXPECT_FALSE(Sees("Good news"));
}

TEST_F(TapsTest, FingersComeAndGoInAnyOrder) {
    constexpr int kThumb = 9;  // on a button
    const Vec2 button = Find("Settings").position();
    // Fingers in the garden stand 120 pixels apart, each further left by its number, while the
    // thumb rests on a button.
    auto place = [&](int finger) { return finger == kThumb ? button : pixel - Vec2(120 * finger, 0); };
    auto down = [&](std::initializer_list<int> fingers) {
        for (int finger : fingers)
            Input::PointerDown(place(finger), finger);
        RunFrame();
    };
    auto up = [](std::initializer_list<int> fingers) {
        for (int finger : fingers)
            Input::PointerUp(finger);
        RunFrame();
    };
    // Follows the ray to the height 0. From an eye 20 up with a direction of -0.5 in y, that is 20
    // / 0.5 = 40 units along. The camera must look downward, or there is no such point.
    auto ground_at = [](Vec2 pixel) {
        const Ray ray = Camera::Base()->RayThrough(pixel);
        return ray.At(-ray.origin.y / ray.direction.y);
    };

    // Each pair names the finger that stays down and the way to get there: two fingers pressed in
    // the same frame, the first one staying, and the last one staying.
    const std::pair<int, std::function<void()>> kLeft[] = {
        {2,
         [&] {
             down({1, 2}), RunFrame(), up({1});
         }},
        {1,
         [&] {
             down({1}), down({2}), down({3}), up({2, 3});
         }},
        {3,
         [&] {
             down({1}), down({2}), down({3}), up({1, 2});
         }},
    };
    for (const auto& [finger, gesture] : kLeft) {
        // Measured before any finger goes down. The same ground must be under the remaining finger
        // when the others have left and again after it has moved by 60 pixels.
        const Vec3 held = ground_at(place(finger));
        gesture();
        RunFrame();
        EXPECT_LT(glm::distance(ground_at(place(finger)), held), 0.01f) << "the view has jumped to finger " << finger;
        Input::PointerMove(place(finger) + Vec2(0, 60), finger);
        RunFrame();
        EXPECT_LT(glm::distance(ground_at(place(finger) + Vec2(0, 60)), held), 0.01f) << "and follows it";
        up({finger});
    }

    const std::function<void()> kLetsGo[] = {[&] {
                                                 down({1}), down({2}), up({1, 2});
                                             },
                                             [&] { down({1}), down({kThumb}), up({1}), RunFrame(); }};
    // In the first case both garden fingers lift in one frame; in the second the thumb still holds
    // its button. Either way the release in the garden must be reported.
    for (const auto& gesture : kLetsGo) {
        Raised();
        gesture();
        EXPECT_NE(Raised().find("mouse_button_up"), std::string::npos) << "what a finger held in the garden";
        up({kThumb});
    }
}

TEST_F(TapsTest, ADragThatOutlastsTheCamerasMoveDoesNotPullItBack) {
    Input::PointerDown(pixel);
    RunFrame();
    Input::PointerMove(pixel + Vec2(60, 0));
    // The finger stays down and off its starting point while the camera travels, so a drag that
    // still held on to the old ground would draw the view back.
    move_camera_to_position->Raise("test", Vec3(3, 0, -3));
    RunSeconds(1.2);
    EXPECT_LT(glm::distance(Axis(), Vec3(3, 0, -3)), 0.05f);
}

TEST_F(TapsTest, WhatHidesAWorkerGetsAHole) {
    auto& wall = AddGnome("wall", 10, kBasesLayer).Add<MeshRenderer>();
    // At 5 the worker is nearer to the camera than the wall at 10 and nothing hides him. At 20 he
    // is behind it, and only then may the wall get a material with a hole.
    SceneObject& worker = AddGnome("worker", 5);
    object_to_monitor_for_transparency->Raise("test", &worker);
    RunFrame();
    EXPECT_EQ(wall.shared_material(), Material::Get("model")) << "he stands before it";
    worker.SetPosition(Camera::Base()->RayThrough(pixel).At(20));
    RunFrame();
    EXPECT_EQ(wall.shared_material()->GetFloat("_cutout_size"), 0.1f);
}

TEST_F(TapsTest, AnyObjectCanBeSelectedAndAPressProbed) {
    struct Selector : UntypedSceneObjectInteractionManager {
        void HandleObjectTapped(SceneObject& tapped, const InteractionModeAction&) override { marks->Set(&tapped); }
        void HandleObjectDeselected() override { marks->Remove(false); }
        void HandleObjectPressed(SceneObject& pressed, const InteractionModeAction&) override {
            heard += pressed.name();
        }
        SelectionManager* marks = nullptr;
    };
    SceneObject &gnome = AddGnome("gnome", 20), &marker = SceneObject::New("Marker");
    auto& selector = Put<Selector>(SceneObject::New("Selector"));
    selector.marks = &selector.object().Add<SelectionManager>();
    selector.marks->_base_highlight = marker;
    auto& probe = selector.object().Add<LevelDesigner>();
    probe._main_camera = Camera::Base();
    probe._layer = kFloraLayer;
    RunFrame();

    // Without an action for the current mode, setting a target does nothing. The same call works
    // further down, once the action has been added.
    selector.Set(&gnome);
    EXPECT_FALSE(marker.active()) << "this mode has no action";
    selector.AddAction(mode_default, nullptr);
    // The one source of the "gnome" expected below: neither setting the target nor the plain
    // number that follows counts as a press.
    selector.MouseButtonDown(&gnome);
    selector.Set(&gnome);
    selector.Set(7);
    EXPECT_EQ(Heard(), "gnome");
    EXPECT_TRUE(marker.active() && marker.parent() == &gnome);
    // The marker had been hung on the chosen object, and it must return to its own manager. Left
    // there, it would share that object's fate.
    selector.Deselect();
    EXPECT_TRUE(!marker.active() && marker.parent() == &selector.object());

    Log::Written().Add(&probe, [](const LogLine& line) {
        // The probe sits on the object of this name, and the filter keeps lines about others from
        // overwriting what it wrote.
        if (line.about == "Selector")
            heard = line.text;
    });
    Tap(pixel);
    EXPECT_TRUE(heard.starts_with(Format("MouseButtonDown hit?{0}", true))) << heard;
}

TEST_F(TapsTest, OnlyAPlayerWhoIsThereSavesToTheCloud) {
    // The round without a touch has to come first, as a single tap is enough to count as being
    // there.
    for (bool is_there : {false, true}) {
        if (is_there)
            Tap(pixel);
        // Called after the tap, so only what the following 62 s raise is looked at.
        Raised();
        Play(62);
        EXPECT_EQ(Raised().find("send_cloud_save_data") != std::string::npos, is_there);
    }
}

TEST_F(TapsTest, SeveralThingsUnderAFingerOpenTheRing) {
    AddGnome("near", 15, kBasesLayer);
    AddGnome("shy", 18);
    SceneObject& far = AddGnome("far", 21);
    Tap(pixel);
    Play(0.5);
    // All three hear the press, the shy one too, but only the two that allow it get a slot.
    EXPECT_EQ(Heard(), "pressed pressed pressed ");
    const std::vector<SceneObject*> slots = Find("Which one").FindBelow("Slots")->children();
    EXPECT_EQ(std::ranges::count(slots, true, &SceneObject::active), 2);
    // The second slot holds the nearer gnome: the order goes by layer first, and its layer comes
    // after that of the flora.
    Tap(*slots[1]);
    Play(0.5);
    EXPECT_EQ(Heard(), "near ") << "plants come before buildings";
    EXPECT_FALSE(Sees(*slots[0]));

    Tap(pixel);
    Play(0.5);
    // Switched off while the ring still shows it, so the choice has to check again that its object
    // is there.
    far.SetActive(false);
    Heard();
    Tap(*slots[0]);
    Play(0.5);
    EXPECT_EQ(Heard(), "") << "it has left while the ring was open";

    far.SetActive(true);
    // Each switch is turned over for one tap and then back. With either of them the tap goes
    // straight to the first in the ring's order, which is the far one on the flora layer.
    for (bool* without_ring : {&taps->_auto_interact, &mode_default->allow_multi_interact}) {
        *without_ring = !*without_ring;
        Tap(pixel);
        EXPECT_EQ(Heard(), "pressed pressed pressed far ");
        *without_ring = !*without_ring;
    }
}

TEST_F(TapsTest, TheRingStaysWithinReachAndIsNoSecondTap) {
    // Places near the four sides of the screen, where a ring centred on the finger would not fit.
    for (Vec2 edge : {Vec2(40, 900), Vec2(1060, 700), Vec2(700, 1680), Vec2(600, 320)}) {
        pixel = edge;
        std::vector<SceneObject*> gnomes;
        for (int i = 0; i < 6; ++i)
            gnomes.push_back(&AddGnome("gnome", 12 + 2 * float(i)));
        Tap(pixel);
        Play(0.4);
        const std::vector<SceneObject*> slots = Find("Which one").FindBelow("Slots")->children();
        for (SceneObject* slot : slots)
            EXPECT_EQ(WhyNot(*slot), "") << edge.x << " " << edge.y;
        Heard();
        // 0.4 s after the ring opened, a tap at the same place may still belong to the first one.
        // A second later a tap on a slot does count.
        Input::PointerDown(pixel);
        RunFrame();
        Input::PointerUp();
        RunFrame();
        EXPECT_EQ(Heard().find("gnome"), std::string::npos) << "a slow double tap chooses nothing";
        Play(1);
        Tap(*slots[0]);
        EXPECT_EQ(Heard(), "gnome ");
        Play(0.5);
        // Without this the next place would have the gnomes of the last one in the world as well.
        for (SceneObject* gnome : gnomes)
            Destroy(gnome);
    }
}

TEST_F(TapsTest, TheRingMakesWayForAnArrowAtAnythingElse) {
    SceneObject &near = AddGnome("near", 15), &far = AddGnome("far", 21), &other = SceneObject::New("other");
    Tap(pixel);
    Play(0.5);
    // The two that the ring offers come first, because the last one closes it and nothing opens it
    // again.
    for (SceneObject* pointed : {&near, &far, &other}) {
        const auto* ring = Find("Which one").Get<CanvasGroupController>();
        EXPECT_TRUE(ring->is_active()) << "before the one at " << pointed->name();
        show_world_arrow->Raise("test",
                                BouncingArrowData{Assets::Get<BouncingArrowTargetData>("t_fairy_arrow"), *pointed});
        EXPECT_EQ(ring->is_active(), pointed != &other);
    }
}

TEST_F(TapsTest, ModesAndTheTutorialSayWhatATapReaches) {
    SceneObject& gnome = AddGnome("gnome", 20);
    auto* step = taps->_allow_after_tutorial_state = Assets::Create<TutorialStateData>("step");
    // With this set, a manager whose tutorial step is not complete hears nothing, not even the
    // press.
    current_world->Value()->gameplay_data->restrict_actions_based_on_tutorial = true;
    Tap(pixel);
    EXPECT_EQ(Heard(), "");
    step->HandleComplete();

    // The wall is behind the gnome, at 22 against 20, and still blocks it: a blocking layer under
    // the finger counts at any depth.
    AddGnome("wall", 22, kDefaultLayer);
    mode_default->blocking_layers = {kDefaultLayer};
    Tap(pixel);
    EXPECT_EQ(Heard(), "");
    // A permissive layer outweighs a blocking one, so the gnome is reached although the wall is
    // still there.
    mode_default->permissive_layers = {kFloraLayer};
    Tap(pixel);
    EXPECT_EQ(Heard(), "pressed gnome ");

    auto* still = Assets::Create<InteractionMode>("still");
    // The mode lets the flora be hit, but the gnomes have no action for it, so taps stay without
    // effect.
    still->layers = {kFloraLayer};
    still->allow_camera_movement = false;
    // Set before the mode changes, because the change itself has to put the outline out.
    line_renderer_highlight_manager->SetHighlight(gnome, Box(), HighlightState::Tutorial, false);
    current_interaction_mode->SetInteractionMode(still);
    Play(0.5);
    EXPECT_EQ(line_renderer_highlight_manager->StateOf(gnome), HighlightState::Off);
    EXPECT_FALSE(Sees("Bottom/Menu"));
    Tap(pixel);
    Drag(pixel, {-60, 0});
    EXPECT_EQ(Heard(), "");
    EXPECT_EQ(Axis(), Vec3(0));
    current_interaction_mode->SetPreviousMode();
    Play(0.5);
    EXPECT_TRUE(Sees("Bottom/Menu"));
}

TEST_F(TapsTest, WithOneTargetTheFirstLayerWinsOverTheNearest) {
    // With a single target the layer decides before the distance, so the gnome at 21 wins over the
    // one at 15.
    Find<PlayerInputManager>("PlayerInputManager")._multi_hit = false;
    StandInFor(input_game_object_deselected_short_data);
    for (SceneObject* gnome : {&AddGnome("near", 15, kBasesLayer), &AddGnome("far", 21)}) {
        auto& clicks = gnome->Add<WorldClickCollider>();
        clicks._on_short_click.Wire([=] { heard += "short " + gnome->name(); });
        clicks._on_long_click.Wire([=] { heard += "long " + gnome->name(); });
    }
    Tap(pixel);
    EXPECT_EQ(Heard(), "short far");
    Hold(pixel, 1.2);
    EXPECT_EQ(Heard(), "long far");
}

TEST_F(TapsTest, TheGroundStaysUnderTheFingerAndTheViewWhereItWasLeft) {
    OpenFirstSection();
    auto ground_at = [](Vec2 pixel) {
        const Ray ray = Camera::Base()->RayThrough(pixel);
        return ray.At(-ray.origin.y / ray.direction.y);
    };
    const Vec3 held = ground_at(pixel);
    Drag(pixel, {-40, 30});
    EXPECT_LT(glm::distance(ground_at(pixel + Vec2(-40, 30)), held), 0.01f);
    // Three long drags ask for more than the land allows, so the view ends exactly at its limit
    // wherever it began.
    for (int i = 0; i < 3; ++i)
        Drag(pixel, {0, 300});
    EXPECT_EQ(Axis(), Vec3(-4, 0, -4)) << "the edge of the open land";

    const Vec2 middle = Vec2(Window::Size()) / 2.f;
    Pinch(middle, 1.5f);
    EXPECT_LT(Find("Camera axis/View").position().y, 28);
    // Far more notches than the range has, to start from its far end. Five of about ten notches
    // back is half the way; with 14 as the near end and about 24 in the middle, the far end lies
    // near 34.
    TurnWheel(middle, -500);
    TurnWheel(middle, 5);
    EXPECT_NEAR(Find("Camera axis/View").position().y, 24, 3) << "about ten notches span the range";
    TurnWheel(middle, 500);
    EXPECT_FLOAT_EQ(Find("Camera axis/View").position().y, 14);
    EXPECT_LT(glm::distance(ground_at(middle), Axis()), 0.05f) << "a zoom keeps the middle";

    // Taken after all the moving and zooming, so both have to come back from the save.
    const Vec3 eye = Camera::Base()->object().position();
    Restart();
    EXPECT_LT(glm::distance(Camera::Base()->object().position(), eye), 0.001f);
}

TEST_F(TapsTest, AnObjectHasOneOutlineAtATime) {
    LineRendererHighlightManager* outlines = line_renderer_highlight_manager;
    outlines->_default_padding = 0.025f;
    SceneObject& gnome = AddGnome("gnome", 20);
    auto lines = [&] { return gnome.GetAllBelow<LineRenderer>(); };
    // The same outline is asked for twice, and the second must replace the first: two lines are
    // expected, not four.
    for (int i = 0; i < 2; ++i)
        outlines->SetHighlight(gnome, Box{{5, 1, 5}, {1, 1, 1}}, HighlightState::CompleteSelected, false);
    ASSERT_EQ(lines().size(), 2u);
    // The box has its middle at 5 and reaches 1 to each side, and the padding goes inward: 5 + 1 -
    // 0.025 = 5.975 and 5 - 1 + 0.025 = 4.025. The second line fills the inside, 2 - 2 * 0.025 =
    // 1.95 wide.
    EXPECT_EQ(lines()[0]->points()[1], Vec3(5.975f, outlines->_default_y_position, 4.025f));
    EXPECT_NEAR(lines()[1]->width(), 1.95f, 1e-5f);
    outlines->SetHighlight(gnome, Box(), HighlightState::ValidSelection, false);
    EXPECT_EQ(lines().size(), 1u);

    outlines->on_turn_off_highlights.Add([] { heard += "off"; });
    outlines->TurnOffAllHighlights(false);
    EXPECT_TRUE(lines().empty());
    outlines->SetHighlight(gnome, Box(), HighlightState::ValidSelected, true);
    // Destroyed while its outline is still on, so turning everything off must cope with an object
    // that is gone and still tell its listeners.
    Destroy(&gnome);
    outlines->TurnOffAllHighlights(true);
    EXPECT_EQ(Heard(), "offoff");
}

TEST_F(TapsTest, APortraitIsMadeOnceAndTheScreenCanStayAwake) {
    // Hiding before anything was shown must do no harm.
    hide_headshot_camera->Raise("test");
    for (int i = 0; i < 2; ++i)
        show_headshot_camera->Raise("test", HeadshotCameraData{Template::Find("rock")});
    SceneObject& sitter = Find("Sitter");
    // Two requests for the same template leave one model, so it is used again and not copied anew.
    ASSERT_EQ(sitter.ChildCount(), 1);
    EXPECT_EQ(sitter.Child(0).layer(), kPortraitLayer);
    hide_headshot_camera->Raise("test");
    EXPECT_FALSE(Find("Portrait camera").awake() || sitter.Child(0).awake());

    auto* may_sleep = Assets::Create<SharedBool>("may_sleep");
    SceneObject::New("Sleep").Add<ScreenSleepTimeout>()._player_phone_sleep_enabled = may_sleep;
    // Gives the component a frame to start, so that it hears the changes that follow.
    RunFrame();
    may_sleep->SetValue(false);
    EXPECT_EQ(Window::Sleep(), ScreenSleep::kNever);
    may_sleep->SetValue(true);
    EXPECT_EQ(Window::Sleep(), ScreenSleep::kAsTheSystemSays);
}

TEST_F(TapsTest, AJoystickSteersAnAvatarAndTwoButtonsPlaceThings) {
    SceneObject& body = SceneObject::New("Avatar");
    auto& avatar = body.Add<AvatarController>();
    avatar._position_transform = body;
    avatar._rotation_transform = SceneObject::New("Figure", &body);
    Rectangle& screen = ScreenCanvas::New("Controls");
    auto& stick = screen.Add<DragUI>();
    stick._player_controller = avatar;
    stick._joystick_ui = screen.Add<JoystickUI>();
    stick._joystick_ui->_start_position_image = screen.New("Foot");
    stick._joystick_ui->_current_position_image = screen.New("Knob");
    auto& placing = screen.Add<MoveableObjectUI>();
    Rectangle& buttons = screen.New("Placing").At(Spot::kLeft, {600, 120}).AsRow();
    placing._ui_panel = buttons.object();
    placing._left_button = Look::Button(buttons.New("Left"), "");
    placing._right_button = Look::Button(buttons.New("Right"), "");
    placing._cancel_object_placement = Assets::Create<GameEvent>("cancelled");
    placing._confirm_object_placement = Assets::Create<GameEvent>("confirmed");
    RunFrame();

    Input::PointerDown(pixel);
    RunFrame();
    Input::PointerMove(pixel + Vec2(0, 77));
    // The finger stays where it is, and the avatar must keep walking for as long as the stick is
    // held over.
    for (int frame = 0; frame < 10; ++frame)
        RunFrame();
    Input::PointerUp();
    RunSeconds(0.1);
    EXPECT_LT(glm::distance(body.position(), Vec3(0, 0.5f, 1)), 1e-4f);
    EXPECT_FALSE(Find("Controls/Knob").active());

    placing.SetActive(true);
    // While the place is invalid, the first CONFIRM gives only its press and its sound. CANCEL
    // still works, and the second CONFIRM succeeds once the place is valid, which explains the
    // order of the events expected.
    placing.InvalidPosition(true);
    RunFrame();
    Raised();
    Tap("CONFIRM");
    Tap("CANCEL");
    placing.InvalidPosition(false);
    Tap("CONFIRM");
    EXPECT_EQ(
        Raised(),
        "mouse_button_down play_sound mouse_button_down play_sound cancelled mouse_button_down play_sound confirmed");
}

}  // namespace

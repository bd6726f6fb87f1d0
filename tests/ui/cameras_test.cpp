// Cameras that stack and frame, and arrows, rays and fingers that go by where things are on the screen.
#include "ui/view/cameras.h"
#include "engine/canvas/button.h"
#include "engine/canvas/canvas.h"
#include "engine/device/window.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "engine/scene/template.h"
#include "framework/event_listeners.h"
#include "framework/object_pools.h"
#include "framework/shared_values.h"
#include "input/moveable_object.h"
#include "support/player_test.h"
#include "ui/panels/panels.h"
#include "ui/view/off_screen.h"
#include "ui/view/offscreen_indicators.h"
#include "ui/widgets/touch_helpers.h"

namespace {

// Builds small scenes by hand, plays input and time into them, and reads back the angles,
// positions, scales, parents and layers that come out. At supplies bare objects that serve as
// pivots, targets or things to move. Much of this happens during a frame, so a test changes the
// scene, calls RunFrame or RunSeconds, and then looks. The margin test needs no scene: it calls
// the placing function directly with plain numbers.
struct CamerasTest : PlayerTest {
    SceneObject& At(Vec3 place) {
        SceneObject& object = SceneObject::New("Thing");
        object.SetPosition(place);
        return object;
    }
};

TEST_F(CamerasTest, ADragTurnsAnOrbitAboutTheVertical) {
    SceneObject& pivot = At({});
    pivot.SetEuler({30, 10, 0});
    pivot.Add<CameraOrbit>();
    RunFrame();
    const Vec2 middle = Vec2(Window::Size()) / 2.f;
    // The sideways part is a quarter of the window's width and turns the pivot by 30 degrees, a
    // quarter of 120, from 10 to 40. The part along y must leave the tilt of 30 alone.
    Drag(middle, {middle.x / 2, 100});
    EXPECT_NEAR(pivot.euler().y, 10 + 120 / 4, 1);
    EXPECT_NEAR(pivot.euler().x, 30, 0.01);
}

TEST_F(CamerasTest, OverlaysJoinTheMainCamera) {
    const auto add = [](const char* name, bool is_base) -> Camera& {
        SceneObject& object = SceneObject::New(name);
        object.Add<CameraController>().is_base = is_base;
        return object.Add<Camera>();
    };
    Camera& alone = add("Alone", false);
    RunFrame();
    EXPECT_FALSE(alone.is_overlay);
    // The camera called Alone has already had a frame without a base and stays out: the base ends
    // up with one overlay, the camera that started in the same frame.
    Camera &base = add("Base", true), &effects = add("Effects", false);
    base.object().SetTag("MainCamera");
    RunFrame();
    EXPECT_FALSE(base.is_overlay);
    EXPECT_TRUE(effects.is_overlay);
    EXPECT_EQ(base.overlays, std::vector<Ref<Camera>>{effects});
}

TEST_F(CamerasTest, FrameAllTargetsAndTellHowFarOneMayZoom) {
    SceneObject& object = SceneObject::New("Camera");
    // Kept asleep until the speed, the events and the listener are in place, so that nothing
    // starts on half-set fields.
    object.SetActive(false);
    auto& camera = object.Add<Camera>();
    auto& framing = object.Add<TrackTargets>();
    framing.minimumOrthographicSize = 3;
    framing.zoomSpeed = Assets::Create<SharedFloat>("zoom_speed");
    framing.zoomSpeed->SetValue(1);
    framing._set_zoom_minimum = Assets::Create<GameEventData>("zoom_minimum");
    framing._set_zoom_maximum = Assets::Create<GameEventData>("zoom_maximum");
    std::vector<float> limits;
    CreateComponent(object, std::vector{framing._set_zoom_minimum, framing._set_zoom_maximum},
                    [&](const Payload& limit) { limits.push_back(limit.Get<float>()); });
    object.SetActive(true);

    // An empty list, or a payload that is no list of targets, must leave the camera where it is.
    framing.UpdateTargets(CameraTargets());
    framing.UpdateTargets(5);
    EXPECT_EQ(object.position(), Vec3(0));
    // The middle of (0, 0) and (10, 4) is (5, 2), and z is held at -10. The camera is there at
    // once, but the zoom takes its second: no limit is sent by 0.9 seconds, one by 1.1.
    framing.UpdateTargets(CameraTargets{At({0, 0, 0}), At({10, 4, 0})});
    EXPECT_EQ(object.position(), Vec3(5, 2, -10));
    RunSeconds(0.9);
    EXPECT_TRUE(limits.empty());
    RunSeconds(0.2);
    // The targets lie 10 apart in width, and half_height is half of the view's height, so 10 /
    // aspect / 2 just fits them. The limit sent out leaves room for 4 more in width, hence the 14.
    EXPECT_FLOAT_EQ(camera.half_height, 10 / camera.Aspect() / 2);
    ASSERT_EQ(limits.size(), 1u);
    EXPECT_FLOAT_EQ(limits[0], 14 / camera.Aspect() / 2);
    framing.CalculateMinimumZoom(CameraTargets{At({5, 2, 0})});
    EXPECT_EQ(limits.back(), 3);
}

TEST_F(CamerasTest, ArrowsPointAtWhatIsOutOfView) {
    Window::SetSize({540, 960});
    // Static, since the builder below captures nothing and the template outlives one run of the
    // test; both are set anew on each run.
    static Ref<Camera> camera;
    static Ref<Canvas> canvas;
    camera = SceneObject::New("Camera").Add<Camera>();
    canvas = ScreenCanvas::New("Screen").object().Get<Canvas>();
    static const Template kArrow("Arrow", [](SceneObject& arrow) {
        arrow.Add<Image>().rectangle().At(Spot::kCenter, {100, 100});
        arrow.Add<CanvasGroup>();
        auto& indicator = arrow.Add<OffscreenIndicatorController>();
        indicator._canvas_group = arrow.Add<CanvasGroupController>();
        indicator._directional_arrow = arrow.Get<Image>();
        indicator._camera = camera;
        indicator._canvas = canvas;
    });
    RunFrame();
    const Vec3 ahead(0, 0, 10), to_the_right(30, 0, 10), up(0, 30, 10);
    auto& still = *kArrow.Copy(&canvas->object()).Get<OffscreenIndicatorController>();
    // Angles grow counterclockwise from up, so right is 270 and left is 90. Left comes last
    // because the check after the loop expects its 90 to stay.
    for (auto [place, angle] : {std::pair(to_the_right, 270.f), {up, 0.f}, {Vec3(-30, 0, 10), 90.f}}) {
        still.SetTarget(&At(place));
        EXPECT_NEAR(still.object().euler().z, angle, 0.01f);
    }
    still.SetTarget(3);
    EXPECT_NEAR(still.object().euler().z, 90, 0.01f) << "without a target it stays as it is";

    // Those of the manager go along the edge.
    auto& manager = SceneObject::New("Arrows").Add<OffscreenIndicatorManager>();
    EXPECT_FALSE(OffscreenIndicatorManager::SingletonIsSetupProperly());
    EXPECT_EQ(Complaints(), "[OffscreenIndicatorManager] Instance is null");
    manager._offscreen_indicator_pooler = manager.object().Add<ObjectPoolerUI>();
    manager._offscreen_indicator_pooler->Setup(&kArrow, &canvas->object());
    SceneObject& fairy = At(to_the_right);
    OffscreenIndicatorManager::AddObjectToTrack(&fairy);
    OffscreenIndicatorManager::AddObjectToTrack(&fairy);
    ASSERT_EQ(manager._offscreen_indicator_pooler->GetCountActive(), 1);
    auto& arrow = *manager._offscreen_indicator_pooler->GetActive()[0]->Get<OffscreenIndicatorController>();
    // Lets the arrow travel as well as turn. The window is 540 wide, so the middle is 270, and the
    // arrow stops nine tenths of the way to the edge, at 513.
    arrow._static_position = false;
    RunFrame();
    EXPECT_TRUE(arrow.is_active());
    EXPECT_NEAR(arrow.object().position().x, 270 + 0.9f * 270, 0.1f);
    EXPECT_NEAR(arrow.object().position().y, 480, 0.1f);
    // In view the arrow hides; once its target is destroyed, the next frame gives it back to the
    // pool.
    fairy.SetPosition(ahead);
    RunFrame();
    EXPECT_FALSE(arrow.is_active());
    Destroy(&fairy);
    RunFrame();
    EXPECT_EQ(manager._offscreen_indicator_pooler->GetCountActive(), 0);
}

TEST_F(CamerasTest, IndicatorsStayInsideTheMarginOfTheirEdge) {
    const Vec3 center(500, 1000, 0);
    const Margins padding(10, 20, 30, 40);
    // The margins are left, top, right, bottom, and come off after the line from the centre has
    // met the edge. For (450, 9000) the offset (-50, 8000) shrinks to (-5, 800), which gives (495,
    // 1800) and, less the top margin, 1780. Behind the camera the offset is mirrored to (5, -800),
    // so the place is (505, 200 + 40).
    const std::pair<Vec3, Vec2> cases[] = {
        {{900, 1000, 5}, {500 + 400 - 30, 1000}},   // level
        {{450, 9000, 5}, {495, 1000 + 800 - 20}},   // far above, and a little to the left
        {{450, 9000, -5}, {505, 1000 - 800 + 40}},  // behind the camera
        {{100, 1200, 5}, {500 - 400 + 10, 1200}},
    };
    for (const auto& [target, place] : cases) {
        const auto indicator = OffScreen::GetPositionAndAngleForIndicator(target, center, {400, 800}, padding);
        EXPECT_NEAR(indicator.position.x, place.x, 0.1f);
        EXPECT_NEAR(indicator.position.y, place.y, 0.1f);
    }
}

TEST_F(CamerasTest, FingersDragThingsAndShrinkButtons) {
    Rectangle& screen = ScreenCanvas::New("Screen");
    Rectangle &bag = screen.New("Bag").At(Spot::kBottomLeft, {400, 400}),
              &box = screen.New("Box").At(Spot::kTop, {400, 400});
    Rectangle& seed = bag.New("Seed").At(Spot::kCenter, {120, 120});
    auto& item = seed.Add<DraggableItem>();
    item._image = seed.Add<Image>();
    Input::PointerDown({200, 200});
    RunFrame();
    Input::PointerMove({600, 900});
    RunFrame();
    EXPECT_EQ(seed.object().parent(), &screen.object());
    EXPECT_EQ(seed.object().position(), Vec3(600, 900, 0));
    // While it is dragged, the item lets the pointer through, so that what lies beneath it can be
    // hit.
    EXPECT_EQ(PointerEvents::Topmost({600, 900}), nullptr);
    // The new parent is named during the drag and takes effect on release. The seed stays under
    // the finger and can be hit again.
    item.SetParentAfterDrag(&box.object());
    Input::PointerUp();
    RunFrame();
    EXPECT_EQ(seed.object().parent(), &box.object());
    EXPECT_EQ(PointerEvents::Topmost({600, 900}), &seed.object());

    Rectangle& buy = screen.New("Buy").At(Spot::kBottomRight, {200, 200});
    buy.Add<Button>();
    buy.Add<TapReleaseAnimator>()._button = buy.object().Get<Button>();
    // A disabled button must not shrink. The exact comparisons need both movements to be over
    // within their 0.1 seconds.
    for (auto [interactable, scale] : {std::pair(true, 0.9f), {false, 1.0f}}) {
        buy.object().Get<Button>()->SetInteractable(interactable);
        Input::PointerDown({980, 100});
        RunSeconds(0.1);
        EXPECT_EQ(buy.object().local_scale().x, scale);
        Input::PointerUp();
        RunSeconds(0.1);
        EXPECT_EQ(buy.object().local_scale().x, 1);
    }
    buy.object().Get<Button>()->SetInteractable(true);
    // The release comes when the shrinking has barely begun, and the shrinking must not outlast it
    // and leave the button small.
    Tap(buy.object());  // it lasts for one frame
    RunSeconds(0.2);
    EXPECT_EQ(buy.object().local_scale().x, 1);
}

TEST_F(CamerasTest, WhatIsMovedGoesBackUnlessItIsSaved) {
    SceneObject& pot = At({1, 0, 0});
    auto& moveable = pot.Add<MoveableObject>();
    moveable.Setup({3, 2}, 5, 6);
    RunFrame();
    EXPECT_TRUE(pot.Get<BoxCollider>()->is_trigger());
    EXPECT_EQ(moveable.GetObjectSize(), Vec2(3, 2));
    // Without saving, Deselect puts the pot back at x = 1, where the second round starts too; with
    // saving it stays at 4.
    for (auto [save, place] : {std::pair(false, 1.0f), {true, 4.0f}}) {
        moveable.Select();
        EXPECT_FALSE(pot.Get<BoxCollider>()->is_trigger());
        moveable.UpdatePosition({4, 0, 0});
        EXPECT_EQ(moveable.Deselect(save).x, place);
    }
    EXPECT_EQ(pot.layer(), 5);
    // Destroys the component alone: the pot lives on and goes from the first layer given to Setup
    // to the second.
    Destroy(&moveable);
    EXPECT_EQ(pot.layer(), 6);
}

}  // namespace

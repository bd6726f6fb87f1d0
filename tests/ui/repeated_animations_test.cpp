// Animations that go on until they are cancelled.
#include "ui/widgets/repeated_animations.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/image.h"
#include "engine/render/mesh_renderer.h"
#include "support/engine_test.h"

namespace {

struct RepeatedAnimationsTest : EngineTest {
    template <class T>
    static T& SetUp(T& animations) {
        // With linear ways of one second each, a value can be worked out from the time: half a
        // second covers half the way.
        animations._up_ease = animations._down_ease = Ease::kLinear;
        animations._up_duration = animations._down_duration = 1;
        animations._distance = 2;
        return animations;
    }
    // Stands before animations because members are initialised in the order of their declaration,
    // and the next one needs the arrow.
    SceneObject& arrow = SceneObject::New("Arrow");
    ObjectAnimations3D& animations = SetUp(arrow.Add<ObjectAnimations3D>());
};

TEST_F(RepeatedAnimationsTest, OneTakesThePlaceOfTheOther) {
    animations.Bounce();
    RunSeconds(1.7);  // 0.1 before it begins, 1 to stretch, and 0.6 of the way up
    EXPECT_NEAR(arrow.position().y, 1.2f, 0.05f);
    animations.Pulse();
    // Pulse puts the arrow back at once, before another frame has run, so the height of the bounce
    // doesn't stay under the pulse.
    EXPECT_EQ(arrow.position().y, 0);
    EXPECT_EQ(arrow.local_scale(), Vec3(1));
    RunSeconds(0.6);
    EXPECT_NEAR(arrow.local_scale().x, 1.5f, 0.05f);
    // One second out and one back make a round of two, so the scale is again where it was.
    RunSeconds(2);
    EXPECT_NEAR(arrow.local_scale().x, 1.5f, 0.05f) << "again and again";
    EXPECT_EQ(arrow.position().y, 0);
    animations.CancelAnimation();
    EXPECT_FALSE(animations.AnimationIsActive());
    RunSeconds(1);
    EXPECT_EQ(arrow.local_scale(), Vec3(1));
}

TEST_F(RepeatedAnimationsTest, WhatIsCancelledAtOnceNeverBegins) {
    for (auto begin : {&RepeatedAnimations::Bounce, &RepeatedAnimations::BounceAfterDelay}) {
        (animations.*begin)();
        animations.CancelAnimation();
        RunSeconds(0.3);
        EXPECT_FALSE(animations.AnimationIsActive());
    }
    animations.BounceAndRotate();
    // Takes over before the bounce and the turn have made a step, so the angle must still be 0
    // later on.
    animations.Pulse();
    RunSeconds(0.6);
    EXPECT_EQ(arrow.euler(), Vec3(0));
    EXPECT_GT(arrow.local_scale().z, 1.2f);
    animations.CancelAnimation();

    arrow.SetActive(false);
    // A scale that came from elsewhere goes back to 1 as soon as an animation is begun, even on an
    // inactive object.
    arrow.SetLocalScale(3);
    animations.Bounce();
    EXPECT_EQ(arrow.local_scale(), Vec3(1));
    arrow.SetActive(true);
    animations.Blink();  // there is nothing to colour
    RunSeconds(1);
    EXPECT_FALSE(animations.AnimationIsActive());
}

TEST_F(RepeatedAnimationsTest, BounceAndRotateAtTheirOwnPaces) {
    animations._rotate_duration = 0.5f;
    animations.BounceAndRotate();
    // After the wait of 0.1 there is half a second of turning, and _rotate_duration is the time
    // for half a turn.
    RunSeconds(0.6);
    EXPECT_NEAR(arrow.euler().y, 180, 4);
    // That makes 2.1 in all: 0.1 to wait, 1 to stretch and 1 to rise the full distance of 2, while
    // four half turns bring the angle back to 0.
    RunSeconds(1.5);
    EXPECT_NEAR(arrow.position().y, 2, 0.05f);
    // An angle just short of a full turn, such as 359, is 1 away from 0 and has to pass too.
    EXPECT_LT(std::min(arrow.euler().y, 360 - arrow.euler().y), 4) << "turned twice by now";
    animations.CancelAnimation();
}

TEST_F(RepeatedAnimationsTest, BlinkInTheirColorAndBack) {
    arrow.Add<MeshRenderer>();
    animations._blink_color = {1, 0, 0, 1};
    animations.Blink();
    RunSeconds(1.1);
    EXPECT_NEAR(arrow.Get<MeshRenderer>()->own_material().color().g, 0, 0.05f);
    animations.CancelAnimation();
    EXPECT_EQ(arrow.Get<MeshRenderer>()->own_material().color(), Color());
}

TEST_F(RepeatedAnimationsTest, ASheenRunsOverTheButton) {
    Rectangle& button = ScreenCanvas::New("Screen").New("Button").SetSize({200, 100});
    // Inactive until _sheen is set, so that the component has its sheen when it becomes active and
    // can put it at the left.
    button.object().SetActive(false);
    auto& animations = SetUp(button.Add<ButtonAnimations>());
    animations._sheen = button.New("Sheen").SetSize({20, 100}).object();
    button.object().SetActive(true);
    RunFrame();
    EXPECT_EQ(animations._sheen->local_position().x, -250);
    animations.Sheen();
    // After 0.4 it is about half way, at 2.6 it still rests at the right end, and at 3 it is half
    // way through its second run.
    RunSeconds(0.4);
    EXPECT_NEAR(animations._sheen->local_position().x, 0, 30);
    RunSeconds(2.2);
    EXPECT_EQ(animations._sheen->local_position().x, 250) << "it rests for two seconds";
    RunSeconds(0.4);
    EXPECT_NEAR(animations._sheen->local_position().x, 0, 60);
    animations.CancelAnimation();
}

}  // namespace

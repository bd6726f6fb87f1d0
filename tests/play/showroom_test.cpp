// Everything that the engine can do, at once, in a player's hands.
#include "engine/render/camera.h"
#include "engine/scene/scenes.h"
#include "support/player_test.h"

namespace {

struct ShowroomTest : PlayerTest {
    void Start() override {
        Scenes::LoadAlone("Showroom");
        RunSeconds(0.2);
    }
    // Where the camera looks at the ground.
    Vec3 Middle() {
        const SceneObject& eye = Camera::Base()->object();
        return eye.position() + eye.forward() * (eye.position().y / -eye.forward().y);
    }
    void Open(const std::string& page) {  // or close it
        Tap("Menu/" + page);
        RunSeconds(0.3);
    }
};

TEST_F(ShowroomTest, TheWorldAnswersToFingers) {
    EXPECT_FALSE(Sees("Talk/Card"));
    Tap("worker_teal");
    RunSeconds(1.5);
    EXPECT_TRUE(Sees("Talk/Card"));
    RunSeconds(5);
    EXPECT_FALSE(Sees("Talk/Card")) << "he has said it";

    const Vec3 middle = Middle();
    Drag(Vec2(540, 960), {0, -300});
    EXPECT_GT(Middle().x, middle.x + 2);
    EXPECT_NEAR(Middle().x - middle.x, Middle().z - middle.z, 0.1f) << "the ground follows the finger";
    const float height = Camera::Base()->object().position().y;
    Pinch(Vec2(540, 960), 0.5f);
    EXPECT_GT(Camera::Base()->object().position().y, height * 1.3f);

    Open("Worlds");
    Tap("Fair");
    RunSeconds(1.1);
    EXPECT_LT(glm::distance(Middle(), Vec3(24, 0, -24)), 0.5f);
}

TEST_F(ShowroomTest, EveryWidgetTellsWhatIsDoneToIt) {
    Open("Build");
    struct {
        std::function<void()> act;
        const char* news;
    } deeds[] = {
        {[&] { Tap("Buttons/Tap"); }, "Taps: 1"},
        {[&] { Hold("Held/Hold", 0.2); }, "Up"},
        {[&] { Tap("Held/Press"); }, "It was short"},
        {[&] { Tap("Toggles/Switch"); }, "Switch: False"},
        {[&] { Tap("Toggles/Tick"); }, "Tick box: True"},
        {[&] {
             Drag("Slider/Knob", {120, 0});
         },
         "Slider: 8"},
        {[&] { Tap("Any text/Name"), Type("Lena"), Press(Key::kEnter); }, "Hello Lena!"},
        {[&] {
             Drag("Images/Title", {0, 600}), RunSeconds(1), Tap("Quality"), Tap("medium");
         },
         "Quality: medium"},
    };
    for (auto& deed : deeds) {
        deed.act();
        EXPECT_EQ(Read("News"), deed.news);
    }

    Open("Bag");
    Tap("Row/Take");
    RunSeconds(0.1);
    EXPECT_EQ(Read("Row/Name"), "2. tulip_2") << "the first one is put aside";
    Open("Quests");
    Tap("tulip_5/Card");
    RunSeconds(0.5);
    EXPECT_TRUE(Sees("tulip_5/Back"));
    Open("Quests");
    EXPECT_EQ(WhyNot("worker_teal"), "") << "the garden is free again";
}

}  // namespace

// The showroom's widgets, in a player's hands.
#include "engine/scene/scenes.h"
#include "support/player_test.h"

namespace {

// Loads the showroom scene by itself and works its widgets with taps, drags and keys. Widgets
// report to a line called News, which the test reads after each deed, and the rows and cards are
// checked by what they show. Pages open and close by the same tap in the menu.
struct ShowroomTest : PlayerTest {
    void Start() override {
        Scenes::LoadAlone("Showroom");
        RunSeconds(0.2);
    }
    void Open(const std::string& page) {  // or close it
        Tap("Menu/" + page);
        RunSeconds(0.3);
    }
};

TEST_F(ShowroomTest, EveryWidgetTellsWhatIsDoneToIt) {
    Open("Widgets");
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
             // The title is dragged up and the list given a second to come to rest before the
             // quality row is tapped.
             Drag("Images/Title", {0, 600}), RunSeconds(1), Tap("Quality"), Tap("medium");
         },
         "Quality: medium"},
    };
    // The deeds share one scene and run in this order, each replacing the news of the one before.
    for (auto& deed : deeds) {
        deed.act();
        EXPECT_EQ(Read("News"), deed.news);
    }

    Open("Rows");
    Tap("Row/Take");
    RunSeconds(0.1);
    EXPECT_EQ(Read("Row/Name"), "2. tulip_2") << "the first one is put aside";
    Open("Cards");
    Tap("tulip_5/Card");
    RunSeconds(0.5);
    EXPECT_TRUE(Sees("tulip_5/Back"));
    Open("Cards");
    EXPECT_EQ(WhyNot("mushroom_house"), "") << "the fair is free again";
}

}  // namespace

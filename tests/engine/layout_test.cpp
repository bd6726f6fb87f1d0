// Where interface objects end up, and how large they are.
#include <gtest/gtest.h>

#include "engine/canvas/canvas.h"
#include "engine/canvas/graphic.h"
#include "engine/canvas/layout.h"
#include "engine/device/window.h"
#include "engine/engine.h"

namespace {

// gtest builds a new fixture for each test, so each one starts with its own canvas, and clearing
// the engine afterwards keeps its objects from reaching the next.
struct LayoutTest : testing::Test {
    void TearDown() override { Engine::Clear(); }

    Rectangle& screen = ScreenCanvas::New("Screen");
};

// Left, bottom, width and height on the screen.
std::string Place(const Rectangle& rectangle) {
    // Both corners are taken in the world, so the scale of the canvas is part of the result: 100
    // units read as 50 in a window of half the size.
    Vec3 corner = rectangle.InWorld(Spot::kBottomLeft), end = rectangle.InWorld(Spot::kTopRight);
    char text[100];
    // Four significant digits hide the rounding of floats, so places can be compared as plain
    // text.
    std::snprintf(text, sizeof text, "%.4g %.4g %.4g %.4g", corner.x, corner.y, end.x - corner.x, end.y - corner.y);
    return text;
}

// As wide as it has letters, ten units each, and as high as it has lines.
struct Text : Graphic {
    int letters = 0;
    void SetLetters(int count) {
        letters = count;
        // Layouts run only after changes, so a new count has to be announced; assigning letters
        // directly is enough only before the first layout.
        rectangle().ContentChanged();
    }
    // At least one letter stands in each line, which also keeps the division from meeting zero. 40
    // letters in a room of 160 make 16 to a line, (40 + 15) / 16 = 3 lines, and so 160 by 30.
    Vec2 ContentSize(float room) const override {
        int in_line = std::max(1, int(std::min(room / 10, float(letters))));
        return {10 * in_line, 10 * ((letters + in_line - 1) / in_line)};
    }
};

TEST_F(LayoutTest, RectanglesHangInTheirParent) {
    Rectangle& card = screen.New("Card").At(Spot::kBottomLeft, {400, 300}, {100, 200});
    // Each case gets a child of its own, so no setting of one case can leak into another.
    auto child = [&]() -> Rectangle& { return card.New("Child"); };
    // The card covers 100 to 500 across and 200 to 500 upwards. Margins go left, top, right,
    // bottom: Fill({10, 20, 30, 40}) starts at 100 + 10 and 200 + 40 and is 400 - 40 wide and 300
    // - 60 high. Offsets from an edge point inwards: at the top right, {5, 10} ends the child at
    // 495 and 490.
    struct Case {
        Rectangle& rectangle;
        const char *place, *in_larger_parent;
    } cases[] = {
        {child(), "100 200 400 300", "100 200 500 600"},
        {child().Fill({10, 20, 30, 40}), "110 240 360 240", "110 240 460 540"},
        {child().At(Spot::kTopRight, {40, 30}, {5, 10}), "455 460 40 30", "555 760 40 30"},
        {child().At(Spot::kCenter, {40, 30}, {5, 10}), "285 345 40 30", "335 495 40 30"},
        {child().At(Spot::kLeft, {40, 30}, {5, 10}), "105 345 40 30", "105 495 40 30"},
        {child().AlongTop(50, {10, 20, 30, 999}), "110 430 360 50", "110 730 460 50"},
        {child().AlongBottom(50, 10), "110 210 380 50", "110 210 480 50"},
        {child().AlongLeft(50, 10), "110 210 50 280", "110 210 50 580"},
        {child().AlongRight(50, 10), "440 210 50 280", "540 210 50 580"},
        {child().AlongLeft(50).New("Inner").Fill(10), "110 210 30 280", "110 210 30 580"},
        {child().SetSize({40, 30}), "280 335 40 30", "330 485 40 30"},
        {child().At(Spot::kTopRight, {7, 7}).SetSize({40, 30}), "460 470 40 30", "560 770 40 30"},
    };
    for (Case& each : cases)
        EXPECT_EQ(Place(each.rectangle), each.place);
    // The card hangs by its bottom left corner, so it grows to the right and upwards. No child is
    // set again: the filled one must widen from 360 to 460, the centred one keep its size and move
    // by half the growth, from 285 to 335.
    card.SetSize({500, 600});
    for (Case& each : cases)
        EXPECT_EQ(Place(each.rectangle), each.in_larger_parent) << "was " << each.place;
}

TEST_F(LayoutTest, RectanglesAreSetByTheirNumbers) {
    Rectangle& card = screen.New("Card").Fill();
    // Offsets are added to the parent's corners, so the right edge needs a negative one to move
    // inwards: 1080 - 30 - 30 = 1020.
    card.SetOffsets({30, 0}, {-30, 0});
    EXPECT_EQ(Place(card), "30 0 1020 1920");
    // The delta is what the size has beyond the parent's while the card is stretched: 1920 + 425 =
    // 2345. With the pivot in the middle, half of it, 212.5, goes over the top.
    card.SetSizeDelta({0, 425});
    EXPECT_EQ(card.size(), Vec2(1080, 2345));
    EXPECT_EQ(card.offset_max(), Vec2(0, 212.5f));

    card.At(Spot::kCenter, {100, 50});
    card.SetPivot(Spot::kTopLeft);
    EXPECT_EQ(Place(card), "540 910 100 50") << "its new pivot stands where the old one was";
    // A world position has to be turned back into an anchored one, counted from the parent's
    // middle at 540, 960, while the depth of 5 is kept.
    card.object().SetPosition({20, 30, 5});
    EXPECT_EQ(card.anchored_position(), Vec2(20 - 540, 30 - 960));
    EXPECT_EQ(card.object().position(), Vec3(20, 30, 5));

    card.AlongTop(0).FitHeight().SetSize({300, 360});
    // With the pivot in the middle, 180 below the top edge puts the top of a card 360 high exactly
    // at 1920. Hung by its top it would start at 1380 instead of 1560.
    card.SetAnchoredPosition({0, -180});
    EXPECT_EQ(Place(card), "390 1560 300 360") << "it hangs by its middle again";
    card.At(Spot::kBottomLeft, {100, 50}, {20, -20});

    Rectangle& other = screen.New("Other").At(Spot::kTopRight, {300, 300});
    // The flag keeps the place in the world, so the numbers relative to the new parent have to
    // change.
    card.object().SetParent(&other.object(), true);
    EXPECT_EQ(Place(card), "20 -20 100 50");

    SceneObject& worker = SceneObject::New("Worker");
    worker.SetPosition({1, 2, 3});
    EXPECT_EQ(worker.Add<Canvas>().object().position(), Vec3(1, 2, 3)) << "what stands in the world stays there";
}

TEST_F(LayoutTest, AScreenHolds1080By1920Units) {
    Rectangle& corner = screen.New("Corner").At(Spot::kTopRight, {100, 100});
    // The scale is the smaller of width / 1080 and height / 1920, so neither side ever has fewer
    // units than that. For 1920 by 960 it is min(1.78, 0.5) = 0.5, which gives 3840 by 1920 units
    // and shows the corner of 100 units as 50.
    struct {
        Int2 window;
        Vec2 units;
        const char* corner;
    } cases[] = {
        {{540, 960}, {1080, 1920}, "490 910 50 50"},
        {{1080, 2400}, {1080, 2400}, "980 2300 100 100"},
        {{1920, 960}, {3840, 1920}, "1870 910 50 50"},
    };
    for (auto& each : cases) {
        Window::SetSize(each.window);
        // The canvas is asked only after a frame has run with the new window size.
        Engine::RunFrame(0);
        EXPECT_EQ(screen.size(), each.units);
        EXPECT_EQ(Place(corner), each.corner);
    }
    // The window's size outlives the test, and others here count on a screen of 1080 by 1920.
    Window::SetSize({1080, 1920});
}

// The places of all children in their parent: left, top, width and height.
std::string Children(Rectangle& parent) {
    std::string places;
    for (SceneObject* child : parent.object().children()) {
        auto& rectangle = *child->Get<Rectangle>();
        // The rect is relative to the pivot, so adding the local position gives the top left
        // corner in the parent's space. Heights grow upwards there, which is why the distance from
        // the top is subtracted the other way round below.
        Vec2 corner = Vec2(rectangle.LocalPosition()) + Vec2(rectangle.rect().min.x, rectangle.rect().max.y);
        char text[100];
        std::snprintf(text, sizeof text, "%g %g %gx%g, ", corner.x - parent.rect().min.x,
                      parent.rect().max.y - corner.y, rectangle.width(), rectangle.height());
        places += text;
    }
    return places;
}

TEST_F(LayoutTest, ChildrenAreLaidOut) {
    auto box = [&](Vec2 size) -> Rectangle& { return screen.New("Box").SetSize(size); };
    auto text = [](Rectangle& parent, int letters) -> Rectangle& {
        auto& text = parent.New("Text").Add<Text>();
        text.letters = letters;
        return text.rectangle();
    };

    // The first number is the gap, the pair the padding at the sides and at top and bottom.
    // Stretched gets 300 - 2 * 20 = 260 of width, and Small starts at 5 + 50 + 10 = 65, centred
    // because its own width is fixed.
    Rectangle& column = box({300, 400}).AsColumn(10, {20, 5});
    column.New("Stretched").SetHeight(50);
    // A sleeping child takes no room and is not moved: it stays in the middle of the box, at (400
    // - 70) / 2 = 165, until it wakes.
    column.New("Sleeping").SetHeight(70).object().SetActive(false);
    column.New("Small").SetSize({100, 30});
    column.New("Free").At(Spot::kTopRight, {40, 40}).StandFree();

    // The icon's 80 and two gaps of 10 leave 200, which the two children without a size share
    // equally.
    Rectangle& buttons = box({300, 100}).AsRow(10);
    buttons.New("Shares");
    buttons.New("Shares");
    buttons.New("Icon").SetSize({80, 60});

    // The content is 50 + 10 + 70 = 130 wide, so aligned to the right it starts at 170, and both
    // badges stand on the lower edge.
    Rectangle& badges = box({300, 100}).AsRow(10, 0, Spot::kBottomRight);
    badges.New("Badge").SetSize({50, 20});
    text(badges, 7).Fit();

    // Two cells and a gap need 210 of the 230, a third would need 320. The 20 left over are split,
    // so columns start at 10, and three rows with two gaps make 190.
    Rectangle& slots = box({230, 0}).AsGrid({100, 50}, {10, 20}).FitHeight();
    for (int i = 0; i < 5; ++i)
        slots.New("Slot");

    // A tooltip: as wide as its longest text, but no wider than 200.
    Rectangle& tooltip = box({0, 0}).AsColumn(5, 20).Fit();
    text(tooltip, 6);
    text(tooltip, 40);
    auto& limit = tooltip.Add<WidthLimit>();
    // The padding takes 40 of the 200, so the long text breaks into three lines of 16 letters, and
    // the height is 20 + 10 + 5 + 30 + 20 = 85.
    limit.SetWidth(200);

    // A badge: its texts side by side, and a picture behind them on the same object.
    Rectangle& badge = box({0, 0}).AsRow(10, 5).Fit();
    // These 99 letters would ask for 990 units, yet the children are expected where their own
    // widths alone put them.
    badge.Add<Text>().letters = 99;
    text(badge, 12);
    // Two graphics share one rectangle here, and the larger decides: 5 letters make 50, not 30.
    text(badge, 3).Add<Text>().letters = 5;

    // Rows that grow with their texts.
    Rectangle& list = box({200, 0}).AsColumn(10).FitHeight();
    // Padding, icon and gap leave the text 200 - 10 - 30 - 10 = 150, or 15 letters to a line. 35
    // letters take three lines, as high as the icon, so both rows are 40 high.
    for (int letters : {5, 35}) {
        Rectangle& row = list.New("Row").AsRow(10, 5).FitHeight();
        row.New("Icon").SetSize({30, 30});
        text(row, letters);
    }

    Layout::UpdateAll();
    EXPECT_EQ(Children(column), "20 5 260x50, 0 165 300x70, 100 65 100x30, 260 0 40x40, ");
    EXPECT_EQ(Children(buttons), "0 0 100x100, 110 0 100x100, 220 20 80x60, ");
    EXPECT_EQ(Children(badges), "170 80 50x20, 230 90 70x10, ");
    EXPECT_EQ(Children(slots), "10 0 100x50, 120 0 100x50, 10 70 100x50, 120 70 100x50, 10 140 100x50, ");
    EXPECT_EQ(slots.size(), Vec2(230, 190));
    EXPECT_EQ(Children(tooltip), "20 20 160x10, 20 35 160x30, ");
    EXPECT_EQ(tooltip.size(), Vec2(200, 85));
    EXPECT_EQ(Children(badge), "5 5 120x10, 135 5 50x10, ");
    EXPECT_EQ(Children(list), "0 0 200x40, 0 50 200x40, ");

    // All four changes must be settled by a single frame. Without the limit the tooltip takes 400
    // + 40; 80 letters need six lines, so their row grows to 70; the woken child pushes Small down
    // to 145; and three slots now fit in a row, leaving two rows of 120 in all.
    limit.SetEnabled(false);
    list.object().Child(1).Child(1).Get<Text>()->SetLetters(80);
    column.object().Child(1).SetActive(true);
    slots.SetWidth(340);
    Engine::RunFrame(0);
    EXPECT_EQ(tooltip.size(), Vec2(440, 65));
    EXPECT_EQ(Children(list), "0 0 200x40, 0 50 200x70, ");
    EXPECT_EQ(Children(column), "20 5 260x50, 20 65 260x70, 100 145 100x30, 260 0 40x40, ");
    EXPECT_EQ(slots.height(), 120);
}

// Counts its own runs and sets its children down like steps, each 30 to the right of and 10 below
// the one before, so both the number of runs and their result can be checked.
struct Stairs : Layout {
    int runs = 0;
    void Arrange() override {
        ++runs;
        Vec2 place(padding().left, padding().top);
        for (Rectangle* child : children()) {
            PlaceChild(*child, place, {30, 10});
            place += Vec2(30, 10);
        }
    }
};

TEST_F(LayoutTest, LayoutsRunOnlyAfterChanges) {
    auto& stairs = screen.New("Stairs").SetSize({300, 300}).Add<Stairs>();
    Rectangle& first = stairs.rectangle().New("Step");
    Rectangle& second = stairs.rectangle().New("Step").SetSize({1, 1});
    Engine::RunFrame(0);
    EXPECT_EQ(Children(stairs.rectangle()), "0 0 30x10, 30 10 30x10, ");
    EXPECT_EQ(stairs.runs, 1);
    // The count starts at zero before each change and is read after one frame, so several changes
    // in one call must still give a single run.
    auto runs_after = [&](auto change) {
        stairs.runs = 0;
        change();
        Engine::RunFrame(0);
        return stairs.runs;
    };
    EXPECT_EQ(runs_after([] {}), 0);
    // Scale and position of a child do not bear on the arrangement, so they must not start one.
    EXPECT_EQ(runs_after([&] { first.object().SetLocalScale(2), second.SetAnchoredPosition({5, 5}); }), 0);
    EXPECT_EQ(runs_after([&] { stairs.SetPadding(5), second.SetHeight(40), stairs.rectangle().SetWidth(200); }), 1);
    EXPECT_EQ(runs_after([&] { first.object().MoveToEnd(); }), 1);
    EXPECT_EQ(Children(stairs.rectangle()), "5 5 30x10, 35 15 30x10, ");
    EXPECT_EQ(runs_after([&] { Destroy(&second.object()); }), 1);
    EXPECT_EQ(Children(stairs.rectangle()), "5 5 30x10, ");
    // While the layout sleeps, changes below it start no run; waking it in the next line makes up
    // for them with one.
    EXPECT_EQ(runs_after([&] { stairs.object().SetActive(false), first.New("Child"), first.SetSize({7, 7}); }), 0);
    EXPECT_EQ(runs_after([&] { stairs.object().SetActive(true); }), 1);
    EXPECT_EQ(runs_after([&] { stairs.SetEnabled(false), Destroy(&first.object()); }), 0);
    // A child added while the layout was off is placed once it is on again.
    EXPECT_EQ(runs_after([&] { stairs.rectangle().New("Late"), stairs.SetEnabled(true); }), 1);
    EXPECT_EQ(Children(stairs.rectangle()), "5 5 30x10, ");
}

}  // namespace

// Grids that work out their cells, scroll over the filled rows, and change their layout.
#include "engine/canvas/canvas.h"
#include "engine/canvas/scroll_view.h"
#include "scenes/kit/menus.h"
#include "support/player_test.h"

namespace {

// Lays out grids of known size and compares rows, columns, cell sizes and scroll positions with
// worked-out numbers, then follows a grid whose layout can be switched and saved. Sleeping
// children count in some places and not in others, so the tests mix them with waking ones. In the
// last test the slider, the saved settings and the grid meet in one shared number, the index of
// the chosen layout.
const Template kCard("Card", [](SceneObject& card) { card.Add<Rectangle>(); });
const Template kLine("Line", [](SceneObject& line) { line.Add<Rectangle>(); });

struct GridsTest : PlayerTest {
    // Sleeping items go in after the waking ones, so in a new grid child awake - 1 is the last
    // that shows. A second call adds to what is there.
    static void Fill(Rectangle& content, int awake, int asleep) {
        for (int i = 0; i < awake + asleep; ++i)
            content.New("Item").object().SetActive(i < awake);
    }

    Rectangle& screen = ScreenCanvas::New("Screen");
};

TEST_F(GridsTest, WorkOutTheirCells) {
    using Grid = FlexibleGridLayout;
    struct Case {
        Grid::FitType type;
        int awake, asleep, rows, columns;  // the fixed number is set before
        bool fits;
        int then_rows, then_columns;
        Vec2 cell, last;  // the last one's lower left corner
    };
    // Ten items need a square of side 4, so a Uniform cell is (430 - 30 - 3 * 10) / 4 = 92.5 wide
    // and (310 - 30 - 3 * 5) / 4 = 66.25 high. Width and Height take that side from all ten
    // children, but the other number from the six awake: 6 / 4 rounds up to 2. Without items there
    // are 0 rows, and the cell keeps its height of 50, as there is nothing to divide by.
    const Case cases[] = {
        {Grid::Uniform, 10, 0, 1, 1, false, 4, 4, {92.5f, 66.25f}, {122.5f, 91.25f}},
        {Grid::FixedColumns, 7, 2, 0, 3, true, 3, 3, {126.66667f, 90}, {20, 20}},
        {Grid::Width, 6, 4, 0, 0, false, 2, 4, {92.5f, 137.5f}, {122.5f, 20}},
        {Grid::Height, 6, 4, 0, 0, false, 4, 2, {195, 66.25f}, {225, 91.25f}},
        {Grid::FixedRows, 5, 0, 2, 0, false, 2, 3, {100, 50}, {130, 195}},
        {Grid::FixedColumns, 0, 0, 5, 3, true, 0, 3, {126.66667f, 50}, {0, 0}},
    };
    for (const Case& test : cases) {
        Rectangle& place = screen.New("Grid").At(Spot::kCenter, {430, 310});
        auto& grid = place.Add<FlexibleGridLayout>();
        grid.SetPadding({20, 10, 10, 20});
        grid.fit_type = test.type;
        grid.rows = test.rows;
        grid.columns = test.columns;
        grid.cell_size = {100, 50};
        grid.spacing = {10, 5};
        grid.fit_x = grid.fit_y = test.fits;
        Fill(place, test.awake, test.asleep);
        Layout::UpdateAll();
        const std::string about = "type " + std::to_string(test.type) + " with " + std::to_string(test.awake);
        EXPECT_EQ(grid.rows, test.then_rows) << about;
        EXPECT_EQ(grid.columns, test.then_columns) << about;
        EXPECT_NEAR(glm::distance(grid.cell_size, test.cell), 0, 0.001f)
            << about << grid.cell_size.x << " " << grid.cell_size.y;
        if (test.awake == 0)
            continue;
        auto& last = *place.object().Child(test.awake - 1).Get<Rectangle>();
        // Measured from the grid's lower left corner, wherever the pivots are.
        const Vec2 corner = Vec2(last.LocalPosition()) + last.rect().min - place.rect().min;
        EXPECT_NEAR(glm::distance(corner, test.last), 0, 0.01f) << about << ": " << corner.x << " " << corner.y;
    }
}

TEST_F(GridsTest, ScrollOverTheirFilledRows) {
    Rectangle& view = screen.New("View").At(Spot::kCenter, {500, 300});
    Menus::Cells cells = Menus::AddCells(view, kCard, Vec2(100), Vec2(20));
    Rectangle& content = cells.resizer.rectangle();
    for (int i = 0; i < 10; ++i)
        cells.pool.Get()->SetActive(i < 6);
    cells.resizer.Do();
    // Ten cells at four to a row make three rows of 120, gap included. The six awake would need
    // two rows, 240, which is less than the view's 300.
    EXPECT_EQ(content.size(), Vec2(500, 360)) << "sleeping cells count";
    EXPECT_EQ(content.anchored_position(), Vec2(0, -180));
    RunFrame();
    Drag("View", {0, 40});
    const Vec2 scrolled = content.anchored_position();
    // With false the scroll position is kept. The plain call goes back to the top, and the time
    // after it shows that no leftover motion carries the content away.
    cells.resizer.Do(false);
    EXPECT_EQ(content.anchored_position(), scrolled);
    cells.resizer.Do();
    RunSeconds(0.2);
    EXPECT_EQ(content.anchored_position(), Vec2(0, -180));

    Rectangle& flexible = screen.New("Flexible").At(Spot::kTop, {500, 500}).New("Content").AlongTop(0);
    auto& grid = flexible.Add<FlexibleGridLayout>();
    grid.fit_type = FlexibleGridLayout::FixedColumns;
    grid.columns = 3;
    grid.spacing = Vec2(10);
    auto& resizer = flexible.Add<FlexibleGridContentResizer>();
    resizer._layout_group = grid;
    // This resizer counts the waking items: seven need three rows of 110, which is 330, so the
    // view's 500 wins. The ten added later make seventeen, six rows and 660.
    Fill(flexible, 7, 9);
    resizer.Do();
    EXPECT_EQ(flexible.size(), Vec2(500, 500)) << "no less than what shows";
    Fill(flexible, 10, 0);
    resizer.Do();
    EXPECT_EQ(flexible.size(), Vec2(500, 660));
    EXPECT_EQ(flexible.anchored_position(), Vec2(0, -330));
}

TEST_F(GridsTest, RememberTheirLayout) {
    auto* settings = Assets::Create<UserDataPersistentContainer>("settings");
    auto* layout = Assets::Create<SharedInt>("seed_list");
    auto build = [&]() -> Menus::SwitchableCells {
        Rectangle& place = screen.New("Seeds");
        place.object().SetActive(false);
        Menus::SwitchableCells cells = Menus::AddSwitchableCells(
            place, layout, settings,
            {{"Large", &kCard}, {"Small", &kCard}, {.label = "Rows", .grid_item_template = &kLine, .columns = 7}});
        cells.grid._default_setup = 1;
        return cells;
    };
    std::string previous;
    auto listen = [&](DynamicFlexibleGridController& grid) {
        grid.on_setup_changed.Add(&grid, [&](int index) { previous += std::to_string(index) + " "; });
        grid.object().SetActive(true);
        RunFrame();
    };

    // Saved before the grid wakes, but not taken up until OnLoaded is called.
    settings->data->ints.Set("seed_list", 2);
    DynamicFlexibleGridController& grid = build().grid;
    listen(grid);
    EXPECT_EQ(previous, "");
    settings->data->OnLoaded();
    // The listener is given the layout that is left, here 0, and not the new one.
    EXPECT_EQ(previous, "0 ");
    EXPECT_EQ(layout->Value(), 2);
    EXPECT_EQ(grid._flexible_grid_layout->columns, 7);
    SceneObject* line = grid.GetGridItem();
    EXPECT_EQ(line->made_from(), &kLine);
    // On its way from 2 to 0 the slider passes 1, so leaving 2 and leaving 1 are both reported.
    Drag("Layout", {-160, 0});
    EXPECT_EQ(layout->Value(), 0) << "the player has moved the slider";
    EXPECT_EQ(previous, "0 2 1 ");
    // Puts the line back into the pool of layout 2, which hands out the same object again below.
    grid.ReturnAllForGridSetup(2);
    EXPECT_EQ(grid.GetGridItem()->made_from(), &kCard);
    EXPECT_EQ(settings->data->ints.Get("seed_list"), 0);

    grid.object().SetActive(false);
    layout->SetValue(2);  // by another list with the same choice
    // The choice changed while the grid slept, so it has to be read again on waking.
    grid.object().SetActive(true);
    EXPECT_EQ(grid.GetGridItem(), line);

    layout->SetValue(9);
    EXPECT_EQ(grid.GetGridItem()->made_from(), &kLine) << "there is no such layout";
    Destroy(&grid.object());
    // A running grid keeps its layout when the number fits none of the three; one that starts with
    // such a number falls back to _default_setup, which build sets to 1.
    settings->data->ints.Set("seed_list", 9);
    listen(build().grid);
    EXPECT_EQ(layout->Value(), 1) << "one that is gone gives the default";
}

}  // namespace

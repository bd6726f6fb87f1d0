// Tabs, drawers, the bottom bar, crumbs, sections that open, and the filter menu, as the player uses them.
#include "scenes/kit/menus.h"

#include "engine/canvas/canvas.h"
#include "engine/device/preferences.h"
#include "engine/device/window.h"
#include "scenes/kit/pieces.h"
#include "support/player_test.h"

namespace {

// The screen is inactive at first, so that a test can still set fields such as the default tab
// before the menus come to life.
struct MenusTest : PlayerTest {
    MenusTest() { screen.object().SetActive(false); }
    void Open() {
        screen.object().SetActive(true);
        RunSeconds(0.3);
    }

    Rectangle& screen = ScreenCanvas::New("Screen");
};

TEST_F(MenusTest, OneTabIsOpen) {
    Menus::Tabs tabs = Menus::AddTabs(screen.New("Build").Fill({28, 212, 28, 288}));
    Look::Text(tabs.Add("Homes", "icon_homes"), "A house");
    Rectangle& garden = tabs.Add("Garden", "icon_garden");
    Look::Text(garden, "A lamp");
    // The second tab is the default, so that it can't be mistaken for simply the first one added.
    tabs.group._default_tab = tabs.group._tabs[1];
    auto& bar = screen.New("Bar").AlongBottom(200).AsRow();
    Menus::AddField(bar.New("Build field"), "Build", "icon_build", *tabs.group._canvas_group_controller);
    Open();
    // The wait lets the fades end before anything is looked for. Homes must be marked as selected
    // just when its house is to be seen.
    auto expect = [&](bool homes, bool lamp, const char* when) {
        RunSeconds(0.3);
        EXPECT_EQ(Sees("A house"), homes) << when;
        EXPECT_EQ(Sees("A lamp"), lamp) << when;
        EXPECT_EQ(Find<Button>("Tabs/Homes").selected(), !lamp && homes) << when;
    };
    expect(false, false, "closed");
    Find<MenuBarButton>("Build field").Setup(true);
    expect(false, true, "opened by the scene");
    Find<MenuBarButton>("Build field").Setup(false);
    Tap("Build field");
    expect(false, true, "the default tab");
    EXPECT_TRUE(Find<Button>("Build field").selected());
    Tap("Tabs/Homes");
    expect(true, false, "its neighbour");
    // A tap on the open tab doesn't close it.
    Tap("Tabs/Homes");
    expect(true, false, "the same again");

    CanvasGroupController& group = *tabs.group._canvas_group_controller;
    // Closing the group hides the content and clears the mark on the field in the bar, but the
    // chosen tab is kept. That is why the next tap on the field leads to Homes and not to the
    // default, Garden.
    group.SetActive(false);
    RunSeconds(0.3);
    EXPECT_FALSE(Sees("A house"));
    EXPECT_FALSE(Find<Button>("Build field").selected());
    EXPECT_TRUE(Find<Button>("Tabs/Homes").selected()) << "it is still the chosen one";
    Tap("Build field");
    expect(true, false, "opened again");

    group.SetActive(false);
    // Only the tab's own controller is activated here. The closed group has to open with it and
    // the choice has to move from Homes to Garden, or the lamp would stay out of sight.
    garden.object().Get<CanvasGroupController>()->SetActive(true);
    expect(false, true, "opened from elsewhere");
    EXPECT_TRUE(group.is_active());
}

TEST_F(MenusTest, DrawersSlideOverTheirEdge) {
    // In a window of this size one canvas unit is two pixels. A drawer of 300 by 200 with a
    // padding of 20 therefore moves (300 + 20) * 2 = 640 pixels sideways or (200 + 20) * 2 = 440
    // up or down.
    Window::SetSize({2160, 3840});
    struct Case {
        SlideOutPanel::Direction direction;
        Vec2 way;         // in pixels
        float out, away;  // where the arrow points
    };
    for (const Case& test : {Case{SlideOutPanel::Left, {-640, 0}, 180, 0}, Case{SlideOutPanel::Right, {640, 0}, 0, 180},
                             Case{SlideOutPanel::Down, {0, -440}, 0, 180}, Case{SlideOutPanel::Up, {0, 440}, 180, 0}}) {
        const std::string name = "Drawer " + std::to_string(test.direction);
        Rectangle& place = screen.New(name).At(Spot::kCenter, {300, 200});
        SlideOutPanel& drawer = Menus::AddDrawer(place, test.direction);
        drawer._content_padding = 20;
        // The drawer starts out, so the first tap puts it away and the Slide below brings it back.
        drawer._start_hidden = false;
        Open();
        const Vec2 start = place.object().position();
        EXPECT_EQ(drawer._button_image->object().local_euler().z, test.out);
        Tap(name + "/Handle");
        RunSeconds(0.25);
        // 70 percent of the way, 448 of 640 pixels, must lie behind it by now.
        EXPECT_GT(glm::distance(Vec2(place.object().position()), start), glm::length(test.way) * 0.7f)
            << "it slows down";
        RunSeconds(0.3);
        EXPECT_EQ(Vec2(place.object().position()) - start, test.way);
        EXPECT_EQ(drawer._button_image->object().local_euler().z, test.away);
        // The stored number is the reverse of what its key says: 0 when the drawer has been put
        // away, 1 when it is out.
        EXPECT_EQ(Preferences::GetInt(name + "_start_hidden", -1), 0);
        drawer.Slide();
        RunSeconds(0.6);
        EXPECT_EQ(Vec2(place.object().position()), start);
        EXPECT_EQ(Preferences::GetInt(name + "_start_hidden", -1), 1);
        // Switching the component off leaves the drawer hidden, although it was out.
        drawer.SetEnabled(false);
        EXPECT_TRUE(drawer.hidden());
        // The next drawer is put in the same place, so this one has to go first.
        Destroy(&place.object());
    }
}

TEST_F(MenusTest, DrawersStayAsThePlayerLeftThem) {
    struct Case {
        const char* name;
        int stored;  // -1: nothing
        bool start_hidden, hidden;
    };
    // A stored number beats the drawer's own setting, which the last two cases contradict on
    // purpose. Only when nothing is stored does _start_hidden decide.
    for (const Case& test : {Case{"New and hidden", -1, true, true}, Case{"New and out", -1, false, false},
                             Case{"Left out", 1, true, false}, Case{"Put away", 0, false, true}}) {
        // It must be stored before the drawer is made, since the drawer looks for it when it
        // starts.
        if (test.stored >= 0)
            Preferences::Set(std::string(test.name) + "_start_hidden", test.stored);
        SlideOutPanel& drawer =
            Menus::AddDrawer(screen.New(test.name).At(Spot::kLeft, {300, 200}), SlideOutPanel::Left);
        // From the second pass on the screen is already active when the drawer is added. The
        // setting must still count when it comes after AddDrawer but before the next frame.
        drawer._start_hidden = test.start_hidden;
        Open();
        EXPECT_EQ(drawer.hidden(), test.hidden) << test.name;
    }
}

TEST_F(MenusTest, CrumbsLeadBack) {
    BreadcrumbsManager& crumbs = Menus::AddBreadcrumbs(screen.New("Crumbs").AlongTop(56));
    Open();
    std::string went;
    // A frame is run first, so that the row is laid out. The texts are then sorted by their x
    // position, which gives the order the player reads, whatever order the objects have. The
    // slashes are crumbs too and show up in the result.
    auto trail = [&] {
        RunFrame();
        std::vector<std::pair<float, std::string>> texts;
        for (auto* crumb : crumbs.object().GetAllBelow<BreadcrumbController>())
            texts.emplace_back(crumb->object().position().x, crumb->_text->text());
        std::sort(texts.begin(), texts.end());
        std::string all;
        for (auto& [x, text] : texts)
            all += text + " ";
        return all;
    };
    // The second round finds the crumbs of the first. Without a working reset the trail would be
    // twice as long.
    for (int round = 0; round < 2; ++round) {
        crumbs.ResetBreadcrumbs();
        crumbs.AddBreadcrumb("Journal", false, [&] { went += "journal "; });
        crumbs.AddBreadcrumb("Tulips", false, [&] { went += "tulips "; });
        crumbs.AddBreadcrumb("Tulip V", false);
        EXPECT_EQ(trail(), "Journal / Tulips / Tulip V ");
        Tap("Tulips");
        // The last crumb is where the player is and leads nowhere, and a slash is no button.
        EXPECT_NE(WhyNot("Tulip V"), "");
        EXPECT_NE(WhyNot("/"), "");
    }
    EXPECT_EQ(went, "tulips tulips ");
    // The slash in front of the crumb goes with it.
    crumbs.RemoveLastBreadcrumb();
    EXPECT_EQ(trail(), "Journal / Tulips ");
    crumbs.RemoveLastBreadcrumb();
    crumbs.RemoveLastBreadcrumb();
    // Journal was the last one left, so this call meets an empty trail and must do nothing.
    crumbs.RemoveLastBreadcrumb();
    EXPECT_EQ(trail(), "");
}

TEST_F(MenusTest, SectionsPushTheOthersDown) {
    screen.AsColumn();
    Menus::Section tulips = Menus::AddSection(screen, "Tulips", 300);
    Look::Text(tulips.body, "They like sun");
    std::string told;
    // The first "closed" in the expected text comes from the section's start, before the player
    // has tapped anything.
    tulips.button.on_accordion_toggled = [&](bool opened) { told += opened ? "open " : "closed "; };
    Rectangle& next = screen.New("Next").SetHeight(100);
    Open();
    const float y = next.object().position().y;
    EXPECT_FALSE(Sees("They like sun"));
    Tap("Tulips/Head");
    EXPECT_TRUE(Sees("They like sun"));
    // The body is 300 high and y grows upwards, so what follows moves down by 300 when the section
    // opens.
    EXPECT_EQ(next.object().position().y, y - 300);
    Tap("Tulips/Head");
    EXPECT_EQ(next.object().position().y, y);
    EXPECT_EQ(told, "closed open closed ");
}

TEST_F(MenusTest, FiltersOpenBesideTheirList) {
    auto* style = Assets::Create<FilterStyle>("buttons");
    style->section_template_for_style = &Menus::kFilterButtons;
    // This style's template has no FilterSection in it. The filter that uses it is left out, and
    // the two others are shown all the same.
    auto* wrong_style = Assets::Create<FilterStyle>("wrong");
    // The style keeps only the template's address, so the template is static and outlives it.
    static const Template kNoSection("No section", [](SceneObject& object) { object.Add<Rectangle>(); });
    wrong_style->section_template_for_style = &kNoSection;
    FiltersSelectionPanel& panel = Menus::AddFilters(screen);
    auto& list = screen.New("List").At(Spot::kTopLeft, {100, 100}, {200, 200}).Add<FiltersController>();
    list.title = "Show only";
    list.Setup({{.display_name = "Rank", .filter_style = style, .options = {{"One"}, {"Two", "", "Not one"}}},
                {.display_name = "Lost", .filter_style = wrong_style},
                {.display_name = "Found", .filter_style = style, .options = {{"New"}}}});
    Open();
    // ShowPanel takes values of other types too; one that isn't a list of filters leaves the panel
    // closed.
    panel.ShowPanel("something else");
    EXPECT_FALSE(panel._canvas_group_controller->is_active());
    // Opening twice must not add the sections again: there are 2 after the second round, not 4.
    for (int round = 0; round < 2; ++round) {
        panel.ShowPanel(&list);
        RunSeconds(0.3);
        for (const char* seen : {"Show only", "Rank", "One", "Two", "Not one", "Found", "New"})
            EXPECT_TRUE(Sees(seen)) << seen;
        EXPECT_FALSE(Sees("Lost"));
        EXPECT_EQ(panel.object().GetAllBelow<FilterSection>().size(), 2u);
        // The title stands above its options, as a greater y is higher up.
        EXPECT_GT(Find("Found").position().y, Find("New").position().y);
    }
    EXPECT_EQ(panel.object().position(), list.object().position());
    Tap("Filters/Close");
    EXPECT_FALSE(panel._canvas_group_controller->is_active());
}

}  // namespace

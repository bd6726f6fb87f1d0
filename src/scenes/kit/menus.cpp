/*
 * Builds menu controls out of plain rectangles: a builder makes child rectangles, lets Look draw
 * them, puts a controller on top and stores the drawn parts in the controller's fields. What comes
 * back are references to those controllers, so the caller can fill them or tie them to other
 * panels. Fixed menus are complete when the builder returns; lists get a pool and a template
 * instead, and their entries are made later under the rectangle that the pool was given. Children
 * made later lie over earlier ones, and parts must be drawn before they are fetched, so the order
 * of the statements matters.
 */
#include "scenes/kit/menus.h"

#include "engine/canvas/layout.h"
#include "engine/canvas/scroll_view.h"
#include "engine/render/sprite.h"
#include "scenes/kit/pieces.h"

// --- Tabs

Menus::Tabs Menus::AddTabs(Rectangle& place) {
    // Turns the place itself into the panel, so hiding that panel hides row and card together.
    return AddTabs(place, Pieces::Panel(place));
}

Menus::Tabs Menus::AddTabs(Rectangle& place, CanvasGroupController& around) {
    auto& group = place.Add<TabGroupController>();
    group._canvas_group_controller = around;
    // They stand behind the card, which covers their foot.
    Rectangle& row = place.New("Tabs").AlongTop(Look::kTabHeight + Look::kTabFoot, {36, 0}).AsRow(10);
    return {group, row, Look::Card(place.New("Card").Fill({0, Look::kTabHeight, 0, 0}))};
}

// One name gives two rectangles: "Homes" makes the button "Homes" in the row and the content
// "Homes tab" in the card.
Rectangle& Menus::Tabs::Add(const Look::Words& text, std::string_view icon) {
    Rectangle& place = row.New(text.Name());
    auto& tab = place.Add<TabButton>();
    tab._button = Look::Tab(place, text, icon);
    Rectangle& content = card.New(text.Name() + " tab");
    // Each content is a panel of its own, apart from the one around the whole group, so tabs can
    // change while the group stays open.
    tab._canvas_group_controllers = {Pieces::Panel(content)};
    group._tabs.push_back(tab);
    // Only the first call gets here with no default set, so the order of the calls decides which
    // tab is open at first.
    if (!group._default_tab)
        group._default_tab = tab;
    return content;
}

MenuBarButton& Menus::AddField(Rectangle& place, const Look::Words& text, std::string_view icon,
                               CanvasGroupController& panel) {
    auto& field = place.Add<MenuBarButton>();
    field._button = Look::MenuButton(place, text, icon);
    // The field only refers to the panel, which must therefore exist before the field is built.
    field._canvas_group_controller = panel;
    return field;
}

// --- What slides and folds

SlideOutPanel& Menus::AddDrawer(Rectangle& place, SlideOutPanel::Direction direction) {
    auto& drawer = place.Add<SlideOutPanel>();
    drawer._direction_of_slide = direction;
    // Panel and content are the same card, on the place itself, so what callers add to the place
    // moves along with it.
    drawer._panel = drawer._content = Look::Card(place);
    // Where the card ends on the side of the screen.
    constexpr Vec2 kInner[] = {Spot::kBottom, Spot::kTop, Spot::kRight, Spot::kLeft};
    const bool is_vertical = direction == SlideOutPanel::Up || direction == SlideOutPanel::Down;
    // The direction is the index into the list, so the four spots must stay in the order of the
    // enum's values.
    const Vec2 spot = kInner[direction];
    // The negative offset moves the handle outward: it is 104 wide and moved by 120, which leaves
    // a gap of 16 between it and the card.
    Rectangle& handle =
        place.New("Handle").StandFree().At(spot, {104, 104}, is_vertical ? Vec2(0, -120) : Vec2(-120, 0));
    drawer._button = Look::RoundButton(handle, is_vertical ? "down" : "onward");
    drawer._button_image = Look::Part<Image>(handle, "Strokes");
    return drawer;
}

// The body always has its full height and hangs below the head. The row's own height decides how
// much of it shows: with a height of 300 the row goes from 112 to 412.
Menus::Section Menus::AddSection(Rectangle& rows, const Look::Words& title, float height) {
    constexpr float kHead = 112;
    Rectangle& section = Look::Row(rows.New(title.Name()).SetHeight(kHead));
    // Cuts off the body while the row is closed. The corner comes from the row's own sprite, so
    // the cut follows its rounding; Look::Row must have run first, because it brings the image
    // that is read here.
    section.Add<Mask>().SetCorner(section.object().Get<Image>()->sprite()->frame()->corner);
    Rectangle& head = section.New("Head").AlongTop(kHead);
    Look::Text(head.New("Title").Fill({32, 0, 120, 0}), title, Look::kName);
    auto& button = section.Add<AccordionButton>();
    button._icon = Look::Icon(head.New("Arrow").At(Spot::kRight, {40, 40}, {40, 0}), "down", Look::kText);
    // The same arrow as the one drawn above, since a section starts closed.
    button._open_icon = Sprites::Find("down");
    button._close_icon = Sprites::Find("up");
    // The button is on the head and not on the section, so a tap in the open body does not fold
    // it.
    button._button = head.Add<Button>();
    button._transform_to_adjust = section;
    button._closed_size = {0, kHead};
    button._opened_sized = {0, kHead + height};
    return {button, section.New("Body").AlongTop(height, {0, kHead, 0, 0})};
}

// --- Crumbs

namespace {

const Template kCrumb("Crumb", [](SceneObject& object) {
    Rectangle& place = object.Add<Rectangle>();
    auto& crumb = object.Add<BreadcrumbController>();
    crumb._text = Look::Badge(place, "");
    // The badge puts its image on this same object, so it has to be drawn before the image can be
    // fetched.
    crumb._background = object.Get<Image>();
    crumb._button = object.Add<Button>();
});

}  // namespace

BreadcrumbsManager& Menus::AddBreadcrumbs(Rectangle& place) {
    auto& crumbs = place.AsRow(4).Add<BreadcrumbsManager>();
    crumbs._pooler = place.Add<ObjectPoolerUI>();
    // The pool gets the address of the template, which lives as long as the program, and puts the
    // crumbs straight into the row.
    crumbs._pooler->Setup(&kCrumb, &place.object());
    return crumbs;
}

// --- Lists

Menus::Cells Menus::AddCells(Rectangle& place, const Template& cell, Vec2 cell_size, Vec2 spacing) {
    Rectangle& content = place.Add<ScrollView>().content().AsGrid(cell_size, spacing);
    auto& pool = place.Add<ObjectPoolerUI>();
    // The pool sits on the outer place, but its cells go into the scrolled content, where the grid
    // lays them out.
    pool.Setup(&cell, &content.object());
    auto& resizer = content.Add<GridContentResizer>();
    resizer._layout_group = content.object().Get<Layout>();
    return {pool, resizer};
}

Menus::SwitchableCells Menus::AddSwitchableCells(Rectangle& place, SharedInt* current_setup,
                                                 UserDataPersistentContainer* player_settings,
                                                 std::vector<DynamicFlexibleGridData> setups) {
    // Leaves 120 free at the top for the slider, which is 104 high.
    Rectangle& content = place.New("Cells").Fill({0, 120, 0, 0}).Add<ScrollView>().content();
    auto& resizer = content.Add<FlexibleGridContentResizer>();
    resizer._layout_group = content.Add<FlexibleGridLayout>();

    auto& grid = place.Add<DynamicFlexibleGridController>();
    grid._grid_setups = std::move(setups);
    // The grid and the slider below hold the same shared int, and through it the player's choice
    // gets from one to the other.
    grid._current_setup = current_setup;
    grid._user_data_persistent = player_settings;
    grid._setup_on_awake = true;
    grid._flexible_grid_layout = content.object().Get<FlexibleGridLayout>();
    // Gets only a parent here, no template as in AddCells, because the layouts come in from the
    // caller.
    grid._object_poolers = place.Add<ObjectPoolerUIDictionary>();
    grid._object_poolers->_parent = content.object();

    Rectangle& choice = place.New("Layout").At(Spot::kTopRight, {320, 104}, {40, 0});
    auto& slider = choice.Add<SharedIntSlider>();
    slider._slider = Look::Slider(choice);
    // The value picks one of the setups, so nothing between two whole numbers has a meaning.
    slider._slider->SetWhole(true);
    slider._shared_int = current_setup;
    auto& range = choice.Add<DynamicFlexibleGridSlider>();
    range._shared_int_slider = slider;
    range._dynamic_flexible_grid_controller = grid;
    return {grid, resizer};
}

// --- Filters

namespace {

const Template kFilterButton("Filter button", [](SceneObject& object) {
    Rectangle& place = object.Add<Rectangle>().SetHeight(120);
    auto& button = object.Add<FilterButton>();
    button._button = Look::Button(place, "", Look::kSecond);
    Rectangle& face = Look::Part<Rectangle>(place, "Face");
    // The button comes with a single line of text. It makes way for a title and a description,
    // which the column then puts one below the other.
    Destroy(&Look::Part(face, "Text"));
    face.AsColumn(0, {28, 8}, Spot::kLeft);
    button._title_text = Look::Text(face.New("Title").FitHeight(), "", Look::kName);
    button._description_text = Look::DimText(face.New("Description").FitHeight(), "");
});

}  // namespace

const Template Menus::kFilterButtons("Filter buttons", [](SceneObject& object) {
    Rectangle& place = object.Add<Rectangle>().FitHeight().AsColumn(16);
    auto& section = object.Add<FilterSectionButtons>();
    section._header = Look::DimText(place.New("Header").SetHeight(56), "", Look::kBody);
    Rectangle& options = place.New("Options").FitHeight().AsColumn(16);
    // A second level of pooling: the section itself comes from a pool, and its own pool makes the
    // buttons in it.
    section._object_pooler = object.Add<ObjectPoolerUI>();
    section._object_pooler->Setup(&kFilterButton, &options.object());
});

FiltersSelectionPanel& Menus::AddFilters(Rectangle& screen) {
    // The height of 0 is only a start; FitHeight lets the card grow with its sections.
    Rectangle& card = Look::Card(screen.New("Filters").At(Spot::kTopLeft, {620, 0}));
    card.FitHeight().AsColumn(24, {32, 32});
    auto& filters = card.Add<FiltersSelectionPanel>();
    filters._canvas_group_controller = Pieces::Panel(card);
    filters._header_text = Look::Text(card.New("Header").SetHeight(104), "", Look::kTitle);
    // Stands free, so the column does not count it as a row. The click hands false to the panel,
    // which closes the menu.
    Look::RoundButton(card.New("Close").StandFree().At(Spot::kTopRight, {104, 104}, {28, 28}), "close")
        .on_click.Wire(filters._canvas_group_controller.get(), &CanvasGroupController::SetActiveFromInspector, false);
    filters._object_pooler_dictionary = card.Add<ObjectPoolerUIDictionary>();
    // Sections become children of the card itself, so they line up below the header.
    filters._object_pooler_dictionary->_parent = card.object();
    return filters;
}

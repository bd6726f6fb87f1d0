// The journal's window, and the rows and pages in it.
#include "engine/canvas/layout.h"
#include "engine/canvas/scroll_view.h"
#include "engine/render/sprite.h"
#include "flora_screens/entries.h"
#include "flora_screens/journal.h"
#include "gridmap/panels/tile_panels.h"
#include "scenes/flora_screens/plant_pieces.h"
#include "scenes/garden/garden.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/captions.h"
#include "scenes/kit/menus.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/flora_screens.h"
#include "scenes/wiring.h"
#include "scenes/worlds/lasting_things.h"
#include "texts/flora_screens.h"
#include "ui/lists/flexible_grid.h"
#include "ui/widgets/options.h"
#include "worlds/panels/skin_panels.h"

using namespace PlantPieces;

namespace {

// The sizes are used twice, by the templates and by the lists that lay them out, so the two cannot
// drift apart. A page is 930 high because its last block starts at 718 and is 212 high.
constexpr Vec2 kRow{968, 184}, kPage{968, 930};
// The foot holds the buttons at the bottom of a tab. The tallest reach 36 + 112 = 148, which
// leaves 24 free below the list.
constexpr float kGap = 18, kFoot = 172;

// A picture, two lines beside it, and an arrow.
struct ListRow {
    Button& button;
    Rectangle& portrait;
    Rectangle& upper;
    Rectangle& lower;
};
// The portrait of 148 is centred in a height of 184, which leaves 18 above and below, as on its
// left. It ends at 166 and the lines start at 192. On the right, 84 keeps them clear of the arrow,
// which takes up 24 + 40 = 64.
ListRow AddListRow(SceneObject& object) {
    Rectangle& place = object.Add<Rectangle>().SetSize(kRow);
    Button& button = Look::RowButton(place);
    Look::Icon(place.New("Onward").At(Spot::kRight, {40, 40}, {24, 0}), "onward", Look::kDimText);
    // The upper line reaches from 20 to 88 and the lower one from 92 to 168. Both are still plain
    // rectangles; the caller decides whether they become rows.
    return {button, place.New("Portrait").At(Spot::kLeft, {148, 148}, {18, 0}),
            place.New("Upper").AlongTop(68, {192, 20, 84, 0}), place.New("Lower").Fill({192, 92, 84, 16})};
}

template <class Entry>
void GivePortrait(Entry& entry, Rectangle& place) {
    auto [icon, ground] = AddPortrait(place);
    entry._icon = icon;
    entry._icon_ground = ground;
}

template <class Entry>
void GiveSeed(Entry& entry, Rectangle& portrait) {
    entry._icon_seed = AddSeed(portrait);
    // Takes the object right above the icon for its panel, so AddSeed has to keep the icon
    // directly inside its holder.
    entry._icon_seed_panel = entry._icon_seed->object().parent();
}

// Serves the row and the full page of a kind, which differ in the size of the letters.
void GiveName(FloraEntry& entry, Rectangle& place, float size) {
    Name name = AddName(place, size);
    entry._name_text = name.name;
    entry._rank_text = name.rank;
    entry._td_weight = td_plant_weight;
    entry._active_flora = active_flora_controllers;
}

const Template kPlantedRow("Planted kind", [](SceneObject& object) {
    ListRow row = AddListRow(object);
    auto& entry = object.Add<FloraInventoryEntry>();
    entry._button = row.button;
    GivePortrait(entry, row.portrait);
    GiveSeed(entry, row.portrait);
    entry._name_text = Look::Text(row.upper, "", Look::kName);
    // The lower line is made a row once, when the lambda is created, and each call then adds a
    // word and a number to it. The number's fixed width of 130 keeps what follows in place as it
    // changes. The label returned is the number, not the word.
    auto count = [&lower = row.lower.AsRow(12)](const TextName& name) -> Label& {
        Look::DimText(lower.New("What").Fit(), name);
        return Look::Text(lower.New("Count").SetWidth(130), "");
    };
    entry._matured_text = count(td_is_ripe);
    entry._not_matured_text = count(td_is_growing);
});

const Template kLineRow("Line of plants", [](SceneObject& object) {
    ListRow row = AddListRow(object);
    auto& entry = object.Add<FloraLineEntry>();
    entry._button = row.button;
    GivePortrait(entry, row.portrait);
    // The picture of a line is set in by 22 on each side, unlike that of a kind; it has to follow
    // GivePortrait, which provides the icon.
    entry._icon->rectangle().Fill(22);
    entry._line_badge = AddLineBadge(row.upper.AsRow(20), false);
    // On a ground that is light in every style, for all of these colours.
    Rectangle& known = row.upper.New("Discovered").New("Count").At(Spot::kRight, {0, 0});
    entry._discovered_text = Look::Badge(known, "", Look::kCard);
    entry._discovered_text_gradient = {
        {{0, Color::Hex(0x705A79)}, {0.5f, Color::Hex(0x9C5A12)}, {1, Color::Hex(0x3F7A2A)}}};
    // The first call also turns the lower line into a row, and the second adds to that row, so the
    // two must stay in this order.
    entry._matured_flora_badge = AddMaturityBadge(row.lower.AsRow(14), "Ripe ones");
    entry._juvenile_flora_badge = AddMaturityBadge(row.lower, "Growing ones");
});

const Template kKindRow("Kind of plant", [](SceneObject& object) {
    ListRow row = AddListRow(object);
    // Unlike the row of a planted kind, this one shows the rank with the name, and badges instead
    // of plain numbers.
    auto& entry = Put<FloraEntry>(object);
    entry._button = row.button;
    GivePortrait(entry, row.portrait);
    GiveSeed(entry, row.portrait);
    GiveName(entry, row.upper, Look::kName);
    entry._matured_badge = AddMaturityBadge(row.lower.AsRow(14), "Ripe ones");
    entry._juvenile_badge = AddMaturityBadge(row.lower, "Growing ones");
});

// Three kinds behind a heading, or a text in their place.
Label& AddRelatives(Rectangle& page, float y, const TextName& heading, const TextName& none,
                    FloraEntry::Labels& labels) {
    // Adds one block of the page at the height y and returns the label for the case that there are
    // no relatives. That label and the kinds take up the same space, so just one of them is meant
    // to be seen at a time.
    Rectangle& place = Look::Row(page.New("Relatives").AlongTop(212, {0, y, 0, 0}));
    Look::DimText(place.New("Heading").AlongLeft(220, {28, 0, 0, 0}), heading);
    // Three labels of 220 with two gaps of 12 take 684 of the 968 - 256 - 12 = 700 there are, and
    // 212 - 16 - 12 = 184 is exactly their height. A fourth would not fit.
    Rectangle& row = place.New("Kinds").Fill({256, 16, 0, 12}).AsRow(12);
    for (int i = 0; i < 3; ++i)
        labels.push_back(AddLabel(row.New("Kind").SetSize({220, 184}), true));
    return Look::Text(place.New("None").Fill({272, 0, 28, 0}), none, Look::kSmall);
}

const Template kKindPage("Page", [](SceneObject& object) {
    // The portrait's width of 300 and a gap of 32.
    constexpr float kBeside = 332;
    Rectangle& page = object.Add<Rectangle>().SetSize(kPage);
    auto& entry = Put<FloraEntryFull>(object);
    Rectangle& portrait = page.New("Portrait").At(Spot::kTopLeft, {300, 300});
    GivePortrait(entry, portrait);
    GiveSeed(entry, portrait);
    GiveName(entry, page.New("Title").AlongTop(76, {kBeside, 0, 0, 0}), Look::kTitle);
    // The strips beside the portrait are 56 high: badges from 92 to 148, counts from 166 to 222,
    // facts from 240 to 296.
    auto row_at = [&](const char* name, float y, float gap) -> Rectangle& {
        return page.New(name).AlongTop(56, {kBeside, y, 0, 0}).AsRow(gap);
    };
    Rectangle &badges = row_at("Badges", 92, 14), &counts = row_at("Counts", 166, 14),
              &facts = row_at("Facts", 240, 20);
    // Placed again with a margin on the right, for the skin button there: it is 260 wide and
    // reaches from 226 to 314, beside the facts.
    facts.AlongTop(56, {kBeside, 240, 272, 0});
    entry._line_badge = AddLineBadge(badges, true);
    entry._rank_badge = AddRankBadge(badges);
    entry._matured_badge = AddMaturityBadge(counts, "Ripe ones");
    entry._juvenile_badge = AddMaturityBadge(counts, "Growing ones");
    Rectangle& worth = facts.New("Worth").SetSize({150, 84});
    entry._flora_value_text = Look::Text(worth.New("Value").AlongTop(52), "");
    // The worth and the weight stay on one line, as the strip has no room for a second.
    entry._flora_value_text->SetOneLine(true);
    Captions::Under(worth, td_plant_worth);
    entry._weight_text = Look::DimText(facts.New("Weight"), "");
    entry._weight_text->SetOneLine(true);
    entry._skin_button_panel = AddSkinButton(page.New("Skins").At(Spot::kTopRight, {260, 88}, {0, 226}));
    // The texts have the space between the portrait and the first block of relatives, from 308 to
    // 308 + 172 = 480; that block starts at 488.
    Rectangle& texts = page.New("Texts").AlongTop(172, {8, 308, 8, 0}).AsColumn(8, 0, Spot::kLeft);
    entry._description_text = Look::Text(texts.New("Description").FitHeight(), "");
    entry._production_description_text = Look::DimText(texts.New("Production").FitHeight(), "");
    // The labels go straight into the entry's lists, and the returned text is what it shows when a
    // list is empty: a plant of origin has no ingredients, and the last of its line merges into
    // nothing.
    entry._origin_flora_text = AddRelatives(page, 488, td_made_from, td_origin_flora, entry._ingredient_flora_labels);
    entry._end_of_line_text = AddRelatives(page, 718, td_merges_into, td_end_of_line, entry._component_in_labels);
});

OptionButton& AddSortButton(Rectangle& tab, CanvasGroupController& window) {
    return Pieces::Options(tab.New("Sort").At(Spot::kBottomLeft, {520, 112}, {28, 36}), window);
}

// The tab is both the panel's object and its place on the card. The list fills what is left
// between the title of 148 and the foot.
FloraInventoryPanel& AddPlantedTab(Rectangle& tab, CanvasGroupController& window) {
    auto& panel = Put<FloraInventoryPanel>(tab.object());
    panel._canvas_group_controller = Pieces::Panel(tab);
    // Weeds are left out here, while the journal's tab works on flora_datas_all.
    panel._flora = flora_datas_all_minus_weeds;
    Look::Text(tab.New("Title").AlongTop(148, {40, 0, 160, 0}), td_planted_tab, Look::kTitle);
    Menus::Cells cells = Menus::AddCells(tab.New("Kinds").Fill({0, 148, 0, kFoot}), kPlantedRow, kRow, Vec2(kGap));
    panel._flora_entry_object_pooler = cells.pool;
    panel._content_resizer = cells.resizer;
    panel._sort_button = AddSortButton(tab, window);
    panel._sort_options = {sort_by_line, sort_by_rank};
    return panel;
}

FloraJournalPanel& AddJournalTab(Rectangle& tab, CanvasGroupController& window) {
    auto& panel = Put<FloraJournalPanel>(tab.object());
    panel._canvas_group_controller = Pieces::Panel(tab);
    panel._flora = flora_datas_all;
    panel._flora_lines = valid_flora_lines;
    panel._active_flora = active_flora_controllers;
    panel._td_flora = td_flora_word;
    panel._line_text = td_line_of->text;
    // The levels go from all lines to the kinds of one line and on to the page of one kind. Each
    // has its template, its number of columns and the size of its cells. The later titles are
    // empty, as they depend on what the player chooses.
    panel._flora_journal_levels = {
        {td_flora_word->text, &kLineRow, 1, kRow}, {"", &kKindRow, 1, kRow}, {"", &kKindPage, 1, kPage}};
    auto& trail = tab.New("Crumbs").AlongTop(104, {28, 24, 150, 0}).Add<ScrollView>();  // long names overrun it
    trail.horizontal = true;
    trail.vertical = false;
    // The content is as wide as its crumbs, so it can become wider than the view and be scrolled.
    panel._breadcrumbs_manager = Menus::AddBreadcrumbs(trail.content().AlongLeft(0).FitWidth());

    Rectangle& content = tab.New("Entries").Fill({28, 148, 28, kFoot}).Add<ScrollView>().content();
    auto& grid = content.Add<FlexibleGridLayout>();
    grid.fit_type = FlexibleGridLayout::FixedColumns;
    grid.spacing = Vec2(kGap);
    // One grid serves all three levels, so its cells have to be set anew when the level changes;
    // the sizes for that are in the levels above.
    panel._flexible_grid_layout = grid;
    panel._flexible_grid_content_resizer = content.Add<FlexibleGridContentResizer>();
    panel._flexible_grid_content_resizer->_layout_group = grid;
    panel._poolers_for_journal_entries = tab.Add<ObjectPoolerUIDictionary>();
    // The pools sit on the tab, but their entries go into the scrolled content, where the grid
    // lays them out.
    panel._poolers_for_journal_entries->_parent = content.object();

    panel._back_button = Look::RoundButton(tab.New("Back").At(Spot::kBottomLeft, {104, 104}, {28, 40}), "back");
    panel._sort_button = AddSortButton(tab, window);
    // Moves the button from its usual place, which the back button takes here. That one ends at 28
    // + 104 = 132, so this one starts at 156 and is 480 wide instead of 520.
    Rectangle::Of(panel._sort_button->object())->At(Spot::kBottomLeft, {480, 112}, {156, 36});
    // Sorting by line makes no sense within a single line, so rank is the one order offered there.
    panel._sort_options_for_lines = {sort_by_rank};
    panel._sort_options_for_all = {sort_by_line, sort_by_rank};
    panel._highlight_button = Look::Button(tab.New("Show").At(Spot::kBottomRight, {336, 112}, {28, 36}),
                                           td_show_in_garden, Look::kMain, "icon_find");
    return panel;
}

// Says what is outlined in the garden, until the player has seen enough.
void AddHighlightSign(Hud& hud) {
    // Hangs in the HUD and not in the journal's window, so that it can be seen over the garden
    // while the journal is closed.
    Rectangle& card = Look::Card(hud.around_garden().New("Outlined").At(Spot::kBottom, {0, 152}, {0, 40}));
    // The card is as wide as what it holds, so it grows with the entries of the pool.
    card.FitWidth().AsRow(24, {28, 0, 24, 0});
    auto& sign = Put<TileGridHighlightStatusPanel>(card.object());
    sign._canvas_group_controller = Pieces::Panel(card);
    sign._highlighted_category_info_pooler = AddPool(card.New("What").FitWidth().AsRow(24), kPictureAndText);
    sign._close_button = Look::RoundButton(card.New("Close").SetSize({104, 104}), "close");
}

}  // namespace

void AddJournal(Garden& garden) {
    Hud::Tabs& frame = garden.hud.TabsOf(Hud::kJournal, td_journal, "icon_journal");
    // From here on the group must not be used; the row and the card beside it remain and are
    // filled below.
    Destroy(&frame.tabs.group);  // it turns its tabs itself
    Rectangle &row = frame.tabs.row, &card = frame.tabs.card;
    // The window's own component sits on the object that AddDialog-like frames are switched by, so
    // opening, closing and the choice of a tab share one controller.
    auto& window = frame.controller.object().Add<FloraJournalManagementPanel>();
    window._canvas_group_controller = frame.controller;
    window._section_one_button = Look::Tab(row.New("Planted tab"), td_planted_tab, "icon_growing");
    window._section_two_button = Look::Tab(row.New("Journal tab"), td_journal, "icon_journal");
    // The choice of an order is saved under these names.
    window._flora_inventory_panel = AddPlantedTab(card.New("FloraInventory"), frame.controller);
    window._flora_journal_panel = AddJournalTab(card.New("FloraJournal"), frame.controller);
    Look::RoundButton(card.New("Close").At(Spot::kTopRight, {104, 104}, {28, 24}), "close")
        .on_click.Wire(&frame.controller, &CanvasGroupController::SetActiveFromInspector, false);
    AddHighlightSign(garden.hud);
    // Events that need a certain content go to the window, which can choose a tab and an entry.
    // Closing needs neither and goes straight to the controller, as the close button does.
    When(open_flora_journal_to_entry, window, &FloraJournalManagementPanel::OpenToEntry);
    When(flora_kind_discovered, window, &FloraJournalManagementPanel::HandleDiscovery);
    When(close_flora_journal, frame.controller, &CanvasGroupController::SetActiveFromInspector, false);
}

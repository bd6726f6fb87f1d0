// The panels of the buildings that stand.
#include "buildings/panels/building_info.h"
#include "buildings/panels/compost_panel.h"
#include "buildings/panels/house_panels.h"
#include "buildings/panels/storage_panels.h"
#include "framework/object_pools.h"
#include "input/interaction_mode.h"
#include "inventory/inventory_managers.h"
#include "inventory/panels/inventory_panel.h"
#include "scenes/buildings/buildings.h"
#include "scenes/garden/hud.h"
#include "scenes/inventory/tiles.h"
#include "scenes/kit/pieces.h"
#include "scenes/kit/upgrades.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/input.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/workers.h"
#include "scenes/wiring.h"
#include "scenes/workers/workers.h"
#include "texts/buildings.h"
#include "ui/widgets/buttons.h"

namespace {

// A sheet as high as what it shows: the building, then `body`, then a row of buttons.
template <class Panel>
struct BuildingSheet {
    // These are references into the scene, which keeps the objects. A caller may drop the sheet as
    // soon as it has added its own pieces.
    Panel& panel;
    Rectangle& body;
    Rectangle& buttons;
};

// Builds what the panels of standing buildings have in common and wires `opened_by` to the panel's
// Show. Panel must have the fields that are filled here and a Show that accepts the event's data.
// Callers put their own content into `body` and further buttons beside About and Move.
template <class Panel>
BuildingSheet<Panel> AddSheet(Hud& hud, std::string name, const SharedAsset<GameEventData>& opened_by) {
    // The 0 is no final height: the card is turned into a column further down that fits its height
    // to what it holds.
    auto [controller, card, close] = hud.AddSheet(std::move(name), 0);
    close.on_click.Wire(&controller, &CanvasGroupController::SetActiveFromInspector, false);
    // The close button belongs to the card, which becomes a column on the next line. Standing free
    // keeps the button out of that column, where it would otherwise take a row of its own.
    close.rectangle().StandFree();
    card.AsColumn(20, {32, 32, 32, 40}).FitHeight();
    auto& panel = Put<Panel>(controller.object());
    panel._canvas_group_controller = controller;
    When(opened_by, panel, &Panel::Show);

    Rectangle& head = card.New("Head").SetHeight(184);
    panel._icon = Look::Picture(head.New("Picture").At(Spot::kLeft, {184, 184}), "lamp", Look::kSand);
    // The left inset of 212 is the picture's 184 and a gap of 28. In height the title takes 72 of
    // the 184, and with the gap of 4 that leaves 108 for the description before it outgrows the
    // head.
    Rectangle& words = head.New("Words").Fill({212, 0, 112, 0}).AsColumn(4, 0, Spot::kLeft);
    panel._title_text = Look::Text(words.New("Name").SetHeight(72), "", Look::kTitle);
    panel._title_text->SetOneLine(true);
    panel._subtitle_text = Look::DimText(words.New("Description").FitHeight(), "", Look::kBody);

    // The body fits its content, so a panel that adds nothing to it, such as the one for
    // decorations, needs no special case.
    Rectangle& body = card.New("Body").AsColumn(16).FitHeight();
    Rectangle& buttons = card.New("Buttons").SetHeight(120).AsRow(20);
    Rectangle& about = buttons.New("About").SetWidth(140);
    panel._building_info_button = Put<BuildingGameEventDataButton>(about.object());
    panel._building_info_button->_button = Look::Button(about, "?", Look::kSecond);
    panel._move_button = Look::Button(buttons.New("Move"), td_move_building, Look::kSecond);
    return {panel, body, buttons};
}

void AddDecorationPanel(Hud& hud) {
    auto [panel, body, buttons] = AddSheet<DecorationManagementPanel>(hud, "Decoration panel", show_decoration_panel);
    panel._remove_button = Look::Button(buttons.New("Remove"), td_remove_building, Look::kSecond);
}

const Template kDetailButton("Detail", [](SceneObject& object) {
    auto& detail = object.Add<ButtonDetailsButton>();
    // The icon is named here so that the button has a part called Picture, which is looked up
    // below together with the label. The button also serves as the detail's background.
    detail._button = Look::Button(object.Add<Rectangle>(), "…", Look::kMain, "icon_bag");
    detail._background = detail._button;
    detail._icon = Look::Part<Image>(object, "Picture");
    detail._name_text = Look::LabelOf(*detail._button);
});

void AddUpgradeablePanel(Garden& garden) {
    auto [panel, body, buttons] =
        AddSheet<UpgradeableBuildingManagementPanel>(garden.hud, "Building panel", show_upgradeable_panel);
    panel._combined_idle_button = Upgrades::Combined(body.New("Levels"), 5);
    // The pool works on the row of buttons itself, so the detail buttons stand in one row with
    // About and Move instead of in a list of their own.
    panel._object_pooler_ui = buttons.Add<ObjectPoolerUI>();
    panel._object_pooler_ui->Setup(&kDetailButton, &buttons.object());
    // The store manager is looked up and not made here, so it must already be in the garden when
    // the panels are added.
    When(open_store, garden.Find<InventoryManagerStore>(), &InventoryManagerStore::Show);
}

void AddHousePanels(Hud& hud) {
    auto [panel, body, buttons] = AddSheet<HouseManagementPanel>(hud, "House panel", show_house_panel);
    panel._combined_idle_button = Upgrades::Combined(body.New("Levels"), 2);
    panel._assign_button = Look::Button(buttons.New("Residents"), td_residents, Look::kSecond);
    // An upgrade can happen while the sheet is open, so the figures are renewed by this event and
    // don't wait for the next Show.
    When(house_upgraded, panel, &HouseManagementPanel::RefreshStats);

    auto [controller, list] = hud.AddPanel(td_residents);
    auto& residents = Put<HouseNPCAssignPanel>(controller.object());
    residents._canvas_group_controller = controller;
    // This line shares its parent with the pooled rows. It is added before the pool is set up, so
    // that it comes first and the residents follow below it.
    residents._title_text = Look::DimText(list.rows.New("House").FitHeight(), "", Look::kSmall, Spot::kCenter);
    residents._darkmode_enabled = darkmode_enabled;
    residents.active_npc_controllers = npc_controllers;
    residents._object_pooler_ui = list.rows.Add<ObjectPoolerUI>();
    residents._object_pooler_ui->Setup(&kWorkerAssignRow, &list.rows.object());
    When(show_house_npc_assign_panel, residents, &HouseNPCAssignPanel::SetActive);
}

void AddCompostPanel(Hud& hud) {
    auto [panel, body, buttons] = AddSheet<CompostBuildingManagementPanel>(hud, "Compost panel", show_compost_panel);
    // The tiles are laid out at 1136 by 152 inside a frame only 128 high. The scale of 0.84 set
    // below brings them to about 954 by 128, so they just fit the frame; a change of the scale or
    // of the height needs the other one changed too.
    Rectangle& heap = body.New("Heap").SetHeight(128).New("Tiles").At(Spot::kCenter, {1136, 152});
    heap.object().SetLocalScale(0.84f);  // so that seven fit into a row
    panel._inventory_panel = SlotTiles::AddSpace(heap, Pieces::Panel(heap), SlotTiles::kSmall);

    Rectangle& numbers = Look::Row(body.New("Numbers")).AsColumn(0, {24, 12}).FitHeight();
    // Labels made by this helper stay on one line, because their places have a fixed height of 52
    // and a wrapped text would run into the next row.
    const auto line = [](Rectangle& place, Vec2 align = Spot::kLeft) -> Label& {
        Label& label = Look::Text(place, "", Look::kSmall, align);
        label.SetOneLine(true);
        return label;
    };
    Rectangle& first = numbers.New("Amounts").SetHeight(52).AsRow(16);
    panel._capacity_text = line(first.New("Weight"));
    panel._rate_text = line(first.New("Rate"), Spot::kRight);
    panel._time_text = line(numbers.New("Time").SetHeight(52));
    panel._next_process_text = line(numbers.New("Next").SetHeight(52));
    panel._td_weight = td_compost_weight;
    panel._td_compost_rate = td_compost_rate;
    panel._td_time_remaining = td_compost_time;

    panel._combined_idle_button = Upgrades::Combined(body.New("Levels"), 2);
    panel._add_button = Look::Button(buttons.New("Add"), td_throw_in);
    panel._show_inventory_panel_custom_interaction = show_contextual_panel_for_compost;
}

// --- Jars

// With a line over its buttons that says which jars they raise.
CombinedIdleButton& AddJarLevels(Rectangle& place, const Look::Words& raises) {
    CombinedIdleButton& levels = Upgrades::Combined(place, 1);
    Look::DimText(place.New("Raises").FitHeight(), raises, Look::kSmall, Spot::kCenter);
    // Upgrades::Combined has already made the buttons when the line of text is added, so the text
    // would end up below them. Moving the buttons to the end puts the line on top.
    Look::Part(place, "Buttons").MoveToEnd();
    return levels;
}

// Extends AddSheet for the two panels about jars, the one for all of them together and the one for
// a single jar. They differ in the event that opens them and in the text that says what an upgrade
// raises.
template <class Panel>
BuildingSheet<Panel> AddJarSheet(Hud& hud, std::string name, const SharedAsset<GameEventData>& opened_by,
                                 const Look::Words& raises) {
    BuildingSheet<Panel> sheet = AddSheet<Panel>(hud, std::move(name), opened_by);
    sheet.panel._combined_idle_button = AddJarLevels(sheet.body.New("Levels"), raises);
    sheet.panel._show_resource_storages_button = Look::Button(sheet.buttons.New("List"), td_each_jar, Look::kSecond);
    return sheet;
}

void AddPanelOfAllJars(Hud& hud) {
    auto [panel, body, buttons] =
        AddJarSheet<ResourceStorageCombinedManagementPanel>(hud, "Jars panel", show_storage_panel, td_raises_all_jars);
    Rectangle& total = Look::Row(body.New("Total").SetHeight(92)).AsRow(16, {24, 0});
    // AddJarSheet has already put the levels into the body, so the total must be moved to the
    // front to stand above them.
    total.object().SetSiblingIndex(0);
    Look::DimText(total.New("Name"), td_jars_hold, Look::kBody).SetOneLine(true);
    panel._capacity_text = Look::Text(total.New("Sum").Fit(), "", Look::kBody);
    panel._capacity_increase_text = Look::DimText(total.New("Gain").Fit(), "", Look::kBody);

    // The hint lies inside the group of buttons but stands free, so it covers them instead of
    // becoming one more in their layout. The negative inset lets it reach 8 past their lower edge.
    Rectangle& levels = Look::Part<Rectangle>(*panel._combined_idle_button, "Buttons");
    Rectangle& hint = Look::Row(levels.New("Too dear").StandFree().Fill({0, 0, 0, -8}));
    Look::Text(hint.New("Text").Fill({32, 0}), td_build_another_jar, Look::kBody, Spot::kCenter);
    panel._build_overlay = Pieces::Panel(hint);

    // One callback serves both the entry in the More menu and the lumen counter. `panel` is a
    // structured binding, which a lambda couldn't capture by name before C++20, so the capture
    // makes a plain reference out of it.
    const Callback<> open(&panel, [&panel = panel] {
        if (current_interaction_mode->value == mode_default)  // the counter also shows while something is placed
            panel.ShowMain();
    });
    hud.AddToMore(td_jars, "lumen_jar").on_click.Wire(open);
    hud.lumen_counter().Add<Button>().on_click.Wire(open);
}

const Template kJarRow("Jar row", [](SceneObject& object) {
    Rectangle& place = object.Add<Rectangle>().AsColumn(16, {4, 4, 4, 28}).FitHeight();
    auto& row = Put<ResourceStoragePanel>(object);
    row._canvas_group_controller = Pieces::Panel(place);
    Rectangle& head = place.New("Head").SetHeight(120);
    Look::Picture(head.New("Picture").At(Spot::kLeft, {120, 120}), "lumen_jar", Look::kSand);
    // The insets keep the name between its neighbours: 144 is the picture's 120 and a gap of 24,
    // 280 is the button's 250 and a gap of 30.
    Look::Text(head.New("Name").Fill({144, 0, 280, 0}), td_jar, Look::kName).SetOneLine(true);
    // The row's title goes to a label that is switched off. What the player reads is the fixed
    // name on the line above.
    row._title_text = AddUnseenLabel(head);
    Look::Button(head.New("Show").At(Spot::kRight, {250, 104}), td_show_jar, Look::kSecond)
        .on_click.Wire(&row, &ResourceStoragePanel::ShowResourceStorageManagementPanel);
    row._combined_idle_button = Upgrades::Combined(place.New("Levels"), 1);
});

void AddJarList(Hud& hud) {
    auto [controller, list] = hud.AddPanel(td_each_jar);
    auto& jars = Put<ResourceStoragesManagementPanel>(controller.object());
    jars._canvas_group_controller = controller;
    // As in the list of residents, the explaining line is added before the pool that fills the
    // same parent, so that it stays on top.
    Look::DimText(list.rows.New("Raises").FitHeight(), td_raises_own_jar, Look::kSmall, Spot::kCenter);
    jars._object_pooler_ui = list.rows.Add<ObjectPoolerUI>();
    jars._object_pooler_ui->Setup(&kJarRow, &list.rows.object());
    When(show_resource_storages_management_panel, jars, &ResourceStoragesManagementPanel::Show);
}

}  // namespace

// The upgradeable panel gets the whole garden because it looks up the store manager there. The
// others need nothing but the hud.
void AddBuildingPanels(Garden& garden) {
    AddDecorationPanel(garden.hud);
    AddUpgradeablePanel(garden);
    AddHousePanels(garden.hud);
    AddCompostPanel(garden.hud);
    AddPanelOfAllJars(garden.hud);
    // A single jar needs nothing beyond the common sheet, so the result is dropped; the scene
    // holds on to what was built.
    AddJarSheet<ResourceStorageManagementPanel>(garden.hud, "Jar panel", show_resource_storage_management_panel,
                                                td_raises_one_jar);
    AddJarList(garden.hud);
}

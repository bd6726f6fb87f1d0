// What comes up when a plant is tapped.
#include "engine/canvas/layout.h"
#include "flora_screens/plant_panels.h"
#include "scenes/flora_screens/plant_pieces.h"
#include "scenes/garden/hud.h"
#include "scenes/input/input.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/flora_screens.h"
#include "scenes/shared/inventory.h"
#include "texts/flora_screens.h"
#include "ui/widgets/fill_bars.h"

using namespace PlantPieces;

namespace {

// What the sheets of planted and wild plants have alike. They are as high as their texts need.
struct PlantSheet {
    Rectangle& card;
    Image& icon;
    Rectangle& portrait;
    Rectangle& title;   // beside the portrait, like the next two
    Rectangle& middle;  // 56 high
    Rectangle& facts;
    Label& description;
};

PlantSheet AddPlantSheet(const Hud::Sheet& sheet, TappedFloraPanel& panel) {
    constexpr float kBeside = 252;
    Rectangle& card = sheet.card.FitHeight().AsColumn(16, {36, 36, 36, 44});
    sheet.close.rectangle().StandFree();
    sheet.close.on_click.Wire(&panel, &TappedFloraPanel::ClosePanel);
    panel._canvas_group_controller = sheet.controller;

    Rectangle& head = card.New("Head").SetHeight(224);
    Rectangle& portrait = head.New("Portrait").At(Spot::kLeft, {224, 224});
    auto [icon, ground] = AddPortrait(portrait);
    panel._icon_ground = ground;
    panel._seed_image = AddSeed(portrait);
    Rectangle& title = head.New("Title").AlongTop(88, {kBeside, 0, 112, 0});
    Rectangle& middle = head.New("Badges").AlongTop(56, {kBeside, 100, 0, 0}).AsRow(14);
    Rectangle& facts = head.New("Facts").AlongBottom(56, {kBeside, 0, 0, 0}).AsRow(32);
    panel._production_frequency_text = AddFact(facts, "Seconds", "icon_time").text;
    Fact yield = AddFact(facts, "Yield", "icon_lumen");
    panel._production_range_text = yield.text;
    panel._currency_icon = yield.icon;

    Label& description = Look::Text(card.New("Description").FitHeight(), "", Look::kSmall);
    panel._production_description = Look::DimText(card.New("Production").FitHeight(), "");
    panel._action_pending_text = Look::Text(card.New("Pending").SetHeight(56), "", Look::kBody, Spot::kCenter);
    panel._action_pending_section = panel._action_pending_text->object();
    return {card, icon, portrait, title, middle, facts, description};
}

FillBar& AddBar(Rectangle& row, const Look::Words& name, std::string_view icon, Ref<Label>& percent) {
    Rectangle& place = row.New(name.Name());
    Look::Icon(place.New("Icon").At(Spot::kLeft, {64, 64}), icon);
    Look::Text(place.New("Name").AlongTop(50, {80, 0, 150, 0}), name, Look::kSmall).SetOneLine(true);
    percent = Look::Text(place.New("Percent").At(Spot::kTopRight, {150, 50}), "", Look::kSmall, Spot::kRight);
    return Pieces::Progress(place.New("Bar").AlongBottom(28, {80, 0, 0, 4}));
}

FloraConvertToItemConfirmationPanel& AddDigUp(Hud& hud, FloraManagementPanel& panel) {
    Hud::Dialog dialog = hud.AddDialog(td_dig_up_title, 520);
    Look::Text(dialog.card.New("Why").Fill({48, 150, 48, 190}), td_dig_up_text, Look::kBody, Spot::kTopLeft);
    auto& question = dialog.card.Add<FloraConvertToItemConfirmationPanel>();
    question._canvas_group_controller = dialog.controller;
    question._flora_management_panel = panel;
    Rectangle& answers = dialog.card.New("Answers").AlongBottom(120, {48, 0, 48, 56}).AsRow(24);
    question._cancel = Look::Button(answers.New("No"), td_keep_plant, Look::kSecond);
    question._confirm = Look::Button(answers.New("Yes"), td_dig_up, Look::kMain, "icon_bag");
    return question;
}

void AddPlanted(Hud& hud) {
    Hud::Sheet frame = hud.AddSheet("Plant", 0);
    auto& panel = Put<FloraManagementPanel>(frame.controller.object());
    PlantSheet sheet = AddPlantSheet(frame, panel);
    panel._shared_is_player = player_inventory;
    panel._td_merging = td_is_merging;
    panel._image = sheet.icon;
    panel._flora_icon_button = sheet.portrait.Add<Button>();
    Name name = AddName(sheet.title, Look::kTitle);
    panel._name = name.name;
    panel._rank = name.rank;
    panel._flora_line_badge = AddLineBadge(sheet.middle, true);
    panel._maturity_badge = AddMaturityBadge(sheet.middle, "Maturity");
    panel._flora_prestige_bonus = Look::Text(sheet.facts.New("Talent").Fit(), "");
    panel._description = sheet.description;

    Rectangle& counts = sheet.card.New("Counts").SetHeight(56).AsRow(14);
    Look::DimText(counts.New("Of its kind"), td_of_its_kind).SetOneLine(true);
    panel._matured_flora_badge = AddMaturityBadge(counts, "Ripe ones");
    panel._juvenile_flora_badge = AddMaturityBadge(counts, "Growing ones");

    Rectangle& bars = sheet.card.New("Bars").SetHeight(112).AsRow(36, {0, 8, 0, 16});
    panel._maturity_fill = AddBar(bars, td_ripeness, "icon_florasimple", panel._maturity_text);
    panel._energy_fill = AddBar(bars, td_plant_water, "icon_water", panel._energy_text);

    Rectangle& buttons = sheet.card.New("Buttons").SetHeight(120).AsRow(18);
    Rectangle& merge = buttons.New("Merge").SetWidth(372);
    panel._merge_button = Look::Button(merge, td_do_merge, Look::kMain, "icon_merge");
    panel._merge_fill = Pieces::Progress(merge.New("Until it is ripe").AlongBottom(12, {36, 0, 36, 8}));
    panel._merge_unavailable_warning = panel._merge_fill->object();
    panel._move_button = Look::Button(buttons.New("Move"), td_move_plant, Look::kSecond);
    panel._trash_button = Look::Button(buttons.New("Dig up").SetWidth(124), "", Look::kSecond, "icon_bag");
    panel._journal_button = Look::Button(buttons.New("Look up").SetWidth(124), "", Look::kSecond, "icon_journal");
    panel._flora_convert_to_item_confirmation_panel = AddDigUp(hud, panel);
    When(flora_tapped, panel, &FloraManagementPanel::Show);
}

void AddMoveBar(Garden& garden) {
    Rectangle& card =
        Look::Card(garden.hud.over_garden().New("Moving a plant").At(Spot::kBottom, {1024, 200}, {0, 56}));
    auto& bar = Put<FloraMovePanel>(card.object());
    bar._canvas_group_controller = Pieces::Panel(card);
    Look::Text(card.New("Where").Fill({44, 0, 400, 0}), td_move_where);
    bar._button = Look::Button(card.New("Cancel").At(Spot::kRight, {340, 120}, {36, 4}), td_leave_plant, Look::kSecond);
    ShowOnlyIn(mode_flora_move, *bar._canvas_group_controller);
}

void AddWild(Hud& hud) {
    Hud::Sheet frame = hud.AddSheet("Wild plant", 0);
    auto& panel = Put<WildFloraInteractionPanel>(frame.controller.object());
    PlantSheet sheet = AddPlantSheet(frame, panel);
    panel._lumens = lumen;
    panel._td_discover = td_do_discover;
    panel._td_discovered = td_is_discovered;
    panel._td_remove_weed = td_remove_weed;
    panel._td_harvest_lumen = td_harvest_lumen;
    panel._td_queued = td_waits_for_worker;
    panel._td_weed = td_is_weed;
    panel._td_wild = td_wild_plant;
    panel._icon = sheet.icon;
    panel._name_text = Look::Text(sheet.title.AlongTop(156, {252, 0, 112, 0}), "", Look::kName);
    panel._description_text = sheet.description;
    panel._seed_panel = panel._seed_image->object().parent();
    panel._flora_data_section = sheet.facts.object();

    Rectangle& place = sheet.card.New("Do").SetHeight(120);
    panel._button = Look::Button(place, "");
    panel._button_text = Look::LabelOf(*panel._button);
    Rectangle& price = place.New("Price").At(Spot::kRight, {0, 0}, {32, 0});
    panel._button_cost_text = Look::Badge(price, "", Look::kCream, "icon_lumen");
    panel._button_currency_icon = price.object().FindBelow("Icon")->Get<Image>();
    panel._button_cost_section = Pieces::Panel(price);
    panel._button_cost_section->_can_block_raycasts = false;
    panel._unknown_hint =
        Look::DimText(sheet.card.New("Hint").FitHeight(), td_wild_hint, Look::kSmall, Spot::kCenter).object();
    When(wild_flora_tapped, panel, &WildFloraInteractionPanel::ShowPanel);
}

}  // namespace

void AddPlantPanels(Garden& garden) {
    AddPlanted(garden.hud);
    AddMoveBar(garden);
    AddWild(garden.hud);
}

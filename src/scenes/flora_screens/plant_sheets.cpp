// What comes up when a plant is tapped.
#include "engine/canvas/layout.h"
#include "flora_screens/plant_panels.h"
#include "scenes/flora_screens/plant_pieces.h"
#include "scenes/garden/hud.h"
#include "scenes/input/input.h"
#include "scenes/kit/captions.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/flora_screens.h"
#include "scenes/shared/inventory.h"
#include "texts/flora_screens.h"
#include "ui/widgets/fill_bars.h"

using namespace PlantPieces;

namespace {

// The portrait is 224 wide, which leaves a gap of 28. The height of the facts holds 56 for the
// number and 32 for the caption under it.
constexpr float kBeside = 252, kFactsHeight = 88;  // beside the portrait

// What the sheets of planted and wild plants have alike. They are as high as their texts need.
struct PlantSheet {
    Rectangle& card;
    Rectangle& head;
    // Returned and not stored, because the two panels keep it in fields of different names.
    Image& icon;
    Rectangle& portrait;
};

// Fills the fields that both panels inherit, so the panel has to exist before this is called. The
// rest of the sheet is added to the returned card, from top to bottom in the order of the calls.
PlantSheet AddPlantSheet(const Hud::Sheet& sheet, TappedFloraPanel& panel) {
    Rectangle& card = sheet.card.FitHeight().AsColumn(16, {36, 36, 36, 44});
    // The card becomes a column here. The cross is taken out of it, or it would be lined up with
    // the contents instead of staying in its corner.
    sheet.close.rectangle().StandFree();
    // Closing goes through the panel and not straight to the group, so the panel can do its own
    // part.
    sheet.close.on_click.Wire(&panel, &TappedFloraPanel::ClosePanel);
    panel._canvas_group_controller = sheet.controller;

    Rectangle& head = card.New("Head").SetHeight(236);
    Rectangle& portrait = head.New("Portrait").At(Spot::kLeft, {224, 224});
    auto [icon, ground] = AddPortrait(portrait);
    panel._icon_ground = ground;
    panel._seed_image = AddSeed(portrait);
    return {card, head, icon, portrait};
}

// Gives the place of the number.
Rectangle& AddCaptioned(Rectangle& facts, const char* name, float width, const Look::Words& caption) {
    Rectangle& place = facts.New(name).SetWidth(width);
    Rectangle& value = place.New("Value").AlongTop(56);
    Captions::Under(place, caption);
    return value;
}

// Both sheets show the same two facts, but in different ink and size. The fields belong to the
// common base of the panels.
void AddProduction(Rectangle& facts, TappedFloraPanel& panel, const Look::Ink& ink, float letters) {
    auto add = [&](const char* name, float width, const Look::Words& caption, std::string_view icon) {
        Rectangle& value = AddCaptioned(facts, name, width, caption);
        Image& picture = Look::Icon(value.New("Icon").At(Spot::kLeft, {44, 44}), icon);
        Label& text = Look::InkedText(value.New("Text").Fill({52, 0, 0, 0}), "", ink, letters);
        text.SetOneLine(true);
        // Pointers and not references, so that the pair can be assigned to the panel's fields with
        // std::tie.
        return std::pair(&picture, &text);
    };
    // The clock stays as it is, so its image is dropped; the yield's icon is kept by the panel.
    panel._production_frequency_text = add("Seconds", 210, td_seconds_apart, "icon_time").second;
    std::tie(panel._currency_icon, panel._production_range_text) = add("Yield", 268, td_lumen_each_time, "icon_lumen");
}

// The text is its own section: switching off its object removes the whole line. Where it stands in
// the sheet depends on when this is called.
void AddPending(Rectangle& card, TappedFloraPanel& panel) {
    panel._action_pending_text = Look::Text(card.New("Pending").SetHeight(56), "", Look::kBody, Spot::kCenter);
    panel._action_pending_section = panel._action_pending_text->object();
}

// Makes one bar with its icon, name and number. The bar is returned and the number is handed out
// through the last parameter, as the panel keeps both.
FillBar& AddBar(Rectangle& row, const Look::Words& name, std::string_view icon, Ref<Label>& percent) {
    Rectangle& place = row.New(name.Name());
    Look::Icon(place.New("Icon").At(Spot::kLeft, {64, 64}), icon);
    Look::Text(place.New("Name").AlongTop(50, {80, 0, 150, 0}), name, Look::kSmall).SetOneLine(true);
    percent = Look::Text(place.New("Percent").At(Spot::kTopRight, {150, 50}), "", Look::kSmall, Spot::kRight);
    // In the sheet a bar has 112 - 8 - 16 = 88 in height: 50 for the name and 28 + 4 for the bar,
    // which leaves 6 between them.
    return Pieces::Progress(place.New("Bar").AlongBottom(28, {80, 0, 0, 4}));
}

// The question and the panel know each other: the panel is set here, and the caller stores the
// returned question in the panel.
FloraConvertToItemConfirmationPanel& AddDigUp(Hud& hud, FloraManagementPanel& panel) {
    Hud::Dialog dialog = hud.AddDialog(td_dig_up_title, 520);
    // The lower margin of 190 keeps the text clear of the answers, which take 120 + 56 = 176.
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
    // The height is 0 because the card is made to fit its contents right after.
    Hud::Sheet frame = hud.AddSheet("Plant", 0);
    auto& panel = Put<FloraManagementPanel>(frame.controller.object());
    PlantSheet sheet = AddPlantSheet(frame, panel);
    panel._shared_is_player = player_inventory;
    panel._td_merging = td_is_merging;
    panel._image = sheet.icon;
    panel._flora_icon_button = sheet.portrait.Add<Button>();
    Name name = AddName(sheet.head.New("Title").AlongTop(76, {kBeside, 0, 112, 0}), Look::kTitle);
    panel._name = name.name;
    panel._rank = name.rank;
    Rectangle& badges = sheet.head.New("Badges").AlongTop(56, {kBeside, 82, 0, 0}).AsRow(14);
    panel._flora_line_badge = AddLineBadge(badges, true);
    // The same kind of badge serves three times: here for the tapped plant, and below for the ripe
    // and the growing ones of its kind.
    panel._maturity_badge = AddMaturityBadge(badges, "Maturity");
    // Title, badges and facts fill the head's 236: 0 to 76, 82 to 138 and 148 to 236. A higher
    // title would run into the badges.
    Rectangle& facts = sheet.head.New("Facts").AlongBottom(kFactsHeight, {kBeside, 0, 0, 0}).AsRow(12);
    AddProduction(facts, panel, Look::kText, Look::kBody);
    panel._flora_prestige_bonus = Look::Text(AddCaptioned(facts, "Talent", 198, td_ripens_sooner), "");
    panel._flora_prestige_bonus->SetOneLine(true);
    panel._description = Look::Text(sheet.card.New("Description").FitHeight(), "", Look::kSmall);

    // Its first line tells the rhythm, and its last one the worth.
    Rectangle& production = sheet.card.New("Production").FitHeight().AsColumn(0, {170, 0, 0, 0});
    panel._production_description = Look::DimText(production.New("Text").FitHeight(), "");
    // The captions stand free of the column, or they would be stacked below the text. Fixed to its
    // top and bottom, they stay beside the first and last line however many lie between.
    for (auto [caption, spot] : {std::pair(&td_plant_rhythm, Spot::kTopLeft), {&td_plant_worth, Spot::kBottomLeft}})
        Look::DimText(production.New("Caption").StandFree().At(spot, {160, 44}), *caption).SetOneLine(true);
    AddPending(sheet.card, panel);

    Rectangle& counts = sheet.card.New("Counts").SetHeight(56).AsRow(14);
    Look::DimText(counts.New("Of its kind"), td_of_its_kind).SetOneLine(true);
    panel._matured_flora_badge = AddMaturityBadge(counts, "Ripe ones");
    panel._juvenile_flora_badge = AddMaturityBadge(counts, "Growing ones");

    Rectangle& bars = sheet.card.New("Bars").SetHeight(112).AsRow(36, {0, 8, 0, 16});
    panel._maturity_fill = AddBar(bars, td_ripeness, "icon_florasimple", panel._maturity_text);
    panel._energy_fill = AddBar(bars, td_plant_water, "icon_water", panel._energy_text);

    Rectangle& buttons = sheet.card.New("Buttons").SetHeight(120).AsRow(18);
    // Move is the one button without a width of its own, so it depends on what the row leaves
    // beside 344 and twice 156.
    Rectangle& merge = buttons.New("Merge").SetWidth(344);
    panel._merge_button = Look::Button(merge, td_do_merge, Look::kMain, "icon_merge");
    panel._merge_fill = Pieces::Progress(merge.New("Until it is ripe").AlongBottom(12, {36, 0, 36, 8}));
    // The warning is the bar itself, so the progress appears and disappears with it.
    panel._merge_unavailable_warning = panel._merge_fill->object();
    panel._move_button = Look::Button(buttons.New("Move"), td_move_plant, Look::kSecond);
    panel._trash_button = Captions::IconButton(buttons.New("Dig up").SetWidth(156), td_dig_up, "icon_bag");
    panel._journal_button = Captions::IconButton(buttons.New("Look up").SetWidth(156), td_journal, "icon_journal");
    // Comes after the panel is made, since the question needs it.
    panel._flora_convert_to_item_confirmation_panel = AddDigUp(hud, panel);
    When(flora_tapped, panel, &FloraManagementPanel::Show);
}

// This bar needs no event to open or close it: it follows the garden's mode.
void AddMoveBar(Garden& garden) {
    Rectangle& card =
        Look::Card(garden.hud.over_garden().New("Moving a plant").At(Spot::kBottom, {1024, 200}, {0, 56}));
    auto& bar = Put<FloraMovePanel>(card.object());
    bar._canvas_group_controller = Pieces::Panel(card);
    // The margin of 400 on the right leaves room for the button, which takes 340 + 36 = 376.
    Look::Text(card.New("Where").Fill({44, 0, 400, 0}), td_move_where);
    bar._button = Look::Button(card.New("Cancel").At(Spot::kRight, {340, 120}, {36, 4}), td_leave_plant, Look::kSecond);
    ShowOnlyIn(mode_flora_move, *bar._canvas_group_controller);
}

void AddWild(Hud& hud) {
    Hud::Sheet frame = hud.AddSheet("Wild plant", 0);
    auto& panel = Put<WildFloraInteractionPanel>(frame.controller.object());
    PlantSheet sheet = AddPlantSheet(frame, panel);
    // One title, one description and one button serve all states of a wild plant, so the panel
    // gets the words for each of them and chooses when it is shown.
    panel._lumens = lumen;
    panel._td_discover = td_do_discover;
    panel._td_discovered = td_is_discovered;
    panel._td_remove_weed = td_remove_weed;
    panel._td_harvest_lumen = td_harvest_lumen;
    panel._td_queued = td_waits_for_worker;
    panel._td_weed = td_is_weed;
    panel._td_wild = td_wild_plant;
    panel._icon = sheet.icon;
    // Unlike the name of a planted one, this is not held to one line, and it is given 136 in
    // height. The description starts at 140, just below.
    panel._name_text = Look::Text(sheet.head.New("Title").AlongTop(136, {kBeside, 0, 112, 0}), "", Look::kName);
    panel._description_text =
        Look::DimText(sheet.head.New("Description").Fill({kBeside, 140, 0, 0}), "", 30, Spot::kTopLeft);
    // AddSeed returns the inner picture. Its parent is the place with the disc, so hiding that
    // leaves no empty disc behind.
    panel._seed_panel = panel._seed_image->object().parent();

    // Small and quiet: most of the time they are question marks.
    Rectangle& facts = sheet.card.New("Facts").SetHeight(kFactsHeight + 20).AsRow(12, {0, 20, 0, 0});
    AddProduction(facts, panel, Look::kDimText, 30);
    // The place for a number is laid out anew here, as the rhythm is a text: 76 high and 40 above
    // the bottom, over the caption. It is written from the bottom up, so further lines grow away
    // from the caption.
    Rectangle& rhythm = AddCaptioned(facts, "Production", 450, td_its_rhythm).AlongBottom(76, {0, 0, 0, 40});
    panel._production_description = Look::DimText(rhythm, "", 28, Spot::kBottomLeft);
    panel._flora_data_section = facts.object();
    AddPending(sheet.card, panel);

    Rectangle& place = sheet.card.New("Do").SetHeight(120);
    // Without a caption, since the panel sets it to whatever can be done with the plant.
    panel._button = Look::Button(place, "");
    panel._button_text = Look::LabelOf(*panel._button);
    // No size is given, as the badge is as wide as its text. It is fixed to the right, so a longer
    // price grows towards the caption.
    Rectangle& price = place.New("Price").At(Spot::kRight, {0, 0}, {32, 0});
    panel._button_cost_text = Look::Badge(price, "", Look::kCream, "icon_lumen");
    panel._button_currency_icon = Look::Part<Image>(price, "Icon");
    panel._button_cost_section = Pieces::Panel(price);
    // The price lies on the button. If it caught the pointer, a tap on it would not reach the
    // button.
    panel._button_cost_section->_can_block_raycasts = false;
    panel._unknown_hint =
        Look::DimText(sheet.card.New("Hint").FitHeight(), td_wild_hint, Look::kSmall, Spot::kCenter).object();
    When(wild_flora_tapped, panel, &WildFloraInteractionPanel::ShowPanel);
    When(flora_kind_discovered, panel, &WildFloraInteractionPanel::UpdateContents);  // by a look at another of its kind
}

}  // namespace

// All three are built once and stay hidden until their time: the sheets wait for a tap on a
// planted or a wild plant, the bar for the mode in which a plant is moved.
void AddPlantPanels(Garden& garden) {
    AddPlanted(garden.hud);
    AddMoveBar(garden);
    AddWild(garden.hud);
}

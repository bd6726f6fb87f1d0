/*
 * Builds the panels for talents and skins and the dialogs that belong to them. Each panel gives up
 * its ready-made rows for a grid of cells made from a template; the pool and the resizer of the
 * cells go to a component on the panel's controller. The dialogs for details and for the refund
 * wait for events of their own, so whoever raises one opens the dialog. talent_tokens is shared by
 * the talent panel, its counter and the refund, and refresh_skins_panel updates both skin lists
 * and the skin button.
 */
#include "scenes/worlds/lasting_things.h"

#include "economy/currency_counters.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/menus.h"
#include "scenes/kit/pieces.h"
#include "scenes/kit/upgrades.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/worlds.h"
#include "scenes/wiring.h"
#include "texts/rules.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/fill_bars.h"
#include "worlds/panels/skin_panels.h"
#include "worlds/panels/talent_panels.h"
#include "worlds/skins.h"
#include "worlds/talents.h"

namespace {

// In place of the rows of a panel.
Menus::Cells AddCellsTo(Hud::Panel& panel, float foot, const Template& cell, Vec2 size) {
    // The old list goes first, as the new one takes its name and place. foot is what stays free at
    // the bottom: the talents pass 172, since their foot is 112 high and stands 36 up, which makes
    // 148 and leaves 24 between; the skins have no foot and pass 0.
    Destroy(&Look::Part(panel.list.card, "List"));
    return Menus::AddCells(panel.list.card.New("List").Fill({4, 160, 4, foot}), cell, size);
}

// A title that a panel writes itself.
Label& OwnTitle(Rectangle& card) {
    Destroy(&Look::Part(card, "Title"));
    Label& title = Look::Text(card.New("Title").AlongTop(150, {48, 16, 164, 0}), "", Look::kTitle);
    title.SetOneLine(true);
    return title;
}

// The negative offsets push the sign 12 out over the corner of the picture. What comes back is the
// scene object, so that a slot can switch the sign as a whole.
SceneObject& AddCornerSign(Rectangle& picture, std::string name, std::string_view icon) {
    Rectangle& sign = picture.New(std::move(name)).At(Spot::kTopRight, {64, 64}, {-12, -12});
    Look::Disc(sign, icon);
    return sign.object();
}

// --- Talents

const Template kTalent("Talent", [](SceneObject& object) {
    Rectangle& row = object.Add<Rectangle>();
    auto& slot = Put<TalentSlotPanel>(object);
    slot._button = Look::RowButton(row);
    Rectangle& picture = row.New("Picture").At(Spot::kLeft, {124, 124}, {16, 0});
    slot._image = Look::Picture(picture, "icon_chestnut");
    slot._lock_panel = AddCornerSign(picture, "Not yet raised", "icon_growing");  // nothing keeps him from it
    slot._max_highlight = AddCornerSign(picture, "Mastered", "icon_star");
    slot._display_name = Look::Text(row.New("Name").AlongTop(68, {176, 8, 28, 0}), "", Look::kName);
    slot._display_name->SetOneLine(true);
    // In a row 156 high the name covers 8 to 76 and the bar 80 to 136, so only 4 lie between them;
    // a row lower by more than that would make them overlap.
    slot._sliced_fill_image_ui = Pieces::Amount(row.New("Level").AlongBottom(56, {176, 0, 28, 20}));
    slot._active_color = Look::kAmber;
    slot._tier_up_color = Look::kGreen;
});

void AddTalentDetails(Hud& hud) {
    // The height 0 is only a start: the card becomes a column that fits its content, and so grows
    // with the length of the description.
    Hud::Dialog dialog = hud.AddDialog("Talent details", 0);
    auto& info = Put<TalentInfoPanel>(dialog.controller.object());
    info._canvas_group_controller = dialog.controller;
    info._display_name = OwnTitle(dialog.card);
    info._display_name->SetOneLine(false);
    info._display_name->SetFontSize(48);
    // The title and the close button keep their own places; without StandFree the column would
    // line them up among its children. Its first child starts at 170, below the title, which ends
    // at 16 + 150 = 166.
    info._display_name->rectangle().StandFree();
    dialog.close.rectangle().StandFree();

    dialog.card.AsColumn(32, {48, 170, 48, 48}).FitHeight();
    Rectangle& about = dialog.card.New("About").AsRow(32, 0, Spot::kTopLeft).FitHeight();
    info._image = Look::Picture(about.New("Picture").SetSize({200, 200}), "icon_chestnut", Look::kSand);
    Rectangle& words = about.New("Words").AsColumn(12).FitHeight();
    info._description = Look::Text(words.New("Text").FitHeight(), "", Look::kBody, Spot::kTopLeft);
    info._aside = Look::DimText(words.New("Aside").FitHeight(), "", 26, Spot::kTopLeft);
    info._aside->object().SetActive(false);  // the level below says the same
    info._idle_button = Upgrades::Single(dialog.card.New("Level").SetHeight(Upgrades::kSingleHeight));
    When(show_talent_info_panel, info, &TalentInfoPanel::Show);
}

void AddRefundQuestion(Hud& hud) {
    // In the 626 the text ends at 280, the gain covers 296 to 400, and the button, 136 high and 48
    // up, starts at 442. The places are fixed, so a higher text means moving the others too.
    Hud::Dialog dialog = hud.AddDialog(td_refund, 626);
    Rectangle& card = dialog.card;
    auto& refund = Put<TalentRefundConfirmPanel>(dialog.controller.object());
    refund._canvas_group_controller = dialog.controller;
    hud.AddGemsTo(dialog.controller);
    refund._currency_tokens_reawakening = talent_tokens;
    refund._currency_gems_boost = boost_gems;
    refund._td_map_discovered = td_refund_clearings;
    refund.refund_cost_per_map = 2;

    Look::Text(card.New("About").AlongTop(130, {48, 150, 48, 0}), td_refund_about, Look::kBody, Spot::kTopLeft);
    Rectangle& gain = Look::Row(card.New("Gain").AlongTop(104, {48, 296, 48, 0})).AsRow(16, {28, 0});
    Look::DimText(gain.New("Name"), td_refund_gain, Look::kBody);
    refund._button_text = Look::Text(gain.New("Amount").Fit(), "", Look::kName);
    refund._description_text = Look::Text(card.New("Formula"), "");
    refund._description_text->object().SetActive(false);  // the button has the price
    auto [pay, price] = Upgrades::WordAndPrice(card.New("Pay").AlongBottom(136, 48), td_refund, Look::kPrice);
    refund._button = pay;
    refund._button_cost_text = price;
    When(show_talent_refund_confirm_panel, refund, &TalentRefundConfirmPanel::Show);
}

// --- Skins

constexpr Vec2 kThingSize{304, 390}, kSkinSize{256, 320};

// Dresses what a thing and a skin have in common and hands the cell back for the caller's own
// part. width - 40 leaves 20 on either side: 304 gives a picture 264 wide, 256 one of 216. The
// name ends at 308, so a cell has to be higher than that.
Rectangle& DressSkinEntry(SkinEntry& entry, Rectangle& cell, float width) {
    entry._button = Look::RowButton(cell);
    Rectangle& picture = cell.New("Picture").At(Spot::kTop, {width - 40, 216}, {0, 20});
    entry._image = Look::Picture(picture, "icon_skins", Look::kCard);  // unknown plants are black
    entry._lock_panel = AddCornerSign(picture, "Locked", "icon_locked");
    entry._display_name = Look::Text(cell.New("Name").AlongTop(68, {10, 240, 10, 0}), "", Look::kSmall, Spot::kCenter);
    entry._display_name->SetOneLine(true);
    return cell;
}

const Template kSkinnedThing("Thing", [](SceneObject& object) {
    Rectangle& cell = object.Add<Rectangle>();
    auto& slot = Put<SkinManagerSlotPanel>(object);
    slot._sliced_fill_image_ui =
        Pieces::Amount(DressSkinEntry(slot, cell, kThingSize.x).New("Owned").AlongBottom(56, 20));
});

const Template kSkin("Skin", [](SceneObject& object) {
    Rectangle& cell = object.Add<Rectangle>();
    auto& slot = Put<SkinSlotPanel>(object);
    Rectangle& ring = DressSkinEntry(slot, cell, kSkinSize.x).New("Chosen");
    Look::Icon(ring, "row_line", Look::kAmber);
    // The ring is made last, but has to lie behind the picture and the name; as the first sibling
    // it comes before them.
    ring.object().SetSiblingIndex(0);
    slot._highlight_panel = ring.object();
});

// Works for a List with these fields and an UpdateContent. The cells come in ready-made, because
// the panel and the dialog make room for them in different ways; the card must still have the
// title that OwnTitle replaces.
template <class List>
List& AddSkinList(CanvasGroupController& controller, Rectangle& card, Menus::Cells cells) {
    auto& list = Put<List>(controller.object());
    list._canvas_group_controller = controller;
    list._object_pooler_ui = cells.pool;
    list._resizer = cells.resizer;
    list._title_text = OwnTitle(card);
    list._td_skins_title = td_skins;
    When(refresh_skins_panel, list, &List::UpdateContent);
    return list;
}

void AddSkinDetails(Hud& hud) {
    Hud::Dialog dialog = hud.AddDialog("Skin details", 720);
    Rectangle& card = dialog.card;
    auto& info = Put<SkinInfoPanel>(dialog.controller.object());
    info._canvas_group_controller = dialog.controller;
    hud.AddGemsTo(dialog.controller);
    info._display_name = OwnTitle(card);
    info._image =
        Look::Picture(card.New("Picture").At(Spot::kTopLeft, {320, 320}, {48, 170}), "icon_skins", Look::kStraw);
    info._description = Look::Text(card.New("Terms").AlongTop(330, {400, 176, 40, 0}), "", Look::kBody, Spot::kTopLeft);
    Rectangle& buttons = card.New("Buttons").AlongBottom(136, 48).AsRow(24);
    info._set_button = Pieces::TwoLines(buttons.New("Wear"));
    info._unlock_button = Pieces::TwoLines(buttons.New("Buy"));
    info._td_unlock = td_skin_unlock;
    info._td_set = td_skin_wear;
    info._td_active = td_skin_worn;
    info._td_requirements = td_skin_terms;
    info._td_free = td_skin_free;
    When(show_skin_info_panel, info, &SkinInfoPanel::Show);
}

}  // namespace

void AddTalents(Hud& hud) {
    Hud::Panel panel = hud.AddPanel(td_talents);
    hud.AddToMore(td_talents, "icon_chestnut", "t_nuts")
        .on_click.Wire(&panel.controller, &CanvasGroupController::Toggle);

    auto& talents = Put<TalentsPanel>(panel.controller.object());
    Menus::Cells cells = AddCellsTo(panel, 172, kTalent, {968, 156});
    talents._object_pooler_ui = cells.pool;
    talents._resizer = cells.resizer;
    talents._execution_state = es_world_ready;
    talents._currency_tokens_reawakening = talent_tokens;
    When(talent_refund_happened, talents, &TalentsPanel::RefundHappened);

    Rectangle& foot = panel.list.card.New("Foot").AlongBottom(112, {28, 0, 28, 36});
    talents._refund_button = Look::Button(foot.New("Refund").AlongRight(440), td_refund, Look::kSecond);
    Rectangle& purse = foot.New("Chestnuts").At(Spot::kLeft, {280, 88});
    auto& counter = purse.Add<CurrencyGroupUIManager>();
    counter._currency = talent_tokens;
    counter._text = Look::Pill(purse, "icon_chestnut", "");
    // The pill has to be made before this line, as the picture is one of its parts and is found by
    // name.
    counter._icon = Look::Part<Image>(purse, "Picture");

    AddTalentDetails(hud);
    AddRefundQuestion(hud);
}

void AddSkins(Hud& hud) {
    Hud::Panel panel = hud.AddPanel(td_skins);
    auto& things =
        AddSkinList<SkinsPanel>(panel.controller, panel.list.card, AddCellsTo(panel, 0, kSkinnedThing, kThingSize));
    hud.AddToMore(td_skins, "icon_skins", "t_skins").on_click.Wire(&things, &SkinsPanel::Show);
    When(show_skins_panel, things, &SkinsPanel::ShowSkinManager);

    // The skins of one thing stand in a dialog of their own, which the panel of things holds
    // directly. show_skins_panel therefore goes to that panel and not to this dialog.
    Hud::Dialog dialog = hud.AddDialog("Skins of a thing", 560);
    things._skin_manager_panel =
        AddSkinList<SkinManagerPanel>(dialog.controller, dialog.card,
                                      Menus::AddCells(dialog.card.New("List").Fill({4, 156, 4, 20}), kSkin, kSkinSize));
    AddSkinDetails(hud);
}

// In 260 x 88 the icon covers 16 to 72 and the bar starts at 84, which leaves it 160 x 56. Which
// thing the button leads to is not settled here; the caller gets the component back.
SkinButtonPanel& AddSkinButton(Rectangle& place) {
    auto& skins = Put<SkinButtonPanel>(place.object());
    skins._button = Look::RowButton(place);
    Look::Icon(place.New("Icon").At(Spot::kLeft, {56, 56}, {16, 0}), "icon_skins");
    skins._fillImageUI = Pieces::Amount(place.New("Owned").Fill({84, 16, 16, 16}));
    When(refresh_skins_panel, skins, &SkinButtonPanel::UpdateContent);
    return skins;
}

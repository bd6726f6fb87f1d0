// The tab "New Dawn" and its dialogs.
#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/upgrades.h"
#include "scenes/shared/boosts.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/quests.h"
#include "scenes/shared/worlds.h"
#include "scenes/wiring.h"
#include "scenes/worlds/worlds.h"
#include "texts/rules.h"
#include "texts/worlds.h"
#include "ui/panels/image_text_panel.h"
#include "worlds/panels/prestige_panels.h"
#include "worlds/prestige.h"
#include "worlds/worlds.h"

// Raised by a click on the button that opens the upgrades, apart from the wiring that opens them.
NOTICE(GameEvent, dawn_upgrades_opened);

namespace {

Label& AddFact(Rectangle& rows, const Look::Words& name) {
    Rectangle& row = Look::Row(rows.New(name.Name()).SetHeight(88)).AsRow(16, {28, 0});
    Look::DimText(row.New("Name"), name, Look::kBody).SetOneLine(true);
    return Look::Text(row.New("Amount").Fit(), "", Look::kName);
}

// opener exists already; its click opens the dialog built here. kRank is static so that it
// outlives this call, as the pool may still make cells from it later.
void AddExplanation(Hud& hud, Button& opener) {
    static const Template kRank("Rank", [](SceneObject& object) {
        Rectangle& row = Look::Row(object.Add<Rectangle>()).AsRow(24, {20, 0});
        auto& rank = object.Add<ImageTextPanel>();
        rank._image = Look::Icon(row.New("Picture").SetSize({80, 80}), "icon_star");
        rank._text = Look::Text(row.New("Text"), "");
    });
    Hud::Dialog dialog = hud.AddDialog(td_dawn_gems, 1020);
    opener.on_click.Wire(&dialog.controller, &CanvasGroupController::SetActiveFromInspector, true);
    Look::Text(dialog.card.New("About").AlongTop(200, {48, 150, 48, 0}), td_dawn_gems_about, 36, Spot::kTopLeft);
    Menus::Cells cells = Menus::AddCells(dialog.card.New("List").Fill({4, 350, 4, 20}), kRank, {804, 104}, Vec2(16));

    auto& info = Put<PrestigeTokenInfoPanel>(dialog.controller.object());
    info._canvas_group_controller = dialog.controller;
    info._td_presige_currency = td_dawn_gems;
    info._td_discovered = td_dawn_discovered;
    info._valid_flora = flora_datas_all_minus_weeds;
    info._object_pooler_ui = cells.pool;
    info._content_resizer = cells.resizer;
    When(flora_kind_discovered, info, &PrestigeTokenInfoPanel::UpdateContents);
}

void AddUpgrades(Hud& hud, Button& opener) {
    static const Template kUpgrade("Upgrade", [](SceneObject& object) {
        Upgrades::Line(object.Add<Rectangle>().SetHeight(PrestigeDetailsPanel::kRowHeight));
    });
    // The height of the dialog is reckoned once from this list, so dawn_upgrades has to be
    // complete before the screens are built. With 3 upgrades the card is 200 + 3 * kRowHeight
    // high: the rows start 168 down, and 32 remain below the last.
    const std::vector<IdleAttribute*>& upgrades = dawn_upgrades->Value();
    Hud::Dialog dialog =
        hud.AddDialog(td_dawn_upgrades, 200 + PrestigeDetailsPanel::kRowHeight * float(upgrades.size()));
    Rectangle& card = dialog.card.SetWidth(1024);

    auto& details = Put<PrestigeDetailsPanel>(dialog.controller.object());
    details._canvas_group_controller = dialog.controller;
    details._display_name = dialog.title;
    // The 460 kept free on the right hold the pill with the gems: it stands 164 in and is 280
    // wide, so it reaches to 444.
    details._display_name->rectangle().AlongTop(140, {48, 16, 460, 0});
    details._description = Look::Pill(card.New("Gems").At(Spot::kTopRight, {280, 88}, {164, 40}), "icon_dawn", "");
    details._close = dialog.close;
    details._idle_attributes = upgrades;
    // The panel keeps only the address, so the template must not be a plain local.
    details._idle_button = &kUpgrade;
    details._idle_button_parent = card.New("Place").Fill({28, 168, 28, 0}).New("Rows").AlongTop(0).AsColumn();
    details._idle_button_parent->SetPivot(Spot::kCenter);
    details._gems_currency = prestige_gems;
    opener.on_click.Wire(&details, &PrestigeDetailsPanel::Show);
}

void AddQuestion(Hud& hud) {
    // In the 860 the text covers 150 to 320, the gain 320 to 440 and the first button 470 to 590;
    // the offer, 176 high and 48 up, starts at 636.
    Hud::Dialog dialog = hud.AddDialog(td_dawn_question, 860);
    Rectangle& card = dialog.card;
    SceneObject& object = dialog.controller.object();
    auto& question = Put<PrestigeConfirmPanel>(object);
    question._canvas_group_controller = dialog.controller;
    question._settings = prestige_settings;
    hud.AddGemsTo(dialog.controller);

    Look::Text(card.New("About").AlongTop(170, {48, 150, 48, 0}), td_dawn_warning, Look::kBody, Spot::kTopLeft);
    question._gems_text = Look::Text(card.New("Gain").AlongTop(120, {48, 320, 48, 0}), "", 80, Spot::kCenter);
    question._confirm = Look::Button(card.New("Begin").AlongTop(120, {48, 470, 48, 0}), td_dawn_begin);
    Rectangle& offer = Look::Row(card.New("Offer").AlongBottom(176, 48)).AsRow(16, 28);
    Look::DimText(offer.New("Name"), td_dawn_boosted, 36);
    question._get_bonus_number = Look::Text(offer.New("Share").Fit(), "", Look::kName);
    Look::Icon(offer.New("Of what").SetSize({52, 52}), "icon_dawn");
    question._confirm_boosted = Look::Button(offer.New("Boosted").SetSize({240, 112}), "", Look::kPrice);
    question._boost_gem_cost_text = Look::LabelOf(*question._confirm_boosted);

    When(flora_kind_discovered, question, &PrestigeConfirmPanel::Show);
    dialog.close.on_click.Wire(&question, &PrestigeConfirmPanel::Hide);
    // The listener is the object of the dialogs as a whole, not that of the question, since the
    // latter may be inactive and is switched on by the first step. The second step opens its
    // controller, so the two must stay in this order.
    When(show_prestige_confirm_panel, hud.dialogs().object())
        .Then(object, &SceneObject::SetActive, true)
        .Then(dialog.controller, &CanvasGroupController::SetActiveFromInspector, true);
    // Where gems are to be had lies below it.
    When(out_of_premium_gems, dialog.controller, &CanvasGroupController::SetActiveFromInspector, false);
}

void AddMenu(Hud& hud) {
    Hud::Tabs& frame = hud.TabsOf(Hud::kWorlds, td_worlds, "icon_worlds");
    Hud::Panel tab = frame.AddList(td_new_dawn, "icon_dawn");
    // _tabs.back() is the tab that AddList has just made, here and again below. Another tab added
    // in between would draw these signs to itself.
    hud.AppearAt("t_dawn", frame.tabs.group._tabs.back()->_button->rectangle());
    Hud::PointUntilOpen("t_dawn", *frame.field, frame.controller);
    auto& menu = Put<PrestigeMenuPanel>(tab.controller.object());
    // The menu gets the controller of the frame around all its tabs, while prestige_start opens
    // the tab by the tab's own.
    menu._canvas_group_controller = frame.controller;
    menu._td_menu_title_prestige = td_new_dawn;
    When(prestige_start, tab.controller, &CanvasGroupController::SetActiveFromInspector, true);
    // A merge may end while he looks, and a section open.
    When(flora_kind_discovered, menu, &PrestigeMenuPanel::UpdatePanel);
    When(grid_unlocked_string, menu, &PrestigeMenuPanel::UpdatePanel);

    Rectangle& rows = tab.list.rows;
    Rectangle& about = rows.New("About").AsRow(28, {12, 0}, Spot::kTopLeft).FitHeight();
    Look::Picture(about.New("Picture").SetSize({168, 168}), "icon_dawn", Look::kStraw);
    Look::Text(about.New("Text").FitHeight(), td_dawn_about, 36, Spot::kTopLeft);
    Look::DimText(rows.New("Kept").AsColumn(0, {12, 0}).FitHeight().New("Text").FitHeight(), td_dawn_kept);
    menu._current_gems_text = AddFact(rows, td_dawn_held);
    menu._gems_to_earn_text = AddFact(rows, td_dawn_earned);
    menu._new_tot_gems_text = Look::Text(rows.New("Sum"), "");
    menu._new_tot_gems_text->object().SetActive(false);  // it only adds those two up

    Rectangle& more = rows.New("More about it").SetHeight(112).AsRow(24);
    Button& upgrades = Look::Button(more.New("Upgrades"), td_dawn_upgrades, Look::kSecond);
    AddUpgrades(hud, upgrades);
    // Leads the player on step by step: to the frame's field until the frame is open, to the tab's
    // button until the tab is open, then to the button for the upgrades, whose click raises
    // dawn_upgrades_opened.
    Hud::PointUntilOpen("t_dawn_gems", *frame.field, frame.controller);
    Hud::PointUntilOpen("t_dawn_gems_tab", frame.tabs.group._tabs.back()->_button->rectangle(), tab.controller);
    hud.PointAt("t_dawn_gems_upgrades", upgrades.rectangle());
    upgrades.on_click.Wire(&upgrades, [] { dawn_upgrades_opened->Raise("Upgrades"); });
    AddExplanation(hud, Look::Button(more.New("Explain").SetWidth(140), "?", Look::kSecond));

    // Below where the question will stand, or a double tap would answer it.
    Look::Part<Rectangle>(tab.list.card, "List").Fill({0, 160, 0, 240});
    // The foot is 196 high and 16 up, so it reaches to 212 of the 240 that the list leaves free.
    // In it the button takes 136 and the count of dawns 44, with 16 between them.
    Rectangle& foot = tab.list.card.New("Foot").AlongBottom(196, {28, 0, 28, 16});
    const Upgrades::PriceButton begin = Upgrades::WordAndPrice(foot.New("Begin").AlongTop(136), td_dawn_begin);
    menu._prestige_button = begin.button;
    menu._button_get_text = begin.price;
    menu._locked_overlay = Upgrades::Cover(rows.New("Not yet").SetHeight(96), menu._prestige_minimum_text);
    menu._title_text = Look::DimText(foot.New("Dawns so far").AlongBottom(44), "", 26, Spot::kCenter);
    AddQuestion(hud);
}

}  // namespace

// The manager goes in whether or not the menu does, so handle_prestige is answered in either case.
// current_world has to be set before this, as the choice is made once, while the scene is built.
void AddNewDawn(SceneObject& scene, Hud& hud) {
    auto& manager = Put<PrestigeManager>(scene, "PrestigeManager");
    When(world_started, manager, &PrestigeManager::Setup);
    When(handle_prestige, manager, &PrestigeManager::HandlePrestige);
    if (!current_world->Value()->restartable)  // a race begins again for nothing
        AddMenu(hud);
}

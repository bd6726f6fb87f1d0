// What time away brings: the two screens of the player's return, the bank with its button, and the pill of moonlight.
#include "audio/sound.h"
#include "boosts/panels/away_panel.h"
#include "boosts/panels/bank_panel.h"
#include "boosts/panels/moonlight.h"
#include "boosts/rested_xp.h"
#include "engine/render/sprite.h"
#include "flora/plants/idle_maturity.h"
#include "framework/object_pools.h"
#include "scenes/boosts/boosts.h"
#include "scenes/garden/garden.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/pieces.h"
#include "scenes/kit/sounds.h"
#include "scenes/shared/boosts.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/flora_screens.h"
#include "scenes/shared/quests.h"
#include "scenes/shared/screens.h"
#include "scenes/wiring.h"
#include "texts/boosts.h"
#include "texts/buildings.h"
#include "texts/daily.h"
#include "texts/economy.h"
#include "texts/flora.h"
#include "texts/rules.h"
#include "ui/panels/image_text_panel.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/fill_bars.h"

namespace {

// --- What the screens are made of

const Template kAwayRow("Away row", [](SceneObject& object) {
    auto& row = object.Add<IdleIncomeItemPanel>();
    Rectangle& place = Look::Row(object.Add<Rectangle>().SetHeight(116));
    // Both texts are held to one line, because the row's height is fixed at 116 and a second line
    // would not fit.
    row._name = Look::Text(place.New("Name").Fill({32, 0, 430, 0}), "", Look::kName);
    row._description = Look::Text(place.New("Amount").Fill({380, 0, 32, 0}), "", Look::kName, Spot::kRight);
    row._name->SetOneLine(true);
    row._description->SetOneLine(true);
});

// A dialog that is as high as what is put into its card.
Hud::Dialog AddScreen(Hud& hud, std::string name, const Look::Words& title) {
    const Hud::Dialog screen = hud.AddDialog(title, 0, Spot::kBottom);
    screen.controller.object().Get<CanvasGroup>()->asks = false;  // he may collect from one after the other
    screen.controller.object().SetName(std::move(name));
    // Title and close button are children of the card, which becomes a column below. Standing
    // free, they are not stacked with the rest, and the 156 of padding at the top keeps their
    // place clear.
    screen.title.rectangle().StandFree();
    screen.close.rectangle().StandFree();
    screen.card.FitHeight().AsColumn(24, {48, 156, 48, 56});
    return screen;
}

// The pool sits on the same rectangle that receives its rows. It keeps the template's address, so
// pass a template that lives as long as the screen, as the namespace constants here do.
ObjectPoolerUI& AddRows(Rectangle& rows, const Template& row) {
    auto& pool = rows.Add<ObjectPoolerUI>();
    pool._template = &row;
    pool._parent = rows.object();
    return pool;
}

// Asks only that the panel has _fill_image and _fill_text, so the panels need no common base. The
// bar is appended to the card's column, so the moment of the call decides where it stands.
template <class Panel>
void AddTimeBar(Panel& panel, Rectangle& card) {
    Rectangle& time = card.New("Time").SetHeight(64).AsRow(20);
    Look::Icon(time.New("Icon").SetSize({64, 64}), "icon_time");
    panel._fill_image = Pieces::Progress(time.New("Bar").SetHeight(28));
    panel._fill_text = Look::DimText(time.New("Text").SetSize({230, 64}), "", Look::kSmall, Spot::kRight);
}

// Gives the first line of the button for gems.
template <class Panel>
Label& AddButtons(Hud& hud, Panel& panel, const Hud::Dialog& screen) {
    // Fills the fields that the reward screens and the bank have in common. The upper label is
    // returned instead of stored, because the panels keep it under different names: _earnings_text
    // in the reward screens, _gems_boosted_text in the bank.
    panel._canvas_group_controller = screen.controller;
    panel._close = screen.close;
    // A stray tap beside it must not take the reward away.
    Look::Part<Button>(screen.controller, "Scrim").SetInteractable(false);
    BasicButton& boosted = Pieces::TwoLines(screen.card.New("Boosted").SetHeight(136));
    Look::Icon(boosted._button->rectangle().New("Rim"), "field_line",
               Look::kAmber);  // or it looks like one of the rows
    panel._confirm_boosted = boosted._button;
    panel._boost_gem_cost_text = boosted._text_sub;
    SceneObject& gems = hud.AddGemsTo(screen.controller).object();
    const SceneObject& offer = boosted._button->object();
    // The gem counter matters only beside an offer that costs gems, so it copies the boosted
    // button's state just before each showing. A panel must therefore switch that button before it
    // shows the screen. The captures refer to scene objects, not to locals of this function.
    screen.controller.OnBeforeShow.Add(&gems, [&gems, &offer] { gems.SetActive(offer.active()); });
    panel._confirm = Look::Button(screen.card.New("Collect").SetHeight(120), td_away_collect);
    // The cast turns the shared handle into a plain pointer, which Wire can match with the member
    // function.
    panel._confirm->on_click.Wire(static_cast<Sound*>(sound_reward), &Sound::Play);
    return *boosted._text_main;
}

// Builds the body shared by the growth and moonlight screens. The calls append to the card in
// order, and then the collect button moves to the end, which gives: about, time bar, rows, boosted
// button, lack of room, collect.
template <class Panel>
Panel& AddRewardTo(Hud& hud, const Hud::Dialog& screen, const Look::Words& about, TranslationData* lack_of_room) {
    auto& panel = Put<Panel>(screen.controller.object());
    panel._darkmode_enabled = darkmode_enabled;
    panel._td_idle_boost_desc = td_away_boost;
    panel._td_renewable_quest = td_errands;
    panel._td_notice_board = td_board;
    panel._td_available = td_errand_slot_is_open;
    panel._td_free = td_errand_can_be_traded;
    panel._description = Look::DimText(screen.card.New("About").FitHeight(), about, Look::kBody);
    AddTimeBar(panel, screen.card);
    panel._object_pooler_ui_items = AddRows(screen.card.New("Rows").FitHeight().AsColumn(16), kAwayRow);
    panel._earnings_text = AddButtons(hud, panel, screen);
    panel._td_room = lack_of_room;
    panel._room_text = Look::Text(screen.card.New("Room").FitHeight(), "", Look::kSmall, Spot::kCenter);
    panel._confirm->object().MoveToEnd();  // right below what it pays
    return panel;
}

// --- The three

ReturnScreen& AddGrowth(Hud& hud) {
    // The text about it starts empty, since the panel receives the title and description as
    // translations and can write them itself. The moonlight screen passes a fixed text instead.
    const Hud::Dialog screen = AddScreen(hud, "Away", td_away_title);
    auto& panel = AddRewardTo<IdleIncomeUI>(hud, screen, "", td_away_room);
    panel._title = screen.title;
    panel._td_title = td_away_title;
    panel._td_description = td_away_about;
    panel._td_lumen = td_lumen;
    panel._td_mature = td_away_ripened;
    return panel;
}

// Does without AddRewardTo, because the bank shows one large amount where the others have a list
// of rows. It returns nothing, as it does not take part in the welcome that AddTimeAway puts
// together.
void AddBank(Hud& hud) {
    const Hud::Dialog screen = AddScreen(hud, "Bank", td_bank_title);
    Rectangle& card = screen.card;
    auto& panel = Put<IdleIncomeBankUI>(screen.controller.object());
    panel._title = screen.title;
    panel._info_text = Look::DimText(card.New("Rate").FitHeight(), "", Look::kBody);
    AddTimeBar(panel, card);
    panel._gems_text = Look::Text(Look::Row(card.New("Earned").SetHeight(160)).New("Amount"), "", 80, Spot::kCenter);
    panel._room_text = Look::DimText(card.New("Room").FitHeight(), "", Look::kSmall, Spot::kCenter);
    panel._earnings_text = Look::Text(card.New("Offer").FitHeight(), "", Look::kSmall, Spot::kCenter);
    panel._gems_boosted_text = AddButtons(hud, panel, screen);
    // Has to follow AddButtons, which is what sets _confirm.
    panel._confirm_text = Look::LabelOf(*panel._confirm);

    // The button has a group of its own in the right column, and the controller on the entry's
    // parent can take it away without touching the other buttons.
    Rectangle& place = Hud::MakeEntry(hud.AddGroupToRightColumn("Full bank").New("Bank button"));
    panel._sidebar_canvas_group_controller = Pieces::Panel(*place.parent());
    panel._sidebar_button = Look::DiscButton(place.New("Open").At(Spot::kCenter, {110, 104}, {0, 3}), "icon_bank");
}

ReturnScreen& AddMoonlight(Hud& hud) {
    const Hud::Dialog screen = AddScreen(hud, "Rested", td_moonlight);
    auto& panel = AddRewardTo<RestedXPPanel>(hud, screen, td_moonlight_gathered, td_moonlight_room);
    panel._td_rested_xp = td_moonlight;
    // The panel still gets a label to write to; it is merely never drawn.
    panel._time_played_text = screen.card.New("Time away").Add<Label>();
    panel._time_played_text->object().SetActive(false);  // the bar says it plainly
    return panel;
}

// --- Moonlight while it lasts

const Template kRate("Rate", [](SceneObject& object) {
    // Of the 190, the icon takes 20 to 108, and the text 116 to 176, counted from 14 above the
    // bottom edge.
    Rectangle& place = Look::Row(object.Add<Rectangle>().SetHeight(190));
    auto& rate = object.Add<ImageTextPanel>();
    rate._image = Look::Icon(place.New("Icon").At(Spot::kTop, {88, 88}, {0, 20}), "icon_lumen");
    rate._text = Look::Text(place.New("Text").AlongBottom(60, 14), "", Look::kName, Spot::kCenter);
});

// Makes two separate things: a dialog that explains the boosts, opened by an event, and the pill
// under the counters that shows how much is left.
void AddMoonlightInfo(Garden& garden) {
    const Hud::Dialog screen = AddScreen(garden.hud, "Moonlight info", td_moonlight);
    auto& info = Put<RestedXPInfoPanel>(screen.controller.object());
    info._canvas_group_controller = screen.controller;
    info._td_rested_xp = td_moonlight;
    info._boosts = {{Sprites::Find("icon_lumen"), "lumen"},
                    {Sprites::Find("icon_growing"), "maturity"},
                    {Sprites::Find("icon_warmth"), "compost"}};
    Rectangle& stock = screen.card.New("Stock").SetHeight(110).AsRow(20, 0, Spot::kCenter);
    Look::Icon(stock.New("Icon").SetSize({88, 88}), "icon_night");
    info._value_text = Look::Text(stock.New("Amount").Fit(), "", 80);
    Look::DimText(screen.card.New("About").FitHeight(), td_moonlight_does, Look::kBody, Spot::kCenter);
    // The tiles stand side by side, so the row is just as high as one kRate tile, 190.
    info._object_pooler_ui = AddRows(screen.card.New("Rates").SetHeight(190).AsRow(16), kRate);
    // The bound true means that this event can only open the dialog; closing is left to the dialog
    // itself.
    When(show_rested_xp_info_panel, screen.controller, &CanvasGroupController::SetActiveFromInspector, true);

    // The status sits on an object of the scene and not on the pill, so it is not switched off
    // together with the pill it controls.
    auto& status = Put<RestedXPStatusPanel>(garden.scene, "Moonlight status");
    Rectangle& pill = garden.hud.under_counters().New("Moonlight left");
    status._active_game_object = pill.object();
    status._text = Look::Badge(pill, "", Look::kCream, "icon_night");
    // The badge's own icon serves as the gauge, so it can be looked up only once Badge has made
    // it.
    status._sliced_fill_image = Look::Part<Image>(pill, "Icon");
    status._button = pill.Add<Button>();
}

}  // namespace

// Puts the three components for time away on one object and hands the welcome its screens. Without
// the bank, neither its dialog nor its side button exists, while growth and moonlight are set up
// as usual.
void AddTimeAway(Garden& garden, bool with_bank) {
    SceneObject& place = SceneObject::New("Time away", &garden.scene);
    auto& growth = Put<IdleMaturityManager>(place);
    growth._execution_state = es_world_ready;
    When(save_notification, growth, &IdleMaturityManager::Save);
    Put<RestedXPManager>(place)._execution_state = es_world_ready;
    auto& welcome = Put<WelcomeBack>(place);
    welcome._execution_state = es_world_ready;
    // The welcome holds its screens in the order they are added here: growth first, then
    // moonlight.
    welcome._screens.emplace_back(AddGrowth(garden.hud));
    // The condition covers the bank alone; the moonlight screen after it is added in either case.
    if (with_bank)
        AddBank(garden.hud);
    welcome._screens.emplace_back(AddMoonlight(garden.hud));
    When(show_idle_income_panel, welcome, &WelcomeBack::Begin);
    AddMoonlightInfo(garden);
}

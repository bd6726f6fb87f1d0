/*
 * Adds the growth that goes on while the player is away, and the dialog that reports it.
 * AddGrowthWhileAway first puts the manager into the scene, then builds the dialog: an explaining
 * text, a bar with the time, pooled rows, and two buttons for collecting. Nothing here hands the
 * panel to the manager or the other way round; the panel is called through the
 * show_idle_income_panel event. Labels made with an empty text are given to the panel as fields,
 * as their words are not known while the scene is being built.
 */
#include "scenes/flora/away.h"

#include "audio/sound.h"
#include "boosts/panels/away_panel.h"
#include "flora/idle_maturity.h"
#include "scenes/garden/garden.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/pieces.h"
#include "scenes/kit/sounds.h"
#include "scenes/shared/boosts.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/quests.h"
#include "scenes/wiring.h"
#include "texts/daily.h"
#include "texts/economy.h"
#include "texts/flora.h"
#include "ui/messages/alerts.h"
#include "ui/panels/panels.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/fill_bars.h"

namespace {

const Template kAwayRow("Away row", [](SceneObject& object) {
    auto& row = object.Add<IdleIncomeItemPanel>();
    Rectangle& place = Look::Row(object.Add<Rectangle>().SetHeight(116));
    row._name = Look::Text(place.New("Name").Fill({32, 0, 300, 0}), "", Look::kName);
    row._description = Look::Text(place.New("Amount").Fill({400, 0, 32, 0}), "", Look::kName, Spot::kRight);
});

void AddPanel(Hud& hud) {
    const auto [controller, card] = hud.AddDialog(td_away_title, 0);
    controller.object().SetName("Away");
    auto& panel = Put<IdleIncomeUI>(controller.object());
    panel._canvas_group_controller = controller;
    panel._td_title = td_away_title;
    panel._td_description = td_away_about;
    panel._td_idle_boost_desc = td_away_boost;
    panel._td_lumen = td_lumen;
    panel._td_mature = td_away_ripened;
    panel._td_renewable_quest = td_errands;
    panel._td_available = td_errand_slot_is_open;
    panel._td_free = td_errand_can_be_traded;
    // The title and the close button came with the dialog. They are looked up by type, so this has
    // to happen before the card gets labels and buttons of its own, or the search could return one
    // of those.
    panel._title = card.object().GetBelow<Label>(true);
    panel._close = card.object().GetBelow<Button>(true);
    panel._title->rectangle().StandFree();
    panel._close->rectangle().StandFree();

    // The upper margin of 156 keeps the column clear of the title and the close button, which were
    // set free of it just before.
    card.FitHeight().AsColumn(24, {48, 156, 48, 56});
    panel._description = Look::DimText(card.New("About").FitHeight(), "", Look::kBody);
    Rectangle& time = card.New("Time").SetHeight(64).AsRow(20);
    Look::Icon(time.New("Icon").SetSize({64, 64}), "icon_time");
    panel._fill_image = Pieces::Progress(time.New("Bar").SetHeight(28));
    panel._fill_text = Look::DimText(time.New("Text").SetSize({220, 64}), "", Look::kSmall, Spot::kRight);

    Rectangle& rows = card.New("Rows").FitHeight().AsColumn(16);
    panel._object_pooler_ui_items = rows.Add<ObjectPoolerUI>();
    // The pool keeps a pointer to the template, which is a constant of the file and so outlives
    // the pool.
    panel._object_pooler_ui_items->_template = &kAwayRow;
    panel._object_pooler_ui_items->_parent = rows.object();

    BasicButton& boosted = Pieces::TwoLines(card.New("Boosted").SetHeight(136));
    panel._confirm_boosted = boosted._button;
    panel._earnings_text = boosted._text_main;
    panel._boost_gem_cost_text = boosted._text_sub;
    panel._confirm = Look::Button(card.New("Collect").SetHeight(120), td_away_collect);
    When(show_idle_income_panel, panel, &IdleIncomeUI::CheckForShowSoon);
    auto& too_poor = panel.object().Add<GameEventListener>();
    too_poor.Event = out_of_premium_gems;
    // The text is read when the event comes and not while the panel is built, so the alert shows
    // the wording that holds at that moment.
    too_poor.Response.Wire(&panel, [] { AlertSystem::Show(td_too_few_gems->text); });
    panel._confirm->on_click.Wire(static_cast<Sound*>(sound_reward), &Sound::Play);
}

}  // namespace

void AddGrowthWhileAway(Garden& garden) {
    Put<IdleMaturityManager>(garden.scene, "Time away")._execution_state = es_world_ready;
    AddPanel(garden.hud);
}

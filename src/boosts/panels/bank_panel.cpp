/*
 * Shows how much the bank has gathered and lets the player fetch it, plain or boosted for gems. A
 * button in the sidebar opens the panel, and that button's own visibility is worked out at the
 * start and after each closing. Show writes the amounts once, while ShowRoom follows the currency
 * as long as the panel is open, because what fits can change meanwhile.
 */
#include "boosts/panels/bank_panel.h"

#include "boosts/bank.h"
#include "economy/currency.h"
#include "framework/event_channels.h"
#include "framework/listening.h"
#include "framework/number_display.h"
#include "texts/boosts.h"
#include "texts/flora.h"
#include "ui/panels/panels.h"
#include "ui/widgets/fill_bars.h"

namespace {

std::string Short(double amount) {
    return DisplayNumberConverter::ConvertNumber(amount, 10);
}

}  // namespace

void IdleIncomeBankUI::Started() {
    _close->on_click.Add(this, &IdleIncomeBankUI::Hide);
    _confirm->on_click.Add(this, &IdleIncomeBankUI::Confirm);
    _confirm->on_click.Add(this, &IdleIncomeBankUI::Hide);
    // TryBoosted closes the panel itself, and only after a successful purchase.
    _confirm_boosted->on_click.Add(this, &IdleIncomeBankUI::TryBoosted);
    _sidebar_button->on_click.Add(this, &IdleIncomeBankUI::Show);
    _canvas_group_controller->OnBeforeSetActive.Add(this, &IdleIncomeBankUI::WatchRoom);
    UpdateSidebarCanvas();
}

void IdleIncomeBankUI::UpdateSidebarCanvas() {
    // A bank that is half full does not bring the button. One that was full and has been partly
    // fetched keeps it, because the button is already active and something is left.
    const IdleIncomeBankManager& bank = *_idle_income_manager;
    // Once it has come, it stays until all has been fetched.
    const bool is_there = bank.IsAtMax() || (_sidebar_canvas_group_controller->is_active() && bank.AbleToCollect());
    _sidebar_canvas_group_controller->object().SetActive(is_there);
    _sidebar_canvas_group_controller->object().MoveToEnd();
    _sidebar_canvas_group_controller->SetActive(is_there);
}

void IdleIncomeBankUI::Show() {
    Tell("_show");
    const IdleIncomeBankManager& bank = *_idle_income_manager;
    const float minutes = bank.GetMinutesAway(), most = bank.max_minutes();
    const std::string light = bank._currency->type->sprite_string(), gems = bank._boost_currency->type->sprite_string();
    _title->SetText(td_bank_title->text);
    _fill_image->SetFill(double(minutes), double(most), false);
    _fill_text->SetText(
        Format(R"({0:hh\:mm} / {1:hh\:mm})", TimeSpan::FromMinutes(int(minutes)), TimeSpan::FromMinutes(int(most))));
    _info_text->SetText(Format(td_bank_rate->text, bank.earnings_rate_per_hour()));
    _gems_text->SetText("+" + Short(double(bank.GetCollectValue(false))) + light);
    // A modifier of 1.5 is shown as 150.
    _earnings_text->SetText(Format(td_bank_offer->text, gems, Short(double(bank.boost_modifier) * 100)));
    _gems_boosted_text->SetText("+" + Short(double(bank.GetCollectValue(true))) + light);
    _boost_gem_cost_text->SetText(Short(double(bank.boost_cost)) + gems);
    // Called by hand once, as the panel starts listening to the currency only when it opens.
    ShowRoom();
    // Whether the offer is visible is settled here, on opening. Later changes only switch the
    // button between usable and not, so it does not come or go while the panel is open.
    _earnings_text->object().SetActive(GemsBuySomething());
    _confirm_boosted->object().SetActive(GemsBuySomething());
    _canvas_group_controller->Show();
}

void IdleIncomeBankUI::WatchRoom(bool is_open) {
    ListenWhile(_idle_income_manager->_currency->on_currency_changed, is_open, this, &IdleIncomeBankUI::ShowRoom);
}

void IdleIncomeBankUI::ShowRoom(double) {
    const IdleIncomeBankManager& bank = *_idle_income_manager;
    const double room = bank.Room();
    // With room for 300 and 500 in the bank, the line appears and names 300. If the room is
    // exactly enough, it stays hidden.
    const bool overflows = room < double(bank.GetCollectValue(false));
    _room_text->object().SetActive(overflows);
    if (overflows)
        _room_text->SetText(Format(td_bank_room->text, Short(room) + bank._currency->type->sprite_string()));
    // With no room at all the button offers to come back later instead of collecting.
    _confirm_text->SetText(room > 0 ? td_away_collect->text : td_offer_later->text);
    _confirm_boosted->SetInteractable(GemsBuySomething());
}

// The boost adds something only if there is room beyond the plain amount: with 500 in the bank,
// room for 500 is not enough, but room for 501 is.
bool IdleIncomeBankUI::GemsBuySomething() const {
    return _idle_income_manager->Room() > double(_idle_income_manager->GetCollectValue(false));
}

void IdleIncomeBankUI::Hide() {
    _canvas_group_controller->SetActive(false);
    // Comes after the collection when a purchase has closed the panel, so an emptied bank takes
    // its button away at once.
    UpdateSidebarCanvas();
}

void IdleIncomeBankUI::Confirm() {
    Tell("_normal");
    _idle_income_manager->Collect(false);
}

void IdleIncomeBankUI::TryBoosted() {
    // Nothing is collected unless the purchase succeeds; after a failure the panel stays open and
    // the plain button can still be used.
    if (!_idle_income_manager->PurchaseBoost()) {
        Tell("_boosted_failed");
        return _out_of_premium_gems->Raise(name());
    }
    Tell("_boosted");
    _idle_income_manager->Collect(true);
    Hide();
}

void IdleIncomeBankUI::Tell(const char* what) const {
    _idle_income_interaction->Raise(name(), _analytics_key + what);
}

/*
 * Shows what has gathered while the player was away and pays it out, plain or boosted for gems.
 * The base class runs the whole course on an AwayReward; the two screens at the end supply that
 * reward, its name and their own texts. CheckForShow opens the screen, collects silently or does
 * nothing. Once open, Close leaves the amount uncollected, Confirm collects it, and TryBoosted
 * collects the larger one if the purchase succeeds. While open, the screen follows the currency,
 * since a change in it can alter how much still fits.
 */
#include "boosts/panels/away_panel.h"

#include "boosts/rested_xp.h"
#include "economy/currency.h"
#include "flora/plants/idle_maturity.h"
#include "framework/listening.h"
#include "framework/number_display.h"
#include "framework/object_pools.h"
#include "quests/daily/slots.h"
#include "quests/daily/week.h"
#include "texts/flora.h"
#include "ui/messages/alerts.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"
#include "ui/widgets/fill_bars.h"

namespace {

std::string Total(const OrderedMap<FloraType*, int>& counts) {
    int total = 0;
    for (const auto& [species, count] : counts)
        total += count;
    return std::to_string(total);
}

// 125.8 minutes become "2:05": the fraction is dropped and the minutes are padded to two digits.
std::string HoursAndMinutes(float minutes) {
    return Format("{0}:{1:D2}", int(minutes) / 60, int(minutes) % 60);
}

}  // namespace

void IdleIncomeItemPanel::Setup(const std::string& name, const std::string& description) {
    _name->SetText(name);
    _description->SetText(description);
}

// --- Both screens

void AwayRewardPanel::Started() {
    _close->on_click.Add(this, &AwayRewardPanel::Close);
    _confirm->on_click.Add(this, &AwayRewardPanel::Confirm);
    _confirm->on_click.Add(this, &AwayRewardPanel::Hide);
    // Has no Hide beside it, unlike the plain button: a failed purchase must leave the screen
    // open, so TryBoosted hides it itself.
    _confirm_boosted->on_click.Add(this, &AwayRewardPanel::TryBoosted);
    _canvas_group_controller->OnBeforeSetActive.Add(this, &AwayRewardPanel::WatchRoom);
}

void AwayRewardPanel::CheckForShow() {
    AwayReward& away = reward();
    // With a requirement of 0.5 and a maximum of 1000, an amount of 500 or more is much.
    const bool is_much =
        away.GetCollectValue(false) >= double(away.boost_capacity_requirement) * away.GetMaxCollectValue();
    const bool is_new = away.absence().minutes > 0;
    if (away.HasRoom() || (is_new && is_much))
        Show();
    else if (is_new)
        away.Collect(false);  // the amount waits, the rest comes without a word
}

void AwayRewardPanel::Show() {
    // Sets the flag and tests its old value in one step, so a second call changes nothing on the
    // screen.
    if (std::exchange(_is_setup, true))
        return;
    _idle_income_interaction->Raise(name(), "show");
    const AwayReward& away = reward();
    UpdateFill();
    // A modifier of 2 reads as "200% ".
    _earnings_text->SetText(Short(double(away.boost_modifier) * 100) + "% " + _td_idle_boost_desc->text);
    _boost_gem_cost_text->SetText(Short(double(away.boost_cost)) + away.boost_currency()->type->sprite_string());

    // Decided once, so that the button, the amounts in brackets and the rows of ShowMore agree
    // with each other.
    const bool offered = ShouldShowBoost(away.GetCollectValue(false) / away.GetMaxCollectValue());
    _confirm_boosted->object().SetActive(offered);
    // Must come before the first SetupNewItem, as it takes all rows back. The order of the calls
    // below is the order in which the rows are asked for.
    _object_pooler_ui_items->ReturnAll();
    SetupNewItem(away.currency()->type->sprite_string() + " " + reward_name(),
                 Gain(Short(away.GetCollectValue(false)), Short(away.GetCollectValue(true)), offered));
    ShowMore(offered);
    PointToNoticeBoard();
    ShowRoom();
    _canvas_group_controller->Show();
}

void AwayRewardPanel::UpdateFill() {
    // Time beyond the limit is cut off: 700 minutes with a limit of 600 show a full bar and "10:00
    // / 10:00".
    const float most = reward().max_minutes_away(), minutes = std::min(reward().saved_minutes_away, most);
    _fill_image->SetFill(double(minutes), double(most), false);
    _fill_text->SetText(HoursAndMinutes(minutes) + " / " + HoursAndMinutes(most));
}

void AwayRewardPanel::WatchRoom(bool is_open) {
    // Runs before the screen changes its state, so listening begins with the opening and ends with
    // the closing.
    ListenWhile(reward().currency()->on_currency_changed, is_open, this, &AwayRewardPanel::ShowRoom);
}

// The change that the currency reports is not needed, since the amount that fits is asked for
// anew. The line appears only if a plain collection would pay less than the full amount.
void AwayRewardPanel::ShowRoom(double) {
    const AwayReward& away = reward();
    const double paid = away.GetValueThatFits();
    _room_text->object().SetActive(paid < away.GetCollectValue(false));
    _room_text->SetText(away.HasRoom()
                            ? Format(_td_room->text, Short(std::floor(paid)) + away.currency()->type->sprite_string())
                            : td_away_waits->text);
}

// The share runs from 0 to 1, like the requirement: 0.4 against 0.5 brings no offer, whatever the
// rest says.
bool AwayRewardPanel::ShouldShowBoost(double percent_filled) const {
    const AwayReward& away = reward();  // without room the card has nothing else to give
    return percent_filled >= double(away.boost_capacity_requirement) && (!away.HasRoom() || away.ShouldShowBoost());
}

void AwayRewardPanel::PointToNoticeBoard() {
    if (!_shared_quest_slots->_daily_quest_settings->unlock_condition.IsMet())
        return;
    const std::string picture = "<sprite name=\"icon_quests\"> ";
    // This row and the next do not exclude each other; both can appear.
    if (_weekly_quest_data->Value()->PrizeHoldsBackErrands(*_shared_quest_slots))
        SetupNewItem(picture + TextOr(_td_notice_board), TextOr(_td_available));
    // A free refresh is worth a row only if there is also a slot to use it on.
    if (_shared_quest_slots->_daily_quest_settings->HasFreeRefresh() && _shared_quest_slots->AnyQuestSlotRefreshable())
        SetupNewItem(picture + TextOr(_td_renewable_quest), TextOr(_td_free));
}

void AwayRewardPanel::SetupNewItem(const std::string& text, const std::string& description) {
    auto& row = *_object_pooler_ui_items->Get<IdleIncomeItemPanel>();
    row.Setup(text, description);
    row.object().SetActive(true);
}

// Without the boost the brackets are left out and only "+120" remains. The purple is paler in dark
// mode.
std::string AwayRewardPanel::Gain(const std::string& plain, const std::string& boosted, bool with_boost) const {
    const char* purple = _darkmode_enabled->Value() ? "#D2B4FF" : "purple";
    return "+" + plain + (with_boost ? Format(" <color=\"{0}\">({1})</color>", purple, boosted) : "");
}

void AwayRewardPanel::Hide() {
    _canvas_group_controller->SetActive(false);
}

void AwayRewardPanel::Close() {
    Hide();
    AlertSystem::Show(*td_away_kept);
}

void AwayRewardPanel::Confirm() {
    _idle_income_interaction->Raise(name(), "normal");
    WatchRoom(false);  // or it would fade out saying that there is no room
    reward().Collect(false);
}

void AwayRewardPanel::TryBoosted() {
    _idle_income_interaction->Raise(name(), "try");
    // The payment comes before the collection. If it fails, nothing is collected and the screen
    // stays open for the plain button.
    if (!reward().PurchaseBoost()) {
        _idle_income_interaction->Raise(name(), "boosted_failed");
        reward().SetInteractedWith();
        return _out_of_premium_gems->Raise(name());
    }
    _idle_income_interaction->Raise(name(), "boosted");
    // Stops listening for the same reason as in Confirm: the collection changes the currency while
    // the screen is still visible.
    WatchRoom(false);
    reward().Collect(true);
    Hide();
}

// --- What has grown

AwayReward& IdleIncomeUI::reward() const {
    return *_idle_maturity;
}

std::string IdleIncomeUI::reward_name() const {
    return _td_lumen->text;
}

void IdleIncomeUI::ShowMore(bool with_boost) {
    _title->SetText(TextOr(_td_title));
    _description->SetText(TextOr(_td_description));
    // Both counts are summed over all species, so the row gives one number for the whole garden.
    SetupNewItem(
        "<sprite name=\"icon_florasimple\"> " + _td_mature->text,
        Gain(Total(_idle_maturity->types_matured), Total(_idle_maturity->types_matured_with_boost), with_boost));
}

// --- The moonlight

AwayReward& RestedXPPanel::reward() const {
    return *_rested_xp;
}

std::string RestedXPPanel::reward_name() const {
    return _td_rested_xp->text;
}

// Adds no row, so it makes no difference here whether the boost is offered.
void RestedXPPanel::ShowMore(bool) {
    _time_played_text->SetText("T: " + DisplayNumberConverter::ConvertTime(_rested_xp->time_away()));
}

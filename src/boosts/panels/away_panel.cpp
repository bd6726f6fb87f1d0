#include "boosts/panels/away_panel.h"

#include "flora/idle_maturity.h"
#include "framework/number_display.h"
#include "framework/routines.h"
#include "quests/daily/slots.h"
#include "quests/daily/week.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"
#include "ui/widgets/fill_bars.h"

namespace {

constexpr float kSecondsBeforeShow = 3;

std::string Short(double value) {
    return DisplayNumberConverter::ConvertNumber(value, 10);
}

// "+120 (240)"
std::string Gain(const std::string& plain, const std::string& boosted, bool with_boost) {
    return "+" + plain + (with_boost ? " <color=\"purple\">(" + boosted + ")</color>" : "");
}

std::string Total(const OrderedMap<FloraType*, int>& counts) {
    int total = 0;
    for (const auto& [species, count] : counts)
        total += count;
    return std::to_string(total);
}

std::string HoursAndMinutes(float minutes) {
    return Format("{0}:{1:D2}", int(minutes) / 60, int(minutes) % 60);
}

}  // namespace

void IdleIncomeItemPanel::Setup(const std::string& name, const std::string& description) {
    _name->SetText(name);
    _description->SetText(description);
}

void IdleIncomeUI::Started() {
    _close->on_click.Add(this, &IdleIncomeUI::Hide);
    _confirm->on_click.Add(this, &IdleIncomeUI::Confirm);
    _confirm->on_click.Add(this, &IdleIncomeUI::Hide);
    _confirm_boosted->on_click.Add(this, &IdleIncomeUI::TryBoosted);
    CheckForShowSoon();
}

void IdleIncomeUI::CheckForShowSoon() {
    RoutineHelpers::DoAfterDelay(this, kSecondsBeforeShow, [this] { CheckForShow(); });
}

void IdleIncomeUI::CheckForShow() {
    if (_idle_maturity->GetIdleIncomeUncollected() > 0)
        Show();
}

void IdleIncomeUI::Show() {
    if (std::exchange(_is_setup, true))
        return;
    _idle_income_interaction->Raise(name(), "show");
    const IdleMaturity& away = *_idle_maturity;
    _title->SetText(TextOr(_td_title, ""));
    _description->SetText(TextOr(_td_description, ""));
    UpdateFill();
    _earnings_text->SetText(Short(double(away.boost_modifier) * 100) + "% " + _td_idle_boost_desc->text);
    _boost_gem_cost_text->SetText(Short(double(away.boost_cost)) + "<sprite name=\"icon_gempile\">");

    const bool offered = ShouldShowBoost(away.GetCollectValue(false) / away.GetMaxCollectValue());
    _confirm_boosted->object().SetActive(offered);
    _object_pooler_ui_items->ReturnAll();
    SetupNewItem("<sprite name=\"icon_lumen\"> " + _td_lumen->text,
                 Gain(Short(away.GetCollectValue(false)), Short(away.GetCollectValue(true)), offered));
    SetupNewItem("<sprite name=\"icon_florasimple\"> " + _td_mature->text,
                 Gain(Total(away.types_matured), Total(away.types_matured_with_boost), offered));
    PointToNoticeBoard();
    _canvas_group_controller->Show();
}

void IdleIncomeUI::PointToNoticeBoard() {
    if (!_shared_quest_slots->_daily_quest_settings->unlock_condition.IsMet())
        return;
    if (_shared_quest_slots->AnyQuestSlotAvailable())
        SetupNewItem(TextOr(_td_renewable_quest, ""), TextOr(_td_available, ""));
    if (_shared_quest_slots->AnyQuestSlotRefreshable())
        SetupNewItem(TextOr(_td_renewable_quest, ""), TextOr(_td_free, ""));
}

void IdleIncomeUI::UpdateFill() {
    const float minutes = _idle_maturity->saved_minutes_away, most = _idle_maturity->max_minutes_away();
    _fill_image->SetFill(double(minutes), double(most), false);
    _fill_text->SetText(HoursAndMinutes(minutes) + " / " + HoursAndMinutes(most));
}

bool IdleIncomeUI::ShouldShowBoost(double percent_filled) const {
    return percent_filled >= double(_idle_maturity->boost_capacity_requirement) && _idle_maturity->ShouldShowBoost();
}

void IdleIncomeUI::SetupNewItem(const std::string& text, const std::string& description) {
    auto& row = *_object_pooler_ui_items->Get<IdleIncomeItemPanel>();
    row.Setup(text, description);
    row.object().SetActive(true);
}

void IdleIncomeUI::Hide() {
    _canvas_group_controller->SetActive(false);
}

void IdleIncomeUI::Confirm() {
    _idle_income_interaction->Raise(name(), "normal");
    _idle_maturity->Collect(false);
}

void IdleIncomeUI::TryBoosted() {
    _idle_income_interaction->Raise(name(), "try");
    if (!_idle_maturity->PurchaseBoost()) {
        _idle_income_interaction->Raise(name(), "boosted_failed");
        _idle_maturity->SetInteractedWith();
        return _out_of_premium_gems->Raise(name());
    }
    _idle_income_interaction->Raise(name(), "boosted");
    _idle_maturity->Collect(true);
    Hide();
}

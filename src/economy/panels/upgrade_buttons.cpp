/*
 * Fills upgrade buttons from attributes and turns taps into purchases. Setup binds the attributes
 * and click handlers and writes the texts; SetActive then starts the polling that keeps the
 * buttons' pressable state in step with the money. A tap buys first, then refreshes the texts, and
 * runs the caller's callback last. IdleButton handles one attribute, while CombinedIdleButton
 * raises a main level together with its sub-attributes and shows those through
 * CombinedSubIdleButton rows. The single and the "max" button share their code for prices, texts
 * and clicks, which takes the pricing method as a parameter.
 */
#include "economy/panels/upgrade_buttons.h"

#include "economy/cost.h"
#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "engine/render/sprite.h"
#include "framework/number_display.h"
#include "framework/routines.h"
#include "texts/rules.h"
#include "ui/messages/tooltips.h"
#include "ui/widgets/buttons.h"

using DisplayNumberConverter::ConvertNumber;
using DisplayNumberConverter::HasDecimal;

namespace {

// For labels a layout may lack: a null one is skipped. Labels named in NEEDS are mostly written to
// directly.
void Write(Label* label, std::string_view text) {
    if (label)
        label->SetText(text);
}

void WriteDescription(Label* label, const IdleAttribute& attribute) {
    if (label)
        label->SetText(attribute.translated_description(), attribute.is_right_to_left());
}

// The buff is a factor, so 1.25 reads " +25.0%"; at 1 or below there is no text.
std::string BonusText(const IdleAttribute& attribute) {
    const double buff = attribute.buff_value();
    return buff > 1 ? Format(" +{0:F1}%", buff * 100 - 100) : "";
}

// A tier of one level is full.
float FillOfTier(const IdleAttribute& attribute) {
    // Levels in a tier count from 0, so a tier of 5 ends at level 4, and level 2 fills half the
    // bar.
    const int steps = attribute.curr_tier_max_level() - 1;
    return steps > 0 ? float(attribute.curr_tier_curr_level()) / float(steps) : 1;
}

// Only what fills jars comes back by itself: of all else, a double tap buys one level.
bool IsTappedTwice(const IdleAttribute& level) {
    return PointerEvents::TapsInTurn() == 2 && !level.currency()->has_max_value;
}

// Setup runs again on the same button, so the old handlers go first; otherwise one press would run
// them all. This also drops handlers added by other code.
void SetHold(HoldButton& button, const Callback<>& on_down, const Callback<>& on_up) {
    button.onPointerDown.RemoveAll();
    button.onPointerDown.Add(on_down);
    button.onPointerUp.RemoveAll();
    button.onPointerUp.Add(on_up);
}

}  // namespace

void IdleButton::Setup(const Callback<>& on_click, IdleAttribute* idle_attribute) {
    _idle_attribute = idle_attribute;
    _on_click = on_click;
    Write(_value_label_text, idle_attribute->translated_name());
    // Reads _idle_attribute without a null check, so it has to come after the assignment above.
    UpdateDetails();
    SetClick(*_button, this, &IdleButton::UpgradeFull);
    SetupTooltip(!idle_attribute->translated_description().empty());
    _is_setup = true;
}

bool IdleButton::has_price() const {
    return _idle_attribute && _idle_attribute->CanLevelUp();
}

// Starts or stops the polling only; it doesn't show or hide the object. Stopping first keeps
// repeated calls from piling up routines.
void IdleButton::SetActive(bool active) {
    StopAllRoutines();
    if (active)
        RoutineHelpers::DoEvery(this, 0.25f, [this] { UpdateButtonActive(); });
}

// Refreshes nothing but the button's tint; texts and callback are left to UpgradeFull.
void IdleButton::Upgrade() {
    _idle_attribute->Upgrade();
    UpdateButtonImage();
}

void IdleButton::UpgradeFull() {
    if (!_idle_attribute || IsTappedTwice(*_idle_attribute))
        return;
    Upgrade();
    UpdateDetails();
    Callback<>{_on_click}();  // a copy, since it may set the button up anew
}

void IdleButton::UpdateDetails() {
    const IdleAttribute& attribute = *_idle_attribute;
    const bool can_level_up = attribute.CanLevelUp();
    // Applies the buff to the number shown but picks the format by the unbuffed current value: a
    // value of 2.5 with a buff of 1.5 reads 3.75, while from 30 on both the value and its step
    // lose their decimals.
    const auto shown = [&](double value) {
        value *= attribute.buff_value();
        return Format(attribute.curr_value() < 30 && HasDecimal(value) ? "{0:F2}" : "{0:N0}", value);
    };
    const double diff = attribute.diff_value().value_or(0);

    Write(_bonus_text, BonusText(attribute));
    Write(_units_text, attribute.translated_units());
    Write(_units_text_2, attribute.translated_units());
    WriteDescription(_description_text, attribute);
    Write(_value_curr_text, shown(attribute.curr_value()));
    // The last level is one less than the number of levels, as they count from 0.
    Write(_value_curr_level_text, Format("t{0} ({1} / {2})", attribute.index, attribute.curr_tier_curr_level(),
                                         attribute.curr_tier_max_level() - 1));
    _fill_image->SetFill(FillOfTier(attribute));
    _cost_text->SetText(can_level_up ? ConvertNumber(attribute.next_cost(), 10) : td_top_level->text);
    Write(_value_diff_text, can_level_up ? (diff > 0 ? "+" : "") + shown(diff) : "--");
    _currency_image->SetSprite(attribute.cost_currency_icon());
    _currency_image->object().SetActive(can_level_up);
    SetUnlockWarningText(attribute.unlock_description);
    SetUnlockWarningStatus(attribute.is_locked);
    UpdateButtonActive();
    UpdateButtonImage();
    // Runs last, so listeners find the widgets already up to date.
    on_details_updated.Run();
}

void IdleButton::UpdateButtonActive() {
    // Polling may be switched on before Setup has bound an attribute.
    if (_idle_attribute)
        _button->SetInteractable(_idle_attribute->CanLevelUpAndEnough());
}

void IdleButton::UpdateButtonImage() {
    // Green marks that the next purchase leads into a new tier.
    _button_image->SetColor(_idle_attribute->NextLevelIsTierUp() ? Color{0, 1, 0, 1} : Color{1, 1, 1, 1});
}

void IdleButton::SetupTooltip(bool active) {
    if (!_tooltip_button)
        return;
    _tooltip_button->object().SetActive(_use_tooltip && active);
    if (!_use_tooltip || !active)
        return;
    Write(_tool_tip_text, _idle_attribute->translated_description());
    // Each callback carries its own true or false, so pressing shows the canvas and letting go
    // hides it.
    const auto showing = [&](bool shown) {
        return Callback<>(_tooltip_canvas.get(), &CanvasGroupController::SetActiveFromInspector, shown);
    };
    SetHold(*_tooltip_button, showing(true), showing(false));
}

void IdleButton::SetUnlockWarningStatus(bool status) {
    if (_unlock_warning)
        _unlock_warning->SetActive(status);
}

void IdleButton::SetUnlockWarningText(const std::string& warning) {
    Write(_unlock_warning_text, warning);
}

void CombinedSubIdleButton::Setup(IdleAttribute* idle_attribute, bool use_robust_label, bool use_label_with_icon,
                                  bool hide_deltas_of_zero) {
    _idle_attribute = idle_attribute;
    _hide_deltas_of_zero = hide_deltas_of_zero;
    WriteDescription(_tooltip_text, *idle_attribute);
    _value_label_text->SetText(use_robust_label ? idle_attribute->translated_name()
                                                : idle_attribute->translated_units());
    // An icon replaces the label unless the caller wants both; without an icon the label always
    // shows.
    _value_label_text->object().SetActive(!idle_attribute->icon || use_label_with_icon);
    _icon_image->SetSprite(idle_attribute->icon);
    _icon_image->object().SetActive(idle_attribute->icon);
    SetupTooltip();
    UpdateDetails();
    // The row may have been hidden by an earlier CombinedIdleButton::Setup that had fewer
    // attributes.
    SetActive(true);
}

void CombinedSubIdleButton::UpdateDetails() {
    const IdleAttribute& attribute = *_idle_attribute;
    const auto shown = [&](double value) {
        return ConvertNumber(attribute.buff_value() * value, attribute.decimal_prescision_threshold);
    };
    _value_curr_text->SetText(shown(attribute.curr_value()));
    // At the top there is no next level to compare with, so the top-level text takes the place of
    // the bonus.
    if (!attribute.CanLevelUp()) {
        Write(_action_text, td_top_level->text);
        _value_diff_text->SetText("--");
        return;
    }
    Write(_action_text, BonusText(attribute));
    const std::optional<double> diff = attribute.diff_value();
    // The test for a missing difference comes first, which keeps the dereferences here and below
    // valid. A negative difference gets no "+", as the number brings its own sign.
    const bool is_hidden = !diff || (_hide_deltas_of_zero && attribute.buff_value() * *diff == 0);
    _value_diff_text->SetText(is_hidden ? "" : (*diff >= 0 ? "+" : "") + shown(*diff));
}

void CombinedSubIdleButton::SetActive(bool active) {
    object().SetActive(active);
}

void CombinedSubIdleButton::SetupTooltip() {
    SetHold(*_tooltip_button, {this, &CombinedSubIdleButton::ShowToolTip}, {this, &CombinedSubIdleButton::HideToolTip});
}

void CombinedSubIdleButton::ShowToolTip() {
    if (const std::string& description = _idle_attribute->translated_description(); !description.empty())
        ToolTipSystem::Show(description, "");
}

void CombinedSubIdleButton::HideToolTip() {
    ToolTipSystem::Release();
}

// Binds the level and its sub-attributes and writes the texts, but doesn't decide whether the
// buttons can be pressed; SetActive(true) does that and starts the polling.
void CombinedIdleButton::Setup(const Callback<>& action_on_upgrade, IdleAttribute* level,
                               const std::vector<IdleAttribute*>& idle_attributes, bool combine_costs,
                               GetMaxLevel get_max_level, bool use_robust_labels, bool use_labels_with_icons) {
    _level = level;
    _idle_attributes = idle_attributes;
    _combine_costs = combine_costs;
    _get_max_level = std::move(get_max_level);
    Write(_value_label_text, "Stats");
    // Spare rows are hidden. Attributes beyond the last row aren't shown, yet they are still
    // raised and, with combined costs, paid for.
    for (size_t row = 0; row < _sub_idle_buttons.size(); ++row)
        if (row < _idle_attributes.size())
            _sub_idle_buttons[row]->Setup(_idle_attributes[row], use_robust_labels, use_labels_with_icons, true);
        else
            _sub_idle_buttons[row]->SetActive(false);
    UpdateDetails();
    SetClicks(*_button, &CombinedIdleButton::Upgrade, action_on_upgrade);
    SetClicks(*_button_max, &CombinedIdleButton::UpgradeMax, action_on_upgrade);
    if (_currency_max_image)
        _currency_max_image->object().SetActive(false);
}

void CombinedIdleButton::Setup(const Callback<>& action_on_upgrade, const CombinedIdleAttribute* combined,
                               GetMaxLevel get_max_level, bool use_robust_labels, bool use_labels_with_icons) {
    Setup(action_on_upgrade, combined->level, combined->sub_attributes, combined->combine_costs,
          std::move(get_max_level), use_robust_labels, use_labels_with_icons);
}

void CombinedIdleButton::SetClicks(Button& button, void (CombinedIdleButton::*upgrade)(),
                                   const Callback<>& action_on_upgrade) {
    // The handler keeps copies of the method pointer and the callback, but reads _level at the
    // time of the tap. The refreshes follow the purchase because prices, rows and pressable state
    // all depend on the new level.
    SetClick(button, this, [=, this] {
        if (IsTappedTwice(*_level))
            return;
        (this->*upgrade)();
        UpdateDetails();
        UpdateSubButtons();
        UpdateButtonActiveRoutine();
        action_on_upgrade();
    });
}

// Switching off only ends the polling; the buttons stay as they last looked.
void CombinedIdleButton::SetActive(bool active) {
    if (active)
        UpdateButtonActiveRoutine();
    else
        StopAllRoutines();
}

bool CombinedIdleButton::IdleAttributeCanLevelUp() const {
    return _level->CanLevelUp();
}

bool CombinedIdleButton::BelowExternalMaxLevel() const {
    // The limit is held against the level's value, not its number, and is exclusive: with a limit
    // of 10, a value of 9 may rise and 10 may not.
    return !_get_max_level || _level->curr_value() < _get_max_level().value;
}

bool CombinedIdleButton::CurrencyHasEnough() const {
    return CanPay(&CombinedIdleButton::PriceOfNext);
}

bool CombinedIdleButton::CurrencyHasEnoughMax() const {
    return CanPay(&CombinedIdleButton::PriceOfAll);
}

double CombinedIdleButton::PriceOfNext(const IdleAttribute& attribute) const {
    return attribute.next_cost();
}

// Looks for the first coming level whose value reaches the external limit and prices the steps up
// to it. At level 2 of a tier of 10 it tries levels 3 to 8; if 5 is the first to reach the limit,
// the price is that of 3 steps. The steps are counted on _level even when a sub-attribute is
// priced, so that all are charged for the same climb. If none reaches it, MaxCost applies.
double CombinedIdleButton::PriceOfAll(const IdleAttribute& attribute) const {
    if (_get_max_level) {
        const TierAttribute& tier = _level->curr_tier();
        const double limit = _get_max_level().value;
        for (int level = tier.curr_level + 1; level < tier.max_level - 1; ++level)
            if (tier.value.GetCurrValueAt(level) >= limit)
                return attribute.CostFor(level - tier.curr_level);
    }
    return attribute.MaxCost();
}

// Puts all prices on one bill before asking whether it can be paid. Asked one by one, two prices
// of 60 in the same currency would both pass with 100 in hand.
bool CombinedIdleButton::CanPay(Price price) const {
    Bill bill;
    bill.Add(_level->currency(), (this->*price)(*_level));
    if (_combine_costs)
        for (const IdleAttribute* attribute : _idle_attributes)
            bill.Add(attribute->currency(), (this->*price)(*attribute));
    return bill.Enough();
}

void CombinedIdleButton::Upgrade() {
    // Checked before anything is bought, so a refusal leaves the level and its sub-attributes in
    // step. The button's own state can't stand in for this, as it may be a second old.
    if (!CurrencyHasEnough() || !CanLevelUp())
        return;
    _level->Upgrade();
    for (IdleAttribute* attribute : _idle_attributes)
        if (_combine_costs)
            attribute->Upgrade();
        else
            attribute->LevelUp();
}

void CombinedIdleButton::UpgradeMax() {
    // Both checks are made anew for each step, since every purchase changes the money, the price
    // and the level. The sum from PriceOfAll plays no part here.
    while (CurrencyHasEnough() && CanLevelUp())
        Upgrade();
}

void CombinedIdleButton::UpdateDetails() {
    // The total level counts from 0, hence the 1 added. The tier prefix is left out for index 0:
    // "5/50" there, but "t2.25/50" in the tier with index 2.
    _value_curr_level_text->SetText(Format("{0}{1}/{2}", _level->index > 0 ? Format("t{0}.", _level->index) : "",
                                           _level->CurrTotalLevel() + 1, _level->CurrTotalMaxLevel()));
    Write(_action_text, "");
    _fill_image->SetFill(IdleAttributeCanLevelUp() ? FillOfTier(*_level) : 1);
    UpdateButtonDetails();
    UpdateButtonMaxDetails();
}

std::string CombinedIdleButton::PriceText(Price price) const {
    if (!IdleAttributeCanLevelUp())
        return td_top_level->text;
    // One line per price, each with the sprite of its own currency, since sub-attributes may be
    // paid in another one.
    const auto line = [&](const IdleAttribute* attribute) {
        return ConvertNumber((this->*price)(*attribute), 10) + attribute->currency()->type->sprite_string();
    };
    std::string text = line(_level);
    for (const IdleAttribute* attribute : _idle_attributes)
        if (_combine_costs && attribute->next_cost() > 0)
            text += "\n" + line(attribute);
    return text;
}

void CombinedIdleButton::UpdateButtonDetails() {
    _cost_text->SetText(PriceText(&CombinedIdleButton::PriceOfNext));
    // Held back means that levels remain but the external limit is reached; at the real top the
    // overlay stays off.
    const bool is_held_back = IdleAttributeCanLevelUp() && !BelowExternalMaxLevel();
    if (_overlay)
        _overlay->SetActive(is_held_back);
    // _get_max_level can be called here because is_held_back is only true when it isn't empty.
    Write(_overlay_text, is_held_back ? _get_max_level().text : "");
}

void CombinedIdleButton::UpdateButtonMaxDetails() {
    _cost_max_text->SetText(PriceText(&CombinedIdleButton::PriceOfAll));
    _button_max->object().SetActive(IdleAttributeCanLevelUp());  // at the top, the other one says so
}

void CombinedIdleButton::UpdateSubButtons() {
    // Hidden rows are skipped, as they may have no attribute bound, and UpdateDetails would then
    // follow a null pointer.
    for (CombinedSubIdleButton* row : _sub_idle_buttons)
        if (row->object().active())
            row->UpdateDetails();
}

void CombinedIdleButton::UpdateButtonActiveRoutine() {
    // Ends the previous wait first, so that at most one runs, even when the early return below is
    // taken.
    _routine.Stop();
    if (!_level || !object().awake())
        return;
    UpdateButtonActiveState();
    UpdateButtonMaxActiveState();
    // Must follow the two updates above, because IsWaitingForMoney reads the pressable state they
    // set.
    if (IsWaitingForMoney())
        _routine = StartRoutine(WaitForMoney());
}

void CombinedIdleButton::UpdateButtonActiveState() {
    const bool has_enough = CurrencyHasEnough();
    _button->SetInteractable(has_enough && CanLevelUp());
    // Red stands for missing money alone: at the external limit with enough in hand, the button is
    // off but the price keeps its normal colour.
    const bool is_too_dear = !has_enough && IdleAttributeCanLevelUp();
    _cost_text->SetColor(is_too_dear ? _insufficient_cost_color : _default_text_color);
}

void CombinedIdleButton::UpdateButtonMaxActiveState() {
    // Needs the money for the whole climb, although UpgradeMax itself buys step by step.
    _button_max->SetInteractable(CurrencyHasEnoughMax() && CanLevelUp());
}

bool CombinedIdleButton::IsWaitingForMoney() const {
    // One button being off is enough, so this also holds at the external limit with money in hand,
    // and the polling then notices when that limit rises.
    return IdleAttributeCanLevelUp() && !(_button->interactable() && _button_max->interactable());
}

Routine CombinedIdleButton::WaitForMoney() {
    // Waits before it looks, since the caller has just updated both buttons. It ends once both can
    // be pressed; the next purchase goes through UpdateButtonActiveRoutine and starts it again if
    // needed.
    do {
        co_await Wait::Seconds(1);
        UpdateButtonActiveState();
        UpdateButtonMaxActiveState();
    } while (IsWaitingForMoney());
}

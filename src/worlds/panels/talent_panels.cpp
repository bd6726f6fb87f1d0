/*
 * Shows the talents, lets one be raised, and takes them all back for a price. TalentsPanel fills
 * its slots from a pool in a callback it hands to _execution_state; from then on each slot
 * refreshes itself through its talent's on_level_up. A click on a slot raises an event with the
 * talent, which TalentInfoPanel::Show can take. The refund goes in two steps: TalentsPanel only
 * raises the question, and TalentRefundConfirmPanel takes the payment, resets everything and
 * announces it.
 */
#include "worlds/panels/talent_panels.h"

#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "economy/panels/upgrade_buttons.h"
#include "engine/render/sprite.h"
#include "framework/number_display.h"
#include "gridmap/sections.h"
#include "persistence/execution_states.h"
#include "ui/lists/grid_resizers.h"
#include "ui/texts/translations.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/fill_bars.h"
#include "worlds/talents.h"

namespace {

std::string AmountText(double amount, const Currency& currency) {
    return DisplayNumberConverter::ConvertNumber(amount, 10) + " " + currency.type->sprite_string();
}

}  // namespace

void TalentSlotPanel::Started() {
    SetClick(*_button, this, &TalentSlotPanel::OnClick);
}

void TalentSlotPanel::Destroyed() {
    // A slot that never went through Setup has no subscription to remove.
    if (_talent_data)
        _talent_data->ia->on_level_up.Remove(this, &TalentSlotPanel::UpdateContent);
}

void TalentSlotPanel::Setup(TalentData* talent_data) {
    _talent_data = talent_data;
    // Call Setup once per slot: each call adds a subscription, and Destroyed removes only the one
    // on the latest talent.
    talent_data->ia->on_level_up.Add(this, &TalentSlotPanel::UpdateContent);
    UpdateContent();
}

void TalentSlotPanel::UpdateContent() {
    const IdleAttribute& level = *_talent_data->ia;
    _display_name->SetText(_talent_data->GetName(), _talent_data->IsRightToLeft());
    _image->SetSprite(_talent_data->GetSprite());
    if (_level_text)
        _level_text->SetText(Format("{0:N0}", level.index));
    // One less than the tier's maximum, so the bar's two values meet on the last level before it:
    // with a maximum of 10, that is 9 of 9.
    _sliced_fill_image_ui->Setup(level.curr_tier_curr_level(), level.curr_tier_max_level() - 1, 10);
    // When no levels remain in LevelsRemaining, the colour changes to say that a new tier is next.
    _sliced_fill_image_ui->UpdateColor(level.LevelsRemaining() ? _active_color : _tier_up_color);
    _max_highlight->SetActive(!level.CanLevelUp());
    _lock_panel->SetActive(level.GetCascadeLevel() <= 0);
}

void TalentSlotPanel::OnClick() {
    _show_talent_info_panel->Raise(name(), _talent_data);
}

void TalentsPanel::Started() {
    _execution_state->HasCompleted(name(), {this, &TalentsPanel::Setup});
    SetClick(*_refund_button, this, &TalentsPanel::Refund);
    // Tokens can be spent or gained while the screen exists, and either may change whether there
    // is anything to refund.
    _currency_tokens_reawakening->on_currency_changed.Add(this, &TalentsPanel::UpdateRefundButton);
}

void TalentsPanel::Setup() {
    for (TalentData* talent : _talent_datas->Value()) {
        TalentSlotPanel* slot = _talent_slots.emplace_back(_object_pooler_ui->Get<TalentSlotPanel>());
        slot->Setup(talent);
        slot->object().SetActive(true);
    }
    // After the loop, so that the content is measured with all slots in it.
    _resizer->Do();
    UpdateRefundButton();
}

void TalentsPanel::UpdateContent() {
    for (TalentSlotPanel* slot : _talent_slots)
        slot->UpdateContent();
    UpdateRefundButton();
}

void TalentsPanel::UpdateRefundButton() {
    // Having less than the lifetime total means that some were spent. With 40 in all and 25 left
    // the button works; with 40 and 40 it doesn't.
    _refund_button->SetInteractable(_currency_tokens_reawakening->Value < _currency_tokens_reawakening->Value_lifetime);
}

void TalentsPanel::Refund() {
    _show_talent_refund_confirm_panel->Raise(name());
}

void TalentInfoPanel::Show(TalentData& talent_data) {
    _talent_data = &talent_data;
    UpdateContent();
    _canvas_group_controller->SetActive(true);
}

void TalentInfoPanel::UpdateContent() {
    _image->SetSprite(_talent_data->GetSprite());
    _display_name->SetText(_talent_data->GetName(), _talent_data->IsRightToLeft());
    const std::string description = _talent_data->GetDescription();
    // Without a bracket, find gives npos, and substr from there would throw. Clamped to the
    // length, it gives an empty aside instead. "More gold [per level]" splits into "More gold "
    // and "[per level]".
    const size_t bracket = std::min(description.find('['), description.size());
    _description->SetText(description.substr(0, bracket), _talent_data->IsRightToLeft());
    _aside->SetText(description.substr(bracket), _talent_data->IsRightToLeft());
    _idle_button->Setup({}, _talent_data->ia);
}

void TalentInfoPanel::Hide() {
    _canvas_group_controller->SetActive(false);
}

void TalentRefundConfirmPanel::Started() {
    SetClick(*_button, this, &TalentRefundConfirmPanel::Refund);
}

void TalentRefundConfirmPanel::Show() {
    UpdateContent();
    UpdateDescriptionText();
    _canvas_group_controller->SetActive(true);
}

void TalentRefundConfirmPanel::Hide() {
    _canvas_group_controller->SetActive(false);
}

float TalentRefundConfirmPanel::GetCost() const {
    // With 16 open sections and an exponent of 1.5 the price is 16 ^ 1.5 = 64. One section costs 1
    // whatever the exponent.
    return std::pow(float(_grid_sections->count_unlocked()), refund_cost_per_map);
}

void TalentRefundConfirmPanel::UpdateContent() {
    _button->SetInteractable(_currency_gems_boost->Enough(GetCost()));
}

void TalentRefundConfirmPanel::UpdateDescriptionText() {
    const std::string price = AmountText(GetCost(), *_currency_gems_boost);
    // Spells out the sum for the player, as in "(16) ^ 1.50 = 64" with the label in front and the
    // currency's sprite behind.
    _description_text->SetText(Format("{0} ({1}) ^ {2:N2} = {3}", _td_map_discovered->text,
                                      _grid_sections->count_unlocked(), refund_cost_per_map, price),
                               _td_map_discovered->is_right_to_left);
    // The lifetime total, not just the tokens spent: this is what the player will hold afterwards.
    _button_text->SetText(AmountText(_currency_tokens_reawakening->Value_lifetime, *_currency_tokens_reawakening));
    _button_cost_text->SetText(price);
}

void TalentRefundConfirmPanel::Refund() {
    // Pays first, so a failed purchase leaves talents, workers and tokens as they were. The
    // button's state dates from Show, and the balance may have changed since.
    if (!_currency_gems_boost->Purchase(GetCost()))
        return;
    std::ranges::for_each(_talent_datas->Value(), &TalentData::Reset);
    _reset_npc_levels->Raise(name());
    _currency_tokens_reawakening->RefundLifetime();
    // Raised last, so that listeners already see the reset talents and the returned tokens.
    _talent_refund_happened->Raise(name());
    Hide();
}

/*
 * Shows the stock of moonlight in two places: a small pill that follows it from start to end, and
 * a card that adds the boost rates. Both draw the number from the currency itself when it reports
 * a change and ignore the value that the event passes. The card listens to the currency from just
 * before it shows until just before it hides, and builds its rows anew at each showing.
 */
#include "boosts/panels/moonlight.h"

#include "boosts/rested_xp.h"
#include "economy/currency.h"
#include "framework/number_display.h"
#include "framework/object_pools.h"
#include "ui/panels/image_text_panel.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"

// --- The pill

void RestedXPStatusPanel::Started() {
    _rested_xp->currency()->on_currency_changed.Add(this, &RestedXPStatusPanel::UpdateTextValue);
    _rested_xp_status->OnValueChanged.Add(this, &RestedXPStatusPanel::UpdateStatus);
    // The events report later changes, so the first values have to be drawn by hand here.
    UpdateTextValue();
    UpdateStatus();
    _button->on_click.Add(this, &RestedXPStatusPanel::ShowInfo);
}

void RestedXPStatusPanel::Destroyed() {
    _rested_xp->currency()->on_currency_changed.Remove(this, &RestedXPStatusPanel::UpdateTextValue);
    _rested_xp_status->OnValueChanged.Remove(this, &RestedXPStatusPanel::UpdateStatus);
}

void RestedXPStatusPanel::UpdateTextValue(double) {
    const double stock = _rested_xp->currency()->Value;
    _text->SetText(DisplayNumberConverter::ConvertNumber(stock, 0));
    // The fill is all or nothing: a stock of 1 or less gives 0, and 1.5 or 500 gives 1.
    _sliced_fill_image->SetFill(stock > 1 ? 1 : 0);
}

void RestedXPStatusPanel::UpdateStatus() {
    _active_game_object->SetActive(_rested_xp_status->Value());
}

void RestedXPStatusPanel::ShowInfo() {
    _show_rested_xp_info_panel->Raise(name());
}

// --- The card

void RestedXPInfoPanel::Started() {
    _canvas_group_controller->OnBeforeShow.Add(this, &RestedXPInfoPanel::UpdateContent);
    _canvas_group_controller->OnBeforeShow.Add(this, &RestedXPInfoPanel::AddListener);
    _canvas_group_controller->OnBeforeHide.Add(this, &RestedXPInfoPanel::RemoveListener);
}

void RestedXPInfoPanel::Destroyed() {
    if (_canvas_group_controller)
        _canvas_group_controller->OnBeforeShow.Remove(this, &RestedXPInfoPanel::UpdateContent);
    RemoveListener();
}

void RestedXPInfoPanel::AddListener() {
    // Taking the listener off first keeps it registered once, even if the card is shown twice with
    // no hide between.
    RemoveListener();
    _rested_xp->currency()->on_currency_changed.Add(this, &RestedXPInfoPanel::UpdateValue);
}

void RestedXPInfoPanel::RemoveListener() {
    _rested_xp->currency()->on_currency_changed.Remove(this, &RestedXPInfoPanel::UpdateValue);
}

void RestedXPInfoPanel::UpdateContent() {
    // The old rows go back first, or each showing would add another set below them.
    _object_pooler_ui->ReturnAll();
    for (const RestedXPBoostInfo& boost : _boosts) {
        auto& row = *_object_pooler_ui->Get<ImageTextPanel>();
        row.Setup(boost.icon, RateOf(boost.text), _td_rested_xp->is_right_to_left);
        // The pool may hand out rows in any order, so each is moved to the end to match the order
        // of _boosts.
        row.object().MoveToEnd();
        row.object().SetActive(true);
    }
    UpdateValue();
}

// Looks the key up in a small table built from the current rates: with the default rates
// "maturity" finds 1.5 and "lumen" finds 2. An unknown key gives an empty text, and its row still
// appears.
std::string RestedXPInfoPanel::RateOf(const std::string& key) const {
    for (const auto& [name, rate] : {std::pair{"compost", _rested_xp->compost_boost_rate},
                                     {"lumen", _rested_xp->flora_production_boost_rate},
                                     {"maturity", _rested_xp->flora_maturity_boost_rate}})
        if (key == name)
            return DisplayNumberConverter::ConvertNumberPercent(rate);
    return "";
}

void RestedXPInfoPanel::UpdateValue(double) {
    _value_text->SetText(DisplayNumberConverter::ConvertNumber(_rested_xp->currency()->Value, 10));
}

/*
 * Wires four buttons to one currency: they set its value, set its maximum, adjust it by a signed
 * number, or raise both to a large amount. The numbers come from two text fields, and text that
 * doesn't parse changes nothing.
 */
#include "devtools/debug_currency_button.h"

#include "economy/currency.h"
#include "engine/canvas/label.h"
#include "engine/core/log.h"
#include "engine/core/text.h"

void DebugCurrencyButton::Started() {
    _set->on_click.Add(this, &DebugCurrencyButton::Set);
    _set_max->on_click.Add(this, &DebugCurrencyButton::SetMax);
    _adjust->on_click.Add(this, &DebugCurrencyButton::Adjust);
    _boost->on_click.Add(this, &DebugCurrencyButton::Boost);
    _input_field->hint().SetText(_currency->type->display_name);
    _input_field_max->hint().SetText(_currency->type->display_name + " max");
}

bool DebugCurrencyButton::Read(const TextInput& field, double& number) const {
    if (field.text().empty())
        Log::Warning(name() + " Input it empty, cannot parse", this);
    return ParseNumber(field.text(), number);
}

void DebugCurrencyButton::Set() {
    if (double number; Read(*_input_field, number))
        _currency->Set(number);
}

void DebugCurrencyButton::SetMax() {
    if (double number; Read(*_input_field_max, number))
        _currency->SetMaxValue(number);
}

void DebugCurrencyButton::Adjust() {
    double number;
    if (!ParseNumber(_input_field->text(), number))
        return;
    // Typing -50 becomes Purchase(50), so the minus sign never reaches the currency. Zero takes
    // this second branch too.
    if (number > 0)
        _currency->Add(number);
    else
        _currency->Purchase(-number);
}

void DebugCurrencyButton::Boost() {
    constexpr double kPlenty = 999999999999;
    // The maximum goes up first, so that the new value is already within it.
    _currency->SetMaxValue(kPlenty);
    _currency->Set(kPlenty);
}

/*
 * Shows the amount of a currency, and in the filled variant also how near it is to its cap. The
 * counters do not listen to the currency: a routine compares the amount with the last one shown
 * every quarter of a second and redraws only when they differ enough. UpdateCheck is true while
 * the display is still good, and UpdateText redraws and remembers what it showed. The filled
 * variant also watches the cap, and colours and animates by the share that is filled.
 */
#include "economy/currency_counters.h"

#include <algorithm>
#include <cmath>

#include "economy/currency.h"
#include "engine/canvas/canvas_tweens.h"
#include "engine/core/log.h"
#include "framework/event_channels.h"
#include "framework/number_display.h"

void CurrencyGroupUIManager::Started() {
    UpdateCurrencyGroup();
}

void CurrencyGroupUIManager::Enabled() {
    // Every time it wakes, since its routines end when it falls asleep.
    if (_update_currency)
        StartUpdating();
}

void CurrencyGroupUIManager::StartUpdating() {
    _update_currency = true;
    // Without this, a second call would leave two loops running side by side.
    _refreshing.Stop();
    _refreshing = StartRoutine(Refresh());
}

Routine CurrencyGroupUIManager::Refresh() {
    while (true) {
        co_await Wait::Seconds(0.25);
        if (!_update_currency)
            break;
        if (!UpdateCheck())
            UpdateText();
    }
}

void CurrencyGroupUIManager::UpdateCurrencyGroup() {
    _icon->SetSprite(_currency->type->icon);
    _icon->SetColor(_currency->type->icon_color);
    if (_max_text && !_currency->has_max_value)
        _max_text->object().SetActive(false);
    UpdateText();
}

// Measured from the last number shown, so small gains add up: four of 0.3 make 1.2 and bring a
// redraw. The difference is taken in double before it is narrowed, so large amounts do not lose
// it.
bool CurrencyGroupUIManager::IsAsGoodAs(double shown, double value) {
    return std::abs(float(shown - value)) < 1;
}

bool CurrencyGroupUIManager::UpdateCheck() const {
    return IsAsGoodAs(_last_value, _currency->Value);
}

void CurrencyGroupUIManager::UpdateText() {
    _last_value = _currency->Value;
    _text->SetText(DisplayNumberConverter::ConvertNumber(_last_value, 0));
    if (_max_text && _currency->has_max_value)
        _max_text->SetText("/" + DisplayNumberConverter::ConvertNumber(_currency->max_value(), 0));
}

void CurrencyGroupUIManagerWithFill::Started() {
    CurrencyGroupUIManager::Started();
    _sliced_filled_image->object().SetActive(_currency->has_max_value);
}

bool CurrencyGroupUIManagerWithFill::UpdateCheck() const {
    return CurrencyGroupUIManager::UpdateCheck() && IsAsGoodAs(_last_max_value, _currency->max_value());
}

void CurrencyGroupUIManagerWithFill::UpdateText() {
    // Remembered even without a cap, or UpdateCheck would never be satisfied and each round would
    // redraw.
    _last_max_value = _currency->max_value();
    CurrencyGroupUIManager::UpdateText();
    if (!_currency->has_max_value)
        return;
    const float fill = _last_max_value > 0 ? float(_currency->Value / _last_max_value) : 0;
    _sliced_filled_image->SetFill(fill);
    // The share can be above 1, as amounts may exceed the cap; the colour stops at _end_color.
    _sliced_filled_image->SetColor(Lerp(_start_color, _end_color, std::clamp(fill, 0.0f, 1.0f)));
    // Raised at each redraw above the mark, not just on crossing it. With a cap of 1000 that
    // starts above 850, the breathing at 900.
    if (fill > 0.85f)
        _currency_almost_full->Raise(name());
    Breathe(fill >= 0.9f);
}

void CurrencyGroupUIManagerWithFill::Breathe(bool breathes) {
    // The endless tween doubles as the state: if it already matches, nothing is restarted, so
    // redraws do not make the icon jump.
    if (breathes == _pulse_tween.IsAlive())
        return;
    if (!breathes) {
        _pulse_tween.Kill();
        // The killed tween leaves the icon at some alpha between 0.25 and 1, so it is faded back
        // to full.
        Tweens::Alpha(*_icon, 1, 0.1);
        return;
    }
    Sequence breath;
    breath.Append(Tweens::Alpha(*_icon, 0.25f, 1.25).Eased(Ease::kOutQuad));
    breath.Append(Tweens::Alpha(*_icon, 1, 1.25).Eased(Ease::kOutQuad));
    _pulse_tween = breath.Loops(kEndless);
}

void CurrencyGroupUIManagerWithFill::DoPulse() {
    // A second pulse begun midway would take the stretched bar for its normal size.
    if (_animation.IsAlive())
        return;
    Log::Message(name() + " Do Pulse", this);
    SceneObject& bar = _sliced_filled_image->object();
    Sequence pulse;
    pulse.Append(Tweens::Scale(bar, {_distance, _distance, 1}, _up_duration).Eased(_up_ease));
    pulse.Interval(_between_interval);
    // The scale is read while the sequence is being built, before the bar grows, so this leads
    // back to the size it had at the call.
    pulse.Append(Tweens::Scale(bar, bar.local_scale(), _down_duration).Eased(_down_ease));
    pulse.Interval(_after_interval);
    _animation = pulse.OnComplete(this, &CurrencyGroupUIManagerWithFill::DoPulse);
}

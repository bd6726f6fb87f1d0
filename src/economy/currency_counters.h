// Counters: how much of a currency there is, and how much there is room for.
#pragma once

#include "engine/core/vectors.h"
#include "engine/scene/ease.h"
#include "engine/scene/routine.h"
#include "engine/scene/tween.h"

class Currency;
class GameEvent;
class Image;
class Label;

// Looks four times a second, so that it costs nothing how often plants earn.
class CurrencyGroupUIManager : public Component {
public:
    Ref<Image> _icon;
    Ref<Label> _text;
    Ref<Label> _max_text;  // may be missing
    Currency* _currency = nullptr;
    bool _update_currency = true;
    NEEDS(_icon, _text, _currency);

    void SetActive(bool active) { active ? StartUpdating() : StopUpdating(); }
    void StartUpdating();
    void StopUpdating() { _update_currency = false; }
    void UpdateCurrencyGroup();

protected:
    void Started() override;
    void Enabled() override;

    // Whether what it shows is still true.
    virtual bool UpdateCheck() const;
    virtual void UpdateText();
    static bool IsAsGoodAs(double shown, double value);

private:
    Routine Refresh();

    Routine _refreshing;
    double _last_value = 0;
};

// With a bar, whose colour tells how full it is. The icon breathes when there is hardly any room left.
class CurrencyGroupUIManagerWithFill : public CurrencyGroupUIManager {
public:
    Ref<Image> _sliced_filled_image;
    GameEvent* _currency_almost_full = nullptr;
    Color _start_color, _end_color;  // of the empty and the full bar
    NEEDS(_sliced_filled_image, _currency_almost_full);

    // The bar's pulse, which goes on for good.
    float _between_interval = 0, _after_interval = 0;  // seconds
    float _up_duration = 0, _down_duration = 0;
    float _distance = 1;  // its size at the top
    Ease _up_ease{}, _down_ease{};
    void DoPulse();

protected:
    void Started() override;
    bool UpdateCheck() const override;
    void UpdateText() override;

private:
    void Breathe(bool breathes);

    double _last_max_value = 0;
    Tween _animation, _pulse_tween;
};

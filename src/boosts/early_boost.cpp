/*
 * Sets the shared rate once a second from a curve over lifetime earnings, until these pass the
 * threshold. A player already beyond it starts no routine and keeps the 1 set at creation.
 */
#include "boosts/early_boost.h"

#include "economy/currency.h"

void BoostEarlyGame::UpdateBoostValue(float value) {
    if (value < 1)
        Log::Warning(Format("{0} Early Game Boost rate set to less than 1 ({1})", name(), value), this);
    _early_game_boost_rate->SetValue(value);
}

void BoostEarlyGame::Started() {
    if (IsOutgrown())
        return;
    _is_active = true;
    StartRoutine(FollowEarnings());
}

bool BoostEarlyGame::IsOutgrown() const {
    return _currency->Value_lifetime > double(_threshold);
}

Routine BoostEarlyGame::FollowEarnings() {
    while (_is_active) {
        if (IsOutgrown()) {
            // Without this the last value from the curve would stay in force.
            UpdateBoostValue(1);
            StopLoop();
            co_return;
        }
        UpdateBoostValue(_animation_curve.At(float(_currency->Value_lifetime)));
        co_await Wait::Seconds(1);
    }
}

// A new player's plants give their light faster, until he has earned his first thousand.
#pragma once

#include "engine/core/curves.h"
#include "engine/scene/routine.h"

class Currency;
class SharedFloat;

class BoostEarlyGame : public Component {
public:
    SharedFloat* _early_game_boost_rate = nullptr;  // plants divide their wait by it
    Currency* _currency = nullptr;
    KeyedCurve _animation_curve;  // the rate by all that was ever earned
    float _threshold = 1000;
    NEEDS(_early_game_boost_rate, _currency);

    void UpdateBoostValue(float value);
    void StopLoop() { _is_active = false; }

protected:
    void Created() override { UpdateBoostValue(1); }
    void Started() override;

private:
    bool IsOutgrown() const;
    Routine FollowEarnings();

    bool _is_active = false;
};

// What the game brings up unasked waits here until it interrupts nothing.
#pragma once

#include <deque>
#include <functional>

#include "engine/core/action.h"
#include "engine/scene/routine.h"

class QuietMoment : public Component {
public:
    std::function<bool()> _is_player_busy;
    int _quiet_seconds = 4;  // more than the screens for time away take to come

    // Each gets a quiet moment of its own, in their order.
    void Await(Callback<> action);

private:
    Routine RunInTurn();

    std::deque<Callback<>> _waiting;
    Routine _turns;
};

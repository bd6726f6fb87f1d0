/*
 * Runs the queued actions in order, each only after _quiet_seconds checks in a row, one second
 * apart, have found the player idle.
 */
#include "services/notices/quiet_moment.h"

void QuietMoment::Await(Callback<> action) {
    _waiting.push_back(std::move(action));
    if (!_turns.IsRunning())
        _turns = StartRoutine(RunInTurn());
}

Routine QuietMoment::RunInTurn() {
    for (; !_waiting.empty(); _waiting.pop_front()) {
        for (int quiet = 0; quiet < _quiet_seconds; quiet = _is_player_busy() ? 0 : quiet + 1)
            co_await Wait::RealSeconds(1);
        _waiting.front()();
    }
}

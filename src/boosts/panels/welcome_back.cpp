/*
 * Lets the return screens check in list order whether they have something to show, and waits for
 * an open one to close before it asks the next.
 */
#include "boosts/panels/welcome_back.h"

#include "engine/device/input.h"
#include "framework/number_display.h"
#include "persistence/execution_states.h"
#include "ui/panels/panels.h"

std::string ReturnScreen::Short(double amount) {
    return DisplayNumberConverter::ConvertNumber(amount, 10);
}

void WelcomeBack::Begin() {
    // Calling Begin again restarts the round instead of running two at once.
    _turns.Stop();
    _turns = StartRoutine(ShowInTurn());
}

Routine WelcomeBack::ShowInTurn() {
    constexpr double kSecondsBeforeFirst = 3;
    co_await Wait::Seconds(kSecondsBeforeFirst);
    while (!_execution_state->has_completed())
        co_await Wait::Frame();
    bool has_closed_one = false;
    for (size_t i = 0; i < _screens.size(); ++i) {
        {
            // The inner scope ends this object before the waits below, so it covers CheckForShow
            // alone.
            const PlayersDeed he_goes_on(has_closed_one);
            _screens[i]->CheckForShow();
        }
        const CanvasGroupController& panel = *_screens[i]->_canvas_group_controller;
        has_closed_one |= panel.is_active();
        while (panel.is_active())
            co_await Wait::Frame();
    }
}

#include "boosts/panels/welcome_back.h"

#include "framework/number_display.h"
#include "persistence/execution_states.h"
#include "ui/panels/panels.h"

std::string ReturnScreen::Short(double amount) {
    return DisplayNumberConverter::ConvertNumber(amount, 10);
}

void WelcomeBack::Begin() {
    _turns.Stop();
    _turns = StartRoutine(ShowInTurn());
}

Routine WelcomeBack::ShowInTurn() {
    constexpr double kSecondsBeforeFirst = 3;
    co_await Wait::Seconds(kSecondsBeforeFirst);
    while (!_execution_state->has_completed())
        co_await Wait::Frame();
    for (size_t i = 0; i < _screens.size(); ++i) {
        const CanvasGroupController& panel = *_screens[i]->_canvas_group_controller;
        _screens[i]->CheckForShow();
        if (!panel.is_active())
            continue;
        while (panel.is_active())
            co_await Wait::Frame();
        co_await Wait::Seconds(double(panel._fade_duration));
    }
}

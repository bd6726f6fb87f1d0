// When the player is back, the screens that have something for him come up one after the other.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/routine.h"

class CanvasGroupController;
class ExecutionState;

class ReturnScreen : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;

    // Shows it, if it has something to give.
    virtual void CheckForShow() = 0;

protected:
    static std::string Short(double amount);
};

class WelcomeBack : public Component {
public:
    std::vector<Ref<ReturnScreen>> _screens;
    ExecutionState* _execution_state = nullptr;  // after which the rewards are worked out
    NEEDS(_execution_state);

    // The first comes some seconds from now.
    void Begin();

protected:
    void Started() override { Begin(); }

private:
    Routine ShowInTurn();

    Routine _turns;
};

/*
 * Runs actions later or repeatedly as routines of a component, and shares the wait objects they
 * pause on. RoutineController keeps one routine that can be switched on and off.
 */
#include "framework/routines.h"

#include <map>

#include "engine/core/log.h"
#include "engine/core/rounding.h"

Routine RoutineHelpers::DoAfterDelay(Component* component, float delay, std::function<void()> action) {
    return component->StartRoutine([=]() -> Routine {
        co_await Yielders::Get(delay);
        action();
    });
}

// The first run comes after one interval, not at once.
Routine RoutineHelpers::DoEvery(Component* component, float seconds_between, std::function<void()> action) {
    return component->StartRoutine([=]() -> Routine {
        const Wait& interval = Yielders::Get(seconds_between);
        while (true) {
            co_await interval;
            try {
                action();
            } catch (const std::exception& error) {  // once is no reason not to do it any more
                Log::Error(std::string("What is done again and again has failed: ") + error.what(), component);
            }
        }
    });
}

Routine RoutineHelpers::DoAfterPhysicsStep(Component* component, std::function<void()> action) {
    return component->StartRoutine([=]() -> Routine {
        co_await Yielders::PhysicsStep();
        action();
    });
}

// Rounding keeps the map small: steps of 0.05 up to 10 seconds, 0.1 up to 30, whole seconds
// beyond. So 0.33 becomes 0.35, and 0.02 becomes 0. References into a std::map outlast later
// insertions, which DoEvery relies on.
const Wait& Yielders::Get(float seconds, bool requires_exact) {
    static std::map<float, Wait> waits;
    if (!requires_exact) {
        float steps = seconds <= 10 ? 20.0f : seconds <= 30 ? 10.0f : 1.0f;
        seconds = float(RoundHalfEven(seconds * steps)) / steps;
    }
    return waits.try_emplace(seconds, Wait::Seconds(seconds)).first->second;
}

const Wait& Yielders::EndOfFrame() {
    static const Wait end_of_frame = Wait::EndOfFrame();
    return end_of_frame;
}

const Wait& Yielders::PhysicsStep() {
    static const Wait physics_step = Wait::FixedStep();
    return physics_step;
}

// Stops first even when switching on, so a second call restarts the routine and doesn't run two.
void RoutineController::SetActive(bool active) {
    StopRoutine();
    if (active)
        StartRoutine();
}

void RoutineController::StopRoutine() {
    routine.Stop();
    routine = {};
}

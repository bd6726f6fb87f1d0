// Small helpers for all that happens later: once, again and again, or as long as a panel is open.
#pragma once

#include <deque>
#include <functional>

#include "engine/scene/routine.h"
#include "framework/singleton.h"

namespace RoutineHelpers {

Routine DoAfterDelay(Component* component, float delay, std::function<void()> action);
// For the first time after one interval, then until it is stopped.
Routine DoEvery(Component* component, float seconds_between, std::function<void()> action);
Routine DoAfterPhysicsStep(Component* component, std::function<void()> action);

}  // namespace RoutineHelpers

// Waits that routines share. Durations are rounded (to 0.05 s up to 10 s, 0.1 s up to 30 s, whole seconds above), so
// that there are few of them.
namespace Yielders {

const Wait& Get(float seconds, bool requires_exact = false);
const Wait& EndOfFrame();
const Wait& PhysicsStep();

}  // namespace Yielders

// For what is no component, and has none at hand.
// In no scene: the game uses RoutineHelpers.
class RemoteRoutineManager : public Singleton<RemoteRoutineManager> {
public:
    Routine DoAsRoutine(std::function<void()> action, float delay) {
        return RoutineHelpers::DoAfterDelay(this, delay, std::move(action));
    }
};

struct PseudoroutineData {
    std::function<void()> action;
    float delay = 0;  // seconds
    float repeat = 0;
    float time_passed = 0;
};

// Collects delayed actions, and runs none of them: what is to happen goes to the RemoteRoutineManager. A new manager
// begins with an empty queue.
// In no scene: the game uses RoutineHelpers.
class PseudoroutineManager : public Singleton<PseudoroutineManager> {
public:
    void AddToQueue(PseudoroutineData entry) { _queue.push_back(std::move(entry)); }
    const std::deque<PseudoroutineData>& queue() const { return _queue; }

private:
    std::deque<PseudoroutineData> _queue;
};

// One routine that a component switches on and off. Switched on again, it goes on where it last waited: give it an
// endless loop.
class RoutineController {
public:
    RoutineController(Component* component, Routine routine) : _routine_instance(routine), _component(component) {}

    void SetActive(bool active);
    void StartRoutine() { routine = _component->StartRoutine(_routine_instance); }
    void StopRoutine();

private:
    Routine routine;
    Routine _routine_instance;
    Ref<Component> _component;
};

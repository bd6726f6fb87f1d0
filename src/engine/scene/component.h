// What objects are made of: each component gives its object one ability, and lives as long as it does.
#pragma once

#include <cstdint>
#include <memory>

#include "engine/core/ref.h"
#include "engine/scene/needs.h"

class Collider;
class Routine;
class SceneObject;
struct RoutineState;

// Where a class stands among others when the same hook runs for many: lower comes first, equal ones keep the order of
// the scene. A class states it as `static constexpr Places kPlaces{.started = 1};`.
struct Places {
    int8_t created = 0;
    int8_t enabled = 0;
    int8_t started = 0;
};

class Component : public Thing {
public:
    SceneObject& object() const { return *object_; }
    const std::string& name() const override;  // its object's

    bool enabled() const { return enabled_; }
    void SetEnabled(bool enabled);
    // Switched on, on an object that is awake.
    bool working() const { return working_; }

    // Runs it at once up to its first wait. It ends with its procedure, by Stop, or when this object falls asleep or
    // goes; not when only the component is switched off. A function that makes the routine is kept as long as it runs.
    Routine StartRoutine(Routine routine);
    template <class Function>
    Routine StartRoutine(Function function);
    void StopAllRoutines();

protected:
    Component();

    // Once, inside the call that first wakes the object. All that wakes together is created before any is enabled.
    virtual void Created() {}
    // In pairs, inside each call that makes it start or stop working.
    virtual void Enabled() {}
    virtual void Disabled() {}
    // Once, before its first frame.
    virtual void Started() {}
    // Every frame while it works; the late one after tweens and routines.
    virtual void Update();
    virtual void LateUpdate();
    // Once, after Disabled, if it was ever created. Afterwards every reference to it reads as none.
    virtual void Destroyed() {}

    // A collider went into or out of this object's trigger.
    virtual void Entered(Collider&) {}
    virtual void Left(Collider&) {}

    // The app went to the background and came back, lost and got the focus, or is about to end.
    virtual void AppPaused(bool) {}
    virtual void AppFocused(bool) {}
    virtual void AppQuitting() {}

    // The object moved, or its layer or tag changed. Only after WatchObject: most components don't care.
    virtual void ObjectChanged() {}
    void WatchObject();

private:
    friend class SceneObject;
    friend class Routine;
    friend class LifeCycle;

    Routine StartRoutine(Routine routine, std::shared_ptr<void> made_by);

    static inline SceneObject* object_of_next = nullptr;  // so that a constructor can use object() already

    SceneObject* object_;
    RoutineState* routines_ = nullptr;
    Places places_;
    bool enabled_ = true;
    bool working_ = false;
    bool created_ = false;
    bool started_ = false;
    bool destroyed_ = false;  // a hook may destroy what lies above it
    bool watches_object_ = false;
    bool updates_ = true;  // until the inherited Update says that there is nothing to do
    bool updates_late_ = true;
    bool is_updated_ = false;
    bool is_going_ = false;
};

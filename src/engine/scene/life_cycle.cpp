/*
 * Runs the hooks of components as their objects wake, sleep and go. Settle compares whether an
 * object should be awake with whether it is, then has Wake or Sleep carry the change down the tree
 * through Create, BeginWork and EndWork. A component that works for the first time waits in
 * `to_start` until StartNew, and joins `updated` from there. Destroying runs the last hooks at
 * once but keeps the memory until FreeDestroyed, so pointers in lists and in loops under way stay
 * good. Hooks may call back into this code, so flags are set before a hook runs and the lists are
 * walked by index.
 */
#include "engine/scene/life_cycle.h"

#include <algorithm>

#include "engine/core/class_name.h"
#include "engine/core/log.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/routine.h"
#include "engine/scene/scenes.h"

namespace {

// Components whose hooks are being run, a stretch for each call that is under way.
std::vector<Component*> under_way;
// Working, but not started yet. One that was switched off and on again before StartNew is in here
// twice; `started_` makes the second entry do nothing.
std::vector<Component*> to_start;
std::vector<Component*> updated;  // those that want Update or LateUpdate
// Only the top object of a destroyed tree is listed, since its destructor deletes what is below
// it.
std::vector<SceneObject*> destroyed_objects;
std::vector<Component*> destroyed_components;

// An entry whose thing is none has been dealt with, and DestroyDue drops it.
struct DueToGo {
    double time;
    Ref<Thing> thing;
};
std::vector<DueToGo> due_to_go;

// Runs a call for each component of a stretch of `under_way`. Hooks may wake, add and destroy meanwhile.
template <class Function>
void ForEachFrom(size_t first, size_t end, Function call) {
    // By index, since a hook that wakes or destroys something pushes onto `under_way` and may move
    // its memory. The call gets the component itself, not its slot in the list.
    for (size_t i = first; i < end; ++i)
        if (under_way[i]->life().IsAlive())
            call(*under_way[i]);
}

// Parents come before their children, in the order of the scene.
void CollectBelow(SceneObject& object) {
    for (Component* component : object.components())
        under_way.push_back(component);
    for (int i = 0; i < object.ChildCount(); ++i)
        CollectBelow(object.Child(i));
}

}  // namespace

// Gives a line such as: Door on "Gate" failed when started: no key.
void LifeCycle::LogFailure(const Component& component, const char* what, const std::exception& error) {
    Log::Error(ClassNameOf(component) + " on \"" + component.name() + "\" failed when " + what + ": " + error.what(),
               &component);
}

// Being awake takes being switched on, not being destroyed, and a parent that is awake. An object
// without a parent counts as one that should sleep.
void LifeCycle::Settle(SceneObject& object) {
    bool should_be_awake = object.active_ && !object.is_going_ && object.parent_ && object.parent_->awake_;
    if (should_be_awake == object.awake_)
        return;
    should_be_awake ? Wake(object) : Sleep(object);
}

void LifeCycle::Wake(SceneObject& object) {
    // Calls nest: one made by a hook puts its stretch behind this one and cuts the list back to
    // its own start, so this stretch stays whole.
    size_t first = under_way.size();
    bool any_places = false;
    auto collect = [&](auto& collect, SceneObject& object) -> void {
        // The whole tree is marked before the first hook runs. A hook thus finds its neighbours
        // awake, and a nested Settle on one of them has nothing left to do.
        object.awake_ = true;
        for (Component* component : object.components_) {
            under_way.push_back(component);
            any_places |= component->places_.created || component->places_.enabled;
        }
        // A child that is switched off keeps everything below it asleep, even what is itself
        // switched on.
        for (SceneObject* child : object.OwnChildren())
            if (child->active_ && !child->is_going_)
                collect(collect, *child);
    };
    collect(collect, object);

    size_t end = under_way.size();
    // Without places, both passes walk the same stretch.
    size_t first_enabled = first, end_enabled = end;
    if (any_places) {
        // Each pass sorts a stretch of its own, since equal places keep the order of the scene.
        for (size_t i = first; i < end; ++i)
            under_way.push_back(under_way[i]);
        // With three components and `first` at 4, the originals fill 4 to 6 and their copies 7 to
        // 9. The first stretch is then sorted for Created, the second for Enabled.
        first_enabled = end;
        end_enabled = under_way.size();
        auto sort = [](size_t from, size_t to, int8_t Places::*place) {
            std::stable_sort(under_way.begin() + ptrdiff_t(from), under_way.begin() + ptrdiff_t(to),
                             [=](Component* a, Component* b) { return a->places_.*place < b->places_.*place; });
        };
        sort(first, end, &Places::created);
        sort(first_enabled, end_enabled, &Places::enabled);
    }
    // Created runs for the whole tree before the first Enabled, so an Enabled hook can rely on its
    // neighbours having been created. Those created in an earlier waking are passed over, as are
    // those whose object a hook has put to sleep again.
    ForEachFrom(first, end, [](Component& component) {
        if (!component.created_ && component.object_->awake_)
            Create(component);
    });
    // One that was passed over above isn't created, and must not begin to work. BeginWork itself
    // checks whether the rest still may.
    ForEachFrom(first_enabled, end_enabled, [](Component& component) {
        if (component.created_)
            BeginWork(component);
    });
    under_way.resize(first);
}

void LifeCycle::Sleep(SceneObject& object) {
    size_t first = under_way.size();
    auto collect = [&](auto& collect, SceneObject& object) -> void {
        object.awake_ = false;
        for (Component* component : object.components_)
            under_way.push_back(component);
        // A child that sleeps already has nothing awake below it, so its branch is left out.
        for (SceneObject* child : object.OwnChildren())
            if (child->awake_)
                collect(collect, *child);
    };
    collect(collect, object);
    ForEachFrom(first, under_way.size(), [](Component& component) {
        if (component.object_->awake_)
            return;  // a hook has woken it again
        EndWork(component);
        component.StopAllRoutines();
    });
    under_way.resize(first);
}

// The flag comes before the hook, so a hook that puts its object to sleep and wakes it again
// doesn't get a second Created. It also stays set when the hook fails.
void LifeCycle::Create(Component& component) {
    component.created_ = true;
    Call(component, "created", &Component::Created);
}

// Does nothing for a component that works already, so it can be called whenever one of the
// conditions may have changed.
void LifeCycle::BeginWork(Component& component) {
    if (component.working_ || !component.enabled_ || !component.object_->awake_ || component.is_going_)
        return;
    component.working_ = true;
    // The first time, it has to pass through StartNew, which keeps Update from running before
    // Started. Later it goes straight back to the updated ones.
    if (!component.started_)
        to_start.push_back(&component);
    else
        AddToUpdated(component);
    if (Placement* placement = component.object_->placement_)
        placement->WorkChanged();
    Call(component, "enabled", &Component::Enabled);
}

// The counterpart of BeginWork: Disabled runs only for a component that was working, so the two
// hooks take turns.
void LifeCycle::EndWork(Component& component) {
    if (!component.working_)
        return;
    component.working_ = false;
    if (Placement* placement = component.object_->placement_)
        placement->WorkChanged();
    Call(component, "disabled", &Component::Disabled);
}

void LifeCycle::StartNew() {
    if (to_start.empty())
        return;
    // Sorts those that are waiting now. Equal places keep the order in which the components began
    // to work.
    std::stable_sort(to_start.begin(), to_start.end(),
                     [](Component* a, Component* b) { return a->places_.started < b->places_.started; });
    for (size_t i = 0; i < to_start.size(); ++i) {  // those that come meanwhile start behind them
        Component& component = *to_start[i];
        // One that doesn't work at the moment loses its entry here, but as `started_` stays false,
        // the next BeginWork puts it on the list again.
        if (!component.life().IsAlive() || component.started_ || !component.working_)
            continue;
        component.started_ = true;
        AddToUpdated(component);
        Call(component, "started", &Component::Started);
    }
    to_start.clear();
}

// `is_updated_` mirrors being on the list. One that is switched off and on between two LateUpdates
// is still listed, and mustn't be updated twice a frame.
void LifeCycle::AddToUpdated(Component& component) {
    if (component.is_updated_ || !(component.updates_ || component.updates_late_))
        return;
    component.is_updated_ = true;
    updated.push_back(&component);
}

void LifeCycle::Update() {
    // The count is taken first, so a component that joins during an Update waits for the next
    // call. Destroyed ones may still be listed, but EndWork has cleared their `working_`.
    for (size_t i = 0, count = updated.size(); i < count; ++i)
        if (Component& component = *updated[i]; component.updates_ && component.working_)
            Call(component, "updated", &Component::Update);
}

void LifeCycle::LateUpdate() {
    for (size_t i = 0, count = updated.size(); i < count; ++i)
        if (Component& component = *updated[i]; component.updates_late_ && component.working_)
            Call(component, "updated late", &Component::LateUpdate);
    // The list is cleaned here, after both walks over it. One that is dropped because it doesn't
    // work comes back through BeginWork.
    std::erase_if(updated, [](Component* component) {
        bool stays = component->working_ && (component->updates_ || component->updates_late_);
        component->is_updated_ = stays;
        return !stays;
    });
}

// Goes in three rounds over the tree: Disabled and the end of routines, then Destroyed, then the
// end of the lives. The hooks thus still find the whole tree alive.
void LifeCycle::Destroy(SceneObject& object) {
    if (object.is_going_ || !object.life().IsAlive())
        return;
    size_t first = under_way.size();
    auto collect = [](auto& collect, SceneObject& object) -> void {
        // Marked before the hooks run: Settle can't wake such an object again, and a hook that
        // destroys part of the tree once more changes nothing.
        object.is_going_ = true;
        object.awake_ = false;
        for (Component* component : object.components_)
            under_way.push_back(component);
        for (SceneObject* child : object.OwnChildren())
            collect(collect, *child);
    };
    collect(collect, object);
    size_t end = under_way.size();
    ForEachFrom(first, end, [](Component& component) {
        EndWork(component);
        component.StopAllRoutines();
    });
    ForEachFrom(first, end, [](Component& component) {
        // A component that was never created gets no Destroyed, and no component gets it twice.
        if (component.created_ && !std::exchange(component.destroyed_, true))
            Call(component, "destroyed", &Component::Destroyed);
    });
    under_way.resize(first);

    auto end_lives = [](auto& end_lives, SceneObject& object) -> void {
        for (Component* component : object.components_)
            component->EndLife();
        for (int i = 0; i < object.ChildCount();) {
            SceneObject& child = object.Child(i);
            if (child.is_going_) {
                end_lives(end_lives, child);
                ++i;
            } else {
                Destroy(child);  // it has come while the hooks ran, and takes itself off the list
            }
        }
        object.EndLife();
    };
    end_lives(end_lives, object);
    // The parent must let go of it, or its destructor would delete the object a second time.
    object.LeaveParent();
    destroyed_objects.push_back(&object);
}

void LifeCycle::Destroy(Component& component) {
    // When the object itself is going, its own Destroy takes care of the component.
    if (!component.life().IsAlive() || component.object_->is_going_ || component.is_going_)
        return;
    component.is_going_ = true;
    EndWork(component);
    component.StopAllRoutines();
    if (component.created_ && !std::exchange(component.destroyed_, true))
        Call(component, "destroyed", &Component::Destroyed);
    component.EndLife();
    // Off the object's list, so that only FreeDestroyed deletes it and not the object's destructor
    // as well.
    std::erase(component.object_->components_, &component);
    if (component.object_->placement_ == &component)
        component.object_->placement_ = nullptr;
    destroyed_components.push_back(&component);
}

void LifeCycle::DestroyDue() {
    // The size is read anew each time, as hooks may add entries. One added with a delay of 0 goes
    // in this same walk.
    for (size_t i = 0; i < due_to_go.size(); ++i)
        if (due_to_go[i].time <= FrameTime::Now() + FrameTime::kTolerance) {
            // The entry is emptied before the hooks run, and erased only after the walk, so the
            // places of the others don't shift.
            Thing* thing = std::exchange(due_to_go[i].thing, nullptr);
            if (auto* object = dynamic_cast<SceneObject*>(thing))
                Destroy(*object);
            else if (auto* component = dynamic_cast<Component*>(thing))
                Destroy(*component);
        }
    std::erase_if(due_to_go, [](const DueToGo& due) { return !due.thing; });
}

// Must not be called from inside a hook: the stretches of `under_way` are still being read then,
// and may name what is deleted here.
void LifeCycle::FreeDestroyed() {
    if (destroyed_objects.empty() && destroyed_components.empty())
        return;
    // The lists of the frame may still name them.
    std::erase_if(to_start, [](Component* component) { return !component->life().IsAlive(); });
    std::erase_if(updated, [](Component* component) { return !component->life().IsAlive(); });
    // The list is taken out first, so what a destructor destroys lands on a new list and not on
    // the one being walked.
    for (auto components = std::exchange(destroyed_components, {}); Component * component : components)
        delete component;
    for (auto objects = std::exchange(destroyed_objects, {}); SceneObject * object : objects)
        delete object;
}

// Also those that are switched off, so that what they know of their surroundings stays right.
void LifeCycle::TellOf(SceneObject& object, Collider& collider, const char* what, void (Component::*hook)(Collider&)) {
    size_t first = under_way.size();
    for (Component* component : object.components())
        under_way.push_back(component);
    ForEachFrom(first, under_way.size(),
                [&](Component& component) { Call<Collider&>(component, what, hook, collider); });
    under_way.resize(first);
}

void LifeCycle::TellEntered(SceneObject& object, Collider& collider) {
    TellOf(object, collider, "told of what entered", &Component::Entered);
}

void LifeCycle::TellLeft(SceneObject& object, Collider& collider) {
    TellOf(object, collider, "told of what left", &Component::Left);
}

// Reaches the components in the loaded scenes that are working when their turn comes, so one that
// an earlier hook has switched off hears nothing.
template <class... Args>
void LifeCycle::TellAll(const char* what, void (Component::*hook)(Args...), Args... args) {
    size_t first = under_way.size();
    for (SceneObject* scene : Scenes::Roots())
        CollectBelow(*scene);
    ForEachFrom(first, under_way.size(), [=](Component& component) {
        if (component.working_)
            Call(component, what, hook, args...);
    });
    under_way.resize(first);
}

void LifeCycle::TellPaused(bool paused) {
    TellAll("told of a pause", &Component::AppPaused, paused);
}

void LifeCycle::TellFocused(bool focused) {
    TellAll("told of the focus", &Component::AppFocused, focused);
}

void LifeCycle::TellQuitting() {
    TellAll("told of the end", &Component::AppQuitting);
}

// None is allowed and does nothing, as in the other three below.
void Destroy(SceneObject* object) {
    if (object)
        LifeCycle::Destroy(*object);
}

void Destroy(Component* component) {
    if (component)
        LifeCycle::Destroy(*component);
}

// Called at 10 with 2.5, it notes 12.5, and the first DestroyDue from then on destroys the object.
// With 0 or less, that is the next DestroyDue.
void Destroy(SceneObject* object, double after_seconds) {
    if (object)
        due_to_go.push_back({FrameTime::Now() + after_seconds, object});
}

void Destroy(Component* component, double after_seconds) {
    if (component)
        due_to_go.push_back({FrameTime::Now() + after_seconds, component});
}

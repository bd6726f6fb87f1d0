/*
 * Holds a component's switches, while LifeCycle starts and ends its work.
 */
#include "engine/scene/component.h"

#include "engine/scene/life_cycle.h"

Component::Component() : object_(object_of_next) {}

const std::string& Component::name() const {
    return object_->name();
}

void Component::SetEnabled(bool enabled) {
    enabled_ = enabled;
    // Before creation, switching on only stores the flag.
    if (enabled && created_)
        LifeCycle::BeginWork(*this);
    else if (!enabled)
        LifeCycle::EndWork(*this);
}

void Component::Update() {
    updates_ = false;
}

void Component::LateUpdate() {
    updates_late_ = false;
}

void Component::WatchObject() {
    // The object's flag is set too, not just this component's.
    watches_object_ = true;
    object_->is_watched_ = true;
}

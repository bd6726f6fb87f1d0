/*
 * Keeps a list of the colliders inside the trigger, filtered by tag on entry, and answers
 * questions from it. Listeners are told after the list has changed, so they can query it at once.
 */
#include "workers/collision_manager.h"

#include <algorithm>

// What is destroyed inside a trigger never leaves it, and must not count.
bool CollisionManager::currently_colliding() const {
    return std::ranges::any_of(active_collisions, [](Collider* collider) { return collider; });
}

bool CollisionManager::IsCollidingOnLayer(Layer layer) const {
    return std::ranges::any_of(active_collisions,
                               [=](Collider* collider) { return collider && collider->object().layer() == layer; });
}

void CollisionManager::Entered(Collider& collider) {
    if (!tags_to_monitor.empty() && std::ranges::count(tags_to_monitor, collider.object().tag()) == 0)
        return;
    active_collisions.emplace_back(collider);
    OnCollidersChanged();
}

void CollisionManager::Left(Collider& collider) {
    auto listed = std::ranges::find(active_collisions, Ref<Collider>(collider));
    // Not listed if its tag was filtered out or the list was cleared meanwhile; then nothing has
    // changed and nobody is told.
    if (listed == active_collisions.end())
        return;
    active_collisions.erase(listed);
    OnCollidersChanged();
}

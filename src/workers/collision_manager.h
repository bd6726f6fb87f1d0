// Knows what is inside its object's trigger: a building that is being moved can't be put down on any of it.
#pragma once

#include <string>
#include <vector>

#include "engine/core/action.h"
#include "engine/physics/collider.h"

class CollisionManager : public Component {
public:
    std::vector<Ref<Collider>> active_collisions;
    Action<> OnCollidersChanged;
    std::vector<std::string> tags_to_monitor;  // none: all

    bool currently_colliding() const;
    bool IsCollidingOnLayer(Layer layer) const;
    // Tells nobody.
    void ClearCollisions() { active_collisions.clear(); }

protected:
    void Entered(Collider& collider) override;
    void Left(Collider& collider) override;
};

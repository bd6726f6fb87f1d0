// The room that the garden takes up: it grows with what the plants in it are worth, once somebody lives there.
#pragma once

#include "engine/core/payload.h"
#include "engine/scene/scene_object.h"

class CapsuleCollider;
class SharedFloraControllers;

// In no scene.
class LocalVolumeManager : public Component {
public:
    Ref<CapsuleCollider> _capsule_collider;
    float _radius_to_height_ratio = 4;
    float _min_radius = 2;
    float _flora_rank_divider = 3;
    SharedFloraControllers* _active_flora = nullptr;

    void SetRadius(const Payload& radius);  // a float
    void ListenForFloraRank();
    void DeafenFloraRank() { _is_listening = false; }
    void GetFloraRank();
    void HouseIsBuilt();

protected:
    void Started() override { SetRadius(_min_radius); }

private:
    bool _is_listening = true;
    bool _is_house_built = false;
};

/*
 * Sizes a capsule by the worth of the garden: the smallest radius plus a square root, so growth
 * slows down. With the default numbers a worth of 48 gives 2 + 4 = 6, and a height of 24.
 */
#include "flora/plants/local_volume.h"

#include <cmath>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/physics/collider.h"
#include "flora/plants/flora_list.h"

void LocalVolumeManager::SetRadius(const Payload& radius) {
    _capsule_collider->SetRadius(radius.Get<float>());
    _capsule_collider->SetHeight(_radius_to_height_ratio * _capsule_collider->radius());
}

void LocalVolumeManager::GetFloraRank() {
    if (!_is_listening)
        return;
    const float value = _active_flora->GetFloraValue(), radius = _min_radius + std::sqrt(value / _flora_rank_divider);
    Log::Message(Format("GetActiveFloraValue {0} radius: {1}", value, radius), this);
    SetRadius(_is_house_built ? radius : 0.0f);
}

void LocalVolumeManager::ListenForFloraRank() {
    _is_listening = true;
    GetFloraRank();
}

void LocalVolumeManager::HouseIsBuilt() {
    // Kept even while not listening; ListenForFloraRank then applies it.
    _is_house_built = true;
    GetFloraRank();
}

/*
 * Each update casts rays between the manager's own object and every watched one, and gathers the
 * controllers they hit. That fresh list is compared with _already_transparent, which carries the
 * state over from the update before. So a controller switches its versions only when it comes into
 * the way or leaves it, not in each frame.
 */
#include "effects/see_through.h"

#include <algorithm>
#include <array>

#include "engine/physics/physics.h"

namespace {

template <class T>
bool Contains(const std::vector<Ref<T>>& list, const Ref<T>& item) {
    return std::find(list.begin(), list.end(), item) != list.end();
}

}  // namespace

void BetweenCameraAndObjectController::Show(bool transparent) {
    _solid_version->SetActive(!transparent);
    _transparent_version->SetActive(transparent);
}

void ObjectTransparencyManager::AddObjectToMonitor(const Payload& watched) {
    auto* object = watched.As<SceneObject>();
    if (object && !Contains<SceneObject>(_objects_to_monitor, object))
        _objects_to_monitor.push_back(object);
}

void ObjectTransparencyManager::Update() {
    // Refs that have gone empty are dropped first, since the steps below call through the
    // remaining ones without a check.
    const auto is_gone = [](const auto& thing) { return !thing; };
    std::erase_if(_objects_to_monitor, is_gone);
    std::erase_if(_already_transparent, is_gone);

    FindWhatIsInTheWay();
    // Backwards, so that erasing an entry doesn't move those still to be visited.
    for (size_t i = _already_transparent.size(); i-- > 0;)
        if (!Contains(_currently_in_the_way, _already_transparent[i])) {
            _already_transparent[i]->ShowSolid();
            _already_transparent.erase(_already_transparent.begin() + ptrdiff_t(i));
        }
    for (const auto& controller : _currently_in_the_way)
        if (!Contains(_already_transparent, controller)) {
            controller->ShowTransparent();
            _already_transparent.push_back(controller);
        }
}

void ObjectTransparencyManager::FindWhatIsInTheWay() {
    _currently_in_the_way.clear();
    for (const Ref<SceneObject>& watched : _objects_to_monitor) {
        // In both directions, since a ray doesn't meet what it begins in.
        FindAlong(object().position(), watched->position());
        FindAlong(watched->position(), object().position());
    }
}

void ObjectTransparencyManager::FindAlong(Vec3 from, Vec3 to) {
    std::array<RayHit, 64> hits;
    const int count = Physics::CastRay({from, Normalized(to - from)}, glm::distance(from, to), hits);
    for (int i = 0; i < count; ++i) {
        // A thing with several colliders, or one met by the rays of both directions, is entered
        // only once.
        auto* controller = hits[size_t(i)].collider->object().Get<BetweenCameraAndObjectController>();
        if (controller && !Contains<BetweenCameraAndObjectController>(_currently_in_the_way, controller))
            _currently_in_the_way.push_back(controller);
    }
}

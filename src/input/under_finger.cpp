/*
 * Lists what a ray meets, with the thing whose model is hit put ahead of the boxes. The physics
 * cast fills the caller's buffer, FindSeen measures the ray against the models nearby, and the two
 * results are merged in place. When no model is met, the physics hits go back unchanged.
 */
#include "input/under_finger.h"

#include "engine/render/model_rays.h"
#include "framework/garden_layers.h"
#include "input/interaction_mode.h"

namespace {

constexpr LayerSet kStanding{kFloraLayer, kNodesLayer, kBasesLayer, kForSaleSignLayer, kCharactersLayer};
constexpr float kTallest = 5;
constexpr float kOverhang = 1.5f;  // how far a model may reach out of its box

// Without a collider when the ray meets no model.
RayHit FindSeen(const Ray& ray, const InteractionMode& mode) {
    RayHit seen;
    // A level or rising ray never comes down to the ground, and the division below needs a slope.
    if (ray.direction.y >= 0)
        return seen;
    uint32_t tappable = 0;
    for (LayerSet layers : mode.layers)
        tappable |= layers.bits();
    // Finds the point of the ray at a height. From a height of 10 with a slope of -0.5, height 5
    // is reached at 10 along the ray and height 0 at 20.
    auto at_height = [&](float height) { return ray.At((height - ray.origin.y) / ray.direction.y); };
    Box around = Box::Between(at_height(kTallest), at_height(0));
    around.half += kOverhang;
    std::array<Collider*, 128> near;
    const int count = Physics::FindInBox(around, LayerSet::FromBits(tappable & kStanding.bits()), near);
    for (Collider* thing : std::span(near).first(size_t(count)))
        if (const auto distance = DistanceToModels(thing->object(), ray);
            distance && (!seen.collider || *distance < seen.distance))
            seen = {thing, *distance, ray.At(*distance), -ray.direction};
    return seen;
}

// Balls are around what floats or walks: a fairy, a head, the sign over a plant.
bool IsBox(const RayHit& hit) {
    return dynamic_cast<const BoxCollider*>(hit.collider);
}

}  // namespace

std::span<RayHit> FindUnderFinger(const Ray& ray, float length, const InteractionMode& mode, std::span<RayHit> buffer) {
    auto end = buffer.begin() + Physics::CastRay(ray, length, buffer);
    const RayHit seen = FindSeen(ray, mode);
    if (!seen.collider)
        return {buffer.begin(), end};

    auto is_in_sight = [&](const RayHit& hit) {
        const Vec3 middle = hit.collider->extent().center;
        // Casts a second ray from the same eye to the middle of the hit. It is in sight if the
        // seen model isn't met, or only beyond that middle.
        const auto covered_at =
            DistanceToModels(seen.collider->object(), {ray.origin, Normalized(middle - ray.origin)});
        return !covered_at || *covered_at > glm::distance(ray.origin, middle);
    };
    end = std::remove_if(buffer.begin(), end, [&](const RayHit& hit) {
        return hit.collider == seen.collider || (mode.allow_multi_interact && IsBox(hit) && is_in_sight(hit));
    });
    // A removal has left a spare slot for the seen thing. Without one, in a full buffer, the last
    // hit gives way to it, so the buffer must have at least one slot.
    if (end != buffer.end())
        ++end;
    end[-1] = seen;
    // Balls in front of the model stay first, then comes the model, then the rest in their old
    // order. Box at 2, ball at 3, ball at 9 and a model at 5 become ball 3, model 5, box 2, ball
    // 9.
    const auto behind = std::stable_partition(
        buffer.begin(), end - 1, [&](const RayHit& hit) { return !IsBox(hit) && hit.distance < seen.distance; });
    std::rotate(behind, end - 1, end);
    return {buffer.begin(), end};
}

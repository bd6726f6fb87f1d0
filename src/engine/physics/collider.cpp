/*
 * Turns a collider's own measures and its object's matrix into a shape in the world, and tells
 * Physics when that collider comes, changes or goes. The setters store first and then call
 * Changed, which reports only while the collider works. What is set at other times counts once
 * Enabled adds it.
 */
#include "engine/physics/collider.h"

#include "engine/physics/physics.h"

ColliderShape Collider::shape() const {
    ColliderShape shape{.center = object().ToWorld(center_)};
    glm::mat3 matrix(object().matrix());
    Vec3 scale(glm::length(matrix[0]), glm::length(matrix[1]), glm::length(matrix[2]));
    // A side scaled to 0 has no direction left in the matrix, and dividing by it would give NaN,
    // so the object's rotation supplies that axis.
    for (int i = 0; i < 3; ++i)
        shape.axes[i] = scale[i] > 0 ? matrix[i] / scale[i] : glm::mat3_cast(object().rotation())[i];
    Measure(scale, shape.half, shape.radius);
    return shape;
}

SceneObject& Collider::body() const {
    Body* body = object().GetAbove<Body>();
    return body ? body->object() : object();
}

void Collider::SetTrigger(bool is_trigger) {
    if (is_trigger == is_trigger_)
        return;
    // Physics keeps triggers and other colliders in different lists and picks one by is_trigger_,
    // so removal must come before the flag changes, and adding after.
    if (working())
        Physics::Remove(*this);
    is_trigger_ = is_trigger;
    if (working())
        Physics::Add(*this);
}

void Collider::SetCenter(Vec3 center) {
    center_ = center;
    Changed();
}

void Collider::Changed() {
    if (working())
        Physics::Changed(*this);
}

void Collider::Enabled() {
    Physics::Add(*this);
}

void Collider::Disabled() {
    Physics::Remove(*this);
}

void Collider::Destroyed() {
    Physics::Forget(*this);
}

void BoxCollider::SetSize(Vec3 size) {
    size_ = size;
    Changed();
}

void BoxCollider::Measure(Vec3 scale, Vec3& half, float&) const {
    half = size_ * scale * 0.5f;
}

void SphereCollider::SetRadius(float radius) {
    radius_ = radius;
    Changed();
}

void SphereCollider::Measure(Vec3 scale, Vec3&, float& radius) const {
    radius = radius_ * std::max({scale.x, scale.y, scale.z});
}

void CapsuleCollider::SetRadius(float radius) {
    radius_ = radius;
    Changed();
}

void CapsuleCollider::SetHeight(float height) {
    height_ = height;
    Changed();
}

void CapsuleCollider::Measure(Vec3 scale, Vec3& half, float& radius) const {
    radius = radius_ * std::max(scale.x, scale.z);
    // Half of the straight part between the round ends. Unscaled, height 2 and radius 0.5 give
    // 0.5; a height below 1 gives 0, which leaves a sphere.
    half.y = std::max(0.0f, height_ * scale.y * 0.5f - radius);
}

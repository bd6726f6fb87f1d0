/*
 * Finds the nearest drawn triangle that a ray meets, by testing the triangles of each model whose
 * bounds it reaches. Distances count in lengths of the ray's direction, so those of different
 * models can be compared. Infinity stands for a miss until the end, where it becomes an empty
 * result.
 */
#include "engine/render/model_rays.h"

#include <limits>

#include "engine/physics/shape.h"
#include "engine/render/mesh_renderer.h"

namespace {

constexpr float kNever = std::numeric_limits<float>::infinity();

// In lengths of the direction.
float DistanceToTriangle(Vec3 origin, Vec3 direction, Vec3 a, Vec3 b, Vec3 c) {
    // Solves origin + distance * direction = a + towards_b * ab + towards_c * ac. An area of 0
    // means that the ray runs parallel to the triangle or that this has no size. Both faces count.
    const Vec3 ab = b - a, ac = c - a, across = glm::cross(direction, ac);
    const float area = glm::dot(ab, across);
    if (area == 0)
        return kNever;
    const float towards_b = glm::dot(origin - a, across) / area;
    if (towards_b < 0 || towards_b > 1)
        return kNever;
    const Vec3 along = glm::cross(origin - a, ab);
    const float towards_c = glm::dot(direction, along) / area, distance = glm::dot(ac, along) / area;
    return towards_c >= 0 && towards_b + towards_c <= 1 && distance >= 0 ? distance : kNever;
}

float DistanceToModel(const MeshRenderer& model, const Ray& ray) {
    const Box bounds = model.bounds();
    const Mat4& place = model.object().matrix();
    float distance;
    Vec3 normal;
    const bool is_near =
        bounds.Contains(ray.origin) ||
        ColliderShape{.center = bounds.center, .half = bounds.half}.Meets(ray, kNever, distance, normal);
    if (!is_near || glm::determinant(place) == 0)
        return kNever;

    // The ray goes into the model's space once, instead of every corner into the world. The
    // direction must not be normalized: at scale 2 a length of 1 becomes 0.5, and a triangle 5
    // away there is still 10 lengths away, as in the world.
    const Mat4 to_own = glm::inverse(place);
    const Vec3 origin = to_own * Vec4(ray.origin, 1), direction = to_own * Vec4(ray.direction, 0);
    const Mesh& mesh = *model.mesh();
    auto corner = [&](size_t i) { return mesh.vertices[mesh.indices[i]].position; };
    float nearest = kNever;
    for (size_t i = 0; i < mesh.indices.size(); i += 3)
        nearest = std::min(nearest, DistanceToTriangle(origin, direction, corner(i), corner(i + 1), corner(i + 2)));
    return nearest;
}

}  // namespace

std::optional<float> DistanceToModels(const SceneObject& object, const Ray& ray) {
    float nearest = kNever;
    for (const MeshRenderer* model : object.GetAllBelow<MeshRenderer>())
        if (model->working() && model->mesh())
            nearest = std::min(nearest, DistanceToModel(*model, ray));
    return nearest < kNever ? std::optional(nearest) : std::nullopt;
}

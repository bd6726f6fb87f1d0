/*
 * Sorts models into batches of equal mesh and shading; a ModelInstance enters its batch with its
 * place, and with a ball around it.
 */
#include "engine/render/visuals.h"

#include <algorithm>

#include <glm/gtc/matrix_access.hpp>

Visuals& Visuals::World() {
    static auto* world = new Visuals;  // outlives whatever is still shown when the app ends
    return *world;
}

ModelBatch& Visuals::BatchOf(const Mesh& mesh, Shading shading) {
    for (auto& batch : batches_)
        if (batch->mesh == &mesh && batch->shading == shading)
            return *batch;
    return *batches_.emplace_back(new ModelBatch{&mesh, shading, {}});
}

void ModelInstance::Show(Visuals& visuals, const Mesh& mesh, std::shared_ptr<const Material> material,
                         const Mat4& place, Layer layer) {
    // Looks for a batch only when one of its keys differs. At first visuals_ is null, so the first
    // test keeps batch_ from being read.
    if (visuals_ != &visuals || batch_->mesh != &mesh || batch_->shading != material->shading()) {
        visuals_ = &visuals;
        batch_ = &visuals.BatchOf(mesh, material->shading());
    }
    // Kept here because the batch holds only a bare pointer to it.
    material_ = std::move(material);

    Vec3 x(place[0]), y(place[1]), z(place[2]);
    // The longest axis counts: scales of 1, 2 and 3 enlarge the ball by 3.
    float largest = std::sqrt(std::max({glm::dot(x, x), glm::dot(y, y), glm::dot(z, z)}));
    Ball ball{place * Vec4(mesh.bounds.center, 1), glm::length(mesh.bounds.half) * largest};
    member_.Set(batch_->models, {RowsOf(place), material_.get()}, ball, layer);
}

void ModelInstance::Hide() {
    member_.Leave();
}

PlacedModel::Rows RowsOf(const Mat4& place) {
    return {glm::row(place, 0), glm::row(place, 1), glm::row(place, 2)};
}

Box BoxAt(const Mesh& mesh, const Mat4& place) {
    Vec3 half(0);
    // Absolute values, so that turned axes add to the box instead of cancelling out.
    for (int i = 0; i < 3; ++i)
        half += glm::abs(Vec3(place[i])) * mesh.bounds.half[i];
    return {place * Vec4(mesh.bounds.center, 1), half};
}

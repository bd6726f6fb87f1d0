#include "engine/render/mesh_combiner.h"

#include <algorithm>
#include <deque>
#include <utility>

#include "engine/render/mesh_renderer.h"

namespace {

void Append(Mesh& whole, const Mesh& part, const Mat4& place) {
    const glm::mat3 turn = glm::transpose(glm::inverse(glm::mat3(place)));
    const Box bounds = BoxAt(part, place);
    whole.bounds = whole.vertices.empty() ? bounds : whole.bounds.Union(bounds);
    for (uint32_t index : part.indices)
        whole.indices.push_back(index + uint32_t(whole.vertices.size()));
    for (const MeshVertex& corner : part.vertices)
        whole.vertices.push_back(
            {place * Vec4(corner.position, 1), Normalized(turn * corner.normal), corner.color, corner.glow});
}

}  // namespace

void MeshCombiner::Add(const std::vector<SceneObject*>& objects, bool switch_sources_off) {
    for (SceneObject* added : objects)
        for (Ref<MeshRenderer> source : added->GetAllBelow<MeshRenderer>(true)) {
            if (std::ranges::count(sources_, source) > 0 || std::ranges::count(bakes_, source, &Bake::renderer) > 0)
                continue;
            sources_.push_back(source);
            if (switch_sources_off)
                source->SetEnabled(false);
        }
}

void MeshCombiner::Apply() {
    DropBakes();
    std::erase(sources_, nullptr);
    const Mat4 to_own = glm::inverse(object().matrix());
    for (const MeshRenderer* source : sources_)
        if (source->mesh() && source->object().awake())
            Append(MeshFor(*source), *source->mesh(), to_own * source->object().matrix());
    for (const Bake& bake : bakes_)
        bake.renderer->SetMesh(bake.mesh);
}

Mesh& MeshCombiner::MeshFor(const MeshRenderer& source) {
    for (const Bake& bake : bakes_)
        if (bake.renderer->shared_material() == source.shared_material())
            return *bake.mesh;
    static std::deque<Mesh> meshes;  // drawing knows a mesh by its address, so none may serve twice
    auto& renderer = SceneObject::New("Combined", &object()).Add<MeshRenderer>();
    renderer.SetMaterial(source.shared_material());
    return *bakes_.emplace_back(Bake{renderer, &meshes.emplace_back()}).mesh;
}

void MeshCombiner::DropBakes() {
    for (const Bake& bake : std::exchange(bakes_, {})) {
        if (bake.renderer)
            Destroy(&bake.renderer->object());
        *bake.mesh = {};
    }
}

/*
 * Joins the meshes of many renderers into one mesh for each material. Add gathers the sources and
 * can be called several times; Apply then replaces the earlier bakes with new ones, made as
 * children of this object. Baked keeps every joined mesh, so equal parts are joined only once.
 */
#include "engine/render/mesh_combiner.h"

#include <algorithm>
#include <deque>
#include <utility>

#include "engine/render/mesh_renderer.h"

namespace {

void Append(Mesh& whole, const Mesh& part, const Mat4& place) {
    // The inverse transpose keeps normals at right angles to their surface when the scale is
    // uneven.
    const glm::mat3 turn = glm::transpose(glm::inverse(glm::mat3(place)));
    const Box bounds = BoxAt(part, place);
    whole.bounds = whole.vertices.empty() ? bounds : whole.bounds.Union(bounds);
    // Must run before the corners are added, as it counts those already there: after 24 of them,
    // index 5 becomes 29.
    for (uint32_t index : part.indices)
        whole.indices.push_back(index + uint32_t(whole.vertices.size()));
    for (const MeshVertex& corner : part.vertices)
        whole.vertices.push_back(
            {place * Vec4(corner.position, 1), Normalized(turn * corner.normal), corner.color, corner.glow});
}

using Parts = std::vector<std::pair<const Mesh*, Mat4>>;

// A mesh must stay as long as the game runs. So each is baked once, and serves whenever the same scenery is loaded.
const Mesh& Baked(const Parts& parts) {
    // A deque, because adding to its end leaves references to earlier meshes valid. Parts match by
    // mesh address, exact matrix and order.
    static std::deque<std::pair<Parts, Mesh>> baked;
    for (const auto& [its_parts, mesh] : baked)
        if (its_parts == parts)
            return mesh;
    Mesh& whole = baked.emplace_back(parts, Mesh()).second;
    for (const auto& [part, place] : parts)
        Append(whole, *part, place);
    return whole;
}

}  // namespace

void MeshCombiner::Add(const std::vector<SceneObject*>& objects, bool switch_sources_off) {
    for (SceneObject* added : objects)
        for (Ref<MeshRenderer> source : added->GetAllBelow<MeshRenderer>(true)) {
            // Bakes lie below this object, so adding it or a parent would otherwise take them in
            // as sources.
            if (std::ranges::count(sources_, source) > 0 || std::ranges::count(bakes_, source) > 0)
                continue;
            sources_.push_back(source);
            if (switch_sources_off)
                source->SetEnabled(false);
        }
}

void MeshCombiner::Apply() {
    for (MeshRenderer* bake : std::exchange(bakes_, {}))
        if (bake)
            Destroy(&bake->object());
    std::erase(sources_, nullptr);

    const Mat4 to_own = glm::inverse(object().matrix());
    std::vector<std::pair<std::shared_ptr<Material>, Parts>> by_material;
    for (const MeshRenderer* source : sources_) {
        // Doesn't ask whether the source is enabled, since Add may have switched it off itself.
        if (!source->mesh() || !source->object().awake())
            continue;
        auto group = std::ranges::find(by_material, source->shared_material(), [](auto& each) { return each.first; });
        if (group == by_material.end())
            group = by_material.insert(group, {source->shared_material(), {}});
        // Relative to this object: with it at x = 5, a source at x = 7 is baked at x = 2.
        group->second.emplace_back(source->mesh(), to_own * source->object().matrix());
    }
    for (const auto& [material, parts] : by_material) {
        auto& bake = SceneObject::New("Combined", &object()).Add<MeshRenderer>();
        bake.SetMaterial(material);
        bake.SetMesh(&Baked(parts));
        bakes_.push_back(bake);
    }
}

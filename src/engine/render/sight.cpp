#include "engine/render/sight.h"

#include <algorithm>

namespace {

// Lower things cast no shadow that one would see.
constexpr float kLowestCaster = 0.2f;

bool CastsShadow(const ModelBatch& batch) {
    return batch.shading == Shading::kSolid && batch.mesh->bounds.half.y * 2 > kLowestCaster;
}

MaterialValues ValuesOf(const Material& material) {
    MaterialValues values = material.values();
    if (!material.HasHole())
        values.cutout_size = 0;
    return values;
}

template <class Item>
void GatherLists(const Crowd<const std::vector<Item>*>& crowd, const Frustum& frustum, LayerSet layers,
                 std::vector<Item>& out) {
    crowd.ForEachIn(frustum, layers, [&](const std::vector<Item>* items, const Ball&) {
        out.insert(out.end(), items->begin(), items->end());
    });
}

}  // namespace

void Sight::Update(const Visuals& visuals, const View& view, const Mat4& to_clip, LayerSet layers, bool for_shadows) {
    Frustum frustum(to_clip);
    bool looks_elsewhere = to_clip != to_clip_ || layers != layers_;
    to_clip_ = to_clip;
    layers_ = layers;

    bool any_see_through = false;
    groups.resize(visuals.batches().size());
    for (size_t i = 0; i < groups.size(); ++i) {
        const ModelBatch& batch = *visuals.batches()[i];
        Group& group = groups[i];
        group.is_new = false;
        if (for_shadows && !CastsShadow(batch))
            continue;
        if (batch.shading == Shading::kSeeThrough) {
            any_see_through |= batch.models.size() > 0;
            continue;
        }
        if (group.batch == &batch && !looks_elsewhere && group.changes == batch.models.changes() && !group.has_holes &&
            !(group.is_mixed && group.material_changes != Material::ChangesOfAll()))
            continue;
        group.batch = &batch;
        GatherSolid(group, frustum, layers);
    }
    if (for_shadows)
        return;

    runs.clear();
    if (any_see_through)
        GatherSeeThrough(visuals, frustum, layers, view);

    flat_quads_are_new = looks_elsewhere || flat_quad_changes_ != visuals.flat_quads.changes();
    if (flat_quads_are_new) {
        flat_quad_changes_ = visuals.flat_quads.changes();
        flat_quads.clear();
        visuals.flat_quads.ForEachIn(frustum, layers,
                                     [&](const Quad& quad, const Ball&) { flat_quads.push_back(quad); });
    }
    quads.clear();
    lines.clear();
    visuals.quads.ForEachIn(frustum, layers, [&](const Quad& quad, const Ball&) { quads.push_back(quad); });
    GatherLists(visuals.particles, frustum, layers, quads);
    GatherLists(visuals.lines, frustum, layers, lines);
}

void Sight::GatherSolid(Group& group, const Frustum& frustum, LayerSet layers) {
    const Crowd<PlacedModel>& models = group.batch->models;
    group.changes = models.changes();
    group.material_changes = Material::ChangesOfAll();
    group.is_new = true;
    group.places.clear();
    group.values.clear();
    group.material = nullptr;
    group.is_mixed = group.has_holes = false;
    models.ForEachIn(frustum, layers, [&](const PlacedModel& model, const Ball&) {
        if (group.places.empty())
            group.material = model.material;
        group.is_mixed |= model.material != group.material;
        group.has_holes |= model.material->HasHole();
        group.places.push_back({model.rows[0], model.rows[1], model.rows[2]});
    });
    if (!group.is_mixed)
        return;
    group.material = nullptr;
    models.ForEachIn(frustum, layers,
                     [&](const PlacedModel& model, const Ball&) { group.values.push_back(ValuesOf(*model.material)); });
}

void Sight::GatherSeeThrough(const Visuals& visuals, const Frustum& frustum, LayerSet layers, const View& view) {
    Vec3 forward = view.rotation * Vec3(0, 0, 1);
    seen_through_.clear();
    for (const auto& batch : visuals.batches())
        if (batch->shading == Shading::kSeeThrough)
            batch->models.ForEachIn(frustum, layers, [&](const PlacedModel& model, const Ball& ball) {
                seen_through_.push_back({glm::dot(ball.center - view.position, forward), batch.get(), &model});
            });
    std::sort(seen_through_.begin(), seen_through_.end(),
              [](const SeenThrough& a, const SeenThrough& b) { return a.depth > b.depth; });

    run_places.clear();
    run_values.clear();
    for (const SeenThrough& seen : seen_through_) {
        if (runs.empty() || runs.back().mesh != seen.batch->mesh)
            runs.push_back({seen.batch->mesh, int(run_places.size()), 0});
        ++runs.back().count;
        run_places.push_back({seen.model->rows[0], seen.model->rows[1], seen.model->rows[2]});
        run_values.push_back(ValuesOf(*seen.model->material));
    }
}

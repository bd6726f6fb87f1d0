/*
 * Gathers what one camera sees, within its frustum and the asked layers, into lists ready to draw.
 * Solid models and sprites are kept until the camera, the layers or a count of changes calls for
 * new ones; see-through models, glows, particles and lines are gathered at every update that isn't
 * for shadows. The lists point to batches, meshes and materials, which must live until they are
 * drawn.
 */
#include "engine/render/sight.h"

#include <algorithm>

#include <glm/gtc/matrix_transform.hpp>

namespace {

// Lower things cast no shadow that one would see.
constexpr float kLowestCaster = 0.31f;
// Corners and lines of frames are measured in these.
constexpr float kSpriteUnits = 100;  // in a world unit

// The height is that of the mesh itself; how its models are scaled doesn't count.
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
        // A group stays as it is if the same batch stands at its index, the camera and layers are
        // the same and the models report no change. A group of one material points to it and needs
        // no check; a mixed one has copied the values, so a change to any material gathers it
        // anew. One with holes is gathered every time.
        if (group.batch == &batch && !looks_elsewhere && group.changes == batch.models.changes() && !group.has_holes &&
            !(group.is_mixed && group.material_changes != Material::ChangesOfAll()))
            continue;
        group.batch = &batch;
        GatherSolid(group, frustum, layers);
    }
    if (for_shadows)
        return;

    see_through.Clear();
    if (any_see_through)
        GatherSeeThrough(visuals, frustum, layers, view);

    // The order depends on the view, yet to_clip and layers are what is compared, so a new view
    // must come with a new to_clip.
    if (looks_elsewhere || sprite_changes_ != visuals.sprites.changes()) {
        sprite_changes_ = visuals.sprites.changes();
        GatherSprites(visuals, frustum, layers, view);
    }
    glows.clear();
    particles.clear();
    lines.clear();
    visuals.glows.ForEachIn(frustum, layers, [&](const Glow& glow, const Ball&) { glows.push_back(glow); });
    GatherLists(visuals.particles, frustum, layers, particles);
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
        group.places.push_back(model.rows);
    });
    // The second pass must meet the models in the same order as the first, since values[i] belongs
    // to places[i]. A null material tells that each model has its own values.
    if (!group.is_mixed)
        return;
    group.material = nullptr;
    models.ForEachIn(frustum, layers,
                     [&](const PlacedModel& model, const Ball&) { group.values.push_back(ValuesOf(*model.material)); });
}

void Sight::GatherSeeThrough(const Visuals& visuals, const Frustum& frustum, LayerSet layers, const View& view) {
    Vec3 forward = view.rotation * Vec3(0, 0, 1);
    found_.clear();
    for (const auto& batch : visuals.batches())
        if (batch->shading == Shading::kSeeThrough)
            batch->models.ForEachIn(frustum, layers, [&](const PlacedModel& model, const Ball& ball) {
                found_.push_back({glm::dot(ball.center - view.position, forward), batch->mesh, &model});
            });
    // Farthest first, so that nearer ones blend over what lies behind them. Depth is measured
    // along the view to the middle of a model's ball.
    std::sort(found_.begin(), found_.end(), [](const Found& a, const Found& b) { return a.depth > b.depth; });
    for (const Found& found : found_)
        see_through.Add(*found.mesh, found.model->rows, *found.model->material);
}

// The farthest first, or a sign's ground could cover what is on it.
void Sight::GatherSprites(const Visuals& visuals, const Frustum& frustum, LayerSet layers, const View& view) {
    const Vec3 forward = view.rotation * Vec3(0, 0, 1);
    found_sprites_.clear();
    visuals.sprites.ForEachIn(frustum, layers, [&](const PlacedSprite& placed, const Ball& ball) {
        // This is minus the depth, so the ascending sort puts the farthest first: -10 before -2.
        // Equal ones are ordered by address.
        found_sprites_.emplace_back(glm::dot(view.position - ball.center, forward), &placed);
    });
    std::ranges::sort(found_sprites_);
    sprites.Clear();
    for (const auto& [nearness, placed] : found_sprites_) {
        // The place shrinks by as much as the size grows: a sprite 0.5 wide is laid out as 50
        // units and is 0.5 again in the world.
        sprites.place = glm::scale(placed->place, Vec3(1 / kSpriteUnits));
        sprites.Add(Rect::Around({0, 0}, placed->size * kSpriteUnits), *placed->sprite, placed->color);
    }
}

void Sight::SeeThrough::Clear() {
    runs.clear();
    places.clear();
    values.clear();
}

// Only neighbours share a run, which keeps the depth order: meshes A, A, B, A give runs of 2, 1
// and 1 that start at 0, 2 and 3.
void Sight::SeeThrough::Add(const Mesh& mesh, const Rows& place, const Material& material) {
    if (runs.empty() || runs.back().mesh != &mesh)
        runs.push_back({&mesh, int(places.size()), 0});
    ++runs.back().count;
    places.push_back(place);
    values.push_back(ValuesOf(material));
}

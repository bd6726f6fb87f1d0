/*
 * Sets decorations on cells of one kind and clears scenery out of the way of the grid and of
 * single objects. DecorationSpawner remembers what it spawned by place, so that a later change of
 * a cell can find and remove it; without a _random it spawns nothing. TerrainClearer gathers its
 * tagged objects once and then destroys those whose position falls inside a padded box. Both lists
 * hold references that test as empty once their object is gone, and are swept for these.
 */
#include "gridmap/terrain/scenery.h"

#include "engine/render/mesh_combiner.h"
#include "engine/render/mesh_renderer.h"
#include "framework/event_channels.h"
#include "gridmap/generation/generation_methods.h"
#include "gridmap/tile_grid_manager.h"

ASSET_CLASS(DecorationObject);

void DecorationObject::Fields(FieldList& field) {
    field("min_scale", min_scale);
    field("max_scale", max_scale);
    field("max_rotation", max_rotation);
    field("models", models);
}

void DecorationSpawner::SpawnDecorations() {
    if (!_random)
        return;
    const GridSizeData& grid = _tile_grid_manager->grid();
    const CellGrid<Tile*>& kinds = _tile_grid_manager->tile_grid->tiles();
    kinds.ForEachCell([&](Coord cell) {
        if (kinds[cell] != _tile_type)
            return;
        // A decoration that is moved outwards along x is also turned by 90 degrees, unless a
        // random rotation replaces that later.
        const Coord outward = OutwardFromRim(cell, grid.grid_size(), _adjust_offset_for_edges ? _offset_amount : 0);
        SpawnDecorationAt(grid.CoordToPosition(cell.x + outward.x, cell.y + outward.y),
                          outward.x != 0 ? FromEuler({0, 90, 0}) : kNoRotation);
    });
}

// A change without a tile is ignored. A cell that gets the same kind again keeps its decoration,
// since SpawnDecorationAt refuses a taken place.
void DecorationSpawner::UpdateDecoration(const CellKindChange& decoration_data) {
    if (!decoration_data.tile || !_random)
        return;
    const Vec3 position = _tile_grid_manager->grid().CoordToPosition(decoration_data.coord);
    if (decoration_data.tile == _tile_type)
        SpawnDecorationAt(position, kNoRotation);
    else
        RemoveDecoration(position);
}

void DecorationSpawner::SpawnDecorationAt(Vec3 position, Quat rotation) {
    if (!_random || _spawned_at[PlaceOf(position)])
        return;
    auto draw = [&](const auto& list) { return list.at(size_t(_random->Next(0, int(list.size())))); };
    const DecorationObject& family = *draw(_decoration_objects);
    // A lone model is taken without a draw. The list must not be empty, or at(0) throws.
    const Template& look = *(family.models.size() < 2 ? family.models.at(0) : draw(family.models));
    // Replaces the given rotation instead of adding to it: a max_rotation of 360 and a draw of
    // 0.25 give 90 degrees about y.
    if (_use_random_rotation)
        rotation = FromEuler({0, family.max_rotation * float(_random->NextDouble()), 0});
    SceneObject& decoration = look.Copy(&object(), position, rotation);
    if (_use_random_scale)
        decoration.SetLocalScale(family.min_scale +
                                 (family.max_scale - family.min_scale) * float(_random->NextDouble()));
    decoration.SetActive(true);
    TrackSpawningDecoration(position, decoration);
    if (_clear_around_decoration)
        _remove_terrain_objects_around->Raise(name(), &decoration);
}

void DecorationSpawner::TrackSpawningDecoration(Vec3 position, SceneObject& scene_object) {
    _spawned_at[PlaceOf(position)] = scene_object;
}

void DecorationSpawner::RemoveDecoration(Vec3 position) {
    // The entry leaves the map before its object is destroyed; a place without one gives an empty
    // handle, and nothing happens.
    if (auto entry = _spawned_at.extract(PlaceOf(position)))
        Destroy(entry.mapped().get());
}

void DecorationSpawner::ClearDecorationsOutsideGrid() {
    for (const auto& [place, decoration] : _spawned_at)
        if (decoration && !_tile_grid_manager->tile_grid->GetTileAtPosition(decoration->position()))
            Destroy(decoration.get());
    // Erased after the loop, because erasing inside it would break the iteration.
    std::erase_if(_spawned_at, [](const auto& entry) { return !entry.second; });
}

void DecorationSpawner::ClearDecorations() {
    for (const auto& [place, decoration] : std::exchange(_spawned_at, {}))
        Destroy(decoration.get());
}

void TerrainClearer::Setup() {
    // Only the first call searches. Later ones clear again with the bounds that the grid has by
    // then.
    if (!std::exchange(_setup, true))
        FindTerrainObjects();
    RemoveTerrainObjectsThatOverlapWithGrid();
    _terrain_clearer_setup->Raise(name());
}

void TerrainClearer::FindTerrainObjects() {
    _terrain_objects.clear();
    for (const std::string& tag : _tags)
        for (SceneObject* tagged : (_parent_object ? *_parent_object : object()).FindTaggedBelow(tag))
            _terrain_objects.push_back(tagged);
}

void TerrainClearer::RemoveTerrainObjectsThatOverlapWithGrid() {
    RemoveInside(_tile_grid_manager->grid().GetBounds(), _padding_around_grid);
}

void TerrainClearer::RemoveTerrainObjectsAround(SceneObject& obj) {
    // The 999 makes height practically irrelevant. An object without a mesh clears nothing.
    if (const auto* model = obj.GetBelow<MeshRenderer>())
        RemoveInside(model->bounds(), _padding_around_object + Vec3(0, 999, 0));
}

// The padding is added on every side: a half of 1 and a padding of 0.5 reach 1.5 from the middle.
// Only the scenery's position counts, so a wide piece standing just outside stays.
void TerrainClearer::RemoveInside(Box box, Vec3 padding) {
    box.half += padding;
    for (const Ref<SceneObject>& scenery : _terrain_objects)
        if (scenery && box.Contains(scenery->position()))
            Destroy(scenery.get());
    std::erase_if(_terrain_objects, [](const Ref<SceneObject>& scenery) { return !scenery; });
}

void MeshCombinerRuntime::UpdateMesh() {
    mesh_combiner->Add(parent->children(), true);
    mesh_combiner->Apply();
}

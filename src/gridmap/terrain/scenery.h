// What stands around only to be looked at: decorations on the cells of one kind, and the scenery that must make way for
// the grid and for them.
#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/seeded_random.h"
#include "engine/scene/template.h"
#include "gridmap/editor_tile.h"

class GameEvent;
class MeshCombiner;
class TileGridManager;

// Looks that come in the same sizes and turns.
class DecorationObject : public Asset {
public:
    float min_scale = 1;
    float max_scale = 1;
    float max_rotation = 180;  // degrees about the vertical
    std::vector<const Template*> models;

    void Fields(FieldList& field) override;
};

// Does nothing until it has the map's seed; with the same one it decorates in the same way.
class DecorationSpawner : public Component {
public:
    TileGridManager* _tile_grid_manager = nullptr;
    std::vector<DecorationObject*> _decoration_objects;
    Tile* _tile_type = nullptr;
    int _offset_amount = 0;  // cells by which those on the rim are pushed outward
    bool _adjust_offset_for_edges = false;
    bool _clear_around_decoration = false;
    bool _use_random_scale = false;
    bool _use_random_rotation = false;
    GameEventData* _remove_terrain_objects_around = nullptr;
    NEEDS(_tile_grid_manager, _decoration_objects, _tile_type, _remove_terrain_objects_around);

    void SetSeed(int seed_obj) { _random.emplace(seed_obj); }
    void SpawnDecorations();
    void UpdateDecoration(const CellKindChange& decoration_data);

    // Not where there is one already.
    void SpawnDecorationAt(Vec3 position, Quat rotation);
    void TrackSpawningDecoration(Vec3 position, SceneObject& scene_object);
    void RemoveDecoration(Vec3 position);
    void ClearDecorationsOutsideGrid();
    void ClearDecorations();

private:
    using Place = std::array<float, 3>;
    static Place PlaceOf(Vec3 position) { return {position.x, position.y, position.z}; }

    std::optional<SeededRandom> _random;
    std::map<Place, Ref<SceneObject>> _spawned_at;
};

// Destroys scenery that stands in the way.
class TerrainClearer : public Component {
public:
    std::vector<std::string> _tags;  // of the scenery
    TileGridManager* _tile_grid_manager = nullptr;
    Vec3 _padding_around_grid{0};
    Vec3 _padding_around_object{0};
    Ref<SceneObject> _parent_object;  // of the scenery; else its own
    GameEvent* _terrain_clearer_setup = nullptr;
    NEEDS(_tile_grid_manager, _terrain_clearer_setup);

    void Setup();
    void FindTerrainObjects();
    void RemoveTerrainObjectsThatOverlapWithGrid();
    // Around its first model, at any height.
    void RemoveTerrainObjectsAround(SceneObject& obj);

private:
    void RemoveInside(Box box, Vec3 padding);

    std::vector<Ref<SceneObject>> _terrain_objects;
    bool _setup = false;
};

// Bakes the scenery below an object into one mesh.
class MeshCombinerRuntime : public Component {
public:
    Ref<MeshCombiner> mesh_combiner;
    Ref<SceneObject> parent;
    NEEDS(mesh_combiner, parent);

    // After the scenery has changed.
    void UpdateMesh();
};

// Scatters a world's trees and rocks at its first start, and puts them back as they were at every later one.
#pragma once

#include <functional>
#include <optional>

#include "engine/core/seeded_random.h"
#include "gridmap/terrain_objects.h"

class DebugLogger;
class ExecutionState;
class GameEvent;
class ObjectPoolerDictionary;
class Snapping;
class TileGridManager;

// A seed must always give the same land: where a point is given up, the draws that it would have had are thrown away.
class NodeGenerator : public Component {
public:
    Vec3 _padding_around_grid{0};
    Vec3 _padding_between_terrain_edge{0};
    Vec3 _center_position{0};
    float _padding_around_center = 10;  // nothing stands nearer to it
    float _padding_around_base = 10;    // the reach of ClearNodesAroundPosition
    Vec3 _terrain_center{0};
    Vec3 _terrain_size{160, 0, 160};
    std::vector<NodeData*> _nodes;  // scattered in this order, and then the decorations
    std::vector<TerrainObjectGroup*> _decorative_terrain_object_groups;
    GameEvent* _terrain_generated = nullptr;
    const Template* _terrain_group_holder_model = nullptr;
    LayerSet _node_layer_mask;     // what is cleared around a position
    LayerSet _terrain_layer_mask;  // what is in the way of a new one
    UserDataWorldContainer* _user_data_world_container = nullptr;
    GameEventData* _remove_object_across_tiles = nullptr;
    ExecutionState* _execution_state = nullptr;
    TileGridManager* _tile_grid_manager = nullptr;
    DebugLogger* _logger = nullptr;
    NEEDS(_terrain_generated, _terrain_group_holder_model, _user_data_world_container, _remove_object_across_tiles,
          _execution_state, _tile_grid_manager);

    const std::vector<Ref<NodeController>>& node_controllers() const { return _node_controllers; }

    void SetSeed(int seed) { _random = SeededRandom(seed); }
    void Setup();
    void LoadNodes(const OrderedMap<std::string, NodeSaveData>& nodes_to_load);
    void SaveNodes();

    // The area's y is the world's z.
    void GenerateNode(NodeData& node_data, const Rect& area);
    void GenerateTerrainObjectGroup(const TerrainObjectGroup& group, const Rect& area);
    // None where something is in the way.
    NodeController* SpawnNodeWithDetails(Vec3 position, int terrain_object_index, int model_index, float size,
                                         NodeData& node_data, bool ignore_collider);
    void SpawnNodeAtPosition(const NodeSpawnRequest& build_info);
    void ClearNodesAroundPosition(Vec3 position);
    // For tools that clear one without a price.
    void QueueForRemoval(SceneObject& node);

    float DistanceToCenter(Vec3 position) const { return glm::distance(position, _center_position); }
    bool IsInGridBounds(Vec3 position) const { return DistanceToCenter(position) < _padding_around_center; }
    bool ShouldPlaceTerrainObject(float chance) { return _random.NextDouble() <= double(chance); }
    void CallRandom(int num_times);

private:
    struct Choice {
        int terrain_object_index;
        int model_index;
    };
    using Snap = Vec3 (Snapping::*)(Vec3, Vec3) const;

    void Created() override;
    void Started() override;

    void Scatter(const TerrainObjectGroup& group, const Rect& area, Snap snap, const std::function<void(Vec3)>& place);
    Choice DrawLook(const TerrainObjectGroup& group, Vec3 position);
    float DrawScale(const TerrainObjectBase& looks, Vec3 position, const Rect& area);
    Vec3 DrawTurn(const TerrainObjectBase& looks);
    float Draw(float from, float to);
    void LoadNode(const std::string& holder_name, const NodeSaveData& record);

    SceneObject& GetHolder(const Template* holder_model, Vec3 position);
    SceneObject& GetDesignSceneObject(const Template* model, SceneObject& holder);
    Callback<> ReturnAfterDelay(SceneObject& holder, SceneObject& design_scene_object);
    void Return(SceneObject& holder, SceneObject& design_scene_object);

    bool _objects_generated = false;
    bool _is_loaded = false;
    SeededRandom _random{1234};
    std::vector<Ref<NodeController>> _node_controllers;
    Ref<ObjectPoolerDictionary> _pools;  // its own: a holder's name is a key of this world's save
};

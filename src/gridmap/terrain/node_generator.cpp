/*
 * Fills the world with nodes, from the save if it holds any and by chance if not, and then with
 * decorations. Scatter walks the area, snaps each point, weighs it against noise and hands the
 * chosen ones to a callback that builds the object. The draws come from the one _random, so their
 * order and number shape the land, and a seed has to be set before Setup runs. Nodes also claim a
 * cell and are listed for SaveNodes; decorations do neither. Holders and designs are borrowed from
 * the pools and go back through Return.
 */
#include "gridmap/terrain/node_generator.h"

#include "engine/physics/physics.h"
#include "framework/event_channels.h"
#include "framework/noise_pictures.h"
#include "framework/object_pools.h"
#include "framework/random_helpers.h"
#include "framework/routines.h"
#include "gridmap/snapping.h"
#include "gridmap/tile_grid_manager.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"

namespace {

constexpr float kNoiseScale = 20;
// Entry, model and scale count as one draw each, and the turn as one per axis. CallRandom skips by
// these numbers, so they must change along with DrawLook, DrawScale or DrawTurn.
constexpr int kDrawsForLookAndScale = 3, kDrawsForTurn = 3;

// A saved index may be that of an entry which is gone.
const TerrainObjectBase& LooksAt(const TerrainObjectGroup& group, int index) {
    // In a group of 5, a saved 7 becomes 4 and a -1 becomes 0. The group needs at least one entry.
    const int last = int(group.terrain_objects.size()) - 1;
    return *group.terrain_objects.at(size_t(std::max(std::min(index, last), 0))).terrain_object;
}

}  // namespace

void NodeGenerator::Created() {
    _pools = object().GetOrAdd<ObjectPoolerDictionary>();
}

void NodeGenerator::Started() {
    _execution_state->HasStarted(name(), {this, &NodeGenerator::Setup});
}

void NodeGenerator::Setup() {
    // A second call builds nothing again; it only raises the event and reports completion once
    // more.
    if (!_objects_generated) {
        // The padding comes off both sides: 160 with a padding of 5 leaves 150.
        const Vec3 size = _terrain_size - 2.0f * _padding_between_terrain_edge;
        const Rect area = Rect::Around({_terrain_center.x, _terrain_center.z}, {size.x, size.z});
        // Has to come before any placing, since both the snapping and IsInBounds read what this
        // sets.
        Snapping::Instance()->Setup();
        if (const auto& saved = _user_data_world_container->data->nodes.Value(); !saved.empty())
            LoadNodes(saved);
        else
            for (NodeData* kind : _nodes)
                GenerateNode(*kind, area);
        // The save keeps nodes only, so the decorations are scattered on either path, after the
        // nodes have taken their draws.
        for (const TerrainObjectGroup* group : _decorative_terrain_object_groups)
            GenerateTerrainObjectGroup(*group, area);
        _objects_generated = true;
    }
    // Until here SaveNodes does nothing, so a save that comes too early can't record a world
    // without its nodes.
    _is_loaded = true;
    _terrain_generated->Raise(name());
    _execution_state->Complete(name());
}

// A record at 0 belongs to a node that was cleared. It is passed over here, but still keeps the
// save from counting as empty in Setup.
void NodeGenerator::LoadNodes(const OrderedMap<std::string, NodeSaveData>& nodes_to_load) {
    for (const auto& [holder_name, record] : nodes_to_load)
        if (record.current_value > 0)
            LoadNode(holder_name, record);
}

void NodeGenerator::LoadNode(const std::string& holder_name, const NodeSaveData& record) {
    const auto kind = std::ranges::find(_nodes, record.node_key, &NodeData::key);
    const Vec3 position = record.position.ToVector3();
    if (kind == _nodes.end())
        return Log::Warning(
            Format("The saved {0} is a \"{1}\", which this world doesn't have", holder_name, record.node_key), this);
    if (!Snapping::Instance()->IsInBounds(position))
        return Log::Warning(Format("The saved {0} stands outside the grid", holder_name), this);

    // The saved place goes through the same checks as a new one, so a node whose cell is taken
    // isn't restored.
    NodeController* node = SpawnNodeWithDetails(position, record.terrain_object_index, record.model_index,
                                                record.scale_factor, **kind, false);
    if (!node)
        return;
    // The name is the record's key, so the node must get it back to be saved under the same one.
    node->object().SetName(holder_name);
    // Replaces the turn that the spawn has just drawn; a record without a rotation keeps the drawn
    // one.
    if (record.rotation)
        node->object().Child(0).SetLocalEuler(record.rotation->ToVector3());
    node->curr_value = record.current_value;
    node->max_value = record.max_value;
    if (record.queued_for_removal)
        node->QueueForRemoval();
}

void NodeGenerator::SaveNodes() {
    if (_is_loaded)
        for (NodeController* node : _node_controllers)
            node->SaveNode();
}

void NodeGenerator::GenerateNode(NodeData& node_data, const Rect& area) {
    const TerrainObjectGroup& group = *node_data.terrain_object_group;
    Scatter(group, area, &Snapping::SnapToGridDeprecated, [&](Vec3 position) {
        // Nothing has been drawn for the look, scale or turn yet, so all 6 draws are skipped and
        // the next point finds the sequence where it would have been.
        if (!Snapping::Instance()->IsInBounds(position))
            return CallRandom(kDrawsForLookAndScale + kDrawsForTurn);
        const auto [entry, model] = DrawLook(group, position);
        SpawnNodeWithDetails(position, entry, model, DrawScale(LooksAt(group, entry), position, area), node_data,
                             false);
    });
}

void NodeGenerator::GenerateTerrainObjectGroup(const TerrainObjectGroup& group, const Rect& area) {
    Scatter(group, area, &Snapping::SnapToGrid, [&](Vec3 position) {
        const auto [entry, model] = DrawLook(group, position);
        const TerrainObjectBase& looks = LooksAt(group, entry);
        SceneObject& holder = GetHolder(_terrain_group_holder_model, position);
        SceneObject& design = GetDesignSceneObject(looks.GetModelAtIndex(model).model, holder);
        // Scale and turn go on the holder here, whereas a node has them on its design. The order
        // of look, scale and turn is the same for both.
        holder.SetLocalScale(DrawScale(looks, position, area));
        holder.SetLocalEuler(DrawTurn(looks));
        holder.SetActive(true);
        holder.Get<DesignNodeController>()->Setup(ReturnAfterDelay(holder, design));
    });
}

void NodeGenerator::Scatter(const TerrainObjectGroup& group, const Rect& area, Snap snap,
                            const std::function<void(Vec3)>& place) {
    // Shifts the noise by a random amount, so that the thick and thin patches differ with the
    // seed. These two draws come before those of the points.
    const float offset_x = Draw(area.min.x, area.max.x * 0.5f), offset_z = Draw(area.min.y, area.max.y * 0.5f);
    const GreyPicture noise = PerlinNoiseTextureGenerator::GenerateTexture(int(_terrain_size.x), int(_terrain_size.z),
                                                                           kNoiseScale, offset_x, offset_z);
    const Snapping& snapping = *Snapping::Instance();
    for (float x = area.min.x; x < area.max.x; ++x)
        for (float z = area.min.y; z < area.max.y; ++z) {
            const Vec3 position = (snapping.*snap)({x, 0, z}, Vec3(1));
            // IsInGridBounds is true close to the centre, so this keeps the middle free. Such
            // points take no draw at all, which means that a new _padding_around_center also
            // changes what grows further out. Beyond it, noise of 0.5 and a density of 0.1 give a
            // chance of 0.05, about one point in twenty.
            if (!IsInGridBounds(position) && ShouldPlaceTerrainObject(noise.At(int(x), int(z)) * group.density))
                place(position);
        }
}

NodeController* NodeGenerator::SpawnNodeWithDetails(Vec3 position, int terrain_object_index, int model_index,
                                                    float size, NodeData& node_data, bool ignore_collider) {
    // The allowance shrinks the sphere: a size of 2 with an allowance of 0.25 needs a free radius
    // of 1.5.
    if (!ignore_collider &&
        Physics::IsAnyInSphere(position, (1 - node_data.overlap_allowance_factor) * size, _terrain_layer_mask))
        return nullptr;
    if (!_tile_grid_manager->PlaceObstacleTile(position, 1, 1)) {
        Log::Warning(Format("{0} Unable to place obstacle at ({1:F2}, {2:F2}, {3:F2})", this, position.x, position.y,
                            position.z),
                     this);
        // Look and scale were drawn by the caller, so only the 3 draws of the turn are left to
        // skip.
        CallRandom(kDrawsForTurn);
        return nullptr;
    }
    const TerrainObjectBase& looks = LooksAt(*node_data.terrain_object_group, terrain_object_index);
    SceneObject& holder = GetHolder(node_data.holder_model, position);
    SceneObject& design = GetDesignSceneObject(looks.GetModelAtIndex(model_index).model, holder);
    design.SetLocalScale(size);
    design.SetLocalEuler(DrawTurn(looks));

    auto* node = holder.Get<NodeController>();
    // Return reads the node's kind from here, and a pooled holder may still carry that of its last
    // use.
    node->Node_data = &node_data;
    holder.SetActive(true);
    node->Setup(ReturnAfterDelay(holder, design), terrain_object_index, model_index, design);
    _node_controllers.push_back(node);
    return node;
}

void NodeGenerator::SpawnNodeAtPosition(const NodeSpawnRequest& build_info) {
    const auto [kind, position, scale] = build_info;
    // The one that leaves it behind still holds the cell.
    _tile_grid_manager->RemoveTileType(position, 1, 1,
                                       _tile_grid_manager->_tile_types->TileDictionary().Find(TileNames::kObstacle));
    // Uses the same _random as the scattering, so a spawn during play moves the sequence on.
    const auto [entry, model] = DrawLook(*kind->terrain_object_group, position);
    // The overlap check is skipped, so only the cell itself can still refuse the node.
    NodeController* node = SpawnNodeWithDetails(position, entry, model, scale, *kind, true);
    if (node && _tile_grid_manager->IsIlluminated(_tile_grid_manager->grid().PositionToCoord(position)))
        node->SetLayersForReveal();
}

void NodeGenerator::ClearNodesAroundPosition(Vec3 position) {
    // One call reaches at most 199 colliders, the size of this array.
    std::array<Collider*, 199> found;
    const int count = Physics::FindInSphere(position, _padding_around_base, _node_layer_mask, found);
    for (Collider* collider : std::span(found).first(size_t(count)))
        if (auto* node = collider->object().Get<NodeController>())
            node->Remove();
        else if (auto* decoration = collider->object().Get<DesignNodeController>())
            decoration->Remove();
}

void NodeGenerator::QueueForRemoval(SceneObject& node) {
    if (auto* controller = node.Get<NodeController>())
        controller->QueueForRemoval();
}

void NodeGenerator::CallRandom(int num_times) {
    for (int i = 0; i < num_times; ++i)
        _random.NextDouble();
}

NodeGenerator::Choice NodeGenerator::DrawLook(const TerrainObjectGroup& group, Vec3 position) {
    std::vector<float> weights;
    // An entry's weight depends on the distance to the centre, so the mix can change from the
    // middle outwards. A model's weight is the same everywhere.
    for (const TerrainObjectWeighted& entry : group.terrain_objects)
        weights.push_back(entry.WeightAt(DistanceToCenter(position)));
    const int entry = std::max(RandomExtensions::GetWeightedIndex(_random, weights), 0);
    weights.clear();
    for (const TerrainObjectModel& model : LooksAt(group, entry).GetModels())
        weights.push_back(model.weight);
    return {entry, std::max(RandomExtensions::GetWeightedIndex(_random, weights), 0)};
}

// The further out, the larger they get.
float NodeGenerator::DrawScale(const TerrainObjectBase& looks, Vec3 position, const Rect& area) {
    const float farthest = DistanceToCenter({area.max.x, 0, area.max.y});
    // Only the upper limit grows. With scales from 1 to 3, a point halfway out draws between 1 and
    // 2, and one in the far corner between 1 and 3.
    return Draw(looks.min_scale,
                looks.min_scale + (looks.max_scale - looks.min_scale) * DistanceToCenter(position) / farthest);
}

Vec3 NodeGenerator::DrawTurn(const TerrainObjectBase& looks) {
    Vec3 turn;
    for (int axis = 0; axis < 3; ++axis)
        turn[axis] = Draw(looks.min_rotation[axis], looks.max_rotation[axis]);
    return turn;
}

float NodeGenerator::Draw(float from, float to) {
    return float(RandomExtensions::NextDouble(_random, double(from), double(to)));
}

SceneObject& NodeGenerator::GetHolder(const Template* holder_model, Vec3 position) {
    return *_pools->GetSceneObjectAtPosition(holder_model, position);
}

SceneObject& NodeGenerator::GetDesignSceneObject(const Template* model, SceneObject& holder) {
    SceneObject& design = *_pools->GetSceneObjectWithParent(model, &holder);
    design.SetActive(true);
    return design;
}

Callback<> NodeGenerator::ReturnAfterDelay(SceneObject& holder, SceneObject& design_scene_object) {
    return {this, [this, holder = &holder, design = &design_scene_object] {
                RoutineHelpers::DoAfterDelay(this, 0.1f, [=, this] { Return(*holder, *design); });
            }};
}

void NodeGenerator::Return(SceneObject& holder, SceneObject& design_scene_object) {
    if (auto* node = holder.Get<NodeController>()) {
        // Its record stays, as a cleared one: with no records at all the world would be scattered anew.
        SaveNodes();
        // Comes after the save, because SaveNodes walks this list and would miss the node.
        std::erase(_node_controllers, Ref(node));
        _remove_object_across_tiles->Raise(name(), &holder);
        // Only a node that was queued for removal leaves a puff. Kind and position are read now,
        // before the holder goes back to the pool.
        if (const auto* effect = node->Node_data->effect_on_empty; effect && node->queued_for_removal()) {
            ParticleEffectManagerData puff(effect->template_, &object());
            puff.position += holder.local_position();
            node->_spawn_particle_effect->Raise(name(), puff);
        }
    }
    // Each of the two returns to the pool of the template it was made from. A decoration comes
    // straight here.
    _pools->Return(holder.made_from(), &holder, design_scene_object.made_from(), &design_scene_object);
}

// How plants come into the garden: sown, merged, grown wild, or from the save.
#pragma once

#include <string>

#include "engine/core/payload.h"
#include "engine/scene/component.h"
#include "framework/spawn_object.h"

class ExecutionState;
class FloraController;
class FloraData;
class FloraDataGeneric;
class FloraDatas;
class FloraTypeAndCostInfos;
class GameEvent;
class GameEventData;
class GameEventString;
class MergeRecipes;
class SharedFloraControllers;
class Template;
class Tile;
class TileGridManager;
class UserDataWorldContainer;
struct FloraSaveData;

class FloraManager : public Component {
public:
    const Template* _controller_model = nullptr;
    GameEvent* _flora_spawned = nullptr;
    GameEventString* _flora_merged_string = nullptr;
    GameEventString* _flora_planted_string = nullptr;
    GameEventString* _flora_removed_string = nullptr;
    GameEventData* _remove_object_across_tiles = nullptr;
    Tile* _flora_tile = nullptr;
    SharedFloraControllers* _active_flora_controllers = nullptr;
    TileGridManager* _tile_grid_manager = nullptr;
    FloraDataGeneric* _flora_data_generic = nullptr;
    FloraTypeAndCostInfos* _info_floratc_planted = nullptr;
    FloraTypeAndCostInfos* _info_floratc_merged = nullptr;
    NEEDS(_controller_model, _flora_spawned, _flora_merged_string, _flora_planted_string, _flora_removed_string,
          _remove_object_across_tiles, _flora_tile, _active_flora_controllers, _tile_grid_manager, _flora_data_generic,
          _info_floratc_planted, _info_floratc_merged);

    // The plant holds its cell, but sleeps until it is set active. None when the cell is taken.
    FloraController* SpawnFlora(FloraData* flora_data, Vec3 position, bool is_wild, bool is_loading);
    void SetFloraActive(FloraController* flora, float delay, bool is_loading);

    // Channels call these, with the requests of flora_requests.h.
    void SpawnFloraDataVector3(const Payload& payload);
    void SpawnFloraDataMergedVector3(const Payload& payload);
    void SpawnWildFloraDataVector3(const Payload& payload);
    // With the RequirementFlora of a kind that has got another skin.
    void UpdateVisualsWithRequirementData(const Payload& payload);

    void ReturnFlora(FloraController* flora);
    void Save();

    // For developers.
    void MatureAllFlora();
    void RemoveAllWeeds();

    static Vec3 GetRandomPositionAround(Vec3 position);

private:
    FloraController* SpawnAndShow(FloraData* flora_data, Vec3 position, bool is_wild, float delay);
    void CleanActiveFloraControllers() const;
};

class FloraLoader : public Component {
public:
    UserDataWorldContainer* _user_data_world_container = nullptr;
    FloraDatas* _valid_flora_datas = nullptr;
    MergeRecipes* _valid_merge_recipes = nullptr;
    Ref<FloraManager> _flora_manager;
    GameEvent* _flora_loaded = nullptr;
    GameEvent* _flora_loading = nullptr;
    ExecutionState* _execution_state = nullptr;
    ExecutionState* _es_quests_broadcast = nullptr;  // an overdue merge ends as soon as the quests can count it
    NEEDS(_user_data_world_container, _valid_flora_datas, _valid_merge_recipes, _flora_manager, _flora_loaded,
          _flora_loading, _execution_state, _es_quests_broadcast);

    void LoadFlora();

    // For developers.
    void UnlockAllFlora();
    void LockAllFlora();

protected:
    void Created() override;

private:
    // False when there is no place for it.
    bool Restore(const std::string& key, const FloraSaveData& record, FloraData* flora_data);
};

// A wild plant that a section of the map brings.
class SpawnObjectFlora : public SpawnObject {
public:
    GameEventData* _spawn_event = nullptr;
    FloraData* _flora_data = nullptr;

    void Spawn(Vec3 position, float delay) override;

    void Fields(FieldList& field) override;
};

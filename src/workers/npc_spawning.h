// How characters come into the garden: from the save, with the first house, with a section or with the shop. Each
// way ends in a request on one channel.
#pragma once

#include <vector>

#include "engine/core/payload.h"
#include "engine/scene/component.h"
#include "framework/spawn_object.h"
#include "persistence/records/npc_save_data.h"

class BuildingBuilder;
class ExecutionState;
class GameEvent;
class GameEventData;
class HouseBuildingController;
class NPCControllers;
class NPCDataTemplate;
class NPCDataTemplates;
class ObjectPoolerWorld;
class SharedHouseController;
class Template;
class TileGridManager;
class UserDataWorldContainer;

struct NPCSpawnData {
    Ref<HouseBuildingController> house_controller;
    Vec3 position{0};
    NPCDataTemplate* template_ = nullptr;
    NPCSaveData npc_save_data;
    float delay = 0;  // seconds
};

class NPCLoader : public Component {
public:
    UserDataWorldContainer* _user_data_world_container = nullptr;
    GameEventData* _spawn_npc_data = nullptr;
    NPCDataTemplates* _valid_npc_templates = nullptr;
    Ref<BuildingBuilder> building_builder;
    NPCDataTemplate* _default_npc_data_template = nullptr;  // comes with the house
    ExecutionState* _execution_state = nullptr;
    TileGridManager* _tile_grid_manager = nullptr;
    NEEDS(_user_data_world_container, _spawn_npc_data, _valid_npc_templates, building_builder,
          _default_npc_data_template, _execution_state, _tile_grid_manager);

    void Load();
    void LoadNPCs();
    // Once the house is out of the mist.
    void SpawnStartingNPCIfNoNPCExist();
    // The main house, when his own is gone.
    HouseBuildingController* GetHouseController(const NPCSaveData& record) const;

protected:
    void Created() override;

private:
    void LoadNPC(const NPCSaveData& record);
};

// After a New Dawn a worker's level and experience lie in the save until he is found again. This does for him what
// those in the garden do for themselves.
class AbsentWorkers : public Component {
public:
    UserDataWorldContainer* _user_data_world_container = nullptr;
    UserDataWorldContainer* _user_data_prestige = nullptr;
    NPCDataTemplates* _valid_npc_templates = nullptr;
    NPCControllers* _active_npc_controllers = nullptr;
    NEEDS(_user_data_world_container, _user_data_prestige, _valid_npc_templates, _active_npc_controllers);

    void ResetLevels();
    void SavePrestige();

private:
    std::vector<NPCDataTemplate*> WithSavedLevel() const;
};

// Answers the requests. Nobody comes twice.
class NPCSpawner : public Component {
public:
    GameEventData* _object_to_monitor_for_transparency = nullptr;
    GameEvent* _lost_npc_spawned = nullptr;
    NPCControllers* _active_npc_controllers = nullptr;
    Vec3 _facing{0, 0, 1};  // where a newcomer looks
    NEEDS(_object_to_monitor_for_transparency, _lost_npc_spawned, _active_npc_controllers);

    // After the request's delay.
    void Spawn(const Payload& request);
    void SpawnNow(const NPCSpawnData& request);

private:
    SceneObject& GetControllerObject(const Template* template_object, SceneObject* parent, Vec3 position, Vec3 scale);
    SceneObject& GetNPCCharacter(const Template* template_object, SceneObject* parent);

    std::vector<Ref<SceneObject>> _active_npc_objects;
    std::vector<Ref<SceneObject>> _active_npc_characters;
};

// A character whom a section or a building brings.
class SpawnObjectNPC : public SpawnObject {
public:
    GameEventData* _spawn_event = nullptr;
    NPCDataTemplate* _npc_data_template = nullptr;
    bool _use_house_controller = false;
    bool _is_lost = false;
    SharedHouseController* _house_controller = nullptr;
    // It asks only when the saved ones are back: else a newcomer would take the place of his own saved self.
    ExecutionState* _execution_state = nullptr;

    void Spawn(Vec3 position, float delay) override;

    void Fields(FieldList& field) override;
};

// Copies of one figure from a pool, with nothing behind them.
// In no scene: the game uses NPCSpawner.
class Spawner : public Component {
public:
    const Template* _npc_template_object = nullptr;
    NEEDS(_npc_template_object);

    SceneObject& SpawnNPC(Vec3 position);
    void ReturnToPooler(SceneObject* npc);

protected:
    void Created() override;

private:
    Ref<ObjectPoolerWorld> _pooler;
};

// Takes the player to a world: to the one he left when the game starts, to another one, or to the same one afresh.
#pragma once

#include "engine/core/action.h"
#include "engine/scene/component.h"

class GameEvent;
class SharedBool;
class UserDataManager;
class UserDataPersistentContainer;
class WorldContainer;
class WorldData;
class Worlds;

class WorldManager : public Component {
public:
    Worlds* _world_groups = nullptr;  // all there are
    GameEvent* _request_cloud_save = nullptr;
    SharedBool* _save_has_failed = nullptr;
    GameEvent* _load_data_assets = nullptr;
    GameEvent* _world_changed = nullptr;
    GameEvent* _world_about_to_change = nullptr;
    UserDataPersistentContainer* _data_persistent = nullptr;
    UserDataManager* _user_data_manager = nullptr;
    WorldContainer* _world_to_load = nullptr;  // which is the current one for everybody else
    WorldContainer* _previous_world = nullptr;
    NEEDS(_world_groups, _request_cloud_save, _save_has_failed, _load_data_assets, _world_changed,
          _world_about_to_change, _data_persistent, _user_data_manager, _world_to_load, _previous_world);

    Action<> OnReset;  // the present world is really given up

    // The first of all when none is saved.
    WorldData* GetCurrWorld() const { return GetWorld("curr_world"); }
    WorldData* GetPreviousWorld() const { return GetWorld("previous_world"); }

    void LoadWorldContainers();
    void LoadCurrentWorld();
    // For both, the present world is saved first. When that fails, the player stays in it.
    void ResetCurrentWorld();
    void GoToWorld(WorldData& world);

private:
    WorldData* GetWorld(std::string_view saved_as) const;
    void SwitchTo(WorldData& world, bool reset_data);
};

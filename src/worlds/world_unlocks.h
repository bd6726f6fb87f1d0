// Opens the worlds that the player has earned: when a world starts, or at the moment when he earns one.
#pragma once

#include <map>

#include "engine/core/action.h"
#include "engine/scene/component.h"

class ExecutionState;
class GameEvent;
class GameEventData;
class TranslationData;
class UserDataPersistentContainer;
class WorldData;
class Worlds;

class WorldUnlockManager : public Component {
public:
    UserDataPersistentContainer* _data_persistent_container = nullptr;
    Worlds* _world_groups = nullptr;
    GameEventData* _show_notification = nullptr;
    GameEvent* _show_world_selection_panel = nullptr;
    GameEvent* _world_unlocked = nullptr;
    ExecutionState* _execution_state = nullptr;
    TranslationData* _td_unlocked = nullptr;
    NEEDS(_data_persistent_container, _world_groups, _show_notification, _show_world_selection_panel, _world_unlocked,
          _execution_state, _td_unlocked);

    void Load();
    void UpdateWorldUnlockStatus(WorldData* world_data);
    void UnlockWorldAndBreakdownCondition(WorldData* world_data);

protected:
    void Started() override;
    void Destroyed() override;

private:
    std::map<WorldData*, Callback<>> _breakdown_actions;  // each ends the wait for its world
};

/*
 * Loads the saved state of each world through a callback given to the execution state, then opens
 * those whose condition is met and sets a trigger for the rest. The map keeps a breakdown callback
 * for each waiting world, to be run when that world opens or when the manager is destroyed.
 */
#include "worlds/world_unlocks.h"

#include "framework/event_channels.h"
#include "persistence/execution_states.h"
#include "ui/messages/reward_alerts.h"
#include "ui/texts/translations.h"
#include "worlds/worlds.h"

void WorldUnlockManager::Started() {
    _execution_state->HasStarted(name(), {this, &WorldUnlockManager::Load});
}

void WorldUnlockManager::Destroyed() {
    for (auto& [world, breakdown] : _breakdown_actions)
        breakdown();
}

void WorldUnlockManager::Load() {
    for (WorldData* world : _world_groups->list) {
        // Must come before the check, or a world opened earlier would be announced again.
        world->Load(_data_persistent_container);
        if (world->unlocked)
            continue;
        if (world->unlock_condition.IsMet())
            UpdateWorldUnlockStatus(world);
        else
            _breakdown_actions[world] = world->unlock_condition.SetupTrigger(
                {this, &WorldUnlockManager::UnlockWorldAndBreakdownCondition, world});
    }
}

void WorldUnlockManager::UpdateWorldUnlockStatus(WorldData* world_data) {
    const Callback<> show_worlds(this, [this] { _show_world_selection_panel->Raise(name()); });
    _show_notification->Raise(
        name(), RewardAlertInfo(_td_unlocked->text, world_data->display_name(), world_data->icon, show_worlds));
    // Save writes the flag that UnlockWorld sets, so it has to follow.
    world_data->UnlockWorld();
    world_data->Save(_data_persistent_container);
    _world_unlocked->Raise(name());
}

void WorldUnlockManager::UnlockWorldAndBreakdownCondition(WorldData* world_data) {
    UpdateWorldUnlockStatus(world_data);
    // The entry leaves the map before it is called, so Destroyed can't run it a second time.
    if (auto wait = _breakdown_actions.extract(world_data))
        wait.mapped()();
}

/*
 * Moves the player between worlds: it writes the choice into the persistent strings, points the
 * shared container at the world, loads its save and then its scenes. Resetting and going elsewhere
 * first raise a save request and stop if the failure flag is set; loading the current world skips
 * that. All three paths end in SwitchTo.
 */
#include "worlds/world_manager.h"

#include "framework/event_channels.h"
#include "framework/shared_values.h"
#include "persistence/save_containers.h"
#include "persistence/scene_loader.h"
#include "persistence/user_data_manager.h"
#include "worlds/worlds.h"

// A key that no world has falls back to the first of the list, which therefore must not be empty.
WorldData* WorldManager::GetWorld(std::string_view saved_as) const {
    WorldData* world = _world_groups->GetWorld(_data_persistent->data->strings.Get(saved_as));
    return world ? world : _world_groups->list.front();
}

void WorldManager::LoadWorldContainers() {
    _world_to_load->SetValue(GetCurrWorld());
    _previous_world->SetValue(GetPreviousWorld());
}

void WorldManager::LoadCurrentWorld() {
    SwitchTo(*GetCurrWorld(), false);
}

void WorldManager::ResetCurrentWorld() {
    _request_cloud_save->Raise(name());  // what all worlds share goes on as it is now, not as it was last saved
    if (_save_has_failed->Value())
        return;
    // Only after the check, or listeners would give up a world in which the player stays.
    OnReset.Run();
    SwitchTo(*GetCurrWorld(), true);
}

void WorldManager::GoToWorld(WorldData& world) {
    _request_cloud_save->Raise(name());
    if (!_save_has_failed->Value())
        SwitchTo(world, false);
}

void WorldManager::SwitchTo(WorldData& world, bool reset_data) {
    // Raised before the strings and the container change, so listeners still find the old values
    // there.
    _world_about_to_change->Raise(name());
    auto& strings = _data_persistent->data->strings;
    strings.Set("curr_world", world.key);
    strings.Set("curr_user_data_world", world.world_save_data->data->key);
    _world_to_load->SetValue(&world);
    _user_data_manager->LoadUserDataWorld(reset_data);
    if (reset_data) {
        if (!world.gameplay_data->tutorial_state_sets.empty())
            _user_data_manager->ResetTutorial();
        _user_data_manager->Save(true);
    }
    _load_data_assets->Raise(name());
    _world_changed->Raise(name());
    SceneLoader::Instance()->LoadSceneGroup(world.scene_data->scene_group);
}

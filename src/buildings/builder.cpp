/*
 * Puts buildings into the garden and takes them out. BuildingLoader reads the bought levels first,
 * then raises one event for each usable saved record, which BuildingBuilder takes in LoadBuilding;
 * BuildingsLoaded then adds missing starting buildings and reports completion. A player's purchase
 * goes from Build to a ghost, whose callbacks lead to BuildAtStoredPosition or to BuildCanceled.
 * All these ways meet in BuildBuildableObjectAtPosition, which claims the tiles, and
 * AddToControllers then lists the building. _building_data holds what BuildAtPosition puts up, so
 * it has to be set before.
 */
#include "buildings/builder.h"

#include "audio/sound.h"
#include "buildings/house.h"
#include "buildings/placement.h"
#include "effects/particle_effects.h"
#include "engine/data/asset_copies.h"
#include "engine/physics/collider.h"
#include "framework/object_pools.h"
#include "gridmap/tile_grid_manager.h"
#include "input/interaction_mode.h"
#include "persistence/execution_states.h"
#include "worlds/worlds.h"

// --- The loader

void BuildingLoader::Created() {
    _execution_state->HasStarted(name(), {this, &BuildingLoader::LoadBuildings});
}

void BuildingLoader::Load() {
    _user_data_world_container->data->IsLoaded({this, &BuildingLoader::LoadBuildings});
}

void BuildingLoader::LoadData() {
    for (BuildingDatas* list : _valid_buildings)
        list->Load(_user_data_world_container);
}

void BuildingLoader::LoadBuildings() {
    // The bought levels come first, because LoadBuilding compares them with the number that
    // stands.
    LoadData();
    const std::vector<BuildingData*> catalogue = AllOf(_valid_buildings);
    const auto records = _user_data_world_container->data->buildings.Value();  // building changes the saved ones
    for (const auto& [key, record] : records) {
        auto data = std::find_if(catalogue.begin(), catalogue.end(),
                                 [&kind = record.template_key](BuildingData* data) { return data->type->key == kind; });
        // An unknown kind is skipped but its record stays in the save, whereas a second record of
        // a unique kind is deleted.
        if (data == catalogue.end()) {
            Log::Warning(Format("{0} Unknown building {1}. Skipping {2}", name(), record.template_key, key), this);
        } else if ((*data)->type->is_unique && _curr_buildable_objects->FirstOfKind((*data)->type)) {
            Log::Warning(Format("{0} There can be only one {1}. Removing {2}", name(), record.template_key, key), this);
            _user_data_world_container->data->buildings.Remove(key);
        } else {
            _load_building_data->Raise(name(), SavedBuilding{key, *data, record});
        }
    }
    _buildings_loaded->Raise(name());
}

void BuildingLoader::Save() {
    for (BuildingDatas* list : _valid_buildings)
        list->Save(_user_data_world_container);
}

void BuildingLoader::SavePrestige() {
    for (BuildingDatas* list : _valid_buildings)
        list->SavePrestige(_user_data_prestige);
    // Those that stand save their own levels. One that wasn't put up again since the last time keeps its level too.
    for (const BuildingData* data : AllOf(_valid_buildings)) {
        const BuildingType* type = data->type;
        if (!type->is_unique || !type->is_prestige_resistant || _curr_buildable_objects->FirstOfKind(type))
            continue;
        // Loads into a copy, so the type in the catalogue keeps its own state. type->key is the
        // key under which a unique building saves.
        BuildingType* stored = AssetCopies::For(*this, type);
        stored->Load(_user_data_world_container, type->key);
        stored->SavePrestige(_user_data_prestige, type->key);
    }
}

// --- When a world loads

void BuildingBuilder::Started() {
    _building_panel->SetActive(false);
}

void BuildingBuilder::LoadBuilding(const Payload& my_object) {
    const auto* saved = my_object.As<SavedBuilding>();
    if (!saved)
        return;
    BuildingData* data = saved->building_data;
    const int placed = curr_buildable_objects->CountOfKind(data->type), bought = data->CurrLevel();
    // Each building put up counts, so with 2 bought and 3 records the first two see 0 < 2 and 1 <
    // 2, and the third sees 2 and is skipped.
    if (placed < bought)
        LoadBuildingAtPosition(saved->key, data, saved->building_save_data);
    else
        Log::Warning(Format("{0} Too many buildings on load in. Skipping {1} {2} >= {3}", name(), data->type->name(),
                            placed, bought),
                     this);
}

void BuildingBuilder::LoadBuildingAtPosition(const std::string& key, BuildingData* building_data,
                                             const BuildingSaveData& record) {
    const Vec3 position = record.position.ToVector3();
    BuildableObject* building = BuildBuildableObjectAtPosition(position, building_data, record.y_rotation, key, true);
    if (!building)
        return;
    AddToControllers(*building);
    const auto& starting = _curr_world_container->Value()->gameplay_data->starting_buildings;
    // A building outside the light stays hidden but is listed all the same. This just logs it, and
    // not for the positions of starting buildings.
    if (!building->revealed() &&
        std::none_of(starting.begin(), starting.end(), [=](const auto& first) { return first.position == position; }))
        Log::Warning(Format("{0} {1} stands in the mist", name(), key), this);
}

void BuildingBuilder::BuildingsLoaded() {
    // Starting buildings have to stand before the two signals say that the setup is done.
    CheckForFreshGame();
    _base_setup_finished->Raise(name());
    _execution_state->Complete(name());
}

void BuildingBuilder::CheckForFreshGame() {
    for (const BuildingDataAtPosition& first : _curr_world_container->Value()->gameplay_data->starting_buildings) {
        if (curr_buildable_objects->GetNumActiveByBuildingData(first.building_data) > 0)
            continue;
        _building_data = first.building_data;
        BuildAtPosition(first.position, first.rotation);
        // Raises the number bought without charge. Otherwise the next load would find 0 placed and
        // 0 bought, and the test for 0 < 0 would skip the gift.
        _building_data->LevelUp();
    }
}

// --- When the player builds

void BuildingBuilder::Build(const Payload& my_object) {
    auto* data = my_object.As<BuildingData>();
    if (!data)
        return;
    _building_movement_data->Cancel();  // one ghost at a time, or the mode to return to would be lost
    _building_data = data;
    _current_interaction_mode->SetInteractionMode(_build_interaction_mode);
    _building_movement_data->SetActive(nullptr, data, {this, &BuildingBuilder::BuildConfirmed},
                                       {this, &BuildingBuilder::BuildCanceled});
    _is_building = true;
    _building_panel->SetActive(true);
}

void BuildingBuilder::BuildConfirmed() {
    _current_interaction_mode->SetPreviousMode();
    BuildAtStoredPosition();
    ClearBuildMenu();  // also when it was refused: the ghost is gone
}

void BuildingBuilder::BuildCanceled() {
    _current_interaction_mode->SetPreviousMode();
    ClearBuildMenu();
}

void BuildingBuilder::BuildAtStoredPosition() {
    const BuildingMovementData& ghost = *_building_movement_data;
    if (!CanBuildAtPosition(ghost.position, _building_data, ghost.rotation))
        return Log::Warning(name() + " Should not have happened. Position invalid.", this);
    if (!_is_building)
        return;
    // Clears _is_building before the building goes up, so a second call for the same ghost stops
    // at the check above.
    ClearBuildMenu();
    _building_placed_analytics->Raise(name(), _building_data->type->key);
    if (!BuildAtPosition(ghost.position, ghost.rotation))
        Log::Message(name() + " Placement invalid", this);
}

void BuildingBuilder::ClearBuildMenu() {
    _is_building = false;
    _building_panel->SetActive(false);
}

bool BuildingBuilder::CanBuildAtPosition(Vec3 position, const BuildingData* building_data, int rotation) const {
    Vec3 extents = building_data->GetModel()->Get<Collider>()->extent().half;
    // A quarter turn exchanges width and depth: half extents of 1 by 2 become 2 by 1 at 90 or 270
    // degrees and stay as they are at 180.
    if (rotation % 180 != 0)
        std::swap(extents.x, extents.z);
    return _tile_grid_manager->CanPlaceAcrossTiles(extents, position);
}

bool BuildingBuilder::BuildAtPosition(Vec3 position, int rotation) {
    BuildableObject* building = BuildBuildableObjectAtPosition(position, _building_data, rotation, "", false);
    if (building)
        AddToControllers(*building);
    return building;
}

BuildableObject* BuildingBuilder::BuildBuildableObjectAtPosition(Vec3 position, BuildingData* building_data,
                                                                 int y_rotation, const std::string& save_name,
                                                                 bool is_loading) {
    SceneObject& taken = *ObjectPoolerDispatcher::GetPooler(building_data->controller_model)->Get(&object());
    taken.SetPosition(position);
    taken.SetActive(true);
    // The name has to be set before Load, as the save keys are made from it. An empty one leaves
    // the object the name it has.
    if (!save_name.empty())
        taken.SetName(save_name);
    BuildableObject& building = *taken.Get<BuildableObject>();
    building.Load(building_data);
    building.SetRotation(y_rotation);  // before its footprint is measured

    Collider* footprint = building.display_object()->GetBelow<Collider>(true);
    if (!_tile_grid_manager->PlaceObjectAcrossTiles(building_data->tile, footprint, position)) {
        // Load has already taken a model from its pool, so Destroy is needed to give back both
        // that and the object. It drops the saved entries too.
        building.Destroy();
        Log::Warning(name() + " BuildBuildableObjectAtPosition trying to build in invalid space", this);
        return nullptr;
    }
    // On dark ground the building stays hidden, yet it holds its tiles and is announced like the
    // others. On loading, sound and effect are left out, as nothing is new.
    if (_tile_grid_manager->IsIlluminated(footprint, position)) {
        building.Reveal(0, is_loading);
        if (!is_loading && building_data->type->sound)
            building_data->type->sound->Play();
        if (!is_loading && building_data->building_effect)
            building_data->building_effect->SpawnParticleEffect(building.display_object());
    }
    _clear_nodes_around_position->Raise(name(), position);
    _building_panel->SetActive(false);
    // Listeners can't count on finding the building in the list yet: the callers add it after this
    // method returns.
    _building_placed->Raise(name(), PlacedBuilding{building_data, is_loading});
    return &building;
}

void BuildingBuilder::AddToControllers(BuildableObject& buildable_object) {
    curr_buildable_objects->value.Add(buildable_object);
    if (auto* house = buildable_object.object().Get<HouseBuildingController>()) {
        house_controllers.emplace_back(house);
        OnBaseControllersUpdated();
    }
}

void BuildingBuilder::Remove(const Payload& my_object) {
    auto* building = my_object.As<BuildableObject>();
    // A building that isn't listed is ignored, so a repeated event can't return it to its pool
    // twice.
    if (!building || !curr_buildable_objects->value.Contains(building))
        return;
    // Frees the tiles while the object still has its turn, which Destroy sets to 0.
    _tile_grid_manager->RemoveObjectAcrossTiles(building->object());
    curr_buildable_objects->value.Remove(building);
    building->Destroy();
}

HouseBuildingController* BuildingBuilder::GetDefaultHouseController() {
    if (_default_house_controller)
        return _default_house_controller;
    // Compared by key, as building_type is a copy and its address differs from that of
    // _main_house_type.
    auto main = std::find_if(house_controllers.begin(), house_controllers.end(),
                             [this](const auto& house) { return house->building_type->key == _main_house_type->key; });
    if (main != house_controllers.end())
        _default_house_controller = *main;
    // Also shares null when none was found. While a found house is held, the early return above
    // answers without a new search.
    _shared_default_house_controller->SetValue(_default_house_controller);
    return _default_house_controller;
}

/*
 * Brings plants into the garden and takes them back to the pool. Sown, merged and wild plants
 * arrive as requests and go through SpawnFlora, which claims the cell and lists the plant, and
 * then SetFloraActive, which wakes it. FloraLoader takes the same two steps for each saved record,
 * with Load in between. A removal starts in the plant and ends in ReturnFlora, through the
 * callback given to Setup. Since pooled objects are used again, delayed work keeps the plant's
 * generation and does nothing once it has changed.
 */
#include "flora/plants/flora_manager.h"

#include "engine/core/random.h"
#include "flora/kinds/catalogue.h"
#include "flora/merging/recipes.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora/plants/flora_requests.h"
#include "framework/event_channels.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "gridmap/tile_grid_manager.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"
#include "worlds/run_statistics.h"
#include "worlds/skins.h"

namespace {

// The outcome already holds its cell during this time, but sleeps.
constexpr float kSecondsUntilOutcome = 0.25f;

// Works on a copy: a saved xp of -2 comes back as 0, while the stored record stays as it was.
FloraSaveData WithoutNegativeCounts(const std::string& key, FloraSaveData record) {
    ResourceData& made = record.resource_data;
    if (made.times_produced < 0 || made.times_produced_total < 0 || made.xp < 0)
        Log::Warning(Format("The saved plant {0} ({1}) has a negative count", key, record.flora_data_key));
    made.times_produced = std::max(made.times_produced, 0);
    made.times_produced_total = std::max(made.times_produced_total, 0);
    made.xp = std::max(made.xp, 0.0f);
    return record;
}

}  // namespace

// --- While the player plays

FloraController* FloraManager::SpawnFlora(FloraData* flora_data, Vec3 position, bool is_wild, bool is_loading) {
    // Claiming the cell is also the test whether it is free. It comes first, so a refusal has
    // taken nothing from the pool.
    if (!_tile_grid_manager->PlaceTile(position, 1, 1, _flora_tile)) {
        Log::Warning(Format("{0} Unable to place {1} at ({2}, {3}, {4})", name(), flora_data, position.x, position.y,
                            position.z),
                     this);
        return nullptr;
    }
    auto* flora = ObjectPoolerDispatcher::GetPooler(_controller_model)->Get(&object())->Get<FloraController>();
    flora->object().SetPosition(position);
    auto* list = _active_flora_controllers;
    flora->Setup(flora_data, {this, &FloraManager::ReturnFlora}, is_wild,
                 {list, [list] { list->value.InternalItemUpdated(); }}, is_loading);
    // Only after Setup, so that whoever hears of the new entry finds its kind and is_wild already
    // set.
    list->value.Add(flora);
    _flora_spawned->Raise(name());
    // Merged and wild plants count here as well as sown ones; loaded plants do not, or each start
    // of the game would count them again.
    if (!is_loading)
        _info_floratc_planted->Add(flora_data->key, 1, position);
    return flora;
}

void FloraManager::SetFloraActive(FloraController* flora, float delay, bool is_loading) {
    if (!flora)
        return;
    if (delay > 0) {
        // The object may have gone back to the pool and carry another plant when the delay ends.
        // The reference would still be valid then, so the generation decides: a plant dug up
        // meanwhile has a higher one and is not woken.
        RoutineHelpers::DoAfterDelay(this, delay, [this, flora = Ref(flora), generation = flora->generation()] {
            if (flora && flora->generation() == generation)
                SetFloraActive(flora, 0, false);
        });
        return;
    }
    flora->object().SetActive(true);
    // Wild plants produce nothing, so they get an empty callback.
    const auto start = flora->is_wild ? Callback<>() : Callback<>(flora, &FloraController::StartProductionWithOffset);
    if (is_loading)
        start();
    else
        flora->PopInAnimation(start);
}

FloraController* FloraManager::SpawnAndShow(FloraData* flora_data, Vec3 position, bool is_wild, float delay) {
    FloraController* flora = SpawnFlora(flora_data, position, is_wild, false);
    if (!flora)
        Log::Warning(name() + " null flora controller", this);
    SetFloraActive(flora, delay, false);
    return flora;
}

void FloraManager::SpawnFloraDataVector3(const Payload& payload) {
    const auto* request = payload.As<PlantedFloraRequest>();
    if (request && SpawnAndShow(request->flora_data, request->position, false, 0))
        _flora_planted_string->Raise(name(), request->flora_data->key);
}

void FloraManager::SpawnFloraDataMergedVector3(const Payload& payload) {
    const auto* request = payload.As<MergedFloraRequest>();
    if (!request)
        return;
    if (request->flora_controller)
        request->flora_controller->Remove(false);
    // The old plant and its tile must be gone before the outcome is placed, or PlaceTile would
    // find the cell taken. The position comes from the request, as the plant may already be back
    // in the pool.
    _tile_grid_manager->RemoveTileType(request->position, 1, 1, _flora_tile);
    if (!SpawnAndShow(request->outcome, request->position, false, kSecondsUntilOutcome))
        return;
    _flora_merged_string->Raise(name(), request->outcome->key);
    _info_floratc_merged->Add(request->outcome->key, 1, request->position);
}

void FloraManager::SpawnWildFloraDataVector3(const Payload& payload) {
    if (const auto* request = payload.As<WildFloraRequest>())
        SpawnAndShow(request->flora_data, request->position, true, request->delay);
}

void FloraManager::UpdateVisualsWithRequirementData(const Payload& payload) {
    auto* requirement = payload.As<Requirement>();
    if (!requirement)
        return;
    for (FloraController* flora : _active_flora_controllers->value) {
        if (flora->flora_data->GetSkinManager()->requirement != requirement || flora->is_removing)
            continue;
        flora->skin_controller()->UpdateSkinOf(requirement);
        flora->UpdateVisualSceneObject();
        // A plant that still sleeps is left alone; SetFloraActive starts its production when it
        // wakes.
        if (!flora->is_wild && flora->object().awake())
            flora->StartProduction();  // it may have been popping in, which a new skin cuts short
    }
}

void FloraManager::ReturnFlora(FloraController* flora) {
    // Remove has to stay first in this condition: behind the other tests it would be skipped for
    // wild plants and weeds, which would then remain in the list.
    if (_active_flora_controllers->value.Remove(flora) && !flora->is_wild && !flora->flora_data->is_weed())
        _flora_removed_string->Raise(name(), flora->flora_data->key);
    _remove_object_across_tiles->Raise(name(), &flora->object());
    flora->object().Get<PooledObjectController>()->Return();
    CleanActiveFloraControllers();
}

void FloraManager::CleanActiveFloraControllers() const {
    for (const FloraController* flora : _active_flora_controllers->value)
        if (!flora->working())
            Log::Message(name() + " Inactive controller in list!!!", flora);
}

void FloraManager::Save() {
    for (FloraController* flora : _active_flora_controllers->value) {
        // Only reported; the plant is saved all the same.
        if (!flora->working())
            Log::Message(name() + " Trying to save inactive controller", flora);
        flora->Save();
    }
}

void FloraManager::MatureAllFlora() {
    for (FloraController* flora : _active_flora_controllers->GetList())
        flora->ForceMature();
}

void FloraManager::RemoveAllWeeds() {
    // GetAllWeeds gives a separate vector, which matters here: each Remove(false) takes its weed
    // out of the shared list at once.
    for (FloraController* weed : _active_flora_controllers->GetAllWeeds())
        weed->Remove(false);
}

Vec3 FloraManager::GetRandomPositionAround(Vec3 position) {
    // Up to half a unit each way, with the height kept: x = 3 ends between 2.5 and 3.5.
    position.x += Random::Range(-0.5f, 0.5f);
    position.z += Random::Range(-0.5f, 0.5f);
    return position;
}

// --- From the save

void FloraLoader::Created() {
    _execution_state->HasStarted(name(), {this, &FloraLoader::LoadFlora});
}

void FloraLoader::LoadFlora() {
    _flora_loading->Raise(name());
    // A copy, so that removing a record below does not disturb the loop.
    const auto records = _user_data_world_container->data->flora.Value();
    for (const auto& [key, record] : records) {
        FloraData* flora_data = _valid_flora_datas->Find(record.flora_data_key);
        if (!flora_data) {
            Log::Warning(Format("The saved plant {0} is of an unknown kind, \"{1}\"", key, record.flora_data_key),
                         this);
            continue;
        }
        // Each record is tried on its own, so one that fails does not keep the rest from loading.
        // A record without a free cell is deleted from the save; one that throws, or is of an
        // unknown kind, stays there.
        try {
            if (Restore(key, WithoutNegativeCounts(key, record), flora_data))
                continue;
            _user_data_world_container->data->flora.Remove(key);
        } catch (const std::exception& error) {
            Log::Warning(error.what(), this);
        }
        Log::Warning(
            Format("{0} Tried to build flora and got a null flora controller for {1}, skipping", name(), flora_data),
            this);
    }
    _flora_loaded->Raise(name());
    _execution_state->Complete(name());
}

bool FloraLoader::Restore(const std::string& key, const FloraSaveData& record, FloraData* flora_data) {
    FloraController* flora = _flora_manager->SpawnFlora(flora_data, record.position.ToVector3(), record.is_wild, true);
    if (!flora)
        return false;
    const std::vector<MergeRecipe*>& recipes = _valid_merge_recipes->Value();
    const auto found = std::ranges::find(recipes, record.recipe_currently_merging_to_key, &MergeRecipe::name);
    MergeRecipe* recipe = found == recipes.end() ? nullptr : *found;
    // The order matters: Load fills the plant before it wakes and starts producing, and LoadMerge
    // comes after that, because a merge has to stop the production again. A null recipe is
    // accepted; LoadMerge then warns if a merge was saved.
    flora->Load(key, record, recipe);
    _flora_manager->SetFloraActive(flora, 0, true);
    flora->LoadMerge(recipe);
    // Its own routine would end it a frame too late for the outcome to grow for the hours away.
    if (flora->is_merging && record.time_merge_finished <= Clock::UtcNow())
        _es_quests_broadcast->HasCompleted(name(), {flora, [flora, recipe, generation = flora->generation()] {
                                                        // By now the plant may have been removed, or its own
                                                        // routine may have ended the merge. Both raise the
                                                        // generation, so the merge is not finished twice or
                                                        // on the object's next plant. The recipe is not null
                                                        // here, as Upgrade refuses null before is_merging is
                                                        // set.
                                                        if (flora->generation() == generation)
                                                            flora->FinalizeUpgrade(recipe);
                                                    }});
    return true;
}

void FloraLoader::UnlockAllFlora() {
    for (FloraData* kind : _valid_flora_datas->Value())
        kind->Discover(true);
}

void FloraLoader::LockAllFlora() {
    for (FloraData* kind : _valid_flora_datas->Value())
        if (kind->rank_value() != 1)
            kind->UnDiscover();
}

// --- Brought by the map

void SpawnObjectFlora::Spawn(Vec3 position, float delay) {
    // Places nothing itself: FloraManager::SpawnWildFloraDataVector3 takes this kind of request
    // and may still find the cell taken.
    _spawn_event->Raise(name(), WildFloraRequest{_flora_data, position, delay});
}

void SpawnObjectFlora::Fields(FieldList& field) {
    field("_spawn_event", _spawn_event);
    field("_flora_data", _flora_data);
}

ASSET_CLASS(SpawnObjectFlora);

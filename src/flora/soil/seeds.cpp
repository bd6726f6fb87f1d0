/*
 * Takes a seed from its plot to its plant. SeedManager claims the cell, fetches a pooled
 * controller and sets it up as a ghost; a worker's Interact stamps the time of sowing and starts
 * the stages, after which Sprout clears the plot and asks for the plant. SeedLoader goes through
 * the same Restore and then lets Load resume from the saved time. That time carries the state
 * across sessions: DateTime::kMax means not sown yet. Sprouting and the undo both leave through
 * ReturnSeed.
 */
#include "flora/soil/seeds.h"

#include "engine/core/format.h"
#include "engine/scene/template.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_list.h"
#include "flora/plants/flora_requests.h"
#include "flora/soil/planting_requests.h"
#include "flora/soil/plots.h"
#include "framework/event_channels.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "gridmap/tile_grid_manager.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "inventory/items_reference.h"
#include "persistence/execution_states.h"
#include "persistence/records/flora_save_data.h"
#include "persistence/save_containers.h"

ASSET_CLASS(SeedType);

namespace {

// A garden with fewer plants than this gets going more quickly.
constexpr int kFewPlants = 6;
// A stage of 8 seconds then takes 2.
constexpr float kShareOfTimeWithFewPlants = 0.25f;

constexpr Vec3 kHalfTurn{0, 180, 0};

}  // namespace

void SeedType::Fields(FieldList& field) {
    field("seed_model", seed_model);
}

void SeedController::Setup(Callback<SeedController*> return_seed_plot, ItemSeed* item_seed, TilledPlotController* plot,
                           bool fast_plant) {
    _item_seed = item_seed;
    _return_seed_plot = return_seed_plot;
    _fast_plant = fast_plant;
    _time_sprouting_initiated = DateTime::kMax;
    // Has to follow the fields above: lying on a tilled plot offers the job to workers at once,
    // and Cost reads _item_seed.
    LieOn(plot);

    // The controller comes from a pool, so a stage or a motion of its former life may be left
    // over.
    HideLooks();
    SceneObject& ghost = *_seed_outline_model;
    ghost.SetLocalRotation(kNoRotation);
    ghost.SetLocalScale(_default_scale * 0.1f);
    _motions.push_back(Tweens::Turn(ghost, kHalfTurn, 10).Eased(Ease::kLinear).Loops(kEndless, Loop::kAdd));
    _motions.push_back(Tweens::Scale(ghost, _default_scale, 2));
    ghost.SetActive(true);
}

// Expects Setup to have run. A seed that was never sown stays the ghost that Setup made of it,
// still on offer.
void SeedController::Load(const std::string& key, const SeedSaveData& record) {
    object().SetName(key);
    if (record.time_sprouting_initiated == DateTime::kMax)
        return;
    if (record.time_sprouting_initiated > Clock::UtcNow())
        Log::Warning(Format("{0} was sown in the future, at {1}", key, record.time_sprouting_initiated), this);
    // A date in the future counts as now, so the seed starts at its first stage.
    _time_sprouting_initiated = std::min(record.time_sprouting_initiated, Clock::UtcNow());
    // What BeginPlanting would have set, without a worker to report to. It keeps UpdatePlotStatus
    // from offering the seed again.
    _has_begun = true;
    _interactable = false;
    SetColliderActive(false);
    StartRoutine(StartEvolution());
}

void SeedController::Save() {
    // ReturnSeed has removed the record of a seed that has left; saving it now would bring the
    // seed back on the next load.
    if (!has_left())
        _user_data_world_container->data->seeds.Set(
            GetSaveKey(), {_item_seed->GetKey(), object().position(), _time_sprouting_initiated});
}

const Sprite* SeedController::icon() const {
    return _item_seed->GetIcon();
}

float SeedController::Cost() const {
    return float(_item_seed->GetRank());
}

void SeedController::Interact(const Completion& action_on_complete) {
    // On a refusal BeginPlanting has already answered the worker.
    if (!BeginPlanting(action_on_complete))
        return;
    SetColliderActive(false);
    FinishInteractionAfterDuration({this, &SeedController::FinishInteract}, GetInteractTime());
    // Must be set before the routine starts, which measures from it. The stages run while the
    // worker is still busy, not after.
    _time_sprouting_initiated = Clock::UtcNow();
    StartRoutine(StartEvolution());
}

void SeedController::FinishInteract() {
    _seed_planted->Raise(name());
    CompleteAction();
}

// Finds the stage from the time since sowing. With stages of 10, 20 and 30 seconds and 15 gone,
// the first is skipped, 5 seconds are left over, and the second shows for its remaining 15. If all
// the time has passed, it goes straight on to sprouting.
Routine SeedController::StartEvolution() {
    // A clock that was set back would give a negative time; that counts as none.
    float elapsed = std::max(0.0f, float((Clock::UtcNow() - _time_sprouting_initiated).TotalSeconds()));
    size_t stage = 0;
    for (; stage < _seed_evolution.size() && elapsed > _seed_evolution[stage].duration; ++stage)
        elapsed -= _seed_evolution[stage].duration;

    for (; stage < _seed_evolution.size(); ++stage) {
        float seconds = _seed_evolution[stage].duration * (_fast_plant ? kShareOfTimeWithFewPlants : 1);
        // The leftover is charged to the first stage shown; the exchange leaves zero for those
        // after it.
        seconds -= std::exchange(elapsed, 0);
        // A shortened stage may already be over: 20 seconds become 5, and 5 or more may have gone
        // by. Stages without a duration are passed over here too.
        if (seconds <= 0)
            continue;
        ShowStage(_seed_evolution[stage], seconds);
        co_await Yielders::Get(seconds);
    }
    if (_es_quests_broadcast->has_completed())
        Sprout();
    else  // still in time to ripen for the hours away
        _es_quests_broadcast->before_complete.Add(this, &SeedController::Sprout);
}

void SeedController::HideLooks() {
    // Killed before the models are hidden, so no old motion goes on moving a model that is shown
    // again later.
    for (Tween& motion : _motions)
        motion.Kill();
    _motions.clear();
    _seed_outline_model->SetActive(false);
    for (const SeedTypeStage& stage : _seed_evolution)
        stage.game_object->SetActive(false);
}

// Each motion first puts the model back to its start, since an earlier seed in this controller may
// have left it at the end. All of them last as long as the stage still has to run.
void SeedController::ShowStage(const SeedTypeStage& stage, float seconds) {
    HideLooks();
    SceneObject& model = *stage.game_object;
    if (stage.start_position != stage.end_position) {
        model.SetLocalPosition(stage.start_position);
        _motions.push_back(Tweens::LocalPosition(model, stage.end_position, seconds));
    }
    if (stage.rotate) {
        model.SetLocalRotation(kNoRotation);
        _motions.push_back(Tweens::Turn(model, kHalfTurn, seconds));
    }
    if (stage.grow) {
        model.SetLocalScale(_default_scale * 0.1f);
        _motions.push_back(Tweens::Scale(model, _default_scale, seconds));
    }
    model.SetActive(true);
}

// Kind and position are read before ReturnSeed gives the controller back. The plant is asked for
// only afterwards, when the cell is tilled land again. Without a kind no plant is asked for.
void SeedController::Sprout() {
    FloraData* flora = _item_seed->GetFlora();
    Vec3 position = object().position();
    ReturnSeed();
    if (!flora)
        return;
    // Counted before the events, so their listeners find this plant in the number.
    int& planted = _user_data_world_container->data->flora_analytics.GetAndSaveDefault(flora->key).num_planted;
    planted = ToInt(planted + 1.0);
    _seed_planted_string->Raise(name(), flora->key);
    _spawn_flora->Raise(name(), PlantedFloraRequest{flora, position});
}

bool SeedController::IsEndless() const {
    const InventorySpace* tools = _shared_is_tools ? _shared_is_tools->Value() : nullptr;
    return tools && std::any_of(tools->slots.begin(), tools->slots.end(), [this](const auto& slot) {
               return slot->unlimited && _item_seed->IsSameAs(slot->item);
           });
}

bool SeedController::CanRemove() const {
    return IsEndless() || _shared_is_player->Value()->HasSpaceFor(_item_seed, 1);
}

void SeedController::Remove() {
    // The undo may come late, when the seed has already sprouted or the player's space has filled
    // up.
    if (has_left() || !CanRemove())
        return;
    if (!IsEndless())
        _shared_is_player->Value()->Add(_item_seed, 1);
    _item_seed->LevelDownAndReturnCostIA(1);
    ReturnSeed();
}

// Does its work once, however often it is called. Leave comes first because the steps after it
// call out to the worker and the manager: a call that comes back here then stops at the check, and
// UpdatePlotStatus can't offer the seed again.
void SeedController::ReturnSeed() {
    if (has_left())
        return;
    Leave();
    HideLooks();
    ReleaseWorker();
    StopAllRoutines();
    _return_seed_plot(this);
    _user_data_world_container->data->seeds.Remove(GetSaveKey());
    LeavePlot();
}

// --- The manager

void SeedManager::Started() {
    _object_pooler = object().Add<ObjectPoolerWorld>();
    _object_pooler->Setup(_controller_model, &object());
}

void SeedManager::SpawnItemSeedVector3(const Payload& payload) {
    // A payload of another type is ignored.
    if (const SeedRequest* request = payload.As<SeedRequest>())
        SpawnSeed(request->item, request->position);
}

SeedController* SeedManager::SpawnSeed(ItemSeed* item, Vec3 position) {
    SeedController* seed = Restore(item, position);
    // Sows at once, without a worker.
    if (seed && _auto_plant)
        seed->Interact();
    return seed;
}

// PlaceTile is the last check because it changes the grid. Whatever fails before it leaves nothing
// to undo, and no controller is taken from the pool until the cell is claimed.
SeedController* SeedManager::Restore(ItemSeed* item, Vec3 position) {
    if (!item)
        return nullptr;
    TilledPlotController* plot = FindTilledPlot(position);
    if (!plot) {
        Log::Warning(Format("{0} No tilled plot found at position ({1:F2}, {2:F2}, {3:F2})", name(), position.x,
                            position.y, position.z),
                     this);
        return nullptr;
    }
    if (!_tile_grid_manager->PlaceTile(position, 1, 1, _seed_tile))
        return nullptr;
    auto* seed = _object_pooler->Get(position)->Get<SeedController>();
    seed->object().SetLocalScale(1);
    _seed_controllers.push_back(seed);
    // The pace is settled here, by the number of plants at this moment; five or fewer make it
    // fast. Plants that come later don't slow this seed down.
    seed->Setup({this, &SeedManager::ReturnController}, item, plot, _active_flora->GetCount() < kFewPlants);
    seed->object().SetActive(true);
    return seed;
}

TilledPlotController* SeedManager::FindTilledPlot(Vec3 position) const {
    return TilledPlotController::Find(position, _tilled_plot_layer_mask);
}

void SeedManager::ReturnController(SeedController* seed) {
    _tile_grid_manager->ReplaceTileOfTypeAWithTypeB(_seed_tile, _tilled_land_tile, seed->object().position());
    std::erase(_seed_controllers, seed);
    // The delay keeps the controller out of the pool while ReturnSeed and Sprout, which go on
    // after this call, still use it.
    _object_pooler->ReturnAfterDelay(&seed->object(), return_delay);
}

// --- The loader

void SeedLoader::Created() {
    _execution_state->HasStarted(name(), {this, &SeedLoader::LoadSeeds});
}

void SeedLoader::LoadSeeds() {
    auto& saved = _user_data_world_container->data->seeds;
    // Goes through a copy, since a record may be removed on the way.
    for (auto records = saved.Value(); const auto& [key, record] : records) {
        ItemSeed* item = FindSeedItem(record.flora_data_key);
        if (!item) {
            // The record stays in the save, unlike that of a seed that can't be placed.
            Log::Warning(Format("{0} {1} is of the unknown seed {2}", name(), key, record.flora_data_key), this);
        } else if (SeedController* seed = _seed_manager->Restore(item, record.position.ToVector3())) {
            seed->Load(key, record);
        } else {
            Log::Warning(name() + " null seed controller due to bad placement", this);
            saved.Remove(key);
        }
    }
    // Reached with an empty save as well, so whoever waits for the seeds is not held up.
    _seeds_loaded->Raise(name());
    _execution_state->Complete(name());
}

ItemSeed* SeedLoader::FindSeedItem(const std::string& key) const {
    // The kinds come first: under the key of one, the items have the dug-up plant.
    const FloraData* kind = _valid_flora_datas->Find(key);
    // An item that isn't a seed becomes null through the cast, and LoadSeeds treats it as unknown.
    return dynamic_cast<ItemSeed*>(kind ? kind->item() : _items_reference->Get(key));
}

// --- Taps

void SeedInteractionManager::HandleObjectTapped(SeedController& seed, const InteractionModeAction& action) {
    if (!IsInteractionAllowed(seed))
        return;
    seed.OfferUndo(_undo_use_type, action);
    Select(seed);
}

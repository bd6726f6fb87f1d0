/*
 * Takes a plot from the marking of a cell to its return to the pool. The manager claims the cell
 * in the tile grid, sets up a pooled plot and lists it; the loader goes the same way and then lays
 * the saved state over the fresh plot. Interact starts a timed dig, whose finishing step changes
 * the state and tells the shared list through _status_changed. A plot that leaves gives up its
 * record and its worker first, and the manager's callback then frees the cell. A tap is offered to
 * a running minigame first, then to planting, then to the undo.
 */
#include "flora/soil/plots.h"

#include <algorithm>
#include <array>

#include "audio/sound.h"
#include "effects/particle_effects.h"
#include "engine/core/format.h"
#include "engine/physics/physics.h"
#include "flora/soil/planting_requests.h"
#include "framework/event_channels.h"
#include "framework/game_events_manager.h"
#include "framework/routines.h"
#include "gridmap/tile_grid_manager.h"
#include "inventory/inventory_requests.h"
#include "minigames/minigame.h"
#include "persistence/execution_states.h"
#include "persistence/records/flora_save_data.h"
#include "persistence/records/minigame_save_data.h"
#include "persistence/save_containers.h"
#include "tutorial/tutorial_state.h"
#include "worlds/skins.h"
#include "worlds/worlds.h"

ASSET_CLASS(TilledPlotControllers);

namespace {

// Placing and looking up both pass through here, so a difference in height can't keep a plot from
// being found. The x and z stay as given and are not moved to the middle of the cell.
Vec3 OnTheGround(Vec3 position) {
    return {position.x, 0.0001f, position.z};
}

}  // namespace

TilledPlotController* TilledPlotController::Find(Vec3 position, LayerSet layers) {
    // There is room for one hit, and that one decides, so the layers must keep out colliders that
    // don't belong to plots.
    std::array<Collider*, 1> found;
    return Physics::FindInSphere(position, 0.1f, layers, found) ? found[0]->object().Get<TilledPlotController>()
                                                                : nullptr;
}

void TilledPlotController::Setup(ReturnCallback return_tilled_plot, Callback<> status_changed, bool skip_minigame) {
    Arrive();
    // The object comes from a pool, so whatever its last use left behind has to be reset before
    // anything reads it.
    _tilled = _is_being_untilled = _is_being_interacted_on = ignore_standard_input = false;
    minigame_controller = nullptr;
    _return_tilled_plot = return_tilled_plot;
    _maturity_pct = 0;
    _till_duration_remaining = _till_duration;
    _current_object_in_plot = nullptr;
    // Listeners of an earlier plant must not hear about the new plot; the manager's own is put
    // back right after.
    _status_changed.Clear();
    _status_changed.Add(status_changed);
    _skin_controller->Load(_current_world->Value()->gameplay_data->tilled_plot_skin_manager, Vec3(0));
    SetVisualRepresentation();
    OfferToWorkers();

    if (skip_minigame || !_tilling_minigame)
        return;
    if (_tilling_minigame->CheckForMinigameSpawn())
        SpawnTillingMinigame(-1);
    else
        _tilling_minigame->RegisterMinigameSpawnAttempt();
}

void TilledPlotController::Load(const std::string& key, const TilledPlotSaveData& record) {
    object().SetName(key);
    // A record without time left counts as tilled even when its flag is off, so no worker is
    // needed for it.
    _tilled = record.tilled || record.time_tilling_remaining <= 0;
    _interactable = !_tilled;
    SetVisualRepresentation();
    if (_tilled)
        return;
    // Caps the saved time at a full dig: 5 becomes 2.8, while 1.2 stays 1.2.
    _till_duration_remaining = std::min(_till_duration, record.time_tilling_remaining);
    LoadMinigame();
}

void TilledPlotController::LoadMinigame() {
    const MinigameSaveData* record = _user_data_world_container->data->minigames.Value().Find(GetSaveKey());
    // The record must belong to this plot's kind of minigame. The clamp keeps a saved -0.5 from
    // being read as a call for a new game, which is what a time below 0 means to
    // SpawnTillingMinigame.
    if (record && _tilling_minigame && record->minigame_key == _tilling_minigame->id)
        SpawnTillingMinigame(std::max(record->time_remaining, 0.0f));
}

void TilledPlotController::SpawnTillingMinigame(float time_remaining) {
    _interactable = false;
    MinigameEvents& events = GameEventsManager::instance->minigame_events;
    if (time_remaining < 0)
        events.StartMinigame(_tilling_minigame->id, &object());
    else
        events.LoadMinigame(_tilling_minigame->id, time_remaining, &object());
}

void TilledPlotController::Save() {
    // Return has already removed the record of a plot that has left, and writing it again would
    // bring the plot back at the next load.
    if (!has_left())
        _user_data_world_container->data->tilled_plots.Set(GetSaveKey(),
                                                           {object().position(), _till_duration_remaining, _tilled});
}

const Sprite* TilledPlotController::icon() const {
    return _skin_controller->icon();
}

void TilledPlotController::SetVisualRepresentation() {
    _tilled_dirt->SetActive(_tilled);
    _tilled_dirt_outline->SetActive(!_tilled);
    // Also undoes the sinking that an earlier plant caused.
    SetSoilHeight(_unmatured_y_position);
}

void TilledPlotController::SetSoilHeight(float height) {
    Vec3 place = _tilled_dirt->local_position();
    _tilled_dirt->SetLocalPosition({place.x, height, place.z});
}

void TilledPlotController::Interact(const Completion& action_on_complete) {
    // There is work in two states: not tilled yet, or tilled and queued for untilling. A refused
    // caller still gets its answer, false, so it isn't left waiting.
    if (has_left() || _is_being_interacted_on || (_tilled && !_is_being_untilled))
        return action_on_complete(this, false);
    SetCompleteAction(action_on_complete);
    if (_is_being_untilled)
        UnTillPlot();
    else
        TillPlot();
}

void TilledPlotController::TillPlot(float duration) {
    // The soil shows from the start of the dig, but _tilled stays false until FinishTilling, so a
    // save made in between still holds an untilled plot.
    _tilled_dirt->SetActive(true);
    Dig(duration, &TilledPlotController::FinishTilling);
}

void TilledPlotController::TillPlot(const Completion& action_on_complete, float interact_time_override) {
    // This way in skips the checks of Interact, so the caller must know that the plot is free to
    // be tilled.
    SetCompleteAction(action_on_complete);
    TillPlot(interact_time_override);
}

// Shared by tilling and untilling, which differ in the finishing step. _is_being_interacted_on
// makes Interact refuse a second worker until that step clears it. The particles come halfway, at
// 1.4 seconds of a 2.8 second dig, and the finishing step gives them back.
void TilledPlotController::Dig(float duration, void (TilledPlotController::*finish)()) {
    _interactable = false;
    _is_being_interacted_on = true;
    _sound_tilling->Play();
    RoutineHelpers::DoAfterDelay(this, duration / 2, [this] { _effect_npc_till->SpawnParticleEffect(&object()); });
    FinishInteractionAfterDuration({this, finish}, duration);
}

void TilledPlotController::FinishTilling() {
    _effect_npc_till->ReturnParticleEffect(&object(), false);
    _is_being_interacted_on = false;
    // The state changes before the listeners run, so they already see a tilled plot; the worker's
    // completion comes last.
    _tilled = true;
    SetVisualRepresentation();
    _status_changed.Run();
    _tilled_plot->Raise(name());
    CompleteAction();
}

void TilledPlotController::QueueForUntilling() {
    if (!can_plant())
        return;
    // _tilled stays true while the plot waits, and this flag alone makes can_plant false. The time
    // goes back to the full 2.8 seconds, because a plot loaded half tilled may have kept less.
    _is_being_untilled = true;
    _till_duration_remaining = _till_duration;
    _tilled_dirt_outline->SetActive(true);
    OfferToWorkers();
}

void TilledPlotController::UnTillPlot() {
    if (occupied())
        CallOffUntilling();
    else
        Dig(GetInteractTime(), &TilledPlotController::FinishUnTilling);
}

void TilledPlotController::CallOffUntilling() {
    // A tilled plot that isn't queued has no work to offer, so both flags go off together.
    _is_being_untilled = _interactable = false;
    _tilled_dirt_outline->SetActive(false);
    ReleaseWorker();
}

void TilledPlotController::FinishUnTilling() {
    _effect_npc_till->ReturnParticleEffect(&object(), true);
    _is_being_interacted_on = false;
    _tilled = false;
    // Runs while the plot is still in the manager's list; Return takes it out afterwards.
    _status_changed.Run();
    Return(true);
}

bool TilledPlotController::RegisterObject(SceneObject* scene_object, const Callback<>& status_changed) {
    if (occupied())
        return false;
    _current_object_in_plot = scene_object;
    SetColliderActive(false);
    // Without its collider no worker would come to find that out.
    if (_is_being_untilled && !_is_being_interacted_on)
        CallOffUntilling();
    // The newcomer's listener is added after this, so it isn't told of its own arrival.
    // UnRegisterObject removes it before running the rest, for the same reason.
    _status_changed.Run();
    if (status_changed)
        _status_changed.Add(status_changed);
    return true;
}

bool TilledPlotController::UnRegisterObject(SceneObject* scene_object, const Callback<>& status_changed) {
    // Just the object that holds the plot can free it; a late call from an earlier one changes
    // nothing.
    if (!occupied() || _current_object_in_plot != scene_object)
        return false;
    _current_object_in_plot = nullptr;
    // A plot that has left may still be waiting for its soil to settle, and its collider must stay
    // off meanwhile.
    SetColliderActive(!has_left());
    _status_changed.Remove(status_changed);
    _status_changed.Run();
    return true;
}

// Sinks the soil in step with growth: 0 gives 0.06, 0.5 gives 0 and 1 gives -0.06, with anything
// beyond held at the ends. A repeated value is ignored, so it doesn't restart the animation. The
// old tween is killed first, or two would pull at the same soil.
void TilledPlotController::SetMaturityPercentage(float percentage, bool animate) {
    if (std::abs(percentage - _maturity_pct) < 0.00001f)
        return;
    _maturity_pct = percentage;
    _maturity_animation.Kill();
    float height = glm::mix(_unmatured_y_position, _matured_y_position, std::clamp(percentage, 0.0f, 1.0f));
    if (animate)
        _maturity_animation = Tweens::LocalY(*_tilled_dirt, height, PerSecond{1}).Eased(Ease::kLinear);
    else
        SetSoilHeight(height);
}

void TilledPlotController::Remove() {
    // Once the digging has begun it can't be called off, and the plot goes.
    if (_is_being_untilled && !_is_being_interacted_on)
        CallOffUntilling();
    else
        Return(true);
}

void TilledPlotController::Return(bool return_land) {
    if (has_left())
        return;
    // Comes before the wait below, so that a second Return ends at the check above and Save writes
    // no new record.
    Leave();
    _user_data_world_container->data->tilled_plots.Remove(GetSaveKey());
    ReleaseWorker();
    // Pooling the plot in mid-animation would let the tween move the soil of its next use.
    if (_maturity_animation.IsPlaying())
        StartRoutine(ReturnAfterAnimation(return_land));
    else
        ReturnTilledPlot(return_land);
}

Routine TilledPlotController::ReturnAfterAnimation(bool return_land) {
    co_await _maturity_animation;
    ReturnTilledPlot(return_land);
}

// --- The manager

void TilledPlotManager::Started() {
    _object_pooler = object().Add<ObjectPoolerWorld>();
    _object_pooler->Setup(_controller_model, &object());
}

void TilledPlotManager::SpawnTilledLandVector3(const Payload& payload) {
    const TillRequest* request = payload.As<TillRequest>();
    if (!request)
        return;
    if (request->untill) {
        if (TilledPlotController* plot = GetControllerAtPosition(request->position))
            plot->QueueForUntilling();
    } else if (SpawnTilledLand(request->position, false, false)) {
        // Raised for a newly marked cell, not for untilling or a refused placement.
        _tilled_plot_spawned->Raise(name());
    }
}

TilledPlotController* TilledPlotManager::SpawnTilledLand(Vec3 position, bool skip_minigame, bool force_auto_till) {
    bool tills_itself = force_auto_till || _auto_till;
    // A plot that tills itself gets no minigame, since its digging starts at once without a
    // worker.
    TilledPlotController* plot = Place(position, skip_minigame || tills_itself);
    if (plot && tills_itself)
        plot->Interact();
    return plot;
}

bool TilledPlotManager::IsValidPlacement(Vec3 position) const {
    const std::vector<Tile*>& valid = _valid_placement_tiles->value;
    return std::count(valid.begin(), valid.end(), _tile_grid_manager->tile_grid->GetTileAtPosition(position));
}

TilledPlotController* TilledPlotManager::Place(Vec3 position, bool skip_minigame) {
    position = OnTheGround(position);
    // Checked before PlaceTile, which changes the very tile that is looked at here.
    if (!IsValidPlacement(position)) {
        Log::Warning(name() + " Not a valid placement tile", this);
        return nullptr;
    }
    if (!_tile_grid_manager->PlaceTile(position, 1, 1, _tilled_land_tile))
        return nullptr;
    auto* plot = _object_pooler->Get(position)->Get<TilledPlotController>();
    if (!plot)
        return nullptr;
    plot->Setup({this, &TilledPlotManager::ReturnController},
                {this, [this] { _tilled_plot_controllers->value.InternalItemUpdated(); }}, skip_minigame);
    // Shown after Setup, so that it doesn't appear in the state of its last use.
    plot->object().SetActive(true);
    _tilled_plot_controllers->value.Add(plot);
    return plot;
}

TilledPlotController* TilledPlotManager::GetControllerAtPosition(Vec3 position) {
    position = OnTheGround(position);
    if (_tile_grid_manager->tile_grid->GetTileAtPosition(position) != _tilled_land_tile) {
        Log::Warning(name() + " Not a tilled tile, can't untill", this);
        return nullptr;
    }
    // The tile says that the cell is tilled land, not which plot lies there, so the list is
    // searched. The match is almost exact: a point elsewhere in the same cell finds nothing.
    for (TilledPlotController* plot : _tilled_plot_controllers->value)
        if (plot && glm::distance(plot->object().position(), position) < 0.00001f)
            return plot;
    return nullptr;
}

void TilledPlotManager::ReturnController(TilledPlotController* plot, bool restore_land) {
    // Without restore_land the tile is left alone, but the plot still goes from the list and back
    // to the pool.
    if (restore_land)
        _tile_grid_manager->RemoveTileType(plot->object().position(), 1, 1, _tilled_land_tile);
    _tilled_plot_controllers->value.Remove(plot);
    _object_pooler->Return(&plot->object());
}

void TilledPlotManager::TillAllTiles() {
    // The map is taken once, before the first plot is placed, so tiles changed during the walk
    // don't alter it.
    CellGrid<bool> buildable = _tile_grid_manager->GetValidBuildLocations();
    buildable.ForEachCell([&](Coord cell) {
        Vec3 position = _tile_grid_manager->grid().CoordToPosition(cell);
        if (buildable.At(cell) && _tile_grid_manager->IsIlluminated(cell) && IsValidPlacement(position))
            SpawnTilledLand(position, true, true);
    });
}

// --- The loader

void TilledPlotLoader::Created() {
    _execution_state->HasStarted(name(), {this, &TilledPlotLoader::LoadPlots});
}

void TilledPlotLoader::LoadPlots() {
    // The loop walks a copy, so it holds even if a plot changes the saved set on the way. A record
    // without room is logged and passed over, and loading still completes.
    for (auto records = _user_data_world_container->data->tilled_plots.Value(); const auto& [key, record] : records) {
        if (TilledPlotController* plot = _tilled_plot_manager->Restore(record.position.ToVector3()))
            plot->Load(key, record);
        else
            Log::Warning(Format("{0} No room for the saved plot {1}", name(), key), this);
    }
    _tilled_land_loaded->Raise(name());
    _execution_state->Complete(name());
}

// --- Taps

void TilledPlotInteractionManager::HandleObjectTapped(TilledPlotController& plot, const InteractionModeAction& action) {
    if (!IsInteractionAllowed(plot)) {
        Deselect();
    } else if (plot.minigame_controller) {
        plot.minigame_controller->OnObjectSelected(&plot.object());
    } else if (plot.can_plant()) {
        InventoryContextualItem offer(_inventory_item_use_type, plot.object(), true);
        // While the undo is barred, the offer is narrowed to one item type.
        if (!IsUndoAllowed())
            offer.type = _item_type_until_undo;
        Announce(offer, action);
        Select(plot);
    } else if (plot.IsInteractable() && IsUndoAllowed()) {
        plot.OfferUndo(_undo_use_type, action);
    }
}

bool TilledPlotInteractionManager::IsUndoAllowed() const {
    // Any one of three is enough: no tutorial state is set, it has been completed, or this world
    // doesn't restrict actions.
    return !_allow_undo_after_tutorial_state || _allow_undo_after_tutorial_state->has_completed ||
           !_world_container->Value()->gameplay_data->restrict_actions_based_on_tutorial;
}

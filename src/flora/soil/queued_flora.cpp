/*
 * Lets a plant wait on its cell, drawn in an outline material, until a worker plants it or the
 * player takes it back. The manager claims the cell, then joins a pooled controller with a pooled
 * model; the loader uses the same path for saved records. Planting and taking back both end in
 * Return, which restores the model's materials and has the manager release cell, model and
 * controller. Planting then raises the request for the real plant, while taking back puts the item
 * in the inventory beforehand.
 */
#include "flora/soil/queued_flora.h"

#include "engine/core/format.h"
#include "engine/render/mesh_renderer.h"
#include "flora/kinds/catalogue.h"
#include "flora/kinds/flora_models.h"
#include "flora/plants/flora_requests.h"
#include "flora/soil/planting_requests.h"
#include "flora/soil/plots.h"
#include "framework/event_channels.h"
#include "framework/object_pools.h"
#include "gridmap/tile_grid_manager.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "persistence/execution_states.h"
#include "persistence/records/flora_save_data.h"
#include "persistence/save_containers.h"

void QueuedFloraController::Setup(FloraData* kind, SceneObject* visual_model, ReturnCallback return_queued_flora) {
    flora_data = kind;
    _return_queued_flora = return_queued_flora;
    _visual_game_object = visual_model;
    visual_model->SetLocalPosition(_ghost_position);
    visual_model->SetLocalScale(kind->start_scale());
    visual_model->SetActive(true);
    if (auto* looks = visual_model->GetBelow<FloraModelController>(true))
        looks->SetActive(false);

    // There may be no plot here. What is found decides in ReturnFlora whether the cell becomes
    // tilled land again.
    LieOn(TilledPlotController::Find(object().position(), _tilled_plot_layer_mask));

    _reverting_material_dict.clear();
    for (MeshRenderer* renderer : visual_model->GetAllBelow<MeshRenderer>(true)) {
        // Each original is noted before the outline replaces it, because the model goes back to a
        // pool and must not keep the outline.
        _reverting_material_dict.emplace_back(renderer, renderer->shared_material());
        renderer->SetMaterial(_outline_material);
    }
}

void QueuedFloraController::Load(const std::string& key, const QueuedFloraSaveData&) {
    object().SetName(key);
}

void QueuedFloraController::Save() {
    if (!has_left())
        _user_data_world_container->data->queued_flora.Set(GetSaveKey(), {flora_data->key, object().position()});
}

float QueuedFloraController::Cost() const {
    // Converted before halving, so a rank value of 5 costs 2.5 and not 2.
    return float(flora_data->rank_value()) / 2;
}

float QueuedFloraController::GetInteractTime() const {
    return InteractTimeFor(flora_data->time_to_sprout_seed());
}

void QueuedFloraController::Interact(const Completion& action_on_complete) {
    if (BeginPlanting(action_on_complete))
        FinishInteractionAfterDuration({this, &QueuedFloraController::FinishInteract}, GetInteractTime());
}

void QueuedFloraController::FinishInteract() {
    // Kind and place are taken down before Return hands this controller back to its pool.
    PlantedFloraRequest request{flora_data, object().position()};
    Return();  // first, so that its cell and its plot are free for the plant
    _spawn_flora->Raise(name(), request);
    ReleaseWorker();
}

bool QueuedFloraController::CanRemove() const {
    return _shared_is_player->Value()->HasSpaceFor(flora_data->item_flora(), 1);
}

void QueuedFloraController::Remove() {
    // A plant that has left can't be given out twice, and one that finds no space in the inventory
    // stays where it is.
    if (has_left() || !CanRemove())
        return;
    _shared_is_player->Value()->Add(flora_data->item_flora(), 1);
    Return();
    ReleaseWorker();
}

// The order matters. The materials are restored while the model is still held, and the exchange
// empties _visual_game_object so that it is handed back once. LeavePlot comes last because
// ReturnFlora still asks for the plot.
void QueuedFloraController::Return() {
    Leave();
    RevertToOriginalMaterials();
    _return_queued_flora(this, std::exchange(_visual_game_object, nullptr));
    _user_data_world_container->data->queued_flora.Remove(GetSaveKey());
    LeavePlot();
}

void QueuedFloraController::RevertToOriginalMaterials() {
    // The list is emptied as it is taken, so a second call does nothing; a renderer that is gone
    // by now is skipped.
    for (const auto& [renderer, material] : std::exchange(_reverting_material_dict, {}))
        if (renderer)
            renderer->SetMaterial(material);
}

// --- The manager

void QueuedFloraManager::Started() {
    _object_pooler = object().Add<ObjectPoolerWorld>();
    _object_pooler->Setup(_controller_model, &object());
}

void QueuedFloraManager::SpawnQueuedFloraDataVector3(const Payload& payload) {
    if (const ReplantRequest* request = payload.As<ReplantRequest>())
        SpawnQueuedFlora(request->flora_data, request->position);
}

QueuedFloraController* QueuedFloraManager::SpawnQueuedFlora(FloraData* flora_data, Vec3 position) {
    QueuedFloraController* queued = Restore(flora_data, position);
    // With _auto_plant on, planting begins at once without a worker. Restore leaves this out, so
    // loaded plants wait as they did before.
    if (queued && _auto_plant)
        queued->Interact();
    return queued;
}

QueuedFloraController* QueuedFloraManager::Restore(FloraData* flora_data, Vec3 position) {
    // The kind is checked first, so no cell is claimed for a plant that can't be made.
    if (!flora_data || !_tile_grid_manager->PlaceTile(position, 1, 1, _flora_tile))
        return nullptr;
    auto* queued = _object_pooler->Get(position)->Get<QueuedFloraController>();
    SceneObject* visual_model = ObjectPoolerDispatcher::GetPooler(flora_data->GetModel())->Get(&queued->object());
    queued->Setup(flora_data, visual_model, {this, &QueuedFloraManager::ReturnFlora});
    queued->object().SetActive(true);
    _queued_flora_controllers.push_back(queued);
    return queued;
}

void QueuedFloraManager::ReturnFlora(QueuedFloraController* controller, SceneObject* visual_model) {
    Vec3 position = controller->object().position();
    // The plant's tile has to go before the tilled one can take the cell again.
    _tile_grid_manager->RemoveTileType(position, 1, 1, _flora_tile);
    if (controller->tilled_plot())
        _tile_grid_manager->PlaceTile(position, 1, 1, _tilled_land_tile);
    std::erase(_queued_flora_controllers, controller);
    if (visual_model)
        visual_model->Get<PooledObjectController>()->Return();
    _object_pooler->Return(&controller->object());
}

// --- The loader

void QueuedFloraLoader::Created() {
    _execution_state->HasStarted(name(), {this, &QueuedFloraLoader::LoadQueuedFlora});
}

void QueuedFloraLoader::LoadQueuedFlora() {
    for (auto records = _user_data_world_container->data->queued_flora.Value(); const auto& [key, record] : records) {
        FloraData* kind = _valid_flora_datas->Find(record.flora_data_key);
        // An unknown kind is caught before Restore, so it gets its own warning. Neither failure
        // stops the loop, and the state is completed even if no record could be used.
        if (!kind)
            Log::Warning(Format("{0} {1} is of the unknown kind {2}", name(), key, record.flora_data_key), this);
        else if (auto* queued = _queued_flora_manager->Restore(kind, record.position.ToVector3()))
            queued->Load(key, record);
        else
            Log::Warning(Format("{0} No room for the waiting plant {1}", name(), key), this);
    }
    _queued_flora_loaded->Raise(name());
    _execution_state->Complete(name());
}

// --- Taps

const Sprite* QueuedFloraInteractionManager::GetSprite(QueuedFloraController& queued) {
    return queued.flora_data->flora_type->icon();
}

void QueuedFloraInteractionManager::HandleObjectTapped(QueuedFloraController& queued,
                                                       const InteractionModeAction& action) {
    if (IsInteractionAllowed(queued))
        queued.OfferUndo(_queued_flora_interaction_type, action);
    // Selected even while no undo can be offered.
    Select(queued);
}

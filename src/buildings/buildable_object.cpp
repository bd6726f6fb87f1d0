/*
 * Takes a building from its pool to the garden and back. Load makes its own copy of the building
 * type, reads its saved state, fetches the model and hides both; Reveal later changes their layer,
 * and Destroy removes the saved entries and returns model and object to their pools. The kinds at
 * the end extend Load and set _is_loaded, without which neither save method writes anything.
 */
#include "buildings/buildable_object.h"

#include "audio/sound.h"
#include "buildings/highlights.h"
#include "engine/data/asset_copies.h"
#include "engine/scene/tween.h"
#include "framework/garden_layers.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "input/outlines.h"
#include "workers/collision_manager.h"

ASSET_CLASS(BuildableObjects);
ASSET_CLASS(SharedDailyQuestBuildingController);

Collider* BuildableObject::collider() const {
    return object().Get<BoxCollider>();
}

// --- Its life

void BuildableObject::Load(BuildingData* data) {
    building_data = data;
    // GetSaveKey reads building_type, the model is chosen by the loaded type, and SetHidden needs
    // the display object that UpdateModelBasedOnLevel fetches, so these steps keep their order.
    building_type = AssetCopies::For(*this, data->type);
    building_type->Load(_user_data_world_container, GetSaveKey());
    UpdateModelBasedOnLevel();
    SetHidden();
    RoutineHelpers::DoAfterDelay(this, 0.1f, [this] { SetCollisionManagerActive(false); });
}

void BuildableObject::Setup() {
    if (_highlight_square)
        _highlight_square->SetActive(false);
    ShowHighlight(false);
}

void BuildableObject::Reveal(float delay, bool is_loading) {
    // The flag goes up before the delay is over, so a second call does nothing until SetHidden
    // clears it.
    if (std::exchange(_revealed, true))
        return;
    if (is_loading)
        return SetLayersForReveal();
    RoutineHelpers::DoAfterDelay(this, delay, [this] {
        PopAnimation();
        SetLayersForReveal();
    });
}

void BuildableObject::Destroy() {
    building_type->Remove(_user_data_world_container, GetSaveKey());
    _user_data_world_container->data->buildings.Remove(BuildingDictKey());
    on_destroy();
    // After on_destroy, so that listeners still hear it, and before SetRotation(0), so that they
    // don't hear the reset.
    ClearListeningObjects();
    // The next one to take this object from the pool starts afresh.
    _is_loaded = false;
    SetRotation(0);
    ReturnDisplayObject();
    object().Get<PooledObjectController>()->Return();
}

void BuildableObject::ClearListeningObjects() {
    on_destroy.Clear();
    on_move.Clear();
    on_rotate.Clear();
}

// --- Its place

void BuildableObject::Move(Vec3 position) {
    if (building_data->type->sound)
        building_data->type->sound->Play();
    object().SetPosition(position);
    on_move();
}

void BuildableObject::SetRotation(int rotation) {
    // Brings the angle into 0 to 359, as % keeps the sign: -90 becomes -90 + 360 = 270, and 450
    // becomes 90.
    _rotation = (rotation % 360 + 360) % 360;
    object().SetEuler({0, _rotation, 0});
    on_rotate();
}

void BuildableObject::SetCollisionManagerActive(bool status) {
    if (auto* collisions = object().GetBelow<CollisionManager>(true))
        collisions->object().SetActive(status);
    else
        Log::Warning(name() + " no collision manager found", this);
}

// --- Its look

void BuildableObject::ShowHighlight(bool active, bool override_clear_other_highlights,
                                    bool clear_other_highlights_override) {
    // Without the override an outline that goes off leaves the others alone, since the last
    // argument is then active itself.
    if (Collider* shape = collider())
        _line_renderer_highlight_manager->SetHighlight(
            object(), *shape, active ? HighlightState::NeutralSelection : HighlightState::Off,
            override_clear_other_highlights ? clear_other_highlights_override : active);
}

void BuildableObject::UpdateModelBasedOnLevel() {
    UpdateDisplayObject(building_type->GetModel(), object());
}

void BuildableObject::UpdateDisplayObject(const Template* new_model, SceneObject& parent) {
    if (_display_object && _display_object->made_from() == new_model)
        return;
    ReturnDisplayObject();
    _display_object = ObjectPoolerDispatcher::GetPooler(new_model)->Get(&parent);
    _display_object->SetEuler({0, _rotation, 0});
    // The model takes on the building's layer, so one that is swapped while hidden stays hidden.
    _display_object->SetLayerBelow(object().layer());
    _display_object->SetActive(true);
    PopAnimation();
}

void BuildableObject::ReturnDisplayObject() {
    if (!_display_object)
        return;
    _pop.Complete();  // or the model would stay too large, and its footprint with it
    std::exchange(_display_object, nullptr)->Get<PooledObjectController>()->Return();
}

void BuildableObject::SetHidden() {
    _revealed = false;
    _display_object->SetLayerBelow(kHiddenLayer);
    object().SetLayer(kHiddenLayer);
}

void BuildableObject::SetLayersForReveal() {
    _display_object->SetLayerBelow(kBasesLayer);
    object().SetLayer(kBasesLayer);
}

void BuildableObject::PopAnimation() {
    // Ends a pop that still runs, so that the next starts from the model's resting size.
    _pop.Complete();
    _pop = Tweens::PunchScale(*_display_object, Vec3(0.1f), 0.4, 2, 1);
}

// --- Saving

void BuildableObject::Save() {
    if (!_is_loaded)
        return;
    // The type's state goes under GetSaveKey, the type's key for a unique building, and the place
    // under BuildingDictKey, the name.
    building_type->Save(_user_data_world_container, GetSaveKey());
    _user_data_world_container->data->buildings.Set(BuildingDictKey(),
                                                    {GetTemplateKey(), Vector3Simple(object().position()), _rotation});
}

void BuildableObject::SavePrestige() {
    if (_is_loaded && building_type->is_prestige_resistant)
        building_type->SavePrestige(_user_data_prestige, GetSaveKey());
}

// --- All of them

int BuildableObjects::GetNumActiveByBuildingData(const BuildingData* building_data) const {
    return int(std::count_if(value.begin(), value.end(), [=](const Ref<BuildableObject>& building) {
        return building && building->building_data == building_data;
    }));
}

// Compares the type in the data, since building_type is each building's own copy. Different data
// that share a type count together here.
int BuildableObjects::CountOfKind(const BuildingType* type) const {
    return int(std::count_if(value.begin(), value.end(), [=](const Ref<BuildableObject>& building) {
        return building && building->building_data->type == type;
    }));
}

BuildableObject* BuildableObjects::FirstOfKind(const BuildingType* type) const {
    for (BuildableObject* building : value)
        if (building && building->building_data->type == type)
            return building;
    return nullptr;
}

// --- Kinds

void DecorationController::Load(BuildingData* data) {
    BuildableObject::Load(data);
    Setup();
    _is_loaded = true;
}

void UpgradeableBuildingController::Load(BuildingData* data) {
    BuildableObject::Load(data);
    Setup();
    // Throws std::bad_cast if the copy is no BuildingTypeUpgradeable, so a wrong asset fails on
    // loading.
    building_type_upgradeable = &dynamic_cast<BuildingTypeUpgradeable&>(*building_type);
    _highlight_controller->Setup(building_type);
    _is_loaded = true;
    _highlight_controller->DetermineUpgradeHighlightStatus();
}

// Raises no level itself: the new level must already be in building_type, from which the model is
// chosen, and the listeners run once it has changed.
void UpgradeableBuildingController::LevelUp() {
    UpdateModelBasedOnLevel();
    _action_on_status_changed();
    _building_upgraded->Raise(name(), building_type->key);
    if (building_type->building_controller_upgraded)
        building_type->building_controller_upgraded->Raise(name());
    on_leveL_up();
}

void UpgradeableBuildingController::ShowManagementPanel() {
    if (building_type->show_management_panel)
        building_type->show_management_panel->Raise(name(), this);
}

void DailyQuestBuildingController::Load(BuildingData* data) {
    UpgradeableBuildingController::Load(data);
    // Shared last, when the building has its state and its model.
    _shared_daily_quest_building_controller->SetValue(this);
}

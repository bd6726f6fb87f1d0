/*
 * Keeps a currency's stock spread over storage jars and shows how full they are. Each jar holds an
 * amount up to the capacity of its level and hands back what it couldn't take or give. The manager
 * keeps the list of jars, sets the currency's maximum to their total capacity and passes gains and
 * purchases on to them. Jars that register during loading are only listed; BuildingsLoaded then
 * sums, subscribes and fills them.
 */
#include "buildings/storage.h"

#include "buildings/highlights.h"
#include "economy/currency.h"
#include "engine/render/material.h"
#include "framework/event_channels.h"
#include "workers/stats.h"

ASSET_CLASS(ResourceStorageControllers);

void ResourceStorageController::Load(BuildingData* data) {
    BuildableObject::Load(data);
    building_type_storage = &dynamic_cast<BuildingTypeStorage&>(*building_type);
    Setup();
    upgradeAvailableHighlightController->Setup(building_type);
    // Raised only after the storage type, stats and highlight are set up, because
    // RegisterController may raise the new jar's level at once, which uses all three.
    _resource_storage_controller_register->Raise(name(), this);
    upgradeAvailableHighlightController->DetermineUpgradeHighlightStatus();
    _is_loaded = true;
}

void ResourceStorageController::Setup() {
    BuildableObject::Setup();
    RefreshStats();
    // A jar starts empty; BuildingsLoaded pours the currency's amount back in.
    curr_resource_value = 0;
}

void ResourceStorageController::Sell() {
    _resource_storage_controller_deregister->Raise(name(), this);
}

// A saved jar whose cell is taken has been counted already.
void ResourceStorageController::Destroy() {
    Sell();
    BuildableObject::Destroy();
}

void ResourceStorageController::UpdateLevel(int level) {
    // Both values are loaded before LevelUp, which reads the capacity anew and then tells the
    // manager to sum it. NotifyLevelUp isn't called, so matching the other jars is not announced
    // as an upgrade.
    building_type_storage->ia_level()->LoadCascade(level);
    building_type_storage->ia_storage_capacity()->LoadCascade(level);
    LevelUp();
}

void ResourceStorageController::LevelUp() {
    Refresh();
    _action_on_status_changed();
}

void ResourceStorageController::NotifyLevelUp() {
    _building_upgraded->Raise(name(), building_type->key);
    _resource_storage_controller_upgraded->Raise(name());
}

void ResourceStorageController::Refresh() {
    RefreshStats();
    UpdateModelBasedOnLevel();
    upgradeAvailableHighlightController->DetermineUpgradeHighlightStatus();
}

void ResourceStorageController::RefreshStats() {
    stats_controller->capacity->Setup(float(building_type_storage->ia_storage_capacity()->curr_value()));
}

float ResourceStorageController::capacity() const {
    return stats_controller->capacity->current_value();
}

// Returns what didn't fit: with 80 of 100 held, adding 50 fills the jar and returns 30.
float ResourceStorageController::AddResource(float value) {
    const float offered = curr_resource_value + value;
    curr_resource_value = std::min(capacity(), offered);
    return offered - curr_resource_value;
}

// Returns what is still owed: asked for 50 with 30 held, it gives 30 and returns 20.
float ResourceStorageController::RemoveResource(float value) {
    const float taken = std::min(curr_resource_value, value);
    curr_resource_value -= taken;
    return value - taken;
}

// --- All jars together

namespace {

const MaterialValue kFill("_Fill");

}  // namespace

float ResourceStorageManager::total_capacity() const {
    float total = 0;
    for (ResourceStorageController* jar : _controllers->value)
        total += jar->capacity();
    return total;
}

void ResourceStorageManager::RegisterController(const Payload& my_object) {
    auto* jar = my_object.As<ResourceStorageController>();
    if (!jar)
        return;
    _controllers->value.Add(jar);
    jar->SetOnStatusChangedAction({this, [this] { _controllers->value.InternalItemUpdated(); }});
    on_change();
    if (!is_loaded)
        return;
    // A jar added later joins at the highest level. It is in the list itself, so it is never
    // lowered: beside jars of level 3 a new one of level 1 goes to 3.
    int highest = 0;
    for (ResourceStorageController* other : _controllers->value)
        highest = std::max(highest, other->level());
    if (jar->level() != highest)
        jar->UpdateLevel(highest);
    ControllerUpdated();
}

void ResourceStorageManager::DeregisterController(const Payload& my_object) {
    auto* jar = my_object.As<ResourceStorageController>();
    if (!jar)
        return;
    _controllers->value.Remove(jar);
    jar->SetOnStatusChangedAction({});
    on_change();
    if (is_loaded)
        ControllerUpdated();
}

void ResourceStorageManager::ControllerUpdated() {
    // The maximum comes first, as the fill is measured against it.
    _currency_to_effect->SetMaxValue(total_capacity());
    UpdateMaterialFill();
}

// Meant to run once per load, as it pours the whole amount into jars that must still be empty.
void ResourceStorageManager::BuildingsLoaded() {
    ControllerUpdated();
    _controllers->value.OnInternalItemUpdated.Add(this, &ResourceStorageManager::ControllerUpdated);
    _currency_to_effect->on_currency_added.Add(this, &ResourceStorageManager::AddResource);
    _currency_to_effect->on_currency_purchased.Add(this, &ResourceStorageManager::RemoveResource);
    _currency_to_effect->on_currency_changed.Add(this, &ResourceStorageManager::UpdateMaterialFill);
    AddResource(_currency_to_effect->Value);
    is_loaded = true;
}

// Fills in list order: 150 into two empty jars of 100 gives 100 and 50. What no jar can hold is
// dropped here.
void ResourceStorageManager::AddResource(double value) {
    float left = float(value);
    for (int jar = 0; jar < _controllers->value.Count() && left > 0; ++jar)
        left = _controllers->value[jar]->AddResource(left);
}

void ResourceStorageManager::RemoveResource(double value) {
    float left = float(value);
    // Goes backwards, so the jar filled last empties first: taking 70 from 100 and 50 leaves 80
    // and 0.
    for (int jar = _controllers->value.Count() - 1; jar >= 0 && left > 0; --jar)
        left = _controllers->value[jar]->RemoveResource(left);
}

void ResourceStorageManager::UpdateMaterialFill() {
    // Without capacity there is nothing to measure against, so the fill is 0. Overfull stock shows
    // up to 1.5.
    const double fullness = _currency_to_effect->max_value() > 0 ? _currency_to_effect->pct_full() : 0;
    _fill_material->Set(kFill, float(std::clamp(fullness, 0.0, 1.5)));
}

void ResourceStorageManager::Destroyed() {
    // Otherwise the last fill would linger on the material.
    _fill_material->Set(kFill, 1.0f);
}

/*
 * Looks again and again whether a building has something to offer, and switches its particle
 * effects when the answer changes. Enabling starts the looking, Setup hands over the building's
 * kind, and the subclasses answer from its level, its price and, for storage, the tutorial.
 * Controllers that list each other settle by priority which one shows. Looking may begin before
 * Setup, so the answers must cope with a kind that is still null.
 */
#include "buildings/highlights.h"

#include "buildings/building_types.h"
#include "economy/currency.h"
#include "effects/particle_effects.h"
#include "framework/routines.h"
#include "input/external_data.h"
#include "tutorial/tutorial_state.h"
#include "worlds/worlds.h"

// Enabled calls this and a Setup may call it again, so the flag keeps a second timer from starting
// beside the first.
void BuildingHighlightController::SubscribeToCurrencies() {
    if (!std::exchange(_subscribed_to_currencies, true))
        _check_routine = RoutineHelpers::DoEvery(this, 0.25f, [this] { DetermineUpgradeHighlightStatus(); });
}

void BuildingHighlightController::UnsubscribeFromCurrencies() {
    _check_routine.Stop();
    _subscribed_to_currencies = false;
}

// When SetHighlightActive gives way to another controller, the flag stays false and the next look
// tries again. That is how this one appears once the other has gone out.
void BuildingHighlightController::DetermineUpgradeHighlightStatus() {
    const bool is_available = UpgradeIsAvailable();
    if (is_available != _upgrade_highlight_active)
        is_available ? SetHighlightActive() : SetHighlightInactive();
}

void BuildingHighlightController::SetInactiveIfPriorityIsHigher(int value) {
    if (_upgrade_highlight_active && priority < value)
        SetHighlightInactive();
}

// The first loop must finish before anything is switched off, because one active rival of equal or
// higher priority calls it all off. With priority 5, an active 5 or 7 makes it return, while an
// active 3 is put out by the second loop.
void BuildingHighlightController::SetHighlightActive() {
    for (BuildingHighlightController* other : _other_highlight_controllers)
        if (other->highlight_is_active() && other->priority >= priority)
            return;
    for (BuildingHighlightController* other : _other_highlight_controllers)
        other->SetInactiveIfPriorityIsHigher(priority);
    for (ParticleEffectDataTemplate* effect : _effects_on_upgrade_valid)
        effect->SpawnParticleEffect(&object());
    _upgrade_highlight_active = true;
}

void BuildingHighlightController::SetHighlightInactive() {
    for (ParticleEffectDataTemplate* effect : _effects_on_upgrade_valid)
        effect->ReturnParticleEffect(&object(), false);
    _upgrade_highlight_active = false;
}

// --- Levels that can be paid for

void BuildingUpgradeAvailableHighlightController::Setup(BuildingType*) {
    Log::Warning(name() + " is using the default Setup method.", this);
}

bool BuildingUpgradeAvailableHighlightController::UpgradeIsAvailable() {
    Log::Message(name() + " is using the default UpgradeIsAvailable method.", this);
    return false;
}

void BuildingUpgradeableUpgradeAvailableHighlightController::Setup(BuildingType* building_type) {
    auto* upgradeable = dynamic_cast<BuildingTypeUpgradeable*>(building_type);
    if (!upgradeable)
        return;
    _building_type_upgradeable = upgradeable;
    SubscribeToCurrencies();
    DetermineUpgradeHighlightStatus();
}

bool BuildingUpgradeableUpgradeAvailableHighlightController::UpgradeIsAvailable() {
    const BuildingTypeUpgradeable* type = _building_type_upgradeable;
    return type && type->CanLevelUp() && type->Enough() &&
           type->ia_level()->curr_value() < type->GetMaxUpgradeLevel().first;
}

void BuildingIdleIncomeUpgradeAvailableHighlightController::Setup(BuildingType* building_type) {
    if (dynamic_cast<BuildingTypeIdleIncome*>(building_type))
        BuildingUpgradeableUpgradeAvailableHighlightController::Setup(building_type);
}

// --- Jars

void ResourceStorageUpgradeAvailableHighlightController::Setup(BuildingType* building_type) {
    if (auto* storage = dynamic_cast<BuildingTypeStorage*>(building_type))
        _building_type_storage = storage;
}

bool ResourceStorageUpgradeAvailableHighlightController::UpgradeIsAvailable() {
    if (!_building_type_storage)
        return false;
    const IdleAttribute& level = *_building_type_storage->ia_level();
    // The tutorial is asked last, once the level can be paid for, since a yes from it also ends
    // the listening.
    return level.CanLevelUp() && _lumen->Enough(level.next_cost()) && TutorialIsProgressedFarEnough();
}

bool ResourceStorageUpgradeAvailableHighlightController::TutorialIsProgressedFarEnough() {
    if (_curr_world->Value()->gameplay_data->restrict_actions_based_on_tutorial && !_external_data->disable_tutorial &&
        !HasReachedRequiredState())
        return false;
    StopListeningForTutorial();
    return true;
}

// Without a required state there is nothing to wait for. An empty status dictionary counts as not
// reached, even if the state is already marked as entered.
bool ResourceStorageUpgradeAvailableHighlightController::HasReachedRequiredState() const {
    if (!_tutorial_state_required)
        return true;
    auto is_marked_in = [this](SharedDictionaryStringBool* marks) {
        const bool* mark = marks->Value().Find(_tutorial_state_required->key);
        return mark && *mark;
    };
    if (_tutorial_state_status->Value().empty())
        return false;
    return is_marked_in(_tutorial_state_status) ||
           (_active_tutorial_states->value.Contains(_tutorial_state_required) && is_marked_in(_tutorial_state_entered));
}

void ResourceStorageUpgradeAvailableHighlightController::Enabled() {
    BuildingHighlightController::Enabled();
    if (TutorialIsProgressedFarEnough())
        return;
    // A no from the check above means that a required state is set, so it needs no null check
    // here.
    _tutorial_state_required->OnStateStart.Add(this, &BuildingHighlightController::DetermineUpgradeHighlightStatus);
    _listening_for_tutorial_state_entrance = true;
}

void ResourceStorageUpgradeAvailableHighlightController::Disabled() {
    BuildingHighlightController::Disabled();
    StopListeningForTutorial();
}

// Runs after each passed check as well as on disabling. The flag lets Remove through only if
// Enabled has added the listener, and so a null state is never touched.
void ResourceStorageUpgradeAvailableHighlightController::StopListeningForTutorial() {
    if (std::exchange(_listening_for_tutorial_state_entrance, false))
        _tutorial_state_required->OnStateStart.Remove(this,
                                                      &BuildingHighlightController::DetermineUpgradeHighlightStatus);
}

// A building sparkles when something can be done there. Of several reasons on one building only the weightiest shows.
#pragma once

#include <vector>

#include "engine/scene/routine.h"
#include "engine/scene/scene_object.h"
#include "framework/shared_collections.h"

class BuildingType;
class BuildingTypeIdleIncome;
class BuildingTypeStorage;
class BuildingTypeUpgradeable;
class Currency;
class ExternalData;
class ParticleEffectDataTemplate;
class TutorialStateData;
class WorldContainer;

class BuildingHighlightController : public Component {
public:
    int priority = 5;                                                    // of two equal ones, the one that shows stays
    std::vector<ParticleEffectDataTemplate*> _effects_on_upgrade_valid;  // they must loop
    std::vector<Ref<BuildingHighlightController>> _other_highlight_controllers;

    bool highlight_is_active() const { return _upgrade_highlight_active; }

    // In between it looks four times a second.
    virtual void SubscribeToCurrencies();
    virtual void UnsubscribeFromCurrencies();
    virtual void DetermineUpgradeHighlightStatus();
    virtual bool UpgradeIsAvailable() = 0;
    void SetInactiveIfPriorityIsHigher(int value);

protected:
    void Enabled() override { SubscribeToCurrencies(); }
    void Disabled() override { UnsubscribeFromCurrencies(); }

private:
    void SetHighlightActive();
    void SetHighlightInactive();

    bool _upgrade_highlight_active = false;
    bool _subscribed_to_currencies = false;
    Routine _check_routine;
};

// The next level can be paid for.
class BuildingUpgradeAvailableHighlightController : public BuildingHighlightController {
public:
    // With the building's own copy of its kind. One of a kind that it doesn't know is ignored.
    virtual void Setup(BuildingType* building_type);
    bool UpgradeIsAvailable() override;
};

class BuildingUpgradeableUpgradeAvailableHighlightController : public BuildingUpgradeAvailableHighlightController {
public:
    void Setup(BuildingType* building_type) override;
    bool UpgradeIsAvailable() override;

private:
    BuildingTypeUpgradeable* _building_type_upgradeable = nullptr;
};

class BuildingIdleIncomeUpgradeAvailableHighlightController
    : public BuildingUpgradeableUpgradeAvailableHighlightController {
public:
    void Setup(BuildingType* building_type) override;
};

// Keeps quiet until the tutorial has come to the jar.
class ResourceStorageUpgradeAvailableHighlightController : public BuildingUpgradeAvailableHighlightController {
public:
    Currency* _lumen = nullptr;
    ExternalData* _external_data = nullptr;
    WorldContainer* _curr_world = nullptr;
    NEEDS(_lumen, _external_data, _curr_world);
    // Asked only in a world that has a tutorial.
    TutorialStateData* _tutorial_state_required = nullptr;
    SharedDictionaryStringBool* _tutorial_state_status = nullptr;
    SharedDictionaryStringBool* _tutorial_state_entered = nullptr;
    SharedObservableList<TutorialStateData*>* _active_tutorial_states = nullptr;

    void Setup(BuildingType* building_type) override;
    bool UpgradeIsAvailable() override;
    bool TutorialIsProgressedFarEnough();

protected:
    void Enabled() override;
    void Disabled() override;

private:
    bool HasReachedRequiredState() const;
    void StopListeningForTutorial();

    BuildingTypeStorage* _building_type_storage = nullptr;
    bool _listening_for_tutorial_state_entrance = false;
};

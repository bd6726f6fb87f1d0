// Buildings that stand in the garden. Each is a pooled object with the model of its level below it; its name is its key
// in the saves, and workers know their house by it.
#pragma once

#include <string>

#include "buildings/building_data.h"
#include "engine/scene/tween.h"

class BuildableObjects;
class BuildingUpgradeAvailableHighlightController;
class Collider;
class LineRendererHighlightManager;

class BuildableObject : public Component {
public:
    BuildingData* building_data = nullptr;
    BuildingType* building_type = nullptr;  // its own copy. Two are of one kind when their data's type is the same.
    Action<> on_destroy, on_move, on_rotate;
    Ref<SceneObject> _highlight_square;  // may be none
    LineRendererHighlightManager* _line_renderer_highlight_manager = nullptr;
    UserDataWorldContainer* _user_data_world_container = nullptr;
    UserDataWorldContainer* _user_data_prestige = nullptr;
    NEEDS(_line_renderer_highlight_manager, _user_data_world_container, _user_data_prestige);

    SceneObject* display_object() const { return _display_object; }
    Collider* collider() const;  // by which it is tapped
    bool revealed() const { return _revealed; }
    int rotation() const { return _rotation; }

    // --- Its life. It is hidden until its ground is lit.

    virtual void Load(BuildingData* data);
    virtual void Setup();
    virtual void Reveal(float delay, bool is_loading);
    // Leaves the save, and goes back to its pool.
    virtual void Destroy();
    virtual void ClearListeningObjects();

    // --- Its place, in degrees about the vertical

    void Move(Vec3 position);
    void SetRotation(int rotation);
    void UpdateRotation(int rotation) { SetRotation(_rotation + rotation); }
    void SetCollisionManagerActive(bool status);

    // --- Its look

    // An outline that comes clears all others, unless that is overridden.
    void ShowHighlight(bool active, bool override_clear_other_highlights = false,
                       bool clear_other_highlights_override = true);
    virtual void UpdateModelBasedOnLevel();
    void UpdateDisplayObject(const Template* new_model, SceneObject& parent);
    void SetHidden();
    void SetLayersForReveal();
    void PopAnimation();

    // Runs when it changes its level.
    void SetOnStatusChangedAction(Callback<> on_status_changed) { _action_on_status_changed = on_status_changed; }

    // --- Saving

    virtual void Save();
    virtual void SavePrestige();
    virtual std::string GetSaveKey() const { return building_type->is_unique ? building_type->key : name(); }
    virtual std::string GetTemplateKey() const { return building_type->key; }
    virtual std::string BuildingDictKey() const { return name(); }

protected:
    void Destroyed() override { ClearListeningObjects(); }

    bool _is_loaded = false;  // set by each kind, once it has all that it saves
    Callback<> _action_on_status_changed;

private:
    void ReturnDisplayObject();

    int _rotation = 0;
    Ref<SceneObject> _display_object;
    Tween _pop;
    bool _revealed = false;
};

// All buildings of the world, in the order in which they were placed.
class BuildableObjects : public SharedObservableList<Ref<BuildableObject>> {
public:
    int GetNumActiveByBuildingData(const BuildingData* building_data) const;
    int CountOfKind(const BuildingType* type) const;
    BuildableObject* FirstOfKind(const BuildingType* type) const;
};

class DecorationController : public BuildableObject {
public:
    void Load(BuildingData* data) override;
    void Sell() {}
};

// A building with levels. Its panel buys them, and then tells it.
class UpgradeableBuildingController : public BuildableObject {
public:
    BuildingTypeUpgradeable* building_type_upgradeable = nullptr;  // its own copy
    Action<> on_leveL_up;
    GameEventString* _building_upgraded = nullptr;
    Ref<BuildingUpgradeAvailableHighlightController> _highlight_controller;
    NEEDS(_building_upgraded, _highlight_controller);

    void Load(BuildingData* data) override;
    virtual void Sell() {}
    virtual void LevelUp();
    void ShowManagementPanel();
};

class IdleProgressionBuildingController : public UpgradeableBuildingController {};

class SharedDailyQuestBuildingController;

class DailyQuestBuildingController : public UpgradeableBuildingController {
public:
    SharedDailyQuestBuildingController* _shared_daily_quest_building_controller = nullptr;
    NEEDS(_shared_daily_quest_building_controller);

    void Load(BuildingData* data) override;
};

class SharedDailyQuestBuildingController : public Shared<Ref<DailyQuestBuildingController>> {};

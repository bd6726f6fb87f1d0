// The jars' panels: all jars as one building, a single one, and their list.
#pragma once

#include "buildings/panels/management_panels.h"
#include "buildings/storage.h"

// What the panels of one jar and of all have in common.
class StorageManagementPanel : public BuildingManagementPanelOf<ResourceStorageController> {
public:
    Ref<Button> _show_resource_storages_button;
    GameEvent* _resource_storage_management_panel_shown = nullptr;
    GameEvent* _show_resource_storages_management_panel = nullptr;
    NEEDS(_show_resource_storages_button, _combined_idle_button, _resource_storage_management_panel_shown,
          _show_resource_storages_management_panel);

    void ShowResourceStorages();
    void LevelUp() override { building().LevelUp(); }

protected:
    void Started() override;
    void SetupButtons() override { SetupButtonsFor(building()); }
    void SetupButtonsFor(const ResourceStorageController& jar);
    GameEvent* shown_event() const override { return _resource_storage_management_panel_shown; }
    virtual bool is_capped_by_house() const { return false; }
};

class ResourceStorageManagementPanel : public StorageManagementPanel {
public:
    // It stays open for the jar that it shows already.
    void Show(const Payload& my_object) override;
};

// One purchase raises all jars.
class ResourceStorageCombinedManagementPanel : public StorageManagementPanel {
public:
    bool _restrict_upgrades_based_on_house_controller = false;
    Ref<Label> _capacity_text, _capacity_increase_text;
    Ref<CanvasGroupController> _build_overlay;  // while the next level costs more than all jars hold
    ResourceStorageControllers* _resource_storage_controllers = nullptr;
    NEEDS(_capacity_text, _capacity_increase_text, _build_overlay, _resource_storage_controllers);

    // For the first jar, if there is one.
    void ShowMain();
    void LevelUp() override;
    void RefreshText();

private:
    void ShowOutline(bool active) override;
    void SetupButtons() override;
    bool is_capped_by_house() const override { return _restrict_upgrades_based_on_house_controller; }

    Ref<ResourceStorageController> _lowest;  // whose next level is bought
};

// A row of the list.
class ResourceStoragePanel : public Component {
public:
    Ref<CombinedIdleButton> _combined_idle_button;
    Ref<CanvasGroupController> _canvas_group_controller;
    GameEventData* _show_resource_storage_management_panel = nullptr;
    GameEventData* _move_camera_to_position = nullptr;
    Ref<Label> _title_text;
    NEEDS(_combined_idle_button, _canvas_group_controller, _show_resource_storage_management_panel,
          _move_camera_to_position, _title_text);

    void Setup(ResourceStorageController* resource_storage_controller, Callback<> on_upgrade);
    void Show();
    void Refresh();
    void Hide();
    void LevelUp();
    void ShowResourceStorageManagementPanel();

private:
    void UpdateTitle();

    Ref<ResourceStorageController> _curr_resource_storage_controller;
    Callback<> _on_upgrade;
};

class ResourceStoragesManagementPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    GameEvent* _resource_storages_management_panel_shown = nullptr;
    ResourceStorageControllers* _resource_storage_controllers = nullptr;
    Ref<ObjectPoolerUI> _object_pooler_ui;  // of ResourceStoragePanel
    NEEDS(_canvas_group_controller, _resource_storages_management_panel_shown, _resource_storage_controllers,
          _object_pooler_ui);

    void Show();
    void OnUpgrade();
    void Hide();

private:
    void Started() override;
    void CheckForNewResourceControllers();

    std::vector<Ref<ResourceStoragePanel>> _resource_storage_panels;
};

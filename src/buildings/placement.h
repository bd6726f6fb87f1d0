// Choosing a building's place: a ghost of it goes where the player presses, until he confirms or gives up.
#pragma once

#include <memory>
#include <unordered_map>

#include "buildings/buildable_object.h"

class Button;
class CollisionManager;
class CurrentInteractionMode;
class InteractionMode;
class Label;
class Material;
class TileGridManager;

// What setup_building_movement carries.
struct BuildingToPlace {
    Ref<BuildableObject> buildable_object;  // none for a new one
    BuildingData* building_data = nullptr;
};

// Between the ghost and whoever has asked for it.
class BuildingMovementData : public Asset {
public:
    int rotation = 0;  // degrees
    Vec3 position{0};
    GameEventData* _setup_building_movement = nullptr;

    void SetActive(BuildableObject* buildable_object, BuildingData* building_data, Callback<> confirm,
                   Callback<> cancel);
    // One of the two answers, once.
    void Confirm() { Answer(_confirm_action); }
    void Cancel() { Answer(_cancel_action); }

    void Fields(FieldList& field) override;

private:
    void Answer(Callback<> answer);

    Callback<> _confirm_action, _cancel_action;
};

// The ghost.
class BuildingMovementManager : public Component {
public:
    Ref<Button> _confirm, _cancel, _rotate;
    Ref<Label> _hint, _cancel_text;
    TranslationData *_td_choose_place = nullptr, *_td_needs_four_squares = nullptr;
    TranslationData *_td_cancel_building = nullptr, *_td_cancel_moving = nullptr;  // what is bought stays bought
    Ref<SceneObject> _main_object;      // it moves
    Ref<SceneObject> _build_transform;  // it turns, and holds the models
    TileGridManager* _tile_grid_manager = nullptr;
    SharedVector3* _input_mouse_down_world_position = nullptr;
    BuildingMovementData* _building_movement_data = nullptr;
    std::shared_ptr<Material> _moving_building_material;
    Color _valid_color, _invalid_color;  // of that material
    LineRendererHighlightManager* _line_renderer_highlight_manager = nullptr;
    GameEventData* _move_camera_to_position = nullptr;
    NEEDS(_confirm, _cancel, _rotate, _hint, _cancel_text, _td_choose_place, _td_needs_four_squares,
          _td_cancel_building, _td_cancel_moving, _main_object, _build_transform, _tile_grid_manager,
          _input_mouse_down_world_position, _building_movement_data, _moving_building_material,
          _line_renderer_highlight_manager, _move_camera_to_position);

    void SetActive(const Payload& my_object);  // a BuildingToPlace
    void Setup(BuildableObject* buildable_object, BuildingData* building_data);
    void SetInactive();

    void UpdatePosition();
    void SetRotation(int rotation);
    void UpdateRotation(int rotation) { SetRotation(_building_movement_data->rotation + rotation); }
    bool IsValidBuildLocation() const;

    void Confirm();
    void Cancel();
    void Rotate() { UpdateRotation(90); }

private:
    void Started() override;
    void SetModelActive(const Template* model);
    void UpdateCollisionManager(SceneObject& ghost);
    Vec3 Snapped(Vec3 point) const;
    void MoveTo(Vec3 point);
    void MoveToFreePlace();
    void BringIntoView() const;
    void UpdateBasedOnLocationValidity();
    void UpdateHighlight();

    std::unordered_map<const Template*, Ref<SceneObject>> _building_models;
    Ref<CollisionManager> _collision_manager;
    Ref<Collider> _curr_active_collider;
    Ref<BuildableObject> _buildable_object;  // the one that is being moved
    BuildingData* _building_data = nullptr;
    Vec3 _point{0};  // that the player means: a long building snaps to it anew when it is turned
    bool _setup = false;
    Routine _watching_ground;
};

// Moves a building that stands.
class BuildingMover : public Component {
public:
    Ref<SceneObject> _building_panel;  // there while the ghost is
    InteractionMode* _move_interaction_mode = nullptr;
    CurrentInteractionMode* _current_interaction_mode = nullptr;
    BuildingMovementData* _building_movement_data = nullptr;
    GameEventData* _show_alert = nullptr;
    TranslationData* _td_invalid_location = nullptr;
    TileGridManager* _tile_grid_manager = nullptr;
    NEEDS(_building_panel, _move_interaction_mode, _current_interaction_mode, _building_movement_data, _show_alert,
          _tile_grid_manager);

    void Move(const Payload& my_object);  // a BuildableObject
    void MoveConfirmed();
    void MoveCanceled();
    void FinalizeMove();
    void FinalizeRotation();

private:
    void Started() override { _building_panel->SetActive(false); }

    Ref<BuildableObject> _buildable_object;
};

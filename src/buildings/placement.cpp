/*
 * Lets the player pick a spot and a rotation for a building by means of a ghost model, then hands
 * the result back to whoever asked. BuildingMovementData stores the two answers and raises an
 * event with the request, which BuildingMovementManager takes up by showing the ghost. Each press
 * or turn writes the snapped position and the rotation into that shared data and tests the place
 * again. Confirm and Cancel hide the ghost and run the stored answer, which still finds both
 * values there. BuildingMover is one such asker: it switches the interaction mode, and on
 * confirmation moves the building in the grid before it turns it.
 */
#include "buildings/placement.h"

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/render/mesh_renderer.h"
#include "framework/event_channels.h"
#include "framework/routines.h"
#include "gridmap/snapping.h"
#include "gridmap/tile_grid_manager.h"
#include "input/interaction_mode.h"
#include "input/outlines.h"
#include "ui/texts/translations.h"
#include "ui/view/off_screen.h"
#include "workers/collision_manager.h"

ASSET_CLASS(BuildingMovementData);

namespace {

constexpr float kSquare = 2;  // a building has one, or two by two

// Whether this rotation would lay it across the cells that it has now. A square one never does.
bool WouldLieAcross(const BuildableObject& building, int rotation) {
    // Only a quarter turn swaps the sides. A 4 by 2 building at 180 lies across at 270 (difference
    // 90), but not at 0 (difference -180, remainder 0).
    const Vec3 size = building.building_data->size;
    return size.x != size.z && (rotation - building.rotation()) % 180 != 0;
}

}  // namespace

// The answers are stored before the event goes out, so a listener can already answer from within
// it. An earlier pair is overwritten without being called.
void BuildingMovementData::SetActive(BuildableObject* buildable_object, BuildingData* building_data, Callback<> confirm,
                                     Callback<> cancel) {
    _confirm_action = std::move(confirm);
    _cancel_action = std::move(cancel);
    _setup_building_movement->Raise(name(), BuildingToPlace{buildable_object, building_data});
}

// Taken by value, because Confirm and Cancel pass the very members that are emptied here. Emptying
// them before the call lets the answer start a new placement without losing the callbacks it has
// just stored.
void BuildingMovementData::Answer(Callback<> answer) {
    _confirm_action = _cancel_action = {};
    answer();
}

void BuildingMovementData::Fields(FieldList& field) {
    field("_setup_building_movement", _setup_building_movement);
}

// --- The ghost

void BuildingMovementManager::Started() {
    _confirm->on_click.Add(this, &BuildingMovementManager::Confirm);
    _cancel->on_click.Add(this, &BuildingMovementManager::Cancel);
    _rotate->on_click.Add(this, &BuildingMovementManager::Rotate);
    SetInactive();
}

void BuildingMovementManager::SetActive(const Payload& my_object) {
    const auto* wish = my_object.As<BuildingToPlace>();
    if (wish && wish->building_data)
        Setup(wish->buildable_object, wish->building_data);
    else
        Log::Warning(name() + " Data passed into " + name() + " and not of type Building Data", this);
}

// Without a buildable_object this is a new building. The data and the model come first: snapping
// needs the size, and the validity test needs the model's collider.
void BuildingMovementManager::Setup(BuildableObject* buildable_object, BuildingData* building_data) {
    _buildable_object = buildable_object;
    _building_data = building_data;
    _setup = true;
    _cancel_text->SetText((buildable_object ? _td_cancel_moving : _td_cancel_building)->text);
    SetModelActive(buildable_object ? buildable_object->building_type->GetModel() : building_data->GetModel());
    // A finger on a roof points at the ground behind the building.
    MoveTo(buildable_object ? buildable_object->object().position() : _input_mouse_down_world_position->Value());
    _main_object->SetActive(true);
    // Also snaps the point again, since the MoveTo above still used the rotation left by the last
    // placement.
    SetRotation(180);
    if (!buildable_object && !IsValidBuildLocation())  // the last press was often on something that stands there
        MoveToFreePlace();
    BringIntoView();
    _input_mouse_down_world_position->OnValueChanged.AddOnce(this, &BuildingMovementManager::UpdatePosition);
    _watching_ground.Stop();
    // Looks four times a second, but redraws only when the button no longer agrees with the
    // ground.
    _watching_ground = RoutineHelpers::DoEvery(this, 0.25f, [this] {  // a weed may come up there, or a tree go
        if (_confirm->interactable() != IsValidBuildLocation())
            UpdateHighlight();
    });
}

// Clearing _setup also stops a highlight update that still waits for the physics step. The stored
// answers are left alone, so Confirm and Cancel can run them afterwards.
void BuildingMovementManager::SetInactive() {
    _watching_ground.Stop();
    _input_mouse_down_world_position->OnValueChanged.Remove(this, &BuildingMovementManager::UpdatePosition);
    _line_renderer_highlight_manager->TurnOffHighlight(*_main_object);
    _main_object->SetActive(false);
    _setup = false;
}

// Keeps one ghost per template and copies it on first use only. The loop that hides them has to
// precede the lookup, which inserts an empty entry for a new template.
void BuildingMovementManager::SetModelActive(const Template* model) {
    for (auto& [its_model, ghost] : _building_models)
        ghost->SetActive(false);
    Ref<SceneObject>& ghost = _building_models[model];
    if (!ghost) {
        ghost = model->Copy(_build_transform);
        for (MeshRenderer* renderer : ghost->GetAllBelow<MeshRenderer>(true))
            renderer->SetMaterial(_moving_building_material);
    }
    ghost->SetActive(true);
    _curr_active_collider = ghost->GetBelow<Collider>(true);
    UpdateCollisionManager(*ghost);
}

void BuildingMovementManager::UpdateCollisionManager(SceneObject& ghost) {
    Log::Message(Format("{0} UpdateCollisionManager {1}", name(), _building_data->type->name()), this);
    const Callback<> look_again(this, &BuildingMovementManager::UpdateBasedOnLocationValidity);
    // The former model's manager must be let go before the member is replaced, or a hidden ghost
    // would go on triggering checks. A model without a manager leaves the member empty, and the
    // validity test then skips it.
    if (_collision_manager)
        _collision_manager->OnCollidersChanged.Remove(look_again);
    _collision_manager = ghost.GetBelow<CollisionManager>(true);
    if (!_collision_manager)
        return Log::Message(name() + " UpdateCollisionManager - Collision manager not found", this);
    _collision_manager->ClearCollisions();
    _collision_manager->OnCollidersChanged.Add(look_again);
}

void BuildingMovementManager::UpdatePosition() {
    MoveTo(_input_mouse_down_world_position->Value());
}

// At 90 or 270 degrees the footprint changes sides: a 4 by 2 building snaps as 2 by 4.
Vec3 BuildingMovementManager::Snapped(Vec3 point) const {
    Vec3 size = _building_data->size;
    if (_building_movement_data->rotation % 180 != 0)
        std::swap(size.x, size.z);
    return Snapping::Instance()->SnapToGrid(point, size);
}

void BuildingMovementManager::MoveTo(Vec3 point) {
    _point = point;
    // Written before the check below, which reads the place from the shared data.
    _building_movement_data->position = Snapped(point);
    _main_object->SetPosition(_building_movement_data->position);
    UpdateBasedOnLocationValidity();
}

// The nearest, or where it is when there is none.
void BuildingMovementManager::MoveToFreePlace() {
    const Vec3 from = _point;
    const GridSizeData& grid = _tile_grid_manager->grid();
    const Vec3 size = _building_data->size;
    const Vec3 to_edge(size.x > kSquare ? 1 : 0, 0, size.z > kSquare ? 1 : 0);  // a large one stands between cells
    std::vector<Vec3> places;
    for (Coord cell : grid.all_tile_coords())
        places.push_back(grid.CoordToPosition(cell) + to_edge);
    // Among equally distant places the stable sort keeps the grid's order, so the same start gives
    // the same choice.
    std::ranges::stable_sort(places, {}, [&](Vec3 place) { return glm::distance(place, from); });
    for (Vec3 place : places) {
        // Tries the place in the shared data only; the ghost itself moves once, when a place has
        // passed.
        _building_movement_data->position = Snapped(place);
        if (IsValidBuildLocation())
            return MoveTo(place);
    }
    // Puts back the position that the trials have overwritten.
    MoveTo(from);
}

// The card with its buttons lies over the foot of the screen.
void BuildingMovementManager::BringIntoView() const {
    const Vec3 place = _building_movement_data->position;
    if (!OffScreen::IsWithinReach(place, {100, 200, 100, 420}))
        _move_camera_to_position->Raise(name(), place);
}

void BuildingMovementManager::SetRotation(int rotation) {
    // A further quarter turn from 270 gives 360, stored as 0. The point is then snapped again,
    // because turning a long building can change its cells and so its validity.
    _building_movement_data->rotation = rotation % 360;
    _build_transform->SetEuler({0, rotation, 0});
    MoveTo(_point);
}

// The grid must have room, the collision manager, if any, must report no contact, and the place
// must be illuminated. A building being moved is measured by its own collider and judged from
// where it stands now, a new one by the ghost's collider.
bool BuildingMovementManager::IsValidBuildLocation() const {
    if (!_curr_active_collider)
        return false;
    const Vec3 place = _building_movement_data->position;
    const bool fits = _buildable_object
                          ? _tile_grid_manager->CanMove(
                                _buildable_object->object().position(), _buildable_object->collider()->extent().half,
                                place, WouldLieAcross(*_buildable_object, _building_movement_data->rotation))
                          : _tile_grid_manager->CanPlaceAcrossTiles(_curr_active_collider->extent().half, place);
    return fits && !(_collision_manager && _collision_manager->currently_colliding()) &&
           _tile_grid_manager->IsIlluminated(_curr_active_collider, place);
}

// The button follows at once, so it can't be pressed on a place the grid refuses. The rest waits
// for the physics step, when the contacts at the new position are known.
void BuildingMovementManager::UpdateBasedOnLocationValidity() {
    _confirm->SetInteractable(IsValidBuildLocation());
    RoutineHelpers::DoAfterPhysicsStep(this, [this] { UpdateHighlight(); });
}

void BuildingMovementManager::UpdateHighlight() {
    if (!_setup || !_curr_active_collider)
        return;
    const bool is_valid = IsValidBuildLocation();
    _confirm->SetInteractable(is_valid);
    _moving_building_material->SetColor(is_valid ? _valid_color : _invalid_color);
    // Any refusal of a building wider than 2 gets the four squares hint, whatever the cause.
    const bool is_too_large = !is_valid && _building_data->size.x > kSquare;
    _hint->SetText((is_too_large ? _td_needs_four_squares : _td_choose_place)->text);
    _line_renderer_highlight_manager->SetHighlight(
        *_main_object, *_curr_active_collider,
        is_valid ? HighlightState::ValidSelection : HighlightState::InvalidSelection, true);
}

void BuildingMovementManager::Confirm() {
    // Tested again, as the ground may have changed since the button was last set.
    if (_setup && !IsValidBuildLocation())
        return UpdateHighlight();
    // Hidden before the answer runs, since the answer may set up the next ghost, which would
    // otherwise vanish.
    SetInactive();
    _building_movement_data->Confirm();
}

void BuildingMovementManager::Cancel() {
    SetInactive();
    _building_movement_data->Cancel();
}

// --- Moving

void BuildingMover::Move(const Payload& my_object) {
    auto* building = my_object.As<BuildableObject>();
    if (!building)
        return;
    _building_movement_data->Cancel();  // one ghost at a time, or the mode to return to would be lost
    // Set only after the Cancel above, whose answer may be MoveCanceled for the building that was
    // moved before.
    _buildable_object = building;
    _current_interaction_mode->SetInteractionMode(_move_interaction_mode);
    // The ghost starts where the building stands. MoveCanceled switches this on again after either
    // answer.
    building->SetCollisionManagerActive(false);
    _building_movement_data->SetActive(building, building->building_data, {this, &BuildingMover::MoveConfirmed},
                                       {this, &BuildingMover::MoveCanceled});
    _building_panel->SetActive(true);
}

// MoveCanceled serves as the common cleanup. The rotation comes last, because FinalizeMove
// compares it with the building's old one and may reset it.
void BuildingMover::MoveConfirmed() {
    MoveCanceled();
    FinalizeMove();
    FinalizeRotation();
}

void BuildingMover::MoveCanceled() {
    _buildable_object->SetCollisionManagerActive(true);
    _current_interaction_mode->SetPreviousMode();
    _building_panel->SetActive(false);
}

void BuildingMover::FinalizeMove() {
    const Vec3 from = _buildable_object->object().position(), to = _building_movement_data->position;
    const bool turned = WouldLieAcross(*_buildable_object, _building_movement_data->rotation);
    // The limit is on the squared distance, so it means 0.00001 units. A square building turned on
    // the spot ends here and is still turned by FinalizeRotation; a long one goes on, as its cells
    // change.
    if (glm::dot(to - from, to - from) < 1e-10f && !turned)
        return Log::Message(name() + " building didn't move", this);
    // The grid decides first, and the building moves only if it agrees. Success ends in the
    // default mode, a refusal in the one that MoveCanceled restored.
    if (_tile_grid_manager->MoveTile(from, _buildable_object->collider()->extent().half, to,
                                     _buildable_object->building_data->tile, turned)) {
        _buildable_object->Move(to);
        _current_interaction_mode->SetDefaultMode();
    } else {
        if (turned)  // it keeps its cells
            _building_movement_data->rotation = _buildable_object->rotation();
        _show_alert->Raise(name(), TextOr(_td_invalid_location, "Invalid Location!"));
    }
}

void BuildingMover::FinalizeRotation() {
    _buildable_object->SetRotation(_building_movement_data->rotation);
}

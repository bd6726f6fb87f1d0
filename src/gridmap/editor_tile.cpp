/*
 * Keeps one cell of the map showing the model of its tile type. SetType resolves the type to an
 * index in the shared list, announces the change and calls SpawnModel, which takes a model from a
 * pool; ReturnModel gives it back. The highlight calls act on the spawned model and do nothing
 * while there is none. A cell that lies deep gets its model only when PopAfterDelay raises it.
 */
#include "gridmap/editor_tile.h"

#include "engine/physics/physics.h"
#include "framework/event_channels.h"
#include "framework/loggers.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "gridmap/tile_highlights.h"
#include "input/interaction_mode.h"
#include "worlds/skins.h"
#include "worlds/worlds.h"

ASSET_CLASS(EditorTileMode);

namespace {

constexpr float kBuriedBelow = -5, kRisenHeight = 0.1f;
constexpr float kBounceSeconds = 0.5f;

}  // namespace

void EditorTile::Started() {
    _edit_mode = _edit_modes.empty() ? nullptr : _edit_modes[0];
    if (_current_edit_mode) {
        SetEditMode();
        _current_edit_mode->OnValueChanged.Add(this, &EditorTile::SetEditMode);
    }
    SetType(types->value.at(size_t(index)));
    if (_current_interaction_mode)
        _current_interaction_mode->on_change.Add(this, &EditorTile::CheckInteractionMode);
}

void EditorTile::Destroyed() {
    if (_current_edit_mode)
        _current_edit_mode->OnValueChanged.Remove(this, &EditorTile::SetEditMode);
    if (_current_interaction_mode)
        _current_interaction_mode->on_change.Remove(this, &EditorTile::CheckInteractionMode);
}

Collider* EditorTile::collider() {
    if (!_collider)
        _collider = object().Get<Collider>();
    return _collider;
}

void EditorTile::Setup(Coord coord) {
    position = {coord.x, coord.y};
    // Cleared so that the next SetType goes through even for the tile that was there before.
    type = nullptr;
    _is_rising = false;
    _pop.Kill();
    ReturnModel();
}

void EditorTile::SetType(Tile* n_type) {
    if (type && type == n_type)
        return;
    const auto found = std::ranges::find(types->value, n_type);
    // A tile missing from the list falls back to the first one.
    index = found == types->value.end() ? 0 : int(found - types->value.begin());
    type = types->value.at(size_t(index));
    _update_decoration->Raise(name(), CellKindChange{coord(), type});
    if (Collider* shape = collider())
        shape->SetEnabled(type->User_tappable());
    SpawnModel();
}

void EditorTile::SpawnModel() {
    ReturnModel();
    // At a height of -6 the cell stays without a model, at -5 it gets one; PopAfterDelay sets
    // _is_rising to pass this check.
    if (!_is_rising && object().position().y < kBuriedBelow)
        return;  // most cells of a map are never seen
    model = ObjectPoolerDispatcher::GetPooler(type->Model())->Get(Vec3(0), kNoRotation, &object(), false);
    model->SetLocalScale(1);
    model->SetActive(true);
    if ((_skin_controller = model->GetBelow<SkinController>(true))) {
        const WorldData* world = _current_world ? _current_world->Value() : nullptr;
        _skin_controller->Load(world ? world->gameplay_data->tile_skin_manager : _skin_controller->_skin_manager,
                               Vec3(1));
    }
    _highlight_manager = model->GetBelow<TileHighlightManager>(true);
    if (!_highlight_manager && _logger)
        _logger->Log(name() + " no highlight manager on " + model->name(), this);
    TurnOffBothHighlights();
}

void EditorTile::ReturnModel() {
    if (!model)
        return;
    // Highlights and skin are undone while the model is still held, so that the pool does not get
    // it back with them.
    TurnOffBothHighlights();
    _highlight_manager = nullptr;
    if (SkinController* skin = std::exchange(_skin_controller, nullptr))
        skin->ReturnSkin();
    std::exchange(model, nullptr)->Get<PooledObjectController>()->Return();
}

std::vector<Collider*> EditorTile::GetOverlappingColliders(LayerSet layer_mask) {
    if (!collider())
        return {};
    const Vec3 half = _collider->extent().half;
    // The array bounds the result to 32 colliders; the box is as wide as the cell's own collider
    // and reaches 10 up and down.
    std::array<Collider*, 32> found;
    const int count = Physics::FindInBox({object().position(), {half.x, 10, half.z}}, layer_mask, found);
    return {found.begin(), found.begin() + count};
}

void EditorTile::PopAfterDelay(float delay, float animation_duration) {
    // Set before SpawnModel, which would otherwise leave a buried cell empty.
    _is_rising = true;
    if (!model)
        SpawnModel();
    // Without a delay the tile stands at its final height at once, and animation_duration is not
    // used.
    if (delay > 0)
        RoutineHelpers::DoAfterDelay(this, delay, [=, this] { Pop(animation_duration); });
    else
        SetYPositionFinal();
}

void EditorTile::Pop(float animation_duration) {
    // Of 0.8 seconds the rise is given 0.3 and the bounce 0.5; 0.4 would not even hold the bounce,
    // so the tile is simply placed.
    if (animation_duration < kBounceSeconds)
        return SetYPositionFinal();
    _pop.Kill();
    Sequence pop;
    pop.Append(Tweens::Y(object(), kRisenHeight, animation_duration - kBounceSeconds));
    pop.Append(Tweens::PunchPosition(object(), {0, 1, 0}, kBounceSeconds, 2, 1));
    _pop = pop.Eased(Ease::kInOutCubic);
}

void EditorTile::SetYPositionFinal() {
    _pop.Kill();
    const Vec3 place = object().local_position();
    object().SetLocalPosition({place.x, kRisenHeight, place.z});
}

void EditorTile::SetHighlight(TileHighlightState state) {
    if (_highlight_manager)
        _highlight_manager->SetHighlight(state);
}

void EditorTile::SetHighlight(const CellGrid<TileHighlightState>& tile_grid_object) {
    // A grid smaller than the map leaves the cells outside it as they are.
    if (tile_grid_object.Contains(coord()))
        SetHighlight(tile_grid_object[coord()]);
}

void EditorTile::SetTutorialHighlightActive(bool active) {
    if (_highlight_manager)
        _highlight_manager->SetTutorialHighlight(active ? TileHighlightState::Tutorial : TileHighlightState::Off);
}

void EditorTile::TurnOffHighlight() {
    SetHighlight(TileHighlightState::Off);
}

void EditorTile::TurnOffBothHighlights() {
    TurnOffHighlight();
    SetTutorialHighlightActive(false);
}

void EditorTile::CheckInteractionMode() {
    if (!_current_interaction_mode->value->use_tile_highlights)
        TurnOffHighlight();
}

void EditorTile::UpdateType() {
    if (_edit_mode)
        _edit_mode->UpdateType(*this);
    // Reads index after the mode has run; SetType returns early when it still names the same tile.
    SetType(types->value.at(size_t(index)));
}

void EditorTile::SetEditMode() {
    // Without a match the mode in use stays; with two of the same name the later one wins.
    for (EditorTileMode* mode : _edit_modes)
        if (_current_edit_mode && mode->name() == _current_edit_mode->Value())
            _edit_mode = mode;
}

/*
 * Keeps the record of which cells glow and draws the glow itself. The SetTileHighlight and
 * SetTileHighlights overloads all end in the one that takes a Coord, which asks the board to show
 * the state and records it only if the board accepts. TurnOffAllHighlights works from that record.
 * On the drawing side a manager decides whether a sleeping frame should wake, and its controller
 * turns the state into a sprite, a colour and a single running tween.
 */
#include "gridmap/tile_highlights.h"

#include "engine/render/world_tweens.h"
#include "framework/loggers.h"
#include "gridmap/tile_grid_manager.h"

ASSET_CLASS(TileGridHighlightManager);

using enum TileHighlightState;

namespace {

// None while nobody reads along, so that no line is put together for each cell.
const DebugLogger* Logger() {
    const DebugLogger* logger = DebugLoggerHub::grid_map_logger();
    return logger && logger->enabled() ? logger : nullptr;
}

// Off passes through SetHighlight too, because that kills the tween: a pulse left running would
// restart itself when it completes.
void Show(TileHighlightController& frame, TileHighlightState state) {
    frame.object().SetActive(state != Off);
    frame.SetHighlight(state);
}

}  // namespace

void TileGridHighlightManager::SetTileHighlight(Coord coord, State highlight_state, bool clear_existing_highlights) {
    if (const DebugLogger* logger = Logger())
        logger->Log(Format("{0} SetTileHighlight {1} {2} {3} {4}", this, coord.x, coord.y, EnumName(highlight_state),
                           clear_existing_highlights));
    // Clearing comes before the board is asked, so a cell outside the board still wipes the
    // earlier highlights.
    ClearIf(clear_existing_highlights);
    if (!_tile_grid_manager->SetTileHighlight(coord, highlight_state))
        return;
    // The record holds no Off entries, and a cell set twice keeps just its latest state.
    if (highlight_state == Off)
        _highlighted_tiles.erase(coord);
    else
        _highlighted_tiles[coord] = highlight_state;
}

void TileGridHighlightManager::SetTileHighlight(int x_coord_in_grid, int y_coord_in_grid, State highlight_state,
                                                bool clear_existing_highlights) {
    SetTileHighlight(Coord(x_coord_in_grid, y_coord_in_grid), highlight_state, clear_existing_highlights);
}

void TileGridHighlightManager::SetTileHighlight(Vec3 position, State highlight_state, bool clear_existing_highlights) {
    SetTileHighlight(_tile_grid_manager->grid().PositionToCoord(position), highlight_state, clear_existing_highlights);
}

void TileGridHighlightManager::SetTileHighlight(Vec3 position, const Box& bounds, State highlight_state,
                                                bool clear_existing_highlights) {
    SetTileHighlights(_tile_grid_manager->grid().PositionAndBoundsToCoords(position, bounds), highlight_state,
                      clear_existing_highlights);
}

void TileGridHighlightManager::SetTileHighlights(const std::vector<std::pair<Vec3, State>>& tile_highlights,
                                                 bool clear_existing_highlights) {
    // The flag is used up here, once, and the loop passes false. Passed on with true, three cells
    // would each wipe the one before and only the third would glow. An empty list with true still
    // clears.
    ClearIf(clear_existing_highlights);
    for (auto [position, state] : tile_highlights)
        SetTileHighlight(position, state, false);
}

void TileGridHighlightManager::SetTileHighlights(const std::vector<std::pair<Coord, State>>& tile_highlights,
                                                 bool clear_existing_highlights) {
    ClearIf(clear_existing_highlights);
    for (auto [cell, state] : tile_highlights)
        SetTileHighlight(cell, state, false);
}

void TileGridHighlightManager::SetTileHighlights(const std::vector<Coord>& coords_of_tiles_to_highlight,
                                                 State highlight_state, bool clear_existing_highlights) {
    ClearIf(clear_existing_highlights);
    for (Coord cell : coords_of_tiles_to_highlight)
        SetTileHighlight(cell, highlight_state, false);
}

void TileGridHighlightManager::SetTileHighlights(const std::vector<Vec3>& positions_of_tiles_to_highlight,
                                                 State highlight_state, bool clear_existing_highlights) {
    ClearIf(clear_existing_highlights);
    for (Vec3 position : positions_of_tiles_to_highlight)
        SetTileHighlight(position, highlight_state, false);
}

void TileGridHighlightManager::SetTileHighlights(const CellGrid<State>& highlight_states,
                                                 bool clear_existing_highlights) {
    ClearIf(clear_existing_highlights);
    // Cells that are Off in the grid are switched off as well, even when nothing was cleared
    // first.
    highlight_states.ForEachCell([&](Coord cell) { SetTileHighlight(cell, highlight_states[cell], false); });
}

void TileGridHighlightManager::TurnOffAllHighlights(bool notify) {
    if (const DebugLogger* logger = Logger())
        logger->Log(name() + " TurnOffAllHighlights");
    // Goes to the board directly, since SetTileHighlight would erase entries from the map while
    // this loop walks it.
    for (const auto& [cell, state] : _highlighted_tiles)
        _tile_grid_manager->SetTileHighlight(cell, Off);
    // Emptied before the listeners are told, so highlights they set in response stay recorded.
    _highlighted_tiles.clear();
    if (notify)
        on_turn_off_highlights();
}

void TileGridHighlightManager::ClearIf(bool clear_existing_highlights) {
    if (clear_existing_highlights)
        TurnOffAllHighlights(true);
}

void TileGridHighlightManager::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("_tile_grid_manager", _tile_grid_manager);
}

void TileHighlightController::SetHighlight(TileHighlightState state) {
    // A pulse cut short may leave the frame enlarged, so the tween is stopped before the scale is
    // put back. Alpha is left alone here, and FadeIn carries on from it.
    _tween.Kill();
    _renderer->object().SetLocalScale(_default_scale);
    _renderer->SetEnabled(true);
    _current_state = state;
    switch (state) {
        case ValidForMergeSelection: return FadeIn(_valid, _default_sprite_mask);
        case InvalidForMergeSelection: return FadeIn(_invalid, _default_sprite_mask);
        case NoMergeAvailable: return FadeIn(_no_merge_available, _default_sprite_mask);
        case MergeSelectedValid: return FadeIn(_valid, _diagonal_lines_sprite_mask);
        case MergeSelectedCompleteAndValid: return FadeIn(_merge_complete, _diagonal_lines_sprite_mask);
        case MergeSelectedNoMergeAvailable: return FadeIn(_no_merge_available, _diagonal_lines_sprite_mask);
        case Tutorial: return Pulse();
        case Selected: return FadeIn(_selected, _default_sprite_mask);
        case MergeSelectedValidTargetLocation: return FadeIn(_merge_valid_target_location, _cell_filled_in);
        case MergeSelectedCompleteAndValidTargetLocation:
            return FadeIn(_merge_complete_target_location, _cell_filled_in);
        case MergeSelectedTargetNoMergeAvailable: return FadeIn(_no_merge_available, _cell_filled_in);
        // Off lands here. Alpha drops to 0 so that the next FadeIn starts from nothing.
        default: _renderer->SetEnabled(false); _renderer->SetAlpha(0);
    }
}

// Sprite and hue change at once and only alpha is tweened. From Off, _selected rises from 0 to 1;
// from a frame already at alpha 1, the colour just switches.
void TileHighlightController::FadeIn(Color color, const Sprite* sprite) {
    _renderer->SetSprite(sprite);
    _renderer->SetColor(color.WithAlpha(_renderer->color().a));
    _tween = Tweens::Alpha(*_renderer, color.a, 0.1);
}

void TileHighlightController::Pulse() {
    _renderer->SetSprite(_default_sprite_mask);
    _renderer->SetColor(_tutorial);
    Sequence pulse;
    // With the default values the frame rests for 0.3, grows to 1.1 while fading out for 0.3, and
    // stays dark for 0.3: a round of 0.9. Both tweens need the same delay to move together.
    pulse.Append(
        Tweens::Scale(_renderer->object(), _pulse_scale, _pulse_duration).Eased(_pulse_ease).Delay(_pulse_duration));
    pulse.Join(Tweens::Alpha(*_renderer, 0, _pulse_duration).Eased(_pulse_ease).Delay(_pulse_duration));
    pulse.Interval(_pulse_wait_between);
    // Each round starts the next through SetHighlight, which restores scale and alpha, until
    // another state kills the tween.
    _tween = pulse.OnComplete(this, &TileHighlightController::SetHighlight, Tutorial);
}

// A sleeping frame ignores Off and InvalidForMergeSelection, while one that is awake takes any
// state. So Selected wakes it, InvalidForMergeSelection can then recolour it, and Off puts it back
// to sleep.
void TileHighlightManager::SetHighlight(TileHighlightState state) {
    if (_default_highlight->object().active() || (state != Off && state != InvalidForMergeSelection))
        Show(*_default_highlight, state);
}

// Here Off is the only state a sleeping frame ignores. Both frames of a cell can be awake at once,
// as neither call touches the other's.
void TileHighlightManager::SetTutorialHighlight(TileHighlightState state) {
    if (_tutorial_highlight->object().active() || state != Off)
        Show(*_tutorial_highlight, state);
}

void TileOutlineManager::SetActive(bool active) {
    _sprite_renderer->SetColor(active ? _active : _inactive);
}

// The hidden sprite is coloured too, so SetFillActive can swap them without setting the colour
// again.
void OutlineController::SetColor(Color color) {
    _grid_outline->SetColor(color);
    _filled_in->SetColor(color);
}

// Exactly one of the two sprites is enabled after this call.
void OutlineController::SetFillActive(bool toggle) {
    _filled_in->SetEnabled(toggle);
    _grid_outline->SetEnabled(!toggle);
}

// Cells glow to show where something may go: what can be merged, what is selected, where the tutorial points.
#pragma once

#include <string>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/scene/tween.h"
#include "framework/resettable_assets.h"
#include "gridmap/coord.h"

class Sprite;
class TileGridManager;
class WorldSprite;

enum class TileHighlightState {
    Off,
    ValidForMergeSelection,
    InvalidForMergeSelection,  // only shows on a cell that glows already
    NoMergeAvailable,
    MergeSelectedValid,
    MergeSelectedCompleteAndValid,
    MergeSelectedNoMergeAvailable,
    Tutorial,
    Selected,
    MergeSelectedValidTargetLocation,
    MergeSelectedCompleteAndValidTargetLocation,
    MergeSelectedTargetNoMergeAvailable,
};

// Highlights cells, and remembers them so as to clear them all.
class TileGridHighlightManager : public StateDataAsset {
public:
    using State = TileHighlightState;
    using Categories = std::vector<std::pair<std::string, Sprite*>>;  // what is highlighted, in a word and a picture

    TileGridManager* _tile_grid_manager = nullptr;

    Action<const Categories&> on_show_panel;
    Action<> on_turn_off_highlights;

    const std::unordered_map<Coord, State>& highlighted_tiles() const { return _highlighted_tiles; }

    // Cells outside the board are left out.
    void SetTileHighlight(Coord coord, State highlight_state, bool clear_existing_highlights);
    void SetTileHighlight(int x_coord_in_grid, int y_coord_in_grid, State highlight_state,
                          bool clear_existing_highlights);
    void SetTileHighlight(Vec3 position, State highlight_state, bool clear_existing_highlights);
    void SetTileHighlight(Vec3 position, const Box& bounds, State highlight_state, bool clear_existing_highlights);
    void SetTileHighlights(const std::vector<std::pair<Vec3, State>>& tile_highlights, bool clear_existing_highlights);
    void SetTileHighlights(const std::vector<std::pair<Coord, State>>& tile_highlights, bool clear_existing_highlights);
    void SetTileHighlights(const std::vector<Coord>& coords_of_tiles_to_highlight, State highlight_state,
                           bool clear_existing_highlights);
    void SetTileHighlights(const std::vector<Vec3>& positions_of_tiles_to_highlight, State highlight_state,
                           bool clear_existing_highlights);
    void SetTileHighlights(const CellGrid<State>& highlight_states, bool clear_existing_highlights);
    void TurnOffAllHighlights(bool notify);
    void ShowHighlightStatusPanel(const Categories& categories_highlighted) { on_show_panel(categories_highlighted); }

    void ResetUnconditional() override { _highlighted_tiles.clear(); }
    void ResetConditional() override {}
    void Fields(FieldList& field) override;

private:
    void ClearIf(bool clear_existing_highlights);

    std::unordered_map<Coord, State> _highlighted_tiles;
};

// One glowing frame on a cell.
class TileHighlightController : public Component {
public:
    Ref<WorldSprite> _renderer;
    Color _invalid{1, 0, 0, 1};
    Color _valid{0, 1, 0, 1};
    Color _tutorial{1, 1, 1, 1};
    Color _selected{1, 235 / 255.0f, 4 / 255.0f, 1};
    Color _no_merge_available;
    Color _merge_complete;
    Color _merge_valid_target_location;
    Color _merge_complete_target_location;
    float _pulse_scale = 1.1f;
    float _pulse_duration = 0.3f;
    float _pulse_wait_between = 0.3f;
    float _default_scale = 1;
    Ease _pulse_ease = Ease::kOutQuad;
    const Sprite* _default_sprite_mask = nullptr;
    const Sprite* _diagonal_lines_sprite_mask = nullptr;  // selected for a merge
    const Sprite* _cell_filled_in = nullptr;              // where the merge will stand
    NEEDS(_renderer, _default_sprite_mask, _diagonal_lines_sprite_mask, _cell_filled_in);

    TileHighlightState current_state() const { return _current_state; }
    void SetHighlight(TileHighlightState state);

private:
    void Started() override { SetHighlight(_current_state); }
    void FadeIn(Color color, const Sprite* sprite);
    void Pulse();

    TileHighlightState _current_state = TileHighlightState::Off;
    Tween _tween;
};

// The two frames of a cell: the tutorial has one of its own. They sleep while they are off.
class TileHighlightManager : public Component {
public:
    Ref<TileHighlightController> _default_highlight;
    Ref<TileHighlightController> _tutorial_highlight;
    NEEDS(_default_highlight, _tutorial_highlight);

    void SetHighlight(TileHighlightState state);
    void SetTutorialHighlight(TileHighlightState state);
};

// A frame in one of two colours.
// In no scene: the game uses TileHighlightManager.
class TileOutlineManager : public Component {
public:
    Ref<WorldSprite> _sprite_renderer;
    Color _inactive;
    Color _active;
    Ref<SceneObject> _scene_object;
    NEEDS(_sprite_renderer);

    void SetActive(bool active);

private:
    void Started() override { SetActive(false); }
};

// A frame that can be filled in.
// In no scene: the game uses TileHighlightController.
class OutlineController : public Component {
public:
    Ref<WorldSprite> _grid_outline;
    Ref<WorldSprite> _filled_in;
    NEEDS(_grid_outline, _filled_in);

    void SetColor(Color color);
    void SetFillActive(bool toggle);
};

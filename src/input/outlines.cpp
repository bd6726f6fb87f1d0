/*
 * Draws outlines around objects with line renderers from a pool, at most one outline for each
 * object. SetHighlight finds the look for the state, reuses the object's line or fetches one, and
 * stores the data under the parent; a look that is filled in adds a second line below the first.
 * The map of highlights holds the lines in use, so whatever leaves it must give its line and fills
 * back. Corners are worked out in Setup, so an outline doesn't follow bounds that change later.
 */
#include "input/outlines.h"

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/physics/collider.h"
#include "engine/render/line_renderer.h"
#include "engine/render/material.h"
#include "framework/object_pools.h"

void HighlightStateData::Fields(FieldList& field) {
    // The usual materials go in first, so that the fields below can still replace them.
    if (!material)
        material = Material::Get("line");
    if (!secondary_material)
        secondary_material = Material::Get("outline_fill");
    field("highlight_state", highlight_state);
    field("color", color);
    field("material", material);
    field("secondary_material", secondary_material);
    field("filled_in", filled_in);
}

// --- One outline

void LineRendererHighlightData::Setup(SceneObject& new_parent, std::vector<Vec3> corners, HighlightState state) {
    parent = new_parent;
    points = std::move(corners);
    highlight_state = state;
}

void LineRendererHighlightData::Setup(SceneObject& new_parent, const Box& bounds, HighlightState state) {
    Setup(new_parent, GetPointsFromBounds(bounds), state);
}

void LineRendererHighlightData::Setup(SceneObject& new_parent, const Collider& collider, HighlightState state) {
    Setup(new_parent, collider.extent(), state);
}

// Keeps only height and padding. Lines and fills are forgotten without going back to the pool, so
// this is not for data that the manager holds.
void LineRendererHighlightData::Reset() {
    *this = {.y_position = y_position, .padding = padding};
}

// The corners go round the rectangle, so that a closed line draws four sides and no diagonal:
// leaving the pull aside, x from 0 to 2 and z from 0 to 1 give (0,0), (2,0), (2,1), (0,1). They
// all lie at `y_position`, whatever the height of the bounds.
std::vector<Vec3> LineRendererHighlightData::GetPointsFromBounds(const Box& bounds) const {
    const float x0 = PullPointTowardsCenter(bounds.Min().x, bounds.center.x);
    const float x1 = PullPointTowardsCenter(bounds.Max().x, bounds.center.x);
    const float z0 = PullPointTowardsCenter(bounds.Min().z, bounds.center.z);
    const float z1 = PullPointTowardsCenter(bounds.Max().z, bounds.center.z);
    return {{x0, y_position, z0}, {x1, y_position, z0}, {x1, y_position, z1}, {x0, y_position, z1}};
}

// --- All of them

LineRendererHighlightData LineRendererHighlightManager::GetLineRendererHighlightData() const {
    // Begin with these data: a Setup from bounds reads height and padding at once, so changing
    // them afterwards doesn't move the corners.
    return {.y_position = _default_y_position, .padding = _default_padding};
}

void LineRendererHighlightManager::SetHighlight(LineRendererHighlightData highlight_data,
                                                bool clear_existing_highlights) {
    // Clearing comes before the checks, so even data without a parent or with an unknown state
    // clear what was there.
    if (clear_existing_highlights)
        TurnOffAllHighlights(true);
    if (!highlight_data.parent)
        return;
    if (highlight_data.highlight_state == HighlightState::Off)
        return TurnOffHighlight(*highlight_data.parent);
    auto state_data =
        std::ranges::find(_highlight_state_data, highlight_data.highlight_state, &HighlightStateData::highlight_state);
    if (state_data == _highlight_state_data.end()) {
        Log::Warning(Format("{0} has no look for the state {1}", name(), int(highlight_data.highlight_state)), this);
        return;
    }
    // This makes an entry for a new parent, so it must wait until the look is found; otherwise a
    // failed call would leave an entry without a line.
    LineRendererHighlightData& kept = _highlights[highlight_data.parent];
    // Old fills go back before `kept` is overwritten, or nothing would know them any more. The
    // line itself stays and gets the new look.
    ReturnFills(kept);
    highlight_data.line_renderer = kept.line_renderer ? *kept.line_renderer : GetLineRenderer(*highlight_data.parent);
    kept = std::move(highlight_data);
    SetupLineRendererForHighlightState(kept, *state_data);
}

void LineRendererHighlightManager::SetHighlights(std::vector<LineRendererHighlightData> highlight_datas,
                                                 bool clear_existing_highlights) {
    // Clears once for the whole batch; if each call below cleared, only the last outline would
    // remain.
    if (clear_existing_highlights)
        TurnOffAllHighlights(true);
    for (LineRendererHighlightData& data : highlight_datas)
        SetHighlight(std::move(data), false);
}

void LineRendererHighlightManager::TurnOffHighlight(SceneObject& parent) {
    // An object without an outline gives an empty node, and nothing happens. Unlike
    // TurnOffAllHighlights, this doesn't raise the event.
    if (auto taken = _highlights.extract(parent)) {
        ReturnFills(taken.mapped());
        ReturnLineRenderer(taken.mapped().line_renderer);
    }
}

void LineRendererHighlightManager::TurnOffAllHighlights(bool notify) {
    // The map is emptied before any line goes back, so nobody can find an entry whose line is
    // already in the pool.
    for (auto& [parent, data] : std::exchange(_highlights, {})) {
        ReturnFills(data);
        ReturnLineRenderer(data.line_renderer);
    }
    // Raised even when there was nothing to turn off.
    if (notify)
        on_turn_off_highlights();
}

HighlightState LineRendererHighlightManager::StateOf(SceneObject& parent) const {
    auto found = _highlights.find(parent);
    return found == _highlights.end() ? HighlightState::Off : found->second.highlight_state;
}

LineRenderer& LineRendererHighlightManager::GetLineRenderer(SceneObject& parent) {
    return *ObjectPoolerDispatcher::GetPooler(_line_renderer_model)->Get(&parent)->Get<LineRenderer>();
}

// The points are those of the world, so the parent's size doesn't count.
void LineRendererHighlightManager::SetupLineRendererForHighlightState(LineRendererHighlightData& data,
                                                                      const HighlightStateData& state_data) {
    // The line may come from the pool or still have an earlier look, so its settings are all made
    // anew here.
    LineRenderer& line = *data.line_renderer;
    line.SetWidth(_default_width);
    line.SetClosed(true);
    line.SetColors(state_data.color, state_data.color);
    line.SetMaterial(state_data.material);
    line.SetRoundness(_default_vertices, _default_vertices);
    line.SetPoints(data.points);
    line.object().SetEuler({90, 0, 0});
    // The fill reads the first point, so it needs at least one.
    if (state_data.filled_in && !data.points.empty())
        SetupFilledInLineRenderer(data, state_data);
    line.object().SetActive(true);
}

// One stroke, as wide as the rectangle is deep.
void LineRendererHighlightManager::SetupFilledInLineRenderer(LineRendererHighlightData& data,
                                                             const HighlightStateData& state_data) {
    Vec3 min = data.points.front(), max = min;
    for (Vec3 point : data.points) {
        min = glm::min(min, point);
        max = glm::max(max, point);
    }
    // Corners with x from 0 to 4 and z from 0 to 2 give a stroke of width 2 along z = 1, from x =
    // 0 to x = 4.
    const float middle = (min.z + max.z) / 2;
    LineRenderer& fill = GetLineRenderer(data.line_renderer->object());
    fill.SetWidth(max.z - min.z);
    fill.SetClosed(false);
    fill.SetColors(state_data.color, state_data.color);
    fill.SetMaterial(state_data.secondary_material);
    fill.SetRoundness(0, 0);
    fill.SetPoints({{min.x, min.y, middle}, {max.x, min.y, middle}});
    // Only this list knows the fill, and ReturnFills needs it to give the fill back.
    data.sub_line_renderers.push_back(fill);
    fill.object().SetActive(true);
}

void LineRendererHighlightManager::ReturnFills(LineRendererHighlightData& data) {
    // The list is emptied at the same time, so a second call can't return a fill twice.
    for (LineRenderer* fill : std::exchange(data.sub_line_renderers, {}))
        ReturnLineRenderer(fill);
}

void LineRendererHighlightManager::ReturnLineRenderer(LineRenderer* line) {
    // The pool is found by the model, as in GetLineRenderer, so `_line_renderer_model` must not
    // change while lines are out.
    if (line)
        ObjectPoolerDispatcher::GetPooler(_line_renderer_model)->Return(&line->object());
}

void LineRendererHighlightManager::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("_line_renderer_model", _line_renderer_model);
    field("_default_vertices", _default_vertices);
    field("_default_width", _default_width);
    field("_default_padding", _default_padding);
    field("_default_y_position", _default_y_position);
    field("_highlight_state_data", _highlight_state_data);
}

ASSET_CLASS(LineRendererHighlightManager);

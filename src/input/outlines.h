// Outlines: coloured rectangles, flat on the ground around what is picked, or could be.
//
//     _highlight_manager->SetHighlight(plot.object(), collider, HighlightState::NeutralSelection, false);
#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/scene/scene_object.h"
#include "framework/resettable_assets.h"

class Collider;
class LineRenderer;
class Material;
class Sprite;
class Template;

enum class HighlightState {
    Off,
    ValidSelection,    // may be picked, and the selection can be completed with it
    InvalidSelection,  // of a wanted kind, but can't be picked now
    NeutralSelection,  // may be picked, but lacks partners; also whatever was simply tapped
    ValidSelected,     // picked, and the selection can still be completed
    CompleteSelected,
    InvalidSelected,
    Tutorial,
    NeutralSelected,
    ValidSelectedTarget,  // the same three for the plant that the others merge into
    CompleteSelectedTarget,
    InvalidSelectedTarget,
};

// How a state looks.
struct HighlightStateData {
    HighlightState highlight_state = HighlightState::Off;
    Color color;
    std::shared_ptr<Material> material, secondary_material;  // of the outline, and of what fills it
    bool filled_in = false;

    void Fields(FieldList& field);
};

// One outline that is wanted, and once it is drawn, its lines.
struct LineRendererHighlightData {
    Ref<SceneObject> parent;
    std::vector<Vec3> points;  // the corners, in the world
    HighlightState highlight_state = HighlightState::Off;
    Ref<LineRenderer> line_renderer;
    std::vector<Ref<LineRenderer>> sub_line_renderers;
    float y_position = 0.2f;
    float padding = 0.025f;  // how far the corners are moved inward

    void Setup(SceneObject& new_parent, std::vector<Vec3> corners, HighlightState state);
    void Setup(SceneObject& new_parent, const Box& bounds, HighlightState state);
    void Setup(SceneObject& new_parent, const Collider& collider, HighlightState state);
    void Reset();

    std::vector<Vec3> GetPointsFromBounds(const Box& bounds) const;
    float PullPointTowardsCenter(float point, float center) const {
        return point + (point < center ? padding : -padding);
    }
};

// What a panel lists as highlighted: a name and a picture each.
using HighlightedCategories = std::vector<std::pair<std::string, const Sprite*>>;

// Keeps at most one outline for each object. It stays until it is turned off, also when its object goes to a pool.
class LineRendererHighlightManager : public StateDataAsset {
public:
    Action<const HighlightedCategories&> on_show_panel;
    Action<> on_turn_off_highlights;
    const Template* _line_renderer_model = nullptr;
    int _default_vertices = 0;  // more make the corners rounder
    float _default_width = 0;
    float _default_padding = 0.025f;
    float _default_y_position = 0.2f;
    std::vector<HighlightStateData> _highlight_state_data;

    // A shape is a Collider, a Box or the corners.
    LineRendererHighlightData GetLineRendererHighlightData() const;
    template <class Shape>
    LineRendererHighlightData GetLineRendererHighlightData(SceneObject& parent, const Shape& shape,
                                                           HighlightState state) const {
        LineRendererHighlightData data = GetLineRendererHighlightData();
        data.Setup(parent, shape, state);
        return data;
    }
    template <class Shape>
    void SetHighlight(SceneObject& parent, const Shape& shape, HighlightState state, bool clear_existing_highlights) {
        SetHighlight(GetLineRendererHighlightData(parent, shape, state), clear_existing_highlights);
    }
    void SetHighlight(LineRendererHighlightData highlight_data, bool clear_existing_highlights);
    void SetHighlights(std::vector<LineRendererHighlightData> highlight_datas, bool clear_existing_highlights);
    void TurnOffHighlight(SceneObject& parent);
    void TurnOffAllHighlights(bool notify);
    HighlightState StateOf(SceneObject& parent) const;

    void ShowHighlightStatusPanel(const HighlightedCategories& categories_highlighted) {
        on_show_panel(categories_highlighted);
    }

    void ResetUnconditional() override { _highlights.clear(); }
    void ResetConditional() override {}
    void Fields(FieldList& field) override;

private:
    LineRenderer& GetLineRenderer(SceneObject& parent);
    void SetupLineRendererForHighlightState(LineRendererHighlightData& data, const HighlightStateData& state_data);
    void SetupFilledInLineRenderer(LineRendererHighlightData& data, const HighlightStateData& state_data);
    void ReturnFills(LineRendererHighlightData& data);
    void ReturnLineRenderer(LineRenderer* line);

    std::unordered_map<Ref<SceneObject>, LineRendererHighlightData> _highlights;
};

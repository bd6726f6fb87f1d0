// Texts that jump up in the world where something happens, each in the style that its caller wants.
//
//     FloatingCombatTextManager::GetFloatingCombatText(worker.position(), "+5", {.color = kGreen, .duration = 1});
#pragma once

#include <string>

#include "engine/core/action.h"
#include "engine/data/asset.h"
#include "engine/scene/tween.h"
#include "framework/singleton.h"

class Camera;
class ObjectPoolerWorld;
class Template;
class WorldLabel;

enum class FloatingCombatTextStyle { Rising, RisingWide, Fountain };

struct FloatingCombatTextSettings {
    Color color{0, 0, 0};
    float font_size = 3;
    float duration = 2;  // seconds
    bool use_randomization = true;
    bool bold = false;
    bool start_active = true;  // else it begins when its object is woken
    FloatingCombatTextStyle style = FloatingCombatTextStyle::Rising;
};

// How the texts of one style move. The x of a strength or an offset counts to the right, its y upwards.
class FloatingCombatTextMode : public Asset {
public:
    FloatingCombatTextStyle style = FloatingCombatTextStyle::Rising;
    bool orient_to_camera = false;  // right and up are the camera's, else the parent's

    // Puts the text where it begins.
    virtual Sequence GetSequence(const FloatingCombatTextSettings& settings, WorldLabel& text, SceneObject& transform,
                                 const Camera& camera, float strength_modifier) const = 0;

    void Fields(FieldList& field) override;

protected:
    // An axis of the parent or the camera, in the parent's space.
    Vec3 Axis(Vec3 axis, const SceneObject& transform, const Camera& camera) const;
    // Up by the strength, and as chance will have it between the two bounds.
    static Vec3 StartingOffset(Vec3 right, Vec3 up, float strength, bool use_randomization, Vec2 lower, Vec2 upper);
};

// The portions are shares of the duration.
class FloatingCombatTextModeRising : public FloatingCombatTextMode {
public:
    float end_position_strength = 0;
    float starting_offset_strength = 0;
    Vec2 randomization_offset_strength_upper_bound{0};
    Vec2 randomization_offset_strength_lower_bound{0};
    float scale_upper_bound = 1.25f;
    float scale_lower_bound = 1;
    float movement_portion_of_duration = 0;
    float growth_portion_of_duration = 0;
    float fade_portion_of_duration = 0;
    Ease movement_ease{}, scale_up_ease{}, scale_down_ease{}, fade_ease{}, overall_ease{};

    Sequence GetSequence(const FloatingCombatTextSettings& settings, WorldLabel& text, SceneObject& transform,
                         const Camera& camera, float strength_modifier) const override;
    void Fields(FieldList& field) override;
};

// Up, then down again, and to one side all the while.
class FloatingCombatTextModeFountain : public FloatingCombatTextMode {
public:
    float end_position_strength_up = 0.4f;
    float end_position_strength_down = -0.4f;
    float end_position_strength_x = 0.75f;
    float starting_offset_strength = 0;
    Vec2 randomization_offset_strength_upper_bound{0};
    Vec2 randomization_offset_strength_lower_bound{0};
    float scale_upper_bound = 1.75f;  // of bold ones
    float scale_lower_bound = 1.25f;
    float scale_down_size = 1;
    float duration_multiplier_for_bold = 1.5f;
    float movement_portion_of_duration = 0;
    float growth_portion_of_duration = 0;
    float fade_portion_of_duration = 0;
    float movement_portion_upwards = 0.4f;  // of the movement
    float movement_portion_downwards = 0.6f;
    Ease movement_ease_zy_up{}, movement_ease_zy_down{}, movement_ease_x{};
    Ease scale_up_ease{}, scale_down_ease{}, fade_ease{}, overall_ease{};
    bool base_fountain_direction_on_starting_offset = false;  // else chance decides

    Sequence GetSequence(const FloatingCombatTextSettings& settings, WorldLabel& text, SceneObject& transform,
                         const Camera& camera, float strength_modifier) const override;
    void Fields(FieldList& field) override;
};

class FloatingCombatText : public Component {
public:
    Action<> on_return;  // until it is used again
    Ref<WorldLabel> _text;
    std::vector<FloatingCombatTextMode*> _modes;  // one for each style in use
    NEEDS(_text, _modes);

    void Setup(const std::string& text, const FloatingCombatTextSettings& settings, Camera& camera,
               const Callback<SceneObject*>& return_to_pooler, float strength_modifier = 1);
    void Return(bool ignore_on_return = false);

    // Later ones lie over earlier ones, until none is left.
    static void ResetSortingOrder() { _sorting_order = 0; }

protected:
    void Enabled() override { _animation.Play(); }
    void Disabled() override;

private:
    const FloatingCombatTextMode& ModeFor(FloatingCombatTextStyle style) const;

    static inline int _sorting_order = 0;
    Tween _animation;
    Callback<SceneObject*> _return_to_pooler;
};

// Places count in the parent's space; without a parent it is the manager. None when the game is ending.
class FloatingCombatTextManager : public Singleton<FloatingCombatTextManager> {
public:
    const Template* _floating_combat_text_template = nullptr;
    Ref<Camera> _camera;
    NEEDS(_floating_combat_text_template, _camera);

    static FloatingCombatText* GetFloatingCombatText(Vec3 position, const std::string& text,
                                                     const FloatingCombatTextSettings& settings,
                                                     SceneObject* parent = nullptr);
    // So far above the parent, as the player sees it. It is awake at once.
    static FloatingCombatText* GetFloatingCombatText(float up_strength, const std::string& text,
                                                     FloatingCombatTextSettings settings, SceneObject* parent = nullptr,
                                                     float strength_modifier = 1);
    static FloatingCombatText* GetFloatingCombatTextWithDelay(float delay, Vec3 position, const std::string& text,
                                                              FloatingCombatTextSettings settings);
    // Each goes back by itself when it has faded.
    void Return(SceneObject* text);

protected:
    void Created() override;

private:
    FloatingCombatText& Show(Vec3 position, const std::string& text, const FloatingCombatTextSettings& settings,
                             SceneObject* parent, float strength_modifier);

    Ref<ObjectPoolerWorld> _object_pooler;
};

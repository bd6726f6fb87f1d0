// Weeding by hand: the player takes hold of the weed and drags, as if drawing a sling. Each drag that goes far enough
// is one pull. In the end the weed flies out, with more loot than a worker would find.
#pragma once

#include "minigames/cell_minigame.h"

class FloraController;
class LineRenderer;

class WeedRemovalMinigame : public CellMinigame {
public:
    Ref<LineRenderer> _line_renderer;  // the pull, and the guide that shows how to
    InteractionMode* _weed_minigame_interaction_mode = nullptr;
    SharedVector3* _input_mouse_down_position = nullptr;
    SharedVector3* _drag_direction = nullptr;
    SharedVector3* _drag_screen_direction = nullptr;
    NEEDS(_line_renderer, _weed_minigame_interaction_mode, _input_mouse_down_position, _drag_direction,
          _drag_screen_direction);

    KeyedCurve _resistance;  // the power, by the drag's share of the screen's diagonal
    float _power_required_default = 0;
    float _maximum_power_default = 0;  // that of one pull
    float _low_power_threshold = 0, _high_power_threshold = 0;
    Color _low_power_color, _medium_power_color, _high_power_color, _highest_power_color;

    // The guide shows until the player has won once in this world.
    Vec3 _tutorial_line_renderer_short{0};               // while the game waits
    Vec3 _tutorial_line_renderer_long{0};                // after a press without a drag
    float _tutorial_line_renderer_default_duration = 2;  // seconds for each unit of its length

    void StartMinigame(SceneObject* game_object, MinigameInfo* minigame_info, bool alert) override;
    // A finger has come down on the weed.
    void OnObjectSelected(const Payload& data) override;
    void StartMinigameAction() override;
    void OnDragValueChanged();
    void OnMouseButtonUp();
    void ExitMinigame() override;
    void DismissMinigame() override;
    void EndMinigame() override;
    void Save() override;

protected:
    void LateUpdate() override { UpdatePositionBasedOnCamera(); }
    void Destroyed() override;

private:
    InteractionMode* mode() const override { return _weed_minigame_interaction_mode; }
    void ShowThatItWaits() override;
    void StopPlaying() override;
    void ReleaseTarget() override;

    void Reset();
    void StartPulling();
    void ShowControls(bool pulling);
    Color ColorOf(float power) const;
    void ShowPower(float power, bool animate);
    void ApplyPull();
    void ReleasePull();
    void OnPowerRequiredFulfilled(Vec3 direction);
    std::string guide_key() const { return _minigame_info->id + "_tutorial_disabled"; }

    void SetLineRenderer(Vec3 starting_position, Vec3 ending_position, const Color& color, bool animate);
    void SnapBackLineRenderer();
    void StartTutorialLineRenderer(int loops, Vec3 scale);
    Tween MoveEndOfLine(Vec3 end, double seconds);
    Vec3 InFront(Vec3 point) const;
    void HideLine();
    void KillAnimations();

    Ref<FloraController> _flora_controller;
    float _remaining_power_required = 0;
    float _randomized_ratio = 1;
    bool _pull_started = false;    // a finger holds the weed
    bool _pull_initiated = false;  // and has dragged, at any time in this game
    bool _tutorial_disabled = false;
    bool _end_minigame_on_mouse_up = false;  // it is won, but the finger must not drag the garden along
    Tween _color_animation, _pinch_animation, _snap_back_tween, _tutorial_line_renderer;
};

// What tilling and weeding have in common: each waits over the thing on one cell and shakes it, and is played in a mode
// of its own.
#pragma once

#include "engine/canvas/button.h"
#include "engine/scene/tween.h"
#include "minigames/minigame.h"

class Camera;
class TileGridHighlightManager;

class CellMinigame : public MinigameController {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Button> _exit_button;
    Ref<FillBar> _fill_bar;
    Ref<Label> _fill_bar_text;
    CurrentInteractionMode* _current_interaction_mode = nullptr;
    TileGridHighlightManager* _tile_grid_highlight_manager = nullptr;
    KeyedCurve _scale_by_zoom;  // by the camera's height
    NEEDS(_canvas_group_controller, _exit_button, _fill_bar, _fill_bar_text, _current_interaction_mode,
          _tile_grid_highlight_manager);

    // For a tap on the countdown. Nothing happens while the player is busy with something else.
    void HandleTimerTapped();
    void StartMinigameAction() override;
    void ExitMinigame() override;
    void EndMinigame() override;
    std::string GetSaveKey() const override { return _save_key; }

protected:
    void Created() override;
    void Destroyed() override;

    virtual InteractionMode* mode() const = 0;
    virtual void ShowThatItWaits() = 0;  // after each shake
    // The game is left, for now or for good.
    virtual void StopPlaying() = 0;
    virtual void ReleaseTarget() = 0;

    void WaitOver(SceneObject& target);
    bool IsTarget(const Payload& data) const { return _target_object && _target_object == data.As<SceneObject>(); }
    // Only when the camera has moved, unless the place was forgotten.
    void UpdatePositionBasedOnCamera();
    void ForgetPosition() { _camera_position = Vec3(-INFINITY); }
    void StopPendingAnimation();
    void SetFillBar(float current_value, float max_value, bool animate);

    Ref<SceneObject> _target_object;
    Vec3 _default_scale{1};  // of the target
    Ref<Camera> _camera;

private:
    void StartPendingAnimation();
    void HandleInteractionModeChangedWhileGameActive() { ExitMinigame(); }
    void LeaveMode();

    std::string _save_key;
    Vec3 _camera_position{0};
    Tween _pending_animation;
};

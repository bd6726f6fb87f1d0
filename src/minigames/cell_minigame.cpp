/*
 * Runs a small game over one object, from waiting through playing to its end. WaitOver takes the
 * target and must come first; the target then shakes at intervals until a tap in the default mode
 * starts the play. ExitMinigame leaves the play but keeps the target, while EndMinigame also gives
 * the target up. The shared interaction mode ties this together: a switch made elsewhere during
 * play leaves the game, so the listener hangs there only while it is played.
 */
#include "minigames/cell_minigame.h"

#include "engine/canvas/label.h"
#include "engine/render/camera.h"
#include "framework/game_events_manager.h"
#include "framework/number_display.h"
#include "gridmap/tile_highlights.h"
#include "ui/panels/panels.h"
#include "ui/view/cameras.h"
#include "ui/widgets/fill_bars.h"

void CellMinigame::Created() {
    _exit_button->on_click.Add(this, &CellMinigame::ExitMinigame);
}

void CellMinigame::Destroyed() {
    MinigameController::Destroyed();
    _current_interaction_mode->on_change.Remove(this, &CellMinigame::HandleInteractionModeChangedWhileGameActive);
}

// --- Waiting

void CellMinigame::WaitOver(SceneObject& target) {
    _target_object = target;
    _save_key = target.name();
    _default_scale = target.local_scale();
    _camera = CameraController::Main();
    _canvas_group_controller->SetActive(true);
    StartPendingAnimation();
    // The forgotten position is infinitely far from any real one, so the update below can't be
    // skipped because the camera stood still.
    ForgetPosition();
    UpdatePositionBasedOnCamera();
}

void CellMinigame::UpdatePositionBasedOnCamera() {
    if (!_camera || !_target_object || glm::distance(_camera->object().position(), _camera_position) < 0.00001f)
        return;
    _camera_position = _camera->object().position();
    const Vec2 pixel = _camera->WorldToScreen(_target_object->position());
    object().SetLocalPosition({Rectangle::Of(*object().parent())->FromPointer(pixel), 0});
    object().SetLocalScale(_scale_by_zoom.At(_camera_position.y));
}

void CellMinigame::StartPendingAnimation() {
    // Begins itself again on completion, with a fresh sequence each time, until
    // StopPendingAnimation kills it.
    _pending_animation = Sequence()
                             .Append(Tweens::ShakeScale(*_target_object, 0.25, 0.25f, 3, 0.3f))
                             .Call(this, &CellMinigame::ShowThatItWaits)
                             .Interval(2)
                             .Eased(Ease::kInOutCubic)
                             .OnComplete(this, &CellMinigame::StartPendingAnimation);
}

void CellMinigame::StopPendingAnimation() {
    _pending_animation.Kill();
    // It may be stopped in mid-shake, at a scale that isn't the target's own.
    if (_target_object)
        _target_object->SetLocalScale(_default_scale);
}

// --- Being played

void CellMinigame::HandleTimerTapped() {
    if (_current_interaction_mode->value == _current_interaction_mode->default_mode)
        StartMinigameAction();
}

void CellMinigame::StartMinigameAction() {
    MinigameController::StartMinigameAction();
    _current_interaction_mode->SetInteractionMode(mode());
    // Attached after the switch to its own mode, which would otherwise count as a foreign one and
    // end the play at once.
    _current_interaction_mode->on_change.Add(this, &CellMinigame::HandleInteractionModeChangedWhileGameActive);
    _tile_grid_highlight_manager->SetTileHighlight(_target_object->position(),
                                                   TileHighlightState::ValidForMergeSelection, true);
    StopPendingAnimation();
}

void CellMinigame::SetFillBar(float current_value, float max_value, bool animate) {
    _fill_bar->SetFill(current_value, max_value, animate);
    // The maximum must not be 0, since the text divides by it: 3 of 4 becomes 75 and a percent
    // sign.
    _fill_bar_text->SetText(DisplayNumberConverter::ConvertNumber(current_value / max_value * 100, 10) + "%");
}

void CellMinigame::ExitMinigame() {
    if (!_minigame_is_active)
        return;
    MinigameController::ExitMinigame();
    LeaveMode();
    StopPlaying();
    ForgetPosition();
    UpdatePositionBasedOnCamera();
}

// When somebody else has switched to a mode of his own, he keeps it.
void CellMinigame::LeaveMode() {
    // Detached first, or the return to the default mode below would call ExitMinigame again.
    _current_interaction_mode->on_change.Remove(this, &CellMinigame::HandleInteractionModeChangedWhileGameActive);
    _tile_grid_highlight_manager->TurnOffAllHighlights(true);
    if (_current_interaction_mode->value == mode())
        _current_interaction_mode->SetDefaultMode();
}

// A game that runs out unplayed must not disturb the player, who may be placing a building elsewhere.
void CellMinigame::EndMinigame() {
    if (std::exchange(_minigame_is_active, false))
        LeaveMode();
    StopPlaying();
    // Has to come before the target is cleared, because it still puts the target's scale back.
    StopPendingAnimation();
    ReleaseTarget();
    _target_object = nullptr;
    RemoveSaveData();
    GameEventsManager::instance->minigame_events.EndMinigame(name());
    _canvas_group_controller->SetActive(false, true);
}

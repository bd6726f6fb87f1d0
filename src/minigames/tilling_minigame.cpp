/*
 * Runs the digging game: the widget follows its plot while it waits, then a bar swings until
 * enough power has been dug. StartFillingTarget keeps the bar swinging; Dig stops it, scores the
 * fill, and either pauses before StartFresh or ends the game and has the plot tilled. The loot
 * follows when the tilling calls PlotTilled. Progress lives in _remaining_power_required, which
 * Reset fills, Dig lowers and the save data carries over.
 */
#include "minigames/tilling_minigame.h"

#include "effects/particle_effects.h"
#include "engine/canvas/canvas_tweens.h"
#include "engine/core/random.h"
#include "flora/soil/plots.h"
#include "framework/event_channels.h"
#include "framework/routines.h"
#include "inventory/inventory_requests.h"
#include "persistence/save_containers.h"

void TillingMinigame::Created() {
    CellMinigame::Created();
    _dig_button->onPointerDown.Add(this, &TillingMinigame::Dig);
}

// --- Waiting

void TillingMinigame::StartMinigame(SceneObject* game_object, MinigameInfo* minigame_info, bool alert) {
    CellMinigame::StartMinigame(game_object, minigame_info, alert);
    _tilled_plot_controller = game_object->Get<TilledPlotController>();
    if (!_tilled_plot_controller)
        return;
    Reset();
    // ReleaseTarget undoes this and the next line; otherwise the plot would keep pointing here and
    // ignoring its usual input.
    _tilled_plot_controller->minigame_controller = this;
    _tilled_plot_controller->ignore_standard_input = true;
    WaitOver(*game_object);
}

void TillingMinigame::Reset() {
    _randomized_speed_modifier = Random::Range(0.8f, 1.75f);
    _remaining_power_required = _power_required;
    StopPlaying();
}

void TillingMinigame::Save() {
    CellMinigame::Save();
    _user_data_world_container->data->floats.Set(DugKey(), _power_required - _remaining_power_required);
}

void TillingMinigame::LoadMinigame(float time_before_despawn_remaining) {
    CellMinigame::LoadMinigame(time_before_despawn_remaining);
    // What is dug is stored, not what is left. With 30 required and 20 dug, 10 remain; if 15 are
    // required by now, the clamp gives 0 and one more dig finishes it. Reset puts the full amount
    // back, so it must not run after this.
    const float dug = _user_data_world_container->data->floats.Get(DugKey());
    _remaining_power_required = std::clamp(_power_required - dug, 0.0f, _power_required);
}

void TillingMinigame::RemoveSaveData() {
    CellMinigame::RemoveSaveData();
    _user_data_world_container->data->floats.Remove(DugKey());
}

void TillingMinigame::LateUpdate() {
    if (!_minigame_is_active)
        UpdatePositionBasedOnCamera();
}

void TillingMinigame::ShowThatItWaits() {
    _till_pending_particle_effect->SpawnParticleEffect(_target_object);
}

void TillingMinigame::OnObjectSelected(const Payload& data) {
    if (IsTarget(data) && !_minigame_is_active)
        StartMinigameAction();
}

// --- Digging

void TillingMinigame::StartMinigameAction() {
    CellMinigame::StartMinigameAction();
    StartDigging();
}

void TillingMinigame::StartDigging() {
    Rectangle::Of(object())->SetAnchoredPosition(Vec2(0));
    object().SetLocalScale(1);
    _game_content->SetActive(true);
    UpdateFillBar();
    _target->object().SetLocalScale(0);
    // An earlier game may have stopped while StartFresh had the bar swollen, so its size is set
    // again too.
    _fill_image->object().SetLocalScale(1);
    _fill_image->SetFill(0);
    _moving_right = true;
    StartFillingTarget();
}

// Each finished sweep turns the direction and calls this again, so the bar swings until the tween
// is killed. It also lets the player dig again after a pause.
void TillingMinigame::StartFillingTarget() {
    _in_between_digs = false;
    _dig_button->SetInteractable(true);
    _target_animation.Kill();
    _target_animation =
        Tweens::Fill(*_fill_image, _moving_right ? 1 : 0, PerSecond{_animation_speed * _randomized_speed_modifier})
            .Eased(_moving_right ? _animation_ease_in : _animation_ease_out)
            .OnComplete(this, [this] {
                _moving_right = !_moving_right;
                StartFillingTarget();
            });
}

void TillingMinigame::Dig() {
    if (!_minigame_is_active || _in_between_digs)
        return;
    _target_animation.Kill();
    // The bar has been stopped by now, so it stays at the fill that is scored. Where the curve
    // gives 0.5 and a tap is worth 10, the dig takes off 5.
    const float power = _power_by_distance_from_middle.At(_fill_image->fill()) * _power_per_tap;
    _remaining_power_required = std::clamp(_remaining_power_required - power, 0.0f, _power_required);
    _dig_button->SetInteractable(false);
    UpdateFillBar();
    ShowThatItWaits();
    _target_size_animation = Sequence()
                                 .Append(Tweens::Scale(_target->object(), 1.1f, 0.15))
                                 .Append(Tweens::Scale(_target->object(), 0, 0.25));
    if (_remaining_power_required <= 0)
        return OnPowerRequiredFulfilled();
    // Blocks digs until StartFillingTarget: 0.5 s of pause and 0.65 s of StartFresh make about
    // 1.15 s from a dig to the next swing.
    _in_between_digs = true;
    _pause = RoutineHelpers::DoAfterDelay(this, 0.5f, [this] { StartFresh(); });
}

void TillingMinigame::StartFresh() {
    _moving_right = true;
    _fill_image_size_animation = Sequence()
                                     .Append(Tweens::Scale(_fill_image->object(), 1.1f, 0.25))
                                     .Append(Tweens::Scale(_fill_image->object(), 1, 0.15))
                                     .Append(Tweens::Fill(*_fill_image, 0, 0.25))
                                     .OnComplete(this, &TillingMinigame::StartFillingTarget);
}

void TillingMinigame::StopPlaying() {
    // Left running, the pause and the tweens would later set the hidden bar swinging again.
    _pause.Stop();
    for (Tween* animation : {&_target_animation, &_target_size_animation, &_fill_image_size_animation})
        animation->Kill();
    _game_content->SetActive(false);
}

// --- Ending

void TillingMinigame::OnPowerRequiredFulfilled() {
    EndMinigame();
    _tilled_plot_controller->TillPlot({this, &TillingMinigame::PlotTilled}, 0.5f);
}

// The widget may wait over another plot by now.
void TillingMinigame::PlotTilled(InteractableObject* plot, bool) {
    SpawnLoot(plot->object().position());
    _minigame_info->increase_focus_boost->Raise(name());
}

void TillingMinigame::SpawnLoot(Vec3 position) {
    const MinigameInfo& kind = *_minigame_info;
    float delay = 0;
    for (const Loot& loot : kind.dynamic_loot_table->GetLoot(kind.loot_count, kind.max_loot_group_size, true, false)) {
        kind.spawn_loot->Raise(name(), LootSpawnRequest{loot, position, delay});
        // The first piece has no delay and each later one 0.1 to 0.4 s more than the one before,
        // so a third comes after 0.2 to 0.8 s.
        delay += Random::Range(0.1f, 0.4f);
    }
}

void TillingMinigame::DismissMinigame() {
    EndMinigame();
    // PlotTilled isn't passed along here, so its loot and focus boost don't follow a dismissed
    // game.
    if (_tilled_plot_controller)
        _tilled_plot_controller->TillPlot();
}

void TillingMinigame::ReleaseTarget() {
    if (!_tilled_plot_controller)
        return;
    _tilled_plot_controller->minigame_controller = nullptr;
    _tilled_plot_controller->ignore_standard_input = false;
}

// Tilling by hand: a bar swings to and fro, and each dig counts for as much as it was well timed. The plot is then
// tilled at once, and gives up what was buried in it.
#pragma once

#include "minigames/cell_minigame.h"

class InteractableObject;
class ParticleEffectDataTemplate;
class TilledPlotController;

class TillingMinigame : public CellMinigame {
public:
    Ref<SceneObject> _game_content;  // shows only while the player digs
    Ref<HoldButton> _dig_button;     // it digs when the finger comes down, not when it lifts
    Ref<Image> _fill_image;          // what swings
    Ref<Rectangle> _target;          // pops at each dig
    InteractionMode* _ui_only_interaction_mode = nullptr;
    ParticleEffectDataTemplate* _till_pending_particle_effect = nullptr;
    NEEDS(_game_content, _dig_button, _fill_image, _target, _ui_only_interaction_mode, _till_pending_particle_effect);

    KeyedCurve _power_by_distance_from_middle;  // by the fill, from 0 to 1
    float _power_required = 0;
    float _power_per_tap = 10;
    float _animation_speed = 100;  // whole bars a second
    Ease _animation_ease_in = Ease::kInOutSine, _animation_ease_out = Ease::kInOutSine;

    void StartMinigame(SceneObject* game_object, MinigameInfo* minigame_info, bool alert) override;
    void OnObjectSelected(const Payload& data) override;
    void StartMinigameAction() override;
    void Dig();
    void DismissMinigame() override;

    // With what he has dug.
    void Save() override;
    void LoadMinigame(float time_before_despawn_remaining) override;
    void RemoveSaveData() override;

protected:
    void Created() override;
    void LateUpdate() override;

private:
    InteractionMode* mode() const override { return _ui_only_interaction_mode; }
    void ShowThatItWaits() override;
    void StopPlaying() override;
    void ReleaseTarget() override;

    std::string DugKey() const { return "dug_" + GetSaveKey(); }
    void Reset();
    void StartDigging();
    void StartFillingTarget();
    void StartFresh();
    void UpdateFillBar() { SetFillBar(_power_required - _remaining_power_required, _power_required, false); }
    void OnPowerRequiredFulfilled();
    void PlotTilled(InteractableObject* plot, bool success);
    void SpawnLoot(Vec3 position);

    Ref<TilledPlotController> _tilled_plot_controller;
    float _remaining_power_required = 0;
    float _randomized_speed_modifier = 1;
    bool _moving_right = true;
    bool _in_between_digs = false;
    Tween _target_animation, _target_size_animation, _fill_image_size_animation;
    Routine _pause;
};

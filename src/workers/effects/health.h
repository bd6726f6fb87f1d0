// Hit points, with armour, shields and a bar. Nobody in the garden has any at present.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/canvas/canvas.h"
#include "engine/canvas/image.h"
#include "engine/data/asset.h"
#include "engine/scene/tween.h"

struct EffectPairing;

class DamageType : public Asset {
public:
    const Sprite* icon = nullptr;

    void Fields(FieldList& field) override;
};

class ArmorType : public Asset {
public:
    std::string display_value;
    const Sprite* icon = nullptr;
    float pct_damage_taken = 0;  // a factor
    DamageType* protects_against_type = nullptr;

    void Fields(FieldList& field) override;
};

class ArmorTypes : public Asset {
public:
    std::vector<ArmorType*> list;

    void Fields(FieldList& field) override { field("list", list); }
};

// In no scene.
class HealthBarUI : public Component {
public:
    Ref<Image> _health_image, _health_pulse_image, _shield_image;
    Ref<Image> _damage_image;  // lags behind, so that one sees what a blow has taken
    Ref<CanvasGroup> _bar_group;
    float _animation_time = 1;  // seconds
    NEEDS(_health_image, _health_pulse_image, _shield_image, _damage_image, _bar_group);

    // Health from 0 to 1.
    void UpdateHealthBar(float percentage_health_remaining, float shield_remaining, bool animate);
    void ShowHealthAdded();
    // Out of sight, and without a shield.
    void Reset();

private:
    void ShowShield(float shield);

    Tween _fade_tween, _damage_tween, _health_pulse_sequence;
    float _health_shield_value = 0;  // the largest that it has shown since there was none
};

// In no scene.
class Health : public Component {
public:
    using Shield = std::shared_ptr<EffectPairing>;

    Ref<HealthBarUI> _health_bar_ui;
    Ref<Canvas> _health_bar_canvas;
    float _default_canvas_offset = 1.2f;
    float _pct_of_health_animation_trigger = 0.3f;  // a blow that takes so much makes him flinch
    NEEDS(_health_bar_ui, _health_bar_canvas);

    float current_health = 0;
    float max_health = 0;
    float damage_received = 0;  // before shield and armour
    Shield current_health_shield;
    bool is_dying = false;
    bool is_invulnerable = false;
    Action<> on_health_decrease;
    std::map<int, Action<>> actions_on_values;  // once, when he falls below so many percent

    void Setup(float max_health, ArmorType* physical, ArmorType* magical, float health_canvas_offset,
               const Callback<>& on_death, const Callback<>& on_animation_trigger,
               const Callback<const Shield&>& remove_effect);
    // The first callback hears what got through, and whether it killed.
    void ApplyDamage(float value, const DamageType* damage_type, const Callback<float, bool>& on_damage_dealt = {},
                     const Callback<>& on_enemy_killed = {});
    void UpdateHealth(float change, bool animate);
    void Reset() { actions_on_values.clear(); }
    void ClearEffects();

private:
    float shield_value() const;
    float PastShield(float damage);
    float PastArmor(float damage, const DamageType* damage_type) const;
    void CheckThresholds();

    ArmorType* _physical_armor_type = nullptr;
    ArmorType* _magical_armor_type = nullptr;
    Callback<> _on_death, _on_animation_trigger;
    Callback<const Shield&> _remove_effect;
    float _health_canvas_offset = 0;
};

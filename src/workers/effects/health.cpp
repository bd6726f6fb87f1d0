/*
 * Takes blows off a character's hit points and shows what is left in a bar. ApplyDamage leads a
 * blow through the shield, then the armour, then UpdateHealth, which also redraws the bar; after
 * that come the listeners, the thresholds and the callbacks for death or flinching. The shield is
 * a pairing shared with the effects, so wear on it shows there too. Setup must come first, as it
 * supplies the maximum that health is divided by and the callbacks.
 */
#include "workers/effects/health.h"

#include <algorithm>

#include "engine/canvas/canvas_tweens.h"
#include "engine/core/log.h"
#include "engine/render/sprite.h"
#include "workers/effects/effects.h"

void DamageType::Fields(FieldList& field) {
    field.Optional("icon", icon);
}

void ArmorType::Fields(FieldList& field) {
    field("display_value", display_value);
    field.Optional("icon", icon);
    field("pct_damage_taken", pct_damage_taken);
    field("protects_against_type", protects_against_type);
}

void HealthBarUI::UpdateHealthBar(float percentage_health_remaining, float shield_remaining, bool animate) {
    // The alpha is still 0 when a fade has just begun, so the second test keeps a quick second
    // blow from starting another.
    if (_bar_group->alpha() == 0 && !_fade_tween.IsAlive())
        _fade_tween = Tweens::Alpha(*_bar_group, 1, 0.3);
    _health_image->SetFill(percentage_health_remaining);
    // Two tweens must not drive one image. The health image has already jumped to the new value,
    // and this one follows it.
    _damage_tween.Kill();
    _damage_tween =
        Tweens::Fill(*_damage_image, percentage_health_remaining, animate ? _animation_time : 0).Eased(Ease::kInCubic);
    ShowShield(shield_remaining);
}

void HealthBarUI::ShowShield(float shield) {
    // The largest value counts as full: a shield of 50 that falls to 20 shows 20 / 50 = 0.4, and a
    // new one of 80 shows full again. At 0 the memory is wiped, and the test below avoids dividing
    // by it.
    _health_shield_value = shield > 0 ? std::max(_health_shield_value, shield) : 0;
    _shield_image->SetFill(shield > 0 ? shield / _health_shield_value : 0);
}

void HealthBarUI::ShowHealthAdded() {
    _health_pulse_sequence.Kill();
    Sequence pulse;
    pulse.Append(Tweens::Alpha(*_health_pulse_image, 1, 1).Eased(Ease::kOutCubic));
    pulse.Interval(1);
    pulse.Append(Tweens::Alpha(*_health_pulse_image, 0, 1));
    _health_pulse_sequence = pulse;
}

void HealthBarUI::Reset() {
    // A running fade would bring the bar back into sight.
    _fade_tween.Kill();
    _bar_group->SetAlpha(0);
    ShowShield(0);
}

void Health::Setup(float max_health, ArmorType* physical, ArmorType* magical, float health_canvas_offset,
                   const Callback<>& on_death, const Callback<>& on_animation_trigger,
                   const Callback<const Shield&>& remove_effect) {
    current_health = this->max_health = max_health;
    _physical_armor_type = physical;
    _magical_armor_type = magical;
    _health_canvas_offset = health_canvas_offset;
    _on_death = on_death;
    _on_animation_trigger = on_animation_trigger;
    _remove_effect = remove_effect;
    damage_received = 0;
    is_dying = is_invulnerable = false;

    _health_bar_canvas->SetEnabled(true);
    _health_bar_ui->UpdateHealthBar(1, shield_value(), false);
    // Must follow the update, which starts to fade the bar in; this stops the fade, and the bar
    // stays hidden until the next change.
    _health_bar_ui->Reset();
    Vec3 place = _health_bar_canvas->object().local_position();
    // Reckoned from the default and not from the present height, so repeated calls do not add up.
    place.y = _default_canvas_offset + _health_canvas_offset;
    _health_bar_canvas->object().SetLocalPosition(place);
}

void Health::ApplyDamage(float value, const DamageType* damage_type, const Callback<float, bool>& on_damage_dealt,
                         const Callback<>& on_enemy_killed) {
    // A blow that is turned away here calls none of the callbacks and is not counted in
    // damage_received.
    if (current_health <= 0 || is_dying || is_invulnerable)
        return;
    damage_received += value;
    // The shield takes the raw blow: 50 against a shield of 20 and an armour factor of 0.5 leaves
    // 30, then 15.
    const float damage = PastArmor(PastShield(value), damage_type);
    UpdateHealth(-damage, true);
    if (damage > 0)
        on_health_decrease();
    CheckThresholds();

    // Read only now, so that healing by a listener or a threshold can still save him.
    const bool is_dead = current_health <= 0;
    // Not capped by the health that was left: 25 dealt to someone with 10 is reported as 25.
    on_damage_dealt(damage, is_dead);
    if (is_dead) {
        on_enemy_killed();
        _on_death();
        _health_bar_canvas->SetEnabled(false);
    } else if (damage / max_health >= _pct_of_health_animation_trigger) {
        _on_animation_trigger();
    }
}

float Health::shield_value() const {
    return current_health_shield && current_health_shield->effect ? current_health_shield->value : 0;
}

float Health::PastShield(float damage) {
    if (shield_value() == 0)
        return damage;
    Log::Message("[" + name() + "] Trying to RemoveEffectDuration1", this);
    // A pointer of its own keeps the pairing alive if _remove_effect clears current_health_shield.
    const Shield shield = current_health_shield;
    const float absorbed = std::min(damage, shield->value);
    shield->value -= absorbed;
    if (shield->value <= 0) {
        Log::Message("[" + name() + "] Trying to RemoveEffectDuration", this);
        _remove_effect(shield);
    }
    return damage - absorbed;
}

float Health::PastArmor(float damage, const DamageType* damage_type) const {
    // The first match decides, magical before physical, and the factors are never multiplied
    // together. A factor of 0.75 turns 40 into 30.
    for (const ArmorType* armor : {_magical_armor_type, _physical_armor_type})
        if (armor && armor->protects_against_type == damage_type)
            return damage * armor->pct_damage_taken;
    return damage;
}

void Health::UpdateHealth(float change, bool animate) {
    current_health = std::clamp(current_health + change, 0.0f, max_health);
    // Goes by the change asked for, so healing at full health pulses too.
    if (change > 0)
        _health_bar_ui->ShowHealthAdded();
    _health_bar_ui->UpdateHealthBar(current_health / max_health, shield_value(), animate);
}

void Health::CheckThresholds() {
    std::vector<Action<>> due;  // taken off first: they may deal damage themselves
    std::erase_if(actions_on_values, [&](const auto& threshold) {
        // Strictly below: with a maximum of 200, the threshold 50 is due at 99 but not at 100.
        // When one blow passes several, the lowest percentage runs first, as the map is sorted.
        const bool is_due = current_health < float(threshold.first) / 100 * max_health;
        if (is_due)
            due.push_back(threshold.second);
        return is_due;
    });
    for (const Action<>& actions : due)
        actions();
}

void Health::ClearEffects() {
    // Health's own Reset, which drops the thresholds; the bar is not redrawn here.
    Reset();
    current_health_shield = nullptr;
    is_invulnerable = false;
    on_health_decrease.Clear();
}

ASSET_CLASS(DamageType);
ASSET_CLASS(ArmorType);
ASSET_CLASS(ArmorTypes);

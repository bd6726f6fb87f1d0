/*
 * Carries out what effects do to their target: damage, healing, spreading to others, bringing
 * further effects, and states that last a while. The effect is an asset and may serve many
 * targets, so what changes during its work, such as remaining time or uses, is kept in the data of
 * the pairing. Instant effects remove themselves while they are applied. Lasting ones start a
 * routine on the target's manager, which removes them at the end.
 */
#include "workers/effects/effect_kinds.h"

#include <algorithm>
#include <array>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/physics/physics.h"
#include "engine/scene/frame_time.h"
#include "framework/garden_layers.h"
#include "framework/shared_values.h"
#include "workers/effects/health.h"
#include "workers/stats.h"

namespace {

// An error when it has data of another kind, or none.
template <class Data>
Data& DataOf(const EffectPairing& pairing) {
    return *Ref<Data>(dynamic_cast<Data*>(pairing.effectData.get()));
}

Health& HealthOf(EffectsManager& effects_manager) {
    return *effects_manager.stats->health;
}

// Compares the full length of the new one with what is left of the current one: 5 seconds beat a
// 10-second effect that has 3 left. Equal times don't count as longer.
bool Outlasts(const EffectPairing& new_pairing, const EffectPairing& current_pairing) {
    return DataOf<EffectDataDuration>(new_pairing).duration >
           DataOf<EffectDataDuration>(current_pairing).duration_remaining;
}

}  // namespace

void EffectDataSingleValue::Fields(FieldList& field) {
    EffectData::Fields(field);
    field("value", value);
}

void EffectDataDuration::Fields(FieldList& field) {
    EffectData::Fields(field);
    field("duration", duration);
}

void EffectDataJump::Fields(FieldList& field) {
    EffectData::Fields(field);
    field("jumpsToMakeTotal", jumpsToMakeTotal);
    field("jumpDistance", jumpDistance);
    field("power_decay", power_decay);
    field("jump_delay", jump_delay);
}

void EffectDataListOfThresholds::Fields(FieldList& field) {
    EffectData::Fields(field);
    field("tresholds", tresholds);
}

void EffectDataOverTime::Fields(FieldList& field) {
    EffectData::Fields(field);
    field("tickFrequency", tickFrequency);
    field("ticks", ticks);
}

void EffectDataTimes::Fields(FieldList& field) {
    EffectData::Fields(field);
    field("num", num);
}

// --- At once

void EffectDamage::ApplyEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) {
    RemoveEffect(effects_manager, pairing);  // first: one that strikes on damage would else set itself off
    HealthOf(effects_manager)
        .ApplyDamage(pairing->value, pairing->damage_type, pairing->on_damage_dealt, pairing->on_enemy_killed);
    Effect::ApplyEffect(effects_manager, pairing);
}

float EffectDamage::GetDamage(const EffectPairing& pairing) {
    // crit_chance is in percent. The draw ends at 99.99, so 100 always strikes and 0 never does. A
    // value of 10 with a multiplier of 2 and a chance of 25 gives 20 for a draw of 12, and 10 for
    // a draw of 60. ApplyEffect doesn't roll; it deals the pairing's value as it stands.
    return Random::Range(0.0f, 99.99f) < pairing.crit_chance ? pairing.value * pairing.crit_multiplier : pairing.value;
}

void EffectHeal::ApplyEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) {
    HealthOf(effects_manager).UpdateHealth(pairing->value, true);
    RemoveEffect(effects_manager, pairing);
    Effect::ApplyEffect(effects_manager, pairing);
}

// --- Those that bring another

void EffectJump::ApplyEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) {
    // The target itself gets the carried effect first, in a pairing that keeps the other values of
    // this one.
    EffectPairing jumping = *pairing;
    jumping.effect = effectThatJumps;
    // A copy, because effects write their progress into their data; shared data would mix up the
    // targets.
    jumping.effectData = effectDataThatJumps ? effectDataThatJumps->Copy() : nullptr;
    RemoveEffect(effects_manager, pairing);
    effects_manager.AddEffect(jumping);

    auto& data = DataOf<EffectDataJump>(*pairing);
    // Takes the count and leaves 0 behind, so if this data is applied again, it brings the carried
    // effect but looks for no more targets.
    const int jumps = std::exchange(data.jumpsToMakeTotal, 0);
    if (jumps == 0)
        return;
    Vec3 from = effects_manager.object().position();
    std::array<Collider*, 64> found;
    // The radius is the reach of the whole chain: 3 jumps of 5 search within 15. No more than 64
    // colliders are considered.
    const int count = Physics::FindInSphere(from, data.jumpDistance * float(jumps), kEffectTargetsLayer, found);
    std::vector<SceneObject*> targets;
    for (auto next = found.begin(), end = next + count; next != end && int(targets.size()) < jumps; ++next) {
        auto way_to = [from](const Collider* other) { return glm::distance(from, other->object().position()); };
        // Builds the chain step by step: the nearest of the rest is swapped to the front and
        // becomes the point to measure from. On a line from 0, with others at 2, -3 and 5, two
        // jumps go to 2 and then to 5, although -3 is nearer to the start.
        std::iter_swap(next, std::ranges::min_element(next, end, {}, way_to));
        from = targets.emplace_back(&(*next)->object())->position();
    }
    on_targets_found(targets);
}

void EffectJump::Fields(FieldList& field) {
    Effect::Fields(field);
    field("effectThatJumps", effectThatJumps);
    field.Optional("effectDataThatJumps", effectDataThatJumps);
}

void EffectThatBringsAnother::Fields(FieldList& field) {
    Effect::Fields(field);
    field("effect", effect);
    field.Optional("effect_data", effect_data);
    field("effect_time", effect_time);
}

void EffectMultipleTimes::ApplyEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) {
    // Counted first: what it brings may set it off again.
    const int left = --DataOf<EffectDataTimes>(*pairing).num;
    Log::Message(Format("[{0}] num times = {1}", name(), left), this);
    // A num of 3 brings the other effect three times. At the third, this one is removed before the
    // other is added.
    if (left <= 0)
        RemoveEffect(effects_manager, pairing);
    effects_manager.AddEffect(pairing->For(effect, effect_data, effect_time));
}

void EffectTriggerOnHealthChange::ApplyEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) {
    // Leaves one callback on the health for each threshold. The callbacks do the work from then
    // on, so the effect itself can go at once.
    for (int percent : DataOf<EffectDataListOfThresholds>(*pairing).tresholds)
        HealthOf(effects_manager)
            .actions_on_values[percent]
            .Add(&effects_manager, &EffectsManager::AddEffect, pairing->For(effect, effect_data, effect_time));
    RemoveEffect(effects_manager, pairing);
}

void EffectOverTime::ApplyEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) {
    if (effects_manager.object().awake())
        effects_manager.StartRoutine(Tick(&effects_manager, pairing));
    Effect::ApplyEffect(effects_manager, pairing);
}

// Takes a pointer and a pairing by value, because a coroutine outlives the call that started it: a
// reference to the caller's pairing could dangle after the first wait.
Routine EffectOverTime::Tick(EffectsManager* effects_manager, AppliedEffect pairing) {
    const auto& data = DataOf<EffectDataOverTime>(*pairing);
    Log::Message(Format("{0} overtime effect on {1} {2}", name(), effects_manager, data.ticks), this);
    // Made afresh with the value and, below, the damage type. Crit settings and damage callbacks
    // of the original pairing are not carried into the ticks.
    EffectPairing each_tick = EffectPairing{.value = pairing->value}.For(effect, effect_data, effect_time);
    each_tick.damage_type = pairing->damage_type;
    for (int left = data.ticks; left > 0; --left) {
        // tickFrequency is the wait before a tick, not a rate: 4 ticks at 0.5 come at about 0.5,
        // 1, 1.5 and 2. The frame length is multiplied by the target's time scale, so at scale 2
        // they come twice as fast.
        for (float waited = 0; waited < data.tickFrequency;
             waited += FrameTime::Length() * effects_manager->time_scale->Value())
            co_await Wait::Frame();
        Log::Message(Format("{0} overtime effect on {1} {2} {3}", name(), effects_manager, left, pairing->value), this);
        effects_manager->AddEffect(each_tick);
    }
    RemoveEffect(*effects_manager, pairing);
}

// --- For a while

void EffectDuration::ApplyEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) {
    const auto& present = effects_manager.effects(type);
    // The new pairing may already be in the list, so it is left out of the search. Without the
    // check below, several of the same effect run side by side.
    const auto other = std::ranges::find_if(
        present, [&](const AppliedEffect& each) { return each != pairing && each->effect == this; });
    if (other != present.end() && _check_if_effect_is_better) {
        // This class's own RemoveEffect would be wrong here: it runs RemoveDurationEffect, which
        // would clear the shield or invulnerability that the present one still provides.
        if (!IsBetterThan(effects_manager, **other, *pairing))
            return effects_manager.RemoveEffect(pairing);  // or the next one would be measured against it
        // Must come before the new one is applied, as removal clears the same state on the health
        // that the new one sets. The handle is copied because *other belongs to the list that is
        // about to change.
        RemoveEffect(effects_manager, AppliedEffect(*other));
    }
    if (effects_manager.object().awake()) {
        auto& data = DataOf<EffectDataDuration>(*pairing);
        if (type == Type::Buff)
            ApplyDurationEffectAsBuff(effects_manager, pairing);
        else
            ApplyDurationEffectAsDebuff(effects_manager, pairing);
        // Set before the routine starts, since CountDown ends at once when nothing remains.
        data.duration_remaining = data.duration;
        SpawnParticleEffect(effects_manager, pairing->secondary_particle_effect);
        data.routine = effects_manager.StartRoutine(CountDown(&effects_manager, pairing));
    }
    Effect::ApplyEffect(effects_manager, pairing);
}

Routine EffectDuration::CountDown(EffectsManager* effects_manager, AppliedEffect pairing) {
    auto& data = DataOf<EffectDataDuration>(*pairing);
    while (data.duration_remaining > 0) {
        const float step = data.duration / 16 / effects_manager->time_scale->Value();
        co_await Wait::Seconds(step);
        // Falls only after each wait. A duration of 8 at time scale 1 goes down in 16 steps of
        // 0.5, so what Outlasts reads can be up to one step too high.
        data.duration_remaining -= step;
    }
    RemoveEffect(*effects_manager, pairing);
}

void EffectDuration::RemoveEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) {
    // On early removal the countdown must not live on, or it would remove the effect a second time
    // and might clear the state of its successor.
    std::exchange(DataOf<EffectDataDuration>(*pairing).routine, {}).Stop();
    RemoveDurationEffect(effects_manager, pairing);
    Effect::RemoveEffect(effects_manager, pairing);
    ReturnParticleEffect(effects_manager, *pairing);
}

void EffectDuration::Fields(FieldList& field) {
    Effect::Fields(field);
    field("_check_if_effect_is_better", _check_if_effect_is_better);
}

bool EffectHealthShield::IsBetterThan(EffectsManager& effects_manager, const EffectPairing& current_pairing,
                                      const EffectPairing& new_pairing) const {
    // Without a shield on the health anything is better, even if the old pairing is still listed.
    if (!HealthOf(effects_manager).current_health_shield || new_pairing.value > current_pairing.value)
        return true;
    // Here the new value is not the greater one, so the difference can't be negative. Against a
    // shield of 50 with 4 seconds left, 50 for 6 seconds wins, but 40 for 60 seconds loses.
    return current_pairing.value - new_pairing.value < 1e-4f && Outlasts(new_pairing, current_pairing);
}

void EffectHealthShield::ApplyDurationEffectAsBuff(EffectsManager& effects_manager, const AppliedEffect& pairing) {
    // Holds the pairing and not a bare number, so the health and the effect look at the same
    // value.
    HealthOf(effects_manager).current_health_shield = pairing;
}

void EffectHealthShield::RemoveDurationEffect(EffectsManager& effects_manager, const AppliedEffect&) {
    HealthOf(effects_manager).current_health_shield = nullptr;
}

bool EffectInvulnerability::IsBetterThan(EffectsManager&, const EffectPairing& current_pairing,
                                         const EffectPairing& new_pairing) const {
    // There is no strength to compare, so time alone decides.
    return Outlasts(new_pairing, current_pairing);
}

void EffectInvulnerability::ApplyDurationEffectAsBuff(EffectsManager& effects_manager, const AppliedEffect&) {
    HealthOf(effects_manager).is_invulnerable = true;
}

void EffectInvulnerability::RemoveDurationEffect(EffectsManager& effects_manager, const AppliedEffect&) {
    // A flag and not a count: one removal switches it off, whichever pairing it was for.
    HealthOf(effects_manager).is_invulnerable = false;
}

ASSET_CLASS(EffectDataEmpty);
ASSET_CLASS(EffectDataEnemyType);
ASSET_CLASS(EffectDataSingleValue);
ASSET_CLASS(EffectDataDuration);
ASSET_CLASS(EffectDataJump);
ASSET_CLASS(EffectDataListOfThresholds);
ASSET_CLASS(EffectDataOverTime);
ASSET_CLASS(EffectDataTimes);
ASSET_CLASS(EffectDamage);
ASSET_CLASS(EffectHeal);
ASSET_CLASS(EffectJump);
ASSET_CLASS(EffectMultipleTimes);
ASSET_CLASS(EffectTriggerOnHealthChange);
ASSET_CLASS(EffectOverTime);
ASSET_CLASS(EffectDamageChange);
ASSET_CLASS(EffectSpeedChange);
ASSET_CLASS(EffectHealthShield);
ASSET_CLASS(EffectInvulnerability);

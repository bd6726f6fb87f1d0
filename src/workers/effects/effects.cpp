/*
 * Keeps the effects of one character, strikes them when their time comes and turns the lasting
 * ones into factors. AddEffect files a copy of the pairing, then applies it at once or leaves it
 * for Trigger, which damage or death sets off. The effect's ApplyEffect does the work and may come
 * back to the manager to remove itself or bring another. An application is known by its shared_ptr
 * throughout, so whoever removes it needs the same pointer. Started must run before speed reaches
 * its stat or a blow triggers anything.
 */
#include "workers/effects/effects.h"

#include <algorithm>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "framework/event_channels.h"
#include "framework/routines.h"
#include "workers/effects/health.h"
#include "workers/stats.h"

AppliedEffect EffectPairing::Copy() const {
    // The plain copy still shares effectData with the original, hence the second copy below.
    // Without data it stays null.
    auto copy = std::make_shared<EffectPairing>(*this);
    if (effectData)
        copy->effectData = effectData->Copy();
    return copy;
}

EffectPairing EffectPairing::For(Effect* other, const EffectData* data, EffectTime* time) const {
    EffectPairing pairing = *this;
    pairing.effect = other;
    pairing.effectData = data ? data->Copy() : nullptr;
    pairing.effect_time = time;
    // With no type, Health::PastArmor reduces the damage only for an armour whose own type is null
    // as well.
    pairing.damage_type = nullptr;
    // Emptied so that whoever dealt the first effect does not hear of the second one's damage as
    // well.
    pairing.on_damage_dealt = {};
    pairing.on_enemy_killed = {};
    return pairing;
}

void Effect::ApplyEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) {
    SpawnParticleEffect(effects_manager, pairing->initial_particle_effect);
}

void Effect::RemoveEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) {
    // This only takes the pairing off the lists. The manager never calls back here, so to undo
    // what an effect has done one must call the effect's RemoveEffect, not the manager's.
    effects_manager.RemoveEffect(pairing);
}

void Effect::SpawnParticleEffect(EffectsManager& effects_manager, const ParticleEffectData& particles) const {
    if (particles.particle_effect)
        spawn_particle_effect->Raise(name(), ParticleEffectManagerData(particles, &effects_manager.object()));
}

void Effect::ReturnParticleEffect(EffectsManager& effects_manager, const EffectPairing& pairing) const {
    Log::Message(name() + " ReturnParticleEffect", this);
    // Raised without a test, unlike the spawning, so either particle effect may be null.
    return_particle_effect->Raise(
        name(), ParticleEffectReturnData{effects_manager.object(), pairing.initial_particle_effect.particle_effect,
                                         pairing.secondary_particle_effect.particle_effect});
}

void Effect::Fields(FieldList& field) {
    field("type", type);
    field("description", description);
    field("units", units);
    field("spawn_particle_effect", spawn_particle_effect);
    field("return_particle_effect", return_particle_effect);
}

// --- Factors

namespace {

// Stackable values 0.1 and 0.1 beside others of 0.2 and 0.3 give 0.2 + 0.3 = 0.5. The early return
// also protects list.front() in the message.
float Best(const std::vector<AppliedEffect>& list, std::string_view kind) {
    if (list.empty())
        return 0;
    float stacked = 0, largest = 0;
    for (const AppliedEffect& pairing : list) {
        if (pairing->is_stackable)
            stacked += pairing->value;
        else
            largest = std::max(largest, pairing->value);
    }
    Log::Message(Format("[{0}] {1} Best modifier = {2} + {3}", list.front()->effect, kind, largest, stacked));
    return largest + stacked;
}

}  // namespace

float EffectModifier::modifier() const {
    // Buffs of 0.5 and debuffs of 0.2 give 1.5 * 0.8 = 1.2; with no effects it is 1.
    return (1 + Best(_buffs, "Buff")) * (1 - Best(_debuffs, "Debuff"));
}

void EffectModifier::AddEffect(const AppliedEffect& pairing) {
    // Taken before the list changes. A plain buff of 0.2 beside one of 0.3 leaves the factor as it
    // was, and nobody is told.
    const float before = modifier();
    ListFor(*pairing).push_back(pairing);
    TellIfItDiffersFrom(before);
}

void EffectModifier::RemoveEffect(const AppliedEffect& pairing) {
    const float before = modifier();
    std::erase(ListFor(*pairing), pairing);
    TellIfItDiffersFrom(before);
}

void EffectModifier::Clear() {
    _buffs.clear();
    _debuffs.clear();
}

std::vector<AppliedEffect>& EffectModifier::ListFor(const EffectPairing& pairing) {
    return pairing.effect->type == Effect::Type::Buff ? _buffs : _debuffs;
}

void EffectModifier::TellIfItDiffersFrom(float before) const {
    // Exact comparison will do, as an unchanged list is summed in the same order to the same
    // float. Listeners get the whole new factor, not the difference.
    if (const float now = modifier(); now != before)
        action_on_change(now);
}

// --- One character's

void EffectsManager::Started() {
    speed.action_on_change.Add(stats->speed.get(), &Stat::AdjustBy);
    // Health raises this only when something got past shield and armour, so a blow that is wholly
    // absorbed triggers nothing.
    stats->health->on_health_decrease.Add(this, &EffectsManager::TriggerOnDamageEffects);
}

void EffectsManager::AddEffect(const EffectPairing& pairing) {
    if (!object().awake() || stats->health->is_dying)
        return;
    const AppliedEffect applied = pairing.Copy();
    Lists& lists = _lists[size_t(applied->effect->type)];
    // Filed before it is applied: an effect that removes itself in ApplyEffect must find its
    // entry, or it would stay listed for good.
    lists.all.push_back(applied);
    if (applied->effect_time == _effect_time_on_damage)
        lists.on_damage.push_back(applied);
    else if (applied->effect_time == _effect_time_on_death)
        lists.on_death.push_back(applied);
    else if (applied->effect_time == _effect_time_immediate)
        applied->effect->ApplyEffect(*this, applied);
}

void EffectsManager::AddEffectAfterDelay(const EffectPairing& pairing, float delay) {
    // The pairing is captured by value, since the caller's may be gone by then. Whether he is
    // awake or dying is tested when the delay is over.
    RoutineHelpers::DoAfterDelay(this, delay, [this, pairing] { AddEffect(pairing); });
}

void EffectsManager::RemoveEffect(const AppliedEffect& pairing) {
    const AppliedEffect kept = pairing;  // it may be an entry of these very lists
    Lists& lists = _lists[size_t(kept->effect->type)];
    for (auto* list : {&lists.all, &lists.on_damage, &lists.on_death})
        std::erase(*list, kept);
}

// Most effects take themselves off the list when they strike, and some strike others.
void EffectsManager::Trigger(std::vector<AppliedEffect> Lists::*which) {
    for (Lists& lists : _lists)
        for (const AppliedEffect& pairing : std::vector(lists.*which))
            if (std::ranges::count(lists.*which, pairing) > 0)
                pairing->effect->ApplyEffect(*this, pairing);
}

// Does not call RemoveEffect on the effects, so what they changed outside the manager, such as a
// shield in Health, is not undone here.
void EffectsManager::ClearEffects() {
    for (Lists& lists : _lists)
        lists = {};
    speed.Clear();
    damage.Clear();
    StopAllRoutines();
}

void EffectsManager::ReturnAllParticleEffects() {
    _return_all_particle_effects->Raise(name(), &object());
}

void EffectsManager::ReturnEffectEarly(const AppliedEffect& pairing) {
    Log::Message(name() + " ReturnEffectEarly", this);
    // Only the particles go; the pairing stays on its lists.
    pairing->effect->ReturnParticleEffect(*this, *pairing);
}

ASSET_CLASS(EffectTime);
ASSET_CLASS(EffectData);
ASSET_CLASS(Effect);

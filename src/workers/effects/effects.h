// What can be done to a character: harm and healing, shields, haste and slowness, at once or for a while. Nothing in
// the garden does any of it at present. The kinds are in effect_kinds.h.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "effects/particle_effects.h"
#include "engine/data/asset.h"
#include "engine/scene/routine.h"

class DamageType;
class Effect;
class EffectsManager;
class Material;
class StatsController;

// When an effect strikes. The manager knows three of them by name.
class EffectTime : public Asset {
public:
    std::string description;

    void Fields(FieldList& field) override { field("description", description); }
};

// What a kind of effect needs to know besides a value.
class EffectData : public Asset {
public:
    std::string description;

    // Each application counts down in a copy of its own.
    virtual std::shared_ptr<EffectData> Copy() const = 0;
    void Fields(FieldList& field) override { field("description", description); }
};

// One application of an effect.
struct EffectPairing {
    Effect* effect = nullptr;
    float value = 0;
    EffectTime* effect_time = nullptr;
    std::shared_ptr<EffectData> effectData;
    DamageType* damage_type = nullptr;
    float radius = 0;
    float crit_chance = 0;  // percent
    float crit_multiplier = 0;
    bool is_stackable = false;
    std::shared_ptr<Material> indicator_material;
    ParticleEffectData initial_particle_effect, secondary_particle_effect;
    Callback<float, bool> on_damage_dealt;  // how much, and whether it killed
    Callback<> on_enemy_killed;

    // With data of its own.
    std::shared_ptr<EffectPairing> Copy() const;
    // The same numbers and particles for another effect, without the type of damage and the callbacks.
    EffectPairing For(Effect* other, const EffectData* data, EffectTime* time) const;
};
using AppliedEffect = std::shared_ptr<EffectPairing>;

class Effect : public Asset {
public:
    enum class Type { Buff, Debuff };

    Type type = Type::Buff;
    std::string description;
    std::string units;
    GameEventData* spawn_particle_effect = nullptr;
    GameEventData* return_particle_effect = nullptr;

    // Shows its first particles.
    virtual void ApplyEffect(EffectsManager& effects_manager, const AppliedEffect& pairing);
    virtual void RemoveEffect(EffectsManager& effects_manager, const AppliedEffect& pairing);
    void ReturnParticleEffect(EffectsManager& effects_manager, const EffectPairing& pairing) const;

    void Fields(FieldList& field) override;

protected:
    void SpawnParticleEffect(EffectsManager& effects_manager, const ParticleEffectData& particles) const;
};

// What all buffs and debuffs of one stat come to, as a factor. Stackable ones add up; of the others the best counts.
class EffectModifier {
public:
    Action<float> action_on_change;

    float modifier() const;
    void AddEffect(const AppliedEffect& pairing);
    void RemoveEffect(const AppliedEffect& pairing);
    // Tells nobody.
    void Clear();

private:
    std::vector<AppliedEffect>& ListFor(const EffectPairing& pairing);
    void TellIfItDiffersFrom(float before) const;

    std::vector<AppliedEffect> _buffs, _debuffs;
};

// The effects that are on one character, who must have a Health.
// In no scene.
class EffectsManager : public Component {
public:
    Ref<StatsController> stats;
    SharedFloat* time_scale = nullptr;
    EffectTime* _effect_time_on_death = nullptr;
    EffectTime* _effect_time_on_damage = nullptr;
    EffectTime* _effect_time_immediate = nullptr;
    GameEventData* _return_all_particle_effects = nullptr;
    NEEDS(stats, time_scale, _effect_time_on_death, _effect_time_on_damage, _effect_time_immediate,
          _return_all_particle_effects);

    EffectModifier speed, damage;

    const std::vector<AppliedEffect>& effects(Effect::Type type) const { return _lists[size_t(type)].all; }
    // A copy of it. Nothing while he sleeps or is dying.
    void AddEffect(const EffectPairing& pairing);
    void AddEffectAfterDelay(const EffectPairing& pairing, float delay);
    void RemoveEffect(const AppliedEffect& pairing);
    void TriggerOnDamageEffects() { Trigger(&Lists::on_damage); }
    void TriggerOnDeathEffects() { Trigger(&Lists::on_death); }
    void ClearEffects();

    void ReturnAllParticleEffects();
    void ReturnEffectEarly(const AppliedEffect& pairing);

protected:
    void Started() override;

private:
    struct Lists {
        std::vector<AppliedEffect> all, on_damage, on_death;
    };
    void Trigger(std::vector<AppliedEffect> Lists::*which);

    Lists _lists[2];  // buffs, debuffs
};

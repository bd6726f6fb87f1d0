// The kinds of effects, and the data that each of them needs.
#pragma once

#include "workers/effects/effects.h"

// Gives each kind of effect a class and, where it needs more than a value, a record of data. The
// records derive from this template, so that a pairing can copy its data without knowing the type.
// The effects differ in what they do with a pairing: some act at once, some hold another effect to
// bring, and some last. The lasting ones fill in the hooks of EffectDuration, and those that
// change a stat pass the pairing on to an EffectModifier of the manager.
template <class Kind>
struct EffectDataOf : EffectData {
    // The cast holds only if Kind itself derives from EffectDataOf<Kind>. As this is final, a
    // class derived further, say from EffectDataDuration, would be copied as a plain
    // EffectDataDuration and lose its own fields.
    std::shared_ptr<EffectData> Copy() const final { return std::make_shared<Kind>(static_cast<const Kind&>(*this)); }
};

// Adds no fields, but EffectData cannot be made by itself, since its Copy is pure.
struct EffectDataEmpty : EffectDataOf<EffectDataEmpty> {};
struct EffectDataEnemyType : EffectDataOf<EffectDataEnemyType> {};

struct EffectDataSingleValue : EffectDataOf<EffectDataSingleValue> {
    float value = 0;
    void Fields(FieldList& field) override;
};

struct EffectDataDuration : EffectDataOf<EffectDataDuration> {
    float duration = 0;  // seconds
    // Belongs to one application: EffectPairing::Copy copies the whole record, so two characters
    // under the same effect do not share what is left.
    float duration_remaining = 0;
    Routine routine;
    void Fields(FieldList& field) override;
};

struct EffectDataJump : EffectDataOf<EffectDataJump> {
    int jumpsToMakeTotal = 0;
    float jumpDistance = 0;
    float power_decay = 1;
    float jump_delay = 0.1f;
    void Fields(FieldList& field) override;
};

struct EffectDataListOfThresholds : EffectDataOf<EffectDataListOfThresholds> {
    std::vector<int> tresholds;  // percent of the health
    void Fields(FieldList& field) override;
};

struct EffectDataOverTime : EffectDataOf<EffectDataOverTime> {
    float tickFrequency = 0;  // seconds from one to the next
    int ticks = 0;
    void Fields(FieldList& field) override;
};

struct EffectDataTimes : EffectDataOf<EffectDataTimes> {
    int num = 0;
    void Fields(FieldList& field) override;
};

// --- At once

class EffectDamage : public Effect {
public:
    void ApplyEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) override;
    // With a draw for a critical blow.
    static float GetDamage(const EffectPairing& pairing);
};

class EffectHeal : public Effect {
public:
    void ApplyEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) override;
};

// --- Those that bring another

// Brings it on the character, and finds the way that it would jump from there.
class EffectJump : public Effect {
public:
    Effect* effectThatJumps = nullptr;
    // A plain pointer, which owns nothing. A pairing holds its data by shared_ptr, so this must be
    // copied on the way in, as EffectPairing::For does; wrapped as it is, it would be deleted with
    // the pairing.
    EffectData* effectDataThatJumps = nullptr;

    Action<const std::vector<SceneObject*>&> on_targets_found;  // nothing is done to them

    void ApplyEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) override;
    void Fields(FieldList& field) override;
};

class EffectThatBringsAnother : public Effect {
public:
    Effect* effect = nullptr;
    EffectData* effect_data = nullptr;
    EffectTime* effect_time = nullptr;

    void Fields(FieldList& field) override;
};

// Each time that it strikes, so many times.
class EffectMultipleTimes : public EffectThatBringsAnother {
public:
    // EffectsManager::Trigger takes nothing off its lists, so a pairing strikes again at the next
    // trigger until RemoveEffect is called for it.
    void ApplyEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) override;
};

// Once below each threshold.
class EffectTriggerOnHealthChange : public EffectThatBringsAnother {
public:
    void ApplyEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) override;
};

// At each tick.
class EffectOverTime : public EffectThatBringsAnother {
public:
    void ApplyEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) override;

private:
    // The pairing comes by value because the routine outlives the call that starts it: its
    // shared_ptr keeps the application alive even after the manager's lists have dropped it.
    Routine Tick(EffectsManager* effects_manager, AppliedEffect pairing);
};

// --- For a while

class EffectDuration : public Effect {
public:
    bool _check_if_effect_is_better = false;  // only one at a time, the better one

    void ApplyEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) override;
    void RemoveEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) override;
    void Fields(FieldList& field) override;

protected:
    // The first pairing is the current one, the second the new one. Without an override any
    // newcomer counts as better.
    virtual bool IsBetterThan(EffectsManager&, const EffectPairing&, const EffectPairing&) const { return true; }
    virtual void ApplyDurationEffectAsBuff(EffectsManager& effects_manager, const AppliedEffect& pairing) = 0;
    // Not pure, unlike its neighbours: a kind that overrides only the buff hook does nothing here
    // as a debuff.
    virtual void ApplyDurationEffectAsDebuff(EffectsManager&, const AppliedEffect&) {}
    virtual void RemoveDurationEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) = 0;

private:
    Routine CountDown(EffectsManager* effects_manager, AppliedEffect pairing);
};

// The stat is fixed at compile time by a pointer to a member of EffectsManager. Another stat needs
// an EffectModifier there and a one-line class below.
template <EffectModifier EffectsManager::*kModifier>
class EffectOnModifier : public EffectDuration {
protected:
    void ApplyDurationEffectAsBuff(EffectsManager& effects_manager, const AppliedEffect& pairing) override {
        (effects_manager.*kModifier).AddEffect(pairing);
    }
    // The same call as for a buff, since EffectModifier sorts by the type of the effect.
    void ApplyDurationEffectAsDebuff(EffectsManager& effects_manager, const AppliedEffect& pairing) override {
        (effects_manager.*kModifier).AddEffect(pairing);
    }
    // Must get the very pointer that was added, as entries are found by pointer and not by
    // content.
    void RemoveDurationEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) override {
        (effects_manager.*kModifier).RemoveEffect(pairing);
    }
};
class EffectDamageChange : public EffectOnModifier<&EffectsManager::damage> {};
class EffectSpeedChange : public EffectOnModifier<&EffectsManager::speed> {};

// Health holds one shield at a time and subtracts what it absorbs from the pairing's own value, so
// the value of a shield in use is what is left of it.
class EffectHealthShield : public EffectDuration {
protected:
    bool IsBetterThan(EffectsManager& effects_manager, const EffectPairing& current_pairing,
                      const EffectPairing& new_pairing) const override;
    void ApplyDurationEffectAsBuff(EffectsManager& effects_manager, const AppliedEffect& pairing) override;
    void RemoveDurationEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) override;
};

class EffectInvulnerability : public EffectDuration {
protected:
    bool IsBetterThan(EffectsManager& effects_manager, const EffectPairing& current_pairing,
                      const EffectPairing& new_pairing) const override;
    void ApplyDurationEffectAsBuff(EffectsManager& effects_manager, const AppliedEffect& pairing) override;
    void RemoveDurationEffect(EffectsManager& effects_manager, const AppliedEffect& pairing) override;
};

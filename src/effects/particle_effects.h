// Particle effects: dust over a new plot, sparkles on a plant. Whoever wants one asks through a channel. One manager
// takes it from its pool, hangs it on its target and puts it back.
//
//     _effect_npc_till->SpawnParticleEffect(plot.object());
#pragma once

#include <unordered_map>
#include <vector>

#include "engine/core/payload.h"
#include "engine/data/asset.h"
#include "engine/scene/routine.h"
#include "engine/scene/scene_object.h"

class GameEventData;
class SharedFloat;
class Template;

struct ParticleEffectData {
    const Template* particle_effect = nullptr;
    Vec3 offset{0};              // in the target's space
    Vec3 rotation{0};            // degrees
    Vec3 size{1};                // of the effect and of each of its particle systems
    float duration = 0;          // seconds until it is taken away; below 0 it stays until somebody returns it
    bool looping = false;        // it stays as well
    bool keep_scale = false;     // that of the template, whatever the size says
    bool sync_duration = false;  // its particles come for so long, too

    void Fields(FieldList& field);
};

// Asks for an effect; the manager keeps it as long as the effect lives.
struct ParticleEffectManagerData {
    const Template* template_object = nullptr;
    Vec3 position{0};
    Vec3 scale{1};
    Quat quaternion = kNoRotation;
    float duration = 0;
    bool looping = false;
    Ref<SceneObject> target;
    Ref<SceneObject> game_object;  // the effect itself
    Routine return_routine;
    bool keep_scale = false;
    bool sync_duration = false;

    ParticleEffectManagerData() = default;
    explicit ParticleEffectManagerData(const ParticleEffectData& data, SceneObject* target = nullptr);
};

// Asks for the end of effects on a target: of the oldest one of each kind.
struct ParticleEffectReturnData {
    Ref<SceneObject> target;
    const Template* template_1 = nullptr;
    const Template* template_2 = nullptr;
};

class ParticleEffectDataTemplate : public Asset {
public:
    ParticleEffectData template_;
    GameEventData* _spawn_particle_effect = nullptr;
    GameEventData* _return_particle_effect = nullptr;

    void SpawnParticleEffect(SceneObject* target);
    // One that doesn't loop goes by itself, unless it is to go early.
    void ReturnParticleEffect(SceneObject* target, bool return_early);

    void Fields(FieldList& field) override;
};

// On an object that has effects of its own.
// In no scene: the game uses ParticleEffectDataTemplate::SpawnParticleEffect.
class ParticleEffectSpawner : public Component {
public:
    GameEventData* _spawn_particle_effect = nullptr;
    GameEventData* _return_particle_effect = nullptr;
    NEEDS(_spawn_particle_effect, _return_particle_effect);

    void SpawnParticleEffect(const ParticleEffectData& data);
    void ReturnParticleEffect(const ParticleEffectData& data);
};

class ParticleEffectsManager : public Component {
public:
    SharedFloat* time_scale = nullptr;  // all effects live so many times as long
    NEEDS(time_scale);

    // Listeners of the channels call these, with a ParticleEffectManagerData, a ParticleEffectReturnData and the
    // target.
    void Spawn(const Payload& payload);
    void ReturnEarly(const Payload& payload);
    void ReturnAll(const Payload& payload);

    // This very effect, when it is on this target, or on any.
    void Return(SceneObject* target, SceneObject* effect);
    void Return(SceneObject* effect) { Return(effect->parent(), effect); }

protected:
    void Created() override;

private:
    using Effects = std::vector<ParticleEffectManagerData>;

    Routine ReturnAfterDelay(Ref<SceneObject> target, Ref<SceneObject> effect, float duration);
    template <class Fits>
    void ReturnFirst(const Ref<SceneObject>& target, Fits fits);

    std::unordered_map<Ref<SceneObject>, Effects> _active_particle_effects;  // by target, the oldest first
};

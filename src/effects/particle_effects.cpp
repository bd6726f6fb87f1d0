/*
 * Lends pooled particle effects to scene objects and takes them back. Spawners and data assets
 * raise an event with the settings and the target; the manager's Spawn reads such a payload, gets
 * an effect from the pool, sets it up with Begin and files it under its target in
 * _active_particle_effects. The effect leaves that list after its delay, on request by template or
 * by instance, or with all others of its target, and End then gives it back to the pool.
 */
#include "effects/particle_effects.h"

#include <algorithm>
#include <bit>

#include "engine/render/particle_system.h"
#include "framework/event_channels.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "framework/shared_values.h"

namespace {

void Begin(const ParticleEffectManagerData& data) {
    SceneObject& effect = *data.game_object;
    effect.SetParent(data.target);
    effect.SetLocalPosition(data.position);
    // Its last target may have had another size.
    effect.SetLocalScale(data.keep_scale ? data.template_object->Specimen().local_scale() : data.scale);
    for (ParticleSystem* particles : effect.GetAllBelow<ParticleSystem>(true)) {
        particles->Stop();
        if (!data.keep_scale)
            particles->object().SetLocalScale(data.scale);
        if (data.sync_duration)
            particles->SetDuration(data.duration);
        particles->looping = data.looping;
        particles->Play();
    }
    effect.SetActive(true);
}

void End(ParticleEffectManagerData& data) {
    // Otherwise the delay would go on for an effect that has already been returned.
    data.return_routine.Stop();
    // Empty when the effect has gone along with its target.
    if (data.game_object)
        data.game_object->Get<PooledObjectController>()->Return();
}

}  // namespace

void ParticleEffectData::Fields(FieldList& field) {
    field("particle_effect", particle_effect);
    field("offset", offset);
    field("rotation", rotation);
    field("size", size);
    field("duration", duration);
    field("looping", looping);
    field("keep_scale", keep_scale);
    field("sync_duration", sync_duration);
}

// The effect itself and its return_routine are not set here; Spawn fills them in.
ParticleEffectManagerData::ParticleEffectManagerData(const ParticleEffectData& data, SceneObject* target)
    : template_object(data.particle_effect),
      position(data.offset),
      scale(data.size),
      quaternion(FromEuler(data.rotation)),
      duration(data.duration),
      looping(data.looping),
      target(target),
      keep_scale(data.keep_scale),
      sync_duration(data.sync_duration) {}

void ParticleEffectDataTemplate::SpawnParticleEffect(SceneObject* target) {
    _spawn_particle_effect->Raise(name(), ParticleEffectManagerData(template_, target));
}

void ParticleEffectDataTemplate::ReturnParticleEffect(SceneObject* target, bool return_early) {
    // An effect that does not loop is left to its own delay unless return_early is set. With a
    // negative duration Spawn starts no delay, so this call then needs return_early to end it.
    if (template_.looping || return_early)
        _return_particle_effect->Raise(name(), ParticleEffectReturnData{target, template_.particle_effect});
}

void ParticleEffectDataTemplate::Fields(FieldList& field) {
    field("template", template_);
    field("_spawn_particle_effect", _spawn_particle_effect);
    field("_return_particle_effect", _return_particle_effect);
}

void ParticleEffectSpawner::SpawnParticleEffect(const ParticleEffectData& data) {
    _spawn_particle_effect->Raise(name(), ParticleEffectManagerData(data, &object()));
}

void ParticleEffectSpawner::ReturnParticleEffect(const ParticleEffectData& data) {
    _return_particle_effect->Raise(name(), ParticleEffectReturnData{object(), data.particle_effect});
}

void ParticleEffectsManager::Created() {
    time_scale->SetValue(1);
}

void ParticleEffectsManager::Spawn(const Payload& payload) {
    if (payload.IsNone())
        return;
    ParticleEffectManagerData data = payload.Get<ParticleEffectManagerData>();
    ObjectPoolerWorld* pooler =
        data.template_object ? ObjectPoolerDispatcher::GetPooler(data.template_object) : nullptr;
    if (!pooler || !data.target)
        return;
    data.game_object = pooler->Get(data.position, data.quaternion, &object(), false);
    Begin(data);
    // A duration of 0 still gets a routine; looping effects and negative durations wait for a
    // return call.
    if (!data.looping && data.duration >= 0)
        data.return_routine = StartRoutine(ReturnAfterDelay(data.target, data.game_object, data.duration));

    // Plants that are gone have taken their effects along. Looked for only now and then, or a large garden would load
    // in the square of its size.
    if (std::has_single_bit(_active_particle_effects.size()) && !_active_particle_effects.contains(data.target))
        std::erase_if(_active_particle_effects, [](const auto& effects) { return !effects.first; });
    _active_particle_effects[data.target].push_back(std::move(data));
}

Routine ParticleEffectsManager::ReturnAfterDelay(Ref<SceneObject> target, Ref<SceneObject> effect, float duration) {
    // The scale is read once, when the wait begins: a duration of 3 at a scale of 2 waits 6, and a
    // later change does not reach this wait.
    co_await Yielders::Get(duration * time_scale->Value());
    // Looks for the instance and not the template, as one target may carry several of a kind.
    ReturnFirst(target, [=](const ParticleEffectManagerData& data) { return data.game_object == effect; });
}

template <class Fits>
void ParticleEffectsManager::ReturnFirst(const Ref<SceneObject>& target, Fits fits) {
    auto found = _active_particle_effects.find(target);
    if (found == _active_particle_effects.end())
        return;
    Effects& effects = found->second;
    auto effect = std::find_if(effects.begin(), effects.end(), fits);
    if (effect == effects.end())
        return;
    // Moved out and erased before End, so a later return finds nothing to end twice. The target's
    // list stays in the map even when this empties it.
    ParticleEffectManagerData data = std::move(*effect);
    effects.erase(effect);
    End(data);
}

void ParticleEffectsManager::Return(SceneObject* target, SceneObject* effect) {
    ReturnFirst(target, [=](const ParticleEffectManagerData& data) { return data.game_object == effect; });
}

void ParticleEffectsManager::ReturnEarly(const Payload& payload) {
    const auto& asked = payload.Get<ParticleEffectReturnData>();
    // A named template ends at most one effect, the oldest of its kind on the target, since Spawn
    // appends. A null template is skipped.
    for (const Template* kind : {asked.template_1, asked.template_2})
        if (kind)
            ReturnFirst(asked.target,
                        [=](const ParticleEffectManagerData& data) { return data.template_object == kind; });
}

void ParticleEffectsManager::ReturnAll(const Payload& payload) {
    // Takes the whole list out of the map before the effects end; the handle is empty for a target
    // that has no entry.
    auto effects = _active_particle_effects.extract(&payload.Get<SceneObject>());
    if (effects)
        for (ParticleEffectManagerData& data : effects.mapped())
            End(data);
}

ASSET_CLASS(ParticleEffectDataTemplate);

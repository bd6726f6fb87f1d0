/*
 * Shows glows from a pool that turn without end, and gives them back after a last flight or
 * swelling. Each glow shown must later go to FlyTo or SwellAndVanish, since the turning never ends
 * by itself and only their completion returns it.
 */
#include "flora/merging/glows.h"

#include "engine/core/random.h"
#include "engine/scene/tween.h"
#include "framework/object_pools.h"

namespace {

SceneObject& Show(ObjectPoolerWorld& pool, Vec3 position, float scale, float degrees, float seconds) {
    SceneObject& glow = *pool.Get(position);
    glow.SetLocalScale(scale);
    glow.SetActive(true);
    // Linear, so that the speed does not dip where one loop meets the next.
    Tweens::LocalEuler(glow, {Random::Range(0.0f, 90.0f), degrees, Random::Range(0.0f, 90.0f)}, seconds)
        .Eased(Ease::kLinear)
        .Loops(kEndless, Loop::kAdd);
    return glow;
}

Callback<> ReturnPoolImage(SceneObject& glow) {
    return {&glow, [&glow] {
                // Ends the endless turning, which would otherwise run on in the returned object.
                Tweens::KillAllOf(glow);
                glow.SetLocalScale(1);
                glow.Get<PooledObjectController>()->Return();
            }};
}

}  // namespace

SceneObject& Glows::ShowLarge(ObjectPoolerWorld& pool, Vec3 plant_position, float seconds_a_turn) {
    return Show(pool, plant_position + Vec3(0, 1.5f, 0), 3, 360, seconds_a_turn);
}

SceneObject& Glows::ShowSmall(ObjectPoolerWorld& pool, Vec3 plant_position, float seconds_a_turn) {
    return Show(pool, plant_position + Vec3(0, 1, 0), 2, Random::Range(320.0f, 360.0f), seconds_a_turn);
}

void Glows::FlyTo(SceneObject& glow, Vec3 position, float seconds) {
    Tweens::Position(glow, position, seconds).Eased(Ease::kOutCubic).OnComplete(ReturnPoolImage(glow));
}

void Glows::SwellAndVanish(SceneObject& glow, float seconds) {
    Sequence life;
    // With 1 second it waits 1, swells for 1 and shrinks for 0.3, so 2.3 in all.
    life.Interval(seconds).Append(Tweens::Scale(glow, 5, seconds)).Append(Tweens::Scale(glow, 0, 0.3));
    life.OnComplete(ReturnPoolImage(glow));
}

// Effects that come, hang on their targets, and go again.
#include "effects/particle_effects.h"

#include "effects/beam_selector.h"
#include "effects/see_through.h"
#include "engine/physics/collider.h"
#include "engine/render/animator.h"
#include "engine/render/particle_system.h"
#include "engine/scene/template.h"
#include "framework/event_listeners.h"
#include "framework/shared_values.h"
#include "support/engine_test.h"

namespace {

// The dust has a size of its own, 3, so that a test can tell a kept size from a given one.
const Template kDust("Dust", [](SceneObject& dust) {
    dust.SetLocalScale(3);
    dust.Add<ParticleSystem>();
});
// Here the particles sit on a child and the root has none, so the manager has to cope with effects
// built either way.
const Template kGlow("Glow", [](SceneObject& glow) { SceneObject::New("Sparks", &glow).Add<ParticleSystem>(); });

// Links three event channels to one manager: raising spawn, early or all calls Spawn, ReturnEarly
// or ReturnAll. The tests mostly go through these channels, as effect assets and spawners do, and
// then read the names of the plant's children, which are the effects now hanging on it.
struct ParticleEffectsTest : EngineTest {
    ParticleEffectsTest() {
        SceneObject& object = SceneObject::New("Effects");
        // The listeners are created while the object is off, and start together with the manager.
        object.SetActive(false);
        manager = object.Add<ParticleEffectsManager>();
        manager->time_scale = Assets::Create<SharedFloat>("time_scale");
        CreateComponent(object, spawn, manager.get(), &ParticleEffectsManager::Spawn);
        CreateComponent(object, early, manager.get(), &ParticleEffectsManager::ReturnEarly);
        CreateComponent(object, all, manager.get(), &ParticleEffectsManager::ReturnAll);
        object.SetActive(true);
        plant.SetLocalScale(2);
    }
    // Makes an effect asset with a numbered name, already tied to the spawn and early channels, so
    // that its own SpawnParticleEffect and ReturnParticleEffect reach the manager.
    ParticleEffectDataTemplate& New(const Template& look, float duration, bool looping = false) {
        auto* effect = Assets::Create<ParticleEffectDataTemplate>("effect" + std::to_string(++count_));
        effect->template_ = {.particle_effect = &look, .offset = {0, 1, 0}, .duration = duration, .looping = looping};
        effect->_spawn_particle_effect = spawn;
        effect->_return_particle_effect = early;
        return *effect;
    }
    // What hangs on the plant, the oldest first.
    std::string OnPlant() {
        std::string names;
        for (SceneObject* effect : plant.children())
            names += effect->name() + " ";
        return names;
    }

    GameEventData* spawn = Assets::Create<GameEventData>("spawn");
    GameEventData* early = Assets::Create<GameEventData>("early");
    GameEventData* all = Assets::Create<GameEventData>("all");
    Ref<ParticleEffectsManager> manager;
    SceneObject& plant = SceneObject::New("Plant");

private:
    int count_ = 0;
};

TEST_F(ParticleEffectsTest, LiveAsLongAsTheyShould) {
    // The time scale at the moment of spawning counts: 2 * 1.5 = 3 seconds, although the scale is
    // back at 1 right afterwards. So the dust is there after 2.9 seconds and gone after 3.1. A
    // duration of -1 and looping both mean that an effect stays until it is returned, even when
    // the looping one names a duration of 1.
    manager->time_scale->SetValue(1.5f);
    New(kDust, 2).SpawnParticleEffect(&plant);
    New(kGlow, -1).SpawnParticleEffect(&plant);
    New(kGlow, 1, true).SpawnParticleEffect(&plant);
    manager->time_scale->SetValue(1);
    RunSeconds(2.9);
    EXPECT_EQ(OnPlant(), "Dust Glow Glow ");
    RunSeconds(0.2);
    EXPECT_EQ(OnPlant(), "Glow Glow ");
    RunSeconds(60);
    EXPECT_EQ(OnPlant(), "Glow Glow ");
    // An event with no payload, or with one that names no effect, has to pass without harm; the
    // test would fail on an exception.
    spawn->Raise("test", nullptr);
    spawn->Raise("test", ParticleEffectManagerData());
}

TEST_F(ParticleEffectsTest, AnObjectCanAskForItsOwn) {
    plant.SetActive(false);
    auto& spawner = plant.Add<ParticleEffectSpawner>();
    spawner._spawn_particle_effect = spawn;
    spawner._return_particle_effect = early;
    plant.SetActive(true);
    const ParticleEffectData glow{.particle_effect = &kGlow, .looping = true};
    spawner.SpawnParticleEffect({.particle_effect = &kDust, .duration = 5});
    spawner.SpawnParticleEffect(glow);
    EXPECT_EQ(OnPlant(), "Dust Glow ");
    // The effect to end is found by its data: the glow described by the same record goes, and the
    // dust on the same plant stays.
    spawner.ReturnParticleEffect(glow);
    RunFrame();
    EXPECT_EQ(OnPlant(), "Dust ");
}

TEST_F(ParticleEffectsTest, OneBeamAtATimeComesAndGoes) {
    static const Template kBeam("Beam", [](SceneObject& beam) {
        SceneObject::New("Ray", &beam);
        beam.Add<Animator>();
    });
    auto& beams = plant.Add<BeamSelector>();
    beams.templates = {&kDust, &kBeam};
    beams.Show();  // there is none
    beams.CreateBeam(0);
    // A new beam takes the place of the one before, so the dust made from template 0 must be gone
    // at once.
    beams.CreateBeam(1);
    ASSERT_EQ(OnPlant(), "Beam ");
    // The ray's x scale is its width: Show brings it to about 1 and Hide back to 0, each well
    // within the two seconds given.
    auto width = [&] { return plant.FindBelow("Ray")->local_scale().x; };
    beams.Show();
    RunSeconds(2);
    EXPECT_NEAR(width(), 1, 0.2);
    beams.Hide();
    RunSeconds(2);
    EXPECT_NEAR(width(), 0, 0.01);
}

TEST_F(ParticleEffectsTest, GoEarlyWhenTheyAreAskedTo) {
    ParticleEffectDataTemplate &short_one = New(kDust, 1), &long_one = New(kDust, 5), &endless = New(kGlow, 0, true);
    long_one.SpawnParticleEffect(&plant);
    short_one.SpawnParticleEffect(&plant);
    endless.SpawnParticleEffect(&plant);
    // Both dusts have the same name, so the address is what tells which of them is still there.
    SceneObject* oldest = &plant.Child(0);
    // With false an effect that ends by itself may finish its time: the short dust stays until its
    // second is over. An endless one would never finish, so for it false removes it at once, and
    // true does the same for the long dust.
    short_one.ReturnParticleEffect(&plant, false);
    EXPECT_EQ(OnPlant(), "Dust Dust Glow ") << "it goes by itself";
    RunSeconds(1.1);
    EXPECT_EQ(&plant.Child(0), oldest) << "each has a time of its own";
    EXPECT_EQ(OnPlant(), "Dust Glow ");
    endless.ReturnParticleEffect(&plant, false);
    long_one.ReturnParticleEffect(&plant, true);
    EXPECT_EQ(OnPlant(), "");

    endless.SpawnParticleEffect(&plant);
    endless.SpawnParticleEffect(&plant);
    oldest = &plant.Child(0);
    // Return takes either the effect alone or its target together with the effect; in both forms
    // the other glow must be left as it was.
    manager->Return(&plant.Child(1));
    EXPECT_EQ(&plant.Child(0), oldest);
    manager->Return(&plant, oldest);
    EXPECT_EQ(OnPlant(), "");

    // A new one doesn't suffer from what the old one had left of its time.
    long_one.SpawnParticleEffect(&plant);
    // Three of the five seconds pass, so two are left when the effect is taken back. If that rest
    // still counted, the next one would end after 2 seconds; it has to be there after 4.5.
    RunSeconds(3);
    all->Raise("test", &plant);
    EXPECT_EQ(OnPlant(), "");
    long_one.SpawnParticleEffect(&plant);
    RunSeconds(4.5);
    EXPECT_EQ(OnPlant(), "Dust ");
    // The target dies with an effect still on it, and the next second runs past that effect's end
    // at 5. The manager must get through this without touching what is gone.
    Destroy(&plant);
    RunSeconds(1);
}

TEST_F(ParticleEffectsTest, TakeTheSizeAndDurationThatTheyAreGiven) {
    struct Case {
        bool keep_scale, sync_duration;
        Vec3 scale;
        float duration;
    };
    // In the first case the given size 0.5 replaces the dust's own 3; in the second keep_scale
    // lets the 3 stand. These are local scales, so the plant's own scale of 2 doesn't enter into
    // them.
    for (const Case& test : {Case{false, true, Vec3(0.5f), 2}, Case{true, false, Vec3(3), 2}}) {
        auto& effect = New(kDust, 2);
        effect.template_.size = Vec3(0.5f);
        effect.template_.keep_scale = test.keep_scale;
        effect.template_.sync_duration = test.sync_duration;
        effect.SpawnParticleEffect(&plant);
        SceneObject& dust = plant.Child(0);
        auto& particles = *dust.Get<ParticleSystem>();
        EXPECT_EQ(dust.local_position(), Vec3(0, 1, 0));
        EXPECT_EQ(dust.local_scale(), test.scale);
        EXPECT_EQ(particles.duration(), test.duration);
        EXPECT_FALSE(particles.looping);
        EXPECT_TRUE(particles.IsPlaying());
        // Clears the plant, so that Child(0) in the next case is the new effect and not this one.
        all->Raise("test", &plant);
    }
}

struct SeeThroughTest : EngineTest {
    // Builds a tree with a collider, which the manager can find between the camera and an object,
    // and with a solid and a transparent version to swap. It is switched on after both versions
    // are set.
    BetweenCameraAndObjectController& NewTree(Vec3 place) {
        SceneObject& tree = SceneObject::New("Tree");
        tree.SetActive(false);
        tree.SetPosition(place);
        tree.Add<BoxCollider>();
        auto& controller = tree.Add<BetweenCameraAndObjectController>();
        controller._solid_version = SceneObject::New("Solid", &tree);
        controller._transparent_version = SceneObject::New("Transparent", &tree);
        tree.SetActive(true);
        return controller;
    }
};

TEST_F(SeeThroughTest, AsLongAsAnythingIsBehind) {
    auto& manager = SceneObject::New("Camera").Add<ObjectTransparencyManager>();
    auto& tree = NewTree({0, 0, 5});
    auto &near = SceneObject::New("Near"), &far = SceneObject::New("Far");
    near.SetPosition({0, 0, 5.2f}), far.SetPosition({0, 0, 9});
    manager.AddObjectToMonitor(&near);
    manager.AddObjectToMonitor(&far);
    // A payload that is no scene object has to be ignored.
    manager.AddObjectToMonitor(3);
    // A frame has to run before the answer is read, as the swap happens there. Each call also
    // checks that exactly one of the two versions is shown.
    const auto is_transparent = [&] {
        RunFrame();
        EXPECT_NE(tree._solid_version->active(), tree._transparent_version->active());
        return tree._transparent_version->active();
    };
    EXPECT_TRUE(is_transparent());
    // One object steps aside but the far one is still behind the tree, so the tree must stay
    // transparent; it turns solid when the last one has left.
    near.SetPosition({9, 0, 5});
    EXPECT_TRUE(is_transparent());
    far.SetPosition({9, 0, 9});
    EXPECT_FALSE(is_transparent());
    far.SetPosition({0, 0, 9});
    EXPECT_TRUE(is_transparent());

    // Trees can be cleared while one sees through them, and what was behind them can go.
    auto& other = NewTree({0, 0, 7});
    // This frame lets both trees react to the far object, which stands behind them at z 9. Then
    // one tree and the far object are destroyed, and the remaining tree must find its way back to
    // solid.
    RunFrame();
    Destroy(&tree.object());
    manager.RemoveObjectToMonitor(&near);
    Destroy(&far);
    RunFrame();
    EXPECT_TRUE(other._solid_version->active());
}

}  // namespace

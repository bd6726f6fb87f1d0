/*
 * Puts effects on a single character and follows them into its health, speed and surroundings. An
 * effect goes to EffectsManager together with a value, a time at which it acts and, for some
 * kinds, data such as a duration or a number of ticks. The manager applies it at once, keeps it
 * until its time is over, or waits for a blow. Health then takes damage through shield and armour
 * and reports back through callbacks. Start wires all this up on an inactive object, and the
 * helpers below it build effects so that a test can give just the numbers.
 */
#include "engine/physics/collider.h"
#include "framework/event_channels.h"
#include "framework/garden_layers.h"
#include "framework/shared_values.h"
#include "support/engine_test.h"
#include "workers/effects/effect_kinds.h"
#include "workers/effects/health.h"
#include "workers/stats.h"

namespace {

// A character with 100 points of health and a speed of 100, whose armour halves fire.
struct CharacterEffectsTest : EngineTest {
    void Start() override {
        SceneObject& knight = SceneObject::New("Knight");
        knight.SetActive(false);
        health = knight.Add<Health>();
        health->_health_bar_canvas = SceneObject::New("Bar", &knight).Add<Canvas>();
        Rectangle& place = health->_health_bar_canvas->rectangle();
        bar = health->_health_bar_ui = place.Add<HealthBarUI>();
        bar->_bar_group = place.Add<CanvasGroup>();
        for (auto* image : {&bar->_health_image, &bar->_health_pulse_image, &bar->_shield_image, &bar->_damage_image})
            *image = place.New("Image").Add<Image>();

        manager = knight.Add<EffectsManager>();
        manager->stats = knight.Add<StatsController>();
        manager->stats->health = health;
        speed = manager->stats->speed = knight.Add<Stat>();
        speed->Setup(100);
        manager->time_scale = Assets::Create<SharedFloat>("pace");
        manager->time_scale->SetValue(1);
        now = manager->_effect_time_immediate = Assets::Create<EffectTime>("now");
        when_hurt = manager->_effect_time_on_damage = Assets::Create<EffectTime>("when hurt");
        at_death = manager->_effect_time_on_death = Assets::Create<EffectTime>("at death");
        channel = Assets::Create<GameEventData>("particles");
        knight.SetActive(true);

        auto* armor = Assets::Create<ArmorType>("wet coat");
        fire = armor->protects_against_type = Assets::Create<DamageType>("fire");
        armor->pct_damage_taken = 0.5f;
        // The callbacks write into heard, so a test can check what happened and in which order.
        // The last one is for a used-up shield: health doesn't know the manager's lists, so the
        // effect has to take itself off.
        health->Setup(
            100, nullptr, armor, 0, [this] { heard += "died "; }, [this] { heard += "flinched "; },
            [this](const AppliedEffect& shield) { shield->effect->RemoveEffect(*manager, shield); });
        RunFrame();
    }

    // The counter gives each effect a name of its own.
    template <class Kind>
    Kind* Make(Effect::Type type = Effect::Type::Buff) {
        auto* effect = Assets::Create<Kind>("effect " + std::to_string(++made));
        effect->type = type;
        effect->spawn_particle_effect = effect->return_particle_effect = channel;
        return effect;
    }
    // Wraps another effect: the outer one decides when and how often, and the inner one acts
    // immediately each time.
    template <class Kind>
    Kind* Bringing(Effect* other) {
        Kind* effect = Make<Kind>();
        effect->effect = other;
        effect->effect_time = now;
        return effect;
    }
    void AddFor(float seconds, Effect* effect, float value, bool is_stackable = false) {
        auto data = std::make_shared<EffectDataDuration>();
        data->duration = seconds;
        manager->AddEffect(
            {.effect = effect, .value = value, .effect_time = now, .effectData = data, .is_stackable = is_stackable});
    }
    // Counts buffs and debuffs together; 0 at the end of a test means that nothing was left
    // behind.
    size_t CountOn() const {
        return manager->effects(Effect::Type::Buff).size() + manager->effects(Effect::Type::Debuff).size();
    }

    Ref<Health> health;
    Ref<HealthBarUI> bar;
    Ref<EffectsManager> manager;
    Ref<Stat> speed;
    EffectTime *now, *when_hurt, *at_death;
    DamageType* fire;
    GameEventData* channel;
    std::string heard;
    int made = 0;
};

TEST_F(CharacterEffectsTest, BlowsMeetTheShieldThenTheArmor) {
    auto* shield = Make<EffectHealthShield>();
    // Makes the manager compare the values: the 20 is refused although it would last longer than
    // the 30.
    shield->_check_if_effect_is_better = true;
    AddFor(60, shield, 30);
    AddFor(99, shield, 20);  // a worse one
    health->ApplyDamage(10, nullptr);
    EXPECT_EQ(health->current_health, 100);
    EXPECT_EQ(health->current_health_shield->value, 20);

    // The shield comes first and takes its last 20 of the 100. The armour halves the other 80, so
    // 40 are lost and 60 remain; the other way round it would be 70. The empty shield is then
    // removed.
    manager->AddEffect({.effect = Make<EffectDamage>(), .value = 100, .effect_time = now, .damage_type = fire});
    EXPECT_EQ(health->current_health, 60);
    EXPECT_FLOAT_EQ(bar->_health_image->fill(), 0.6f);
    EXPECT_EQ(CountOn(), 0u);

    AddFor(2, Make<EffectInvulnerability>(), 0);
    health->ApplyDamage(500, nullptr);
    // Outlasts the two seconds, so that the later blows can kill. The only flinch so far is from
    // the fire: neither the shielded blow nor the invulnerable one caused any.
    RunSeconds(2.5);
    EXPECT_EQ(heard, "flinched ");
    // Healing stops at the full 100.
    manager->AddEffect({Make<EffectHeal>(), 500, now});
    EXPECT_EQ(health->current_health, 100);
    health->ApplyDamage(500, nullptr, [&](float, bool killed) { heard += killed ? "killed " : ""; });
    // A blow to the dead changes nothing, so "died" is heard once, after the attacker's own
    // callback.
    health->ApplyDamage(500, nullptr);
    EXPECT_EQ(heard, "flinched killed died ");
}

TEST_F(CharacterEffectsTest, SpeedIsTheBestAndAllThatStackUntilTheyEnd) {
    auto *haste = Make<EffectSpeedChange>(), *mud = Make<EffectSpeedChange>(Effect::Type::Debuff);
    AddFor(4, haste, 0.1f, true);
    EXPECT_FLOAT_EQ(speed->current_value(), 110);
    // Of those that don't stack only the best counts, here 0.4 and not 0.2, and the stackable 0.1
    // is added to it. The mud then takes half: 100 * 1.5 * 0.5 = 75.
    AddFor(4, haste, 0.2f);
    AddFor(2, haste, 0.4f);
    AddFor(2, mud, 0.5f);
    AddFor(2, Make<EffectDamageChange>(), 0.25f);
    EXPECT_FLOAT_EQ(manager->damage.modifier(), 1.25f) << "which is no matter of speed";
    EXPECT_FLOAT_EQ(speed->current_value(), 75);
    // The effects of two seconds are over, and the weaker 0.2 counts again beside the 0.1, which
    // makes 130.
    RunSeconds(3);
    EXPECT_FLOAT_EQ(speed->current_value(), 130);
    RunSeconds(2);
    EXPECT_FLOAT_EQ(speed->current_value(), 100);
    EXPECT_EQ(CountOn(), 0u);
}

TEST_F(CharacterEffectsTest, SomeBringOthers) {
    auto ticks = std::make_shared<EffectDataOverTime>();
    ticks->ticks = 3;
    ticks->tickFrequency = 1;
    manager->AddEffect({Bringing<EffectOverTime>(Make<EffectDamage>()), 10, now, ticks});
    auto twice = std::make_shared<EffectDataTimes>();
    // The three ticks hurt three times, but the healing answers only two of them: 100 - 30 + 8 =
    // 78.
    twice->num = 2;
    manager->AddEffect({Bringing<EffectMultipleTimes>(Make<EffectHeal>()), 4, when_hurt, twice});
    RunSeconds(5);
    EXPECT_EQ(health->current_health, 100 - 3 * 10 + 2 * 4);

    auto half = std::make_shared<EffectDataListOfThresholds>();
    // Acts when health falls past 50.
    half->tresholds = {50};
    manager->AddEffect({Bringing<EffectTriggerOnHealthChange>(Make<EffectHeal>()), 30, now, half});
    manager->AddEffect(
        {Make<EffectDamage>(), 1, when_hurt});  // thorns on the inside, which must not set themselves off
    // 78 - 37 is 41, which is past the threshold. The thorns take 1 more and the healing gives 30,
    // so 70 remain.
    health->ApplyDamage(37, nullptr);
    EXPECT_EQ(health->current_health, 78 - 37 - 1 + 30);
    // Health falls past 50 again, but 70 - 40 is just 30: both effects were used up by the first
    // blow.
    health->ApplyDamage(40, nullptr);
    EXPECT_EQ(health->current_health, 30);
    EXPECT_EQ(CountOn(), 0u);
}

TEST_F(CharacterEffectsTest, AJumpGoesFromEachToTheNearest) {
    // The knight stands at 0. The nearest is 2, and from there 4 is near while -3 is 5 away. If
    // both jumps started from the knight, the second would go to -3.
    for (float x : {-3.0f, 2.0f, 4.0f, 40.0f}) {
        SceneObject& other = SceneObject::New(std::to_string(int(x)));
        other.SetPosition({x, 0, 0});
        // The search looks for colliders on this layer, so each target needs both.
        other.SetLayer(kEffectTargetsLayer);
        other.Add<SphereCollider>();
    }
    auto* jump = Make<EffectJump>();
    jump->effectThatJumps = Make<EffectDamage>();
    jump->on_targets_found.Add([&](const std::vector<SceneObject*>& targets) {
        for (SceneObject* target : targets)
            heard += target->name() + " ";
    });
    auto data = std::make_shared<EffectDataJump>();
    data->jumpsToMakeTotal = 2;
    data->jumpDistance = 3;
    manager->AddEffect({jump, 5, now, data});
    EXPECT_EQ(heard, "2 4 ");
    // The damage of 5 lands on the knight too, where the jumps begin, though the list of targets
    // doesn't name it.
    EXPECT_EQ(health->current_health, 95);
}

}  // namespace

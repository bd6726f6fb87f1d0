/*
 * Runs the production of living plants as a routine, and works out the same rhythm in one go for a
 * given stretch of time. Both walk a Beat, which tells the stage and style of each production and
 * when the stages change. The routine waits, pops the plant, shows effects and adds the resource;
 * the calculation only sums seconds, value and cycles. A change to the waits of the routine must
 * be matched in SecondsBesideInterval, or the two drift apart.
 */
#include "flora/plants/production.h"

#include <algorithm>

#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/resources.h"
#include "framework/event_channels.h"
#include "framework/routines.h"
#include "ui/texts/translations.h"

namespace {

constexpr float kShortestWait = 0.1f;  // seconds

// A species with one effect has it in both stages.
ParticleEffectDataTemplate* EffectOf(const FloraData& kind, size_t stage) {
    const auto& effects = kind.flora_type->particle_effect_data_templates;
    return effects.empty() ? nullptr : effects[std::min(stage, effects.size() - 1)];
}

float SecondsOf(const ParticleEffectDataTemplate* effect) {
    return effect ? effect->template_.duration : 0;
}

// Spawning and returning must name the same object, so both ask here.
SceneObject* PlaceOfEffects(const FloraController& flora) {
    return &flora.flora_resource_controller->object();
}

// Nobody would see it elsewhere, and a large garden would pay for thousands.
void ShowInSight(ParticleEffectDataTemplate* effect, const FloraController& flora) {
    if (effect && flora.IsInSight())
        effect->SpawnParticleEffect(PlaceOfEffects(flora));
}

void ReturnLastingEffects(FloraController& flora) {
    for (ParticleEffectDataTemplate* effect : std::exchange(flora.production_particle_effect_data_templates, {}))
        effect->ReturnParticleEffect(PlaceOfEffects(flora), false);
}

// Shown even out of sight, unlike the short effects: it is started once for a stage, and would
// otherwise be missing when the plant comes into view halfway. The effect of the stage before goes
// first, even if the new stage has none.
void ShowLasting(ParticleEffectDataTemplate* effect, FloraController& flora) {
    ReturnLastingEffects(flora);
    if (!effect)
        return;
    flora.production_particle_effect_data_templates.push_back(effect);
    effect->SpawnParticleEffect(PlaceOfEffects(flora));
}

}  // namespace

// Where in its rhythm a plant is.
class BaseFloraProductionType::Beat {
public:
    explicit Beat(const Rhythm& rhythm) : rhythm_(rhythm) {}

    size_t stage() const { return stage_; }
    Style style() const { return current().style; }
    bool alternates() const { return rhythm_.second.has_value(); }
    bool begins_stage() const { return count_ == 0; }
    // Only a looping stage of a way with two stages can rest. Elsewhere a value of zero still
    // counts as a production.
    bool IsRest(float value) const { return value <= 0 && alternates() && style() == Style::kLooping; }

    void Advance() {
        // With 2 repeats the count passes 0, 1 and 2 before it is too large, which makes three
        // productions. With a single stage the count is never reset, so begins_stage holds for the
        // first production only.
        if (++count_ > current().repeats && alternates()) {
            stage_ = 1 - stage_;
            count_ = 0;
        }
    }

private:
    const Stage& current() const { return stage_ == 0 ? rhythm_.first : *rhythm_.second; }

    Rhythm rhythm_;
    size_t stage_ = 0;
    int count_ = 0;
};

void BaseFloraProductionType::StartProduction(FloraController* flora) {
    // The flag is raised before the routine starts, since its loop ends as soon as it finds the
    // flag down.
    if (std::exchange(flora->is_producing, true))
        return;
    flora->PopVisual(_pop_visual_duration);
    flora->production_routine = flora->StartRoutine(Produce(flora));
}

void BaseFloraProductionType::StopProduction(FloraController* flora) {
    ReturnLastingEffects(*flora);
    // Lowering the flag alone would not do: the routine looks at it only between productions, and
    // could still pay, or run on beside a newly started one.
    flora->production_routine.Stop();
    flora->is_producing = false;
}

Routine BaseFloraProductionType::Produce(FloraController* flora) {
    const FloraData& kind = *flora->flora_data;
    const float pop = _pop_visual_duration;
    // Only the waits that pass through here get shorter. A looping interval of 10 with a pop of 1
    // and a rate of 2 waits 4.5 seconds, and the two fixed seconds after it stay.
    auto boosted = [this](float seconds) { return seconds / _early_game_boost_rate->Value(); };

    for (Beat beat(rhythm());
         flora->is_producing && !flora->is_merging && flora->flora_resource_controller->can_produce(); beat.Advance()) {
        ParticleEffectDataTemplate* effect = EffectOf(kind, beat.stage());
        // Effects fall back on the last one, but intervals and value ranges do not: a way with two
        // stages needs two of each, or at() throws.
        const float interval = kind.production_intervals.at(beat.stage()).GetInRangeWithStep();
        auto draw_value = [&] { return kind.value_ranges.at(beat.stage()).GetBetweenRange(flora->MaturityPct()); };

        if (beat.style() == Style::kLooping) {
            if (beat.begins_stage())
                ShowLasting(effect, *flora);
            // Drawn once, so that the pop and the payment agree on whether this is a rest.
            const float value = draw_value();
            co_await Yielders::Get(boosted(interval - pop));
            if (!beat.IsRest(value))
                flora->PopVisual(pop);
            co_await Yielders::Get(1);
            if (!beat.IsRest(value))
                flora->AddResource(value, 0);
            co_await Yielders::Get(1);
        } else if (beat.style() == Style::kSync) {
            if (effect)
                effect->template_.duration = interval;
            ShowInSight(effect, *flora);
            co_await Yielders::Get(boosted(interval - pop));
            flora->PopVisual(pop);
            co_await Yielders::Get(pop);
            // Drawn after the waits, so it goes by the ripeness that the plant has at this moment.
            flora->AddResource(draw_value(), 0);
            co_await Yielders::Get(1);
        } else {
            const float effect_seconds = SecondsOf(effect);
            co_await Yielders::Get(beat.alternates() ? boosted(interval - pop - effect_seconds)
                                                     : WaitBeforeEffect(*flora, interval, effect_seconds));
            flora->PopVisual(pop);
            co_await Yielders::Get(1);
            ShowInSight(effect, *flora);
            flora->AddResource(draw_value(), effect_seconds);
            co_await Yielders::Get(effect_seconds);
        }
    }
    // Lets StartProduction begin anew after the plant has run dry or merged.
    flora->is_producing = false;
}

float BaseFloraProductionType::WaitBeforeEffect(const FloraController& flora, float interval,
                                                float effect_seconds) const {
    // An interval of 4 with a pop of 3 and an effect of 2 leaves -1, so the shortest wait is used
    // and a warning is logged.
    const float wait = (interval - _pop_visual_duration - effect_seconds) / _early_game_boost_rate->Value();
    if (wait > 0)
        return wait;
    Log::Warning(Format("{0} {1} {2} trying to wait for less than 0s sim: {3} pop: {4} particle: {5}", name(), &flora,
                        flora.flora_data, interval, _pop_visual_duration, effect_seconds),
                 this);
    return kShortestWait;
}

ProductionTotals BaseFloraProductionType::Produce(const FloraData* flora_data, float seconds_to_run,
                                                  int max_cycles) const {
    const float pop = _pop_visual_duration, effect_seconds = SecondsOf(EffectOf(*flora_data, 0));
    const auto cycles_to_ripen = float(flora_data->times_to_produce_before_mature);
    ProductionTotals totals;
    for (Beat beat(rhythm()); totals.cycles < float(max_cycles) && totals.seconds < seconds_to_run; beat.Advance()) {
        const float interval = flora_data->production_intervals.at(beat.stage()).GetInRangeWithStep();
        // Ripeness is counted from zero by the cycles of this run, not taken from a plant. If 4
        // are needed, the second cycle is drawn at 0.25. If none are needed it is 1, and nothing
        // is divided by zero.
        const float ripeness = totals.cycles < cycles_to_ripen ? totals.cycles / cycles_to_ripen : 1;
        const float value = flora_data->value_ranges.at(beat.stage()).GetBetweenRange(ripeness);
        if (beat.style() == Style::kWait && !beat.alternates() && interval - pop - effect_seconds <= 0)
            Log::Warning(name() + " " + flora_data->name() + " trying to wait for less than 0s", this);

        // Or rests could go on for ever.
        const float seconds = std::max(interval + SecondsBesideInterval(beat.style()), kShortestWait);
        // A cycle that does not fit is dropped whole: with 30 seconds and cycles of 11, two are
        // counted and 22 seconds reported.
        if (totals.seconds + seconds > seconds_to_run)
            break;
        totals.seconds += seconds;
        if (!beat.IsRest(value)) {
            totals.value += value;
            // Rests use up seconds but not max_cycles, so a run can end with fewer cycles than its
            // time suggests.
            ++totals.cycles;
        }
    }
    return totals;
}

float BaseFloraProductionType::SecondsBesideInterval(Style style) const {
    // Follows from the waits at a boost rate of 1. A looping production waits interval - pop, then
    // 2 seconds; a synced one waits for the pop as well, then 1 second; in a waiting one the
    // effect's length cancels out and 1 second is left. With an interval of 10 and a pop of 3 that
    // makes 9, 11 and 8 seconds.
    return style == Style::kSync ? 1 : (style == Style::kWait ? 1 : 2) - _pop_visual_duration;
}

ParticleEffectManagerData BaseFloraProductionType::SpawnParticleSystem(const ParticleEffectData& particle_effect_data,
                                                                       SceneObject* target) {
    ParticleEffectManagerData request(particle_effect_data, target);
    _spawn_particle_effect->Raise(name(), request);
    return request;
}

std::string BaseFloraProductionType::GetDescription() const {
    return TextOr(_td_description, _description);
}

void BaseFloraProductionType::Fields(FieldList& field) {
    field("_spawn_particle_effect", _spawn_particle_effect);
    field("_early_game_boost_rate", _early_game_boost_rate);
    field("_description", _description);
    field.Optional("_td_description", _td_description);
    field("_pop_visual_duration", _pop_visual_duration);
}

void AlternateLoopingFloraProductionType::Fields(FieldList& field) {
    BaseFloraProductionType::Fields(field);
    field("_count_of_first_loop", _count_of_first_loop);
    field("_count_of_second_loop", _count_of_second_loop);
}

void AlternateSyncAndWaitFloraProductionType::Fields(FieldList& field) {
    BaseFloraProductionType::Fields(field);
    field("_count_of_sync_intervals", _count_of_sync_intervals);
    field("_count_of_wait_intervals", _count_of_wait_intervals);
}

ASSET_CLASS(BaseFloraProductionType);
ASSET_CLASS(LoopingAnimationFloraProductionType);
ASSET_CLASS(SyncAnimationAndIntervalFloraProductionType);
ASSET_CLASS(WaitThenSpawnAnimationFloraProductionType);
ASSET_CLASS(AlternateLoopingFloraProductionType);
ASSET_CLASS(AlternateSyncAndWaitFloraProductionType);

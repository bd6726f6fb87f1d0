// The ways in which species give their light: each has its rhythm, in one stage or in two that take turns. A way drives
// a living plant, and can tell what a plant would have given in any stretch of time.
#pragma once

#include <optional>
#include <string>

#include "effects/particle_effects.h"

class FloraController;
class FloraData;
class TranslationData;

struct ProductionTotals {
    float seconds = 0;  // that the whole cycles took
    float value = 0;
    float cycles = 0;
};

class BaseFloraProductionType : public Asset {
public:
    GameEventData* _spawn_particle_effect = nullptr;
    SharedFloat* _early_game_boost_rate = nullptr;  // the waits of living plants are divided by it
    std::string _description;
    TranslationData* _td_description = nullptr;
    float _pop_visual_duration = 3;  // seconds

    // Nothing happens to a plant that is at it already. It ends by itself when the plant runs dry.
    void StartProduction(FloraController* flora);
    void StopProduction(FloraController* flora);
    // Without any boost.
    ProductionTotals Produce(const FloraData* flora_data, float seconds_to_run, int max_cycles) const;
    ParticleEffectManagerData SpawnParticleSystem(const ParticleEffectData& particle_effect_data, SceneObject* target);
    std::string GetDescription() const;
    // In its first stage a production takes so much longer than the interval that its kind states.
    float SecondsBesideInterval() const { return SecondsBesideInterval(rhythm().first.style); }

    void Fields(FieldList& field) override;

protected:
    enum class Style {
        kLooping,  // one effect lasts through the stage
        kSync,     // an effect builds up to each production
        kWait,     // an effect follows each production, and pays when it ends
    };
    struct Stage {
        Style style;
        int repeats = 0;  // after its first production
    };
    struct Rhythm {
        Stage first;
        std::optional<Stage> second;
    };
    virtual Rhythm rhythm() const = 0;

private:
    class Beat;

    Routine Produce(FloraController* flora);
    float SecondsBesideInterval(Style style) const;
    float WaitBeforeEffect(const FloraController& flora, float interval, float effect_seconds) const;
};

class LoopingAnimationFloraProductionType : public BaseFloraProductionType {
public:
    LoopingAnimationFloraProductionType() { _pop_visual_duration = 1; }

private:
    Rhythm rhythm() const override { return {{Style::kLooping}, {}}; }
};

class SyncAnimationAndIntervalFloraProductionType : public BaseFloraProductionType {
    Rhythm rhythm() const override { return {{Style::kSync}, {}}; }
};

class WaitThenSpawnAnimationFloraProductionType : public BaseFloraProductionType {
    Rhythm rhythm() const override { return {{Style::kWait}, {}}; }
};

// A stage that gives nothing is a rest: it takes its time, but is no production.
class AlternateLoopingFloraProductionType : public BaseFloraProductionType {
public:
    // A stage lasts one production more than its count.
    int _count_of_first_loop = 0;
    int _count_of_second_loop = 0;

    void Fields(FieldList& field) override;

private:
    Rhythm rhythm() const override {
        return {{Style::kLooping, _count_of_first_loop}, Stage{Style::kLooping, _count_of_second_loop}};
    }
};

class AlternateSyncAndWaitFloraProductionType : public BaseFloraProductionType {
public:
    // A stage lasts one production more than its count.
    int _count_of_sync_intervals = 0;
    int _count_of_wait_intervals = 0;

    void Fields(FieldList& field) override;

private:
    Rhythm rhythm() const override {
        return {{Style::kSync, _count_of_sync_intervals}, Stage{Style::kWait, _count_of_wait_intervals}};
    }
};

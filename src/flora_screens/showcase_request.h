// What the showcase is asked to show.
//
//     auto request = FloraRotationAnimationData::Builder().WithSpecificFlora(kind).IsDiscovery().Build();
//     show_flora_rotation->Raise(name(), request);
#pragma once

#include <limits>
#include <vector>

#include "engine/core/action.h"

class FloraData;
class TranslationData;

struct FloraRotationAnimationData {
    class Builder;

    FloraData* flora_data = nullptr;      // the first to show; none leaves it to the showcase
    std::vector<FloraData*> flora_datas;  // those of the loop; none means all that are discovered
    bool is_discovery = false;            // a silhouette, until the player taps
    bool lock_interaction = false;        // the player can't close it
    bool show_maturity_process = false;
    bool show_particle_effect = false;
    bool show_flora_text = false;
    bool loops = false;
    float duration = std::numeric_limits<float>::infinity();  // seconds
    float loop_duration = 0;                                  // for each plant
    TranslationData* additional_text = nullptr;
    Callback<> on_complete;  // when the player closes it, or its time is up
};

class FloraRotationAnimationData::Builder {
public:
    Builder& WithSpecificFlora(FloraData* flora) { return Set(_data.flora_data, flora); }
    Builder& IsDiscovery() { return Set(_data.is_discovery, true); }
    Builder& LockInteraction() { return Set(_data.lock_interaction, true); }
    Builder& ShowMaturityProcess(bool active) { return Set(_data.show_maturity_process, active); }
    Builder& ShowParticleEffect(bool active) { return Set(_data.show_particle_effect, active); }
    Builder& ShowFloraText(bool active) { return Set(_data.show_flora_text, active); }
    Builder& WithDuration(float seconds) { return Set(_data.duration, seconds); }
    Builder& WithAdditionalText(TranslationData* text) { return Set(_data.additional_text, text); }
    Builder& WithOnComplete(const Callback<>& action) { return Set(_data.on_complete, action); }
    Builder& WithLoop(float seconds_each, const std::vector<FloraData*>& flora_to_loop_through) {
        return Set(_data.loops, true)
            .Set(_data.loop_duration, seconds_each)
            .Set(_data.flora_datas, flora_to_loop_through);
    }
    FloraRotationAnimationData Build() const { return _data; }

private:
    template <class T>
    Builder& Set(T& field, const T& value) {
        field = value;
        return *this;
    }

    FloraRotationAnimationData _data;
};

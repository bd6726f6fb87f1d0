// In-house ads: the player watches his plants turn on the pedestal, or breathes with the circle.
#pragma once

#include <vector>

#include "engine/data/asset.h"
#include "engine/scene/component.h"
#include "framework/value_types.h"

class GameEventData;
class Sprite;
class Timer;
class TranslationData;

struct InternalAdData {
    class Builder;

    float duration = 0;      // seconds
    Callback<> on_complete;  // when its screen closes
};

class InternalAdData::Builder {
public:
    explicit Builder(float duration) : _data{duration, {}} {}
    Builder& WithOnComplete(Callback<> on_complete) {
        _data.on_complete = std::move(on_complete);
        return *this;
    }
    InternalAdData Build() const { return _data; }

private:
    InternalAdData _data;
};

class InternalAdStrategy : public Asset {
public:
    std::vector<TranslationData*> _internal_ad_copy;  // one is drawn

    virtual void ShowAd(const InternalAdData& ad) = 0;
    void Fields(FieldList& field) override;
};

class FloraRotationIAS : public InternalAdStrategy {
public:
    bool _show_maturity_process = false, _show_particle_effect = false, _show_flora_text = false;
    GameEventData* _show_flora_rotation = nullptr;

    void ShowAd(const InternalAdData& ad) override;
    void Fields(FieldList& field) override;
};

class MeditationCircleIAS : public InternalAdStrategy {
public:
    float _rest_duration = 2, _breath_ratio = 0.65f;
    Vec2 _loop_duration{0};  // seconds of the shortest and the longest breath
    std::vector<Sprite*> _backgrounds;
    bool _use_house_camera = false;
    GameEventData* _show_meditation_circle = nullptr;

    void ShowAd(const InternalAdData& ad) override;
    // The breath that fits into the duration most evenly.
    float GetLoopDuration(float duration) const;
    void Fields(FieldList& field) override;
};

class InternalAdsManager : public Component {
public:
    std::vector<Weighted<InternalAdStrategy*>> _ad_strategies;  // at least one
    Ref<Timer> _timer;
    NEEDS(_timer);

    void ShowAd(const InternalAdData& ad) { Show(Draw(), ad); }

    // For developers.
    InternalAdStrategy* _strategy_to_test = nullptr;
    InternalAdData _ad_data_to_test{30, {}};
    void Randomize();
    void TestAd() { Show(_strategy_to_test ? *_strategy_to_test : Draw(), _ad_data_to_test); }

private:
    InternalAdStrategy& Draw() const;
    void Show(InternalAdStrategy& kind, const InternalAdData& ad);
};

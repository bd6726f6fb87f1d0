/*
 * Turns an ad's duration and callback into an event that asks for a plant rotation or a breathing
 * circle. InternalAdsManager draws one kind by weight, lets it raise its event and then starts the
 * timer; test ads take the same path. The callback travels inside the event's data, so nothing
 * here calls it.
 */
#include "services/ads/internal_ads.h"

#include <cmath>

#include "engine/render/sprite.h"
#include "flora_screens/breathing_circle.h"
#include "flora_screens/showcase_request.h"
#include "framework/event_channels.h"
#include "framework/random_helpers.h"
#include "ui/texts/translations.h"
#include "ui/widgets/indicators.h"

void InternalAdStrategy::Fields(FieldList& field) {
    field("_internal_ad_copy", _internal_ad_copy);
}

// --- Plants on the pedestal

void FloraRotationIAS::ShowAd(const InternalAdData& ad) {
    // One loop takes a quarter of the ad: 40 seconds give loops of 10. The text is drawn anew for
    // each showing.
    _show_flora_rotation->Raise(name(), FloraRotationAnimationData::Builder()
                                            .WithDuration(ad.duration)
                                            .WithAdditionalText(RandomExtensions::GetRandom(_internal_ad_copy))
                                            .LockInteraction()
                                            .ShowMaturityProcess(_show_maturity_process)
                                            .ShowParticleEffect(_show_particle_effect)
                                            .ShowFloraText(_show_flora_text)
                                            .WithOnComplete(ad.on_complete)
                                            .WithLoop(ad.duration / 4, {})
                                            .Build());
}

void FloraRotationIAS::Fields(FieldList& field) {
    // Without the base call the ad copy would be missing from this kind's fields.
    InternalAdStrategy::Fields(field);
    field("_show_maturity_process", _show_maturity_process);
    field("_show_particle_effect", _show_particle_effect);
    field("_show_flora_text", _show_flora_text);
    field("_show_flora_rotation", _show_flora_rotation);
}

// --- The breathing circle

void MeditationCircleIAS::ShowAd(const InternalAdData& ad) {
    _show_meditation_circle->Raise(name(), MeditationCircleData::Builder()
                                               .WithDuration(ad.duration)
                                               .WithLoop(GetLoopDuration(ad.duration))
                                               .WithBreathRatio(_breath_ratio)
                                               .WithRestDuration(_rest_duration)
                                               .LockInteraction()
                                               .WithDelay(0.25f)
                                               .WithBackground(RandomExtensions::GetRandom(_backgrounds))
                                               .UseHouseCamera(_use_house_camera)
                                               .WithOnComplete(ad.on_complete)
                                               .Build());
}

// Tries breaths from the longest down in steps of one second and keeps the one that leaves the
// smallest remainder. With limits of 8 and 12 and a duration of 45, 12 leaves 9, 11 leaves 1, 10
// leaves 5 and 9 leaves 0, so 9 is returned and 8 is not tried. On a tie the longer breath stays,
// because only a smaller remainder replaces it.
float MeditationCircleIAS::GetLoopDuration(float duration) const {
    float best = _loop_duration.y;
    for (float loop = best; std::fmod(duration, loop) > 0 && loop > _loop_duration.x;) {
        loop -= 1;
        if (std::fmod(duration, loop) < std::fmod(duration, best))
            best = loop;
    }
    return best;
}

void MeditationCircleIAS::Fields(FieldList& field) {
    InternalAdStrategy::Fields(field);
    field("_rest_duration", _rest_duration);
    field("_breath_ratio", _breath_ratio);
    field("_loop_duration", _loop_duration);
    field("_backgrounds", _backgrounds);
    field("_use_house_camera", _use_house_camera);
    field("_show_meditation_circle", _show_meditation_circle);
}

// --- One of them

InternalAdStrategy& InternalAdsManager::Draw() const {
    // Filled in the order of _ad_strategies, so that the index drawn from the weights also fits
    // that list.
    std::vector<float> weights;
    for (const auto& kind : _ad_strategies)
        weights.push_back(kind.weight);
    // A negative index is turned into the first kind. With an empty list at() throws, hence the
    // need for at least one.
    return *_ad_strategies.at(size_t(std::max(WeightedRandom::GetIndexWithWeightAdditive(weights), 0))).value;
}

void InternalAdsManager::Show(InternalAdStrategy& kind, const InternalAdData& ad) {
    kind.ShowAd(ad);
    // Set to run out just before the ad's planned end: 29.95 seconds for an ad of 30.
    _timer->StartTimer(ad.duration - 0.05f);
}

void InternalAdsManager::Randomize() {
    // The drawn kind is kept, so TestAd repeats the same ad until this is called again. Before the
    // first call TestAd draws a kind each time.
    _strategy_to_test = &Draw();
    _ad_data_to_test.duration = Random::Range(30.0f, 60.0f);
}

ASSET_CLASS(InternalAdStrategy);
ASSET_CLASS(FloraRotationIAS);
ASSET_CLASS(MeditationCircleIAS);

/*
 * Holds back the ad network until two signals have come in, and passes calls on to a list of
 * placements. Initialize waits for the save before it wakes them. Limits arrive as JSON in
 * ReceiveTitleData, are parsed whole and then applied to placements and strategies;
 * OutputAdSettingsJson goes the way back over the same two lists.
 */
#include "services/ads/ads_manager.h"

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/core/main_thread.h"
#include "engine/data/json.h"
#include "engine/platform/ads.h"
#include "engine/platform/platform.h"
#include "framework/event_channels.h"
#include "persistence/save_containers.h"
#include "services/ads/ad_unit.h"

namespace {

constexpr size_t kLongestSettings = 100'000;  // bytes

}  // namespace

void AdNetworkManager::Note(bool& is_done) {
    // The flag is set before the two are tested, since is_done refers to one of them. A repeated
    // signal finds its flag already true and stops there, so the network isn't started again.
    if (!std::exchange(is_done, true) && _form_is_done && _consent_is_done)
        platform.ads->Start({this, [this] { ads_sdk_initialized->Raise(name()); }});
}

void AdsManager::Created() {
    for (RewardedAdUnit* unit : _rewarded_ad_units)
        unit->Reset();
}

void AdsManager::Initialize() {
    _user_data_persistent->data->IsLoaded({this, [this] {
                                               for (RewardedAdUnit* unit : _rewarded_ad_units)
                                                   MainThread::Post({unit, &RewardedAdUnit::Initialize});
                                           }});
}

void AdsManager::ReplaceInterruptedAds() {
    for (RewardedAdUnit* unit : _rewarded_ad_units)
        unit->ReplaceInterruptedAds();
}

void AdsManager::ForgetOldAds() {
    for (RewardedAdUnit* unit : _rewarded_ad_units)
        unit->ForgetOldAds();
}

void AdsManager::FollowConsent() {
    for (RewardedAdUnit* unit : _rewarded_ad_units)
        unit->FollowConsent();
}

void AdsManager::ReceiveTitleData(const TextMap& title_data) {
    const std::string* text = title_data.Find(_settings_key);
    if (!text)
        return;
    try {
        // Exactly 100,000 bytes still pass. One more throws, which ends in the same warning as a
        // text that doesn't parse, and the limits in force stay.
        if (text->size() > kLongestSettings)
            throw JsonError("too long a text");
        if (const auto settings = Json::Read<std::optional<AdsSettings>>(*text))
            ApplyAdSettings(*settings);
    } catch (const JsonError& error) {
        Log::Warning(Format("{0} can't be read: {1}", _settings_key, error.what()), this);
    }
}

void AdsManager::ApplyAdSettings(const AdsSettings& settings) {
    // Placements are matched by name, strategies by key; those that the settings don't mention
    // keep what they have.
    for (RewardedAdUnit* unit : _rewarded_ad_units)
        if (const AdUnitSettings* its = settings.ad_units.Find(unit->name()))
            unit->ApplyAdUnitSettings(*its, _rewarded_ad_strategies);
    for (RewardedAdStrategy* strategy : _rewarded_ad_strategies)
        if (const AdStrategySettings* its = settings.strategies.Find(strategy->key))
            strategy->ApplyAdStrategySettings(*its);
}

std::string AdsManager::OutputAdSettingsJson() const {
    AdsSettings settings;
    for (const RewardedAdUnit* unit : _rewarded_ad_units)
        settings.ad_units[unit->name()] = unit->GetAdUnitSettings();
    for (const RewardedAdStrategy* strategy : _rewarded_ad_strategies)
        settings.strategies[strategy->key] = strategy->GetStrategySettings();
    return Json::Write(settings);
}

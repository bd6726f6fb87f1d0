/*
 * Runs one placement: it keeps one ad for each source in _rewarded_ads and takes it from loading
 * through showing to its replacement. CreateAndLoad puts an ad in the map, HandleLoaded connects
 * its events, and the handlers pass each change to QueueState, which applies it on the main thread
 * and then works out the state of the whole unit. Caps and cooldowns come from the history in the
 * player's save, to which HandleRewardEarned adds. Initialize has to fill the map before ShowAd
 * can find anything, and ResetConditional empties it again.
 */
#include "services/ads/ad_unit.h"

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/core/main_thread.h"
#include "engine/core/rounding.h"
#include "framework/event_channels.h"
#include "framework/random_helpers.h"
#include "persistence/save_containers.h"
#include "services/consent.h"
#include "ui/texts/translations.h"

namespace {

// Stands in when test ads are asked for, or when the unit has no id of its own.
constexpr const char* kTestUnitId = "test-rewarded";
constexpr const char* kCountKey = "ad_watched_count";
constexpr int kHighestCountedCap = 50;

// The pointer is borrowed from the map and lasts until that source's ad is replaced. Null means no
// ad, or one that can't be shown now.
RewardedAd* ReadyAd(const AdsBySource& ads, const RewardedAdStrategy* strategy) {
    const auto entry = ads.find(strategy);
    return entry != ads.end() && entry->second->CanShowAd() ? entry->second.get() : nullptr;
}

}  // namespace

// --- Its sources

std::vector<RewardedAdStrategy*> RewardedAdStrategyManager::GetAllStrategies() const {
    std::vector<RewardedAdStrategy*> strategies;
    for (const RewardedAdStrategySettings& entry : strategy_settings)
        strategies.push_back(entry.strategy);
    // The fallback may be among the weighted sources too. Listed twice, it would be loaded twice,
    // and the second ad would push out the first.
    if (std::ranges::count(strategies, fallback_strategy) == 0)
        strategies.push_back(fallback_strategy);
    return strategies;
}

bool RewardedAdStrategyManager::StrategyIsValid(const RewardedAdStrategy& strategy, const AdHistory& history,
                                                const std::string& placement_key) const {
    // The fallback is exempt from the limits of sources, even if it has an entry with some. Any
    // other source needs an entry here.
    if (&strategy == fallback_strategy)
        return true;
    const auto entry = std::ranges::find(strategy_settings, &strategy, &RewardedAdStrategySettings::strategy);
    return entry != strategy_settings.end() && strategy.IsValid(history, *entry, placement_key);
}

RewardedAd* RewardedAdStrategyManager::GetRandomizedAd(const AdHistory& history, const std::string& placement_key,
                                                       const AdsBySource& ads) const {
    std::vector<RewardedAd*> candidates;
    std::vector<float> weights;
    for (const RewardedAdStrategySettings& entry : strategy_settings) {
        RewardedAd* ad = ReadyAd(ads, entry.strategy);
        if (ad && entry.strategy->IsValid(history, entry, placement_key)) {
            // Both lists grow in step, so the drawn index fits either.
            candidates.push_back(ad);
            weights.push_back(entry.weight);
        }
    }
    if (candidates.empty())
        return ReadyAd(ads, fallback_strategy);
    const int drawn = WeightedRandom::GetIndexWithWeightAdditive(weights);
    // A negative index means that nothing was drawn, and so no ad.
    return drawn < 0 ? nullptr : candidates[size_t(drawn)];
}

OrderedMap<std::string, StrategyAdUnitSettings> RewardedAdStrategyManager::GetStrategyAdUnitSettings() const {
    OrderedMap<std::string, StrategyAdUnitSettings> by_key;
    // Copies just the limits; the key takes the place of the pointer to the strategy.
    for (const RewardedAdStrategySettings& entry : strategy_settings)
        by_key[entry.strategy->key] = entry;
    return by_key;
}

void RewardedAdStrategyManager::ApplyStrategyAdUnitSettings(const AdUnitSettings& settings,
                                                            const std::vector<RewardedAdStrategy*>& valid) {
    auto called = [&](const std::string& key) {
        const auto found = std::ranges::find(valid, key, &RewardedAdStrategy::key);
        return found == valid.end() ? nullptr : *found;
    };
    // An unknown key leaves the present fallback in place.
    if (RewardedAdStrategy* fallback = called(settings.fallback_strategy))
        fallback_strategy = fallback;
    if (settings.strategy_ad_unity_settings.empty())
        return;
    // Received limits replace the whole list. If it held a and b, and limits come for b and an
    // unknown c, b alone remains. An empty set has returned above and changes nothing.
    strategy_settings.clear();
    for (const auto& [key, limits] : settings.strategy_ad_unity_settings)
        if (RewardedAdStrategy* strategy = called(key))
            strategy_settings.push_back({limits, strategy});
}

void RewardedAdStrategyManager::Fields(FieldList& field) {
    field("strategy_settings", strategy_settings);
    field("fallback_strategy", fallback_strategy);
}

// --- What has been watched

AdHistory& RewardedAdUnit::full_ad_history() const {
    // A reference into the player's save, so whatever is changed through it changes the save's
    // data.
    return _user_data_persistent_container->data->ad_history.Value();
}

int RewardedAdUnit::NumAdsWatched() const {
    // Caps above 50 give no count: with a cap of 50 the number is reported, with 51 it is 0. The
    // limits themselves still apply, as they look at the history.
    return frequency_cap() > kHighestCountedCap ? 0 : int(placement_ad_history().size());
}

int RewardedAdUnit::ad_watched_count() const {
    return _user_data_persistent_container->data->ints.Get(kCountKey);
}

int RewardedAdUnit::SecondsUntilNext() const {
    double left = 0;
    // The longest remaining wait counts. With a cooldown of 60 and ads from 20 and 50 seconds ago,
    // 40 and 10 are left, so it returns 40. Starting from 0 keeps it from going negative, and the
    // cap isn't considered.
    for (const RewardedAdHistory& ad : placement_ad_history())
        left = std::max(left, double(settings().cooldown) - (Clock::UtcNow() - ad.time).TotalSeconds());
    return ToInt(std::ceil(left));
}

// One that lies ahead was watched by a wrong clock, and would cool down until then.
bool RewardedAdUnit::CleanHistory() {
    const DateTime now = Clock::UtcNow();
    WatchedAds& watched = placement_ad_history();
    // Drops what lies a day or more away, in the past or in the future.
    bool has_changed = std::erase_if(watched, [=](const RewardedAdHistory& ad) {
                           return std::abs((now - ad.time).TotalDays()) >= 1;
                       }) > 0;
    for (RewardedAdHistory& ad : watched)
        has_changed |= std::exchange(ad.time, std::min(ad.time, now)) > now;
    return has_changed;
}

void RewardedAdUnit::ForgetOldAds() {
    // Before Initialize there is nothing to refresh. Afterwards, a forgotten ad may have lifted
    // the cap, so failed sources get another try.
    if (_current_state != AdUnitState::NotInitialized && CleanHistory())
        RefreshRewardedAds();
}

void RewardedAdUnit::ResetPlacementHistory() {
    // The total under kCountKey is left as it is.
    placement_ad_history().clear();
    UpdateAdUnitState();
}

bool RewardedAdUnit::IsEligible() const {
    return AdLimits::AllowAnother(placement_ad_history(), frequency_cap(), settings().cooldown);
}

// --- Loading

void RewardedAdUnit::Initialize() {
    // Remembered so that FollowConsent can tell whether the loaded ads still suit the player's
    // consent.
    _ads_may_be_personal = ConsentAsItStands().may_be_personal();
    _rewarded_ads.clear();
    for (RewardedAdStrategy* strategy : _strategy_manager.GetAllStrategies())
        CreateAndLoad(*strategy);
    CleanHistory();
}

AdRequest RewardedAdUnit::ConsentAsItStands() const {
    const UserDataPersistent& player = *_user_data_persistent_container->data;
    // Where advertising isn't allowed, the request is made to rule out personal ads, whatever the
    // stored flags say.
    if (!IsAllowed(player, ConsentKeys::kAdvertising))
        return {.consent_needed = true, .consent_advertising = false};
    return {player.bools.Get(ConsentKeys::kNeeded), player.bools.Get(ConsentKeys::kAdvertising)};
}

void RewardedAdUnit::FollowConsent() {
    // An empty map means that nothing has been loaded yet; Initialize will read the consent then.
    if (!_rewarded_ads.empty() && ConsentAsItStands().may_be_personal() != _ads_may_be_personal)
        Initialize();
}

void RewardedAdUnit::CreateAndLoad(RewardedAdStrategy& strategy) {
    const std::shared_ptr<RewardedAd> ad = strategy.CreateRewardedAd();
    // A new ad is Created already, but the null source hands out the same ad again, and this takes
    // it back from Failed. In both cases the unit's state is worked out anew.
    QueueState(*ad, AdState::Created);
    _rewarded_ads[&strategy] = ad;
    AdRequest request = ConsentAsItStands();
    request.ad_unit_id = GetAdUnitId();
    // The callback holds the very ad it was made for, so that HandleLoaded can compare it with the
    // one in the map.
    const Callback<> loaded(this, [this, ad] { HandleLoaded(ad); });
    // Some sources answer within this call. Posting makes HandleLoaded run from the main thread's
    // queue in either case.
    strategy.LoadRewardedAd(ad, request, [loaded] { MainThread::Post(loaded); });
}

void RewardedAdUnit::HandleLoaded(const std::shared_ptr<RewardedAd>& ad) {
    const auto wanted = _rewarded_ads.find(&ad->strategy);
    // An answer for an ad that has been replaced or cleared away meanwhile is ignored.
    if (wanted == _rewarded_ads.end() || wanted->second != ad)
        return;
    if (ad->HasError())
        return QueueState(*ad, AdState::Failed);
    CleanHistory();
    QueueState(*ad, AdState::Loaded);
    // Connected after a successful load, so an ad that failed to load doesn't reach these
    // handlers.
    ad->OnAdOpened.Add(this, &RewardedAdUnit::HandleOpened);
    ad->OnAdFailed.Add(this, &RewardedAdUnit::HandleFailed);
    ad->OnAdClosed.Add(this, &RewardedAdUnit::HandleClosed);
}

bool RewardedAdUnit::ReloadAll(AdState state) {
    bool any = false;
    for (const auto& [strategy, ad] : _rewarded_ads)
        if (ad->state() == state) {
            // The source is in the map already, so its entry is overwritten and none is added
            // while the loop runs.
            CreateAndLoad(ad->strategy);
            any = true;
        }
    return any;
}

void RewardedAdUnit::RefreshRewardedAds() {
    SetState(AdUnitState::Loading);
    // Reloaded ads bring the unit out of Loading by their own queued states. With nothing to
    // reload, the update must be posted here or the unit would stay in Loading.
    if (!ReloadAll(AdState::Failed))
        MainThread::Post({this, &RewardedAdUnit::UpdateAdUnitState});
}

void RewardedAdUnit::ReplaceInterruptedAds() {
    // An ad that was opened and not closed would leave _ad_is_showing on, and ShowAd would go on
    // refusing.
    if (ReloadAll(AdState::Opened))
        _ad_is_showing->SetValue(false);
}

std::string RewardedAdUnit::UnitId(const std::string& own) const {
    if (_use_test_ids)
        Log::Warning(name() + " asks for test ads", this);
    return _use_test_ids || own.empty() ? kTestUnitId : own;
}

// --- Showing

bool RewardedAdUnit::ShowAd(const Callback<>& on_reward_earned) {
    if (!IsEligible() || _ad_is_showing->Value())
        return false;
    RewardedAd* ad = _strategy_manager.GetRandomizedAd(full_ad_history(), _placement_key, _rewarded_ads);
    // Kept because the reward comes later, and because HandleFailed passes it on to the next
    // attempt.
    _on_reward_earned = on_reward_earned;
    if (ad)
        ad->Show({this, &RewardedAdUnit::HandleRewardEarned});
    // True says that a show was started, not that it succeeded or earned anything.
    return ad != nullptr;
}

void RewardedAdUnit::HandleOpened(RewardedAd& ad) {
    QueueState(ad, AdState::Opened);
    _ad_is_showing->SetValue(true);
}

void RewardedAdUnit::HandleFailed(RewardedAd& ad) {
    QueueState(ad, AdState::Failed);
    _ad_is_showing->SetValue(false);
    // Tries another ad for the same reward. It is posted after the Failed state, so the failed ad
    // can no longer be drawn by then; when no other is left, ShowAd gives up.
    MainThread::Post({this, [this] { ShowAd(_on_reward_earned); }});
}

void RewardedAdUnit::HandleClosed(RewardedAd& ad) {
    QueueState(ad, AdState::Closed);
    _ad_is_showing->SetValue(false);
    // Posted after the Closed state, so that state goes to the old ad before its replacement
    // enters the map.
    MainThread::Post({this, [this, &strategy = ad.strategy] { CreateAndLoad(strategy); }});
    // A closed ad is also the occasion to try the failed sources again.
    RefreshRewardedAds();
}

void RewardedAdUnit::HandleRewardEarned(RewardedAdStrategy& strategy) {
    MainThread::Post({this, [this, &strategy] {
                          // The cooldown starts with the reward, not with the opening of the ad.
                          placement_ad_history().push_back({strategy.key, Clock::UtcNow()});
                          // The sum is made in double, since adding 1 to the highest int would
                          // overflow.
                          _user_data_persistent_container->data->ints.Set(kCountKey, ToInt(ad_watched_count() + 1.0));
                          _ad_watched_count_updated->Raise(name());
                          // Whoever called ShowAd without a callback gets the basic reward, by way
                          // of the event.
                          if (_on_reward_earned)
                              _on_reward_earned();
                          else
                              _grant_reward_from_ad->Raise(name(), _ad_reward_settings->basic_reward);
                      }});
}

// --- Its state

void RewardedAdUnit::QueueState(RewardedAd& ad, AdState state) {
    // Shares ownership, so the ad is still there when the posted change runs, even if the map has
    // let go of it.
    MainThread::Post({this, [this, kept = ad.shared_from_this(), state] {
                          kept->ChangeState(state);
                          UpdateAdUnitState();
                      }});
}

bool RewardedAdUnit::HasValidAd() const {
    // Asks what ShowAd and GetRandomizedAd will ask, but without drawing an ad.
    return IsEligible() && std::ranges::any_of(_rewarded_ads, [this](const auto& entry) {
               return entry.second->CanShowAd() &&
                      _strategy_manager.StrategyIsValid(*entry.first, full_ad_history(), _placement_key);
           });
}

void RewardedAdUnit::UpdateAdUnitState() {
    // The cap is checked first, because a capped unit has no valid ad either and would be reported
    // as NoAdAvailable. One that is merely cooling down does get that state.
    if (AdLimits::IsCapped(placement_ad_history(), frequency_cap()))
        return SetState(AdUnitState::FrequencyCapped);
    if (!HasValidAd())
        return SetState(AdUnitState::NoAdAvailable);
    // Comes after the check for a valid ad: with one ad ready and another still Created the unit
    // is Loading, but with none ready it is NoAdAvailable.
    const bool is_loading =
        std::ranges::any_of(_rewarded_ads, [](const auto& entry) { return entry.second->state() == AdState::Created; });
    SetState(is_loading ? AdUnitState::Loading : AdUnitState::AdAvailable);
}

void RewardedAdUnit::SetState(AdUnitState state) {
    // Listeners hear of real changes only.
    if (std::exchange(_current_state, state) != state)
        OnAdStateChanged();
}

std::string RewardedAdUnit::GetErrorMessages() const {
    std::string text = "<b>" + _td_ad_error_codes->text + ":</b>";
    for (const auto& [code, meaning] : _errors)
        text += Format("\n{0}: {1}", code, meaning->text);
    return text;
}

// --- Settings

AdUnitSettings RewardedAdUnit::GetAdUnitSettings() const {
    // The same shape that ApplyAdUnitSettings takes, with sources named by their keys.
    return {frequency_cap(), settings().cooldown, _strategy_manager.GetStrategyAdUnitSettings(),
            _strategy_manager.fallback_strategy->key};
}

void RewardedAdUnit::ApplyAdUnitSettings(const AdUnitSettings& settings,
                                         const std::vector<RewardedAdStrategy*>& valid) {
    _received_settings = settings;
    _strategy_manager.ApplyStrategyAdUnitSettings(settings, valid);
}

void RewardedAdUnit::ResetConditional() {
    _received_settings.reset();
    _current_state = AdUnitState::NotInitialized;
    _ad_is_showing->SetValue(false);
    // Loads still under way find no entry when they answer, and HandleLoaded drops them.
    _rewarded_ads.clear();
}

void RewardedAdUnit::Fields(FieldList& field) {
    // The fields of the base come first. The received settings and the loaded ads are not listed,
    // as they belong to the running game.
    StateDataAsset::Fields(field);
    field("_placement_key", _placement_key);
    field("android_ad_unit_id", android_ad_unit_id);
    field("ios_ad_unit_id", ios_ad_unit_id);
    field("_use_test_ids", _use_test_ids);
    field("_default_settings", _default_settings);
    field("_strategy_manager", _strategy_manager);
    field("_ad_reward_settings", _ad_reward_settings);
    field("_grant_reward_from_ad", _grant_reward_from_ad);
    field("_ad_watched_count_updated", _ad_watched_count_updated);
    field("_ad_is_showing", _ad_is_showing);
    field("_user_data_persistent_container", _user_data_persistent_container);
    field("_td_ad_error_codes", _td_ad_error_codes);
    field("_errors", _errors);
}

ASSET_CLASS(SharedAdState);
ASSET_CLASS(RewardedAdUnit);

// A placement: a spot in the game where the player may watch an ad for a reward. It keeps one ad of each source ready.
#pragma once

#include <map>

#include "framework/shared_values.h"
#include "services/ads/ad_strategies.h"

class GameEvent;
class TranslationData;
class UserDataPersistentContainer;

enum class AdUnitState { NotInitialized, Loading, AdAvailable, NoAdAvailable, FrequencyCapped };

class SharedAdState : public Shared<AdUnitState> {};

using AdsBySource = std::map<const RewardedAdStrategy*, std::shared_ptr<RewardedAd>>;

// Which sources a placement draws from.
struct RewardedAdStrategyManager {
    std::vector<RewardedAdStrategySettings> strategy_settings;
    RewardedAdStrategy* fallback_strategy = nullptr;  // knows no limits

    std::vector<RewardedAdStrategy*> GetAllStrategies() const;
    bool StrategyIsValid(const RewardedAdStrategy& strategy, const AdHistory& history,
                         const std::string& placement_key) const;
    // None when there is nothing to show.
    RewardedAd* GetRandomizedAd(const AdHistory& history, const std::string& placement_key,
                                const AdsBySource& ads) const;

    OrderedMap<std::string, StrategyAdUnitSettings> GetStrategyAdUnitSettings() const;
    void ApplyStrategyAdUnitSettings(const AdUnitSettings& settings, const std::vector<RewardedAdStrategy*>& valid);

    void Fields(FieldList& field);
};

// What its ads report takes effect in the next frame, in the order of the reports.
class RewardedAdUnit : public StateDataAsset {
public:
    std::string _placement_key;  // in the save
    std::string android_ad_unit_id, ios_ad_unit_id;
    bool _use_test_ids = false;
    AdUnitSettings _default_settings;
    RewardedAdStrategyManager _strategy_manager;
    AdRewardSettings* _ad_reward_settings = nullptr;
    GameEventData* _grant_reward_from_ad = nullptr;
    GameEvent* _ad_watched_count_updated = nullptr;
    SharedBool* _ad_is_showing = nullptr;
    UserDataPersistentContainer* _user_data_persistent_container = nullptr;
    TranslationData* _td_ad_error_codes = nullptr;
    OrderedMap<std::string, TranslationData*> _errors;  // what the network's codes mean

    Action<> OnAdStateChanged;

    AdUnitState current_state() const { return _current_state; }
    bool IsAdAvailable() const { return _current_state == AdUnitState::AdAvailable; }
    int frequency_cap() const { return settings().frequency_cap; }
    int NumAdsWatched() const;
    int ad_watched_count() const;  // ever, in all placements
    int SecondsUntilNext() const;  // that its last ad holds the next one back
    std::string GetErrorMessages() const;
    std::string GetErrorMessage() const { return {}; }  // what went wrong with one ad is never told
    std::string GetAdUnitId() const { return GetAndroidAdUnitId(); }
    std::string GetAndroidAdUnitId() const { return UnitId(android_ad_unit_id); }
    std::string GetiOSAdUnitId() const { return UnitId(ios_ad_unit_id); }

    void Initialize();
    // Without a reward of the caller's, it pays gems. False when there is no ad to show, or one is on already.
    bool ShowAd(const Callback<>& on_reward_earned);
    // Loads anew what has failed.
    void RefreshRewardedAds();
    // An in-house ad goes with the world in which it plays, and pays nothing.
    void ReplaceInterruptedAds();
    // What was loaded under another answer of the player's is never shown.
    void FollowConsent();
    // Those that were watched a day ago make room for new ones.
    void ForgetOldAds();
    void ResetPlacementHistory();

    AdUnitSettings GetAdUnitSettings() const;
    void ApplyAdUnitSettings(const AdUnitSettings& settings, const std::vector<RewardedAdStrategy*>& valid);

    void ResetUnconditional() override {}
    void ResetConditional() override;
    void Fields(FieldList& field) override;

private:
    const AdUnitSettings& settings() const { return _received_settings ? *_received_settings : _default_settings; }
    AdHistory& full_ad_history() const;
    WatchedAds& placement_ad_history() const { return full_ad_history()[_placement_key]; }
    std::string UnitId(const std::string& own) const;
    // Tells whether it had to.
    bool CleanHistory();
    bool IsEligible() const;
    bool HasValidAd() const;

    AdRequest ConsentAsItStands() const;
    void CreateAndLoad(RewardedAdStrategy& strategy);
    // Tells whether there were any.
    bool ReloadAll(AdState state);
    void HandleLoaded(const std::shared_ptr<RewardedAd>& ad);
    void HandleOpened(RewardedAd& ad);
    void HandleFailed(RewardedAd& ad);
    void HandleClosed(RewardedAd& ad);
    void HandleRewardEarned(RewardedAdStrategy& strategy);

    void QueueState(RewardedAd& ad, AdState state);
    void UpdateAdUnitState();
    void SetState(AdUnitState state);

    AdUnitState _current_state = AdUnitState::NotInitialized;
    std::optional<AdUnitSettings> _received_settings;
    AdsBySource _rewarded_ads;
    bool _ads_may_be_personal = false;
    Callback<> _on_reward_earned;
};

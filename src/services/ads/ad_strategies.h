// Where rewarded ads come from: the ad network, the game itself, nowhere, or a source that fails on purpose.
#pragma once

#include <memory>
#include <vector>

#include "engine/platform/service.h"
#include "persistence/records/rewarded_ad_history.h"
#include "services/ads/ad_settings.h"

class GameEventData;
class RewardedAdStrategy;

// An ad stays Created while it loads, which the ad unit takes as a sign that something is still on
// its way. Loaded is the one state in which it can be shown.
enum class AdState { Created, Failed, Loaded, Opened, Closed };

// What has gone wrong with an ad, if anything. Its kinds only fill it in.
class RewardedAdError {
public:
    bool HasError() const { return _has_error; }
    const std::string& GetMessage() const { return _cause.message; }
    int GetCode() const { return _cause.code; }

protected:
    // The kinds below add no members, so one can be stored as a plain RewardedAdError without
    // losing anything.
    RewardedAdError(bool has_error, ServiceError cause) : _has_error(has_error), _cause(std::move(cause)) {}

private:
    bool _has_error;
    ServiceError _cause;
};

struct AdNetworkAdError : RewardedAdError {
    // Without an error, the code is -1 and the message still has a text. Ask HasError first; the
    // message alone tells nothing.
    explicit AdNetworkAdError(const MaybeError& error = {})
        : RewardedAdError(error.has_value(), error.value_or(ServiceError{-1, "No Error Found"})) {}
};
struct InternalAdError : RewardedAdError {
    InternalAdError() : RewardedAdError(false, {}) {}
};
struct NullAdError : RewardedAdError {
    NullAdError() : RewardedAdError(true, {0, "Null Ad"}) {}
};
struct TestAdError : RewardedAdError {
    // The argument is the success, not the error: false makes HasError true. The message is there
    // in both cases.
    explicit TestAdError(bool is_successful) : RewardedAdError(!is_successful, {0, "Ad Failed"}) {}
};

// One ad, which is shown once.
class RewardedAd : public std::enable_shared_from_this<RewardedAd> {
public:
    RewardedAd(RewardedAdStrategy& source, RewardedAdError its_error) : strategy(source), error(std::move(its_error)) {}
    virtual ~RewardedAd() = default;

    // A reference, so the strategy has to outlive its ads and whatever callbacks still hold it.
    RewardedAdStrategy& strategy;
    RewardedAdError error;
    Action<RewardedAd&> OnAdOpened, OnAdClosed, OnAdFailed, OnStateChanged;

    AdState state() const { return _state; }
    void ChangeState(AdState state);
    bool HasError() const { return error.HasError(); }
    // Overrides add conditions of their own to this one.
    virtual bool CanShowAd() const { return _state == AdState::Loaded; }
    // To be called after CanShowAd has said yes. The callback receives the strategy, from which
    // the reward is entered in the history.
    virtual void Show(const Callback<RewardedAdStrategy&>& on_reward_earned) = 0;

    void AdOpened() { OnAdOpened(*this); }
    void AdClosed() { OnAdClosed(*this); }
    void AdFailed(const RewardedAdError& why);

private:
    // A new ad is Created already, so changing it to Created raises no event.
    AdState _state = AdState::Created;
};

using WatchedAds = std::vector<RewardedAdHistory>;
using AdHistory = OrderedMap<std::string, WatchedAds>;  // by placement

namespace AdLimits {
inline bool IsCapped(const WatchedAds& watched, int frequency_cap) {
    // A cap of 3 is reached by the third ad. A cap of 0 is reached with none watched, so it
    // doesn't mean unlimited.
    return int(watched.size()) >= frequency_cap;
}
bool AllowAnother(const WatchedAds& watched, int frequency_cap, float cooldown);
}  // namespace AdLimits

// A source's chance and limits within one placement.
struct RewardedAdStrategySettings : StrategyAdUnitSettings {
    // Points to an asset that is not owned here. Code that goes through the entries uses it
    // without a check, so each needs one.
    RewardedAdStrategy* strategy = nullptr;

    void Fields(FieldList& field);
};

struct AdRequest {
    bool consent_needed = false, consent_advertising = false;
    std::string ad_unit_id;

    // Where no consent is needed, ads may be personal whatever the other flag says. Where it is
    // needed, the player must have given it.
    bool may_be_personal() const { return !consent_needed || consent_advertising; }
};

class RewardedAdStrategy : public Asset {
public:
    std::string key;
    int _frequency_cap = 0;  // over all placements
    float _cooldown = 0;

    bool IsValid(const AdHistory& history, const RewardedAdStrategySettings& settings,
                 const std::string& placement_key) const;
    bool StrategyIsValid(const AdHistory& history) const;
    bool StrategyIsValidForPlacement(const AdHistory& history, const RewardedAdStrategySettings& settings,
                                     const std::string& placement_key) const;

    // A class that makes its own kind of ad must also load it, since its LoadRewardedAd may cast
    // to that kind.
    virtual std::shared_ptr<RewardedAd> CreateRewardedAd() = 0;
    // Takes an ad of its own making. When `loaded` runs, the ad is ready or has an error.
    virtual void LoadRewardedAd(const std::shared_ptr<RewardedAd>&, const AdRequest&, const Callback<>& loaded) {
        // Runs within the call itself, so a caller must be ready for the answer before this
        // returns.
        loaded();
    }

    // The durations stay 0, which an in-house source reads as left out.
    virtual AdStrategySettings GetStrategySettings() const { return {_frequency_cap, _cooldown}; }
    virtual void ApplyAdStrategySettings(const AdStrategySettings& settings);

    void Fields(FieldList& field) override;

private:
    // Appends the ads that carry this source's key, so two sources with the same key would share
    // their counts.
    void AddOwn(const WatchedAds& watched, WatchedAds& own) const;
};

class AdNetworkStrategy : public RewardedAdStrategy {
public:
    std::shared_ptr<RewardedAd> CreateRewardedAd() override;
    void LoadRewardedAd(const std::shared_ptr<RewardedAd>& ad, const AdRequest& request,
                        const Callback<>& loaded) override;
};

// A calm moment of the game itself.
class InternalRewardedAdStrategy : public RewardedAdStrategy {
public:
    // x is the shortest and y the longest; each show draws a duration between them. Received
    // settings replace it only when both lie within the accepted bounds.
    Vec2 _internal_ad_duration_range{0};  // seconds
    GameEventData* _show_internal_ad = nullptr;

    std::shared_ptr<RewardedAd> CreateRewardedAd() override;
    void ShowAd(float duration, const Callback<>& on_complete);

    AdStrategySettings GetStrategySettings() const override;
    void ApplyAdStrategySettings(const AdStrategySettings& settings) override;
    void Fields(FieldList& field) override;
};

// Never has an ad.
class NullAdStrategy : public RewardedAdStrategy {
public:
    std::shared_ptr<RewardedAd> CreateRewardedAd() override;

private:
    // Kept so that each call returns the same ad.
    std::shared_ptr<RewardedAd> _null_ad;
};

// In-house ads that are as slow and unreliable as a network's.
class TestRewardedAdStrategy : public InternalRewardedAdStrategy {
public:
    Vec2 _delay_range{0};  // seconds
    // From 0 to 1, drawn separately for each ad when it is created.
    float _load_failure_chance = 0, _show_failure_chance = 0;

    std::shared_ptr<RewardedAd> CreateRewardedAd() override;
    void LoadRewardedAd(const std::shared_ptr<RewardedAd>& ad, const AdRequest& request,
                        const Callback<>& loaded) override;
    void Fields(FieldList& field) override;

private:
    void RunAt(DateTime time, const Callback<>& loaded);
};

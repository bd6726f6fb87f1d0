/*
 * Makes, loads and shows rewarded ads for each kind of source, and checks a source's limits
 * against the history of watched ads. A strategy first creates an ad, then loads it and runs the
 * callback it was given, leaving any error in the ad. A shown ad hands its strategy to the reward
 * callback and reports opening, closing and failing through its events. The ads don't change their
 * own state: their owner does so with ChangeState, and until it has set Loaded, CanShowAd says no.
 */
#include "services/ads/ad_strategies.h"

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/core/main_thread.h"
#include "engine/platform/ads.h"
#include "engine/platform/platform.h"
#include "framework/event_channels.h"
#include "framework/random_helpers.h"
#include "services/ads/internal_ads.h"

namespace {

// Bounds for the durations that ApplyAdStrategySettings accepts.
constexpr float kShortestAd = 1, kLongestAd = 300;  // seconds, in which the player can do nothing else

// Empty until Take has given it a video; until then CanShowAd is false, and Show must not be
// called.
class AdNetworkRewardedAd : public RewardedAd {
public:
    explicit AdNetworkRewardedAd(RewardedAdStrategy& source) : RewardedAd(source, AdNetworkAdError()) {}

    void Take(std::shared_ptr<NetworkAd> video) {
        _video = std::move(video);
        // The ad owns the video and the video holds these handlers, so a shared pointer here would
        // keep both alive for good. It also means that the ad must already belong to a shared_ptr.
        const std::weak_ptr<RewardedAd> self = weak_from_this();
        // Turns a member function into a handler that does nothing once the ad is gone.
        auto pass_on = [self](auto notice) {
            return [self, notice](const auto&... values) {
                if (const auto ad = self.lock())
                    std::invoke(notice, *ad, values...);
            };
        };
        _video->OnOpened.Add(pass_on(&RewardedAd::AdOpened));
        _video->OnClosed.Add(pass_on(&RewardedAd::AdClosed));
        // The network's error is converted first, because AdFailed takes a RewardedAdError.
        _video->OnFailed.Add(
            [failed = pass_on(&RewardedAd::AdFailed)](const ServiceError& why) { failed(AdNetworkAdError(why)); });
    }
    bool CanShowAd() const override { return _video && _video->CanShow() && RewardedAd::CanShowAd(); }
    void Show(const Callback<RewardedAdStrategy&>& on_reward_earned) override {
        // Holds on to the strategy and not to the ad, so the reward can still be passed on after
        // the ad has been replaced.
        _video->Show({&strategy, [&source = strategy, on_reward_earned] { on_reward_earned(source); }});
    }

private:
    std::shared_ptr<NetworkAd> _video;
};

class InternalRewardedAd : public RewardedAd {
public:
    explicit InternalRewardedAd(InternalRewardedAdStrategy& source)
        : RewardedAd(source, InternalAdError()), _source(source) {}

    void Show(const Callback<RewardedAdStrategy&>& on_reward_earned) override {
        const float duration = RandomExtensions::GetRandomValueBetween(_source._internal_ad_duration_range);
        // The callback shares ownership, so the ad lives until its show is over, even if its owner
        // drops it meanwhile. The reward is reported before the closing.
        _source.ShowAd(duration, [ad = shared_from_this(), on_reward_earned] {
            on_reward_earned(ad->strategy);
            ad->AdClosed();
        });
        AdOpened();
    }

private:
    InternalRewardedAdStrategy& _source;
};

// Has an error from the start, so loading it ends in the Failed state.
class NullAd : public RewardedAd {
public:
    explicit NullAd(RewardedAdStrategy& source) : RewardedAd(source, NullAdError()) {}

    bool CanShowAd() const override { return false; }
    void Show(const Callback<RewardedAdStrategy&>&) override {}
};

class TestAd : public InternalRewardedAd {
public:
    TestAd(InternalRewardedAdStrategy& source, bool load_is_successful, bool show_is_successful)
        : InternalRewardedAd(source), _show_is_successful(show_is_successful) {
        // The outcome is settled at creation but comes to light when loading ends.
        error = TestAdError(load_is_successful);
    }

    bool CanShowAd() const override { return !HasError() && RewardedAd::CanShowAd(); }
    // A failing show gives no reward and doesn't open. AdFailed stores the error, which also makes
    // CanShowAd false from then on.
    void Show(const Callback<RewardedAdStrategy&>& on_reward_earned) override {
        if (_show_is_successful)
            InternalRewardedAd::Show(on_reward_earned);
        else
            AdFailed(TestAdError(false));
    }

private:
    bool _show_is_successful;
};

}  // namespace

void RewardedAd::ChangeState(AdState state) {
    // The exchange returns the former state, so setting the same state twice raises no event.
    if (std::exchange(_state, state) != state)
        OnStateChanged(*this);
}

void RewardedAd::AdFailed(const RewardedAdError& why) {
    // Stored before the event, so that its handlers can read the cause from the ad.
    error = why;
    OnAdFailed(*this);
}

// --- Limits

bool AdLimits::AllowAnother(const WatchedAds& watched, int frequency_cap, float cooldown) {
    // Every watched ad must be older than the cooldown, so the latest one decides. With a cap of 3
    // and a cooldown of 60, ads from 61 and 500 seconds ago allow another; one from exactly 60
    // seconds ago doesn't.
    return !IsCapped(watched, frequency_cap) && std::ranges::all_of(watched, [=](const RewardedAdHistory& ad) {
        return (Clock::UtcNow() - ad.time).TotalSeconds() > double(cooldown);
    });
}

void RewardedAdStrategySettings::Fields(FieldList& field) {
    field("strategy", strategy);
    StrategyAdUnitSettings::Fields(field);
}

bool RewardedAdStrategy::IsValid(const AdHistory& history, const RewardedAdStrategySettings& settings,
                                 const std::string& placement_key) const {
    // The first test covers all placements together, the second this placement alone. With 2 ads
    // watched in one placement and 1 in another, an overall cap of 3 blocks the source everywhere,
    // whatever the placements allow.
    return StrategyIsValid(history) && StrategyIsValidForPlacement(history, settings, placement_key);
}

bool RewardedAdStrategy::StrategyIsValid(const AdHistory& history) const {
    WatchedAds own;
    for (const auto& [placement, watched] : history)
        AddOwn(watched, own);
    return AdLimits::AllowAnother(own, _frequency_cap, _cooldown);
}

bool RewardedAdStrategy::StrategyIsValidForPlacement(const AdHistory& history,
                                                     const RewardedAdStrategySettings& settings,
                                                     const std::string& placement_key) const {
    WatchedAds own;
    // A placement without a history counts as one with nothing watched, which passes unless its
    // cap is 0.
    if (const WatchedAds* watched = history.Find(placement_key))
        AddOwn(*watched, own);
    return AdLimits::AllowAnother(own, settings.frequency_cap, settings.cooldown);
}

void RewardedAdStrategy::AddOwn(const WatchedAds& watched, WatchedAds& own) const {
    // Adds to the list without clearing it, which lets StrategyIsValid gather over several
    // placements.
    std::ranges::copy_if(watched, std::back_inserter(own), [this](const auto& ad) { return ad.strategy == key; });
}

void RewardedAdStrategy::ApplyAdStrategySettings(const AdStrategySettings& settings) {
    // Zeros are taken as they are: a cap of 0 shuts the source off.
    _frequency_cap = settings.frequency_cap;
    _cooldown = settings.cooldown;
}

void RewardedAdStrategy::Fields(FieldList& field) {
    field("key", key);
    field("_frequency_cap", _frequency_cap);
    field("_cooldown", _cooldown);
}

// --- The network

std::shared_ptr<RewardedAd> AdNetworkStrategy::CreateRewardedAd() {
    return std::make_shared<AdNetworkRewardedAd>(*this);
}

void AdNetworkStrategy::LoadRewardedAd(const std::shared_ptr<RewardedAd>& ad, const AdRequest& request,
                                       const Callback<>& loaded) {
    TextMap extras;
    if (!request.may_be_personal())
        extras["npa"] = "1";
    // Both callbacks share ownership of the ad, which keeps it alive while the network is at work.
    auto take = [ad, loaded](std::shared_ptr<NetworkAd> video) {
        // The cast holds because the ad comes from this class's own CreateRewardedAd. The video is
        // in place before loaded runs.
        static_cast<AdNetworkRewardedAd&>(*ad).Take(std::move(video));
        loaded();
    };
    auto fail = [ad, loaded](const ServiceError& why) {
        ad->error = AdNetworkAdError(why);
        loaded();
    };
    platform.ads->Load(request.ad_unit_id, extras, {this, take}, {this, fail});
}

// --- In-house

std::shared_ptr<RewardedAd> InternalRewardedAdStrategy::CreateRewardedAd() {
    return std::make_shared<InternalRewardedAd>(*this);
}

void InternalRewardedAdStrategy::ShowAd(float duration, const Callback<>& on_complete) {
    _show_internal_ad->Raise(name(), InternalAdData::Builder(duration).WithOnComplete(on_complete).Build());
}

AdStrategySettings InternalRewardedAdStrategy::GetStrategySettings() const {
    return {_frequency_cap, _cooldown, _internal_ad_duration_range.x, _internal_ad_duration_range.y};
}

void InternalRewardedAdStrategy::ApplyAdStrategySettings(const AdStrategySettings& settings) {
    RewardedAdStrategy::ApplyAdStrategySettings(settings);
    const Vec2 range(settings.duration_min, settings.duration_max);
    // Two zeros are what the settings hold by default, so the present range stays.
    if (range == Vec2(0))  // left out
        return;
    // Clamping changes a range that reaches outside the bounds, so 5 to 10 is accepted and 5 to
    // 400 is not. A refused range leaves the old one in force, while the cap and cooldown above
    // are already applied.
    if (range == glm::clamp(range, kShortestAd, kLongestAd))
        _internal_ad_duration_range = range;
    else
        Log::Warning(Format("{0}: no ad lasts from {1} to {2} seconds", name(), range.x, range.y), this);
}

void InternalRewardedAdStrategy::Fields(FieldList& field) {
    RewardedAdStrategy::Fields(field);
    field("_internal_ad_duration_range", _internal_ad_duration_range);
    field("_show_internal_ad", _show_internal_ad);
}

// --- For trying things out

std::shared_ptr<RewardedAd> NullAdStrategy::CreateRewardedAd() {
    // Made on first use and then handed to everyone who asks, so its state is shared as well.
    if (!_null_ad)
        _null_ad = std::make_shared<NullAd>(*this);
    return _null_ad;
}

std::shared_ptr<RewardedAd> TestRewardedAdStrategy::CreateRewardedAd() {
    // With a chance of 0.25, a draw of 0.3 succeeds and one of 0.2 fails. At 1 no draw succeeds.
    const bool loads = Random::Range(0.0f, 1.0f) > _load_failure_chance;
    const bool shows = Random::Range(0.0f, 1.0f) > _show_failure_chance;
    return std::make_shared<TestAd>(*this, loads, shows);
}

void TestRewardedAdStrategy::LoadRewardedAd(const std::shared_ptr<RewardedAd>&, const AdRequest&,
                                            const Callback<>& loaded) {
    // The ad already knows whether it has failed, so loading is nothing but a wait.
    RunAt(Clock::UtcNow().AddSeconds(double(RandomExtensions::GetRandomValueBetween(_delay_range))), loaded);
}

void TestRewardedAdStrategy::RunAt(DateTime time, const Callback<>& loaded) {
    // Waits without blocking: until the time has come, it posts itself to the main thread again.
    if (Clock::UtcNow() >= time)
        loaded();
    else
        MainThread::Post({this, [=, this] { RunAt(time, loaded); }});
}

void TestRewardedAdStrategy::Fields(FieldList& field) {
    InternalRewardedAdStrategy::Fields(field);
    field("_delay_range", _delay_range);
    field("_load_failure_chance", _load_failure_chance);
    field("_show_failure_chance", _show_failure_chance);
}

ASSET_CLASS(RewardedAdStrategy);
ASSET_CLASS(AdNetworkStrategy);
ASSET_CLASS(InternalRewardedAdStrategy);
ASSET_CLASS(NullAdStrategy);
ASSET_CLASS(TestRewardedAdStrategy);

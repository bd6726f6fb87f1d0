/*
 * Keeps a button in step with the state of its placement. Started subscribes to changes, and
 * ApplyState then picks the text, the info button, the day's count and, where there is something
 * to wait for, a countdown. A press shows the ad or loads anew. The button is pressable only while
 * both the caller and the placement's state allow it.
 */
#include "services/ads/watch_ad_button.h"

#include "engine/core/format.h"
#include "engine/core/rounding.h"
#include "framework/event_channels.h"
#include "services/ads/ad_unit.h"
#include "texts/ads.h"
#include "ui/panels/panels.h"
#include "ui/panels/small_panels.h"
#include "ui/texts/durations.h"
#include "ui/texts/translations.h"
#include "ui/widgets/buttons.h"

namespace {

constexpr int kLongWait = 30, kShortWait = 10;  // seconds
constexpr int kHighestShownCap = 20;

}  // namespace

void WatchAdButton::Started() {
    _rewarded_ad_unit->OnAdStateChanged.Add(this, &WatchAdButton::ApplyState);
    // The subscription reports only later changes, so the present state is applied by hand.
    ApplyState();
    SetClick(*_button, this, &WatchAdButton::ShowOrLoadAd);
    // A custom reward may have been set up before this runs; its text must not be overwritten with
    // the gems.
    if (!_on_reward_earned)
        _value_text->SetText(
            Format("{0} <sprite name=\"icon_gempile\"> {1:N0}", td_ad_get->text, _ad_reward_settings->basic_reward),
            td_ad_get->is_right_to_left);
    _info_button_local->Setup(
        [this] { return std::pair(_rewarded_ad_unit->GetErrorMessages(), td_ad_error_codes->is_right_to_left); });
}

void WatchAdButton::SetupForCustomReward(const Callback<>& on_ad_shown, const Callback<>& on_reward_earned,
                                         const std::string& reward_text) {
    _on_ad_shown = on_ad_shown;
    _on_reward_earned = on_reward_earned;
    _value_text->SetText(reward_text);
}

void WatchAdButton::SetInteractable(bool interactable) {
    _interactable = interactable;
    // The caller's wish is kept apart from the state's, so that a later change of state can't
    // unlock a button that the caller has locked.
    _button->SetInteractable(_interactable && _internally_interactable);
}

void WatchAdButton::ShowOrLoadAd() {
    const bool is_available = _rewarded_ad_unit->IsAdAvailable();
    _boost_interaction->Raise(name(), "ad_" + _placement_key + (is_available ? "_show" : "_try_new"));
    // ShowAd can still refuse although an ad was reported as available; both cases end in loading
    // anew, and neither closes the panel or reports an ad as shown.
    if (!is_available || !_rewarded_ad_unit->ShowAd(_on_reward_earned))
        return _rewarded_ad_unit->RefreshRewardedAds();
    _on_ad_shown();
    if (_canvas_group_controller_to_close)
        _canvas_group_controller_to_close->SetActive(false);
}

void WatchAdButton::ApplyState() {
    // A countdown left running would write its old text over the new state's within a second.
    _countdown.Stop();
    const AdUnitState state = _rewarded_ad_unit->current_state();
    // Why an ad may fail is of interest only while there is none.
    const bool has_failed = state == AdUnitState::NotInitialized || state == AdUnitState::NoAdAvailable;
    if (!has_failed)
        _info_button_local->Hide();
    _info_button_local->object().SetActive(has_failed);
    switch (state) {
        case AdUnitState::NotInitialized:
            _countdown = StartRoutine(CountDown(td_ad_failed->text + "\n\n", kLongWait, true));
            break;
        case AdUnitState::Loading:
            // No retry is offered here: when the time is up, the last text stays and the button
            // remains locked until the state changes.
            _countdown = StartRoutine(CountDown(td_ad_loading->text + "...\n", kLongWait, false));
            break;
        case AdUnitState::AdAvailable: Show(td_watch_ad->text, true); break;
        case AdUnitState::NoAdAvailable:
            // The wait is never shorter than 10 seconds: 4 seconds until the next ad become 10,
            // while 25 stay 25.
            _countdown = StartRoutine(CountDown(td_ad_failed->text + "\n\n",
                                                std::max(_rewarded_ad_unit->SecondsUntilNext(), kShortWait), true));
            break;
        case AdUnitState::FrequencyCapped: Show(td_ad_frequency_capped->text, false); break;
    }
    const int cap = _rewarded_ad_unit->frequency_cap();
    _cap_text->SetText(
        cap <= kHighestShownCap ? Format(td_ads_per_day->text, _rewarded_ad_unit->NumAdsWatched(), cap) : "",
        td_ads_per_day->is_right_to_left);
}

void WatchAdButton::Show(const std::string& text, bool is_pressable) {
    _text->SetText(text, td_watch_ad->is_right_to_left);
    _internally_interactable = is_pressable;
    SetInteractable(_interactable);
}

// The text is taken by value because the routine goes on after the caller's temporary string is
// gone.
Routine WatchAdButton::CountDown(std::string text, int seconds, bool then_try_again) {
    const DateTime end = Clock::UtcNow().AddSeconds(seconds);  // time in the background counts
    for (int left = seconds; left > 0;) {
        Show(text + DurationText(TimeSpan::FromSeconds(left)), false);
        co_await Wait::Seconds(1);
        // The smaller of the two wins. After 12 seconds in the background a count of 30 goes on at
        // about 17 instead of 29; if the clock is set back, the count still falls by one each
        // round. Rounding up keeps a remainder of 28.98 at 29.
        left = std::min(left - 1, ToInt(std::ceil((end - Clock::UtcNow()).TotalSeconds())));
    }
    if (then_try_again)
        Show(td_ad_try_again->text, true);
}

/*
 * Ties boosts to the screen in two ways. A section in the menu sells one boost and also ends it:
 * on_boost_purchased sets its shut-off timer anew and tidies the queue of multipliers, whether the
 * menu is open or not. The panel takes the sections from a pool and, as the menu opens and closes,
 * starts and stops just their half-second refresh. Apart from the menu, the rings follow the same
 * boosts through their events, and the bar moves the rings of running boosts together. The boost
 * holds the state they share: time left, activity and queue.
 */
#include "boosts/panels/boost_menu.h"

#include "boosts/boost.h"
#include "boosts/dates.h"
#include "economy/currency.h"
#include "engine/scene/frame_time.h"
#include "framework/event_channels.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "texts/boosts.h"
#include "ui/panels/panels.h"

namespace {

constexpr float kMenuRefresh = 0.5f, kRingRefresh = 15;  // seconds
constexpr double kRest = 1;                              // or a double tap would buy it twice

// The share of the given seconds that is left, held between 0 and 1: 30 seconds out of 120 give
// 0.25, and 200 out of 120 give 1.
float ShareOf(TimeSpan time, float seconds) {
    return std::clamp(float(time.TotalSeconds()) / seconds, 0.0f, 1.0f);
}

}  // namespace

// --- A boost in the menu

void BoostSection::Setup(::Boost* boost) {
    _boost = boost;
    _button->on_click.Add(this, &BoostSection::Boost);
    _title->SetText(boost->translated_name());
    _description->SetText(boost->translated_description());
    // The cast to double keeps part minutes: 90 seconds make 1.5.
    _boost_button_increment_text->SetText(
        Format(td_boost_minutes->text, double(boost->seconds_to_grant_per_purchase) / 60));
    _boost_button_cost_text->SetText(Format("{0}", boost->cost));
    _button_currency_icon->SetSprite(boost->currency_required->type->icon);
    _icon->SetSprite(boost->icon);
    boost->on_boost_purchased.Add(this, &BoostSection::StartBoostShutOffTimer);
    boost->on_boost_purchased.Add(this, &BoostSection::CheckBoostMultipliers);
    UpdateUI();
    // Called by hand as well, so that a boost that is already running gets its timer and its
    // multiplier without a new purchase.
    StartBoostShutOffTimer();
    CheckBoostMultipliers();
}

void BoostSection::Destroyed() {
    // A section that was never set up has no boost, and KillPeriodicUpdates would reach through
    // the null pointer.
    if (!_boost)
        return;
    KillPeriodicUpdates();
    _boost->on_boost_purchased.Remove(this, &BoostSection::StartBoostShutOffTimer);
    _boost->on_boost_purchased.Remove(this, &BoostSection::CheckBoostMultipliers);
}

void BoostSection::Boost() {
    // Set before the purchase, so that a refresh during it already finds the button at rest. A
    // purchase at 10.0 keeps it off until 11.0, and the next periodic update after that can switch
    // it on.
    _rests_until = FrameTime::Now() + kRest;
    _boost->PurchaseBoost(1, 1);
    _boost_interaction->Raise(name(), "purchased_" + _boost->analytics_key);
    UpdateUI();
}

// Called when the menu opens and when the shut-off timer is set. The end of a boost does not
// itself put the section to sleep; that waits for the next such call.
void BoostSection::WakeIfNeeded() {
    object().SetActive(_boost->is_enabled() || _boost->is_active() || _boost->is_active_time());
}

void BoostSection::StartPeriodicUpdates() {
    // Clears an earlier start first, so that two calls in a row leave one subscription and one
    // loop. It also comes before the test below, so a sleeping section is left with neither.
    KillPeriodicUpdates();
    WakeIfNeeded();
    if (!object().active())
        return;
    UpdateUI();
    // The button follows the balance at once instead of waiting for the next half-second tick.
    _boost->currency_required->on_currency_changed.Add(this, &BoostSection::UpdateButtonInteractability);
    _timer_updater = RoutineHelpers::DoEvery(this, kMenuRefresh, [this] { UpdateUI(); });
}

// Leaves the shut-off timer and the queue's upkeep alone, since the boost must still end on time
// with the menu closed. StartPeriodicUpdates calls this first, so Remove has to bear a handler
// that isn't there.
void BoostSection::KillPeriodicUpdates() {
    _boost->currency_required->on_currency_changed.Remove(this, &BoostSection::UpdateButtonInteractability);
    _timer_updater.Stop();
}

void BoostSection::UpdateUI() {
    UpdateButtonInteractability();
    UpdateTimer();
}

void BoostSection::UpdateTimer() {
    const TimeSpan left = _boost->GetTimeRemaining();
    _timer_text->SetText(Format(R"({0:hh\:mm\:ss})", left));
    _timer_text->object().SetActive(left.ticks > 0);
    // Measured against the most time the boost can hold, not against one purchase as in the rings:
    // 3600 seconds left of 14400 fill a quarter.
    _timer_fill_image->SetFill(ShareOf(left, _boost->max_seconds));
}

// The number goes unused; the parameter lets this serve as a handler of on_currency_changed.
void BoostSection::UpdateButtonInteractability(double) {
    _button->SetInteractable(FrameTime::Now() >= _rests_until && _boost->PurchaseIsValid(1));
}

void BoostSection::StartBoostShutOffTimer() {
    // A further purchase can move the end, and the old timer would still go off at the old one.
    _shut_off_timer.Stop();
    WakeIfNeeded();
    if (_boost->is_active_time())
        _shut_off_timer = DoAfterDate(*this, _boost->time_boost_ends(), [this] { TurnOffBoost(); });
}

void BoostSection::TurnOffBoost() {
    _shut_off.Stop();
    _shut_off = StartRoutine(UpdateUntilInactive());
}

// Asks the boost once a frame to work out its multiplier until it no longer counts as active. If
// it is inactive already, nothing happens.
Routine BoostSection::UpdateUntilInactive() {
    while (_boost->is_active()) {
        _boost->UpdateMultiplier();
        co_await Wait::Frame();
    }
}

// Entries carry their end in item_1, and only the front is looked at, so the queue must be ordered
// by end. With ends at 10:00 and 10:30, a call at 10:05 drops the first and comes back at 10:30.
// The queue is the boost's own, taken by reference, so the drops last.
void BoostSection::CheckBoostMultipliers() {
    _queue_upkeep.Stop();
    auto& queue = _boost->increase_multipliers;
    if (queue.empty())
        return;
    while (!queue.empty() && queue.front().item_1 < Clock::UtcNow())
        queue.pop_front();
    // Also runs when the loop has just emptied the queue, so that the last purchase's multiplier
    // doesn't linger.
    _boost->UpdateMultiplier();
    if (!queue.empty())
        _queue_upkeep = DoAfterDate(*this, queue.front().item_1, [this] { CheckBoostMultipliers(); });
}

// --- The menu

void BoostMenuPanel::Started() {
    _canvas_group_controller->OnBeforeSetActive.Add(this, &BoostMenuPanel::SetActive);
    _boost_section_pooler = object().Add<ObjectPoolerUI>();
    _boost_section_pooler->Setup(_boost_section_template, _boost_section_parent);
    for (Boost* boost : _valid_boosts->Value()) {
        BoostSection& section = *_boost_section_pooler->Get<BoostSection>();
        section.object().SetName(boost->name());
        // Must come before Setup, which may put the section to sleep again through WakeIfNeeded.
        section.object().SetActive(true);
        section.Setup(boost);
        _boost_sections.emplace_back(section);
    }
}

void BoostMenuPanel::Destroyed() {
    // The controller may be gone before the panel is.
    if (_canvas_group_controller)
        _canvas_group_controller->OnBeforeSetActive.Remove(this, &BoostMenuPanel::SetActive);
}

void BoostMenuPanel::SetActive(bool status) {
    for (BoostSection* section : _boost_sections)
        status ? section->StartPeriodicUpdates() : section->KillPeriodicUpdates();
    if (status)
        _boost_interaction->Raise(name(), "menu_opened");
}

void BoostMenuPanel::GrantRewardForWatchingAd(const Payload& data) {
    // A payload that holds no int grants nothing and reports nothing.
    if (const int* amount = data.As<int>()) {
        GrantRewardedCurrency(*amount);
        _boost_interaction->Raise(name(), "ad_gems_received");
    }
}

void BoostMenuPanel::GrantRewardedCurrency(double currency_to_add) {
    _rewarded_currency->Add(currency_to_add);
}

// --- The rings

void BoostSectionMini::Setup() {
    if (!boost)
        return object().SetActive(false);
    _timer_fill_image->SetColor(boost->color);
    _timer_background_image->SetColor(boost->color.WithAlpha(_background_alpha));
    // The background covers the longest arc that the time can fill, a quarter of the circle by
    // default.
    _timer_background_image->SetFill(_max_fill_amount);
    UpdateFillAmount();
    boost->on_boost_purchased.Add(this, &BoostSectionMini::HandleBoostPurchased);
    boost->on_boost_status_changed.Add(this, &BoostSectionMini::HandleBoostStatusChanged);
    _canvas_group_controller->SetActive(boost->is_active());
    if (boost->is_active())
        StartPeriodicUpdates();
}

void BoostSectionMini::Destroyed() {
    if (!boost)
        return;
    boost->on_boost_purchased.Remove(this, &BoostSectionMini::HandleBoostPurchased);
    boost->on_boost_status_changed.Remove(this, &BoostSectionMini::HandleBoostStatusChanged);
}

void BoostSectionMini::UpdateFillAmount() {
    const TimeSpan left = boost->GetTimeRemaining();
    // With an hour per purchase and the default quarter, 30 minutes left give 0.5 * 0.25 = 0.125.
    // Two hours left are clamped to a full arc, which starts to shrink in the last hour.
    _timer_fill_image->SetFill(ShareOf(left, boost->seconds_to_grant_per_purchase) * _max_fill_amount);
    if (left.ticks <= 0)
        TurnOffBoost();
}

void BoostSectionMini::StartPeriodicUpdates() {
    UpdateFillAmount();
    // A purchase during a running boost comes here too, and the old loop must not go on beside the
    // new one.
    KillPeriodicUpdates();
    _timer_updater = RoutineHelpers::DoEvery(this, kRingRefresh, [this] { UpdateFillAmount(); });
}

void BoostSectionMini::TurnOffBoost() {
    _canvas_group_controller->SetActive(false);
    KillPeriodicUpdates();
}

void BoostSectionMini::HandleBoostPurchased() {
    _canvas_group_controller->Show();
    StartPeriodicUpdates();
}

void BoostStatusBar::Started() {
    for (BoostSectionMini* ring : _boost_sections) {
        ring->Setup();
        if (!ring->boost)
            continue;
        ring->boost->on_boost_status_changed.Add(this, [this](Boost*) { Arrange(); });
        ring->boost->on_boost_duration_increased.Add(this, [this](Boost*) { Arrange(); });
    }
    Arrange();
}

// Rings at rest take up no place. If the first and third of three run, they get offsets 0 and -9
// at the default width, and the factor comes from the first. With none running the old text stays,
// but its panel is hidden.
void BoostStatusBar::Arrange() {
    int running = 0;
    for (BoostSectionMini* ring : _boost_sections) {
        if (!ring->boost || !ring->boost->is_active())
            continue;
        if (running == 0)
            _factor_text->SetText(Format("x{0}", ring->boost->_current_boost_value->Value()));
        Rectangle::Of(ring->object())->Fill(-_ring_width * float(running++));
    }
    _factor_panel->SetActive(running > 0);
}

/*
 * Runs offers that hold for a limited time: an offer gets a countdown from a pool, and one shared
 * card shows the offer opened last. ShowOffer starts the countdown before it opens the card, whose
 * content is filled in by a handler that runs just before the card shows. An offer ends by
 * purchase through Confirm or by the countdown's callback, and both ways lead through Hide, which
 * returns the countdown to the pool. Closing the card alone leaves the countdown running, and a
 * click on that opens the card again.
 */
#include "boosts/panels/offer_panel.h"

#include "boosts/boost.h"
#include "boosts/offers.h"
#include "economy/currency.h"
#include "framework/event_channels.h"
#include "framework/number_display.h"
#include "framework/object_pools.h"
#include "texts/boosts.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"

// --- The countdown

void OfferTimer::Setup(float time_remaining, float time_elapsed, Callback<> on_timer_complete) {
    // A countdown that still runs on this component would write to the same labels and later call
    // its own callback, so it is stopped first.
    StopTimer();
    StartRoutine(HandleCountdown(time_remaining, std::move(on_timer_complete), time_elapsed));
}

// Time is counted in steps of a tenth of a second, not read from a clock. With 0.25 seconds
// remaining it shows 0.25, 0.15, 0.05 and then 0, because the clamp turns the negative fourth
// value into exactly 0, which ends the loop. With nothing remaining it shows 0 and completes
// without a wait.
Routine OfferTimer::HandleCountdown(float time_remaining, Callback<> on_timer_complete, float time_elapsed) {
    constexpr int kStepsInSecond = 10;
    for (int steps = 0;; ++steps) {
        const double left = std::max(double(time_remaining) - double(steps) / kStepsInSecond, 0.0);
        ShowTime(left, double(time_remaining + time_elapsed));
        if (left == 0)
            break;
        co_await Wait::Seconds(1.0 / kStepsInSecond);
    }
    on_timer_complete();
}

void OfferTimer::ShowTime(double left, double duration) {
    // The share is what is left of the whole duration, so 60 of 120 seconds gives 0.5. A duration
    // of 0 counts as full and avoids a division by zero.
    const float share = duration > 0 ? float(left / duration) : 1;
    for (Label* text : _timer_text)
        SetText(TimeSpan::FromSeconds(left), *text);
    for (Image* fill : _timer)
        fill->SetFill(share);
    for (Slider* slider : _timer_sliders)
        slider->SetValue(share);
}

void OfferTimer::SetText(TimeSpan time_span, Label& timer_text) {
    // From one day on it shows days and hours, as in "1d:5h"; below that hours, minutes and
    // seconds, as in "00:02:59".
    timer_text.SetText(Format(time_span.Days() > 0 ? "{0:%d}d:{0:%h}h" : R"({0:hh\:mm\:ss})", time_span));
}

void OfferTimer::SetButton(const Callback<>& on_click) {
    // A timer from the pool may still carry the click of an earlier offer.
    _button->on_click.RemoveAll();
    _button->on_click.Add(on_click);
}

void OfferTimer::SetActive(bool active, bool instant) {
    _canvas_group_controller->SetActive(active, instant);
}

// --- The card

void BoostSpecialOfferPanel::Started() {
    _offer_timer_pooler = object().Add<ObjectPoolerUI>();
    _offer_timer_pooler->Setup(_offer_timer_template, _offer_timer_parent);
    _confirm_button->on_click.Add(this, &BoostSpecialOfferPanel::Confirm);
    _cancel_button->on_click.Add(this, &BoostSpecialOfferPanel::HidePanel);
    _close_button->on_click.Add(this, &BoostSpecialOfferPanel::HidePanel);
    _panel_cgc->OnBeforeShow.Add(this, &BoostSpecialOfferPanel::UpdateText);
    HideOverall();
}

void BoostSpecialOfferPanel::Destroyed() {
    if (_panel_cgc)
        _panel_cgc->OnBeforeShow.Remove(this, &BoostSpecialOfferPanel::UpdateText);
}

void BoostSpecialOfferPanel::ShowOffer(BoostSpecialOffer& offer) {
    StartOffer(offer);
    _overall_cgc->Show();
}

void BoostSpecialOfferPanel::StartOffer(BoostSpecialOffer& offer) {
    // The timer has to exist before ShowPanel looks it up, or the card's time label would not be
    // attached to it.
    GenerateOfferTimer(offer);
    Tell(offer, "_offered");
    ShowPanel(offer);
}

void BoostSpecialOfferPanel::GenerateOfferTimer(BoostSpecialOffer& offer) {
    OfferTimer& timer = *_offer_timer_pooler->Get<OfferTimer>();
    _offer_timers[&offer] = timer;
    timer.object().SetActive(true);
    timer.object().MoveToEnd();
    timer.SetActive(true, false);
    // Both callbacks hold the offer by reference, so it must live at least until its timer is
    // returned.
    timer.SetButton({this, [this, &offer] { ShowPanel(offer); }});
    timer.SetIcon(offer.icon);
    timer.Setup(offer.duration_of_offer, {this, [this, &offer] { Hide(offer, true); }});
}

void BoostSpecialOfferPanel::ShowPanel(BoostSpecialOffer& offer) {
    // The label leaves the former offer's timer first, so that two timers don't write to it. When
    // the same offer is opened again, this also keeps the label from being listed twice.
    DetachTimerText(_current_offer);
    // Set before the card shows, because UpdateText reads it during Show.
    _current_offer = &offer;
    if (OfferTimer* timer = _offer_timers[&offer])
        timer->AddTimerText(*_timer_text);
    _panel_cgc->Show();
    _close_cgc->Show();
}

void BoostSpecialOfferPanel::UpdateText() {
    if (!_current_offer)
        return;
    const BoostSpecialOffer& offer = *_current_offer;
    _title->SetText(TextOr(offer._td_name, offer.display_name));
    _description->SetText(Format(td_offer_get->text, TextOr(offer._td_description, offer.description),
                                 offer.boost->seconds_to_grant_per_purchase / 60));
    _boost_cost_text->SetText(DisplayNumberConverter::ConvertNumber(offer.cost(), 10));
    _bonus_offer_text->SetText(
        Format("<size=\"54\"><b>{0}x</b></size> \n{1}", offer.boost_multiplier, td_offer_bonus->text));
    _bonus_offer_text->object().SetActive(offer.boost_multiplier != 1);  // once as much is no bonus
    _button_icon->SetSprite(offer.icon);
    _cost_icon->SetSprite(offer.boost->currency_required->type->icon);
    _confirm_button->SetInteractable(offer.boost->HasRoomForPurchase());
    Tell(offer, "_panel_opened");
}

void BoostSpecialOfferPanel::Confirm() {
    if (!_current_offer)
        return;
    BoostSpecialOffer& offer = *_current_offer;
    if (!offer.boost->HasRoomForPurchase())  // a tonic has filled it meanwhile
        return _confirm_button->SetInteractable(false);
    // Without enough gems the card stays open and the countdown goes on, so the player can confirm
    // later.
    if (!_premium_gems->Enough(offer.cost())) {
        Tell(offer, "_out_of_gems");
        return _out_of_premium_gems->Raise(name());
    }
    Tell(offer, "_success");
    _purchase_special_offer->Raise(name(), &offer);
    Hide(offer, false);
}

void BoostSpecialOfferPanel::HidePanel() {
    _panel_cgc->SetActive(false);
    _close_cgc->SetActive(false);
}

void BoostSpecialOfferPanel::HideOverall() {
    DetachTimerText(_current_offer);
    _overall_cgc->SetActive(false);
    HidePanel();
}

void BoostSpecialOfferPanel::Hide(BoostSpecialOffer& offer, bool timer_expired) {
    HideOverall();
    ReturnOfferTimer(offer);
    if (!timer_expired)
        return;
    // Raised for an offer that ran out; a purchase passes false and has left by now.
    _special_offer_expired->Raise(name(), &offer);
    Tell(offer, "_timer_expired");
}

void BoostSpecialOfferPanel::ReturnOfferTimer(BoostSpecialOffer& offer) {
    // This must come before the map entry is emptied, since the timer is found through that entry.
    // Otherwise the pooled timer would keep the card's label in its list.
    DetachTimerText(&offer);
    if (OfferTimer* timer = std::exchange(_offer_timers[&offer], {})) {
        timer->SetActive(false, true);
        _offer_timer_pooler->Return(&timer->object());
    }
}

void BoostSpecialOfferPanel::DetachTimerText(BoostSpecialOffer* offer) {
    // The lookup adds an empty entry for an offer that has no timer, and for null before a card
    // was ever shown; the test then skips it.
    if (OfferTimer* timer = _offer_timers[offer])
        timer->RemoveTimerText(*_timer_text);
}

void BoostSpecialOfferPanel::Tell(const BoostSpecialOffer& offer, const char* what) const {
    _boost_interaction->Raise(name(), offer.analytics_key + what);
}

/*
 * Shows the state of the free gems in two places that share one FreeCurrencyData. The button, on
 * its screen, counts down once a second until the gems are there, then stops counting and can be
 * pressed; a claim starts the count again. The listener needs no screen to open: it follows the
 * events for gems that arrive and are collected, and fills an image slowly in between.
 */
#include "boosts/panels/free_gems_button.h"

#include "boosts/free_gems.h"
#include "framework/routines.h"
#include "texts/boosts.h"
#include "ui/panels/panels.h"

void FreeCurrencyButton::Started() {
    // Stays off until UpdateContent has found gems to claim.
    _button->SetInteractable(false);
    _button->on_click.Add(this, &FreeCurrencyButton::HandleFreeGems);
    if (_canvas_group_controller_to_set_active_with)
        _canvas_group_controller_to_set_active_with->OnBeforeSetActive.Add(this, &FreeCurrencyButton::SetActive);
    else
        Log::Warning(name() + " null canvasgroup", this);
    _free_currency_data->on_free_gems_available.Add(this, &FreeCurrencyButton::FreeGemsAvailable);
}

void FreeCurrencyButton::Destroyed() {
    if (_canvas_group_controller_to_set_active_with)
        _canvas_group_controller_to_set_active_with->OnBeforeSetActive.Remove(this, &FreeCurrencyButton::SetActive);
    _free_currency_data->on_free_gems_available.Remove(this, &FreeCurrencyButton::FreeGemsAvailable);
}

void FreeCurrencyButton::SetActive(bool status) {
    if (!status)
        return StopUpdateContentLoop();
    FreeCurrencyData& gems = *_free_currency_data;
    // Amount and interval are read below, so this waits for the data and then comes back through
    // the same method.
    if (!gems.is_loaded()) {
        gems.IsLoaded({this, [this] { SetActive(true); }});
        return;
    }
    _gems_to_grant_text->SetText(Format("{0}", gems.CurrencyToGrant()));
    // Whole hours, with halves going to the even number: 9000 seconds are 2.5 hours and show as 2.
    _every_x_hours_text->SetText(Format(td_free_gems_every->text, RoundHalfEven(gems.reward_every_x_seconds / 3600.0)));
    _gems_unavailable_section->Show(true);
    StartUpdateContentLoop(1);
}

void FreeCurrencyButton::StartUpdateContentLoop(float duration) {
    StopUpdateContentLoop();
    // The loop has to start before the update below. UpdateContent stops it when the gems are
    // there already; the other way round it would run on for nothing.
    _content_loop = RoutineHelpers::DoEvery(this, duration, [this] { UpdateContent(); });
    UpdateContent();
}

void FreeCurrencyButton::UpdateContent() {
    const bool are_there = _free_currency_data->AreFreeGemsAvailable();
    const TimeSpan left = _free_currency_data->next_time_free_gems() - Clock::UtcNow();
    _next_gems_in_x_hours_text->SetText(are_there ? "" : Format(R"({0:hh\:mm\:ss})", left));
    _gems_available_section->SetActive(are_there, true);
    _button->SetInteractable(are_there);
    if (are_there)
        StopUpdateContentLoop();
}

void FreeCurrencyButton::HandleFreeGems() {
    _free_currency_data->HandleFreeGems(_placement_key);
    // The loop ended when the gems arrived, so the new wait needs a new one.
    StartUpdateContentLoop(1);
}

void FreeCurrencyAvailableListener::Started() {
    // The same callback serves the first load and both events. Destroyed builds an equal one from
    // the same object and method to remove it.
    const Callback<> update(this, &FreeCurrencyAvailableListener::UpdateVisibility);
    _free_currency_data->IsLoaded(update);
    _free_currency_data->on_free_gems_available.Add(update);
    _free_currency_data->on_free_gems_collected.Add(update);
}

void FreeCurrencyAvailableListener::Destroyed() {
    const Callback<> update(this, &FreeCurrencyAvailableListener::UpdateVisibility);
    _free_currency_data->on_free_gems_available.Remove(update);
    _free_currency_data->on_free_gems_collected.Remove(update);
}

void FreeCurrencyAvailableListener::UpdateVisibility() {
    constexpr float kSecondsBetweenFills = 30;
    _is_available = _free_currency_data->AreFreeGemsAvailable();
    _highlight_image->object().SetActive(_is_available);
    UpdateFill();
    _check.Stop();
    // With the gems there the image has nothing to grow towards. The event for their collection
    // leads back here and starts the loop again.
    if (!_is_available)
        _check = RoutineHelpers::DoEvery(this, kSecondsBetweenFills, [this] { UpdateFill(); });
}

void FreeCurrencyAvailableListener::UpdateFill() {
    // With 7200 of 28800 seconds to go, to_go is 0.25 and the image is filled to 0.75. Once the
    // time has passed to_go may be negative, hence the clamp.
    const float to_go = _free_currency_data->TimeUntilFreeGems() / float(_free_currency_data->reward_every_x_seconds);
    _fill_image->SetFill(std::clamp(1 - to_go, 0.0f, 1.0f));
}

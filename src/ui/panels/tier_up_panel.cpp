/*
 * Fills a panel with a tier's numbers and shows it, either at once or when a notification channel
 * says it is its turn. A tap and the timer both end in NotificationFinishedDisplaying, which hides
 * the panel and reports back.
 */
#include "ui/panels/tier_up_panel.h"

#include "engine/core/format.h"
#include "framework/number_display.h"
#include "framework/routines.h"
#include "ui/widgets/buttons.h"

void TierUpInfoPanel::Started() {
    _notification_currently_showing = _controlled_by_notification_channel = false;
    SetClick(*_button, this, &TierUpInfoPanel::NotificationFinishedDisplaying);
}

void TierUpInfoPanel::ShowPanel(const Payload& info) {
    const auto& [tier, cap, bonus] = info.Get<TierUpInfo>();
    // A cap of 500 with a bonus of 120 gives 380 earned; SetText gets the 120 back as 500 - 380.
    SetText(tier, cap - bonus, cap);
    if (_subscribe_to_notification_channel)
        _subscribe_to_notification_channel->Raise(name(), this);
    // Read after the raise, since a listener may take control or show the panel during it.
    if (!_notification_currently_showing && !_controlled_by_notification_channel)
        SetActive(true);
}

void TierUpInfoPanel::SetText(int tier, double gold_earned, double gold_cap) {
    using DisplayNumberConverter::ConvertNumber;
    _tier_text->SetText(Format("Tier {0} Defeated", tier));
    _gold_earned_text->SetText(ConvertNumber(gold_earned, 10));
    _gold_cap_text->SetText(ConvertNumber(gold_cap, 10));
    _gold_bonus_text->SetText(ConvertNumber(gold_cap - gold_earned, 10));
}

void TierUpInfoPanel::SetActive(bool status) {
    _canvas_group_controller->SetActive(status);
    _notification_currently_showing = status;
    // A timer left from an earlier show would cut this one short.
    _dismissal.Stop();
    if (status && _dismiss_after_x_seconds > 0)
        _dismissal =
            RoutineHelpers::DoAfterDelay(this, _dismiss_after_x_seconds, [this] { NotificationFinishedDisplaying(); });
}

void TierUpInfoPanel::NotificationFinishedDisplaying() {
    SetActive(false);
    // Emptied before it is called, so it can't run twice, and the callback may store the next one.
    std::exchange(_on_complete, {})();
}

void TierUpInfoPanel::DisplayNextNotification(const Callback<>& on_complete) {
    _on_complete = on_complete;
    SetActive(true);
}

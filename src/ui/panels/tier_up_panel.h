// What a tier has brought, in numbers.
#pragma once

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/routine.h"
#include "ui/messages/reward_alerts.h"
#include "ui/panels/panels.h"

struct TierUpInfo {
    int tier = 0;
    double cap = 0;
    double bonus = 0;  // the part of the cap that was not earned
};

// Goes by itself, or at a tap.
// In no scene.
class TierUpInfoPanel : public Component, public INotificationSystem {
public:
    Ref<Label> _tier_text, _gold_earned_text, _gold_cap_text, _gold_bonus_text;
    Ref<CanvasGroupController> _canvas_group_controller;
    GameEventData* _subscribe_to_notification_channel = nullptr;
    float _dismiss_after_x_seconds = 1;  // 0: only at a tap
    Ref<Button> _button;                 // all of it
    NEEDS(_tier_text, _gold_earned_text, _gold_cap_text, _gold_bonus_text, _canvas_group_controller, _button);

    // The channel's payload: a TierUpInfo.
    void ShowPanel(const Payload& info);
    void SetText(int tier, double gold_earned, double gold_cap);
    void SetActive(bool status);
    void NotificationFinishedDisplaying();
    void DisplayNextNotification(const Callback<>& on_complete) override;
    void ControlledByNotificationChannel() override { _controlled_by_notification_channel = true; }

protected:
    void Started() override;

private:
    bool _notification_currently_showing = false;
    bool _controlled_by_notification_channel = false;
    Callback<> _on_complete;
    Routine _dismissal;
};

// News that come up one after the other: rewards, discoveries, whatever was opened.
//
//     _show_notification->Raise(name(), RewardAlertInfo("+50 gold", gold->type->icon));
#pragma once

#include <deque>
#include <map>
#include <string>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/canvas/layout.h"
#include "framework/object_pools.h"
#include "ui/panels/panels.h"

class FieldList;
class TranslationData;

enum class NotificationStyle { Full, Short, Large, MapDiscovery };

struct RewardAlertInfo {
    std::string title;
    std::string description;
    std::string btn_text;
    const Sprite* icon = nullptr;
    const Template* scene_object = nullptr;  // a model in place of the icon
    bool use_glow = true;
    Callback<> on_click;
    NotificationStyle style = NotificationStyle::Full;
    Color glow_color{1, 141 / 255.0f, 0, 130 / 255.0f};

    RewardAlertInfo() = default;
    RewardAlertInfo(std::string title, std::string description, const Sprite* icon, Callback<> on_click = {},
                    bool use_glow = true, NotificationStyle style = NotificationStyle::Full);
    RewardAlertInfo(std::string title, std::string description, const Template* scene_object, Callback<> on_click = {},
                    bool use_glow = true);
    // A short one.
    RewardAlertInfo(std::string text, const Sprite* icon, Callback<> on_click = {}, bool use_glow = false);

    void Fields(FieldList& field);
};

// Whatever shows news in turn with others.
struct INotificationSystem {
    virtual ~INotificationSystem() = default;
    // From now on it waits to be told.
    virtual void ControlledByNotificationChannel() = 0;
    virtual void DisplayNextNotification(const Callback<>& on_complete) = 0;
};

// Lets only one of them show something at a time.
// In no scene: the game uses RewardAlertPanel.
class NotificationChannel : public Component {
public:
    float _time_between_notifications = 0;  // seconds

    // The channel's payload.
    void ShowNotification(const Payload& notification_system);
    bool notification_currently_showing = false;

protected:
    void Started() override;

private:
    void DisplayNext();
    void WaitForNext();

    std::deque<Ref<INotificationSystem>> _notification_order;
};

// One piece of news as the player sees it. Each style has a template with one of the classes below.
class RewardAlertNotification : public Component {
public:
    Ref<Label> _title_text, _description_text, _button_visual_text;
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Image> _icon, _icon_background;
    Ref<Button> _confirm_button;  // all of it
    Vec3 _icon_size{150};
    Vec3 _icon_position{0, 0, -40};
    float _icon_rotation = 170;  // degrees
    Ref<SceneObject> _icon_panel;
    float _dismiss_after_x_seconds = 1;  // 0: never, and the next one never comes
    float _transition_duration = 0.25f;
    Ref<SceneObject> _header_section, _text_section, _icon_section, _button_visual_section;
    Ref<Layout> _horizontal_layout_group, _header_section_vertical_layout_group;
    TranslationData* _td_quests = nullptr;  // tells in which direction texts run
    float _width = 425;
    NotificationStyle _style = NotificationStyle::Full;
    NEEDS(_canvas_group_controller, _icon, _icon_background, _confirm_button, _icon_panel, _horizontal_layout_group);

    NotificationStyle style() const { return _style; }
    void Show(const RewardAlertInfo& info, const Callback<>& on_complete);
    // It starts to go, but the next one waits for its time.
    void HidePanel() { AnimateStyleOut(); }
    void NotificationFinishedDisplaying();

protected:
    virtual void SetStyle() {}
    virtual void AnimateStyleIn() {}
    virtual void AnimateStyleOut();

    void SetSections(bool header, float left_padding);
    void HideIconObject();

private:
    void SetHeaderActive(bool active);
    void SetObjectIcon(const Template& icon);
    void SetText(const Ref<Label>& label, const std::string& text) const;

    Ref<SceneObject> _icon_object;
    Callback<> _on_complete;
    bool _notification_currently_showing = false;
};

// Across the screen.
class RewardAlertNotificationFull : public RewardAlertNotification {
protected:
    void SetStyle() override;
};

// Slides in from the left.
class RewardAlertNotificationShort : public RewardAlertNotification {
protected:
    void SetStyle() override;
    void AnimateStyleIn() override;
    void AnimateStyleOut() override;

private:
    void HandleSlidOut();

    Tween _slide;
    Vec2 _resting_place{0};
};
// In no scene: the game uses RewardAlertNotificationShort.
class RewardAlertNotificationBanner : public RewardAlertNotificationShort {};

class RewardAlertPanel : public Component, public INotificationSystem {
public:
    GameEventData* _subscribe_to_notification_channel = nullptr;
    Ref<CanvasGroupController> _canvas_group_controller;
    std::map<NotificationStyle, Ref<ObjectPoolerUI>> _notification_styles;  // views of each style
    float _time_between_notifications = 0.25f;
    NEEDS(_canvas_group_controller);

    // The channel's payload.
    void ShowPanel(const Payload& info);
    void DisplayNextNotification();
    void DisplayNextNotification(const Callback<>& on_complete) override;
    void ControlledByNotificationChannel() override { _controlled_by_notification_channel = true; }

protected:
    void Started() override;

private:
    void Display(const RewardAlertInfo& info);
    void HandleCompleted(ObjectPoolerUI* pool, SceneObject* view);

    std::deque<RewardAlertInfo> _notifications;
    bool _notification_currently_showing = false;
    bool _controlled_by_notification_channel = false;
    Callback<> _on_complete;
};

/*
 * Shows queued news one piece at a time in pooled views. RewardAlertPanel copies incoming news
 * into its queue, takes the front piece, borrows a view from the pool for its style and hands that
 * view a callback. When the view's timer runs out, the callback returns the view to its pool, and
 * the next piece follows after a pause. Once a NotificationChannel has taken the panel over, the
 * panel shows one piece per turn and reports back, and the channel decides who comes next.
 */
#include "ui/messages/reward_alerts.h"

#include "engine/canvas/canvas_tweens.h"
#include "engine/core/log.h"
#include "engine/device/input.h"
#include "engine/physics/collider.h"
#include "framework/routines.h"
#include "ui/texts/translations.h"

namespace {

void ShowPart(const Ref<SceneObject>& part, bool shown) {
    if (part)
        part->SetActive(shown);
}

}  // namespace

RewardAlertInfo::RewardAlertInfo(std::string title, std::string description, const Sprite* icon, Callback<> on_click,
                                 bool use_glow, NotificationStyle style)
    : title(std::move(title)),
      description(std::move(description)),
      icon(icon),
      use_glow(use_glow),
      on_click(std::move(on_click)),
      style(style) {}

RewardAlertInfo::RewardAlertInfo(std::string title, std::string description, const Template* scene_object,
                                 Callback<> on_click, bool use_glow)
    : title(std::move(title)),
      description(std::move(description)),
      scene_object(scene_object),
      use_glow(use_glow),
      on_click(std::move(on_click)) {}

// The text goes in as the description and the title stays empty, which makes Show hide the header.
RewardAlertInfo::RewardAlertInfo(std::string text, const Sprite* icon, Callback<> on_click, bool use_glow)
    : RewardAlertInfo({}, std::move(text), icon, std::move(on_click), use_glow, NotificationStyle::Short) {}

// --- In turn with others

void RewardAlertInfo::Fields(FieldList& field) {
    field("title", title);
    field("description", description);
    field("btn_text", btn_text);
    field.Optional("icon", icon);
    field.Optional("scene_object", scene_object);
    field("use_glow", use_glow);
    field("style", style);
    field("glow_color", glow_color);
}

void NotificationChannel::Started() {
    _notification_order.clear();
    notification_currently_showing = false;
}

// A system that is already waiting gets another turn when it comes again: a panel with three
// pieces of news stands in the order three times and shows one of them per turn.
void NotificationChannel::ShowNotification(const Payload& notification_system) {
    auto* system = notification_system.As<INotificationSystem>();
    if (!system)
        return;
    system->ControlledByNotificationChannel();
    _notification_order.push_back(system);
    if (!notification_currently_showing)
        DisplayNext();
}

void NotificationChannel::DisplayNext() {
    while (!_notification_order.empty() && !_notification_order.front())
        _notification_order.pop_front();
    // Stays true through the pause in WaitForNext, so a system that arrives meanwhile joins the
    // queue and does not start at once.
    notification_currently_showing = !_notification_order.empty();
    if (!notification_currently_showing)
        return;
    Ref<INotificationSystem> next = _notification_order.front();
    _notification_order.pop_front();
    next->DisplayNextNotification(Callback<>(this, &NotificationChannel::WaitForNext));
}

void NotificationChannel::WaitForNext() {
    RoutineHelpers::DoAfterDelay(this, _time_between_notifications, [this] { DisplayNext(); });
}

// --- The queue

void RewardAlertPanel::Started() {
    _notifications.clear();
    _notification_currently_showing = false;
    _controlled_by_notification_channel = false;
}

void RewardAlertPanel::ShowPanel(const Payload& info) {
    const auto* news = info.As<RewardAlertInfo>();
    if (!news)
        return;
    // Has to be queued before the event is raised: the channel may ask for the next piece while
    // Raise is still running, and would find nothing to show.
    _notifications.push_back(*news);
    // The channel may take this panel over here, which then waits for its turn.
    if (_subscribe_to_notification_channel)
        _subscribe_to_notification_channel->Raise(object().name(), this);
    if (!_notification_currently_showing && !_controlled_by_notification_channel)
        DisplayNextNotification();
}

void RewardAlertPanel::DisplayNextNotification(const Callback<>& on_complete) {
    // Stored first, because an empty queue makes the call below report back at once.
    _on_complete = on_complete;
    DisplayNextNotification();
}

void RewardAlertPanel::DisplayNextNotification() {
    _notification_currently_showing = !_notifications.empty();
    if (!_notification_currently_showing) {
        // The channel has to hear that the turn is over even if there was nothing to show, or it
        // would wait for good.
        _on_complete();
        return;
    }
    const PlayersDeed can_be_tapped_away_at_once;  // it stands for a second or two
    RewardAlertInfo next = std::move(_notifications.front());
    _notifications.pop_front();
    // It darkens the garden, which only the large ones may.
    _canvas_group_controller->SetActive(next.style == NotificationStyle::Large ||
                                        next.style == NotificationStyle::MapDiscovery);
    Display(next);
}

void RewardAlertPanel::Display(const RewardAlertInfo& info) {
    auto style = _notification_styles.find(info.style);
    ObjectPoolerUI* pool = style == _notification_styles.end() ? nullptr : style->second.get();
    if (!pool) {
        Log::Warning(object().name() + " Notification style not supported", this);
        // The news is dropped, but the queue must move on. Without a pool there is no view to
        // return.
        HandleCompleted(nullptr, nullptr);
        return;
    }
    SceneObject* view = pool->Get();
    view->SetActive(true);
    view->Get<RewardAlertNotification>()->Show(info, Callback<>(this, &RewardAlertPanel::HandleCompleted, pool, view));
}

void RewardAlertPanel::HandleCompleted(ObjectPoolerUI* pool, SceneObject* view) {
    if (pool)
        pool->Return(view);
    _notification_currently_showing = !_controlled_by_notification_channel;  // what comes in the gap must wait, too
    _canvas_group_controller->SetActive(false);
    _on_complete();
    // Under a channel, the callback above has passed the turn on. Otherwise the panel carries on
    // by itself: with the defaults a view stands for 1 second and the next comes 0.25 seconds
    // later, so news begins every 1.25 seconds.
    if (!_controlled_by_notification_channel)
        RoutineHelpers::DoAfterDelay(this, _time_between_notifications, [this] { DisplayNextNotification(); });
}

// --- What the player sees

void RewardAlertNotification::Show(const RewardAlertInfo& info, const Callback<>& on_complete) {
    // The view is reused, so the click action of the news before must go, or a tap would run it
    // again.
    _confirm_button->on_click.RemoveAll();
    _confirm_button->on_click.Add(this, &RewardAlertNotification::HidePanel);
    // Comes before the parts are filled: a style may switch sections on, and the lines below then
    // hide those that this news has no use for.
    SetStyle();
    _on_complete = on_complete;
    _notification_currently_showing = true;

    SetHeaderActive(!info.title.empty());
    SetText(_title_text, info.title);
    ShowPart(_text_section, !info.description.empty());
    SetText(_description_text, info.description);

    _icon->SetSprite(info.icon);
    _icon->object().SetActive(info.icon);
    for (SceneObject* old : _icon_panel->children())
        Destroy(old);
    if (info.scene_object) {
        SetObjectIcon(*info.scene_object);
        _icon_object->SetActive(true);
    }
    _icon_background->object().SetActive(info.use_glow);
    _icon_background->SetColor(info.glow_color);
    ShowPart(_icon_section, info.icon || info.scene_object);

    SetText(_button_visual_text, info.btn_text);
    ShowPart(_button_visual_section, !info.btn_text.empty());
    if (info.on_click)
        _confirm_button->on_click.Add(info.on_click);

    _canvas_group_controller->SetActive(true);
    AnimateStyleIn();
    // This timer is what ends the news. A tap hides the view earlier but does not shorten the
    // wait.
    if (_dismiss_after_x_seconds > 0)
        RoutineHelpers::DoAfterDelay(this, _dismiss_after_x_seconds, [this] { NotificationFinishedDisplaying(); });
}

void RewardAlertNotification::SetText(const Ref<Label>& label, const std::string& text) const {
    if (!label)
        return;
    label->SetText(text, _td_quests && _td_quests->is_right_to_left);
    label->object().SetActive(!text.empty());
}

// The copy loses its collider and body, so that physics leaves it alone. It starts hidden, and
// Show wakes it.
void RewardAlertNotification::SetObjectIcon(const Template& icon) {
    Log::Message(object().name() + " SetObjectIcon", this);
    SceneObject& model = icon.Copy(_icon_panel);
    Destroy(model.Get<Collider>());
    Destroy(model.Get<Body>());
    model.SetLocalScale(_icon_size);
    model.SetLocalPosition(_icon_position);
    model.Turn({0, 1, 0}, _icon_rotation);
    model.SetActive(false);
    _icon_object = model;
}

void RewardAlertNotification::SetHeaderActive(bool active) {
    ShowPart(_header_section, active);
    if (_header_section_vertical_layout_group) {
        Margins padding = _header_section_vertical_layout_group->padding();
        // A hidden header must not leave its margins behind. Left and top stay as they are.
        padding.right = padding.bottom = active ? 10 : 0;
        _header_section_vertical_layout_group->SetPadding(padding);
    }
}

void RewardAlertNotification::SetSections(bool header, float left_padding) {
    SetHeaderActive(header);
    ShowPart(_text_section, true);
    ShowPart(_icon_section, true);
    Margins padding = _horizontal_layout_group->padding();
    padding.left = left_padding;
    _horizontal_layout_group->SetPadding(padding);
}

void RewardAlertNotification::HideIconObject() {
    if (_icon_object)
        _icon_object->SetActive(false);
}

// Reports back as soon as the way out begins, not when it ends, so a sliding view goes back to its
// pool while its slide is still under way.
void RewardAlertNotification::NotificationFinishedDisplaying() {
    AnimateStyleOut();
    _notification_currently_showing = false;
    _on_complete();
}

void RewardAlertNotification::AnimateStyleOut() {
    HideIconObject();
    _canvas_group_controller->SetActive(false);
}

void RewardAlertNotificationFull::SetStyle() {
    SetSections(true, 10);
    auto* view = object().Get<Rectangle>();
    view->SetOffsets({30, view->offset_min().y}, {-30, view->offset_max().y});
}

void RewardAlertNotificationShort::SetStyle() {
    // Its last slide may still be running, and would take this one away with it.
    _slide.Kill();
    SetSections(false, 100);
    // With _width 425 and a parent 1000 wide, the right offset is 425 - 1000 = -575, so the right
    // edge rests 425 from the left of the screen. The left padding of 100 makes up for the 100
    // units that lie beyond the edge.
    auto* view = object().Get<Rectangle>();
    // From beyond the left edge of the screen, which its parent fills, to its width.
    view->SetOffsets({-100, view->offset_min().y}, {_width - view->parent()->width(), view->offset_max().y});
}

void RewardAlertNotificationShort::AnimateStyleIn() {
    auto* view = object().Get<Rectangle>();
    // Read after SetStyle has placed the view, since the slides in and out both measure from it.
    _resting_place = view->anchored_position();
    view->SetAnchoredPosition(_resting_place - Vec2(view->width(), 0));
    _slide = Tweens::AnchoredPosition(*view, _resting_place, double(_transition_duration)).Eased(Ease::kOutQuad);
}

// Hiding waits for HandleSlidOut, or nothing would be seen of the slide.
void RewardAlertNotificationShort::AnimateStyleOut() {
    auto* view = object().Get<Rectangle>();
    _slide.Kill();
    _slide = Tweens::AnchoredPosition(*view, _resting_place - Vec2(view->width(), 0), double(_transition_duration))
                 .Eased(Ease::kOutQuad)
                 .OnComplete(this, &RewardAlertNotificationShort::HandleSlidOut);
}

void RewardAlertNotificationShort::HandleSlidOut() {
    HideIconObject();
    _canvas_group_controller->SetActive(false, true);
    object().Get<Rectangle>()->SetAnchoredPosition(_resting_place);
}

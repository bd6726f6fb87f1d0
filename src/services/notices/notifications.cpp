/*
 * Schedules reminders on the device and keeps track of the permission for them. Setup registers
 * the channel, then waits for the save, whose flags must exist before the reminders are scheduled.
 * Notices with an id go through a check of the platform's status, which decides between updating,
 * replacing and sending, so that one id doesn't pile up. New ones are held back if the save notes
 * a soft refusal.
 */
#include "services/notices/notifications.h"

#include "engine/platform/platform.h"
#include "framework/event_channels.h"
#include "persistence/save_containers.h"
#include "texts/notices.h"

void Notifications::Setup() {
    // Android shows no notification without its channel, so this comes before any scheduling.
    platform.notifications->RegisterChannel(default_channel_id, "Default Channel", "Generic notifications");
    platform.notifications->OnReceived.AddOnce(this, &Notifications::HandleReceived);
    _data_persistent->data->IsLoaded({this, &Notifications::Load});
}

void Notifications::Load() {
    // First, because the scheduling reads one of the flags that are set here.
    CheckBools();
    ScheduleComeBackNotifications();
}

void Notifications::CheckIntentData() {
    const std::optional<int> id = platform.notifications->OpenedBy();
    // Tells of a tap once, however often this is called: 105 followed by 105 raises one event. If
    // none comes in between, the next 105 is told again.
    if (std::exchange(_tap_told, id) != id && id)
        _notification_interaction_string->Raise(name(), Format("tapped_{0}", *id));
}

void Notifications::CheckBools() {
    auto& bools = _data_persistent->data->bools;
    // The presence of the key decides, not its value, so answers already given are not reset. A
    // flag added to the list below would therefore not be set in saves that have this one.
    if (bools.Value().Contains(_permission_asked))
        return;
    for (const auto& key : {_permission_asked, _permission_received, _permission_denied_soft, _permission_denied_hard})
        bools.Set(key, false);
}

// Counts the days from now under fixed ids, so each Load puts off the reminders that still wait.
// Loaded on the 1st and again on the 4th, number 105 is due on the 9th and not on the 6th. If an
// id were changed, a reminder waiting under the old one would stay scheduled beside the new one.
void Notifications::ScheduleComeBackNotifications() {
    auto remind = [this](int id, int days, const TranslationData* title, const std::string& text) {
        CheckNotificationWithID(title->text, text, Clock::LocalNow() + TimeSpan::FromDays(days), id,
                                default_channel_id);
    };
    auto quote = [](const TranslationData* saying, const TranslationData* call) {
        return Format("\"{0}\" {1}", saying->text, call->text);
    };
    remind(101, 1, td_remind_check_in, td_remind_new_areas->text);
    remind(103, 30, td_remind_capacity, td_remind_passive_income->text);
    remind(105, 5, td_remind_title, quote(td_saying_gift, td_remind_check_back));
    remind(107, 7, td_remind_title, quote(td_saying_light, td_remind_explore));
    remind(114, 14, td_remind_title, quote(td_saying_candle, td_remind_grow));
}

// Uses a single id, so a later call moves a waiting notice instead of adding another.
void Notifications::ScheduleIdleIncomeIsFull(float minutes_from_now) {
    CheckNotificationWithID(td_remind_idle_full->text, td_remind_idle_claim->text,
                            Clock::LocalNow() + TimeSpan::FromMinutes(double(minutes_from_now)), kIdleIncome,
                            default_channel_id);
}

Notification Notifications::GetNotification(std::string title, std::string text, DateTime date_time) {
    return {std::move(title), std::move(text), date_time, {{"title", "temp"}, {"data", "99"}}};
}

void Notifications::CheckNotificationWithID(std::string title, std::string text, DateTime date_time, int id,
                                            const std::string& channel_id) {
    CheckNotificationWithID(GetNotification(std::move(title), std::move(text), date_time), id, channel_id);
}

void Notifications::CheckNotificationWithID(const Notification& notification, int id, const std::string& channel_id) {
    switch (platform.notifications->Status(id)) {
        case NotificationStatus::kScheduled: platform.notifications->Update(id, notification, channel_id); break;
        // The one already delivered is taken away first, then the case falls through on purpose to
        // schedule its successor.
        case NotificationStatus::kDelivered: CancelNotification(id); [[fallthrough]];
        case NotificationStatus::kUnknown: SendNotification(notification, id, channel_id); break;
        case NotificationStatus::kUnavailable: break;
    }
}

void Notifications::SendNotification(const Notification& notification, int notification_id,
                                     const std::string& channel_id) {
    if (!IsDeclined())
        platform.notifications->Schedule(notification, notification_id, channel_id);
}

// Passes no id, so the status check can't find this notice later, and two calls schedule two.
void Notifications::SendNotification(const Notification& notification) {
    if (!IsDeclined())
        platform.notifications->Schedule(notification, default_channel_id);
}

void Notifications::CancelNotification(int id) {
    platform.notifications->Cancel(id);
}

bool Notifications::IsDeclined() const {
    // Looks at the game's own flag and not at the platform's permission; of the two kinds of
    // refusal only the soft one counts here.
    return _data_persistent->data->bools.Get(_permission_denied_soft);
}

// Asks once per save and then waits, frame by frame, as long as the platform reports the answer as
// pending.
Routine Notifications::RequestNotificationPermission() {
    if (_data_persistent->data->bools.Get(_permission_asked))
        co_return;
    _notification_interaction_string->Raise(name(), _permission_asked);
    // Set before the answer is known, so a second call during the wait returns at once, and an app
    // closed in the middle of the question doesn't ask again.
    _data_persistent->data->bools.Set(_permission_asked, true);
    platform.notifications->AskPermission();
    while (platform.notifications->Permission() == NotificationPermission::kPending)
        co_await Wait::Frame();

    switch (const NotificationPermission answer = platform.notifications->Permission()) {
        case NotificationPermission::kAllowed: PermissionGranted(true); break;
        case NotificationPermission::kDenied: PermissionDenied(true); break;
        case NotificationPermission::kDeniedForGood: PermissionDeniedAndDontAskAgain(true); break;
        // No answer is noted in this case, yet the question still counts as asked.
        default: Log::Warning(Format("{0} No valid permission status {1}", name(), int(answer)), this);
    }
}

// The save is changed before the event, so listeners see the new flag. The text joins key and
// value, as in the key followed by "_True".
void Notifications::NoteAnswer(const std::string& key, bool status) {
    _data_persistent->data->bools.Set(key, status);
    _notification_interaction_string->Raise(name(), Format("{0}_{1}", key, status ? "True" : "False"));
}

void Notifications::Fields(FieldList& field) {
    field("default_channel_id", default_channel_id);
    field("_data_persistent", _data_persistent);
    field("_notification_interaction_string", _notification_interaction_string);
    // The values of these four are keys in the save. With another value for _permission_asked,
    // CheckBools would take an old save for a new one and set all four flags to false.
    field("_permission_asked", _permission_asked);
    field("_permission_received", _permission_received);
    field("_permission_denied_soft", _permission_denied_soft);
    field("_permission_denied_hard", _permission_denied_hard);
}

ASSET_CLASS(Notifications);

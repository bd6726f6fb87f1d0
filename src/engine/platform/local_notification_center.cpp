/*
 * Keeps scheduled notifications in a map and mirrors it in a JSON file. Changes to the map end in
 * Changed, which writes the file and works out when the next entry falls due, so that NextFrame
 * needs just one comparison while nothing is due. Delivered entries stay in the map, marked as
 * such, until they are cancelled or scheduled anew.
 */
#include "engine/platform/local_notification_center.h"

#include <utility>

#include "engine/core/format.h"
#include "engine/data/json.h"
#include "engine/device/files.h"

void LocalNotificationCenter::Entry::Fields(FieldList& field) {
    field("title", notification.title);
    field("text", notification.text);
    field("time", notification.time);
    field("data", notification.data);
    field("channel", channel);
    field("is_delivered", is_delivered);
}
void LocalNotificationCenter::State::Fields(FieldList& field) {
    field("opened_by", opened_by);
    field("notifications", notifications);
}

LocalNotificationCenter::LocalNotificationCenter(std::string file) : StandIn("notifications"), file_(std::move(file)) {
    try {
        if (Files::FileExists(file_))
            state_ = Json::Read<State>(Files::Read(file_));
    } catch (const std::runtime_error& error) {
        // A file that can't be read leaves the state empty, and the next Changed writes over it.
        Log::Warning(error.what(), this);
    }
    // Taken out of the state, so that the next write drops it and the tap counts for one run.
    opened_by_ = std::exchange(state_.opened_by, std::nullopt);
    if (!state_.notifications.empty())
        next_due_ = DateTime::kMin;  // some may have been due since the last run
}

void LocalNotificationCenter::RegisterChannel(const std::string& id, const std::string& name, const std::string&) {
    Note(Format("register channel {0} as \"{1}\"", id, name));
}

void LocalNotificationCenter::Schedule(const Notification& notification, int id, const std::string& channel_id) {
    Note(Format("schedule {0} \"{1}\" for {2}", id, notification.title, notification.time));
    // Replaces an entry with the same id, even a delivered one: is_delivered starts as false
    // again.
    state_.notifications[id] = {notification, channel_id};
    Changed();
}
int LocalNotificationCenter::Schedule(const Notification& notification, const std::string& channel_id) {
    int id = -1;  // the game's own ids are positive
    // With -1 and -2 taken, this picks -3. Delivered entries still hold their ids.
    while (state_.notifications.Contains(id))
        --id;
    Schedule(notification, id, channel_id);
    return id;
}

void LocalNotificationCenter::Update(int id, const Notification& notification, const std::string& channel_id) {
    // Unknown and delivered ids are left alone, so an update can't bring a notification back.
    if (Status(id) == NotificationStatus::kScheduled)
        Schedule(notification, id, channel_id);
}

void LocalNotificationCenter::Cancel(int id) {
    Note(Format("cancel {0}", id));
    if (state_.notifications.Remove(id))
        Changed();
}

NotificationStatus LocalNotificationCenter::Status(int id) const {
    const Entry* entry = state_.notifications.Find(id);
    return !entry                ? NotificationStatus::kUnknown
           : entry->is_delivered ? NotificationStatus::kDelivered
                                 : NotificationStatus::kScheduled;
}

void LocalNotificationCenter::AskPermission() {
    Note("ask for permission");
    Answer(Callback<>(this, [this] { permission_ = NotificationPermission::kAllowed; }));
}

void LocalNotificationCenter::NextFrame() {
    if (Clock::UtcNow() < next_due_)
        return;
    // Entries hold wall clock times, so they are compared with local time, though next_due_ is in
    // UTC.
    for (auto& [id, entry] : state_.notifications)
        if (!entry.is_delivered && entry.notification.time <= Clock::LocalNow()) {
            entry.is_delivered = true;
            Note(Format("deliver {0} \"{1}\": {2}", id, entry.notification.title, entry.notification.text));
            // Listeners run in a later frame, when this loop over the map is over.
            Answer(OnReceived, id, entry.notification);
        }
    Changed();
}

void LocalNotificationCenter::Changed() {
    next_due_ = DateTime::kMax;
    // At two hours ahead of UTC, an entry for 18:00 falls due at 16:00 UTC. With nothing waiting,
    // next_due_ stays at kMax.
    TimeSpan ahead = Clock::LocalNow() - Clock::UtcNow();
    for (auto& [id, entry] : state_.notifications)
        if (!entry.is_delivered)
            next_due_ = std::min(next_due_, entry.notification.time - ahead);
    try {
        Files::Write(file_, Json::Write(state_));
    } catch (const FileError& error) {
        Log::Error(error.what(), this);
    }
}

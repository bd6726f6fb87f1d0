// The stand-in for a phone's notifications: they wait in a file, and are delivered as a line in the log.
#pragma once

#include "engine/data/fields.h"
#include "engine/platform/notification_center.h"
#include "engine/platform/stand_in.h"

// A developer who writes "opened_by": 107 into the file starts the game as if by a tap on that notification.
class LocalNotificationCenter : public NotificationCenter, public StandIn {
public:
    explicit LocalNotificationCenter(std::string file);

    void RegisterChannel(const std::string& id, const std::string& name, const std::string& description) override;
    void Schedule(const Notification& notification, int id, const std::string& channel_id) override;
    int Schedule(const Notification& notification, const std::string& channel_id) override;
    void Update(int id, const Notification& notification, const std::string& channel_id) override;
    void Cancel(int id) override;
    NotificationStatus Status(int id) const override;
    std::optional<int> OpenedBy() const override { return opened_by_; }

    void AskPermission() override;
    NotificationPermission Permission() const override { return permission_; }

    void NextFrame() override;

private:
    struct Entry {
        Notification notification;
        std::string channel;
        bool is_delivered = false;
        void Fields(FieldList& field);
    };
    // What the file holds.
    struct State {
        std::optional<int> opened_by;
        OrderedMap<int, Entry> notifications;
        void Fields(FieldList& field);
    };

    void Changed();

    std::string file_;
    State state_;
    DateTime next_due_ = DateTime::kMax;  // in UTC
    std::optional<int> opened_by_;
    NotificationPermission permission_ = NotificationPermission::kPending;
};

// What the phone tells the player while he is away: to come back, or that his income is full. Each has an id of its
// own, so scheduling it again moves it.
#pragma once

#include <string>

#include "engine/data/asset.h"
#include "engine/platform/notification_center.h"
#include "engine/scene/routine.h"

class GameEventString;
class UserDataPersistentContainer;

class Notifications : public Asset {
public:
    static constexpr int kFirstResearchSlot = 2000, kIdleIncome = 8888;

    std::string default_channel_id = "default_channel";
    UserDataPersistentContainer* _data_persistent = nullptr;
    GameEventString* _notification_interaction_string = nullptr;
    // Keys in the save.
    std::string _permission_asked = "notif_perm_asked";
    std::string _permission_received = "notif_perm_received";
    std::string _permission_denied_soft = "notif_perm_declined_soft";  // then nothing new is sent
    std::string _permission_denied_hard = "notif_perm_declined_hard";

    void Setup();
    void Load();
    // Tells of the tap that has opened the game, once. Nobody listens for it before a world is there.
    void CheckIntentData();

    // For the moment from which more time away brings nothing.
    void ScheduleIdleIncomeIsFull(float minutes_from_now);

    // The time is that of the player's wall clock.
    static Notification GetNotification(std::string title, std::string text, DateTime date_time);
    // In place of the one with this id. One that still waits is moved, whatever the player has answered since.
    void CheckNotificationWithID(std::string title, std::string text, DateTime date_time, int id,
                                 const std::string& channel_id);
    void CheckNotificationWithID(const Notification& notification, int id, const std::string& channel_id);
    void SendNotification(const Notification& notification, int notification_id, const std::string& channel_id);
    void SendNotification(const Notification& notification);
    void CancelNotification(int id);

    // Asks the player once in his life.
    Routine RequestNotificationPermission();
    void RequestPermission() {}  // a button can't make the game ask again
    void PermissionGranted(bool status) { NoteAnswer(_permission_received, status); }
    void PermissionDenied(bool status) { NoteAnswer(_permission_denied_soft, status); }
    void PermissionDeniedAndDontAskAgain(bool status) { NoteAnswer(_permission_denied_hard, status); }

    void Fields(FieldList& field) override;

private:
    void CheckBools();
    void ScheduleComeBackNotifications();
    void HandleReceived(int, const Notification&) {}  // he is here already
    void NoteAnswer(const std::string& key, bool status);
    bool IsDeclined() const;

    std::optional<int> _tap_told;
};

// Waits for the player's answer, whichever world he is in.
class NotificationPermissionRequest : public Component {
public:
    Notifications* _notifications = nullptr;
    NEEDS(_notifications);

    void Ask() { StartRoutine(_notifications->RequestNotificationPermission()); }
};

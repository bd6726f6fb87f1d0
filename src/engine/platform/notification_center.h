// Notifications that the phone shows at a set time, whether the game runs or not.
#pragma once

#include <optional>
#include <string>

#include "engine/core/action.h"
#include "engine/core/date_time.h"
#include "engine/platform/service.h"

struct Notification {
    std::string title;
    std::string text;
    DateTime time;  // by the player's wall clock
    TextMap data;   // for the game, when the player opens it
};

enum class NotificationStatus { kUnavailable = -1, kUnknown, kScheduled, kDelivered };
enum class NotificationPermission { kPending, kAllowed, kDenied, kDeniedForGood };

class NotificationCenter {
public:
    virtual ~NotificationCenter() = default;

    // Players can switch off one channel and keep the others.
    virtual void RegisterChannel(const std::string& id, const std::string& name, const std::string& description) = 0;

    virtual void Schedule(const Notification& notification, int id, const std::string& channel_id) = 0;
    // Picks an id itself, and gives it back.
    virtual int Schedule(const Notification& notification, const std::string& channel_id) = 0;
    // Changes one that is scheduled.
    virtual void Update(int id, const Notification& notification, const std::string& channel_id) = 0;
    // Also takes one away that is shown already.
    virtual void Cancel(int id) = 0;
    virtual NotificationStatus Status(int id) const = 0;

    // The one whose tap has opened the game.
    virtual std::optional<int> OpenedBy() const = 0;
    // One was delivered while the game runs.
    Action<int, const Notification&> OnReceived;

    // The permission stays pending until the player has answered.
    virtual void AskPermission() = 0;
    virtual NotificationPermission Permission() const = 0;

    // Once a frame, for those that watch the clock themselves.
    virtual void NextFrame() {}
};

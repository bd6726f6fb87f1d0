// A social network: it hears when the game is used, and its members can log in with their account there.
#pragma once

#include <string>

#include "engine/core/action.h"

class Social {
public:
    virtual ~Social() = default;

    // Ask IsStarted afterwards.
    virtual void Start(Callback<> then) = 0;
    virtual bool IsStarted() const = 0;

    virtual void ActivateApp() = 0;
    virtual void LogEvent(const std::string& name, const std::string& content_id, const std::string& description,
                          const std::string& success) = 0;

    // Both need the player's consent.
    virtual void SetAutomaticEvents(bool on) = 0;
    virtual void SetAdvertiserId(bool on) = 0;

    // Proves to the backend who the player is; empty while nobody has logged in there. A secret.
    virtual std::string Token() const = 0;
};

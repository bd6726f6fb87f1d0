// Tells the social network that the game is in use. That serves advertising, so it needs the consent to advertising.
#pragma once

#include <memory>
#include <string>

#include "engine/data/asset.h"
#include "framework/singleton.h"

class UserDataPersistentContainer;

class SocialEvent : public Asset {
public:
    std::string event_name;
    std::string content_id;
    std::string description;

    void Fields(FieldList& field) override;
};

// Without consent it only switches off what the network would do by itself.
class SocialEventHandler : public Thing {
public:
    explicit SocialEventHandler(bool consent_status) : consent_status(consent_status) {}
    const std::string& name() const override;

    const bool consent_status;

    void Setup();
    void ActivateApp();
    void UpdateLoggingStatus();
    void LogEvent(const std::string& content_id, const std::string& event_name, const std::string& description,
                  const std::string& success);
    void LogEvent(const SocialEvent& event, const std::string& event_name, const std::string& description,
                  const std::string& success);

private:
    void HandleStarted();
};

class SocialServiceManager : public Singleton<SocialServiceManager> {
public:
    UserDataPersistentContainer* _user_data_persistent_container = nullptr;
    NEEDS(_user_data_persistent_container);

    // Whenever the player's answer is known. The same one again, as in each new world, opens the app no second time.
    void Load();
    void Setup(bool consent_status);
    // Players log in and out in the network's own app.
    void Login() {}
    void Logout() {}

private:
    std::unique_ptr<SocialEventHandler> _event_handler;
};

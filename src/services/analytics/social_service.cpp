/*
 * Starts the social network where consent allows it and reports the opening of the app.
 * SocialServiceManager::Load turns the stored consent into a SocialEventHandler, which keeps that
 * answer for its whole life. Its Setup either waits for the start and goes on in HandleStarted, or
 * sets the switches and activates the app at once.
 */
#include "services/analytics/social_service.h"

#include "engine/platform/platform.h"
#include "engine/platform/social.h"
#include "persistence/save_containers.h"
#include "services/consent.h"

void SocialEvent::Fields(FieldList& field) {
    field("event_name", event_name);
    field("content_id", content_id);
    field("description", description);
}

const std::string& SocialEventHandler::name() const {
    static const std::string kName = "SocialEventHandler";
    return kName;
}

void SocialEventHandler::Setup() {
    // The start answers through HandleStarted, which takes the two steps below itself. Without
    // consent nothing is started: the switches go to false and ActivateApp returns early.
    if (consent_status && !platform.social->IsStarted())
        return platform.social->Start({this, &SocialEventHandler::HandleStarted});
    UpdateLoggingStatus();
    ActivateApp();
}

void SocialEventHandler::HandleStarted() {
    if (!platform.social->IsStarted())
        return Log::Message("The social network failed to initialise", this);
    UpdateLoggingStatus();
    ActivateApp();
    LogEvent("EVENT_NAME_ADDED_TO_WISHLIST", "EVENT_NAME_ADDED_TO_WISHLIST", "Added to Wishlist", "true");
}

void SocialEventHandler::ActivateApp() {
    if (!consent_status)
        return;
    platform.social->ActivateApp();
    LogEvent("app_open", "AppOpen", "App Opened", "true");
}

void SocialEventHandler::UpdateLoggingStatus() {
    platform.social->SetAutomaticEvents(consent_status);
    platform.social->SetAdvertiserId(consent_status);
}

void SocialEventHandler::LogEvent(const std::string& content_id, const std::string& event_name,
                                  const std::string& description, const std::string& success) {
    // The first two change places: this method takes the content id first, the platform the event
    // name.
    if (consent_status)
        platform.social->LogEvent(event_name, content_id, description, success);
}

void SocialEventHandler::LogEvent(const SocialEvent& event, const std::string& event_name,
                                  const std::string& description, const std::string& success) {
    // The message is written with or without consent; only the event depends on it.
    Log::Message(Format("{0} {1} {2} {3} {4}", event_name, &event, event.content_id, description, success), this);
    LogEvent(event.content_id, event_name, description, success);
}

void SocialServiceManager::Load() {
    const bool consent_status = IsAllowed(*_user_data_persistent_container->data, ConsentKeys::kAdvertising);
    // The handler's consent_status is const, so a changed answer needs a new handler.
    if (!_event_handler || _event_handler->consent_status != consent_status)
        Setup(consent_status);
}

void SocialServiceManager::Setup(bool consent_status) {
    _event_handler = std::make_unique<SocialEventHandler>(consent_status);
    _event_handler->Setup();
}

ASSET_CLASS(SocialEvent);

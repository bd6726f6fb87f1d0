/*
 * Sets up the analytics and social services of the app, which wait for the consent, and the
 * analytics events of a world, which begin with the world and are saved whenever the game is.
 */
#include "scenes/services/analytics.h"

#include "scenes/shared/services.h"
#include "scenes/wiring.h"
#include "services/analytics/analytics_events.h"
#include "services/analytics/analytics_service.h"
#include "services/analytics/social_service.h"

void AddAnalyticsServices(SceneObject& app) {
    auto& analytics = Put<AnalyticsServiceManager>(app, "AnalyticsServiceManager");
    auto& social = Put<SocialServiceManager>(app, "SocialServiceManager");
    analytics._user_data_persistent_container = save_persistent;
    social._user_data_persistent_container = save_persistent;
    // One signal serves both, in this order: analytics is initialized first, then the social
    // service loads.
    When(consent_done, analytics, &AnalyticsServiceManager::HandleInitialization)
        .Then(social, &SocialServiceManager::Load);
}

void AddAnalyticsEvents(SceneObject& world) {
    auto& analytics = Put<AnalyticsManager>(world, "AnalyticsManager");
    analytics.object().Add<ComponentListener>();
    analytics._analytics_events = Assets::All<AnalyticsEvent>();
    When(world_started, analytics, &AnalyticsManager::HandleAppLoaded);
    When(save_notification, analytics, &AnalyticsManager::Save);
}

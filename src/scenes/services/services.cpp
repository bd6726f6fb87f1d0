// The world's side of the platform's services.
#include "scenes/garden/garden.h"
#include "scenes/services/ads.h"
#include "scenes/services/analytics.h"
#include "scenes/services/notices.h"
#include "scenes/wiring.h"
#include "services/play_time.h"

// AddNotices takes the whole garden because it builds HUD parts too; the other steps need just its
// scene.
void AddServices(Garden& garden) {
    Put<PlayerSessionManager>(garden.scene, "PlayerSessionManager");
    AddAnalyticsEvents(garden.scene);
    AddNotices(garden);
    AddConsentQuestion(garden.scene);
    AddInHouseAds(garden.scene);
}

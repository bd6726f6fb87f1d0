/*
 * Sets up rewarded ads for the whole app, in-house ads for a world, and the row that offers an ad.
 * Events drive the managers: the finished consent form sets the network going, the answers go to
 * the network and then to the ads manager, and the ads manager is initialized once the SDK is.
 */
#include "scenes/services/ads.h"

#include "scenes/kit/pieces.h"
#include "scenes/shared/boosts.h"
#include "scenes/shared/services.h"
#include "scenes/wiring.h"
#include "services/ads/ad_unit.h"
#include "services/ads/ads_manager.h"
#include "services/ads/internal_ads.h"
#include "services/ads/watch_ad_button.h"
#include "services/consent.h"
#include "ui/panels/small_panels.h"
#include "ui/widgets/indicators.h"

void AddAdNetwork(SceneObject& app) {
    Put<ConsentFormManager>(app, "ConsentFormManager");
    auto& network = Put<AdNetworkManager>(app, "AdNetworkManager");
    auto& ads = Put<AdsManager>(app, "AdsManager");
    ads._rewarded_ad_units = Assets::All<RewardedAdUnit>();
    ads._rewarded_ad_strategies = Assets::All<RewardedAdStrategy>();
    ads._user_data_persistent = save_persistent;
    When(consent_form_done, network, &AdNetworkManager::HandleInitialization);
    // The network hears of the answers before the ads manager follows them.
    When(consent_done, network, &AdNetworkManager::HandleConsentDone).Then(ads, &AdsManager::FollowConsent);
    When(ads_sdk_initialized, ads, &AdsManager::Initialize);
    When(send_title_data, ads, &AdsManager::ReceiveTitleData);
    When(world_started, ads, &AdsManager::ReplaceInterruptedAds);
    When(playtime_one_minute, ads, &AdsManager::ForgetOldAds);  // the app may run for days
}

void AddInHouseAds(SceneObject& world) {
    Rectangle& screen = Pieces::Screen("Over in-house ads", world, 2);
    auto& ads = Put<InternalAdsManager>(world, "InternalAdsManager");
    ads._ad_strategies = {{1, ad_showcase}, {1, ad_breathing}};
    ads._timer = Pieces::Countdown(screen.New("Time left").At(Spot::kTopRight, {120, 120}, {24, 64}));
    When(show_internal_ad, ads, &InternalAdsManager::ShowAd);
}

WatchAdButton& AddAdOffer(Rectangle& place, RewardedAdUnit* unit, SceneObject& host) {
    Look::Row(place.SetHeight(kAdOfferHeight));
    auto& offer = Put<WatchAdButton>(host);
    offer._rewarded_ad_unit = unit;
    // The key is read at once, so the unit must not be null.
    offer._placement_key = unit->_placement_key;
    // On the left, 150 clears the icon, which ends at 30 + 88 = 118. On the right, 380 clears the
    // button, which takes 340 + 22 = 362.
    offer._value_text = Look::Text(place.New("Reward").AlongTop(64, {150, 42, 380, 0}), "", Look::kName);
    offer._cap_text = Look::DimText(place.New("Today").AlongTop(52, {150, 108, 380, 0}), "");
    offer._button = Look::Button(place.New("Watch").At(Spot::kTopRight, {340, 156}, Vec2(22)), "");
    offer._text = Look::LabelOf(*offer._button);
    offer._text->SetFontSize(Look::kSmall);
    offer._text->SetOneLine(false);
    offer._value_text->SetOneLine(true);
    offer._cap_text->SetOneLine(true);
    Look::Icon(place.New("Icon").At(Spot::kLeft, {88, 88}, {30, 0}), "icon_ad");  // the button covers it when it comes
    // Both share a centre, 22 + 52 = 30 + 44 = 74, so this square of 104 covers the icon of 88 on
    // all sides.
    offer._info_button_local = Pieces::Info(place.New("Help").At(Spot::kLeft, {104, 104}, {22, 0}));
    return offer;
}

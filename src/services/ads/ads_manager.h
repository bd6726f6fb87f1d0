// Starts the ad network and the placements, and hands them the limits that the server sends.
#pragma once

#include <vector>

#include "engine/platform/service.h"
#include "engine/scene/component.h"
#include "services/ads/ad_settings.h"

class GameEvent;
class RewardedAdStrategy;
class RewardedAdUnit;
class UserDataPersistentContainer;

// The network hears nothing of the player until both the platform's consent form and the game's own are done.
class AdNetworkManager : public Component {
public:
    GameEvent* ads_sdk_initialized = nullptr;
    NEEDS(ads_sdk_initialized);

    void HandleInitialization() { Note(_form_is_done); }
    void HandleConsentDone() { Note(_consent_is_done); }

private:
    void Note(bool& is_done);

    bool _form_is_done = false, _consent_is_done = false;
};

class AdsManager : public Component {
public:
    std::vector<RewardedAdUnit*> _rewarded_ad_units;
    std::vector<RewardedAdStrategy*> _rewarded_ad_strategies;
    std::string _settings_key = "ads_settings";  // in the title data
    UserDataPersistentContainer* _user_data_persistent = nullptr;
    NEEDS(_user_data_persistent);

    void Initialize();
    void ReplaceInterruptedAds();
    void ForgetOldAds();
    void FollowConsent();
    void ReceiveTitleData(const TextMap& title_data);
    void ApplyAdSettings(const AdsSettings& settings);
    // For designers: what is in force, as the server would send it.
    std::string OutputAdSettingsJson() const;

protected:
    void Created() override;
};

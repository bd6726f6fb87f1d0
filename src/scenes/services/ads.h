// Rewarded ads, and the consent that they wait for.
#pragma once

class CanvasGroupController;
class ConsentPanelManager;
class Hud;
class Rectangle;
class RewardedAdUnit;
class SceneObject;
class WatchAdButton;

// Once for all worlds.
void AddAdNetwork(SceneObject& app);
void AddInHouseAds(SceneObject& world);
// A row with the reward and the button. What drives it goes on the host, which stays awake.
inline constexpr float kAdOfferHeight = 204;
WatchAdButton& AddAdOffer(Rectangle& place, RewardedAdUnit* unit, SceneObject& host);

void AddConsentQuestion(SceneObject& world);
CanvasGroupController& AddPrivacyDialog(Hud& hud, ConsentPanelManager& consent);

// Offers a placement's ad, or says why there is none.
#pragma once

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/routine.h"

class AdRewardSettings;
class CanvasGroupController;
class GameEventString;
class InfoButtonLocal;
class RewardedAdUnit;

// Its object stays awake, also where the offer is hidden: the countdowns go on.
class WatchAdButton : public Component {
public:
    Ref<Button> _button;
    Ref<Label> _text, _value_text, _cap_text;  // its state, the reward, the day's count
    Ref<InfoButtonLocal> _info_button_local;
    Ref<CanvasGroupController> _canvas_group_controller_to_close;  // when an ad is shown
    RewardedAdUnit* _rewarded_ad_unit = nullptr;
    AdRewardSettings* _ad_reward_settings = nullptr;
    std::string _placement_key;
    GameEventString* _boost_interaction = nullptr;
    NEEDS(_button, _text, _value_text, _cap_text, _info_button_local, _rewarded_ad_unit, _ad_reward_settings,
          _boost_interaction);

    // In place of the gems.
    void SetupForCustomReward(const Callback<>& on_ad_shown, const Callback<>& on_reward_earned,
                              const std::string& reward_text);
    void SetInteractable(bool interactable);
    void ShowOrLoadAd();

protected:
    void Started() override;

private:
    void ApplyState();
    void Show(const std::string& text, bool is_pressable);
    Routine CountDown(std::string text, int seconds, bool then_try_again);

    Callback<> _on_ad_shown, _on_reward_earned;
    Routine _countdown;
    bool _internally_interactable = false, _interactable = true;
};

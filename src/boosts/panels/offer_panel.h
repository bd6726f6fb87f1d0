// The card with the moth's offer, and the countdown that stays at the edge of the screen while it holds.
#pragma once

#include <map>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/canvas/slider.h"
#include "engine/core/date_time.h"
#include "engine/scene/routine.h"

class BoostSpecialOffer;
class CanvasGroupController;
class Currency;
class GameEvent;
class GameEventData;
class GameEventString;
class ObjectPoolerUI;
class Template;

// One countdown at the edge of the screen, reused for different offers. Setup and SetButton
// replace what an earlier use left behind, but a label added with AddTimerText stays until
// RemoveTimerText takes it out.
class OfferTimer : public Component {
public:
    // These three lists are not among the NEEDS and may be empty. Images and sliders get the share
    // that is left, labels get the time as text.
    std::vector<Ref<Image>> _timer;
    std::vector<Ref<Slider>> _timer_sliders;
    std::vector<Ref<Label>> _timer_text;
    Ref<Image> _icon, _background;
    Ref<Button> _button;
    Ref<CanvasGroupController> _canvas_group_controller;
    NEEDS(_icon, _button, _canvas_group_controller);

    // In seconds.
    void Setup(float duration_of_offer, Callback<> on_timer_complete) {
        Setup(duration_of_offer, 0, std::move(on_timer_complete));
    }
    // The two times together make up the whole duration: 90 remaining and 30 elapsed start the
    // bars at 90 / 120 = 0.75.
    void Setup(float time_remaining, float time_elapsed, Callback<> on_timer_complete);
    // Ends every routine on this component, and the completion callback of a stopped countdown is
    // not called.
    void StopTimer() { StopAllRoutines(); }

    void SetButton(const Callback<>& on_click);
    void SetIcon(const Sprite* icon) { _icon->SetSprite(icon); }
    void SetActive(bool active, bool instant);
    void AddTimerText(Label& text) { _timer_text.emplace_back(text); }
    // Labels are compared by address, and every entry for this one goes. The label itself belongs
    // to someone else and is left as it is.
    void RemoveTimerText(Label& text) { std::erase(_timer_text, &text); }
    // Its two largest units: "2m:59s".
    static void SetText(TimeSpan time_span, Label& timer_text);

private:
    Routine HandleCountdown(float time_remaining, Callback<> on_timer_complete, float time_elapsed);
    void ShowTime(double left, double duration);
};

// Several offers can count down at once, but there is a single card, so its content and its time
// label belong to _current_offer.
class BoostSpecialOfferPanel : public Component {
public:
    const Template* _offer_timer_template = nullptr;
    Ref<SceneObject> _offer_timer_parent;
    Ref<Button> _confirm_button, _cancel_button, _close_button;
    Ref<Label> _boost_cost_text, _title, _description, _timer_text, _bonus_offer_text;
    Ref<CanvasGroupController> _overall_cgc, _panel_cgc, _close_cgc;  // the timers, the card, its button
    Ref<Image> _button_icon, _cost_icon;
    Currency* _premium_gems = nullptr;
    GameEvent* _out_of_premium_gems = nullptr;
    GameEventData *_purchase_special_offer = nullptr, *_special_offer_expired = nullptr;
    GameEventString* _boost_interaction = nullptr;
    NEEDS(_offer_timer_template, _offer_timer_parent, _confirm_button, _cancel_button, _close_button, _boost_cost_text,
          _title, _description, _timer_text, _bonus_offer_text, _overall_cgc, _panel_cgc, _close_cgc, _button_icon,
          _cost_icon, _premium_gems, _out_of_premium_gems, _purchase_special_offer, _special_offer_expired,
          _boost_interaction);

    void ShowOffer(BoostSpecialOffer& offer);
    void ShowPanel(BoostSpecialOffer& offer);
    void Confirm();
    // The offer still holds, and its timer opens the card again.
    void HidePanel();
    // Takes the offer's timer away for good, unlike HidePanel. The flag decides whether the expiry
    // is announced.
    void Hide(BoostSpecialOffer& offer, bool timer_expired);

protected:
    void Started() override;
    void Destroyed() override;

private:
    void StartOffer(BoostSpecialOffer& offer);
    void GenerateOfferTimer(BoostSpecialOffer& offer);
    void ReturnOfferTimer(BoostSpecialOffer& offer);
    void DetachTimerText(BoostSpecialOffer* offer);
    void HideOverall();
    void UpdateText();
    void Tell(const BoostSpecialOffer& offer, const char* what) const;

    // Keyed by the address of the offer, which must not move while its timer runs. A returned
    // timer leaves an empty entry behind.
    std::map<BoostSpecialOffer*, Ref<OfferTimer>> _offer_timers;
    Ref<ObjectPoolerUI> _offer_timer_pooler;
    // Null until a card is first shown. It is kept when the card closes, so the next ShowPanel
    // knows which timer to detach the label from.
    BoostSpecialOffer* _current_offer = nullptr;
};

// A row of cards, face down. The player turns one over, and then sees what he has missed.
#pragma once

#include <string>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/routine.h"
#include "engine/scene/tween.h"

class ObjectPoolerUI;
class Template;

class CardController : public Component {
public:
    Ref<SceneObject> _front_side_parent, _back_side_parent;
    Ref<Image> _front_icon, _back, _back_interior, _success_icon;
    Ref<Image> _overlay;  // lights up the cards that can be picked, and then the one that was
    Ref<Label> _front_text;
    Ref<Button> _button;
    const Sprite* _checkmark = nullptr;
    const Sprite* _x = nullptr;
    bool _overlay_on_front_default = false;
    bool _overlay_on_back_default = true;

    // How it wiggles while it lies face down: so many times, then a pause, and so on.
    bool _move_when_back_is_showing = false;
    Ease _rotation_animation_ease = Ease::kInOutQuad;
    float _rotation_animation_duration = 0.6f;          // seconds
    float _rotation_animation_rotation_amount = 3.5f;   // degrees
    float _rotation_animation_pause_between_loops = 3;  // seconds
    int _rotation_animation_loops_before_pause = 3;
    int _rotation_animation_overall_loops = kEndless;
    NEEDS(_front_side_parent, _back_side_parent, _front_icon, _back, _back_interior, _success_icon, _overlay,
          _front_text, _button, _checkmark, _x);

    void SetupCard(const std::string& front_text, int index, const Sprite* icon, Callback<CardController&> on_selected,
                   const Color& card_back_color, float animation_delay, bool start_flipped_over);
    void ResetCard();
    int index() const { return _index; }  // of its value in the dealer's list
    const std::string& front_text() const { return _front_text->text(); }

    // --- Turning over
    void SetInteractable(bool active) { _button->SetInteractable(active); }
    void CardSelected();
    void SetActiveSide(bool front, bool animate);
    void FlipCard() { SetActiveSide(!_front_is_showing, true); }
    // At once when it isn't turning.
    void OnFlipComplete(const Callback<>& on_complete);
    void SwitchOverlayState();

    // --- Moving. A toggle ends whichever of the two runs.
    void ToggleRotationAnimation();
    void ToggleShakingAnimation();
    void KillRotationAnimation();
    void DoScaleInAnimation(Callback<> on_complete);
    void DoScaleOutAnimation(Callback<> on_complete, float wait_after);
    void KillScaleAnimation();

protected:
    void Disabled() override { KillAnimations(); }

private:
    void DoFlipAnimation(Callback<> on_complete);
    void HandleFlipped();
    void ShowSide(bool is_turned);
    void FadeOverlay(double seconds);
    bool StopMoving();
    void KillAnimations();

    int _index = 0;
    float _animation_delay = 0;
    bool _front_is_showing = false;
    bool _overlay_on_front = false, _overlay_on_back = false;
    Callback<CardController&> _on_card_selected;
    Action<> _on_flip_complete;
    Tween _movement_animation, _flip_animation, _scale_animation, _overlay_animation;
    Routine _toggle_movement_animation_routine;
};

class CardGameController : public Component {
public:
    const Template* _card_controller_model = nullptr;
    Ref<SceneObject> _card_controller_parent;
    NEEDS(_card_controller_model, _card_controller_parent);

    Action<int> on_card_selected;                   // with the value's place in the list that was dealt
    Action<> on_card_selected_animation_completed;  // once for each card that was not picked

    void Setup(const Callback<int>& selected, const Callback<>& revealed);
    // In a shuffled order.
    void SetCards(const std::vector<std::string>& card_values, const Sprite* card_icon, const Color& card_color,
                  bool animate_in);
    // Takes the cards away first.
    void ReplayGame(const std::vector<std::string>& card_values, const Sprite* card_icon, const Color& card_color);
    void OnCardSelected(CardController& card_selected);

private:
    void Reveal(CardController& card);

    Ref<ObjectPoolerUI> _card_controller_pooler;
    std::vector<Ref<CardController>> _active_cards;
};

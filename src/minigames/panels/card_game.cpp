/*
 * Deals cards in a shuffled order, lets the player pick one, and then turns over the others. A tap
 * flips its card and calls the dealer, which reports the value's index, locks the whole row and
 * makes the other cards wait for that flip to end. Each card has separate slots for its movement,
 * flip, scale and overlay tweens, and starting one kills what ran in that slot before. Setup has
 * to come before SetCards, since it makes the pool that the cards are drawn from.
 */
#include "minigames/panels/card_game.h"

#include <numeric>

#include "engine/canvas/canvas_tweens.h"
#include "engine/canvas/layout.h"
#include "framework/object_pools.h"
#include "framework/random_helpers.h"
#include "framework/routines.h"

namespace {

constexpr float kOverlayAlpha = 0.4f;

}  // namespace

// --- One card

void CardController::SetupCard(const std::string& front_text, int index, const Sprite* icon,
                               Callback<CardController&> on_selected, const Color& card_back_color,
                               float animation_delay, bool start_flipped_over) {
    _index = index;
    _on_card_selected = std::move(on_selected);
    _animation_delay = animation_delay;
    // Has to come before SetActiveSide: it stops a waiting wiggle, and so would cancel the one
    // that SetActiveSide may schedule.
    ResetCard();
    SetActiveSide(start_flipped_over, false);
    _front_text->SetText(front_text);
    _front_icon->SetSprite(icon);
    // The rim is half as bright again as the interior: a channel of 0.4 becomes 0.6.
    _back->SetColor({card_back_color.r * 1.5f, card_back_color.g * 1.5f, card_back_color.b * 1.5f, 1});
    _back_interior->SetColor(card_back_color);
    _success_icon->SetSprite(_x);
    // Pooled cards are set up again for each deal; without this the listeners would pile up and
    // one tap would count several times.
    _button->on_click.RemoveAll();
    _button->on_click.Add(this, &CardController::CardSelected);
    SetInteractable(true);
}

void CardController::ResetCard() {
    KillAnimations();
    _overlay_on_front = _overlay_on_front_default;
    _overlay_on_back = _overlay_on_back_default;
    object().SetLocalScale(1);
    object().SetLocalRotation(kNoRotation);
    FadeOverlay(0.1);
}

void CardController::KillAnimations() {
    StopMoving();
    _flip_animation.Kill();
    _scale_animation.Kill();
    _on_flip_complete.Clear();
}

void CardController::CardSelected() {
    SetActiveSide(true, true);
    SetInteractable(false);
    _success_icon->SetSprite(_checkmark);
    // Comes last because the dealer hangs the reveal of the other cards on this flip; had it not
    // begun, OnFlipComplete would run them at once.
    _on_card_selected(*this);
}

void CardController::SetActiveSide(bool front, bool animate) {
    // Changes at once, while the visible side follows halfway through the flip, when ShowSide
    // reads it.
    _front_is_showing = front;
    if (animate)
        DoFlipAnimation({this, [this] { ShowSide(true); }});
    else
        ShowSide(false);
    // Scheduled after the flip has started, because DoFlipAnimation calls StopMoving, which would
    // cancel this delay as well.
    if (_move_when_back_is_showing && !front) {
        _toggle_movement_animation_routine.Stop();
        _toggle_movement_animation_routine =
            RoutineHelpers::DoAfterDelay(this, _animation_delay, [this] { ToggleRotationAnimation(); });
    }
}

// A card that has turned is seen from behind, so its face turns too: it would show as in a mirror.
void CardController::ShowSide(bool is_turned) {
    _front_side_parent->SetActive(_front_is_showing);
    _back_side_parent->SetActive(!_front_is_showing);
    (_front_is_showing ? _front_side_parent : _back_side_parent)->SetLocalEuler({0, is_turned ? 180 : 0, 0});
    FadeOverlay(0);
}

// Straightens the card in 0.1 s, turns it edge-on in 0.25 s, swaps the sides there through
// on_complete, where the change can't be seen, and turns on to 180 degrees. With the closing scale
// and punch it takes 0.8 s. Listeners already waiting in _on_flip_complete are kept for the new
// flip.
void CardController::DoFlipAnimation(Callback<> on_complete) {
    StopMoving();
    _flip_animation.Kill();
    KillScaleAnimation();
    const float punch = _front_is_showing ? -0.05f : 0.05f;
    const float angle = _front_is_showing ? -180 : 180;
    _flip_animation =
        Sequence()
            .Append(Tweens::LocalRotation(object(), kNoRotation, 0.1).Eased(Ease::kInOutQuad))
            .Append(Tweens::LocalRotation(object(), FromEuler({0, angle / 2, 0}), 0.25).Eased(Ease::kLinear))
            .Call(std::move(on_complete))
            .Append(Tweens::LocalRotation(object(), FromEuler({0, angle, 0}), 0.25))
            .Append(Tweens::Scale(object(), _front_is_showing ? 1 + punch : 1, 0.1).Eased(Ease::kInOutQuad))
            .Append(Tweens::PunchScale(object(), Vec3(punch), 0.1, 2, 0.4f).Eased(Ease::kInOutQuad))
            .OnComplete(this, &CardController::HandleFlipped);
}

void CardController::HandleFlipped() {
    // The list is emptied before it runs, so listeners serve one flip only and may add new ones
    // meanwhile.
    std::exchange(_on_flip_complete, {}).Run();
}

void CardController::OnFlipComplete(const Callback<>& on_complete) {
    if (_flip_animation.IsAlive())
        _on_flip_complete.Add(on_complete);
    else
        on_complete();
}

void CardController::SwitchOverlayState() {
    _overlay_on_front = !_overlay_on_front;
    _overlay_on_back = !_overlay_on_back;
    // During a flip the fade is left to ShowSide at the halfway point. By default a picked card
    // thus goes from a lit back to a lit front, while the others go dark and stay dark once
    // revealed.
    if (!_flip_animation.IsAlive())
        FadeOverlay(0.1);
}

void CardController::FadeOverlay(double seconds) {
    _overlay_animation.Kill();
    const bool is_on = _front_is_showing ? _overlay_on_front : _overlay_on_back;
    _overlay_animation = Tweens::Alpha(*_overlay, is_on ? kOverlayAlpha : 0, seconds);
}

void CardController::ToggleRotationAnimation() {
    if (StopMoving())
        return;
    // With the default values each swing goes to 3.5 degrees, back, to -3.5 and back, in steps of
    // 0.15 s; three swings take 1.8 s, then comes a pause of 3 s.
    Sequence burst;
    for (float side : {1, 0, -1, 0})
        burst.Append(Tweens::LocalRotation(object(), FromEuler({0, 0, side * _rotation_animation_rotation_amount}),
                                           _rotation_animation_duration / 4)
                         .Eased(_rotation_animation_ease));
    _movement_animation = Sequence()
                              .Append(burst.Loops(_rotation_animation_loops_before_pause))
                              .Interval(_rotation_animation_pause_between_loops)
                              .Loops(_rotation_animation_overall_loops);
}

void CardController::ToggleShakingAnimation() {
    if (StopMoving())
        return;
    Sequence shake;
    for (float degrees : {10, -10})
        shake.Append(Tweens::PunchRotation(object(), {0, 0, degrees}, 1, 4, 0.6f).Eased(Ease::kInOutBounce))
            .Interval(2);
    _movement_animation = shake.Loops(kEndless);
}

// Also a wiggle that has yet to begin: it would turn a card back that was flipped meanwhile. Tells whether one ran.
bool CardController::StopMoving() {
    _toggle_movement_animation_routine.Stop();
    // Read before the kill. A wiggle still waiting for its delay doesn't count as running, so the
    // delayed call of ToggleRotationAnimation goes on to start it.
    const bool was_moving = _movement_animation.IsAlive();
    _movement_animation.Kill();
    return was_moving;
}

// Eases a moving card upright. A card that is flipping was already stopped by DoFlipAnimation, so
// no second rotation tween competes with its flip.
void CardController::KillRotationAnimation() {
    if (StopMoving())
        _movement_animation = Tweens::LocalRotation(object(), kNoRotation, 0.1).Eased(Ease::kInOutQuad);
}

void CardController::DoScaleInAnimation(Callback<> on_complete) {
    KillScaleAnimation();
    object().SetLocalScale(0);
    _scale_animation = Sequence()
                           .Append(Tweens::Scale(object(), 1.1f, 0.25))
                           .Append(Tweens::Scale(object(), 1, 0.15))
                           .OnComplete(std::move(on_complete));
}

void CardController::DoScaleOutAnimation(Callback<> on_complete, float wait_after) {
    KillScaleAnimation();
    _scale_animation = Sequence()
                           .Append(Tweens::Scale(object(), 1.1f, 0.15))
                           .Append(Tweens::Scale(object(), 0, 0.25))
                           .Interval(std::max(wait_after, 0.0f))
                           .OnComplete(std::move(on_complete));
}

void CardController::KillScaleAnimation() {
    _scale_animation.Kill();
    // A tween killed midway would leave the card at an odd size.
    object().SetLocalScale(1);
}

// --- The game

void CardGameController::Setup(const Callback<int>& selected, const Callback<>& revealed) {
    // The pool is made once, while the listeners below are replaced on each call, so a repeated
    // Setup doesn't report a pick twice.
    if (!_card_controller_pooler) {
        _card_controller_pooler = object().Add<ObjectPoolerUI>();
        _card_controller_pooler->Setup(_card_controller_model, _card_controller_parent);
    }
    on_card_selected.Clear();
    on_card_selected.Add(selected);
    on_card_selected_animation_completed.Clear();
    on_card_selected_animation_completed.Add(revealed);
}

void CardGameController::SetCards(const std::vector<std::string>& card_values, const Sprite* card_icon,
                                  const Color& card_color, bool animate_in) {
    _card_controller_pooler->ReturnAll();
    _active_cards.clear();
    std::vector<size_t> order(card_values.size());
    std::iota(order.begin(), order.end(), 0);
    RandomExtensions::Shuffle(order);
    // The card carries the index into card_values, not its place in the row: with the order 2, 0,
    // 1 the first card shows the third value and reports 2.
    for (size_t index : order) {
        CardController& card = *_card_controller_pooler->Get<CardController>();
        card.object().SetActive(true);
        // Neighbours start to wiggle 0.1 s apart, so that the row doesn't move in step.
        card.SetupCard(card_values[index], int(index), card_icon, {this, &CardGameController::OnCardSelected},
                       card_color, _active_cards.size() % 2 ? 0.6f : 0.5f, false);
        if (animate_in) {
            // Locked until it has grown to full size, so that a card can't be picked while it is
            // still appearing.
            card.SetInteractable(false);
            card.DoScaleInAnimation({&card, [&card] { card.SetInteractable(true); }});
        }
        _active_cards.emplace_back(card);
    }
    Layout::UpdateAll();
}

void CardGameController::ReplayGame(const std::vector<std::string>& card_values, const Sprite* card_icon,
                                    const Color& card_color) {
    // Copies its arguments, since it runs after this method has returned. The exchange below gives
    // it to the first card and an empty callback to the rest, so the new deal happens once. With
    // no cards on the table nothing is dealt.
    Callback<> deal(this, [=, this] { SetCards(card_values, card_icon, card_color, true); });
    for (CardController* card : _active_cards)
        card->DoScaleOutAnimation(std::exchange(deal, {}), 0.25f);
}

void CardGameController::OnCardSelected(CardController& card_selected) {
    on_card_selected.Run(card_selected.index());
    for (CardController* card : _active_cards) {
        card->SetInteractable(false);
        card->KillRotationAnimation();
        card->SwitchOverlayState();
        // The picked card is left out, being face up already; the others turn together once its
        // flip is over.
        if (card != &card_selected)
            card_selected.OnFlipComplete({card, [this, card] { Reveal(*card); }});
    }
}

void CardGameController::Reveal(CardController& card) {
    // The flip has to start first: SwitchOverlayState then leaves the fade to it, and
    // OnFlipComplete waits for its end.
    card.FlipCard();
    card.SwitchOverlayState();
    card.OnFlipComplete({this, [this] { on_card_selected_animation_completed.Run(); }});
}

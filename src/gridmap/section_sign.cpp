/*
 * Puts up a sign for the first section still locked and lifts it in step with the player's money.
 * UpdateIsland picks the section, subscribes through SectionOfferListener and lays the sign down
 * sunk. Later news of money or plants runs through AnimateIn to Pop, and CheckForSignPop either
 * starts another rise or lets the sign grow to full size. FinalizeUnlockSection sinks it again,
 * and only then does UnlockSection pay and raise the channel. The sign's layer doubles as its
 * state, since has_popped reads nothing else.
 */
#include "gridmap/section_sign.h"

#include "economy/currency.h"
#include "engine/core/log.h"
#include "flora/plants/flora_list.h"
#include "framework/event_channels.h"
#include "framework/garden_layers.h"
#include "gridmap/sections.h"
#include "gridmap/tile_grid_manager.h"
#include "worlds/skins.h"
#include "worlds/worlds.h"

// --- The sign

void GridSectionForSaleSection::Started() {
    if (!_skin_controller)
        return;
    if (_current_world && _current_world->Value())
        _skin_controller->Load(_current_world->Value()->gameplay_data->tile_skin_manager, Vec3(1));
    else
        _skin_controller->Load();
}

// There is no flag beside the layer. Whoever changes the layer also decides whether presses and
// taps animate the sign.
bool GridSectionForSaleSection::has_popped() const {
    return object().layer() == kForSaleSignLayer;
}

// The running tween is killed first, or it would go on scaling the sign up after it was set to 0.
void GridSectionForSaleSection::HideSign() {
    KillAnimations();
    _sign_object->SetLocalScale(0);
    object().SetLayer(kDefaultLayer);
    on_shown(false);
}

// The layer changes before the growth begins, so the sign counts as popped while it is still
// small. The interval keeps the sequence playing for half a second after the growth.
void GridSectionForSaleSection::StartScaleInAnimation() {
    object().SetLayer(kForSaleSignLayer);
    _sign_object->SetLocalScale(0);
    _animation_sequence = Sequence().Append(ScaleTo(1, _sign_pop_duration)).Interval(0.5);
    on_shown(true);
}

// Shrinks to 0.95 of the default, with 0.03 that is 0.0285.
void GridSectionForSaleSection::OnMouseButtonDown() {
    KillAnimations();
    _animation_sequence = ScaleTo(0.95f, 0.1);
}

// A quick tap ends before the 0.1 seconds of shrinking do. The bounce then waits for the running
// tween instead of cutting it off.
void GridSectionForSaleSection::OnMouseButtonUp() {
    if (_animation_sequence.IsPlaying())
        _animation_sequence.OnComplete(this, &GridSectionForSaleSection::PressAnimation);
    else
        PressAnimation();
}

void GridSectionForSaleSection::PressAnimation() {
    KillAnimations();
    _animation_sequence = Sequence().Append(ScaleTo(1.05f, 0.1)).Append(ScaleTo(1, 0.1));
}

// Takes a share of _default_scale, not a scale of its own: 1.05 with the default 0.03 gives
// 0.0315.
Tween GridSectionForSaleSection::ScaleTo(float of_default, double seconds) const {
    return Tweens::Scale(*_sign_object, of_default * _default_scale, seconds).Eased(Ease::kInOutCubic);
}

void ForSaleSectionInteractionManager::HandleObjectTapped(GridSectionForSaleSection& sign,
                                                          const InteractionModeAction& action) {
    _current_for_sale_section = sign;
    if (sign.has_popped())
        sign.OnMouseButtonUp();
    // The tap is announced whether or not the sign has popped. Only the bounce depends on that.
    Announce(&sign, action);
}

// Needs a next section, for its currency is read without a check. UpdateIsland returns before this
// call when there is none.
void SectionOfferListener::Listen(GridSections& sections, SharedFloraControllers& flora, Callback<double> on_money,
                                  Callback<> on_flora, Callback<> on_section) {
    RemoveListeners();
    Currency* currency = sections.next()->cost_to_unlock.currency;
    currency->on_currency_changed.Add(on_money);
    flora.value.Updated.Add(on_flora);
    sections.on_section_unlocked.Add(on_section);
    // Keeps the currency and the callbacks by value, so that the listeners leave the same currency
    // they joined, even when next() has moved on to a section with another one. The sections and
    // the flora are held by reference and must outlive the subscription.
    _remove = [=, &sections, &flora] {
        currency->on_currency_changed.Remove(on_money);
        flora.value.Updated.Remove(on_flora);
        sections.on_section_unlocked.Remove(on_section);
    };
}

// --- Its rise and its fall

void GridSectionUnlockManager::Started() {
    _grid_sections->IsLoaded({this, &GridSectionUnlockManager::UpdateIsland});
}

void GridSectionUnlockManager::UpdateIsland() {
    _offer.RemoveListeners();
    _animation.Kill();
    _current_section = _grid_sections->next();
    if (!_current_section) {
        Log::Warning(name() + " [UpdateIsland] Player has unlocked the last map. No more maps to unlock", this);
        sign().SetActive(false);
        return;
    }
    _offer.Listen(
        *_grid_sections, *_active_shared_flora_controllers, {this, &GridSectionUnlockManager::UpdateBasedOnCurrency},
        {this, &GridSectionUnlockManager::UpdateBasedOnFlora}, {this, &GridSectionUnlockManager::UpdateIsland});
    // The sign must lie at kSunk before AnimateIn, because Pop compares the new height with where
    // the sign is now and would refuse to rise from the old place.
    UpdateForSaleSignPosition(*_current_section);
    _for_sale_section->grid_section = _current_section;
    sign().SetActive(true);
    _for_sale_section->HideSign();
    AnimateIn();
    // Ends the purchase that FinalizeUnlockSection began. Until here, news of money and plants was
    // ignored.
    _update_island_pending = false;
}

void GridSectionUnlockManager::UpdateForSaleSignPosition(const GridSection& section) {
    const Vec3 cell = _tile_grid_manager->grid().CoordToPosition(section.map_unlock_location_tile);
    sign().SetPosition({cell.x, kSunk, cell.z});
}

void GridSectionUnlockManager::UpdateBasedOnFlora() {
    if (!_update_island_pending)
        AnimateIn();
}

bool GridSectionUnlockManager::IsVisible() const {
    return _current_section && _current_section->condition_to_unlock.IsMet();
}

void GridSectionUnlockManager::AnimateIn() {
    if (IsVisible())
        Pop(_current_section->PriceInHand(), _animate_out_duration);
}

void GridSectionUnlockManager::Pop(float percentage_to_final_position, float animation_duration) {
    const float height = glm::mix(kSunk, kRisen, std::clamp(percentage_to_final_position, 0.f, 1.f));
    const bool is_paid = percentage_to_final_position > 0.999f;
    // In a busy garden money comes many times a second. A rise that began anew each time would never end.
    const bool may_go_on = _animation.IsPlaying() && (!is_paid || _heading_for >= height);
    if (may_go_on || height <= sign().position().y + 1e-4f)
        return;
    _animation.Kill();
    if (animation_duration < 0.5f)
        return SetYPositionFinal();
    // Remembered for the next call, which may break off a running rise only when the price is now
    // complete and this target was lower.
    _heading_for = height;
    Sequence rise;
    rise.Append(Tweens::Y(sign(), height, animation_duration));
    if (is_paid)
        rise.Append(Tweens::PunchPosition(sign(), {0, 1, 0}, 0.5, 2, 1));
    _animation = rise.Eased(Ease::kInOutCubic).OnComplete(this, &GridSectionUnlockManager::CheckForSignPop);
}

void GridSectionUnlockManager::SetYPositionFinal() {
    const Vec3 place = object().local_position();
    object().SetLocalPosition({place.x, kRisen, place.z});
}

// The finished rise is killed so that Pop does not take it for one still under way. The limit of
// 0.08 lies just under kRisen, and a paid rise ends at 0.0899 or higher, so it passes.
void GridSectionUnlockManager::CheckForSignPop() {
    _animation.Kill();
    if (sign().position().y < 0.08f)
        AnimateIn();  // by what has come in meanwhile
    else if (!_for_sale_section->has_popped())
        _for_sale_section->StartScaleInAnimation();
}

// Checks the money but does not take it yet. The pending flag turns away a second call while the
// sign sinks.
void GridSectionUnlockManager::FinalizeUnlockSection() {
    if (!_current_section || _current_section->unlocked || !_current_section->cost_to_unlock.Enough() ||
        _update_island_pending)
        return;
    _update_island_pending = true;
    AnimateOut({this, &GridSectionUnlockManager::UnlockSection});
}

void GridSectionUnlockManager::AnimateOut(const Callback<>& action_on_complete) {
    sign().SetLayer(kDefaultLayer);  // or a tap would offer what has just been bought
    _animation.Kill();
    _animation = Tweens::Y(sign(), kSunk, _animate_out_duration).Eased(Ease::kInOutCubic).OnComplete(this, [=, this] {
        // Switched off before the action runs, because the action may lead to UpdateIsland, which
        // switches the sign on for its next offer. The other way round that offer would be hidden.
        sign().SetActive(false);
        action_on_complete();
    });
}

// The price is tested again by the purchase itself, as a second has passed since
// FinalizeUnlockSection looked. After a success, UpdateIsland follows when the sections announce
// the unlocking.
void GridSectionUnlockManager::UnlockSection() {
    if (_current_section && !_current_section->unlocked && _current_section->cost_to_unlock.Purchase())
        _unlock_grid_section->Raise(name(), _current_section);
    else
        UpdateIsland();  // the money went elsewhere while the sign sank
}

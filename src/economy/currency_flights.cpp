/*
 * Takes icons from object pools, moves them with tweens towards a counter and puts them back when
 * they land. Each component that spawns icons sets up its pool when it is created or started, so
 * Spawn must come after that. Spawn reads the payload and places the icons, and the end of each
 * icon's tween triggers its return. One variant turns world positions into screen positions, one
 * stays in the world, and one works in canvas units.
 */
#include "economy/currency_flights.h"

#include <algorithm>
#include <cmath>

#include "engine/canvas/canvas_tweens.h"
#include "engine/core/random.h"
#include "engine/render/camera.h"
#include "framework/object_pools.h"
#include "framework/routines.h"

namespace {

constexpr int kIcons = 3;

Vec3 Aside(float reach) {
    return {Random::Range(-reach, reach), Random::Range(-reach, reach), Random::Range(-reach, reach)};
}

// The tweens go first: one still running would keep moving the icon after the pool has handed it
// out again.
void EndFlight(ObjectPooler& pooler, SceneObject* icon) {
    Tweens::KillAllOf(*icon);
    pooler.Return(icon);
}

}  // namespace

void FloatingText::DelayThenAction(float delay, const Callback<>& action) {
    RoutineHelpers::DoAfterDelay(this, delay, action);
}

void CurrencyAnimator::Started() {
    _image_pooler = ObjectPoolerDispatcher::GetPooler(_currency_template);
    _image_pooler->Setup(_currency_template, &object());
    _target_position = _target->position();
    _text_pooler = ObjectPoolerDispatcher::GetPooler(_floatingTextTemplate);
    _text_pooler->Setup(_floatingTextTemplate, _floating_text_holder);
}

void CurrencyAnimator::Spawn(const Payload& currency_pairing) {
    const auto& pairing = currency_pairing.Get<CurrencyPairing>();
    const Vec3 start = _camera->WorldToScreen(pairing.world_position) - Vec3(75, 75, 0);
    // The count is the amount rounded up, with kMostIcons as the limit: 2.5 sends three icons, 200
    // sends 50. Zero or less sends none, yet the text is still shown.
    for (int i = 0; float(i) < pairing.value && i < kMostIcons; ++i)
        SendIcon({start.x, start.y, 0});
    ShowText(pairing);
}

void CurrencyAnimator::SendIcon(Vec3 start) {
    SceneObject& icon = *_image_pooler->Get();
    icon.SetPosition(start);
    const Vec3 spread = start + Vec3(Random::Range(-40.0f, 40.0f), Random::Range(-40.0f, 40.0f), 0);
    icon.SetActive(true);
    Sequence flight;
    flight.Append(Tweens::Position(icon, spread, 0.25).Eased(Ease::kInOutQuad));
    flight.Append(Tweens::Position(icon, Vec3(_target_position, 0), 1).Eased(Ease::kInOutQuad));
    flight.OnComplete(this, &CurrencyAnimator::ReturnToStack, &icon);
}

void CurrencyAnimator::ReturnToStack(SceneObject* icon) {
    EndFlight(*_image_pooler, icon);
}

void CurrencyAnimator::ShowText(const CurrencyPairing& pairing) {
    SceneObject& shown = *_text_pooler->Get(pairing.world_position + Vec3(0, 1.25f, 0), FromEuler({90, 0, 0}));
    auto& text = *shown.Get<FloatingText>();
    // Small amounts get a decimal if their fraction is above 0.1: 2.5 reads "+ 2.5", but 3.05
    // reads "+ 3".
    const bool has_decimal = pairing.value < 5 && pairing.value - std::floor(pairing.value) > 0.1f;
    text.text->SetText(Format(has_decimal ? "+ {0:N1}" : "+ {0:N0}", pairing.value));
    shown.SetActive(true);
    text.ReturnAfterDelay({_text_pooler.get(), &ObjectPooler::Return, &shown});
}

void CurrencyAnimationManager::Created() {
    _object_pooler = object().Add<ObjectPoolerWorld>();
    _object_pooler->Setup(_template, &object());
}

void CurrencyAnimationManager::Spawn(const Payload& currency_pair) {
    const auto& pair = currency_pair.Get<CurrencyPair>();
    for (int i = 0; i < kIcons; ++i) {
        SceneObject& icon = *_object_pooler->Get(pair.from_position + Aside(random_adjustment));
        icon.SetActive(true);
        Tweens::Position(icon, pair.to_position, 1).OnComplete(this, &CurrencyAnimationManager::Return, &icon);
    }
}

void CurrencyAnimationManager::Return(SceneObject* icon) {
    EndFlight(*_object_pooler, icon);
}

void CurrencyAnimationUIManager::Created() {
    _object_pooler = object().Add<ObjectPoolerUI>();
    _object_pooler->Setup(_template, _rect_transform);
}

void CurrencyAnimationUIManager::Spawn(const Payload& currency_pair) {
    // A copy, since the positions are rewritten below and the payload has to stay as it was sent.
    CurrencyPair pair = currency_pair.Get<CurrencyPair>();
    // A screen position of almost zero counts as not given, and the world position is projected
    // instead. Dividing by the scale factor turns screen pixels into canvas units.
    if (glm::dot(pair.from_position_screen, pair.from_position_screen) < 9.9999994e-11f)
        pair.from_position_screen = _camera->WorldToScreen(pair.from_position) / _canvas->scale_factor();
    pair.to_position = _final_transform->position() / _canvas->scale_factor();
    if (_canvas->object().scale().x < 0) {  // on a mirrored screen the icons' places count from the right
        const float width = _rect_transform->Get<Rectangle>()->width();
        // This comes after the scaling, as the width and both positions must be in the same units:
        // at a width of 1000, an x of 200 becomes 800.
        pair.from_position_screen.x = width - pair.from_position_screen.x;
        pair.to_position.x = width - pair.to_position.x;
    }
    for (int i = 0; i < kIcons; ++i) {
        SceneObject& icon = *_object_pooler->Get(pair.from_position_screen + Aside(random_adjustment), kNoRotation);
        icon.SetActive(true);
        Tweens::AnchoredPosition(*icon.Get<Rectangle>(), pair.to_position, 1)
            .OnComplete(this, &CurrencyAnimationUIManager::Return, &icon);
    }
}

void CurrencyAnimationUIManager::Return(SceneObject* icon) {
    EndFlight(*_object_pooler, icon);
}

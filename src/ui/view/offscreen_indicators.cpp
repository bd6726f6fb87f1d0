/*
 * Keeps one pooled arrow for each followed object and points it at that object. AddObjectToTrack
 * takes an arrow from the pooler and enters it in a map under its target; RemoveObjectToTrack
 * gives it back, as LateUpdate does once a target is gone. For the others, LateUpdate first places
 * the arrow, then shows or hides it by whether the target lies within the padded screen.
 */
#include "ui/view/offscreen_indicators.h"

#include "engine/canvas/image.h"
#include "engine/device/window.h"
#include "framework/object_pools.h"
#include "ui/panels/panels.h"
#include "ui/view/off_screen.h"

void OffscreenIndicatorController::SetActive(bool active) {
    _is_active = active;
    _canvas_group->SetActive(active);
    if (active)
        _directional_arrow->SetAlpha(1);
}

void OffscreenIndicatorController::SetTarget(const Payload& target) {
    _target = target.As<SceneObject>();
    SetPosition();
}

void OffscreenIndicatorController::SetPosition() {
    if (!_target)
        return;
    const float scale = _canvas->scale_factor();
    const Vec3 target = OffScreen::GetScreenPosition(*_camera, _target->position(), *_canvas);
    float angle;
    if (_static_position) {
        angle = OffScreen::GetAngleRelativeToPosition(object().position() / scale, target);
    } else {
        // The edge is worked out in canvas units: 1080 pixels at scale 2 give a middle of 270, and
        // an offset of 0.9 puts the bound 243 from it. The result is scaled back to pixels for the
        // object.
        const Vec2 middle = Vec2(Window::Size()) / scale / 2.0f;
        const auto edge = OffScreen::GetPositionAndAngleForIndicator(target, Vec3(middle, 0),
                                                                     middle * _screen_bound_offset, padding());
        object().SetPosition(edge.position * scale);
        // The edge angle counts from the x axis, the arrow's from upwards: a quarter turn becomes
        // 0, and 0 becomes -90, to the right.
        angle = glm::degrees(edge.angle) - 90;
    }
    _directional_arrow->object().SetEuler({0, 0, angle});
}

bool OffscreenIndicatorController::IsTargetInView() const {
    return _target && OffScreen::IsVisibleWithinBounds(
                          OffScreen::GetScreenPosition(*_camera, _target->position(), *_canvas), *_canvas, padding());
}

bool OffscreenIndicatorManager::SingletonIsSetupProperly() {
    auto* manager = Instance();
    if (manager && manager->_offscreen_indicator_pooler)
        return true;
    Log::Error("[OffscreenIndicatorManager] Instance is null");
    return false;
}

void OffscreenIndicatorManager::AddObjectToTrack(SceneObject* target) {
    // A target that already has an arrow keeps it; a second one would replace it in the map and
    // never return to the pooler.
    if (!target || !SingletonIsSetupProperly() || Instance()->_offscreen_indicator_controllers.contains(target))
        return;
    SceneObject* taken = Instance()->_offscreen_indicator_pooler->Get();
    taken->SetActive(true);
    auto* indicator = taken->Get<OffscreenIndicatorController>();
    indicator->SetTarget(target);
    Instance()->_offscreen_indicator_controllers[target] = indicator;
}

void OffscreenIndicatorManager::RemoveObjectToTrack(SceneObject* target) {
    if (!SingletonIsSetupProperly())
        return;
    auto& indicators = Instance()->_offscreen_indicator_controllers;
    if (auto found = indicators.find(target); found != indicators.end()) {
        // Returned before the erase, which makes `found` invalid.
        Instance()->_offscreen_indicator_pooler->Return(&found->second->object());
        indicators.erase(found);
    }
}

void OffscreenIndicatorManager::LateUpdate() {
    std::erase_if(_offscreen_indicator_controllers, [this](const auto& entry) {
        const auto& [target, indicator] = entry;
        if (!target) {
            _offscreen_indicator_pooler->Return(&indicator->object());
            return true;
        }
        indicator->SetPosition();
        // Equal means wrong here: shown though in view, or hidden though out of view. SetActive
        // thus runs only when the state changes.
        if (indicator->is_active() == indicator->IsTargetInView())
            indicator->SetActive(!indicator->is_active());
        return false;
    });
}

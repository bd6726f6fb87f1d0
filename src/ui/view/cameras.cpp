/*
 * Stacks cameras over a base camera, frames a group of targets with a flat camera, and turns an
 * object by dragging. The base camera makes itself known in Created, while the others look for it
 * by its tag in Started. TrackTargets turns a payload into a box, and the box into a place and a
 * zoom, then raises the zoom limits on its two channels.
 */
#include "ui/view/cameras.h"

#include <limits>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/device/input.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/world_tweens.h"
#include "engine/scene/scenes.h"
#include "framework/event_channels.h"
#include "framework/shared_values.h"

namespace {

std::string Shown(Vec3 place) {
    return Format("({0:F2}, {1:F2}, {2:F2})", place.x, place.y, place.z);
}

// None when there are none, or when it is something else.
const CameraTargets* Targets(const Payload& payload) {
    auto* targets = payload.As<CameraTargets>();
    return targets && !targets->empty() ? targets : nullptr;
}

}  // namespace

namespace {
Ref<Camera> main_camera;
}  // namespace

Camera* CameraController::Main() {
    return main_camera;
}

void CameraController::Created() {
    if (is_base)
        main_camera = object().Get<Camera>();
}

void CameraController::AddToStack(Camera& overlay_camera) {
    object().Get<Camera>()->overlays.push_back(overlay_camera);
}

void CameraController::Started() {
    if (is_base)
        return;
    const auto main_cameras = Scenes::FindTagged("MainCamera");
    // Without a base camera this one stays an ordinary camera.
    if (main_cameras.empty())
        return;
    auto& camera = *object().Get<Camera>();
    camera.is_overlay = true;
    // The first tagged object must carry a CameraController too, as the result is used without a
    // check.
    main_cameras[0]->Get<CameraController>()->AddToStack(camera);
}

void TrackTargets::Created() {
    Log::Message("Running: " + name(), this);
    _camera = object().Get<Camera>();
    _camera->orthographic = true;
}

TrackTargets::TargetsBox TrackTargets::CalculateTargetsBoundingBox(const CameraTargets& targets,
                                                                   bool use_padding) const {
    constexpr float kFar = std::numeric_limits<float>::infinity();
    // The corners start inside out, so the first target sets both. At least one target must still
    // exist, as nothing else makes them finite.
    Vec2 min(kFar), max(-kFar);
    for (const Ref<SceneObject>& target : targets) {
        if (!target)
            continue;
        const auto* renderer = target->Get<MeshRenderer>();
        // A target without a mesh counts as a point.
        const Box bounds = renderer ? renderer->bounds() : Box{target->position()};
        min = glm::min(min, Vec2(bounds.Min()));
        max = glm::max(max, Vec2(bounds.Max()));
    }
    if (use_padding) {
        min -= Vec2(_bounding_box_padding_left, _bounding_box_padding_top);
        max += Vec2(_bounding_box_padding_right, _bounding_box_padding_bottom);
    }
    // Corners (1, 2) and (4, 6) give x 1, y 6, width 3 and height -4.
    return {min.x, max.y, max.x - min.x, min.y - max.y};
}

Vec3 TrackTargets::CalculateCameraPosition(const TargetsBox& box) {
    // The height is negative, so adding half of it goes down to the middle: the box (1, 6, 3, -4)
    // gives (2.5, 4). The depth is -10 whatever the targets' own.
    return {box.x + box.width / 2, box.y + box.height / 2, -10};
}

float TrackTargets::CalculateOrthographicSize(const TargetsBox& box) const {
    const Vec3 corner = _camera->WorldToView({box.x + box.width, box.y, 0});
    // The size is half the height in sight, so a width is first divided by the aspect: 30 wide at
    // 1.5 gives 20, and half is 10. A height of -4 gives 2, which the default minimum raises to 8.
    const float size = corner.x >= corner.y ? std::abs(box.width) / _camera->Aspect() : std::abs(box.height);
    return std::max(size / 2, minimumOrthographicSize);
}

void TrackTargets::UpdateTargets(const Payload& payload) {
    const CameraTargets* targets = Targets(payload);
    if (!targets)
        return;
    const TargetsBox box = CalculateTargetsBoundingBox(*targets, false);
    const TargetsBox with_padding = CalculateTargetsBoundingBox(*targets, true);
    const Vec3 place = CalculateCameraPosition(box);
    Log::Message(
        Format("{0} Updating Camera to {1} {2} {3}", this,
               Format("(x:{0:F2}, y:{1:F2}, width:{2:F2}, height:{3:F2})", box.x, box.y, box.width, box.height),
               targets->size(), Shown(place)),
        this);
    for (const Ref<SceneObject>& target : *targets)
        if (target)
            Log::Message(Format("{0} {1}", target.get(), Shown(target->position())), this);

    // The camera has to move first, because CalculateOrthographicSize looks at the box through it.
    object().SetPosition(place);
    Tweens::HalfHeight(*_camera, CalculateOrthographicSize(box), zoomSpeed->Value())
        .Eased(Ease::kOutSine)
        .OnComplete(this, [=, this] { _set_zoom_maximum->Raise(name(), CalculateOrthographicSize(with_padding)); });
}

void TrackTargets::CalculateMinimumZoom(const Payload& payload) {
    // Tells the limit at once and leaves the camera where it is.
    if (const CameraTargets* edges = Targets(payload))
        _set_zoom_minimum->Raise(name(), CalculateOrthographicSize(CalculateTargetsBoundingBox(*edges, false)));
}

void CameraOrbit::Started() {
    defaultAngles = object().euler();
    yAngle = defaultAngles.y;
}

void CameraOrbit::LateUpdate() {
    if (!Input::PointerIsHeld())
        return;
    // The angle is summed up here rather than read back from the object. With the default speed, a
    // drag across half the screen adds 60 degrees.
    yAngle += Input::PointerMovement() * xSpeed;
    // The tilt stays as it was at the start, and the roll becomes 0.
    object().SetEuler({defaultAngles.x, yAngle, 0});
}

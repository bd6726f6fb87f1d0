/*
 * Switches what a camera draws, cuts holes into what hides the watched objects, and shows models
 * to a separate portrait camera. The cutting runs in LateUpdate: a ray goes from the camera to
 * each watched object that is awake, and the materials it meets get the place and size of the
 * hole. Portraits keep one copy for each model, which is hidden and shown again.
 */
#include "input/camera_tools.h"

#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/template.h"
#include "ui/view/cameras.h"

void CameraCullingController::SwitchToMode(const CameraCullingMode& mode) {
    _camera->layers = mode.layer_mask;
}

// --- Holes

void CutoutObjectController::Created() {
    _camera = object().Get<Camera>();
}

void CutoutObjectController::AddObjectToMonitor(const Payload& watched) {
    if (auto* added = watched.As<SceneObject>(); added && std::ranges::count(_objects_to_monitor, Ref(added)) == 0)
        _objects_to_monitor.push_back(added);
}

void CutoutObjectController::RemoveObjectToMonitor(const Payload& watched) {
    std::erase(_objects_to_monitor, watched.As<SceneObject>());
}

void CutoutObjectController::LateUpdate() {
    // Objects that are gone leave empty refs, which must be dropped before the loop uses them.
    std::erase(_objects_to_monitor, nullptr);
    for (SceneObject* watched : _objects_to_monitor)
        if (watched->awake())
            CutBefore(watched->position());
}

void CutoutObjectController::CutBefore(Vec3 point) {
    static const MaterialValue kPlace("_cutout_position"), kSize("_cutout_size"), kSoftEdge("_falloff_size");
    const Vec3 from = object().position();
    std::array<RayHit, 20> hits;
    // The ray ends at the point, so what stands behind the object stays whole. At most 20 hits are
    // taken.
    const int count =
        Physics::CastRay({from, Normalized(point - from)}, glm::distance(from, point), hits, _mask_to_apply_cutout_to);
    if (count == 0)
        return;
    const Vec3 place = _camera->WorldToView(point);
    for (const RayHit& hit : std::span(hits).first(size_t(count)))
        for (MeshRenderer* wall : hit.collider->object().GetAllBelow<MeshRenderer>()) {
            if (wall->object().tag() == kNeverCut)
                continue;
            Material& material = wall->own_material();
            // The height is divided by the aspect: 0.5 at an aspect of 2 becomes 0.25.
            material.Set(kPlace, Vec4(place.x, place.y / _camera->Aspect(), place.z, 0));
            material.Set(kSize, 0.1f);
            material.Set(kSoftEdge, 0.05f);
        }
}

// --- Portraits

void HeadshotCameraManager::Started() {
    _camera->object().SetActive(false);
    CameraController::Main()->overlays.push_back(_camera);
}

void HeadshotCameraManager::Show(const HeadshotCameraData& data) {
    // SetActive works on `_data`, so this must come first.
    _data = data;
    SetActive(true);
}

void HeadshotCameraManager::SetActive(bool active) {
    SetModelActive(active);
    _camera->object().SetActive(active);
}

void HeadshotCameraManager::SetModelActive(bool active) {
    if (auto known = _models.find(_data.model); known != _models.end())
        return known->second->SetActive(active);
    // Hiding a model that was not shown before must not make a copy of it.
    if (!active || !_data.model)
        return;
    SceneObject& model = _data.model->Copy(_parent_transform);
    _models[_data.model] = model;
    model.SetLocalPosition(_data.position);
    model.SetLocalScale(_data.size);
    model.LookAtFlat(_camera->object().position());
    if (Layer layer; Layers::Find(_layer_mask, layer))
        model.SetLayerBelow(layer);
}

ASSET_CLASS(CameraCullingMode);

// What sits between the cameras and the things in the garden.
#pragma once

#include <unordered_map>
#include <vector>

#include "engine/core/payload.h"
#include "engine/data/asset.h"
#include "engine/scene/scene_object.h"

class Camera;

// Answers taps by itself, without the router.
// In no scene: the game uses InputInteractionManager.
class WorldClickCollider : public Component {
public:
    Event<> _on_short_click, _on_long_click;

    void OnShortClick() { _on_short_click(); }
    void OnLongClick() { _on_long_click(); }
};

// --- What a camera sees

class CameraCullingMode : public Asset {
public:
    LayerSet layer_mask;
    void Fields(FieldList& field) override { field("layer_mask", layer_mask); }
};

class CameraCullingController : public Component {
public:
    CameraCullingMode* _default = nullptr;
    CameraCullingMode* _restricted_display = nullptr;
    Ref<Camera> _camera;
    NEEDS(_default, _restricted_display, _camera);

    void SwitchToMode(const CameraCullingMode& mode);
    void SetModeDefault() { SwitchToMode(*_default); }
    void SetModeRestricted() { SwitchToMode(*_restricted_display); }
    void Reset() { SetModeDefault(); }
};

// On a camera. Cuts a hole into whatever stands before a worker.
class CutoutObjectController : public Component {
public:
    static constexpr const char* kNeverCut = "NeverCut";  // the tag of a model that must keep its shared material
    LayerSet _mask_to_apply_cutout_to;

    // What is no object is ignored.
    void AddObjectToMonitor(const Payload& watched);
    void RemoveObjectToMonitor(const Payload& watched);

protected:
    void Created() override;
    void LateUpdate() override;

private:
    void CutBefore(Vec3 point);

    std::vector<Ref<SceneObject>> _objects_to_monitor;
    Ref<Camera> _camera;
};

// --- Portraits

struct HeadshotCameraData {
    const Template* model = nullptr;
    Vec3 size{1};
    Vec3 position{0};
};

// Shows who is speaking, in a camera of its own over the garden. Hide one before you show another.
class HeadshotCameraManager : public Component {
public:
    Ref<Camera> _camera;
    Ref<SceneObject> _parent_transform;
    std::string _layer_mask;  // the name of the layer that the camera sees
    NEEDS(_camera, _parent_transform, _layer_mask);

    void Show(const HeadshotCameraData& data);
    void SetActive(bool active);
    // A model keeps the place and the size with which it was first shown.
    void SetModelActive(bool active);

protected:
    void Started() override;

private:
    std::unordered_map<const Template*, Ref<SceneObject>> _models;
    HeadshotCameraData _data;
};

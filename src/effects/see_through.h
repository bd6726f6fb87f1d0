// Keeps chosen things in sight: whatever stands between them and the camera turns see-through.
#pragma once

#include <vector>

#include "engine/core/payload.h"
#include "engine/scene/scene_object.h"

// On what can be seen through, beside its collider. Exactly one of its two versions is there.
// In no scene: the game uses CutoutObjectController.
class BetweenCameraAndObjectController : public Component {
public:
    Ref<SceneObject> _solid_version, _transparent_version;
    NEEDS(_solid_version, _transparent_version);

    void ShowSolid() { Show(false); }
    void ShowTransparent() { Show(true); }

protected:
    void Created() override { ShowSolid(); }

private:
    void Show(bool transparent);
};

// On the camera.
// In no scene: the game uses CutoutObjectController.
class ObjectTransparencyManager : public Component {
public:
    // What is no object is ignored.
    void AddObjectToMonitor(const Payload& watched);
    void RemoveObjectToMonitor(const Payload& watched) { std::erase(_objects_to_monitor, watched.As<SceneObject>()); }

protected:
    void Update() override;

private:
    using Controllers = std::vector<Ref<BetweenCameraAndObjectController>>;

    void FindWhatIsInTheWay();
    void FindAlong(Vec3 from, Vec3 to);

    Controllers _currently_in_the_way;
    Controllers _already_transparent;
    std::vector<Ref<SceneObject>> _objects_to_monitor;
};

// Orbs that carry what a plant gives: one circles over the plant, pops, and only then pays. No world uses them.
#pragma once

#include "engine/core/payload.h"
#include "engine/scene/component.h"
#include "engine/scene/tween.h"

class ObjectPoolerDictionary;
class ResourceType;
class Template;

// In no scene: the game uses FloraResourceController.
class ResourceController : public Component {
public:
    ResourceType* resource_type = nullptr;
    float _speed = 2;  // on its way home

    void Setup(float value, float duration, ResourceType* type, SceneObject* visual, SceneObject* home,
               SceneObject* flora_parent);
    void SpiralVisual(float duration = 20);
    void PlayPoppingAnimation();
    // In place of popping.
    void ReturnToHome();
    void HandleReachedHome();
    // Until it is collected.
    void BounceVisual();
    void HandledCollected() { _animation_sequence.Kill(); }

private:
    static constexpr float return_delay = 0.1f;  // seconds

    Ref<SceneObject> _visual_model, _home;
    float _value = 0;
    Tween _animation_sequence, _scale_tween, _move_tween, _expansion_tween;
};

// Its object is the orbs' home.
// In no scene: the game uses FloraResourceController.
class ResourceManager : public Component {
public:
    const Template* _resource_controller_model = nullptr;  // has a ResourceController
    NEEDS(_resource_controller_model);

    ResourceController* SpawnResource(ResourceType* resource_type, float value, SceneObject* flora_parent,
                                      float duration);
    // With a FloraResourceController.
    void Subscribe(const Payload& subscriber);
    static Vec3 GetRandomPositionAround(Vec3 point);

protected:
    void Started() override;

private:
    Ref<ObjectPoolerDictionary> _object_pooler_dictionary;
};

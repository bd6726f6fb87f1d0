// Currency that flies from where it was earned to its counter.
#pragma once

#include "economy/currency.h"
#include "engine/scene/routine.h"

class Camera;
class Canvas;
class ObjectPoolerUI;
class ObjectPoolerWorld;
class Rectangle;
class WorldLabel;

// "+ 3", which stays a while where it was earned.
// In no scene: the game uses CurrencyAnimationUIManager.
class FloatingText : public Component {
public:
    float destroy_time = 3;  // seconds
    Ref<WorldLabel> text;
    NEEDS(text);

    void ReturnAfterDelay(const Callback<>& action) { DelayThenAction(destroy_time, action); }
    void DelayThenAction(float delay, const Callback<>& action);
};

// One icon for each coin, and a text: for small amounts.
// In no scene: the game uses CurrencyAnimationUIManager.
class CurrencyAnimator : public Component {
public:
    const Template* _currency_template = nullptr;
    const Template* _floatingTextTemplate = nullptr;  // has a FloatingText
    Ref<Camera> _camera;
    Ref<SceneObject> _target;  // the counter, as it stands when this starts
    Ref<SceneObject> _floating_text_holder;
    NEEDS(_currency_template, _floatingTextTemplate, _camera, _target);

    static constexpr int kMostIcons = 50;

    void Spawn(const Payload& currency_pairing);
    // Each icon goes back by itself when it has arrived.
    void ReturnToStack(SceneObject* icon);

protected:
    void Started() override;

private:
    void SendIcon(Vec3 start);
    void ShowText(const CurrencyPairing& pairing);

    Ref<ObjectPoolerWorld> _image_pooler, _text_pooler;
    Vec2 _target_position{0};
};

// Three icons, whatever the amount, through the world.
// In no scene: the game uses CurrencyAnimationUIManager.
class CurrencyAnimationManager : public Component {
public:
    const Template* _template = nullptr;
    float random_adjustment = 1;  // world units
    NEEDS(_template);

    void Spawn(const Payload& currency_pair);
    void Return(SceneObject* icon);

protected:
    void Created() override;

private:
    Ref<ObjectPoolerWorld> _object_pooler;
};

// The same over the screen. The icons hang in the lower left corner of their parent, which fills the screen.
class CurrencyAnimationUIManager : public Component {
public:
    const Template* _template = nullptr;
    Ref<SceneObject> _rect_transform;   // the parent
    Ref<SceneObject> _final_transform;  // the counter
    Ref<Camera> _camera;
    Ref<Canvas> _canvas;
    float random_adjustment = 0.25f;  // canvas units
    NEEDS(_template, _rect_transform, _final_transform, _camera, _canvas);

    void Spawn(const Payload& currency_pair);
    void Return(SceneObject* icon);

protected:
    void Created() override;

private:
    Ref<ObjectPoolerUI> _object_pooler;
};

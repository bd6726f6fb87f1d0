// The frame's side of objects and components: waking, starting, updating, and freeing what was destroyed.
#pragma once

#include <exception>
#include <vector>

#include "engine/scene/scene_object.h"

class LifeCycle {
public:
    static void StartNew();
    static void Update();
    static void LateUpdate();
    static void DestroyDue();  // those that were to go after some seconds
    static void FreeDestroyed();

    // Of a trigger's object.
    static void TellEntered(SceneObject& object, Collider& collider);
    static void TellLeft(SceneObject& object, Collider& collider);

    static void TellPaused(bool paused);
    static void TellFocused(bool focused);
    static void TellQuitting();

    // For whatever calls components from outside: an error is logged with the component's name, and goes no further.
    template <class Function>
    static void Try(const Component& component, const char* what, Function call) {
        try {
            call();
        } catch (const std::exception& error) {
            LogFailure(component, what, error);
        }
    }

    // All that have not been freed yet; none may be left when the game has ended.
    static int Count() { return living; }

private:
    friend class Component;
    friend class SceneObject;
    friend class Scenes;
    friend class Template;
    friend void Destroy(SceneObject* object);
    friend void Destroy(Component* component);

    // Brings an object and all below it in line with whether it should be awake.
    static void Settle(SceneObject& object);
    static void Wake(SceneObject& object);
    static void Sleep(SceneObject& object);
    static void Create(Component& component);
    static void BeginWork(Component& component);
    static void EndWork(Component& component);
    static void AddToUpdated(Component& component);
    static void Destroy(SceneObject& object);
    static void Destroy(Component& component);

    static inline int living = 0;

    static void LogFailure(const Component& component, const char* what, const std::exception& error);
    template <class... Args>
    static void Call(Component& component, const char* what, void (Component::*hook)(Args...), Args... args) {
        Try(component, what, [&] { (component.*hook)(args...); });
    }
    static void TellOf(SceneObject& object, Collider& collider, const char* what, void (Component::*hook)(Collider&));
    template <class... Args>
    static void TellAll(const char* what, void (Component::*hook)(Args...), Args... args);
};

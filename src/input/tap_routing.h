// How a tap reaches the feature that owns the tapped thing. Each kind of thing has a tap handler, which knows what to
// do in each mode. The router asks them all, and runs the one answer or lets the player choose.
//
//     class LampInteractionManager : public SceneObjectInteractionManager<Lamp> {
//         void HandleObjectTapped(Lamp& lamp, const InteractionModeAction& action) override { Announce(&lamp, action);
//         }
//     };
#pragma once

#include <vector>

#include "engine/core/payload.h"
#include "input/interaction_mode.h"

class SharedSceneObjectList;
class Sprite;
class TutorialStateData;
class WorldContainer;

// One thing that a tap could mean.
struct InteractionData {
    Ref<SceneObject> game_object;
    const Sprite* sprite = nullptr;  // for the ring
    Callback<> action;
    bool auto_interact = false;  // it is done at once, whatever else the tap could mean
};

using TappedObjects = std::vector<Ref<SceneObject>>;

class ScriptInteractionManager : public Component {
public:
    // One object was tapped, or pressed. What is no object is ignored.
    virtual void Set(const Payload& tapped) = 0;
    virtual void MouseButtonDown(const Payload& pressed) = 0;
    virtual void Deselect() = 0;
    virtual bool IsValidObject(SceneObject&) { return false; }
    virtual std::vector<InteractionData> GetInteractionData(const TappedObjects& objects, InteractionModeType type) = 0;
};

// What a handler does in which mode.
struct InteractionModeActions {
    std::vector<InteractionModeAction> _interaction_mode_actions;
    CurrentInteractionMode* _current_interaction_mode = nullptr;

    // For the scene.
    void AddAction(InteractionMode* mode, GameEventData* channel,
                   InteractionModeType type = InteractionModeType::MouseButtonUp) {
        _interaction_mode_actions.push_back({mode, channel, type});
    }
    // The first for the present mode, whatever its type; none when there is none.
    const InteractionModeAction* GetInteractionModeAction() const;
    bool HasActionForMode(InteractionModeType type) const;
};

// All of a tap handler that is the same for each kind of thing.
class TapHandler : public ScriptInteractionManager, public InteractionModeActions {
public:
    TutorialStateData* _allow_after_tutorial_state = nullptr;  // until then it does nothing, where the world says so
    WorldContainer* _world_container = nullptr;
    const Sprite* sprite = nullptr;
    bool _auto_interact = false;
    NEEDS(_current_interaction_mode);

    bool IsAllowedByTutorialState() const;
    bool AutoInteraction() const { return _auto_interact; }
    void Deselect() override { HandleObjectDeselected(); }
    virtual void HandleObjectDeselected() {}

protected:
    // Raises the action's channel, if it has one.
    void Announce(const Payload& tapped, const InteractionModeAction& action) const;
};

// T is the component that the kind's objects, or their parents, carry.
template <class T>
class SceneObjectInteractionManager : public TapHandler {
public:
    void Set(const Payload& tapped) override { Run(tapped, &SceneObjectInteractionManager::HandleObjectTapped); }
    void MouseButtonDown(const Payload& pressed) override {
        Run(pressed, &SceneObjectInteractionManager::HandleObjectPressed);
    }
    // For a press, too, the action is that of a tap.
    std::vector<InteractionData> GetInteractionData(const TappedObjects& objects, InteractionModeType type) override;

    virtual void HandleObjectTapped(T&, const InteractionModeAction&) {}
    virtual void HandleObjectPressed(T&, const InteractionModeAction&) {}
    virtual const Sprite* GetSprite(T&) { return sprite; }
    virtual bool IsInteractionAllowed(T&) { return true; }

protected:
    using Operation = void (SceneObjectInteractionManager::*)(T&, const InteractionModeAction&);

    T* GetScript(SceneObject* tapped) const;
    // Empty when the mode has no action. It does nothing once the thing has left the garden.
    Callback<> GetAction(T& script, Operation operation);

private:
    void Run(const Payload& payload, Operation operation) {
        if (T* script = GetScript(payload.As<SceneObject>()))
            GetAction(*script, operation)();
    }
};

// For a handler that takes any object.
// In no scene: the game uses SceneObjectInteractionManager.
class UntypedSceneObjectInteractionManager : public Component, public InteractionModeActions {
public:
    NEEDS(_current_interaction_mode);

    virtual void Set(const Payload& tapped);
    virtual void MouseButtonDown(const Payload& pressed);
    virtual void HandleObjectTapped(SceneObject& tapped, const InteractionModeAction& action) = 0;
    virtual void HandleObjectDeselected() = 0;
    virtual void HandleObjectPressed(SceneObject& pressed, const InteractionModeAction& action) = 0;
    void Deselect() { HandleObjectDeselected(); }
};

// The router.
class InputInteractionManager : public Component {
public:
    SharedSceneObjectList* _shared_game_object_list = nullptr;  // what is under the finger
    std::vector<Ref<ScriptInteractionManager>> _interaction_mode_managers;
    GameEventData* _show_interaction_menu = nullptr;  // carries the std::vector<InteractionData>
    CurrentInteractionMode* _current_interaction_mode = nullptr;
    NEEDS(_shared_game_object_list, _show_interaction_menu, _current_interaction_mode);

    void InputReceivedMouseButtonDown() { Route(InteractionModeType::MouseButtonDown); }
    void InputReceivedMouseButtonUp() { Route(InteractionModeType::MouseButtonUp); }
    // MouseButtonDown with each object that is under the finger.
    void PressAll();

    // To every handler, also those that sleep.
    void Set(const Payload& tapped);
    void MouseButtonDown(const Payload& pressed);
    void Deselect();

private:
    void Route(InteractionModeType type);
};

// ---------------------------------------------------------------------------------------------------------------------

template <class T>
T* SceneObjectInteractionManager<T>::GetScript(SceneObject* tapped) const {
    if (!tapped || !IsAllowedByTutorialState())
        return nullptr;
    T* script = tapped->Get<T>();
    return script || !tapped->parent() ? script : tapped->parent()->Get<T>();
}

template <class T>
Callback<> SceneObjectInteractionManager<T>::GetAction(T& script, Operation operation) {
    const InteractionModeAction* action = GetInteractionModeAction();
    if (!action || !IsAllowedByTutorialState())
        return {};
    return {this, [this, operation, script = Ref<T>(script), action = *action] {
                if (script && script->object().awake())
                    (this->*operation)(*script, action);
            }};
}

template <class T>
std::vector<InteractionData> SceneObjectInteractionManager<T>::GetInteractionData(const TappedObjects& objects,
                                                                                  InteractionModeType type) {
    std::vector<InteractionData> candidates;
    if (!HasActionForMode(type))
        return candidates;
    for (SceneObject* tapped : objects)
        if (T* script = GetScript(tapped); script && IsInteractionAllowed(*script))
            candidates.push_back({tapped, GetSprite(*script),
                                  GetAction(*script, &SceneObjectInteractionManager::HandleObjectTapped),
                                  _auto_interact});
    return candidates;
}

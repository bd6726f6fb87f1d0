// Jobs: all that a worker can walk to and work on. Plants, seeds, plots, trees and rocks are kinds of it.
//
//     void Well::Interact(const Completion& action_on_complete) {
//         SetCompleteAction(action_on_complete);
//         if (!IsInteractable())
//             return CompleteAction();
//         FinishInteractionAfterDuration(Callback<>(this, &Well::FinishDrawing), GetInteractTime());
//     }
//     void Well::FinishDrawing() { …; CompleteAction(); }
#pragma once

#include <string>

#include "engine/data/asset.h"
#include "engine/scene/routine.h"
#include "engine/scene/scene_object.h"

class BoxCollider;
class FillImageUI;

// How a worker moves, and which tool he holds, at one kind of work.
class AnimationIndex : public Asset {
public:
    std::string trigger;     // the animator's flag that is set while he works
    std::string index_name;  // its number that chooses the animation
    int index_value = 0;
    float duration = 0;      // seconds of one play
    float min_duration = 3;  // no worker is quicker than this

    void Fields(FieldList& field) override;
};

// A thing that one worker at a time has in mind. Workers sense it by a collider on the same object.
class InteractableObject : public Component {
public:
    using Completion = Callback<InteractableObject*, bool>;  // with whether the work counts
    using Notice = Callback<InteractableObject*>;
    static constexpr const char* kTag = "InteractableObject";  // its object gets it by itself

    Ref<SceneObject> targeter;
    Ref<BoxCollider> interaction_collider;
    AnimationIndex* animation_index = nullptr;
    float _cost = 0;  // in stamina, which is also the experience that it gives

    virtual void Setup();

    // --- Choosing it

    virtual float GetPriority() const { return 0; }
    virtual float GetDistance(Vec3 from_position) const;
    virtual bool IsInteractable() const { return false; }
    bool is_targeted() const { return targeter; }
    // Another worker may take it over only when he is clearly closer, and the work has not begun.
    bool IsBetterTargeter(const SceneObject* candidate) const;
    virtual void Target(SceneObject* targeter);
    virtual void Untarget();
    // Without telling the worker.
    virtual void UntargetFSM() { targeter = nullptr; }

    // --- Working on it

    virtual void Interact();
    // The work itself. It must end in CompleteAction, also when it can't be done or the thing leaves meanwhile.
    virtual void Interact(const Completion&) {}
    virtual void Interact(SceneObject* targeter, const Completion& action_on_complete, const Notice& interacting);
    virtual void SetCompleteAction(const Completion& action_on_complete);
    // Releases the worker. Nothing happens when none waits.
    virtual void CompleteAction();
    // The worker begins to move. The delay ends when this object falls asleep.
    Routine FinishInteractionAfterDuration(const Callback<>& action, float duration);
    bool is_being_worked_on() const { return _work.IsRunning(); }

    virtual AnimationIndex* GetAnimationIndex() const { return animation_index; }
    virtual float GetInteractTime() const { return 1; }  // seconds
    virtual float GetAnimationSpeed() const { return 1; }
    virtual float Cost() const { return _cost; }
    // How quick its worker is: times are divided by this.
    float GetSpeedActionModifier() const;
    void SetColliderActive(bool active);

protected:
    InteractableObject() { object().SetTag(kTag); }

    // What its worker needs for so many seconds of work, but no less than the animation's shortest.
    float InteractTimeFor(float base_seconds) const;
    // The speed at which the animation plays once in the time of the work.
    float AnimationSpeedToFit() const;

private:
    Action<InteractableObject*, bool> _action_on_complete;
    Notice _interacting;
    Routine _work;
};

// A place to sit down. None is offered to workers, who rest at their house.
// In no scene.
class RestInteractableObject : public InteractableObject {
public:
    Ref<FillImageUI> _fill_image_ui;
    NEEDS(_fill_image_ui, interaction_collider, animation_index);

    void Setup() override;
    float GetPriority() const override { return 25; }
    bool IsInteractable() const override { return _interactable; }
    void Interact(const Completion& action_on_complete) override;
    float GetInteractTime() const override { return InteractTimeFor(_interaction_item); }
    float GetAnimationSpeed() const override { return AnimationSpeedToFit(); }
    void FinishInteract() { CompleteAction(); }
    void Remove() { CompleteAction(); }

private:
    bool _interactable = false;
    float _interaction_item = 1;  // seconds
};

// A job for tests: it takes three seconds, and wants doing once.
#pragma once

#include "engine/physics/collider.h"
#include "workers/interactable_object.h"

class Errand : public InteractableObject {
public:
    float priority = 25;
    bool is_done = false;

    // The scene owns the new object and the caller gets a reference to it. The collider has to be
    // handed over here, and the cost goes into the inherited _cost.
    static Errand& At(Vec3 place, float priority = 25, float cost = 1) {
        auto& errand = SceneObject::New("Errand").Add<Errand>();
        errand.object().SetPosition(place);
        errand.interaction_collider = errand.object().Add<BoxCollider>();
        errand.priority = priority;
        errand._cost = cost;
        return errand;
    }

    float GetPriority() const override { return priority; }
    bool IsInteractable() const override { return !is_done; }
    // A modifier of 1.5 makes it 3 / 1.5 = 2 seconds.
    float GetInteractTime() const override { return 3 / GetSpeedActionModifier(); }
    void Interact(const Completion& action_on_complete) override {
        SetCompleteAction(action_on_complete);
        FinishInteractionAfterDuration(Callback<>(this, &Errand::Finish), GetInteractTime());
    }

private:
    void Finish() {
        // Set before CompleteAction, so that whoever hears of the end already finds the job not
        // interactable.
        is_done = true;
        CompleteAction();
    }
};

/*
 * Runs a job from a worker's claim to the moment he is released. Target records who has it, and an
 * Interact override stores the completion. FinishInteractionAfterDuration then sends the notice
 * and keeps the running delay in _work, which also shuts out better-placed workers. CompleteAction
 * runs what was stored, so the completion has to be registered before the job can finish.
 */
#include "workers/interactable_object.h"

#include "engine/core/log.h"
#include "engine/physics/collider.h"
#include "framework/routines.h"
#include "ui/widgets/fill_bars.h"
#include "workers/fsm_controller.h"

ASSET_CLASS(AnimationIndex);

namespace {

FSMController* MindOf(const SceneObject* worker) {
    // The cast is unchecked: whatever state machine a targeter carries must be an FSMController.
    return worker ? static_cast<FSMController*>(worker->Get<IFiniteStateMachine>()) : nullptr;
}

}  // namespace

void AnimationIndex::Fields(FieldList& field) {
    field("trigger", trigger);
    field("index_name", index_name);
    field("index_value", index_value);
    field("duration", duration);
    field("min_duration", min_duration);
}

void InteractableObject::Setup() {
    // Out of a pool it is another thing in another place: whoever is still on his way to the old one must hear of it.
    InteractableObject::Untarget();
}

float InteractableObject::GetDistance(Vec3 from_position) const {
    return glm::distance(object().position(), from_position);
}

bool InteractableObject::IsBetterTargeter(const SceneObject* candidate) const {
    if (!is_targeted())
        return true;
    if (candidate == targeter.get() || is_being_worked_on())
        return false;
    float of_candidate = GetDistance(candidate->position());
    float of_targeter = GetDistance(targeter->position());
    // Both tests must pass, so that a small gain doesn't move the job to another worker. With the
    // targeter at 10, a candidate at 7 wins (7 < 7.5, gain 3); with 2 against 1.2 the gain of 0.8
    // is too small.
    return of_candidate < 0.75f * of_targeter && of_targeter - of_candidate > 1;
}

void InteractableObject::Target(SceneObject* targeter) {
    Untarget();
    this->targeter = targeter;
}

void InteractableObject::Untarget() {
    if (auto* worker = MindOf(targeter))
        worker->UntargetExistingTarget();
    targeter = nullptr;
}

void InteractableObject::Interact() {
    Interact(Completion());
}

void InteractableObject::Interact(SceneObject* targeter, const Completion& action_on_complete,
                                  const Notice& interacting) {
    if (is_targeted() && this->targeter != targeter)
        return;
    // Stored before the work starts, because FinishInteractionAfterDuration calls it at once.
    _interacting = interacting;
    Interact(action_on_complete);
}

void InteractableObject::SetCompleteAction(const Completion& action_on_complete) {
    _action_on_complete.Add(action_on_complete);
}

void InteractableObject::CompleteAction() {
    // Emptied first: the worker may take up this very thing again before the call returns.
    std::exchange(_action_on_complete, {}).Run(this, true);
}

Routine InteractableObject::FinishInteractionAfterDuration(const Callback<>& action, float duration) {
    _interacting(this);
    return _work = RoutineHelpers::DoAfterDelay(this, duration, [action] { action(); });
}

float InteractableObject::GetSpeedActionModifier() const {
    auto* worker = MindOf(targeter);
    return worker ? worker->speed_action_modifier() : 1;
}

void InteractableObject::SetColliderActive(bool active) {
    interaction_collider->SetEnabled(active);
}

float InteractableObject::InteractTimeFor(float base_seconds) const {
    // With the default minimum of 3, 8 seconds at modifier 2 take 4, while 4 seconds would take 2
    // and are raised to 3.
    return std::max(GetAnimationIndex()->min_duration, base_seconds / GetSpeedActionModifier());
}

float InteractableObject::AnimationSpeedToFit() const {
    // An animation of 2 seconds in a job of 4 gives 0.5, half speed.
    return GetAnimationIndex()->duration / GetInteractTime();
}

void RestInteractableObject::Setup() {
    InteractableObject::Setup();
    SetColliderActive(true);
    _interactable = false;
    _fill_image_ui->Setup(0, 1);
}

void RestInteractableObject::Interact(const Completion& action_on_complete) {
    // Registered before the awake check, since the early CompleteAction can release only a worker
    // whose callback is already stored.
    SetCompleteAction(action_on_complete);
    if (!object().awake()) {
        Log::Warning(name() + " Not active", this);
        return CompleteAction();
    }
    _interactable = false;
    SetColliderActive(false);
    FinishInteractionAfterDuration(Callback<>(this, &RestInteractableObject::FinishInteract), GetInteractTime());
}

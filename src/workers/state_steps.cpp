// The kinds of questions and of things to do that states are made of. Only the designer's files name them.
#include <algorithm>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "gridmap/terrain_objects.h"
#include "workers/fsm_controller.h"
#include "workers/sensors.h"
#include "workers/states.h"

namespace {

// --- Questions

struct AlwaysTrue : FSMDecision {
    // As the last transition of a state this makes an unconditional exit. Transitions listed after
    // it are not asked, because State stops at the first yes.
    bool Decide(FSMController&) override { return true; }
};

// A base for questions whose answer is fixed at no. A transition with one of these is passed over,
// and State goes on to the next or to its fallback.
struct AlwaysFalse : FSMDecision {
    bool Decide(FSMController&) override { return false; }
};
// Nobody follows a route, rallies or carries anything.
struct HasReachedEnd : AlwaysFalse {};
struct NPCHasNewRallyPoint : AlwaysFalse {};
struct NPCIsEmpty : AlwaysFalse {};
struct NPCIsFull : AlwaysFalse {};

struct RandomChance : FSMDecision {
    float _chance = 0.5f;

    // Draws anew at each asking and remembers nothing. With _chance 0.25 a draw of 0.2 says yes
    // and a draw of 0.25 says no.
    bool Decide(FSMController&) override { return Random::Range(0.0f, 1.0f) < _chance; }
    void Fields(FieldList& field) override { field("_chance", _chance); }
};

struct CanWander : FSMDecision {
    bool Decide(FSMController& fsm) override { return fsm.can_wander(); }
};

struct IsWandering : FSMDecision {
    bool Decide(FSMController& fsm) override { return fsm.is_wandering(); }
};

struct InterruptionWaiting : FSMDecision {
    // Only reads the flags. HandleInterruption clears the soft one alone, so after a hard
    // interruption this keeps saying yes until something else clears that flag.
    bool Decide(FSMController& fsm) override { return fsm.interrupt_soft || fsm.interrupt_hard; }
};

struct OutOfStamina : FSMDecision {
    // Asks for one whole point: at 1 he can go on, at 0.9 he is out.
    bool Decide(FSMController& fsm) override { return !fsm.stats_controller->stamina->HasEnough(1); }
};

// Once for each walk.
struct HasReachedTarget : FSMDecision {
    bool Decide(FSMController& fsm) override {
        // The flag must be read before it is reset. Asking uses up the answer, so a second such
        // question in the same state no longer sees this arrival.
        const bool has_reached = fsm.reached_target();
        fsm.ResetReachedTarget();
        return has_reached;
    }
};

// He takes the best job.
struct HasNextPointOfInterest : FSMDecision {
    bool Decide(FSMController& fsm) override {
        // A no leaves his former target and his wandering mark as they were, for the questions
        // that follow.
        InteractableObject* job = fsm.HasNextPointOfInterest() ? fsm.interaction_collider_io->GetNextObject() : nullptr;
        if (!job)  // also when none has a worth that can be reckoned with
            return false;
        // The target is set while the question is still being answered, so the state that this yes
        // leads to already finds it when its first action starts.
        fsm.SetTarget(&job->object());
        fsm.SetWandering(false);
        return true;
    }
};

// He strolls to anything, even to what another one works on.
struct HasAnyPointOfInterest : FSMDecision {
    bool Decide(FSMController& fsm) override {
        // This check has to come first, since the object drawn below is used without a test for
        // null.
        if (!fsm.HasAnyPointOfInterest())
            return false;
        fsm.SetTarget(&fsm.interaction_collider_io->GetAnyRandomObject()->object());
        fsm.SetWandering(true);
        return true;
    }
};

// Gives null both when he has no target and when his target is no node. The two questions below
// count that as a yes, so he does not stay with something he cannot work on.
const NodeData* TargetedNode(const FSMController& fsm) {
    const auto* node = fsm.current_target ? fsm.current_target->Get<NodeController>() : nullptr;
    return node ? node->Node_data : nullptr;
}

struct NodeIsEmpty : FSMDecision {
    bool Decide(FSMController& fsm) override {
        const NodeData* node = TargetedNode(fsm);
        return !node || node->curr_value <= 0;
    }
};

struct NodeIsInvalid : FSMDecision {
    bool Decide(FSMController& fsm) override {
        const NodeData* node = TargetedNode(fsm);
        // With an empty valid_nodes every node is invalid for him.
        return !node || std::ranges::count(fsm.valid_nodes, node->type) == 0;
    }
};

// --- What is done at once

struct QuickAction : FSMAction {
    virtual void Do(FSMController&) {}
    void Act(FSMController& fsm, const Callback<>& action_on_complete) final {
        // Do has to be finished first: the callback may start the next action or even another
        // state before it returns.
        Do(fsm);
        action_on_complete();
    }
};

struct AddPointOfInterest : QuickAction {};
struct AdvanceToNextPointOfInterest : QuickAction {};

struct HandleInterruption : QuickAction {
    // Clears only the soft flag; interrupt_hard stays as it is.
    void Do(FSMController& fsm) override { fsm.interrupt_soft = false; }
};

struct SetRestTarget : QuickAction {
    // All characters share this action, so it names the member and leaves it to the controller to
    // use its own point.
    void Do(FSMController& fsm) override { fsm.HeadFor(&FSMController::rest_point); }
};

struct SetSpawnTarget : QuickAction {
    void Do(FSMController& fsm) override { fsm.HeadFor(&FSMController::spawn_point); }
};

struct SetWanderTarget : QuickAction {
    void Do(FSMController& fsm) override {
        fsm.SetTargetPosition(fsm.GetRandomWanderPositionInBounds(), true);
        fsm.SetWandering(true);
    }
};

// --- What takes its time

struct Move : FSMAction {
    void Act(FSMController& fsm, const Callback<>& action_on_complete) override { fsm.Move(action_on_complete); }
    void Interrupt(FSMController& fsm) override { fsm.StopMoving(); }
};

struct NPCInteractWithObject : FSMAction {
    void Act(FSMController& fsm, const Callback<>& action_on_complete) override {
        // Without a target nothing would ever report back, so the step counts as done at once and
        // the transitions can decide.
        if (!fsm.current_target)
            return action_on_complete();
        // The callback is handed over before the interaction starts, so that one which ends
        // immediately still finds it.
        fsm.AddActionOnComplete(action_on_complete);
        fsm.Interact(fsm.current_target);
    }
};

struct Destroy : FSMAction {
    // Never reports completion: no later action or transition of the state follows from it.
    void Act(FSMController& fsm, const Callback<>&) override { fsm.Destroy(); }
};

// Interrupting these stops nothing. Their callback may still come after another state has begun;
// State then ignores it by its run number.
struct StandingAction : FSMAction {
    void Interrupt(FSMController&) final { Log::Message(name() + " Interrupt not implemented", this); }
};

struct Idle : StandingAction {
    void Act(FSMController& fsm, const Callback<>& action_on_complete) override { fsm.Idle(action_on_complete); }
};

struct ForceIdle : StandingAction {
    void Act(FSMController& fsm, const Callback<>& action_on_complete) override { fsm.ForceIdle(action_on_complete); }
};

struct LookAtRandom : StandingAction {
    void Act(FSMController& fsm, const Callback<>& action_on_complete) override {
        fsm.StartRoutine(fsm.LookAt(fsm.GetRandomDirectionToLookAt(), action_on_complete));
    }
};

struct Rest : StandingAction {
    void Act(FSMController& fsm, const Callback<>& action_on_complete) override { fsm.Rest(action_on_complete); }
};

// Until somebody gives him another state.
struct SlackOff : StandingAction {
    // Keeps the callback unused, so the state's transitions are never reached from here.
    void Act(FSMController&, const Callback<>&) override {}
};

ASSET_CLASS(AlwaysTrue);
ASSET_CLASS(CanWander);
ASSET_CLASS(HasAnyPointOfInterest);
ASSET_CLASS(HasNextPointOfInterest);
ASSET_CLASS(HasReachedEnd);
ASSET_CLASS(HasReachedTarget);
ASSET_CLASS(InterruptionWaiting);
ASSET_CLASS(IsWandering);
ASSET_CLASS(NodeIsEmpty);
ASSET_CLASS(NodeIsInvalid);
ASSET_CLASS(NPCHasNewRallyPoint);
ASSET_CLASS(NPCIsEmpty);
ASSET_CLASS(NPCIsFull);
ASSET_CLASS(OutOfStamina);
ASSET_CLASS(RandomChance);

ASSET_CLASS(AddPointOfInterest);
ASSET_CLASS(AdvanceToNextPointOfInterest);
ASSET_CLASS(Destroy);
ASSET_CLASS(ForceIdle);
ASSET_CLASS(HandleInterruption);
ASSET_CLASS(Idle);
ASSET_CLASS(LookAtRandom);
ASSET_CLASS(Move);
ASSET_CLASS(NPCInteractWithObject);
ASSET_CLASS(Rest);
ASSET_CLASS(SetRestTarget);
ASSET_CLASS(SetSpawnTarget);
ASSET_CLASS(SetWanderTarget);
ASSET_CLASS(SlackOff);

}  // namespace

// What drives a character: it walks him to where his state sends him, lets him work, idle and rest, and tells his
// controller what he does. Nothing of it runs every frame.
#pragma once

#include <utility>
#include <vector>

#include "engine/core/date_time.h"
#include "engine/scene/routine.h"
#include "engine/scene/tween.h"
#include "ui/widgets/ranges.h"
#include "workers/stats.h"

class FSMAction;
class IlluminatedTiles;
class InteractableObject;
class InteractionColliderInteractableObject;
class NodeController;
class NodeType;
class Pathfinder;
class State;
class Tile;
class TileGridManager;
template <class T>
class CellGrid;

struct IFiniteStateMachine {
    virtual ~IFiniteStateMachine() = default;
    virtual void TransitionToState(State* state) = 0;
};

class FSMController : public Component, public IFiniteStateMachine {
public:
    Ref<InteractionColliderInteractableObject> interaction_collider_io;
    MinMaxFloat idle_duration{2, 8};  // seconds
    Pathfinder* _pathfinder = nullptr;
    IlluminatedTiles* _illuminated_tiles = nullptr;
    TileGridManager* _tile_grid_manager = nullptr;
    bool _can_wander = false;
    bool _is_anchored = false;  // he wanders around one place, and no other job lures him off his way
    Box _wander_bounds;         // around where he is, or his anchor
    // Where he can stand at a job, seen from its middle: he takes the nearest. With none he stops half a step short.
    std::vector<Vec3> _working_places;
    NEEDS(interaction_collider_io, _pathfinder, _illuminated_tiles, _tile_grid_manager);

    // From his controller.
    Ref<StatsController> stats_controller;
    Ref<SceneObject> spawn_point, rest_point;
    std::vector<NodeType*> valid_nodes;

    // What he is at.
    State* current_state = nullptr;
    std::vector<FSMAction*> actions_queue;  // of the state, not yet begun
    std::vector<std::pair<FSMAction*, bool>> action_is_complete;
    int state_runs = 0;  // tells a completion that comes after its state has been left
    bool is_resting = false;
    bool interrupt_soft = false;  // ends a walk at its next corner
    bool interrupt_hard = false;
    bool has_target = false;
    Ref<SceneObject> current_target;  // none for a mere position
    std::vector<Vec3> path_to_target;

    Action<> transition_to_state, state_updated, update_speed, set_animation_speed_to_zero, on_resting;
    Action<InteractableObject*> interact, interacting, interact_successful, complete_and_untarget;

    // --- States

    virtual void Setup(float range, SceneObject* move_transform, SceneObject* character_object,
                       bool uses_interaction_collider, StatsController* stats_controller);
    void StartFSM(State* start_state);
    void TransitionToState(State* state) override;
    void AddActionOnComplete(const Callback<>& action) { _action_on_complete = action; }
    void CompleteAction();
    // He gives up what he holds and does nothing any more, until he is started again.
    virtual void Destroy();

    // --- Where to

    virtual void SetTarget(SceneObject* target);
    virtual void SetTargetPosition(Vec3 position, bool can_override);
    // For his spawn point or his rest point. He gives the walk up when that comes to lie elsewhere.
    using Place = Ref<SceneObject> FSMController::*;
    void HeadFor(Place place);
    void UntargetExistingTarget();
    // Without the exact end it leads to where he can work on the target.
    virtual void CalculatePathToTarget(Vec3 target, bool exact_end);
    bool HasNextPointOfInterest();
    bool HasAnyPointOfInterest();
    void NewInteractableObjectAvailable() { _new_interactable_object_available = true; }
    bool CanChangeTargets() const;
    bool HasHigherPriorityObject();
    void SetValidNodes(std::vector<NodeType*> values) { valid_nodes = std::move(values); }

    void SetAnchored(bool is_anchored, Vec3 anchor_position);
    void SetAnchored(bool is_anchored, Vec3 anchor_position, const Box& wander_bounds);
    bool can_wander() const { return _can_wander; }
    bool is_wandering() const { return _is_wandering; }
    void SetWandering(bool active) { _is_wandering = active; }
    Vec3 GetRandomWanderPositionInBounds() const;
    Vec3 GetRandomDirectionToLookAt() const;

    // --- Walking

    float stat_speed() const { return stats_controller->speed->current_value(); }
    float curr_default_speed() const { return _default_walk_speed * (_is_wandering ? _wandering_speed_modifier : 1); }
    float walk_speed_modifier() const { return stat_speed() / curr_default_speed(); }  // world units a second
    virtual void Move(const Callback<>& action_on_complete);
    virtual void RestartMove();
    // The running action does not complete.
    virtual void StopMoving();
    bool reached_target() const { return _reached_target; }
    void ResetReachedTarget() { _reached_target = false; }
    // In a straight line, whatever is in the way.
    void MoveToPositionForce(Vec3 position);
    void MoveToPositionForce(Vec3 position, const Callback<>& action_on_complete);
    virtual void UpdateSpeed() { update_speed(); }
    virtual void SetAnimationSpeedToZero() { set_animation_speed_to_zero(); }

    // --- Standing

    // Ends early when there is work.
    virtual void Idle(const Callback<>& action_on_complete);
    virtual void ForceIdle(const Callback<>& action_on_complete);
    void LookAtTarget(Vec3 point, float duration);
    Routine LookAt(Vec3 point, Callback<> action_on_complete);

    // --- Working and resting

    float current_speed_action() const { return stats_controller->speed_action->current_value(); }
    float speed_action_modifier() const { return current_speed_action() / _default_speed_action; }
    void Interact(SceneObject* target);
    void Interacting(InteractableObject* job) { interacting(job); }
    void CompleteAndUntarget(InteractableObject* job, bool success);

    void Rest(const Callback<>& action_on_complete);
    void FinishRest();
    // His house lets him go at its next look.
    void InterruptRest() { is_resting = false; }
    void ReduceStamina(float value) { stats_controller->stamina->Reduce(value); }
    void DepleteStaminaFull() { ReduceStamina(stats_controller->stamina->current_value()); }
    void RestoreStaminaFull() { stats_controller->stamina->Increase(stats_controller->stamina->default_value()); }

private:
    static constexpr float _priority_diff = 0.05f;  // by so much a job must be better to leave another for it
    static constexpr float _min_seconds_between_changing_target = 1;
    static constexpr float _wandering_speed_modifier = 1.5f;
    static constexpr float _default_walk_speed = 158;
    static constexpr float _default_speed_action = 100;

    void StopAllThatRuns();
    Routine Walk();
    bool ShouldAbandonWalk();
    float LegDuration(Vec3 to);
    float StartForcedMove(Vec3 position);
    bool FindRoute(const CellGrid<Tile*>& tiles, Vec3 target, bool exact_end);
    Vec3 PositionOf(Place place) const;
    Vec3 WorkingPlace(Vec3 coming_from) const;
    void AddEndPoint(Vec3 target, Vec3 coming_from, bool exact_end);
    void StandFor(float seconds, bool until_there_is_work, const Callback<>& action_on_complete);
    Routine Stand(float seconds, bool until_there_is_work);
    Routine WatchOverWork(Ref<InteractableObject> job);
    Vec3 RandomOffset() const;

    Ref<SceneObject> _move_transform;
    Ref<SceneObject> _character_object;  // the body, which turns
    Ref<NodeController> _occupied_node;
    Place _place_ahead = nullptr;
    Vec3 _anchor_position{0};
    Routine _move_routine, _idle_routine, _watch_routine;
    Tween _move_tween, _move_tween_force, _turn_tween;
    Callback<> _action_on_complete;
    DateTime _time_last_changed_target;
    int _changes_of_state = 0;  // that are under way, one inside the other
    int _job_number = 0;        // tells the completion of a job that he has given up
    bool _is_working = false;
    bool _waits_for_house = false;
    bool _move_check_higher_priority_obj = true;
    bool _uses_interaction_collider = true;
    bool _is_wandering = false;
    bool _reached_target = false;
    bool _new_interactable_object_available = false;
};

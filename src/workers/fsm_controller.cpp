/*
 * Carries out what the actions of a character's states ask for: a walk, a stand, a job or a rest.
 * A change of state stops what runs and lets the new state begin; an action stores its completion
 * here, and CompleteAction fires it when the action ends. A target has to be set before a walk,
 * because that claims the job or node and lays the path to follow. Giving the target up releases
 * those claims, while shared flags and counters keep late answers from ending a newer action.
 */
#include "workers/fsm_controller.h"

#include <algorithm>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/scene/frame_time.h"
#include "framework/routines.h"
#include "gridmap/illuminated_tiles.h"
#include "gridmap/pathfinding.h"
#include "gridmap/terrain_objects.h"
#include "gridmap/tile_grid_manager.h"
#include "workers/sensors.h"
#include "workers/states.h"

namespace {

constexpr int kMostChangesAtOnce = 50;  // states that never wait would else fill the stack
constexpr float kTurnSeconds = 0.1f;
constexpr double kSecondsBetweenChecks = 0.25;  // on a walk
constexpr float kNoDetourWithin = 1;
constexpr float kWorkingDistance = 0.5f;
constexpr int kLooksInAnIdle = 10;

}  // namespace

// --- States

void FSMController::Setup(float range, SceneObject* move_transform, SceneObject* character_object,
                          bool uses_interaction_collider, StatsController* stats_controller) {
    _move_transform = move_transform;
    _anchor_position = move_transform->position();
    UntargetExistingTarget();
    // Untargeting leaves has_target set when he was heading for a mere position, so it is cleared
    // here as well.
    has_target = interrupt_soft = interrupt_hard = false;
    path_to_target.clear();
    _uses_interaction_collider = uses_interaction_collider;
    interaction_collider_io->object().SetActive(uses_interaction_collider);
    if (uses_interaction_collider)
        interaction_collider_io->Setup(InteractableObject::kTag, range);
    this->stats_controller = stats_controller;
    _character_object = character_object;
}

void FSMController::StartFSM(State* start_state) {
    if (!start_state)
        return;
    current_state = start_state;
    start_state->DoActions(*this);
}

void FSMController::TransitionToState(State* state) {
    StopAllThatRuns();
    // A state whose actions end at once changes state again from inside DoActions, so the calls
    // nest. With fifty under way the next waits a frame, by which time the others have returned.
    if (_changes_of_state >= kMostChangesAtOnce) {
        StartRoutine([this, state]() -> Routine {
            co_await Wait::Frame();
            TransitionToState(state);
        });
        return;
    }
    struct Count {
        int& changes;
        ~Count() { --changes; }
    } count{++_changes_of_state};
    current_state = state;
    state->DoActions(*this);
    // If the actions of A lead straight to B, the events for B come first and those for A follow,
    // with current_state already B.
    transition_to_state();
    state_updated();
}

// A job or a house that still holds him finishes without him.
void FSMController::StopAllThatRuns() {
    StopAllRoutines();
    ++state_runs;
    // The flags go down before the event, so a job or house that answers during it finds nobody
    // waiting. The running action is not completed, and listeners get a null job.
    is_resting = _waits_for_house = false;
    if (std::exchange(_is_working, false))
        complete_and_untarget(nullptr);
}

void FSMController::CompleteAction() {
    std::exchange(_action_on_complete, {})();  // it puts the next action's completion there
}

void FSMController::Destroy() {
    StopAllThatRuns();
    StopMoving();
    _move_tween_force.Kill();
    UntargetExistingTarget();
    has_target = false;
}

// --- Where to

void FSMController::SetTarget(SceneObject* target) {
    UntargetExistingTarget();
    if (auto* job = target->Get<InteractableObject>())
        job->Target(&object());
    has_target = true;
    current_target = target;
    CalculatePathToTarget(target->position(), false);
    _move_check_higher_priority_obj = true;
    // A node is remembered only if he managed to occupy it, so that he does not free one that
    // another holds.
    if (auto* node = target->Get<NodeController>(); node && node->TryToOccupy(&object()))
        _occupied_node = node;
}

void FSMController::SetTargetPosition(Vec3 position, bool can_override) {
    UntargetExistingTarget();
    _move_check_higher_priority_obj = can_override;
    has_target = true;
    CalculatePathToTarget(position, true);
}

// Without such a place he stays where he is.
Vec3 FSMController::PositionOf(Place place) const {
    const SceneObject* point = this->*place;
    return (point ? *point : object()).position();
}

void FSMController::HeadFor(Place place) {
    SetTargetPosition(PositionOf(place), false);
    // Set after the call, which clears it while letting go of the old target.
    _place_ahead = place;
}

void FSMController::UntargetExistingTarget() {
    _place_ahead = nullptr;
    if (NodeController* node = std::exchange(_occupied_node, nullptr))
        node->Unoccupy();  // or nobody would ever clear it
    if (!current_target)
        return;
    if (auto* job = current_target->Get<InteractableObject>(); job && job->targeter == &object())
        job->UntargetFSM();
    has_target = false;
    current_target = nullptr;
}

void FSMController::CalculatePathToTarget(Vec3 target, bool exact_end) {
    path_to_target.clear();
    const Vec3 here = _move_transform->position();
    const TileGrid& tile_grid = *_tile_grid_manager->tile_grid;
    // A failed search adds no points, so the second one still starts with an empty path. If both
    // fail he goes straight.
    const bool has_route =
        glm::distance(here, target) > kNoDetourWithin &&
        (FindRoute(tile_grid.tiles_combined(), target, exact_end) || FindRoute(tile_grid.tiles(), target, exact_end));
    if (!has_route)
        AddEndPoint(target, here, exact_end);
}

bool FSMController::FindRoute(const CellGrid<Tile*>& tiles, Vec3 target, bool exact_end) {
    const GridSizeData& grid = _tile_grid_manager->grid();
    const Coord start = grid.PositionToCoord(_move_transform->position()), destination = grid.PositionToCoord(target);
    if (start == destination)
        return false;
    const CellGrid<bool>& lit = _illuminated_tiles->illuminated_tiles();
    PathMap paths = _pathfinder->FindPathsToDestination(tiles, lit, destination);
    if (!paths.Contains(start))
        return false;
    _pathfinder->SmoothPathsBetweenPoints(paths, *_tile_grid_manager->tile_grid, lit, start, destination);
    // Neither his own cell nor the destination becomes a corner. On a route A, B, C, D the path
    // gets B and C, then an end point chosen as seen from C.
    Coord last = start;
    for (auto next = paths.Next(start); next && *next != destination; next = paths.Next(last)) {
        last = *next;
        path_to_target.push_back(grid.CoordToPosition(last));
    }
    if (const Vec3 middle = grid.CoordToPosition(last); glm::distance(middle, target) >= 1e-5f)
        AddEndPoint(target, middle, exact_end);
    else
        Log::Warning(Format("{0} No path to target curr_cord:{1} vs target:({2}, {3}, {4})", name(), last.ToString(),
                            target.x, target.y, target.z),
                     this);
    return true;
}

// Both are seen from the job.
Vec3 FSMController::WorkingPlace(Vec3 coming_from) const {
    // Coming from (3, 0, 4) off the job's middle, he stops at (0.3, 0, 0.4), half a unit out on
    // his own side.
    if (_working_places.empty())
        return kWorkingDistance * Normalized(coming_from);
    return std::ranges::min(_working_places, {}, [=](Vec3 place) { return glm::distance(place, coming_from); });
}

void FSMController::AddEndPoint(Vec3 target, Vec3 coming_from, bool exact_end) {
    path_to_target.push_back(exact_end ? target : target + WorkingPlace(coming_from - target));
}

bool FSMController::HasNextPointOfInterest() {
    return interaction_collider_io->HasNextObject();
}

bool FSMController::HasAnyPointOfInterest() {
    return interaction_collider_io->HasAnyObject();
}

bool FSMController::CanChangeTargets() const {
    return _new_interactable_object_available &&
           std::abs((Clock::UtcNow() - _time_last_changed_target).TotalSeconds()) >
               double(_min_seconds_between_changing_target);  // also when the clock was set back
}

bool FSMController::HasHigherPriorityObject() {
    if (current_target && !current_target->awake()) {
        UntargetExistingTarget();
        return true;
    }
    if (!HasNextPointOfInterest())
        return false;
    // The news is used up by this one comparison; CanChangeTargets stays false until another
    // object is announced.
    _new_interactable_object_available = false;
    const InteractableObject* best = interaction_collider_io->GetNextObject();
    if (!best || current_target == &best->object())
        return false;
    const auto* current = current_target ? current_target->Get<InteractableObject>() : nullptr;
    // On the way to something that is no job, a job wins without comparison; otherwise the
    // difference must be at least 0.05.
    return !current || interaction_collider_io->GetPriorityDifference(*current, *best) >= _priority_diff;
}

void FSMController::SetAnchored(bool is_anchored, Vec3 anchor_position) {
    _is_anchored = is_anchored;
    _anchor_position = anchor_position;
}

void FSMController::SetAnchored(bool is_anchored, Vec3 anchor_position, const Box& wander_bounds) {
    SetAnchored(is_anchored, anchor_position);
    _wander_bounds = wander_bounds;
}

Vec3 FSMController::RandomOffset() const {
    const Vec3 low = _wander_bounds.Min(), high = _wander_bounds.Max();
    const float x = Random::Range(low.x, high.x);
    return {x, 0, Random::Range(low.z, high.z)};
}

Vec3 FSMController::GetRandomWanderPositionInBounds() const {
    const Vec3 base = _is_anchored ? _anchor_position : object().position();
    const Vec3 candidate = base + RandomOffset();
    const Coord cell = _tile_grid_manager->grid().PositionToCoord(candidate);
    // A draw that lands on a blocked or dark cell is not repeated: he gets the base, which is his
    // anchor or where he is.
    return _tile_grid_manager->tile_grid->IsPassable(cell) && _illuminated_tiles->IsIlluminated(cell) ? candidate
                                                                                                      : base;
}

Vec3 FSMController::GetRandomDirectionToLookAt() const {
    return object().position() + RandomOffset();
}

// --- Walking

void FSMController::Move(const Callback<>& action_on_complete) {
    _reached_target = false;
    _action_on_complete = action_on_complete;
    RestartMove();
}

void FSMController::RestartMove() {
    // The stored completion is kept, but the path is walked from its first corner, so it must have
    // been laid from where he stands now.
    _move_routine.Stop();
    _move_tween.Kill();
    StartRoutine(_move_routine = Walk());  // kept first: it may end at once, and the next walk begin
}

void FSMController::StopMoving() {
    _move_routine.Stop();
    _move_tween.Kill();
    SetAnimationSpeedToZero();
}

Routine FSMController::Walk() {
    bool abandons = false;
    for (size_t leg = 0; leg < path_to_target.size() && !interrupt_soft && !abandons; ++leg) {
        const Vec3 corner = path_to_target[leg];
        LookAtTarget(corner, kTurnSeconds);
        const double seconds = LegDuration(corner), arrival = FrameTime::Now() + seconds;
        _move_tween = Tweens::Position(*_move_transform, corner, seconds).Eased(Ease::kLinear);
        // The time left is measured against the arrival, so a late wake-up does not lengthen the
        // leg. One of 0.6 seconds is checked after about 0.25, 0.5 and 0.6.
        for (double left = seconds; left > 1e-4 && !abandons; left = arrival - FrameTime::Now()) {
            co_await Wait::Seconds(std::min(left, kSecondsBetweenChecks));
            abandons = ShouldAbandonWalk();
        }
        if (abandons)
            _move_tween.Kill();
        else
            _move_tween.Complete();
    }
    _reached_target = !abandons;
    SetAnimationSpeedToZero();
    // Cleared before the completion, which may lay the next path in the same vector.
    path_to_target.clear();
    CompleteAction();
}

bool FSMController::ShouldAbandonWalk() {
    // HeadFor lays its path to the exact position, so the last point tells where the place was
    // when he set out.
    if (!has_target || (_place_ahead && glm::distance(PositionOf(_place_ahead), path_to_target.back()) > 1))
        return true;
    // HasHigherPriorityObject comes last because it uses up the news and may release the target.
    if (!_move_check_higher_priority_obj || _is_anchored || !CanChangeTargets() || !HasHigherPriorityObject())
        return false;
    _time_last_changed_target = Clock::UtcNow();
    return true;
}

float FSMController::LegDuration(Vec3 to) {
    // Listeners can refresh the speed before it is read. A stat of 158 gives 1 unit a second, so 3
    // units take 3 seconds; while wandering the same stat makes it 4.5.
    UpdateSpeed();
    return glm::distance(_move_transform->position(), to) / walk_speed_modifier();
}

float FSMController::StartForcedMove(Vec3 position) {
    _move_tween.Kill();
    _move_tween_force.Kill();
    const float seconds = LegDuration(position);
    LookAtTarget(position, 0);
    _move_tween_force = Tweens::Position(*_move_transform, position, seconds)
                            .Eased(Ease::kLinear)
                            .OnComplete(this, &FSMController::SetAnimationSpeedToZero);
    return seconds;
}

void FSMController::MoveToPositionForce(Vec3 position) {
    StartForcedMove(position);
}

void FSMController::MoveToPositionForce(Vec3 position, const Callback<>& action_on_complete) {
    _move_routine.Stop();
    // Kept as the move routine, so that a new walk or StopMoving also cancels the callback, which
    // does not pass through CompleteAction.
    _move_routine = RoutineHelpers::DoAfterDelay(this, StartForcedMove(position), action_on_complete);
}

// --- Standing

void FSMController::Idle(const Callback<>& action_on_complete) {
    StandFor(Random::Range(idle_duration.min, idle_duration.max), true, action_on_complete);
}

void FSMController::ForceIdle(const Callback<>& action_on_complete) {
    StandFor(Random::Range(5.0f, 15.0f), false, action_on_complete);
}

void FSMController::StandFor(float seconds, bool until_there_is_work, const Callback<>& action_on_complete) {
    _action_on_complete = action_on_complete;
    SetAnimationSpeedToZero();
    // Without the collider no routine starts, and he stands until the state changes or something
    // else completes the action.
    if (_uses_interaction_collider)
        _idle_routine = StartRoutine(Stand(seconds, until_there_is_work));
}

Routine FSMController::Stand(float seconds, bool until_there_is_work) {
    const int looks = until_there_is_work ? kLooksInAnIdle : 1;
    for (int look = 1; look <= looks; ++look) {
        // An idle of 5 seconds looks for work each half second, so work that turns up after 1.2
        // ends it at 1.5. A forced idle is one wait without a look.
        co_await Wait::Seconds(double(seconds) / looks);
        if (look < looks && HasNextPointOfInterest())
            break;
    }
    CompleteAction();
}

void FSMController::LookAtTarget(Vec3 point, float duration) {
    _turn_tween.Kill();
    _turn_tween = Tweens::Face(*_character_object, point, duration);
}

// The callback is taken by value because the routine outlives the call that started it. The wait
// exceeds the turn, so he faces the point before the action completes.
Routine FSMController::LookAt(Vec3 point, Callback<> action_on_complete) {
    _action_on_complete = action_on_complete;
    LookAtTarget(point, 0.5f);
    co_await Wait::Seconds(0.6);
    CompleteAction();
}

// --- Working and resting

void FSMController::Interact(SceneObject* target) {
    const std::vector<InteractableObject*> jobs = target->GetAll<InteractableObject>();
    if (jobs.empty())
        return CompleteAction();
    InteractableObject* job = std::ranges::max(jobs, {}, &InteractableObject::GetPriority);
    LookAtTarget(target->position(), kTurnSeconds);
    // The job may have closed or gone to another while he walked; the action then ends without
    // costing stamina.
    if (!job->working() || (job->is_targeted() && job->targeter != &object()))
        return CompleteAndUntarget(job, false);

    // Set, and the watch started, before the job is told to begin, since it could finish within
    // that call.
    _is_working = true;
    auto completed = [this, number = ++_job_number](InteractableObject* done, bool success) {
        // If he left job 7 and is now at job 8, a late answer from 7 carries the wrong number and
        // is dropped.
        if (_is_working && number == _job_number)
            CompleteAndUntarget(done, success);
    };
    _watch_routine = StartRoutine(WatchOverWork(job));
    job->Interact(&object(), {this, completed}, {this, &FSMController::Interacting});
    interact(job);
}

// A job that leaves the garden under his hands may forget to release him.
Routine FSMController::WatchOverWork(Ref<InteractableObject> job) {
    const double expected_end = FrameTime::Now() + double(job->GetInteractTime());
    do
        co_await Wait::Seconds(1);
    while (job && job->working() && (job->is_being_worked_on() || FrameTime::Now() < expected_end));
    // A job of 3 seconds that is no longer worked on but never reports ends the loop after about
    // 3. This last second still lets it answer, and a regular completion stops this routine.
    co_await Wait::Seconds(1);
    Log::Message(name() + " is freed from a job that forgot him", this);
    CompleteAndUntarget(nullptr, false);
}

void FSMController::CompleteAndUntarget(InteractableObject* job, bool success) {
    _is_working = false;
    _watch_routine.Stop();
    if (success) {
        interact_successful(job);
        ReduceStamina(job->Cost());
    }
    complete_and_untarget(job);
    // Released before the completion, which may already set the next target; afterwards this would
    // drop the new one.
    UntargetExistingTarget();
    CompleteAction();
}

void FSMController::Rest(const Callback<>& action_on_complete) {
    _action_on_complete = action_on_complete;
    // Both are set before the event, in case a listener finishes the rest at once. InterruptRest
    // lowers just is_resting, so the action still completes with FinishRest.
    is_resting = _waits_for_house = true;
    on_resting();
}

void FSMController::FinishRest() {
    is_resting = false;
    if (std::exchange(_waits_for_house, false))
        CompleteAction();
}

/*
 * Keeps routines waiting and lets them go on when their time has come. StartRoutine links a
 * routine to its host and runs it up to its first wait. Step resumes the code, and Schedule then
 * puts it into a queue sorted by time or on the list for its kind of wait, from which RunDue,
 * RunFixedStep and RunEndOfFrame take it for the next Step. The state lives inside the coroutine
 * and is counted by its handles, plus one for the host while it runs.
 */
#include "engine/scene/routine.h"

#include <algorithm>

#include "engine/core/date_time.h"
#include "engine/core/log.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/scene_object.h"

namespace {

using Queue = std::map<RoutineState::Due, RoutineState*>;

// Keys are a time and the number of the wait, so waits due at the same moment end in the order in
// which they began, and no two keys are equal.
Queue by_time, by_real_time;
std::vector<RoutineState*> next_frame, tests, fixed_step, end_of_frame;  // in the order in which the waits began
uint64_t waits_begun = 0;

// Goes on while the app is paused.
double RealTime() {
    return Clock::Uptime().TotalSeconds();
}

std::vector<RoutineState*>& ListOf(Wait::Kind kind) {
    switch (kind) {
        case Wait::Kind::kUntil: return tests;
        case Wait::Kind::kFixedStep: return fixed_step;
        case Wait::Kind::kEndOfFrame: return end_of_frame;
        default: return next_frame;
    }
}

}  // namespace

// Zero or less means the next frame.
Wait Wait::Seconds(double seconds) {
    return {.kind = seconds > 0 ? Kind::kSeconds : Kind::kFrame, .seconds = seconds};
}
Wait Wait::RealSeconds(double seconds) {
    return {.kind = seconds > 0 ? Kind::kRealSeconds : Kind::kFrame, .seconds = seconds};
}
Wait Wait::Frame() {
    return {};
}
Wait Wait::EndOfFrame() {
    return {.kind = Kind::kEndOfFrame};
}
Wait Wait::FixedStep() {
    return {.kind = Kind::kFixedStep};
}
Wait Wait::Until(std::function<bool()> holds) {
    return {.kind = Kind::kUntil, .holds = std::move(holds)};
}

// The handle made here is the first reference. The code itself stands still at its start until
// StartRoutine steps it.
Routine Routine::promise_type::get_return_object() {
    code = std::coroutine_handle<promise_type>::from_promise(*this);
    return Routine(static_cast<RoutineState*>(this));
}

// Only puts the wait down. The code then suspends, and Step passes the state to Schedule.
std::suspend_always Routine::promise_type::await_transform(Wait next_wait) {
    wait = std::move(next_wait);
    return {};
}

Routine::Routine(RoutineState* state) : state_(state) {
    if (state_)
        ++state_->references;
}

Routine::~Routine() {
    if (state_ && --state_->references == 0) {
        auto made_by = std::move(state_->made_by);  // the code goes before what it refers to
        // The state is part of the coroutine's own memory and is gone after this, which is why
        // `made_by` was moved out before.
        state_->code.destroy();
    }
}

void Routine::Stop() {
    if (IsRunning())
        Stop(*state_);
}

// `kept` holds the state while the host's reference is given back, which may be the last one
// besides it.
void Routine::Stop(RoutineState& state) {
    Routine kept(&state);
    if (state.previous)
        state.previous->next = state.next;
    else
        state.host->routines_ = state.next;
    if (state.next)
        state.next->previous = state.previous;
    state.next = state.previous = nullptr;
    state.host = nullptr;
    Routines::Forget(state);
    --state.references;  // the one that its host held
}

Routine Component::StartRoutine(Routine routine, std::shared_ptr<void> made_by) {
    // Before the start, since the first step may already run the code to its end.
    if (routine.state_)
        routine.state_->made_by = std::move(made_by);
    return StartRoutine(std::move(routine));
}

// A routine that can't start, has ended or is running comes back as it was.
Routine Component::StartRoutine(Routine routine) {
    if (!object().awake() || is_going_) {
        Log::Warning("A routine can't start on a sleeping object", this);
        return routine;
    }
    if (routine.HasEnded() || routine.IsRunning())
        return routine;
    RoutineState& state = *routine.state_;
    ++state.references;
    state.host = this;
    state.next = routines_;
    if (routines_)
        routines_->previous = &state;
    routines_ = &state;
    // A routine can stop itself and be started again by its own code. It is still running then and
    // can't be resumed; the Step under way schedules it at its next wait.
    if (!state.is_stepping)
        Routines::Step(routine);
    return routine;
}

void Component::StopAllRoutines() {
    while (routines_)
        Routine::Stop(*routines_);
}

// Takes a handle of its own, so the state outlives the step even if the code drops the others.
void Routines::Step(Routine routine) {
    RoutineState& state = *routine.state_;
    state.is_stepping = true;
    try {
        state.code.resume();
    } catch (const std::exception& error) {
        // The promise throws the error on, and a coroutine left that way counts as done, so it is
        // stopped below like one that reached its end.
        Log::Error(std::string("A routine ended with an error: ") + error.what(), state.host);
    }
    state.is_stepping = false;
    if (!state.host)
        return;  // it has stopped itself
    if (state.code.done())
        Routine::Stop(state);
    else
        Schedule(state);
}

void Routines::Schedule(RoutineState& state) {
    state.is_waiting = true;
    state.waiting_frame = FrameTime::Number();
    ++waits_begun;
    // However short, a wait never ends in the frame in which it began.
    double seconds = std::max(state.wait.seconds, 2 * FrameTime::kTolerance);
    // RunDue takes what is due up to one tolerance ahead, so the least wait of two tolerances
    // stays out of its reach.
    switch (state.wait.kind) {
        case Wait::Kind::kSeconds:
            state.due = by_time.emplace(RoutineState::Due{FrameTime::Now() + seconds, waits_begun}, &state).first;
            break;
        case Wait::Kind::kRealSeconds:
            state.due = by_real_time.emplace(RoutineState::Due{RealTime() + seconds, waits_begun}, &state).first;
            break;
        // The place lets Forget find the entry without a search.
        default: state.place = ListOf(state.wait.kind).size(); ListOf(state.wait.kind).push_back(&state);
    }
}

// Relies on `wait` being the one Schedule saw. That holds, since only running code sets a new one,
// and it isn't waiting then.
void Routines::Forget(RoutineState& state) {
    if (!state.is_waiting)
        return;
    state.is_waiting = false;
    if (state.wait.kind == Wait::Kind::kSeconds) {
        by_time.erase(state.due);
    } else if (state.wait.kind == Wait::Kind::kRealSeconds) {
        by_real_time.erase(state.due);
    } else {
        // Emptied, not erased: the list may just be walked.
        ListOf(state.wait.kind)[state.place] = nullptr;
    }
}

// Goes on with those that began to wait before this frame, or before this call where one call a frame isn't the rule.
void Routines::RunList(std::vector<RoutineState*>& list) {
    // Waits that begin during the walk are added behind `count` and are left for the next call.
    size_t count = list.size();
    bool once_a_frame = &list == &next_frame || &list == &tests;
    for (size_t i = 0; i < count; ++i) {
        RoutineState* state = list[i];
        // A wait for a frame that began in frame 7 is passed over while the number is 7, and ends
        // in frame 8.
        if (!state || (once_a_frame && state->waiting_frame == FrameTime::Number()))
            continue;
        Routine routine(state);  // stays, whatever its test or its code do to it
        if (state->wait.kind == Wait::Kind::kUntil) {
            try {
                if (!state->wait.holds())
                    continue;
            } catch (const std::exception& error) {
                Log::Error(std::string("A routine's test ended with an error: ") + error.what(), state->host);
                routine.Stop();
            }
            if (!list[i])
                continue;  // it was stopped
        }
        // Cleared before the step, since Schedule may put the same routine on this list again, at
        // a new place.
        list[i] = nullptr;
        state->is_waiting = false;
        Step(std::move(routine));
    }
    // Closing the gaps moves the entries, so the places are counted anew: of none, B, none, D, B
    // gets 0 and D gets 1.
    if (std::erase(list, nullptr))
        for (size_t place = 0; RoutineState * state : list)
            state->place = place++;
}

void Routines::RunFixedStep() {
    RunList(fixed_step);
}

void Routines::RunDue() {
    for (auto [queue, now] : {std::pair(&by_time, FrameTime::Now()), std::pair(&by_real_time, RealTime())})
        while (!queue->empty() && queue->begin()->first.first <= now + FrameTime::kTolerance) {
            RoutineState* state = queue->begin()->second;
            // Taken out before the step, which may put the state back with a new key.
            queue->erase(queue->begin());
            state->is_waiting = false;
            Step(Routine(state));
        }
    RunList(next_frame);
    RunList(tests);
}

void Routines::RunEndOfFrame() {
    RunList(end_of_frame);
}

// Routines that were stopped leave empty entries until the next RunList, and these don't count.
int Routines::Count() {
    auto waiting = [](const auto& list) { return list.size() - size_t(std::count(list.begin(), list.end(), nullptr)); };
    return int(by_time.size() + by_real_time.size() + waiting(next_frame) + waiting(tests) + waiting(fixed_step) +
               waiting(end_of_frame));
}

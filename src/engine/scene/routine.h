// Timed routines: functions that wait in the middle and go on in a later frame.
//
//     Routine Plot::Grow() {
//         co_await Wait::Seconds(30);
//         SetStage(kRipe);
//     }
//     growing = StartRoutine(Grow());
#pragma once

#include <coroutine>
#include <functional>
#include <map>
#include <memory>
#include <utility>

#include "engine/core/keep.h"
#include "engine/scene/component.h"

// A small value that many routines can share.
class Wait {
public:
    static Wait Seconds(double seconds);
    static Wait RealSeconds(double seconds);
    static Wait Frame();
    static Wait EndOfFrame();
    static Wait FixedStep();
    // Asks once a frame, from the next one on.
    static Wait Until(std::function<bool()> holds);

    enum class Kind { kSeconds, kRealSeconds, kFrame, kEndOfFrame, kFixedStep, kUntil };
    Kind kind = Kind::kFrame;
    double seconds = 0;
    std::function<bool()> holds;
};

struct RoutineState {
    using Due = std::pair<double, uint64_t>;  // when, and in which order the waits began

    std::coroutine_handle<> code;
    Component* host = nullptr;
    RoutineState* next = nullptr;  // of the same host
    RoutineState* previous = nullptr;
    std::shared_ptr<void> made_by;
    Wait wait;
    std::map<Due, RoutineState*>::iterator due;
    size_t place = 0;  // on its list, where it waits for something other than a time
    int references = 0;
    int waiting_frame = 0;
    bool is_waiting = false;  // the scheduler knows it
    bool is_stepping = false;
};

// A handle to one. Copies mean the same routine; the code and what it holds go when it has ended or nobody can start
// it again.
class Routine {
public:
    struct promise_type : RoutineState {
        Routine get_return_object();
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception() { throw; }
        std::suspend_always await_transform(Wait next_wait);
    };

    Routine() = default;  // reads as ended
    Routine(const Routine& other) : Routine(other.state_) {}
    Routine(Routine&& other) noexcept : state_(std::exchange(other.state_, nullptr)) {}
    Routine& operator=(Routine other) {
        std::swap(state_, other.state_);
        return *this;
    }
    ~Routine();

    // Started, and neither stopped nor at its end.
    bool IsRunning() const { return state_ && state_->host; }
    bool HasEnded() const { return !state_ || state_->code.done(); }
    // Also from inside: it runs on to its next wait then, and that was the last. Started again, it goes on behind the
    // wait in which it was stopped.
    void Stop();
    bool operator==(const Routine&) const = default;

private:
    friend class Component;
    friend class Routines;
    explicit Routine(RoutineState* state);
    static void Stop(RoutineState& state);

    RoutineState* state_ = nullptr;
};

template <class Function>
Routine Component::StartRoutine(Function function) {
    // The code uses what the lambda has captured, so the lambda must stay as long as the code.
    std::shared_ptr<void> kept = Keep(std::move(function));
    return StartRoutine((*static_cast<Function*>(kept.get()))(), kept);
}

// The frame's side of them.
class Routines {
public:
    static void RunFixedStep();
    static void RunDue();
    static void RunEndOfFrame();
    // How many wait; none may be left when the game has ended.
    static int Count();

private:
    friend class Component;
    friend class Routine;
    static void Step(Routine routine);
    static void Schedule(RoutineState& state);
    static void Forget(RoutineState& state);
    static void RunList(std::vector<RoutineState*>& list);
};

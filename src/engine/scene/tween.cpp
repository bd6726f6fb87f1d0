/*
 * Moves values over time, alone or arranged in sequences. Run advances each playing tween by the
 * time since its last turn; MoveTo turns its time into a pass and a share, which a motion shows or
 * a sequence sweeps its steps to, through their own MoveTo. The playing list owns what runs, so a
 * tween goes on without a handle; the directory finds paused tweens and those of an object without
 * owning them. Killing, restarting and completing raise cuts, by which a movement under way
 * notices that it must stop.
 */
#include "engine/scene/tween.h"

#include <algorithm>
#include <climits>
#include <limits>
#include <numbers>
#include <unordered_map>
#include <unordered_set>

#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/routine.h"

namespace {

constexpr double kTolerance = FrameTime::kTolerance;
constexpr double kInfinity = std::numeric_limits<double>::infinity();
constexpr double kNever = std::numeric_limits<double>::quiet_NaN();  // differs from every time

std::vector<std::shared_ptr<TweenState>> playing;
bool is_running = false;

// Where tweens are found that need not be playing. Each takes itself off when it goes.
struct Directory {
    std::unordered_map<Ref<const SceneObject>, std::vector<TweenState*>> by_object;
    std::unordered_set<TweenState*> paused;
};
Directory& TheDirectory() {
    static auto* directory = new Directory;  // outlives the handles that are still held when the program ends
    return *directory;
}

}  // namespace

// A tween has a motion, a sequence has steps, a call in a sequence has neither.
struct TweenState : std::enable_shared_from_this<TweenState> {
    ~TweenState();

    // --- What was asked for

    std::unique_ptr<Motion> motion;
    Ref<Thing> target;
    Ref<const SceneObject> object;                   // the target, or what it is on
    // Index in the object's list, so that the destructor can take the tween out without a search.
    // The tween moved into a freed place gets the new index.
    size_t place_with_object = 0;                    // in the directory
    TweenState* sequence = nullptr;                  // of a step, as long as that exists
    std::vector<std::shared_ptr<TweenState>> steps;  // in the order of their starts
    Callback<> on_complete;
    double start = 0;  // in its sequence
    double delay = 0;
    double length = 0;  // of one pass
    int passes = 1;
    Loop loop = Loop::kRestart;
    Ease ease = Ease::kLinear;

    // --- How far it is

    bool is_step = false;  // its sequence moves it
    bool is_killed = false;
    bool is_alive = true;
    bool is_playing = false;
    bool is_listed = false;
    bool was_paused = false;
    int cuts = 0;       // killed, restarted, completed: what was under way then goes no further
    double played = 0;  // seconds
    double clock = 0;   // the frame time up to which it has played

    bool has_begun = false;    // the motion knows where it began
    bool has_arrived = false;  // in the present pass of its sequence
    bool adds = false;
    double shown = kNever;  // the time that the motion shows
    int pass = 0;           // of a sequence
    double reached = -1;    // on its steps' time line
    double last_start = 0;  // of what was last appended

    // One movement of a whole tween or sequence along its time line.
    struct Course {
        const TweenState& whole;
        int cuts;
        bool forward = true;  // not on the way back of a sequence that goes back and forth
        bool silent = false;  // nothing is called

        bool IsCut() const { return whole.cuts != cuts; }
    };
    struct Moment {
        int pass;
        double share;  // of that pass
    };

    // The delay comes once, before the first pass: delay 1, length 2 and 3 passes make 7. An
    // endless tween has an infinite total and so never arrives by itself.
    double Total() const { return passes == kEndless ? kInfinity : delay + passes * length; }
    double End() const { return start + Total(); }
    bool IsGone() const;
    bool IsWayBack(int pass) const { return loop == Loop::kBackAndForth && pass % 2 == 1; }
    Moment MomentAt(double time) const;
    double Progress(Moment moment) const;

    void Advance();
    void MoveTo(double time, const Course& course);
    void MoveSteps(Moment moment, const Course& course);
    void Sweep(double to, Course course);
    void BeginPass(bool forward);
    void Forget(bool adds);
    void SetAlive(bool alive);
    void Kill();
    void KillWithEmptiedSequences();
};

namespace {

// An error ends what caused it, and nothing else.
template <class Function>
void Guard(const TweenState& tween, Function function) {
    try {
        function();
    } catch (const std::exception& error) {
        Log::Error("A tween failed: " + std::string(error.what()), tween.target);
    }
}

// Steps are refused because their sequence moves them. The clock is set to now, so time spent
// paused does not count. A tween paused and played again between two runs is still in the list and
// must not be added twice.
void Start(const std::shared_ptr<TweenState>& tween) {
    if (tween->is_step || tween->is_playing || !tween->is_alive)
        return;
    tween->is_playing = true;
    tween->clock = FrameTime::Now();
    if (!tween->is_listed)
        playing.push_back(tween);
    tween->is_listed = true;
}

}  // namespace

TweenState::~TweenState() {
    for (auto& step : steps) {
        step->sequence = nullptr;
        step->SetAlive(false);
    }
    Directory& directory = TheDirectory();
    if (was_paused)
        directory.paused.erase(this);
    if (const auto entry = directory.by_object.find(object); entry != directory.by_object.end()) {
        std::vector<TweenState*>& tweens = entry->second;
        tweens.back()->place_with_object = place_with_object;
        tweens[place_with_object] = tweens.back();
        tweens.pop_back();
        if (tweens.empty())
            directory.by_object.erase(entry);
    }
}

// Nothing is left to do: it was killed, its target is gone, or all steps of a sequence are gone.
// Without motion and steps, a length from Interval or a callback is enough to keep it.
bool TweenState::IsGone() const {
    if (is_killed)
        return true;
    if (motion)
        return !target;
    if (steps.empty())
        return length == 0 && !on_complete;
    return std::all_of(steps.begin(), steps.end(), [](const auto& step) { return step->IsGone(); });
}

TweenState::Moment TweenState::MomentAt(double time) const {
    // With delay 1, length 2 and 3 passes, time 4 gives pass 1 at share 0.5. Time 7 would be pass
    // 3 at share 0; the limit makes it pass 2 at share 1, the end of the last pass.
    int last = passes == kEndless ? INT_MAX : passes - 1;
    // An endless tween without length stays in pass 0: given the last pass instead, MoveSteps
    // would have to walk through INT_MAX of them.
    if (length <= 0)
        return {passes == kEndless ? 0 : last, 1};
    double share = std::max(0.0, (time - delay) / length);
    int pass = int(std::min(share, double(last)));
    return {pass, std::min(share - pass, 1.0)};
}

double TweenState::Progress(Moment moment) const {
    // A way back mirrors the share before the ease, so it retraces the way there: at share 0.25 it
    // shows what the way there showed at 0.75.
    return Eased(ease, IsWayBack(moment.pass) ? 1 - moment.share : moment.share);
}

void TweenState::Advance() {
    if (IsGone()) {
        Kill();
        return;
    }
    played += FrameTime::Now() - clock;
    clock = FrameTime::Now();
    MoveTo(played, {*this, cuts});
}

// A time of its own, where 0 is the start of its delay.
void TweenState::MoveTo(double time, const Course& course) {
    double total = Total();
    // Rounding in the summed frame times must not put off the arrival. Snapped to the exact ends,
    // time can be compared with total and 0 below.
    if (time > total - kTolerance)
        time = total;
    else if (std::abs(time) < kTolerance)
        time = 0;
    if (!has_begun) {
        // Begin comes only when the delay is over, so a motion starts from where its object is by
        // then.
        if (time < delay - kTolerance)
            return;
        has_begun = true;
        if (motion)
            motion->Begin(adds);
    }
    if (!motion) {
        MoveSteps(MomentAt(time), course);
    } else if (time != shown) {
        shown = time;
        Moment moment = MomentAt(time);
        // With Loop::kAdd each finished pass adds a whole: the middle of pass 2 at linear ease
        // shows 2.5.
        motion->Show(Progress(moment) + (loop == Loop::kAdd ? moment.pass : 0));
    }
    bool is_there = course.forward ? time >= total : time <= 0;
    if (!is_there || has_arrived || course.silent || course.IsCut())
        return;
    has_arrived = true;
    // Ended before the callback runs, so that a Restart inside the callback is not undone
    // afterwards.
    SetAlive(false);
    Callback<> call = on_complete;  // which may be replaced meanwhile
    call();
}

// Goes pass by pass, so that callbacks in passes skipped by a long frame still come. From pass 0
// to pass 2 it sweeps to the end of 0, through all of 1, then into 2.
void TweenState::MoveSteps(Moment moment, const Course& course) {
    while (pass != moment.pass) {
        bool to_next = moment.pass > pass;
        Sweep(length * Progress({pass, to_next ? 1.0 : 0.0}), course);
        if (course.IsCut())
            return;
        pass += to_next ? 1 : -1;
        if (loop == Loop::kRestart) {
            // A restart sets the steps back to the beginning without calls. Going back and forth
            // needs no such jump, for one pass ends where the next begins, and with kAdd the steps
            // go on from where they are.
            Course back = course;
            back.silent = true;
            Sweep(length * Progress({pass, to_next ? 0.0 : 1.0}), back);
        }
        // When an ease leads backwards across the border of a pass, has_arrived stays set and
        // callbacks are not repeated.
        if (to_next == course.forward)
            BeginPass(course.forward);
    }
    Sweep(length * Progress(moment), course);
}

// Takes the steps along to a point of their time line. Over a whole sequence an ease may also lead backwards.
void TweenState::Sweep(double to, Course course) {
    course.forward = course.forward != IsWayBack(pass);
    auto move = [&](TweenState& step) {
        if (step.IsGone())
            step.SetAlive(false);
        else
            Guard(step, [&] { step.MoveTo(to - step.start, course); });
        return !course.IsCut();
    };
    if (to >= reached) {
        // Steps are sorted by start, so the first later one ends the loop. From 0.5 to 1.5 over
        // steps lasting 0 to 1 and 1 to 2, the first is moved to its end before the second begins.
        // Those that had ended by reached are left out.
        for (size_t i = 0; i < steps.size() && steps[i]->start <= to + kTolerance; ++i)
            if (steps[i]->End() > reached && !move(*steps[i]))
                return;
    } else {
        for (size_t i = steps.size(); i-- > 0;)
            if (steps[i]->start < reached && steps[i]->End() >= to - kTolerance && !move(*steps[i]))
                return;
    }
    // Not set after a cut: a restart has just reset reached, and overwriting it would leave out
    // the first steps.
    reached = to;
}

// From here on the steps are called again.
void TweenState::BeginPass(bool forward) {
    forward = forward != IsWayBack(pass);
    // Beyond either end, so that steps without length that stand at 0 or at the very end are
    // passed again.
    reached = forward ? -1 : length + 1;
    for (auto& step : steps) {
        step->has_arrived = false;
        // With kAdd the steps forget their beginning and take it afresh from where the last pass
        // left them; otherwise each pass repeats the same way.
        if (loop == Loop::kAdd)
            step->Forget(true);
        else
            step->BeginPass(forward);
    }
}

void TweenState::Forget(bool adds_now) {
    has_begun = has_arrived = false;
    adds = adds_now;
    shown = kNever;
    pass = 0;
    reached = -1;
    for (auto& step : steps)
        step->Forget(adds_now);
}

// With all its steps. It plays again only once it is started.
void TweenState::SetAlive(bool alive) {
    is_alive = alive && !is_killed;
    is_playing = false;
    for (auto& step : steps)
        step->SetAlive(is_alive);
}

void TweenState::Kill() {
    ++cuts;
    is_killed = true;
    SetAlive(false);
    on_complete = {};
}

// One that has ended is spared, so that it can still be started again.
void TweenState::KillWithEmptiedSequences() {
    // While other steps of its sequence are left, only this step is killed and the sequence goes
    // on without it. The climb stops at the first sequence that still has something to do.
    const TweenState* whole = this;
    while (whole->sequence)
        whole = whole->sequence;
    if (!whole->is_alive)
        return;
    Kill();
    for (TweenState* above = sequence; above && above->IsGone();) {
        auto kept = above->shared_from_this();  // its own callback may be all that holds it
        above->Kill();
        above = above->sequence;
    }
}

// --- Handles

Tween::Tween(std::shared_ptr<TweenState> state) : state_(std::move(state)) {}

Tween& Tween::Eased(Ease ease) {
    if (state_)
        state_->ease = ease;
    return *this;
}

Tween& Tween::Delay(double seconds) {
    if (state_)
        state_->delay = std::max(0.0, seconds);
    return *this;
}

Tween& Tween::Loops(int times, Loop loop) {
    if (state_) {
        state_->passes = times < 0 ? kEndless : std::max(times, 1);
        state_->loop = loop;
    }
    return *this;
}

Tween& Tween::SetOnComplete(Callback<> callback) {
    if (state_ && !state_->is_killed)
        state_->on_complete = std::move(callback);
    return *this;
}

Tween& Tween::Pause() {
    if (IsPlaying()) {
        state_->is_playing = false;
        state_->was_paused = true;
        // Run drops a paused tween from the playing list, and from then on only handles own it.
        // The directory lets KillAll find it still.
        TheDirectory().paused.insert(state_.get());
    }
    return *this;
}

Tween& Tween::Play() {
    if (state_)
        Start(state_);
    return *this;
}

void Tween::Restart() {
    if (!state_ || state_->is_killed || state_->is_step)
        return;
    // Forget makes the motion begin anew, and the delay runs again since played is 0. Start comes
    // after SetAlive because it refuses what is not alive.
    ++state_->cuts;
    state_->Forget(false);
    state_->played = 0;
    state_->SetAlive(true);
    Start(state_);
}

void Tween::Kill() {
    if (state_)
        state_->Kill();
}

void Tween::Complete() {
    if (!IsAlive() || state_->is_step)
        return;
    auto tween = state_;  // a callback may set this very handle to something else
    int passes = tween->passes;
    // An endless tween is completed at the end of its present pass: length 2 and played 5 is pass
    // 2, so passes becomes 3 and the total 6. The old number is put back at the end.
    if (passes == kEndless)
        tween->passes = tween->MomentAt(tween->played).pass + 1;
    tween->played = tween->Total();
    ++tween->cuts;
    if (!tween->IsGone())
        tween->MoveTo(tween->played, {*tween, tween->cuts});
    tween->passes = passes;
}

bool Tween::IsAlive() const {
    return state_ && state_->is_alive;
}

bool Tween::IsPlaying() const {
    return state_ && state_->is_playing;
}

Tween::operator Wait() const {
    // The wait keeps its own handle. It ends on completion and on a kill; a paused tween is still
    // alive and is waited for, and an empty handle ends the wait at once.
    return Wait::Until([tween = *this] { return !tween.IsAlive(); });
}

NewTween::NewTween(Thing& target, std::unique_ptr<Motion> motion, double seconds)
    : Tween(std::make_shared<TweenState>()) {
    state_->motion = std::move(motion);
    state_->target = target;
    // A component's tweens are listed under its object, so KillAllOf reaches them too.
    auto* component = dynamic_cast<Component*>(&target);
    state_->object = component ? &component->object() : dynamic_cast<SceneObject*>(&target);
    if (state_->object) {
        std::vector<TweenState*>& tweens = TheDirectory().by_object[state_->object];
        state_->place_with_object = tweens.size();
        tweens.push_back(state_.get());
    } else {
        state_->object = nullptr;  // one that is gone may still have others listed
    }
    state_->length = std::max(0.0, seconds);
    state_->ease = Ease::kOutQuad;
    Start(state_);
}

// A handle used as a temporary dies at the end of its statement, after chained calls such as Delay
// and Loops have been applied. A playing tween without length or delay shows its end value right
// then; silent leaves the arrival, and with it the callback, to the next Run.
NewTween::~NewTween() {
    TweenState& tween = *state_;
    if (tween.is_playing && tween.length == 0 && tween.delay == 0)
        Guard(tween, [&] { tween.MoveTo(tween.Total(), {.whole = tween, .cuts = tween.cuts, .silent = true}); });
}

Sequence::Sequence() : Tween(std::make_shared<TweenState>()) {
    Start(state_);
}

// Append of 1 second, Append of 2 and Join of 3 give the starts 0, 1 and 1 and the length 4. The
// next Append begins at 4.
Sequence& Sequence::Append(const Tween& step) {
    state_->last_start = state_->length;
    return Insert(state_->length, step);
}

Sequence& Sequence::Join(const Tween& step) {
    return Insert(state_->last_start, step);
}

Sequence& Sequence::Insert(double at, const Tween& tween) {
    if (!tween.state_ || tween.state_->is_step)
        return *this;
    TweenState& step = *tween.state_;
    step.is_step = true;
    step.sequence = state_.get();
    // Also clears is_playing, so that Run does not move the step a second time beside its
    // sequence.
    step.SetAlive(state_->is_alive);
    step.start = std::max(0.0, at);
    if (step.passes == kEndless)
        step.passes = 1;
    step.Forget(false);
    auto& steps = state_->steps;
    // Goes behind those with the same start, so equal starts run in the order in which they were
    // inserted.
    auto later = std::find_if(steps.begin(), steps.end(), [&](const auto& other) { return other->start > step.start; });
    steps.insert(later, tween.state_);
    // Measured here and not again: set a step's delay and loops before it goes in.
    state_->length = std::max(state_->length, step.End());
    return *this;
}

Sequence& Sequence::Interval(double seconds) {
    // A Join after this starts together with the interval, an Append after its end.
    state_->last_start = state_->length;
    state_->length += std::max(0.0, seconds);
    return *this;
}

Tween Sequence::NewCall(Callback<> callback) {
    Tween call(std::make_shared<TweenState>());
    call.OnComplete(std::move(callback));
    return call;
}

// --- All of them

void Tweens::KillAllOf(const SceneObject& object) {
    std::vector<std::shared_ptr<TweenState>> found;  // first, since a killed one lets go of what its callback held
    if (const auto entry = TheDirectory().by_object.find(&object); entry != TheDirectory().by_object.end())
        for (TweenState* tween : entry->second)
            found.push_back(tween->shared_from_this());
    for (auto& tween : found)
        tween->KillWithEmptiedSequences();
}

void Tweens::KillAll() {
    std::vector<std::shared_ptr<TweenState>> found = playing;
    for (TweenState* tween : std::exchange(TheDirectory().paused, {}))
        if (tween->is_alive && !tween->is_step)
            found.push_back(tween->shared_from_this());
    for (auto& tween : found)
        tween->Kill();
    // During Run the list is being walked by index; Run drops the killed ones itself at its end.
    if (!is_running)
        playing = {};
}

int Tweens::Count() {
    return int(std::count_if(playing.begin(), playing.end(), [](const auto& tween) { return tween->is_playing; }));
}

void Tweens::Run() {
    if (playing.empty())
        return;
    is_running = true;
    for (size_t i = 0, count = playing.size(); i < count; ++i)  // those made meanwhile come next time
        if (TweenState& tween = *playing[i]; tween.is_playing)
            Guard(tween, [&] { tween.Advance(); });
    is_running = false;
    // The assignment inside the test leaves is_listed true only for those that stay, so Start can
    // list the others again.
    std::erase_if(playing, [](const auto& tween) { return !(tween->is_listed = tween->is_playing); });
}

// --- Objects

namespace {

// Goes through places that depend on where it began. `get` tells all that `path` has to know of the beginning.
template <class Get, class Set, class Path>
class PathMotion final : public Motion {
public:
    PathMotion(SceneObject& object, Get get, Set set, Path path) : object_(object), get_(get), set_(set), path_(path) {}
    void Begin(bool) override { start_ = std::invoke(get_, object_); }
    void Show(double progress) override { std::invoke(set_, object_, path_(start_, progress)); }

private:
    SceneObject& object_;
    Get get_;
    Set set_;
    Path path_;
    std::decay_t<std::invoke_result_t<Get&, SceneObject&>> start_{};
};

template <class Get, class Set, class Path>
NewTween Along(SceneObject& object, double seconds, Get get, Set set, Path path) {
    return NewTween(object, std::make_unique<PathMotion<Get, Set, Path>>(object, get, set, path), seconds);
}

// SetLocalScale has two overloads, so its bare address would not tell which one is meant.
constexpr auto kSetScale = [](SceneObject& object, Vec3 scale) { object.SetLocalScale(scale); };

NewTween Axis(SceneObject& object, int axis, float end, Pace pace) {
    auto get = [axis](SceneObject& object) { return object.position()[axis]; };
    auto set = [axis](SceneObject& object, float value) {
        // The other axes are read anew each time, so tweens of X and Y can run on one object at
        // once.
        Vec3 position = object.position();
        position[axis] = value;
        object.SetPosition(position);
    };
    return Tweens::Value(object, get, set, end, pace);
}

NewTween LocalAxis(SceneObject& object, int axis, float end, Pace pace) {
    auto get = [axis](SceneObject& object) { return object.local_position()[axis]; };
    auto set = [axis](SceneObject& object, float value) {
        Vec3 position = object.local_position();
        position[axis] = value;
        object.SetLocalPosition(position);
    };
    return Tweens::Value(object, get, set, end, pace);
}

Quat TurnedTo(const Quat& from, const Quat& to, double t) {
    // At 1 the exact end is taken, without the rounding of slerp.
    return t == 1 ? to : glm::slerp(from, to, float(t));
}

auto Punching(Vec3 amount, int vibrations, float elasticity) {
    return [=](Vec3 start, double t) { return start + amount * float(Punched(t, vibrations, elasticity)); };
}

}  // namespace

NewTween Tweens::Position(SceneObject& object, Vec3 end, Pace pace) {
    return Value(object, &SceneObject::position, &SceneObject::SetPosition, end, pace);
}
NewTween Tweens::X(SceneObject& object, float end, Pace pace) {
    return Axis(object, 0, end, pace);
}
NewTween Tweens::Y(SceneObject& object, float end, Pace pace) {
    return Axis(object, 1, end, pace);
}
NewTween Tweens::Z(SceneObject& object, float end, Pace pace) {
    return Axis(object, 2, end, pace);
}
NewTween Tweens::LocalPosition(SceneObject& object, Vec3 end, Pace pace) {
    return Value(object, &SceneObject::local_position, &SceneObject::SetLocalPosition, end, pace);
}
NewTween Tweens::LocalX(SceneObject& object, float end, Pace pace) {
    return LocalAxis(object, 0, end, pace);
}
NewTween Tweens::LocalY(SceneObject& object, float end, Pace pace) {
    return LocalAxis(object, 1, end, pace);
}
NewTween Tweens::LocalZ(SceneObject& object, float end, Pace pace) {
    return LocalAxis(object, 2, end, pace);
}

NewTween Tweens::Scale(SceneObject& object, Vec3 end, double seconds) {
    return Value(object, &SceneObject::local_scale, kSetScale, end, seconds);
}
NewTween Tweens::Scale(SceneObject& object, float end, double seconds) {
    return Scale(object, Vec3(end), seconds);
}

NewTween Tweens::Rotation(SceneObject& object, Quat end, double seconds) {
    return Along(object, seconds, &SceneObject::rotation, &SceneObject::SetRotation,
                 [end](const Quat& start, double t) { return TurnedTo(start, end, t); });
}

NewTween Tweens::LocalRotation(SceneObject& object, Quat end, double seconds) {
    return Along(object, seconds, &SceneObject::local_rotation, &SceneObject::SetLocalRotation,
                 [end](const Quat& start, double t) { return TurnedTo(start, end, t); });
}

NewTween Tweens::LocalEuler(SceneObject& object, Vec3 degrees, double seconds) {
    return Value(object, &SceneObject::local_euler, &SceneObject::SetLocalEuler, degrees, seconds);
}

NewTween Tweens::Turn(SceneObject& object, Vec3 degrees, double seconds) {
    // In double and without the full turns, since an endless one may go on for days.
    return Along(object, seconds, &SceneObject::local_rotation, &SceneObject::SetLocalRotation,
                 [degrees = glm::dvec3(degrees)](const Quat& start, double t) {
                     // In pass 2 of a kAdd loop at progress 0.25, t is 2.25: 360 degrees a pass
                     // make 810, which is 90 without the two full turns. Multiplied on the right,
                     // the turn is about the object's own axes.
                     return start * FromEuler(glm::mod(degrees * t, 360.0));
                 });
}

NewTween Tweens::Face(SceneObject& object, Vec3 point, double seconds) {
    auto get = [point](SceneObject& object) {
        Vec3 way = point - object.position();
        // Flattened, so that the end rotation looks level. If the point is straight above or
        // below, no direction is left and the object keeps the rotation it began with.
        way.y = 0;
        Quat start = object.rotation();
        return std::pair(start, Normalized(way) == Vec3(0) ? start : LookRotation(way));
    };
    return Along(object, seconds, get, &SceneObject::SetRotation,
                 [](const std::pair<Quat, Quat>& ends, double t) { return TurnedTo(ends.first, ends.second, t); });
}

NewTween Tweens::Jump(SceneObject& object, Vec3 end, float height, int jumps, double seconds) {
    return Along(object, seconds, &SceneObject::local_position, &SceneObject::SetLocalPosition,
                 [=](Vec3 start, double t) {
                     // Each jump is a parabola, 0 at its ends and height in the middle. With 2
                     // jumps, t 0.25 gives jump 0.5 and the full height; at t 1 fract gives 0, so
                     // the object lands on the end point.
                     float jump = float(glm::fract(t * jumps));
                     return tween_values::Between(start, end, t) + Vec3(0, height * 4 * jump * (1 - jump), 0);
                 });
}

NewTween Tweens::PunchScale(SceneObject& object, Vec3 amount, double seconds, int vibrations, float elasticity) {
    return Along(object, seconds, &SceneObject::local_scale, kSetScale, Punching(amount, vibrations, elasticity));
}

NewTween Tweens::PunchPosition(SceneObject& object, Vec3 amount, double seconds, int vibrations, float elasticity) {
    return Along(object, seconds, &SceneObject::local_position, &SceneObject::SetLocalPosition,
                 Punching(amount, vibrations, elasticity));
}

NewTween Tweens::PunchRotation(SceneObject& object, Vec3 degrees, double seconds, int vibrations, float elasticity) {
    return Along(object, seconds, &SceneObject::local_rotation, &SceneObject::SetLocalRotation,
                 [=](const Quat& start, double t) {
                     return start * FromEuler(degrees * float(Punched(t, vibrations, elasticity)));
                 });
}

NewTween Tweens::ShakeScale(SceneObject& object, double seconds, float strength, int vibrations, float randomness) {
    Vec3 amount(strength);
    // Drawn once, when the tween is made, so each pass shakes alike. With randomness 0.5 a draw of
    // -1 gives the factor 0 and a draw of 1 the factor 1; with randomness 0 each axis keeps the
    // strength.
    for (int axis = 0; axis < 3; ++axis)
        amount[axis] *= 1 - randomness + randomness * Random::Range(-1, 1);
    return PunchScale(object, amount, seconds, vibrations - 1, 1);
}

NewTween Tweens::Spiral(SceneObject& object, double seconds, float speed, float turns, float height) {
    return Along(object, seconds, &SceneObject::local_position, &SceneObject::SetLocalPosition,
                 [=](Vec3 start, double t) {
                     // The value out rises from 0 to 1 at half time and falls back to 0, so the
                     // object returns to its start. Speed 2 over 3 seconds gives a greatest radius
                     // of 3.
                     double out = 1 - std::abs(2 * t - 1), angle = t * turns * 2 * std::numbers::pi;
                     double radius = out * speed * seconds / 2;
                     return start + Vec3(radius * std::sin(angle), out * height, radius * std::cos(angle));
                 });
}

/*
 * Moves a figure by formulas, frame by frame. The setters only store what the game wants; Update
 * eases a weight for each way to move towards it, mixes the standing, walking and working poses by
 * these weights, adds a cheer on top and applies the result to the rest placement that Created has
 * remembered. An object without a body part is treated as a beam instead, which Play opens and
 * closes by scaling.
 */
#include "engine/render/animator.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/scene/frame_time.h"

namespace {

constexpr float kPi = std::numbers::pi_v<float>;
constexpr float kRunsFrom = 4;        // speed
constexpr float kStepsPerSecond = 3;  // at a pace of 1
constexpr float kBreathsPerSecond = 0.35f;
constexpr float kBlendPerSecond = 6;  // from one way to move to the next
constexpr float kCheerSeconds = 1.2f;
constexpr float kBeamSeconds = 0.3f;

// Moves by at most `step` and stops at the goal: from 0.95 towards 1 with a step of 0.1 gives 1,
// not 1.05. The step must not be negative, or the bounds of std::clamp are the wrong way round.
void MoveTo(float& value, float goal, float step) {
    value += std::clamp(goal - value, -step, step);
}

// A sine counted in whole cycles instead of radians: 0.25 gives 1, 0.75 gives -1.
float Wave(float cycles) {
    return std::sin(2 * kPi * cycles);
}

// Eases from 0 to 1 with no speed at either end; meant for t from 0 to 1.
float Smooth(float t) {
    return t * t * (3 - 2 * t);
}

// Rises slowly, comes down fast and rests for a moment, once a cycle.
float Swing(float cycle) {
    // Keeps the fraction, also below zero: -0.25 becomes 0.75.
    cycle -= std::floor(cycle);
    // At 0.3 the swing is half up, at 0.6 at its top, at 0.675 half down, and from 0.75 on it
    // rests at 0.
    if (cycle < 0.6f)
        return Smooth(cycle / 0.6f);
    return cycle < 0.75f ? 1 - Smooth((cycle - 0.6f) / 0.15f) : 0;
}

}  // namespace

void Animator::SetFloat(std::string_view name, float value) {
    // The table holds references, so an assignment to an entry changes the member behind it.
    // Unknown names are ignored.
    struct {
        std::string_view name;
        float& value;
    } known[] = {{"speed", speed_},
                 {"speed_multiplier", walk_pace_},
                 {"run_speed_multiplier", run_pace_},
                 {"working_speed_mult", work_pace_},
                 {"cycle_offset", cycle_offset_}};
    for (auto& each : known)
        if (each.name == name)
            each.value = value;
}

void Animator::SetBool(const std::string& name, bool value) {
    // Removing the name first keeps it in the list at most once, so a single false is enough to
    // end it. The figure works as long as any name is left.
    std::erase(working_at_, name);
    if (value)
        working_at_.push_back(name);
}

// The name doesn't matter: whichever integer is set picks the kind of work.
void Animator::SetInt(std::string_view, int value) {
    work_ = value;
}

void Animator::SetTrigger(std::string_view name) {
    if (name == "cheer")
        cheer_left_ = kCheerSeconds;
}

void Animator::Play(std::string_view state) {
    if (state == "Show")
        beam_goal_ = 1;
    else if (state == "Hide")
        beam_goal_ = 0;
}

void Animator::Created() {
    static constexpr const char* kNames[kPartCount] = {
        "", "body", "head", "left_hand", "right_hand", "left_foot", "right_foot", "left_wings", "right_wings"};
    if (object().ChildCount() == 0)
        return;
    SceneObject& whole = object().Child(0);
    // The names have to stand in the order of the part constants, which index this array. A part
    // that isn't found keeps a null object, and Update skips it.
    for (int i = 0; i < kPartCount; ++i)
        if (SceneObject* part = i == kWhole ? &whole : whole.FindBelow(kNames[i]))
            parts_[size_t(i)] = {part, part->local_position(), part->local_rotation()};
}

void Animator::Update() {
    float seconds = FrameTime::Length();
    if (!parts_[kBody].object) {
        MoveBeam(seconds);
        return;
    }
    // Work rules out walking, and running counts as walking too: walks_ brings in the stride,
    // while runs_ only makes it stronger.
    bool works = !working_at_.empty(), walks = speed_ > 0 && !works, runs = walks && speed_ >= kRunsFrom;
    float blend = kBlendPerSecond * seconds;
    MoveTo(walks_, walks, blend);
    MoveTo(runs_, runs, blend);
    MoveTo(works_, works, blend);
    breaths_ += seconds * kBreathsPerSecond;
    // Running takes twice the steps: 6 a second at a pace of 1.
    steps_ += seconds * kStepsPerSecond * (runs ? 2 * run_pace_ : walk_pace_);
    // Starts from 0 each time, so new work begins at the bottom of a swing.
    work_cycles_ = works ? work_cycles_ + seconds * work_pace_ : 0;

    Pose pose = Standing(breaths_ + cycle_offset_);
    // Two steps, one for each foot, make one cycle of the pose, hence the half.
    if (walks_ > 0)
        Mix(pose, Walking((steps_ + cycle_offset_) / 2, 1 + runs_), walks_);
    if (works_ > 0)
        Mix(pose, Working(work_, work_cycles_), works_);
    if (cheer_left_ > 0) {
        cheer_left_ = std::max(cheer_left_ - seconds, 0.0f);
        // One sine cycle without its sign makes two jumps, highest at a quarter and three quarters
        // of the cheer, during one full turn.
        float done = 1 - cheer_left_ / kCheerSeconds, jump = std::abs(Wave(done));
        pose[kWhole].place.y += 0.6f * jump;
        pose[kWhole].turn.y += 360 * Smooth(done);
        pose[kWhole].size *= Vec3(1.05f - 0.1f * jump, 0.9f + 0.2f * jump, 1.05f - 0.1f * jump);
        // Replaces what the arms were doing. They stay up until 0.2 seconds are left, then sink:
        // at 0.1 seconds they are at -80.
        pose[kLeftHand].turn.x = pose[kRightHand].turn.x = -160 * std::min(cheer_left_ * 5, 1.0f);
    }
    for (size_t i = 0; i < kPartCount; ++i)
        if (SceneObject* part = parts_[i].object) {
            // Starts from the rest placement in each frame, so offsets never add up. No rest scale
            // is remembered; the size is set as it is.
            part->SetLocalPosition(parts_[i].place + pose[i].place);
            part->SetLocalRotation(parts_[i].turn * FromEuler(pose[i].turn));
            part->SetLocalScale(pose[i].size);
        }
}

void Animator::MoveBeam(float seconds) {
    SceneObject* beam = parts_[kWhole].object;
    if (!beam || beam_ == beam_goal_)
        return;
    MoveTo(beam_, beam_goal_, seconds / kBeamSeconds);
    // Half open gives a scale of 0.5, 0.65, 0.5; closed, the beam keeps 0.3 of its height but no
    // width.
    float open = Smooth(beam_);
    beam->SetLocalScale({open, 0.3f + 0.7f * open, open});
}

// An amount of 0 keeps `pose`, 1 gives `other`. Whatever `other` leaves unset fades to its
// default.
void Animator::Mix(Pose& pose, const Pose& other, float amount) {
    for (size_t i = 0; i < kPartCount; ++i) {
        pose[i].place = glm::mix(pose[i].place, other[i].place, amount);
        pose[i].turn = glm::mix(pose[i].turn, other[i].turn, amount);
        pose[i].size = glm::mix(pose[i].size, other[i].size, amount);
    }
}

// Positive turns lean forward about x, to the right about y, and to the left about z. Arms and legs hang down: they
// swing forward with a negative turn about x.

Animator::Pose Animator::Standing(float breath) {
    // The wings beat seven times a breath. The head looks around at 0.31 of the breath's rate, so
    // the two rarely line up.
    float in = Wave(breath), flap = Wave(breath * 7);
    Pose pose;
    pose[kBody].size = {1 - 0.01f * in, 1 + 0.015f * in, 1 - 0.01f * in};
    pose[kHead].turn = {2 * Wave(breath - 0.1f), 8 * Wave(breath * 0.31f), 0};
    pose[kLeftHand].turn.z = -3 - 3 * in;
    pose[kRightHand].turn.z = 3 + 3 * in;
    pose[kLeftWings].turn.y = 18 * flap;
    pose[kRightWings].turn.y = -18 * flap;
    return pose;
}

Animator::Pose Animator::Walking(float step, float vigour) {
    // The hop is a quarter cycle ahead of the swing: highest as the feet pass each other, zero
    // when they are furthest apart.
    float swing = Wave(step) * vigour, hop = std::abs(Wave(step + 0.25f)) * vigour, flap = Wave(step * 4);
    Pose pose;
    pose[kWhole].place.y = 0.05f * hop;
    pose[kWhole].turn = {5 * (vigour * 2 - 1), 0, 3 * swing};
    pose[kBody].turn.y = 6 * swing;
    pose[kHead].turn = {-3 * vigour, -5 * swing, -2 * swing};
    // Each arm swings against the foot on its own side. A vigour of 2 doubles the 32 degrees to
    // 64.
    pose[kLeftFoot].turn.x = -32 * swing;
    pose[kRightFoot].turn.x = 32 * swing;
    pose[kLeftHand].turn.x = 28 * swing;
    pose[kRightHand].turn.x = -28 * swing;
    pose[kLeftWings].turn.y = 26 * flap;
    pose[kRightWings].turn.y = -26 * flap;
    return pose;
}

Animator::Pose Animator::Working(int kind, float cycle) {
    float swing = Swing(cycle);
    // Parts that a case doesn't touch go on breathing, in time with the work.
    Pose pose = Standing(cycle);
    // The remainder of a negative number is negative in C++; adding 4 turns -1 into 3, so any
    // integer picks a case.
    switch (((kind % 4) + 4) % 4) {
        case 0:  // hoeing: over the head and down
            // From 20 degrees forward to 8 back as the arms rise slowly, then down fast.
            pose[kBody].turn.x = 20 - 28 * swing;
            pose[kRightHand].turn.x = -35 - 105 * swing;
            pose[kLeftHand].turn.x = -30 - 95 * swing;
            break;
        case 1:  // watering: from side to side
            pose[kBody].turn = {10 + 2 * Wave(cycle), 18 * Wave(cycle / 2), 0};
            pose[kRightHand].turn.x = -62 + 8 * Wave(cycle);
            break;
        case 2:  // chopping: from the side
            pose[kBody].turn = {8, 50 * swing - 15, 0};
            pose[kRightHand].turn = {-80, 30 * swing, 0};
            pose[kLeftHand].turn = {-70, 30 * swing, 0};
            break;
        case 3:  // pulling: bent down, then up with a jerk
            pose[kBody].turn.x = 38 * swing;
            pose[kBody].place.y = -0.08f * swing;
            pose[kRightHand].turn.x = pose[kLeftHand].turn.x = -70 + 6 * Wave(cycle * 8) * swing;
            break;
    }
    // Has to follow the switch, as it needs the final lean: a body bent by 38 degrees tips the
    // head back by 19.
    pose[kHead].turn.x = -pose[kBody].turn.x / 2;
    return pose;
}

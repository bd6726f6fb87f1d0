// Gives life to a character that is made of parts, or opens and closes a beam of light. It leaves its own object to the
// game and moves what hangs below.
#pragma once

#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/scene_object.h"

class Animator : public Component {
public:
    // A character walks while "speed" is above 0, and runs when it is high; "speed_multiplier" and
    // "run_speed_multiplier" are the pace of its steps. "cycle_offset", 0 to 1, keeps equal ones out of step. Other
    // names do nothing.
    void SetFloat(std::string_view name, float value);
    // Any bool makes it work as long as it is on. Which work that is says the int that was set last, and its pace
    // "working_speed_mult".
    void SetBool(const std::string& name, bool value);
    void SetInt(std::string_view name, int value);
    // "cheer" makes it jump for joy.
    void SetTrigger(std::string_view name);
    // A beam has the states "Show" and "Hide".
    void Play(std::string_view state);

protected:
    void Created() override;
    void Update() override;

private:
    // The objects below that bear these names. A beam has only the first; what is missing is left out.
    enum Part {
        kWhole,
        kBody,
        kHead,
        kLeftHand,
        kRightHand,
        kLeftFoot,
        kRightFoot,
        kLeftWings,
        kRightWings,
        kPartCount
    };
    struct Joint {
        Vec3 place{0};  // added to where it rests
        Vec3 turn{0};   // degrees
        Vec3 size{1};
    };
    using Pose = std::array<Joint, kPartCount>;
    struct Rest {
        Ref<SceneObject> object;
        Vec3 place{0};
        Quat turn = kNoRotation;
    };

    static void Mix(Pose& pose, const Pose& other, float amount);
    static Pose Standing(float breath);
    static Pose Walking(float step, float vigour);
    static Pose Working(int kind, float cycle);
    void MoveBeam(float seconds);

    std::array<Rest, kPartCount> parts_;
    float speed_ = 0, walk_pace_ = 1, run_pace_ = 1, work_pace_ = 1, cycle_offset_ = 0;
    int work_ = 0;
    std::vector<std::string> working_at_;  // the bools that are on

    float breaths_ = 0, steps_ = 0, work_cycles_ = 0;
    float walks_ = 0, runs_ = 0, works_ = 0;  // how much of each, from 0 to 1
    float cheer_left_ = 0;                    // seconds
    float beam_ = 1, beam_goal_ = 1;          // how far it is open
};

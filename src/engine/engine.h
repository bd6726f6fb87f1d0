// The whole engine in one frame after the other.
#pragma once

namespace Engine {

// One frame of this length: input, first starts, fixed steps, updates, tweens, routines, late updates, layout, drawing,
// scene changes, and the memory of what was destroyed. An error in any of them is logged, and the rest goes on.
void RunFrame(double seconds);

// Frames in the open window, until the app is to end. A long gap between two of them counts as a pause.
void Run();

// Ends all scenes, routines and tweens, so that the next start finds everything as new.
void Clear();

inline constexpr double kFixedStep = 1.0 / 60;
// However long a frame took, the game goes on by this much at most.
inline constexpr double kLongestFrame = 1.0 / 3;
inline constexpr int kMostFixedSteps = 5;

}  // namespace Engine

// The frames' own clock. It stands still while the app is paused; dates, and what goes on meanwhile, come from Clock.
#pragma once

namespace FrameTime {

// Seconds since the start, as the sum of all frames.
double Now();
// Of the present frame.
float Length();
int Number();

void Advance(double seconds);
void Reset();

// Sums of frame lengths miss a round number by a hair: what is due this close to now is due now.
inline constexpr double kTolerance = 1e-5;

}  // namespace FrameTime

// The frames' own clock. It stands still while the app is paused; dates come from Clock.
#pragma once

namespace FrameTime {

// Seconds since the start, as the sum of all frames.
double Now();
// Of the present frame.
float Length();
int Number();
// Seconds that really passed.
double Real();

void Advance(double seconds, double real_seconds);
void Reset();

// Sums of frame lengths miss a round number by a hair: what is due this close to now is due now.
inline constexpr double kTolerance = 1e-5;

}  // namespace FrameTime

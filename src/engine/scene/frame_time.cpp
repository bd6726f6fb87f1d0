/*
 * Keeps the frame clock in three shared numbers: after Reset, two calls of Advance(0.5) give 1,
 * 0.5 and 2.
 */
#include "engine/scene/frame_time.h"

namespace {

double now = 0;
float length = 0;
int number = 0;

}  // namespace

double FrameTime::Now() {
    return now;
}
float FrameTime::Length() {
    return length;
}
int FrameTime::Number() {
    return number;
}

void FrameTime::Advance(double seconds) {
    now += seconds;
    length = float(seconds);
    ++number;
}

void FrameTime::Reset() {
    now = 0;
    length = 0;
    number = 0;
}

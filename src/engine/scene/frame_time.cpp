#include "engine/scene/frame_time.h"

namespace {

double now = 0, real = 0;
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
double FrameTime::Real() {
    return real;
}

void FrameTime::Advance(double seconds, double real_seconds) {
    now += seconds;
    real += real_seconds;
    length = float(seconds);
    ++number;
}

void FrameTime::Reset() {
    now = real = 0;
    length = 0;
    number = 0;
}

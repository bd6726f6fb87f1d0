#pragma once

#include <ctime>

// The processor's time for this thread, or for the whole process: others who use the machine don't count.
inline double SecondsUsed(clockid_t by = CLOCK_THREAD_CPUTIME_ID) {
    timespec time;
    clock_gettime(by, &time);
    return double(time.tv_sec) + double(time.tv_nsec) * 1e-9;
}

template <class Function>
double SecondsFor(Function work, clockid_t by = CLOCK_THREAD_CPUTIME_ID) {
    const double before = SecondsUsed(by);
    work();
    return SecondsUsed(by) - before;
}

/*
 * Gathers callbacks under a lock and runs them on the thread that calls RunWaiting.
 */
#include "engine/core/main_thread.h"

#include <mutex>
#include <utility>
#include <vector>

#include "engine/core/log.h"

namespace {

std::mutex lock;
std::vector<Callback<>> waiting;

// Empties the list in one step, so the callbacks run without the lock and may call Post
// themselves. What they post waits for the next RunWaiting.
std::vector<Callback<>> TakeWaiting() {
    std::lock_guard guard(lock);
    return std::exchange(waiting, {});
}

}  // namespace

void MainThread::Post(Callback<> call) {
    std::lock_guard guard(lock);
    waiting.push_back(std::move(call));
}

void MainThread::RunWaiting() {
    for (const Callback<>& call : TakeWaiting()) {
        try {
            call();
        } catch (const std::exception& error) {
            Log::Error(std::string("What came from outside of the frame failed: ") + error.what());
        }
    }
}

void MainThread::Clear() {
    TakeWaiting();
}

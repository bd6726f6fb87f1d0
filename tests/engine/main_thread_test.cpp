/*
 * Checks that work posted from another thread waits for the main thread, runs there in the order
 * it was posted, and is not held up by a failing piece.
 */
#include "engine/core/main_thread.h"

#include <thread>

#include "support/engine_test.h"

namespace {

struct Asker : Thing {
    const std::string& name() const override { return called; }
    std::string called = "asker";
};

struct MainThreadTest : EngineTest {};

TEST_F(MainThreadTest, RunsWhatWaitsInOrder) {
    std::string heard;
    auto asker = std::make_unique<Asker>();
    Callback<> late(asker.get(), [&] { heard += "too late "; });

    std::thread([&] {
        MainThread::Post([&] {
            heard += "a ";
            // Posted while the queue is being run, this must wait for the next run, or work that
            // posts itself anew could hold a frame forever.
            MainThread::Post([&] { heard += "next frame "; });
        });
        MainThread::Post(late);
        MainThread::Post([] { throw std::runtime_error("no answer"); });
        MainThread::Post([&] { heard += "b "; });
    }).join();
    EXPECT_EQ(heard, "");
    // The callback is already queued when its owner dies, so it must be dropped when its turn
    // comes.
    asker.reset();
    MainThread::RunWaiting();
    EXPECT_EQ(heard, "a b ");
    EXPECT_EQ(Complaints(), "What came from outside of the frame failed: no answer");
    MainThread::RunWaiting();
    EXPECT_EQ(heard, "a b next frame ");
}

}  // namespace

#include "engine/core/main_thread.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/core/log.h"

namespace {

struct Asker : Thing {
    const std::string& name() const override { return called; }
    std::string called = "asker";
};

TEST(MainThread, RunsWhatWaitsInOrder) {
    std::string heard;
    std::vector<std::string> errors;
    auto listening = Log::Written().Add([&](const LogLine& line) { errors.push_back(line.text); });
    Log::SetConsole(false);
    auto asker = std::make_unique<Asker>();
    Callback<> late(asker.get(), [&] { heard += "too late "; });

    std::thread([&] {
        MainThread::Post([&] {
            heard += "a ";
            MainThread::Post([&] { heard += "next frame "; });
        });
        MainThread::Post(late);
        MainThread::Post([] { throw std::runtime_error("no answer"); });
        MainThread::Post([&] { heard += "b "; });
    }).join();
    EXPECT_EQ(heard, "");
    asker.reset();
    MainThread::RunWaiting();
    EXPECT_EQ(heard, "a b ");
    EXPECT_EQ(errors, std::vector<std::string>{"no answer"});
    MainThread::RunWaiting();
    EXPECT_EQ(heard, "a b next frame ");

    Log::SetConsole(true);
    Log::Written().Remove(listening);
}

}  // namespace

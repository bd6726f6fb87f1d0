/*
 * Checks which links are handed on, and that the desktop's program receives them unchanged. The
 * fixture silences the console and gathers log lines, so a refused or failed link can be counted
 * by its line. One test catches accepted links with an opener of its own; the other puts a small
 * script where the system looks for xdg-open and waits for its failure to be told.
 */
#include "engine/device/links.h"

#include <chrono>
#include <cstdlib>
#include <thread>

#include <gtest/gtest.h>
#include <sys/stat.h>

#include "engine/core/log.h"
#include "engine/core/main_thread.h"
#include "engine/device/files.h"

namespace {

struct LinksTest : testing::Test {
    void SetUp() override {
        Log::SetConsole(false);
        listening = Log::Written().Add([this](const LogLine& line) { logged.push_back(line.text); });
    }
    void TearDown() override {
        // A test's opener refers to a list on that test's stack, so it must not outlive the test.
        Links::SetOpener({});
        Log::Written().Remove(listening);
        Log::SetConsole(true);
    }
    std::vector<std::string> logged;
    Callback<const LogLine&> listening;
};

TEST_F(LinksTest, OnlyPagesAndLettersLeaveTheGame) {
    std::vector<std::string> opened;
    Links::SetOpener([&](const std::string& link) { opened.push_back(link); });
    const std::vector<std::string> good = {"https://example.com/a?b=c#d", "HTTP://example.com",
                                           "mailto:a@example.com?subject=x"};
    const std::vector<std::string> bad = {
        "",   "file:///etc/passwd", "javascript:alert(1)", "example.com",  "/bin/sh",
        "-h", " https://a",         "https://a b",         "https://a\nb", "httpsx://a"};
    for (const std::string& link : good)
        Links::Open(link);
    for (const std::string& link : bad)
        Links::Open(link);
    EXPECT_EQ(opened, good);
    EXPECT_EQ(logged.size(), bad.size());
}

TEST_F(LinksTest, TheDesktopGetsALinkAsItIs) {
    // The path is copied before it is replaced, so it can be put back at the end.
    std::string path = std::getenv("PATH"), folder = Files::DataFolder(), program = folder + "/xdg-open";
    setenv("PATH", folder.c_str(), 1);
    std::vector<std::string> told;
    const auto listening = Links::Failed().Add([&](const std::string& link) { told.push_back(link); });
    // The data folder is now the whole search path and has no such program yet, so starting it
    // must fail.
    Links::Open("https://example.com");
    EXPECT_EQ(logged.size(), 1u) << "no such program";

    // The script writes down how many arguments it got and the first of them, then fails with
    // status 3 to cause the second log line.
    Files::Write(program, "#!/bin/sh\necho \"$#\" \"$1\" > " + folder + "/heard\nexit 3\n");
    chmod(program.c_str(), 0700);
    // A shell would expand or split these characters; the expected "1 " in front of the unchanged
    // link shows that it came as one argument.
    std::string link = "https://example.com/?a=$(id)&b=`id`;'\"*";
    Links::Open(link);
    // The program ends in its own time and its failure arrives through the main thread's queue, so
    // that is emptied until the line appears, for about five seconds at most.
    for (int i = 0; i < 5000 && logged.size() < 2; ++i) {
        MainThread::RunWaiting();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    setenv("PATH", path.c_str(), 1);
    Links::Failed().Remove(listening);
    EXPECT_EQ(Files::Read(folder + "/heard"), "1 " + link + "\n");
    EXPECT_EQ(logged.size(), 2u) << "it failed";
    EXPECT_EQ(told, (std::vector<std::string>{"https://example.com", link}));
}

}  // namespace

/*
 * Gives each test the same world to begin with and checks at the end that nothing is left of it.
 * The constructor fixes the clock, the random seed, the platform and the facts, and adds listeners
 * that gather log lines, sounds and links as text. The test moves time through RunFrame,
 * RunSeconds and StayAway, and reads the texts through functions that empty them. TearDown closes
 * the game before it looks at the complaints, so those from closing count too.
 */
#include "support/engine_test.h"

#include <iostream>

#include "engine/core/random.h"
#include "engine/device/app_notices.h"
#include "engine/device/facts.h"
#include "engine/device/links.h"
#include "engine/device/window.h"
#include "engine/engine.h"
#include "engine/platform/platform.h"
#include "engine/scene/frame_time.h"
#include "engine/scene/life_cycle.h"
#include "engine/scene/routine.h"
#include "engine/scene/tween.h"
#include "game.h"
#include "support/everyday_warnings.h"

namespace {

void AddLine(std::string& lines, const std::string& line) {
    lines += (lines.empty() ? "" : "; ") + line;
}

}  // namespace

EngineTest::EngineTest() {
    Log::SetConsole(false);
    reading_log_ = Log::Written().Add([this](const LogLine& line) {
        // Beyond 200,000 characters the oldest 100,000 go, so the end of the log is what stays.
        if (constexpr size_t kEnough = 100'000; log_.size() > 2 * kEnough)  // a test may play for days
            log_.erase(0, kEnough);
        log_ += line.text + "\n";
        if (line.level == LogLevel::kWarning && EverydayWarnings::Take(line.text))
            return;
        // A plain message counts as a request if it starts with its own subject: "backend: get
        // news" about "backend" is kept as "get news" under that name.
        if (line.level != LogLevel::kMessage)
            AddLine(complaints_, line.text);
        else if (std::string asked = line.about + ": "; line.text.starts_with(asked))
            AddLine(asked_[line.about], line.text.substr(asked.size()));
    });
    listening_ =
        AudioSource::Started().Add([this](const AudioSource& source) { AddLine(sounds_, source.clip->name()); });
    Links::SetOpener([this](const std::string& link) { AddLine(asked_["links"], link); });
    Clock::Set(DateTime(2026, 5, 1, 12));
    Random::SetSeed(1);
    platform = LocalPlatform();
    // Copied once, when the first fixture is made; each later test starts from this copy.
    static const Facts kMachine = Facts::Get();  // a test may change them
    Facts::Get() = kMachine;
    Facts::Get().language = "en";
    Facts::Get().region = "US";  // where nobody is asked for consent
}

void EngineTest::TearDown() {
    Close();
    EXPECT_EQ(Complaints(), "") << "nobody has asked about it";
    Window::SetSize({1080, 1920});
    Clock::Release();
    Log::Written().Remove(reading_log_);
    AudioSource::Started().Remove(listening_);
    Links::SetOpener({});
    Log::SetConsole(true);
    if (HasFailure())
        std::cout << "The log of this test:\n" << log_;
}

void EngineTest::RunFrame(double seconds) {
    Clock::Move(TimeSpan::FromSeconds(seconds));
    Engine::RunFrame(seconds);
}

void EngineTest::RunSeconds(double seconds) {
    double run = 0;
    // The end of each frame comes from its number and not from a sum, so rounding doesn't build
    // up. 0.04 seconds give ends at 1/60, 2/60 and 0.04: the last frame is cut short.
    for (int frame = 1; run < seconds; ++frame) {
        double next = frame / 60.0;
        if (next > seconds - FrameTime::kTolerance)
            next = seconds;
        Clock::Move(TimeSpan::FromSeconds(next) - TimeSpan::FromSeconds(run));  // no tick is lost on the way
        Engine::RunFrame(next - run);
        run = next;
    }
}

void EngineTest::StayAway(TimeSpan time) {
    AppNotices::SetFocused(false);
    AppNotices::SetPaused(true);
    // No frame runs while the app is away: only the clock jumps.
    Clock::Move(time);
    AppNotices::SetPaused(false);
    AppNotices::SetFocused(true);
}

void EngineTest::Restart() {
    AppNotices::Quit();
    Close();
    platform = LocalPlatform();
    Start();
}

void EngineTest::Close() {
    Game::End();
    EXPECT_EQ(LifeCycle::Count(), 0) << "objects and components are left over";
    EXPECT_EQ(Routines::Count(), 0) << "routines are left over";
    EXPECT_EQ(Tweens::Count(), 0) << "tweens are left over";
}

std::string EngineTest::Complaints() {
    return std::exchange(complaints_, {});
}
std::string EngineTest::Asked(const std::string& stand_in) {
    return std::exchange(asked_[stand_in], {});
}
std::string EngineTest::Sounds() {
    return std::exchange(sounds_, {});
}

// Starts the game in a window, or draws one of its scenes into a picture.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <exception>
#include <optional>

#include "engine/core/content.h"
#include "engine/device/window.h"
#include "engine/engine.h"
#include "engine/render/drawing.h"
#include "engine/render/pixels.h"
#include "game.h"

namespace {

constexpr char kHelp[] =
    "game                        starts the game\n"
    "game --scene NAME           starts with another scene\n"
    "game --picture FILE.png     draws what the player sees when he can begin, and ends; needs no display\n"
    "     --after SECONDS        so long after the start instead\n"
    "     --size WIDTHxHEIGHT    1080x1920 if it isn't said, 8192x8192 at most\n";

constexpr double kFadingSeconds = 2;  // of the loading screen, and of what comes up behind it

struct Options {
    std::string scene = "App";
    std::string picture;
    // Unset means to wait for the load, which 0 does not: that takes the picture right after the
    // start.
    std::optional<double> after;
    // 0 by 0 stands for a size that wasn't said.
    Int2 size{0, 0};
};

// Both numbers must be read and lie within 1 to 8192: 1080x1920 passes, 0x600 and 9000x600 don't.
// A refused text may still have changed the size, so the caller must give up.
bool ReadSize(const char* text, Int2& size) {
    constexpr int kLargest = 8192;
    return std::sscanf(text, "%dx%d", &size.x, &size.y) == 2 && std::min(size.x, size.y) > 0 &&
           std::max(size.x, size.y) <= kLargest;
}

bool Read(int count, char** words, Options& options) {
    for (int i = 1; i < count; i += 2) {
        std::string name = words[i];
        // Words come in pairs, so a name at the end without its value is refused.
        if (i + 1 == count)
            return false;
        const char* value = words[i + 1];
        if (name == "--scene")
            options.scene = value;
        else if (name == "--picture")
            options.picture = value;
        else if (name == "--after")
            options.after = std::atof(value);
        else if (name != "--size" || !ReadSize(value, options.size))
            return false;
    }
    return true;
}

void RunFor(double seconds) {
    // Rounds up to whole steps: if the step were 0.02, 0.05 seconds would take 3 frames, and 0
    // seconds none.
    for (double time = 0; time < seconds; time += Engine::kFixedStep)
        Engine::RunFrame(Engine::kFixedStep);
}

// Not for ever: it may be waiting for the player's answer, and then the question is what he sees.
void WaitForTheLoad() {
    constexpr int kMostSeconds = 30;
    // Counts the rounds: loading is asked about after each second, and the 30th round is the last
    // even if it goes on.
    int seconds = 0;
    do
        RunFor(1);
    while (Game::IsLoading() && ++seconds < kMostSeconds);
}

void TakePicture(const Options& options) {
    // SDL reads these when it starts, so they must be set before the window is opened.
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    setenv("SDL_AUDIODRIVER", "dummy", 1);
    setenv("SDL_NO_SIGNAL_HANDLERS", "1", 1);  // they would become events, which nobody reads here
    Window::Open("Garden", options.size.x ? options.size : Int2(1080, 1920));
    Game::Start(options.scene);
    if (!options.after)
        WaitForTheLoad();
    // With --after this is the whole wait. Without it, the load is over by now or given up on, and
    // the fading gets its 2 seconds.
    RunFor(options.after.value_or(kFadingSeconds));
    Drawing::Begin();
    Engine::RunFrame(Engine::kFixedStep);
    Drawing::TakePicture().Save(options.picture);
    std::printf("%s\n", options.picture.c_str());
}

void Play(const Options& options) {
    Window::Open("Garden", options.size);
    Drawing::Begin();
    Game::Start(options.scene);
    Window::SetIcon(Pixels::Load(ContentFolder() + "icon.png"));
    Engine::Run();
}

}  // namespace

int main(int count, char** words) {
    if (count == 2 && std::strcmp(words[1], "--help") == 0) {
        std::fputs(kHelp, stdout);
        return 0;
    }
    Options options;
    if (!Read(count, words, options)) {
        std::fputs(kHelp, stderr);
        return 2;
    }
    // Copied out of the exception, which no longer exists when ShowFailure needs the text.
    std::string failure;
    try {
        options.picture.empty() ? Play(options) : TakePicture(options);
    } catch (const std::exception& error) {
        failure = error.what();
        std::fprintf(stderr, "%s\n", error.what());
    }
    // Reached after a failure too, even one halfway through the start, so each of the three may
    // meet something that never began.
    Game::End();
    Drawing::End();
    Window::Close();
    if (failure.empty())
        return 0;
    if (options.picture.empty())  // who has started it by a double click sees no terminal
        Window::ShowFailure("Garden", failure);
    return 1;
}

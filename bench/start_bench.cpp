// The program starts with the late garden, after a night away. What the graphics driver takes is left out.
#include <benchmark/benchmark.h>

#include <SDL.h>

#include <fstream>

#include "engine/render/models.h"
#include "engine/render/sprite.h"
#include "fresh_start.h"
#include "persistence/execution_states.h"
#include "running_game.h"
#include "scenes/shared/app.h"

namespace {

double MegabytesUsed() {
    double pages = 0;
    std::ifstream("/proc/self/statm") >> pages >> pages;  // the second number: those that are in memory
    return pages * getpagesize() / 1e6;
}

// From here on the driver keeps no pixels, which belong on the graphics card: all its pictures have a single one.
void ShrinkTextures() {
    static const auto texture = PFNGLTEXSTORAGE2DPROC(SDL_GL_GetProcAddress("glTexStorage2D"));
    static const auto layers = PFNGLTEXSTORAGE3DPROC(SDL_GL_GetProcAddress("glTexStorage3D"));
    static const auto buffer =
        PFNGLRENDERBUFFERSTORAGEMULTISAMPLEPROC(SDL_GL_GetProcAddress("glRenderbufferStorageMultisample"));
    epoxy_glTexStorage2D = [](GLenum kind, GLsizei, GLenum form, auto...) { texture(kind, 1, form, 1, 1); };
    epoxy_glTexStorage3D = [](GLenum kind, GLsizei, GLenum form, auto...) { layers(kind, 1, form, 1, 1, 1); };
    epoxy_glRenderbufferStorageMultisample = [](GLenum kind, GLsizei samples, GLenum form, auto...) {
        buffer(kind, samples, form, 1, 1);
    };
    epoxy_glTexSubImage2D = [](auto...) {};
    epoxy_glTexSubImage3D = [](auto...) {};
}

// Each panel once, so that its letters and pictures take their room. Gives the most that was used meanwhile.
double MegabytesForAVisit() {
    double most = 0;
    auto play = [&](double seconds) {
        RunningGame::Run(seconds);
        most = std::max(most, MegabytesUsed());
    };
    play(5);
    for (const char* name : {"td_journal", "td_build", "td_quests", "td_worlds", "td_settings", "td_language"})
        for (bool is_open : {true, false}) {
            RunningGame::Panel(name).SetActive(is_open);
            play(1);
        }
    request_cloud_save->Raise("bench");
    play(1);
    return most;
}

// What a frame pays for a picture that has never been shown: the mesh, the picture, and its place among the others.
double LongestFirstPicture() {
    double longest = 0;
    for (const std::string& model : Models::Names()) {
        const Sprite sprite(model, ModelPicture{model});
        longest = std::max(longest, SecondsFor([&] {
                               sprite.Picture();
                               PlayFrame();
                           }));
    }
    return longest;
}

void LateGardenStarts(benchmark::State& state) {
    for (auto _ : state) {
        double seconds = 0, megabytes = 0, first_picture = 0;
        FILE* output = popen((std::string("/proc/$PPID/exe ") + kStartAfresh).c_str(), "r");
        if (!output || std::fscanf(output, "%lf %lf %lf", &seconds, &megabytes, &first_picture) != 3)
            state.SkipWithError("the program doesn't start itself");
        if (output)
            pclose(output);
        state.SetIterationTime(seconds);
        state.counters["memory"] = megabytes;
        state.counters["first picture"] = 1000 * first_picture;
    }
}
BENCHMARK(LateGardenStarts)->UseManualTime()->Iterations(1)->Unit(benchmark::kMillisecond);

}  // namespace

void StartAfresh() {
    SavesInMemory saves("late");
    Clock::Move(TimeSpan::FromHours(12));
    double driver_seconds = -SecondsUsed(), driver_megabytes = -MegabytesUsed();
    OffscreenGl gl({1080, 1920});
    Drawing::Begin();
    driver_seconds += SecondsUsed();
    driver_megabytes += MegabytesUsed();
    ShrinkTextures();
    IdleDriver idle;
    Game::Start();
    while (!es_final->has_completed())
        PlayFrame();
    for (int i = 0; i < 2; ++i)  // what the load has made starts, and is drawn
        PlayFrame();
    const double seconds = SecondsUsed() - driver_seconds;
    const double megabytes = MegabytesForAVisit() - driver_megabytes;
    std::printf("%f %f %f\n", seconds, megabytes, LongestFirstPicture());
    Game::End();
    Drawing::End();
}

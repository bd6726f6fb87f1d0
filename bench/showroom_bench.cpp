// The showroom as a player sees it, on a graphics card that takes no time.
#include <benchmark/benchmark.h>

#include <epoxy/gl.h>

#include "engine/engine.h"
#include "engine/offscreen_gl.h"
#include "engine/render/drawing.h"
#include "engine/scene/scenes.h"
#include "showroom/hand.h"

namespace {

constexpr double kFrame = 1.0 / 60;

int draw_calls = 0;

// Takes the work away from the driver: what is left is what the game does for each picture.
class IdleDriver {
public:
    IdleDriver() {
        epoxy_glDrawArrays = [](GLenum, GLint, GLsizei) { ++draw_calls; };
        epoxy_glDrawArraysInstanced = [](GLenum, GLint, GLsizei, GLsizei) { ++draw_calls; };
        epoxy_glDrawElementsInstanced = [](GLenum, GLsizei, GLenum, const void*, GLsizei) { ++draw_calls; };
        epoxy_glClear = [](GLbitfield) {};
        epoxy_glBlitFramebuffer = [](GLint, GLint, GLint, GLint, GLint, GLint, GLint, GLint, GLbitfield, GLenum) {};
    }
    ~IdleDriver() {
        epoxy_glDrawArrays = draw_arrays_;
        epoxy_glDrawArraysInstanced = draw_arrays_instanced_;
        epoxy_glDrawElementsInstanced = draw_elements_instanced_;
        epoxy_glClear = clear_;
        epoxy_glBlitFramebuffer = blit_framebuffer_;
    }

private:
    decltype(epoxy_glDrawArrays) draw_arrays_ = epoxy_glDrawArrays;
    decltype(epoxy_glDrawArraysInstanced) draw_arrays_instanced_ = epoxy_glDrawArraysInstanced;
    decltype(epoxy_glDrawElementsInstanced) draw_elements_instanced_ = epoxy_glDrawElementsInstanced;
    decltype(epoxy_glClear) clear_ = epoxy_glClear;
    decltype(epoxy_glBlitFramebuffer) blit_framebuffer_ = epoxy_glBlitFramebuffer;
};

void ShowroomFrame(benchmark::State& state, const char* scene, bool pans) {
    OffscreenGl gl({1080, 1920});
    Drawing::Begin();
    Scenes::LoadAlone(scene);
    for (int i = 0; i < 5; ++i)
        Engine::RunFrame(kFrame);
    {
        IdleDriver idle;
        Hand& hand = *Scenes::Find<Hand>();
        draw_calls = 0;
        float way = 0;
        for (auto _ : state) {
            if (pans)
                hand.LookAt({std::sin(way += 0.01f) * 5, 0, 0});
            Engine::RunFrame(kFrame);
        }
        state.counters["draw calls"] = double(draw_calls) / double(state.iterations());
    }
    Engine::Clear();
    Drawing::End();
}
BENCHMARK_CAPTURE(ShowroomFrame, garden, "Showroom", false)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ShowroomFrame, garden pans, "Showroom", true)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ShowroomFrame, fair, "Showroom fair", false)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(ShowroomFrame, land, "Showroom land", false)->Unit(benchmark::kMillisecond);

}  // namespace

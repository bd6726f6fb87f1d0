// A list of 500 rows, as long as a journal ever gets.
#include <benchmark/benchmark.h>

#include "engine/canvas/canvas.h"
#include "engine/canvas/graphic.h"
#include "engine/canvas/layout.h"
#include "engine/engine.h"

namespace {

struct Plain : Graphic {};

struct List {
    List() {
        Rectangle& list = ScreenCanvas::New("Screen").New("List").AlongTop(0).AsColumn(22, 28).FitHeight();
        for (int i = 0; i < 500; ++i) {
            Rectangle& row = list.New("Row").SetHeight(228);
            row.Add<Plain>();
            row.New("Picture").At(Spot::kLeft, {184, 184}, {22, 0}).Add<Plain>();
            Rectangle& texts = row.New("Texts").Fill({230, 22, 260, 22}).AsColumn(8);
            texts.New("Name").SetHeight(50).Add<Plain>();
            texts.New("Description").SetHeight(40).Add<Plain>();
            row.New("Buy").At(Spot::kRight, {230, 112}, {22, 0}).Add<Plain>().rectangle().New("Price").Add<Plain>();
        }
        first = &list.object().Child(0);
        Engine::RunFrame(0);
    }
    ~List() { Engine::Clear(); }

    // As drawing does.
    static void LookAt(const SceneObject& object) {
        benchmark::DoNotOptimize(object.matrix());
        for (int i = 0; i < object.ChildCount(); ++i)
            LookAt(object.Child(i));
    }

    SceneObject* first;
};

void OneRowOf500Changes(benchmark::State& state) {
    List list;
    auto& row = *list.first->Get<Rectangle>();
    for (auto _ : state) {
        state.PauseTiming();
        List::LookAt(row.object().root());
        state.ResumeTiming();
        row.SetHeight(row.height() == 228 ? 330 : 228);
        Layout::UpdateAll();
    }
}
BENCHMARK(OneRowOf500Changes)->Unit(benchmark::kMicrosecond);

}  // namespace

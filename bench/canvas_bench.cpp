// A list of 500 rows, as long as a journal ever gets.
#include <benchmark/benchmark.h>

#include "engine/canvas/canvas.h"
#include "engine/canvas/canvas_picture.h"
#include "engine/canvas/graphic.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/rich_text.h"
#include "engine/canvas/scroll_view.h"
#include "engine/engine.h"

namespace {

// The cheapest graphic with a shape, one rounded box. It stands for the row, its picture and its
// button.
struct Plain : Graphic {
    void Draw(FlatBatch& batch) const override {
        batch.Add({.rect = rectangle().rect(), .color = color(), .corner = 32});
    }
};
struct Words : Graphic {
    // Each instance has a text of its own, so the 500 rows hold 1,500 of them: name, description
    // and price.
    RichText text{"Grow ripe tulips", {.size = 40}};
    void Draw(FlatBatch& batch) const override { text.Draw(batch, rectangle().rect(), {}); }
};

struct List {
    List() {
        Rectangle& list = ScreenCanvas::New("Screen").New("List").Add<ScrollView>().content().AsColumn(22, 28);
        // A row is seven objects: Row, Picture, Texts, Name, Description, Buy and Price. 500 rows
        // make 3,500, besides the screen and the list.
        for (int i = 0; i < 500; ++i) {
            Rectangle& row = list.New("Row").SetHeight(228);
            row.Add<Plain>();
            row.New("Picture").At(Spot::kLeft, {184, 184}, {22, 0}).Add<Plain>();
            Rectangle& texts = row.New("Texts").Fill({230, 22, 260, 22}).AsColumn(8);
            texts.New("Name").SetHeight(50).Add<Words>();
            texts.New("Description").SetHeight(40).Add<Words>();
            row.New("Buy").At(Spot::kRight, {230, 112}, {22, 0}).Add<Plain>().rectangle().New("Price").Add<Words>();
        }
        // Not owned: the scene has the rows, and the pointer is good until the destructor clears
        // it.
        first = &list.object().Child(0);
        // A frame in which no time passes. The work that a new list causes is done here and not in
        // the first measured iteration.
        Engine::RunFrame(0);
    }
    ~List() { Engine::Clear(); }

    // As drawing does.
    static void LookAt(const SceneObject& object) {
        // DoNotOptimize keeps the compiler from dropping a matrix that nobody uses.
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
        // Reads all matrices from the root down while the clock is stopped, so that each change
        // meets a list that has been looked at since the last one.
        List::LookAt(row.object().root());
        state.ResumeTiming();
        // Swaps between 228 and 330, so there is a real change each time. As it is the first row,
        // the 499 below it have to move by 102.
        row.SetHeight(row.height() == 228 ? 330 : 228);
        Layout::UpdateAll();
    }
}
BENCHMARK(OneRowOf500Changes)->Unit(benchmark::kMicrosecond);

// What is gathered for the renderer when a list scrolls.
void AListOf500Scrolls(benchmark::State& state) {
    List list;
    auto& content = *list.first->parent()->Get<Rectangle>();
    CanvasPicture picture;
    for (auto _ : state) {
        // Ten units a turn, some 10,000 turns before it jumps back. The rows alone are 500 * 228 =
        // 114,000 high, so at 100,000 there are still rows to show.
        content.SetAnchoredPosition(content.anchored_position() + Vec2(0, 10));
        if (content.anchored_position().y > 100000)
            content.SetAnchoredPosition({0, 0});
        // Emptied first, or the picture would grow with each turn and the time with it.
        picture.Clear();
        picture.Add(content.parent()->object());
    }
}
BENCHMARK(AListOf500Scrolls)->Unit(benchmark::kMicrosecond);

}  // namespace

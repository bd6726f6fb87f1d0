// The journal of a player who knows every kind.
#include <benchmark/benchmark.h>

#include "engine/canvas/scroll_view.h"
#include "flora/kinds/catalogue.h"
#include "flora_screens/journal.h"
#include "running_game.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/flora_screens.h"

namespace {

// Does the deed and plays the frame after it, as one measurement, since much of what a deed causes
// may come only with that frame. Seconds become milliseconds.
template <class Deed>
double FrameWith(Deed deed) {
    return 1000 * SecondsFor([&] {
               deed();
               PlayFrame();
           });
}

// The counters are milliseconds of one frame. Only the first run meets letters that have never been drawn.
void JournalWithAllKinds(benchmark::State& state) {
    RunningGame game;
    // Done before the journal is first opened, so that it opens with all kinds known.
    for (FloraData* kind : valid_flora->Value())
        kind->LoadDiscovered(true);
    CanvasGroupController& window = game.Panel("td_journal");
    auto open_all = [] { open_flora_journal_to_entry->Raise("bench", static_cast<FloraLine*>(flora_line_all)); };

    state.counters["lines"] = FrameWith([&] { window.SetActive(true); });
    state.counters["all kinds"] = FrameWith(open_all);
    // Looked up after the panel has been opened; the name "Entries" has to be found below it.
    auto& list = *game.Panel("FloraJournal").object().FindBelow("Entries")->Get<ScrollView>();
    double worst = 0;
    // About 50 frames, from one end of the list to the other. The slowest is reported, not the
    // mean.
    for (float position = 1; position >= 0; position -= 0.02f)
        worst = std::max(worst, FrameWith([&] { list.SetVerticalPosition(position); }));
    state.counters["scrolling"] = worst;
    window.SetActive(false);
    game.Run(1);
    // Compared with "lines", this shows what is saved when the journal has been open before.
    state.counters["again"] = FrameWith([&] { window.SetActive(true); });
    auto& tabs = *window.object().Get<FloraJournalManagementPanel>();
    state.counters["planted"] = FrameWith([&] { tabs.ShowSection(FloraJournalManagementPanel::kPlanted); });

    // With 0 the journal is closed again, so the loop below gives the frame without it; with 1 it
    // gives the frame with the journal at rest.
    if (!state.range(0))
        window.SetActive(false);
    game.Run(1);
    for (auto _ : state)
        PlayFrame();
}
// The order matters: the run with 1 comes first and is the one that draws new letters.
BENCHMARK(JournalWithAllKinds)->ArgName("stays open")->Arg(1)->Arg(0)->Iterations(600)->Unit(benchmark::kMillisecond);

}  // namespace

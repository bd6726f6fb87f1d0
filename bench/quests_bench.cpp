// Quests: what a deed costs while many are running, and what the log costs.
#include <benchmark/benchmark.h>

#include <ctime>

#include "framework/event_channels.h"
#include "framework/game_events_manager.h"
#include "quests/quest.h"
#include "running_game.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/quests.h"

namespace {

// Of ten kinds in turn, with goals that are never reached. The first kind counts what is planted.
void StartQuests(int count, int kinds) {
    constexpr std::pair<const char*, const char*> kDeeds[] = {
        {"action_plant", "req_flora_any"},   {"action_merge", "req_flora_any"}, {"action_merge_rank", "req_rank_3"},
        {"action_weed", "req_flora_any"},    {"action_catch", "req_fairy_any"}, {"action_build", "req_lamp"},
        {"action_tend", "req_flora_tended"}, {"action_earn", "req_gold"},       {"action_spend", "req_gold"},
        {"action_have_building", "req_jar"},
    };
    for (int i = 0; i < count; ++i) {
        QuestInfo& info = *Assets::Create<QuestInfo>(Format("errand {0}", i));
        info.id = info.display_name = info.name();
        info.type = QuestType::Achievement;
        // kinds may be at most 10, the length of kDeeds. With 10, the quests 0, 10, 20, 30 and 40
        // get the first kind.
        const auto [action, requirement] = kDeeds[i % kinds];
        info.UpdateQuest(Template::Find("Quest step"),
                         {{Assets::Get<QuestActionData>(action), {{Assets::Get<Requirement>(requirement), 1e9f}}}});
        quest_map->Value().Add(info.id, std::make_shared<Quest>(&info, QuestState::CAN_START));
        info.StartQuest();
    }
    // Lets a second of game time pass before the measuring begins, so that what the starts set off
    // is not counted.
    RunningGame::Run(1);
}

void DeedAmong50Quests(benchmark::State& state) {
    RunningGame game;
    // The argument tells how many quests count the deed: 5 gives 50 / 5 = 10 kinds, so that every
    // tenth quest is about planting, and 50 gives 1 kind, so that all are. An argument below 5
    // would reach past the end of kDeeds.
    StartQuests(50, 50 / int(state.range(0)));
    const std::string kind = "tulip_1";
    for (auto _ : state)
        flora_planted_string->Raise("bench", kind);
}
BENCHMARK(DeedAmong50Quests)->ArgName("counted by")->Arg(5)->Arg(50)->Iterations(5000)->Unit(benchmark::kMicrosecond);

// The variant without quests gives the frame to compare with.
void FrameWithQuests(benchmark::State& state) {
    RunningGame game;
    StartQuests(int(state.range(0)), 10);
    for (auto _ : state)
        PlayFrame();
}
BENCHMARK(FrameWithQuests)->Arg(0)->Arg(50)->Iterations(2000)->Unit(benchmark::kMicrosecond);

void QuestLogOpens(benchmark::State& state) {
    RunningGame game;
    StartQuests(50, 10);
    CanvasGroupController& log = game.Panel("td_quests");
    for (auto _ : state) {
        // std::clock counts the processor's time of the whole process, so the work of other
        // threads is included.
        const std::clock_t before = std::clock();
        log.SetActive(true);
        PlayFrame();
        state.SetIterationTime(double(std::clock() - before) / CLOCKS_PER_SEC);
    }
}
// One iteration only, because nothing closes the log again: a second one would measure a frame
// with the log already open.
BENCHMARK(QuestLogOpens)->Iterations(1)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace

/*
 * Builds the table of the testers' commands, in which a button becomes a function from the typed
 * or chosen text to success or failure. Small factories turn a method pointer into such a
 * function, and they differ in how they reach their target: by class in the scene, by class below
 * the garden, or by name among the assets. Targets are looked up when a command runs, not when the
 * table is built; only the lists of choices are read at once. Commands that need a check first
 * wrap one of these factories or stand as plain functions, and those that change the map are
 * wrapped once more to save before and load the world after.
 */
#include "scenes/devtools/commands.h"

#include "app/execution_progress_panel.h"
#include "boosts/boost.h"
#include "boosts/panels/gift_calendar.h"
#include "buildings/building_data.h"
#include "buildings/research/research.h"
#include "economy/panels/upgrade_buttons.h"
#include "engine/core/text.h"
#include "engine/scene/scenes.h"
#include "flora/plants/flora_manager.h"
#include "flora/soil/plots.h"
#include "flora/soil/queued_flora.h"
#include "flora/soil/seeds.h"
#include "flora_screens/breathing_circle.h"
#include "flora_screens/showcase.h"
#include "gridmap/generation/map_initializer.h"
#include "inventory/panels/store_panel.h"
#include "minigames/fairies.h"
#include "persistence/game_clock.h"
#include "persistence/user_data_manager.h"
#include "quests/daily/calendar.h"
#include "quests/daily/slots.h"
#include "quests/quest.h"
#include "quests/quest_info.h"
#include "scenes/shared/app.h"
#include "scenes/shared/quests.h"
#include "services/ads/ad_unit.h"
#include "services/ads/internal_ads.h"
#include "services/consent.h"
#include "services/notices/reviews.h"
#include "ui/panels/panels.h"
#include "workers/focus_boost.h"
#include "worlds/panels/prestige_panels.h"
#include "worlds/worlds.h"

namespace {

using Run = decltype(ConsoleCommand::run);
// Names the third field of a ConsoleCommand in the table below; a command without it leaves the
// console open.
constexpr bool kCloses = true;

// --- To the one of its class in the garden

template <class T, class... Values>
Run The(void (T::*method)(Values...), Values... values) {
    // Method and values are copied into the function, since it runs long after this call has
    // returned. The object is searched for anew at each run, so one that was replaced meanwhile
    // does no harm.
    return [=](const std::string&) {
        T* thing = Scenes::Find<T>();
        if (thing)
            (thing->*method)(values...);
        // True says only that the object was there, not that the method changed anything.
        return thing != nullptr;
    };
}

// Number is deduced from the method's parameter, so the same text is parsed as whatever type that
// method takes.
template <class T, class Number>
Run WithNumber(void (T::*method)(Number)) {
    return [=](const std::string& typed) {
        Number number;
        // The order counts: number has no value until ParseNumber has succeeded. "3" calls the
        // method with 3, while "-1" gives false and calls nothing.
        return ParseNumber(typed, number) && number >= 0 && The(method, number)(typed);
    };
}

// --- To all of their class

template <class T>
Run Each(SceneObject& garden, void (T::*method)()) {
    // The garden is held by reference and must outlive the command; the method pointer is a copy.
    return [&garden, method](const std::string&) {
        const auto all = garden.GetAllBelow<T>();
        for (T* thing : all)
            (thing->*method)();
        return !all.empty();
    };
}

// --- To assets

template <class T>
std::vector<std::string> NamesOf() {
    // These names are both what the dropdown shows and the key by which the command finds the
    // asset again, so they must stay unaltered on the way.
    std::vector<std::string> names;
    for (const T* asset : Assets::All<T>())
        names.push_back(asset->name());
    return names;
}

// T can't be deduced from Method, so callers have to name it. Method is left open, which lets a
// pointer to an inherited method fit too.
template <class T, class Method, class... Values>
Run Chosen(Method method, Values... values) {
    return [=](const std::string& name) {
        T* asset = Assets::Find<T>(name);
        if (asset)
            std::invoke(method, asset, values...);
        return asset != nullptr;
    };
}

template <class Slot>
Run EachWithQuest(void (Slot::*method)()) {
    return [=](const std::string&) {
        // A vector of its own, so the erasing below shortens this list and not the one the assets
        // are kept in.
        std::vector<Slot*> slots = Assets::All<Slot>();
        // Slots without a quest go first, for two reasons: the method is not called on them, and
        // they don't count in the result. With three slots and one quest it runs once and gives
        // true; with no quest at all it gives false.
        std::erase_if(slots, [](const Slot* slot) { return !slot->quest(); });
        for (Slot* slot : slots)
            (slot->*method)();
        return !slots.empty();
    };
}

// --- Others

bool SetPlayedMinutes(const std::string& typed) {
    int minutes;
    // The conversions are needed: The deduces each type from the method and from the value, and
    // both must agree, so an int here would not compile. Typing 90 calls SetTime(0, 0, 90).
    return ParseNumber(typed, minutes) && minutes >= 0 && The(&TimeKeeper::SetTime, 0.f, 0.f, float(minutes))(typed);
}

// The name has to be one of NamesOf<QuestInfo>, as the asset is used without a test. The state is
// read from the quest map, but the start goes through the info.
bool StartQuest(const std::string& name) {
    const QuestInfo& info = *Assets::Get<QuestInfo>(name);
    const Quest* quest = quest_map->GetQuestById(info.id);
    if (!quest || quest->state == QuestState::REQUIREMENTS_NOT_MET || quest->is_active())
        return false;
    info.StartQuest();
    return true;
}

// The end of one that doesn't run lies long ago, and a minute more would not show.
Run ProlongBoost(int seconds) {
    // Negative seconds shorten the boost: "-1 minute" comes here with -60.
    return [=](const std::string& name) {
        return Assets::Get<Boost>(name)->is_active_time() && Chosen<Boost>(&Boost::AddToTimeRemaining, seconds)(name);
    };
}

// Of one that was never bought there is nothing to give back.
Run Bought(void (BuildingData::*method)()) {
    // The level is read at each click, because the command itself lowers it. At level 1 the method
    // runs; at level 0 it is not reached, so LevelDown is never asked to go below nothing.
    return [=](const std::string& name) {
        return Assets::Get<BuildingData>(name)->CurrLevel() > 0 && Chosen<BuildingData>(method)(name);
    };
}

bool UnlockWorld(const std::string& name) {
    WorldData& world = *Assets::Get<WorldData>(name);
    if (world.unlocked)
        return false;
    // Unlocking comes before saving, so that what is written already has it.
    world.UnlockWorld();
    world.Save(save_persistent);
    return true;
}

// Its panel has no button to close it.
bool ToggleStartSteps(const std::string&) {
    // One button serves both ways, by the state the panel is in now. Opening takes the panel's own
    // Show, closing goes straight to its canvas group.
    auto& steps = *Scenes::Find<ExecutionStateProgressPanel>();
    steps._canvas_group_controller->is_active() ? steps._canvas_group_controller->SetActive(false) : steps.Show();
    return true;
}

// The typed word is the confirmation and must match exactly: "Wipe" is refused and touches
// nothing. The reset precedes the load, so that the app starts from the emptied data.
bool WipeAllSaves(const std::string& typed) {
    if (typed != "wipe")
        return false;
    user_data_manager->ResetDataAll();
    Scenes::LoadAlone("App");
    return true;
}

bool ShowMapFile(const std::string& file) {
    Scenes::Find<MapInitializer>()->InitializeMapFromFile(file);
    return true;
}

// A mistyped key must not get into the save.
bool KeepMap(const std::string& key) {
    // With false from here WithNewMap does not load the world again, and the present map stays.
    MapInitializer& maps = *Scenes::Find<MapInitializer>();
    if (!maps.GetMapSeedData(key))
        return false;
    maps.SetMapByKey(key);
    return true;
}

// A new map's cells know nothing of what stands on them, until the world is loaded again.
Run WithNewMap(Run run) {
    return [=](const std::string& typed) {
        // The save is asked for before the map is touched, and the flag is read right after it. A
        // failed save therefore ends the command while the old map is still in place.
        request_cloud_save->Raise("Console");
        // True although nothing was done, because false would put the console's own message on top
        // of the one about the save.
        if (save_has_failed->Value())  // which the player is told
            return true;
        if (!run(typed))
            return false;
        // Goes to the world the player is already in, which is what builds its cells afresh.
        go_to_world->Raise("Console", current_world->Value());
        return true;
    };
}

// As if each upgrade that is on offer in a panel had been tapped.
bool BuyUpgrades(SceneObject& garden) {
    // Setup is tested before the button is asked whether it can be tapped. Each is asked at its
    // own turn, so what one purchase changes already counts for the next.
    bool is_any_bought = false;
    for (IdleButton* upgrade : garden.GetAllBelow<IdleButton>())
        if (upgrade->is_setup() && upgrade->_button->interactable()) {
            upgrade->UpgradeFull();
            is_any_bought = true;
        }
    return is_any_bought;
}

// The class is named outright here. The would take it from the method pointer, and for an
// inherited method that is the base class.
bool ShowFreeItems(const std::string&) {
    Scenes::Find<ItemGranterPanel>()->SetActive(true);
    return true;
}

}  // namespace

// A tab must be one of those that BuildConsole creates, and groups appear within it in the order
// given here. A group has a hint, choices or neither; if it had both, AddCommands would use the
// hint. The garden is kept by reference in some commands.
std::vector<ConsoleCommands> AllConsoleCommands(SceneObject& garden) {
    return {
        {"Garden",
         "Plants",
         {{"Ripen all", The(&FloraManager::MatureAllFlora)},
          {"Remove weeds", The(&FloraManager::RemoveAllWeeds)},
          {"Till all", The(&TilledPlotManager::TillAllTiles)},
          {"Auto till", The(&TilledPlotManager::ToggleAutoTill)},
          {"Auto sow", The(&SeedManager::ToggleAutoPlant)},
          {"Auto plant", The(&QueuedFloraManager::ToggleAutoPlant)},
          {"Unlock all", The(&FloraLoader::UnlockAllFlora)},
          {"Lock all", The(&FloraLoader::LockAllFlora)}}},
        {"Garden",
         "Fairies",
         {{"Lumen fairy", The(&TreasureGoblinManager::SpawnLumenFairy)},
          {"Gem fairy", The(&TreasureGoblinManager::SpawnGemFairy)}}},
        {"Garden",
         "Focus",
         {{"Offer boost", Each(garden, &NPCFocusBoost::ActivateBoostAvailable)},
          {"Full power", Each(garden, &NPCFocusBoost::SetMaxPower)},
          {"Huge push", Each(garden, &NPCFocusBoost::IncreaseModifierHuge)}}},
        {"Garden",
         "Time in this world",
         {{"Set time", SetPlayedMinutes}, {"Reset time", The(&TimeKeeper::Reset)}},
         "Minutes"},
        {.tab = "Quests", .title = "Quest", .commands = {{"Start quest", StartQuest}}, .choices = NamesOf<QuestInfo>()},
        {"Quests",
         "Notice board",
         {{"Advance quests", EachWithQuest(&QuestSlot::AdvanceQuest)},
          {"Finish quests", EachWithQuest(&QuestSlot::AdvanceAndFinishQuest)},
          {"Next day", The(&DailyQuestManager::AdvanceOneDayAndCheck)},
          {"Open day", WithNumber(&DailyQuestManager::ActivateDailyQuestDay)},
          {"Complete day", WithNumber(&DailyQuestManager::CompleteDailyQuestDay)},
          {"Next gift", The(&BoostDailyRewardManager::GetNextDailyReward)}},
         "Day, from 0"},
        {"Quests",
         "Research",
         {{"Complete step", EachWithQuest(&ResearchSlot::ForceCompleteResearchStep)},
          {"Next step", EachWithQuest(&ResearchSlot::ForceAdvanceResearch)}}},
        {"Money",
         "Goods",
         {{"Free items", ShowFreeItems, kCloses},
          {"Buy upgrades", [&garden](const std::string&) { return BuyUpgrades(garden); }}}},
        {.tab = "Money",
         .title = "Building (it is gone after the next load)",
         .commands = {{"Refund", Bought(&BuildingData::Refund)}, {"No refund", Bought(&BuildingData::LevelDown)}},
         .choices = NamesOf<BuildingData>()},
        {.tab = "Money",
         .title = "Boost",
         .commands = {{"Start boost", Chosen<Boost>(&Boost::UseBoostItem)},
                      {"+1 minute", ProlongBoost(60)},
                      {"-1 minute", ProlongBoost(-60)}},
         .choices = NamesOf<Boost>()},
        {"Money", "New Dawn", {{"Prestige", WithNumber(&PrestigeConfirmPanel::PrestigeWithMulti), kCloses}}, "Factor"},
        {"More",
         "Showcase",
         {{"Discovery", The(&FloraRotationAnimationController::ShowDiscoveryWithDataTest), kCloses},
          {"Breathing", The(&MeditationCircleController::ShowExample), kCloses}}},
        {"More",
         "Ads",
         {{"Draw an ad", The(&InternalAdsManager::Randomize)},
          {"Test ad", The(&InternalAdsManager::TestAd), kCloses},
          {"Forget consent", The(&ConsentFormManager::ResetConsent)}}},
        {.tab = "More",
         .title = "Placement",
         .commands = {{"Forget watched", Chosen<RewardedAdUnit>(&RewardedAdUnit::ResetPlacementHistory)}},
         .choices = NamesOf<RewardedAdUnit>()},
        {"More",
         "Review",
         {{"Ask for review", The(&ReviewManager::AskToReviewForce), kCloses},
          {"Forget answer", The(&ReviewManager::SetReviewStateTo, ReviewState::Unasked)}}},
        {"More",
         "Map",
         {{"Next stage", WithNewMap(The(&MapSequenceManager::AdvanceMapSequence))},
          {"Stage back", WithNewMap(The(&MapSequenceManager::GoBack))},
          {"Go to stage", WithNewMap(WithNumber(&MapSequenceManager::GoToStage))},
          {"Show file", WithNewMap(ShowMapFile)},
          {"Keep map", WithNewMap(KeepMap)}},
         "Stage, file or key"},
        {.tab = "More", .title = "World", .commands = {{"Unlock world", UnlockWorld}}, .choices = NamesOf<WorldData>()},
        {"More", "Start", {{"Steps on/off", ToggleStartSteps, kCloses}}},
        {"More", "New player", {{"Wipe all saves", WipeAllSaves}}, "Type wipe"},
    };
}

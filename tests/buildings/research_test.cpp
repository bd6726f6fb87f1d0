// Research, by taps. With GARDEN_PICTURES set to a folder, the test of the screens leaves a picture of each there.
#include "buildings/research/research.h"

#include "buildings/panels/research_entries.h"
#include "buildings/research/greenhouse.h"
#include "buildings_test.h"
#include "engine/canvas/pointer_events.h"
#include "engine/device/files.h"
#include "engine/render/camera.h"
#include "engine/render/material.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/scenes.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_requests.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "minigames/fairies.h"
#include "quests/quest.h"
#include "scenes/shared/app.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/quests.h"
#include "scenes/shared/screens.h"
#include "ui/texts/translations.h"
#include "ui/view/cameras.h"

namespace {

// Fixture for the greenhouse, whose slots each hold one research: it is chosen from a list, paid
// for with lumen and a plant, carried on by a quest of deeds and waits, and finished by a tap. The
// helpers set up plants and levels directly, so that the taps of a test are those that matter to
// it.
struct ResearchTest : BuildingsTest {
    // Ripe fills the beds in this order, so kBeds[0] holds the first kind that a test names.
    static constexpr Coord kGreenhouse{8, 8}, kBeds[] = {{11, 8}, {10, 8}, {11, 9}, {10, 9}};

    static ResearchBuildingController& Greenhouse() {
        return dynamic_cast<ResearchBuildingController&>(*Standing("greenhouse"));
    }
    static ResearchSlot& Slot(size_t index) { return *Greenhouse().research_slots.at(index); }
    // How full the flask of a slot is, or -1 while its object is not awake, as for a slot without
    // research. An empty flask that shows is 0, so the two can be told apart.
    static float Flask(size_t index) {
        MeshRenderer& flask = *Greenhouse()._research_fill_object_controllers[index]->_mesh_renderer;
        return flask.object().awake() ? flask.own_material().GetFloat("_Fill") : -1;
    }
    template <class Highlight>
    static bool Sparkles() {
        return Greenhouse().object().GetBelow<Highlight>()->highlight_is_active();
    }
    // The keys in the order of the list, so a test checks the choice and the sorting at once.
    static std::string Listed() {
        return JoinTexts(research_manager->GetValidFloraToResearch(&Slot(0)), " ", &FloraData::key);
    }

    static void Plant(const char* kind, Coord cell) {
        // Planting here skips the ways by which a player would come to know the kind, so it is
        // made known first.
        Kind(kind)->Discover(true);
        spawn_flora->Raise("Test", PlantedFloraRequest{Kind(kind), PlaceOf(cell)});
    }
    // Plants the kinds on the beds and makes them mature. There are four beds, so at most four
    // kinds may be given; a fifth would read past the array.
    static void Ripe(std::initializer_list<const char*> kinds) {
        const Coord* cell = kBeds;
        for (const char* kind : kinds)
            Plant(kind, *cell++);
        Play(1);
        // Goes back over exactly the beds that were filled. The second before it lets the plants
        // appear, as ForceMature needs them to be there.
        while (cell != kBeds)
            PlantAt(*--cell)->ForceMature();
        Play(1);
    }
    void BuildGreenhouse() {
        OpenSections(3);
        // Covers the price of the greenhouse but leaves less than the 1000 that a first research
        // costs, so tests add what they need.
        lumen->Add(1500, true);
        Build("Garden", "greenhouse", kGreenhouse);
        CloseNews();
    }
    static void SetLevel(const char* building, int level) {
        // Sets the level without paying or asking for the house. The cast is unchecked, so the
        // building must be one that can be upgraded.
        static_cast<UpgradeableBuildingController*>(Standing(building))->building_type_upgradeable->Load(level);
    }
    // For when a Start button has opened the choice of a plant. Choose lets the game pick one;
    // Finish gives it up, and this is where the lumen is paid.
    void PickAndGiveUp() {
        Use("Giving up/Choose");
        Use("Giving up/Finish");
    }
};

TEST_F(ResearchTest, RunsOverARestartToTheRevealAndTheMergeThatItAllows) {
    BuildGreenhouse();
    Ripe({"tulip_2", "tulip_2", "tulip_2", "tulip_2"});
    EXPECT_FALSE(Sparkles<BuildingResearchAvailableHighlightController>());
    // The plants alone were not enough for the sparkle; the lumen was still lacking.
    lumen->Add(1000, true);
    Play(0.3);
    EXPECT_TRUE(Sparkles<BuildingResearchAvailableHighlightController>());

    CloseNews();
    UseCell(kGreenhouse);
    EXPECT_TRUE(Says("Slot 2", "Opens at level 3"));
    EXPECT_NE(WhyNot("Slot 2/Choose"), "");
    Use("Slot 1/Choose");
    EXPECT_TRUE(Says("td_research_list", "Strange sprout III"));
    // Four such plants are there and one is needed.
    EXPECT_TRUE(Says("td_research_list", "4 / 1"));
    Use("td_research_list/Start");
    EXPECT_GE(lumen->Value, 1000) << "nothing is paid until the plant is picked";
    UseCell(kBeds[3]);
    Use("Giving up/Close");
    EXPECT_GE(lumen->Value, 1000) << "nor when he thinks better of it";
    // A panel that has just appeared ignores taps for a moment. One that he merely comes back to
    // must not.
    EXPECT_FALSE(PointerEvents::IsTooSoon(Find("td_research_list/Start").position())) << "he is back, and can go on";
    Use("td_research_list/Start");
    UseCell(kBeds[3]);
    Use("Giving up/Finish");
    EXPECT_LT(lumen->Value, 1000);
    EXPECT_TRUE(Says("Slot 1", "Strange sprout III"));
    EXPECT_FALSE(Sees("td_research_list"));
    Use("Slot 1/Help");
    EXPECT_TRUE(Says("Slot 1/Explanation", "Do what each step asks"));
    Use("Greenhouse panel/Close");
    // The plant given up takes a while to go, and its bed is used again below.
    RunUntil([] { return !PlantAt(kBeds[3]); });
    Use("Menu/td_quests");
    EXPECT_TRUE(Says("Quest log", ">; Greenhouse"));
    Use("Panels/td_quests/Close");

    // The deed, with a restart in the middle of it.
    Plant("tulip_1", kBeds[3]);
    EXPECT_EQ(Flask(0), 0.25f);
    Restart();
    EXPECT_EQ(Flask(0), 0.25f);
    EXPECT_EQ(Flask(1), -1);
    // Three more make four, which ends the first step and begins the wait.
    for (Coord cell : {Coord{8, 10}, {9, 10}, {9, 11}})
        Plant("tulip_1", cell);
    Play(1);
    CloseNews();
    EXPECT_EQ(Slot(0).quest()->current_quest_step_index(), 1);

    // The wait is no longer for a clock that is set back, and goes on while he is away.
    Clock::Set(Clock::UtcNow() - TimeSpan::FromDays(365));
    Play(1);
    // The 80 seconds away count towards the wait but do not end it; at most 12 more seconds of
    // play do.
    StayAway(TimeSpan::FromSeconds(80));
    Play(2);
    EXPECT_FALSE(Slot(0).IsResearchComplete());
    RunUntil([] { return Sparkles<BuildingResearchCompleteHighlightController>(); }, 12);
    Restart();
    // Finished research stops just short of full until it is collected, and until then the kind
    // stays unknown.
    EXPECT_EQ(Flask(0), 0.99f);
    EXPECT_FALSE(Kind("tulip_3")->Discovered());

    const double gold_before = gold->Value;
    CloseNews();
    UseCell(kGreenhouse);
    // Empties what was raised so far, so that the check after the tap sees that tap's events.
    Raised();
    Use("Slot 1/Finish");
    EXPECT_NE(Raised().find("research_finished"), std::string::npos);
    Play(1);
    Use("Showcase/Reveal");
    Use("Showcase/Skip");
    EXPECT_TRUE(Says("Showcase/About", "Tulip III"));
    Use("Showcase/Close");
    CloseNews();
    // Compared with the gold from before the tap on Finish, so nothing else that brought gold
    // counts.
    EXPECT_EQ(gold->Value, gold_before + 60);
    EXPECT_EQ(Assets::Get<Currency>("talent_tokens")->Value, 1);
    EXPECT_EQ(Read("Slot 1"), "Start research");
    EXPECT_EQ(Flask(0), -1);
    Use("Greenhouse panel/Close");

    // Bed 3 gave its plant to the research, so the tulips of beds 0 to 2 are left to merge. The
    // result grows in the bed that was tapped first.
    lumen->Add(10'000, true);
    UseCell(kBeds[0]);
    Use("Plant/Merge");
    UseCell(kBeds[1]);
    UseCell(kBeds[2]);
    Use("Merging/Finish");
    RunUntil([] { return PlantAt(kBeds[0]) && PlantAt(kBeds[0])->flora_data == Kind("tulip_3"); });
}

TEST_F(ResearchTest, ListsByLevelAndNeverStartsUnpaidOrTwice) {
    BuildGreenhouse();
    EXPECT_EQ(Listed(), "");
    // LoadDiscovered sets the mark in either direction, so it can be taken back below.
    Kind("spire_1")->LoadDiscovered(true);
    EXPECT_EQ(Listed(), "bell_1") << "the story may ask for it before a Spire II is known";
    Kind("spire_1")->LoadDiscovered(false);
    Ripe({"tulip_2", "tulip_2", "spire_2"});
    EXPECT_EQ(Listed(), "tulip_3 bell_1") << "spire_3 is more than two merges away";
    for (const char* kind : {"spire_1", "daisy_2", "daisy_3"})
        Kind(kind)->Discover(true);
    // The higher ranks come first. The entries are thus 0 for spire_3, 1 for tulip_3 and 2 for
    // bell_1, which the calls of start below rely on.
    EXPECT_EQ(Listed(), "spire_3 tulip_3 bell_1") << "bell_1 a level early, daisy_4 not yet";
    // Looks the button up anew at each call, because the list changes while the test runs.
    auto start = [this](int entry) -> SceneObject& {
        return *Find("td_research_list")
                    .GetAllBelow<FloraResearchEntry>()
                    .at(size_t(entry))
                    ->object()
                    .FindBelow("Start");
    };

    // The greenhouse cannot rise above the house, so this makes room for the two upgrades below.
    SetLevel("house", 3);
    lumen->Add(50'000, true);
    UseCell(kGreenhouse);
    Use("Greenhouse panel/Overview");
    EXPECT_EQ(Read("td_research_list/Title"), "Overview");
    // The overview is for reading: no slot was chosen, so nothing can be started from it.
    EXPECT_EQ(Read(start(1)), "--");
    Use("td_research_list/Close");
    Use("Slot 1/Choose");
    EXPECT_TRUE(Says("td_research_list", "Needs greenhouse level 2"));
    EXPECT_NE(WhyNot(start(2)), "") << "it could be paid, but the level is too low";

    // The lumen goes while he picks.
    Use(start(1));
    // Start was allowed when it was tapped, so the price has to be checked again on giving up. It
    // then fails as a whole: the slot stays free and the plant is neither removed nor merged.
    lumen->Purchase(lumen->Value);
    PickAndGiveUp();
    EXPECT_FALSE(Slot(0).IsOccupied());
    EXPECT_FALSE(PlantAt(kBeds[0])->is_removing || PlantAt(kBeds[0])->is_merging);
    EXPECT_NE(WhyNot(start(1)), "");
    lumen->Add(50'000, true);
    // Gives the open list time to notice the new lumen and free its buttons.
    Play(0.3);
    Use(start(1));
    PickAndGiveUp();
    EXPECT_EQ(Slot(0).flora_being_researched, Kind("tulip_3"));

    Use("Greenhouse panel/Upgrade");
    EXPECT_FALSE(Slot(1).unlocked);
    // A new greenhouse has level 1. The first upgrade makes it 2 and opens nothing; the second
    // makes it 3, where Slot 2 opens.
    Use("Greenhouse panel/Upgrade");
    EXPECT_EQ(Read("Slot 2"), "Start research");
    EXPECT_FALSE(Slot(2).unlocked);
    lumen->Add(5000, true);
    // daisy_4 now comes first and moves the others down by one, so start(2) is the running tulip_3
    // and start(1) is spire_3.
    EXPECT_EQ(Listed(), "daisy_4 spire_3 tulip_3 bell_1");
    Use("Slot 2/Choose");
    EXPECT_EQ(Read(start(2)), "Researching...");
    EXPECT_NE(WhyNot(start(2)), "");
    Use(start(1));
    PickAndGiveUp();

    // Gives the research of tulip_3 some progress, which stopping it has to throw away. Without
    // this the empty flask at the end would prove nothing.
    flora_planted_string->Raise("Test", "tulip_1");
    Use("Slot 1/Stop");
    Use("Stop research");
    EXPECT_EQ(Read("Slot 1"), "Start research");
    Restart();
    // Slots are filled from the front on loading, so the research from the second slot is now in
    // the first.
    EXPECT_EQ(Slot(0).flora_being_researched, Kind("spire_3")) << "it has moved up";
    Slot(1).ForceStartResearch(Kind("tulip_3"));
    EXPECT_EQ(Flask(1), 0) << "it begins anew";
}

TEST_F(ResearchTest, ADiscoveryChangesTheOpenListButNotWhatAFingerOnItMeans) {
    BuildGreenhouse();
    Ripe({"tulip_2", "spire_2"});
    lumen->Add(50'000, true);
    // Ripe took beds 0 and 1, so this one is free. Discovering the wild plant takes time, which
    // lets the list open before it is done.
    spawn_wild_flora->Raise("Test", WildFloraRequest{Kind("spire_1"), PlaceOf(kBeds[2]), 0});
    Play(1);
    CloseNews();
    UseCell(kBeds[2]);
    Use("Wild plant/Do");
    UseCell(kGreenhouse);
    Use("Slot 1/Choose");
    EXPECT_TRUE(Says("td_research_list", "First discover: Strange sprout"));
    // Kept from before the change, as the finger stays where it is while the entries move.
    const Vec2 start = Find("td_research_list/Start").position();
    // The finger goes down on the old list and up on the new one, which has one entry more. What
    // lies under it now is not what he meant, so nothing may start.
    Input::PointerDown(start);
    RunUntil([] { return Kind("spire_1")->Discovered(); });
    Input::PointerUp();
    Play(0.5);
    EXPECT_FALSE(Says("td_research_list", "First discover"));
    EXPECT_EQ(Find("td_research_list").GetAllBelow<FloraResearchEntry>().size(), 3u) << "there is one more";
    EXPECT_FALSE(Sees("Giving up"));
    // A whole tap on the changed list, but still too early to count.
    Input::PointerDown(start);
    RunFrame();
    Input::PointerUp();
    Play(0.5);
    EXPECT_FALSE(Sees("Giving up")) << "he has had no time to see it";
    Use("td_research_list/Start");
    EXPECT_TRUE(Sees("Giving up"));
}

TEST_F(ResearchTest, AQuestThatRevealsTheKindFirstSparesHimTheDeeds) {
    BuildGreenhouse();
    Kind("daisy_1")->Discover(true);
    Ripe({"daisy_2"});
    lumen->Add(1500, true);
    CloseNews();
    UseCell(kGreenhouse);
    Use("Slot 1/Choose");
    Use("td_research_list/Start");
    PickAndGiveUp();
    EXPECT_TRUE(Says("Slot 1", "Strange sprout III"));
    // Another quest makes daisy_3 known while its research is still at the first deed.
    quest_map->GetQuestById("quest_13")->GrantRewards();
    Play(3);
    Use("Showcase/Reveal");
    Use("Showcase/Skip");
    Use("Showcase/Close");
    CloseNews();
    EXPECT_TRUE(Says("Slot 1", "Daisy"));
    // The slot can be finished at once, and its own reward of 60 gold is still paid.
    const double gold_before = gold->Value;
    Use("Slot 1/Finish");
    EXPECT_EQ(gold->Value, gold_before + 60);
    EXPECT_FALSE(Slot(0).IsOccupied());
    // Time enough for a second showcase to open, if there were one.
    Play(3);
    EXPECT_FALSE(Sees("Showcase")) << "he knows it";
}

TEST_F(ResearchTest, SparklesOnlyForWhatCanBeHad) {
    BuildGreenhouse();
    Ripe({"tulip_2", "tulip_3"});
    // More than anything here costs, so each missing sparkle is due to a level.
    lumen->Add(1'000'000, true);
    SetLevel("greenhouse", 1);
    SetLevel("house", 1);
    Play(0.6);
    using Upgrade = BuildingUpgradeableUpgradeAvailableHighlightController;
    EXPECT_FALSE(Sparkles<Upgrade>()) << "the house comes first";
    EXPECT_FALSE(Sparkles<BuildingResearchAvailableHighlightController>()) << "rank 4 is shown, but locked";
    SetLevel("house", 2);
    Play(0.6);
    EXPECT_TRUE(Sparkles<Upgrade>());
    // Rank 4 is open from this level on, so the ripe tulip_3 can now be put to use.
    SetLevel("greenhouse", 2);
    Play(0.6);
    EXPECT_TRUE(Sparkles<BuildingResearchAvailableHighlightController>());
}

TEST_F(ResearchTest, IsPaidOnceWhenTappedTwice) {
    BuildGreenhouse();
    Ripe({"tulip_2", "tulip_2"});
    lumen->Add(3000, true);
    CloseNews();
    UseCell(kGreenhouse);
    Use("Slot 1/Choose");
    Use("td_research_list/Start");
    Use("Giving up/Choose");
    // Taken before the first tap, which closes the panel: the second then falls on the same place
    // without looking for a button.
    const Vec2 finish = Find("Giving up/Finish").position();
    const double before = lumen->Value;
    Tap(finish);
    Tap(finish);
    EXPECT_EQ(lumen->Value, before - 1000);
    EXPECT_TRUE(Slot(0).IsOccupied());
    Play(3);
    // Choose decides which of the two goes, so the check is just that one bed is empty and the
    // other is not.
    EXPECT_NE(!PlantAt(kBeds[0]), !PlantAt(kBeds[1])) << "one plant is given up";
}

// The list is empty at both ends of the game, with nothing known and with all known, and has to
// say which it is.
TEST_F(ResearchTest, SaysWhetherThereWillBeMoreToDo) {
    BuildGreenhouse();
    CloseNews();
    UseCell(kGreenhouse);
    Use("Slot 1/Choose");
    EXPECT_TRUE(Says("td_research_list", "Merge your plants to find out more."));
    Use("td_research_list/Close");
    for (FloraData* kind : Assets::Get<FloraDatas>("valid_flora")->Value())
        kind->Discover(true);
    Use("Slot 1/Choose");
    EXPECT_TRUE(Says("td_research_list", "Everything has been researched."));
}

TEST_F(ResearchTest, LeavesItsSlotThoughTheWorldCouldNotBeginAnew) {
    BuildGreenhouse();
    Slot(0).StartResearch(Kind("tulip_3"), true);
    // The research has two steps, the deeds and the wait.
    for (int step = 0; step < 2; ++step)
        Slot(0).ForceAdvanceResearch();
    ASSERT_TRUE(Slot(0).IsResearchComplete());
    const double nuts = talent_tokens->Value;
    // A folder in the place of the file that would be written makes the save fail, and the reset
    // with it.
    Files::CreateFolder(Files::DataFolder() + "/game_key_data_persistent.json.next");  // no room on the disk
    reset_current_world->Raise("test");
    EXPECT_NE(Complaints(), "");
    // The finished research is collected before the reset fails, so its token and its kind are
    // kept and the slot must not stay taken, or it could be collected twice.
    EXPECT_EQ(talent_tokens->Value, nuts + 1);
    EXPECT_TRUE(Kind("tulip_3")->Discovered());
    EXPECT_TRUE(Slot(0).IsFree());
}

TEST_F(ResearchTest, TakesTheDuskbellsGiftsInItsSlot) {
    BuildGreenhouse();
    Ripe({"spire_1"});
    player_inventory->Value()->Add(Assets::Get<Item>("seed_meadow_2"), 2);
    lumen->Add(10'000, true);
    Slot(0).ForceStartResearch(Kind("bell_1"));
    // The rows of the gifts are 0 for the seeds, 1 for the plant and 2 for the lumen; each opens
    // its own way of giving.
    auto give = [this](size_t row) { Use(*Find("Slot 1/Deposits").Child(int(row)).FindBelow("Give")); };

    CloseNews();
    UseCell(kGreenhouse);
    give(0);
    // Leaves the bag in the middle of a gift. The greenhouse comes back after a gift, but must not
    // push itself in front of what he opened instead.
    Use("Menu/td_build");
    EXPECT_FALSE(Sees("Greenhouse panel/Close")) << "he has turned to something else";
    Use("Menu/td_build");
    UseCell(kGreenhouse);
    give(0);
    Use("Panels/td_bag/Lucky seed II");
    // The number is typed, not taken from a button, so the field and the Enter key are tried as
    // well.
    Tap("td_how_many/Number");
    Type("2");
    Press(Key::kEnter);
    EXPECT_EQ(Read("td_how_many/Way"), "Bag → Greenhouse");
    Use("td_how_many/Confirm");
    EXPECT_FALSE(Sees("Panels/td_bag/Close"));
    Play(0.4);  // until the greenhouse is back
    give(2);
    Use("Amount/Max");
    Use("Amount/Confirm");
    give(1);
    PickAndGiveUp();
    Play(1);
    CloseNews();
    Use("Greenhouse panel/Close");  // he is back after each gift
    Use("Menu/td_quests");          // the log leads to the greenhouse too
    Use("Panels/td_quests/>");
    // All three gifts are in, so the second step runs, a wait of ten minutes.
    EXPECT_TRUE(Says("Slot 1", "Step: 2/2"));
    EXPECT_TRUE(Says("Slot 1", "10:00"));
}

TEST_F(ResearchTest, OfTheHighestRanksCountsTendingAndFairies) {
    BuildGreenhouse();
    SetLevel("greenhouse", 4);
    Greenhouse().LevelUp();
    Slot(0).ForceStartResearch(Kind("tulip_4"));
    Slot(1).ForceStartResearch(Kind("tulip_5"));
    flora_tended->Raise("Test");
    // One tending of the eight that are asked for.
    EXPECT_EQ(Flask(0), 0.125f);

    auto& fairies = *Scenes::Find<TreasureGoblinManager>();
    fairies.SpawnLumenFairy();
    Play(1.5);
    CloseNews();
    const Vec3 place = fairies.fairies().at(0)->object().position();
    // Brings the fairy's cell into view before its place is turned into a screen position. The tap
    // goes 0.8 above it, on the body.
    ReachCell(tile_grid_manager->grid().PositionToCoord(place));
    Use(Vec2(CameraController::Main()->WorldToScreen(place + Vec3(0, 0.8f, 0))));
    Use("Caught fairy/Collect");
    // One fairy of two.
    EXPECT_EQ(Flask(1), 0.5f);
}

TEST_F(ResearchTest, WaitsForAStepToBeConfirmedAndForRoomInTheBag) {
    BuildGreenhouse();
    // This is the quest asset itself, so it has to be changed before the research starts from it.
    QuestInfo& quest = *Kind("tulip_3")->research_quest;
    quest.quest_step_data[0].auto_complete_step = false;
    quest.rewards.AddReward({Assets::Get<Reward>("reward_item"), Assets::Get<Requirement>("req_seed_meadow_2"), 1});
    Slot(0).ForceStartResearch(Kind("tulip_3"));
    // Just the events, without plants: the step counts what is raised.
    for (int planted = 0; planted < 4; ++planted)
        flora_planted_string->Raise("Test", "tulip_1");
    Play(1);
    CloseNews();
    // A step that waits for his word sparkles like finished research, though the wait is still to
    // come.
    EXPECT_TRUE(Sparkles<BuildingResearchCompleteHighlightController>());
    UseCell(kGreenhouse);
    EXPECT_EQ(Read("Slot 1/Finish"), "Next step");
    Use("Slot 1/Finish");
    EXPECT_EQ(Slot(0).quest()->current_quest_step_index(), 1);

    InventorySpace& bag = *player_inventory->Value();
    // Ends when no slot is free, so that the seed added to the rewards has nowhere to go.
    while (bag.HasEnoughEmptySlots(1))
        bag.Add(Assets::Get<Item>("flask"), 1);
    Slot(0).ForceAdvanceResearch();
    Play(1);
    CloseNews();
    Use("Slot 1/Finish");
    EXPECT_TRUE(Says("Tooltip", " (1)"));
    // The rewards are given together or not at all: with no room for the seed, the research stays
    // finished and the kind unknown, and he can tap again later.
    EXPECT_TRUE(Slot(0).IsResearchComplete());
    EXPECT_FALSE(Kind("tulip_3")->Discovered());
}

TEST_F(ResearchTest, LoadsWhatItCanOfAStrangeSave) {
    BuildGreenhouse();
    SetLevel("greenhouse", 4);
    // Saved first, so that the level is in the save and the entries set below are not overwritten.
    Greenhouse().Save();
    auto& saved = save_current_world->data->flora_research;
    saved.Set("thistle_9", DateTime::kMax);
    saved.Set("tulip_3", DateTime());
    saved.Set("daisy_3", DateTime::kMax);
    saved.Set("spire_3", DateTime::kMax);
    Greenhouse().Load(&Data("greenhouse"));
    // The entries take the three slots in order. thistle_9 leaves the first one empty, tulip_3 and
    // daisy_3 take the next two, and spire_3 is one too many, which is the complaint.
    EXPECT_EQ(Complaints(), Greenhouse().name() + " more research going on than available slots");
    EXPECT_FALSE(Slot(0).IsOccupied());
    EXPECT_TRUE(Slot(1).IsResearchComplete()) << "its date has passed";
    EXPECT_EQ(Slot(2).flora_being_researched, Kind("daisy_3"));
    EXPECT_FALSE(Slot(2).IsResearchComplete());
}

// Runs the screens once for each language. LookAt checks the texts of a screen and, where a folder
// is given, saves a picture such as german_1_empty.png.
struct ResearchScreensTest : ResearchTest, testing::WithParamInterface<const char*> {
    void LookAt(const std::string& screen, const std::string& picture) {
        Play(0.5);
        EXPECT_EQ(Unreadable(screen), "") << picture;
        if (const char* folder = std::getenv("GARDEN_PICTURES"))
            TakePicture().Save(Format("{0}/{1}_{2}.png", folder, GetParam(), picture));
    }
};

TEST_P(ResearchScreensTest, CanBeRead) {
    BuildGreenhouse();
    SetLevel("house", 5);
    translation_manager->SetNewLanguage(*Assets::Get<TranslationLanguage>(GetParam()));
    // One language is enough to see the dark colours. The std::string makes this compare the
    // letters and not two pointers.
    darkmode_enabled->SetValue(GetParam() == std::string("german"));
    Restart();
    UseCell(kGreenhouse);
    LookAt("Greenhouse panel", "1_empty");
    Use("Slot 1/Choose");
    LookAt("td_research_list", "2_nothing");
    Use("td_research_list/Close");

    Ripe({"tulip_2", "spire_2", "spire_1"});
    lumen->Add(1200, true);
    Use("Slot 1/Choose");
    LookAt("td_research_list", "3_list");
    Use("td_research_list/Close");

    SetLevel("greenhouse", 4);
    Greenhouse().LevelUp();
    // The slots are put in different states for one picture: the first is finished after its two
    // steps, and the others are still running.
    Slot(0).ForceStartResearch(Kind("tulip_3"));
    Slot(0).ForceAdvanceResearch();
    Slot(0).ForceAdvanceResearch();
    Slot(1).ForceStartResearch(Kind("bell_1"));
    Slot(2).ForceStartResearch(Kind("spire_3"));
    flora_planted_string->Raise("Test", "tulip_1");
    flora_planted_string->Raise("Test", "tulip_1");
    Play(1);
    CloseNews();
    // Closing some news can make way for more, so it is done twice before the picture.
    Play(1);
    CloseNews();
    LookAt("Greenhouse panel", "4_running");
    Use("Slot 1/Stop");
    // The question is closed without a yes, so the research goes on in the last picture.
    LookAt("Question", "5_stop");
    Use("Question/Close");
    Use("Greenhouse panel/Close");
    LookAt("Top bar", "6_garden");
}

INSTANTIATE_TEST_SUITE_P(In, ResearchScreensTest, testing::Values("english", "german", "arabic"));

}  // namespace

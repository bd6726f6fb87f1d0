// Nothing that a careless player does breaks the game. To hunt with other seeds, and to see what he never reaches:
//
//     CARELESS_SEEDS=100-199 CARELESS_DEEDS=5000 build/tests/play_tests --gtest_filter='*CarelessTest*'
#include <iostream>
#include <regex>

#include "boosts/offers.h"
#include "buildings/placement.h"
#include "buildings/research/research.h"
#include "economy/currency.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/label.h"
#include "engine/canvas/text_input.h"
#include "engine/device/app_notices.h"
#include "engine/device/facts.h"
#include "engine/device/window.h"
#include "engine/engine.h"
#include "engine/physics/physics.h"
#include "engine/render/camera.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora/plants/flora_manager.h"
#include "flora/plants/flora_requests.h"
#include "flora/soil/plots.h"
#include "flora/soil/queued_flora.h"
#include "flora/soil/seeds.h"
#include "framework/garden_layers.h"
#include "gridmap/sections.h"
#include "gridmap/tile_grid_manager.h"
#include "input/camera_tools.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "inventory/loot_pickups.h"
#include "minigames/fairies.h"
#include "minigames/minigame.h"
#include "persistence/game_clock.h"
#include "play/careless_player.h"
#include "play/ledger.h"
#include "quests/daily/slots.h"
#include "scenes/shared/app.h"
#include "scenes/shared/boosts.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/input.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/services.h"
#include "scenes/shared/workers.h"
#include "support/saved_gardens.h"
#include "workers/npc_controllers.h"
#include "workers/states.h"
#include "worlds/worlds.h"

namespace {

// At the default 3000 deeds this gives 20 rests, after deeds 150, 300 and so on. Each is one of
// two checks: one time in three that a restart loses nothing, otherwise that everything still goes
// on.
constexpr int kDeedsBetweenRests = 150;

// A variable that is set but empty counts as set, so the default takes its place only when it is
// missing altogether.
const char* Setting(const char* name, const char* otherwise) {
    return std::getenv(name) ? std::getenv(name) : otherwise;
}

// "100-199" gives the seeds 100 to 199. A lone "7" leaves last at 0, so max() makes it 7 and only
// that seed is played. The end of Range is exclusive, hence the + 1.
auto Seeds() {
    unsigned first = 0, last = 0;
    std::sscanf(Setting("CARELESS_SEEDS", "1"), "%u-%u", &first, &last);
    return testing::Range(first, std::max(first, last) + 1);
}

class CarelessTest : public CarelessPlayer, public testing::WithParamInterface<unsigned> {
protected:
    // GetParam is static and gtest sets it before it makes the fixture, so it may be read here
    // although the base that offers it is constructed after CarelessPlayer.
    CarelessTest() : CarelessPlayer(GetParam()) {
        StandInFor(grant_reward_from_ad);  // an ad may end in the very frame in which a long absence begins
    }
    // Each test must lay its garden before the game starts, so the tests call Start themselves and
    // nothing is started here.
    void SetUp() override {}

    // The loop ends at the first failure, so the deeds printed at the end are those that led up to
    // it. The amounts are checked after each deed, the costlier checks only at the rests.
    void PlayCarelessly(size_t least_controls_tried) {
        if (OneIn(2))
            Facts::Get().region = "DE";  // where he is asked for his consent
        const int deeds = std::atoi(Setting("CARELESS_DEEDS", "3000"));
        for (int deed = 1; deed <= deeds && !HasFailure(); ++deed) {
            // HaveLuck reaches into the loaded garden, so it has to wait for the load. It comes
            // about once in forty deeds.
            if (IsLoaded() && OneIn(40))
                HaveLuck();
            DoAnything();
            CheckAmounts();
            if (deed % kDeedsBetweenRests == 0 && !HasFailure())
                OneIn(3) ? CheckThatNothingIsLost() : CheckThatAllGoesOn();
            // A clock that was turned back, a week without the server, a seed that can't be taken back.
            static const std::regex kHisOwnBadLuck(
                "[^;]*( in the future(; it ends now|[^;]*)| needs to hit server| Can't use item)(; )?");
            // The pattern takes out whole complaints with the separator behind them, and whatever
            // remains is a failure. "X needs to hit server; Y broke" leaves "Y broke". As [^;]*
            // can't cross a semicolon, a harmless complaint doesn't swallow its neighbour; the one
            // that has a semicolon of its own, "; it ends now", is spelled out.
            EXPECT_EQ(std::regex_replace(Complaints(), kHisOwnBadLuck, ""), "");
        }
        // FAIL returns from the function, so a run that broke adds nothing to the sets below.
        if (HasFailure())
            FAIL() << LastDeeds();
        // The least number holds for the default seed only. Other seeds find their way
        // differently, so they are not measured by it.
        if (!std::getenv("CARELESS_SEEDS")) {
            EXPECT_GE(Tried().size(), least_controls_tried) << "he no longer finds his way about";
        }
        // Both sets are static and gather over all seeds and all tests of the suite, until
        // TearDownTestSuite prints them.
        ever_tried.merge(Tried());
        all_controls.merge(AllControls());
    }

    static void TearDownTestSuite() {
        if (!std::getenv("CARELESS_SEEDS"))
            return;
        // AllControls knows just the scenes present at the end of a run. What he tried in others
        // before is added here, or it would be missing from the list.
        all_controls.insert(ever_tried.begin(), ever_tried.end());
        for (const std::string& control : all_controls)
            std::cout << (ever_tried.contains(control) ? "tried: " : "never: ") << control << "\n";
    }

    // --- What he would never earn, or not wait for

    void GiveMoney(double times) {
        // Lumen grows with the square of the argument, the rest in proportion. HaveLuck passes the
        // square of the open sections: with 4 of them, times is 16, which gives 256,000 lumen,
        // 1600 of gold and of boost gems, and 16 talent tokens.
        lumen->Add(1000 * times * times, true);
        for (Currency* money : {&*gold, &*boost_gems})
            money->Add(100 * times);
        talent_tokens->Add(times);
    }

    // Draws one stroke of luck and carries it out at once. The strokes hold references to the
    // locals of this call, so they must not be kept for later. Some may come to nothing, such as
    // seeds of a kind that isn't discovered yet.
    void HaveLuck() {
        const int sections = grid_sections->count_unlocked();
        FloraData* kind = AnyOf(valid_flora->Value());
        auto* offers = Scenes::Find<BoostSpecialOfferManager>();
        const std::pair<const char*, std::function<void()>> strokes[] = {
            {"finds money", [&] { GiveMoney(sections * sections); }},
            {"finds all plants ripe", [] { The<FloraManager>().MatureAllFlora(); }},
            {"finds seeds", [&] { GiveItems(*kind, kind->item()); }},
            {"finds plants", [&] { GiveItems(*kind, kind->item_flora()); }},
            {"sees Glimmer", [] { The<TreasureGoblinManager>().SpawnLumenFairy(); }},
            {"sees Trinket", [] { The<TreasureGoblinManager>().SpawnGemFairy(); }},
            {"sees a wild plant",
             [&] {
                 // AnyOf takes its chance modulo the size of the list, so an empty list must be
                 // kept from it.
                 if (const std::vector<Coord> cells = FreeCells(); !cells.empty())
                     spawn_wild_flora->Raise("test", WildFloraRequest{kind, PlaceOf(AnyOf(cells))});
             }},
            {"gets an offer",
             [&] {
                 // Find gives null where the present scenes have no such manager.
                 if (offers && active_flora_controllers->GetCount() > 0 && OneIn(2))
                     offers->SendSpecialOffer(*AnyOf(Assets::All<BoostSpecialOffer>()));
             }},
            {"meets games of skill from now on",
             [] {
                 for (MinigameInfo* game : Assets::All<MinigameInfo>())
                     game->spawn_probability_by_attempt_count = {{{0, 0.5f}}};
             }},
            {"gets on with his research and errands",
             [] {
                 for (ResearchSlot* slot : Assets::All<ResearchSlot>())
                     if (slot->quest())
                         slot->ForceCompleteResearchStep();
                 for (QuestSlot* slot : Assets::All<QuestSlot>())
                     if (slot->quest())
                         slot->AdvanceQuest();
             }},
            {"finds that a quarter of an hour has gone", [] { time_data->IncrementTimeInSeconds(900); }},
        };
        const auto [what, happen] = AnyOf(strokes);
        // Before the first section is open he gets nothing, though the chances are drawn all the
        // same. The note comes before the stroke, so that the last deeds name it if it breaks
        // something.
        if (sections > 0) {
            Note(what);
            happen();
        }
    }

    // Only kinds that he has discovered are given, and no weeds, so that luck doesn't bring him
    // items ahead of the discovery.
    static void GiveItems(const FloraData& kind, Item* item) {
        if (kind.Discovered() && !kind.is_weed())
            player_inventory->Value()->Add(item, 3);
    }

    static std::vector<Coord> FreeCells() {
        std::vector<Coord> cells = tile_grid_manager->grid().all_tile_coords();
        std::erase_if(cells, [](Coord cell) { return !tile_grid->IsTileType(tile_explored, cell); });
        return cells;
    }

    // On every other free cell.
    void GivePlants() {
        // Plots go on about half of the free cells, and plants into about three quarters of those:
        // 40 free cells give some 20 plots and 15 plants. At least one kind must be discovered, or
        // AnyOf has nothing to choose from.
        std::vector<FloraData*> kinds = valid_flora->Value();
        std::erase_if(kinds, [](FloraData* kind) { return !kind->Discovered() || kind->is_weed(); });
        for (Coord cell : FreeCells())
            if (OneIn(2))
                The<TilledPlotManager>().SpawnTilledLand(PlaceOf(cell), true, true);
        Play(5);
        // The list is copied, so the loop holds even if planting changes the original. Each plant
        // comes from a slot made just for it and not from his bag.
        for (TilledPlotController* plot : std::vector(tilled_plots->value.GetList()))
            if (plot->can_plant() && !OneIn(4))
                InventorySlot(AnyOf(kinds)->item_flora(), 1, true).Use(&plot->object());
    }

private:
    // --- What must hold

    static void ExpectAmount(double amount, const std::string& what) {
        // The comparison already fails for NaN; isfinite is there for infinity.
        EXPECT_TRUE(amount >= 0 && std::isfinite(amount)) << what << " is " << amount;
    }

    // Runs after each deed, so a wrong amount is found next to the deed that made it. During a
    // load there may be no garden to look at, so it is left out then.
    void CheckAmounts() {
        if (!IsLoaded())
            return;
        for (const Currency* money : {&*lumen, &*gold, &*boost_gems, &*talent_tokens, &*prestige_gems, &*rested_xp}) {
            ExpectAmount(money->Value, money->key);
            ExpectAmount(money->Value_lifetime, money->key);
        }
        for (const auto& slot : player_inventory->Value()->slots)
            ExpectAmount(slot->count, slot->item->GetKey());
        const Vec3 eye = Camera::Base()->object().position();
        // The distance is taken from the origin. A position that is NaN fails too, since no
        // comparison with it holds.
        EXPECT_LT(glm::length(eye), 200) << "the camera has left the garden";
        for (ScreenCanvas* canvas : ScreenCanvas::InOrder())
            CheckTexts(canvas->object());
    }

    // Goes down the tree from a canvas and reads what the player can see. Where an object sleeps,
    // has no Rectangle or belongs to a group with alpha 0, the whole branch below it is skipped.
    // Labels within a text input are passed over, as he may have typed anything there.
    void CheckTexts(SceneObject& object) {
        const Rectangle* place = object.awake() ? Rectangle::Of(object) : nullptr;
        if (auto* group = place ? place->Find<CanvasGroup>() : nullptr; !place || (group && group->alpha() == 0))
            return;
        if (auto* label = dynamic_cast<Label*>(place->Find<Graphic>()); label && !object.GetAbove<TextInput>()) {
            const std::string& text = label->text();
            bool is_wrong =
                text.find("NaN") != text.npos || text.find("Infinity") != text.npos || text.find("{0}") != text.npos;
            static const std::set<std::string> kWithSign = {"Cost", "Price", "Gain", "Changes", "Face"};
            // This is 1 where a sign is allowed and 0 elsewhere, so the search below begins behind
            // a leading minus or at it.
            const size_t first = kWithSign.contains(object.name()) || kWithSign.contains(object.parent()->name());
            // A minus before a digit is wrong unless a letter or digit stands in front of it.
            // "3-5" passes as a range; "-5" passes in "Cost" but not in other labels; "now -5" is
            // wrong even in "Cost". Reading one past a minus at the very end is allowed, as a
            // string ends in a null character.
            for (size_t at = text.find('-', first); at != text.npos; at = text.find('-', at + 1))
                is_wrong |= std::isdigit(uint8_t(text[at + 1])) && !(at > 0 && std::isalnum(uint8_t(text[at - 1])));
            EXPECT_FALSE(is_wrong) << object.parent()->name() << "/" << object.name() << " says " << text;
        }
        for (int i = 0; i < object.ChildCount(); ++i)
            CheckTexts(object.Child(i));
    }

    // Counts the garden, restarts and subtracts the new count from the old one. What is lost
    // leaves a positive rest and what has come from nowhere a negative one, so both fail.
    void CheckThatNothingIsLost() {
        RunFrame();
        if (!IsLoaded() || Sees("Loading/Mist"))
            return;
        Note("closes the game, having counted all that he has");
        AppNotices::Quit();  // at which the plants pay what they owe
        // The count must come after Quit and before Restart: what the plants pay while quitting
        // belongs to what has to be there again.
        Ledger lost = CountTheGarden();
        Restart();
        for (const auto& [what, count] : CountOnceLoaded())
            lost[what] -= count;
        double seedlings = 0;  // a seed may sprout meanwhile
        // A seed that sprouts changes its key from "sown seed of rank 2 at 3,4" to "daisy_1 0.000
        // at 3,4". One leaves +1 and the other -1, so they are added up together and must cancel
        // out.
        for (const auto& [what, count] : lost)
            if (what.starts_with("sown seed") || what.find(" 0.000 at ") != what.npos)
                seedlings += count;
            else
                EXPECT_NEAR(count, 0, 1e-3) << what;
        EXPECT_EQ(seedlings, 0);
    }

    // The way back comes first, because the checks after it expect the plain garden with its
    // bottom bar. If he can't get back, ASSERT leaves here and they are not run.
    void CheckThatAllGoesOn() {
        ASSERT_EQ(GetBackToTheGarden(), "") << "he can't leave it";
        CheckThatNoModeHasLeftItsTraces();
        CheckThatTheWorkGetsDone();
    }

    void CheckThatNoModeHasLeftItsTraces() {
        EXPECT_EQ(Camera::Base()->layers, culling_default->layer_mask);
        EXPECT_FALSE(Physics::IsAnyInSphere(Vec3(0), 60, kExclusiveCellsLayer));
        for (SceneObject* root : Scenes::Roots())
            for (Camera* camera : root->GetAllBelow<Camera>())
                EXPECT_FALSE(camera->is_overlay && camera->working()) << camera->name() << " is still on";
        EXPECT_FALSE(The<BuildingMovementManager>()._main_object->active()) << "a ghost is left";
        EXPECT_TRUE(Sees("Screen/Bottom"));
        const Vec3 eye = Camera::Base()->object().position();
        const Vec2 screen = Window::Size();
        // It may be at its bounds, and a short drag is a tap.
        auto has_moved = [&] { return Camera::Base()->object().position() != eye; };
        // A drag that was taken for a tap may have opened something, so he goes back to the garden
        // before each one. Up to 20 tries leave room for drags against the bounds.
        for (int drags = 0; drags < 20 && !has_moved() && GetBackToTheGarden().empty(); ++drags)
            Drag(AnywhereIn(Rect::Around(screen / 2.f, screen / 4.f)), AnywhereIn(Rect::Around(Vec2(0), screen / 2.f)));
        EXPECT_TRUE(has_moved());
        request_cloud_save->Raise("test");
        EXPECT_FALSE(save_has_failed->Value());
    }

    // He keeps his hands off until all that he has ordered is done, and everybody has done something.
    void CheckThatTheWorkGetsDone() {
        Note("rests");
        std::vector<std::pair<Ref<FSMController>, int>> people;
        // Notes how many states each waking worker has been through. Whoever still has the same
        // number later has been stuck in one state; a Ref that has become null belongs to somebody
        // who is gone, and is not waited for.
        for (NPCController* one : npc_controllers->value)
            if (one->object().awake())
                people.emplace_back(one->fsm_controller, one->fsm_controller->state_runs);
        auto what_is_unsettled = [&] {
            for (const auto& [one, states_so_far] : people)
                if (one && one->state_runs == states_so_far)
                    return Format("{0} in {1}", one->name(), one->current_state);
            return WhatIsUnsettled();
        };
        std::string unsettled;
        // At most 180 rounds of 15 frames, ended as soon as nothing is unsettled. The last answer
        // is kept, so the failure names the thing and its cell.
        for (int second = 0; second < 900 && !(unsettled = what_is_unsettled()).empty(); second += 5)
            for (int frame = 0; frame < 15; ++frame)
                RunFrame(Engine::kLongestFrame);
        EXPECT_EQ(unsettled, "");
        // One check does for both numbers: if either is NaN or infinite, so is the sum.
        for (FloraController* plant : active_flora_controllers->value)
            ExpectAmount(plant->MaturityPct() + plant->EnergyPct(), "a plant's state");
        for (LootController* loot : shared_loot_controllers->value)
            EXPECT_GT(loot->loot().count(), 0) << loot->GetLootDataKey();
        for (NPCController* one : npc_controllers->value)
            ExpectAmount(one->stats_controller->stamina->current_value(), one->template_key());
    }

    // Work that is not done, and cells that are not what stands on them.
    static std::string WhatIsUnsettled() {
        // Returns the first thing found, or an empty string when all is settled. A single seed or
        // waiting plant is enough, which is why those two loops return in their first round.
        if (!IsLoaded())
            return "the load";
        auto at = [](Coord cell) { return Format(" at {0},{1}", cell.x, cell.y); };
        for (SeedController* seed : The<SeedManager>().seed_controllers())
            return "a seed" + at(CellOf(*seed));
        for (QueuedFloraController* waiting : The<QueuedFloraManager>().queued_flora_controllers())
            return "a plant that waits" + at(CellOf(*waiting));
        std::unordered_map<Coord, int> plots, plants;
        for (TilledPlotController* plot : tilled_plots->value) {
            // The counter finds a second plot on the same cell; the plants below are counted in
            // the same way.
            if (plot->IsInteractable() || plot->is_being_untilled() || ++plots[CellOf(*plot)] > 1)
                return "a plot" + at(CellOf(*plot));
            if (plot->occupied() != bool(PlantAt(CellOf(*plot))))
                return "what is in the plot" + at(CellOf(*plot));
        }
        for (FloraController* plant : active_flora_controllers->value)
            if (plant->is_merging || plant->is_removing || ++plants[CellOf(*plant)] > 1)
                return plant->flora_data->key + at(CellOf(*plant));
        // Compares the grid with what really stands on it. A cell with a plant must be of the
        // flora kind even if there is a plot beneath, a plot without a plant must be of the plot
        // kind, and no cell may be of the seed kind, since no seeds are left by now.
        for (Coord cell : tile_grid_manager->grid().all_tile_coords()) {
            const bool has_plant = plants.contains(cell), has_empty_plot = plots.contains(cell) && !has_plant;
            if (tile_grid->IsTileType(tile_flora, cell) != has_plant || tile_grid->IsTileType(tile_seed, cell) ||
                tile_grid->IsTileType(tile_tilled_plot, cell) != has_empty_plot)
                return "the kind of the cell" + at(cell);
        }
        return "";
    }

    static inline std::set<std::string> ever_tried, all_controls;
};

// The seed becomes part of the test's name, so a failure in InANewGame/7 tells which seed to play
// again.
INSTANTIATE_TEST_SUITE_P(WithSeed, CarelessTest, Seeds(), testing::PrintToStringParamName());

TEST_P(CarelessTest, InANewGame) {
    BeANewPlayer();
    Start();
    PlayCarelessly(40);
}

TEST_P(CarelessTest, InAnEarlyGarden) {
    LaySavedGarden("early");
    Start();
    PlayCarelessly(100);
}

TEST_P(CarelessTest, InALateGarden) {
    LaySavedGarden("late");
    Start();
    PlayCarelessly(100);
}

TEST_P(CarelessTest, InTheHollow) {
    LaySavedGarden("late");
    Start();
    RunUntil(IsLoaded);
    Play(4);
    go_to_world->Raise("test", Assets::Get<WorldData>("world_2"));
    // Gives the journey time to begin. Without it the garden that he is leaving could still count
    // as loaded, and the wait below would end at once.
    Play(1);
    RunUntil(IsLoaded);
    // Opens 1 to 7 sections, depending on the seed. They must be open before GivePlants, which
    // needs explored cells.
    OpenSections(1 + Below(7));
    GivePlants();
    GiveMoney(20);
    PlayCarelessly(100);
}

}  // namespace

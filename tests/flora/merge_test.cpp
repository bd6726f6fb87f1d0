/*
 * Drives merging from the first tap to the grown result, and the related screen where plants are
 * given up for a request. Plants are picked by taps, events or direct calls; the managers then
 * decide which recipes still fit, and outlines, texts and the button dot show the outcome. The
 * first plant picked is the target: it stays in its cell and turns into the new kind, while the
 * others vanish at once. Further tests cover the moving view, restarts in mid-merge and recipes
 * drawn from patterns. One test compares the searches with a plain trial of all groups, for which
 * the free functions in the middle give the expected answers.
 */
#include "flora/merging/merge.h"

#include <set>

#include "engine/core/random.h"
#include "flora/merging/consumption.h"
#include "flora/merging/merge_patterns.h"
#include "flora/merging/recipes.h"
#include "flora/plants/idle_maturity.h"
#include "flora/soil_test.h"
#include "framework/object_pools.h"
#include "framework/random_helpers.h"
#include "input/interaction_mode.h"
#include "input/outlines.h"
#include "scenes/shared/input.h"
#include "ui/view/off_screen.h"
#include "ui/widgets/indicators.h"

namespace {

using enum HighlightState;
using States = std::vector<HighlightState>;

struct MergeTest : SoilTest {
    void Pick(FloraController& plant) {
        TapCell(CellOf(plant));
        Play(0.3);
    }
    // The states come in the order of the active plants, so the expected lists below follow the
    // order of planting, without plants that were dug up.
    static States Outlines() {
        States states;
        for (FloraController* plant : active_flora_controllers->GetList())
            states.push_back(line_renderer_highlight_manager->StateOf(plant->object()));
        return states;
    }
    template <class Selector>
    static int Glows() {
        return The<Selector>().object().template Get<ObjectPoolerWorld>()->GetCountActive();
    }
};

TEST_F(MergeTest, TwoRipeTulipsArePickedAndBecomeOne) {
    lumen->Set(25);
    FloraController& first = Grow("tulip_1");
    Grow("daisy_1");
    // The second tulip is unripe and makes no pair, so the dot has to wait for another ripe one.
    FloraController& young = Grow("tulip_1", false);
    Play(0.5);
    SceneObject& dot = Find<NotificationDot>("Merge button").object();
    EXPECT_FALSE(Sees(dot));
    FloraController& dug_up = Grow("tulip_1");
    Play(0.5);
    EXPECT_TRUE(Sees(dot));
    dug_up.DigUp();
    Play(3);
    EXPECT_FALSE(Sees(dot));
    FloraController& second = Grow("tulip_1");
    Play(0.5);
    EXPECT_TRUE(Sees(dot));

    CloseNews();
    Tap("Merge button");
    Play(0.5);
    EXPECT_EQ(Outlines(), (States{ValidSelection, NeutralSelection, Off, ValidSelection}));
    // An unripe plant can't be picked; the tap must leave the selection empty.
    Pick(young);
    EXPECT_TRUE(The<MergeManager>().GetFloraSelected().empty());
    Tap("Close");
    Play(0.5);
    EXPECT_EQ(Outlines(), States(4, Off));

    Pick(first);
    Tap("Merge");  // in the plant's panel
    Play(0.5);
    EXPECT_EQ(Outlines(), (States{ValidSelectedTarget, Off, Off, ValidSelection}));
    EXPECT_EQ(The<MergeManager>().GetExplanationText(), "Not a Valid Recipe");
    Pick(second);
    // The second tap on a plant drops it, which makes the other one the target; the third adds it
    // again behind that one. So the new plant will grow in the cell of second.
    Pick(first);
    Pick(first);
    EXPECT_EQ(Outlines(), (States{CompleteSelected, Off, Off, CompleteSelectedTarget}));

    Coord target = CellOf(second), left = CellOf(first);
    Tap("Finish");
    // The merge costs 20 of the 25, paid at once, and the cell of the plant that isn't the target
    // is free at once.
    EXPECT_EQ(lumen->Value, 5);
    EXPECT_EQ(TileAt(left), "Explored");
    EXPECT_EQ(Glows<MergeManager>(), 2);
    EXPECT_EQ(current_interaction_mode->value, mode_default);
    EXPECT_TRUE(Sounds().find("merge") != std::string::npos);
    // After 3.3 seconds the target is still a tulip_1 beside the young one; it turns into tulip_2
    // within the next 2.5.
    Play(3.3);
    EXPECT_EQ(Plants(), "daisy_1 tulip_1 tulip_1");
    EXPECT_FALSE(Sees(dot));
    Play(2.5);
    EXPECT_EQ(Plants(), "daisy_1 tulip_1 tulip_2");
    EXPECT_EQ(CellOf(*active_flora_controllers->GetList().back()), target);
    EXPECT_EQ(Glows<MergeManager>(), 0);
}

TEST_F(MergeTest, TheViewGoesToAPartnerWhoIsOutOfSight) {
    OpenSections(6);
    CloseNews();
    FloraController& first = Grow("tulip_1");
    const Vec3 near = first.object().position();
    // Cells that aren't explored count as distance 0, so the maximum is the explored cell farthest
    // from the first plant.
    const auto way = [=](Coord cell) {
        return tile_grid->IsTileType(tile_explored, cell) ? glm::distance(PlaceOf(cell), near) : 0;
    };
    const Vec3 far = PlaceOf(std::ranges::max(tile_grid_manager->grid().all_tile_coords(), {}, way));
    FloraController& partner = *The<FloraManager>().SpawnFlora(Kind("tulip_1"), far, false, false);
    partner.object().SetActive(true);
    Pick(first);
    Tap("Merge");
    Play(1.5);
    // The partner isn't ripe yet, so there is nothing to show and the view stays.
    EXPECT_FALSE(OffScreen::IsWithinReach(far, 0));
    partner.ForceMature();  // he has waited for it
    Play(1.5);
    EXPECT_TRUE(OffScreen::IsWithinReach(far, {40, 460, 40, 580}));
    ReachCell(CellOf(first));
    // A plant that comes and goes changes the garden once more, which must not pull the view back
    // to the partner after the player has moved away.
    Grow("tulip_1").DigUp();
    Play(1.5);
    EXPECT_FALSE(OffScreen::IsWithinReach(far, 0)) << "he has turned from it";
    Tap("Close");
    Play(0.5);

    Pick(first);
    EXPECT_FALSE(OffScreen::IsWithinReach(far, 0));
    Tap("Merge");
    Play(1.5);
    EXPECT_TRUE(OffScreen::IsWithinReach(far, {40, 460, 40, 580}));

    // And back to where the new one grows.
    lumen->Set(25);
    // First was picked before the partner and is the target, so the view has to return to near.
    Pick(partner);
    Use("Merging/Finish");
    Play(1.5);
    EXPECT_TRUE(OffScreen::IsWithinReach(near, 0));
}

TEST_F(MergeTest, NeedsItsPriceAndItsResearchAndOutlastsARestart) {
    MergeManager& merging = The<MergeManager>();
    for (const char* kind : {"daisy_3", "tulip_3", "tulip_3"})
        add_flora_to_merge_selection->Raise("test", &Grow(kind));
    // Each of the three is turned down, since the recipe they belong to leads to a kind not found
    // yet.
    EXPECT_EQ(merging.GetFloraSelected().size(), 0u) << "no recipe with them is known";

    Kind("tulip_4")->Discover(true);
    for (FloraController* plant : active_flora_controllers->GetList())
        merging.AddToSelection(plant);
    // One short of the price of 8000: nothing may be merged or taken.
    lumen->Set(7999);
    merging.CompleteMerge();
    EXPECT_EQ(Plants(), "daisy_3 tulip_3 tulip_3");

    lumen->Set(8000);
    // The recipe is lost while its plants are still picked, so completing has to check it again
    // and not rely on the earlier picks.
    Kind("tulip_4")->UnDiscover();
    EXPECT_EQ(merging.GetExplanationText(), "Recipe Not Discovered");
    merging.CompleteMerge();
    EXPECT_EQ(lumen->Value, 8000);

    Kind("tulip_4")->Discover(true);
    merging.CompleteMerge();
    // daisy_3 was picked first and is the target. The restart comes before it has changed, so the
    // merge must go on from the save, and without taking the price again.
    EXPECT_EQ(Plants(), "daisy_3");
    Restart();
    RunUntil([] { return Plants() == "tulip_4"; }, 20);
    EXPECT_EQ(lumen->Value, 0);
}

struct MergeAndLeaveTest : MergeTest {
    void Start() override {
        // As the time is used up by this start, another restart would not move the clock again.
        Clock::Move(std::exchange(away_, {}));
        MergeTest::Start();
    }
    TimeSpan away_;
};

TEST_F(MergeAndLeaveTest, TheVeryFirstMergeEndsInTimeToGrowWhileHeIsAway) {
    lumen->Set(25);
    FloraController &first = Grow("tulip_1"), &second = Grow("tulip_1");
    Play(0.5);
    CloseNews();
    Use("Merge button");
    Pick(first);
    Pick(second);
    Tap("Finish");
    // The partner is gone and the target remains as tulip_1, so the merge is still running when
    // the game closes.
    ASSERT_EQ(Plants(), "tulip_1");
    away_ = TimeSpan::FromHours(4);
    Restart();
    EXPECT_EQ(Plants(), "tulip_2");
    EXPECT_EQ(save_current_world->data->flora_analytics.Get("tulip_2").num_merged, 1);
    // The four hours are split: the merge ends first, and the new tulip_2 earns and grows in what
    // is left.
    EXPECT_GT(idle_maturity->GetIdleIncomeUncollected(), 1000);
    CloseNews();
    Use("Away/Collect");
    EXPECT_TRUE(active_flora_controllers->GetList().at(0)->IsMature());
}

TEST_F(MergeTest, PickingOutlastsWhatHappensMeanwhile) {
    MergeManager& merging = The<MergeManager>();
    SceneObject& dot = Find<NotificationDot>("Merge button").object();
    FloraController &first = Grow("tulip_1"), &second = Grow("tulip_1");
    Play(0.5);
    merging.AddToSelection(&first);
    merging.AddToSelection(&second);
    // Removing a picked plant must take it out of the selection. The next plant reuses its object
    // and would otherwise count as picked, giving two instead of one.
    second.Remove(false);
    Play(0.5);
    FloraController& heir = Grow("tulip_1");  // in the object of the other
    Play(0.5);
    EXPECT_EQ(merging.GetFloraSelected().size(), 1u);
    EXPECT_NE(WhyNot("Merging/Finish"), "");

    merging.InitiateSelection();  // the button, a second time
    Play(0.5);
    EXPECT_FALSE(Sees("Merging/Finish") || Sees("Recipes"));
    EXPECT_TRUE(Sees(dot)) << "the merge has become possible anew";

    const FloraConsumptionRequirements request{{{Kind("tulip_1"), 1}}, [] {}};
    // The same request raised twice opens the screen the first time and closes it the second.
    for (bool is_picking : {true, false}) {
        set_consumption_requirements_and_show->Raise("test", request);
        Play(0.5);
        EXPECT_EQ(Sees("Giving up/Finish"), is_picking);
    }

    // Nothing is paid for a merge that its target refuses.
    Kind("tulip_4")->Discover(true);
    FloraController& daisy = Grow("daisy_3");
    merging.AddToSelection(&daisy);
    merging.AddToSelection(&Grow("tulip_3"));
    merging.AddToSelection(&Grow("tulip_3"));
    // The daisy was added first and is the target; without its possibilities it can't take the
    // recipe, although the selection is complete. The assertion below makes sure that the refusal
    // comes from the target and not from a missing plant.
    Kind("daisy_3")->merge_possibilites.clear();
    ASSERT_TRUE(merging.IsSelectionComplete());
    lumen->Set(8000);
    merging.CompleteMerge();
    EXPECT_EQ(lumen->Value, 8000);
    EXPECT_FALSE(daisy.is_merging || heir.is_merging);
}

// --- The searches, against trying out all sets of plants

using Kinds = std::multiset<FloraData*>;
using RecipeSet = std::set<MergeRecipe*>;
using Group = std::vector<FloraController*>;

// A multiset keeps duplicates, which matters for recipes that take the same kind twice, and its
// sorted order is what std::ranges::includes needs.
Kinds KindsOf(const Group& plants) {
    Kinds kinds;
    for (FloraController* plant : plants)
        kinds.insert(plant->flora_data);
    return kinds;
}
Kinds KindsOf(const MergeRecipe* recipe) {
    return {recipe->flora_ingredients.begin(), recipe->flora_ingredients.end()};
}
// A recipe can be used when its result has been found or doesn't have to be.
bool IsKnown(const MergeRecipe* recipe) {
    return recipe->outcome->Discovered() || !recipe->outcome->require_discovery_for_merge;
}
// Finds the recipes that can still be reached from these plants, counting duplicates: one daisy_3
// fits a recipe of daisy_3, tulip_3 and tulip_3, but two of them don't.
RecipeSet RecipesThatTake(const Group& plants, bool only_known) {
    RecipeSet recipes;
    for (MergeRecipe* recipe : merge_recipes->Value())
        if (std::ranges::includes(KindsOf(recipe), KindsOf(plants)) && (IsKnown(recipe) || !only_known))
            recipes.insert(recipe);
    return recipes;
}
// Here the plants must match the recipe exactly, nothing missing or left over. Whether it is known
// doesn't matter, so callers check that themselves; null means no match.
MergeRecipe* RecipeOf(const Group& plants) {
    for (MergeRecipe* recipe : merge_recipes->Value())
        if (recipe->flora_ingredients.size() == plants.size() && KindsOf(recipe) == KindsOf(plants))
            return recipe;
    return nullptr;
}
RecipeSet AsSet(const MergeManager::Recipes& recipes) {
    return {recipes.begin(), recipes.end()};
}

TEST_F(MergeTest, SearchesAgreeWithTryingOutAllGroups) {
    MergeManager& merging = The<MergeManager>();
    const std::vector<const char*> kinds{"tulip_3", "daisy_3", "bell_2", "puff_2", "tulip_1"};
    int merges_met = 0;
    for (int round = 0; round < 30; ++round) {
        for (const char* researched : {"tulip_4", "daisy_4", "bell_3", "puff_3"})
            Kind(researched)->LoadDiscovered(Random::Range(0, 3));
        Group plants, ripe;
        for (int count = Random::Range(2, 9); count > 0; --count) {
            plants.push_back(&Grow(RandomExtensions::GetRandom(kinds), Random::Range(0, 5)));
            if (plants.back()->IsMature())
                ripe.push_back(plants.back());
        }

        std::vector<Group> merges;
        RecipeSet possible;
        // Each bit stands for one ripe plant. With three of them members runs from 1 to 7, and 5,
        // binary 101, is the group of the first and the third. Starting at 1 leaves out the empty
        // group.
        for (unsigned members = 1; members < 1u << ripe.size(); ++members) {
            Group group;
            for (size_t i = 0; i < ripe.size(); ++i)
                if (members >> i & 1)
                    group.push_back(ripe[i]);
            // Larger groups are skipped, which relies on no recipe in this test taking more than
            // three plants.
            if (MergeRecipe* recipe = group.size() <= 3 ? RecipeOf(group) : nullptr; recipe && IsKnown(recipe)) {
                merges.push_back(group);
                possible.insert(recipe);
            }
        }
        merging.CheckForNewMergePossibilities();
        ASSERT_EQ(AsSet(merging.current_merge_possibilities()), possible) << Plants();

        // The call switches picking on here and off again at the end of the round, so the next
        // round starts without picks.
        merging.InitiateSelection();
        Group picks;
        for (int tap = 0; tap < 6; ++tap) {
            FloraController* tapped = RandomExtensions::GetRandom(plants);
            // Models a tap: a picked plant is dropped and goes no further, an unripe one is
            // ignored, and a ripe one is added and then taken back if no known recipe holds all
            // the picks.
            if (!std::erase(picks, tapped) && tapped->IsMature()) {
                picks.push_back(tapped);
                // The first may be any, as long as some plant of the garden has a recipe.
                if (picks.size() > 1 ? RecipesThatTake(picks, true).empty()
                                     : std::ranges::all_of(
                                           plants, [](auto* plant) { return RecipesThatTake({plant}, true).empty(); }))
                    picks.pop_back();
            }
            merging.AddToSelection(tapped);
            // Compared as a sequence and not as a set, because the order decides which plant is
            // the target.
            ASSERT_EQ(Group(merging.GetFloraSelected().begin(), merging.GetFloraSelected().end()), picks) << Plants();
            ASSERT_EQ(merging.GetMergeRecipeMet(), RecipeOf(picks));
            if (!picks.empty()) {
                ASSERT_EQ(AsSet(merging.GetRecipesValidForFloraSelected(999)), RecipesThatTake(picks, true));
                // This search includes recipes that aren't known yet, the one before it leaves
                // them out.
                ASSERT_EQ(AsSet(merging.GetAllRecipesThatIncludeFloraSelected()), RecipesThatTake(picks, false));
            }
            merges_met += merging.IsSelectionComplete();

            // An outline promises a merge just when there is one with the picks and this plant.
            for (FloraController* plant : plants) {
                // A plant already picked appears twice in this group, which does no harm: the
                // check below asks for each member just whether the merge contains it.
                Group with_it = picks;
                with_it.push_back(plant);
                bool leads_to_merge = std::ranges::any_of(merges, [&](const Group& merge) {
                    return std::ranges::all_of(with_it, [&](auto* each) { return std::ranges::count(merge, each); });
                });
                HighlightState state = line_renderer_highlight_manager->StateOf(plant->object());
                // The five states differ from each other, so the count is 0 or 1 and can be
                // compared with the bool.
                ASSERT_EQ(std::ranges::count(States{ValidSelection, ValidSelected, ValidSelectedTarget,
                                                    CompleteSelected, CompleteSelectedTarget},
                                             state),
                          leads_to_merge)
                    << Plants() << ": " << plant->flora_data->key;
            }
        }
        merging.InitiateSelection();
        for (FloraController* plant : plants)
            plant->Remove(false);
    }
    // Without this the test could pass on random gardens in which hardly any selection was ever
    // completed.
    EXPECT_GT(merges_met, 3);
}

TEST_F(MergeTest, APatternDrawsIngredientsOfTheRightRankAndLine) {
    // Builds a unit with a fixed count, since both ends of its range are equal, and with one rule
    // switched on through the member pointer. The relative rank of 1 asks for plants one rank
    // below the result, so tulip_1 and daisy_1 fit tulip_2.
    auto unit = [](const char* name, float count, bool MergePatternUnitFlora::*rule) {
        auto* made = Assets::Create<MergePatternUnitFlora>(name);
        made->range = {count, count};
        made->type = Kind("tulip_1")->requirement_data->type;
        made->_relative_rank = 1;
        made->_any_flora = flora_any;
        made->*rule = true;
        return made;
    };
    auto* ingredients = Assets::Create<RequirementDatas>("ingredients");
    // The list holds wrong choices on purpose: tulip_2 and daisy_2 have the wrong rank, and gold
    // isn't a plant.
    for (const char* name : {"req_flora_any", "req_tulip_2", "req_tulip_1", "req_daisy_1", "req_daisy_2", "req_gold"})
        ingredients->Add(Assets::Get<Requirement>(name));
    Kind("tulip_2")->line->merge_requirement_datas = {ingredients};

    MergeRecipe& recipe = *Kind("tulip_2")->recipe_to_create;
    recipe.pattern = Assets::Create<MergePattern>("pattern");
    // The unit with count 0 should bring the complaint checked below and add no ingredient.
    recipe.pattern->pattern_units = {unit("own", 2.5f, &MergePatternUnitFlora::_requires_same_flora_line),
                                     unit("of none", 0, &MergePatternUnitFlora::_require_seed_active),
                                     unit("other", 1, &MergePatternUnitFlora::_requires_not_same_flora_line),
                                     unit("any", 1, &MergePatternUnitFlora::_any_flora_only)};
    recipe.UpdateBasedOnPattern(Kind("tulip_2"));
    EXPECT_TRUE(Complaints().find("Adding but got a 0 count") != std::string::npos);

    EXPECT_EQ(recipe.requirements.back().requirement->name(), "req_flora_any");

    // Gold is a requirement but no plant, so it must not show up among the flora ingredients; the
    // same goes for the entry for any flora.
    recipe.requirements.push_back({Assets::Get<Requirement>("req_gold"), 5});
    recipe.requirements.push_back({Kind("bell_1")->requirement_data, 1.5f});
    // Setup turns the requirements into single plants and links each kind to the recipes that take
    // it. The result rounds halves to even: 2.5 gives two tulips and 1.5 gives two bells.
    The<MergeManager>().Setup();
    EXPECT_EQ(JoinTexts(recipe.flora_ingredients, " ", &FloraData::key), "tulip_1 tulip_1 daisy_1 bell_1 bell_1");
    EXPECT_EQ(JoinTexts(Kind("daisy_1")->merge_possibilites, " ", &Asset::name), "recipe_tulip_2 recipe_daisy_2");
}

TEST_F(MergeTest, PlantsAreGivenUpAsFarAsTheyAreStillWanted) {
    auto& giving = The<FloraConsumptionManager>();
    FloraController &first = Grow("tulip_1"), &second = Grow("tulip_1"), &third = Grow("tulip_1");
    Grow("daisy_1", false);
    FloraController& daisy = Grow("daisy_1");
    Play(0.5);
    CloseNews();

    // The callback reads this flag by reference when the selection is finished, so the same
    // request can first refuse the plants and later take them.
    bool takes_them = false;
    FloraConsumptionRequirements request{{{Kind("tulip_1"), 3}, {Kind("daisy_1"), 1}}, [&] {
                                             for (FloraController* plant : flora_selected_for_consumption->GetList())
                                                 if (takes_them)
                                                     plant->Remove(false);
                                         }};
    // One of the three tulips counts as given already, so two more tulips and a daisy complete the
    // request.
    request.flora_already_consumed["tulip_1"] = 1;
    set_consumption_requirements_and_show->Raise("test", request);
    Play(0.5);
    Pick(first);
    EXPECT_EQ(Outlines(), (States{ValidSelected, ValidSelection, ValidSelection, InvalidSelection, ValidSelection}));
    EXPECT_FALSE(giving.IsSelectionValidAndActionable());
    giving.AutoSelect();
    // The automatic choice has filled both tulip places, so this tap changes nothing and third
    // stays without an outline.
    Pick(third);
    EXPECT_EQ(Outlines(), (States{CompleteSelected, CompleteSelected, Off, Off, CompleteSelected}));
    Tap("Finish");
    EXPECT_FALSE(first.is_merging || second.is_merging || daisy.is_merging) << "they were not taken after all";
    Play(0.5);

    // With partial giving allowed, the daisy alone is enough to finish. It is removed this time,
    // which leaves the unripe daisy and the three tulips.
    takes_them = request.allow_partial_consumption = true;
    set_consumption_requirements_and_show->Raise("test", request);
    Play(0.5);
    Pick(daisy);
    Tap("Finish");
    EXPECT_EQ(Plants(), "daisy_1 tulip_1 tulip_1 tulip_1");
    // One glow for the one plant taken; it must be back in the pool 2.5 seconds later.
    EXPECT_EQ(Glows<FloraConsumptionManager>(), 1);
    Play(2.5);
    EXPECT_EQ(Glows<FloraConsumptionManager>(), 0);
    EXPECT_EQ(current_interaction_mode->value, mode_default);
}

}  // namespace

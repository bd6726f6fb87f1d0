// No price, no research and no quest can lead the player into a dead end.
#include <set>

#include "buildings_test.h"
#include "flora/flora_rules.h"
#include "flora/kinds/catalogue.h"
#include "flora/merging/recipes.h"
#include "gridmap/sections.h"
#include "quests/quest_catalogue.h"
#include "quests/quest_info.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/quests.h"

// Works out the most lumen that the jars can hold when there are as many as allowed and all are
// fully upgraded, then holds the prices in the content against that one number. A new price at or
// above it fails here, because the player could not save up for it.
TEST_F(BuildingsTest, TheJarsCanGrowToHoldAnyPrice) {
    const auto& jar = dynamic_cast<BuildingTypeStorage&>(*Data("jar").type);
    const TierAttribute &levels = jar.ia_level()->curr_tier(), &room = jar.ia_storage_capacity()->curr_tier();
    EXPECT_FALSE(jar.restrict_upgrades_based_on_house_controller);
    // The price at a level must be two thirds of the room that one jar has at that level, give or
    // take 0.01. With room for 300 the price is about 200, so a single full jar can pay for its
    // own upgrade.
    for (int level = 0; level < jar.ia_level()->NumTotalLevels(); ++level)
        EXPECT_NEAR(levels.GetCostRoundedAt(level) / room.GetValueRoundedAt(level), 2.0 / 3, 0.01) << level;

    const double most = Data("jar").MaxLevel() * room.GetValueAtMaxLevel();
    // Pins the total between 235.5 and 236.5 million, so a change to the jar's levels or number is
    // noticed even if the prices still fit.
    EXPECT_NEAR(most, 236e6, 0.5e6);
    for (const IdleAttribute* bought : Assets::All<IdleAttribute>())
        for (const TierAttribute& tier : bought->tier_attributes)
            if (bought->currency() == lumen && tier.max_level > 1) {
                // A tier of n levels has n - 1 steps to buy, counted from 0, so the last price
                // stands at n - 2: with 5 levels that is index 3. A tier with one level has no
                // step, and the index would be -1, which is why it is left out above.
                EXPECT_LT(tier.GetCostRoundedAt(tier.max_level - 2), most) << bought->name();
            }
    for (const GridSection* section : Assets::All<GridSection>())
        EXPECT_LT(section->cost_to_unlock.cost, most) << section->name();
    for (const FloraData* kind : Assets::All<FloraData>())
        for (const CostCount& price : kind->research_costs)
            EXPECT_LT(price.count, most) << kind->name();
}

// Looks only at kinds that must be discovered before they can be merged.
TEST_F(BuildingsTest, EachResearchAsksForOneKnownPlantAndForDeedsThatCanBeRepeated) {
    const auto& greenhouse = dynamic_cast<BuildingTypeUpgradeable&>(*Data("greenhouse").type);
    const std::set<std::string> repeatable = {"action_plant",     "action_tend",       "action_catch", "action_wait",
                                              "action_give_item", "action_give_plant", "action_pay"};
    int researched = 0;
    for (const FloraData* kind : Assets::All<FloraData>()) {
        if (!kind->require_discovery_for_merge)
            continue;
        SCOPED_TRACE(kind->name());
        ++researched;
        // It is listed only when this one is known.
        ASSERT_EQ(kind->research_requirements.size(), 1u);
        ASSERT_EQ(kind->research_costs.size(), 2u);
        // The first cost is free to be anything; the second must be one plant of the very kind
        // that the research requires.
        EXPECT_EQ(FloraKindOf(kind->research_costs[1].requirement), kind->research_requirements[0]);
        EXPECT_EQ(kind->research_costs[1].count, 1);
        EXPECT_LE(kind->research_building_level_required, greenhouse.ia_level()->NumTotalLevels());

        ASSERT_TRUE(kind->research_quest);
        // A reward that takes up room could not be handed over to a full bag.
        EXPECT_EQ(kind->research_quest->rewards.NumInventorySpaceRequired(), 0);
        for (const QuestStepData& step : kind->research_quest->quest_step_data)
            for (const QuestActionDataRequirement& deed : step.quest_step_action_data_pairs)
                EXPECT_TRUE(repeatable.contains(deed.questStepActionData->name()));
    }
    // Without this count the test would also pass if the filter above let nothing through. Change
    // it together with the number of researched kinds.
    EXPECT_EQ(researched, 19);
}

TEST_F(BuildingsTest, NoMainQuestHasATimeLimitOrAsksForWhatCanBeUsedUp) {
    const std::set<std::string> repeatable = {"action_merge", "action_merge_rank", "action_plant_rank", "action_tend",
                                              "action_catch", "action_earn",       "action_spend",      "action_wait"};
    // What was done before counts too. Weeds come up only on free ground.
    const std::set<std::string> credited = {"action_have", "action_have_building", "action_build",
                                            "action_merge_tulips", "action_weed"};
    const auto story = quest_infos_manager->GetCurrentlyValidQuests(QuestType::Standard);
    EXPECT_EQ(story.size(), 31u);
    for (const QuestInfo* quest : story)
        for (const QuestStepData& step : quest->quest_step_data)
            for (const QuestActionDataRequirement& deed : step.quest_step_action_data_pairs) {
                const std::string& kind = deed.questStepActionData->name();
                EXPECT_TRUE(repeatable.contains(kind) || credited.contains(kind) || kind.starts_with("action_is_") ||
                            kind.starts_with("action_discover"))
                    << quest->id << " " << kind;
            }
}

// As after a New Dawn, when the story is told. What stands wild only once doesn't count: it might find no free cell.
TEST_F(BuildingsTest, EveryKindCanBeFoundWithoutAQuest) {
    // Collects what can be had step by step: first what grows back on the sections, then what can
    // be made from that, until nothing new turns up.
    std::set<const FloraData*> found;
    // The cast is to a reference, so regrowth of another type throws here instead of being passed
    // over.
    for (const GridSection* section : grid_sections->Value())
        for (GridSectionRespawnData* regrowth : section->grid_section_respawn_datas)
            found.insert(dynamic_cast<WildFloraGridSectionRespawnData&>(*regrowth)._flora_data);
    auto has = [&](const std::vector<FloraData*>& kinds) {
        return std::ranges::all_of(kinds, [&](const FloraData* kind) { return found.contains(kind); });
    };
    // The exchange gives back the size before the last pass and keeps the present one. With 4
    // kinds at first and 6 after a pass, it compares 0 with 4, then 4 with 6, and stops at 6 with
    // 6. The order of the kinds in the list therefore doesn't matter.
    for (size_t before = 0; std::exchange(before, found.size()) != found.size();)
        for (const FloraData* kind : valid_flora->Value()) {
            const bool is_allowed = !kind->require_discovery_for_merge || has(kind->research_requirements);
            // A kind with a recipe needs all its ingredients. One without a recipe counts only if
            // it is of rank 1 and comes from research.
            const bool can_be_made = kind->recipe_to_create
                                         ? has(kind->recipe_to_create->flora_ingredients)
                                         : kind->rank_value() == 1 && kind->require_discovery_for_merge;
            if (kind->start_discovered || (is_allowed && can_be_made))
                found.insert(kind);
        }
    for (const FloraData* kind : valid_flora->Value())
        EXPECT_TRUE(found.contains(kind)) << kind->key;
}

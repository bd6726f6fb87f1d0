/*
 * Derives the numbers of plant kinds from their line, rank, recipe and quest pattern, and logs
 * tables to balance them by. The tools for one kind hold the arithmetic, and their counterparts
 * for a list run them through ForEach. Results are written straight into the assets passed in.
 * Research costs follow the recipe as it stands, so when both are to change, the recipes have to
 * be updated before the research. Both quest updates pass through CanUpdateQuest first, which
 * warns and stops them when the quest lacks what they need.
 */
#include "workshop/catalogue_tools.h"

#include <cmath>

#include "buildings/research/quest_patterns.h"
#include "engine/core/text.h"
#include "engine/data/asset_changes.h"
#include "flora/flora_rules.h"
#include "flora/kinds/catalogue.h"
#include "flora/merging/recipes.h"
#include "flora/plants/production.h"
#include "framework/number_display.h"
#include "worlds/skins.h"

namespace {

// The quest table gives a step this many cells whatever it holds, so that the columns of different
// kinds line up.
constexpr size_t kActionsInTable = 4;

// Puts what a function makes of each of the line's ranges in place of the kind's own.
template <class Adjust>
void Derive(FloraData& kind, std::vector<MinMaxFloat> FloraData::*own,
            std::vector<MinMaxFloat> FloraDataValueRanges::*first, Adjust adjust) {
    // The source is the line's ranges and not the kind's own, so running a tool twice gives the
    // same result as running it once. A kind whose line has no ranges keeps its old values,
    // because the return comes before the clear.
    const FloraDataValueRanges* ranges = kind.line->flora_data_value_ranges;
    if (!ranges)
        return Log::Warning(kind.name() + " No ValueRange For " + kind.key, &kind);
    // A rank value of 1 gives 0 here, which leaves the line's range unchanged under both the added
    // and the multiplied modifier.
    const auto ranks_above_first = float(kind.rank_value() - 1);
    (kind.*own).clear();
    for (const MinMaxFloat& range : ranges->*first)
        (kind.*own).emplace_back(adjust(range.min, *ranges, ranks_above_first),
                                 adjust(range.max, *ranges, ranks_above_first));
}

// Replaces the first "#key#" and no later one. A pattern without it comes back unchanged, so
// different keys would then give the same name.
std::string WithKey(std::string pattern, const std::string& key) {
    constexpr std::string_view kPlace = "#key#";
    const size_t at = pattern.find(kPlace);
    return at == pattern.npos ? pattern : pattern.replace(at, kPlace.size(), key);
}

// The exact pointer type matters: names such as UpdateXPData are overloaded for a kind and for a
// list, and this parameter picks the version for one kind.
void ForEach(FloraDatas& kinds, void (*tool)(FloraData&)) {
    for (FloraData* kind : kinds.Value())
        tool(*kind);
}

// The tests run in this order so that the pointers are known to be set before they are followed,
// and the number of steps is tested before front() is taken. The first step's template is required
// because new random steps are made with it.
bool CanUpdateQuest(const FloraData& kind) {
    const QuestInfo* quest = kind.research_quest;
    if (quest && quest->pattern && quest->total_steps() > 0 && quest->quest_step_data.front().template_object)
        return true;
    Log::Warning(kind.name() + " Can't update", &kind);
    return false;
}

// By the names of the assets where the player would read nothing, or a mystery.
std::string CellOf(const QuestActionDataRequirement& action) {
    const QuestActionData& kind = *action.questStepActionData;
    // Needs at least one requirement; OutputFloraResearchQuest drops actions without any before it
    // calls this. Further requirements of the same action aren't shown.
    const RequirementCount& goal = action.requirements.front();
    return Format("{0} {1} x{2};", kind.translation_data ? kind.td_text() : kind.name(), goal.requirement, goal.count);
}

}  // namespace

namespace CatalogueTools {

void UpdateXPData(FloraData& kind) {
    // With a maturity of 100 XP and 4 productions, each production gives 25. A count of zero or
    // less leaves the old value, which also keeps the division from having a zero below.
    if (kind.times_to_produce_before_mature > 0)
        kind.xp_per_production = kind.maturity_xp() / float(kind.times_to_produce_before_mature);
}

// Grows by a fixed step for each rank: 30 seconds with a modifier of 10 become 50 at rank value 3,
// as that is two ranks above the first.
void UpdateAdjustedProductionIntervals(FloraData& kind) {
    Derive(kind, &FloraData::production_intervals, &FloraDataValueRanges::production_intervals,
           [](float seconds, auto& ranges, float ranks) { return seconds + ranges.production_modifier * ranks; });
}

// Grows by a factor for each rank: a value of 10 with a modifier of 2 becomes 10 * 2^3 = 80 at
// rank value 4. A modifier of 1 keeps the line's values.
void UpdateAdjustedValueIntervals(FloraData& kind) {
    Derive(kind, &FloraData::value_ranges, &FloraDataValueRanges::value_ranges,
           [](float value, auto& ranges, float ranks) { return value * std::pow(ranges.value_modifier, ranks); });
}

// The two halves work on separate lists, so a line without value ranges is warned of twice.
void UpdateAdjustedIntervals(FloraData& kind) {
    UpdateAdjustedProductionIntervals(kind);
    UpdateAdjustedValueIntervals(kind);
}

void UpdateMergeRecipe(FloraData& kind) {
    if (kind.recipe_to_create)
        kind.recipe_to_create->UpdateBasedOnPattern(&kind);
    else
        Log::Warning(kind.name() + " No Recipe To Update", &kind);
}

// Copies the requirement of the recipe's first plant into the research costs that are paid in
// plants. A kind without a recipe is skipped silently, unlike in UpdateMergeRecipe.
void UpdateResearchToMatchMergeRecipe(FloraData& kind) {
    if (!kind.recipe_to_create)
        return;
    const auto& ingredients = kind.recipe_to_create->requirements;
    const auto first_plant =
        std::ranges::find_if(ingredients, [](auto& each) { return FloraKindOf(each.requirement); });
    // The counts stay as they were, and so do costs of another type. When the recipe has no plant
    // among its ingredients, nothing changes.
    for (CostCount& cost : kind.research_costs)
        if (first_plant != ingredients.end() && dynamic_cast<CostFlora*>(cost.cost))
            cost.requirement = first_plant->requirement;
}

void UpdateXPData(FloraDatas& kinds) {
    ForEach(kinds, UpdateXPData);
}

void UpdateAllAdjustedIntervals(FloraDatas& kinds) {
    ForEach(kinds, UpdateAdjustedIntervals);
}

void UpdateXPDataThenAdjustIntervals(FloraDatas& kinds) {
    UpdateXPData(kinds);
    UpdateAllAdjustedIntervals(kinds);
}

void UpdateMergeRecipes(FloraDatas& kinds) {
    ForEach(kinds, UpdateMergeRecipe);
}

void UpdateResearchToMatchMergeRecipe(FloraDatas& kinds) {
    ForEach(kinds, UpdateResearchToMatchMergeRecipe);
}

// With an offset of 2, rank value 5 needs building level 3, and rank value 1 needs 0, since the
// result is held at zero.
void UpdateResearchRank(FloraDatas& kinds, int rank_offset) {
    for (FloraData* kind : kinds.Value())
        kind->research_building_level_required = std::max(0, kind->rank_value() - rank_offset);
}

// Requirements are compared by address, so a cost is changed when it asks for this very asset. The
// rank of a kind with such a cost must have settings for the world, as the result is followed at
// once.
void UpdateFloraResearchCostsFromRank(FloraDatas& kinds, WorldData* world_data, const Requirement* requirement) {
    for (FloraData* kind : kinds.Value())
        for (CostCount& cost : kind->research_costs)
            if (cost.requirement == requirement)
                cost.count = kind->rank->GetSettingsByWorld(world_data)->default_research_cost;
}

// Gives the species of each kind a skin manager: the one already listed for its requirement, or
// else a clone with a cloned skin of its own.
void CreateMissingModelManager(FloraDatas& kinds, SkinManagers& model_managers,
                               const SkinManager& skin_manager_to_clone, const SkinData& skin_data_to_clone,
                               const std::string& skin_manager_name, const std::string& skin_data_name) {
    for (FloraData* kind : kinds.Value()) {
        FloraType& species = *kind->flora_type;
        // New managers are added to this same list further down, so a second kind with the same
        // requirement shares the first one's manager, and a repeated run finds those made before.
        const auto found = std::ranges::find(model_managers.Value(), kind->requirement_data, &SkinManager::requirement);
        if (found != model_managers.Value().end()) {
            species.SetSkinManager(*found);
            continue;
        }
        // Line key "Fern", species key "oak" and rank 0 give "fern_oak_t1", and a pattern
        // "skin_#key#" then becomes "skin_fern_oak_t1". Just the line's key is put in lower case.
        const std::string key = Format("{0}_{1}_t{2}", ToLower(kind->line->key), species.key(), species.rank + 1);
        SkinManager* manager = AssetChanges::Clone(skin_manager_to_clone, WithKey(skin_manager_name, key));
        SkinData* skin = AssetChanges::Clone(skin_data_to_clone, WithKey(skin_data_name, key));
        manager->key = manager->name();
        // The clones stand for another plant than their models, so the requirement, the default
        // skin and the list of valid skins are all replaced. Otherwise the new manager would go on
        // offering the skin of the one it was cloned from.
        manager->requirement = skin->requirement = kind->requirement_data;
        manager->default_skin = skin;
        manager->valid_skins = {skin};
        skin->SetManager(manager);
        species.SetSkinManager(manager);
        model_managers.Add(manager);
    }
}

void OutputFloraDetails(const FloraDatas& kinds, float seconds) {
    std::string table = "Results\nname;seconds;produced;count_production;count_mature;xp_per_production;maturity_xp\n";
    for (const FloraData* kind : kinds.Value()) {
        const auto* production = kind->production_type();
        // A kind that produces nothing still gets its row, with empty totals.
        const ProductionTotals totals = production ? production->Produce(kind, seconds, 999) : ProductionTotals();
        table += Format("{0};{1:N1};{2:N1};{3:N1};{4};{5};{6}\n", kind->flora_type->translated_name(), totals.seconds,
                        totals.value, totals.cycles, kind->times_to_produce_before_mature, kind->xp_per_production,
                        kind->maturity_xp());
    }
    Log::Message(table, &kinds);
}

// Logs one message for each interval, so a kind with two intervals appears twice and one with none
// doesn't appear.
void OutputForaSteps(const FloraDatas& kinds) {
    for (const FloraData* kind : kinds.Value())
        for (const MinMaxFloat& interval : kind->production_intervals)
            Log::Message(Format("{0} range: [{1}, {2}] output: {3}", kind, interval.min, interval.max,
                                interval.GetInRangeWithStep()));
}

void OutputResearchCost(const FloraDatas& kinds) {
    std::string table = kinds.name() + "\n";
    int number = 0;
    float previous = 0;
    for (const FloraData* kind : kinds.Value()) {
        // The table goes by the first research cost alone; a kind without any counts as 0.
        const float cost = kind->research_costs.empty() ? 0 : kind->research_costs.front().count;
        table += Format("{0} - {1}", ++number, DisplayNumberConverter::ConvertNumber(double(cost), 10));
        // The ratio is to the row before, not the increase over it: 100 followed by 150 passes on
        // 1.5. The first row, and a row after a cost of 0, go without, which avoids dividing by
        // zero.
        table += previous > 0 ? " - (" + DisplayNumberConverter::ConvertNumberPercent(cost / previous) + ")\n" : "\n";
        previous = cost;
    }
    Log::Message(table, &kinds);
}

void PrintLongestName(const FloraDatas& kinds) {
    // The member pointer chooses which name is measured, so one loop serves both the plain and the
    // mystery names. Weeds are passed over, and of names equally long the first stays. Without any
    // candidate it prints a length of 0.
    auto print = [&](const char* text, std::string (FloraType::*name_of)() const) {
        std::string longest;
        for (const FloraData* kind : kinds.Value())
            if (std::string name = (kind->flora_type->*name_of)();
                !kind->is_weed() && TextLength(name) > TextLength(longest))
                longest = std::move(name);
        Log::Message(Format(text, TextLength(longest), longest), &kinds);
    };
    print("Longest Name For a Flora ({0}): {1}", &FloraType::GetName);
    print("Longest Mystery Name For a Flora ({0}): {1}", &FloraType::GetNameMystery);
}

void UpdateQuestWithPattern(FloraData& kind, bool randomize_ingredients) {
    if (!CanUpdateQuest(kind))
        return;
    QuestInfo& quest = *kind.research_quest;
    // The new steps are worked out in full, with the old first step's template, before UpdateQuest
    // is called with them.
    if (randomize_ingredients)
        quest.UpdateQuest(quest.pattern->GetRandomValidSteps(kind, kind.line->GetQuestIngredients(),
                                                             quest.quest_step_data.front().template_object));
    else
        quest.pattern->UpdateValidSteps(kind);
}

void UpdateQuestWithPatternAndUnits(FloraData& kind, const std::vector<QuestPatternUnit*>& pattern_units) {
    if (CanUpdateQuest(kind))
        kind.research_quest->pattern->UpdateValidStepsWithPatternUnits(kind, pattern_units);
}

void OutputFloraResearchQuest(const FloraDatas& kinds, bool with_pattern) {
    std::string table = "ResearchQuests\nname;quest\n";
    for (const FloraData* kind : kinds.Value()) {
        const QuestInfo* quest = kind->research_quest;
        // Such a kind gets a message of its own instead of a row in the table.
        if (!quest) {
            Log::Message(Format("{0} No quest set for {1}", &kinds, kind), kind);
            continue;
        }
        table += kind->name() + "|";
        if (with_pattern)
            table += (quest->pattern ? quest->pattern->name() : "No Pattern") + "|";
        for (const QuestStepData& step : quest->quest_step_data) {
            // A copy, so that dropping actions for the table leaves the quest itself as it is.
            auto actions = step.quest_step_action_data_pairs;
            std::erase_if(actions, [&](const QuestActionDataRequirement& action) {
                return action.questStepActionData == kinds._qsd_seconds || action.requirements.empty();
            });
            // A step with two actions left gives their two cells and then "-;-;"; a fifth action
            // isn't shown.
            for (size_t i = 0; i < kActionsInTable; ++i)
                table += i < actions.size() ? CellOf(actions[i]) : "-;";
        }
        table += "\n";
    }
    Log::Message(table, &kinds);
}

void OutputCountPatternsUsed(const FloraDatas& kinds) {
    // Counted by name, so two assets of the same name would share one count.
    OrderedMap<std::string, int> patterns, units;
    for (const FloraData* kind : kinds.Value()) {
        const QuestPattern* pattern = kind->research_quest ? kind->research_quest->pattern : nullptr;
        // Kinds without a quest and quests without a pattern are counted together here.
        ++patterns[pattern ? pattern->name() : "No Pattern"];
        // Units are counted by use: a pattern that holds a unit twice and serves three kinds adds
        // 6 to it.
        if (pattern)
            for (const QuestPatternStep& step : pattern->pattern_steps)
                for (const QuestPatternUnit* unit : step.pattern_units)
                    ++units[unit->name()];
    }
    auto output = [&](std::string table, const OrderedMap<std::string, int>& counts) {
        for (const auto& [name, count] : counts)
            table += Format("{0}: {1}\n", name, count);
        Log::Message(table, &kinds);
    };
    output("Patterns Used\n", patterns);
    output("Patterns Units Used\n", units);
}

void UpdateData(FloraRankSettings& settings) {
    using S = FloraRankSettings;
    const S& present = *settings.flora_rank->CurrSettings();
    // Assigns the named members one after another through member pointers. A field that isn't
    // named is kept, as the research cost, its lock and its factor are here; a new field has to be
    // added to the list to be taken over.
    auto take = [&](auto... fields) { ((settings.*fields = present.*fields), ...); };
    take(&S::value, &S::random_seed, &S::loot_table, &S::loot_count_range, &S::loot_boost_float,
         &S::loot_boost_multiple, &S::evolution_rate, &S::time_shovel, &S::time_discover, &S::time_to_sprout_seed,
         &S::time_to_tend, &S::compost_weight, &S::seed_cost, &S::weed_removal_cost);
}

// The increase is used as a factor: a previous cost of 200 with 1.5 gives 300, and 0.5 would halve
// it. Locked settings and those without a previous rank keep their cost.
void UpdateResearchCostBasedOnPrev(FloraRankSettings& settings) {
    if (!settings.lock_research_cost && settings.prev_flora_rank)
        settings.default_research_cost =
            settings.prev_flora_rank->default_research_cost * settings.research_cost_pct_increase;
}

// Goes through the list in its order, and each entry reads the previous cost as it is by then. A
// change reaches the whole chain in one run if lower ranks come first: 100 with two factors of 2
// gives 200, then 400.
void UpdateResearchCostBasedOnPrev(FloraRankSettingsList& list) {
    for (FloraRankSettings* settings : list.Value())
        UpdateResearchCostBasedOnPrev(*settings);
}

// flora_datas is taken over as a pointer, so both lines then share one list of kinds, and
// AddFloraData on either adds to it. flora_requirement_datas isn't taken, so the line keeps its
// own.
void UpdateToCopy(FloraLine& line, const FloraLine& flora_line) {
    using L = FloraLine;
    auto take = [&](auto... fields) { ((line.*fields = flora_line.*fields), ...); };
    take(&L::display_name, &L::mystery_name, &L::key, &L::icon, &L::color, &L::display_order, &L::flora_data_generic,
         &L::flora_data_value_ranges, &L::quest_ingredients, &L::quest_patterns, &L::all, &L::flora_datas,
         &L::td_display_name, &L::seed_weight, &L::is_weed);
}

// Copies nothing by itself; UpdateToCopy can fill the new line from another.
FloraLine* CloneFloraLine(const std::string& name) {
    return Assets::Create<FloraLine>(name);
}

// The line must have its list of kinds already; the list of requirements may be missing and is
// then left out.
void AddFloraData(FloraLine& line, FloraData* flora_data) {
    line.flora_datas->Add(flora_data);
    if (line.flora_requirement_datas)
        line.flora_requirement_datas->Add(flora_data->requirement_data);
}

}  // namespace CatalogueTools

// The name patterns are constants of the class, so just the values that can differ between assets
// are listed.
void FloraAssetCreator::Fields(FieldList& field) {
    field("key", key);
    field("flora_datas_folder", flora_datas_folder);
    field("flora_type_folder", flora_type_folder);
    field("flora_types", flora_types);
    field("num_ranks_flora", num_ranks_flora);
}

ASSET_CLASS(FloraAssetCreator);

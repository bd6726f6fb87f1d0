/*
 * Turns patterns into the steps of a research quest for a given flora. Each unit of a pattern
 * filters the offered ingredients down to those that fit the flora, and works out how many are
 * asked for. GetRandomValidSteps draws one fitting ingredient per unit to build new steps, while
 * UpdateValidSteps keeps the ingredients of an existing quest and only draws the counts again. The
 * kinds of units differ in what they accept and in how they scale the count, mostly by the flora's
 * rank. CanUse should hold for a pattern before steps are drawn from it, or units may be left out.
 */
#include "buildings/research/quest_patterns.h"

#include <algorithm>
#include <cmath>

#include "engine/core/random.h"
#include "flora/kinds/catalogue.h"
#include "flora/merging/recipes.h"
#include "inventory/items.h"
#include "minigames/fairy_kinds.h"

namespace {

// The seed weight that leaves a goal as it is: twice as much, 2560, doubles the goal.
constexpr float kUsualSeedWeight = 1280;

// A rank without a seed, or with one of another class, counts as inactive, since the cast then
// gives null.
bool HasActiveSeed(const FloraRank& rank, WorldData* world) {
    auto* seed = dynamic_cast<ItemSeedRandom*>(rank.random_seed());
    return seed && seed->IsActiveInWorld(world);
}

// The requirement for any plant names no kind.
bool StandsFor(const Requirement& ingredient, const FloraData* kind) {
    // Matches by the kind that the requirement names, or by being the kind's own requirement
    // object. A null kind matches nothing.
    return kind && (FloraKindOf(&ingredient) == kind || &ingredient == kind->requirement_data);
}

// False, with a warning, for a goal that would be met from the start.
bool IsGoal(float count, const FloraData& flora, const QuestPatternUnit* unit) {
    if (count <= 0)
        Log::Warning(Format("{0} Adding but got a 0 count so continuing for {1}", &flora, unit), unit);
    return count > 0;
}

}  // namespace

// --- A unit

bool QuestPatternUnit::CanUseForFloraWithDatas(const FloraData& flora, const QuestIngredients& ingredients) const {
    return IsValidRank(flora) && !GetValidIngredients(flora, ingredients).empty();
}

bool QuestPatternUnit::DataFitsParameters(const FloraData& flora, const Requirement* ingredient) const {
    // Null and foreign types are turned away first, so Accepts can take a reference and needn't
    // check the type.
    return ingredient && ingredient->type == type && Accepts(flora, *ingredient);
}

float QuestPatternUnit::GetCount(const FloraData& flora) const {
    // In the default rounding mode halves go to the even number: 2.5 gives 2 and 3.5 gives 4. A
    // result of 0.5 becomes 0, which IsGoal then rejects.
    return std::nearbyint(Adjusted(range.GetInRange(), flora));
}

bool QuestPatternUnit::IsValidRank(const FloraData& flora) const {
    return GetValidRank(flora) >= 0;
}

int QuestPatternUnit::GetValidRank(const FloraData& flora) const {
    // The rank an ingredient should have. A flora of rank 5 with a relative rank of 2 and an
    // offset of 1 asks for rank 2. Any negative result, including the -1 for a rank not valid in
    // the world, makes IsValidRank fail.
    return flora.rank->is_valid_for_world() ? flora.rank_value() - _relative_rank - _rank_offset : -1;
}

QuestIngredients QuestPatternUnit::GetValidIngredients(const FloraData& flora,
                                                       const QuestIngredients& ingredients) const {
    // Works on a copy, so the caller's list stays whole for the next unit.
    QuestIngredients fitting = ingredients;
    std::erase_if(fitting, [&](const Requirement* ingredient) { return !DataFitsParameters(flora, ingredient); });
    return fitting;
}

void QuestPatternUnit::Fields(FieldList& field) {
    field("action_data", action_data);
    field("range", range);
    field.Optional("type", type);
    field("_relative_rank", _relative_rank);
    field("_rank_offset", _rank_offset);
}

// --- A pattern

void QuestPatternStep::Fields(FieldList& field) {
    field("pattern_units", pattern_units);
}

// One unusable unit rules out the whole pattern. Counts aren't tested here, so a unit may still be
// left out later for a count of 0.
bool QuestPattern::CanUse(const FloraData& flora, const QuestIngredients& ingredients) const {
    for (const QuestPatternStep& step : pattern_steps)
        for (const QuestPatternUnit* unit : step.pattern_units)
            if (!unit->CanUseForFloraWithDatas(flora, ingredients))
                return false;
    return true;
}

std::vector<QuestStepData> QuestPattern::GetRandomValidSteps(const FloraData& flora,
                                                             const QuestIngredients& ingredients,
                                                             const Template* step_template) const {
    std::vector<QuestStepData> steps;
    for (const QuestPatternStep& pattern_step : pattern_steps) {
        // The step is added before its units are looked at, so it stays in the list even if all of
        // them are skipped.
        QuestStepData& step = steps.emplace_back();
        step.template_object = step_template;
        step.auto_complete_step = true;
        for (const QuestPatternUnit* unit : pattern_step.pattern_units) {
            const float count = unit->GetCount(flora);
            if (!IsGoal(count, flora, unit))
                continue;
            const QuestIngredients fitting = unit->GetValidIngredients(flora, ingredients);
            // Can't happen if CanUse has accepted the same flora and ingredients.
            if (fitting.empty()) {
                Log::Warning(Format("{0} No ingredient found for {1} {2} should not happen", &flora, unit,
                                    JoinTexts(ingredients, ", ", [](auto* one) { return Format("{0}", one); })),
                             this);
                continue;
            }
            // With three fitting ones the index is 0, 1 or 2. Each unit draws for itself, so two
            // units of a step can end up with the same requirement.
            Requirement* drawn = fitting[size_t(Random::Range(0, int(fitting.size())))];
            step.quest_step_action_data_pairs.push_back({unit->action_data, {{drawn, count}}});
        }
    }
    return steps;
}

void QuestPattern::UpdateValidSteps(const FloraData& flora) const {
    std::vector<QuestPatternUnit*> all;
    for (const QuestPatternStep& step : pattern_steps)
        all.insert(all.end(), step.pattern_units.begin(), step.pattern_units.end());
    UpdateValidStepsWithPatternUnits(flora, all);
}

// Changes the flora's own quest in place, although the flora is const, because the quest hangs on
// a pointer. Steps and actions are matched to the pattern by position, and the shorter of the two
// lists sets the limit.
void QuestPattern::UpdateValidStepsWithPatternUnits(const FloraData& flora,
                                                    const std::vector<QuestPatternUnit*>& units) const {
    std::vector<QuestStepData>& steps = flora.research_quest->quest_step_data;
    for (size_t step = 0; step < std::min(steps.size(), pattern_steps.size()); ++step) {
        auto& actions = steps[step].quest_step_action_data_pairs;
        const auto& own_units = pattern_steps[step].pattern_units;
        for (size_t action = 0; action < std::min(actions.size(), own_units.size()); ++action) {
            const QuestPatternUnit* unit = own_units[action];
            // Units that weren't asked for keep their goals. An action without requirements is
            // passed over, as front() below needs one.
            if (!std::ranges::count(units, unit) || actions[action].requirements.empty())
                continue;
            RequirementCount& goal = actions[action].requirements.front();
            // A requirement that no longer fits is only reported and keeps its count, as does one
            // whose new count would be 0 or less.
            if (!unit->DataFitsParameters(flora, goal.requirement))
                Log::Warning(Format("{0} Invalid parameter for pattern {1}: {2}", &flora, unit, goal.requirement),
                             this);
            else if (const float count = unit->GetCount(flora); IsGoal(count, flora, unit))
                goal.count = count;
        }
    }
}

void QuestPattern::Fields(FieldList& field) {
    field("pattern_steps", pattern_steps);
}

// --- Kinds of units

bool QuestPatternUnitCatch::CanUseForFloraWithDatas(const FloraData& flora, const QuestIngredients& ingredients) const {
    // Leaves out the rank test of the base class, as a catch has no ingredient rank to match.
    return !GetValidIngredients(flora, ingredients).empty();
}

bool QuestPatternUnitCatch::Accepts(const FloraData&, const Requirement& ingredient) const {
    return dynamic_cast<const RequirementTreasureGoblin*>(&ingredient);
}

float QuestPatternUnitCatch::Adjusted(float goal, const FloraData& flora) const {
    return _should_scale_with_rank ? goal * _flora_rank_curve.At(float(flora.rank_value())) : goal;
}

void QuestPatternUnitCatch::Fields(FieldList& field) {
    QuestPatternUnit::Fields(field);
    field("_flora_rank_curve", _flora_rank_curve);
    field("_should_scale_with_rank", _should_scale_with_rank);
}

float QuestPatternUnitCurrencyIngredientRatio::GetCount(const FloraData& flora) const {
    const auto prices = std::ranges::count(flora.research_costs, _requirement_data, &CostCount::requirement);
    if (prices == 0) {
        Log::Warning(Format("{0} {1} has no currency {2}", this, &flora, _requirement_data), this);
        // Without a matching cost there is nothing to take the logarithm of, so the goal falls
        // back to 1.
        return 1;
    }
    if (prices > 1)
        Log::Warning(Format("{0} {1} has more than one currency {2} {3}", this, &flora, _requirement_data, prices),
                     this);
    // With several matching costs the first one in the list counts.
    return std::log10(range.GetInRange() *
                      std::ranges::find(flora.research_costs, _requirement_data, &CostCount::requirement)->count);
}

void QuestPatternUnitCurrencyIngredientRatio::Fields(FieldList& field) {
    QuestPatternUnit::Fields(field);
    field("_requirement_data", _requirement_data);
}

float QuestPatternUnitCurrencyRankRatio::GetCount(const FloraData& flora) const {
    // At rank 5 a draw of 20 gives log10(100) = 2, again without rounding.
    return std::log10(range.GetInRange() * float(flora.rank_value()));
}

bool QuestPatternUnitFlora::Accepts(const FloraData& flora, const Requirement& ingredient) const {
    const bool is_any = StandsFor(ingredient, _any_flora);
    // The requirement for any plant and those for a single kind exclude each other: the flag
    // decides which of them this unit takes.
    if (_any_flora_only || is_any)
        return _any_flora_only && is_any;
    const FloraData* kind = FloraKindOf(&ingredient);
    // The seed has to be active in the world of the researched flora's line, not in that of the
    // ingredient.
    if (!kind || (_require_seed_active && !HasActiveSeed(*kind->rank, flora.line->active_in_world)))
        return false;
    // An ingredient of the same line fails if another line is required, and the reverse. With both
    // flags set nothing passes.
    if (kind->line == flora.line ? _requires_not_same_flora_line : _requires_same_flora_line)
        return false;
    return kind->rank->is_valid_for_world() && kind->rank_value() == GetValidRank(flora);
}

// The factors build on each other in this order: rank curve, merge count, seed weight. The base
// class rounds the result only afterwards.
float QuestPatternUnitFlora::Adjusted(float goal, const FloraData& flora) const {
    if (_should_scale_with_rank)
        goal *= _flora_rank_curve.At(float(flora.rank_value()));
    if (_should_adjust_based_on_merge_count && flora.recipe_to_create) {
        const auto of_its_line =
            std::ranges::count(flora.recipe_to_create->flora_ingredients, flora.line, &FloraData::line);
        // Three ingredients of the flora's own line double the goal; two, one or none leave it as
        // it is.
        goal *= std::max(float(of_its_line) - 1, 1.0f);
    }
    // Only this branch has a lower limit: a goal of 3 at a weight of 320 would be 0.75 and is
    // raised to 1.
    return _should_adjust_based_on_weight ? std::max(goal * flora.GetSeedWeight() / kUsualSeedWeight, 1.0f) : goal;
}

void QuestPatternUnitFlora::Fields(FieldList& field) {
    QuestPatternUnit::Fields(field);
    field("_flora_rank_curve", _flora_rank_curve);
    field("_should_scale_with_rank", _should_scale_with_rank);
    field("_should_adjust_based_on_merge_count", _should_adjust_based_on_merge_count);
    field.Optional("_any_flora", _any_flora);
    field("_any_flora_only", _any_flora_only);
    field("_require_seed_active", _require_seed_active);
    field("_requires_same_flora_line", _requires_same_flora_line);
    field("_requires_not_same_flora_line", _requires_not_same_flora_line);
    field("_should_adjust_based_on_weight", _should_adjust_based_on_weight);
}

bool QuestPatternUnitFloraRank::Accepts(const FloraData& flora, const Requirement& ingredient) const {
    const FloraRank* rank = FloraRankOf(&ingredient);
    // Compares the rank itself, so no kind or line plays a part here, except that the flora's line
    // names the world for the seed test.
    return rank && rank->is_valid_for_world() && rank->value() == GetValidRank(flora) &&
           (!_require_seed_active || HasActiveSeed(*rank, flora.line->active_in_world));
}

void QuestPatternUnitFloraRank::Fields(FieldList& field) {
    QuestPatternUnit::Fields(field);
    field("_require_seed_active", _require_seed_active);
}

float QuestPatternUnitGameEventRankRatio::Adjusted(float goal, const FloraData& flora) const {
    const auto rank = float(flora.rank_value());
    // At rank 4 a goal of 2 becomes 8, or 32 with the square.
    return goal * (_use_exponential ? rank * rank : rank);
}

void QuestPatternUnitGameEventRankRatio::Fields(FieldList& field) {
    QuestPatternUnit::Fields(field);
    field("_use_exponential", _use_exponential);
}

bool QuestPatternUnitItemSeed::Accepts(const FloraData& flora, const Requirement& ingredient) const {
    auto* item = dynamic_cast<const RequirementItem*>(&ingredient);
    // Each cast may give null and the next step allows for it, so a requirement that isn't an
    // item, or an item that isn't a random seed, is simply refused.
    auto* seed = item ? dynamic_cast<ItemSeedRandom*>(item->item()) : nullptr;
    return seed && seed->is_active() && seed->GetRank() == GetValidRank(flora);
}

bool QuestPatternUnitWeed::Accepts(const FloraData&, const Requirement& ingredient) const {
    return StandsFor(ingredient, _fd_any);
}

float QuestPatternUnitWeed::Adjusted(float goal, const FloraData& flora) const {
    // The curve is read at the researched flora's rank, not at the weed's.
    return goal * _flora_rank_curve.At(float(flora.rank_value()));
}

void QuestPatternUnitWeed::Fields(FieldList& field) {
    QuestPatternUnit::Fields(field);
    field("_flora_rank_curve", _flora_rank_curve);
    field("_fd_any", _fd_any);
}

ASSET_CLASS(QuestPattern);
ASSET_CLASS(QuestPatterns);
ASSET_CLASS(QuestPatternUnit);
ASSET_CLASS(QuestPatternUnitCatch);
ASSET_CLASS(QuestPatternUnitCurrencyIngredientRatio);
ASSET_CLASS(QuestPatternUnitCurrencyRankRatio);
ASSET_CLASS(QuestPatternUnitFlora);
ASSET_CLASS(QuestPatternUnitFloraRank);
ASSET_CLASS(QuestPatternUnitGameEvent);
ASSET_CLASS(QuestPatternUnitGameEventRankRatio);
ASSET_CLASS(QuestPatternUnitItem);
ASSET_CLASS(QuestPatternUnitItemSeed);
ASSET_CLASS(QuestPatternUnitTime);
ASSET_CLASS(QuestPatternUnitWeed);

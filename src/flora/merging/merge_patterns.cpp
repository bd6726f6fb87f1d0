/*
 * Draws the ingredients of a recipe for a given outcome. MergePattern asks each of its units for a
 * count and for the requirements that fit, then takes one of these at random. What fits is decided
 * in DataFitsParameters, which GetValidIngredients calls for each candidate; the unit for plants
 * overrides it to look at rank, line and seeds as well as type. A unit that yields no count or no
 * candidate is passed over with a warning, and the rest still go in.
 */
#include "flora/merging/merge_patterns.h"

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/core/rounding.h"
#include "engine/scene/template.h"
#include "flora/flora_rules.h"
#include "flora/kinds/catalogue.h"
#include "framework/random_helpers.h"
#include "inventory/items.h"
#include "ui/texts/translations.h"

ASSET_CLASS(MergePatternUnit);
ASSET_CLASS(MergePatternUnitFlora);
ASSET_CLASS(MergePattern);
ASSET_CLASS(MergePatterns);
ASSET_CLASS(MergePatternIngredients);
ASSET_CLASS(MergePatternData);

namespace {

constexpr float kUsualSeedWeight = 1280;

bool HasSeedIn(const FloraData& kind, WorldData* world) {
    // The cast gives null for a missing seed or one of another class, and both count as no seed.
    auto* seed = dynamic_cast<ItemSeedRandom*>(kind.rank->random_seed());
    return seed && seed->IsActiveInWorld(world);
}

}  // namespace

bool MergePatternUnit::CanUseForFloraWithDatas(const FloraData* outcome, const std::vector<Requirement*>& datas) const {
    return IsValidRank(outcome) && !GetValidIngredients(outcome, datas).empty();
}

bool MergePatternUnit::DataFitsParameters(const FloraData*, const Requirement* requirement) const {
    // Types are compared by address, so a unit without a type fits only requirements without one.
    return requirement->type == type;
}

float MergePatternUnit::GetCount(const FloraData*) const {
    return RoundHalfEven(range.GetInRange());
}

bool MergePatternUnit::IsValidRank(const FloraData* outcome) const {
    // Agrees with GetValidRank: with a relative rank of 1 and an offset of 2, an outcome of rank 3
    // leaves 0 and passes, while one of rank 2 leaves -1 and fails.
    return outcome->rank->is_valid_for_world() && outcome->rank_value() - _relative_rank >= _rank_offset;
}

int MergePatternUnit::GetValidRank(const FloraData* outcome) const {
    // Can also fall below 0 in a valid world, when the outcome's rank is lower than the two
    // together.
    return outcome->rank->is_valid_for_world() ? outcome->rank_value() - _relative_rank - _rank_offset : -1;
}

std::vector<Requirement*> MergePatternUnit::GetValidIngredients(const FloraData* outcome,
                                                                const std::vector<Requirement*>& datas) const {
    // Works on a copy, so the caller's list stays whole for the next unit.
    std::vector<Requirement*> fitting = datas;
    std::erase_if(fitting, [&](const Requirement* requirement) { return !DataFitsParameters(outcome, requirement); });
    return fitting;
}

void MergePatternUnit::Fields(FieldList& field) {
    field("range", range);
    field("type", type);
    field("_relative_rank", _relative_rank);
    field("_rank_offset", _rank_offset);
}

bool MergePatternUnitFlora::DataFitsParameters(const FloraData* outcome, const Requirement* requirement) const {
    auto* of_flora = dynamic_cast<const RequirementFlora*>(requirement);
    if (!of_flora || !MergePatternUnit::DataFitsParameters(outcome, requirement))
        return false;
    const FloraData* kind = of_flora->flora_data;
    // A requirement for any plant fits just the units that want only such ones, and those units
    // take nothing else. Rank, line and seeds aren't asked for it. Past this point there is a
    // definite kind, so it can be dereferenced.
    if (bool is_any = !kind || kind == _any_flora; is_any || _any_flora_only)
        return is_any && _any_flora_only;
    if (!kind->rank->is_valid_for_world() ||
        (_require_seed_active && !HasSeedIn(*kind, outcome->line->active_in_world)))
        return false;
    // With neither flag set both cases pass; with both set no definite kind can fit.
    if (kind->line == outcome->line ? _requires_not_same_flora_line : _requires_same_flora_line)
        return false;
    // The rank must match exactly: for an outcome of rank 5, a relative rank of 1 and an offset of
    // 1, only kinds of rank 3 fit.
    return GetValidRank(outcome) == kind->rank_value();
}

float MergePatternUnitFlora::GetCount(const FloraData* outcome) const {
    float count = range.GetInRange();
    if (_should_scale_with_rank)
        count *= _flora_rank_curve.At(float(outcome->rank_value()));
    // A count of 4 at a weight of 640 becomes 2; at 64 it would be 0.2 and is raised to 1, so a
    // rare line still takes one. The floor holds only with this flag; otherwise a small count can
    // round to 0.
    if (_should_adjust_based_on_weight)
        count = std::max(count * outcome->GetSeedWeight() / kUsualSeedWeight, 1.0f);
    return RoundHalfEven(count);
}

void MergePatternUnitFlora::Fields(FieldList& field) {
    MergePatternUnit::Fields(field);
    field("_flora_rank_curve", _flora_rank_curve);
    field("_should_scale_with_rank", _should_scale_with_rank);
    field("_should_adjust_based_on_weight", _should_adjust_based_on_weight);
    field.Optional("_any_flora", _any_flora);
    field("_any_flora_only", _any_flora_only);
    field("_require_seed_active", _require_seed_active);
    field("_requires_same_flora_line", _requires_same_flora_line);
    field("_requires_not_same_flora_line", _requires_not_same_flora_line);
}

std::vector<RequirementCount> MergePattern::GetRandomValidIngredients(const FloraData* flora_data,
                                                                      const std::vector<Requirement*>& datas) const {
    if (datas.empty()) {
        Log::Warning(Format("{0} No ingredients for {1}", flora_data, name()), this);
        return {};
    }
    std::vector<RequirementCount> ingredients;
    // Units are drawn independently, so two of them may give the same requirement, which then
    // stands in the result twice.
    for (const MergePatternUnit* unit : pattern_units) {
        float count = unit->GetCount(flora_data);
        std::vector<Requirement*> candidates = unit->GetValidIngredients(flora_data, datas);
        // Both tests come before the draw, which needs at least one candidate.
        if (count <= 0)
            Log::Warning(Format("{0} Adding but got a 0 count so continuing for {1}", flora_data, unit), this);
        else if (candidates.empty())
            Log::Warning(Format("{0} No ingredient found for {1} {2} should not happen", flora_data, unit,
                                JoinTexts(datas, ", ", &Requirement::name)),
                         this);
        else
            ingredients.push_back({RandomExtensions::GetRandom(candidates), count});
    }
    return ingredients;
}

void MergePattern::Fields(FieldList& field) {
    field("pattern_units", pattern_units);
}

std::string MergePatternData::td_text() const {
    return TextOr(translation_data);
}

void MergePatternData::Load(const MergePatternData& other, const std::vector<IIngredient*>&) {
    // Only the pointers are taken over, so both share the same model, texts and type.
    model = other.model;
    translation_data = other.translation_data;
    type = other.type;
}

MergePatternData* MergePatternData::GetInstance() const {
    Log::Warning(name() + " Not Implemented Correctly - will have an issue loading", this);
    MergePatternData* instance = Assets::Copy(this);
    instance->Load({}, {});
    return instance;
}

void MergePatternData::Fields(FieldList& field) {
    field.Optional("model", model);
    field.Optional("translation_data", translation_data);
    field.Optional("type", type);
}

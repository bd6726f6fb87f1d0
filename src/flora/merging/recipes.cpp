/*
 * Turns a recipe's requirements into a flat list of plant kinds and enters the recipe with each of
 * these kinds. Setup does both; the counts and the questions about discovery then read only
 * flora_ingredients, so that list must be rebuilt after the requirements change.
 */
#include "flora/merging/recipes.h"

#include <algorithm>

#include "economy/currency.h"
#include "engine/core/format.h"
#include "engine/core/log.h"
#include "flora/flora_rules.h"
#include "flora/kinds/catalogue.h"
#include "flora/merging/merge_patterns.h"

ASSET_CLASS(MergeRecipe);
ASSET_CLASS(MergeRecipes);

void MergeRecipe::Setup() {
    UpdateIngredients();
    AddRecipeToRequirementFloraData();
}

void MergeRecipe::UpdateIngredients() {
    // Cleared first, so that a second run doesn't double the list. A count of 2 adds two entries
    // and one of 2.5 adds three; requirements of the same kind add up.
    flora_ingredients.clear();
    for (const RequirementCount& wanted : requirements)
        if (FloraData* kind = FloraKindOf(wanted.requirement))
            for (int listed = 0; float(listed) < wanted.count; ++listed)
                flora_ingredients.push_back(kind);
}

void MergeRecipe::AddRecipeToRequirementFloraData() {
    for (const RequirementCount& wanted : requirements)
        if (FloraData* kind = FloraKindOf(wanted.requirement); kind && !kind->CanFullfillRecipe(this))
            kind->merge_possibilites.push_back(this);
}

void MergeRecipe::UpdateBasedOnPattern(FloraData* flora_data) {
    if (!pattern)
        return Log::Warning(Format("{0} No Pattern for {1}|{2}", name(), flora_data, name()), this);
    // flora_ingredients keeps its old content until UpdateIngredients runs.
    outcome = flora_data;
    requirements = pattern->GetRandomValidIngredients(flora_data, flora_data->line->GetMergeIngredients());
}

int MergeRecipe::CountOf(const FloraData* flora_data) const {
    return int(std::count(flora_ingredients.begin(), flora_ingredients.end(), flora_data));
}

bool MergeRecipe::AnyPrerequisitesDiscovered() const {
    // False for a recipe without ingredients, where AllPrerequisitesDiscovered is true.
    return std::any_of(flora_ingredients.begin(), flora_ingredients.end(), std::mem_fn(&FloraData::Discovered));
}

bool MergeRecipe::AllPrerequisitesDiscovered() const {
    return std::all_of(flora_ingredients.begin(), flora_ingredients.end(), std::mem_fn(&FloraData::Discovered));
}

double MergeRecipe::GetLumenCost() const {
    // Prices of 100 and 50 in this currency give 150; others are left out.
    double lumen = 0;
    for (const CurrencyCostPairing& price : costs)
        if (price.currency->key == "lumen")
            lumen += price.cost;
    return lumen;
}

void MergeRecipe::Fields(FieldList& field) {
    field("outcome", outcome);
    field("requirements", requirements);
    field("costs", costs);
    field.Optional("pattern", pattern);
}

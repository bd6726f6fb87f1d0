// Recipes: which ripe plants merge into which kind, and at what price.
#pragma once

#include <vector>

#include "economy/cost.h"

class FloraData;
class MergePattern;

// A plant in the middle of a merge is saved with its recipe's name.
class MergeRecipe : public Asset {
public:
    FloraData* outcome = nullptr;
    std::vector<RequirementCount> requirements;  // only those that name a kind of plant count
    std::vector<CurrencyCostPairing> costs;      // a merge pays the first; without any it is free
    MergePattern* pattern = nullptr;             // may be none
    std::vector<FloraData*> flora_ingredients;   // one for each plant that it takes; made when a world starts

    void Setup();
    void UpdateIngredients();
    void AddRecipeToRequirementFloraData();
    // For the designer: draws new requirements.
    void UpdateBasedOnPattern(FloraData* flora_data);

    bool IsFloraInRecipe(const FloraData* flora_data) const { return CountOf(flora_data) > 0; }
    int CountOf(const FloraData* flora_data) const;
    const std::vector<FloraData*>& GetFloraIngredients() const { return flora_ingredients; }
    bool AnyPrerequisitesDiscovered() const;
    bool AllPrerequisitesDiscovered() const;
    double GetLumenCost() const;

    void Fields(FieldList& field) override;
};

class MergeRecipes : public SharedAssetList<MergeRecipe> {};

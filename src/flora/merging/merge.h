// Merging. The player picks ripe plants; when they are just what a recipe takes, he pays, the first one he picked turns
// into the outcome, and the others fly into it.
#pragma once

#include <vector>

#include "flora/merging/selection.h"

class ExecutionState;
class FloraDatas;
class MergeRecipe;
class SharedFloraControllers;

class MergeManager : public FloraSelector {
public:
    using Recipes = std::vector<MergeRecipe*>;  // each once, in the order in which they were found
    static constexpr int MINIMUM_FLORA_FOR_MERGE = 2;

    GameEventData* _show_merge_recipe_display_panel = nullptr;  // carries the manager
    GameEventData* _merge_completed_data = nullptr;             // carries the recipe
    const Template* _merge_glow = nullptr;
    FloraDatas* _flora = nullptr;
    SharedFloraControllers* _active_flora_controllers = nullptr;
    ExecutionState* _es_grid_generated = nullptr;
    ExecutionState* _es_final = nullptr;
    NEEDS(_show_merge_recipe_display_panel, _merge_completed_data, _merge_glow, _flora, _active_flora_controllers,
          _es_grid_generated, _es_final, _new_selection_available);

    // Tells each kind which recipes it goes into.
    void Setup();

    // --- Picking

    using FloraSelector::AddToSelection;
    using FloraSelector::DeselectFlora;
    void InitiateSelection() override;
    void AddToSelection(FloraController* flora_controller) override;
    void DeselectFlora(FloraController* flora_controller) override;
    void AutoSelect() override {}
    void FinalizeSelection() override { CompleteMerge(); }
    void CompleteMerge();

    bool IsSelectionValidAndActionable() const override { return GetMergeRecipeMetAndDiscovered(); }
    bool IsSelectionComplete() const override { return IsSelectionValidAndActionable(); }
    std::vector<CurrencyCostPairing> GetCostsToFinalizeSelection() const override;
    Sprite* GetOutcomeSprite() const override;
    std::string GetExplanationText() const override;
    int GetFloraTypeNeededCount(const FloraData*) const override { return 1; }
    void AlertSelectionPossibilities() override;
    bool IsSelectionValidToAddTo() const override;
    bool IsFloraValidForSelection(const FloraController* flora_controller) const override;

    // --- What the garden could merge

    // Tells when a recipe has become possible that was not at the last check.
    void CheckForNewMergePossibilities();
    Action<> OnChecked;
    const Recipes& current_merge_possibilities() const { return _current_merge_possibilities; }
    bool RecipeHasAllIngredients(const MergeRecipe* recipe) const;
    // One for each of its ingredients.
    std::vector<bool> AreIngredientsAvailable(const MergeRecipe* recipe) const;
    // A search stops at the first kind after it has found more than max.
    Recipes GetAllMergeOptionsForPlantedFlora(int max) const;

    // --- What the picks could become

    // The one that takes just the picked plants, or none.
    MergeRecipe* GetMergeRecipeMet() const;
    MergeRecipe* GetMergeRecipeMetAndDiscovered() const;
    bool IsRecipeCurrentlySelected(const MergeRecipe* recipe) const;
    std::vector<bool> AreIngredientsSelected(const MergeRecipe* recipe) const;
    // The discovered ones that take any of the picks, and those that take all of them. Without picks: any planted kind.
    Recipes GetAllRecipesValidForAnyFloraSelected(int max) const;
    Recipes GetRecipesValidForFloraSelected(int max) const;
    // Also those that are not discovered.
    Recipes GetAllRecipesThatIncludeFloraSelected() const;
    // The picks, or without any the garden's plants, go into no recipes but those that have yet to be researched.
    bool NeedsResearch() const;

protected:
    void Started() override;
    void Check() override;
    void HighlightSelected() override;

private:
    class Stock;

    static bool RecipeIsDiscovered(const MergeRecipe* recipe);
    Recipes GetValidRecipes() const;
    bool TakesAllPicks(const MergeRecipe* recipe) const;
    bool FloraFitsValidMerge(const FloraController& plant, const Recipes& recipes) const;
    bool FloraFitsCompletableMerge(const FloraController& plant, const Recipes& recipes, const Stock& idle) const;
    HighlightState StateOfPick(const FloraController& pick, bool is_met, bool is_valid) const;
    const Plants& live_plants() const;  // also the wild ones
    void ShowRecipePanel();

    Recipes _current_merge_possibilities;
    Ref<ObjectPoolerWorld> _merge_glow_object_pooler;
};

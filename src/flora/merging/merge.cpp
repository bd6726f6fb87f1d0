/*
 * Finds the recipes that the garden's plants or the picked ones allow, and carries out a merge.
 * Each kind lists its recipes in merge_possibilites; a Stock counts the idle plants of each kind,
 * and the questions about recipes compare these counts, or the picks, with flora_ingredients.
 * CompleteMerge looks up the met recipe, checks the first pick and pays, and only then empties the
 * picks and changes the plants. The search for new possibilities waits until _es_final has
 * completed.
 */
#include "flora/merging/merge.h"

#include <algorithm>
#include <unordered_map>

#include "flora/kinds/catalogue.h"
#include "flora/merging/glows.h"
#include "flora/merging/recipes.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "framework/event_channels.h"
#include "framework/object_pools.h"
#include "input/outlines.h"
#include "persistence/execution_states.h"
#include "texts/plots.h"
#include "ui/texts/translations.h"

namespace {

// Passed as max, so that a search goes through all the kinds unless it finds more recipes than
// this.
constexpr int kNoLimit = 999;
constexpr float kShortestMerge = 5, kLongestMerge = 20;  // seconds

bool IsIdle(const FloraController& plant) {
    return !plant.is_merging && !plant.is_removing && plant.IsMature();
}

template <class T>
bool Has(const std::vector<T*>& list, const T* item) {
    return std::find(list.begin(), list.end(), item) != list.end();
}

// False when it was there already.
template <class T>
bool AddOnce(std::vector<T*>& list, T* item) {
    if (Has(list, item))
        return false;
    list.push_back(item);
    return true;
}

// For each ingredient, whether there is still a plant for it when those before it have had theirs.
template <class CountOfKind>
std::vector<bool> Covered(const MergeRecipe& recipe, CountOfKind count_of) {
    const std::vector<FloraData*>& ingredients = recipe.flora_ingredients;
    std::vector<bool> covered;
    // Compares the equal kinds before this place with the plants there are. For rose, rose, fern
    // and one plant of each, 0, 1, 0 stand against 1, 1, 1, which gives true, false, true.
    for (auto kind = ingredients.begin(); kind != ingredients.end(); ++kind)
        covered.push_back(std::count(ingredients.begin(), kind, *kind) < count_of(*kind));
    return covered;
}

}  // namespace

// Some plants, counted once, so that no question about a recipe has to walk them again.
class MergeManager::Stock {
public:
    enum Which { kPlanted, kAlsoWild };

    // A snapshot: plants that ripen, merge or leave afterwards don't change it, so it is made anew
    // for each question.
    Stock(const Plants& plants, Which which) {
        for (const FloraController* plant : plants) {
            if (!plant || (plant->is_wild && which == kPlanted))
                continue;
            // A new kind starts at 0 and a known one keeps its count. A kind with only unripe
            // plants therefore still appears in kinds(), and its recipes can be listed.
            auto [idle, is_new] = idle_.try_emplace(plant->flora_data);
            if (is_new)
                kinds_.push_back(plant->flora_data);
            idle->second += IsIdle(*plant);
        }
    }

    // In the order of their first plants.
    const std::vector<FloraData*>& kinds() const { return kinds_; }
    int CountIdle(const FloraData* kind) const {
        auto found = idle_.find(kind);
        return found == idle_.end() ? 0 : found->second;
    }
    // Each kind must cover the whole recipe: rose, rose, fern needs two idle roses and one idle
    // fern. A recipe without ingredients passes.
    bool IsEnoughFor(const MergeRecipe& recipe) const {
        return std::all_of(recipe.flora_ingredients.begin(), recipe.flora_ingredients.end(),
                           [&](const FloraData* kind) { return CountIdle(kind) >= recipe.CountOf(kind); });
    }

private:
    // The map has no order of its own, so this list keeps the one that decides which recipes are
    // found first.
    std::vector<FloraData*> kinds_;
    std::unordered_map<const FloraData*, int> idle_;
};

void MergeManager::Started() {
    _merge_glow_object_pooler = object().Add<ObjectPoolerWorld>();
    _merge_glow_object_pooler->Setup(_merge_glow, &object());
    // The first check reads merge_possibilites, so the kinds must have their recipes by then.
    _es_grid_generated->HasCompleted(name(), {this, &MergeManager::Setup});
    _es_final->HasCompleted(name(), {this, &MergeManager::CheckForNewMergePossibilities});
}

void MergeManager::Setup() {
    _flora->ClearAndSetupMergePossibilities(false);
}

const FloraSelector::Plants& MergeManager::live_plants() const {
    return _active_flora_controllers->value.GetList();
}

bool MergeManager::RecipeIsDiscovered(const MergeRecipe* recipe) {
    // Null counts as not discovered, so the result of a search that found nothing can be passed
    // in. A recipe must have an outcome.
    return recipe && (!recipe->outcome->require_discovery_for_merge || recipe->outcome->Discovered());
}

// --- Picking

void MergeManager::InitiateSelection() {
    FloraSelector::InitiateSelection();
    ShowRecipePanel();
}

// The base class changes the picks before the event is raised. The event carries the manager, so a
// listener that asks it gets the new picks.
void MergeManager::AddToSelection(FloraController* flora_controller) {
    FloraSelector::AddToSelection(flora_controller);
    ShowRecipePanel();
}

void MergeManager::DeselectFlora(FloraController* flora_controller) {
    FloraSelector::DeselectFlora(flora_controller);
    ShowRecipePanel();
}

void MergeManager::ShowRecipePanel() {
    _show_merge_recipe_display_panel->Raise(name(), this);
}

void MergeManager::CompleteMerge() {
    TurnOffAllHighlights();
    // A recipe is met only when there is at least one pick, so front() below has a plant to give.
    MergeRecipe* recipe = GetMergeRecipeMetAndDiscovered();
    if (!recipe)
        return;
    // Asked before the price is paid, which nobody would give back.
    FloraController& target = *_flora_selected.front();
    // Purchase comes last because it takes the money, and the tests before it stop the line when
    // they fail. The target is asked by itself, since GetMergeRecipeMet passes over picks that
    // aren't idle.
    if (!IsIdle(target) || !target.flora_data->CanFullfillRecipe(recipe) ||
        (!recipe->costs.empty() && !recipe->costs.front().Purchase()))
        return;

    // The picks are emptied before any plant changes. The target is a reference to the plant, not
    // to its place in the list, so it outlasts this.
    Plants others = std::exchange(_flora_selected, {});
    others.erase(others.begin());
    Vec3 place = target.object().position();
    float distance = 0;
    for (const FloraController* other : others)
        distance = std::max(distance, glm::distance(place, other->object().position()));
    // The farthest plant sets the time. A distance of 8 at a rate of 1 gives 8 seconds: Upgrade
    // gets 6, the small lights fly for 4, and the large one waits 4 and swells for 4. A product of
    // 2 is raised to 5, one of 30 cut to 20.
    float duration = std::clamp(distance * recipe->outcome->evolution_rate(), kShortestMerge, kLongestMerge);

    target.Upgrade(recipe, duration * 0.75f);
    SceneObject& glow = Glows::ShowLarge(*_merge_glow_object_pooler, place, duration);
    for (FloraController* other : others) {
        other->PrepareForMerge();
        // The light takes its place from the plant, so this comes before Remove.
        Glows::FlyTo(Glows::ShowSmall(*_merge_glow_object_pooler, other->object().position(), duration / 4),
                     glow.position(), duration / 2);
        other->Remove(false);
    }
    Glows::SwellAndVanish(glow, duration / 2);
    FinishSelection(_merge_completed_data, recipe);
}

std::vector<CurrencyCostPairing> MergeManager::GetCostsToFinalizeSelection() const {
    const MergeRecipe* recipe = GetMergeRecipeMetAndDiscovered();
    return recipe ? recipe->costs : std::vector<CurrencyCostPairing>();
}

Sprite* MergeManager::GetOutcomeSprite() const {
    const MergeRecipe* recipe = GetMergeRecipeMetAndDiscovered();
    return recipe ? recipe->outcome->flora_type->icon() : nullptr;
}

std::string MergeManager::GetExplanationText() const {
    const MergeRecipe* recipe = GetMergeRecipeMet();
    if (RecipeIsDiscovered(recipe))
        return " ";
    // A recipe that gets this far is met but not discovered. Without one, picks that lead only to
    // undiscovered recipes get the same text.
    return TextOr(recipe || NeedsResearch() ? td_recipe_not_discovered : td_not_a_valid_recipe);
}

bool MergeManager::IsSelectionValidToAddTo() const {
    // These recipes already take all the picks, so the sizes alone show a free place: two picks
    // leave room in a recipe for three, but none in a recipe for two.
    Recipes recipes = GetRecipesValidForFloraSelected(kNoLimit);
    return std::any_of(recipes.begin(), recipes.end(), [&](const MergeRecipe* recipe) {
        return _flora_selected.size() < recipe->flora_ingredients.size();
    });
}

bool MergeManager::IsFloraValidForSelection(const FloraController* flora_controller) const {
    // The first pick may be unripe; later ones need a free place in a recipe that takes all the
    // picks.
    return !flora_controller->is_merging &&
           (_flora_selected.empty() ||
            FloraFitsValidMerge(*flora_controller, GetRecipesValidForFloraSelected(kNoLimit)));
}

// --- Outlines

bool MergeManager::FloraFitsValidMerge(const FloraController& plant, const Recipes& recipes) const {
    int picked = CountPicked(plant.flora_data);
    return std::any_of(recipes.begin(), recipes.end(),
                       [&](const MergeRecipe* recipe) { return recipe->CountOf(plant.flora_data) > picked; });
}

bool MergeManager::FloraFitsCompletableMerge(const FloraController& plant, const Recipes& recipes,
                                             const Stock& idle) const {
    // A picked plant holds one of the places itself and must not fail because they are full. With
    // both roses of a recipe picked, each of them passes with 2 > 0, while a third rose fails with
    // 2 > 2.
    int places_taken = IsPicked(&plant) ? 0 : CountPicked(plant.flora_data);
    return IsIdle(plant) && std::any_of(recipes.begin(), recipes.end(), [&](const MergeRecipe* recipe) {
               return recipe->CountOf(plant.flora_data) > places_taken && idle.IsEnoughFor(*recipe);
           });
}

// Needs at least one pick. The first is the target of the merge, so it is marked apart from the
// others.
HighlightState MergeManager::StateOfPick(const FloraController& pick, bool is_met, bool is_valid) const {
    using enum HighlightState;
    if (&pick == _flora_selected.front().get())
        return is_met ? CompleteSelectedTarget : is_valid ? ValidSelectedTarget : InvalidSelectedTarget;
    return is_met ? CompleteSelected : is_valid ? ValidSelected : InvalidSelected;
}

void MergeManager::AlertSelectionPossibilities() {
    if (!_selection_initiated)
        return;
    bool is_met = IsSelectionComplete();
    Recipes recipes = GetRecipesValidForFloraSelected(kNoLimit);
    // Counted once for the whole round, not again for each plant.
    Stock idle(live_plants(), Stock::kPlanted);
    HighlightAll(_active_flora_controllers->GetList(), [&](const FloraController& plant) {
        if (!IsIdle(plant))
            return HighlightState::Off;
        bool is_completable = FloraFitsCompletableMerge(plant, recipes, idle);
        if (IsPicked(&plant))
            return StateOfPick(plant, is_met, is_completable);
        // Before the first pick no idle plant is turned off here; one that can't complete a recipe
        // is shown as neutral. Later, those that no longer fit go dark, and so do all unpicked
        // ones once the picks are complete.
        if (!_flora_selected.empty() && (is_met || !FloraFitsValidMerge(plant, recipes)))
            return HighlightState::Off;
        return is_completable ? HighlightState::ValidSelection : HighlightState::NeutralSelection;
    });
}

void MergeManager::HighlightSelected() {
    bool is_met = IsSelectionComplete();
    Recipes recipes = GetRecipesValidForFloraSelected(kNoLimit);
    for (FloraController* pick : _flora_selected)
        Highlight(*pick, StateOfPick(*pick, is_met, FloraFitsValidMerge(*pick, recipes)));
}

// --- What the garden could merge

void MergeManager::Check() {
    // Until then nothing is checked from here; the first search comes from the call registered in
    // Started.
    if (!_es_final->has_completed())
        return;
    FloraSelector::Check();
    CheckForNewMergePossibilities();
}

void MergeManager::CheckForNewMergePossibilities() {
    // The new list is in place before anyone is told. Going from A, B to B, C raises the event
    // because of C; going from A, B to B doesn't. OnChecked runs in both cases.
    Recipes before = std::exchange(_current_merge_possibilities, GetValidRecipes());
    if (std::any_of(_current_merge_possibilities.begin(), _current_merge_possibilities.end(),
                    [&](const MergeRecipe* recipe) { return !Has(before, recipe); }))
        _new_selection_available->Raise(name());
    OnChecked.Run();
}

MergeManager::Recipes MergeManager::GetValidRecipes() const {
    Recipes valid;
    if (_active_flora_controllers->GetCount() < MINIMUM_FLORA_FOR_MERGE)
        return valid;
    Stock stock(live_plants(), Stock::kAlsoWild);
    // A recipe can stand in the lists of several kinds, so one for rose and fern may turn up
    // twice; AddOnce keeps it single.
    for (const FloraData* kind : stock.kinds())
        for (MergeRecipe* recipe : kind->merge_possibilites)
            if (RecipeIsDiscovered(recipe) && stock.IsEnoughFor(*recipe))
                AddOnce(valid, recipe);
    return valid;
}

bool MergeManager::RecipeHasAllIngredients(const MergeRecipe* recipe) const {
    // Wild plants count here, unlike in AreIngredientsAvailable, and discovery isn't asked.
    return Stock(live_plants(), Stock::kAlsoWild).IsEnoughFor(*recipe);
}

std::vector<bool> MergeManager::AreIngredientsAvailable(const MergeRecipe* recipe) const {
    Stock stock(live_plants(), Stock::kPlanted);
    return Covered(*recipe, [&](const FloraData* kind) { return stock.CountIdle(kind); });
}

MergeManager::Recipes MergeManager::GetAllMergeOptionsForPlantedFlora(int max) const {
    Recipes options;
    // The Stock lives in the head of the loop because kinds() refers into it and must stay valid
    // to the end.
    for (Stock stock(live_plants(), Stock::kPlanted); const FloraData* kind : stock.kinds()) {
        // Asked only between kinds, so the result can exceed max: with a max of 3 and kinds that
        // add 3 and 2, it ends at 5.
        if (int(options.size()) > max)
            break;
        for (MergeRecipe* recipe : kind->merge_possibilites)
            if (RecipeIsDiscovered(recipe))
                AddOnce(options, recipe);
    }
    return options;
}

// --- What the picks could become

MergeRecipe* MergeManager::GetMergeRecipeMet() const {
    if (!_selection_initiated)
        return nullptr;
    std::vector<FloraData*> kinds;
    for (const FloraController* pick : _flora_selected)
        if (IsIdle(*pick))
            kinds.push_back(pick->flora_data);
    // The order of the picks doesn't matter but their numbers do: rose, fern, rose meets rose,
    // rose, fern, while rose, fern doesn't. The first match is returned, discovered or not.
    for (const FloraController* pick : _flora_selected)
        for (MergeRecipe* recipe : pick->flora_data->merge_possibilites)
            if (std::is_permutation(kinds.begin(), kinds.end(), recipe->flora_ingredients.begin(),
                                    recipe->flora_ingredients.end()))
                return recipe;
    return nullptr;
}

MergeRecipe* MergeManager::GetMergeRecipeMetAndDiscovered() const {
    MergeRecipe* recipe = GetMergeRecipeMet();
    return RecipeIsDiscovered(recipe) ? recipe : nullptr;
}

bool MergeManager::IsRecipeCurrentlySelected(const MergeRecipe* recipe) const {
    // Without the first test, null would equal the null of a selection that meets nothing.
    return recipe && recipe == GetMergeRecipeMetAndDiscovered();
}

std::vector<bool> MergeManager::AreIngredientsSelected(const MergeRecipe* recipe) const {
    return Covered(*recipe, [&](const FloraData* kind) { return CountPicked(kind); });
}

bool MergeManager::TakesAllPicks(const MergeRecipe* recipe) const {
    // True for any recipe when nothing is picked, so GetRecipesValidForFloraSelected then keeps
    // all that it found.
    return std::all_of(_flora_selected.begin(), _flora_selected.end(), [&](const FloraController* pick) {
        return CountPicked(pick->flora_data) <= recipe->CountOf(pick->flora_data);
    });
}

MergeManager::Recipes MergeManager::GetAllRecipesValidForAnyFloraSelected(int max) const {
    // Picks count even when they are wild; the garden, which is used when there are none, counts
    // without its wild plants.
    Stock stock =
        _flora_selected.empty() ? Stock(live_plants(), Stock::kPlanted) : Stock(_flora_selected, Stock::kAlsoWild);
    Recipes recipes;
    int found = 0;  // also those that were found before
    for (const FloraData* kind : stock.kinds()) {
        if (found > max)
            break;
        for (MergeRecipe* recipe : kind->merge_possibilites) {
            if (RecipeIsDiscovered(recipe)) {
                AddOnce(recipes, recipe);
                // With a max of 1, a recipe shared by rose and fern brings this to 2 and ends the
                // search before a third kind, with one recipe listed.
                ++found;
            }
        }
    }
    return recipes;
}

MergeManager::Recipes MergeManager::GetRecipesValidForFloraSelected(int max) const {
    if (int(live_plants().size()) < MINIMUM_FLORA_FOR_MERGE)
        return {};
    Recipes recipes = GetAllRecipesValidForAnyFloraSelected(max);
    std::erase_if(recipes, [&](const MergeRecipe* recipe) { return !TakesAllPicks(recipe); });
    return recipes;
}

MergeManager::Recipes MergeManager::GetAllRecipesThatIncludeFloraSelected() const {
    Recipes recipes;
    for (const FloraController* pick : _flora_selected)
        for (MergeRecipe* recipe : pick->flora_data->merge_possibilites)
            if (TakesAllPicks(recipe))
                AddOnce(recipes, recipe);
    return recipes;
}

bool MergeManager::NeedsResearch() const {
    Recipes recipes = GetAllRecipesThatIncludeFloraSelected();
    if (_flora_selected.empty())
        for (Stock stock(live_plants(), Stock::kPlanted); const FloraData* kind : stock.kinds())
            recipes.insert(recipes.end(), kind->merge_possibilites.begin(), kind->merge_possibilites.end());
    // none_of is true for an empty list, so plants that go into no recipe would otherwise seem to
    // need research.
    return !recipes.empty() && std::none_of(recipes.begin(), recipes.end(), RecipeIsDiscovered);
}

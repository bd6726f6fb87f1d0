/*
 * Fills a seed's pool with the kinds discovered so far and draws one of them by weight. Discovery
 * feeds the pool through RefreshList, which also works out the weights anew. GetFlora weighs the
 * pool, picks a kind and counts the draw, so the next draw leans towards kinds that have fallen
 * behind. Counts and weights lie in the save under the kind's key, not in the option, so seeds
 * that list the same kind share its record. Setup has to run before a draw, because the pool
 * itself is not among the asset's fields.
 */
#include "flora/soil/seed_options.h"

#include <algorithm>
#include <array>

#include "engine/core/format.h"
#include "engine/render/sprite.h"
#include "engine/scene/template.h"
#include "flora/kinds/catalogue.h"
#include "flora/kinds/flora_models.h"
#include "framework/random_helpers.h"
#include "persistence/execution_states.h"
#include "persistence/records/flora_save_data.h"
#include "persistence/save_containers.h"
#include "ui/texts/translations.h"
#include "worlds/worlds.h"

ASSET_CLASS(FloraCombinedOption);
ASSET_CLASS(FloraCombinedOptions);

namespace {

// Up to so many draws say too little to steer by.
constexpr int kDrawsLeftToChance = 10;

}  // namespace

// The order matters. The pool is emptied first, so RefreshList counts from zero and on_discovered
// runs again for a seed that already has a discovered kind. The listeners come last, when only the
// undiscovered candidates are left to wait for.
void FloraCombinedOption::Setup() {
    ResetConditional();
    Load();
    RefreshList();
    RegisterDiscoveryListeners();
}

void FloraCombinedOption::Load() {
    CheckFlora();
    UpdateNumSpawnedTotal();
}

// Gives a reference into the save's data, so a caller that changes the count or the weight changes
// the record itself.
FloraSpawnedAnalyticsData& FloraCombinedOption::RecordOf(const FloraData* flora_data) const {
    return _user_data_world->data->flora_analytics.GetAndSaveDefault(flora_data->key);
}

// The results are dropped on purpose: asking is enough to give each candidate its record.
void FloraCombinedOption::CheckFlora() {
    for (const FloraData* candidate : list)
        RecordOf(candidate);
}

void FloraCombinedOption::RegisterDiscoveryListeners() {
    for (FloraData* candidate : list)
        if (!candidate->Discovered())
            candidate->on_discover.AddOnce(this, &FloraCombinedOption::RefreshList);
}

void FloraCombinedOption::UnregisterDiscoveryListeners() {
    for (FloraData* candidate : list)
        candidate->on_discover.Remove(this, &FloraCombinedOption::RefreshList);
}

// Only ever appends, so a kind keeps its index in valid_flora. Runs from Setup and again as the
// listener of a candidate's discovery; a kind already in the pool is passed over, so repeated
// calls do no harm.
void FloraCombinedOption::RefreshList() {
    size_t known_before = valid_flora.size();
    for (FloraData* candidate : list) {
        if (!candidate->Discovered() || std::count(valid_flora.begin(), valid_flora.end(), candidate))
            continue;
        valid_flora.push_back(candidate);
        candidate->on_discover.Remove(this, &FloraCombinedOption::RefreshList);
    }
    // With nothing new the weights still hold, and nobody needs to be told.
    if (valid_flora.size() == known_before)
        return;
    UpdateWeights();
    // Only the step from an empty pool to a filled one counts as discovering the seed; later kinds
    // just join.
    if (known_before == 0)
        OnDiscovered();
}

float FloraCombinedOption::total_weight() const {
    float total = 0;
    for (const FloraData* kind : valid_flora)
        total += kind->GetSeedWeight();
    return total;
}

// Without world data, or in a world with no list of options, the answer is no.
bool FloraCombinedOption::IsSeedActiveInWorld(const WorldData* world_data) const {
    FloraCombinedOptions* options = world_data ? world_data->gameplay_data->flora_combined_options : nullptr;
    return options && std::count(options->Value().begin(), options->Value().end(), this);
}

bool FloraCombinedOption::IsSeedActiveInCurrWorld() const {
    return IsSeedActiveInWorld(_world_container->Value());
}

const std::string& FloraCombinedOption::translated_name() const {
    return td_display_name ? td_display_name->text : display_name;
}

std::string FloraCombinedOption::GetName() const {
    std::string numeral = GetRankModifier();
    return numeral.empty() ? translated_name() : translated_name() + " " + numeral;
}

// seed_rank counts from zero, so 2 gives "III". From 8 on, and for a negative rank, which turns
// into a huge size_t, there is no numeral, and GetName leaves out the space as well.
std::string FloraCombinedOption::GetRankModifier() const {
    static constexpr std::array kNumerals{"I", "II", "III", "IV", "V", "VI", "VII", "VIII"};
    return size_t(seed_rank) < kNumerals.size() ? kNumerals[size_t(seed_rank)] : "";
}

std::string FloraCombinedOption::GetRankName() const {
    return Format("R{0}", rank->value());
}

std::string FloraCombinedOption::GetStringList() const {
    return JoinTexts(list, ", ", &FloraData::GetName);
}

FloraData* FloraCombinedOption::GetFlora() {
    if (valid_flora.empty())
        return nullptr;
    UpdateNumSpawnedTotal();
    // The balancing starts with the twelfth draw, when eleven are on record. Before that the plain
    // weights decide.
    int drawn = WeightedRandom::GetIndexWithWeightAdditive(GetWeights(_num_spawned_total > kDrawsLeftToChance));
    // An index outside the pool falls back to the first kind; the pool is known not to be empty
    // here.
    FloraData* kind = valid_flora[size_t(drawn) < valid_flora.size() ? size_t(drawn) : 0];
    int& draws = RecordOf(kind).num_items;
    // Added as a double, so the sum can't overflow an int before ToInt turns it back.
    draws = ToInt(draws + 1.0);
    UpdateNumSpawnedTotal();
    return kind;
}

std::vector<float> FloraCombinedOption::GetWeights(bool use_adjusted) {
    UpdateNumSpawnedTotal();
    std::vector<float> weights;
    for (const FloraData* kind : valid_flora) {
        const FloraSpawnedAnalyticsData& record = RecordOf(kind);
        float weight = record.weight;
        if (use_adjusted && _num_spawned_total > 0) {
            float share = float(record.num_items) / float(_num_spawned_total);
            // Twice the weight less the share of draws so far. Two kinds of weight 0.5 that came
            // up 9 and 3 times in 12 have shares of 0.75 and 0.25 and now weigh 0.25 and 0.75. At
            // 11 to 1 the first would drop to 0.083, but a quarter of its weight, 0.125, is the
            // floor, so it can still come up.
            weight = std::max(std::min(2 * weight - share, 4 * weight), weight / 4);
        }
        weights.push_back(weight);
    }
    return weights;
}

// Scales the seed weights to a sum of 1, as 3 and 1 become 0.75 and 0.25. GetWeights relies on
// this when it sets a weight against a share of draws. A new kind shrinks the others' parts, so
// all are written again.
void FloraCombinedOption::UpdateWeights() {
    float total = total_weight();
    for (const FloraData* kind : valid_flora)
        RecordOf(kind).weight = total > 0 ? kind->GetSeedWeight() / total : 0;
}

void FloraCombinedOption::UpdateNumSpawnedTotal() {
    double total = 0;
    for (const FloraData* kind : valid_flora)
        total += RecordOf(kind).num_items;
    _num_spawned_total = ToInt(total);
}

std::string FloraCombinedOption::GetOutputFromList(const std::vector<float>& weights) {
    return JoinTexts(weights, "", [](float weight) { return Format("{0}, ", weight); });
}

// Lists all the records in the save, not just those of this seed's candidates.
void FloraCombinedOption::OutputDict() const {
    std::string lines;
    for (const auto& [kind, record] : _user_data_world->data->flora_analytics.Value())
        lines += Format("{0} items: {1}; merged: {2} planted: {3} weight: {4}\n", kind, record.num_items,
                        record.num_merged, record.num_planted, record.weight);
    Log::Message(lines);
}

void FloraCombinedOption::UpdateModelKey() {
    _model_key = model->name();
}

// An exact name wins over one that merely contains the key; otherwise "seed_big" could be taken
// for "seed" by standing earlier in the list. Without a match the present model stays.
void FloraCombinedOption::UpdateModelFromList(const std::vector<const Template*>& models) {
    auto found = std::find_if(models.begin(), models.end(), [&](auto* each) { return each->name() == _model_key; });
    if (found == models.end())
        found = std::find_if(models.begin(), models.end(),
                             [&](auto* each) { return each->name().find(_model_key) != std::string::npos; });
    if (found != models.end())
        model = *found;
}

void FloraCombinedOption::ResetUnconditional() {
    on_discovered.Clear();
    UnregisterDiscoveryListeners();
}

// Leaves the subscribers of on_discovered in place, unlike ResetUnconditional, so they still hear
// the discovery that Setup finds afterwards.
void FloraCombinedOption::ResetConditional() {
    valid_flora.clear();
    _num_spawned_total = 0;
}

void FloraCombinedOption::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("display_name", display_name);
    field.Optional("td_display_name", td_display_name);
    field("key", key);
    field("list", list);
    field("num_required_to_plant", num_required_to_plant);
    field("rank", rank);
    field("seed_rank", seed_rank);
    field("model", model);
    field("_model_key", _model_key);
    field("icon", icon);
    field("_user_data_world", _user_data_world);
    field("_world_container", _world_container);
}

void FloraCombinedOptions::UpdateModels() {
    if (!_seed_models)
        return;
    for (FloraCombinedOption* option : Value())
        option->UpdateModelFromList(_seed_models->Value());
}

void FloraCombinedOptions::Fields(FieldList& field) {
    SharedAssetList::Fields(field);
    field.Optional("_seed_models", _seed_models);
}

// Setup reads the save's records and the discoveries, so it is tied to the execution state instead
// of running at once.
void FloraCombinedManager::Started() {
    _execution_state->HasCompleted(name(), {this, &FloraCombinedManager::SetupCombinedFlora});
}

void FloraCombinedManager::SetupCombinedFlora() {
    for (FloraCombinedOption* option : _flora_combined_options->Value())
        option->Setup();
}

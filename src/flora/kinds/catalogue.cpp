/*
 * Answers questions about species, lines and kinds, and keeps track of which kinds the player has
 * discovered. A kind takes its name and looks from its species, and reaches the shared channels
 * and items through its line, so those links must be set before use. Discover is the path for
 * news: it sets the flag, runs the listeners and may raise a notification, while Load sets the
 * flag without any of that. ClearAndSetupMergePossibilities has to run before CanFullfillRecipe
 * can find a recipe.
 */
#include "flora/kinds/catalogue.h"

#include <algorithm>

#include "boosts/rested_xp.h"
#include "economy/currency.h"
#include "flora/merging/recipes.h"
#include "flora_screens/showcase_request.h"
#include "framework/event_channels.h"
#include "inventory/items.h"
#include "inventory/items_reference.h"
#include "inventory/loot.h"
#include "persistence/save_containers.h"
#include "ui/messages/reward_alerts.h"
#include "ui/texts/translations.h"
#include "worlds/skins.h"
#include "worlds/talents.h"

namespace {

// "Tulip" and "III" give "Tulip III". An empty numeral gives the bare name, with no space left at
// its end.
std::string WithNumeral(const std::string& name, const std::string& numeral) {
    return numeral.empty() ? name : name + " " + numeral;
}

// The rank is a zero-based index into the texts. A negative rank, or one past the end, gives an
// empty string instead of reading outside the list: with three texts, rank 3 gives "".
std::string ForRank(int rank, std::initializer_list<const char*> texts) {
    return rank >= 0 && rank < int(texts.size()) ? texts.begin()[rank] : "";
}

// Keeps the order in which the requirements first appear: the lists {a, b} and {b, c} give a, b,
// c. Pointers are compared, so two separate requirements with equal contents both stay.
std::vector<Requirement*> EachOnce(const std::vector<RequirementDatas*>& lists) {
    std::vector<Requirement*> all;
    for (const RequirementDatas* list : lists) {
        if (!list) {
            // An empty slot in the asset is logged and passed over, so the other lists still
            // count.
            Log::Message("A list of ingredients is missing");
            continue;
        }
        for (Requirement* requirement : list->Value())
            if (std::find(all.begin(), all.end(), requirement) == all.end())
                all.push_back(requirement);
    }
    return all;
}

// Save and Load both build the key here, which keeps them in step. It is made from name() and not
// from the key field, so a kind whose name() changes no longer finds what was saved under the old
// one.
std::string DiscoveredKey(const FloraData& kind) {
    return kind.name() + "_discovered";
}

}  // namespace

// --- Species

std::string FloraType::translated_name() const {
    return TextOr(td_display_name, display_name);
}

std::string FloraType::translated_mystery_name() const {
    return TextOr(td_mystery_name, mystery_name);
}

std::string FloraType::translated_description() const {
    return TextOr(td_description, description);
}

std::string FloraType::GetName() const {
    return WithNumeral(translated_name(), GetRankModifier());
}

std::string FloraType::GetNameMystery() const {
    return WithNumeral(translated_mystery_name(), GetRankModifier());
}

// Rank 0 gives nothing and rank 2 gives "III". The eight texts cover ranks 0 to 7; any other rank
// gives an empty string, and the name then stands without a numeral.
std::string FloraType::GetRankModifier() const {
    return ForRank(rank, {"", "II", "III", "IV", "V", "VI", "VII", "VIII"});
}

// Uses the same index as GetRankModifier. Rank 0 and ranks outside the list give an empty string,
// so a caller must be ready for no colour at all. The last two ranks share one.
std::string FloraType::GetColorModifier() const {
    return ForRank(rank, {"", "#22B617", "#0070FF", "#A335EE", "#FF8000", "#E6CC80", "#A3C4BC", "#A3C4BC"});
}

// The override is used only when there is no skin manager; with one, it is ignored even if it is
// set.
Sprite* FloraType::icon() const {
    return model_manager ? model_manager->default_icon() : icon_override;
}

// With a skin manager, the current skin data is dereferenced unchecked, so the manager must have
// one to give.
Sprite* FloraType::current_icon() const {
    return model_manager ? model_manager->GetCurrentSkinData()->GetIcon() : icon_override;
}

// Null for a species without a skin manager, since there is no override for the model as there is
// for the icon.
const Template* FloraType::GetModel() const {
    return model_manager ? model_manager->GetCurrentModel() : nullptr;
}

void FloraType::Fields(FieldList& field) {
    field("display_name", display_name);
    field("mystery_name", mystery_name);
    field("_key", _key);
    field("description", description);
    field.Optional("td_display_name", td_display_name);
    field.Optional("td_mystery_name", td_mystery_name);
    field.Optional("td_description", td_description);
    field("rank", rank);
    field.Optional("icon_override", icon_override);
    field("resource_type", resource_type);
    field.Optional("production_type", production_type);
    field("particle_effect_data_templates", particle_effect_data_templates);
    field.Optional("model_manager", model_manager);
}

// --- Lines

void FloraDataValueRanges::Fields(FieldList& field) {
    field("production_modifier", production_modifier);
    field("value_modifier", value_modifier);
    field("production_intervals", production_intervals);
    field("value_ranges", value_ranges);
}

std::string FloraLine::translated_name() const {
    return TextOr(td_display_name, display_name);
}

// The higher display_order sorts first: 5 against 3 gives 0 - 1 = -1. Equal orders give 0, and a
// missing other gives 1, which puts this line after it. Comparing instead of subtracting the
// orders means that no pair of values can overflow.
int FloraLine::CompareTo(const FloraLine* other) const {
    return other ? (display_order < other->display_order) - (display_order > other->display_order) : 1;
}

int FloraLine::NumFlora() const {
    return int(flora_datas->Value().size());
}

// Counted afresh on every call, so it follows Discover, Load and UnDiscover without any upkeep.
// The line must have its flora_datas.
int FloraLine::NumFloraDiscovered() const {
    return int(std::ranges::count_if(flora_datas->Value(), &FloraData::Discovered));
}

std::vector<Requirement*> FloraLine::GetQuestIngredients() const {
    return EachOnce(quest_ingredients);
}

std::vector<Requirement*> FloraLine::GetMergeIngredients() const {
    return EachOnce(merge_requirement_datas);
}

void FloraLine::Fields(FieldList& field) {
    field("display_name", display_name);
    field("mystery_name", mystery_name);
    field("key", key);
    field("icon", icon);
    field("color", color);
    field("display_order", display_order);
    field("flora_data_generic", flora_data_generic);
    field.Optional("flora_data_value_ranges", flora_data_value_ranges);
    field("quest_ingredients", quest_ingredients);
    field("quest_patterns", quest_patterns);
    field("merge_requirement_datas", merge_requirement_datas);
    field.Optional("flora_requirement_datas", flora_requirement_datas);
    field("all", all);
    field("flora_datas", flora_datas);
    field.Optional("td_display_name", td_display_name);
    field("seed_weight", seed_weight);
    field("is_weed", is_weed);
    field.Optional("active_in_world", active_in_world);
}

// --- Kinds

std::string FloraData::GetName() const {
    // Both names carry the numeral, so the rank of an undiscovered kind can still be read from its
    // mystery name.
    return _discovered ? flora_type->GetName() : flora_type->GetNameMystery();
}

// Unlike GetRankModifier, this gives "I" for rank 0, and it has texts for three ranks only: rank 2
// gives "III", rank 3 an empty string. The rank is the species' number, not the value of the
// FloraRank.
std::string FloraData::GetRomanRank() const {
    return ForRank(flora_type->rank, {"I", "II", "III"});
}

IngredientType* FloraData::ingredient_type() const {
    return line->flora_data_generic->ingredient_type;
}

// The seed isn't held by the kind but looked up by its key, so the key must match the one under
// which the item was registered. The line, its shared data and the seed list must all be set.
Item* FloraData::item() const {
    return line->flora_data_generic->items_runtime_seed_specific->Get(key);
}

// Null when the lookup gives nothing and also when the item found isn't an ItemFlora.
ItemFlora* FloraData::item_flora() const {
    return dynamic_cast<ItemFlora*>(line->flora_data_generic->items_runtime_flora->Get(key));
}

// The bonus is a factor, not an addition: 1000 with a bonus of 1.2 gives 1200. A rank without
// talent data leaves the number as it is.
float FloraData::GetAdjustedXPPerProduction() const {
    return talent_data() ? xp_per_production * talent_data()->GetBonus() : xp_per_production;
}

std::vector<Loot> FloraData::GetLoot(int count, int max_group_size, bool is_guaranteed) const {
    return rank->GetLoot(count, max_group_size, is_guaranteed);
}

// The answer comes from the gathered list and not from the recipe itself. That list starts empty,
// so before the setup in FloraDatas the result is false for every recipe.
bool FloraData::CanFullfillRecipe(const MergeRecipe* recipe) const {
    return std::ranges::find(merge_possibilites, recipe) != merge_possibilites.end();
}

// A kind without a recipe has nothing to wait for and counts as true. ResearchShowRequirementsMet
// relies on this.
bool FloraData::AnyPrerequisitesAreDiscovered() const {
    return !recipe_to_create || recipe_to_create->AnyPrerequisitesDiscovered();
}

void FloraData::Discover(bool silent) {
    // The flag is set before the listeners run. A listener that asks Discovered() sees true, and
    // one that calls Discover again on this kind returns here instead of going round in a loop.
    if (std::exchange(_discovered, true))
        return;
    // Runs for a silent discovery too; silent only holds back the notification below.
    on_discover.Run();
    if (!silent)
        line->flora_data_generic->ShowDiscoveredNotification(this);
}

void FloraData::DiscoverWithAnimation() {
    // Raised without a look at the flag, so a caller that doesn't want the animation for a known
    // kind has to check first. For a new kind, Discovered() is still false at this moment.
    line->flora_data_generic->show_flora_rotation->Raise(
        name(), FloraRotationAnimationData::Builder().WithSpecificFlora(this).IsDiscovery().Build());
    Discover(false);
}

// True when there are no requirements, as all_of is for an empty list.
bool FloraData::ResearchRequirementsMet() const {
    return std::ranges::all_of(research_requirements, &FloraData::Discovered);
}

// Looser than ResearchRequirementsMet, where every requirement must be discovered: here one is
// enough. A kind without a recipe of its own goes a step further and also accepts an undiscovered
// requirement whose own prerequisites are partly known. If that requirement has no recipe either,
// it passes at once.
bool FloraData::ResearchShowRequirementsMet() const {
    return research_requirements.empty() || std::ranges::any_of(research_requirements, [this](const FloraData* asked) {
               return asked->Discovered() || (!recipe_to_create && asked->AnyPrerequisitesAreDiscovered());
           });
}

bool FloraData::CanPayResearchCost() const {
    return !research_costs.empty() && CanPayAll(research_costs);
}

// Pays entry by entry in list order and checks nothing, so CanPayResearchCost should be asked
// first. A kind without costs pays nothing here, although CanPayResearchCost is false for it.
void FloraData::PayResearchCost() const {
    for (const CostCount& cost : research_costs)
        cost.Pay();
}

std::vector<CostCount> FloraData::GetResearchCosts() const {
    std::vector<CostCount> costs;
    for (const CostCount& cost : research_costs) {
        auto is_the_same = [&](const CostCount& other) {
            // All three parts must match. The same cost and requirement with counts of 3 and 5 are
            // two entries, and both stay.
            return other.cost == cost.cost && other.requirement == cost.requirement && other.count == cost.count;
        };
        if (std::ranges::none_of(costs, is_the_same))
            costs.push_back(cost);
    }
    return costs;
}

// The flag _discovered and the list merge_possibilites are left out on purpose of state: the first
// goes through Save and Load of FloraDatas, the second is gathered again by its setup.
void FloraData::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("key", key);
    field("flora_type", flora_type);
    field("rank", rank);
    field("line", line);
    field("production_intervals", production_intervals);
    field("value_ranges", value_ranges);
    field("times_to_produce_before_tending", times_to_produce_before_tending);
    field("times_to_produce_before_mature", times_to_produce_before_mature);
    field("xp_per_production", xp_per_production);
    field.Optional("requirement_data", requirement_data);
    field("start_discovered", start_discovered);
    field("directly_plantable", directly_plantable);
    field("require_discovery_for_merge", require_discovery_for_merge);
    field("blackout_when_not_discovered", blackout_when_not_discovered);
    field.Optional("recipe_to_create", recipe_to_create);
    field("research_requirements", research_requirements);
    field("research_conditions", research_conditions);
    field("research_costs", research_costs);
    field.Optional("research_quest", research_quest);
    field("num_to_grant_on_discovery", num_to_grant_on_discovery);
    field("research_building_level_required", research_building_level_required);
}

// Goes through the list from the front, so if two kinds shared a key the first would be found.
FloraData* FloraDatas::Find(std::string_view key) const {
    auto found = std::ranges::find(Value(), key, &FloraData::key);
    return found == Value().end() ? nullptr : *found;
}

// Undiscovered kinds are written too, as false. Without that entry, a kind with start_discovered
// that had been undiscovered would come back as known on the next Load.
void FloraDatas::Save() {
    for (const FloraData* kind : Value())
        _current_user_data_world->data->bools.Set(DiscoveredKey(*kind), kind->Discovered());
}

void FloraDatas::Load() {
    // start_discovered is the fallback for a kind with no saved entry, such as one added after the
    // save was made. LoadDiscovered keeps on_discover from running for things the player found
    // long ago.
    for (FloraData* kind : Value())
        kind->LoadDiscovered(_current_user_data_world->data->bools.Get(DiscoveredKey(*kind), kind->start_discovered));
}

void FloraDatas::ClearAndSetupMergePossibilities(bool save) {
    // All lists are emptied before the first recipe is set up. In a single loop, a kind later in
    // the list could lose what an earlier recipe had just entered for it.
    for (FloraData* kind : Value())
        kind->merge_possibilites.clear();
    for (FloraData* kind : Value()) {
        if (!kind->recipe_to_create)
            continue;
        // Setup comes before the save, so that the asset is written with its result.
        kind->recipe_to_create->Setup();
        if (save)
            Assets::Save(*kind->recipe_to_create);
    }
}

void FloraDatas::Fields(FieldList& field) {
    SharedAssetList::Fields(field);
    field("_current_user_data_world", _current_user_data_world);
    field.Optional("_external_data", _external_data);
    field.Optional("_qsd_seconds", _qsd_seconds);
}

// --- What all share

void FloraDataGeneric::ShowDiscoveredNotification(const FloraData* flora_data) {
    const FloraType& species = *flora_data->flora_type;
    // Takes the name from the species and not from the kind, so the real name shows whatever the
    // flag says. The same name is put into both texts, and both translations must be set.
    show_notification->Raise(name(),
                             RewardAlertInfo(Format(td_discovered->text, species.GetName()),
                                             Format(td_discovered_details->text, species.GetName()), species.icon()));
}

// The checks run from left to right, so without a rested bonus nothing is dereferenced. Enough is
// asked about 1 and not about the value: with 1 left, a boost of 5 still goes on to Purchase,
// whose answer is then the result.
bool FloraDataGeneric::TryToBoost(float value) {
    return _rested_xp && _rested_xp->currency()->Enough(1) && _rested_xp->currency()->Purchase(double(value), true);
}

// Unlike TryToBoost, this doesn't check _rested_xp. Ask for the rate only where the bonus is known
// to be set, for instance after TryToBoost has returned true.
float FloraDataGeneric::rested_xp_maturity_boost_rate() const {
    return _rested_xp->flora_maturity_boost_rate;
}

// The same condition holds here: _rested_xp must be set.
float FloraDataGeneric::rested_xp_production_boost_rate() const {
    return _rested_xp->flora_production_boost_rate;
}

void FloraDataGeneric::Fields(FieldList& field) {
    field("_user_data_world_container", _user_data_world_container);
    field("lumens", lumens);
    field("spawn_flora_merged", spawn_flora_merged);
    field("show_notification", show_notification);
    field("spawn_loot", spawn_loot);
    field("show_flora_rotation", show_flora_rotation);
    field("flora_tended_string", flora_tended_string);
    field("flora_rediscovered_string", flora_rediscovered_string);
    field("flora_discovered_string", flora_discovered_string);
    field("flora_matured_string", flora_matured_string);
    field("weed_interaction", weed_interaction);
    field("weed_removed_string", weed_removed_string);
    field("flora_matured", flora_matured);
    field("flora_depleted", flora_depleted);
    field("flora_tended", flora_tended);
    field("weed_removed", weed_removed);
    field("flora_discovered_manual", flora_discovered_manual);
    field("wild_flora_interaction", wild_flora_interaction);
    field("effect_flora_wild", effect_flora_wild);
    field("effect_flora_tending", effect_flora_tending);
    field("effect_flora_discovery", effect_flora_discovery);
    field("effect_npc_dig", effect_npc_dig);
    field("merge_sound", merge_sound);
    field("flora_discover_sound", flora_discover_sound);
    field("weed_removal_sound", weed_removal_sound);
    field("sound_digging", sound_digging);
    field("animation_index_tend", animation_index_tend);
    field("animation_index_shovel", animation_index_shovel);
    field("animation_index_discover", animation_index_discover);
    field.Optional("weeding_minigame", weeding_minigame);
    field.Optional("items_runtime_flora", items_runtime_flora);
    field.Optional("items_runtime_seed_specific", items_runtime_seed_specific);
    field("tilled_plot_layer_mask", tilled_plot_layer_mask);
    field("lumen_production_boost", lumen_production_boost);
    field.Optional("early_game_maturity_boost_rate", early_game_maturity_boost_rate);
    field.Optional("lumen_talent_data", lumen_talent_data);
    field("max_loot_group_size", max_loot_group_size);
    field("td_discovered", td_discovered);
    field("td_discovered_details", td_discovered_details);
    field("ingredient_type", ingredient_type);
    // Without it TryToBoost returns false, so shared data with no rested bonus still works as long
    // as the two rates aren't asked for.
    field.Optional("_rested_xp", _rested_xp);
}

ASSET_CLASS(FloraData);
ASSET_CLASS(FloraDataGeneric);
ASSET_CLASS(FloraDatas);
ASSET_CLASS(FloraDataValueRanges);
ASSET_CLASS(FloraLine);
ASSET_CLASS(FloraLines);
ASSET_CLASS(FloraType);

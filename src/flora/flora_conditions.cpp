/*
 * Answers whether requirements about plants and tilled plots are met, puts them into words and
 * hooks up the events that may change the answer. The counting conditions walk a shared list
 * afresh at each question, so no tally is kept here that could go stale. FloraCountCondition holds
 * the common course of a plant count and leaves it to the derived conditions which requirements
 * they understand and which plants they count. The discovery conditions look at no list: they
 * resolve the requirement to a kind, a rank or a seed's option and ask that, and one that resolves
 * to nothing counts as not met.
 */
#include "flora/flora_conditions.h"

#include "flora/flora_rules.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora/soil/plots.h"
#include "flora/soil/seed_options.h"
#include "inventory/item_rules.h"
#include "inventory/items.h"
#include "ui/texts/translations.h"

namespace {

// None for whatever is no random seed.
FloraCombinedOption* OptionOf(Item* item) {
    // A null item comes out of the cast as null too, so callers can pass on what they looked up
    // without testing it first.
    auto* seed = dynamic_cast<ItemSeedRandom*>(item);
    return seed ? seed->flora_combined_option : nullptr;
}

}  // namespace

bool FloraCountCondition::IsMet(Requirement* requirement, float count) const {
    if (!list_to_check) {
        Log::Warning(name() + " Condition list is null", this);
        return false;
    }
    // Must come before the count, since CountFlora takes for granted that the requirement is of
    // its own sort.
    if (!Understands(requirement))
        return false;
    const float plants = float(CountFlora(requirement));
    // Only the exact comparison rounds the goal. With a count of 2.6, exactly 3 plants are needed;
    // without is_exactly the raw 2.6 is compared, which 3 or more plants reach.
    return is_exactly ? plants == std::nearbyint(count) : plants >= count;
}

std::string FloraCountCondition::GetDescription(Requirement* requirement, float count) const {
    if (!Understands(requirement))
        return {};
    return Format("{0}: {1} {2}{3}", action_text(), count, NameOf(requirement), MatureSuffix());
}

bool FloraCountCondition::Watch(Requirement* requirement, float count, ConditionWatch& watch) const {
    // The test comes first so that a requirement this condition cannot count never gets as far as
    // listening to the list.
    return Understands(requirement) && ConditionSharedObservableList::Watch(requirement, count, watch);
}

bool FloraCountCondition::IsPlantedAndRipeEnough(const FloraController& plant) const {
    // Wild plants never count here, however ripe; ripeness matters only if matured_flora_only is
    // set.
    return !plant.is_wild && (!matured_flora_only || plant.IsMature());
}

std::string FloraCountCondition::MatureSuffix() const {
    return matured_flora_only ? " (" + TextOr(_td_mature) + ")" : "";
}

void FloraCountCondition::Fields(FieldList& field) {
    ListFields<SharedFloraControllers>(field);
    field("matured_flora_only", matured_flora_only);
    field("is_exactly", is_exactly);
    field.Optional("_td_mature", _td_mature);
}

bool ConditionFloraCount::Understands(Requirement* requirement) const {
    return dynamic_cast<RequirementFlora*>(requirement);
}

std::string ConditionFloraCount::NameOf(Requirement* requirement) const {
    // A requirement that stands for no single kind is named by the general text instead.
    return FloraKindOf(requirement) ? requirement->GetName() : TextOr(_td_flora);
}

int ConditionFloraCount::CountFlora(Requirement* requirement) const {
    // The "any" requirement is recognised by identity, before a kind is looked up. The null test
    // keeps a missing requirement from matching an unset requirement_flora_any. This branch
    // ignores wild_only and counts planted flora of all kinds.
    if (requirement && requirement == requirement_flora_any)
        return CountThat([&](const FloraController& plant) { return IsPlantedAndRipeEnough(plant); });
    const FloraData* kind = FloraKindOf(requirement);
    return CountThat([&](const FloraController& plant) {
        // With wild_only the ripeness test is skipped as well: wild plants of the kind count at
        // any stage, even if matured_flora_only is set.
        return plant.flora_data == kind && (wild_only ? plant.is_wild : IsPlantedAndRipeEnough(plant));
    });
}

void ConditionFloraCount::Fields(FieldList& field) {
    FloraCountCondition::Fields(field);
    field("requirement_flora_any", requirement_flora_any);
    field("wild_only", wild_only);
    field.Optional("_td_flora", _td_flora);
}

bool ConditionFloraRankCount::Understands(Requirement* requirement) const {
    return FloraRankOf(requirement);
}

int ConditionFloraRankCount::CountFlora(Requirement* requirement) const {
    const FloraRank* rank = FloraRankOf(requirement);
    return CountThat(
        [&](const FloraController& plant) { return plant.flora_data->rank == rank && IsPlantedAndRipeEnough(plant); });
}

std::string ConditionFloraRankCount::ProgressText(Requirement* requirement, float count) const {
    if (!Understands(requirement))
        return {};
    return Format("{0} {1} / {2} {3}{4}", action_text(), ProgressToGoal(requirement, count), Goal(requirement, count),
                  NameOf(requirement), MatureSuffix());
}

bool ConditionFloraValue::IsMet(Requirement* requirement, float count) const {
    // The goal is a total value, not a number of plants: three plants of a kind with rank value 4
    // make 12, which meets a count of 12 but not 13.
    return float(Progress(requirement, count)) >= count;
}

int ConditionFloraValue::Progress(Requirement* requirement, float) const {
    const FloraData* kind = FloraKindOf(requirement);
    const int plants =
        CountThat([&](const FloraController& plant) { return plant.flora_data == kind && !plant.is_wild; });
    // The kind is read only once a plant of it was found, so a requirement without a kind gives 0
    // when nothing matches.
    return plants > 0 ? plants * kind->rank_value() : 0;
}

void ConditionFloraValue::Fields(FieldList& field) {
    ListFields<SharedFloraControllers>(field);
}

bool ConditionFloraDiscovered::IsMet(Requirement* requirement, float) const {
    const FloraData* kind = FloraKindOf(requirement);
    return kind && kind->Discovered();
}

std::string ConditionFloraDiscovered::GetDescription(Requirement* requirement, float) const {
    const FloraData* kind = FloraKindOf(requirement);
    return kind ? action_text() + " " + kind->flora_type->GetNameMystery() : "";
}

bool ConditionFloraDiscovered::Watch(Requirement* requirement, float, ConditionWatch& watch) const {
    FloraData* kind = FloraKindOf(requirement);
    return kind && watch.Hear(kind->on_discover);
}

bool ConditionFloraUndiscovered::IsMet(Requirement* requirement, float) const {
    const FloraData* kind = FloraKindOf(requirement);
    // Not the plain opposite of ConditionFloraDiscovered: without a kind, both are false.
    return kind && !kind->Discovered();
}

// Hands back an empty callback and leaves both given ones unused, so this condition can be asked
// through IsMet but never reports a change by itself.
Callback<> ConditionFloraUndiscovered::SetupTrigger(Requirement*, float, Callback<>, Callback<>) const {
    Log::Warning(name() + " SetupTrigger not possible for ConditionFloraUndiscovered", this);
    return {};
}

bool ConditionFloraRankDiscovered::IsMet(Requirement* requirement, float) const {
    const FloraRank* rank = FloraRankOf(requirement);
    return rank && rank->IsDiscovered();
}

std::string ConditionFloraRankDiscovered::GetDescription(Requirement* requirement, float) const {
    const FloraRank* rank = FloraRankOf(requirement);
    return rank ? action_text() + " " + rank->GetName() : "";
}

bool ConditionFloraRankDiscovered::Watch(Requirement* requirement, float, ConditionWatch& watch) const {
    const FloraRank* rank = FloraRankOf(requirement);
    if (!rank)
        return false;
    // IsMet asks the rank, but the event comes from the option of the rank's random seed. A rank
    // whose seed has no such option cannot be watched, which is logged; a requirement without a
    // rank is turned down silently above.
    if (FloraCombinedOption* option = OptionOf(rank->random_seed()))
        return watch.Hear(option->on_discovered);
    Log::Warning(name() + " Can't setup trigger for ConditionFloraRankDiscovered", this);
    return false;
}

bool ConditionFloraCombinedOptionDiscovered::IsMet(Requirement* requirement, float) const {
    const FloraCombinedOption* option = OptionOf(ItemOf(requirement));
    return option && int(option->valid_flora.size()) >= option->num_required_to_plant;
}

int ConditionFloraCombinedOptionDiscovered::Progress(Requirement* requirement, float) const {
    const FloraCombinedOption* option = OptionOf(ItemOf(requirement));
    // All or nothing: 1 once the option is discovered, otherwise 0, with no steps between.
    return option && option->is_discovered();
}

std::string ConditionFloraCombinedOptionDiscovered::GetDescription(Requirement* requirement, float) const {
    const FloraCombinedOption* option = OptionOf(ItemOf(requirement));
    if (!option)
        return {};
    // Shows how many are still lacking, not the goal: with 5 required and 2 valid so far, it says
    // 3.
    return Format("{0} {1} {2}", action_text(), option->num_required_to_plant - int(option->valid_flora.size()),
                  option->GetRankName());
}

int ConditionTilledPlotCount::CountTilledPlots() const {
    return CountThat([&](const TilledPlotController& plot) {
        // Each flag adds a demand of its own, and one that is off lets every plot through. With
        // both on, only plots that are fully tilled and still empty count; with both off, the
        // whole list does.
        return (!require_plots_to_be_finished_tilling || plot.tilled()) &&
               (!require_plots_to_be_unoccupied || !plot.occupied());
    });
}

void ConditionTilledPlotCount::Fields(FieldList& field) {
    ListFields<TilledPlotControllers>(field);
    field("require_plots_to_be_finished_tilling", require_plots_to_be_finished_tilling);
    field("require_plots_to_be_unoccupied", require_plots_to_be_unoccupied);
}

ASSET_CLASS(ConditionFloraCount);
ASSET_CLASS(ConditionFloraRankCount);
ASSET_CLASS(ConditionFloraValue);
ASSET_CLASS(ConditionFloraDiscovered);
ASSET_CLASS(ConditionFloraUndiscovered);
ASSET_CLASS(ConditionFloraRankDiscovered);
ASSET_CLASS(ConditionFloraCombinedOptionDiscovered);
ASSET_CLASS(ConditionTilledPlotCount);

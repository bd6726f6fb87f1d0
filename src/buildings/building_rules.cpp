/*
 * Answers goals about buildings by reading lists of the buildings that stand. For counts and
 * levels, Progress turns the requirement into a number, IsMet compares it with the wanted count,
 * and the texts are built from the same requirement. A requirement that is not a
 * RequirementBuilding is unmet, with progress 0 and empty texts. Watch names the events after
 * which a waiting goal has to be asked again. The lumen condition stands apart: it ignores
 * requirement and count and joins three tests that can be switched off.
 */
#include "buildings/building_rules.h"

#include "buildings/storage.h"
#include "economy/currency.h"
#include "texts/rules.h"
#include "ui/texts/translations.h"

namespace {

// Gives null for a null requirement as well as for one of another class, so callers test the
// result before using it.
const RequirementBuilding* AsBuilding(const Requirement* requirement) {
    return dynamic_cast<const RequirementBuilding*>(requirement);
}

// Compares the types that the data point to, not the data themselves, so two BuildingData that
// share a type count as one kind. Missing data on either side is no match.
bool IsOfKind(const BuildableObject& building, const BuildingData* data) {
    return data && building.building_data && building.building_data->type == data->type;
}

// With 3 wanted, 4 passes as a minimum but fails when exactly is set.
bool Reaches(int number, int wanted, bool exactly) {
    return exactly ? number == wanted : number >= wanted;
}

}  // namespace

// Empty when no building is named. The conditions' texts take their word for that case from NameOf
// instead.
std::string RequirementBuilding::GetName() const {
    return building_data ? building_data->GetName() : "";
}

// The building's own icon goes first; the requirement's icon field serves only where no building
// is named.
Sprite* RequirementBuilding::Icon() const {
    return building_data ? building_data->GetIcon() : icon;
}

void RequirementBuilding::Fields(FieldList& field) {
    Requirement::Fields(field);
    field.Optional("building_data", building_data);
}

// The cast is tested before the number because Progress gives 0 for a foreign requirement, and
// that 0 would satisfy a count of 0.
bool BuildingCondition::IsMet(Requirement* requirement, float count) const {
    return AsBuilding(requirement) && float(Progress(requirement, count)) >= count;
}

// Building data that is present must have a type, as it is followed here without a check.
std::string BuildingCondition::NameOf(const RequirementBuilding& requirement) const {
    return requirement.building_data ? requirement.building_data->type->translated_name() : TextOr(td_buildings);
}

void BuildingCondition::Fields(FieldList& field) {
    ListFields<BuildableObjects>(field);
    field.Optional("td_buildings", td_buildings);
}

int ConditionBuildingCount::NumBuildings(const RequirementBuilding& requirement) const {
    const BuildingData* data = requirement.building_data;
    // Missing data has to be let through here, since IsOfKind would refuse it and the count would
    // be 0 instead of the whole list.
    return CountThat([&](const BuildableObject& building) { return !data || IsOfKind(building, data); });
}

int ConditionBuildingCount::Progress(Requirement* requirement, float) const {
    auto* building = AsBuilding(requirement);
    return building ? NumBuildings(*building) : 0;
}

std::string ConditionBuildingCount::GetDescription(Requirement* requirement, float count) const {
    auto* building = AsBuilding(requirement);
    return building ? Format("{0} {1} {2}", action_text(), count, NameOf(*building)) : "";
}

std::string ConditionBuildingCount::ProgressText(Requirement* requirement, float count) const {
    auto* building = AsBuilding(requirement);
    if (!building)
        return {};
    return Format("{0} {1}/{2} {3}", action_text(), ProgressToGoal(requirement, count), count, NameOf(*building));
}

bool ConditionBuildingCount::Watch(Requirement* requirement, float, ConditionWatch& watch) const {
    // Listening to the list is enough, because the count changes only with what the list holds,
    // not with the state of a building in it.
    return AsBuilding(requirement) && watch.Hear(list_to_check->value.Updated);
}

// The search stops at the first match in list order: with two of the kind at levels 2 and 5, in
// that order, the answer is 2. Unlike the count, a requirement without data matches nothing and
// gives 0.
int ConditionBuildingLevel::BuildingLevel(const RequirementBuilding& requirement) const {
    for (const auto& building : list_to_check->value)
        if (building && IsOfKind(*building, requirement.building_data)) {
            auto* type = dynamic_cast<const BuildingTypeUpgradeable*>(building->building_type);
            return type ? type->GetLevel() : 0;
        }
    return 0;
}

int ConditionBuildingLevel::Progress(Requirement* requirement, float) const {
    auto* building = AsBuilding(requirement);
    return building ? BuildingLevel(*building) : 0;
}

Callback<> ConditionBuildingLevel::SetupListener(Requirement* requirement, float count, Callback<> on_progress) const {
    Log::Warning(name() + " May not work ... Not Tested", this);
    return BuildingCondition::SetupListener(requirement, count, on_progress);
}

std::string ConditionBuildingLevel::GetDescription(Requirement* requirement, float count) const {
    auto* building = AsBuilding(requirement);
    return building ? Format(td_rule_level->text, action_text(), NameOf(*building), count) : "";
}

std::string ConditionBuildingLevel::ProgressText(Requirement* requirement, float count) const {
    auto* building = AsBuilding(requirement);
    if (!building)
        return {};
    return Format(td_rule_level_progress->text, action_text(), ProgressToGoal(requirement, count), count,
                  NameOf(*building));
}

bool ConditionBuildingLevel::Watch(Requirement* requirement, float, ConditionWatch& watch) const {
    auto* wanted = AsBuilding(requirement);
    if (!wanted)
        return false;
    // Each match is listened to, though BuildingLevel reads just the first one. The cast also
    // drops null entries and buildings that cannot rise. The answer is true even if nothing
    // matched.
    for (const auto& building : list_to_check->value)
        if (auto* rising = dynamic_cast<UpgradeableBuildingController*>(building.get()))
            if (rising->building_data == wanted->building_data)
                watch.Hear(rising->on_leveL_up, rising);
    return true;
}

bool ConditionLumenCapacity::IsFullEnough() const {
    // Without a maximum there is no share to compare, so such a currency passes. Reaching the
    // wanted share exactly is enough.
    return !require_percentage_of_lumen_capacity_filled || !lumen->has_max_value ||
           lumen->pct_full() >= double(percentage_of_lumen_capacity_filled);
}

bool ConditionLumenCapacity::HasEnoughJars() const {
    return !require_count_of_lumen_storage || Reaches(list_to_check->value.Count(), count_of_lumen_storage_required,
                                                      require_count_of_lumen_storage_to_be_exact);
}

bool ConditionLumenCapacity::HasEnoughUpgrades() const {
    if (!require_number_of_upgrades_on_lumen_storage)
        return true;
    // A null entry fails the test, so a single one is enough to fail the demand on all jars.
    const auto has_them = [&](const Ref<ResourceStorageController>& jar) {
        return jar && Reaches(jar->level(), count_of_upgrades_required, require_upgrades_to_be_exact);
    };
    const auto& jars = list_to_check->value;
    // With levels 1 and 3 and 2 required, the demand on one jar is met and the demand on all is
    // not. For an empty list all_of is true and any_of is false.
    return require_upgrades_on_all ? std::ranges::all_of(jars, has_them) : std::ranges::any_of(jars, has_them);
}

bool ConditionLumenCapacity::Watch(Requirement*, float, ConditionWatch& watch) const {
    // The tests read the currency, the list and the jars in it, hence three sources, whichever
    // switches are on. A Hear that returns false keeps the later ones from being called.
    return watch.Hear(lumen->on_currency_changed) && watch.Hear(list_to_check->value.Updated) &&
           watch.Hear(list_to_check->value.OnInternalItemUpdated);
}

void ConditionLumenCapacity::Fields(FieldList& field) {
    Condition::Fields(field);
    field("lumen", lumen);
    field("list_to_check", list_to_check);
    field("require_percentage_of_lumen_capacity_filled", require_percentage_of_lumen_capacity_filled);
    field("percentage_of_lumen_capacity_filled", percentage_of_lumen_capacity_filled);
    field("require_count_of_lumen_storage", require_count_of_lumen_storage);
    field("require_count_of_lumen_storage_to_be_exact", require_count_of_lumen_storage_to_be_exact);
    field("count_of_lumen_storage_required", count_of_lumen_storage_required);
    field("require_number_of_upgrades_on_lumen_storage", require_number_of_upgrades_on_lumen_storage);
    field("require_upgrades_on_all", require_upgrades_on_all);
    field("require_upgrades_to_be_exact", require_upgrades_to_be_exact);
    field("count_of_upgrades_required", count_of_upgrades_required);
}

ASSET_CLASS(RequirementBuilding);
ASSET_CLASS(ConditionBuildingCount);
ASSET_CLASS(ConditionBuildingLevel);
ASSET_CLASS(ConditionLumenCapacity);

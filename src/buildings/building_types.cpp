/*
 * Gives the kinds of buildings their texts, models, level numbers and saved state. An upgradeable
 * kind keeps its level in its combined idle attribute: loading reads the level from the world
 * container, gives the kind its own copy of the attributes and only then applies the level. Saving
 * writes that same cascade level back, and the model is chosen by it too. A kind has to be loaded
 * before its level is changed, or the change would land in the shared asset.
 */
#include "buildings/building_types.h"

#include "audio/sound.h"
#include "boosts/rested_xp.h"
#include "buildings/house.h"
#include "economy/currency.h"
#include "engine/data/asset_copies.h"
#include "engine/render/sprite.h"
#include "gridmap/terrain_objects.h"
#include "persistence/save_containers.h"
#include "ui/texts/translations.h"
#include "ui/widgets/buttons.h"

ASSET_CLASS(BuildingModel);
ASSET_CLASS(BuildingModelSingle);
ASSET_CLASS(BuildingModelRanks);
ASSET_CLASS(BuildingType);
ASSET_CLASS(BuildingTypes);
ASSET_CLASS(BaseDataTemplate);
ASSET_CLASS(BuildingTypeUpgradeable);
ASSET_CLASS(BuildingTypeHouse);
ASSET_CLASS(BuildingTypeStorage);
ASSET_CLASS(BuildingTypeIdleIncome);
ASSET_CLASS(BuildingTypeCompost);
ASSET_CLASS(BuildingTypeDailyQuest);
ASSET_CLASS(BuildingTypeFairyHouse);
ASSET_CLASS(BuildingTypeStumpHouse);
ASSET_CLASS(BuildingTypeBoost);

// --- Models by level

void BuildingModelSingle::Fields(FieldList& field) {
    field("model", model);
}

// These are read by place, not by name: the rank comes first and the model second, and swapping
// the two lines would misread the data.
void BuildingModelAtRank::Items(FieldList& item) {
    item(rank);
    item(model);
}

// Finds the last entry whose rank has been reached. With entries at 0, 3 and 6, rank 4 gets the
// model of 3, and rank 6 gets that of 6.
const Template* BuildingModelRanks::GetModel(int rank) const {
    // Taking the front of an empty list is undefined, so this case leaves early and the caller
    // gets null.
    if (model_at_ranks.empty()) {
        Log::Warning(name() + " has no models", this);
        return nullptr;
    }
    const Template* reached = model_at_ranks.front().model;
    for (const BuildingModelAtRank& entry : model_at_ranks) {
        // Stopping here relies on the ascending order: a lower rank placed after a higher one
        // would not be found.
        if (entry.rank > rank)
            break;
        reached = entry.model;
    }
    return reached;
}

void BuildingModelRanks::Fields(FieldList& field) {
    field("model_at_ranks", model_at_ranks);
}

// --- Kinds

std::string BuildingType::translated_name() const {
    return TextOr(td_name, display_name);
}

std::string BuildingType::translated_description() const {
    return TextOr(td_description, description);
}

std::string BuildingType::translated_descrption_long() const {
    return TextOr(td_description_long, description_long);
}

bool BuildingType::text_is_right_to_left() const {
    // The name's translation decides for the kind as a whole; without one the text counts as left
    // to right.
    return td_name && td_name->is_right_to_left;
}

void BuildingType::Fields(FieldList& field) {
    field("key", key);
    field("display_name", display_name);
    field("description", description);
    field("description_long", description_long);
    field.Optional("td_name", td_name);
    field.Optional("td_description", td_description);
    field.Optional("td_description_long", td_description_long);
    field("icon", icon);
    field.Optional("sound", sound);
    field("is_unique", is_unique);
    field("is_prestige_resistant", is_prestige_resistant);
    field.Optional("building_controller_upgraded", building_controller_upgraded);
    field.Optional("management_panel_shown", management_panel_shown);
    field.Optional("show_management_panel", show_management_panel);
    field.Optional("model", model);
}

void BuildingTypes::Fields(FieldList& field) {
    field("value", value);
}

void BaseDataTemplate::Fields(FieldList& field) {
    field("display_name", display_name);
    field("max_value", max_value);
    field("sell_interval", sell_interval);
    field("sell_rate", sell_rate);
    field("node_type", node_type);
    field("position", position);
    field("ia_base_purchased", ia_base_purchased);
    field("ia_base_cost", ia_base_cost);
}

// The list is a copy but its pointers are not: a change made through one of them reaches this
// kind's own attributes.
std::vector<IdleAttribute*> BuildingTypeUpgradeable::GetSubIdleAttributes() const {
    return combined_idle_attribute->sub_attributes;
}

const Template* BuildingTypeUpgradeable::GetModel() const {
    // The ranks of the models are cascade levels, the figure that Save stores, and not the numbers
    // from 1 that GetLevel gives.
    return building_model->GetModel(ia_level()->GetCascadeLevel());
}

// Searches afresh on each call, so the answer follows houses that come and go. Null when no house
// stands.
HouseBuildingController* BuildingTypeUpgradeable::GetHouseController() const {
    for (BuildableObject* building : _curr_buildable_objects->value)
        if (auto* house = dynamic_cast<HouseBuildingController*>(building))
            return house;
    return nullptr;
}

IdleAttribute* BuildingTypeUpgradeable::GetMaxUpgrade() const {
    // Reads the kind held by the placed house, whose attributes are its own, so the cap follows
    // that house's level. Null means either no house or no attribute with that key.
    if (HouseBuildingController* house = GetHouseController())
        for (IdleAttribute* attribute : house->building_type->GetSubIdleAttributes())
            if (attribute->key == max_upgrade_ia_string)
                return attribute;
    return nullptr;
}

std::pair<double, std::string> BuildingTypeUpgradeable::GetMaxUpgradeLevel() const {
    // A cap whose value is 5 gives 5 and the text about the house. An empty key, a missing house
    // and a missing attribute all end in the no-limit answer below. The
    // restrict_upgrades_based_on_house_controller switch is not looked at here.
    if (IdleAttribute* cap = max_upgrade_ia_string.empty() ? nullptr : GetMaxUpgrade())
        return {cap->curr_value(), TextOr(_td_house_upgrade_required)};
    return {9999999, TextOr(_td_no_limit)};
}

void BuildingTypeUpgradeable::Load(UserDataWorldContainer* container, const std::string& controller_key) {
    // The key joins the controller's key and the level attribute's: "a" and "b" make "a_b". It is
    // built before the attributes are copied, so the asset's own level attribute must already be
    // there.
    Load(container->data->ints.Get(LevelKey(controller_key)));
}

void BuildingTypeUpgradeable::Save(UserDataWorldContainer* container, const std::string& controller_key) const {
    container->data->ints.Set(LevelKey(controller_key), ia_level()->GetCascadeLevel());
}

void BuildingTypeUpgradeable::SavePrestige(UserDataWorldContainer* container, const std::string& controller_key) const {
    // For other kinds nothing is written, but an entry already in the container is not removed
    // either.
    if (is_prestige_resistant)
        Save(container, controller_key);
}

void BuildingTypeUpgradeable::Remove(UserDataWorldContainer* container, const std::string& controller_key) const {
    // Must use the same key as Save. An entry left behind would hand its level to a later building
    // with the same controller key.
    container->data->ints.Remove(LevelKey(controller_key));
}

void BuildingTypeUpgradeable::Load(int level_cascade) {
    // The copy has to come first: loading the level before it would raise the shared asset and
    // with it whatever else reads that.
    InstantiateDataAssets();
    combined_idle_attribute->Load(level_cascade);
}

void BuildingTypeUpgradeable::InstantiateDataAssets() {
    // The member is pointed at the copy, which then does the same for its own parts. Attribute
    // pointers fetched before this still lead to the old ones, so fetch them again afterwards.
    combined_idle_attribute = AssetCopies::For(*this, combined_idle_attribute);
    combined_idle_attribute->InstantiateDataAssets();
}

void BuildingTypeUpgradeable::Fields(FieldList& field) {
    BuildingType::Fields(field);
    field("combined_idle_attribute", combined_idle_attribute);
    field("building_model", building_model);
    field("building_button_details", building_button_details);
    field("restrict_upgrades_based_on_house_controller", restrict_upgrades_based_on_house_controller);
    field("max_upgrade_ia_string", max_upgrade_ia_string);
    field("_curr_buildable_objects", _curr_buildable_objects);
    field.Optional("_td_no_limit", _td_no_limit);
    field.Optional("_td_house_upgrade_required", _td_house_upgrade_required);
}

float BuildingTypeCompost::rested_xp_boost_rate() const {
    return _rested_xp->compost_boost_rate;
}

bool BuildingTypeCompost::TryToBoost(double value) const {
    Currency& moonlight = *_rested_xp->currency();
    // Asks for a single unit, not for the whole value, so a small stock can still boost. Without
    // that unit Purchase is not called at all.
    return moonlight.Enough(1) && moonlight.Purchase(value, true);
}

void BuildingTypeCompost::Fields(FieldList& field) {
    BuildingTypeUpgradeable::Fields(field);
    field("_rested_xp", _rested_xp);
}

void BuildingTypeBoost::Load(int level) {
    // Goes through the addresses of the members, so that the members themselves end up pointing at
    // the copies; plain pointers would change only the loop's variable. One level serves all
    // three.
    for (IdleAttribute** attribute : {&ia_boost_level, &ia_boost_bonus, &ia_boost_radius}) {
        *attribute = AssetCopies::For(*this, *attribute);
        (*attribute)->LoadCascade(level);
    }
}

void BuildingTypeBoost::Fields(FieldList& field) {
    BuildingType::Fields(field);
    field("ia_boost_level", ia_boost_level);
    field("ia_boost_bonus", ia_boost_bonus);
    field("ia_boost_radius", ia_boost_radius);
}

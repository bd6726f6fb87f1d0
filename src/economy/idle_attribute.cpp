/*
 * Moves an attribute through tiers of levels, and works out its values, prices and refunds on the
 * way. The position is a tier index plus a level within that tier; saves hold it as one number
 * that counts through all tiers, which LoadCascade splits up again. Buying pays the price at the
 * present level and then steps up, while a refund pays back the price of the level reached and
 * then steps down. The loader applies saved levels by key, and a combined attribute loads its
 * parts to one common level.
 */
#include "economy/idle_attribute.h"

#include <cmath>

#include "economy/cost.h"
#include "economy/currency.h"
#include "engine/core/rounding.h"
#include "engine/data/asset_copies.h"
#include "framework/event_channels.h"
#include "framework/value_types.h"
#include "ui/texts/translations.h"

namespace {

// Halves go to the even neighbour: 2.5 gives 2 and 3.5 gives 4. Passing through float keeps about
// seven digits, so 16777217 becomes 16777216.
double RoundedToWhole(double cost) {
    return double(RoundHalfEven(float(cost)));
}

}  // namespace

// --- Tiers

double TierAttribute::GetCostRoundedAt(int level) const {
    // The level is not limited here: curr_cost() asks for -1 at the very first level, and CostFor
    // may ask beyond the tier's end.
    return double(RoundDown(float(cost.GetCurrValueAt(level))));
}

double TierAttribute::GetValueRoundedAt(int level) const {
    return double(RoundDown(float(value.GetCurrValueAt(level))));
}

// The end is left out: from 2 to 5 adds the prices at 2, 3 and 4, which is what climbing from
// level 2 to 5 takes. Each price is rounded before it is added, so the sum matches single
// purchases at full price. An empty range costs 0.
double TierAttribute::GetCostOf(int first_level, int end_level) const {
    double sum = 0;
    for (int level = first_level; level < end_level; ++level)
        sum += GetCostRoundedAt(level);
    return sum;
}

void TierAttribute::Fields(FieldList& field) {
    field("curr_level", curr_level);
    field("max_level", max_level);
    field("value", value);
    field("cost", cost);
}

// --- Where it stands, what it is worth, what it costs

int IdleAttribute::LevelsBefore(int tier) const {
    // With tiers of 5 and 10 levels, tier 1 gives 5, and the number of tiers, 2, gives the total
    // of 15.
    int levels = 0;
    for (int i = 0; i < tier; ++i)
        levels += tier_attributes[size_t(i)].max_level;
    return levels;
}

std::optional<double> IdleAttribute::next_value() const {
    if (LevelsRemaining())
        return curr_tier().value.GetCurrValueAt(curr_tier().curr_level + 1);
    // From the last level of a tier, the next step is level 0 of the following one.
    if (TiersRemaining())
        return tier_attributes[size_t(index) + 1].value.GetCurrValueAt(0);
    return std::nullopt;
}

std::optional<double> IdleAttribute::diff_value() const {
    auto next = next_value();
    return next ? std::optional(*next - curr_value()) : std::nullopt;
}

// A bonus of 25 percent gives 1.25; with no buff the factor is 1.
double IdleAttribute::buff_value() const {
    return buff_attribute ? (buff_attribute->curr_value() + 100) / 100 : 1;
}

double IdleAttribute::LevelUpCostRounded() const {
    return RoundedToWhole(next_cost());
}

double IdleAttribute::curr_cost() const {
    // Level 3 was paid for with the price at level 2. The first level of a later tier was paid for
    // with the price at the last level of the tier before, which is what next_cost() gave there.
    if (curr_tier().curr_level > 0 || index == 0)
        return curr_tier().GetCostRoundedAt(std::max(curr_tier().curr_level, 0) - 1);
    return tier_attributes[size_t(index) - 1].GetCostAtMaxLevel();
}

double IdleAttribute::CurrCostRounded() const {
    return RoundedToWhole(curr_cost());
}

const std::string& IdleAttribute::translated_name() const {
    return _td_name ? _td_name->text : display_name;
}

const std::string& IdleAttribute::translated_description() const {
    return _td_description ? _td_description->text : description;
}

const std::string& IdleAttribute::translated_units() const {
    return _td_units ? _td_units->text : display_units;
}

// The description's translation alone decides this; without one the answer is false.
bool IdleAttribute::is_right_to_left() const {
    return _td_description && _td_description->is_right_to_left;
}

Sprite* IdleAttribute::cost_currency_icon() const {
    return _currency->type->icon;
}

// --- Moving it

void IdleAttribute::Load(int tier, int level) {
    // The index has to be set first, because curr_tier() reads it. The tier must exist; a level
    // that is too high is lowered to the tier's last one.
    index = tier;
    curr_tier().Load(level);
}

void IdleAttribute::LoadWithBaseValue(int tier, int level, float base_value) {
    Load(tier, level);
    tier_attributes.front().SetBaseValue(base_value);
}

void IdleAttribute::LoadCascade(int level) {
    if (level < 0) {
        Log::Warning(Format("{0} was saved with level {1}", key, level), this);
        level = 0;
    }
    index = 0;
    // With tiers of 5 and 10 levels, a saved 7 fills the first tier, leaves 2 and ends at level 2
    // of the second. GetCascadeLevel turns that back into 5 + 2 = 7. A number beyond all tiers
    // ends at the very last level.
    while (level > curr_tier().max_level - 1 && TiersRemaining()) {
        // Tiers passed over must stand at their last level, since GetSellValue reads the level of
        // each.
        curr_tier().curr_level = curr_tier().max_level - 1;
        level -= curr_tier().max_level;
        ++index;
    }
    curr_tier().Load(level);
}

double IdleAttribute::LoadCascadeCost(double value_to_load) {
    Load(0, 0);
    // With 30 to spend and prices of 10, 12 and 15, it climbs two levels and returns 8. Levels
    // that cost nothing are climbed even with 0. Each step goes through LevelUp, so its events are
    // raised during a load too.
    while (CanLevelUp() && value_to_load >= 0 && value_to_load >= curr_cost()) {
        value_to_load -= curr_cost();
        LevelUp();
    }
    // At the top, the rest is what the last price leaves. Step by step, a long life's earnings would take forever.
    double price = curr_cost();
    // A rest of 250 at a last price of 100 comes back as 50. The price must be above zero, as fmod
    // by zero yields not-a-number.
    if (!CanLevelUp() && price > 0 && value_to_load >= price)
        value_to_load = std::fmod(value_to_load, price);
    return value_to_load;
}

void IdleAttribute::LevelUp() {
    if (LevelsRemaining())
        ++curr_tier().curr_level;
    else
        TierUp();
    // The events come after the move, so that listeners who read the attribute find the new level.
    if (_attributed_leveled_up)
        _attributed_leveled_up->Raise(name());
    if (_attributed_leveled_up_string)
        _attributed_leveled_up_string->Raise(name(), key);
    // The pair holds the level within the tier and then the tier, not the level counted through
    // all tiers.
    if (_attributed_leveled_up_data)
        _attributed_leveled_up_data->Raise(name(), IntIntPair{curr_tier().curr_level, index});
    on_level_up.Run();
}

// Unlike LevelUp, this raises no events. At the very first level nothing changes.
void IdleAttribute::LevelDown() {
    if (curr_tier().curr_level > 0)
        --curr_tier().curr_level;
    else
        TierDown();
}

void IdleAttribute::TierUp() {
    if (!TiersRemaining())
        return;
    ++index;
    // The tier may still hold a level from an earlier climb, so it is set back to its first.
    curr_tier().curr_level = 0;
}

void IdleAttribute::TierDown() {
    if (index == 0)
        return;
    --index;
    // The total falls by exactly one: after a tier of 5 levels, level 0 of the next counts as 5,
    // and level 4 of this one as 4.
    curr_tier().curr_level = curr_tier().max_level - 1;
}

// --- Buying

bool IdleAttribute::Enough(float fraction_of_cost_ia) const {
    return _currency->Enough(next_cost() * double(fraction_of_cost_ia));
}

bool IdleAttribute::MoreThan(double value) const {
    return _currency->Enough(value);
}

bool IdleAttribute::Upgrade(float fraction_of_cost_ia) {
    // Whether there is a level left is asked first, because Purchase takes the money. At the top
    // nothing is charged.
    if (!CanLevelUp() || !_currency->Purchase(next_cost() * double(fraction_of_cost_ia)))
        return false;
    LevelUp();
    return true;
}

bool IdleAttribute::Upgrade(int times, float fraction_of_cost_ia) {
    // Each turn pays the price of the level just reached. When one fails, the levels bought before
    // it are kept.
    for (int i = 0; i < times; ++i)
        if (!Upgrade(fraction_of_cost_ia))
            return false;
    return true;
}

bool IdleAttribute::PurchaseWithoutUpgrade(int times, float fraction_of_cost_ia) {
    // The level stays where it is, so each turn pays the same price. Payments made before a
    // failure are not given back.
    for (int i = 0; i < times; ++i)
        if (!_currency->Purchase(next_cost() * double(fraction_of_cost_ia)))
            return false;
    return true;
}

double IdleAttribute::MaxCost() const {
    // Stops at the tier's last level, without the price of moving on to the next tier: at level 2
    // of 5, it adds the prices at 2 and 3.
    return curr_tier().GetCostOf(curr_tier().curr_level, curr_tier().max_level - 1);
}

double IdleAttribute::CostFor(int num) const {
    return curr_tier().GetCostOf(curr_tier().curr_level, curr_tier().curr_level + num);
}

int IdleAttribute::MaxCanPurchaseWith(double value, int num_max) const {
    // A budget of 30 against prices of 10, 12 and 15 falls to 20, 8 and then -7, so the answer is
    // 2. Money that runs out exactly still buys the level.
    for (int levels = 0; levels < num_max; ++levels) {
        value -= curr_tier().GetCostRoundedAt(curr_tier().curr_level + levels);
        if (value < 0)
            return levels;
    }
    return num_max;
}

void IdleAttribute::Refund(int num_levels, float fraction_of_cost_ia) {
    for (int i = 0; i < num_levels; ++i) {
        // Paid back before stepping down, since curr_cost() is the price of the level being given
        // up. The fraction should be the one used for buying, or the amounts won't match.
        _currency->Refund(curr_cost() * double(fraction_of_cost_ia));
        LevelDown();
    }
}

double IdleAttribute::GetSellValue() const {
    double sum = 0;
    for (int tier = index; tier >= 0; --tier)
        sum += tier_attributes[size_t(tier)].GetSellValue();
    return sum;
}

double IdleAttribute::GetSellValueMax() const {
    double sum = 0;
    // Tiers above the present one are not counted, even though this is the maximum.
    for (int tier = index; tier >= 0; --tier)
        sum += tier_attributes[size_t(tier)].GetSellValueMax();
    return sum;
}

void IdleAttribute::Fields(FieldList& field) {
    field("display_name", display_name);
    field("display_units", display_units);
    field("key", key);
    field("description", description);
    field.Optional("_td_name", _td_name);
    field.Optional("_td_description", _td_description);
    field.Optional("_td_units", _td_units);
    field("is_locked", is_locked);
    field("unlock_description", unlock_description);
    field("index", index);
    field.Optional("icon", icon);
    field("decimal_prescision_threshold", decimal_prescision_threshold);
    field("is_prestige_resistant", is_prestige_resistant);
    field("tier_attributes", tier_attributes);
    field.Optional("buff_attribute", buff_attribute);
    field("_currency", _currency);
    field.Optional("_attributed_leveled_up", _attributed_leveled_up);
    field.Optional("_attributed_leveled_up_string", _attributed_leveled_up_string);
    field.Optional("_attributed_leveled_up_data", _attributed_leveled_up_data);
    field("_log_costs_animation_curve", _log_costs_animation_curve);
    field.Optional("_options", _options);
    field("_tier_template", _tier_template);
    field("template_data", template_data);
}

// --- All of them

void IdleAttributeLoader::Load(const OrderedMap<std::string, int>& idle_attributes) {
    // Cleared first, or attributes from an earlier load would still turn up in Get.
    _dictionary.Clear();
    for (IdleAttributeList* list : lists)
        LoadList(idle_attributes, *list);
}

void IdleAttributeLoader::LoadList(const OrderedMap<std::string, int>& idle_attributes, IdleAttributeList& list) {
    for (IdleAttribute* attribute : list.Value()) {
        _dictionary[attribute->key] = attribute;
        const int* level = idle_attributes.Find(attribute->key);
        // An attribute with no saved level goes back to 0, so that it doesn't keep the level it
        // had before this load.
        attribute->LoadCascade(level ? *level : 0);
    }
}

OrderedMap<std::string, int> IdleAttributeLoader::Get(bool prestige_resistant_only) const {
    OrderedMap<std::string, int> levels;
    // Only attributes that have been loaded are known here; before the first load the result is
    // empty.
    for (const auto& [key, attribute] : _dictionary)
        if (attribute->is_prestige_resistant || !prestige_resistant_only)
            levels.Add(key, attribute->GetCascadeLevel());
    return levels;
}

void CombinedIdleAttribute::Load(int level_cascade) {
    // All parts get the same total level, and each one splits it over its own tiers.
    level->LoadCascade(level_cascade);
    for (IdleAttribute* attribute : sub_attributes)
        attribute->LoadCascade(std::max(level_cascade, 0));  // one warning is enough
}

void CombinedIdleAttribute::InstantiateDataAssets() {
    // Pointers taken from level before this call don't lead to the copy. Without
    // instantiate_sub_attributes, the parts stay shared with whoever else uses them.
    level = AssetCopies::For(*this, level);
    if (instantiate_sub_attributes)
        for (IdleAttribute*& attribute : sub_attributes)
            attribute = AssetCopies::For(*this, attribute);
}

IdleAttribute* CombinedIdleAttribute::GetIAByKey(const std::string& key) const {
    if (level->key == key)
        return level;
    for (IdleAttribute* attribute : sub_attributes)
        if (attribute->key == key)
            return attribute;
    return nullptr;
}

IdleAttribute* CombinedIdleAttribute::GetIAByKeyContains(const std::string& key) const {
    if (level->key == key)
        return level;
    // The first match in the list's order wins: "speed" finds "worker_speed" if no earlier key
    // contains it.
    for (IdleAttribute* attribute : sub_attributes)
        if (attribute->key.find(key) != std::string::npos)
            return attribute;
    return nullptr;
}

bool CombinedIdleAttribute::CanLevelUp() const {
    // The part with the fewest levels sets the limit for all. With no parts, the main level alone
    // decides.
    return level->CanLevelUp() && std::all_of(sub_attributes.begin(), sub_attributes.end(),
                                              [](IdleAttribute* attribute) { return attribute->CanLevelUp(); });
}

bool CombinedIdleAttribute::Enough() const {
    // The costs go on one bill, which is judged as a whole. Without combine_costs only the main
    // level's price counts. Whether a level is left is not asked here, but in CanLevelUp.
    Bill bill;
    bill.Add(level->currency(), level->next_cost());
    if (combine_costs)
        for (const IdleAttribute* attribute : sub_attributes)
            bill.Add(attribute->currency(), attribute->next_cost());
    return bill.Enough();
}

void CombinedIdleAttribute::Fields(FieldList& field) {
    field("combine_costs", combine_costs);
    field("level", level);
    field("instantiate_sub_attributes", instantiate_sub_attributes);
    field("sub_attributes", sub_attributes);
}

ASSET_CLASS(CombinedIdleAttribute);
ASSET_CLASS(IdleAttribute);
ASSET_CLASS(IdleAttributeList);
ASSET_CLASS(IdleAttributeLoader);
ASSET_CLASS(IdleAttributeOptions);

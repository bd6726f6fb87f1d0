// The items that stand for plants, and the lists that make them.
#include "engine/render/sprite.h"
#include "flora/kinds/catalogue.h"
#include "flora/soil/seed_options.h"
#include "inventory/items.h"
#include "inventory/items_reference.h"
#include "texts/items.h"

namespace {

// Tells the rank at a glance.
Sprite* BadgeOf(const FloraData& flora) {
    // The badge is the icon of the rank's random seed, so plants of one rank share it. A rank
    // without such a seed gives null.
    Item* seed = flora.rank->random_seed();
    return seed ? seed->GetIcon() : nullptr;
}

Sprite* IconOf(const FloraData& flora) {
    // The flora type's icon is const, while the items' icon methods return a plain pointer.
    return const_cast<Sprite*>(flora.flora_type->icon());
}

// Reports a template of the wrong type at setup, before any item is asked for. A null template is
// reported too, since the cast then gives null. It stops nothing, so the GetNew methods still test
// the type themselves.
template <class Kind>
void CheckTemplate(const ItemsRuntime& list) {
    if (!dynamic_cast<Kind*>(list._template))
        Log::Error(Format("{0} _template must be of type {1}", &list, ClassName<Kind>()), &list);
}

}  // namespace

// --- Seeds

FloraData* ItemSeed::GetFlora() {
    // For seeds that can't name a plant. ItemSeedRandom overrides it; for a seed that doesn't, the
    // caller gets a warning in the log and null.
    Log::Warning(name() + " Not implemented", this);
    return nullptr;
}

int ItemSeed::CompareTo(const Item* other) const {
    // Seeds are ordered by rank: rank 2 against rank 5 gives -3, and equal ranks give 0 whatever
    // the plant. Against an item that is no seed, the order of Item decides.
    return dynamic_cast<const ItemSeed*>(other) ? GetRank() - other->GetRank() : Item::CompareTo(other);
}

// What a random seed tells about itself comes from flora_combined_option, here and in the methods
// below. The option must be set before they are called, which ItemsRuntimeSeedRandom::GetNew does
// for the items it makes.
bool ItemSeedRandom::is_active() const {
    return flora_combined_option->IsSeedActiveInCurrWorld();
}

bool ItemSeedRandom::is_discovered() const {
    return flora_combined_option->is_discovered();
}

bool ItemSeedRandom::IsActiveInWorld(WorldData* world) const {
    return flora_combined_option->IsSeedActiveInWorld(world);
}

IdleAttribute* ItemSeedRandom::_cost_ia() const {
    // The price hangs on the rank alone, so two options of one rank cost the same.
    return flora_combined_option->rank->seed_cost();
}

std::string ItemSeedRandom::GetName() const {
    return flora_combined_option->GetName();
}

std::string ItemSeedRandom::GetDescription() const {
    // The item's own text comes first, and the option's list starts on a new line.
    return Item::GetDescription() + "\n" + flora_combined_option->GetStringList();
}

std::string ItemSeedRandom::GetSubText() const {
    // Rank 3 gives "R3".
    return Format("R{0}", GetRank());
}

Sprite* ItemSeedRandom::GetIcon() const {
    return flora_combined_option->GetIcon();
}

const Template* ItemSeedRandom::GetTemplateObject() const {
    return flora_combined_option->GetModel();
}

int ItemSeedRandom::GetRank() const {
    return flora_combined_option->rank->value();
}

FloraData* ItemSeedRandom::GetFlora() {
    FloraData* drawn = flora_combined_option->GetFlora();
    // The option may yield no plant. That is logged and null is passed on, so the caller must
    // check before planting.
    if (!drawn)
        Log::Warning(name() + " ItemUseRandomSeed null seed returned", this);
    return drawn;
}

int ItemSeedRandom::GetCompostWeight() const {
    return flora_combined_option->rank->compost_weight();
}

LootTable* ItemSeedRandom::GetLootTable() const {
    return flora_combined_option->rank->compost_loot_table();
}

void ItemSeedRandom::Fields(FieldList& field) {
    Item::Fields(field);
    field.Optional("flora_combined_option", flora_combined_option);  // a template has none
}

IdleAttribute* ItemSeedSpecific::_cost_ia() const {
    return flora_data->rank->seed_cost();
}

std::string ItemSeedSpecific::GetName() const {
    // The species comes first: "Rose" and an item called "Seed" give "Rose Seed". ItemFlora puts
    // the item's name first instead.
    return flora_data->flora_type->GetName() + " " + Item::GetName();
}

std::string ItemSeedSpecific::GetDescription() const {
    const FloraType& species = *flora_data->flora_type;
    // The translated text is a pattern, and the species name goes in where it has {0}.
    return Format(td_seed_of->text, species.GetName()) + " " + species.translated_description();
}

std::string ItemSeedSpecific::GetKey() const {
    // The plant's key is appended, so seeds with the same item key still differ by plant: "seed_"
    // and "rose" give "seed_rose".
    return key + flora_data->key;
}

Sprite* ItemSeedSpecific::GetIcon() const {
    return IconOf(*flora_data);
}

Sprite* ItemSeedSpecific::GetIconSecondary() const {
    return BadgeOf(*flora_data);
}

const Template* ItemSeedSpecific::GetTemplateObject() const {
    return flora_data->GetModel();
}

int ItemSeedSpecific::GetRank() const {
    return flora_data->rank_value();
}

int ItemSeedSpecific::GetCompostWeight() const {
    return flora_data->rank->compost_weight();
}

LootTable* ItemSeedSpecific::GetLootTable() const {
    return flora_data->rank->compost_loot_table();
}

void ItemSeedSpecific::Fields(FieldList& field) {
    Item::Fields(field);
    field.Optional("flora_data", flora_data);
}

std::string ItemSeedIdentification::GetName() const {
    // An item called "Seed" whose rank is 3 gives "Seed 3".
    return Format("{0} {1}", Item::GetName(), GetRank());
}

std::string ItemSeedIdentification::GetDescription() const {
    return Item::GetDescription() + " " + random_seed->GetName();
}

Sprite* ItemSeedIdentification::GetIcon() const {
    return random_seed->GetIcon();
}

void ItemSeedIdentification::Fields(FieldList& field) {
    Item::Fields(field);
    // Not optional, unlike the plant of a specific seed: the description and the icon are read
    // from it.
    field("random_seed", random_seed);
}

void ItemPackOfSeeds::Fields(FieldList& field) {
    Item::Fields(field);
    field("flora_combined_option", flora_combined_option);
}

// --- Dug-up plants

IdleAttribute* ItemFlora::_cost_ia() const {
    // A dug-up plant is priced like a seed of its rank, and has no price of its own.
    return flora_data->rank->seed_cost();
}

std::string ItemFlora::GetName() const {
    return Item::GetName() + " " + GetNameSimple();
}

std::string ItemFlora::GetNameSimple() const {
    // Copes with a missing plant, so GetName works on a bare template as well. The description,
    // key, icons, rank and price need flora_data to be set.
    return flora_data ? flora_data->flora_type->GetName() : "";
}

std::string ItemFlora::GetDescription() const {
    return GetName() + ". " + flora_data->flora_type->translated_description();
}

std::string ItemFlora::GetKey() const {
    // Built like the key of a specific seed, so two plants with the same item key remain apart.
    return key + flora_data->key;
}

Sprite* ItemFlora::GetIcon() const {
    return IconOf(*flora_data);
}

Sprite* ItemFlora::GetIconSecondary() const {
    return BadgeOf(*flora_data);
}

const Template* ItemFlora::GetTemplateObject() const {
    return flora_data->GetModel();
}

int ItemFlora::GetRank() const {
    return flora_data->rank_value();
}

LootTable* ItemFlora::compost_loot_table() const {
    return flora_data->rank->compost_loot_table();
}

int ItemFlora::weight() const {
    // Weight and loot in the compost both follow from the rank, as they do for seeds.
    return flora_data->rank->compost_weight();
}

void ItemFlora::Fields(FieldList& field) {
    Item::Fields(field);
    field.Optional("flora_data", flora_data);
}

ItemFlora* ItemFloraTemplate::Get(FloraData* flora_data) const {
    // The plant is set on a copy, because the template is shared: writing to it would change what
    // later copies start from. Two calls for the same plant give two separate items.
    ItemFlora* item = Assets::Copy(template_item);
    item->flora_data = flora_data;
    return item;
}

void ItemFloraTemplate::Fields(FieldList& field) {
    field("template", template_item);
}

// --- The lists that make them

FloraData* ItemsRuntimeByFlora::FloraOf(const std::string& key) const {
    std::string cleaned = key;
    // Cuts out the first occurrence, wherever it stands in the key. With a removal_key of "seed_",
    // the key "seed_rose" becomes "rose".
    if (size_t place = cleaned.find(removal_key); place != std::string::npos)
        cleaned.erase(place, removal_key.size());
    for (FloraData* flora : _valid_flora_datas->Value())
        if (flora->key == key || flora->key == cleaned)
            return flora;
    return nullptr;
}

void ItemsRuntimeByFlora::Fields(FieldList& field) {
    ItemsRuntime::Fields(field);
    field("_valid_flora_datas", _valid_flora_datas);
}

void ItemsRuntimeFlora::Setup() {
    ItemsRuntime::Setup();
    CheckTemplate<ItemFlora>(*this);
}

Item* ItemsRuntimeFlora::GetNew(const std::string& key) {
    FloraData* flora = FloraOf(key);
    // An unknown key is an ordinary answer and isn't logged, unlike the wrong template below.
    if (!flora)
        return nullptr;
    // The static_cast further down has no check of its own and rests on this one, so it must stay
    // ahead of it.
    if (!dynamic_cast<ItemFlora*>(_template)) {
        Log::Warning(name() + " GetNew null returned for " + key, this);
        return nullptr;
    }
    auto* item = static_cast<ItemFlora*>(ItemsRuntime::GetNew(key));
    // The base makes the item without a plant. It isn't fit for use until this is set, as its key,
    // icon and price depend on it.
    item->flora_data = flora;
    return item;
}

void ItemsRuntimeSeedSpecific::Setup() {
    ItemsRuntime::Setup();
    CheckTemplate<ItemSeedSpecific>(*this);
}

// Takes the same steps as ItemsRuntimeFlora::GetNew, but for seeds. Keep the two in step.
Item* ItemsRuntimeSeedSpecific::GetNew(const std::string& key) {
    FloraData* flora = FloraOf(key);
    if (!flora)
        return nullptr;
    if (!dynamic_cast<ItemSeedSpecific*>(_template)) {
        Log::Warning(name() + " GetNew null returned", this);
        return nullptr;
    }
    auto* item = static_cast<ItemSeedSpecific*>(ItemsRuntime::GetNew(key));
    item->flora_data = flora;
    return item;
}

Item* ItemsRuntimeSeedRandom::GetNew(const std::string& key) {
    for (FloraCombinedOption* option : _flora_combined_options->Value()) {
        // The whole key must match here; nothing is cut out of it first.
        if (option->key != key)
            continue;
        // The cast is tested after the item is made, so a template of another type leads to null
        // here, without a warning from this method.
        auto* item = dynamic_cast<ItemSeedRandom*>(ItemsRuntime::GetNew(key));
        if (item)
            item->flora_combined_option = option;
        // The first option with the key settles the matter, even when no item came of it.
        return item;
    }
    return nullptr;
}

void ItemsRuntimeSeedRandom::Fields(FieldList& field) {
    ItemsRuntime::Fields(field);
    field("_flora_combined_options", _flora_combined_options);
}

// ItemsRuntimeByFlora has no line here: it only lends FloraOf and its list of plants to the two
// lists that look items up by plant.
ASSET_CLASS(ItemFlora);
ASSET_CLASS(ItemFloraTemplate);
ASSET_CLASS(ItemPackOfSeeds);
ASSET_CLASS(ItemSeed);
ASSET_CLASS(ItemSeedIdentification);
ASSET_CLASS(ItemSeedRandom);
ASSET_CLASS(ItemSeedSpecific);
ASSET_CLASS(ItemsRuntimeFlora);
ASSET_CLASS(ItemsRuntimeSeedRandom);
ASSET_CLASS(ItemsRuntimeSeedSpecific);

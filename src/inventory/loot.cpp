/*
 * Carries out what one unit of each kind of loot means: money is added, an item goes into the bag
 * or is used at once, a skin is unlocked. Loot calls in here with its count already multiplied by
 * the number of times. The bag kinds share one path through BagLootData and differ mainly in
 * item(), which some work out from the current world and garden at each call. Counts stay doubles
 * until an inventory, a use or the unlocking of skins needs whole numbers.
 */
#include "inventory/loot.h"

#include "economy/currency.h"
#include "engine/core/rounding.h"
#include "engine/render/sprite.h"
#include "engine/scene/template.h"
#include "flora/flora_rules.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_list.h"
#include "inventory/inventory_space.h"
#include "inventory/item_uses.h"
#include "inventory/items.h"
#include "ui/texts/translations.h"
#include "worlds/skins.h"
#include "worlds/worlds.h"

namespace {

// Can give none when the world has no item of that rank. Both callers expect this: one falls back
// to its own item, the other warns.
Item* OfRank(const ItemsByWorld& items, int rank) {
    return items.GetCurrWorldSettings([=](const Item& item) { return item.GetRank() == rank; });
}

// Asking it is no change, though it may unlock what has been earned meanwhile.
bool IsLocked(const SkinData& skin) {
    return !const_cast<SkinData&>(skin).IsUnlocked();
}

bool IsOfSomethingKnown(const SkinData& skin) {
    const auto* plant = dynamic_cast<const RequirementFlora*>(skin.requirement);
    // A skin that isn't tied to a plant counts as known, and so does one whose requirement names
    // no plant. Only an undiscovered plant rules a skin out.
    return !plant || !plant->flora_data || plant->flora_data->Discovered();
}

}  // namespace

void LootData::Fields(FieldList& field) {
    field("key", key);
    field("floating_combat_sprite_override", floating_combat_sprite_override);
    field.Optional("loot_beam_template", loot_beam_template);
    field("visual_template_scale", visual_template_scale);
    field("visual_template_offset", visual_template_offset);
    field("loot_beam_offset", loot_beam_offset);
    field("loot_beam_y_scale_factor", loot_beam_y_scale_factor);
    field("loot_beam_width", loot_beam_width);
    field.Optional("_wrapping", _wrapping);
    field("outlasts_prestige", outlasts_prestige);
}

// Returns the first kind with the key, or none, so a caller reading a save must expect keys that
// no longer exist.
LootData* LootDatas::Find(const std::string& key) const {
    for (LootData* kind : Value())
        if (kind->key == key)
            return kind;
    return nullptr;
}

// --- Money

const Template* CurrencyLootData::GetVisualTemplate() const {
    // Takes the currency's own model in place of _wrapping. Both _currency and its type must be
    // set.
    return _currency->type->model;
}

void CurrencyLootData::CollectLoot(double count) {
    _currency->Add(count, _ignore_max);
}

Sprite* CurrencyLootData::GetIcon() const {
    return _currency->type->icon;
}

std::string CurrencyLootData::GetDisplayName() const {
    return _currency->type->GetName();
}

void CurrencyLootData::Fields(FieldList& field) {
    LootData::Fields(field);
    field("_currency", _currency);
    field("_ignore_max", _ignore_max);
}

// --- Items

const Template* BagLootData::GetVisualTemplate() const {
    // Asked once and kept, here and in the methods below, because item() may search, or log a
    // warning, at every call.
    const Item* chosen = item();
    return chosen ? chosen->GetTemplateObject() : nullptr;
}

void BagLootData::CollectLoot(double count) {
    if (Item* chosen = item())
        _shared_is->Value()->Add(chosen, ToInt(count));
}

bool BagLootData::CanCollectLoot(double count) const {
    const Item* chosen = item();
    return !chosen || _shared_is->Value()->HasSpaceFor(chosen, ToInt(count));
}

int BagLootData::NumInventorySpacesRequired(double count) const {
    const Item* chosen = item();
    // Counts only the slots that would have to be newly taken, so units that fit on existing
    // stacks need none.
    return chosen ? _shared_is->Value()->NumNewSlotsRequired(chosen, ToInt(count)) : 0;
}

Sprite* BagLootData::GetIcon() const {
    const Item* chosen = item();
    return chosen ? chosen->GetIcon() : nullptr;
}

std::string BagLootData::GetDisplayName() const {
    const Item* chosen = item();
    return chosen ? chosen->GetName() : "";
}

void BagLootData::Fields(FieldList& field) {
    LootData::Fields(field);
    field("_shared_is", _shared_is);
}

void ItemLootData::Fields(FieldList& field) {
    BagLootData::Fields(field);
    field.Optional("_item", _item);  // the blank has none
}

Item* ItemLootDataByWorld::item() const {
    // _item must be set even where the world has its own version: it supplies the rank to look
    // for, and it is the fallback.
    Item* of_this_world = OfRank(*_items_by_world, _item->GetRank());
    return of_this_world ? of_this_world : _item;
}

void ItemLootDataByWorld::Fields(FieldList& field) {
    ItemLootData::Fields(field);
    field("_items_by_world", _items_by_world);
}

// One unit stands for _amount items, so an _amount of 3 and a count of 2 make 6. Used on pickup,
// they never enter the bag, and the use gets no target.
void UsableItemLootData::CollectLoot(double count) {
    if (_use_on_pickup)
        item()->Use(nullptr, ToInt(_amount * count));
    else
        ItemLootData::CollectLoot(_amount * count);
}

// Tells money when the item pays out on pickup, and otherwise the number of items. With an _amount
// of 1, a count of 2 and 5 to award, the worth is 1 * 2 * 5 = 10; if the same items go into the
// bag, it is 2. All three conditions are needed, since a currency item that is merely stored has
// paid nothing yet.
double UsableItemLootData::GetWorth(double count) const {
    const auto* money = dynamic_cast<const ItemCurrency*>(item());
    const bool is_paid_out = _use_on_pickup && money && dynamic_cast<const ItemUseCurrency*>(money->item_use);
    return _amount * count * (is_paid_out ? double(money->amount_to_award) : 1);
}

bool UsableItemLootData::CanCollectLoot(double count) const {
    return (_use_on_pickup && item()->CanUse(nullptr)) || ItemLootData::CanCollectLoot(_amount * count);
}

int UsableItemLootData::NumInventorySpacesRequired(double count) const {
    return _use_on_pickup ? 0 : ItemLootData::NumInventorySpacesRequired(_amount * count);
}

std::string UsableItemLootData::GetDisplayName() const {
    // Shows the items in one unit and not the count of units: an _amount of 3 adds " (3)", and 1
    // adds nothing.
    return ItemLootData::GetDisplayName() + (_amount >= 2 ? Format(" ({0})", _amount) : "");
}

void UsableItemLootData::Fields(FieldList& field) {
    ItemLootData::Fields(field);
    field("_amount", _amount);
    field("_use_on_pickup", _use_on_pickup);
}

Item* VariableItemLootData::item() const {
    // With a highest rank of 7, a modifier of 2, a _max_rank of 4 and a Count() of 6, fitting is 5
    // and the rank is min(5, 4, 5) = 4. A young garden is lifted to 1 first and the caps come
    // after, so a cap below 1 still wins. As the garden is read at each call, the same loot may
    // show one item and later give a better one.
    const int fitting = std::max(_active_flora_controllers->GetHighestRank() - _rank_modifier, 1);
    const int rank = std::min({fitting, _max_rank, _items_by_world->Count() - 1});
    Item* chosen = OfRank(*_items_by_world, rank);
    if (!chosen)
        Log::Warning(Format("{0} No item of rank {1} for world", this, rank), this);
    return chosen;
}

void VariableItemLootData::Fields(FieldList& field) {
    BagLootData::Fields(field);
    field("_active_flora_controllers", _active_flora_controllers);
    field("_rank_modifier", _rank_modifier);
    field("_max_rank", _max_rank);
    field("_items_by_world", _items_by_world);
}

// --- Skins

void SkinLootData::CollectLoot(double) {
    // The count is ignored, as a single skin can be unlocked only once.
    _skin_data->Unlock(true);
}

Sprite* SkinLootData::GetIcon() const {
    return _skin_data->GetIcon();
}

std::string SkinLootData::GetDisplayName() const {
    return _skin_data->GetName();
}

void SkinLootData::Fields(FieldList& field) {
    LootData::Fields(field);
    field("_skin_data", _skin_data);
}

// Prefers locked skins of known plants, and takes any locked skin when there are none. If
// settings_default is set, the first lookup is final and the wider one is never tried.
SkinData* VariableSkinLootData::ChooseSkin() const {
    auto is_wanted = [](const SkinData& skin) { return IsLocked(skin) && IsOfSomethingKnown(skin); };
    if (_skins_by_world->settings_default || _skins_by_world->HasSettingsForWorld(is_wanted))
        return _skins_by_world->GetCurrWorldSettings(is_wanted);
    if (_skins_by_world->HasSettingsForWorld(IsLocked))
        return _skins_by_world->GetCurrWorldSettings(IsLocked);
    Log::Warning(name() + " No skin_datas left to be discovered for world", this);
    return nullptr;
}

void VariableSkinLootData::CollectLoot(double count) {
    // Fixed before the loop, because each unlocking lowers what CountToBeHad returns. A count of 3
    // with 2 skins left gives 2; with none left it is raised to 1, so that ChooseSkin still runs
    // once.
    const int skins = std::max(ToInt(CountToBeHad(count)), 1);  // with none left, it says so
    for (int given = 0; given < skins; ++given)
        if (SkinData* skin = ChooseSkin())
            skin->Unlock(true);
}

// Looks only at the list of the current world, and a world without one gives 0. Skins of
// undiscovered plants count too, since ChooseSkin falls back on them.
double VariableSkinLootData::CountToBeHad(double count) const {
    const auto* skins = _skins_by_world->world_settings.Find(_skins_by_world->current_world->Value());
    const auto is_left = [](const SkinData* skin) { return skin && IsLocked(*skin); };
    return std::min(count, skins ? double(std::ranges::count_if((*skins)->Value(), is_left)) : 0);
}

// A fixed name, like the icon, since the skin itself is not chosen until the loot is collected.
std::string VariableSkinLootData::GetDisplayName() const {
    return _td_name->text;
}

void VariableSkinLootData::Fields(FieldList& field) {
    LootData::Fields(field);
    field("_icon", _icon);
    field("_td_name", _td_name);
    field("_skins_by_world", _skins_by_world);
}

ASSET_CLASS(BagLootData);
ASSET_CLASS(CurrencyLootData);
ASSET_CLASS(ItemLootData);
ASSET_CLASS(ItemLootDataByWorld);
ASSET_CLASS(LootData);
ASSET_CLASS(LootDatas);
ASSET_CLASS(SkinLootData);
ASSET_CLASS(UsableItemLootData);
ASSET_CLASS(VariableItemLootData);
ASSET_CLASS(VariableSkinLootData);

/*
 * Ties the game's requirements, costs, rewards and conditions to items and loot. A requirement
 * only names a thing; the rules receive it as a plain Requirement and find out by dynamic_cast or
 * FloraKindOf what it stands for. They then put the question or the change to the space that
 * _shared_is_player holds at that moment, or to the loot itself. A requirement of a kind that a
 * rule can't handle gives a neutral answer such as false, 0 or null, and costs and item rewards
 * log a warning with it.
 */
#include "inventory/item_rules.h"

#include "engine/core/rounding.h"
#include "flora/flora_rules.h"
#include "flora/kinds/catalogue.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "inventory/items_reference.h"

namespace {

std::string KindOf(const Requirement* requirement) {
    return requirement ? ClassNameOf(*requirement) : "";
}

void WarnUnsupported(const Asset* rule, const char* purpose, const Requirement* requirement) {
    Log::Warning(Format("{0} Tried to {1} of type {2} {3} but is currently unsupported", rule, purpose, requirement,
                        KindOf(requirement)),
                 rule);
}

void WarnUnexpected(const Asset* rule, const char* purpose, const Requirement* requirement) {
    Log::Warning(Format("Tried to {0} of type {1} {2} but expected {3}", purpose, requirement, KindOf(requirement),
                        ClassName<RequirementItem>()),
                 rule);
}

// Goes from the requirement to its flora kind, and by that kind's key to the item. Null when the
// requirement names no flora.
Item* DugUpPlantOf(const Requirement* requirement, ItemsRuntimeFlora& plants) {
    const FloraData* kind = FloraKindOf(requirement);
    return kind ? plants.Get(kind->key) : nullptr;
}

const Loot* LootOf(const Requirement* requirement) {
    auto* loot = dynamic_cast<const RequirementLoot*>(requirement);
    return loot ? &loot->Loot() : nullptr;
}

int CountInBag(const SharedInventorySpace& bag, const Requirement* requirement) {
    const Item* item = ItemOf(requirement);
    return item ? bag.Value()->CountOfItem(item) : 0;
}

}  // namespace

std::string RequirementItem::GetName() const {
    return item()->GetName();
}

Sprite* RequirementItem::Icon() const {
    return item()->GetIcon();
}

void RequirementItem::Fields(FieldList& field) {
    Requirement::Fields(field);
    field("_item", _item);
}

// Looked up on each call, so the same requirement can name another item once the world changes.
Item* RequirementItemByWorld::item() const {
    return _item_by_world->GetCurrWorldValue();
}

void RequirementItemByWorld::Fields(FieldList& field) {
    Requirement::Fields(field);
    field("_item_by_world", _item_by_world);
}

// Null for a null requirement as well as for one of another kind, as dynamic_cast passes null
// through.
Item* ItemOf(const Requirement* requirement) {
    auto* item = dynamic_cast<const RequirementItem*>(requirement);
    return item ? item->item() : nullptr;
}

void RequirementLoot::Fields(FieldList& field) {
    Requirement::Fields(field);
    field("_display_name", _display_name);
    field("_loot", _loot);
}

InventorySpace& CostItem::_inventory() const {
    return *_shared_is_player->Value();
}

// The methods of a cost all get their item here. A derived cost replaces ItemToPay, as
// CostItemFlora does, and keeps the warnings and the dealings with the bag.
Item* CostItem::ItemFor(const char* purpose, const Requirement* requirement) const {
    Item* item = ItemToPay(requirement);
    if (!item)
        WarnUnsupported(this, purpose, requirement);
    return item;
}

// Takes what there is even when it falls short: with 3 held and a cost of 5, the 3 are gone,
// Remove returns 2 and the warning is logged. CanPay converts the count with the same ToInt, so
// both work with the same number.
void CostItem::Pay(Requirement* requirement, float count) const {
    if (const Item* item = ItemFor("Pay Cost", requirement); item && _inventory().Remove(item, ToInt(count)) > 0)
        Log::Warning(name() + " Paid cost but remainder left, didn't have enough. Shouldn't be possible", this);
}

bool CostItem::CanPay(Requirement* requirement, float count) const {
    const Item* item = ItemFor("Check Cost", requirement);
    return item && _inventory().HasCountOfItem(item, ToInt(count));
}

Sprite* CostItem::GetIcon(Requirement* requirement) const {
    return ItemFor("Get Icon", requirement) ? requirement->Icon() : nullptr;
}

std::string CostItem::GetLabel(Requirement* requirement, float count) const {
    return ItemFor("Get Label", requirement) ? Format("{0}", ToInt(count)) : "";
}

// A fraction, not a percentage, and not capped: 3 held of 4 gives 0.75, and 8 of 4 gives 2. The
// count loses its decimals before the division, so it must be at least 1.
float CostItem::PercentageComplete(Requirement* requirement, float count) const {
    const Item* item = ItemFor("Get Pct Complete", requirement);
    return item ? float(_inventory().CountOfItem(item)) / std::trunc(count) : 0;
}

std::string CostItem::ProgressText(Requirement* requirement, float count) const {
    const Item* item = ItemFor("Get Text", requirement);
    return item ? Format("{0} / {1}", _inventory().CountOfItem(item), ToInt(count)) : "";
}

void CostItem::Fields(FieldList& field) {
    Cost::Fields(field);
    field("_shared_is_player", _shared_is_player);
}

Item* CostItemFlora::ItemToPay(const Requirement* requirement) const {
    return DugUpPlantOf(requirement, *_items_runtime_flora);
}

void CostItemFlora::Fields(FieldList& field) {
    CostItem::Fields(field);
    field("_items_runtime_flora", _items_runtime_flora);
}

Item* RewardItem::ItemToGive(const Requirement* requirement) const {
    Item* item = ItemOf(requirement);
    return item ? item : DugUpPlantOf(requirement, *_items_runtime_flora);
}

// Units that don't fit are not handed back: Add returns the rest, and it is dropped here.
// CanGrantReward tells beforehand whether the whole count fits.
void RewardItem::GrantReward(Requirement* requirement, float count) const {
    if (Item* item = ItemToGive(requirement))
        _shared_is_player->Value()->Add(item, ToInt(count));
    else
        WarnUnexpected(this, "grant reward", requirement);
}

bool RewardItem::CanGrantReward(Requirement* requirement, float count) const {
    if (const Item* item = ItemToGive(requirement))
        return _shared_is_player->Value()->HasSpaceFor(item, ToInt(count));
    WarnUnexpected(this, "check grant reward", requirement);
    return false;
}

int RewardItem::NumInventorySpaceRequired(Requirement* requirement, float count) const {
    if (const Item* item = ItemToGive(requirement))
        return _shared_is_player->Value()->NumNewSlotsRequired(item, ToInt(count));
    WarnUnsupported(this, "Get Space", requirement);
    return 0;
}

// A flora reward has an empty label and no warning; the warning is kept for kinds that are neither
// item nor flora.
std::string RewardItem::GetLabel(Requirement* requirement, float count) const {
    if (ItemOf(requirement))
        return Format("{0}", count);
    if (!FloraKindOf(requirement))
        WarnUnsupported(this, "Get Label", requirement);
    return {};
}

void RewardItem::Fields(FieldList& field) {
    Reward::Fields(field);
    field("_shared_is_player", _shared_is_player);
    field("_items_runtime_flora", _items_runtime_flora);
}

void RewardLoot::GrantReward(Requirement* requirement, float count) const {
    if (const Loot* loot = LootOf(requirement))
        loot->CollectLoot(ToInt(count));
}

bool RewardLoot::CanGrantReward(Requirement* requirement, float count) const {
    const Loot* loot = LootOf(requirement);
    return loot && loot->CanCollectLoot(ToInt(count));
}

int RewardLoot::NumInventorySpaceRequired(Requirement* requirement, float count) const {
    const Loot* loot = LootOf(requirement);
    return loot ? loot->NumInventorySpaceRequired(ToInt(count)) : 0;
}

Sprite* RewardLoot::GetIcon(Requirement* requirement) const {
    const Loot* loot = LootOf(requirement);
    return loot ? loot->GetIcon() : nullptr;
}

std::string RewardLoot::GetLabel(Requirement* requirement, float count) const {
    return LootOf(requirement) ? Format("{0}", count) : "";
}

// Measured against the condition's own count, not the goal passed in. The ItemOf test matters when
// that count is 0, which CountInBag's 0 for a non-item would otherwise meet.
bool ConditionHasItem::IsMet(Requirement* requirement, float) const {
    return ItemOf(requirement) && CountInBag(*_shared_is_player, requirement) >= count;
}

int ConditionHasItem::Progress(Requirement* requirement, float) const {
    return CountInBag(*_shared_is_player, requirement);
}

// All or nothing: with a count of 5 and 4 held the text starts with 0, and with 5 held it starts
// with 5. Progress gives the number actually held.
std::string ConditionHasItem::GetDescription(Requirement* requirement, float goal) const {
    if (!ItemOf(requirement))
        return "Invalid";
    return Format("{0} {1}", IsMet(requirement, goal) ? count : 0, requirement->GetName());
}

// Listens to the space in play at this moment. on_item_changed runs once a gain or loss is in the
// slots, so a check made from it sees the new count.
bool ConditionHasItem::Watch(Requirement* requirement, float, ConditionWatch& watch) const {
    return ItemOf(requirement) && watch.Hear(_shared_is_player->Value()->on_item_changed);
}

void ConditionHasItem::Fields(FieldList& field) {
    Condition::Fields(field);
    field("_shared_is_player", _shared_is_player);
    field("count", count);
}

bool ConditionHasItemCount::HasSpace(const Item* item) const {
    return _shared_is_player->Value()->HasSpaceFor(item, _count->Value());
}

bool ConditionHasItemCount::HasCount(const Item* item) const {
    return _shared_is_player->Value()->HasCountOfItem(item, _count->Value());
}

// Wants the count twice over: with 5, the bag must hold 5 and have room for 5 more.
bool ConditionHasItemCount::IsMet(Requirement* requirement, float) const {
    const Item* item = ItemOf(requirement);
    return item && HasSpace(item) && HasCount(item);
}

int ConditionHasItemCount::Progress(Requirement* requirement, float) const {
    return CountInBag(*_shared_is_player, requirement);
}

std::string ConditionHasItemCount::GetDescription(Requirement* requirement, float) const {
    const Item* item = ItemOf(requirement);
    // Missing items are named first, and a lack of room only after that. The last text stands for
    // a requirement without an item and for a condition that is met.
    if (item && !HasCount(item))
        return Format("{0} {1}", _count->Value(), item->GetName());
    return item && !HasSpace(item) ? "No Space" : "???";
}

void ConditionHasItemCount::Fields(FieldList& field) {
    Condition::Fields(field);
    field("_shared_is_player", _shared_is_player);
    field("_count", _count);
}

ASSET_CLASS(RequirementItem);
ASSET_CLASS(RequirementItemByWorld);
ASSET_CLASS(RequirementLoot);
ASSET_CLASS(CostItem);
ASSET_CLASS(CostItemFlora);
ASSET_CLASS(RewardItem);
ASSET_CLASS(RewardLoot);
ASSET_CLASS(ConditionHasItem);
ASSET_CLASS(ConditionHasItemCount);

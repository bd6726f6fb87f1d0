/*
 * Answers what an item costs, whether it can be paid for and what it is called, and passes its use
 * on to item_use. A price comes from the idle attribute that the virtual _cost_ia() returns, so
 * subclasses can supply another one, or else from the flat cost in the item's own currency. Paying
 * and using are separate calls here: Purchase uses nothing, and Use takes no money. The small
 * ItemMaxAvailable classes each give one upper bound on an amount, computed from the two
 * inventories they are handed.
 */
#include "inventory/items.h"

#include "boosts/boost.h"
#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "engine/render/sprite.h"
#include "engine/scene/template.h"
#include "inventory/inventory_space.h"
#include "inventory/item_uses.h"
#include "ui/texts/translations.h"

void ItemType::Fields(FieldList& field) {
    field("key", key);
    field("can_trash", can_trash);
}

// Read by position and not by name, so the two calls must keep their order: the item, then its
// count.
void ItemCount::Items(FieldList& field) {
    field(item);
    field(count);
}

// --- Bounds of an amount

int ItemMaxAvailable::Get(const InventorySpace&, const InventorySpace&, const Item& item, int) const {
    return item.max_count;
}

int ItemMaxAvailableFrom::Get(const InventorySpace& is_from, const InventorySpace&, const Item& item, int) const {
    return is_from.CountOfItem(&item);
}

int ItemMaxAvailableTo::Get(const InventorySpace&, const InventorySpace& is_to, const Item& item, int) const {
    return int(is_to.GetCapacityAvailable(&item));
}

// The scarcest requirement decides. With a max_count of 10, holding 7 of an item needed twice per
// unit allows 7 / 2 = 3, and holding 5 of another needed five times allows 1, so the result is 1.
// A required count of 0 gives 0 and not "no limit", which also avoids dividing by zero. Without
// requirements the result is max_count.
int ItemMaxAvailableToRequirement::Get(const InventorySpace&, const InventorySpace& is_to, const Item& item,
                                       int) const {
    int most = item.max_count;
    for (const ItemCount& required : item.purchase_requirements)
        most = std::min(most, required.count == 0 ? 0 : is_to.CountOfItem(required.item) / required.count);
    return most;
}

// --- What it is

std::string Item::GetName() const {
    // A translation wins whenever there is one, even if its text is empty.
    return td_display_name ? td_display_name->text : display_name;
}

bool Item::IsRightToLeft() const {
    return td_display_name && td_display_name->is_right_to_left;
}

std::string Item::GetDescription() const {
    return td_description ? td_description->text : description;
}

// No item sorts before every item, hence the 1 when other is none.
int Item::CompareTo(const Item* other) const {
    return other == this ? 0 : !other ? 1 : key.compare(other->key);
}

// --- Using it

std::string Item::GetUseKey() const {
    return item_use ? item_use->key : "";
}

ItemUseType* Item::use_type() const {
    return item_use ? item_use->type : nullptr;
}

int Item::count_to_use() const {
    return item_use ? item_use->count_to_use : 0;
}

bool Item::CanUse(SceneObject* game_object) {
    return item_use && item_use->CanUse(*this, game_object);
}

void Item::TellWhyNot(const InventorySpace& bag) const {
    if (item_use)
        item_use->TellWhyNot(*this, bag);
}

void Item::Use(SceneObject* game_object) {
    if (item_use)
        item_use->Use(*this, game_object);
}

void Item::Use(SceneObject* game_object, int times) {
    // One use takes the plain path; other counts, 0 included, reach the use as a single UseTimes
    // call, so the use itself decides what repeating means.
    if (times == 1)
        Use(game_object);
    else if (item_use)
        item_use->UseTimes(*this, game_object, times);
}

bool Item::IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const {
    // The price matters only if each use costs something. Such an item with no currency is never
    // interactable, because Enough() is then false.
    return item_use && (!has_cost_to_use || Enough()) && item_use->IsInteractable(inventory_slot, game_object);
}

// --- Its price

Currency* Item::GetCostCurrency() const {
    // The attribute's currency takes precedence over the item's own field.
    return _cost_ia() ? _cost_ia()->currency() : currency;
}

bool Item::CanLevelUp() const {
    return _cost_ia() && _cost_ia()->CanLevelUp();
}

double Item::GetCost(int count) const {
    IdleAttribute* price = _cost_ia();
    // A count of 1 asks the attribute for its next cost, larger counts for the sum over that many.
    // The flat price is multiplied as a double, so a large count can't overflow an int.
    double whole = !price ? double(count) * cost : count == 1 ? price->next_cost() : price->CostFor(count);
    return whole * double(price_fraction());
}

bool Item::Enough(int count) const {
    Currency* money = GetCostCurrency();
    // Without a currency nothing is affordable, not even at a cost of 0.
    return money && money->Enough(GetCost(count));
}

int Item::GetMaxCanPurchase() const {
    if (!currency)
        return 0;
    if (IdleAttribute* price = _cost_ia())
        return price->MaxCanPurchaseWith(currency->Value, max_count);
    // Rounds down to whole units: 50 in hand at a cost of 20 is 2.5, so 2. The cap is applied
    // before the conversion to int, since a big fortune may not fit in one. A cost of 0 skips the
    // division and gives max_count.
    return cost > 0 ? int(std::min(currency->Value / cost, double(max_count))) : max_count;
}

bool Item::Purchase(int count) {
    IdleAttribute* price = _cost_ia();
    if (!price)
        return currency && currency->Purchase(double(count) * cost);
    // Both ways pay through the attribute and get the same fraction; they differ in whether its
    // level, and with it the price, goes up.
    return use_skips_upgrade_of_cost_ia ? price->PurchaseWithoutUpgrade(count, price_fraction())
                                        : price->Upgrade(count, price_fraction());
}

// Refunds at the same fraction that Purchase passes on, so the two must stay in step. An item with
// a flat price gets nothing back here.
void Item::LevelDownAndReturnCostIA(int num_levels) {
    if (IdleAttribute* price = _cost_ia())
        price->Refund(num_levels, price_fraction());
}

void Item::SetCost(IdleAttribute* new_cost_ia, bool use_skips_upgrade_cost_of_ia) {
    cost_ia = new_cost_ia;
    use_skips_upgrade_of_cost_ia = use_skips_upgrade_cost_of_ia;
}

void Item::Fields(FieldList& field) {
    field("type", type);
    field("max_count", max_count);
    field("unlock_condition", unlock_condition);
    field("min_purchase_condition", min_purchase_condition);
    field("purchase_condition", purchase_condition);
    field("purchase_requirements", purchase_requirements);
    field("item_max_availables", item_max_availables);
    field("use_on_purchase", use_on_purchase);
    // What goes through Optional may be none, which is why the translations, currency, cost_ia and
    // item_use are tested before the methods above follow them.
    field.Optional("requirement_data", requirement_data);
    field("key", key);
    field("display_name", display_name);
    field("description", description);
    field.Optional("td_display_name", td_display_name);
    field.Optional("td_description", td_description);
    field("has_cost_to_use", has_cost_to_use);
    field("use_skips_upgrade_of_cost_ia", use_skips_upgrade_of_cost_ia);
    field("use_fraction_of_cost_ia", use_fraction_of_cost_ia);
    field("fraction_of_cost_ia", fraction_of_cost_ia);
    field("cost", cost);
    field.Optional("currency", currency);
    field.Optional("cost_ia", cost_ia);
    field.Optional("item_use", item_use);
    field.Optional("icon", icon);
    field.Optional("icon_secondary", icon_secondary);
    field.Optional("icon_tertiary", icon_tertiary);
    field.Optional("template_object", template_object);
    field("rank", rank);
    field.Optional("_ingredient_type", _ingredient_type);
}

// None against an item gives 0 - 1 = -1, and two nones are equal. Costs are compared and not
// subtracted, as a difference of 0.4 would become 0 in an int. Currencies play no part in the
// order.
int CompareByCost::Compare(const Item* a, const Item* b) const {
    if (!a || !b)
        return int(a != nullptr) - int(b != nullptr);
    double cost_a = a->GetCost(1), cost_b = b->GetCost(1);
    return int(cost_a > cost_b) - int(cost_a < cost_b);
}

// --- What is used up

std::string ItemBoost::GetDescription() const {
    return boost->translated_description();
}

void ItemBoost::Fields(FieldList& field) {
    Item::Fields(field);
    field("boost", boost);
}

std::string ItemCurrency::GetName() const {
    // The display name is added only beside a translation. Without one Item::GetName() already
    // returns it, and it would appear twice.
    return Item::GetName() + (td_display_name && !display_name.empty() ? " (" + display_name + ")" : "");
}

void ItemCurrency::Fields(FieldList& field) {
    Item::Fields(field);
    field("currency_to_award", currency_to_award);
    field("amount_to_award", amount_to_award);
}

ASSET_CLASS(Item);
ASSET_CLASS(ItemBoost);
ASSET_CLASS(ItemByWorld);
ASSET_CLASS(ItemCurrency);
ASSET_CLASS(ItemMaxAvailable);
ASSET_CLASS(ItemMaxAvailableFrom);
ASSET_CLASS(ItemMaxAvailableTo);
ASSET_CLASS(ItemMaxAvailableToRequirement);
ASSET_CLASS(ItemsByWorld);
ASSET_CLASS(ItemType);
// What ItemsByWorld holds its lists as.
[[maybe_unused]] static const bool item_lists_can_be_named =
    Assets::AddClass<SharedAssetList<Item>>("SharedAssetList of Item");

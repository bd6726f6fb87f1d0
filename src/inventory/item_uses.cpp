/*
 * Carries out item uses: asks for garden work over channels, takes queued work back, and changes
 * the bag, boosts or currencies directly. IsInteractable and CanUse are the gates; Use and UseOn
 * act and mostly repeat only the type checks, so the gates have to be asked first. Garden uses
 * pass through ItemUseOnTarget::Use, which rules out a missing target before UseOn runs. Packs
 * share the loop in ItemUsePackOfItems::Use and differ in the GetItem it calls for each draw. A
 * use keeps no state between calls: what changes lies in the item, the target, the bag or behind a
 * channel.
 */
#include "inventory/item_uses.h"

#include "boosts/boost.h"
#include "economy/currency.h"
#include "flora/kinds/catalogue.h"
#include "flora/soil/planting_requests.h"
#include "flora/soil/plots.h"
#include "flora/soil/queued_flora.h"
#include "flora/soil/seed_options.h"
#include "flora/soil/seeds.h"
#include "framework/random_helpers.h"
#include "gridmap/editor_tile.h"
#include "gridmap/terrain_objects.h"
#include "gridmap/tile.h"
#include "inventory/inventory_requests.h"
#include "inventory/inventory_space.h"
#include "texts/boosts.h"
#include "ui/messages/tooltips.h"
#include "ui/texts/translations.h"

namespace {

// A temporary slot is refused even when its count is above zero.
bool IsUsable(const InventorySlot& slot) {
    return slot.count > 0 && !slot.is_temp;
}

// Null means either no target or a target without a T, so callers need a single test for both.
template <class T>
T* CarriedBy(SceneObject* target) {
    return target ? target->Get<T>() : nullptr;
}

// The job must still be interactable; finding its controller on the target isn't enough.
template <class Job>
bool Waits(SceneObject* target) {
    Job* job = CarriedBy<Job>(target);
    return job && job->IsInteractable();
}

// Only asks. TakeBack doesn't ask again, so this has to come first where the bag may lack room.
template <class Job>
bool FitsBackIntoTheBag(SceneObject* target) {
    Job* job = CarriedBy<Job>(target);
    return job && job->CanRemove();
}

// False when there is none.
template <class Job>
bool TakeBack(SceneObject& target) {
    Job* job = target.Get<Job>();
    if (job)
        job->Remove();
    // Tells only whether a job was found. The pointer is compared with null and not followed, so
    // it doesn't matter what Remove did to the job.
    return job;
}

}  // namespace

void ItemUseType::Fields(FieldList& field) {
    field("key", key);
}

void ItemUse::Use(Item&, SceneObject*) {
    Log::Warning(name() + " Use should be overridden", this);
}

// Fallback that goes back through the item once per time: 3 makes three calls, zero or less makes
// none. ItemUseCurrency replaces it with one multiplied award.
void ItemUse::UseTimes(Item& item, SceneObject* game_object, int times) {
    Log::Warning(name() + " Use (times) should be overridden", this);
    for (int done = 0; done < times; ++done)
        item.Use(game_object);
}

// The texts come from the bag, so a use that can only fail for lack of room needs no texts of its
// own.
void ItemUse::TellWhyNot(const Item&, const InventorySpace& bag) const {
    ShowOutOfSpace(bag._td_menu_title_inventory, bag._td_out_of_space);
}

void ItemUse::Fields(FieldList& field) {
    field("count_to_use", count_to_use);
    field("key", key);
    field("type", type);
}

// --- On something in the garden

void ItemUseOnTarget::Use(Item& item, SceneObject* game_object) {
    // The one null check for all garden uses: UseOn gets a reference and can rely on it.
    if (game_object)
        UseOn(item, *game_object);
    else
        Log::Warning(name() + " Use requires game_object != null", this);
}

// Accepts any target at all. Uses that care what was tapped override this.
bool ItemUseOnTarget::IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const {
    return game_object && IsUsable(inventory_slot);
}

void ItemUseOnTarget::Deselect() {
    _deselect_tile->Raise(name());
}

void ItemUseOnTarget::Fields(FieldList& field) {
    ItemUse::Fields(field);
    field("_deselect_tile", _deselect_tile);
}

bool ItemUseTill::IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const {
    if (!game_object)
        return false;
    // Undoing looks for a plot on the target and skips the tile list, which is only about where
    // new plots may go.
    if (_undo_action)
        return game_object->Get<TilledPlotController>() && IsUsable(inventory_slot);
    const auto* cell = game_object->Get<EditorTile>();
    const std::vector<Tile*>& land = _valid_placement_tiles->value;
    // A good tile with an unusable slot returns false here, without a warning. The warning below
    // is left for a tile of the wrong type or a target that is no tile.
    if (cell && std::count(land.begin(), land.end(), cell->type))
        return IsUsable(inventory_slot);
    Log::Warning(name() + (cell ? " Not a valid placement tile" : " Requires tile"), this);
    return false;
}

void ItemUseTill::UseOn(Item&, SceneObject& target) {
    // Tilling and untilling share this channel; the flag in the request tells the receiver which
    // one is meant.
    _spawn_tilled_plot->Raise(name(), TillRequest{target.position(), _undo_action});
    Deselect();
}

void ItemUseTill::Fields(FieldList& field) {
    ItemUseOnTarget::Fields(field);
    field("_spawn_tilled_plot", _spawn_tilled_plot);
    field("_valid_placement_tiles", _valid_placement_tiles);
    field("_undo_action", _undo_action);
}

void ItemUseSeed::UseOn(Item& item, SceneObject& target) {
    // An item of another kind raises nothing and leaves the tile selected.
    if (auto* seed = dynamic_cast<ItemSeed*>(&item)) {
        _spawn_seed->Raise(name(), SeedRequest{seed, target.position()});
        Deselect();
    }
}

void ItemUseSeed::Fields(FieldList& field) {
    ItemUseOnTarget::Fields(field);
    field("_spawn_seed", _spawn_seed);
}

bool ItemUseRandomSeed::IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const {
    const auto* seed = dynamic_cast<const ItemSeedRandom*>(inventory_slot.item);
    // The cast also covers an empty slot, as a null item gives a null seed. It must stay first,
    // since is_discovered is read through it.
    return seed && ItemUseOnTarget::IsInteractable(inventory_slot, game_object) && seed->is_discovered();
}

void ItemUseRandomSeed::UseOn(Item& item, SceneObject& target) {
    if (auto* seed = dynamic_cast<ItemSeed*>(&item)) {
        _spawn_seed->Raise(name(), SeedRequest{seed, target.position()});
        // Besides the planting request, the item's key goes out on a string channel, so a listener
        // can tell which seed was used without handling the request.
        _item_use_random_seed_string->Raise(name(), item.GetKey());
        Deselect();
    }
}

void ItemUseRandomSeed::Fields(FieldList& field) {
    ItemUseOnTarget::Fields(field);
    field("_spawn_seed", _spawn_seed);
    field("_item_use_random_seed_string", _item_use_random_seed_string);
}

void ItemUseReplantFlora::UseOn(Item& item, SceneObject& target) {
    if (auto* plant = dynamic_cast<ItemFlora*>(&item)) {
        // The request carries the plant's data and the position, not the item itself.
        _spawn_matured_flora->Raise(name(), ReplantRequest{plant->flora_data, target.position()});
        Deselect();
    }
}

void ItemUseReplantFlora::Fields(FieldList& field) {
    ItemUseOnTarget::Fields(field);
    field("_spawn_matured_flora", _spawn_matured_flora);
}

// The slot is ignored: taking work back depends on the plot, not on how many items are left.
bool ItemUseTillQueueUndo::IsInteractable(const InventorySlot&, SceneObject* game_object) const {
    return Waits<TilledPlotController>(game_object);
}

void ItemUseTillQueueUndo::UseOn(Item&, SceneObject& target) {
    // Deselects only when there was nothing to take back. After a successful Remove this code
    // leaves the selection alone.
    if (!TakeBack<TilledPlotController>(target))
        Deselect();
}

// Separate from IsInteractable on purpose of the two answers: a waiting seed can be offered and
// still be refused at the tap, and then the inherited TellWhyNot speaks of the full bag.
bool ItemUseSeedQueueUndo::CanUse(const Item&, SceneObject* game_object) const {
    return FitsBackIntoTheBag<SeedController>(game_object);
}

bool ItemUseSeedQueueUndo::IsInteractable(const InventorySlot&, SceneObject* game_object) const {
    return Waits<SeedController>(game_object);
}

void ItemUseSeedQueueUndo::UseOn(Item&, SceneObject& target) {
    if (!TakeBack<SeedController>(target))
        Deselect();
}

// Same split as for seeds: the queued plant is offered while it waits, but the tap is refused if
// it can't go back.
bool ItemUseReplantFloraUndo::CanUse(const Item&, SceneObject* game_object) const {
    return FitsBackIntoTheBag<QueuedFloraController>(game_object);
}

bool ItemUseReplantFloraUndo::IsInteractable(const InventorySlot&, SceneObject* game_object) const {
    return Waits<QueuedFloraController>(game_object);
}

void ItemUseReplantFloraUndo::UseOn(Item&, SceneObject& target) {
    if (!TakeBack<QueuedFloraController>(target))
        Deselect();
}

bool ItemUseOnNode::IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const {
    const auto* node = CarriedBy<NodeController>(game_object);
    // Kinds are compared by pointer, so the node's data must refer to the very same NodeType asset
    // as this use.
    return node && node->Node_data->type == _node_type && IsUsable(inventory_slot);
}

// Checks only that there is a node; its kind was checked in IsInteractable. Without a node it
// returns before Deselect, so the selection stays.
void ItemUseOnNode::UseOn(Item&, SceneObject& target) {
    auto* node = target.Get<NodeController>();
    if (!node)
        return Log::Warning(name() + " Requires node controller", this);
    Harvest(*node);
    Deselect();
}

void ItemUseOnNode::Fields(FieldList& field) {
    ItemUseOnTarget::Fields(field);
    field("_harvest_node", _harvest_node);
    field("_node_type", _node_type);
}

// Marks the node itself, where mining sends the node's object out over _harvest_node.
void ItemUseChop::Harvest(NodeController& node) {
    node.QueueForRemoval();
}

void ItemUseMine::Harvest(NodeController& node) {
    _harvest_node->Raise(name(), &node.object());
}

// --- Out of the bag, or at the store

void ItemUseRandomSeedIdentify::Use(Item& item, SceneObject*) {
    auto* glass = dynamic_cast<ItemSeedIdentification*>(&item);
    FloraData* drawn = glass ? glass->random_seed->flora_combined_option->GetFlora() : nullptr;
    InventorySpace& bag = *_shared_is->Value();
    // The draw comes before the removal, so a failed draw costs no seed. A null drawn also covers
    // a wrong item, which keeps glass from being followed when null. A nonzero result from Remove
    // ends the use with nothing added.
    if (!drawn || bag.Remove(glass->random_seed, 1, true) != 0)
        return;
    // Room is asked for after the random seed has left, so any space it freed counts. If the drawn
    // item still doesn't fit, the random seed goes back instead.
    bag.Add(bag.HasSpaceFor(drawn->item(), 1) ? drawn->item() : glass->random_seed, 1);
}

bool ItemUseRandomSeedIdentify::CanUse(const Item& item, SceneObject*) const {
    const auto* glass = dynamic_cast<const ItemSeedIdentification*>(&item);
    const InventorySpace& bag = *_shared_is->Value();
    // The item alone isn't enough: the bag must also hold at least one of the random seeds it
    // identifies, and that kind must be discovered.
    return glass && glass->random_seed->is_discovered() && bag.HasCountOfItem(glass->random_seed, 1) &&
           bag.HasSpaceFor(glass, 1);
}

bool ItemUseRandomSeedIdentify::IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const {
    return game_object && IsUsable(inventory_slot);
}

void ItemUseRandomSeedIdentify::Fields(FieldList& field) {
    ItemUse::Fields(field);
    field("_shared_is", _shared_is);
}

void ItemUseBoost::Use(Item& item, SceneObject*) {
    auto* tonic = dynamic_cast<ItemBoost*>(&item);
    if (!tonic)
        return;
    Boost& boost = *tonic->boost;
    boost.UseBoostItem();
    _boost_interaction->Raise(name(), "item_used_" + boost.analytics_key);
    // Divides as double to keep the fraction: 90 seconds give 1.5 minutes.
    const std::string time = Format(td_boost_minutes->text, double(boost.seconds_to_grant_per_purchase) / 60);
    ToolTipSystem::ShowWithDelayShort(boost.translated_description() + "\n" + time, boost.translated_name());
}

// Use doesn't repeat these two tests, so they have to pass before it is called.
bool ItemUseBoost::CanUse(const Item& item, SceneObject*) const {
    const auto* tonic = dynamic_cast<const ItemBoost*>(&item);
    return tonic && tonic->boost->is_enabled() && tonic->boost->HasRoomForPurchase();
}

void ItemUseBoost::TellWhyNot(const Item& item, const InventorySpace&) const {
    const auto* tonic = dynamic_cast<const ItemBoost*>(&item);
    if (!tonic)
        return;
    const Boost& boost = *tonic->boost;
    // Mirrors CanUse: if the boost is enabled, the refusal can only come from a lack of room for
    // more time; otherwise the boost's own condition explains itself.
    const std::string reason = boost.is_enabled() ? td_boost_full->text : boost.condition_is_enabled.GetDescription();
    ToolTipSystem::ShowWithDelayShort(reason + "\n" + td_tonic_kept->text, boost.translated_name());
}

// Needs no target, so a boost can be used straight from the bag.
bool ItemUseBoost::IsInteractable(const InventorySlot& inventory_slot, SceneObject*) const {
    return IsUsable(inventory_slot);
}

void ItemUseBoost::Fields(FieldList& field) {
    ItemUse::Fields(field);
    field("_boost_interaction", _boost_interaction);
}

bool ItemUseAward::CanUse(const Item& item, SceneObject*) const {
    return dynamic_cast<const ItemCurrency*>(&item);
}

bool ItemUseAward::IsInteractable(const InventorySlot& inventory_slot, SceneObject*) const {
    return IsUsable(inventory_slot);
}

void ItemUseAward::Fields(FieldList& field) {
    ItemUse::Fields(field);
    field("ignore_max_capacity", ignore_max_capacity);
}

// One Add covers the whole lot: 25 per item, 4 times, adds 100 at once. The amount becomes a
// double before multiplying, so the product isn't worked out in integers.
void ItemUseCurrency::UseTimes(Item& item, SceneObject*, int times) {
    if (auto* money = dynamic_cast<ItemCurrency*>(&item))
        money->currency_to_award->Add(double(money->amount_to_award) * times, ignore_max_capacity);
}

void ItemUseCurrencyMaxCapacity::Use(Item& item, SceneObject*) {
    auto* money = dynamic_cast<ItemCurrency*>(&item);
    if (!money)
        return;
    Currency& currency = *money->currency_to_award;
    // A share means nothing without a cap, so such a currency gets only a warning. With a cap of
    // 500, an amount of 1 asks for 500.
    if (currency.has_max_value)
        currency.Add(currency.max_value() * double(money->amount_to_award), ignore_max_capacity);
    else
        Log::Warning(name() + " Trying to award when currency doesn't have max capacity", this);
}

void ItemUseExpand::Use(Item&, SceneObject*) {
    _shared_is->Value()->ExpandInventorySlots();
}

// The slot isn't looked at, not even its count; only whether the bag can still grow decides.
bool ItemUseExpand::IsInteractable(const InventorySlot&, SceneObject*) const {
    return _shared_is->Value()->CanExpandInventorySlots();
}

void ItemUseExpand::Fields(FieldList& field) {
    ItemUse::Fields(field);
    field("_shared_is", _shared_is);
}

// --- Packs

void ItemUsePackOfItems::Use(Item& item, SceneObject*) {
    // Draws are independent, so the same item can come up twice. A draw that is missing or has no
    // item is skipped and not repeated, so fewer items than asked for may arrive.
    for (int draw = 0; draw < _num_to_generate_on_use; ++draw)
        if (std::optional<ItemCount> drawn = GetItem(item); drawn && drawn->item)
            _shared_is->Value()->Add(drawn->item, drawn->count);
    // Raised once per use, not per draw, and even if every draw came up empty.
    if (_on_use)
        _on_use->Raise(name());
}

// Nobody knows beforehand what comes out, and what doesn't fit would be lost.
bool ItemUsePackOfItems::CanUse(const Item&, SceneObject*) const {
    // Reckons with the worst case of one new slot per draw: 3 draws need 3 empty slots, even if
    // the items might have stacked.
    return _shared_is->Value()->HasEnoughEmptySlots(_num_to_generate_on_use);
}

bool ItemUsePackOfItems::IsInteractable(const InventorySlot& inventory_slot, SceneObject* game_object) const {
    return game_object && IsUsable(inventory_slot);
}

std::optional<ItemCount> ItemUsePackOfItems::GetItem(Item&) {
    // An empty list has nothing to pick from, so it counts as no draw.
    if (_valid_items.empty())
        return std::nullopt;
    return ItemCount{RandomExtensions::GetRandom(_valid_items), 1};
}

void ItemUsePackOfItems::Fields(FieldList& field) {
    ItemUse::Fields(field);
    field("_num_to_generate_on_use", _num_to_generate_on_use);
    field("_valid_items", _valid_items);
    field("_shared_is", _shared_is);
    field.Optional("_on_use", _on_use);
}

// Unlike the base pack, needs no target.
bool ItemUsePackOfSeeds::IsInteractable(const InventorySlot& inventory_slot, SceneObject*) const {
    return IsUsable(inventory_slot);
}

// Draws from the pack's own option instead of _valid_items. A wrong item or a failed draw gives
// nothing.
std::optional<ItemCount> ItemUsePackOfSeeds::GetItem(Item& item) {
    auto* pack = dynamic_cast<ItemPackOfSeeds*>(&item);
    FloraData* drawn = pack ? pack->flora_combined_option->GetFlora() : nullptr;
    if (!drawn)
        return std::nullopt;
    return ItemCount{drawn->item(), 1};
}

bool ItemUsePackOfLoot::IsInteractable(const InventorySlot& inventory_slot, SceneObject*) const {
    return IsUsable(inventory_slot);
}

// Hands the loot out itself instead of returning it, so calling this has effects; it isn't a mere
// look at what would come.
std::optional<ItemCount> ItemUsePackOfLoot::GetItem(Item& item) {
    auto* pack = dynamic_cast<ItemPackOfLoot*>(&item);
    const std::vector<Loot> roll = pack ? pack->GetLoot() : std::vector<Loot>();
    if (roll.empty())
        return std::nullopt;
    float delay = 0;
    // Room is asked piece by piece, just before each is collected, so what earlier pieces took up
    // counts. One roll can end partly in the bag and partly at the house.
    for (const Loot& loot : roll) {
        if (loot.CanCollectLoot()) {
            loot.CollectLoot();
        } else {
            _spawn_loot_at_base->Raise(name(), LootAtBaseRequest{loot, delay});
            // Staggers the drops: the first has delay 0, the second 0.1 to 0.4, the third 0.2 to
            // 0.8.
            delay += Random::Range(0.1f, 0.4f);
        }
    }
    // The delay doubles as a sign that something dropped, since each drop adds at least 0.1. The
    // player gets one message per roll, however many pieces fell.
    if (delay > 0)
        ShowOutOfSpace(_td_menu_title_inventory, _td_out_of_space, "\n" + _td_loot_dropped->text);
    // A draw without an item: the loot is already dealt with, so the loop in Use must add nothing
    // more to the bag.
    return ItemCount{};
}

void ItemUsePackOfLoot::Fields(FieldList& field) {
    ItemUsePackOfItems::Fields(field);
    field("_spawn_loot_at_base", _spawn_loot_at_base);
    field("_td_menu_title_inventory", _td_menu_title_inventory);
    field("_td_out_of_space", _td_out_of_space);
    field("_td_loot_dropped", _td_loot_dropped);
}

ASSET_CLASS(ItemUse);
ASSET_CLASS(ItemUseBoost);
ASSET_CLASS(ItemUseChop);
ASSET_CLASS(ItemUseCurrency);
ASSET_CLASS(ItemUseCurrencyMaxCapacity);
ASSET_CLASS(ItemUseExpand);
ASSET_CLASS(ItemUseMine);
ASSET_CLASS(ItemUseOnTarget);
ASSET_CLASS(ItemUsePackOfItems);
ASSET_CLASS(ItemUsePackOfLoot);
ASSET_CLASS(ItemUsePackOfSeeds);
ASSET_CLASS(ItemUseRandomSeed);
ASSET_CLASS(ItemUseRandomSeedIdentify);
ASSET_CLASS(ItemUseReplantFlora);
ASSET_CLASS(ItemUseReplantFloraUndo);
ASSET_CLASS(ItemUseSeed);
ASSET_CLASS(ItemUseSeedQueueUndo);
ASSET_CLASS(ItemUseTill);
ASSET_CLASS(ItemUseTillQueueUndo);
ASSET_CLASS(ItemUseType);

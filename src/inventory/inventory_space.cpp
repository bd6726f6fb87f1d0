/*
 * Keeps rows of item stacks and moves units in and out of them. A space's Add and Remove choose
 * the stacks, and the slots do the arithmetic. A slot then reports through the callbacks that
 * NewSlot wired: ItemAdded and ItemRemoved tell the listeners and save, and ItemRemoved tidies the
 * row before that. An empty slot holds the catalogue's empty item, not null. A removal can drop
 * slots from the row, so whoever goes on using one afterwards must hold a shared_ptr to it.
 */
#include "inventory/inventory_space.h"

#include <algorithm>
#include <cmath>

#include "economy/idle_attribute.h"
#include "inventory/item_uses.h"
#include "inventory/items_reference.h"
#include "inventory/slot_sorting.h"
#include "persistence/save_containers.h"
#include "ui/messages/tooltips.h"
#include "ui/texts/translations.h"

namespace {

// Bounds the loops of Add and Remove, where a pass deals with one stack. It ends a loop whose
// passes no longer bring the rest down.
constexpr int kMostPasses = 99;
constexpr float kTrashCapacity = 999;

template <class Test>
InventorySlots SlotsWhere(const InventorySlots& slots, Test fits) {
    InventorySlots fitting;
    for (const auto& slot : slots)
        if (fits(*slot->item))
            fitting.push_back(slot);
    return fitting;
}

}  // namespace

void ShowOutOfSpace(const TranslationData* title, const TranslationData* out_of_space, const std::string& more) {
    ToolTipSystem::ShowWithDelayShort((out_of_space ? out_of_space->text : "") + more, title ? title->text : "");
}

// --- A slot

int InventorySlot::GetMaxQuantity() const {
    return item->max_count;
}

bool InventorySlot::EnoughToUse() const {
    return Enough(item->count_to_use());
}

bool InventorySlot::CanCombineWithSlot(const InventorySlot& from) const {
    return &from != this && item->IsSameAs(from.item) && HasCapacity() && from.count > 0;
}

bool InventorySlot::CanUse(SceneObject* target) const {
    return item->CanUse(target);
}

// Takes what fits and returns the rest: with a maximum of 10 and 8 held, Add(5) takes 2 and
// returns 3. The maximum holds for an unlimited slot too. The callback runs after the count has
// changed, even when nothing fitted.
int InventorySlot::Add(int value) {
    int added = std::min(value, GetMaxQuantity() - count);
    count += added;
    on_item_added(item, added);
    return value - added;
}

int InventorySlot::Remove(int value) {
    if (unlimited)
        return 0;
    auto kept = weak_from_this().lock();  // its space may drop it as it hears of this
    int removed = std::min(value, count);
    count -= removed;
    on_item_removed(item, -removed);
    return value - removed;
}

// Overwrites the stack without a look at what it held or at the maximum, so the caller picks an
// empty slot and caps the count.
void InventorySlot::UpdateContents(Item* new_item, int new_count, bool silent) {
    item = new_item;
    count = new_count;
    if (!silent)
        on_item_added(item, count);
}

void InventorySlot::CombineStack(InventorySlot& from) {
    if (!CanCombineWithSlot(from))
        return;
    // Add returns what didn't fit, so the difference is what moved: 6 offered to a stack of 8 with
    // a maximum of 10 leave 4 over, and 2 are removed from the source.
    int offered = from.count;
    from.Remove(offered - Add(offered));
}

// Whether the item can be used on the target, and whether enough units are held, is for the caller
// to ask first through CanUse and EnoughToUse.
void InventorySlot::Use(SceneObject* target) {
    auto kept = weak_from_this().lock();
    Item* used = item;
    if (used->has_cost_to_use && !used->Purchase(1))
        return;
    used->Use(target);
    Remove(used->count_to_use());
}

void InventorySlot::Items(FieldList& field) {
    field(item);
    field(count);
    field(unlimited);
    field(is_for_sale);
}

// --- Loading and saving

void InventorySpace::Load(int min_level, bool load_expansion_slots) {
    auto saved = _load_inventory ? _user_data_world->data->inventory.Get(key) : std::vector<StringIntPair>();
    // The expansion level has to be in place before MaxSlots is asked, or slots the player has
    // gained would be marked temporary.
    if (load_expansion_slots && _expansion_slots_template)
        _expansion_slots_template->LoadCascade(min_level);
    slots.clear();
    if (saved.empty()) {
        GenerateSlotsToMax();
        return;
    }
    int max_slots = MaxSlots();
    // A record with an unknown key or a negative count is dropped and takes no place. One with a
    // count of 0 or the empty item becomes an empty slot, so the stacks after it keep their
    // positions.
    for (const auto& [item_key, count] : saved) {
        Item* item = GetInventoryItem(item_key);
        if (!item) {
            Log::Warning(name() + " Load - Didn't find valid inventory item to match key", this);
        } else if (count < 0) {
            Log::Warning(Format("{0} Load - Left out {1} with a count of {2}", this, item_key, count), this);
        } else {
            slots.push_back(count > 0 && item != GetEmptyItem() ? NewSlot(item, count) : GetEmptySlot(false));
            // Judged after the push: with room for 10, the 11th slot makes the size 11 and is
            // temporary.
            slots.back()->is_temp = int(slots.size()) > max_slots;
        }
    }
    while (int(slots.size()) < max_slots)
        slots.push_back(GetEmptySlot(false));
    OnLoaded();
}

void InventorySpace::LoadWithKey(const std::string& new_key, int level, bool load_expansion_slots) {
    key = new_key;
    Load(level, load_expansion_slots);
}

bool InventorySpace::IsLoaded(Callback<> action) {
    if (_is_loaded)
        action();
    else
        _on_loaded.Add(std::move(action));
    return _is_loaded;
}

void InventorySpace::OnLoaded() {
    // Set before the actions run, so that one which calls IsLoaded again runs at once instead of
    // being queued.
    _is_loaded = true;
    _on_loaded.Run();
}

void InventorySpace::Save() {
    if (!_save_inventory)
        return;
    // Empty slots are written as well, because a slot's place in the list is its place in the row.
    // Load works out is_temp from that place.
    std::vector<StringIntPair> records;
    records.reserve(slots.size());
    for (const auto& slot : slots)
        records.push_back({slot->item->GetKey(), slot->count});
    _user_data_world->data->inventory.Set(key, std::move(records));
}

// --- What it holds

std::string InventorySpace::GetName() const {
    return _td_name ? _td_name->text : display_name;
}

Item* InventorySpace::GetEmptyItem() const {
    return _valid_items_reference->empty;
}

Item* InventorySpace::GetInventoryItem(const std::string& item_key) const {
    return _valid_items_reference->Get(item_key);
}

int InventorySpace::CountOfItem(const Item* item) const {
    int count = 0;
    for (const auto& slot : slots)
        if (slot->item->IsSameAs(item))
            count += slot->count;
    return count;
}

int InventorySpace::CountOfItemsInSlots() const {
    int count = 0;
    for (const auto& slot : slots)
        count += slot->count;
    return count;
}

InventorySlots InventorySpace::GetSlotsOfType(const ItemType* type) const {
    return SlotsWhere(slots, [&](const Item& item) { return item.type == type; });
}

InventorySlots InventorySpace::GetSlotsOfType(const std::vector<ItemType*>& types) const {
    return SlotsWhere(slots, [&](const Item& item) { return std::count(types.begin(), types.end(), item.type) > 0; });
}

InventorySlots InventorySpace::GetSlotsOfUseType(const ItemUseType* use_type) const {
    return SlotsWhere(slots, [&](const Item& item) { return item.item_use && item.use_type() == use_type; });
}

// Emptiness goes by the item and not by the count. A slot that has just reached 0 is empty only
// once ItemRemoved has given it the empty item.
int InventorySpace::NumEmptySlots() const {
    return int(std::count_if(slots.begin(), slots.end(), [&](const auto& slot) { return IsSlotEmpty(*slot); }));
}

InventorySlot* InventorySpace::FirstEmptySlot() const {
    auto found = std::find_if(slots.begin(), slots.end(), [&](const auto& slot) { return IsSlotEmpty(*slot); });
    return found == slots.end() ? nullptr : found->get();
}

InventorySlot* InventorySpace::FirstTempSlot() const {
    auto found = std::find_if(slots.begin(), slots.end(), [](const auto& slot) { return slot->is_temp; });
    return found == slots.end() ? nullptr : found->get();
}

InventorySlots::iterator InventorySpace::PlaceOf(const InventorySlot& slot) {
    return std::find_if(slots.begin(), slots.end(), [&](const auto& other) { return other.get() == &slot; });
}

// --- What fits

int InventorySpace::MaxSlots() const {
    return default_slots + (_expansion_slots_template ? _expansion_slots_template->GetCascadeLevel() : 0);
}

float InventorySpace::GetCapacityAvailableExisting(const Item* item) const {
    float capacity = 0;
    for (const auto& slot : slots)
        if (slot->item->IsSameAs(item) && slot->HasCapacity())
            capacity += float(slot->GetMaxQuantity() - slot->count);
    return capacity;
}

float InventorySpace::GetCapacityAvailableEmpty(const Item* item) const {
    return float(NumEmptySlots()) * float(item->max_count);
}

float InventorySpace::GetCapacityAvailable(const Item* item) const {
    return is_trash ? kTrashCapacity : GetCapacityAvailableExisting(item) + GetCapacityAvailableEmpty(item);
}

// With a maximum of 10, stacks of 8 and 5 leave 2 + 5 = 7, and two empty slots add 20, so 27 units
// fit and 28 don't.
bool InventorySpace::HasSpaceFor(const Item* item, int count) const {
    return GetCapacityAvailableExisting(item) + GetCapacityAvailableEmpty(item) >= float(count);
}

int InventorySpace::NumNewSlotsRequired(const Item* item, int count) const {
    if (GetCapacityAvailableExisting(item) >= float(count))
        return 0;
    // With a maximum of 10 and no room in the stacks, 25 units give 25 / 10 + 1 = 3, and 10 units
    // give 2 although one slot would do. The lower bound of 1 prevents a division by zero.
    return count / std::max(item->max_count, 1) + 1;
}

// --- Gains and losses

int InventorySpace::Add(Item* item, int count) {
    // Tops up stacks before opening empty slots. With a maximum of 10, a stack of 8 and two empty
    // slots, 25 units go in as 2, 10 and 10; the next pass finds no place and returns 3. What went
    // in stays in.
    int rest = count, passes = 0;
    while (rest > 0 && passes < kMostPasses) {
        ++passes;
        auto stack = std::find_if(slots.begin(), slots.end(),
                                  [&](const auto& slot) { return slot->item->IsSameAs(item) && slot->HasCapacity(); });
        if (stack != slots.end()) {
            rest = (*stack)->Add(rest);
        } else if (InventorySlot* empty = FirstEmptySlot()) {
            int added = std::min(rest, item->max_count);
            rest -= added;
            empty->UpdateContents(item, added, false);
        } else {
            Log::Warning(name() + " Add: No slot capacity & all stacks full - show player warning", this);
            ShowOutOfSpace(_td_menu_title_inventory, _td_out_of_space);
            Save();
            return rest;
        }
    }
    if (passes == kMostPasses)
        Log::Warning(Format("{0} Add: got in a bad loop {1} {2} {3}", this, item, count, rest), this);
    Save();
    return rest;
}

int InventorySpace::Remove(const Item* item, int count, bool requires_all) {
    if (requires_all && !HasCountOfItem(item, count))
        return count;
    int rest = count, passes = 0;
    while (rest > 0 && passes < kMostPasses) {
        ++passes;
        // Searching backwards, 12 units from stacks of 10, 10 and 4 empty the last one and take 8
        // from the middle one. An emptied stack isn't found again, since ItemRemoved has given it
        // the empty item.
        auto last = std::find_if(slots.rbegin(), slots.rend(), [&](const auto& s) { return s->item->IsSameAs(item); });
        if (last == slots.rend())
            break;
        // A copy of the pointer, because ItemRemoved may erase the slot during Remove, which would
        // leave both the iterator and a plain reference dangling.
        std::shared_ptr<InventorySlot> stack = *last;
        rest = stack->Remove(rest);
        if (stack->count == 0)
            UpdateTempSlots(*stack);
    }
    if (passes == kMostPasses)
        Log::Warning(Format("{0} Remove: got in a bad loop {1} {2} {3}", this, item, count, rest), this);
    Save();
    return rest;
}

int InventorySpace::RemoveItemsFromSlot(InventorySlot& slot, int count, bool requires_all) {
    if (requires_all && slot.count < count)
        return count;
    auto kept = slot.weak_from_this().lock();
    int rest = slot.Remove(count);
    if (rest != 0 || slot.count <= 0)
        UpdateTempSlots(slot);
    else
        Save();
    return rest;
}

void InventorySpace::ItemAdded(Item* item, int count) {
    on_item_added.Run(item, count);
    on_item_changed.Run();
    Save();
}

void InventorySpace::ItemRemoved(Item* item, int count) {
    for (const auto& slot : slots)
        if (slot->count == 0)
            slot->item = GetEmptyItem();
    // The row is settled before anyone is told, so listeners find no count of 0 under the old
    // item.
    FillEmptySlots();
    on_item_removed.Run(item, count);
    on_item_changed.Run();
    Save();
}

void InventorySpace::FillEmptySlots() {
    while (true) {
        InventorySlot *empty = FirstEmptySlot(), *temporary = FirstTempSlot();
        if (!empty || !temporary)
            break;
        // With 10 regular and 2 temporary slots, an emptied regular one is erased and the first
        // temporary one becomes regular: 10 regular and 1 temporary remain.
        temporary->is_temp = false;
        // Erasing may destroy the slot and shifts the row, so both pointers are looked up anew in
        // each round.
        slots.erase(PlaceOf(*empty));
    }
    Save();
}

void InventorySpace::UpdateTempSlots(InventorySlot& slot) {
    InventorySlot* temporary = FirstTempSlot();
    if (!temporary) {
        slot.item = GetEmptyItem();
        return;
    }
    temporary->is_temp = false;
    // The slot may have left the row already, through FillEmptySlots, and erasing end() is
    // undefined.
    if (auto place = PlaceOf(slot); place != slots.end())
        slots.erase(place);
    Save();
}

// --- Growing

bool InventorySpace::CanExpandInventorySlots() const {
    return can_expand && _expansion_slots_template && _expansion_slots_template->CanLevelUpAndEnough();
}

void InventorySpace::ExpandInventorySlots() {
    if (CanExpandInventorySlots() && _expansion_slots_template->Upgrade())
        ExpandInventorySlotsForce();
}

void InventorySpace::ExpandInventorySlotsForce() {
    if (InventorySlot* temporary = FirstTempSlot())
        temporary->is_temp = false;
    else
        slots.push_back(GetEmptySlot(false));
    OnSlotUpdated();
}

void InventorySpace::GenerateSlotsToMax() {
    // Starts at the present size, so slots already there stay. With 3 default items and room for
    // 13, 3 slots are filled and 10 are empty; default items beyond the room are left out.
    for (size_t index = slots.size(); int(index) < MaxSlots(); ++index) {
        if (index >= _default_items.size()) {
            slots.push_back(GetEmptySlot(false));
            continue;
        }
        const InventorySlot& start = _default_items[index];
        slots.push_back(NewSlot(start.item, start.count, start.unlimited));
        slots.back()->is_for_sale = start.is_for_sale;
    }
}

// Makes slots that report to this space. A slot put in the row by other means would change without
// telling listeners, tidying or saving.
std::shared_ptr<InventorySlot> InventorySpace::NewSlot(Item* item, int count, bool unlimited) {
    auto slot = std::make_shared<InventorySlot>(item, count, unlimited, is_store);
    slot->on_item_added = {this, &InventorySpace::ItemAdded};
    slot->on_item_removed = {this, &InventorySpace::ItemRemoved};
    return slot;
}

std::shared_ptr<InventorySlot> InventorySpace::GetEmptySlot(bool is_temp) {
    auto slot = NewSlot(GetEmptyItem(), 0);
    slot->is_temp = is_temp;
    return slot;
}

std::shared_ptr<InventorySlot> InventorySpace::GetExpansionSlot() {
    _valid_items_reference->expansion->SetCost(_expansion_slots_template);
    auto slot = NewSlot(_valid_items_reference->expansion, 1);
    slot->is_for_sale = slot->is_temp = true;
    return slot;
}

// --- Order

void InventorySpace::SwapSlots(const InventorySlot& slot_1, const InventorySlot& slot_2) {
    auto first = PlaceOf(slot_1), second = PlaceOf(slot_2);
    if (first != slots.end() && second != slots.end())
        std::iter_swap(first, second);
}

// The position counts in the row without the slot: moving A to 2 in A B C D gives B C D and then B
// C A D.
void InventorySpace::InsertSlotAtPosition(const InventorySlot& slot, int position) {
    auto place = PlaceOf(slot);
    if (place == slots.end() || position < 0 || position >= int(slots.size()))
        return;
    std::shared_ptr<InventorySlot> moved = *place;
    slots.erase(place);
    slots.insert(slots.begin() + position, std::move(moved));
    Save();
}

void InventorySpace::Sort(const InventorySlotSortOption& sort_option, bool ascending) {
    slots = sort_option.Sort(slots, ascending);
    OnSlotUpdated();
}

void InventorySpace::SortNonEmptySlotsLeft() {
    std::stable_partition(slots.begin(), slots.end(), [&](const auto& slot) { return !IsSlotEmpty(*slot); });
    OnSlotUpdated();
}

// Drops the listeners and the actions still waiting for a load as well, so whoever wants news of
// the space must subscribe again afterwards.
void InventorySpace::ResetUnconditional() {
    _is_loaded = false;
    _on_loaded.Clear();
    on_item_added.Clear();
    on_item_removed.Clear();
    on_slot_updated.Clear();
    on_item_changed.Clear();
    slots.clear();
}

void InventorySpace::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("key", key);
    field("display_name", display_name);
    field.Optional("_td_name", _td_name);
    field("default_slots", default_slots);
    field("can_expand", can_expand);
    field("show_expansion_slot", show_expansion_slot);
    field("is_store", is_store);
    field("is_trash", is_trash);
    field("has_unlimited_space", has_unlimited_space);
    field("_valid_items_reference", _valid_items_reference);
    field("_default_items", _default_items);
    field("_user_data_world", _user_data_world);
    field.Optional("_expansion_slots_template", _expansion_slots_template);
    field("_save_inventory", _save_inventory);
    field("_load_inventory", _load_inventory);
    field("_td_menu_title_inventory", _td_menu_title_inventory);
    field("_td_out_of_space", _td_out_of_space);
}

ASSET_CLASS(InventorySpace);
ASSET_CLASS(InventorySpaceByWorld);
ASSET_CLASS(SharedInventorySpace);

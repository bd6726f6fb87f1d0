/*
 * Turns the organic items in a building's inventory space into loot, paying each item's weight
 * from a stored value. While the game runs, an endless routine adds value pass by pass, spends it
 * in ProcessCompost and hands the loot to SpawnLoot. Time away takes another path:
 * ProcessIdleCompost works through whole cycles at once, but spends the value by the same method.
 * Both paths share the stored value and the inventory, which Load has to prepare first.
 */
#include "buildings/compost.h"

#include <algorithm>
#include <cmath>

#include "boosts/boost.h"
#include "buildings/highlights.h"
#include "engine/core/random.h"
#include "engine/data/asset_copies.h"
#include "flora/plants/idle_maturity.h"
#include "framework/event_channels.h"
#include "framework/number_display.h"
#include "framework/routines.h"
#include "inventory/inventory_requests.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "ui/messages/rising_texts.h"
#include "ui/view/cameras.h"
#include "ui/view/face_camera.h"

namespace {

// GainValue divides the rate by this, so the passes of one cycle together bring the full rate.
constexpr int kPassesPerCycle = 3;
constexpr float kEffectWait = 5;  // seconds
constexpr int kLargestGroup = 99;

// None for an empty slot, too.
const IItemOrganic* OrganicIn(const InventorySlot& slot) {
    return slot.count > 0 ? dynamic_cast<const IItemOrganic*>(slot.item) : nullptr;
}

}  // namespace

void CompostBuildingController::Load(BuildingData* data) {
    BuildableObject::Load(data);
    Setup();
    // Casting to a reference throws std::bad_cast for a building of another kind, instead of
    // leaving a null pointer to be met later.
    building_type_compost = &dynamic_cast<BuildingTypeCompost&>(*building_type);
    _highlight_controller->Setup(building_type);
    inventory_space = AssetCopies::For(*this, _inventory_space_copy);
    // The building's name is part of the key, so two compost buildings keep their contents apart
    // only as long as their names differ.
    inventory_space->LoadWithKey(_inventory_space_copy->key + "_" + name(),
                                 int(building_type_compost->ia_level()->curr_value()), true);
    const auto& saved = _user_data_world_container->data->floats;
    _stored_compost_value = std::max(saved.Get(value_key()), 0.0f);
    _warm_minutes_kept = std::max(saved.Get(warmth_key()), 0.0f);
    // Taken once, at loading, so a boost that is started later does not lengthen the warmth
    // counted for the absence.
    _warm_until = _compost_boost->time_boost_ends();
    // Set only once the kind, the inventory and the saved values are in place, because Save and
    // ProcessIdleCompost rely on it.
    _is_loaded = true;
    _highlight_controller->DetermineUpgradeHighlightStatus();
    _particle_system->SetActive(false);
    CheckCompostingStatus();
    on_rotate.AddOnce(this, &CompostBuildingController::TurnTextsToCamera);
    RoutineHelpers::DoAfterDelay(this, 1, [this] { TurnTextsToCamera(); });
    // Without this a repeated Load would leave two listeners, and one absence would be composted
    // twice.
    _idle_maturity->OnCollected.Remove(this, &CompostBuildingController::ProcessIdleCompost);  // it may be a pooled one
    _idle_maturity->AddCollectedListener({this, &CompostBuildingController::ProcessIdleCompost});
}

void CompostBuildingController::Save() {
    BuildableObject::Save();
    // Before loading is done the members do not yet hold the saved values, and writing them would
    // overwrite the save.
    if (!_is_loaded)
        return;
    auto& saved = _user_data_world_container->data->floats;
    saved.Set(value_key(), _stored_compost_value);
    // Warmth is carried on only while the absence can still be collected; afterwards 0 keeps it
    // from being counted again. The sum is worked out anew each time, so saving twice does not add
    // to it.
    saved.Set(warmth_key(), _idle_maturity->can_collect_idle ? WarmMinutesAway() : 0);
}

void CompostBuildingController::Destroy() {
    // A key that is added to Save belongs here too, or its value outlives the building.
    for (const std::string& key : {value_key(), warmth_key()})
        _user_data_world_container->data->floats.Remove(key);
    BuildableObject::Destroy();
}

void CompostBuildingController::TurnTextsToCamera() {
    _face_camera->SetCamera(CameraController::Main());
}

// The level must have risen before this call: nothing in here raises it.
void CompostBuildingController::LevelUp() {
    UpdateModelBasedOnLevel();
    _action_on_status_changed();
    _building_upgraded->Raise(name(), building_type->key);
    _compost_controller_upgraded->Raise(name());
    inventory_space->GenerateSlotsToMax();
}

// --- Asking

bool CompostBuildingController::CanAddToCompost(const InventorySlot& inventory_slot) const {
    // The slot must hold an item. Room for one piece is enough, so a stack of 20 passes even if
    // only one would fit.
    return std::ranges::count(_compostable_item_types, inventory_slot.item->type) > 0 &&
           inventory_space->HasSpaceFor(inventory_slot.item, 1);
}

// Slot order is the order of composting. The slot still belongs to the inventory space; null means
// nothing organic is left.
InventorySlot* CompostBuildingController::FirstOrganicSlot() const {
    for (const auto& slot : inventory_space->slots)
        if (OrganicIn(*slot))
            return slot.get();
    return nullptr;
}

Item* CompostBuildingController::NextCompostItem() const {
    const InventorySlot* slot = FirstOrganicSlot();
    return slot ? slot->item : nullptr;
}

int CompostBuildingController::GetCurrentInventorySpaceWeight() const {
    int weight = 0;
    // Three items of weight 4 and two of weight 5 make 22, the value it takes to compost them all.
    for (const auto& slot : inventory_space->slots)
        if (const IItemOrganic* organic = OrganicIn(*slot))
            weight += organic->weight() * slot->count;
    return weight;
}

int CompostBuildingController::GetFullCycles(float seconds) const {
    // Only whole cycles count: 125 seconds with a cycle of 60 give 2, and the last 5 seconds are
    // dropped. The cycle time must not be 0.
    return int(std::floor(seconds / _cycle_time_in_seconds));
}

// --- Working

void CompostBuildingController::CheckCompostingStatus() {
    // A second routine beside the first would double the gain, so repeated calls are harmless only
    // through this test.
    if (!_compost_routine.IsRunning())
        _compost_routine = StartRoutine(CompostRoutine());
}

Routine CompostBuildingController::CompostRoutine() {
    // A cycle of 60 seconds gives 60 / 3 - 5 = 15, so a pass takes 5 + 15 = 20. Cycles under 30
    // seconds meet the lower bound: a pass then takes 10 seconds, and three of them outlast the
    // cycle.
    const float wait = std::max(_cycle_time_in_seconds / kPassesPerCycle - kEffectWait, kEffectWait);
    while (true) {
        co_await Yielders::Get(kEffectWait);
        _particle_system->SetActive(true);
        co_await Yielders::Get(wait);
        // With nothing inside, no value piles up for later items and no moonlight is spent.
        if (inventory_space->IsEmpty())
            continue;
        // Gaining comes before processing, so this pass can already spend what it brings.
        GainValue();
        SpawnLoot(LootTable::ConsolidateLoot(ProcessCompost(), kLargestGroup));
        inventory_space->SortNonEmptySlotsLeft();
        _particle_system->SetActive(false);
    }
}

// With a rate of 30 a pass brings 10, and a boost value of 2 makes it 20. If moonlight is spent
// and the boost rate is 1.5, a bonus of 10 follows.
void CompostBuildingController::GainValue() {
    float gain = float(building_type_compost->ia_rate()->curr_value()) / kPassesPerCycle;
    // A boost value of 0 means no boost, not a gain of nothing.
    if (_current_boost_value->Value() > 0)
        gain *= _current_boost_value->Value();
    _stored_compost_value += gain;
    ShowResourceValueAndImage(gain, 0.25f, false);
    if (!building_type_compost->TryToBoost(gain))
        return;
    // The plain gain is already stored, so only the part above it is added.
    if (const float bonus = gain * (building_type_compost->rested_xp_boost_rate() - 1); bonus > 0) {
        _stored_compost_value += bonus;
        ShowResourceValueAndImage(bonus, 1.25f, true);
    }
}

// A heavy item keeps the lighter ones behind it waiting.
std::vector<Loot> CompostBuildingController::ProcessCompost() {
    std::vector<Loot> loot;
    while (_stored_compost_value > 0) {
        // Looked up again in each round, since the removal below may have emptied the slot. With
        // 12 stored and items of weight 5, two are used up and 2 stays for the next pass.
        InventorySlot* slot = FirstOrganicSlot();
        const IItemOrganic* organic = slot ? OrganicIn(*slot) : nullptr;
        if (!organic || _stored_compost_value < float(organic->weight()))
            break;
        _stored_compost_value -= float(organic->weight());
        slot->Remove(1);
        // An item without a loot table still costs its weight and is gone.
        if (const LootTable* table = organic->compost_loot_table())
            std::ranges::copy(table->GetLoot(1, kLargestGroup, false, false), std::back_inserter(loot));
    }
    return loot;
}

float CompostBuildingController::WarmMinutesAway() const {
    const AwayReward::Absence& away = _idle_maturity->absence();
    const double warm = (std::min(_warm_until, away.returned) - away.left).TotalSeconds();
    // Left at 0:00, back at 10:00 and warm until 4:00 gives a share of 0.4. An absence of no
    // length cannot reach the division, as its warm time is not above 0 either.
    const float share = warm > 0 ? float(warm / (away.returned - away.left).TotalSeconds()) : 0;
    return share * away.minutes + _warm_minutes_kept;
}

void CompostBuildingController::ProcessIdleCompost(bool boosted) {
    const float seconds = _idle_maturity->saved_seconds_away_adj * 2 * (boosted ? _idle_maturity->boost_modifier : 1);
    if (!_is_loaded || seconds <= 0)
        return;
    ProcessCompostCycles(GetFullCycles(seconds));
    // Warm time earns a second run on top of the first: 120 cycles with half the absence warm
    // bring 60 more. Minutes kept from before can exceed the absence, so the share is held at 1.
    if (const float warm = WarmMinutesAway(); warm > 0)
        ProcessCompostCycles(GetFullCycles(seconds * std::min(warm / _idle_maturity->saved_minutes_away, 1.0f)));
    inventory_space->SortNonEmptySlotsLeft();
}

// All of it falls together, or a night's work would litter the garden with single coins.
void CompostBuildingController::ProcessCompostCycles(int cycles) {
    // Value left from earlier is spent first, even when there are no cycles to run.
    std::vector<Loot> loot = ProcessCompost();
    // Stops as soon as the inventory is empty, so the remaining cycles store no value. Each cycle
    // adds the whole rate, without the boosts of GainValue.
    for (int cycle = 0; cycle < cycles && !inventory_space->IsEmpty(); ++cycle) {
        _stored_compost_value += float(building_type_compost->ia_rate()->curr_value());
        std::ranges::copy(ProcessCompost(), std::back_inserter(loot));
    }
    SpawnLoot(LootTable::ConsolidateLoot(loot, kLargestGroup));
}

void CompostBuildingController::SpawnLoot(const std::vector<Loot>& loot) {
    float delay = 0;
    for (const Loot& entry : loot) {
        _spawn_loot->Raise(name(), LootSpawnRequest{entry, object().position(), delay});
        // Delays add up, so the pieces drop one after another: the first at once, the tenth
        // between 0.9 and 3.6 later.
        delay += Random::Range(0.1f, 0.4f);
    }
}

void CompostBuildingController::ShowResourceValueAndImage(double value, float delay, bool is_bonus) {
    // The number becomes text now, not after the delay, so a later gain cannot change what is
    // shown.
    _rising_text_display->ShowValueAndImageAfterDelay(
        (is_bonus ? "+" : "") + DisplayNumberConverter::ConvertNumber(value, 10), false, building_type->icon, delay,
        is_bonus);
}

void CompostBuildingController::OutputList(const std::vector<Loot>& loot_list) const {
    std::string text = Format("Loot: {0}", loot_list.size());
    for (const Loot& loot : loot_list)
        text += Format("\n{0} {1};", loot.data()->name(), loot.count());
    Log::Message(text, this);
}

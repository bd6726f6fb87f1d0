/*
 * Answers what a building costs, how many are bought and whether it is offered; prices and
 * conditions depend on the current world. The number bought lives in the levels of the prices, so
 * buying, refunding, loading and saving it all go through the attributes that costs gives.
 * BuildingDatas passes loading and saving on to its entries, and BuildingUnlockManager watches the
 * conditions once the execution state and the save are ready.
 */
#include "buildings/building_data.h"

#include <algorithm>

#include "buildings/starting_building.h"
#include "economy/currency.h"
#include "effects/particle_effects.h"
#include "gridmap/tile.h"
#include "persistence/execution_states.h"
#include "worlds/worlds.h"

ASSET_CLASS(BuildingData);
ASSET_CLASS(BuildingDatas);
ASSET_CLASS(BuildingDatasByWorld);

const ConditionCount& BuildingData::unlock_condition() const {
    const ConditionCount* condition = unlock_condition_by_world.Find(_curr_world->Value());
    return condition ? *condition : empty_condition;
}

void BuildingData::Unlock() {
    if (!std::exchange(_unlocked, true))
        on_unlocked();
}

// --- Buying

const std::vector<IdleAttribute*>& BuildingData::costs() const {
    // Static, because a reference is returned and has to outlive the call.
    static const std::vector<IdleAttribute*> none;
    const auto* prices = costs_by_world.Find(_curr_world->Value());
    return prices ? *prices : none;
}

bool BuildingData::Enough() const {
    // True for a building without prices, as all_of is for an empty range. HasMoreLevels does the
    // same, while CurrLevel and MaxLevel give 0.
    return std::all_of(costs().begin(), costs().end(), [](IdleAttribute* cost) { return cost->Enough(); });
}

bool BuildingData::HasMoreLevels() const {
    return std::all_of(costs().begin(), costs().end(), [](IdleAttribute* cost) { return cost->CanLevelUp(); });
}

int BuildingData::CurrLevel() const {
    int bought = 0;
    // The highest level counts: prices at levels 3 and 2 give 3.
    for (IdleAttribute* cost : costs())
        bought = std::max(bought, cost->CurrTotalLevel());
    return bought;
}

int BuildingData::MaxLevel() const {
    int most = 0;
    for (IdleAttribute* cost : costs())
        most = std::max(most, cost->NumTotalLevels());
    return most;
}

bool BuildingData::Purchase() {
    std::vector<IdleAttribute*> paid;
    for (IdleAttribute* cost : costs()) {
        std::string line = Format("{0} Purchase {1} {2}", name(), cost->currency()->name(), cost->name());
        Log::Message(line, this);
        // Paid one by one. If the third of three fails, the first two are in paid and are refunded
        // by 1 each, and the failed one is left out.
        if (!cost->Upgrade()) {
            Log::Message(line + " FAIL", this);
            RefundCurrencies(paid);
            return false;
        }
        paid.push_back(cost);
    }
    return true;
}

void BuildingData::RefundCurrencies(const std::vector<IdleAttribute*>& costs_purchased) {
    for (IdleAttribute* cost : costs_purchased)
        cost->Refund(1);
}

void BuildingData::LevelUp() {
    for (IdleAttribute* cost : costs())
        cost->LevelUp();
}

void BuildingData::LevelDown() {
    for (IdleAttribute* cost : costs())
        cost->LevelDown();
}

void BuildingData::RankCostUp(int rank) {
    for (IdleAttribute* cost : costs())
        cost->LoadCascade(rank);
}

// --- Saving

void BuildingData::Load(UserDataWorldContainer* container) {
    UserDataWorld& world = *container->data;
    // start_unlocked wins over a saved false, so an entry that is later marked to start unlocked
    // opens in older saves too. on_unlocked doesn't run here.
    _unlocked = world.bools.GetAndSaveDefault(key + "_unlocked", start_unlocked) || start_unlocked;
    // The world's own level comes first and the prestige one is the fallback: 5 and 3 give 5, and
    // without the 5 it is 3.
    for (IdleAttribute* cost : costs())
        cost->LoadCascade(world.ints.Get(cost->key, world.ints_prestige.Get(cost->key)));
}

void BuildingData::Save(UserDataWorldContainer* container) const {
    container->data->bools.Set(key + "_unlocked", _unlocked);
    for (IdleAttribute* cost : costs())
        container->data->ints.Set(cost->key, cost->GetCascadeLevel());
}

void BuildingData::SavePrestige(UserDataWorldContainer* container) const {
    if (type->is_prestige_resistant)
        Save(container);
}

void BuildingData::Fields(FieldList& field) {
    field("key", key);
    field("controller_model", controller_model);
    field("size", size);
    field("type", type);
    field("costs_by_world", costs_by_world);
    field.Optional("building_effect", building_effect);
    field("start_unlocked", start_unlocked);
    field("unlock_condition_by_world", unlock_condition_by_world);
    field("tile", tile);
    field("_curr_world", _curr_world);
}

void BuildingDataAtPosition::Items(FieldList& item) {
    // Listed by position, without names, so the order of these three is part of the data.
    item(building_data);
    item(position);
    item(rotation);
}

// --- Lists

void BuildingDatas::Load(UserDataWorldContainer* container) {
    for (BuildingData* building : Value())
        building->Load(container);
}

void BuildingDatas::Save(UserDataWorldContainer* container) {
    for (BuildingData* building : Value())
        building->Save(container);
}

void BuildingDatas::SavePrestige(UserDataWorldContainer* container) {
    for (BuildingData* building : Value())
        building->SavePrestige(container);
}

std::vector<BuildingData*> AllOf(const std::vector<BuildingDatas*>& lists) {
    std::vector<BuildingData*> all;
    for (BuildingDatas* list : lists)
        all.insert(all.end(), list->Value().begin(), list->Value().end());
    return all;
}

// --- Unlocking

void BuildingUnlockManager::SetupUnlocks() {
    // Waits for both, first the execution state and then the save, before a condition is asked.
    _execution_state->HasCompleted(name(), {this, [this] {
                                                _user_data_world->data->IsLoaded({this, &BuildingUnlockManager::Setup});
                                            }});
}

void BuildingUnlockManager::Setup() {
    // Unlocks what is already met, so that triggers are set up just for the rest.
    Refresh();
    for (BuildingData* building : AllOf(_valid_buildings))
        if (!building->unlocked() && building->unlock_condition().IsValid())
            building->unlock_condition().SetupTrigger({this, &BuildingUnlockManager::Refresh});
}

void BuildingUnlockManager::Refresh() {
    // Goes through all entries whichever condition called. The flag keeps unlocked ones out, and
    // those without a valid condition are left alone.
    for (BuildingData* building : AllOf(_valid_buildings))
        if (!building->unlocked() && building->unlock_condition().IsValid() && building->IsUnlocked())
            building->Unlock();
}

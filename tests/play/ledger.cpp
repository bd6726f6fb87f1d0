/*
 * Turns the loaded garden into a table of descriptions and counts, so that two moments can be
 * compared by subtracting one table from the other. Things on the ground are entered with their
 * cell, so a plant that has moved shows up as one lost and one found. CountOnceLoaded first runs
 * the game until its load is complete and then takes the same count. The managers must be present
 * in the scenes, as they are used without a check.
 */
#include "play/ledger.h"

#include <gtest/gtest.h>

#include "buildings/buildable_object.h"
#include "buildings/building_data.h"
#include "buildings/building_types.h"
#include "economy/currency.h"
#include "engine/engine.h"
#include "engine/scene/scenes.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "flora/soil/plots.h"
#include "flora/soil/queued_flora.h"
#include "flora/soil/seeds.h"
#include "gridmap/sections.h"
#include "gridmap/tile_grid_manager.h"
#include "inventory/inventory_space.h"
#include "inventory/items.h"
#include "inventory/loot_pickups.h"
#include "persistence/execution_states.h"
#include "scenes/shared/app.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/inventory.h"

Ledger CountTheGarden() {
    Ledger ledger;
    auto enter = [&](const Component& thing, const std::string& what) {
        const Coord cell = tile_grid_manager->grid().PositionToCoord(thing.object().position());
        ++ledger[Format("{0} at {1},{2}", what, cell.x, cell.y)];
    };
    for (TilledPlotController* plot : tilled_plots->value)
        enter(*plot, plot->tilled() ? "plot" : "marked cell");
    for (SeedController* seed : Scenes::Find<SeedManager>()->seed_controllers())
        enter(*seed, Format("{0} seed of rank {1}", seed->IsInteractable() ? "unsown" : "sown", seed->Cost()));
    for (QueuedFloraController* waiting : Scenes::Find<QueuedFloraManager>()->queued_flora_controllers())
        enter(*waiting, "waiting " + waiting->flora_data->key);
    // Maturity is part of the key, to three decimals, so a plant that comes back younger or older
    // doesn't match. For wild plants it is written as 0. Plants that are being removed are left
    // out.
    for (FloraController* plant : active_flora_controllers->value)
        if (!plant->is_removing)
            enter(*plant, Format("{0}{1}{2}{3} {4:F3}", plant->is_wild ? "wild " : "",
                                 plant->ready_to_discover ? "marked " : "", plant->is_merging ? "merging " : "",
                                 plant->flora_data->key, plant->is_wild ? 0 : plant->MaturityPct()));
    for (BuildableObject* building : active_buildings->value)
        enter(*building, building->building_data->type->key);
    for (const auto& slot : player_inventory->Value()->slots)
        if (slot->count > 0)
            ledger["in the bag: " + slot->item->GetKey()] += slot->count;

    // Loot may exist as a pickup or only as a saved record. All keys in the air are gathered
    // first, each one with a pickup is struck off, and the records of the rest are added, so
    // nothing is counted twice.
    auto in_the_air = Scenes::Find<LootManager>()->GetSaveKeys();
    for (const auto& [key, record] : save_current_world->data->loot.Value())
        if (key.starts_with("Fairy gift"))  // on her card
            in_the_air.insert(key);
    for (LootController* pickup : shared_loot_controllers->value) {
        ledger[pickup->GetLootDataKey()] += pickup->loot().count();
        in_the_air.erase(pickup->GetSaveKey());
    }
    for (const auto& [key, record] : save_current_world->data->loot.Value())
        if (in_the_air.contains(key))
            ledger[record.loot_data_key] += record.count;

    for (Currency* money : std::initializer_list<Currency*>{lumen, gold, boost_gems, talent_tokens, prestige_gems})
        ledger[money->key] = money->Value;
    ledger["sections"] = grid_sections->count_unlocked();
    return ledger;
}

Ledger CountOnceLoaded() {
    // Until the plots begin to load, frames of 0.1 seconds hurry things on. From then on they last
    // a millionth of a second, so 2000 of them make 0.002 seconds and the plants hardly ripen
    // before they are counted.
    for (int frame = 0; frame < 2000 && !es_final->has_completed(); ++frame)
        Engine::RunFrame(es_plots->has_started() ? 1e-6 : 0.1);
    EXPECT_TRUE(es_final->has_completed());
    return CountTheGarden();
}

/*
 * Updates the production counts of a plant and lists the fields of the records for plants, seeds
 * and tilled plots. Each record names its own fields, and FloraSaveData includes the ResourceData
 * as a nested one.
 */
#include "persistence/records/flora_save_data.h"

void ResourceData::IncrementTimesProduced(int times) {
    // Added as doubles, because an int sum beyond 2147483647 would be undefined behaviour; ToInt
    // turns the result back.
    times_produced = ToInt(double(times_produced) + times);
    times_produced_total = ToInt(double(times_produced_total) + times);
}

void ResourceData::AddXPAndIncrementTimesProduced(float amount, int times) {
    AddXP(amount);
    IncrementTimesProduced(times);
}

// Replaces the total and the xp instead of adding to them, and leaves times_produced alone.
void ResourceData::ForceMature(int new_times_produced, float new_xp) {
    times_produced_total = new_times_produced;
    xp = new_xp;
}

void ResourceData::Fields(FieldList& field) {
    field("times_produced", times_produced);
    field("times_produced_total", times_produced_total);
    field("xp", xp);
    field("matured", matured);
}

// Both merge fields are listed even while nothing merges, holding "null" and DateTime::kMax.
void FloraSaveData::Fields(FieldList& field) {
    field("flora_data_key", flora_data_key);
    field("recipe_currently_merging_to_key", recipe_currently_merging_to_key);
    field("position", position);
    field("time_merge_finished", time_merge_finished);
    field("resource_data", resource_data);
    field("is_wild", is_wild);
    field("ready_to_discover", ready_to_discover);
}

void QueuedFloraSaveData::Fields(FieldList& field) {
    field("flora_data_key", flora_data_key);
    field("position", position);
}

void SeedSaveData::Fields(FieldList& field) {
    field("flora_data_key", flora_data_key);
    field("position", position);
    field("time_sprouting_initiated", time_sprouting_initiated);
}

void TilledPlotSaveData::Fields(FieldList& field) {
    field("position", position);
    field("time_tilling_remaining", time_tilling_remaining);
    field("tilled", tilled);
}

void FloraSpawnedAnalyticsData::Fields(FieldList& field) {
    field("num_items", num_items);
    field("num_merged", num_merged);
    field("num_planted", num_planted);
    field("weight", weight);
}

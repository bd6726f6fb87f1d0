// What the saves keep of everything that grows, or is about to.
#pragma once

#include <string>

#include "engine/core/date_time.h"
#include "framework/value_types.h"

// What a plant has produced.
struct ResourceData {
    int times_produced = 0;  // since it was last tended
    int times_produced_total = 0;
    float xp = 0;
    bool matured = false;

    void AddXP(float amount) { xp += amount; }
    void IncrementTimesProduced(int times = 1);
    void AddXPAndIncrementTimesProduced(float amount, int times = 1);
    void ForceMature(int new_times_produced, float new_xp);

    void Fields(FieldList& field);
};

struct FloraSaveData {
    std::string flora_data_key;
    std::string recipe_currently_merging_to_key;  // "null" while it doesn't merge
    Vector3Simple position;
    DateTime time_merge_finished;  // DateTime::kMax while it doesn't merge
    ResourceData resource_data;
    bool is_wild = false;
    bool ready_to_discover = false;  // the player has marked the wild plant

    void Fields(FieldList& field);
};

// A plant that a worker is to put into its plot.
struct QueuedFloraSaveData {
    std::string flora_data_key;
    Vector3Simple position;

    void Fields(FieldList& field);
};

struct SeedSaveData {
    std::string flora_data_key;  // of the seed's item
    Vector3Simple position;
    DateTime time_sprouting_initiated;  // DateTime::kMax until it is sown

    void Fields(FieldList& field);
};

struct TilledPlotSaveData {
    Vector3Simple position;
    float time_tilling_remaining = 0;  // seconds
    bool tilled = false;

    void Fields(FieldList& field);
};

// How often a kind has come up in a world.
struct FloraSpawnedAnalyticsData {
    int num_items = 0;  // drawn by a random seed
    int num_merged = 0;
    int num_planted = 0;
    float weight = 0;

    void Fields(FieldList& field);
};

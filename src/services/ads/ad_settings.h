// How often ads are offered, and what they pay. The server can send other limits than the game came with.
#pragma once

#include <string>

#include "engine/data/asset.h"

// Caps count the ads of the last day. Times are seconds.

// A source of ads within one placement.
struct StrategyAdUnitSettings {
    float weight = 0, cooldown = 0;
    int frequency_cap = 0;

    void Fields(FieldList& field);
};

// A placement.
struct AdUnitSettings {
    int frequency_cap = 0;
    float cooldown = 0;
    OrderedMap<std::string, StrategyAdUnitSettings> strategy_ad_unity_settings;
    std::string fallback_strategy;

    void Fields(FieldList& field);
};

// A source of ads over all placements.
struct AdStrategySettings {
    int frequency_cap = 0;
    float cooldown = 0;
    float duration_min = 0, duration_max = 0;  // of in-house ads

    void Fields(FieldList& field);
};

struct AdsSettings {
    OrderedMap<std::string, AdUnitSettings> ad_units;        // by their assets' names
    OrderedMap<std::string, AdStrategySettings> strategies;  // by their keys

    void Fields(FieldList& field);
};

class AdRewardSettings : public Asset {
public:
    int basic_reward = 200;  // gems, where a placement has no reward of its own

    void Fields(FieldList& field) override { field("basic_reward", basic_reward); }
};

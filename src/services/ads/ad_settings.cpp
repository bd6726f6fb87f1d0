/*
 * Ties the ad limits to their names in the data, which the stored and received settings have to
 * match.
 */
#include "services/ads/ad_settings.h"

void StrategyAdUnitSettings::Fields(FieldList& field) {
    field("weight", weight);
    field("cooldown", cooldown);
    field("frequency_cap", frequency_cap);
}

void AdUnitSettings::Fields(FieldList& field) {
    field("frequency_cap", frequency_cap);
    field("cooldown", cooldown);
    // The name is part of the data format: spelled otherwise, the limits of the sources would not
    // be found.
    field("strategy_ad_unity_settings", strategy_ad_unity_settings);
    field("fallback_strategy", fallback_strategy);
}

void AdStrategySettings::Fields(FieldList& field) {
    field("frequency_cap", frequency_cap);
    field("cooldown", cooldown);
    field("duration_min", duration_min);
    field("duration_max", duration_max);
}

void AdsSettings::Fields(FieldList& field) {
    field("ad_units", ad_units);
    field("strategies", strategies);
}

ASSET_CLASS(AdRewardSettings);

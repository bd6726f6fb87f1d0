/*
 * Resets listed assets in two rounds, one for a world's load and one for a prestige, each with its
 * own rule for what to leave out.
 */
#include "framework/resettable_assets.h"

#include "engine/core/log.h"

void StateDataAsset::Reset() {
    ResetUnconditional();
    if (reset_data)
        ResetConditional();
}

void StateDataAsset::Fields(FieldList& field) {
    field("reset_data", reset_data);
    field("prestige_resistant", prestige_resistant);
    field("reset_automatic", reset_automatic);
}

void StateDataAssetReseter::ResetAssets() {
    ResetAllBut([](const StateDataAsset& asset) { return !asset.reset_automatic; });
}

// reset_automatic isn't looked at here: an asset that loads leave alone is still reset by a
// prestige unless it is resistant.
void StateDataAssetReseter::ResetAssetsPrestige() {
    ResetAllBut([](const StateDataAsset& asset) { return asset.prestige_resistant; });
}

// A null entry is logged and skipped, so the rest still get their reset.
void StateDataAssetReseter::ResetAllBut(bool (*is_left_out)(const StateDataAsset&)) {
    for (StateDataAsset* asset : _state_data_assets)
        if (!asset)
            Log::Warning(name() + " null state_data_so", this);
        else if (!is_left_out(*asset))
            asset->Reset();
}

void StateDataAssetReseter::Fields(FieldList& field) {
    field("_state_data_assets", _state_data_assets);
}

ASSET_CLASS(StateDataAsset);
ASSET_CLASS(StateDataAssetReseter);

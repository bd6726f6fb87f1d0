// Data assets that change while the game runs, and start afresh when a world is loaded or the player prestiges.
#pragma once

#include <vector>

#include "engine/data/asset.h"

class StateDataAsset : public Asset {
public:
    bool reset_data = false;          // a reset also brings the starting values back
    bool prestige_resistant = false;  // a prestige leaves it alone
    bool reset_automatic = true;      // every load of a world resets it

    void Reset();
    // Drops what was attached while the game ran, above all the callbacks of others.
    virtual void ResetUnconditional() = 0;
    virtual void ResetConditional() = 0;

    void Fields(FieldList& field) override;
};

// The designer's list of them. What it leaves out is never reset.
class StateDataAssetReseter : public Asset {
public:
    std::vector<StateDataAsset*> _state_data_assets;

    void ResetAssets();
    void ResetAssetsPrestige();

    void Fields(FieldList& field) override;

private:
    void ResetAllBut(bool (*is_left_out)(const StateDataAsset&));
};

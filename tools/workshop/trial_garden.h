// A new player's garden in the real game, for commands that show how something turns out. Nothing of it is kept.
#pragma once

#include <optional>

#include "engine/data/text_assets.h"
#include "gridmap/generation/map_data.h"
#include "workshop/workbench.h"

class WorldData;

inline const Command::Option kWorldOption{"--world", "NAME", "the first world if it isn't said"};
// While the content is laid out.
WorldData& ChosenWorld(const Call& call);

// There can be no other workbench meanwhile.
class TrialGarden {
public:
    // It runs until the player could begin: on the world's own map, or on this one, grown to this stage.
    explicit TrialGarden(Call& call, const std::optional<MapSeedData>& map = {}, int stage = 0);

    Workbench& bench() { return bench_; }  // it doesn't show the game's plain messages
    void Play(double seconds);

private:
    struct EmptySaves {
        EmptySaves();
        EmptySaves(const EmptySaves&) = delete;
        ~EmptySaves();

        std::string usual_folder;
    };

    EmptySaves saves_;
    std::optional<TextAsset> map_;
    Workbench bench_;
};

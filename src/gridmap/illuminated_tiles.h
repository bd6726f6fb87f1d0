// Which cells are lit: those of the sections that the player has bought. Only there can anybody walk or build.
#pragma once

#include "engine/data/asset.h"
#include "gridmap/coord.h"

class IlluminatedTiles : public Asset {
public:
    const CellGrid<bool>& illuminated_tiles() const { return _illuminated; }

    // So many cells, and none of them lit.
    void Setup(int x, int y) { _illuminated = {x, y}; }

    // A cell outside the grid is a warning, and never lit.
    void SetCoord(Coord coord, bool active);
    void SetCoord(int x, int y, bool active) { SetCoord({x, y}, active); }
    bool IsIlluminated(Coord coord) const;
    bool IsIlluminated(int x, int y) const { return IsIlluminated({x, y}); }

private:
    CellGrid<bool> _illuminated;
};

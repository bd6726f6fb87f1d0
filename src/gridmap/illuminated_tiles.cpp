/*
 * Sets and reads the light of single cells. A write outside the grid is dropped with a warning; a
 * read there warns, then still asks the grid.
 */
#include "gridmap/illuminated_tiles.h"

#include "engine/core/log.h"

ASSET_CLASS(IlluminatedTiles);

void IlluminatedTiles::SetCoord(Coord coord, bool active) {
    if (_illuminated.Contains(coord))
        _illuminated[coord] = active;
    else
        Log::Warning(name() + " Trying to set tile out of range", this);
}

bool IlluminatedTiles::IsIlluminated(Coord coord) const {
    if (!_illuminated.Contains(coord))
        Log::Warning(name() + " Trying to get tile out of range", this);
    return _illuminated.At(coord);
}

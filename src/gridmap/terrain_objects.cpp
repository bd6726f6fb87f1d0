#include "gridmap/terrain_objects.h"
#include "gridmap/editor_tile.h"

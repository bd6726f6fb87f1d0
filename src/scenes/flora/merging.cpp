// Picking plants, to merge them or to give them up.
#include "scenes/garden/garden.h"

void AddMerging(Garden&) {}

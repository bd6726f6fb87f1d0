// The map, its cells, and the trees and rocks on them.
#include "scenes/garden/garden.h"

void AddGridMap(Garden&) {}

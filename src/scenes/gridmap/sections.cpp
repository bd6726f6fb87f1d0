// The land that is for sale, and the fog over it.
#include "scenes/garden/garden.h"

void AddSections(Garden&) {}

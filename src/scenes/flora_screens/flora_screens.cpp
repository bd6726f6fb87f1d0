// The screens about plants.
#include "scenes/garden/garden.h"

void AddFloraScreens(Garden&) {}

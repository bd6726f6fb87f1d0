// Buildings and their panels.
#include "scenes/garden/garden.h"

void AddBuildings(Garden&) {}

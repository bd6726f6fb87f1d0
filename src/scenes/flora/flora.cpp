// The plants.
#include "scenes/garden/garden.h"

void AddFlora(Garden&) {}

// What only developers and testers see.
#include "scenes/garden/garden.h"

void AddDeveloperTools(Garden&) {}

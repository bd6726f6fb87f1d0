// Workers and their panels.
#include "scenes/garden/garden.h"

void AddWorkers(Garden&) {}

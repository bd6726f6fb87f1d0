// Plots, and what is sown and planted on them.
#include "scenes/garden/garden.h"

void AddPlots(Garden&) {}

// Fingers on the garden, and the camera that they move.
#include "scenes/garden/garden.h"

void AddInput(Garden&) {}

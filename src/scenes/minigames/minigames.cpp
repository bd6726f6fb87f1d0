// Minigames and fairies.
#include "scenes/garden/garden.h"

void AddMinigames(Garden&) {}

// Quests and the tutorial.
#include "scenes/garden/garden.h"

void AddQuests(Garden&) {}

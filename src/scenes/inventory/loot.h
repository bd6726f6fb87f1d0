// Loot that lies in the garden.
#pragma once

struct Garden;

void AddLoot(Garden& garden);

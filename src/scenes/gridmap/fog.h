#pragma once

#include <vector>

struct Garden;

// The models of the trees that grow in the present world.
const std::vector<const char*>& TreesOfTheLand();

void AddFog(Garden& garden);

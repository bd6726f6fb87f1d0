#pragma once

struct Garden;

void AddFog(Garden& garden);

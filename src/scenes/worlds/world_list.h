// The list of worlds, from which the player goes to another one.
#pragma once

class Hud;

void AddWorldList(Hud& hud);

// The parts of AddWorlds.
#pragma once

class Hud;
class SceneObject;

void AddWorldSelection(Hud& hud);
void AddNewDawn(SceneObject& scene, Hud& hud);
// For a world that ends: its clock and its results.
void AddRace(SceneObject& scene, Hud& hud);

// The player's settings: where he finds them, and what keeps them.
#pragma once

class Hud;
class SceneObject;

// For the base scene.
void AddPlayerSettings(SceneObject& app);

void AddSettings(Hud& hud);

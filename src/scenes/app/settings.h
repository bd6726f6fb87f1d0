// The player's settings: where he finds them, and what keeps them.
#pragma once

class SceneObject;
struct Garden;

// For the base scene.
void AddPlayerSettings(SceneObject& app);

void AddSettings(Garden& garden);

// The player's settings: where he finds them, and what keeps them.
#pragma once

class SceneObject;

// For the base scene.
void AddPlayerSettings(SceneObject& scene);

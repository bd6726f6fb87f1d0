// A fair: people who walk, work and rejoice, and all that a world can show besides.
#pragma once

class SceneObject;

// With its ground and its camera.
void BuildFair(SceneObject& scene);

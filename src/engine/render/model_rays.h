// Where a ray meets what is drawn: the triangles of the models, not a collider around them. It is for one ray now and
// then, such as a tap's.
#pragma once

#include <optional>

#include "engine/core/vectors.h"

class SceneObject;

// To the nearest of the models that the object and those below it show. None when the ray passes them all.
std::optional<float> DistanceToModels(const SceneObject& object, const Ray& ray);

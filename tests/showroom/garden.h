// A garden on a warm evening, as it should look: the middle of the showroom.
#pragma once

#include "engine/core/seeded_random.h"
#include "engine/scene/scene_object.h"
#include "showroom/ground.h"

class Camera;

// Plants, plots, buildings and people, and a camera that looks at them. The land reaches so many tiles from the middle
// in each direction, under mist but for some lit fields; the garden is the first one.
Camera& BuildGarden(SceneObject& scene, int reach, const std::vector<Int2>& fields = {{0, 0}});

// --- What it is made of

// Taps find it from now on.
SceneObject& MakeTappable(SceneObject& object);
// In parts that move. It can be tapped.
SceneObject& StandFigure(SceneObject& parent, const char* model, Vec3 place, float turn, const char* tool = nullptr);
float Draw(SeededRandom& random, float from, float to);
// Up to so far along the ground.
Vec3 Aside(SeededRandom& random, float reach);

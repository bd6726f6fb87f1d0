// The whole picture of a frame: what the cameras see, and then the interface.
#pragma once

#include <string>
#include <vector>

#include "engine/core/action.h"
#include "engine/render/pixels.h"
#include "engine/render/view.h"
#include "engine/scene/layers.h"

class Camera;
class FlatPainter;
struct Mesh;
class SceneObject;

namespace Drawing {

// With the window's OpenGL context, from its opening to its closing.
void Begin();
void End();
bool IsPossible();
// No mist, the best quality, and the shared materials as at the start.
void Clear();

// Into the window. Nothing happens without one.
void DrawFrame();

// For what lies over a world, such as speech bubbles: after the world of each camera, which sees these layers.
// Everything that one can see through comes with its alpha multiplied in.
Action<const View&, LayerSet>& WorldDrawn();
// For the interface: after all cameras, into an area of this size in pixels.
Action<Int2>& CamerasDrawn();

// Draws flat batches. There is one, since the letters and pictures take much room on the graphics card.
FlatPainter& Painter();
// The models below an object of the interface, over what is there, but not outside of the rectangle. `to_clip` leads
// from the canvas into the window.
void DrawModels(const SceneObject& object, const Mat4& to_clip, float alpha, const Rect& clip);

// The whole window as it would look at this many times its size.
Pixels TakePicture(float size_factor = 1);
Pixels TakePicture(const Camera& camera, int width, int height, Color background);
// A model by itself in a square, seen from above, with its colours multiplied by their alpha. What is being drawn goes
// on as before.
Pixels TakePicture(const Mesh& model, int size);

// "low", "medium" and "high" differ in their shadows, their resolution and how smooth edges are.
const std::vector<std::string>& QualityLevels();
int Quality();
void SetQuality(int level);

}  // namespace Drawing

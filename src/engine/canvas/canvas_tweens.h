// Tweens of what canvases show.
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/canvas/graphic.h"
#include "engine/scene/tween.h"

namespace Tweens {

NewTween Alpha(CanvasGroup& group, float end, double seconds);
NewTween Alpha(Graphic& graphic, float end, double seconds);
NewTween Tint(Graphic& graphic, const Color& end, double seconds);
NewTween AnchoredPosition(Rectangle& rectangle, Vec2 end, Pace pace);
NewTween Size(Rectangle& rectangle, Vec2 end, double seconds);

}  // namespace Tweens

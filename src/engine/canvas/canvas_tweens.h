// Tweens of what canvases show.
#pragma once

#include "engine/canvas/canvas.h"
#include "engine/canvas/graphic.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/scene/tween.h"

namespace Tweens {

NewTween Alpha(CanvasGroup& group, float end, double seconds);
NewTween Alpha(Graphic& graphic, float end, double seconds);
NewTween Tint(Graphic& graphic, const Color& end, double seconds);
// At PerSecond{1} an empty bar is full after a second.
NewTween Fill(Image& image, float end, Pace pace);
NewTween AnchoredPosition(Rectangle& rectangle, Vec2 end, Pace pace);
NewTween Size(Rectangle& rectangle, Vec2 end, double seconds);

// Letter by letter, from the first one on that differs from the old text.
NewTween Type(Label& label, std::string text, double seconds);
// Whole numbers: "1,200".
NewTween Count(Label& label, double from, double to, double seconds);
// The first visible letters get larger by so much, each about its own middle, and come back.
NewTween PunchLetters(Label& label, int letters, float amount, double seconds, int vibrations, float elasticity);

}  // namespace Tweens

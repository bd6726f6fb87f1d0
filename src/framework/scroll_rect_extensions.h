// Scrolling to where something is.
#pragma once

#include "engine/core/vectors.h"

class Rectangle;
class ScrollView;

namespace ScrollRectExtensions {

// Moves the content just as far as it takes to see the child, with a margin around it.
void EnsureVisibility(ScrollView& scroll_view, const Rectangle& child, Vec2 margin = Vec2(0));

}  // namespace ScrollRectExtensions

/*
 * Measures in the viewport's own space how far the child sticks out, and shifts the content back
 * by that much.
 */
#include "framework/scroll_rect_extensions.h"

#include "engine/canvas/layout.h"
#include "engine/canvas/scroll_view.h"

void ScrollRectExtensions::EnsureVisibility(ScrollView& scroll_view, const Rectangle& child, Vec2 margin) {
    Layout::UpdateAll();
    const Rectangle& viewport = scroll_view.viewport();
    Vec2 min = Vec2(viewport.object().ToOwn(child.InWorld(Spot::kBottomLeft))) - margin - viewport.rect().min;
    Vec2 max = Vec2(viewport.object().ToOwn(child.InWorld(Spot::kTopRight))) + margin - viewport.rect().max;
    // Where it is too large for the viewport, its right and lower ends count.
    Vec2 beyond{max.x > 0 ? max.x : std::min(min.x, 0.0f), min.y < 0 ? min.y : std::max(max.y, 0.0f)};
    beyond *= Vec2(scroll_view.horizontal, scroll_view.vertical);
    Rectangle& content = scroll_view.content();
    // With a viewport ending at x 100, a child ending at 130 and a margin of 10, beyond.x is 40
    // and the content moves 40 to the left.
    content.SetAnchoredPosition(content.anchored_position() - beyond);
}

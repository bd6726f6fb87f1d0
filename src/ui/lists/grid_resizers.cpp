/*
 * Fits the height of a grid's content to its rows, so that it can be scrolled, and can put it back
 * to the top. Each Do works out a height for its kind of grid and passes it to Resize; another
 * layout is left alone.
 */
#include "ui/lists/grid_resizers.h"

#include <cmath>

#include "engine/canvas/scroll_view.h"
#include "framework/extension_methods.h"
#include "ui/lists/flexible_grid.h"

void GridContentResizer::Do(bool reanchor) {
    const auto* grid = dynamic_cast<Grid*>(_layout_group.get());
    if (!grid)
        return;
    const Vec2 step = grid->cell_size() + grid->spacing();
    // At least one column, or a parent narrower than a step would lead to a division by zero. A
    // width of 350 with steps of 100 gives 3, so 7 children need 3 rows.
    const float columns = std::max(std::floor(rectangle().parent()->width() / step.x), 1.0f);
    Resize(std::ceil(float(object().ChildCount()) / columns) * step.y, reanchor);
}

void FlexibleGridContentResizer::Do(bool reanchor) {
    const auto* grid = dynamic_cast<FlexibleGridLayout*>(_layout_group.get());
    if (!grid)
        return;
    Layout::UpdateAll();  // the columns are those of the items that are there now
    const float items = float(ExtensionMethods::GetChildCountActive(object()));
    const float height = std::ceil(items / float(std::max(grid->columns, 1))) * (grid->cell_size.y + grid->spacing.y);
    // Never lower than the parent, even with few or no items.
    Resize(std::max(height, rectangle().parent()->height()), reanchor);
}

void GridContentResizer::Resize(float height, bool reanchor) {
    Rectangle& content = rectangle();
    if (const float width = content.parent()->width(); content.width() != width)
        content.SetWidth(width);
    content.SetHeight(height);
    if (!reanchor)
        return;
    auto* view = object().GetAbove<ScrollView>();
    if (view && &view->content() == &content)
        view->SetVerticalPosition(1);  // which also stops it from gliding on
    else
        content.SetAnchoredPosition({content.anchored_position().x, -height / 2});
}

/*
 * Works out rows, columns and cell size in that order, then places the children row by row from
 * the top left.
 */
#include "ui/lists/flexible_grid.h"

#include <cmath>

void FlexibleGridLayout::Arrange() {
    auto divided = [](int count, int by) { return int(std::ceil(float(count) / float(std::max(by, 1)))); };
    const SceneObject& container = object();
    if (fit_type == Uniform || fit_type == Width || fit_type == Height) {
        fit_x = fit_y = true;
        // Inactive children count here but not below. With 7 children, 5 of them active, Width
        // gives ceil(2.65) = 3 columns and then ceil(5 / 3) = 2 rows.
        rows = columns = int(std::ceil(std::sqrt(float(container.ChildCount()))));
    }
    int active = 0;
    for (int i = 0; i < container.ChildCount(); ++i)
        active += container.Child(i).active();
    if (fit_type == Width || fit_type == FixedColumns)
        rows = divided(active, columns);
    if (fit_type == Height || fit_type == FixedRows)
        columns = divided(active, rows);

    Vec2 room = rectangle().size() - Vec2(padding().left + padding().right, padding().top + padding().bottom);
    // Gaps lie only between cells: 3 columns in 320 with a spacing of 10 get (320 - 20) / 3 = 100
    // each.
    if (fit_x && columns > 0)
        cell_size.x = (room.x - spacing.x * float(columns - 1)) / float(columns);
    if (fit_y && rows > 0)
        cell_size.y = (room.y - spacing.y * float(rows - 1)) / float(rows);
    int in_row = std::max(columns, 1);
    for (int i = 0; i < int(children().size()); ++i)
        PlaceChild(*children()[size_t(i)],
                   Vec2(padding().left, padding().top) + (cell_size + spacing) * Vec2(i % in_row, i / in_row),
                   cell_size);
}

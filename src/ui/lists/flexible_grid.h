// A grid for cards and slots that works out its cells from the room there is, or its rows and columns from how many
// there are.
#pragma once

#include "engine/canvas/layout.h"

class FlexibleGridLayout : public Layout {
public:
    enum FitType {
        Uniform,  // as many rows as columns
        Width,
        Height,
        FixedRows,
        FixedColumns,
    };

    FlexibleGridLayout() : Layout(Spot::kTopLeft) {}

    // All of these are written back as they were worked out. After a change by hand call Refresh.
    FitType fit_type = Uniform;
    int rows = 1;
    int columns = 1;
    Vec2 cell_size{100};
    Vec2 spacing{0};
    bool fit_x = false;  // cells share the width
    bool fit_y = false;

    void Refresh() { rectangle().ContentChanged(); }

private:
    void Arrange() override;
};

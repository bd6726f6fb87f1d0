// Makes the content of a scrolling grid as high as its items need. Panels call Do after they have filled their grid.
#pragma once

#include "engine/canvas/layout.h"

// On the content of the scroll view, with a plain grid. Other kinds of layouts are left alone.
class GridContentResizer : public Element {
public:
    Ref<Layout> _layout_group;

    // Reanchored, it shows its first row again.
    virtual void Do(bool reanchor = true);

protected:
    // As wide as its parent.
    void Resize(float height, bool reanchor);
};

// With a FlexibleGridLayout: at least as high as its parent. Sleeping items don't count.
class FlexibleGridContentResizer : public GridContentResizer {
public:
    void Do(bool reanchor = true) override;
};

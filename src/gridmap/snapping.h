// Puts what is being placed onto the grid: on the middle of a cell, or between cells if it is an even number wide.
#pragma once

#include "framework/singleton.h"

class TileGridManager;

class Snapping : public Singleton<Snapping> {
public:
    TileGridManager* _tile_grid_manager = nullptr;
    NEEDS(_tile_grid_manager);

    // Once the board stands.
    void Setup();

    // The outermost cells don't count.
    bool IsInBounds(Vec3 position) const;
    // Before the board stands, the position stays as it is.
    Vec3 SnapToGrid(Vec3 position, Vec3 object_size) const;
    // Always the middle of a cell. Trees and rocks are scattered with it.
    Vec3 SnapToGridDeprecated(Vec3 position, Vec3 object_size) const;

    static bool IsOdd(float value);
    static bool IsEven(float value) { return !IsOdd(value); }

private:
    Vec3 OntoBoard(Vec3 snapped, Vec3 object_size) const;

    Vec2 _grid_size{0};
    float _grid_scale = 1;
    Vec3 _grid_offset{0};
    Vec3 _grid_min{0};  // the far end of x
    Vec3 _grid_max{0};  // the near end
};

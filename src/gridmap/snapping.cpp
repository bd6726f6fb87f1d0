/*
 * Rounds a position to the cells axis by axis, then holds x between the board's ends and turns the
 * result into world space. Setup copies the grid's size, offset and scale, which the other methods
 * calculate with, so it comes first.
 */
#include "gridmap/snapping.h"

#include <limits>

#include "gridmap/tile_grid_manager.h"

void Snapping::Setup() {
    const GridSizeData* grid = _tile_grid_manager->tile_grid->grid();
    if (!grid) {
        Log::Warning(name() + " Snapping to grid but no grid size set", this);
        return;
    }
    _grid_size = grid->grid_size();
    _grid_offset = grid->offset();
    _grid_scale = grid->tile_scalar();
    _grid_min.x = _grid_scale * _grid_offset.x + (_grid_scale * _grid_size.x * 0.5f - 1);
    _grid_max.x = _grid_scale * _grid_offset.x - _grid_scale * _grid_size.x * 0.5f;
}

// The cell count serves as a distance from zero: with 40 cells, 38.9 is in and 39 is out.
bool Snapping::IsInBounds(Vec3 position) const {
    return std::abs(_grid_size.x) - 1 > std::abs(position.x) && std::abs(_grid_size.y) - 1 > std::abs(position.z);
}

Vec3 Snapping::SnapToGrid(Vec3 position, Vec3 object_size) const {
    if (!_tile_grid_manager->is_setup())
        return position;
    auto snap = [cell = _grid_scale](float place, float size) {
        // With cells of 2, an odd width at 3.2 goes to 3 and at -3.2 to -3; an even one goes to 4
        // and -4.
        if (IsOdd(size / cell))
            return place > 0 ? cell * std::floor((place + 2) / cell) - 1 : cell * std::ceil((place - 2) / cell) + 1;
        return place > 0 ? cell * std::floor((place + 1) / cell) : cell * std::ceil((place - 1) / cell);
    };
    return OntoBoard({snap(position.x, object_size.x), position.y, snap(position.z, object_size.z)}, object_size);
}

Vec3 Snapping::SnapToGridDeprecated(Vec3 position, Vec3 object_size) const {
    if (!_tile_grid_manager->is_setup())
        return position;
    auto snap = [cell = _grid_scale](float place, float size) {
        return cell * 0.5f + cell * std::floor((place + (IsOdd(size / cell) ? 0.5f : 0)) / cell);
    };
    return OntoBoard({snap(position.x, object_size.x), position.y, snap(position.z, object_size.z)}, object_size);
}

Vec3 Snapping::OntoBoard(Vec3 snapped, Vec3 object_size) const {
    // With 10 cells of 2 and no offset, an object 2 wide stays between -8 and 9.
    snapped.x = std::min(std::max(snapped.x, object_size.x + _grid_max.x), _grid_min.x);
    return _tile_grid_manager->parent()->ToWorld(snapped);
}

bool Snapping::IsOdd(float value) {
    // Whatever isn't an exact multiple of 2 counts as odd, 0.5 and 1.5 too.
    return std::abs(std::fmod(value, 2.0f)) > std::numeric_limits<float>::denorm_min();
}

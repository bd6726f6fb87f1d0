// Every map is a rectangle of square cells. This is how one of them is named, and how something is kept for each.
#pragma once

#include <cmath>
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/core/vectors.h"
#include "engine/data/fields.h"

// Coordinates have no order. In files: [x, y].
struct Coord {
    int x = 0;  // the column, along the world's x
    int y = 0;  // the row, along the world's z

    constexpr Coord() = default;
    constexpr Coord(int x, int y) : x(x), y(y) {}
    constexpr Coord(Int2 cell) : x(cell.x), y(cell.y) {}

    bool operator==(const Coord&) const = default;
    Vec3 operator-(Coord other) const { return {float(x - other.x), float(y - other.y), 0}; }
    float Distance(Coord other) const { return glm::length(*this - other); }
    int32_t Hash() const { return int32_t((17u * 23 + uint32_t(x)) * 23 + uint32_t(y)); }
    std::string ToString() const { return "(" + std::to_string(x) + ", " + std::to_string(y) + ")"; }

    void Items(FieldList& item) {
        item(x);
        item(y);
    }
};

template <>
struct std::hash<Coord> {
    size_t operator()(Coord cell) const { return size_t(cell.Hash()); }
};

// One value for each cell of a map.
template <class T>
class CellGrid {
public:
    CellGrid() = default;
    CellGrid(int width, int height, const T& each = T())
        : width_(std::max(width, 0)), height_(std::max(height, 0)), cells_(size_t(width_) * size_t(height_), {each}) {}

    int width() const { return width_; }
    int height() const { return height_; }
    bool Contains(Coord cell) const { return cell.x >= 0 && cell.x < width_ && cell.y >= 0 && cell.y < height_; }

    // Only for cells that it contains.
    T& operator[](Coord cell) { return cells_[Index(cell)].value; }
    const T& operator[](Coord cell) const { return cells_[Index(cell)].value; }
    // Nothing for a cell outside.
    T At(Coord cell) const { return Contains(cell) ? (*this)[cell] : T(); }

    // Calls it with each Coord, column by column.
    template <class Function>
    void ForEachCell(Function function) const {
        for (int x = 0; x < width_; ++x)
            for (int y = 0; y < height_; ++y)
                function(Coord(x, y));
    }

    bool operator==(const CellGrid&) const = default;

private:
    struct Cell {  // or a vector would pack flags into bits
        T value;
        bool operator==(const Cell&) const = default;
    };
    size_t Index(Coord cell) const { return size_t(cell.x * height_ + cell.y); }

    int width_ = 0, height_ = 0;
    std::vector<Cell> cells_;
};

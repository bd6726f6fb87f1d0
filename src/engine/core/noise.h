// Soft, cloudy randomness over a plane: where trees stand close and where they stand apart.
#pragma once

#include <cstddef>
#include <vector>

// From 0 to 1, and the same in every run. Its hills and hollows are about one unit wide.
float Noise(float x, float y);

// A picture in shades of grey, kept in memory only.
class GreyPicture {
public:
    GreyPicture(int width, int height) : width_(width), height_(height), pixels_(size_t(width) * size_t(height)) {}

    int width() const { return width_; }
    int height() const { return height_; }
    // Outside its size the picture repeats.
    float& At(int x, int y) { return pixels_[Index(x, y)]; }
    float At(int x, int y) const { return pixels_[Index(x, y)]; }

private:
    size_t Index(int x, int y) const {
        int column = x % width_, row = y % height_;
        return size_t(row < 0 ? row + height_ : row) * size_t(width_) + size_t(column < 0 ? column + width_ : column);
    }

    int width_, height_;
    std::vector<float> pixels_;
};

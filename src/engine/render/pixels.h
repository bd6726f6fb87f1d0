// A picture in memory.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

// Four bytes a pixel: r, g, b, a. The top row comes first.
struct Pixels {
    int width = 0, height = 0;
    std::vector<uint8_t> bytes;

    Pixels() = default;
    Pixels(int width, int height);

    uint8_t* At(int x, int y) { return &bytes[(size_t(y) * size_t(width) + size_t(x)) * 4]; }
    const uint8_t* At(int x, int y) const { return const_cast<Pixels*>(this)->At(x, y); }

    // PNG files. Both throw when the file is wrong or can't be reached.
    void Save(const std::string& path) const;
    static Pixels Load(const std::string& path);
};

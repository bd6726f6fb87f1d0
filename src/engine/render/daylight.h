// The light that a world lies in, and the colours of its mist. As it stands here, it is a warm evening.
#pragma once

#include "engine/core/vectors.h"

struct Daylight {
    // As the view sees it: x to the right, y up, z to the viewer. So every picture is lit from the same side.
    Vec3 to_sun{-0.70f, 0.64f, 0.32f};
    // Red, green and blue. Where they add up to 1, a thing shows its own colour.
    Vec3 sun{1.15f, 0.93f, 0.52f};
    Vec3 from_above{0.18f, 0.34f, 0.63f}, from_below{0.33f, 0.24f, 0.31f};
    Vec3 in_clouds{1};  // what goes through them
    Color mist_near{0.788f, 0.714f, 0.839f}, mist_far{0.949f, 0.855f, 0.839f};

    bool operator==(const Daylight&) const = default;

    // What the base camera sees by. Portraits and the pictures of the interface keep the evening.
    static Daylight& OfWorld() {
        static Daylight light;
        return light;
    }
};

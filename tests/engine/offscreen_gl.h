// A window that nobody sees, for tests and benchmarks that draw.
#pragma once

#include <cstdlib>

#include "engine/device/window.h"

class OffscreenGl {
public:
    explicit OffscreenGl(Int2 size = {270, 480}) {
        setenv("SDL_VIDEODRIVER", "offscreen", 1);
        Window::Open("Garden", size);
    }
    ~OffscreenGl() {
        Window::Close();
        Window::SetSize({1080, 1920});
    }
    OffscreenGl(const OffscreenGl&) = delete;
};

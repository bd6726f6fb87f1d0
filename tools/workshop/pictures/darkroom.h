// As long as there is one, pictures can be taken. Unless it is to be seen, it needs no display.
#pragma once

#include <cstdlib>

#include "engine/device/window.h"
#include "engine/render/drawing.h"

class Darkroom {
public:
    explicit Darkroom(Int2 size, bool is_seen = false) {
        if (!is_seen)
            setenv("SDL_VIDEODRIVER", "offscreen", 1);
        setenv("SDL_NO_SIGNAL_HANDLERS", "1", 1);  // they would become events, which nobody may be reading
        Window::Open("Workshop", size);
        Drawing::Begin();
    }
    Darkroom(const Darkroom&) = delete;
    ~Darkroom() {
        Drawing::End();
        Window::Close();
        Window::SetSize(usual_size_);
    }

private:
    const Int2 usual_size_ = Window::Size();
};

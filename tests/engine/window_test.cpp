/*
 * Opens windows at two sizes under SDL's offscreen driver and reads a drawn pixel back, then
 * measures that frame pacing keeps its rate without burning processor time.
 */
#include "engine/device/window.h"

#include <chrono>
#include <cstdlib>
#include <ctime>

#include <epoxy/gl.h>
#include <gtest/gtest.h>

namespace {

TEST(Window, DrawsWithoutADisplayAtAnySize) {
    setenv("SDL_VIDEODRIVER", "offscreen", 1);
    for (Int2 size : {Int2(540, 960), Int2(1440, 3120)}) {
        Window::Open("Garden", size);
        EXPECT_EQ(Window::Size(), size);
        EXPECT_GE(epoxy_gl_version(), 30);
        EXPECT_FALSE(epoxy_is_desktop_gl());
        glClearColor(0, 1, 0, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        uint8_t corner[4] = {};
        // The pixel farthest from the origin, (539, 959) in the first size, shows that the surface
        // reaches the size asked for.
        glReadPixels(size.x - 1, size.y - 1, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, corner);
        EXPECT_EQ(corner[1], 255);
        Window::ReadEvents();
        Window::Show();
        Window::Close();
    }
}

TEST(Window, FramesComeAtTheTargetRate) {
    using Clock = std::chrono::steady_clock;
    Window::SetTargetFrameRate(200);
    Window::WaitForNextFrame();
    auto start = Clock::now();
    // std::clock counts processor time, so a busy wait through these 20 frames, 0.1 s together,
    // would break the 0.05 limit below.
    std::clock_t work = std::clock();
    for (int i = 0; i < 20; ++i)
        Window::WaitForNextFrame();
    double seconds = std::chrono::duration<double>(Clock::now() - start).count();
    EXPECT_GT(seconds, 0.09);
    EXPECT_LT(double(std::clock() - work) / CLOCKS_PER_SEC, 0.05) << "it sleeps instead of spinning";
    Window::SetTargetFrameRate(60);
}

}  // namespace

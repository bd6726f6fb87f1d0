/*
 * Takes the GPU wrappers through one whole round: a program, a texture and streamed vertices draw
 * into a target, whose pixels are read back and compared with the texels. The second test makes a
 * shader fail on purpose and looks for the source line in the error.
 */
#include "engine/render/gpu.h"

#include <gtest/gtest.h>

#include "engine/offscreen_gl.h"

namespace {

const Glsl kCorners = R"(
    in vec2 place;
    out vec2 at;
    void main() {
        at = place;
        gl_Position = vec4(place * 2.0 - 1.0, 0.0, 1.0);
    })";

}  // namespace

TEST(Gpu, StreamedTrianglesReadATextureAndComeBackAsPixels) {
    OffscreenGl gl;
    const Glsl kFragment = R"(
        uniform sampler2D picture;
        in vec2 at;
        out vec4 color;
        void main() { color = texture(picture, at); })";
    GpuProgram program({kCorners}, {kFragment});
    program.SetSampler("picture", 2);

    const uint8_t texels[] = {255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 10, 20, 30, 40};
    GpuTexture picture({.width = 2, .height = 2, .smooth = false}, texels);
    // One triangle that reaches to 2 covers the whole square from 0 to 1; what sticks out is
    // clipped.
    const Vec2 corners[] = {{0, 0}, {2, 0}, {0, 2}};
    // A write takes 3 * 8 = 24 bytes, so two fit and the third must begin anew. The start changes
    // from frame to frame, which is why the vertices are set up again after each write.
    GpuStream stream(64);
    GpuVertices vertices;

    for (int samples : {1, 4}) {
        GpuTarget target(4, 4, samples);
        target.Use();
        program.Use();
        picture.Bind(2);
        for (int frame = 0; frame < 5; ++frame) {  // more than the stream holds
            glClear(GL_COLOR_BUFFER_BIT);
            size_t start = stream.Write(corners, sizeof corners);
            vertices.Read({{0, 2, GL_FLOAT, 0}}, sizeof(Vec2), start);
            glDrawArrays(GL_TRIANGLES, 0, 3);
        }
        Pixels pixels = target.Read();
        // The first texel belongs to the bottom of the texture, and row 3 is the bottom of the
        // picture.
        EXPECT_EQ(std::vector<uint8_t>(pixels.At(0, 3), pixels.At(0, 3) + 4), (std::vector<uint8_t>{255, 0, 0, 255}));
        EXPECT_EQ(std::vector<uint8_t>(pixels.At(3, 0), pixels.At(3, 0) + 4), (std::vector<uint8_t>{10, 20, 30, 40}));
        EXPECT_EQ(std::vector<uint8_t>(pixels.At(0, 0), pixels.At(0, 0) + 4), (std::vector<uint8_t>{0, 0, 255, 255}));
    }
    EXPECT_EQ(glGetError(), GLenum(GL_NO_ERROR));
}

TEST(Gpu, ShaderErrorsNameTheFileAndTheLine) {
    OffscreenGl gl;
    // The literal opens on the line after this one, and the unknown name stands two lines further
    // down.
    const int line = __LINE__ + 1;
    const Glsl kWrong = R"(
        out vec4 color;
        void main() { color = nothing; })";
    try {
        // The fragment shader has two pieces, so the line must be counted within the right one.
        GpuProgram program({kCorners}, {kCorners, kWrong});
        FAIL() << "compiled";
    } catch (const std::runtime_error& error) {
        EXPECT_NE(std::string(error.what()).find("gpu_test.cpp:" + std::to_string(line + 2)), std::string::npos)
            << error.what();
    }
}

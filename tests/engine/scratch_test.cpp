/*
 * Builds a board of 10 by 10 tiles with four blocks and one glowing quad, draws it once without a
 * window and saves the picture for someone to look at. BoxMesh makes the two meshes, Visuals
 * gathers all that is to be drawn, and the renderer draws it into a target of 540 by 960. The only
 * thing checked is that OpenGL reports no error.
 */
#include <gtest/gtest.h>
#include "engine/render/world_renderer.h"
#include "engine/offscreen_gl.h"
#include <cstdlib>

static Mesh BoxMesh(Vec3 half, Color top, Color side) {
    Mesh m; m.name = "box";
    for (int axis = 0; axis < 3; ++axis) for (int sign : {-1, 1}) {
        Vec3 n(0); n[axis] = float(sign);
        Vec3 u(0), v(0); u[(axis + 1) % 3] = 1; v[(axis + 2) % 3] = 1;
        uint32_t first = uint32_t(m.vertices.size());
        for (int i = 0; i < 4; ++i) {
            // The low bit of i picks the side along u and the high bit the side along v, so
            // corners 1 and 2 lie across from each other and both triangles share that edge.
            Vec3 p = n + u * float((i & 1) * 2 - 1) + v * float((i >> 1) * 2 - 1);
            p = p * half + Vec3(0, half.y, 0);
            m.vertices.push_back({p, n, PackColor(axis == 1 ? top : side), 0});
        }
        uint32_t o[6] = {0, 1, 2, 2, 1, 3};
        // clockwise seen from outside
        Vec3 a = m.vertices[first].position, b = m.vertices[first + 1].position, c = m.vertices[first + 2].position;
        // The cross product points along the positive axis for either sign, so it is the three
        // faces with sign -1 that get turned round.
        bool ok = glm::dot(glm::cross(b - a, c - a), n) > 0;
        if (!ok) { std::swap(o[1], o[2]); std::swap(o[4], o[5]); }
        for (uint32_t i : o) m.indices.push_back(first + i);
    }
    m.bounds = {{0, half.y, 0}, half};
    return m;
}

TEST(Scratch, Picture) {
    OffscreenGl gl;
    Mesh tile = BoxMesh({0.98f, 0.06f, 0.98f}, Color::Hex(0xBFC565), Color::Hex(0x9AA55A));
    Mesh block = BoxMesh({0.5f, 1, 0.5f}, Color::Hex(0xD85F55), Color::Hex(0xF08A70));
    Visuals visuals;
    std::vector<std::unique_ptr<ModelInstance>> all;
    auto add = [&](const Mesh& mesh, const char* material, Vec3 at) {
        Mat4 m(1); m[3] = Vec4(at, 1);
        all.emplace_back(new ModelInstance)->Show(visuals, mesh, Material::Get(material), m);
    };
    visuals.mist.Cover({-10, -10}, 2, 10, 10);
    for (int x = 0; x < 10; ++x) for (int y = 0; y < 10; ++y) {
        add(tile, "model", {-9 + x * 2, 0, -9 + y * 2});
        visuals.mist.SetLit(x, y, x > 1 && x < 8 && y > 1 && y < 8);
    }
    visuals.mist.Settle();
    // A tile is 2 * 0.06 = 0.12 high and stands on 0, so 0.12 puts a block on top of it.
    add(block, "model", {1, .12, 1}); add(block, "ghost", {-3, .12, 1}); add(block, "plant", {-3, .12, 5});
    add(block, "model", {-9, .12, 9});
    Crowd<Quad>::Member glow;
    Quad q{.center = {-1, .13, -1}, .right = {1.2, 0, 0}, .up = {0, 0, 1.2}, .color = PackColor(Color::Hex(0xFFD66E)), .look = Quad::kGlow, .shine = 255};
    glow.Set(visuals.flat_quads, q, q.Around(), 0);
    WorldRenderer renderer;
    GpuTarget target(540, 960, 4);
    target.Use();
    Shot shot;
    shot.view.rotation = FromEuler({55, 45, 0});
    // Turning the offset with the camera keeps the origin on its axis, 34 units away, whatever the
    // angles are.
    shot.view.position = shot.view.rotation * Vec3(0, 0, -34);
    shot.view.area = {0, 0, 540, 960};
    shot.background = Color::Hex(0xE3CDD8);
    renderer.Draw(visuals, shot, 1);
    EXPECT_EQ(glGetError(), 0u);
    target.Read().Save("/tmp/w/out.png");
    printf("%d calls\n", renderer.DrawCalls());
}

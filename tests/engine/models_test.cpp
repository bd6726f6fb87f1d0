#include <gtest/gtest.h>

#include "engine/render/shapes.h"

namespace {

// What the renderer relies on: triangles that have a size and face outwards, and no corner that none of them uses.
void ExpectSound(const Mesh& mesh) {
    SCOPED_TRACE(mesh.name);
    ASSERT_FALSE(mesh.indices.empty());
    std::vector<bool> used(mesh.vertices.size());
    int thin = 0, inside_out = 0;
    for (size_t i = 0; i + 2 < mesh.indices.size(); i += 3) {
        const MeshVertex* corners[3];
        for (size_t k = 0; k < 3; ++k) {
            ASSERT_LT(mesh.indices[i + k], mesh.vertices.size());
            used[mesh.indices[i + k]] = true;
            corners[k] = &mesh.vertices[mesh.indices[i + k]];
        }
        Vec3 normal =
            glm::cross(corners[1]->position - corners[0]->position, corners[2]->position - corners[0]->position);
        thin += !(glm::length(normal) > 1e-6f);
        for (const MeshVertex* corner : corners)
            inside_out += !(glm::dot(normal, corner->normal) > 0);
    }
    EXPECT_EQ(thin, 0);
    EXPECT_EQ(inside_out, 0);
    EXPECT_EQ(std::count(used.begin(), used.end(), false), 0);
}

TEST(ShapesTest, FillTheirSizeAndFaceOutwards) {
    struct Case {
        const char* name;
        Shape shape;
        float slack = 0.001f;
    } cases[] = {
        {"box", {.kind = ShapeKind::kBox}},
        {"round box", {.kind = ShapeKind::kBox, .corner = 0.3f, .bevel = 0.1f}},
        {"drum", {.kind = ShapeKind::kDrum, .bevel = 0.1f, .top = 1.5f}},
        {"vase", {.kind = ShapeKind::kDrum, .profile = {{0.5f, 0}, {1, 0.5f}, {0, 1}}}},
        {"cone", {.kind = ShapeKind::kCone}},
        {"ball", {.kind = ShapeKind::kBall}},
        {"rough ball", {.kind = ShapeKind::kBall, .rough = 0.2f}, 0.5f},
        {"dome", {.kind = ShapeKind::kDome}},
    };
    for (Case& c : cases)
        for (float mirrored : {1.0f, -1.0f}) {
            c.shape.size = {2 * mirrored, 1, 3};
            c.shape.place = {0, 1, 0};
            Mesh mesh = BuildMesh(c.name, {c.shape});
            ExpectSound(mesh);
            EXPECT_LE(glm::length(mesh.bounds.half - Vec3(1, 0.5f, 1.5f)), c.slack) << c.name;
            EXPECT_LE(glm::length(mesh.bounds.center - Vec3(0, 1.5f, 0)), c.slack) << c.name;
            EXPECT_TRUE(std::all_of(mesh.vertices.begin(), mesh.vertices.end(), [&](const MeshVertex& vertex) {
                return glm::dot(vertex.normal, vertex.position - mesh.bounds.center) > 0;
            })) << c.name;
        }
}

TEST(ShapesTest, GroupsStandInRings) {
    Shape seed{.kind = ShapeKind::kBall,
               .size = Vec3(0.2f),
               .place = {0, 0, 1},
               .around = 4,
               .foot = Color::Hex(0x102030),
               .tip = Color::Hex(0x102030)};
    Mesh mesh = BuildMesh("rings", {{.kind = ShapeKind::kGroup, .place = {0, 0, 10}, .around = 2, .shapes = {seed}}});
    ExpectSound(mesh);
    EXPECT_NEAR(mesh.bounds.half.z, 11.1f, 0.01f);
    EXPECT_NEAR(mesh.bounds.half.x, 1.1f, 0.01f);
    EXPECT_EQ(mesh.vertices[0].color, 0xFF302010);
    EXPECT_EQ(mesh.vertices.size() % 8, 0u);
}

TEST(ShapesTest, LeavesHaveTwoSides) {
    Mesh mesh = BuildMesh("leaf", {{.kind = ShapeKind::kLeaf, .widths = {0.5f, 1, 0}, .bend = 60, .fold = 20}});
    ExpectSound(mesh);
    Vec3 sum(0);
    for (const MeshVertex& vertex : mesh.vertices)
        sum += vertex.normal;
    EXPECT_LT(glm::length(sum), 0.01f);
    EXPECT_GT(mesh.bounds.Max().z, 0.4f);  // it leans forward
}

}  // namespace

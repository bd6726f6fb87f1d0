/*
 * Checks that shapes become usable meshes, that the game's own models are whole, and that mistakes
 * in model files are reported and replaced by something drawable. Meshes from shapes and from
 * files go through the same check of their triangles. The tests of files also gather log lines,
 * since a mistake shows up as a message while the model asked for still comes back. The last test
 * reaches models through templates, where a wrong name gives nothing instead.
 */
#include "engine/render/models.h"

#include <filesystem>
#include <fstream>

#include <gtest/gtest.h>
#include <glm/gtc/matrix_transform.hpp>

#include "engine/core/log.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/shapes.h"
#include "engine/scene/template.h"
#include "support/engine_test.h"

namespace {

// What the renderer relies on: triangles that have a size and face outwards, and no corner that none of them uses.
void ExpectSound(const Mesh& mesh) {
    SCOPED_TRACE(mesh.name);
    // A failed ASSERT leaves only this function, so the calling test goes on to its next mesh; the
    // trace above tells which one failed.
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
        // The order of the corners gives the side the triangle faces, which must agree with the
        // normal stored at each of its corners.
        Vec3 normal =
            glm::cross(corners[1]->position - corners[0]->position, corners[2]->position - corners[0]->position);
        // Written as "not greater" so that a length that is not a number counts as a fault as
        // well.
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
        // How far the bounds may be from the exact size and centre; the rough ball's surface is
        // uneven, so it is allowed more.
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
            // A negative width mirrors the shape, which turns its triangles inside out unless
            // their corners are reordered; the bounds must come out the same both ways.
            c.shape.size = {2 * mirrored, 1, 3};
            // Shapes stand on their place, so a height of 1 placed at 1 has its centre at 1.5.
            c.shape.place = {0, 1, 0};
            Mesh mesh = BuildMesh(c.name, {c.shape});
            ExpectSound(mesh);
            EXPECT_LE(glm::length(mesh.bounds.half - Vec3(1, 0.5f, 1.5f)), c.slack) << c.name;
            EXPECT_LE(glm::length(mesh.bounds.center - Vec3(0, 1.5f, 0)), c.slack) << c.name;
            // Each shape here surrounds its centre, so a normal that points towards the centre is
            // on the wrong side.
            EXPECT_TRUE(std::all_of(mesh.vertices.begin(), mesh.vertices.end(), [&](const MeshVertex& vertex) {
                return glm::dot(vertex.normal, vertex.position - mesh.bounds.center) > 0;
            })) << c.name;
        }
}

TEST(ShapesTest, GroupsStandInRings) {
    // Four balls of radius 0.1 stand in a ring of radius 1, and the group repeats that ring twice
    // at a distance of 10. The farthest point along z is 10 + 1 + 0.1 = 11.1, and to the side 1 +
    // 0.1 = 1.1.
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
    // Colours are packed with red in the lowest byte and full opacity in the highest, so the hex
    // digits appear in reverse.
    EXPECT_EQ(mesh.vertices[0].color, 0xFF302010);
    // Two rings of four balls are eight equal copies, so the corners must divide by eight.
    EXPECT_EQ(mesh.vertices.size() % 8, 0u);
}

TEST(ShapesTest, LeavesHaveTwoSides) {
    Mesh mesh = BuildMesh("leaf", {{.kind = ShapeKind::kLeaf, .bend = 60, .fold = 20}});
    ExpectSound(mesh);
    // Each normal on one side should have its opposite on the other, so together they cancel out.
    Vec3 sum(0);
    for (const MeshVertex& vertex : mesh.vertices)
        sum += vertex.normal;
    EXPECT_LT(glm::length(sum), 0.01f);
    EXPECT_GT(mesh.bounds.Max().z, 0.4f);  // it leans forward
}

TEST(ModelsTest, AllOfTheGamesModelsAreSound) {
    struct {
        const char* name;
        float height;
    } heights[] = {{"tile", 0.12f},      {"tulip_1", 1.4f},        {"tulip_5", 2.7f},   {"daisy_1", 1},
                   {"spire_1", 1.8f},    {"mushroom_house", 4.3f}, {"lumen_jar", 2.2f}, {"lamp", 1.8f},
                   {"worker_red", 2.3f}, {"fairy", 1.9f},          {"tree", 2.5f},      {"conifer", 2.6f},
                   {"rock", 0.9f},       {"grass", 0.3f}};
    std::vector<std::string> errors;
    // Listening begins before the models are fetched, because some mistakes are told only when a
    // model is asked for.
    auto listener = Log::Written().Add([&](const LogLine& line) { errors.push_back(line.text); });
    // Without this, an empty list of names would pass the loop below unnoticed.
    EXPECT_GT(Models::Names().size(), 60u);
    for (const std::string& name : Models::Names())
        ExpectSound(Models::Get(name));
    for (auto [name, height] : heights)
        EXPECT_NEAR(Models::Get(name).bounds.Max().y, height, 0.1f) << name;
    Log::Written().Remove(listener);
    EXPECT_EQ(errors, std::vector<std::string>());
}

TEST(ModelsTest, PiecesMakeUpTheWhole) {
    // Puts the worker together from its parts, corner by corner, and compares the result with the
    // bounds of the single mesh, so both ways of building the model must agree.
    const auto& parts = Models::Parts("worker_red");
    Box whole;
    std::vector<Mat4> places;
    std::vector<std::string> names;
    for (const ModelPart& part : parts) {
        Mat4 place = glm::translate(Mat4(1), part.place) * glm::mat4_cast(FromEuler(part.turn));
        // A part's place is relative to its parent, and a negative index marks a root. Parents
        // have to come before their children: at() throws if a parent's place is not there yet.
        places.push_back(part.parent < 0 ? place : places.at(size_t(part.parent)) * place);
        names.push_back(part.name);
        // A part may have no mesh, but its place was still stored above, since other parts can
        // hang from it.
        if (part.mesh)
            for (const MeshVertex& vertex : part.mesh->vertices) {
                Box point{Vec3(places.back() * Vec4(vertex.position, 1))};
                // The first point replaces the default box instead of being joined to it, so the
                // result covers nothing but real corners.
                whole = whole == Box() ? point : whole.Union(point);
            }
    }
    EXPECT_EQ(names, (std::vector<std::string>{"", "body", "head", "left_hand", "right_hand", "tool", "left_foot",
                                               "right_foot"}));
    const Box& bounds = Models::Get("worker_red").bounds;
    EXPECT_LT(glm::distance(whole.center, bounds.center) + glm::distance(whole.half, bounds.half), 0.001f);
}

TEST(ModelsTest, BrokenOnesAreToldAndStoodInFor) {
    std::filesystem::path folder = testing::TempDir() + "/broken_models";
    std::filesystem::create_directories(folder);
    std::ofstream(folder / "colors.json") << R"({"sky": "#0000FF"})";
    std::ofstream(folder / "torn.json") << "{\n\"torn\": [";
    // One kind of mistake per model: an unknown field, an unknown colour, a number out of range,
    // an unknown model, a model within itself, wrong replacements and a name already taken. "ball"
    // is sound and serves the two with replacements; "greys" only borrows a broken one.
    std::ofstream(folder / "odd.json") << R"({
        "misspelt": [{"shape": "Ball", "colour": "sky"}],
        "grey": [{"shape": "Ball", "color": "gray"}],
        "flat": [{"shapes": [{"shape": "Drum", "sides": 2}]}],
        "lonely": [{"model": "nobody"}],
        "endless": [{"model": "endless"}],
        "ball": [{"shape": "Ball", "color": "sky"}],
        "greys": [{"model": "grey"}],
        "green": [{"model": "ball", "with": {"sky": "gren"}}],
        "red": [{"model": "ball", "with": {"sy": "#FF0000"}}],
        "tile": [{"shape": "Box"}]
    })";

    Models::Get("tile");  // the game's own are there first
    std::string told;
    // Messages are joined into one text, so the comparison at the end covers their order and also
    // that no others were told.
    auto listener = Log::Written().Add([&](const LogLine& line) { told += line.text + "\n"; });
    Log::SetConsole(false);
    Models::Read(folder);
    // Each of these must still give a sound mesh. "forgotten" is asked for twice but told once,
    // and "greys" adds no message to the one about "grey".
    for (const char* name :
         {"misspelt", "grey", "flat", "lonely", "endless", "greys", "green", "red", "forgotten", "forgotten"})
        ExpectSound(Models::Get(name));
    EXPECT_EQ(Models::Parts("grey").size(), 1u);
    Log::SetConsole(true);
    Log::Written().Remove(listener);
    // The first three lines come from reading the files, the others from asking for the models, in
    // the order of the loop above.
    EXPECT_EQ(told, R"(broken_models/odd.json: misspelt[0].colour: there is no such field, did you mean "color"?
broken_models/odd.json: tile: there is one in models/ground.json already: give it another name
broken_models/torn.json: line 2: Invalid value.
broken_models/odd.json: grey[0].color: there is no colour "gray": add it to colors.json, or write #RRGGBB
broken_models/odd.json: flat[0].shapes[0].sides: take 3 to 60
broken_models/odd.json: lonely[0].model: there is no model called "nobody": add it, or name another
broken_models/odd.json: endless[0].model: "endless" contains itself: name another
broken_models/odd.json: green[0].with.sky: there is no colour "gren": add it to colors.json, or write #RRGGBB
broken_models/odd.json: red[0].with: there is no colour or model "sy" in "ball"
There is no model called "forgotten": add it to a file in content/models/
)");
}

struct ModelTemplatesTest : EngineTest {};

TEST_F(ModelTemplatesTest, AModelIsATemplate) {
    // A name may carry a material after " as "; without one the material is "model".
    for (auto [name, model, material] :
         {std::tuple("rock", "rock", "model"), {"tulip_1 as plant", "tulip_1", "plant"}}) {
        const Template* found = Template::Find(name);
        ASSERT_TRUE(found) << name;
        EXPECT_EQ(Template::Find(name), found) << "pools know a template by its identity";
        auto* renderer = found->Copy(nullptr).Get<MeshRenderer>();
        ASSERT_TRUE(renderer) << name;
        // The copy points to the very mesh that Models hands out, so copies share it.
        EXPECT_EQ(renderer->mesh(), &Models::Get(model));
        EXPECT_EQ(renderer->shared_material(), Material::Get(material));
    }
    for (const char* name : {"rokc", "rokc as plant", "rock as plnat", "rock as ", ""})
        EXPECT_FALSE(Template::Find(name)) << name;
}

}  // namespace

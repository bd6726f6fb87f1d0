// A garden on a warm evening, as it should look. The test leaves garden.png in the folder for temporary files.
#include "engine/offscreen_gl.h"
#include "engine/render/animator.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/models.h"
#include "engine/render/particle_system.h"
#include "engine/render/point_light.h"
#include "engine/render/shapes.h"
#include "support/engine_test.h"

namespace {

SceneObject& Stand(const char* model, Vec3 place, float turn = 0, float size = 1, const char* material = "model") {
    SceneObject& object = SceneObject::New(model);
    object.SetLocalPosition(place);
    object.SetLocalEuler({0, turn, 0});
    object.SetLocalScale(size);
    auto& renderer = object.Add<MeshRenderer>();
    renderer.SetMesh(&Models::Get(model));
    renderer.SetMaterial(Material::Get(material));
    return object;
}

SceneObject& Figure(const char* model, Vec3 place, float turn, const char* tool = nullptr) {
    SceneObject& object = SceneObject::New(model);
    object.SetActive(false);
    object.SetLocalPosition(place);
    object.SetLocalEuler({0, turn, 0});
    SceneObject& body = AddModelParts(object, model);
    if (tool)
        body.FindBelow("tool")->Add<MeshRenderer>().SetMesh(&Models::Get(tool));
    object.Add<Animator>();
    object.SetActive(true);
    return object;
}

void Motes(Vec3 place, float reach) {
    SceneObject& object = SceneObject::New("Motes");
    object.SetLocalPosition(place);
    auto& motes = object.Add<ParticleSystem>();
    motes.rate = 2;
    motes.seconds = {3, 5};
    motes.size = {0.06f, 0.16f};
    motes.speed = {0.05f, 0.15f};
    motes.area = Vec3(reach, 0.5f, reach);
    motes.colors = {{{0, Color::Hex(0xFFF696)}, {1, Color::Hex(0xFFD66E)}}};
}

void BuildGarden() {
    constexpr float kTop = 0.12f;  // of a tile
    Mist& mist = Visuals::World().mist;
    mist.Cover({-41, -41}, 2, 40, 40);
    static const Mesh ground = BuildMesh(
        "ground",
        {{.size = {90, 0.1f, 90}, .place = {0, -0.1f, 0}, .foot = Color::Hex(0x8A9F5B), .tip = Color::Hex(0x8A9F5B)}});
    SceneObject::New("Ground").Add<MeshRenderer>().SetMesh(&ground);
    uint32_t chance = 12345;
    auto draw = [&](float from, float to) {
        chance = chance * 1664525 + 1013904223;
        return from + (to - from) * float(chance >> 8) / float(1 << 24);
    };
    for (int x = -20; x < 20; ++x)
        for (int z = -20; z < 20; ++z) {
            Vec3 place(x * 2, 0, z * 2);
            if (std::abs(x) <= 3 && std::abs(z) <= 3) {
                mist.SetLit(x + 20, z + 20, true);
                Stand("tile", place);
                if (draw(0, 1) < 0.4f && !(x <= 0 && z <= 1 && x + z >= -4 && x + z <= -1))
                    Stand("grass", place + Vec3(draw(-0.7f, 0.7f), kTop, draw(-0.7f, 0.7f)), draw(0, 360), 1, "plant");
            } else if (glm::length(Vec2(x, z)) < 14) {
                const char* clouds[] = {"cloud_1", "cloud_2", "cloud_3"};
                float width = draw(0.75f, 1.15f);
                Stand(clouds[int(draw(0, 3))], place + Vec3(draw(-0.4f, 0.4f), 0, draw(-0.4f, 0.4f)), draw(0, 360), 1,
                      "cloud")
                    .SetLocalScale({width, 0.85f, width});
            }
        }
    mist.Settle();

    Stand("mushroom_house", {4, kTop, 0}, 225);
    Stand("lumen_jar", {4, kTop, 6}, 225);
    Stand("compost", {0, kTop, 6}, 200);
    Stand("lamp", {1.3f, kTop, -2}).Add<PointLight>();
    Figure("fairy", {1.3f, 0.8f, 3.6f}, 225).Add<PointLight>();
    Figure("worker_red", {-4.1f, kTop, 3.5f}, 130, "watering_can");
    Figure("worker_amber", {-6, kTop, -3.9f}, 45, "hoe");
    Figure("worker_teal", {-2.3f, kTop, -6.1f}, 225);

    struct Plot {
        float x, z;
        const char* plant;
    };
    for (Plot plot : {Plot{-4, 2, "stage_leaves"}, Plot{0, -2, "tulip_3_growing"}, Plot{-2, -2, "spire_1_growing"},
                      Plot{0, -4, "daisy_1_growing"}, Plot{-4, -2, "tulip_1_growing"}, Plot{-2, -4, "stage_seed"},
                      Plot{-4, -4, nullptr}}) {
        Stand("soil", {plot.x, kTop, plot.z});
        if (plot.plant)
            Stand(plot.plant, {plot.x, kTop, plot.z}, 45, 1, "plant");
    }
    for (Plot flora :
         {Plot{-2, 4, "spire_4"}, Plot{0, 0, "tulip_5"}, Plot{-2.2f, -0.2f, "daisy_3"}, Plot{-6.3f, 0, "daisy_5"},
          Plot{4, -4, "tulip_2"}, Plot{2, -4, "spire_2"}, Plot{0, -6, "daisy_1"}}) {
        Stand(flora.plant, {flora.x, kTop, flora.z}, 225, 1, "plant").Add<PointLight>().SetStrength(0.2f);
        Motes({flora.x, 1.5f, flora.z}, 0.8f);
    }
    Stand("rock", {-6, kTop, -6});
    Stand("sale_sign", {-8.3f, 0, -2.5f}, 225);

    for (Plot tree :
         {Plot{1.2f, 7.9f, "conifer"}, Plot{5.2f, 7.5f, "conifer"}, Plot{8.2f, -0.6f, "conifer"},
          Plot{10.1f, 1.7f, "tree"}, Plot{4.4f, 10.2f, "tree"}, Plot{8.5f, 6.1f, "tree"}, Plot{10.4f, 4.6f, "conifer"},
          Plot{6.5f, 13, "tree"}, Plot{10, 10, "tree"}, Plot{13, 7, "tree_pink"}, Plot{14, 2, "tree"},
          Plot{2, 13, "tree"}, Plot{9, 15, "conifer"}, Plot{13, 12, "tree"}, Plot{17, 6, "conifer"},
          Plot{-2, 12, "conifer"}, Plot{14, 16, "tree"}, Plot{17, 11, "tree_pink"}})
        Stand(tree.plant, {tree.x, 0, tree.z}, draw(0, 360), draw(0.9f, 1.2f), "plant");
}

struct GardenPictureTest : EngineTest {};

TEST_F(GardenPictureTest, LooksLikeAWarmEvening) {
    SceneObject& eye = SceneObject::New("Camera");
    eye.SetRotation(FromEuler({55, 45, 0}));
    eye.SetPosition(Vec3(0.55f, 0, 0.55f) - eye.forward() * 34.0f);
    Camera& camera = eye.Add<Camera>();
    BuildGarden();
    RunSeconds(2);

    OffscreenGl gl({1080, 1920});
    Drawing::Begin();
    Pixels picture = Drawing::TakePicture();
    Drawing::End();
    picture.Save(testing::TempDir() + "garden.png");

    struct {
        const char* what;
        Vec3 place;
        uint32_t color;
    } cases[] = {
        {"lit tile", {4, 0.12f, 4}, 0xBFC565},  {"shadow of the house", {5.5f, 0.12f, -1.4f}, 0x8A9156},
        {"soil", {-4, 0.3f, -4}, 0xC07562},     {"near mist", {-8.5f, 0.45f, -7}, 0xC9B6D6},
        {"far mist", {8, 0.45f, 13}, 0xF2DAD6},
    };
    for (const auto& each : cases) {
        Vec3 seen = camera.WorldToScreen(each.place);
        const uint8_t* pixel = picture.At(int(seen.x), 1919 - int(seen.y));
        for (int part = 0; part < 3; ++part)
            EXPECT_NEAR(pixel[part], each.color >> (16 - 8 * part) & 255, 24)
                << each.what << " at " << seen.x << " " << 1920 - seen.y;
    }
}

}  // namespace

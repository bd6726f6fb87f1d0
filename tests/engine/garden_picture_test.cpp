// A garden on a warm evening, as it should look. The test leaves garden.png in the folder for temporary files.
#include "engine/offscreen_gl.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "engine/render/mesh_renderer.h"
#include "support/engine_test.h"

namespace {

struct GardenPictureTest : EngineTest {
    // Puts a model into the scene; its name serves as the object's name too.
    static SceneObject& Stand(const char* model, Vec3 place, const char* material = "model") {
        SceneObject& object = SceneObject::New(model);
        object.SetPosition(place);
        auto& renderer = object.Add<MeshRenderer>();
        renderer.SetModel(model);
        renderer.SetMaterial(Material::Get(material));
        return object;
    }
    // Seven by seven lit tiles in the mist, with a plot and a house.
    static Camera& BuildGarden() {
        constexpr int kReach = 14;
        Mist& mist = Visuals::World().mist;
        // Tiles are 2 units wide with their middles on even coordinates, so the cover starts one
        // unit before the first middle: -28 - 1 = -29.
        mist.Cover(Vec2(-2 * kReach - 1), 2, 2 * kReach, 2 * kReach);
        for (int x = -kReach; x < kReach; ++x)
            for (int z = -kReach; z < kReach; ++z) {
                // The larger of the two distances decides, which gives a square from -3 to 3,
                // seven tiles a side.
                const bool is_lit = std::max(std::abs(x), std::abs(z)) <= 3;
                // The mist counts its tiles from 0, while x and z run from -14.
                mist.SetLit(x + kReach, z + kReach, is_lit);
                if (is_lit)
                    Stand("tile", Vec3(x, 0, z) * 2.f);
                else
                    Stand("cloud_1", Vec3(x, 0, z) * 2.f, "cloud").SetLocalScale({1.15f, 0.85f, 1.15f});
            }
        mist.Settle();
        Stand("ground", {});
        Stand("soil", {-4, 0.12f, -4});
        Stand("mushroom_house", {4, 0.12f, 0});

        SceneObject& eye = SceneObject::New("Camera");
        eye.SetEuler({55, 45, 0});
        // Backs away 34 units against the line of sight, so that the view stays aimed at (0.55, 0,
        // 0.55). The angles must be set before, since forward() depends on them.
        eye.SetPosition(Vec3(0.55f, 0, 0.55f) - eye.forward() * 34.f);
        return eye.Add<Camera>();
    }
};

TEST_F(GardenPictureTest, LooksLikeAWarmEvening) {
    Camera& camera = BuildGarden();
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
        {"soil", {-4, 0.3f, -4}, 0xC07562},     {"near mist", {-8.5f, 0.45f, -5.5f}, 0xC9B6D6},
        {"far mist", {5, 0.45f, 16}, 0xF2DAD6},
    };
    for (const auto& each : cases) {
        Vec3 seen = camera.WorldToScreen(each.place);
        // Screen y counts from the bottom and picture rows from the top, so y 0 is row 1919, the
        // last of 1920.
        const uint8_t* pixel = picture.At(int(seen.x), 1919 - int(seen.y));
        // Takes red, green and blue in turn: 0xBFC565 is 191, 197, 101. Each may be off by 24, so
        // small differences in shading pass.
        for (int part = 0; part < 3; ++part)
            EXPECT_NEAR(pixel[part], each.color >> (16 - 8 * part) & 255, 24)
                << each.what << " at " << seen.x << " " << 1920 - seen.y;
    }
}

}  // namespace

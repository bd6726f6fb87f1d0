// A garden on a warm evening, as it should look. The test leaves garden.png in the folder for temporary files.
#include "engine/offscreen_gl.h"
#include "engine/render/camera.h"
#include "engine/render/drawing.h"
#include "showroom/garden.h"
#include "support/engine_test.h"

namespace {

struct GardenPictureTest : EngineTest {};

TEST_F(GardenPictureTest, LooksLikeAWarmEvening) {
    Camera& camera = BuildGarden(SceneObject::New("Garden"), 14);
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
        const uint8_t* pixel = picture.At(int(seen.x), 1919 - int(seen.y));
        for (int part = 0; part < 3; ++part)
            EXPECT_NEAR(pixel[part], each.color >> (16 - 8 * part) & 255, 24)
                << each.what << " at " << seen.x << " " << 1920 - seen.y;
    }
}

}  // namespace

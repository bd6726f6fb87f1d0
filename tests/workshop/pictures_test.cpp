// Pictures of single things.
#include "engine/data/json.h"
#include "engine/device/input.h"
#include "engine/render/mesh_renderer.h"
#include "support/engine_test.h"
#include "workshop/pictures/darkroom.h"
#include "workshop/pictures/screenshots.h"
#include "workshop/workshop_test.h"

namespace {

// The larger side of what is not clear.
int SizeOfTheThing(const std::string& file) {
    const Pixels picture = Pixels::Load(file);
    Int2 low(picture.width), high(-1);
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x)
            if (picture.At(x, y)[3] > 0) {
                low = glm::min(low, {x, y});
                high = glm::max(high, {x, y});
            }
    return std::max({high.x - low.x + 1, high.y - low.y + 1, 0});
}

TEST_F(WorkshopTest, APictureIsFramedOnceAndThenAsItsFileSays) {
    const std::string file = "Assets/Design/Images/flora/icon_tulip_3";
    std::vector<std::string> words{"pictures", "--of", "tulip_3",   "--size", "110",
                                   "--prefix", "icon", "--project", content};
    EXPECT_EQ(Run(words), 0) << messages;
    EXPECT_FALSE(Files::FolderExists(content + "Assets"));
    words.push_back("--write");
    EXPECT_EQ(Run(words), 0) << messages;
    EXPECT_NEAR(SizeOfTheThing(content + file + ".png"), 100, 3);

    auto framing = Json::Read<ScreenshotAdjustmentData>(Read(file + ".json"));
    framing.orthographic_size *= 2;
    Write(file + ".json", Json::Write(framing));
    EXPECT_EQ(Run(words), 0);
    EXPECT_NEAR(SizeOfTheThing(content + file + ".png"), 50, 3);
    words.push_back("--anew");
    EXPECT_EQ(Run(words), 0);
    EXPECT_NEAR(SizeOfTheThing(content + file + ".png"), 100, 3);

    EXPECT_EQ(Run({"pictures", "--of", "tulip_3", "--write", "--project", content + file + ".png"}), 1);
    EXPECT_EQ(Run({"pictures", "--of", "turnip"}), 2);
}

struct PhotoStudioTest : EngineTest {};

TEST_F(PhotoStudioTest, WaitsForTheSpaceKeyAndShowsNothingImmature) {
    const Darkroom darkroom(Int2(32));
    auto& automator = SceneObject::New("Studio").Add<ScreenshotAutomator>();
    automator.object().SetPosition({0, 0, -20});
    automator._camera = automator.object().Add<Camera>();
    automator._camera->orthographic = true;
    automator._virtual_camera = automator.object().Add<FramingCamera>();
    automator._screen_shot_taker = automator.object().Add<ScreenshotTaker>();
    automator._project_folder = Files::DataFolder();
    const std::string images = automator._screen_shot_taker->_base_file_path_string = Files::DataFolder() + "/images";
    automator.Setup(true, true, true, false, Int2(32), "", "small", "all", {}, {}, Vec3(1), 0.1f, true, false);

    const Ref<SceneObject> sprout = SceneObject::New("sprout");
    SceneObject::New("Stage IMMATURE", sprout).Add<MeshRenderer>().SetModel("rock");
    bool is_complete = false;
    automator.TakeScreenshots({sprout}, {}, [&] { is_complete = true; });
    RunSeconds(0.6);
    EXPECT_FALSE(is_complete);
    EXPECT_NE(Complaints().find("Studio No renderers found for sprout to standardize size"), std::string::npos);

    Input::TurnWheel(3);
    Input::Press(Key::kSpace);
    RunSeconds(0.6);
    EXPECT_TRUE(is_complete && !sprout);
    EXPECT_EQ(SizeOfTheThing(images + "/all/sprout_small.png"), 0);
    EXPECT_NEAR(automator.LoadAdjustment("sprout_small").orthographic_size, 0.74f, 0.05f);
}

}  // namespace

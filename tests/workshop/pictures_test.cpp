// Pictures of single things, and of the screen.
#include "buildings/building_data.h"
#include "engine/data/json.h"
#include "engine/device/input.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/template.h"
#include "flora/soil/seed_options.h"
#include "support/engine_test.h"
#include "workshop/pictures/darkroom.h"
#include "workshop/pictures/screenshots.h"
#include "workshop/trial_garden_test.h"
#include "workshop/workbench.h"
#include "worlds/skins.h"

namespace {

// The larger side of what is not clear.
int SizeOfTheThing(const std::string& file) {
    const Pixels picture = Pixels::Load(file);
    // For a wholly clear picture low stays at the width and high at -1. In one 32 wide both sides
    // then come to -32, and the 0 in the last line wins.
    Int2 low(picture.width), high(-1);
    for (int y = 0; y < picture.height; ++y)
        for (int x = 0; x < picture.width; ++x)
            if (picture.At(x, y)[3] > 0) {
                low = glm::min(low, {x, y});
                high = glm::max(high, {x, y});
            }
    // Both end pixels belong to the thing, hence the + 1: from column 3 to column 12 it is 10
    // wide.
    return std::max({high.x - low.x + 1, high.y - low.y + 1, 0});
}

// One list of words serves all runs and only grows, so that a run differs from the one before by a
// single option or by the framing file.
TEST_F(WorkshopTest, APictureIsFramedOnceAndThenAsItsFileSays) {
    const std::string file = "Assets/Design/Images/flora/icon_tulip_3";
    // The kind is asked for twice on purpose, to see that a duplicate gives one picture.
    std::vector<std::string> words{"pictures", "--of", "tulip_3,tulip_3", "--size", "110",
                                   "--prefix", "icon", "--project",       content};
    EXPECT_EQ(Run(words), 0) << messages;
    // Without --write the command names the file it would make, but not even its folder comes into
    // being.
    EXPECT_FALSE(Files::FolderExists(content + "Assets"));
    EXPECT_EQ(out.find(file), out.rfind(file)) << "named twice, taken once";
    words.push_back("--write");
    EXPECT_EQ(Run(words), 0) << messages;
    EXPECT_NEAR(SizeOfTheThing(content + file + ".png"), 100, 3);

    // Twice the orthographic size shows twice as much of the world in the same 110 pixels, so the
    // thing shrinks from 100 to 50. A run that framed it afresh would give 100 again.
    auto framing = Json::Read<ScreenshotAdjustmentData>(Read(file + ".json"));
    framing.orthographic_size *= 2;
    Write(file + ".json", Json::Write(framing));
    EXPECT_EQ(Run(words), 0);
    EXPECT_NEAR(SizeOfTheThing(content + file + ".png"), 50, 3);
    // Now the doubled framing in the file is passed over, and the thing is back at 100.
    words.push_back("--anew");
    EXPECT_EQ(Run(words), 0);
    EXPECT_NEAR(SizeOfTheThing(content + file + ".png"), 100, 3);

    // A project that is a picture and not a folder gives status 1, a kind that doesn't exist gives
    // 2.
    EXPECT_EQ(Run({"pictures", "--of", "tulip_3", "--write", "--project", content + file + ".png"}), 1);
    EXPECT_EQ(Run({"pictures", "--of", "turnip"}), 2);
}

TEST_F(TrialGardenTest, AScreenshotIsCalledAfterItsTime) {
    EXPECT_EQ(Run({"screenshot", "--project", content}), 0) << messages;
    // The name can be worked out here because the fixture sets the clock that both the command and
    // this line go by.
    const std::string file = Format("Assets/Design/Editor/screenshot_{0:yyyy-MM-dd_HH-mm-ss}.png", Clock::LocalNow());
    EXPECT_EQ(out, "Screenshot saved to: " + file + "\n");
    EXPECT_EQ(Pixels::Load(content + file).height, 1920);
}

TEST_F(WorkshopTest, WhatHasItsPictureTakenCanBeGivenAnotherIcon) {
    std::ostringstream said;
    // Results and warnings go to the same stream, so the exact comparison at the end also shows
    // that the building and the plant are changed without a word.
    Call call{{}, said, said};
    const Workbench bench(call);
    Sprite* other = Assets::Get<SkinData>("fog_starry")->GetIcon();
    for (IScreenshotable* thing : std::initializer_list<IScreenshotable*>{Assets::All<BuildingData>().at(0),
                                                                          Assets::All<FloraCombinedOption>().at(0),
                                                                          Assets::Get<SkinData>("tiles_moss")}) {
        thing->SetIcon(other);
        EXPECT_EQ(thing->GetIcon(), other) << thing->GetFileName();
    }
    EXPECT_EQ(said.str(), "warning: tiles_moss Setting Icon\n");
}

struct PhotoStudioTest : EngineTest {
    // It starts with the next frame.
    ScreenshotAutomator& NewStudio() const {
        // Put together by hand, with its camera, framing camera and taker on one object, before
        // the first frame lets it start.
        auto& automator = SceneObject::New("Studio").Add<ScreenshotAutomator>();
        automator.object().SetPosition({0, 0, -20});
        automator._camera = automator.object().Add<Camera>();
        automator._camera->orthographic = true;
        automator._virtual_camera = automator.object().Add<FramingCamera>();
        automator._screen_shot_taker = automator.object().Add<ScreenshotTaker>();
        automator._screen_shot_taker->_base_file_path_string = images;
        automator._project_folder = Files::DataFolder();
        return automator;
    }

    const std::string images = Files::DataFolder() + "/images";
};

TEST_F(PhotoStudioTest, TakesAllOrOnlyTheFirstWhenItStarts) {
    static const Template kFigure("Figure", [](SceneObject& figure) {
        figure.Add<MeshRenderer>().SetModel("rock");
        SceneObject::New("Bip001 Pelvis", &figure);
    });
    const Darkroom darkroom(Int2(320));  // no smaller window is square
    // Two rounds with the same list: first all pictures are taken, then just the first one.
    for (const bool is_a_test : {false, true}) {
        const std::string folder = is_a_test ? "first" : "all";
        ScreenshotAutomator& automator = NewStudio();
        automator.Setup(true, true, true, true, Int2(32), "", "", folder, {7, 0, 0}, {}, Vec3(1), 0.1f, false, false);
        (is_a_test ? automator._test : automator._automate) = true;
        SceneObject& listed = kFigure.Copy(nullptr);
        listed.SetActive(false);
        // The same figure stands twice in the list but there is one name, so the second picture
        // falls back on the name of the object, Figure.png.
        automator._objects_to_take_screenshots_of = {listed, listed};
        automator._file_names = {"named"};
        RunSeconds(0.3);

        // The figure is listed while inactive and still fills the picture: 27 to 31 of its 32
        // pixels.
        EXPECT_NEAR(SizeOfTheThing(images + "/" + folder + "/named.png"), 29, 2);
        EXPECT_EQ(Files::FileExists(images + "/" + folder + "/Figure.png"), !is_a_test);
        // The 7 given to Setup comes back from the adjustment kept under the picture's name.
        EXPECT_NEAR(automator.LoadAdjustment("named").look_at_offset.x, 7, 0.0001f) << "at its pelvis";
        EXPECT_EQ(bool(automator._virtual_camera->look_at), is_a_test) << "only a test leaves its copy standing";

        // A picture by hand shows what still stands before the camera: the copy after a test,
        // nothing after a full round.
        automator._screen_shot_taker->_file_name = "again";
        automator._screen_shot_taker->TakeScreenshotWithInspectorSettings();
        EXPECT_EQ(SizeOfTheThing(images + "/" + folder + "/again.png") > 0, is_a_test);
        // Otherwise this studio and its cameras would still be there in the second round.
        Destroy(&automator.object());
    }
}

TEST_F(PhotoStudioTest, WaitsForTheSpaceKeyAndShowsNothingImmature) {
    const Darkroom darkroom(Int2(32));
    ScreenshotAutomator& automator = NewStudio();
    automator.Setup(true, true, true, false, Int2(32), "", "small", "all", {}, {}, Vec3(1), 0.1f, true, false);

    // A Ref, because the end of the test asks whether the object is gone, which a plain pointer
    // couldn't tell.
    const Ref<SceneObject> sprout = SceneObject::New("sprout");
    // The only mesh hangs below a child marked IMMATURE. It is left out, so there is nothing to
    // measure, hence the complaint, and nothing to see in the picture.
    SceneObject::New("Stage IMMATURE", sprout).Add<MeshRenderer>().SetModel("rock");
    bool is_complete = false;
    automator.TakeScreenshots({sprout}, {}, [&] { is_complete = true; });
    RunSeconds(0.6);
    EXPECT_FALSE(is_complete);
    EXPECT_NE(Complaints().find("Studio No renderers found for sprout to standardize size"), std::string::npos);

    // The wheel is turned before the key is pressed, while the studio still waits, so that the
    // size it leaves is the one that gets saved.
    Input::TurnWheel(3);
    Input::Press(Key::kSpace);
    RunSeconds(0.6);
    EXPECT_TRUE(is_complete && !sprout);
    EXPECT_EQ(SizeOfTheThing(images + "/all/sprout_small.png"), 0);
    EXPECT_NEAR(automator.LoadAdjustment("sprout_small").orthographic_size, 0.74f, 0.05f);
}

}  // namespace

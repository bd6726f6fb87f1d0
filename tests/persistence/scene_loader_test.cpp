// Groups of scenes come and go together.
#include "persistence/scene_loader.h"

#include "engine/core/format.h"
#include "framework/event_channels.h"
#include "framework/shared_values.h"
#include "support/engine_test.h"

namespace {

// The helper is a child of its scene, so Roots tells of the scene only.
void AddHelper(SceneObject& scene) {
    SceneObject::New("Helper of " + scene.name(), &scene).Add<DisableIfSceneNotStandalone>();
}
// The loader lives here. This scene stays through each load, so every expected text has "base" in
// it.
const Scene kBase("Loader test: base", [](SceneObject& scene) {
    auto& loader = SceneObject::New("SceneLoader", &scene).Add<SceneLoader>();
    loader._unload_game_event = Assets::Create<GameEvent>("unload");
    loader._show_loading_screen = Assets::Create<GameEvent>("show");
    loader._loading_progress = Assets::Create<SharedFloat>("progress");
});
const Scene kGround("Loader test: ground", AddHelper);
const Scene kPlants("Loader test: plants", AddHelper);
const Scene kPeople("Loader test: people", AddHelper);

struct SceneLoaderTest : EngineTest {
    void Start() override {
        Scenes::LoadAlone("Loader test: base");
        RunFrame();
        loader = SceneLoader::Instance();
        // The callback holds this, so it has to be removed before the test object is gone.
        hearing = channel_raised.Add([this](const Asset& channel) { happened += channel.name() + " "; });
    }
    ~SceneLoaderTest() override { channel_raised.Remove(hearing); }

    // Scenes are given by their last word; the prefix put in front here has to match the names
    // above.
    SceneGroup* Group(const std::string& name, const std::vector<std::string>& scenes,
                      std::vector<SceneGroup*> required = {}) {
        auto* group = Assets::Create<SceneGroup>(name);
        group->scene_groups_required = std::move(required);
        for (const std::string& scene : scenes) {
            group->scenes.push_back(Assets::Create<SceneData>(name + scene));
            group->scenes.back()->scene_name = "Loader test: " + scene;
        }
        return group;
    }
    // What it tells, the progress in each frame, and the scenes that are there at the end.
    std::string Load(SceneGroup* group) {
        happened.clear();
        loader->LoadSceneGroup(group);
        // Progress is read before each frame, so the 1 that ends the loop is not written down, and
        // two figures mean two frames.
        do {
            happened += Format("{0:F2} ", loader->_loading_progress->Value());
            RunFrame();
        } while (loader->_loading_progress->Value() < 1);
        for (SceneObject* scene : Scenes::Roots())
            happened += scene->name().substr(scene->name().rfind(' ') + 1) + " ";
        return happened;
    }

    SceneLoader* loader;
    std::string happened;
    Callback<const Asset&> hearing;
};

TEST_F(SceneLoaderTest, LoadsWhatAGroupNeedsFirst) {
    auto* ground = Group("ground", {"ground"});
    auto* plants = Group("plants", {"plants"}, {ground});
    EXPECT_EQ(Load(Group("garden", {"people"}, {plants})), "show 0.00 0.00 base ground plants people ");
    // 0.38 and 0.80 fit one count kept over all loads: 3 scenes loaded before, then 3 unloads and
    // 2 loads make 3 / 8 = 0.375, and after these 8, 2 more unloads make 8 / 10.
    EXPECT_EQ(Load(plants), "show unload 0.38 0.38 base ground plants ");
    EXPECT_EQ(Load(Group("nothing", {})), "show unload 0.80 0.80 base ") << "earlier loads count as done";
}

TEST_F(SceneLoaderTest, PutsHelpersToSleepThatOnlyASingleSceneNeeds) {
    Load(Group("ground", {"ground"}));
    EXPECT_FALSE(Scenes::Find<DisableIfSceneNotStandalone>());
    // Next to the base the helper is not found. Alone it still is after a second, time enough to
    // switch itself off wrongly.
    Scenes::LoadAlone("Loader test: ground");
    RunSeconds(1);
    EXPECT_TRUE(Scenes::Find<DisableIfSceneNotStandalone>());
}

}  // namespace

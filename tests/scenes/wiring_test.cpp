// What a channel of a scene reaches, and with what.
#include "scenes/wiring.h"

#include "engine/scene/template.h"
#include "framework/shared_values.h"
#include "support/engine_test.h"
#include "worlds/worlds.h"

namespace {

// Checks how components are tied to channels. Ear's methods add what they are given to this one
// string, and WiringTest::Raise empties it, raises a channel and returns it, so a single
// comparison shows which methods ran, in what order and with what. Well goes on from Ear to check
// the needs that a component declares, and the last test checks assets that can't be found.
std::string heard;

class Ear : public Component {
public:
    // Put fills these by name, with or without the leading underscore. No channel is called like
    // _unknown, so it stays null.
    GameEvent* _app_loaded = nullptr;
    GameEventData* go_to_world = nullptr;
    GameEvent* _unknown = nullptr;
    bool _reload_app = false;  // no channel, though it is called like one

    void HearNothing() { heard += "nothing "; }
    void HearFlag(bool flag) { heard += flag ? "true " : "false "; }
    void HearNumber(int number) { heard += std::to_string(number) + " "; }
    void HearText(const std::string& text) { heard += text + " "; }
    void HearPayload(const Payload& payload) { heard += payload.IsNone() ? "none " : "payload "; }
    // A reference needs a world, so this method is passed over when the channel carries none. The
    // pointer below is called with null instead.
    void HearWorld(WorldData& world) { heard += world.name() + " "; }
    void HearAnyWorld(WorldData* world) { heard += world ? world->name() + " " : "no world "; }
};

struct WiringTest : EngineTest {
    void Start() override {
        Assets::BeforeLoad().Run();
        // Inactive until the test has made its connections; they take effect when it is switched
        // on.
        object.SetActive(false);
    }
    template <class Channel>
    std::string Raise(const SharedAsset<Channel>& channel, const typename Channel::Carried& value) {
        heard.clear();
        channel->Raise("test", value);
        return heard;
    }

    SceneObject& object = SceneObject::New("Ear");
};

TEST_F(WiringTest, GivesWhatAMethodTakes) {
    auto& ear = Put<Ear>(object);
    EXPECT_EQ(ear._app_loaded, app_loaded);
    EXPECT_EQ(ear.go_to_world, go_to_world);
    EXPECT_FALSE(ear._reload_app);

    // The 3 is fixed here and handed over in place of the flag that the channel carries.
    When(app_loaded, ear, &Ear::HearNothing).Then(ear, &Ear::HearFlag).Then(ear, &Ear::HearNumber, 3);
    When(save_specific, ear, &Ear::HearText);
    When(go_to_world, ear, &Ear::HearPayload)
        .Then(ear, &Ear::HearWorld)
        .Then(ear, &Ear::HearAnyWorld)
        .Then(ear, &Ear::HearNumber);
    object.SetActive(true);

    auto* world = Assets::Create<WorldData>("world");
    EXPECT_EQ(Raise(app_loaded, false), "nothing false 3 ");
    EXPECT_EQ(Raise(save_specific, "quicksave"), "quicksave ");
    // A method whose parameter doesn't fit what is carried is left out without a complaint: a
    // world reaches three of the four, and HearNumber isn't called.
    EXPECT_EQ(Raise(go_to_world, world), "payload world world ");
    EXPECT_EQ(Raise(go_to_world, {}), "none no world ");
    EXPECT_EQ(Raise(go_to_world, 7), "payload 7 ");
    // A float isn't turned into an int, so only the method that takes any payload hears it.
    EXPECT_EQ(Raise(go_to_world, 7.0f), "payload ");
}

class Well : public Ear {
public:
    Ref<Ear> _neighbour;
    std::vector<int> _depths;
    NEEDS(_app_loaded, _unknown);
    // A reference counts as lacking when it is null, and a list when it is empty.
    NEEDS(_neighbour, _depths);
};

TEST_F(WiringTest, NamesWhatAComponentNeedsAndLacks) {
    // The depths are given but no neighbour, so the copy on its own complains of _unknown and
    // _neighbour.
    const Template well("Well", [](SceneObject& object) { Put<Well>(object)._depths = {1}; });
    const Template yard("Yard",
                        [&](SceneObject& object) { well.Copy(&object).Get<Well>()->_neighbour = Put<Ear>(object); });
    // Copied into the yard, the well gets its neighbour only after Copy has returned. It isn't
    // missed there, so needs must be checked once the outermost template is complete.
    well.Copy(nullptr);
    EXPECT_EQ(Complaints(), "Well: its Well needs _unknown; Well: its Well needs _neighbour");
    yard.Copy(nullptr);
    EXPECT_EQ(Complaints(), "Well: its Well needs _unknown");
}

TEST_F(WiringTest, MissesAssetsThatHaveLostTheirFile) {
    // Both the check over all shared assets and the plain use of one must throw, instead of going
    // on with an empty one.
    EXPECT_THROW(SharedAssets::Check(), AssetError);
    EXPECT_THROW(time_scale->SetValue(1), AssetError);
}

}  // namespace

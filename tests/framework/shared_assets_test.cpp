// Values and lists that many share: who hears of a change, and what a new world finds.
#include "framework/shared_collections.h"
#include "support/engine_test.h"

namespace {

struct SharedAssetsTest : EngineTest {
    // What was called since the last time.
    std::string Heard() { return std::exchange(heard, {}); }
    auto Hear(const std::string& what) {
        return [=, this] { heard += what + " "; };
    }
    std::string heard;
};

TEST_F(SharedAssetsTest, EveryWriteIsTold) {
    auto* level = Assets::Create<SharedInt>("level");
    // Set directly, which tells nobody. SetValue then writes the same 5 and still tells, so
    // listeners cannot take a call as proof of a difference.
    level->_value = 5;
    level->OnValueChanged.Add(Hear("changed"));
    level->SetValue(5);
    EXPECT_EQ(Heard(), "changed ");

    auto* lit = Assets::Create<SharedBool>("lit");
    lit->OnValueChangedBool.Add([this](bool now) { heard += now ? "on " : "off "; });
    lit->OnValueChanged.Add(Hear("changed"));
    lit->SetValue(true);
    // The general listeners come before those that get the value, although the latter were added
    // first.
    EXPECT_EQ(Heard(), "changed on ");
    lit->Reset();
    lit->SetValue(false);
    EXPECT_EQ(Heard(), "") << "a reset drops all who listen";
}

TEST_F(SharedAssetsTest, ListsTellWhatHappensToThem) {
    ObservableList<int> list;
    list.Updated.Add(Hear("updated"));
    list.Changed.Add([this](int index, int old_item, int new_item) {
        heard += std::to_string(index) + ":" + std::to_string(old_item) + "->" + std::to_string(new_item) + " ";
    });
    struct Case {
        const char* what;
        std::function<void()> act;
        std::vector<int> items;
        const char* heard = "updated ";
    };
    // The cases share one list and build on each other, so their order matters. Adding four items
    // tells once. A replacement tells index, old and new item before the general call. Removing
    // what is missing, or clearing an empty list, still tells.
    for (const Case& test : {
             Case{"add several",
                  [&] {
                      list.AddRange({1, 2, 3, 2});
                  },
                  {1, 2, 3, 2}},
             Case{"insert", [&] { list.Insert(1, 9); }, {1, 9, 2, 3, 2}},
             Case{"replace", [&] { list.Set(2, 7); }, {1, 9, 7, 3, 2}, "2:2->7 updated "},
             Case{"remove", [&] { EXPECT_TRUE(list.Remove(9)); }, {1, 7, 3, 2}},
             Case{"remove what is not there", [&] { EXPECT_FALSE(list.Remove(9)); }, {1, 7, 3, 2}},
             Case{"remove some", [&] { list.RemoveAll([](int item) { return item > 2; }); }, {1, 2}},
             Case{"remove a range too long",
                  [&] { EXPECT_THROW(list.RemoveRange(1, 2), std::out_of_range); },
                  {1, 2},
                  ""},
             Case{"replace behind the end", [&] { EXPECT_THROW(list.Set(2, 0), std::out_of_range); }, {1, 2}, ""},
             Case{"clear silently", [&] { list.ClearNoNotify(); }, {}, ""},
             Case{"clear", [&] { list.Clear(); }, {}},
         }) {
        test.act();
        EXPECT_EQ(list.GetList(), test.items) << test.what;
        EXPECT_EQ(Heard(), test.heard) << test.what;
    }

    auto saved = std::make_shared<std::vector<int>>(3, 1);
    // Takes over the given vector itself and not a copy; false keeps the loading silent.
    list.Load(saved, false);
    EXPECT_EQ(Heard(), "");
    list.Add(5);
    EXPECT_EQ(saved->back(), 5) << "whoever gave the list sees its changes";
}

TEST_F(SharedAssetsTest, ANewWorldAndAPrestigeResetWhatTheyShould) {
    StateDataAssetReseter reseter;
    // Makes the four combinations of the two flags. The name starts with the first flag and has a
    // "!" for the second, so the expected texts show directly which lists stayed full.
    for (bool automatic : {true, false})
        for (bool resistant : {false, true}) {
            auto* list =
                Assets::Create<SharedIntList>(std::string(automatic ? "automatic" : "kept") + (resistant ? "!" : ""));
            list->reset_automatic = automatic;
            list->prestige_resistant = resistant;
            // Without this flag a reset leaves the content alone, as the last part of the test
            // shows.
            list->reset_data = true;
            reseter._state_data_assets.push_back(list);
            reseter._state_data_assets.push_back(nullptr);
        }
    // Fills all lists again, runs the given reset and names those that still hold something. The
    // refilling makes the two resets independent of each other.
    auto full_after = [&](void (StateDataAssetReseter::*reset)()) {
        std::string full;
        for (StateDataAsset* asset : reseter._state_data_assets)
            if (asset)
                dynamic_cast<SharedIntList&>(*asset).Value() = {1, 2};
        (reseter.*reset)();
        for (StateDataAsset* asset : reseter._state_data_assets)
            if (asset && !dynamic_cast<SharedIntList&>(*asset).Value().empty())
                full += asset->name() + " ";
        return full;
    };
    // The ordinary reset goes by reset_automatic and does not care about the resistance; the
    // prestige reset does it the other way round.
    EXPECT_EQ(full_after(&StateDataAssetReseter::ResetAssets), "kept kept! ");
    EXPECT_EQ(full_after(&StateDataAssetReseter::ResetAssetsPrestige), "automatic! kept! ");
    // Long enough for one complaint and the separator after it, so a second one must follow.
    EXPECT_EQ(Complaints().substr(0, 21), " null state_data_so; ") << "a missing one stops nothing";

    auto* blockers = Assets::Create<SharedBools>("blockers");
    blockers->value.Add(Assets::Create<SharedBool>("tutorial"));
    blockers->value.Updated.Add(Hear("updated"));
    // reset_data is still off here, so the entry survives the first reset.
    blockers->Reset();
    EXPECT_EQ(blockers->value.Count(), 1);
    blockers->reset_data = true;
    blockers->Reset();
    EXPECT_EQ(blockers->value.Count(), 0);
    // The entry was added before the listener, and the resets themselves did not tell of the
    // emptying.
    EXPECT_EQ(Heard(), "");
}

TEST_F(SharedAssetsTest, DesignersFillThem) {
    auto* blockers = Assets::Create<SharedBools>("blockers");
    blockers->value.Add(Assets::Create<SharedBool>("tutorial"));
    auto* things = Assets::Create<SharedInterfaceList<StateDataAsset>>("things");
    // The raw list accepts any asset. Value() passes on those that are of the wanted kind, here
    // the first, while the check for validity fails because of the other.
    things->_value = {blockers, Assets::Create<SharedVector3>("here")};
    // The copied list holds the same SharedBool, not a copy of it.
    EXPECT_EQ(Assets::Copy(blockers)->value[0], blockers->value[0]);
    EXPECT_EQ(things->Value(), std::vector<StateDataAsset*>{blockers});
    EXPECT_FALSE(things->AreContentsValid(things->_value));
}

}  // namespace

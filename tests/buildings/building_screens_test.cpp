// All screens of buildings, with real data. With GARDEN_PICTURES set to a folder, it leaves a picture of each there.
#include "buildings/compost.h"
#include "buildings_test.h"
#include "inventory/inventory_space.h"
#include "inventory/items_reference.h"
#include "scenes/shared/app.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/screens.h"
#include "texts/buildings.h"
#include "ui/texts/translations.h"

// Several pictures can come from one screen, as with the three tabs of Panels/td_build. So the
// screen is the path to search, while the picture names the file and the failure.
struct BuildingScreensTest : BuildingsTest, testing::WithParamInterface<const char*> {
    void LookAt(const std::string& screen, const std::string& picture) {
        Play(0.5);
        EXPECT_EQ(Unreadable(screen), "") << picture;
        if (const char* folder = std::getenv("GARDEN_PICTURES"))
            TakePicture().Save(Format("{0}/{1}_{2}.png", folder, GetParam(), picture));
    }
};

TEST_P(BuildingScreensTest, CanBeRead) {
    OpenSections(5);
    // All in the first section: in the others, trees and wild plants stand where chance has put them.
    for (auto [key, place] :
         {std::pair{"dial", Vec3(3, 0, -3)}, {"lamp", {1, 0, -3}}, {"stump", {-2, 0, -2}}, {"compost", {-3, 0, 1}}}) {
        // Each building needs both a level and a record in the save. Nothing stands yet at this
        // point: the restart below builds them from the records.
        Data(key).LevelUp();
        save_current_world->data->buildings.Set(key, {key, place, 180});
    }
    static_cast<HouseBuildingController*>(Standing("house"))->building_type_house->Load(1);  // lets the dial rise
    // Language and dark mode are set before the restart, so that the garden comes up with them
    // already chosen.
    translation_manager->SetNewLanguage(*Assets::Get<TranslationLanguage>(GetParam()));
    darkmode_enabled->SetValue(GetParam() == std::string("german"));
    Restart();
    // The steps below use what Standing returns without a check, so the test stops here if a
    // building was not loaded.
    for (const char* key : {"dial", "lamp", "stump", "compost"})
        ASSERT_EQ(Count(key), 1) << key;
    lumen->Add(12'000, true);
    gold->Add(60);
    static_cast<CompostBuildingController*>(Standing("compost"))
        ->inventory_space->Add(items_reference->Get("dug_up_tulip_3"), 12);

    Use("Menu/td_build");
    for (const std::string tab : {"td_homes", "td_decor", "td_garden_tab"}) {
        Use("Tabs/" + tab);
        LookAt("Panels/td_build", tab);
        EXPECT_FALSE(Sees("More soon"));
    }
    Use(*Offer("dial").FindBelow("Picture"));
    LookAt("td_about_building", "about");
    Use("td_about_building/Close");
    Use(*Offer("board").FindBelow("Picture"));
    EXPECT_FALSE(Says("td_about_building", td_ia_building_daily_quest_reward_level_about->text)) << "it has no levels";
    Use("td_about_building/Close");
    Use(BuyButton("greenhouse"));
    // The house already stands on this cell, so the ghost shows its refusal. It is cancelled after
    // the picture, and the menu has to be opened anew for the jar.
    UseCell(kHouseCell);
    LookAt("Placing", "no_room");
    Use("Placing/Cancel");
    Use("Menu/td_build");
    Use(BuyButton("jar"));
    UseCell({11, 9});
    LookAt("Placing", "ghost");
    Confirm();

    // The panels are asked for through each type's own event instead of by a tap, so it doesn't
    // matter what covers the building on the screen. The house comes last because the next step
    // presses a button on its panel.
    for (auto [key, panel] : {std::pair{"dial", "Building panel"},
                              {"stump", "Building panel"},
                              {"lamp", "Decoration panel"},
                              {"compost", "Compost panel"},
                              {"house", "House panel"}}) {
        Data(key).type->show_management_panel->Raise("test", Standing(key));
        LookAt(panel, key);
    }
    Use("House panel/Residents");
    LookAt("Panels/td_residents", "residents");
    // From here each screen is reached from the one before: the jars panel leads to the list, and
    // a row of the list to the panel of a single jar.
    Use("Top bar/Lumen");
    LookAt("Jars panel", "jars");
    Use("Jars panel/List");
    LookAt("Panels/td_each_jar", "list");
    Use(*Find("Panels/td_each_jar").FindBelow("Show"));
    LookAt("Jar panel", "jar");
}

INSTANTIATE_TEST_SUITE_P(In, BuildingScreensTest, testing::Values("english", "german", "french", "arabic"));

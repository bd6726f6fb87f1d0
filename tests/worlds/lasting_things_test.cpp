// Talents and skins, by taps. GARDEN_PICTURES names a folder for pictures of their screens.
#include "economy/idle_attribute.h"
#include "economy/reward.h"
#include "engine/render/mesh_renderer.h"
#include "flora/soil_test.h"
#include "scenes/shared/app.h"
#include "scenes/shared/worlds.h"
#include "ui/texts/translations.h"
#include "worlds/panels/skin_panels.h"
#include "worlds/skins.h"
#include "worlds/talents.h"

namespace {

// Helpers the tests share for walking through screens and for counting what the map shows. A test
// sets the purse, goes through the drawer to a screen, and then compares texts, assets and models.
// Restart between the steps tells what was saved from what was merely in memory, so things needed
// afterwards are looked up again by name.
struct LastingThingsTest : SoilTest {
    // Lets 0.6 seconds pass after the tap, so that a screen that opens or closes is in place
    // before the next lookup. Plain Tap is used where the same screen stays, as for two upgrades
    // in a row.
    void Open(const Target& target) {
        Tap(target);
        Play(0.6);
    }
    // Works whether the drawer is open or shut: the handle is tapped only when the entry gives a
    // reason why it cannot be tapped.
    void OpenFromDrawer(const std::string& entry) {
        if (!WhyNot("More/" + entry).empty())
            Open("More/Handle");
        Open("More/" + entry);
    }
    // The language id goes into both the failure message and the picture's name, so that pictures
    // of one screen in several languages don't overwrite each other. Without the environment
    // variable only the readability is checked.
    void LookAt(const std::string& screen) {
        const std::string name = screen + " " + translation_manager->curr_language->id;
        EXPECT_EQ(Unreadable(screen), "") << name;
        if (const char* folder = std::getenv("GARDEN_PICTURES"))
            TakePicture().Save(folder + ("/" + name) + ".png");
    }
    // Compares whole names, so "cell" does not count "cell_autumn". A controller without a model
    // counts as 0, because the null check comes first.
    static int CountShown(const std::string& model) {
        int count = 0;
        for (SceneObject* root : Scenes::Roots())
            for (SkinController* skin : root->GetAllBelow<SkinController>())
                count += skin->current_model() && skin->current_model()->name() == model;
        return count;
    }
    // The result is dereferenced unchecked, so the name must be that of an existing skin.
    static SkinData& Skin(std::string_view name) { return *Assets::Get<SkinData>(name); }
};

TEST_F(LastingThingsTest, TalentsAreRaisedAndTakenBack) {
    // A function and not a reference, so that the reading after Restart asks the restarted game.
    const auto fairy = [] { return Assets::Get<TalentData>("talent_fairy"); };
    OpenSections(3);
    CloseNews();
    // Two levels cost 1 + 2 = 3 of these 4 tokens. The 1 left over does not pay for the third
    // level, which costs 3.
    talent_tokens->Add(4);
    OpenFromDrawer("td_talents");
    EXPECT_NE(WhyNot("Foot/Refund"), "") << "nothing would come back";
    Open("Fairy friend: Lumen");
    EXPECT_FALSE(GardenTest::Says("Talent details", "t0"));
    Tap("Talent details/Upgrade");
    Tap("Talent details/Upgrade");
    EXPECT_NE(WhyNot("Talent details/Upgrade"), "") << "1 and 2 are paid, and the third costs 3";
    Open("Talent details/Close");
    EXPECT_TRUE(Sees("2 / 10"));
    EXPECT_EQ(WhyNot("Foot/Refund"), "");

    Restart();
    // Two levels survive the restart as a factor of 1.4, which the screen words as 40%.
    EXPECT_FLOAT_EQ(fairy()->GetBonus(), 1.4f);
    EXPECT_EQ(fairy()->GetBonusString(), "40%");
    // One gem short of the price of 9. With the 2 added further down there are 10, and paying
    // leaves 1.
    boost_gems->Set(8);
    OpenFromDrawer("td_talents");
    Open("Foot/Refund");
    EXPECT_FALSE(GardenTest::Says("Dialogs/td_refund", "^"));
    EXPECT_NE(WhyNot("td_refund/Pay"), "") << "three sections make 9 gems";
    EXPECT_EQ(Read("td_refund/Owned gems"), "8");
    Open("td_refund/Close");
    boost_gems->Add(2);
    Open("Foot/Refund");
    Open("td_refund/Pay");
    // The 1 unspent token and the 3 that were spent make 4 again, and the bonus falls back to a
    // factor of 1.
    EXPECT_EQ(Read("Foot/Chestnuts"), "4");
    EXPECT_EQ(boost_gems->Value, 1);
    EXPECT_EQ(talent_tokens->Value, 4);
    EXPECT_EQ(fairy()->GetBonus(), 1);
    EXPECT_FALSE(Sees("2 / 10") || Sees("td_refund/Pay"));
    EXPECT_NE(WhyNot("Foot/Refund"), "");
}

TEST_F(LastingThingsTest, ABoughtSkinChangesTheMapAtOnceAndForGood) {
    // Counted before anything is bought, so that later counts can show that every cell changed.
    // With no cells at all, comparing 0 with 0 would prove nothing, hence the assertion.
    const int cells = CountShown("cell");
    ASSERT_GT(cells, 0);
    const auto open_autumn = [&] {
        OpenFromDrawer("td_skins");
        Open("td_skins/" + Skin("tiles_autumn").requirement->GetName());
        Open("Autumn");
    };
    open_autumn();
    EXPECT_NE(WhyNot("Skin details/Buy"), "");
    EXPECT_NE(WhyNot("Skin details/Wear"), "");

    // Exactly the price: after the purchase the gems must be at 0.
    boost_gems->Set(1000);
    Restart();
    open_autumn();
    const auto& managers = Assets::Get<SkinManagers>("meadow_skins")->Value();
    size_t skins = 0;
    for (const SkinManager* manager : managers)
        skins += manager->valid_skins.size();
    // At first the number owned equals the number of managers, one skin for each. Buying autumn
    // adds one to the left number and leaves the total alone.
    EXPECT_TRUE(GardenTest::Says("Panels/td_skins", Format("Skins ({0}/{1})", managers.size(), skins)));
    Open("Skin details/Buy");
    EXPECT_TRUE(GardenTest::Says("Panels/td_skins", Format("Skins ({0}/{1})", managers.size() + 1, skins)));
    EXPECT_EQ(boost_gems->Value, 0);
    // Buying also puts the skin on: the cells change without a tap on Wear and without a restart.
    EXPECT_EQ(CountShown("cell_autumn"), cells);
    CloseNews();
    EXPECT_EQ(Read("Skin details/Buttons"), "In use");

    Restart();
    EXPECT_EQ(CountShown("cell_autumn"), cells);
    open_autumn();
    Open("Skin details/Close");
    Open("Classic");
    Open("Skin details/Wear");
    EXPECT_EQ(CountShown("cell"), cells);
}

TEST_F(LastingThingsTest, SkinsOfAnUnknownPlantAreBlackShapes) {
    // The first round sees the plant undiscovered and expects opaque black. Its last line
    // discovers the plant, so the second round expects the default colour on the same screens.
    for (const Color& color : {Color{0, 0, 0, 1}, Color()}) {
        show_skins_panel->Raise("test", Skin("golden_tulip")._skin_manager);
        Play(0.6);
        for (SkinSlotPanel* skin : Find("Skins of a thing").GetAllBelow<SkinSlotPanel>())
            EXPECT_EQ(skin->_image->color(), color);
        Open("Golden");
        EXPECT_EQ(The<SkinInfoPanel>()._image->color(), color);
        Open("Skin details/Close");
        Open("Skins of a thing/Close");
        Kind("tulip_5")->Discover(true);
    }
}

TEST_F(LastingThingsTest, SkinsAreEarnedAndGiven) {
    SkinData &starry = Skin("fog_starry"), &golden = Skin("golden_tulip");
    starry.SetCurrent();
    EXPECT_EQ(Complaints(), "fog_starry Not Unlocked!");
    OpenSections(8);
    // Drops what was recorded while the sections opened, so that the record read below starts with
    // what IsUnlocked raises. Asking is thus not without effect: it can announce the skin.
    Raised();
    EXPECT_TRUE(starry.IsUnlocked() && starry.IsUnlocked());
    EXPECT_EQ(Raised().find("show_notification"), 0);
    EXPECT_EQ(starry._skin_manager->NumUnlockedValidSkins(), 2);

    Grow("tulip_5");
    const RewardCount gift{Assets::Get<Reward>("reward_skin_golden"), golden.requirement};
    gift.GrantReward();
    // Granting the same skin twice must leave a single "golden" in the saved list.
    gift.GrantReward();
    EXPECT_EQ(save_persistent->data->skins_unlocked.Get("skins_tulip_5"), std::vector<std::string>{"golden"});
    auto& portrait = SceneObject::New("Portrait").Add<FloraSkinController>();
    portrait.Load(golden._skin_manager);
    golden.SetCurrent();
    // The portrait was loaded before golden became current. One model changes with SetCurrent, and
    // the portrait is asked to follow through UpdateSkinOf.
    EXPECT_EQ(CountShown("flora tulip_5_golden"), 1);
    portrait.UpdateSkinOf(golden.requirement);
    EXPECT_EQ(portrait.current_model()->name(), "flora tulip_5_golden");

    // A saved key that matches no skin must fall back to the manager's default skin and leave a
    // complaint, not a null.
    save_persistent->data->skins_current.Set("skins_tulip_5", "gone");
    EXPECT_EQ(golden._skin_manager->GetCurrentSkinData(), golden._skin_manager->default_skin);
    EXPECT_EQ(Complaints(), "skins_tulip_5 has no skin gone");
}

TEST_F(LastingThingsTest, AModelGoesBackToItsPoolAsItCame) {
    SkinManager* plots = Skin("plots_pebbled")._skin_manager;
    auto& skin = SceneObject::New("Thing").Add<SkinController>();
    // A size of zero leaves the model at its own scale, here 1, while the Vec3(3) used further
    // down sets the scale to 3.
    skin.Load(plots, Vec3(0));
    SceneObject& model = *skin.current_model();
    const auto own_material = model.Get<MeshRenderer>()->shared_material();
    EXPECT_EQ(model.local_scale(), Vec3(1));
    skin.PopInAnimation(Vec3(2));
    Play(1);
    EXPECT_EQ(model.local_scale(), Vec3(1)) << "without a callback it ends at its own size";

    skin.SetMaterialBlackout();
    // The second call must not take the black material for the model's own, or the model would
    // come back from the pool black.
    skin.SetMaterialBlackout();
    EXPECT_EQ(model.Get<MeshRenderer>()->shared_material()->color(), Color(0, 0, 0, 1));
    bool is_removed = false;
    skin.AnimateRemoval([&] { is_removed = true; });
    // Stops the removal partway. The model is returned and loaded again at once, and the second
    // that follows shows that the old animation no longer changes its scale or position, though
    // its callback has come.
    Play(0.2);
    skin.ReturnSkin();
    skin.Load(plots, Vec3(3));
    // If the pool gave out another object, the checks below would say nothing about reuse.
    ASSERT_EQ(skin.current_model(), &model);
    Play(1);
    EXPECT_TRUE(is_removed);
    EXPECT_EQ(model.Get<MeshRenderer>()->shared_material(), own_material);
    EXPECT_EQ(model.local_scale(), Vec3(3));
    EXPECT_EQ(model.local_position(), Vec3(0));
}

TEST_F(LastingThingsTest, EachSkinIsListedAndHasItsModel) {
    for (SkinData* skin : Assets::All<SkinData>()) {
        EXPECT_EQ(std::ranges::count(skin->_skin_manager->valid_skins, skin), 1) << skin->name();
        if (!skin->IsFree())
            skin->GetModel()->Specimen();  // the log tells of a broken one
    }
}

TEST_F(LastingThingsTest, TheDesignerCopiesSkinsAndFindsTheirModels) {
    SkinDatas list;
    // A list of one skin is enough: the copy lands behind it in the same manager's valid_skins,
    // and at(1) throws if it doesn't.
    list._value = {&Skin("skins_daisy_2_default")};
    list.CloneDatasWithAppend("_golden", Assets::Get<SkinType>("skin_golden"));
    SkinData& copy = *list._value[0]->_skin_manager->valid_skins.at(1);
    EXPECT_EQ(copy.GetKey(), "golden");

    copy.requirement = copy._skin_manager->requirement;
    const Template *ripe = Template::Find("daisy_2"), *bud = Template::Find("daisy_2_growing");
    copy.UpdateModelFromList({Template::Find("daisy_3"), ripe});
    // Both names hold daisy_2, so the choice is ambiguous: the complaint lists the two in the
    // order given, and the model is still the ripe one.
    copy.UpdateModelFromList({bud, ripe});
    EXPECT_EQ(copy.model, ripe);
    EXPECT_NE(Complaints().find(" Found: \ndaisy_2_growing\ndaisy_2\n"), std::string::npos);
}

TEST_F(LastingThingsTest, CanBeReadInEachLanguage) {
    // Spent tokens and raised levels give the screens real numbers to show, and the refund
    // something to return. It is opened but not paid, so the same state serves every language.
    talent_tokens->Add(50);
    talent_tokens->Purchase(30);
    gold->Add(2000);
    Assets::Get<TalentData>("talent_rank_1")->ia->LoadCascade(10);
    Assets::Get<TalentData>("talent_rank_2")->ia->LoadCascade(3);
    for (size_t language = 0; language < translation_languages->Value().size(); ++language) {
        translation_manager->SetNewLanguage(*translation_languages->Value()[language]);
        Restart();
        OpenFromDrawer("td_talents");
        LookAt("td_talents");
        // Labels change with the language, so the talent is found by its current name, while the
        // td_ names of the screens stay the same.
        Open(Assets::Get<TalentData>("talent_rank_2")->GetName());
        LookAt("Talent details");
        Open("Talent details/Close");
        Open("Foot/Refund");
        LookAt("td_refund");
        Open("td_refund/Close");
        Open("td_talents/Close");
        LookAt("More");

        OpenFromDrawer("td_skins");
        LookAt("td_skins");
        Open("td_skins/" + Skin("plots_pebbled").requirement->GetName());
        LookAt("Skins of a thing");
        Open(Skin("plots_pebbled").GetName());
        LookAt("Skin details");
    }
}

}  // namespace

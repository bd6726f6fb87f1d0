// All screens of boosts, gifts and the return. With GARDEN_PICTURES set to a folder, it leaves a picture of each there.
#include "scenes/shared/screens.h"
#include "boosts/coming_back_test.h"
#include "boosts/rested_xp.h"
#include "ui/texts/translations.h"

struct ComingBackScreensTest : ComingBackTest, testing::WithParamInterface<const char*> {};

TEST_P(ComingBackScreensTest, CanBeRead) {
    // Half a second is played first so that the screen is looked at after it has opened. The
    // picture comes after the check, so an unreadable screen is pictured too.
    auto look_at = [&](const std::string& screen) {
        Play(0.5);
        EXPECT_EQ(Unreadable(screen), "") << screen;
        if (const char* folder = std::getenv("GARDEN_PICTURES"))
            TakePicture().Save(Format("{0}/{1}_{2}.png", folder, GetParam(), screen));
    };
    translation_manager->SetNewLanguage(*Assets::Get<TranslationLanguage>(GetParam()));
    // Only the German run is dark, so one of the four languages covers the dark colours.
    darkmode_enabled->SetValue(GetParam() == std::string("german"));
    is_welcomed_back_ = true;
    // The dial has to be given before the return, since it is the restart inside ComeBackAfter
    // that puts it up.
    GiveDial();
    ComeBackAfter(8);
    rested_bonus->boost_capacity_requirement = 0;
    rested_xp->Set(rested_xp->max_value() - 1000);
    for (const std::string screen : {"Away", "Rested"}) {
        look_at(screen);
        Use(screen + (screen == "Rested" ? "/Collect" : "/Close"));
    }
    Use("Bank button/Open");
    look_at("Bank");
    Use("Bank/Close");
    Use("Moonlight left");
    look_at("Moonlight info");
    Use("Moonlight info/Close");

    BoostOf("boost_compost").UseBoostItem();
    BoostOf("boost_lumen").UseBoostItem();
    // Of these 100 seconds the clock jumps over 84, and the last 16 are played in 64 frames of a
    // quarter second.
    Pass(100);
    Use("Boost button/Open");
    look_at("Boosts");
    Use("Boosts/Close");
    Use("Gift button/Open");
    Use("intro_1/Take");
    Pass(20 * 3600);
    look_at("Gifts");
    Use("Gifts/Close");

    BoostOf("boost_lumen").UseBoostItem();
    BoostOf("boost_loot").UseBoostItem();
    Pass(100);
    Moths().SendSpecialOffer(*boost_special_offers->Value().front());
    TapMoth();
    look_at("Offer");
    Use("Offer/Later");
    // This second offer is left untapped, so that the column is looked at while the offer is still
    // open.
    Moths().SendSpecialOffer(*boost_special_offers->Value().back());
    Play(1);
    look_at("Right column");
}

INSTANTIATE_TEST_SUITE_P(In, ComingBackScreensTest, testing::Values("english", "german", "french", "arabic"));

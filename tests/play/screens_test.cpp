// Every screen can be read in every language and on every window. To look at them, name a folder:
//
//     GARDEN_PICTURES=/tmp/screens build/tests/tests --gtest_filter='ScreensTest.*'
#include <regex>

#include "economy/currency.h"
#include "economy/currency_flights.h"
#include "engine/canvas/scroll_view.h"
#include "engine/canvas/toggle.h"
#include "engine/device/input.h"
#include "engine/device/window.h"
#include "persistence/save_containers.h"
#include "scenes/shared/app.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/screens.h"
#include "support/game_test.h"
#include "texts/common.h"
#include "texts/economy.h"
#include "texts/settings.h"
#include "ui/messages/reward_alerts.h"
#include "ui/panels/modal_window.h"
#include "ui/settings/styles.h"
#include "ui/texts/texts.h"

namespace {

// Drives the settings, dialogs, panels and messages through taps and drags on named widgets, and
// checks that their text can be read. Speak and the tests choose a language or window size,
// LookAtAll then opens one screen after another, and Look does the checking for each. The other
// tests use the same fixture for what the player sets, which must outlast a restart, and for
// alerts, links and flying currency. The waits between steps matter, since a tap looks for widgets
// that may still be opening or closing.
struct ScreensTest : GameTest {
    void Start() override {
        GameTest::Start();
        RunSeconds(4);
    }
    // Chooses the language as a player would, through the settings. Nothing is tapped if the save
    // already names it, so the language that is spoken at the start costs no time.
    void Speak(const TranslationLanguage& language) {
        if (language.id == save_persistent->data->strings.Get("translation_language"))
            return;
        Tap("Settings");
        RunSeconds(0.5);
        Tap("td_settings/td_language");
        RunSeconds(0.5);
        Tap("Dialogs/" + language.display_name);
        RunSeconds(4);
    }
    void LookAtAll(const std::string& name) {
        auto look = [&](const std::string& screen, const char* part = "") { Look(screen, name + " " + screen + part); };
        look("Screen");
        // The pointer stays down while Look waits and checks, as the tooltip is looked at during
        // the press. It is let go of only afterwards.
        Input::PointerDown(Find("Top bar/Lumen").position());
        look("Tooltip");
        Input::PointerUp();
        RunSeconds(0.5);
        Tap("Settings");
        look("td_settings");
        Tap("td_tune/Value");
        look("Options");
        // Taps the point (1, 1) and not an option, so no other value is chosen.
        Tap(Vec2(1));
        // The type is std::string and not auto: with plain literals the comparison below would
        // compare pointers instead of text.
        for (std::string dialog : {"td_language", "td_saves", "td_start_anew"}) {
            // The list is moved by 0.8 of the window's height before the second dialog, so its
            // lower rows come into view and are looked at as well.
            if (dialog == "td_saves") {
                Drag("td_settings/List", {0, Window::Size().y * 0.8f});
                look("td_settings", " below");
            }
            Tap("td_settings/" + dialog);
            look("Dialogs/" + dialog);
            Tap("Dialogs/" + dialog + "/Close");
            RunSeconds(0.5);
        }
        // Raised by hand, so the question comes without a slow device.
        show_quality_settings_auto_checker_panel->Raise("test");
        look("Dialogs/td_slow_title");
        Tap("td_slow_title/No");
        Tap("Menu/td_worlds");
        look("Panels/td_worlds");
        Tap("Panels/td_worlds/Close");
        RunSeconds(0.5);
        LookAtMessages(name);
    }
    void LookAtMessages(const std::string& name) {
        // The & belongs to the first name only: words refers to the text itself, while few is a
        // string of its own, made by the addition.
        const std::string &words = td_slow_text->text, few = "+50 " + td_gold->text;
        SceneObject& counters = Find("Top bar");
        counters.SetActive(false);  // the alert lies over them
        show_alert->Raise("test", words);
        show_notification->Raise("test", RewardAlertInfo(few, nullptr));
        Look("Screen", name + " Alert and news");
        counters.SetActive(true);
        // The same news again, now with an icon. Look adds its own half second to the 0.75, so it
        // is seen 1.25 seconds after it was raised.
        show_notification->Raise("test", RewardAlertInfo(few, gold->type->icon));
        RunSeconds(0.75);
        Look("News", name + " News");
        RunSeconds(1.5);
        ModalWindowOptions question(
            ModalWindowOptions::Message, words, gold->type->icon, [] {}, td_yes->text, true, [] {}, td_no->text);
        question.header_text = td_slow_title->text;
        question.show_header_area = question.show_header_background = question.show_footer_background = true;
        show_modal_window->Raise("test", question);
        Look("Question", name + " Question");
        Tap("Question/Cancel");
        RunSeconds(3);  // the alert has gone, too
    }
    // Lets the screen settle for half a second, then expects an empty list of unreadable texts. A
    // failure doesn't end the test, so the picture is still taken and the remaining screens are
    // looked at.
    void Look(const std::string& screen, const std::string& name) {
        RunSeconds(0.5);
        EXPECT_EQ(Unreadable(screen), "") << name;
        // Without the variable getenv gives null and no picture is saved. Slashes in the name
        // become spaces, or they would be taken for folders: "tall Dialogs/td_saves" is saved as
        // "tall Dialogs td_saves.png".
        if (const char* folder = std::getenv("GARDEN_PICTURES"))
            TakePicture().Save(folder + ("/" + std::regex_replace(name, std::regex("/"), " ")) + ".png");
    }
};

TEST_F(ScreensTest, CanBeReadInEachLanguage) {
    for (TranslationLanguage* language : translation_languages->Value()) {
        Speak(*language);
        LookAtAll(language->id);
    }
}

// A player who has never seen the game finds each setting, and finds it again the next day.
TEST_F(ScreensTest, KeepWhatThePlayerSets) {
    Tap("Settings");
    RunSeconds(0.5);
    Drag("td_sounds/Knob", {200, 0});
    Drag("td_music/Knob", {-200, 0});
    Tap("td_tune/Value");
    Tap("Options/Night");
    Tap("td_quality/Value");
    Tap("Options/Low");
    // The frame rate is further down, so the list is scrolled to its middle before the tap.
    Find<ScrollView>("td_settings/List").SetVerticalPosition(0.5f);
    RunSeconds(0.5);
    Tap("td_frame_rate/Value");
    Tap("Options/60 FPS");
    Drag("td_settings/List", {0, 1500});
    RunSeconds(0.5);
    Tap("td_dark_mode/Value");
    EXPECT_EQ(shared_style_type->Value(), style_night);
    Find<ScrollView>("td_settings/List").SetVerticalPosition(0.5f);
    RunSeconds(0.5);
    // Choosing the third style, with index 2, also ends the dark mode that was just turned on: the
    // text expected below ends in style_blossom without " dark".
    Tap(Find("td_settings/Styles").Child(2));
    // Opens the settings, reads the list, then scrolls down to the dark mode switch and adds the
    // style's name. The panel is left open at the bottom, and the taps on the switch below rely on
    // that.
    auto settings = [&] {
        Tap("Settings");
        RunSeconds(0.5);
        std::string read = Read("td_settings/List");
        Drag("td_settings/List", {0, 1500});
        RunSeconds(0.5);  // until it has come to rest
        return read + shared_style_type->Value()->name() + (Find<Toggle>("td_dark_mode/Value").is_on() ? " dark" : "");
    };
    Tap("td_settings/Close");
    RunSeconds(0.5);
    const std::string set = settings();
    EXPECT_EQ(set,
              "Language; English; Sounds; 80%; Music; 20%; Tune; Night; Graphics; Low; Frame rate; 60 FPS; Mist; "
              "Clouds; Stylestyle_blossom");
    Restart();
    EXPECT_EQ(settings(), set);
    Tap("td_dark_mode/Value");
    Restart();
    EXPECT_TRUE(settings().ends_with("style_night dark"));
    EXPECT_TRUE(Read("td_settings/Version").starts_with("v. "));
    // What was heard so far is dropped here, so that the last check hears just the two taps that
    // follow.
    Sounds();
    Tap("td_dark_mode/Value");
    // Leaving dark mode brings back the style chosen before it, even after a restart.
    EXPECT_EQ(shared_style_type->Value(), style_blossom);
    Tap("Help");
    const std::string heard = Sounds();
    EXPECT_TRUE(std::regex_match(heard, std::regex("tap_.; tap_."))) << heard;
}

TEST_F(ScreensTest, OfferLessOnASlowDeviceOnce) {
    // Runs 35 * 20 = 700 frames of 0.05 seconds each: 35 seconds at 20 frames a second.
    auto is_offered = [this] {
        for (int frame = 0; frame < 35 * 20; ++frame)
            RunFrame(0.05);
        return Sees("Dialogs/td_slow_title");
    };
    EXPECT_TRUE(is_offered());
    Tap("td_slow_title/No");
    Restart();
    EXPECT_FALSE(is_offered()) << "he has declined";
}

TEST_F(ScreensTest, TellNews) {
    show_alert->Raise("test", std::string("Not here"));
    show_notification->Raise("test", RewardAlertInfo("+50 gold", nullptr));
    RunSeconds(0.5);
    EXPECT_EQ(Read("Alert panel") + "; " + Read("News"), "Not here; +50 gold");
}

TEST_F(ScreensTest, LeadOutOfTheGameAndBackToItsBeginning) {
    // A mark in the save: it must be back at 0 once the game has begun anew.
    save_current_world->data->ints.Set("seeds", 7);
    Tap("Settings");
    RunSeconds(0.5);
    Drag("td_settings/List", {0, 1500});
    RunSeconds(0.5);
    Tap("Help");
    Tap("Write to us");
    EXPECT_EQ(Asked("links"), "https://garden.example/help; mailto:hello@garden.example?subject=My%20garden&body=");

    Tap("td_settings/td_start_anew");
    RunSeconds(0.5);
    // The button can't be pressed until the word has been typed.
    EXPECT_EQ(WhyNot("Dialogs/Reset"), "\"Dialogs/Reset\" is not interactable");
    Tap("Dialogs/Word");
    Type("Delete");
    Tap("Dialogs/Reset");
    RunSeconds(4);
    EXPECT_EQ(save_current_world->data->ints.Get("seeds"), 0);
}

TEST_F(ScreensTest, FitEachWindow) {
    Speak(*Assets::Get<TranslationLanguage>("german"));
    darkmode_enabled->SetValue(true);
    // The first pair is written out in full because it gives the list its type; the other two are
    // converted to it.
    for (auto [name, size] : {std::pair("tall", Int2(1080, 2400)), {"wide", {1920, 1080}}, {"small", {320, 480}}}) {
        Window::SetSize(size);
        RunFrame();
        LookAtAll(name);
    }
}

TEST_F(ScreensTest, WhatIsEarnedFliesToItsCounter) {
    for (const char* language : {"english", "arabic"}) {
        Speak(*Assets::Get<TranslationLanguage>(language));
        SceneObject& flying = Scenes::Find<CurrencyAnimationUIManager>()->object();
        const Vec3 start(200, 600, 0);
        // The flight starts at a fixed point, but its goal is looked up in each language, as
        // Arabic is read from right to left and the counter may lie elsewhere.
        show_currency_animation_ui->Raise("test", CurrencyPair{.amount = 24, .from_position_screen = start});
        const Image* icon = flying.GetBelow<Image>();
        // An assertion that ends the test, since the lines below use the pointer.
        ASSERT_TRUE(icon);
        EXPECT_LT(glm::distance(icon->object().position(), start), 100) << language;
        // After 0.97 seconds the icon is within 100 of the counter, and 0.1 later it is gone, so
        // the flight must end between 0.97 and 1.07 seconds.
        RunSeconds(0.97);
        EXPECT_LT(glm::distance(icon->object().position(), Find("Top bar/Lumen").position()), 100) << language;
        RunSeconds(0.1);
        EXPECT_FALSE(flying.GetBelow<Image>());
    }
}

}  // namespace

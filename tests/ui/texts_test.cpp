// The game's own texts.
#include "texts/common.h"
#include "texts/settings.h"

#include "engine/canvas/label.h"
#include "scenes/shared/app.h"
#include "support/game_test.h"

namespace {

struct TextsTest : GameTest {};

TEST_F(TextsTest, AreThereInEachLanguage) {
    // The game needs this time to start, before its languages and the manager are used.
    RunSeconds(4);
    for (TranslationLanguage* language : translation_languages->Value()) {
        translation_manager->SetLanguage(language);
        EXPECT_EQ(td_settings->is_right_to_left, language->id == "arabic");
        EXPECT_EQ(Complaints(), "") << language->id;
    }
    // The text of whichever language came last in the loop, so this line depends on the order of
    // the list.
    EXPECT_EQ(td_settings->text, "設定");
}

TEST_F(TextsTest, ShowTheirNameWhenTheyAreLost) {
    // No asset has this name, so the label falls back on the name itself and a complaint is made.
    constexpr TextName td_lost{"td_lost"};
    auto& label = SceneObject::New("Label").Add<TranslateTextController>();
    label._text = label.object().Add<Label>();
    label._translation_data = td_lost;
    RunFrame();
    EXPECT_EQ(label._text->text(), "td_lost");
    EXPECT_EQ(Complaints(), "There is no text td_lost");
}

}  // namespace

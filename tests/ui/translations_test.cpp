/*
 * Reads translations from a sheet and puts them into the text assets. A cell is first cleaned of
 * quotes and escapes; the manager then picks the column of the saved language and fills each text
 * by its key. Start makes three languages and two texts, and Read takes a sheet through the whole
 * way: it writes the file, loads it, runs the manager and joins the results. The last test is
 * about the language itself, which comes from the device when none is saved.
 */
#include "ui/texts/translations.h"

#include "engine/data/text_assets.h"
#include "engine/device/facts.h"
#include "engine/device/files.h"
#include "engine/scene/scene_object.h"
#include "support/engine_test.h"

namespace {

TEST(TranslationSheetTest, ReadsCells) {
    struct Case {
        const char* cell;
        const char* text;
    };
    // Spaces at the ends go, and doubled quotes become one. An unknown escape leaves its letter,
    // \x takes two digits, so that \x41B is A and B, and a lone backslash vanishes. A quote at the
    // very end is dropped even if it was escaped, as in the last case.
    for (const Case& test : {
             Case{"Hello, world", "Hello, world"},
             Case{R"("He said ""yes"" twice")", R"(He said "yes" twice)"},
             Case{R"( two\nlines )", "two\nlines"},
             Case{R"(\q \\ \u00e9 \x41B)", R"(q \ é AB)"},
             Case{"", ""},
             Case{R"("")", ""},
             Case{R"(\)", ""},
             Case{R"(a \"rose\")", R"(a "rose)"},
         })
        EXPECT_EQ(ReadTranslationCell(test.cell), test.text) << test.cell;
    // The second digit is a space here, so there is no number to read.
    EXPECT_THROW(ReadTranslationCell(R"(\x4 apples)"), std::runtime_error);
}

struct TranslationsTest : EngineTest {
    void Start() override {
        manager = Assets::Create<TranslationManager>("manager");
        manager->_persistent_data = Assets::Create<UserDataPersistentContainer>("persistent");
        manager->_languages = Assets::Create<TranslationLanguages>("languages");
        manager->_translation_datas = Assets::Create<TranslationDatas>("texts");
        manager->_translation_csv_name = "sheet";
        for (const char* code : {"en", "fr", "ar"}) {
            auto* language = Assets::Create<TranslationLanguage>(code);
            // All three names are the same code, so a language is found by whichever of them is
            // asked for.
            language->id = language->language_code = language->system_language = code;
            language->is_right_to_left = language->id == "ar";
            manager->_languages->_value.push_back(language);
        }
        manager->_default_language = manager->_languages->_value[0];
        for (const char* id : {"td_a", "td_b"}) {
            auto* data = Assets::Create<TranslationData>(id);
            data->id = id;
            data->text = "old";
            manager->_translation_datas->_value.push_back(data);
        }
        manager->_persistent_data->data->OnLoaded();
    }
    // What both texts say in this language, and what is told about the sheet.
    std::string Read(const std::string& rows, const std::string& language) {
        const std::string folder = Files::DataFolder() + "/texts/";
        Files::CreateFolder(folder + "Translations");
        // The keys begin in the third row, after the header and an empty row. Complaints count
        // from 0, so the first row of a test is number 2.
        Files::Write(folder + "Translations/sheet.csv", "key,en,fr,ar,end_line\n,,,,end_line\n" + rows);
        // Forgets the sheet of an earlier call, as a test may read several under the same name.
        TextAssets::Forget();
        TextAssets::Load(folder);
        manager->Reset();
        manager->_persistent_data->data->strings.Set("translation_language", language);
        manager->Load();
        std::string texts;
        for (TranslationData* data : manager->_translation_datas->_value) {
            texts += data->text + (data->is_right_to_left ? "< " : " ");
            // Puts the text back, so that "old" in the next result means that its sheet gave this
            // text nothing.
            data->Load("old", false);
        }
        return texts;
    }
    TranslationManager* manager = nullptr;
};

TEST_F(TranslationsTest, FollowTheChosenLanguage) {
    // A semicolon stands for a comma within a text, and the rows may end in either kind of line
    // break.
    const std::string rows = "td_a,Hello; world,Bonjour,مرحبا,end_line\r\ntd_b,b,\"le \"\"b\"\"!\",ب,end_line\n";
    EXPECT_EQ(Read(rows, "en"), "Hello, world b ");
    EXPECT_EQ(Read(rows, "fr"), "Bonjour le \"b\"! ");
    EXPECT_EQ(Read(rows, "ar"), "مرحبا< ب< ");
    // An unknown language gets the default one, without a complaint.
    EXPECT_EQ(Read(rows, "klingon"), "Hello, world b ");
    EXPECT_EQ(Complaints(), "");
}

TEST_F(TranslationsTest, SurviveADamagedSheet) {
    // One key without td_ spoils the whole sheet: even td_a, which stands before it, keeps its old
    // text.
    EXPECT_EQ(Read("td_a,A,B,C,end_line\nb,A,B,C,end_line\ntd_b,A,B,C,end_line\n", "en"), "old old ");
    EXPECT_EQ(Complaints(), "WARNING!!! manager key doesn't start with td_ 3 b");
    // French is column 2, but the row of td_b has only three cells and the last is the end mark.
    // That text alone is skipped.
    EXPECT_EQ(Read("td_a,A,B,C,end_line\ntd_b,A,end_line\n", "fr"), "B old ");
    EXPECT_EQ(Complaints(), "manager Index will be outside of bounds 2 of 3");
    // Here the good rows still count. The broken escape leaves td_a as it was, the unknown td_c is
    // reported, and td_b after it is read.
    EXPECT_EQ(Read("td_a,\\x1,B,C,end_line\ntd_c,A,B,C,end_line\ntd_b,b,,,end_line\n", "en"), "old b ");
    EXPECT_EQ(Complaints(), "manager No translation data for key (3): td_c previous key td_a");
    manager->_translation_csv_name = "none";
    EXPECT_EQ(Read("", "fr"), "old old ");
    EXPECT_FALSE(Complaints().empty());
}

TEST_F(TranslationsTest, BeginWithTheDevicesLanguage) {
    auto& check = SceneObject::New("languages").Add<LanguageManager>();
    check._persistent_data = manager->_persistent_data;
    check._languages = manager->_languages;
    check._default_language = manager->_default_language;
    Facts::Get().language = "fr";
    check.Check();
    EXPECT_EQ(manager->_persistent_data->data->strings.Get("translation_language"), "fr");
    // The first check has saved a language, so a change of the device no longer matters.
    Facts::Get().language = "ar";
    check.Check();
    EXPECT_EQ(manager->_persistent_data->data->strings.Get("translation_language"), "fr") << "only once";
}

}  // namespace

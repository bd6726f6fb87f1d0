/*
 * Runs the translate and texts commands against a web server of the test's own, which plays the
 * translation service. The fixture puts the key into the environment, and Translate() points the
 * command at the server and checks after each run that the key isn't shown. The tests then compare
 * three things: what the server was asked, what the command said, and what stands in the sheet or
 * the draft. Failed answers and unsound calls must leave the sheets as they were.
 */
#include <cstdlib>

#include "engine/core/date_time.h"
#include "engine/data/json.h"
#include "support/web_server.h"
#include "ui/texts/translation_sheet.h"
#include "workshop/workshop_test.h"

namespace {

const std::string kKey = "se:cret-key", kSheet = "texts/Translations/new.csv";
// Two rows make the heading, the codes and the names of the languages. Each row closes with an
// end_line cell.
const std::string kHeading = "key,en,de,fr,es,ar,ja,end_line\r\n,English,d,f,e,a,j,end_line\r\n";

std::string Translated(const std::string& text) {
    // Json::Write puts the quotes around the text and escapes its line breaks, so any text can be
    // an answer.
    return WebServer::Page(R"({"translations": [{"language": "EN", "text": )" + Json::Write(text) + "}]}");
}

// Puts the language's code before each line.
std::string Translator(const WebServer::Request& request) {
    if (request.method != "POST" || request.Field("auth_key") != kKey)
        return WebServer::Page("", 403);
    std::string text;
    std::istringstream lines(request.Field("text"));
    // A line break at the end starts no further line: for DE, two lines "a" and "b" come back as
    // "DE a" and "DE b".
    for (std::string line; std::getline(lines, line);)
        text += request.Field("target_lang") + " " + line + "\n";
    return Translated(text);
}

struct TranslationToolTest : WorkshopTest {
    TranslationToolTest() {
        // Has to be set before a command runs, and is taken away at the end so that it doesn't
        // reach later tests in the same process.
        setenv("GARDEN_TRANSLATION_KEY", kKey.c_str(), 1);
        server.Say("v2/translate", Translator);
        Files::CreateFolder(drafts);
    }
    ~TranslationToolTest() override { unsetenv("GARDEN_TRANSLATION_KEY"); }

    int Translate(std::vector<std::string> options) {
        // These go in front, so a test that gives its own --service has it later in the list.
        options.insert(options.begin(), {"translate", "--service", server.Url(), "--log"});
        const int status = Run(options);
        // Looks for the part behind the colon, so a key that was split there would be noticed too.
        EXPECT_EQ((out + messages).find("cret-key"), std::string::npos) << "the key is shown";
        return status;
    }
    bool Complains(const std::string& of) const { return messages.find(of) != std::string::npos; }
    std::string TakeDraft() const {
        const std::vector<std::string> files = Files::FilesIn(drafts);
        if (files.empty())
            return "none";
        EXPECT_TRUE(files[0].starts_with("translations_") && files[0].size() == 29) << files[0];
        const std::string draft = Files::Read(drafts + files[0]);
        // With the draft gone, the next call finds a new one or answers "none".
        Files::Delete(drafts + files[0]);
        return draft;
    }

    const std::string drafts = Files::DataFolder() + "/drafts/";
    WebServer server;
};

TEST_F(TranslationToolTest, FillsOnlyEmptyCellsAndOnlyWhenTold) {
    EXPECT_EQ(Run({"texts"}), 0) << out << messages;
    // The first row has no English text. In the second the comma in "One, two" makes a cell too
    // many.
    Write(kSheet, kHeading + "td_new_a,,Säen,f,e,a,j,end_line\r\ntd_new_b,One, two,d,f,e,a,j,end_line\r\n");
    EXPECT_EQ(Run({"texts"}), 1);
    EXPECT_NE(out.find(" td_new_a (en) td_new_b (too many cells)\n"), std::string::npos) << out;
    // The lone blank in the Arabic cell counts as empty, the quoted x does not. The second row
    // ends right after its English text, and the last line is no row at all and must survive.
    const std::string before =
        kHeading + "td_new_a,Sow; then wait,Säen,,\"x\", ,j,end_line\r\ntd_new_b,<b>{0}</b>,end_line\r\nnote";
    Write(kSheet, before);
    EXPECT_EQ(Run({"texts"}), 1);
    EXPECT_NE(out.find("td_new_b (de) td_new_a (fr)"), std::string::npos) << out;

    EXPECT_EQ(Translate({}), 0) << messages;
    // The semicolon is sent as a comma, and comes back as a semicolon once the sheet is written.
    EXPECT_NE(out.find("td_new_a  fr        FR Sow, then wait"), std::string::npos);
    EXPECT_EQ(Read(kSheet), before);
    const auto asked = server.Asked();
    // One request for each language, with all texts that lack it, one to a line. French, the
    // second, is missing in both rows.
    ASSERT_EQ(asked.size(), 5u);
    EXPECT_EQ(asked[1].Field("text"), "Sow, then wait\n<b>{0}</b>\n");

    EXPECT_EQ(Translate({"--write"}), 0);
    EXPECT_EQ(Read(kSheet), kHeading +
                                "td_new_a,Sow; then wait,Säen,FR Sow; then wait,\"x\",AR Sow; then wait,j,end_line\r\n"
                                "td_new_b,<b>{0}</b>,DE <b>{0}</b>,FR <b>{0}</b>,ES <b>{0}</b>,AR <b>{0}</b>,"
                                "JA <b>{0}</b>,end_line\r\nnote");
}

TEST_F(TranslationToolTest, DraftsEveryRowInTheChosenLanguages) {
    // The draft has its columns as DE, FR, JA, whatever the order here, and none for IT.
    Edit("workshop/translation.json", R"("DE", "FR", "ES", "AR", "JA")", R"("JA", "FR", "IT", "DE")");
    const std::string sheet = "key,en,end_line\ntd_new_a,end_line\ntd_new_b,One;\ntwo,end_line\nnote";
    Write(kSheet, sheet);
    server.Say("v2/translate", [](const WebServer::Request& request) {
        // German is answered well, French fails, and Japanese gets a line break behind a
        // backslash, which belongs to the text and doesn't start the next one.
        const std::string code = request.Field("target_lang");
        return code == "DE" ? Translator(request) : code == "FR" ? WebServer::Page("", 500) : Translated("a;b\nc\\\nd");
    });
    // The failed language makes the status 1, but the draft is still written, with its cells
    // empty.
    EXPECT_EQ(Translate({"--sheet", "new.csv", "--draft", drafts}), 1);
    EXPECT_EQ(TakeDraft(),
              "keys;values;DE;FR;JA;end_line"
              "key;en;DE en;;a,b;end_line"
              "td_new_a;;;;;end_line"
              "td_new_b;One,\\ntwo;DE One,\\ntwo;;c\\nd;end_line\n");
    EXPECT_EQ(Read(kSheet), sheet);

    Write(kSheet, "key,end_line\n");
    EXPECT_EQ(Translate({"--sheet", "new.csv", "--draft", drafts}), 1);
    EXPECT_TRUE(Complains("machine_translation_tool translation string empty"));
    EXPECT_EQ(TakeDraft(), "none");
}

TEST_F(TranslationToolTest, DraftsAllOfTheGamesTexts) {
    ASSERT_EQ(Translate({"--draft", drafts}), 0) << messages;
    EXPECT_EQ(server.Asked().size(), 5u);
    const std::vector<std::string> rows = SplitAt(TakeDraft(), ";end_line");
    ASSERT_GT(rows.size(), 500u);
    // The first piece is the heading and the last is what follows the final end_line, so neither
    // is a row of texts.
    for (size_t row = 1; row + 1 < rows.size(); ++row) {
        const std::vector<std::string> cells = SplitAt(rows[row], ";");
        ASSERT_EQ(cells.size(), 7u) << rows[row];
        // The last language still matches its own row, so no line has slipped on the way.
        ASSERT_EQ(cells[6], "JA " + cells[1]);
    }
}

TEST_F(TranslationToolTest, WritesNothingOfABadAnswer) {
    const std::string sheet = kHeading + "td_new,{0} seeds,,f,e,a,j,end_line\n";
    Write(kSheet, sheet);
    // Each answer goes with a part of its complaint. The last two translations have the right
    // number of lines, but one lost its {0} and the other contains the end_line mark, so the cell
    // stays empty.
    const std::pair<std::string, std::string> kCases[] = {
        {WebServer::Page(kKey, 403), "403"},
        {WebServer::CutOff(R"({"translations": [{"text": "{0} Samen"}]})"), "with 1 bytes"},
        {WebServer::Page(std::string(4'000'001, ' ')), "longer than"},
        {WebServer::Page("<html>"), "Error line 1"},
        {WebServer::Page(R"({"translations": ")" + kKey + "\"}"), "Error translations"},
        {WebServer::Page(R"({"translations": []})"), "no translation"},
        {Translated("{0}\nSamen\n"), "2 lines have come for 1"},
        {Translated("Samen " + kKey + "\n"), "td_new stays empty in de"},
        {Translated("end_line {0}\n"), "td_new stays empty in de"},
        {WebServer::Silence(), "silent"},
    };
    for (const auto& [answer, complaint] : kCases) {
        // The silent server comes last because this shorter wait stays in the settings from here
        // on.
        if (answer == WebServer::Silence())
            Edit("workshop/translation.json", "120", "0.02");
        server.Say("v2/translate", answer);
        EXPECT_EQ(Translate({"--sheet", "new.csv", "--write"}), 1) << complaint;
        EXPECT_TRUE(Complains(complaint)) << messages;
        EXPECT_EQ(Read(kSheet), sheet) << complaint;
    }
}

TEST_F(TranslationToolTest, SendsNothingWhenTheCallIsUnsound) {
    // In the first address the part before the @ is a user name and not the host. The others name
    // a folder within the content, a folder that isn't there and a sheet that isn't there.
    const std::pair<std::vector<std::string>, std::string> kCases[] = {
        {{"--draft", drafts, "--service", "http://127.0.0.1:80@127.0.0.2:1"}, "https://"},
        {{"--draft", content + "texts/Translations"}, "outside"},
        {{"--draft", drafts + "missing"}, "missing doesn't exist"},
        {{"--sheet", "missing.csv"}, "missing.csv"},
    };
    for (const auto& [options, complaint] : kCases) {
        EXPECT_NE(Translate(options), 0) << complaint;
        EXPECT_TRUE(Complains(complaint)) << messages;
    }
    // Only now, so that the calls above fail for their own reasons and not for want of a key.
    unsetenv("GARDEN_TRANSLATION_KEY");
    EXPECT_EQ(Translate({"--draft", drafts}), 1);
    EXPECT_TRUE(Complains("GARDEN_TRANSLATION_KEY"));
    EXPECT_TRUE(server.Asked().empty());
    EXPECT_EQ(TakeDraft(), "none");
}

TEST_F(TranslationToolTest, NamesTheKeysThatNoSheetHas) {
    // One misspelt key in the sheet leaves the right one without a text.
    Edit("texts/Translations/flora.csv", "td_tulip,", "td_tulpi,");
    EXPECT_EQ(Run({"texts"}), 1);
    EXPECT_NE(out.find("Missing Keys: 1\ntd_tulip\n"), std::string::npos) << out << messages;
}

}  // namespace

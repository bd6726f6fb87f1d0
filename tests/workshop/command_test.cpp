/*
 * Sends command lines through Command::Run and checks the status and a piece of what is said.
 * Constructing weigh is enough to make it known, since Run is given only words and streams. Status
 * 0 means done, 1 that the command failed in its work, and 2 that it was asked wrongly.
 */
#include "workshop/command.h"

#include <sstream>

#include <gtest/gtest.h>

namespace {

const Command weigh("weigh", "weighs pumpkins", {{"--most", "KILOS", "3 if it isn't said"}, {"--drop", "", "don't"}},
                    [](Call& call) {
                        if (call.Has("--drop"))
                            throw std::runtime_error("It burst");
                        const double most = call.Number("--most", 3);
                        Table table({"pumpkin", "kilos"});
                        // In UTF-8 the ü takes two bytes, so this row lines up only if widths are
                        // counted in characters.
                        table.Add({"Kürbis", "2"});
                        table.Add({"big one", "12"});
                        call.out << table;
                        // True becomes status 0 and false 1, so --most 12 succeeds while the
                        // default of 3 fails.
                        return most >= 12;
                    });

TEST(CommandTest, EndsWithAStatusThatSaysHowItWent) {
    const struct {
        std::vector<std::string> words;
        int status;
        std::string says;
    } kCases[] = {
        {{"weigh", "--most", "12"}, 0, "pumpkin  kilos\nKürbis       2\nbig one     12\n"},
        {{"weigh"}, 1, "big one"},
        {{"weigh", "--drop"}, 1, "It burst"},
        {{"weigh", "--most", "1x"}, 2, "--most needs a number"},
        {{"weigh", "--most"}, 2, "--most needs its KILOS"},
        {{"weigh", "--eat"}, 2, "There is no option --eat"},
        {{"weigh", "--drop", "--help"}, 0, "3 if it isn't said"},
        {{"--help"}, 0, "weighs pumpkins"},
        {{"carve"}, 2, "weighs pumpkins"},
        {{}, 2, "weighs pumpkins"},
    };
    for (const auto& [words, status, says] : kCases) {
        // One stream serves for output and messages, so the cases needn't tell which of them the
        // words went to.
        std::ostringstream said;
        EXPECT_EQ(Command::Run(words, said, said), status) << says;
        EXPECT_NE(said.str().find(says), std::string::npos) << said.str();
    }
}

}  // namespace

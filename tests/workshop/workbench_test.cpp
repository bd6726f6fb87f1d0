/*
 * Runs a small command of its own through the workbench, to see that it loads the content, reports
 * changes and writes them when told to.
 */
#include "workshop/workbench.h"

#include "flora/kinds/catalogue.h"
#include "workshop/workshop_test.h"

namespace {

const Command doubling("doubling", "doubles a number", {kContentOption, kWriteOption}, [](Call& call) {
    Workbench bench(call);
    float& number = Assets::Get<FloraDataValueRanges>("trial")->value_modifier;
    Log::Message(Format("It was {0}", number));
    if ((number *= 2) > 4)
        Log::Warning("That is much");
    bench.KeepChanges();
    return bench.is_in_order();
});

TEST_F(WorkshopTest, ACommandHasTheContentAndWritesOnlyWhenToldTo) {
    const std::string usual = ContentFolder();
    Files::CreateFolder(content + "workshop");
    Write("workshop/trial.json", R"({"class": "FloraDataValueRanges", "value_modifier": 2})");
    // The value on disk stays 2 after the first run and becomes 4 with --write. Then 8 is more
    // than 4, so the third run warns and returns 1.
    EXPECT_EQ(Run({"doubling"}), 0) << messages;
    EXPECT_EQ(Run({"doubling", "--write"}), 0);
    EXPECT_TRUE(out.starts_with("It was 2\n")) << out;
    EXPECT_EQ(Run({"doubling"}), 1);
    EXPECT_EQ(out, "It was 4\ntrial.value_modifier: 4 → 8\n");
    EXPECT_EQ(messages, "warning: That is much\nNo file is changed: --write does that\n");
    EXPECT_EQ(ContentFolder(), usual);
}

}  // namespace

/*
 * Runs the workshop's storage, check, skins, flora and research commands against the fixture's
 * content folder. A test first writes or edits JSON there, then runs a command line and compares
 * its status, its output, its messages and the files it leaves. AssetTexts takes a snapshot of the
 * assets, which shows that a run without --write, or one that was refused, changed nothing. Where
 * a test runs several commands, the later ones work on the files that the earlier ones wrote.
 */
#include <map>

#include "engine/data/written_json.h"
#include "engine/render/models.h"
#include "workshop/workshop_test.h"

namespace {

// What they add to the content is their own, so that they don't mind its tuning.
struct ContentToolsTest : WorkshopTest {
    void ExpectIn(const std::string& text, std::initializer_list<const char*> parts) {
        // Each part is looked for on its own, so neither the order of the parts nor what stands
        // between them is checked.
        for (const char* part : parts)
            EXPECT_NE(text.find(part), text.npos) << part << "\nis not in\n" << text;
    }
    // Whole texts are kept under their paths, so two snapshots are equal only if no file under
    // assets was added, removed or altered. Files in the workshop folder are not covered.
    std::map<std::string, std::string> AssetTexts() const {
        std::map<std::string, std::string> texts;
        for (const auto& file : std::filesystem::recursive_directory_iterator(content + "assets"))
            if (file.is_regular_file())
                texts[file.path()] = Files::Read(file.path());
        return texts;
    }
};

TEST_F(ContentToolsTest, EveryFileOfAssetsIsWrittenAsItWasRead) {
    // Reading and writing must give back the same text, or a tool that changes one value would
    // also disturb the rest of its file.
    for (const auto& [file, text] : AssetTexts())
        EXPECT_EQ(WrittenJson(text).Text(), text) << file;
}

TEST_F(ContentToolsTest, StorageFollowsAPlayerUntilHeIsStuck) {
    // A jar holds 1,000 at first and 2,000 at its second level, and an upgrade costs 1,000. The
    // price of a further jar is 100 times 10 for each jar owned, so 1,000 for the second and
    // 10,000 for the third.
    Write("workshop/trial.json", R"({
        "a ladder": {"class": "IdleAttribute", "_currency": "lumen"},
        "levels": {"like": "a ladder", "tier_attributes": [{"max_level": 2, "cost": ["Lin", 1000, 0]}]},
        "room": {"like": "a ladder", "tier_attributes": [{"max_level": 2, "value": ["Lin", 1000, 1000]}]},
        "prices": {"like": "a ladder", "tier_attributes": [{"max_level": 4, "cost": ["Exp", 100, 10]}]},
        "land": {"class": "GridSections", "_value": ["meadow_1", "near", "far"]},
        "a field": {"class": "GridSection", "icon": "tree", "_tilled_tile": "tile_tilled_plot",
                    "td_display_name": "td_meadow_1", "td_description": "td_meadow_1"},
        "near": {"like": "a field", "cost_to_unlock": ["lumen", 2000]},
        "far": {"like": "a field", "cost_to_unlock": ["lumen", 6001]},
        "trial": {"class": "LumenStorageAnalyzer", "ia_level": "levels", "ia_storage_capacity": "room",
                  "ia_purchase_cost": "prices", "_grid_sections": "land"},
    })");
    // Two jars at their last level hold 4,000, short of the 10,000 for a third, so the same failed
    // purchase is listed again and again.
    const std::string stuck = "1; Purchase FAIL; 2; 4,000; 10,000\n", end = "3 jars at their last level hold 6,000\n";
    EXPECT_EQ(Run({"storage", "--analyzer", "trial", "--csv"}), 1);
    // Three full jars hold 6,000, so 6,001 is the lowest whole price that is out of reach.
    EXPECT_EQ(messages, "warning: far costs 6,001, more than all jars hold\n");
    EXPECT_EQ(out,
              "map; event; count; value; cost\n0; Unlock; 1; 1,000; 0\n1; Upgrading; 1; 1,000; 1,000\n"
              "0; Purchase SUCCESS; 1; 2,000; 1,000\n1; Unlock; 2; 3,000; 2,000\n2; Upgrading; 2; 3,000; 1,000\n" +
                  stuck + stuck + stuck + stuck + "\n(1), (1), \n" + end);
    // With --together the second jar counts at the level of the first, so near is unlocked with 2
    // times 2,000 in store, where the run above had 2,000 + 1,000.
    Run({"storage", "--analyzer", "trial", "--together"});
    ExpectIn(out, {"  1  Upgrading (0)         1  1,000   1,000\n", "  1  Unlock                2  4,000   2,000\n",
                   "\n(1), \n"});
    Run({"storage", "--analyzer", "trial", "--prices"});
    EXPECT_EQ(out, "[1] 2,000 - 0 = 2,000 [667]\n" + end);
}

TEST_F(ContentToolsTest, CheckTellsFaultsFromWhatIsOnlyMissing) {
    // The list has to name trial for the check to look at it. A file that holds a single asset
    // gives it the file's name, so each case can replace the quest by rewriting trial.json.
    Edit("assets/quests/quests.json", R"("quests_of_every_world": {"class": "QuestInfos")",
         R"("quests_of_every_world": {"class": "QuestInfos", "_value": ["trial"])");
    // The first quest is complete. The second has neither translation nor steps, the third has a
    // step without template and an action without kind, and the fourth misspells a rarity, for
    // which the nearest known name is offered.
    const struct {
        const char* quest;
        int status;
        const char *out, *messages;
    } cases[] = {
        {R"("translation_data": "td_quest", "steps": [[["action_wait", "req_seconds"]]])", 0,
         "quest_step_data_missing: 0\n quest_translation_data_missing: 0\n", ""},
        {R"("translation_data": null)", 1, "quest_step_data_missing: 1\n quest_translation_data_missing: 1\n",
         "trial: quest_step_data_missing, quest_translation_data_missing"},
        {R"("translation_data": "td_quest", "step_template": null, "steps": [[[]]])", 1, "quest_has_no_rewards: 1",
         "trial: step 1 has no template, step 1 has an action of no kind"},
        {R"("translation_data": "td_quest", "rarity": "rarity_fin")", 1, "", R"(did you mean "rarity_fine"?)"},
    };
    for (const auto& one : cases) {
        // Format turns the doubled braces into single ones, which leaves {0} as the only slot,
        // filled with the fields of the case.
        Write("assets/trial.json", Format(R"({{"class": "QuestInfo", {0}}})", one.quest));
        EXPECT_EQ(Run({"check"}), one.status) << one.quest << messages;
        ExpectIn(out, {one.out});
        ExpectIn(messages, {one.messages});
    }
}

TEST_F(ContentToolsTest, CheckLooksIntoEachModel) {
    Files::CreateFolder(content + "more_models");
    Write("more_models/trial.json", R"({"odd_rock": [{"model": "rock", "with": {"stone": "stoen"}}]})");
    // The new folder lies outside assets, so the test has its models read before the check runs.
    Models::Read(content + "more_models");
    EXPECT_EQ(Run({"check"}), 1);
    // The message leads to the very value: the first entry of odd_rock, then with, then stone.
    ExpectIn(messages, {R"(more_models/trial.json: odd_rock[0].with.stone: there is no colour "stoen")"});
}

TEST_F(ContentToolsTest, CheckTellsWhatIsNeverReset) {
    // After this edit the rule covers plant kinds only, so quest_map must be listed as left out
    // and tulip_1 must not. That is told for information, and the status stays 0.
    Edit("assets/app/app.json", R"(["every StateDataAsset"])", R"(["every FloraData"])");
    EXPECT_EQ(Run({"check"}), 0);
    ExpectIn(out, {" left out: ", ", quest_map, "});
    // The comma and spaces round the name keep it from being found inside a longer one.
    EXPECT_EQ(out.find(", tulip_1, "), out.npos);
}

TEST_F(ContentToolsTest, WhatCannotBeLinkedIsOnlyReported) {
    // Narrowing the quests to meadow_story puts hollow_quest_3 outside the valid ones, which
    // brings the first of the messages below.
    Edit("workshop/checks.json", "all_quests", "meadow_story");
    Write("assets/trial.json", R"({
        "broken": {"like": "plots_pebbled", "unlock_requirement": {"costs": [["cost_currency"]]}},
        "no_reward": {"like": "plots_pebbled", "unlock_requirement": {"unlock_conditions": [
            ["condition_quest_progression", "req_quest_24"]]}},
    })");
    // The snapshot is taken after the trial file is written, so a difference at the end could come
    // only from the command, which must leave the files alone in spite of --write.
    const auto before = AssetTexts();
    EXPECT_EQ(Run({"skins", "--link", "--write"}), 1);
    ExpectIn(out,
             {"sds_with_no_unlock (1)\nbroken\nsds_with_unlinked_quests (2)\nno_reward - quest_24\ntiles_moss - \n"});
    ExpectIn(messages, {"with quest hollow_quest_3 that is not in valid quests.", "Reward skin is missing"});
    EXPECT_TRUE(AssetTexts() == before);
}

TEST_F(ContentToolsTest, SkinsAndQuestsAreLinkedAndUnlinked) {
    // Each side of a link is missing once. The skin names waits for the quest named, which has no
    // reward, and the quest gives rewards a moss skin for req_fog, while given, the skin that
    // fits, has no condition. The golden reward fits no skin here.
    const std::string trial = R"({
    "a trial": {"class": "QuestInfo", "translation_data": "td_quest"},
    "gives": {"like": "a trial", "rewards": [["reward_skin_moss", "req_fog", 1], ["reward_skin_golden", "req_fog", 1]]},
    "named": {"like": "a trial"},
    "weekly": {"like": "a trial"},
    "given": {"like": "tiles_moss", "requirement": "req_fog", "unlock_requirement": {"unlock_conditions": []}},
    "names": {"like": "tiles_moss", "requirement": "req_plots", "unlock_requirement": {"unlock_conditions": [
        ["condition_quest_progression", "req_named"],
        ["condition_quest_progression", "req_weekly"],
    ]}},
}
)";
    // Makes the expected file out of trial, edit by edit, each at the first place where its text
    // is found. A text that isn't there makes replace throw, since find then returns npos.
    auto with = [&](std::initializer_list<std::pair<std::string, std::string>> edits) {
        std::string text = trial;
        for (const auto& [from, to] : edits)
            text.replace(text.find(from), from.size(), to);
        return text;
    };
    // This sets weekly apart as the weekly quest, so the skin that waits for it is not reported as
    // unlinked, although weekly has no reward either.
    Edit("workshop/checks.json", R"("_reward_type")", R"("_weekly_quest": "weekly", "_reward_type")");
    Write("assets/trial.json", trial);
    const auto before = AssetTexts();
    // Without --write the same findings and the planned change are only reported, with status 1.
    EXPECT_EQ(Run({"skins", "--link"}), 1);
    ExpectIn(out, {"sds_with_no_unlock: None\nsds_with_unlinked_quests (1)\nnames - named\n",
                   "quests_with_unlinked_sds (1)\ngives - given\nquests_with_invalid_sds (1)\ngives\n",
                   R"(named.rewards: [] → [["reward_skin_moss", "req_plots", 1]])"});
    EXPECT_TRUE(AssetTexts() == before);

    EXPECT_EQ(Run({"skins", "--link", "--write"}), 0) << out << messages;
    // The edits rely on the first match: the first "a trial"} closes the quest named, and the
    // first [] is the empty condition list of given.
    EXPECT_EQ(Read("assets/trial.json"),
              with({{R"(, ["reward_skin_golden", "req_fog", 1])", ""},
                    {R"("a trial"},)", R"("a trial", "rewards": [["reward_skin_moss", "req_plots", 1]]},)"},
                    {"[]", R"([["condition_quest_progression", "req_gives"]])"}}));

    // The run before has linked everything, so the trial is laid out afresh. Unlinking removes the
    // one-sided halves instead of completing them: the rewards of gives and the condition on named
    // go, the condition on weekly stays.
    Write("assets/trial.json", trial);
    EXPECT_EQ(Run({"skins", "--unlink", "--write"}), 0) << out << messages;
    EXPECT_EQ(Read("assets/trial.json"),
              with({{R"(, "rewards": [["reward_skin_moss", "req_fog", 1], ["reward_skin_golden", "req_fog", 1]])", ""},
                    {"        [\"condition_quest_progression\", \"req_named\"],\n", ""}}));
}

TEST_F(ContentToolsTest, DerivingPutsOnlyTheWrongNumbersRight) {
    // The snapshot is older than the two spoilt numbers, so the command has to bring the files
    // back to their first text exactly, not just to correct values.
    const auto before = AssetTexts();
    Edit("assets/flora/lines/tulip.json", R"("tulip_3": {)", R"("tulip_3": {"xp_per_production": 1,)");
    Edit("assets/flora/lines/bell.json", R"("production_intervals": [{"min": 6,)",
         R"("production_intervals": [{"min": 1,)");
    EXPECT_EQ(Run({"flora", "--derive", "--research-plants", "--write"}), 0) << messages;
    ExpectIn(out, {"bell_3.production_intervals[0].min: 1 → 6\ntulip_3.xp_per_production: 1 → "});
    EXPECT_TRUE(AssetTexts() == before);
    // With --write but nothing to do, the call itself is wrong, hence 2 and not 1.
    EXPECT_EQ(Run({"flora", "--write"}), 2);
}

TEST_F(ContentToolsTest, WhatWouldSpoilTheContentIsNotWritten) {
    // The kind is put under workshop and not under assets, so a line of the game must not take it
    // in.
    Write("workshop/trial.json",
          R"({"unknown_to_the_game": {"class": "FloraData", "line": "line_tulip", "rank": "rank_1",
        "flora_type": "type_tulip_1", "requirement_data": "req_tulip_1"}})");
    const struct {
        std::vector<std::string> options;
        const char* says;
    } cases[] = {
        {{"--new-line", "plants", "--copy-line", "line_bell", "--research-level", "0"}, "plants.json already"},
        {{"--new-line", "line_rose"}, "line_rose: flora_datas is not set"},
        {{"--line", "line_tulip", "--add-kind", "unknown_to_the_game"}, "no FloraData called"},
        {{"--line", "line_tulip", "--add-kind", "tulip_1"}, "has tulip_1 already"},
        {{"--research-costs", "req_lumen"}, "has no default_research_cost"},
        {{"--recipes"}, "name one with --pattern"},
        {{"--recipes", "--pattern", "pattern_of_three"}, "No ingredients"},
    };
    const auto before = AssetTexts();
    // The case is copied, not referred to, because the command's first words are inserted into its
    // options.
    for (auto [words, says] : cases) {
        words.insert(words.begin(), {"flora", "--write"});
        EXPECT_EQ(Run(words), 1) << says;
        ExpectIn(messages, {says});
        // A changed file would make the later comparisons fail as well, so the test stops at the
        // first.
        ASSERT_TRUE(AssetTexts() == before) << says;
    }
}

TEST_F(ContentToolsTest, ADraftChangesOneFile) {
    auto expected = AssetTexts();
    // Only the named file is brought up to date in expected before everything is compared, so a
    // change in another file fails. What is expected carries over from the first call to the
    // second.
    auto expect_only = [&](const std::string& file, const char* part) {
        ExpectIn(expected[content + file] = Read(file), {part});
        EXPECT_TRUE(AssetTexts() == expected) << out << messages;
    };
    Run({"research", "--kinds", "line_tulip", "--draw", "--pattern", "pattern_growing", "--ingredients",
         "study_ingredients", "--write"});
    expect_only("assets/flora/lines/tulip.json", R"("research_tulip_4": {"steps": [[["action_merge", "req_tulip_3")");
    Run({"flora", "--kinds", "tulip_4,bell_4", "--recipes", "--pattern", "pattern_of_three", "--ingredients",
         "study_ingredients", "--write"});
    expect_only("assets/flora/recipes.json", R"("outcome": "bell_4", "requirements": [["req_bell_3", 3]]})");
}

TEST_F(ContentToolsTest, WhatIsMadeForANewKindLoadsAgain) {
    // The rose starts without a requirement, skins or a model manager, which the commands below
    // have to supply. In brings, $ stands for the key of the kind, as in req_rose.
    Write("assets/trial.json", R"({"rose": {
        "like": ["a bell", "a plant of rank 4"], "require_discovery_for_merge": true, "requirement_data": null,
        "brings": {"req_$": null, "skins_$": null, "type_$": {"model_manager": null}},
    }})");
    Edit("assets/flora/plants.json", R"("tulip_1",)", R"("rose", "tulip_1",)");
    EXPECT_EQ(Run({"research", "--kinds", "rose", "--generate", "--draw", "--pattern", "pattern_growing",
                   "--ingredients", "study_ingredients", "--write"}),
              0)
        << messages;
    EXPECT_EQ(Run({"flora", "--skin-managers", "skins_bell_4", "--new-line", "line_rose", "--copy-line", "line_bell",
                   "--write"}),
              0)
        << messages;
    ExpectIn(Read("assets/trial.json"), {R"("model_manager": "skins_bell_rose_t4")"});
    ExpectIn(Read("assets/quests/research_rose.json"),
             {R"("steps": [)", R"(["reward_flora_discovery", "req_rose", 1])"});
    ExpectIn(Read("assets/quests/req_research_rose.json"), {R"("quest_info": "research_rose")"});
    ExpectIn(Read("assets/flora/line_rose.json"), {R"("flora_datas": "kinds_bell")"});
    // This run has to load all that was made above. Generating once more finds the work done, and
    // the message says so.
    EXPECT_EQ(Run({"research", "--kinds", "rose", "--generate", "--quests", "--csv"}), 0);
    ExpectIn(out, {"rose|action_merge req_bell_3 x", "Wait req_seconds x1800;-;-;-;\n"});
    EXPECT_EQ(messages, "Nothing has changed\n");
}

}  // namespace

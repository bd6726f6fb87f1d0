/*
 * Checks how quest patterns turn a kind of flora and a pool of requirements into the steps of its
 * research quest. Units are made in code with a fixed goal, and each is asked first which
 * ingredients of the pool it takes and what count it gives for tulip_4. Some of them then form a
 * pattern, which CatalogueTools writes into the kind's quest and later updates in part. The later
 * checks build on the quest, the pattern and the ranges that the earlier ones left, so their order
 * matters.
 */
#include "buildings/research/quest_patterns.h"

#include "flora/kinds/catalogue.h"
#include "support/garden_test.h"
#include "workshop/catalogue_tools.h"

namespace {

struct QuestPatternsTest : GardenTest {
    static Requirement* Req(const std::string& name) { return Assets::Get<Requirement>("req_" + name); }
    // Of the same type as the example.
    template <class Kind>
    Kind* Unit(const char* example, float goal, std::function<void(Kind&)> set = {}) {
        // The running number makes the names unit_1, unit_2 and so on, in the order of the calls.
        // The complaints expected below contain these names, so a unit added in between shifts
        // them.
        auto* unit = Assets::Create<Kind>(Format("unit_{0}", ++units));
        unit->action_data = Assets::Get<QuestActionData>("action_plant");
        unit->type = Req(example)->type;
        // Both ends are the same, so the count can't vary between runs.
        unit->range = {goal, goal};
        if (set)
            set(*unit);
        return unit;
    }
    // Steps are parted by " > " and the actions within one by " + ". Of each action just the first
    // requirement is shown, so there must be one.
    static std::string Goals(const std::vector<QuestStepData>& steps) {
        return JoinTexts(steps, " > ", [](const QuestStepData& step) {
            return JoinTexts(step.quest_step_action_data_pairs, " + ", [](const QuestActionDataRequirement& action) {
                return Format("{0} {1}", action.requirements[0].count, action.requirements[0].requirement);
            });
        });
    }
    template <class Function>
    static std::string Logged(Function print) {
        std::string text;
        // The handler holds a reference to the local text, so it has to be removed before the
        // function returns.
        const auto reading = Log::Written().Add([&](const LogLine& line) { text += line.text; });
        print();
        Log::Written().Remove(reading);
        return text;
    }

    int units = 0;
};

TEST_F(QuestPatternsTest, WriteAndUpdateTheQuestOfAKind) {
    FloraData& tulip = *Kind("tulip_4");
    // The order counts: the names that a unit takes are compared as one text, in the order of this
    // pool.
    QuestIngredients pool;
    for (const char* name : {"flora_any", "tulip_2", "tulip_3", "daisy_3", "rank_2", "rank_3", "lumen", "seconds",
                             "fairy_any", "flora_tended", "seed_meadow_1", "seed_meadow_2"})
        pool.push_back(Req(name));

    // At rank 4 this gives 8, so a goal of 2 becomes 16 and a goal of 1 becomes 8 where a unit
    // scales by it.
    const KeyedCurve twice_the_rank{{{0, 0}, {10, 20}}};
    using Flora = QuestPatternUnitFlora;
    // Each case has a unit, the ingredients it takes for tulip_4 and its count. A relative rank or
    // rank offset of 1 leads to rank 3, a relative rank of 3 to seed_meadow_1. A half goes to the
    // even number, 2.5 to 2 and 3.5 to 4, while 0.1 still gives 1.
    const struct {
        QuestPatternUnit* unit;
        const char* takes;
        float count;
    } cases[] = {
        {Unit<Flora>("tulip_2", 2.5f, [](auto& u) { u._relative_rank = 1; }), "req_tulip_3 req_daisy_3", 2},
        {Unit<Flora>("tulip_2", 3.5f, [](auto& u) { u._rank_offset = 1, u._requires_not_same_flora_line = true; }),
         "req_daisy_3", 4},
        {Unit<Flora>(
             "tulip_2", 0.1f,
             [](auto& u) { u._rank_offset = u._requires_same_flora_line = u._should_adjust_based_on_weight = 1; }),
         "req_tulip_3", 1},
        {Unit<Flora>("tulip_2", 2,
                     [&](auto& u) {
                         u._any_flora = Kind("flora_any");
                         u._any_flora_only = u._should_scale_with_rank = true;
                         u._flora_rank_curve = twice_the_rank;
                     }),
         "req_flora_any", 16},
        {Unit<QuestPatternUnitWeed>(
             "tulip_2", 1, [&](auto& u) { u._fd_any = Kind("flora_any"), u._flora_rank_curve = twice_the_rank; }),
         "req_flora_any", 8},
        {Unit<QuestPatternUnitFloraRank>("rank_2", 1, [](auto& u) { u._relative_rank = 2; }), "req_rank_2", 1},
        {Unit<QuestPatternUnitItemSeed>("seed_meadow_1", 1, [](auto& u) { u._relative_rank = 3; }), "req_seed_meadow_1",
         1},
        {Unit<QuestPatternUnitCatch>("fairy_any", 2), "req_fairy_any", 2},
        {Unit<QuestPatternUnitTime>("seconds", 90), "req_seconds", 90},
        {Unit<QuestPatternUnitGameEventRankRatio>("flora_tended", 2, [](auto& u) { u._use_exponential = true; }),
         "req_flora_tended", 32},
        {Unit<QuestPatternUnitCurrencyRankRatio>("lumen", 250), "req_lumen", 3},
        {Unit<QuestPatternUnitCurrencyIngredientRatio>("lumen", 0.25f,
                                                       [](auto& u) { u._requirement_data = Req("lumen"); }),
         "req_lumen", 4},
        {Unit<QuestPatternUnitItem>("seed_meadow_1", 2), "req_seed_meadow_1 req_seed_meadow_2", 2},
        {Unit<QuestPatternUnitGameEvent>("tulip_2", 2), "req_flora_any req_tulip_2 req_tulip_3 req_daisy_3", 2},
    };
    for (const auto& [unit, takes, count] : cases) {
        EXPECT_EQ(JoinTexts(unit->GetValidIngredients(tulip, pool), " ", &Requirement::name), takes) << unit->name();
        EXPECT_NEAR(unit->GetCount(tulip), count, 0.001) << unit->name();
    }

    auto* pattern = Assets::Create<QuestPattern>("pattern");
    // Picked by their place in the list above: unit_2, which wants daisies, and unit_9, which
    // wants 90 seconds.
    QuestPatternUnit *daisies = cases[1].unit, *wait = cases[8].unit;
    // The half second rounds to 0, so the first step keeps its daisies alone and unit_15 is
    // complained of.
    pattern->pattern_steps = {{{daisies, Unit<QuestPatternUnitTime>("seconds", 0.5f)}}, {{wait}}};
    EXPECT_TRUE(pattern->CanUse(tulip, pool));
    // For tulip_2 the daisy unit would need another line's flora of rank 1, and the pool has none.
    EXPECT_FALSE(pattern->CanUse(*Kind("tulip_2"), pool));

    QuestInfo& quest = *tulip.research_quest;
    quest.pattern = pattern;
    tulip.line->quest_ingredients = {Assets::Create<RequirementDatas>("pool")};
    tulip.line->quest_ingredients[0]->SetValue(pool);
    CatalogueTools::UpdateQuestWithPattern(tulip, true);
    EXPECT_EQ(Goals(quest.quest_step_data), "4 req_daisy_3 > 90 req_seconds");
    EXPECT_EQ(Complaints(), "tulip_4 Adding but got a 0 count so continuing for unit_15");

    // Both goals become 7, but just the unit named in the next call is renewed, so the daisies
    // stay at 4.
    daisies->range = wait->range = {7, 7};
    CatalogueTools::UpdateQuestWithPatternAndUnits(tulip, {wait});
    EXPECT_EQ(Goals(quest.quest_step_data), "4 req_daisy_3 > 7 req_seconds");
    // The second step now has a unit for daisies, while the quest still asks for seconds there.
    // With false the requirements stay and the counts follow: the first becomes 7, the second is
    // left as it was, with a complaint.
    pattern->pattern_steps = {{{daisies}}, {{daisies}}};
    CatalogueTools::UpdateQuestWithPattern(tulip, false);
    EXPECT_EQ(Goals(quest.quest_step_data), "7 req_daisy_3 > 7 req_seconds");
    EXPECT_EQ(Complaints(), "tulip_4 Invalid parameter for pattern unit_2: req_seconds");

    // The same goal of 3 gives 6 or 3, depending on what has to be merged for the kind.
    auto* by_merges = Unit<Flora>("tulip_2", 3, [](auto& u) { u._should_adjust_based_on_merge_count = true; });
    EXPECT_EQ(by_merges->GetCount(*Kind("tulip_3")), 6) << "three of its line make it";
    EXPECT_EQ(by_merges->GetCount(tulip), 3) << "two, and a companion";
    auto* share = Unit<QuestPatternUnitCurrencyIngredientRatio>("lumen", 1);
    // The kind has no such currency to take a share of, so the count falls back to 1 and a
    // complaint names the unit.
    share->_requirement_data = Req("gold");
    EXPECT_EQ(share->GetCount(tulip), 1);
    EXPECT_EQ(Complaints(), "unit_17 tulip_4 has no currency req_gold");

    // The pattern holds unit_2 in both of its steps, so it is counted twice though one kind uses
    // it.
    EXPECT_EQ(Logged([&] { CatalogueTools::OutputCountPatternsUsed(*tulip.line->flora_datas); }),
              "Patterns Used\nNo Pattern: 4\npattern: 1\nPatterns Units Used\nunit_2: 2\n");
    const std::string table = Logged([&] { CatalogueTools::OutputFloraResearchQuest(*tulip.line->flora_datas, true); });
    EXPECT_NE(table.find("tulip_4|pattern|"), std::string::npos) << table;
    EXPECT_NE(table.find("x7;-;-;-;"), std::string::npos) << table;
}

}  // namespace

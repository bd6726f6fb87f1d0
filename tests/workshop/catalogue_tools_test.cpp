/*
 * Checks the catalogue tools against the game's own plants: numbers are wiped and derived again,
 * research costs, skins and lines are rebuilt, and printed tables are compared word for word. The
 * tests change the loaded assets in place, so later steps of a test see what earlier ones left.
 * Numbers and Logged turn a kind's figures and a tool's log into plain texts to compare. The merge
 * pattern test at the end builds on the bare engine fixture instead of the plants.
 */
#include "workshop/catalogue_tools.h"

#include "flora/flora_rules.h"
#include "flora/kinds/flora_models.h"
#include "flora/merging/merge_patterns.h"
#include "flora/merging/recipes.h"
#include "flora/plants/production.h"
#include "flora/plants_test.h"
#include "quests/quest_catalogue.h"
#include "scenes/shared/app.h"
#include "worlds/skins.h"
#include "worlds/worlds.h"

namespace {

struct CatalogueToolsTest : PlantsTest {
    static std::string Numbers(const FloraData& kind) {
        // Intervals and values go into one text, so a single comparison covers the xp and both
        // lists, and a failure shows the two sets of numbers side by side.
        std::string text = Format("{0}: {1} xp;", &kind, kind.xp_per_production);
        for (const auto& ranges : {kind.production_intervals, kind.value_ranges})
            for (const MinMaxFloat& range : ranges)
                text += Format(" {0}-{1}", range.min, range.max);
        return text;
    }
    template <class Function>
    static std::string Logged(Function print) {
        std::string text;
        // The bar marks where a log line ends, even when the line holds newlines of its own. The
        // listener refers to the local text, so it has to be removed before the function returns.
        const auto reading = Log::Written().Add([&](const LogLine& line) { text += line.text + "|"; });
        print();
        Log::Written().Remove(reading);
        return text;
    }
};

TEST_F(CatalogueToolsTest, EachKindIsWhatItsLineAndItsRankMakeOfIt) {
    for (FloraData* kind : all_flora->Value()) {
        SCOPED_TRACE(kind->name());
        EXPECT_EQ(kind->key, Format("{0}_{1}", kind->line->key, kind->rank_value()));
        // The type counts ranks from one lower than rank_value does: a kind of rank 3 has a type
        // of rank 2.
        EXPECT_EQ(kind->flora_type->rank + 1, kind->rank_value());
        EXPECT_TRUE(kind->GetModel()->Get<FloraModelController>());
        // Weeds leave here, so neither derived numbers nor research costs are asked of them.
        if (kind->is_weed())
            continue;
        const std::string stated = Numbers(*kind);
        // The stored numbers are wiped first, so a tool that did nothing would leave zero and
        // empty lists and fail the comparison.
        kind->xp_per_production = 0;
        kind->production_intervals = kind->value_ranges = {};
        CatalogueTools::UpdateXPData(*kind);
        CatalogueTools::UpdateAdjustedIntervals(*kind);
        EXPECT_EQ(Numbers(*kind), stated);
        EXPECT_GT(kind->production_type()->Produce(kind, 100, 999).value, 0);
        EXPECT_EQ(kind->require_discovery_for_merge, !kind->research_costs.empty());
    }
    // There must be as many research quests as kinds that need discovery, so adding one without
    // the other fails here.
    EXPECT_EQ(std::ranges::count_if(all_flora->Value(), &FloraData::Require_discovery_for_merge),
              Assets::Get<QuestInfos>("research_quests")->Value().size());
}

TEST_F(CatalogueToolsTest, ToolsDeriveResearchAndSkins) {
    auto& tulips = *Kind("tulip_1")->line->flora_datas;
    auto& ranks = *Assets::Get<FloraRankSettingsList>("meadow_ranks");
    // A first cost of 100 and a factor of 2 for each further rank give 100, 200, 400, which is the
    // 400 printed for the third tulip.
    ranks.Value()[0]->default_research_cost = 100;
    for (FloraRankSettings* settings : ranks.Value())
        settings->research_cost_pct_increase = 2;
    ranks.Value()[3]->lock_research_cost = true;
    CatalogueTools::UpdateResearchCostBasedOnPrev(ranks);
    CatalogueTools::UpdateFloraResearchCostsFromRank(tulips, current_world->Value(), lumen->requirement_data);
    EXPECT_EQ(Logged([&] { CatalogueTools::OutputResearchCost(tulips); }),
              "kinds_tulip\n1 - 0\n2 - 0\n3 - 400\n4 - 0 - (0%)\n5 - 0\n|");

    CatalogueTools::UpdateResearchRank(tulips, 2);
    EXPECT_EQ(Kind("tulip_1")->research_building_level_required, 0);
    EXPECT_EQ(Kind("tulip_3")->research_building_level_required, 1);
    CatalogueTools::UpdateResearchToMatchMergeRecipe(*Kind("bell_1"));
    EXPECT_EQ(Kind("bell_1")->research_costs.back().requirement, Kind("spire_2")->requirement_data);
    // The requirement is cleared first, so that tulip_2's can only have come from the tool, which
    // is given the whole list this time.
    Kind("tulip_3")->research_costs.back().requirement = nullptr;
    CatalogueTools::UpdateResearchToMatchMergeRecipe(tulips);
    EXPECT_EQ(Kind("tulip_3")->research_costs.back().requirement, Kind("tulip_2")->requirement_data);

    auto& managers = *Assets::Create<SkinManagers>("managers");
    SkinManager* kept = Kind("tulip_1")->GetSkinManager();
    managers.Add(kept);
    // The manager of tulip_1 is on the list already and must be kept. In the patterns #key# gives
    // way to a name made for the kind, so sd_#key# becomes sd_tulip_tulip_2_t2.
    CatalogueTools::CreateMissingModelManager(tulips, managers, *kept, *kept->default_skin, "sm_#key#", "sd_#key#");
    EXPECT_EQ(Kind("tulip_1")->GetSkinManager(), kept);
    EXPECT_EQ(Kind("tulip_2")->GetSkinManager()->default_skin->name(), "sd_tulip_tulip_2_t2");
    EXPECT_EQ(Kind("tulip_2")->GetSkinManager()->requirement, Kind("tulip_2")->requirement_data);

    FloraLine& line = *CatalogueTools::CloneFloraLine("line_copy");
    CatalogueTools::UpdateToCopy(line, *Kind("cap_1")->line);
    CatalogueTools::AddFloraData(line, Kind("fern_1"));
    EXPECT_EQ(line.NumFlora(), 6);
    EXPECT_FALSE(line.active_in_world);
    FloraRankSettings& hollow = *Assets::Get<FloraRankSettings>("rank_2_hollow");
    CatalogueTools::UpdateData(hollow);
    EXPECT_EQ(hollow.random_seed, Kind("tulip_2")->rank->random_seed());

    // A weed without value range or recipe brings a complaint from each tool, not an exception,
    // and the complaints are kept in the order of the calls.
    CatalogueTools::UpdateAdjustedValueIntervals(*Kind("weed_1"));
    CatalogueTools::UpdateMergeRecipe(*Kind("weed_1"));
    EXPECT_EQ(Complaints(), "weed_1 No ValueRange For weed_1; weed_1 No Recipe To Update");
}

TEST_F(CatalogueToolsTest, ToolsPrintTables) {
    auto& kinds = *Assets::Create<FloraDatas>("some");
    kinds.Value() = {Kind("tulip_2"), Kind("weed_3")};
    // Ranges one point wide take chance out of the table. In the tulip's row 6 productions of 5
    // make 30.0, and 16 to maturity at 1250 xp make 20000; the weed's 40 at 750 make 30000.
    Kind("tulip_2")->production_intervals = {{8, 8}};
    Kind("tulip_2")->value_ranges = {{5, 5}};
    EXPECT_EQ(Logged([&] {
                  CatalogueTools::OutputFloraDetails(kinds, 60);
                  CatalogueTools::OutputForaSteps(kinds);
                  // The lengths count the space and the numeral too: Tulip II is 5 + 1 + 2 = 8.
                  CatalogueTools::PrintLongestName(kinds);
              }),
              "Results\nname;seconds;produced;count_production;count_mature;xp_per_production;maturity_xp\n"
              "Tulip;54.0;30.0;6.0;16;1250;20000\nSnagweed;0.0;0.0;0.0;40;750;30000\n|"
              "tulip_2 range: [8, 8] output: 8|Longest Name For a Flora (8): Tulip II|"
              "Longest Mystery Name For a Flora (17): Strange sprout II|");
}

using MergePatternDataTest = EngineTest;

TEST_F(MergePatternDataTest, AnInstanceOfThePlainKindIsEmptyAndWarns) {
    auto* data = Assets::Create<MergePatternData>("plain");
    // The type is set so that an empty instance can't be put down to an empty source: GetInstance
    // must leave it out of the instance and untouched in the asset.
    data->type = Assets::Create<IngredientType>("flora");
    EXPECT_FALSE(data->GetInstance()->type);
    EXPECT_TRUE(data->type);
    EXPECT_EQ(Complaints(), "plain Not Implemented Correctly - will have an issue loading");
}

}  // namespace

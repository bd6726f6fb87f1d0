// What is well formed and names nothing unknown, and so starts without a word, but would not work as it is meant to.
#include <algorithm>

#include "buildings/research/research.h"
#include "economy/idle_attribute.h"
#include "engine/data/text_assets.h"
#include "flora/kinds/catalogue.h"
#include "game.h"
#include "inventory/items.h"
#include "inventory/items_reference.h"
#include "persistence/user_data_manager.h"
#include "quests/quest_catalogue.h"
#include "scenes/shared/app.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/flora_screens.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/quests.h"
#include "support/engine_test.h"
#include "ui/texts/translation_sheet.h"
#include "worlds/talents.h"
#include "worlds/worlds.h"

namespace {

// Loads the content and opens no scene, so the tests read the assets themselves and a failure
// names the one to mend.
struct ContentTest : EngineTest {
    void Start() override { Game::LoadContent(); }
};

TEST_F(ContentTest, EachPlantStandsInItsLists) {
    const auto worlds = Assets::All<WorldGameplayData>();
    for (const FloraData* kind : Assets::All<FloraData>()) {
        if (kind->line->all)
            continue;
        auto grows_there = [&](const WorldGameplayData* world) {
            return std::ranges::count(world->default_flora_lines->Value(), kind->line) > 0;
        };
        EXPECT_TRUE(std::ranges::any_of(worlds, grows_there)) << kind->line->name() << " is in no world's lines";
        // Exactly one is asked for: 0 means that the plant was forgotten, 2 that it was entered
        // twice.
        EXPECT_EQ(std::ranges::count(kind->line->flora_datas->Value(), kind), 1)
            << kind->name() << " must stand once in " << kind->line->flora_datas->name();
        EXPECT_EQ(std::ranges::count(all_flora->Value(), kind), 1) << kind->name() << " must stand once in all_flora";
        // The count is compared with a bool, which turns into 1 or 0: a line has one starter, and
        // a line of weeds has none.
        EXPECT_EQ(std::ranges::count(flora_datas_starters->Value(), kind->line, &FloraData::line), !kind->is_weed())
            << kind->line->name() << " must have one plant in flora_datas_starters";
    }
}

// A quest that is listed twice fails as well as one that is in no list.
TEST_F(ContentTest, EachQuestIsPlayedInAWorld) {
    const auto played = quest_infos_manager->GetAllQuests();
    for (const QuestInfo* quest : Assets::All<QuestInfo>())
        EXPECT_EQ(std::ranges::count(played, quest), 1) << quest->name() << " is in no list that a world plays";
}

// Plants ripen after so many whole gifts, and the greenhouse opens whole slots and ranks: a level may fall between two.
TEST_F(ContentTest, EachLevelThatIsSoldDoesSomething) {
    current_world->SetValue(Assets::Get<WorldData>("world_1"));
    for (const char* key : {"tulip_1", "tulip_2", "tulip_3", "tulip_4", "tulip_5"}) {
        const FloraData& kind = *Assets::Get<FloraData>(key);
        IdleAttribute& talent = *kind.talent_data()->ia;
        // Starts at infinity, so level 0 passes whatever it needs, and the later levels are
        // measured against the one before.
        float gifts = HUGE_VALF;
        for (int level = 0; level < talent.max_level(); ++level) {
            talent.LoadCascade(level);
            // Rounds up to whole gifts. A plant that needs 100 takes 4 gifts of 30 and 3 gifts of
            // 34, but still 4 gifts of 32, so a level that goes from 30 to 32 would be sold for
            // nothing. The exchange keeps the new number and hands back the old.
            const float before =
                std::exchange(gifts, std::ceil(kind.maturity_xp() / kind.GetAdjustedXPPerProduction()));
            EXPECT_LT(gifts, before) << talent.name() << " " << level;
        }
    }
    // A level is worth its price if a research slot opens at it or a plant asks for it.
    for (int level = 1; level < Assets::Get<IdleAttribute>("level_greenhouse")->max_level(); ++level)
        EXPECT_TRUE(std::ranges::count(Assets::All<ResearchSlot>(), level, &ResearchSlot::unlock_level) ||
                    std::ranges::count(all_flora->Value(), level, &FloraData::research_building_level_required))
            << level;
}

// What is missing from these lists works well, until the next start.
TEST_F(ContentTest, EachThingThatThePlayerKeepsIsSaved) {
    // The lists are joined first, so a talent that stands in two of them is counted twice and
    // fails.
    std::vector<IdleAttribute*> levels;
    for (const auto* list : Assets::All<IdleAttributeList>())
        levels.insert(levels.end(), list->Value().begin(), list->Value().end());
    for (const TalentData* talent : Assets::All<TalentData>())
        EXPECT_EQ(std::ranges::count(levels, talent->ia), 1) << talent->ia->name() << " must stand in lasting_levels";

    // Must come before the lookups by key below.
    items_reference->Load();
    const auto patterns = Assets::All<ItemsRuntime>();
    for (Item* item : Assets::All<Item>()) {
        // Passes over what can't be thrown away, and the patterns from which items are made while
        // the game runs.
        if (!item->type->can_trash || std::ranges::count(patterns, item, &ItemsRuntime::_template))
            continue;  // it is in no bag
        // Compares the objects and not just the keys, so two items that share a key are found out
        // too.
        EXPECT_EQ(items_reference->Get(item->GetKey()), item) << item->name() << " must stand in designed_items";
    }

    const auto& containers = Assets::Get<UserDataManager>("user_data_manager")->_data_world_containers;
    for (const WorldData* world : Assets::All<WorldData>())
        EXPECT_EQ(std::ranges::count(containers, world->world_save_data), 1) << world->name() << " needs its own";
}

TEST_F(ContentTest, EachTextHasOneCellForEachLanguage) {
    const auto files = TextAssets::In("Translations");
    // With no files the loops below would check nothing and pass.
    ASSERT_FALSE(files.empty());
    for (const TextAsset* file : files) {
        const TranslationSheet sheet = ReadTranslationSheet(file->text());
        for (const auto& row : sheet) {
            if (row == std::vector<std::string>{""})  // behind the last end of a row
                continue;
            // The first row sets the number of cells. If it has 5, a text with a plain comma in it
            // splits in two and makes 6, and a missing end makes fewer.
            EXPECT_EQ(row.size(), sheet[0].size())
                << row[0] << " in " << file->name() << ": a comma in a text is written ; and a row ends with ,end_line";
        }
    }
}

}  // namespace

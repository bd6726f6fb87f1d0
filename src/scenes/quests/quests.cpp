// The quests of a world: who loads them, runs them and starts them.
#include "scenes/quests/quests.h"

#include "framework/object_pools.h"
#include "quests/daily/calendar.h"
#include "quests/quest_manager.h"
#include "scenes/garden/garden.h"
#include "scenes/garden/hud.h"
#include "scenes/kit/dialogs.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/quests.h"
#include "scenes/shared/worlds.h"
#include "scenes/wiring.h"
#include "texts/items.h"
#include "texts/quests.h"
#include "ui/panels/input_dialogs.h"

void AddQuests(Garden& garden) {
    auto& quests = Put<QuestManager>(garden.scene, "QuestManager");
    quests._object_pooler_dictionary = quests.object().Add<ObjectPoolerDictionary>();
    quests._td_menu_title_inventory = td_bag;
    quests._td_out_of_space = td_out_of_space;
    quests._td_quest_complete = td_quest_complete;
    quests._td_quest_advanced = td_quest_advanced;
    quests._td_quest = td_quest;
    quests._es_quests_broadcast = es_quest_broadcast;
    quests._logger = quest_system_logger;

    auto& loader = Put<QuestLoader>(garden.scene, "QuestLoader");
    loader._es_quests_loading = es_quests;
    loader._logger = quest_system_logger;
    When(save_notification, loader, &QuestLoader::Save);

    // One starter for each type, both on the same es_quests as the loader, which ties starting to
    // loading. Daily quests get no starter here; AddDailyQuests sees to them.
    for (QuestType type : {QuestType::Standard, QuestType::Achievement}) {
        auto& starter = Put<AutoStartQuestManager>(garden.scene, "AutoStartQuestManager");
        starter._es_quests_loading = es_quests;
        starter._type_to_auto_start = type;
    }

    // The order matters twice. AddStory takes the last tab of the group for its own, so the Daily
    // tab has to come later, and the calendar looked up below has to exist by then.
    AddQuestScreens(garden);
    AddDailyQuests(garden);
    auto& calendar = garden.Find<DailyQuestManager>();  // second, since an errand may be the last one of its day
    // Prestige and a restart of the world go through the same two steps. They differ only in the
    // flag for FinishWhatWaits: true for prestige, false for the restart.
    When(prestige, quests, &QuestManager::FinishWhatWaits, true).Then(calendar, &DailyQuestManager::CollectWhatLasts);
    When(reset_current_world, quests, &QuestManager::FinishWhatWaits, false)
        .Then(calendar, &DailyQuestManager::CollectWhatLasts);
    When(show_amount_selector_panel, Dialogs::AddAmountSelector(garden.hud.dialogs(), amount_to_deposit),
         &AmountSelectorPanel::SetActive);
}

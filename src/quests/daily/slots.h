// The places on the notice board. Each holds one daily quest, which it draws and starts when the calendar says so.
#pragma once

#include <string>
#include <vector>

#include "economy/condition.h"
#include "engine/scene/component.h"
#include "framework/shared_collections.h"

class DailyQuestSettings;
class ExecutionState;
class GameEventString;
class Quest;
class QuestInfo;
class QuestInfosManager;
class SharedQuestMap;
class SharedQuestSlots;
class UserDataWorldContainer;

class QuestSlot : public StateDataAsset {
public:
    std::string key;  // of its quest's id in the world's save
    std::string display_name;
    std::string appended_name;  // behind the translated one
    Action<> on_updated, on_cleared, on_unlocked;
    ConditionCount unlock_condition;
    UserDataWorldContainer* _user_data_world = nullptr;
    UserDataWorldContainer* _prestige_data_world = nullptr;
    QuestInfosManager* _quest_infos_manager = nullptr;
    SharedQuestMap* _shared_quest_map = nullptr;
    GameEventString* _daily_quest_string = nullptr;
    TranslationData* _td_quest_slot = nullptr;
    SharedQuestSlots* _quest_slots = nullptr;

    // --- Asking

    std::string translated_name() const;
    const std::string& quest_id() const { return _quest_id; }  // empty in an empty slot
    Quest* GetQuest() const;                                   // may be none
    Quest* quest() const { return GetQuest(); }
    bool occupied() const { return GetQuest(); }
    bool IsUnlocked() const { return unlock_condition.IsMet(); }

    // --- Getting a quest: never one that a slot holds, nor its own last one

    void RefreshSlot() { GetNewQuest(); }
    void GetNewQuest();
    std::vector<QuestInfo*> GetQuestsToIgnore() const;
    void LoadNewQuest(QuestInfo* quest_info);
    void LoadExistingQuest(QuestInfo* quest_info);

    // --- Letting it go. The row that shows the slot clears it, when it hears that the quest has ended.

    void CancelQuest();
    // For another one in this slot, whether the day wants it or not.
    void TradeQuest();
    void HandleFinished();
    void ClearQuest();
    void ClearEndedQuest();  // one that still runs, or can be collected, stays
    // For developers.
    void AdvanceQuest();
    void AdvanceAndFinishQuest();

    // --- Loading and saving

    void Load() { LoadQuest(); }
    void LoadQuest();
    void Save() const { SaveInto(*_user_data_world); }
    void SavePrestige() const { SaveInto(*_prestige_data_world); }

    void ResetUnconditional() override;
    void ResetConditional() override {}
    void Fields(FieldList& field) override;

private:
    void OnUnlocked();
    void SaveInto(UserDataWorldContainer& world) const;
    void Warn(const std::string& text) const;

    std::string _quest_id;
    QuestInfo* _quest_info = nullptr;  // stays when the quest has ended
    bool _is_trading = false;
};

class SharedQuestSlots : public SharedObservableList<QuestSlot*> {
public:
    DailyQuestSettings* _daily_quest_settings = nullptr;

    std::vector<QuestInfo*> GetActiveQuests() const;
    bool AnyQuestSlotRefreshable() const;

    void Fields(FieldList& field) override;
};

class QuestSlotManager : public Component {
public:
    SharedQuestSlots* _quest_slots = nullptr;
    SharedQuestMap* _shared_quest_map = nullptr;
    DailyQuestSettings* _daily_quest_settings = nullptr;
    ExecutionState* _execution_state = nullptr;
    NEEDS(_quest_slots, _shared_quest_map, _daily_quest_settings, _execution_state);

    void LoadQuestSlots();
    void Save();
    void SavePrestige();

protected:
    void Created() override;
};

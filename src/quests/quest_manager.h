// Who loads and saves the quests, who changes their states, and who starts those that start by themselves.
#pragma once

#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "quests/quest.h"

class DebugLogger;
class ExecutionState;
class GameEventData;
class QuestInfosManager;
class SharedInventorySpace;
class UserDataPersistentContainer;
class UserDataWorldContainer;
struct QuestEvents;

// Serves the hub's requests. Those for a quest that this world doesn't have are ignored.
class QuestManager : public Component {
public:
    static constexpr Places kPlaces{.enabled = -1};  // the screens read what it has stored

    SharedQuestTypeSettings* _quest_type_settings = nullptr;
    SharedQuestMap* _shared_quest_map = nullptr;
    Ref<ObjectPoolerDictionary> _object_pooler_dictionary;
    SharedBool* _auto_track_quests = nullptr;  // a quest that starts becomes a favourite
    TranslationData* _td_menu_title_inventory = nullptr;
    TranslationData* _td_out_of_space = nullptr;
    TranslationData* _td_quest_complete = nullptr;
    TranslationData* _td_quest_advanced = nullptr;
    TranslationData* _td_quest = nullptr;
    GameEventData* _show_notification = nullptr;
    SharedInventorySpace* _shared_is_player = nullptr;
    ExecutionState* _es_quests_broadcast = nullptr;
    DebugLogger* _logger = nullptr;
    NEEDS(_quest_type_settings, _shared_quest_map, _object_pooler_dictionary, _auto_track_quests,
          _td_menu_title_inventory, _td_out_of_space, _td_quest_complete, _td_quest_advanced, _td_quest,
          _show_notification, _shared_is_player, _es_quests_broadcast, _logger);

    void ChangeQuestState(const std::string& id, QuestState state);

    // A quest is finished only when both hold.
    bool CanClaimRewards(const Quest& quest) const { return quest.info->rewards.CanGrantReward(); }
    bool HasEnoughInventorySpace(const Quest& quest) const;
    int NumSpaceRequiredForQuest(const Quest& quest) const { return quest.info->rewards.NumInventorySpaceRequired(); }
    void ClaimRewards(const Quest& quest) const { quest.GrantRewards(); }
    // Before the world begins anew: what is done is paid. Quests that outlast a New Dawn go on waiting.
    void FinishWhatWaits(bool is_dawn);

    // True when a waiting quest has nothing to wait for any more: it can start, or it is phased out.
    bool CheckRequirementsForQuest(Quest& quest);
    bool CheckRequirementsMet(const Quest& quest) const { return quest.info->RequirementsAreMet(); }

protected:
    void Enabled() override;
    void Disabled() override;
    void Started() override;

private:
    template <class Change>
    void ChangeSubscriptions(QuestEvents& hub, Change change);
    void BroadcastQuestStates();
    void CheckRequirementsForQuestAndSetupTriggers(Quest& quest);

    void StartQuest(const std::string& id);
    void AdvanceQuest(const std::string& id, bool notify);
    void FinishQuest(const std::string& id);
    void CancelQuest(const std::string& id);
    void FavoriteQuest(const std::string& id, bool status);
    void ShowNotificationForQuest(const std::string& id, const std::string& message);
    void QuestStepStateChange(const std::string& id, int step_index, const QuestStepState& state);
    void QuestStepActionStateChange(const std::string& id, int step_index, int action_index,
                                    const QuestActionState& state);

    std::map<std::string, std::vector<Callback<>>> _requirement_remove_actions;  // one that has run is empty
};

class QuestLoader : public Component {
public:
    QuestInfosManager* _quest_infos_manager = nullptr;
    UserDataWorldContainer* _user_data_world = nullptr;
    UserDataPersistentContainer* _user_data_persistent = nullptr;
    SharedQuestMap* _shared_quest_map = nullptr;
    SharedBool* _auto_track_quests = nullptr;
    ExecutionState* _es_quests_loading = nullptr;
    DebugLogger* _logger = nullptr;
    NEEDS(_quest_infos_manager, _user_data_world, _user_data_persistent, _shared_quest_map, _auto_track_quests,
          _es_quests_loading, _logger);

    void Load();
    void Save();
    std::shared_ptr<Quest> LoadQuest(QuestInfo* quest_info) const;
    // None where the save has none.
    const QuestData* GetCurrentQuestData(const std::string& id) const;
    const QuestStorageData* GetQuestStorageData(const std::string& id) const;

protected:
    void Created() override;
};

// Starts every quest of one type as soon as it can start.
class AutoStartQuestManager : public Component {
public:
    QuestInfosManager* _quest_infos_manager = nullptr;
    ExecutionState* _es_quests_loading = nullptr;
    QuestType _type_to_auto_start = QuestType::Standard;
    NEEDS(_quest_infos_manager, _es_quests_loading);

    void Setup() { CreateQuestMap(); }
    void CreateQuestMap();
    void CheckQuestForStart(Quest& quest);

protected:
    void Enabled() override;
    void Disabled() override;
    void Started() override;

private:
    OrderedMap<std::string, QuestInfo*> _auto_start_quest_map;
};

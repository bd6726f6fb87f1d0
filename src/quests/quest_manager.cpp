/*
 * Moves the quests of a world from waiting to paid. QuestLoader builds the shared map from the
 * save and later writes it back. QuestManager answers the hub's requests, changes states in that
 * map and tells of the change through the hub. It hears those state changes itself, which is how
 * waiting quests get their conditions watched. AutoStartQuestManager hears them too and starts the
 * quests on its list. Loading has to complete before that list is made and before a save may
 * write.
 */
#include "quests/quest_manager.h"

#include "framework/event_channels.h"
#include "framework/game_events_manager.h"
#include "framework/loggers.h"
#include "inventory/inventory_space.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"
#include "quests/quest_catalogue.h"
#include "ui/messages/reward_alerts.h"
#include "ui/messages/tooltips.h"
#include "ui/texts/translations.h"

namespace {

constexpr const char* kAutoTrackKey = "auto_track_quests";

// Empties each callback before running it, so a cancel that leads back here can't run twice. The
// list keeps its length, and a list that isn't empty tells
// CheckRequirementsForQuestAndSetupTriggers that triggers were already set up.
void CancelOnce(std::vector<Callback<>>& cancel_actions) {
    for (Callback<>& cancel : cancel_actions)
        std::exchange(cancel, {})();
}

}  // namespace

// --- QuestManager

template <class Change>
void QuestManager::ChangeSubscriptions(QuestEvents& hub, Change change) {
    // Enabled adds and Disabled removes through this one list, so a handler entered here is both
    // connected and disconnected.
    change(hub.on_start_quest, &QuestManager::StartQuest);
    change(hub.on_advance_quest, &QuestManager::AdvanceQuest);
    change(hub.on_notification_requested, &QuestManager::ShowNotificationForQuest);
    change(hub.on_finish_quest, &QuestManager::FinishQuest);
    change(hub.on_cancel_quest, &QuestManager::CancelQuest);
    change(hub.on_favorite_quest, &QuestManager::FavoriteQuest);
    change(hub.on_quest_state_change, &QuestManager::CheckRequirementsForQuestAndSetupTriggers);
    change(hub.on_quest_step_state_change, &QuestManager::QuestStepStateChange);
    change(hub.on_quest_step_action_state_change, &QuestManager::QuestStepActionStateChange);
}

void QuestManager::Enabled() {
    ChangeSubscriptions(*QuestHub(), [this](auto& channel, auto handler) { channel.Add(this, handler); });
}

void QuestManager::Disabled() {
    if (QuestEvents* hub = QuestHub())
        ChangeSubscriptions(*hub, [this](auto& channel, auto handler) { channel.Remove(this, handler); });
    // The map is emptied before the cancels run, so nothing they set off finds the old entries.
    for (auto& [id, cancel_actions] : std::exchange(_requirement_remove_actions, {}))
        CancelOnce(cancel_actions);
}

void QuestManager::Started() {
    _es_quests_broadcast->HasStarted(name(), {this, &QuestManager::BroadcastQuestStates});
}

void QuestManager::BroadcastQuestStates() {
    for (const auto& [id, quest] : _shared_quest_map->Value()) {
        // The manager hears this too, so a loaded quest that still waits is checked here and gets
        // its triggers. The state is read only afterwards, since a listener may have changed it.
        QuestHub()->QuestStateChange(*quest);
        if (quest->state == QuestState::IN_PROGRESS)
            quest->InstantiateCurrentQuestStep(*_object_pooler_dictionary);
        else if (quest->state == QuestState::CAN_FINISH ||
                 (quest->state == QuestState::FINISHED &&
                  _quest_type_settings->QuestTypeLoadsOnCompletion(quest->info->type)))
            quest->InstantiateAndDestroyLastQuestStep(*_object_pooler_dictionary);
    }
    _es_quests_broadcast->Complete(name());
}

// The id must be in the map, as there is no null check here. The state is written before the event
// because listeners read it from the quest, and one of them may change it again before this
// returns.
void QuestManager::ChangeQuestState(const std::string& id, QuestState state) {
    Quest& quest = *_shared_quest_map->GetQuestById(id);
    quest.state = state;
    QuestHub()->QuestStateChange(quest);
}

bool QuestManager::CheckRequirementsForQuest(Quest& quest) {
    if (quest.state != QuestState::REQUIREMENTS_NOT_MET)
        return false;
    // A quest without phase-out conditions gets false here and goes on to its requirements. One
    // that is phased out keeps REQUIREMENTS_NOT_MET, but its triggers are cancelled and the answer
    // is true.
    if (!quest.info->quest_phase_out.AnyMet(false)) {
        if (!CheckRequirementsMet(quest))
            return false;
        ChangeQuestState(quest.info->id, QuestState::CAN_START);
    }
    // Has to follow the state change: that event leads back into
    // CheckRequirementsForQuestAndSetupTriggers, which stores triggers if the quest had none.
    // Cancelled earlier, those would stay behind.
    CancelOnce(_requirement_remove_actions[quest.info->id]);
    return true;
}

void QuestManager::CheckRequirementsForQuestAndSetupTriggers(Quest& quest) {
    if (CheckRequirementsForQuest(quest) || !_requirement_remove_actions[quest.info->id].empty())
        return;
    // A trigger that fires at once would come back here before anything is stored.
    _requirement_remove_actions[quest.info->id].emplace_back();
    // The callback holds a shared pointer, so the quest lives as long as its trigger does, even if
    // the map gets a new value. A trigger that fires when the quest no longer waits ends at the
    // first test of CheckRequirementsForQuest.
    _requirement_remove_actions[quest.info->id] = quest.info->quest_requirements.SetupTriggers(
        {this, [this, waiting = quest.shared_from_this()] { CheckRequirementsForQuest(*waiting); }});
}

void QuestManager::StartQuest(const std::string& id) {
    Quest* quest = _shared_quest_map->GetQuestById(id);
    if (!quest)
        return;
    if (quest->state == QuestState::REQUIREMENTS_NOT_MET || quest->is_active())
        return _logger->LogWarning(
            Format("{0} Trying to start quest that's ineligible to start {1} {2}", this, quest->info, id), this);
    // Set before the step is brought up, because a step whose actions are already done can ask to
    // advance at once. Written afterwards, IN_PROGRESS would overwrite the CAN_FINISH reached that
    // way.
    ChangeQuestState(id, QuestState::IN_PROGRESS);
    if (_auto_track_quests->Value())
        QuestHub()->FavoriteQuest(id, true);
    quest->InstantiateCurrentQuestStep(*_object_pooler_dictionary);
}

// With two steps, the first advance brings up the second step; the next finds no step left and
// sets CAN_FINISH. A FINISHED quest that shows its last step again keeps its state, so its rewards
// don't become collectable a second time.
void QuestManager::AdvanceQuest(const std::string& id, bool notify) {
    Quest* quest = _shared_quest_map->GetQuestById(id);
    if (!quest)
        return;
    quest->MoveToNextStep();
    if (quest->CurrentStepExists()) {
        if (notify)
            ShowNotificationForQuest(id, _td_quest_advanced->text);
        quest->InstantiateCurrentQuestStep(*_object_pooler_dictionary);
    } else if (quest->state != QuestState::FINISHED) {
        if (notify)
            ShowNotificationForQuest(id, _td_quest_complete->text);
        ChangeQuestState(id, QuestState::CAN_FINISH);
    }
}

bool QuestManager::HasEnoughInventorySpace(const Quest& quest) const {
    return _shared_is_player->Value()->HasEnoughEmptySlots(NumSpaceRequiredForQuest(quest));
}

void QuestManager::FinishQuest(const std::string& id) {
    Quest* quest = _shared_quest_map->GetQuestById(id);
    if (!quest)
        return;
    // Space is asked about only if the rewards can be granted at all. If three slots are needed
    // and not free, the tooltip ends in " (3)"; if the rewards can't be granted, it ends in "
    // (?)". Either way the quest keeps its state and can be tried again.
    if (const bool can_claim = CanClaimRewards(*quest); !can_claim || !HasEnoughInventorySpace(*quest))
        return ToolTipSystem::ShowWithDelayShort(
            _td_out_of_space->text + (can_claim ? Format(" ({0})", NumSpaceRequiredForQuest(*quest)) : " (?)"),
            _td_menu_title_inventory->text);
    ShowNotificationForQuest(id, _td_quest_complete->text);
    // Rewards come before the state change, so whoever hears of FINISHED finds them already
    // granted.
    quest->GrantRewards();
    ChangeQuestState(id, QuestState::FINISHED);
}

// At a dawn only quests with reset_on_prestige are finished, otherwise all that wait. The requests
// end in FinishQuest, so a quest whose rewards don't fit stays in CAN_FINISH.
void QuestManager::FinishWhatWaits(bool is_dawn) {
    for (const auto& [id, quest] : _shared_quest_map->Value())
        if (quest->state == QuestState::CAN_FINISH && (quest->info->reset_on_prestige || !is_dawn))
            QuestHub()->FinishQuest(id);
}

void QuestManager::CancelQuest(const std::string& id) {
    if (Quest* quest = _shared_quest_map->GetQuestById(id)) {
        // Reset comes first, so listeners to CANCELED see the quest without its old progress.
        quest->Reset();
        ChangeQuestState(id, QuestState::CANCELED);
    }
}

void QuestManager::FavoriteQuest(const std::string& id, bool status) {
    if (Quest* quest = _shared_quest_map->GetQuestById(id))
        quest->FavoriteQuest(status);
}

void QuestManager::ShowNotificationForQuest(const std::string& id, const std::string& message) {
    const Quest* quest = _shared_quest_map->GetQuestById(id);
    if (!quest)
        return;
    const Sprite* icon = quest->GetIcon();  // none for a step that has not told anything yet
    _show_notification->Raise(name(), RewardAlertInfo(_td_quest->text + ": " + quest->info->td_display_name() + "!",
                                                      message, icon ? icon : quest->info->rewards.GetIcon()));
}

void QuestManager::QuestStepStateChange(const std::string& id, int step_index, const QuestStepState& state) {
    if (Quest* quest = _shared_quest_map->GetQuestById(id))
        quest->StoreQuestStepState(state, step_index);
}

void QuestManager::QuestStepActionStateChange(const std::string& id, int step_index, int action_index,
                                              const QuestActionState& state) {
    if (Quest* quest = _shared_quest_map->GetQuestById(id))
        quest->StoreQuestStepActionState(state, step_index, action_index);
}

// --- QuestLoader

void QuestLoader::Created() {
    _es_quests_loading->HasStarted(name(), {this, &QuestLoader::Load});
}

void QuestLoader::Load() {
    // Has to come before GetCurrentlyValidQuests, here and in AutoStartQuestManager, which waits
    // for the loading to complete.
    _quest_infos_manager->Initialize();
    _auto_track_quests->SetValue(_user_data_persistent->data->bools.Get(kAutoTrackKey, true));
    OrderedMap<std::string, std::shared_ptr<Quest>> quests;
    // Where two infos share an id, the first one is kept and the later one is passed over without
    // a warning.
    for (QuestInfo* info : _quest_infos_manager->GetCurrentlyValidQuests()) {
        if (!info)
            _logger->LogWarning(name() + " null quest info in valid_quests", this);
        else if (!quests.Contains(info->id))
            quests.Add(info->id, LoadQuest(info));
    }
    for (const auto& [id, record] : _user_data_world->data->quests.Value())
        if (!quests.Contains(id))
            Log::Warning(Format("There is no quest {0} any more: its progress is dropped", id), this);
    // The map is filled before completion is announced, since those who wait for it may read the
    // map at once.
    _shared_quest_map->SetValue(std::move(quests));
    _es_quests_loading->Complete(name());
}

// The save has two records: quest_storage with state and times, and quests with the step progress
// of active quests. If both exist, the state comes from the progress record and the times still
// come from storage. With neither, the quest starts from the defaults of QuestStorageData.
std::shared_ptr<Quest> QuestLoader::LoadQuest(QuestInfo* quest_info) const {
    const QuestStorageData* stored = GetQuestStorageData(quest_info->id);
    const auto [state, times] = stored ? *stored : QuestStorageData();
    const QuestData* saved = GetCurrentQuestData(quest_info->id);
    auto quest = saved ? std::make_shared<Quest>(quest_info, saved->state, saved->quest_step_index, saved->favorited,
                                                 saved->quest_step_states, times)
                       : std::make_shared<Quest>(quest_info, state, times);
    // One without steps has only its rewards to give, and those once.
    if (!quest->CurrentStepExists() && quest->state != QuestState::FINISHED)
        quest->state = QuestState::CAN_FINISH;
    return quest;
}

const QuestData* QuestLoader::GetCurrentQuestData(const std::string& id) const {
    return _user_data_world->data->quests.Value().Find(id);
}

const QuestStorageData* QuestLoader::GetQuestStorageData(const std::string& id) const {
    return _user_data_world->data->quest_storage.Value().Find(id);
}

void QuestLoader::Save() {
    if (!_es_quests_loading->has_completed())
        return;  // the map is still empty, and all progress would go
    UserDataWorld& world = *_user_data_world->data;
    // Cleared first, so a quest that is no longer active loses its progress record. quest_storage
    // isn't cleared: a quest absent from the map keeps its stored state and times there.
    world.quests.Clear();
    for (const auto& [id, quest] : _shared_quest_map->Value()) {
        world.quest_storage.Set(id, quest->GetQuestStorageData());
        if (quest->is_active())
            world.quests.Set(id, quest->GetQuestData());
    }
    _user_data_persistent->data->bools.Set(kAutoTrackKey, _auto_track_quests->Value());
}

// --- AutoStartQuestManager

void AutoStartQuestManager::Enabled() {
    QuestHub()->on_quest_state_change.Add(this, &AutoStartQuestManager::CheckQuestForStart);
}

void AutoStartQuestManager::Disabled() {
    if (QuestEvents* hub = QuestHub())
        hub->on_quest_state_change.Remove(this, &AutoStartQuestManager::CheckQuestForStart);
}

void AutoStartQuestManager::Started() {
    // Until loading has completed the list is empty, and CheckQuestForStart starts nothing.
    _es_quests_loading->HasCompleted(name(), {this, &AutoStartQuestManager::Setup});
}

void AutoStartQuestManager::CreateQuestMap() {
    _auto_start_quest_map.Clear();
    for (QuestInfo* info : _quest_infos_manager->GetCurrentlyValidQuests(_type_to_auto_start))
        _auto_start_quest_map.Add(info->id, info);
}

// Runs inside the event that announces CAN_START, so the quest may already be further on when that
// ChangeQuestState call returns.
void AutoStartQuestManager::CheckQuestForStart(Quest& quest) {
    if (quest.state == QuestState::CAN_START && _auto_start_quest_map.Contains(quest.info->id))
        quest.info->StartQuest();
}

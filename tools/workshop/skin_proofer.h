// A skin that a quest gives is written down twice: as a reward of the quest, and as a condition of the skin, which
// tells the player where to get it. This finds the halves that stand alone.
#pragma once

#include <string>
#include <vector>

#include "engine/data/asset.h"

class Condition;
class QuestInfo;
class QuestInfos;
class Requirement;
class RewardSkinData;
class RewardType;
class SkinData;
class SkinDatas;
class SkinType;

class SkinDataUnlockConditionProofer : public Asset {
public:
    Condition* _cond_quest_progress = nullptr;
    QuestInfos* _valid_quests = nullptr;
    QuestInfo* _weekly_quest = nullptr;               // conditions on it don't count; may be none
    std::vector<RewardSkinData*> _reward_skin_datas;  // one for each kind of skin
    RewardType* _reward_type = nullptr;               // marks a reward as a skin
    SkinDatas* _valid_skin_datas = nullptr;

    // Both tell whether they had nothing to report. With update they add the missing half, or, with update_remove too,
    // take the lone one away.
    bool CheckSkinDatas(bool update, bool update_remove);
    bool CheckQuests(bool update, bool update_remove);
    // None, with a warning, when there is none.
    SkinData* GetSkinData(const Requirement* requirement, const SkinType* _skin_type) const;

    void OutputList(const std::string& name, const std::vector<const Asset*>& my_list) const;
    void OutputDictionary(const std::string& name, const OrderedMap<const Asset*, const Asset*>& my_list) const;

    void Fields(FieldList& field) override;

private:
    using Unlinked = OrderedMap<const Asset*, const Asset*>;

    std::vector<QuestInfo*> QuestsThatDoNotGive(const SkinData& skin, Unlinked& unlinked) const;
    void AddReward(QuestInfo& quest, const SkinData& skin) const;
    void RemoveReward(QuestInfo& quest, const SkinData& skin) const;
    void AddCondition(SkinData& skin, const QuestInfo& quest) const;
    RewardSkinData* RewardFor(const SkinData& skin) const;
    void Output(const std::string& name, const std::vector<std::string>& lines) const;
};

// Which quests there are in the current world.
#pragma once

#include <map>
#include <string_view>
#include <vector>

#include "quests/quest_info.h"

class DebugLogger;
class SharedQuestMap;
class WorldContainer;
class WorldData;

class QuestInfos : public SharedAssetList<QuestInfo> {
public:
    // For the designer's tools.
    const Template* quest_step_template = nullptr;
    std::vector<QuestInfo*> _exclude_list;

    void Fields(FieldList& field) override;
};

class QuestInfosSharedList : public SharedAssetList<QuestInfos> {};

class QuestInfosManager : public Asset {
public:
    OrderedMap<WorldData*, QuestInfosSharedList*> _valid_quests_by_world;
    QuestInfosSharedList* _valid_quests_shared = nullptr;  // for the designer's tools
    QuestInfos* _valid_quests_persistent = nullptr;        // of every world
    QuestInfos* _valid_quests_current = nullptr;           // filled here
    WorldContainer* _current_world = nullptr;
    SharedQuestMap* _shared_quest_map = nullptr;

    // Whenever a world loads.
    void Initialize();

    // A quest that is in two lists is here twice.
    const std::vector<QuestInfo*>& GetCurrentlyValidQuests() const;
    const std::vector<QuestInfo*>& GetCurrentlyValidQuests(QuestType type) const;
    // These two give none when there is none.
    QuestInfo* GetQuestInfo(std::string_view key) const;
    QuestInfo* GetRandomQuest(QuestType type, bool requirements_met_required,
                              const std::vector<QuestInfo*>& quests_to_ignore = {}) const;
    // Of all worlds, each once.
    std::vector<QuestInfo*> GetAllQuests() const;

    void Fields(FieldList& field) override;

private:
    std::map<QuestType, std::vector<QuestInfo*>> _quest_infos_by_type;
};

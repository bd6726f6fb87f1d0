// Each gives those of a list that lack a certain asset one of their own, made from a template. Most of the content
// needs none of this, since its files let a thing bring what belongs to it.
#pragma once

#include <string>

#include "engine/data/asset.h"

class FloraDatas;
class QuestInfo;
class QuestInfos;
class RequirementFlora;
class RequirementQuest;
class Template;

// A research quest for each kind that has to be researched.
class QuestInfoFloraGenerator : public Asset {
public:
    const Template* _quest_step_template = nullptr;
    FloraDatas* _flora_datas = nullptr;
    QuestInfo* _template = nullptr;

    void Generate() const;
    void Fields(FieldList& field) override;
};

// A requirement for each kind.
class RequirementFloraDataGenerator : public Asset {
public:
    RequirementFlora* template_ = nullptr;  // "template" in files
    FloraDatas* _flora_datas = nullptr;
    std::string _prefix;  // before the kind's name

    void Generate() const;
    void Fields(FieldList& field) override;
};

// A requirement for each quest.
class RequirementQuestGenerator : public Asset {
public:
    RequirementQuest* _template = nullptr;
    QuestInfos* _quest_infos = nullptr;
    std::string _prefix;  // before the quest's name

    void Generate() const;
    void Fields(FieldList& field) override;
};

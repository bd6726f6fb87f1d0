/*
 * Fills gaps in lists of kinds and quests: what lacks its asset gets a clone of a template, named
 * after it and linked to it. Whatever has one already is skipped, so a second run adds nothing for
 * it. Requirements of kinds must be made before quests, whose rewards point to them, and
 * requirements of quests after the quests.
 */
#include "workshop/generators.h"

#include "engine/data/asset_changes.h"
#include "flora/flora_rules.h"
#include "flora/kinds/catalogue.h"
#include "quests/quest_catalogue.h"
#include "quests/quest_rules.h"

void QuestInfoFloraGenerator::Generate() const {
    for (FloraData* kind : _flora_datas->Value()) {
        if (kind->research_quest || !kind->require_discovery_for_merge)
            continue;
        QuestInfo& quest = *AssetChanges::Clone(*_template, "research_" + kind->name());
        // Left as it was, it would also make RequirementQuestGenerator skip this quest.
        quest.requirement = nullptr;  // that one stands for the template
        for (QuestStepData& step : quest.quest_step_data)
            step.template_object = _quest_step_template;
        // Only rewards that discover a plant are turned to this kind; other lines keep what the
        // template has.
        for (RewardCount& line : quest.rewards._rewards_pair)
            if (dynamic_cast<RewardFloraDiscovery*>(line.reward))
                line.requirement = kind->requirement_data;
        kind->research_quest = &quest;
    }
}

void QuestInfoFloraGenerator::Fields(FieldList& field) {
    field("_quest_step_template", _quest_step_template);
    field("_flora_datas", _flora_datas);
    field("_template", _template);
}

void RequirementFloraDataGenerator::Generate() const {
    for (FloraData* kind : _flora_datas->Value()) {
        if (kind->requirement_data)
            continue;
        RequirementFlora* requirement = AssetChanges::Clone(*template_, _prefix + kind->name());
        // Linked both ways: the requirement knows its kind, and the kind's link makes the next run
        // skip it.
        requirement->flora_data = kind;
        kind->requirement_data = requirement;
    }
}

void RequirementFloraDataGenerator::Fields(FieldList& field) {
    field("template", template_);
    field("_flora_datas", _flora_datas);
    field("_prefix", _prefix);
}

void RequirementQuestGenerator::Generate() const {
    for (QuestInfo* quest : _quest_infos->Value()) {
        if (quest->requirement)
            continue;
        RequirementQuest* requirement = AssetChanges::Clone(*_template, _prefix + quest->name());
        requirement->quest_info = quest;
        quest->requirement = requirement;
    }
}

void RequirementQuestGenerator::Fields(FieldList& field) {
    field("_template", _template);
    field("_quest_infos", _quest_infos);
    field("_prefix", _prefix);
}

ASSET_CLASS(QuestInfoFloraGenerator);
ASSET_CLASS(RequirementFloraDataGenerator);
ASSET_CLASS(RequirementQuestGenerator);

/*
 * Lets one quest be a condition for another. RequirementQuest names the quest, and
 * ConditionQuestProgression looks up its state in the shared map and listens to the hub for
 * changes. A requirement of another kind, or one without a quest, counts as unmet and is described
 * as "Invalid".
 */
#include "quests/quest_rules.h"

#include "engine/core/format.h"
#include "framework/game_events_manager.h"
#include "quests/quest.h"
#include "texts/quests.h"
#include "ui/texts/translations.h"

namespace {

QuestInfo* QuestOf(Requirement* requirement) {
    auto* its_kind = dynamic_cast<RequirementQuest*>(requirement);
    return its_kind ? its_kind->quest_info : nullptr;
}

}  // namespace

std::string RequirementQuest::GetName() const {
    // The order must follow QuestType: Daily is 1 and takes the second entry. A new type needs its
    // text at the same position.
    const TranslationData* types[] = {td_quest_type_standard, td_quest_type_daily, td_quest_type_research,
                                      td_quest_type_achievement};  // by QuestType
    return Format("{0} ({1})", quest_info->td_display_name(), types[int(quest_info->type)]->text);
}

void RequirementQuest::Fields(FieldList& field) {
    Requirement::Fields(field);
    field("quest_info", quest_info);
}

bool ConditionQuestProgression::IsMet(Requirement* requirement, float) const {
    const QuestInfo* info = QuestOf(requirement);
    const Quest* quest = info ? _shared_quest_map->GetQuestById(info->id) : nullptr;
    // CAN_FINISH is not enough, and a quest absent from the map counts as unmet.
    return quest && quest->state == QuestState::FINISHED;
}

std::string ConditionQuestProgression::GetDescription(Requirement* requirement, float) const {
    return QuestOf(requirement) ? TextOr(_td_quest) + ": " + requirement->GetName() : "Invalid";
}

bool ConditionQuestProgression::Watch(Requirement* requirement, float, ConditionWatch& watch) const {
    const QuestInfo* info = QuestOf(requirement);
    if (!info)
        return false;
    // Shared by both callbacks: the first stores the subscription there, and the second needs it
    // to unsubscribe.
    auto recheck = std::make_shared<Callback<Quest&>>();
    watch.Hear(
        [=](const Callback<>& on_change) {
            *recheck = QuestHub()->on_quest_state_change.Add([=](Quest& changed) {
                if (changed.info->id == info->id)
                    on_change();
            });
        },
        [=](const Callback<>&) {
            if (QuestEvents* hub = QuestHub())
                hub->on_quest_state_change.Remove(*recheck);
        });
    return true;
}

void ConditionQuestProgression::Fields(FieldList& field) {
    Condition::Fields(field);
    field("_td_quest", _td_quest);
    field("_shared_quest_map", _shared_quest_map);
}

ASSET_CLASS(RequirementQuest);
ASSET_CLASS(ConditionQuestProgression);

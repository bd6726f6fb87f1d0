/*
 * Describes what a quest consists of: its steps, their actions with requirements, the conditions
 * for offering it, and its texts. The Fields and Items methods name the stored values, and the
 * same code serves reading and writing, so the order of its lines matters in both directions.
 * Output strings are built from the bottom up, from requirement to action to step to quest. The
 * progress of a quest is not kept here, and StartQuest merely passes the id on to the QuestHub.
 */
#include "quests/quest_info.h"

#include "engine/scene/template.h"
#include "framework/game_events_manager.h"
#include "framework/kinds.h"
#include "ui/texts/translations.h"

std::string QuestActionData::td_text() const {
    return TextOr(translation_data, "");
}

// Takes over these three values and nothing else of the other asset.
void QuestActionData::Load(const QuestActionData& other) {
    template_object = other.template_object;
    translation_data = other.translation_data;
    type = other.type;
}

void QuestActionData::Fields(FieldList& field) {
    field("template_object", template_object);
    field.Optional("translation_data", translation_data);
    field("type", type);
}

std::string QuestActionDataRequirement::GetOutputString() const {
    return JoinTexts(requirements, "\n", &RequirementCount::GetOutputString);
}

void QuestActionDataRequirement::Items(FieldList& item) {
    // An action that has no data yet is taken as one being read. This must be asked before the
    // next line fills it in, and an action must have its data set before it is written.
    bool is_being_read = !questStepActionData;
    item(questStepActionData);
    for (RequirementCount& entry : requirements)
        entry.Items(item);
    // The list has no stored length: reading goes on until an entry comes back without a
    // requirement. Two requirements therefore take three passes, and the third entry is dropped.
    while (is_being_read) {
        RequirementCount entry{.count = 1};
        entry.Items(item);
        if (!entry.requirement)
            break;
        requirements.push_back(entry);
    }
}

std::string QuestStepData::GetOutputString() const {
    std::string text;
    // The line break depends on the text so far, not on the pair. Empty pairs at the front vanish,
    // while a later one leaves a blank line: "", "A", "", "B" gives A, an empty line, B.
    for (const QuestActionDataRequirement& pair : quest_step_action_data_pairs)
        text.append(text.empty() ? "" : "\n").append(pair.GetOutputString());
    return text;
}

void QuestStepData::Fields(FieldList& field) {
    field("template_object", template_object);
    field.Optional("icon", icon);
    field("auto_complete_step", auto_complete_step);
    field("quest_step_action_data_pairs", quest_step_action_data_pairs);
}

// Without conditions this is true.
bool QuestRequirements::AreMet() const {
    return std::ranges::all_of(_conditions, &ConditionCount::IsMet);
}

// The caller decides what an empty list means, since "any of none" has no natural answer for a
// quest.
bool QuestRequirements::AnyMet(bool is_empty_return) const {
    return _conditions.empty() ? is_empty_return : std::ranges::any_of(_conditions, &ConditionCount::IsMet);
}

// Each condition gets the callback for itself, so a call doesn't mean that the others are met; ask
// AreMet for that. The result has one cancel action per condition, in the same order, for the
// caller to keep.
std::vector<Callback<>> QuestRequirements::SetupTriggers(const Callback<>& on_triggered) const {
    std::vector<Callback<>> cancel_actions;
    for (const ConditionCount& condition : _conditions)
        cancel_actions.push_back(condition.SetupTrigger(on_triggered));
    return cancel_actions;
}

// --- QuestInfo

std::string QuestInfo::text_to_append() const {
    // A translated addition wins over the plain one and is put in brackets: "II" becomes " (II)",
    // while the plain text gives " II". Both bring their own leading space, as td_display_name
    // joins the parts directly.
    if (translation_data_append)
        return " (" + TextOr(translation_data_append, "") + ")";
    return translation_append.empty() ? "" : " " + translation_append;
}

std::string QuestInfo::td_display_name() const {
    return TextOr(translation_data, display_name) + text_to_append();
}

bool QuestInfo::text_is_right_to_left() const {
    return translation_data && translation_data->is_right_to_left;
}

// The false matters: most simply, a quest without phase-out conditions is not phased out. With
// true it could never meet its requirements.
bool QuestInfo::RequirementsAreMet() const {
    return quest_requirements.AreMet() && !quest_phase_out.AnyMet(false);
}

void QuestInfo::StartQuest() const {
    QuestHub()->StartQuest(id);
}

// Replaces all steps by a single one. Pointers to the old step data, such as those from
// Quest::GetCurrentQuestStepData, are no longer valid afterwards.
void QuestInfo::UpdateQuest(const Template* template_object, std::vector<QuestActionDataRequirement> action_pairs) {
    quest_step_data = {{.template_object = template_object, .quest_step_action_data_pairs = std::move(action_pairs)}};
}

// A Quest that already exists keeps the step states it was fitted with, until its Reset fits them
// anew.
void QuestInfo::UpdateQuest(std::vector<QuestStepData> steps) {
    quest_step_data = std::move(steps);
    Log::Message(Format("{0} Quest Updated with {1} steps", name(), total_steps()));
}

// Goes through steps, actions and requirements in order. A requirement that is used twice is
// listed twice.
std::vector<Requirement*> QuestInfo::GetAllActionRequirementDatas() const {
    std::vector<Requirement*> all;
    for (const QuestStepData& step : quest_step_data)
        for (const QuestActionDataRequirement& pair : step.quest_step_action_data_pairs)
            for (const RequirementCount& entry : pair.requirements)
                all.push_back(entry.requirement);
    return all;
}

std::string QuestInfo::GetOutputString() const {
    return JoinTexts(quest_step_data, "\n", &QuestStepData::GetOutputString);
}

void QuestInfo::Fields(FieldList& field) {
    UpdateName();
    field("display_name", display_name);
    field("translation_append", translation_append);
    field.Optional("translation_data", translation_data);
    field.Optional("translation_data_append", translation_data_append);
    field.Optional("rarity", rarity);
    field("is_locked", is_locked);
    field("reset_on_prestige", reset_on_prestige);
    field("reset_progress_on_prestige", reset_progress_on_prestige);
    field("type", type);
    field.Optional("pattern", pattern);
    field.Optional("requirement", requirement);
    field("quest_requirements", quest_requirements._conditions);
    field("quest_phase_out", quest_phase_out._conditions);
    field("rewards", rewards._rewards_pair);

    // Steps that the short form can say are written in it, too.
    const Template* step_template = quest_step_data.empty() ? nullptr : quest_step_data.front().template_object;
    // The short form holds one template for all steps and no icon or auto_complete_step, so a
    // single step that differs in any of these sends the whole quest to the long form. A quest
    // without steps, as before reading, counts as not brief.
    const bool is_written_briefly =
        step_template && std::ranges::all_of(quest_step_data, [&](const auto& step) {
            return step.template_object == step_template && !step.icon && step.auto_complete_step;
        });
    std::vector<QuestStepData> none;
    std::vector<std::vector<QuestActionDataRequirement>> steps;
    if (is_written_briefly)
        for (const QuestStepData& step : quest_step_data)
            steps.push_back(step.quest_step_action_data_pairs);
    // Both sides of the choice are variables of one type, so the field gets quest_step_data itself
    // and not a copy, and reading can fill it. In the short form the empty list stands in, or the
    // steps would be stored twice.
    field("quest_step_data", is_written_briefly ? none : quest_step_data);
    field.Optional("step_template", step_template);
    field("steps", steps);
    // Turns short steps that were read into full ones: a template with two action lists gives two
    // steps, without icon and completing by themselves. When the long form is written, the list is
    // empty and nothing is added. The flag dates from before the fields were handled, which keeps
    // a brief quest from getting its steps again when written.
    if (!is_written_briefly)
        for (auto& actions : steps)
            quest_step_data.push_back({step_template, nullptr, true, std::move(actions)});
}

// --- Settings by type

void QuestTypeSettings::Fields(FieldList& field) {
    field("load_when_completed", load_when_completed);
    field("is_favoritable", is_favoritable);
}

// A type without settings of its own gets the default ones. The result is a reference into this
// asset, not a copy.
const QuestTypeSettings& SharedQuestTypeSettings::SettingsOf(QuestType type) const {
    const QuestTypeSettings* own = Value().Find(type);
    return own ? *own : _default_settings;
}

void SharedQuestTypeSettings::Fields(FieldList& field) {
    SharedDictionary::Fields(field);
    field("_default_settings", _default_settings);
}

ASSET_CLASS(QuestActionData);
ASSET_CLASS(QuestInfo);
ASSET_CLASS(SharedQuestTypeSettings);

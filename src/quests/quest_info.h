// Quests as the designer writes them. A quest is steps, one after the other; a step is actions, side by side; an action
// is a kind and what it counts:
//
//     "quest_08": {"class": "QuestInfo", "steps": [
//         [["action_have", "req_tulip_3", 1, "req_daisy_3", 1], ["action_weed", "req_flora_any", 2]],
//         [["action_wait", "req_seconds", 90]],
//     ]}
//
// Such steps go on by themselves. One that has an icon, or waits for the player, is written out in "quest_step_data".
#pragma once

#include <string>
#include <vector>

#include "economy/condition.h"
#include "economy/reward.h"
#include "persistence/records/quest_save_data.h"

class QuestManager;
class QuestPattern;
class Rarity;
class Template;

enum class QuestType { Standard, Daily, Research, Achievement };

// A kind of action: plant, merge, pay, wait.
class QuestActionData : public Asset {
public:
    const Template* template_object = nullptr;    // has the QuestAction
    TranslationData* translation_data = nullptr;  // most lines begin with it
    QuestActionDataType type = QuestActionDataType::Basic;

    std::string td_text() const;
    void Load(const QuestActionData& other);

    void Fields(FieldList& field) override;
};

// One action of a step. In a file: ["action_merge", "req_tulip_2", 1], with as many pairs as it counts.
struct QuestActionDataRequirement {
    QuestActionData* questStepActionData = nullptr;
    std::vector<RequirementCount> requirements;

    std::string GetOutputString() const;

    void Items(FieldList& item);
};

struct QuestStepData {
    const Template* template_object = nullptr;  // has the QuestStep
    Sprite* icon = nullptr;                     // in place of its first action's
    bool auto_complete_step = false;            // else the player confirms it, unless it is the last
    std::vector<QuestActionDataRequirement> quest_step_action_data_pairs;

    int num_actions() const { return int(quest_step_action_data_pairs.size()); }
    std::string GetOutputString() const;

    void Fields(FieldList& field);
};

// Files have it as a plain list.
struct QuestRequirements {
    std::vector<ConditionCount> _conditions;

    const std::vector<ConditionCount>& conditions() const { return _conditions; }
    bool AreMet() const;
    bool AnyMet(bool is_empty_return) const;
    // One for each condition. Gives back what ends them.
    std::vector<Callback<>> SetupTriggers(const Callback<>& on_triggered) const;
};

// For a rule that has to ask the manager.
class QuestRequirement : public Asset {
public:
    virtual bool CheckRequirementMet(QuestManager& quest_manager, Callback<bool> on_status_changed) const = 0;
};

class QuestInfo : public Asset {
public:
    std::string id;            // the asset's name; saves and events know the quest by it
    std::string display_name;  // where there is no translation; logs are sorted by it
    std::string translation_append;
    TranslationData* translation_data = nullptr;
    TranslationData* translation_data_append = nullptr;
    Rarity* rarity = nullptr;
    bool is_locked = false;
    bool reset_on_prestige = false;
    bool reset_progress_on_prestige = false;  // unless it waits to be collected
    QuestType type = QuestType::Standard;
    QuestPattern* pattern = nullptr;
    Requirement* requirement = nullptr;  // stands for this quest in conditions
    QuestRequirements quest_requirements;
    QuestRequirements quest_phase_out;  // any one of these keeps it from starting
    std::vector<QuestStepData> quest_step_data;
    Rewards rewards;

    bool is_daily() const { return type == QuestType::Daily; }
    int total_steps() const { return int(quest_step_data.size()); }
    std::string text_to_append() const;
    std::string td_display_name() const;
    bool text_is_right_to_left() const;

    bool RequirementsAreMet() const;
    void StartQuest() const;

    // For the designer's tools.
    void UpdateName() { id = name(); }
    void UpdateQuest(const Template* template_object, std::vector<QuestActionDataRequirement> action_pairs);
    void UpdateQuest(std::vector<QuestStepData> steps);
    std::vector<Requirement*> GetAllActionRequirementDatas() const;
    std::string GetOutputString() const;

    void Fields(FieldList& field) override;
};

struct QuestTypeSettings {
    bool load_when_completed = false;  // a finished quest shows its last step again
    bool is_favoritable = true;

    void Fields(FieldList& field);
};

class SharedQuestTypeSettings : public SharedDictionary<QuestType, QuestTypeSettings> {
public:
    QuestTypeSettings _default_settings;  // of the types that have no entry

    bool QuestTypeLoadsOnCompletion(QuestType type) const { return SettingsOf(type).load_when_completed; }
    bool QuestTypeIsFavoritable(QuestType type) const { return SettingsOf(type).is_favoritable; }

    void Fields(FieldList& field) override;

private:
    const QuestTypeSettings& SettingsOf(QuestType type) const;
};

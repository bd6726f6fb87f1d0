// Conditions: what must hold before a section, a skin or a quest opens. Features hold a ConditionCount and ask it:
//
//     if (unlock.IsMet())
//         Open();
//     else
//         _cancel = unlock.SetupTrigger({this, &Gate::Open});
#pragma once

#include <string>

#include "economy/requirement.h"

class QuestActionData;

// One rule about the game. It keeps nothing of a use, so one asset serves all requirements and counts at once. A
// requirement of another kind than it expects is never met, has no texts, and can't be waited for.
class Condition : public Asset {
public:
    std::string id;
    TranslationData* _td_action = nullptr;  // "Discover", "Build": most texts begin with it
    bool _display_in_ui = true;

    virtual std::string GetDescription(Requirement* requirement, float count) const;
    virtual Sprite* GetIcon(Requirement* requirement) const { return requirement ? requirement->Icon() : nullptr; }
    virtual bool IsMet(Requirement* requirement, float count) const;

    // Both give back what ends the wait, which may be empty and may run twice.
    // Calls once, at the first change after which it is met. Those that wait for a channel call at each raise.
    virtual Callback<> SetupTrigger(Requirement* requirement, float count, Callback<> on_triggered,
                                    Callback<> on_progress) const;
    // Calls whenever the progress may have moved.
    virtual Callback<> SetupListener(Requirement* requirement, float count, Callback<> on_progress) const;
    virtual bool DoIfMet(Requirement* requirement, float count, const Callback<>& on_met) const;

    virtual int Progress(Requirement* requirement, float count) const = 0;
    virtual int Goal(Requirement* requirement, float count) const;  // the count, without its fraction
    virtual float PercentageComplete(Requirement* requirement, float count) const;
    virtual std::string ProgressText(Requirement* requirement, float count) const;
    virtual bool HasDiscovered() const { return true; }
    bool ShouldDisplay() const { return _display_in_ui; }

    void Fields(FieldList& field) override;

protected:
    std::string action_text() const;
    // As it is told: there may be more than was asked for.
    int ProgressToGoal(Requirement* requirement, float count) const;
};

// A condition for so many of something. Without a condition it is met. In a file: ["condition_flora_count",
// "req_tulip_1", 3]
struct ConditionCount {
    Condition* condition = nullptr;
    Requirement* requirement = nullptr;
    float count = 1;

    bool IsValid() const { return condition; }
    bool IsMet() const;
    bool DoIfMet(const Callback<>& on_met) const;  // without a condition: true, and nothing is called
    // Ask IsMet first: most conditions that are met already say so only at their next change.
    Callback<> SetupTrigger(Callback<> on_triggered, Callback<> on_progress = {}) const;
    Callback<> SetupListener(Callback<> on_progress) const;

    std::string GetDescription() const;
    std::string ProgressText() const;
    int Progress() const;
    int Goal() const;
    Sprite* Icon() const;

    bool operator==(const ConditionCount&) const = default;
    void Items(FieldList& item);
};

struct ConditionRequirement {
    QuestActionData* questStepActionData = nullptr;

    void Fields(FieldList& field) { field.Optional("questStepActionData", questStepActionData); }
};

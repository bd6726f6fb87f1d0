// The actions of one step as rows: a picture, a bar, what is to be done, and a button for those that take a deposit.
#pragma once

#include <map>
#include <string>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/routine.h"
#include "persistence/records/quest_save_data.h"

class FillBar;
class GameEventData;
class ObjectPoolerUI;
class ToolTipHoldButton;

class QuestActionEntry : public Component {
public:
    Ref<ToolTipHoldButton> _tool_tip_hold_button;
    Ref<Image> _icon;
    Ref<FillBar> _fill_bar;
    Ref<Label> _status;
    Ref<Button> _button;
    GameEventData* _start_deposit = nullptr;
    float _frequency_of_interactability_checks = 2;  // seconds; no quest tells when the player has something to give
    NEEDS(_tool_tip_hold_button, _icon, _fill_bar, _status, _button, _start_deposit);

    void UpdateEntry(const std::string& id, int step_index, int action_index, const QuestActionState& action_state,
                     bool animated);

    bool IsAnimating() const;
    void DoAfterAllAnimationsAreFinished(const Callback<>& action);
    void ClearOnComplete();

protected:
    void Enabled() override;
    void Disabled() override { _check_for_interactable.Stop(); }

private:
    void UpdateInteractable();

    QuestActionState _quest_step_action_state;
    Routine _check_for_interactable;
};

class QuestActionEntries : public Component {
public:
    Ref<ObjectPoolerUI> _icon_pooler;  // of rows
    NEEDS(_icon_pooler);

    void Setup(const std::string& id, int step_index);
    void Reset();
    // Ignored for another quest or step.
    void UpdateEntry(const std::string& id, int step_index, int action_index, const QuestActionState& action_state);

    bool IsAnimating() const;
    // Once, when the last bar stands still. Never without rows.
    void DoAfterAllAnimationsAreFinished(const Callback<>& action);
    void ClearOnCompletes();

private:
    std::string _id;
    int _step_index = 0;
    std::map<int, Ref<QuestActionEntry>> _quest_action_entries;
};

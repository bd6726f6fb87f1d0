// The three ways in which a list shows a quest: a full row of the log, the card over the garden, and a plain line.
#pragma once

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/routine.h"
#include "engine/scene/tween.h"
#include "quests/panels/quest_log.h"

class FillBar;
class FloraLabelWithBackground;
class GameEvent;
class GameEventData;
class ToolTipHoldButton;

class FullQuestLogEntry : public QuestLogEntry {
public:
    Ref<FillBar> _step_progress_fill_bar;  // of the steps
    Ref<FillBar> _fill_bar;                // of the step that it has reached; may be none
    Ref<Image> _icon, _rarity_background, _favorited_icon;
    Ref<Label> _title, _step_progress;
    Ref<Button> _collect_button, _favorited_button;
    Ref<Label> _collect_button_text;
    std::vector<Ref<FloraLabelWithBackground>> _reward_displays;
    Color _fill_bar_in_progress_color, _fill_bar_completed_color;
    Ref<SceneObject> _step_progress_section, _daily_quest_label, _overlay_panel, _button_checkmark;
    Ref<ObjectPoolerUI> _text_pooler;  // of labels
    GameEvent* _show_research_management_panel = nullptr;
    TranslationData* _td_collect = nullptr;
    TranslationData* _td_advance_quest = nullptr;
    Ref<ToolTipHoldButton> _tool_tip_hold_button;
    NEEDS(_step_progress_fill_bar, _icon, _rarity_background, _favorited_icon, _title, _step_progress, _collect_button,
          _favorited_button, _collect_button_text, _step_progress_section, _daily_quest_label, _overlay_panel);
    NEEDS(_button_checkmark, _text_pooler, _show_research_management_panel, _td_collect, _td_advance_quest,
          _tool_tip_hold_button);

    void Setup(Quest& quest, bool invert_completed_overlay) override;
    void UpdateState(Quest& quest, bool animate) override;
    void UpdateStepState(const std::string& id, int step_index, const QuestStepState& state, bool animate) override;
    void UpdateStepActionState(const std::string& id, int step_index, int action_index, const QuestActionState& state,
                               bool animate) override;
    void UpdateFavoritedStatus(const std::string& id, bool status) override;

protected:
    void Created() override;

private:
    void UpdateCollectButton();
    std::string_view CollectButtonText() const;
    void HandleCollectButton();
    void ShowStatuses();

    Ref<Label> _step_action_status;          // of all actions together
    std::vector<std::string> _status_texts;  // by action
};

class IconQuestLogEntry : public QuestLogEntry {
public:
    Ref<FillBar> _fill_bar;
    Ref<Image> _icon;  // turns round to show the reward
    Ref<Image> _rarity_background;
    Ref<Label> _status;  // "3/5"
    Ref<Label> _title;
    Ref<ObjectPoolerUI> _text_pooler;  // of labels, one for each action
    Ref<Button> _button;
    GameEvent* _show_research_management = nullptr;
    GameEventData* _open_quest_log_to_entry = nullptr;
    Color _completed_color, _default_color;  // of the status
    Ref<CanvasGroupController> _quest_text_section;
    TranslationData* _td_quest = nullptr;  // tells in which direction texts run
    // Durations are seconds.
    float _full_status_text_animate_in_wait = 0.5f;
    float _full_status_text_animate_duration = 3.5f;
    float _status_text_punch = 0.75f;
    float _status_text_duration = 0.4f;
    float _status_text_elasticity = 0;
    int _status_text_vibrato = 0;
    float _icon_rotation_duration = 0.25f;
    Ease _icon_rotation_ease = Ease::kInOutCubic;
    bool _animate_quest_text = true;  // the texts show only for a while after each change
    bool _show_quest_log_on_click = true;
    bool _show_quest_log_on_collect = true;  // else a tap collects
    NEEDS(_fill_bar, _icon, _rarity_background, _status, _title, _text_pooler, _button, _show_research_management,
          _open_quest_log_to_entry, _quest_text_section, _td_quest);

    void Setup(Quest& quest, bool invert_completed_overlay) override;
    void UpdateState(Quest& quest, bool animate) override;
    void UpdateStepState(const std::string& id, int step_index, const QuestStepState& state, bool animate) override;
    void UpdateStepActionState(const std::string& id, int step_index, int action_index, const QuestActionState& state,
                               bool animate) override;

    bool IsCurrentlyAnimating() const override;
    void DoOnAnimationComplete(const Callback<>& action) override;

protected:
    void Created() override;
    void Enabled() override { AnimateIn(); }
    void Disabled() override;

private:
    void HandleTap();
    void AnimateIn();
    void AnimateOut();
    void AppendTextsForAWhile(Sequence& sequence);
    Routine AnimateStepChange();
    void ShowStep(int step_index, const QuestStepState& state, bool animate);
    void ShowLatestStep();
    void UpdateStatusText(int progress, int goal, bool animate);
    void ShowIcon();
    Tween TurnIcon(float degrees);
    void HandleAnimationEnded();

    Tween _status_text_animation, _visbility_animation, _icon_animation, _text_animation;
    Routine _step_change;
    int _progress = 0, _progress_goal = 0;  // as last animated
    Vec3 _starting_scale{1};
    Action<> _on_animation_complete;
    int _current_step_index = 0;  // that is shown
    int _latest_step_index = 0;   // that it has heard of
    std::vector<Ref<Label>> _step_action_statuses;
};

// In no scene: the game uses FullQuestLogEntry and IconQuestLogEntry.
class SimpleQuestLogEntry : public QuestLogEntry {
public:
    Ref<Button> _button;
    Ref<Label> _title, _status;
    NEEDS(_button, _title, _status);

    void UpdateState(Quest& quest, bool animate) override;
    void UpdateStepState(const std::string& id, int step_index, const QuestStepState& state, bool animate) override;
    void UpdateStepActionState(const std::string&, int, int, const QuestActionState&, bool) override {}

protected:
    void Created() override;
};

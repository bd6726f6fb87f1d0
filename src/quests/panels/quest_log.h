// Lists of quests: the log, and the card over the garden. What an entry looks like comes from the pool's template.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "quests/quest.h"

class CanvasGroupController;
class ObjectPoolerUI;
class ScrollView;

// Shows one quest. Updates of other quests are ignored.
class QuestLogEntry : public Component {
public:
    SharedQuestTypeSettings* _quest_type_settings = nullptr;
    NEEDS(_quest_type_settings);

    virtual void Setup(Quest& quest, bool invert_completed_overlay);
    void ShowStepAsStored();
    virtual void UpdateState(Quest& quest, bool animate) = 0;
    virtual void UpdateStepState(const std::string& id, int step_index, const QuestStepState& state, bool animate) = 0;
    virtual void UpdateStepActionState(const std::string& id, int step_index, int action_index,
                                       const QuestActionState& state, bool animate) = 0;
    virtual void UpdateFavoritedStatus(const std::string&, bool) {}

    virtual bool IsCurrentlyAnimating() const { return false; }
    virtual void DoOnAnimationComplete(const Callback<>& action) { action(); }

    bool is_favorited() const { return _quest && _quest->favorited(); }
    QuestState quest_state() const { return _quest ? _quest->state : QuestState::REQUIREMENTS_NOT_MET; }
    std::string_view quest_name() const { return _quest ? _quest->info->display_name : std::string_view(); }

protected:
    bool Shows(const std::string& id) const { return _quest && _quest->info->id == id; }

    std::shared_ptr<Quest> _quest;
    bool _invert_completed_overlay = false;
};

// It knows only the quests that it has heard of while it was enabled: it must be awake when the world starts.
class QuestLog : public Component {
public:
    Ref<ObjectPoolerUI> _object_pooler_ui;
    Ref<SceneObject> _empty_log_message;  // may be none
    Ref<CanvasGroupController> _canvas_group_controller;
    bool _hide_when_empty = false;
    bool _only_show_favorites = false;
    bool _show_inactive_quests = false;  // else only those that run or can be collected
    bool _sort_by_quest_state = false;
    bool _invert_completed_overlay = false;
    std::vector<QuestType> _included_types, _excluded_types;
    int _max_quests_to_show = 999;
    Ref<CanvasGroupController> _quest_slot_panel;     // goes together with the log; may be none
    std::vector<QuestState> _quest_state_sort_order;  // a state that is missing comes first
    Ref<ScrollView> _scroll_rect;                     // may be none
    Vec2 _open_to_entry_margin{0};
    NEEDS(_object_pooler_ui, _canvas_group_controller);

    // Takes a std::shared_ptr<Quest>.
    void OpenToEntry(const Payload& quest);
    // Of all entries.
    void SetActive(bool active);

    void UpdateQuestState(Quest& quest);
    void UpdateQuestStepState(const std::string& id, int step_index, const QuestStepState& state);
    void UpdateQuestStepActionState(const std::string& id, int step_index, int action_index,
                                    const QuestActionState& state);
    void UpdateFavoritedStatus(const std::string& id, bool status);

protected:
    void Enabled() override;
    void Disabled() override;
    void Started() override;

private:
    QuestLogEntry* EntryOf(const std::string& id) const;
    bool Lists(const Quest& quest) const { return _show_inactive_quests || quest.is_active(); }
    static bool IsVisible(const QuestLogEntry* entry);
    bool _quest_log_has_space() const;
    bool MayShow(const QuestLogEntry& entry) const { return !_only_show_favorites || entry.is_favorited(); }
    void CreateEntry(Quest& quest);
    void ReturnEntry(const std::string& id);
    void EnableNextHiddenEntry();
    void Sort();
    void CheckForEmpty();
    void HideQuestSlots();
    // None while nobody looks: a closed log shows the progress when it opens.
    QuestLogEntry* EntryToRedraw(const std::string& id);
    void CatchUp();

    OrderedMap<std::string, Ref<QuestLogEntry>> _quest_log;
    std::vector<Ref<QuestLogEntry>> _quest_log_display_order;
    bool _has_missed_progress = false;
};

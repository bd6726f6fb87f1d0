/*
 * Keeps a list of quest entries in step with the quest hub's events. A change of quest state
 * creates, redraws or gives back an entry, while step and action events only redraw one, and while
 * the canvas group is inactive they just set a flag that is honoured before the next show. One map
 * finds entries by quest id and one vector holds the same entries in display order, so both must
 * change together. Hidden entries stay in both, ready to take a place that falls free.
 */
#include "quests/panels/quest_log.h"

#include "engine/canvas/layout.h"
#include "engine/canvas/scroll_view.h"
#include "framework/game_events_manager.h"
#include "framework/scroll_rect_extensions.h"
#include "ui/panels/panels.h"

void QuestLogEntry::Setup(Quest& quest, bool invert_completed_overlay) {
    // Must be set before the updates below: ShowStepAsStored dereferences it, and Shows compares
    // ids with it. Sharing ownership keeps the quest alive as long as the entry holds it.
    _quest = quest.shared_from_this();
    _invert_completed_overlay = invert_completed_overlay;
    UpdateState(quest, false);
    ShowStepAsStored();
}

void QuestLogEntry::ShowStepAsStored() {
    const Quest& quest = *_quest;
    const bool is_over = quest.state == QuestState::CAN_FINISH || quest.state == QuestState::FINISHED;
    // A quest that is over shows its last step, so one with 3 steps shows index 2, whatever its
    // current index says.
    const int step = is_over ? quest.total_steps() - 1 : quest.current_quest_step_index();
    if (const QuestStepState* state = quest.GetQuestStepState(step))
        UpdateStepState(quest.info->id, step, *state, false);
}

// --- QuestLog

void QuestLog::Enabled() {
    QuestEvents& hub = *QuestHub();
    hub.on_quest_state_change.Add(this, &QuestLog::UpdateQuestState);
    hub.on_quest_step_state_change.Add(this, &QuestLog::UpdateQuestStepState);
    hub.on_quest_step_action_state_change.Add(this, &QuestLog::UpdateQuestStepActionState);
    hub.on_favorite_quest.Add(this, &QuestLog::UpdateFavoritedStatus);
    CheckForEmpty();
}

void QuestLog::Disabled() {
    if (QuestEvents* hub = QuestHub()) {
        hub->on_quest_state_change.Remove(this, &QuestLog::UpdateQuestState);
        hub->on_quest_step_state_change.Remove(this, &QuestLog::UpdateQuestStepState);
        hub->on_quest_step_action_state_change.Remove(this, &QuestLog::UpdateQuestStepActionState);
        hub->on_favorite_quest.Remove(this, &QuestLog::UpdateFavoritedStatus);
    }
}

void QuestLog::Started() {
    _canvas_group_controller->OnBeforeHide.Add(this, &QuestLog::HideQuestSlots);
    _canvas_group_controller->OnBeforeShow.Add(this, &QuestLog::CatchUp);
}

QuestLogEntry* QuestLog::EntryToRedraw(const std::string& id) {
    if (_canvas_group_controller->is_active())
        return EntryOf(id);
    // Set without looking up the id, so progress of an unlisted quest sets it too. The cost is one
    // needless redraw.
    _has_missed_progress = true;
    return nullptr;
}

void QuestLog::CatchUp() {
    // The flag is cleared as it is read. Entries redraw from the stored quest and without
    // animation, so many missed events cost one redraw.
    if (std::exchange(_has_missed_progress, false))
        for (const Ref<QuestLogEntry>& entry : _quest_log_display_order)
            entry->ShowStepAsStored();
}

void QuestLog::HideQuestSlots() {
    if (_quest_slot_panel)
        _quest_slot_panel->SetActive(false);
}

void QuestLog::OpenToEntry(const Payload& payload) {
    if (auto* quest = payload.As<std::shared_ptr<Quest>>(); quest && _scroll_rect) {
        const QuestLogEntry* entry = EntryOf((*quest)->info->id);
        // A quest without an entry leaves the log as it was, closed or open.
        if (!entry)
            return;
        _canvas_group_controller->Show();  // first: a list that opens goes to its top
        Layout::UpdateAll();
        ScrollRectExtensions::EnsureVisibility(*_scroll_rect, *Rectangle::Of(entry->object()), _open_to_entry_margin);
    } else {
        _canvas_group_controller->Show();
    }
}

// Passes over the favourites filter and _max_quests_to_show: true also shows entries that these
// kept hidden.
void QuestLog::SetActive(bool active) {
    for (const Ref<QuestLogEntry>& entry : _quest_log_display_order)
        entry->object().SetActive(active);
}

QuestLogEntry* QuestLog::EntryOf(const std::string& id) const {
    const Ref<QuestLogEntry>* entry = _quest_log.Find(id);
    return entry ? entry->get() : nullptr;
}

void QuestLog::UpdateQuestState(Quest& quest) {
    if (!IsOfQuestTypes(quest, _included_types, _excluded_types))
        return;
    if (QuestLogEntry* entry = EntryOf(quest.info->id)) {
        entry->UpdateState(quest, true);
        Sort();
        // The entry has just been told of the new state and may still be animating it, so it is
        // given back only afterwards; an entry that keeps the base class's behaviour goes at once.
        // The callback shares ownership of the quest, which must outlive the wait.
        if (!Lists(quest))
            entry->DoOnAnimationComplete({this, [this, over = quest.shared_from_this()] {
                                              if (!Lists(*over))  // it may have been started anew meanwhile
                                                  ReturnEntry(over->info->id);
                                          }});
    } else if (Lists(quest)) {
        CreateEntry(quest);
    }
    CheckForEmpty();
}

void QuestLog::UpdateQuestStepState(const std::string& id, int step_index, const QuestStepState& state) {
    if (QuestLogEntry* entry = EntryToRedraw(id))
        entry->UpdateStepState(id, step_index, state, true);
}

void QuestLog::UpdateQuestStepActionState(const std::string& id, int step_index, int action_index,
                                          const QuestActionState& state) {
    if (QuestLogEntry* entry = EntryToRedraw(id))
        entry->UpdateStepActionState(id, step_index, action_index, state, true);
}

void QuestLog::UpdateFavoritedStatus(const std::string& id, bool status) {
    QuestLogEntry* entry = EntryOf(id);
    if (!entry)
        return;
    entry->UpdateFavoritedStatus(id, status);
    if (!_only_show_favorites || status == IsVisible(entry))
        return;
    if (!status) {
        entry->object().SetActive(false);
        EnableNextHiddenEntry();
    } else if (_quest_log_has_space()) {
        // When the list is full, a new favourite stays hidden until another entry frees a place.
        entry->object().SetActive(true);
    }
}

bool QuestLog::IsVisible(const QuestLogEntry* entry) {
    return entry->object().active();
}

bool QuestLog::_quest_log_has_space() const {
    return std::ranges::count_if(_quest_log_display_order, [this](const Ref<QuestLogEntry>& entry) {
               return IsVisible(entry) && MayShow(*entry);
           }) < _max_quests_to_show;
}

void QuestLog::CreateEntry(Quest& quest) {
    auto* entry = _object_pooler_ui->Get<QuestLogEntry>();
    entry->Setup(quest, _invert_completed_overlay);
    // Asked before the entry joins the display order, so that it cannot count itself. With a
    // maximum of 3 and two others visible, 2 < 3 lets it show.
    entry->object().SetActive(MayShow(*entry) && _quest_log_has_space());
    _quest_log.Add(quest.info->id, entry);
    _quest_log_display_order.emplace_back(entry);
    // Finds the entry by its id, so it has to follow the insertion into the map.
    UpdateFavoritedStatus(quest.info->id, quest.favorited());
    Sort();
}

void QuestLog::ReturnEntry(const std::string& id) {
    QuestLogEntry* entry = EntryOf(id);
    if (!entry)
        return;
    // Read before the pool takes the object back. Only a visible entry frees a place for a hidden
    // one.
    const bool was_visible = IsVisible(entry);
    _object_pooler_ui->Return(&entry->object());
    _quest_log.Remove(id);
    std::erase(_quest_log_display_order, Ref(entry));
    CheckForEmpty();
    if (was_visible)
        EnableNextHiddenEntry();
}

void QuestLog::EnableNextHiddenEntry() {
    auto next = std::ranges::find_if(_quest_log_display_order, [this](const Ref<QuestLogEntry>& entry) {
        return !IsVisible(entry) && MayShow(*entry);
    });
    if (next == _quest_log_display_order.end() || !_quest_log_has_space())
        return;
    (*next)->object().SetActive(true);
    Sort();
}

void QuestLog::Sort() {
    if (!_sort_by_quest_state)
        return;
    // Sorts by the state's position in _quest_state_sort_order, then by name. The second state
    // listed gives 1 and a missing one -1, which puts it in front. Entries equal in both keep
    // their order.
    std::ranges::stable_sort(_quest_log_display_order, {}, [this](const Ref<QuestLogEntry>& entry) {
        auto listed = std::ranges::find(_quest_state_sort_order, entry->quest_state());
        return std::pair(listed == _quest_state_sort_order.end() ? -1 : listed - _quest_state_sort_order.begin(),
                         entry->quest_name());
    });
    int place = 0;
    for (const Ref<QuestLogEntry>& entry : _quest_log_display_order)
        entry->object().SetSiblingIndex(place++);
}

void QuestLog::CheckForEmpty() {
    // The two are equal just when the group is wrong: active with no entries, or inactive with
    // some. So the first entry opens such a log and the last one to go closes it.
    if (_hide_when_empty && _canvas_group_controller->is_active() == _quest_log.empty())
        _canvas_group_controller->SetActive(!_quest_log.empty());
    if (_empty_log_message)
        _empty_log_message->SetActive(_quest_log.empty());
}

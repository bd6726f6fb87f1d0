/*
 * Draws a quest in three forms: a full log row, an icon card and a plain line. They take the same
 * kinds of update and drop those for other quests through Shows. The row and the line write new
 * values straight away, while the card holds a later step back until its running animations end
 * and then turns the icon to reveal it. Taps go to QuestHub or raise an event to open a panel, and
 * _quest is read at the time of the tap. CAN_FINISH overrides step progress, so later step counts
 * do not undo what a quest ready to collect shows.
 */
#include "quests/panels/log_entries.h"

#include <numbers>
#include <sstream>

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "framework/event_channels.h"
#include "framework/game_events_manager.h"
#include "framework/kinds.h"
#include "quests/panels/quest_widgets.h"
#include "ui/messages/tooltips.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"
#include "ui/widgets/fill_bars.h"

namespace {

constexpr double kScaleSeconds = 0.25;

void ShowRarity(Image& background, const QuestInfo& quest) {
    background.object().SetActive(quest.rarity);
    if (quest.rarity)
        background.SetColor(quest.rarity->color);
}

// Null is allowed and hides the image.
void ShowSprite(Image& icon, const Sprite* sprite) {
    icon.SetSprite(sprite);
    icon.SetEnabled(sprite);
}

Label* TakeLabel(ObjectPoolerUI& pool) {
    auto* label = pool.Get<Label>();
    label->object().SetActive(true);
    return label;
}

// All six kinds would cover half the garden. Those that are still unknown go by one name.
std::string WhatIsLeft(const QuestActionState& action) {
    // Lines are matched to done_lines by their place in the full status, so the number also runs
    // on over lines that are left out. With the status A, B, B and only the first one done, the
    // result is a single B. Lines beyond done_lines count as open, and if nothing is open the
    // first line of the status stands in for the whole.
    std::vector<std::string> lines;
    std::istringstream all(action.status);
    size_t number = 0;
    for (std::string line; std::getline(all, line); ++number) {
        const bool is_done = number < action.done_lines.size() && action.done_lines[number];
        if (!is_done && !std::ranges::count(lines, line))
            lines.push_back(line);
    }
    return lines.empty() ? action.status.substr(0, action.status.find('\n')) : JoinTexts(lines, "\n", std::identity());
}

// The first letters of a text swell, and shrink again.
class LetterPunch final : public Motion {
public:
    LetterPunch(Label& label, int letters, float strength, int vibrato, float elasticity)
        : label_(label), letters_(letters), strength_(strength), swings_(vibrato + 1), elasticity_(elasticity) {}

    void Begin(bool) override {}
    void Show(double progress) override {
        // A sine of swings_ half waves, so the scale is back at 1 when progress reaches 1. With a
        // vibrato of 1 there are two half waves that fade with time: +0.75 at progress 0.25 and
        // -0.25 at 0.75, the latter multiplied by elasticity_. A vibrato of 0 leaves a single
        // swell that is not faded.
        const auto swing = float(std::sin(progress * swings_ * std::numbers::pi) * (1 - progress * (swings_ > 1)));
        for (int letter = 0; letter < std::min(letters_, label_.CountVisible()); ++letter)
            label_.SetLetterScale(letter, 1 + strength_ * swing * (swing < 0 ? elasticity_ : 1));
    }

private:
    Label& label_;
    int letters_;
    float strength_;
    int swings_;
    float elasticity_;
};

}  // namespace

// --- A row of the log

void FullQuestLogEntry::Created() {
    _collect_button->on_click.Add(this, &FullQuestLogEntry::HandleCollectButton);
    _favorited_button->on_click.Add(this, [this] {
        // The second tap of a double tap would take back what the first one did.
        if (!PointerEvents::IsDoubleTap())
            QuestHub()->FavoriteQuest(_quest->info->id, !is_favorited());
    });
}

void FullQuestLogEntry::Setup(Quest& quest, bool invert_completed_overlay) {
    QuestLogEntry::Setup(quest, invert_completed_overlay);
    _favorited_button->object().SetActive(_quest_type_settings->QuestTypeIsFavoritable(quest.info->type));
}

void FullQuestLogEntry::UpdateState(Quest& quest, bool) {
    if (!Shows(quest.info->id))
        return;
    const bool can_finish = quest.state == QuestState::CAN_FINISH, is_finished = quest.state == QuestState::FINISHED;
    _title->SetText(quest.info->td_display_name(), quest.info->text_is_right_to_left());
    _daily_quest_label->SetActive(quest.info->is_daily());
    const Color& color = can_finish ? _fill_bar_completed_color : _fill_bar_in_progress_color;
    _step_progress_fill_bar->SetColor(color, color);
    // The bar is filled here and left alone by UpdateStepState in this state, so the last step's
    // own count cannot lower it again.
    if (_fill_bar && can_finish)
        _fill_bar->SetFill(1, 1, false);
    ShowQuestRewards(*quest.info, _reward_displays);
    UpdateCollectButton();
    ShowRarity(*_rarity_background, *quest.info);
    _button_checkmark->SetActive(is_finished);
    _collect_button_text->object().SetActive(!is_finished);
    // Without inversion the overlay covers finished quests. With it, the overlay covers quests
    // still under way and is off both for those ready to collect, false != false, and for finished
    // ones, true != true.
    _overlay_panel->SetActive((_invert_completed_overlay && !can_finish) != is_finished);
}

void FullQuestLogEntry::UpdateStepState(const std::string& id, int step_index, const QuestStepState& state, bool) {
    if (!_quest)
        return Log::Warning(name() + " UpdateStepState - Null quest; returning", this);
    if (!Shows(id))
        return;
    _step_progress->SetText(Format("{0}/{1}", step_index + 1, _quest->total_steps()));
    _step_progress_fill_bar->SetFill(step_index + 1, _quest->total_steps(), true);
    _step_progress_section->SetActive(_quest->total_steps() != 1);
    // A step without actions leaves the bar, icon and status lines as they were.
    if (state.action_states->empty())
        return;
    // A goal of zero is raised to 1, so the bar is not given an empty range.
    if (_fill_bar && _quest->state != QuestState::CAN_FINISH)
        _fill_bar->SetFill(state.progress, std::max(state.progress_goal, 1), false);
    ShowSprite(*_icon, state.GetIcon());
    _status_texts.clear();
    for (const QuestActionState& action : *state.action_states)
        _status_texts.push_back(action.status);
    ShowStatuses();
    UpdateCollectButton();
}

void FullQuestLogEntry::UpdateStepActionState(const std::string& id, int, int action_index,
                                              const QuestActionState& state, bool) {
    if (!Shows(id))
        return;
    (size_t(action_index) < _status_texts.size() ? _status_texts[size_t(action_index)] : _status_texts.emplace_back()) =
        state.status;
    ShowStatuses();
}

void FullQuestLogEntry::ShowStatuses() {
    if (!_step_action_status)
        _step_action_status = TakeLabel(*_text_pooler);
    const std::string all = JoinTexts(_status_texts, "\n", std::identity());
    if (all == _step_action_status->text())
        return;
    _step_action_status->SetText(all);
    _tool_tip_hold_button->SetupHoldButton(_quest->info->td_display_name(), all);
}

void FullQuestLogEntry::UpdateFavoritedStatus(const std::string& id, bool status) {
    if (Shows(id))
        _favorited_icon->object().SetActive(status);
}

// The text, the button's state and HandleCollectButton rest on the same cases: a waiting step,
// research, and a quest ready to finish. Research can be pressed in whatever state the quest is,
// because its tap just opens a panel. A change to one of the three methods has to be matched in
// the others.
void FullQuestLogEntry::UpdateCollectButton() {
    _collect_button_text->SetText(CollectButtonText());
    _collect_button->SetInteractable(_quest->IsCurrentQuestStepWaitingForCompletion() ||
                                     _quest->info->type == QuestType::Research ||
                                     _quest->state == QuestState::CAN_FINISH);
}

std::string_view FullQuestLogEntry::CollectButtonText() const {
    if (_quest->IsCurrentQuestStepWaitingForCompletion())
        return _td_advance_quest->text;
    if (_quest->info->type == QuestType::Research)
        return _quest->IsCurrentQuestStepStateDone() ? _td_advance_quest->text : std::string_view(">");
    return _quest->state == QuestState::FINISHED ? std::string_view("--") : _td_collect->text;
}

void FullQuestLogEntry::HandleCollectButton() {
    if (_quest->IsCurrentQuestStepWaitingForCompletion())
        QuestHub()->CompleteQuestStep(_quest->info->id);
    else if (_quest->info->type == QuestType::Research)
        _show_research_management_panel->Raise(name());
    else if (_quest->state == QuestState::CAN_FINISH)
        QuestHub()->FinishQuest(_quest->info->id);
    UpdateCollectButton();
}

// --- The card

void IconQuestLogEntry::Created() {
    // Taken before AnimateIn or AnimateOut can bring the scale to 0, since AnimateIn grows back to
    // this size.
    _starting_scale = object().local_scale();
    _button->on_click.Add(this, &IconQuestLogEntry::HandleTap);
}

void IconQuestLogEntry::Disabled() {
    if (_step_change.IsRunning())
        _current_step_index = _latest_step_index;  // its next update shows it without ado
    _step_change.Stop();
    _text_animation.Kill();
}

void IconQuestLogEntry::Setup(Quest& quest, bool invert_completed_overlay) {
    _progress = _progress_goal = _current_step_index = 0;
    // A turn killed halfway would leave the icon at an angle, so the rotation is put back as well.
    _icon_animation.Kill();
    _icon->object().SetLocalRotation(kNoRotation);
    QuestLogEntry::Setup(quest, invert_completed_overlay);
}

void IconQuestLogEntry::HandleTap() {
    const bool can_finish = _quest->state == QuestState::CAN_FINISH;
    if (can_finish && !_show_quest_log_on_collect) {
        // The card starts to shrink before the hub is asked; if the state is still CAN_FINISH
        // afterwards, AnimateIn replaces the shrinking.
        AnimateOut();
        QuestHub()->FinishQuest(_quest->info->id);
        if (_quest->state == QuestState::CAN_FINISH)  // there was no room for the rewards
            AnimateIn();
    } else if (can_finish || _show_quest_log_on_click) {
        if (_quest->info->type == QuestType::Research)
            _show_research_management->Raise(name());
        else
            _open_quest_log_to_entry->Raise(name(), _quest);
    }
}

void IconQuestLogEntry::UpdateState(Quest& quest, bool animate) {
    if (!Shows(quest.info->id))
        return;
    // A quest that is back at its first step would otherwise keep the old, higher index, and its
    // next steps would count as already shown and appear without the turn.
    if (quest.state == QuestState::IN_PROGRESS && quest.current_quest_step_index() == 0)
        _current_step_index = 0;
    const bool can_finish = quest.state == QuestState::CAN_FINISH;
    _status->SetColor(can_finish ? _completed_color : _default_color);
    if (can_finish && animate) {
        _icon_animation.Kill();
        // At 90 degrees the icon stands edge-on, so the picture is swapped while it can't be seen.
        _icon_animation = Sequence().Append(TurnIcon(90)).Call(this, &IconQuestLogEntry::ShowIcon).Append(TurnIcon(0));
    }
    ShowRarity(*_rarity_background, *quest.info);
}

void IconQuestLogEntry::UpdateStepState(const std::string& id, int step_index, const QuestStepState& state,
                                        bool animate) {
    if (!Shows(id))
        return;
    _latest_step_index = step_index;
    // Updates of the step on show, or an earlier one, are drawn at once. For a later step one
    // routine runs at a time and looks up _latest_step_index when it swaps: if steps 2 and 3 both
    // come in while step 1 waits for its bar, a single turn goes straight to 3.
    if (step_index <= _current_step_index || !animate || !working())
        ShowStep(step_index, state, animate);
    else if (!_step_change.IsRunning())
        _step_change = StartRoutine(AnimateStepChange());
}

Routine IconQuestLogEntry::AnimateStepChange() {
    co_await Wait::Until([this] { return !IsCurrentlyAnimating() && !_fill_bar->IsAnimating(); });
    _icon_animation.Kill();
    _icon_animation = TurnIcon(90);
    co_await Wait::Seconds(_icon_rotation_duration);
    // Drawn unanimated, which makes ShowStep change the picture even if the turn still counts as
    // playing.
    ShowLatestStep();
    _icon_animation.Kill();
    _icon_animation = TurnIcon(0);
    if (_animate_quest_text) {
        Sequence texts;
        AppendTextsForAWhile(texts);
        _text_animation.Kill();
        _text_animation = texts;
    }
}

void IconQuestLogEntry::ShowLatestStep() {
    if (const QuestStepState* state = _quest->GetQuestStepState(_latest_step_index))
        ShowStep(_latest_step_index, *state, false);
}

void IconQuestLogEntry::ShowStep(int step_index, const QuestStepState& state, bool animate) {
    // Set first, because ShowIcon and UpdateStepActionState below go by it.
    _current_step_index = step_index;
    const QuestActionStates& actions = *state.action_states;
    const bool is_timer = actions.size() == 1 && actions[0].type == QuestActionDataType::Timer;
    // What a quest has counted may be gone again before the player collects.
    const int progress = _quest->state == QuestState::CAN_FINISH ? state.progress_goal : state.progress;
    UpdateStatusText(progress, state.progress_goal, animate && !is_timer);
    _title->SetText(_quest->info->td_display_name(), _td_quest->is_right_to_left);
    _fill_bar->SetFill(progress, std::max(state.progress_goal, 1), animate);
    // During a turn an animated update leaves the picture alone; the turn swaps it edge-on.
    if (!_icon_animation.IsPlaying() || !animate)
        ShowIcon();
    // Keeps one label for one action. A surplus label goes back to the pool before pop_back drops
    // the pointer to it.
    for (; _step_action_statuses.size() > actions.size(); _step_action_statuses.pop_back())
        _text_pooler->Return(&_step_action_statuses.back()->object());
    while (_step_action_statuses.size() < actions.size())
        _step_action_statuses.emplace_back(TakeLabel(*_text_pooler));
    for (size_t i = 0; i < actions.size(); ++i)
        UpdateStepActionState(_quest->info->id, step_index, int(i), actions[i], animate);
}

void IconQuestLogEntry::UpdateStepActionState(const std::string& id, int step_index, int action_index,
                                              const QuestActionState& state, bool) {
    // A later step that still waits for its turn is ignored here; its lines come when ShowStep
    // draws it.
    if (Shows(id) && step_index == _current_step_index && size_t(action_index) < _step_action_statuses.size())
        _step_action_statuses[size_t(action_index)]->SetText(WhatIsLeft(state), _td_quest->is_right_to_left);
}

void IconQuestLogEntry::ShowIcon() {
    const bool shows_reward = _quest->state == QuestState::CAN_FINISH;
    const QuestStepState* step = _quest->GetQuestStepState(_current_step_index);
    ShowSprite(*_icon, shows_reward || !step ? _quest->info->rewards.GetIcon() : step->GetIcon());
    _icon->SetColor(shows_reward && _quest->info->type == QuestType::Research ? Color{0, 0, 0} : Color());
}

Tween IconQuestLogEntry::TurnIcon(float degrees) {
    return Tweens::LocalEuler(_icon->object(), {0, degrees, 0}, _icon_rotation_duration).Eased(_icon_rotation_ease);
}

void IconQuestLogEntry::UpdateStatusText(int progress, int goal, bool animate) {
    progress = std::min(progress, goal);
    const std::string text = Format("{0}/{1}", progress, goal);
    if (text == _status->text())
        return;
    _status_text_animation.Kill();
    _status->SetText(text);
    // No punch will run, so waiting callbacks are released here instead of by its OnComplete.
    if (!animate || !_status->working() || progress <= 0 || goal <= 0 ||
        (progress == _progress && goal == _progress_goal))
        return HandleAnimationEnded();
    _progress = progress;
    _progress_goal = goal;
    // The position of the slash is the number of digits before it: 2 for 10/25, so the punch moves
    // the count and not the goal.
    auto punch = std::make_unique<LetterPunch>(*_status, int(text.find('/')), _status_text_punch, _status_text_vibrato,
                                               _status_text_elasticity);
    _status_text_animation = NewTween(*_status, std::move(punch), _status_text_duration)
                                 .OnComplete(this, &IconQuestLogEntry::HandleAnimationEnded);
}

void IconQuestLogEntry::AnimateIn() {
    _visbility_animation.Kill();
    object().SetLocalScale(0);
    Sequence entrance;
    entrance.Append(Tweens::Scale(object(), _starting_scale, kScaleSeconds).Eased(Ease::kInOutCubic));
    entrance.Append(Tweens::PunchScale(object(), Vec3(0.1f), kScaleSeconds, 0, 0).Eased(Ease::kInOutCubic));
    if (_animate_quest_text)
        AppendTextsForAWhile(entrance);
    else
        _quest_text_section->SetActive(true);
    // With _animate_quest_text the sequence includes the time the text is on show, so
    // IsCurrentlyAnimating stays true and a step change waits until the text is gone.
    _visbility_animation = entrance.OnComplete(this, &IconQuestLogEntry::HandleAnimationEnded);
}

void IconQuestLogEntry::AppendTextsForAWhile(Sequence& sequence) {
    sequence.Interval(_full_status_text_animate_in_wait)
        .Call(_quest_text_section.get(), &CanvasGroupController::SetActiveFromInspector, true)
        .Interval(_full_status_text_animate_duration)
        .Call(_quest_text_section.get(), &CanvasGroupController::SetActiveFromInspector, false);
}

void IconQuestLogEntry::AnimateOut() {
    _visbility_animation.Kill();
    if (_animate_quest_text)
        _quest_text_section->SetActive(false);
    _visbility_animation = Tweens::Scale(object(), 0, kScaleSeconds)
                               .Eased(Ease::kInOutCubic)
                               .OnComplete(this, &IconQuestLogEntry::HandleAnimationEnded);
}

bool IconQuestLogEntry::IsCurrentlyAnimating() const {
    return _visbility_animation.IsPlaying() || _status_text_animation.IsPlaying();
}

// Added before the check, so a card at rest runs it at once.
void IconQuestLogEntry::DoOnAnimationComplete(const Callback<>& action) {
    _on_animation_complete.Add(action);
    HandleAnimationEnded();
}

void IconQuestLogEntry::HandleAnimationEnded() {
    // The list is emptied before it runs, so a callback added meanwhile lands in the new list and
    // the old ones run once.
    if (!IsCurrentlyAnimating())
        std::exchange(_on_animation_complete, {}).Run();
}

// --- A plain line

void SimpleQuestLogEntry::Created() {
    // Relies on UpdateState, which enables the button for CAN_FINISH alone.
    _button->on_click.Add(this, [this] { QuestHub()->FinishQuest(_quest->info->id); });
}

void SimpleQuestLogEntry::UpdateState(Quest& quest, bool) {
    if (!Shows(quest.info->id))
        return;
    if (quest.state == QuestState::CAN_FINISH)
        _status->SetText("Completed");
    _button->SetInteractable(quest.state == QuestState::CAN_FINISH);
}

void SimpleQuestLogEntry::UpdateStepState(const std::string& id, int step_index, const QuestStepState& state, bool) {
    if (!Shows(id))
        return;
    _title->SetText(Format("{0} ({1}/{2})", _quest->info->td_display_name(), step_index + 1, _quest->total_steps()));
    // Keeps the word set by UpdateState from being overwritten by a later step update.
    if (_quest->state != QuestState::CAN_FINISH)
        _status->SetText(state.status);
}

/*
 * Draws the week of daily quests and keeps it current by listening to DailyQuestHub and QuestHub.
 * Setup hands a widget its shared quest data, and later events make it read that same data again.
 * Tiles recognise their day by pointer or index, run a minute countdown for the day that opens
 * next and pause it while hidden. The reward box picks one day, or the whole week once its days
 * are collected, and sends claims to the hub, relying on hub events for the redraw. The dot
 * combines pending rewards with errands in open slots into one shown or hidden state.
 */
#include "quests/daily/week_widgets.h"

#include <algorithm>

#include "engine/canvas/canvas_tweens.h"
#include "engine/render/sprite.h"
#include "framework/game_events_manager.h"
#include "framework/number_display.h"
#include "framework/routines.h"
#include "quests/daily/slots.h"
#include "quests/panels/quest_widgets.h"
#include "services/server_time.h"
#include "texts/common.h"
#include "ui/messages/alerts.h"
#include "ui/texts/durations.h"
#include "ui/texts/translations.h"
#include "ui/widgets/buttons.h"
#include "ui/widgets/fill_bars.h"
#include "ui/widgets/indicators.h"
#include "ui/widgets/touch_helpers.h"

using enum DailyQuestState;

// The interval comes before the call, so the first tick falls a full minute after the start. A
// caller that needs the text at once has to write it itself, as SetupForState does before it
// starts the countdown.
Tween EveryMinute(Callback<> tick) {
    return Sequence().Interval(60).Call(std::move(tick)).Loops(kEndless);
}

std::string TimeUntil(DateTime moment, const ServerTime& server_time) {
    // Whole minutes, since it is written anew each minute.
    const double minutes = std::max(std::floor((moment - server_time.Value()).TotalMinutes()), 1.0);
    // Rounding down happens before this choice, so 59.9 minutes gives 59 and the short form, while
    // 60 goes to DurationText. A moment already past comes out as 1 minute, not as zero or a
    // negative number.
    return minutes < 60 ? Format("{0}{1}", minutes, td_unit_minutes->text)
                        : DurationText(TimeSpan::FromMinutes(minutes));
}

// --- A day

void DailyQuestDaySection::Started() {
    DailyQuestHub()->on_daily_quest_day_state_change.Add(this, &DailyQuestDaySection::OnDailyQuestDayStateChange);
    DailyQuestHub()->on_advance_daily_quest_day.Add(this, &DailyQuestDaySection::OnAdvanceDailyQuestDay);
}

void DailyQuestDaySection::Setup(const std::shared_ptr<DailyQuestData>& day, int index) {
    // Both fields must be set before the last call below, which ignores a day that is not the
    // stored one and fills the bar by comparing the index.
    _daily_quest_data = day;
    _index = index;
    _reward_icon->SetEnabled(!day->daily_reward_loot.empty());
    if (_reward_icon->enabled())
        _reward_icon->SetSprite(day->daily_reward_loot.front().GetIcon());
    _label_text->SetText(day->settings->translated_name());
    SetClick(*_button, this, &DailyQuestDaySection::Alert);
    OnDailyQuestDayStateChange(day);
}

// A state with no entry of its own falls back to the first look, so the list needs at least one
// entry; at(0) throws on an empty one.
const DailyQuestDaySectionSettings& DailyQuestDaySection::LookOf(DailyQuestState state) const {
    const auto look = std::ranges::find(_day_settings, state, &DailyQuestDaySectionSettings::state);
    return look == _day_settings.end() ? _day_settings.at(0) : *look;
}

void DailyQuestDaySection::SetupForState(DailyQuestState state) {
    const DailyQuestDaySectionSettings& look = LookOf(state);
    _background->SetColor(look.background);
    _overlay->SetEnabled(look.overlay_is_active);
    _overlay->SetAlpha(look.overlay_alpha);
    _fill_bar_text->SetColor(look.fill_bar_text_color);
    _label_text->SetColor(look.label_color);
    _progress_icon->SetSprite(look.progress_icon);

    const bool shows_icon = state == Collected || state == Locked;
    _progress_icon->object().SetActive(shows_icon);
    _fill_bar_text->object().SetActive(!shows_icon);
    _fill_bar_text->SetText(GetFillBarText(*_daily_quest_data));
    _progress_fill_bar->object().SetActive(state == Active || state == Completed);
    _timer_icon->object().SetActive(state == NextToOpen);
    AnimateTimerText(state == NextToOpen);
    // The scale is animated only when a visible tile changes state. The stored state must be
    // overwritten after this comparison, or it would find no difference.
    if (_active && state != _current_daily_quest_state)
        AnimatedSetup(*_daily_quest_data);
    _current_daily_quest_state = state;
}

void DailyQuestDaySection::OnDailyQuestDayStateChange(const std::shared_ptr<DailyQuestData>& day) {
    if (day != _daily_quest_data)
        return;
    SetupForState(day->state);
    OnAdvanceDailyQuestDay(_index);
}

void DailyQuestDaySection::OnAdvanceDailyQuestDay(int index) {
    if (!_daily_quest_data || index != _index)
        return;
    _progress_fill_bar->SetFill(_daily_quest_data->quests_completed, _daily_quest_data->quests_required, true);
    _fill_bar_text->SetText(GetFillBarText(*_daily_quest_data));
}

std::string DailyQuestDaySection::GetFillBarText(const DailyQuestData& day) const {
    if (day.state == Active)
        return Format("{0}/{1}", day.quests_completed, day.quests_required);
    // Once the unlock time has passed the text goes blank until a change of state arrives, because
    // TimeUntil would otherwise stay at one minute.
    const bool is_ahead = day.state == NextToOpen && day.unlock_time_utc > _server_date_time->Value();
    return is_ahead ? TimeUntil(day.unlock_time_utc, *_server_date_time) : "";
}

void DailyQuestDaySection::AnimateTimerText(bool on) {
    // A countdown that is already there is kept, so a repeated NextToOpen does not restart its
    // minute.
    if (on && _text_animation.IsAlive())
        return;
    _text_animation.Kill();
    if (!on)
        return;
    _text_animation = EveryMinute(
        {this, [this] { Tweens::Type(*_fill_bar_text, GetFillBarText(*_daily_quest_data), _animation_duration); }});
    // The tile may be set up while it is hidden; the countdown then waits for SetActive to play
    // it.
    if (!_active)
        _text_animation.Pause();
}

void DailyQuestDaySection::SetActive(bool active) {
    // The flag is stored even when no day has been set up yet, so a tile shown early remembers
    // that it is visible and its later Setup can animate.
    if (std::exchange(_active, active) == active || !_daily_quest_data)
        return;
    _timer_icon->SetActive(active);
    if (!active) {
        _text_animation.Pause();
        return;
    }
    // Taking over the state first keeps SetupForState from seeing a change and starting its own
    // scale animation, which would compete with AnimateIn.
    _current_daily_quest_state = _daily_quest_data->state;
    SetupForState(_current_daily_quest_state);  // its time has gone on
    _text_animation.Play();
    AnimateIn();
}

void DailyQuestDaySection::AnimateIn() {
    object().SetLocalScale(0.0f);
    // The delay grows with the index: at a duration of 0.25 seconds, tile 0 has no delay and tile
    // 4 waits 0.25 * 4 / 5 = 0.2 seconds. The state is read when the delay ends, so the tile grows
    // to the scale that is right by then.
    RoutineHelpers::DoAfterDelay(this, _animation_duration * float(_index) / 5,
                                 [this] { AnimatedSetup(*_daily_quest_data); });
}

void DailyQuestDaySection::AnimatedSetup(const DailyQuestData& day) {
    const float scale = LookOf(day.state).scale_modifier;
    // The three parts add up to one _animation_duration. With a scale of 1.2 the tile grows to
    // 1.2, overshoots to 1.32 and settles at 1.2.
    Sequence()
        .Append(Tweens::Scale(object(), scale, 0.75 * _animation_duration))
        .Append(Tweens::Scale(object(), 1.1f * scale, 0.125 * _animation_duration))
        .Append(Tweens::Scale(object(), scale, 0.125 * _animation_duration));
    _tap_release_animator->SetDefaultScale(Vec3(scale));
}

void DailyQuestDaySection::Alert() {
    const DailyQuestState state = _current_daily_quest_state;
    AlertSystem::Show(*(state == Completed    ? _td_dq_collect_reward
                        : state == Collected  ? _td_dq_reward_already_collected
                        : state == NextToOpen ? _td_dq_wait_for_unlock
                                              : _td_dq_complete_all_quests));
}

void DailyQuestDaySectionsPanel::Setup(const WeeklyQuestData& week) {
    // Tiles and days are paired by position up to the end of the shorter list; a tile left over
    // keeps what it had.
    for (size_t index = 0; index < _days.size() && index < week.daily_quest_data.size(); ++index)
        _days[index]->Setup(week.daily_quest_data[index], int(index));
}

void DailyQuestDaySectionsPanel::SetActive(bool active) {
    if (std::exchange(_active, active) != active)
        for (DailyQuestDaySection* day : _days)
            day->SetActive(active);
}

// --- The reward

void DailyQuestRewardSection::Started() {
    DailyQuestEvents& hub = *DailyQuestHub();
    hub.on_daily_quest_day_state_change.Add(this, &DailyQuestRewardSection::OnDailyQuestDayStateChange);
    hub.on_weekly_quest_data_state_change.Add(this, &DailyQuestRewardSection::OnWeeklyQuestStateChange);
    hub.on_advance_daily_quest_day.Add(this, &DailyQuestRewardSection::OnAdvanceDailyQuest);
}

void DailyQuestRewardSection::Setup(const std::shared_ptr<WeeklyQuestData>& week) {
    _weekly_data = week;
    if (week->AreAllDaysCollected())
        SetupWeeklyReward(*week);
    else
        DetermineAndSetupDailyReward();
}

// If no day is active, completed or next to open, the box keeps its former content.
void DailyQuestRewardSection::DetermineAndSetupDailyReward() {
    if (auto day = _weekly_data->FirstDay({Active, Completed}))
        SetupDailyReward(day);
    else if (auto next = _weekly_data->FirstDay({NextToOpen}))
        SetupDailyReward(next);
}

void DailyQuestRewardSection::SetupDailyReward(std::shared_ptr<DailyQuestData> day) {
    // The bar is animated only when the same day is drawn again; the figures of another day are
    // set at once. The comparison therefore has to come before _current_day_data is replaced at
    // the end.
    ShowProgress(day->quests_completed, day->quests_required, day == _current_day_data);
    _header_text->SetText(_td_daily_rewards->text + " " + day->settings->translated_name());
    ShowReward(day->daily_reward_loot, day->state == Completed, day->state == Collected);
    SetClick(*_button, this, &DailyQuestRewardSection::ClaimDailyReward);
    _current_day_data = std::move(day);
}

void DailyQuestRewardSection::SetupWeeklyReward(const WeeklyQuestData& week) {
    // With no current day, OnAdvanceDailyQuest leaves the full 7/7 bar alone.
    _current_day_data = nullptr;
    ShowProgress(7, 7, false);
    _header_text->SetText(_td_weekly_reward->text);
    ShowReward(week.GetPrize(), week.state == WeeklyQuestState::Completed, week.loot_claimed());
    SetClick(*_button, this, &DailyQuestRewardSection::ClaimWeeklyReward);
}

void DailyQuestRewardSection::ShowProgress(int done, int of, bool animate) {
    _progress_towards_reward->SetFill(done, of, animate);
    _progress_towards_reward_text->SetText(Format("{0}/{1}", done, of));
}

void DailyQuestRewardSection::ShowReward(const std::vector<Loot>& reward, bool can_collect, bool is_collected) {
    _button->SetInteractable(can_collect);
    _button_text->SetText((is_collected ? _td_collected : _td_collect)->text);
    _check_mark->object().SetActive(is_collected);
    // Runs over the slots, not the loot: a slot without loot is hidden, which clears leftovers of
    // a longer reward, and loot beyond the last slot is not shown.
    for (size_t index = 0; index < _rewards.size(); ++index) {
        _rewards[index]->object().SetActive(index < reward.size());
        if (index >= reward.size())
            continue;
        const Loot& loot = reward[index];
        // Two purses are shown as the gold that is in them.
        const std::string& coin = loot.data()->floating_combat_sprite_override;
        _rewards[index]->Setup(coin.empty() ? loot.GetIcon() : Sprites::Find(coin),
                               DisplayNumberConverter::ConvertNumber(loot.data()->GetWorth(loot.count()), 10));
    }
}

// A new day must not push aside a reward that still waits, and the last one collected stays until there is more to do.
void DailyQuestRewardSection::OnDailyQuestDayStateChange(const std::shared_ptr<DailyQuestData>& day) {
    if (!_weekly_data)
        return;
    // With day 1 completed and day 2 just active, FirstDay still returns day 1. Once day 1 is
    // collected and day 2 is merely next to open, only a change to the day on show redraws the
    // box.
    if (auto earliest = _weekly_data->FirstDay({Active, Completed}))
        SetupDailyReward(earliest);
    else if (_weekly_data->AreAllDaysCollected())
        SetupWeeklyReward(*_weekly_data);
    else if (day == _current_day_data)
        SetupDailyReward(day);
}

void DailyQuestRewardSection::OnWeeklyQuestStateChange(const std::shared_ptr<WeeklyQuestData>& week) {
    if (week == _weekly_data && (week->state == WeeklyQuestState::Completed || week->loot_claimed()))
        Setup(week);
}

// The index is not needed: the figures are read again from the day on show, so an advance on
// another day redraws the same numbers.
void DailyQuestRewardSection::OnAdvanceDailyQuest(int) {
    if (_current_day_data)
        ShowProgress(_current_day_data->quests_completed, _current_day_data->quests_required, true);
}

void DailyQuestRewardSection::ClaimDailyReward() {
    if (_current_day_data && _current_day_data->state == Completed)
        DailyQuestHub()->CollectRewardForDailyQuestDay(int(_current_day_data->index));
}

void DailyQuestRewardSection::ClaimWeeklyReward() {
    if (!_weekly_data->loot_claimed())
        DailyQuestHub()->CollectRewardForWeeklyQuests();
}

// --- The dot

void DailyQuestNotificationDot::Started() {
    using Self = DailyQuestNotificationDot;
    QuestHub()->on_quest_state_change.Add(this, &Self::CheckForQuestState);
    QuestHub()->on_quest_step_state_change.Add(this, &Self::CheckForQuestStepState);
    DailyQuestHub()->on_daily_quest_day_state_change.Add(this, &Self::CheckForDailyQuestDayState);
    DailyQuestHub()->on_weekly_quest_data_state_change.Add(this, &Self::CheckForWeeklyQuestState);
    // IsUnlocked is part of the dot's condition, so an unlocking slot has to trigger a new look.
    // Slots added to the list after this point are not listened to.
    for (QuestSlot* slot : _quest_slots->value)
        slot->on_unlocked.Add(this, &Self::UpdateDot);
}

void DailyQuestNotificationDot::CheckForQuestState(Quest& quest) {
    if (!quest.info->is_daily())
        return;
    // Removed first and added back if it still matters, so a quest is in the list at most once
    // however often its state is reported.
    std::erase(_quests_requiring_notification, &quest);
    if (QuestNotificationDot::QuestRequiresNotification(quest))
        _quests_requiring_notification.push_back(&quest);
    UpdateDot();
}

void DailyQuestNotificationDot::CheckForQuestStepState(const std::string& id, int, const QuestStepState& step) {
    if (!QuestNotificationDot::StepMatters(step, _quests_requiring_notification))
        return;
    if (Quest* quest = _quest_map->GetQuestById(id))
        CheckForQuestState(*quest);
}

void DailyQuestNotificationDot::CheckForWeeklyQuestState(const std::shared_ptr<WeeklyQuestData>& week) {
    _has_week = week->state != WeeklyQuestState::NeedsToHitServer;
    CheckForPendingReward();
}

void DailyQuestNotificationDot::CheckForPendingReward() {
    const WeeklyQuestData& week = *_weekly_quest_data->Value();
    _reward_pending_collection = week.state == WeeklyQuestState::Completed || week.FirstDay({Completed});
    UpdateDot();
}

// Errands outlast a prestige, but are out of reach until the board stands again and their slot is open.
bool DailyQuestNotificationDot::HasErrandToCollect() const {
    const auto waits = [this](const QuestSlot* slot) {
        return std::ranges::count(_quests_requiring_notification, slot->quest()) > 0 && slot->IsUnlocked();
    };
    return std::ranges::any_of(_quest_slots->value, waits) &&
           _quest_slots->_daily_quest_settings->unlock_condition.IsMet();
}

void DailyQuestNotificationDot::UpdateDot() {
    // Without a week a pending reward is not enough, while an errand still shows if
    // _leads_to_story is set.
    const bool shows =
        (_has_week && _reward_pending_collection) || ((_has_week || _leads_to_story) && HasErrandToCollect());
    if (shows != _canvas_group_controller->is_active())
        _canvas_group_controller->SetActive(shows);
}

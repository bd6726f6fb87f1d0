// What shows of the week: a tile for each day, the box with the next reward, and a dot when there is something to
// collect.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/tween.h"
#include "quests/daily/week.h"

class CanvasGroupController;
class FillBar;
class ImageTextPairing;
class Quest;
class ServerTime;
class SharedQuestMap;
class SharedQuestSlots;
class TapReleaseAnimator;
class TimerIcon;

// Calls once a minute, while it plays.
Tween EveryMinute(Callback<> tick);
// "5h 20m", and never less than a second.
std::string TimeUntil(DateTime moment, const ServerTime& server_time);

// How a tile looks in one state.
struct DailyQuestDaySectionSettings {
    DailyQuestState state = DailyQuestState::Active;
    Color background;
    float scale_modifier = 1;
    Color label_color, fill_bar_text_color;
    bool overlay_is_active = false;
    float overlay_alpha = 0;
    const Sprite* progress_icon = nullptr;
};

class DailyQuestDaySection : public Component {
public:
    ServerTime* _server_date_time = nullptr;
    Ref<Image> _background, _reward_icon, _progress_icon, _overlay;
    Ref<Label> _fill_bar_text, _label_text;
    Ref<FillBar> _progress_fill_bar;
    Ref<Button> _button;
    Ref<TimerIcon> _timer_icon;
    Ref<TapReleaseAnimator> _tap_release_animator;
    float _animation_duration = 0.25f;                        // seconds
    std::vector<DailyQuestDaySectionSettings> _day_settings;  // for each state
    TranslationData* _td_dq_complete_all_quests = nullptr;
    TranslationData* _td_dq_reward_already_collected = nullptr;
    TranslationData* _td_dq_collect_reward = nullptr;
    TranslationData* _td_dq_wait_for_unlock = nullptr;
    NEEDS(_server_date_time, _background, _reward_icon, _progress_icon, _overlay, _fill_bar_text, _label_text,
          _progress_fill_bar, _button, _timer_icon, _tap_release_animator, _td_dq_complete_all_quests,
          _td_dq_reward_already_collected, _td_dq_collect_reward, _td_dq_wait_for_unlock);

    void Setup(const std::shared_ptr<DailyQuestData>& day, int index);
    void SetupForState(DailyQuestState state);
    // It pops up, a little after the one before it.
    void SetActive(bool active);
    void AnimateIn();
    void AnimatedSetup(const DailyQuestData& day);
    void AnimateTimerText(bool on);
    std::string GetFillBarText(const DailyQuestData& day) const;
    // Says what the day is waiting for.
    void Alert();

protected:
    void Started() override;

private:
    const DailyQuestDaySectionSettings& LookOf(DailyQuestState state) const;
    void OnDailyQuestDayStateChange(const std::shared_ptr<DailyQuestData>& day);
    void OnAdvanceDailyQuestDay(int index);

    DailyQuestState _current_daily_quest_state = DailyQuestState::Locked;
    std::shared_ptr<DailyQuestData> _daily_quest_data;
    int _index = 0;
    bool _active = false;
    Tween _text_animation;
};

class DailyQuestDaySectionsPanel : public Component {
public:
    std::vector<Ref<DailyQuestDaySection>> _days;
    NEEDS(_days);

    void Setup(const WeeklyQuestData& week);
    void SetActive(bool active);

private:
    bool _active = false;
};

// Shows the earliest day that has something to do or to collect, and in the end the week.
class DailyQuestRewardSection : public Component {
public:
    Ref<FillBar> _progress_towards_reward;
    Ref<Label> _progress_towards_reward_text, _button_text, _header_text;
    Ref<Image> _check_mark;
    Ref<Button> _button;
    std::vector<Ref<ImageTextPairing>> _rewards;
    TranslationData* _td_collect = nullptr;
    TranslationData* _td_collected = nullptr;
    TranslationData* _td_weekly_reward = nullptr;
    TranslationData* _td_daily_rewards = nullptr;
    NEEDS(_progress_towards_reward, _progress_towards_reward_text, _button_text, _header_text, _check_mark, _button,
          _rewards, _td_collect, _td_collected, _td_weekly_reward, _td_daily_rewards);

    void Setup(const std::shared_ptr<WeeklyQuestData>& week);
    void DetermineAndSetupDailyReward();
    void SetupDailyReward(std::shared_ptr<DailyQuestData> day);
    void SetupWeeklyReward(const WeeklyQuestData& week);
    // Both only ask the calendar, and show what has come of it.
    void ClaimDailyReward();
    void ClaimWeeklyReward();

protected:
    void Started() override;

private:
    void ShowProgress(int done, int of, bool animate);
    void ShowReward(const std::vector<Loot>& reward, bool can_collect, bool is_collected);
    void OnDailyQuestDayStateChange(const std::shared_ptr<DailyQuestData>& day);
    void OnWeeklyQuestStateChange(const std::shared_ptr<WeeklyQuestData>& week);
    void OnAdvanceDailyQuest(int index);

    std::shared_ptr<WeeklyQuestData> _weekly_data;
    std::shared_ptr<DailyQuestData> _current_day_data;  // none while it shows the week
};

class DailyQuestNotificationDot : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    SharedQuestMap* _quest_map = nullptr;
    SharedWeeklyQuestData* _weekly_quest_data = nullptr;
    SharedQuestSlots* _quest_slots = nullptr;
    bool _leads_to_story = false;  // which shows the errands also while there is no week
    NEEDS(_canvas_group_controller, _quest_map, _weekly_quest_data, _quest_slots);

protected:
    void Started() override;

private:
    void CheckForQuestState(Quest& quest);
    void CheckForQuestStepState(const std::string& id, int, const QuestStepState&);
    void CheckForDailyQuestDayState(const std::shared_ptr<DailyQuestData>&) { CheckForPendingReward(); }
    void CheckForWeeklyQuestState(const std::shared_ptr<WeeklyQuestData>& week);
    void CheckForPendingReward();
    bool HasErrandToCollect() const;
    void UpdateDot();

    std::vector<const Quest*> _quests_requiring_notification;
    bool _reward_pending_collection = false;
    bool _has_week = false;
};

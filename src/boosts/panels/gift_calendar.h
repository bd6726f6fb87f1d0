// The screen with the calendar of gifts, which also keeps track of whose turn it is. All worlds share one calendar.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/core/date_time.h"
#include "engine/scene/routine.h"

class BoostDailyReward;
class BoostDailyRewardCalendarManager;
class CanvasGroupController;
class GameEventString;
class ObjectPoolerUI;
class SharedBool;
class TranslationData;
class UserDataPersistentContainer;

// One day.
class BoostDailyRewardPanel : public Component {
public:
    Ref<Button> _button;
    Ref<Image> _background_image, _icon;
    Ref<Label> _title, _subtitle_text, _count_text;
    const Sprite *_inactive_sprite = nullptr, *_collected_sprite = nullptr;
    const Sprite *_focused_sprite = nullptr, *_highlighted_sprite = nullptr;  // it is next; and its time has come
    Ref<SceneObject> _collected_game_object;
    TranslationData* _td_available = nullptr;
    NEEDS(_button, _background_image, _icon, _title, _subtitle_text, _count_text, _collected_game_object,
          _td_available);

    void Setup(BoostDailyReward* daily_reward, Callback<BoostDailyReward*> on_click,
               std::function<bool(BoostDailyReward*)> can_click);
    void LoadContent();
    void UpdateContent();
    void UpdateActive(bool is_active, bool collected, bool collectable);
    void SetCollectable(bool active);
    // What stands behind the day's name.
    void UpdateCollectibleText(const std::string& text);
    void HandleClick();

protected:
    void Started() override { _button->on_click.Add(this, &BoostDailyRewardPanel::HandleClick); }

private:
    BoostDailyReward* _daily_reward = nullptr;
    std::function<bool(BoostDailyReward*)> _can_click;
    Callback<BoostDailyReward*> _on_click;
    bool _is_active = false, _collected = false, _collectable = false;
};

class BoostDailyRewardManager : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<ObjectPoolerUI> _object_pooler_ui;
    UserDataPersistentContainer* _user_data_persistent = nullptr;
    BoostDailyRewardCalendarManager* _bdr_calendar_manager = nullptr;
    SharedBool* _daily_reward_is_available = nullptr;
    GameEventString* _daily_reward_interaction = nullptr;
    Ref<SceneObject> _refresh_calendar_panel;  // shows when all gifts are taken
    Ref<Button> _refresh_calendar_button;
    TranslationData *_td_menu_title_inventory = nullptr, *_td_out_of_space = nullptr;
    NEEDS(_canvas_group_controller, _object_pooler_ui, _user_data_persistent, _bdr_calendar_manager,
          _daily_reward_is_available, _daily_reward_interaction, _refresh_calendar_panel, _refresh_calendar_button,
          _td_menu_title_inventory, _td_out_of_space);

    void Load();
    void Save();

    // These only keep the days up to date: the screen comes and goes with its controller.
    void Show() { SetActive(true); }
    void Hide() { _countdown.Stop(); }
    void SetActive(bool active);

    // Tells the player when his bag is too full.
    bool CanCollectLoot(BoostDailyReward* daily_reward) const;
    void HandleClick(BoostDailyReward* daily_reward);
    // The next calendar begins.
    void IncrementCalendar();
    // For developers: the wait is over.
    void GetNextDailyReward();

protected:
    void Started() override;
    void Destroyed() override;

private:
    // None when all are taken.
    BoostDailyReward* current() const;
    TimeSpan wait_for_current() const;
    bool is_due() const { return _daily_reward_time_available <= Clock::UtcNow(); }
    bool IsCollected(const BoostDailyReward* reward) const;

    void Setup();
    void UpdateRewardIsAvailable();
    void LoadContent();
    void UpdateContent();
    void StartCountdown();
    Routine CountDown();

    std::string _curr_calendar_key;
    int _curr_calendar_index = 0;
    std::vector<BoostDailyReward*> _boost_daily_rewards;
    size_t _daily_reward_index = 0;
    DateTime _daily_reward_time_available = Clock::UtcNow();
    bool _is_setup = false;
    bool _is_loaded = false;  // the days are laid out
    std::vector<Ref<BoostDailyRewardPanel>> _daily_reward_panels;
    Routine _availability_timer, _countdown;
};

// What the notice board shows: the days of the week, the next reward, the slots, and how long all that still lasts.
#pragma once

#include <memory>
#include <string>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/tween.h"

class BuildingGameEventDataButton;
class CanvasGroupController;
class DailyQuestBuildingController;
class DailyQuestDaySectionsPanel;
class DailyQuestRewardSection;
class DailyQuestSettings;
class DailyQuestSlots;
class GameEventData;
class ServerTime;
class SharedDailyQuestBuildingController;
class SharedWeeklyQuestData;
class TranslationData;
struct WeeklyQuestData;

class DailyQuestPanel : public Component {
public:
    Ref<DailyQuestDaySectionsPanel> _daily_quest_day_sections_panel;
    Ref<DailyQuestSlots> _daily_quest_slots;
    Ref<DailyQuestRewardSection> _daily_quest_reward_section;
    Ref<SceneObject> _refresh_panel;  // asks for the server
    Ref<SceneObject> _middle_section, _unlock_panel;
    Ref<Label> _weekly_reset_text, _no_quests_text, _unlock_text;
    Ref<CanvasGroupController> _canvas_group_controller;
    ServerTime* _server_date_time = nullptr;
    Ref<Button> _move_button;
    Ref<BuildingGameEventDataButton> _building_info_button;
    GameEventData* _move_building = nullptr;
    TranslationData* _td_week_resets_in = nullptr;
    TranslationData* _td_new_day_in = nullptr;
    SharedWeeklyQuestData* _shared_weekly_quest_data = nullptr;
    SharedDailyQuestBuildingController* _shared_daily_quest_building_controller = nullptr;
    DailyQuestSettings* _daily_quest_setings = nullptr;
    NEEDS(_daily_quest_day_sections_panel, _daily_quest_slots, _daily_quest_reward_section, _refresh_panel,
          _middle_section, _unlock_panel, _weekly_reset_text, _no_quests_text, _unlock_text, _canvas_group_controller,
          _server_date_time, _move_button, _building_info_button, _move_building, _td_week_resets_in, _td_new_day_in,
          _shared_weekly_quest_data, _shared_daily_quest_building_controller, _daily_quest_setings);

    // Once for each week.
    void Setup(const std::shared_ptr<WeeklyQuestData>& week);
    void UpdateForState(const std::shared_ptr<WeeklyQuestData>& week);
    // In the place of the slots, while no day is open.
    void DetermineNoQuestText();
    void SetActive(bool active);
    void AnimateTimerText(bool on);
    void SetupButtons();
    void Move();

    std::string GetTimeUntilReset() const;
    std::string GetTimeUntilDayReset() const;  // empty when no day is left

protected:
    void Started() override;

private:
    // Without one, a note asks for the server.
    void ShowWeek(bool has_days);
    std::string ResetText() const;
    std::string WaitText() const;

    bool _setup = false;
    bool _active = false;
    Tween _text_animation;
    std::shared_ptr<WeeklyQuestData> _current_weekly_quest_data;
    Ref<DailyQuestBuildingController> _daily_quest_building_controller;
};

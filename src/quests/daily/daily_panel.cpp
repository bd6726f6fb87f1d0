/*
 * Shows the shared week on the notice board and follows the changes that the hub announces. A
 * change of the week goes to Setup, which fills the parts once for each week, and to
 * UpdateForState, which chooses what is visible. Opening and closing the board leads to SetActive,
 * which wakes or rests the days, the slots and the running time texts. _setup tells whether a week
 * has been shown yet, and _active whether the parts are awake.
 */
#include "quests/daily/daily_panel.h"

#include "buildings/buildable_object.h"
#include "buildings/panels/building_info.h"
#include "engine/canvas/canvas_tweens.h"
#include "framework/game_events_manager.h"
#include "quests/daily/slot_rows.h"
#include "quests/daily/slots.h"
#include "quests/daily/week_widgets.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"
#include "ui/widgets/buttons.h"

using enum DailyQuestState;

void DailyQuestPanel::Started() {
    DailyQuestEvents& hub = *DailyQuestHub();
    hub.on_weekly_quest_data_state_change.Add(this, &DailyQuestPanel::Setup);
    hub.on_weekly_quest_data_state_change.Add(this, &DailyQuestPanel::UpdateForState);
    hub.on_daily_quest_day_state_change.Add(this, [this](DailyQuestEvents::Day) { DetermineNoQuestText(); });
    for (QuestSlot* slot : _daily_quest_slots->_shared_quest_slots->value)
        slot->on_cleared.Add(this, &DailyQuestPanel::DetermineNoQuestText);
    // Not sooner: the days and the reward must have started, to hear of the week.
    _canvas_group_controller->OnBeforeShow.Add(this, [this] {
        // As long as no week has been set up, the board opens with the note that asks for the
        // server.
        if (!_setup)
            ShowWeek(false);
    });
    _canvas_group_controller->OnAfterSetActive.Add(this, &DailyQuestPanel::SetActive);
    SetClick(*_move_button, this, &DailyQuestPanel::Move);
}

void DailyQuestPanel::Setup(const std::shared_ptr<WeeklyQuestData>& week) {
    // A mere change of state brings the same identifier and must not build the parts again. _setup
    // is asked first, because there is no current week to compare with before the first one.
    if (week->state == WeeklyQuestState::NeedsToHitServer ||
        (_setup && week->GetUniqueIdentifier() == _current_weekly_quest_data->GetUniqueIdentifier()))
        return;
    _current_weekly_quest_data = week;
    ShowWeek(true);  // first, or its days would sleep through their entrance
    _weekly_reset_text->SetText(ResetText());
    _daily_quest_day_sections_panel->Setup(*week);
    _daily_quest_reward_section->Setup(week);
    _daily_quest_slots->Setup();
    // While the board is closed, the animation is made but paused at once; SetActive lets it run.
    AnimateTimerText(true);
    DetermineNoQuestText();
    _setup = true;
}

void DailyQuestPanel::ShowWeek(bool has_days) {
    _daily_quest_day_sections_panel->object().SetActive(has_days);
    _middle_section->SetActive(has_days);
    _daily_quest_slots->object().SetActive(has_days);
    _refresh_panel->SetActive(!has_days);
}

// ShowWeek must come before SetActive, which reads from the object of the days whether they are
// awake.
void DailyQuestPanel::UpdateForState(const std::shared_ptr<WeeklyQuestData>& week) {
    ShowWeek(week->state != WeeklyQuestState::NeedsToHitServer);
    const bool is_locked = week->state == WeeklyQuestState::Locked;
    _unlock_panel->SetActive(is_locked);
    if (is_locked)
        _unlock_text->SetText(_daily_quest_setings->unlock_condition.GetDescription());
    DetermineNoQuestText();
    SetActive(_canvas_group_controller->is_active());  // a week may come or go while it is open
}

void DailyQuestPanel::DetermineNoQuestText() {
    const WeeklyQuestData& week = *_shared_weekly_quest_data->Value();
    // True between two days, when the open ones are done and the next has yet to come, and also
    // after the last day of the week.
    const bool waits = week.state != WeeklyQuestState::NeedsToHitServer && !week.FirstDay({Active, OpenAndInactive});
    _no_quests_text->object().SetActive(waits);
    if (waits)
        _no_quests_text->SetText(WaitText());
    // An errand from before a prestige comes back with its slot, whatever the day is.
    const auto holds_errand = [](const QuestSlot* slot) { return slot->occupied() && slot->IsUnlocked(); };
    _daily_quest_slots->Hide(waits &&
                             std::ranges::none_of(_daily_quest_slots->_shared_quest_slots->value, holds_errand));
}

void DailyQuestPanel::SetActive(bool active) {
    // The building may appear later than this panel, so it is looked up again until it is there.
    // Without it, neither the buttons nor the highlight can work.
    if (!_daily_quest_building_controller)
        _daily_quest_building_controller = _shared_daily_quest_building_controller->Value();
    if (!_daily_quest_building_controller)
        return;
    SetupButtons();  // they work without a week, too
    // While the week waits for the server, its days are asleep.
    active &= _daily_quest_day_sections_panel->object().active();
    // The exchange stores the new value and returns the old one, so repeated calls with the same
    // value end here. Before the setup it isn't reached, and _active stays as it was.
    if (!_setup || std::exchange(_active, active) == active)
        return;
    _daily_quest_building_controller->ShowHighlight(active, false, true);
    _daily_quest_day_sections_panel->SetActive(active);
    if (active) {
        _weekly_reset_text->SetText(ResetText());  // time has gone on
        DetermineNoQuestText();
        if (_current_weekly_quest_data->state == WeeklyQuestState::Completed)
            _daily_quest_reward_section->Setup(_current_weekly_quest_data);  // he may have bought one of its skins
        _daily_quest_slots->OnShow();
        _text_animation.Play();
    } else {
        // The slots stop their countdowns and the text its animation, as nobody sees them now.
        // Opening the board sets the texts anew.
        _daily_quest_slots->OnHide();
        _text_animation.Pause();
    }
}

void DailyQuestPanel::SetupButtons() {
    _building_info_button->Setup(_daily_quest_building_controller->building_data);
}

void DailyQuestPanel::Move() {
    _canvas_group_controller->SetActive(false);  // first, or it would take the mover's outline off
    _move_building->Raise(name(), _daily_quest_building_controller.get());
}

// --- Times

void DailyQuestPanel::AnimateTimerText(bool on) {
    if (on && _text_animation.IsAlive())
        return;
    _text_animation.Kill();
    if (!on)
        return;
    _text_animation = EveryMinute({this, [this] {
                                       Tweens::Type(*_weekly_reset_text, ResetText(), 0.25);
                                       if (_no_quests_text->object().active())
                                           Tweens::Type(*_no_quests_text, WaitText(), 0.25);
                                   }});
    if (!_active)
        _text_animation.Pause();
}

std::string DailyQuestPanel::GetTimeUntilReset() const {
    return TimeUntil(_shared_weekly_quest_data->Value()->reset_time_utc.date, *_server_date_time);
}

// Reads the shared week, so that a day that has just opened is no longer counted as the next.
std::string DailyQuestPanel::GetTimeUntilDayReset() const {
    const auto next = _shared_weekly_quest_data->Value()->FirstDay({NextToOpen});
    return next ? TimeUntil(next->unlock_time_utc, *_server_date_time) : "";
}

std::string DailyQuestPanel::ResetText() const {
    return _td_week_resets_in->text + " " + GetTimeUntilReset();
}

// When no day is next to open, the wait is for the new week, and the text for the reset takes its
// place.
std::string DailyQuestPanel::WaitText() const {
    const std::string time = GetTimeUntilDayReset();
    return time.empty() ? ResetText() : _td_new_day_in->text + " " + time;
}

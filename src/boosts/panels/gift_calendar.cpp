/*
 * Runs a calendar of gifts that are taken one after another, each after a wait. Load reads which
 * calendar is in use, and Setup finds the first gift not yet taken and the time it falls due; that
 * index and that time drive the rest. A click on a day passes through the panel to the manager,
 * which hands out the loot, moves the index on and saves. The shared flag for an available gift
 * has its own timer and so works with the screen closed, while the countdown runs for the open
 * screen.
 */
#include "boosts/panels/gift_calendar.h"

#include "boosts/dates.h"
#include "boosts/gifts.h"
#include "framework/event_channels.h"
#include "framework/object_pools.h"
#include "persistence/save_containers.h"
#include "ui/messages/tooltips.h"
#include "ui/texts/translations.h"

namespace {

constexpr const char* kCalendar = "daily_calendar_key";
constexpr const char* kCalendarIndex = "daily_calendar_index_key";
constexpr const char* kTimeAvailable = "daily_reward_time_available";

}  // namespace

// --- A day

void BoostDailyRewardPanel::Setup(BoostDailyReward* daily_reward, Callback<BoostDailyReward*> on_click,
                                  std::function<bool(BoostDailyReward*)> can_click) {
    _daily_reward = daily_reward;
    _on_click = std::move(on_click);
    _can_click = std::move(can_click);
    LoadContent();
}

void BoostDailyRewardPanel::LoadContent() {
    const Loot& loot = _daily_reward->loot;
    // The direction of writing is taken from another translated text, as the title comes as a
    // plain string.
    _title->SetText(_daily_reward->translated_title(), _td_available->is_right_to_left);
    _count_text->SetText(Format("x{0:N0}", loot.count()));
    _icon->SetSprite(loot.GetIcon());
    UpdateCollectibleText("");
    UpdateContent();
}

void BoostDailyRewardPanel::UpdateContent() {
    const Sprite* current = _collectable ? _highlighted_sprite : _focused_sprite;
    // Taken beats current, and current beats waiting. Among the current day's sprites, the
    // highlighted one means that it can be taken now.
    _background_image->SetSprite(_collected ? _collected_sprite : _is_active ? current : _inactive_sprite);
    _button->SetInteractable(_is_active && !_collected);
    _collected_game_object->SetActive(_collected);
}

void BoostDailyRewardPanel::UpdateActive(bool is_active, bool collected, bool collectable) {
    _is_active = is_active;
    _collected = collected;
    _collectable = collectable;
    UpdateContent();
}

void BoostDailyRewardPanel::SetCollectable(bool active) {
    _collectable = active;
    UpdateContent();
    // Switching it off leaves the subtitle as it stands; callers that want it bare pass an empty
    // text themselves.
    if (active)
        UpdateCollectibleText(_td_available->text);
}

void BoostDailyRewardPanel::UpdateCollectibleText(const std::string& text) {
    // A subtitle "Day 3" with the text "05:12:09" becomes "Day 3 - 05:12:09"; an empty text leaves
    // out the dash.
    _subtitle_text->SetText(_daily_reward->translated_sub_title() + (text.empty() ? "" : " - " + text),
                            _td_available->is_right_to_left);
}

void BoostDailyRewardPanel::HandleClick() {
    // The manager tests for room again in its own HandleClick. When there is none the click ends
    // here, so the player is told once.
    if (_can_click(_daily_reward))
        _on_click(_daily_reward);
}

// --- Whose turn it is

void BoostDailyRewardManager::Started() {
    _user_data_persistent->data->IsLoaded({this, &BoostDailyRewardManager::Load});
    _canvas_group_controller->OnBeforeShow.Add(this, &BoostDailyRewardManager::Show);
    _canvas_group_controller->OnBeforeHide.Add(this, &BoostDailyRewardManager::Hide);
    _refresh_calendar_button->on_click.Add(this, &BoostDailyRewardManager::IncrementCalendar);
}

void BoostDailyRewardManager::Destroyed() {
    if (!_canvas_group_controller)
        return;
    _canvas_group_controller->OnBeforeShow.Remove(this, &BoostDailyRewardManager::Show);
    _canvas_group_controller->OnBeforeHide.Remove(this, &BoostDailyRewardManager::Hide);
}

BoostDailyReward* BoostDailyRewardManager::current() const {
    // An index equal to the number of gifts means that all are taken.
    return _daily_reward_index < _boost_daily_rewards.size() ? _boost_daily_rewards[_daily_reward_index] : nullptr;
}

TimeSpan BoostDailyRewardManager::wait_for_current() const {
    return current() ? current()->GetTimeSpan() : TimeSpan();
}

bool BoostDailyRewardManager::IsCollected(const BoostDailyReward* reward) const {
    return _user_data_persistent->data->bools.Get(reward->key);
}

void BoostDailyRewardManager::Load() {
    const UserDataPersistent& saved = *_user_data_persistent->data;
    _curr_calendar_key = saved.strings.Get(kCalendar, _bdr_calendar_manager->intro_calendar_key());
    _curr_calendar_index = saved.ints.Get(kCalendarIndex);
    _boost_daily_rewards = _bdr_calendar_manager->Load(_curr_calendar_key);
    Setup();
}

// The marks for taken gifts are not written here: HandleClick and IncrementCalendar set them
// directly.
void BoostDailyRewardManager::Save() {
    UserDataPersistent& saved = *_user_data_persistent->data;
    saved.dates.Set(kTimeAvailable, _daily_reward_time_available);
    saved.strings.Set(kCalendar, _curr_calendar_key);
    saved.ints.Set(kCalendarIndex, _curr_calendar_index);
}

void BoostDailyRewardManager::Setup() {
    // On a first load this leaves _is_setup false, and SetActive then lays out no days.
    if (_boost_daily_rewards.empty())
        return;
    // Stops at the first gift without a mark: with the first two taken, the index is 2. The index
    // itself is never saved but found again from the marks.
    for (_daily_reward_index = 0; current() && IsCollected(current());)
        ++_daily_reward_index;
    auto& dates = _user_data_persistent->data->dates;
    // Without a saved date, the wait for the first gift begins now.
    const DateTime first = Clock::UtcNow() + _boost_daily_rewards.front()->GetTimeSpan();
    _daily_reward_time_available = Believable(dates.Get(kTimeAvailable, first), wait_for_current());
    // Stored at once, or the first wait would begin anew with each load until a gift was taken.
    dates.Set(kTimeAvailable, _daily_reward_time_available);
    UpdateRewardIsAvailable();
    _is_setup = true;
}

void BoostDailyRewardManager::UpdateRewardIsAvailable() {
    _refresh_calendar_panel->SetActive(!current());
    if (!current())  // a new week can begin
        return _daily_reward_is_available->SetValue(true);
    _availability_timer.Stop();
    _daily_reward_is_available->SetValue(is_due());
    // Sets just the shared flag; the look of the day is left to CountDown.
    if (!is_due())
        _availability_timer =
            DoAfterDate(*this, _daily_reward_time_available, [this] { _daily_reward_is_available->SetValue(true); });
}

bool BoostDailyRewardManager::CanCollectLoot(BoostDailyReward* daily_reward) const {
    const Loot& loot = daily_reward->loot;
    if (loot.CanCollectLoot())
        return true;
    ToolTipSystem::ShowWithDelayShort(Format("{0} ({1})", _td_out_of_space->text, loot.NumInventorySpaceRequired()),
                                      _td_menu_title_inventory->text);
    return false;
}

void BoostDailyRewardManager::HandleClick(BoostDailyReward* daily_reward) {
    if (!is_due())
        return Log::Warning(name() + " HandleClick: Daily Reward not available yet", this);
    if (!CanCollectLoot(daily_reward))
        return;
    _daily_reward_interaction->Raise(name(), "collected_" + daily_reward->key);
    daily_reward->loot.CollectLoot();
    _user_data_persistent->data->bools.Set(daily_reward->key, true);
    // Has to move on before the next line, which asks for the wait of the gift that is now
    // current. If that is 24 hours and this one is taken at 9:00, the next is due at 9:00
    // tomorrow, however long this one lay ready. After the last gift the wait is zero.
    ++_daily_reward_index;
    _daily_reward_time_available = Clock::UtcNow() + wait_for_current();
    Save();
    UpdateContent();
    UpdateRewardIsAvailable();
    // Must follow UpdateContent, which blanks the subtitles and would wipe out the time just
    // written.
    StartCountdown();
}

void BoostDailyRewardManager::IncrementCalendar() {
    // A later calendar may use the same keys, and its gifts would then count as taken.
    for (const BoostDailyReward* reward : _boost_daily_rewards)
        _user_data_persistent->data->bools.Set(reward->key, false);
    // Added as a double, so that the sum itself cannot overflow an int.
    _curr_calendar_index = ToInt(_curr_calendar_index + 1.0);
    _curr_calendar_key = _bdr_calendar_manager->GetNewCalendar(_curr_calendar_index)->key();
    Save();
    // Save has just written the old calendar's date, so the removal must come after it. Setup then
    // finds no date and starts the first gift's wait. Save in turn must precede Load, which reads
    // the new key and index back.
    _user_data_persistent->data->dates.Remove(kTimeAvailable);
    Load();
    // Called directly, as SetActive would skip it once days have been laid out.
    LoadContent();
    UpdateContent();
    StartCountdown();
}

void BoostDailyRewardManager::GetNextDailyReward() {
    if (!current())
        return;
    // Kept in memory and not saved here. A running countdown notices it at its next second.
    _daily_reward_time_available = Clock::UtcNow();
    UpdateRewardIsAvailable();
}

// --- The screen

void BoostDailyRewardManager::SetActive(bool active) {
    if (!active)
        return Hide();
    if (_is_setup && !_is_loaded)
        LoadContent();
    UpdateContent();
    StartCountdown();
}

void BoostDailyRewardManager::LoadContent() {
    // The old panels go back first, so that the loop below can use them again.
    _object_pooler_ui->ReturnAll();
    _daily_reward_panels.clear();
    for (BoostDailyReward* reward : _boost_daily_rewards) {
        auto& day = *_object_pooler_ui->Get<BoostDailyRewardPanel>();
        day.Setup(reward, {this, &BoostDailyRewardManager::HandleClick},
                  [this](BoostDailyReward* tapped) { return CanCollectLoot(tapped); });
        day.object().SetName(reward->key);
        // Panels from the pool may stand in any order; moving each to the end puts them in the
        // order of the calendar.
        day.object().MoveToEnd();
        day.object().SetActive(true);
        _daily_reward_panels.emplace_back(day);
    }
    _is_loaded = true;
}

void BoostDailyRewardManager::UpdateContent() {
    for (size_t i = 0; i < _daily_reward_panels.size(); ++i) {
        const bool is_current = i == _daily_reward_index;
        // Panels and gifts share their indexes, because LoadContent adds one panel for each gift.
        _daily_reward_panels[i]->UpdateActive(is_current, IsCollected(_boost_daily_rewards[i]), is_current && is_due());
        _daily_reward_panels[i]->UpdateCollectibleText("");
    }
}

void BoostDailyRewardManager::StartCountdown() {
    _countdown.Stop();
    // Compared with the panels and not the gifts, so nothing starts before the days are laid out,
    // nor when all are taken.
    if (_daily_reward_index < _daily_reward_panels.size())
        _countdown = StartRoutine(CountDown());
}

Routine BoostDailyRewardManager::CountDown() {
    // Bound to one day for the whole routine, so a change of the current day needs a new
    // StartCountdown.
    BoostDailyRewardPanel& day = *_daily_reward_panels[_daily_reward_index];
    while (!is_due()) {
        day.UpdateCollectibleText(Format(R"({0:hh\:mm\:ss})", _daily_reward_time_available - Clock::UtcNow()));
        co_await Wait::Seconds(1);
    }
    // Reached at once if the gift is already due.
    day.SetCollectable(true);
}

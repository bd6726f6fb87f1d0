/*
 * Shows when the game was last saved locally and to the cloud, limits how often the save button
 * can be pressed, and keeps the reset's confirm button off until a word is typed. A change of
 * either save time leads to UpdateText, which renews the text and then the button; from there a
 * routine counts down once a second until the button is ready. A second routine drives the clock,
 * which SaveMenuPanel starts and stops with the section.
 */
#include "ui/settings/save_panels.h"

#include "engine/core/format.h"
#include "engine/core/text.h"
#include "framework/routines.h"
#include "persistence/user_data_manager.h"

void OptionalSavePanel::Started() {
    _last_local_save_time->OnValueChanged.Add(this, &OptionalSavePanel::UpdateText);
    _last_cloud_save_time->OnValueChanged.Add(this, &OptionalSavePanel::UpdateText);
    _shared_string_save_debug->OnValueChanged.Add(this, &OptionalSavePanel::UpdateDebugString);
    UpdateText();
    UpdateDebugString();
}

void OptionalSavePanel::Destroyed() {
    _last_local_save_time->OnValueChanged.Remove(this, &OptionalSavePanel::UpdateText);
    _last_cloud_save_time->OnValueChanged.Remove(this, &OptionalSavePanel::UpdateText);
    _shared_string_save_debug->OnValueChanged.Remove(this, &OptionalSavePanel::UpdateDebugString);
}

void OptionalSavePanel::UpdateText() {
    DateTime local = _last_local_save_time->Value(), cloud = _last_cloud_save_time->Value();
    if (local == DateTime::kMin || cloud == DateTime::kMin) {
        // kMin in either time counts as not loaded yet, and the button is left as it is until both
        // are known.
        _text->SetText(_loading_text);
        return;
    }
    const std::string none = "–";
    // Generic because the local part is a time or the dash: with a local save but none in the
    // cloud, {0} gets the time and {1} the dash.
    auto with_local = [&](const auto& shown) {
        return cloud == UserDataManager::kNever ? Format(_times_text, shown, none) : Format(_times_text, shown, cloud);
    };
    _text->SetText(local == UserDataManager::kNever ? with_local(none) : with_local(local));
    UpdateButton();
}

void OptionalSavePanel::UpdateDebugString() {
    _debug_string->SetText(_shared_string_save_debug->Value());
}

DateTime OptionalSavePanel::ReadyTime() const {
    return _last_cloud_save_time->Value().AddSeconds(_min_seconds_between_saves);
}

bool OptionalSavePanel::ShowSecondsUntil(DateTime ready_time) {
    double seconds = (ready_time - Clock::UtcNow()).TotalSeconds();
    bool rests = seconds > 0 && seconds <= _min_seconds_between_saves;  // more only if the clock was set back
    // Cut to whole seconds: with 10 to wait and a save 3.4 seconds ago, 6.6 are left and the
    // button shows 6.
    _button_text->SetText(rests ? Format("{0}", int(seconds)) : _button_ready_text);
    _save_button->SetInteractable(!rests);
    return rests;
}

void OptionalSavePanel::UpdateButton() {
    // While the routine runs, the button is left to it. Otherwise ShowSecondsUntil sets the button
    // at once, and a routine starts only if there is time left to wait.
    if (!_button_routine.IsRunning() && ShowSecondsUntil(ReadyTime()))
        _button_routine = StartRoutine(UpdateButtonRoutine());
}

Routine OptionalSavePanel::UpdateButtonRoutine() {
    DateTime ready_time = ReadyTime();
    while (ShowSecondsUntil(ready_time))
        co_await Yielders::Get(1);
}

void OptionalSavePanel::SetActive(bool active) {
    if (!active)
        _time_routine.Stop();
    else if (!_time_routine.IsRunning())
        _time_routine = StartRoutine(UpdateTextTime());
}

Routine OptionalSavePanel::UpdateTextTime() {
    while (true) {
        _curr_time_text->SetText(Format(_clock_text, Clock::UtcNow()));
        co_await Yielders::Get(1);
    }
}

void SaveMenuPanel::Started() {
    _canvas_group_controller->OnBeforeShow.Add(this, &SaveMenuPanel::Show);
    _canvas_group_controller->OnBeforeHide.Add(this, &SaveMenuPanel::Hide);
}

void SaveMenuPanel::Destroyed() {
    if (!_canvas_group_controller)
        return;
    _canvas_group_controller->OnBeforeShow.Remove(this, &SaveMenuPanel::Show);
    _canvas_group_controller->OnBeforeHide.Remove(this, &SaveMenuPanel::Hide);
}

void ResetSavePanel::Started() {
    _button->on_click.RemoveAll();
    _button->on_click.Add(this, &ResetSavePanel::ShowConfirmResetPanel);
    _button_confirm_reset->on_click.RemoveAll();
    _button_confirm_reset->on_click.Add(this, &ResetSavePanel::HandleConfirmReset);
}

void ConfirmResetPanel::Started() {
    _input_field->on_change.Add(this, &ConfirmResetPanel::OnValueChanged);
    _confirm_button->SetInteractable(false);
}

void ConfirmResetPanel::OnValueChanged(const std::string& input_string) {
    // Only the input is put in small letters: "Delete" passes, but "delete" with a space after it
    // doesn't.
    _confirm_button->SetInteractable(ToLower(input_string) == _target_string);
}

// The settings' section about saves: when the game was saved last, saving by hand, and starting the world anew.
#pragma once

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/canvas/text_input.h"
#include "engine/scene/routine.h"
#include "ui/panels/panels.h"

// The button rests for some seconds after each save to the player's account, and counts them down.
class OptionalSavePanel : public Component {
public:
    Ref<Button> _save_button;
    Ref<Label> _text, _curr_time_text, _button_text, _debug_string;
    SharedDateTime* _last_local_save_time = nullptr;
    SharedDateTime* _last_cloud_save_time = nullptr;
    SharedString* _shared_string_save_debug = nullptr;
    int _min_seconds_between_saves = 10;
    // {0} and {1} are the times of the saves, or {0} is the time now.
    std::string _loading_text = "Loading...", _button_ready_text = "Save";
    std::string _times_text = "<b>Local Save:</b> {0:MM/dd hh:mm:ss}\n<b>Cloud Save:</b> {1:MM/dd hh:mm:ss}";
    std::string _clock_text = "<b>Time UTC:</b> {0:MM/dd hh:mm:ss}";
    NEEDS(_save_button, _text, _curr_time_text, _button_text, _debug_string, _last_local_save_time,
          _last_cloud_save_time, _shared_string_save_debug);

    // Whether its clock runs.
    void SetActive(bool active);

protected:
    void Started() override;
    void Destroyed() override;

private:
    void UpdateText();
    void UpdateDebugString();
    void UpdateButton();
    DateTime ReadyTime() const;
    // False when it is ready.
    bool ShowSecondsUntil(DateTime ready_time);
    Routine UpdateButtonRoutine();
    Routine UpdateTextTime();

    Routine _button_routine;
    Routine _time_routine;
};

// Lets the clock run only while the section is shown.
class SaveMenuPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<OptionalSavePanel> _optional_save_panel;
    NEEDS(_canvas_group_controller, _optional_save_panel);

    void Show() { _optional_save_panel->SetActive(true); }
    void Hide() { _optional_save_panel->SetActive(false); }

protected:
    void Started() override;
    void Destroyed() override;
};

class ResetSavePanel : public Component {
public:
    Ref<Button> _button, _button_confirm_reset;
    Ref<CanvasGroupController> _confirm_reset_canvas;
    GameEvent* _reset_current_world = nullptr;
    NEEDS(_button, _button_confirm_reset, _confirm_reset_canvas, _reset_current_world);

    void ShowConfirmResetPanel() { _confirm_reset_canvas->SetActive(true); }
    void HandleConfirmReset() { _reset_current_world->Raise(object().name()); }

protected:
    void Started() override;
};

// The player must write a word before he can go on.
class ConfirmResetPanel : public Component {
public:
    Ref<TextInput> _input_field;
    Ref<Button> _confirm_button;
    std::string _target_string = "delete";  // in small letters
    NEEDS(_input_field, _confirm_button);

    void OnValueChanged(const std::string& input_string);

protected:
    void Started() override;
};

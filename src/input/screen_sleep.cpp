/*
 * Applies the player's sleep option to the window whenever its value changes, and listens from the
 * start of the component until it is destroyed.
 */
#include "input/screen_sleep.h"

#include "engine/device/window.h"
#include "framework/shared_values.h"

void ScreenSleepTimeout::Started() {
    _player_phone_sleep_enabled->OnValueChanged.Add(this, &ScreenSleepTimeout::UpdateStatus);
}

void ScreenSleepTimeout::Destroyed() {
    _player_phone_sleep_enabled->OnValueChanged.Remove(this, &ScreenSleepTimeout::UpdateStatus);
}

void ScreenSleepTimeout::UpdateStatus() {
    Window::SetSleep(_player_phone_sleep_enabled->Value() ? ScreenSleep::kAsTheSystemSays : ScreenSleep::kNever);
}

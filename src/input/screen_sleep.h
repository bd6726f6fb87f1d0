// Keeps the phone's screen on, if the player wants that.
#pragma once

#include "engine/scene/component.h"

class SharedBool;

// From the first change of the option on.
class ScreenSleepTimeout : public Component {
public:
    SharedBool* _player_phone_sleep_enabled = nullptr;
    NEEDS(_player_phone_sleep_enabled);

    void UpdateStatus();

protected:
    void Started() override;
    void Destroyed() override;
};

// Tells the player that he has been put back to where the game was last safe.
#pragma once

#include "engine/scene/component.h"
#include "framework/event_channels.h"

// In no scene.
class ReloadManager : public Component {
public:
    GameEventData* _show_alert = nullptr;
    NEEDS(_show_alert);

    void HandleReload();
};

// Tells the player that he has been put back to where the game was last safe.
#pragma once

#include "engine/scene/component.h"
#include "framework/event_channels.h"

class ReloadManager : public Component {
public:
    GameEventData* _show_alert = nullptr;

    void HandleReload() { _show_alert->Raise(name(), "Back to checkpoint. Farm more gold and try again!"); }
};

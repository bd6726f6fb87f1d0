// For buttons and responses in the scenes: they raise a channel that carries something, always the same.
#pragma once

#include "engine/scene/component.h"
#include "framework/event_channels.h"

// In no scene.
class SendGameEventDataWithAsset : public Component {
public:
    GameEventData* _game_event = nullptr;
    Asset* _so_to_send = nullptr;
    NEEDS(_game_event);

    void SendGameEvent() { _game_event->Raise(name(), _so_to_send); }
};

// In no scene.
class SendGameEventString : public Component {
public:
    GameEventString* _game_event = nullptr;
    std::string _string_to_send;
    NEEDS(_game_event);

    void SendGameEvent() { _game_event->Raise(name(), _string_to_send); }
};

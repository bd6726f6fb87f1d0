// Unloading a scene that must not live on until the frame's end, since all that it shares with others belongs to the
// next one already.
#pragma once

#include "engine/scene/scenes.h"

// Like Scenes::Unload, but it goes as soon as the frame's input is dealt with, before anything moves.
SceneOperation UnloadSceneEarly(const std::string& name);

// The frame's side.
void RunEarlyUnloads();

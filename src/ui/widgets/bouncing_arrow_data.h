// Asks for one of the tutorial's arrows.
#pragma once

#include "engine/scene/scene_object.h"

class BouncingArrowTargetData;

struct BouncingArrowData {
    BouncingArrowTargetData* data = nullptr;  // when and how it shows
    Ref<SceneObject> transform;               // what it points at
};

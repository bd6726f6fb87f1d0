// What is sent to make a plant appear.
#pragma once

#include "engine/core/ref.h"
#include "engine/core/vectors.h"

class FloraController;
class FloraData;

// A seed has sprouted, or a plant has been put back into the ground.
struct PlantedFloraRequest {
    FloraData* flora_data = nullptr;
    Vec3 position{0};
};

// The plant that carried a merge makes way for the outcome.
struct MergedFloraRequest {
    Ref<FloraController> flora_controller;
    FloraData* outcome = nullptr;
    Vec3 position{0};
};

struct WildFloraRequest {
    FloraData* flora_data = nullptr;
    Vec3 position{0};
    float delay = 0;  // seconds
};

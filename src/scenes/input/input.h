// How a feature answers taps on its things.
//
//     AddTapHandler<LampInteractionManager>(garden, "Lamp taps").AddAction(mode_default, lamp_tapped);
#pragma once

#include "input/tap_routing.h"
#include "scenes/garden/garden.h"
#include "scenes/shared/input.h"
#include "scenes/wiring.h"

template <class Handler>
Handler& AddTapHandler(Garden& garden, std::string name) {
    auto& router = garden.Find<InputInteractionManager>();
    Handler& handler = Put<Handler>(router.object(), std::move(name));
    router._interaction_mode_managers.push_back(handler);
    return handler;
}

// The panel shows in this mode only.
void ShowOnlyIn(InteractionMode* mode, CanvasGroupController& panel);

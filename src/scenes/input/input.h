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

// For what flies over all else: nobody means the plant or the worker behind it.
template <class Handler>
Handler& AddTapHandlerOverAll(Garden& garden, std::string name) {
    Handler& handler = AddTapHandler<Handler>(garden, std::move(name));
    handler._auto_interact = true;
    auto& handlers = garden.Find<InputInteractionManager>()._interaction_mode_managers;
    std::ranges::rotate(handlers, handlers.end() - 1);
    return handler;
}

// The panel shows in this mode only.
void ShowOnlyIn(InteractionMode* mode, CanvasGroupController& panel);

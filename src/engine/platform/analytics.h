// Counts what players do, so that the game's makers see what they like.
#pragma once

#include <string>

#include "engine/core/action.h"
#include "engine/platform/service.h"

class Analytics {
public:
    // The usual names for parameters.
    static constexpr const char* kLocation = "location";
    static constexpr const char* kLevel = "level";
    static constexpr const char* kIndex = "index";

    virtual ~Analytics() = default;

    // Whether the device has all that it takes. Nothing else may be called before.
    virtual void CheckReady(Callback<bool> then) = 0;
    // Switched off, events are dropped.
    virtual void SetCollection(bool on) = 0;
    virtual void LogEvent(const std::string& name, const TextMap& parameters) = 0;
};

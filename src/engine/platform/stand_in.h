// What the stand-ins for a phone's services have in common.
#pragma once

#include <string>
#include <string_view>

#include "engine/core/log.h"
#include "engine/core/main_thread.h"

class StandIn : public Thing {
public:
    const std::string& name() const override { return name_; }

protected:
    explicit StandIn(std::string name) : name_(std::move(name)) {}

    // Every request leaves a line in the log. Secrets stay out of it.
    void Note(std::string_view request) const { Log::Message(name_ + ": " + std::string(request), this); }

    // In the next frame, unless this stand-in has been replaced by then.
    template <class Whom, class... Values>
    void Answer(const Whom& whom, Values... values) {
        MainThread::Post({this, [=] { whom(values...); }});
    }

private:
    std::string name_;
};

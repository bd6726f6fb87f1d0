// A dropdown that lets the player choose one of several texts.
#pragma once

#include "engine/canvas/dropdown.h"
#include "framework/event_listeners.h"

class DropdownMenuGameEvent : public ComponentListener {
public:
    using Choice = Callback<const std::string&>;

    Ref<Dropdown> _dropdown;
    NEEDS(_dropdown);

    using ComponentListener::Setup;
    // An option that is not among them leaves the choice open.
    void Setup(const std::string& curr_option, std::vector<std::string> string_options, Choice on_value_changed);
    void OnValueChanged(int index);

private:
    Choice _on_value_changed;
    std::vector<std::string> _string_options;
};

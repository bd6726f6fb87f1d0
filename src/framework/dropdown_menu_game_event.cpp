/*
 * Offers texts in a dropdown and reports the player's choice as text instead of an index.
 */
#include "framework/dropdown_menu_game_event.h"

void DropdownMenuGameEvent::Setup(const std::string& curr_option, std::vector<std::string> string_options,
                                  Choice on_value_changed) {
    _on_value_changed = std::move(on_value_changed);
    _string_options = std::move(string_options);
    _dropdown->SetOptions(_string_options);
    auto current = std::find(_string_options.begin(), _string_options.end(), curr_option);
    // An unknown current option gives -1, meaning none is chosen.
    _dropdown->SetIndex(current == _string_options.end() ? -1 : int(current - _string_options.begin()));
    // Emptied before adding, so that a repeated Setup does not report each choice twice.
    _dropdown->on_change = {};
    _dropdown->on_change.Add(this, &DropdownMenuGameEvent::OnValueChanged);
}

void DropdownMenuGameEvent::OnValueChanged(int index) {
    // Ignores -1, which stands for no choice.
    if (index >= 0 && index < int(_string_options.size()))
        _on_value_changed(_string_options[size_t(index)]);
}

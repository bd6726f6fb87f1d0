/*
 * Lets the player pick one of several options, by a button that steps through them or by a
 * dropdown. The button works with an index: Setup restores it from the save, presses move it on,
 * and the callback gets it together with the toggle state. The dropdown works with display names,
 * which are turned back into keys before they reach the shared string.
 */
#include "ui/widgets/options.h"

#include "engine/core/log.h"
#include "ui/widgets/buttons.h"

void OptionButton::Started() {
    SetClick(*_main_button, this, &OptionButton::OnButtonPress);
    SetClick(*_option_select_button, this, &OptionButton::OnOptionSelectButtonPress);
}

void OptionButton::Setup(std::vector<std::string> options, const OnClick& on_click, const std::string& save_key) {
    // An empty list only hides the button; the options, callback and key of an earlier Setup stay
    // as they were.
    object().SetActive(!options.empty());
    if (options.empty())
        return;
    _on_click = on_click;
    _options = std::move(options);
    _save_key = save_key + "_ob_curr_index";
    _current_index = 0;
    // Needs _options and _save_key in place, since it looks up the one and checks the index
    // against the other.
    LoadPreferences();
    SetupLabel();
}

void OptionButton::LoadPreferences() {
    if (_save_key.empty())
        return;
    _current_index = _user_data_persistent_container->data->ints.Get(_save_key, 0);
    // The list may be shorter than when the index was saved. A saved 4 with three options becomes
    // 0.
    if (_current_index < 0 || _current_index >= int(_options.size()))
        _current_index = 0;
}

void OptionButton::SavePreferences() {
    if (!_save_key.empty())
        _user_data_persistent_container->data->ints.Set(_save_key, _current_index);
}

void OptionButton::SetupLabel() {
    _current_option_selected_label->SetText(_options.empty() ? "" : _options[size_t(_current_index)]);
}

void OptionButton::OnOptionSelectButtonPress() {
    // Wraps round: with three options 0, 1, 2 and then 0 again. The new index is not saved here.
    _current_index = _current_index + 1 < int(_options.size()) ? _current_index + 1 : 0;
    SetupLabel();
    if (_open_option_button_selection_menu)
        _open_option_button_selection_menu->Raise(name(), this);
    _on_click(_current_index, _is_toggle && _toggled);
}

void OptionButton::OnButtonPress() {
    // A second quick tap would turn the order straight back.
    if (PointerEvents::IsDoubleTap())
        return;
    if (_is_toggle)
        ToggleButton();
    _on_click(_current_index, _is_toggle && _toggled);
}

void OptionButton::ToggleButton() {
    _toggled = !_toggled;
    // Turns to a fixed angle and not by an amount, so quick presses can't add up to a crooked
    // icon.
    Tweens::LocalEuler(_main_button_icon->object(), _toggled ? _rotation_vector : Vec3(0), 0.1);
}

void LabelDropdownPanel::Load() {
    const std::string& key = _shared_string_key->Value();
    const StringOption* chosen = nullptr;
    std::vector<std::string> names;
    for (const StringOption* option : _options->value) {
        names.push_back(option->display_name());
        // The first option with the key wins, but the loop runs on because the dropdown needs the
        // names of them all.
        if (!chosen && option->key() == key)
            chosen = option;
    }
    if (chosen)
        _dropdown->Setup(chosen->display_name(), names, {this, &LabelDropdownPanel::OnValueChanged});
    else
        Log::Warning(Format("{0} Option {1} not found {2}", name(), key, _shared_string_key), this);
}

void LabelDropdownPanel::OnValueChanged(const std::string& display_name) {
    // The dropdown hands back a name, not a key. Of two options with the same display name the
    // first is taken.
    auto chosen = std::find_if(_options->value.begin(), _options->value.end(),
                               [&](const StringOption* option) { return option->display_name() == display_name; });
    if (chosen == _options->value.end())
        Log::Warning(name() + " Option not found " + display_name, this);
    else if (_shared_string_key->Value() != (*chosen)->key())
        _shared_string_key->SetValue((*chosen)->key());
}

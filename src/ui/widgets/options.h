// One choice out of several: how a list is sorted, how fine the picture is.
#pragma once

#include <string>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "framework/dropdown_menu_game_event.h"
#include "framework/shared_values.h"
#include "persistence/save_containers.h"
#include "ui/widgets/ranges.h"

// Goes on to the next option with each press, and uses it: "Sort by rank". The main button beside it turns the order
// round, upwards or downwards.
class OptionButton : public Component {
public:
    using OnClick = Callback<int, bool>;  // which option, and whether the main button is toggled

    bool _is_toggle = false;
    Ref<Button> _main_button;
    Ref<Button> _option_select_button;
    Ref<Label> _current_option_selected_label;
    Ref<Rectangle> _main_button_icon;  // turns when it is toggled
    Vec3 _rotation_vector{0, 0, 180};  // by so much
    GameEventData* _open_option_button_selection_menu = nullptr;
    UserDataPersistentContainer* _user_data_persistent_container = nullptr;
    NEEDS(_main_button, _option_select_button, _current_option_selected_label, _user_data_persistent_container);

    // Without options the button is not there. The key is that of the list whose choice this is.
    void Setup(std::vector<std::string> options, const OnClick& on_click, const std::string& save_key);
    void OnButtonPress();
    void OnOptionSelectButtonPress();
    void ToggleButton();

    void LoadPreferences();
    // Panels do it before they hide. Else the choice is lost.
    void SavePreferences();

protected:
    void Started() override;

private:
    void SetupLabel();

    OnClick _on_click;
    std::vector<std::string> _options;
    int _current_index = 0;
    bool _toggled = false;
    std::string _save_key;
};

// A shared text that is one of several keys, chosen by their names.
class LabelDropdownPanel : public Component {
public:
    Ref<DropdownMenuGameEvent> _dropdown;
    StringOptions* _options = nullptr;
    SharedString* _shared_string_key = nullptr;
    NEEDS(_dropdown, _options, _shared_string_key);

    void Load();
    void OnValueChanged(const std::string& display_name);
};

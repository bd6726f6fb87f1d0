// The list of the worlds: what each is, whether it is open, the best result in it, and the way there.
#pragma once

#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"

class CanvasGroupController;
class ExecutionState;
class ExternalData;
class GameEvent;
class GameEventData;
class Template;
class TranslationData;
class UserDataPersistentContainer;
class WorldContainer;
class WorldData;
class Worlds;

class WorldSelectionSection : public Component {
public:
    Ref<Label> _title;
    NEEDS(_title);

    void Setup(std::string_view name) { _title->SetText(name); }
};

// One row of the list. Setup has to come before the other methods, which read _world without
// asking whether it is null.
class WorldSelectionButton : public Component {
public:
    UserDataPersistentContainer* _data_persistent_container = nullptr;
    Ref<Label> _title, _description;
    Ref<Label> _rules;           // what the world asks of the player
    Ref<Label> _progress;        // the best result, once it is open
    Ref<Label> _progress_label;  // what opens it, until then
    Ref<Image> _icon;
    // At most one of the two shows: _button while another world is selected, _restart_button on
    // the selected row.
    Ref<Button> _button, _restart_button;
    Ref<SceneObject> _locked_overlay;
    GameEvent* _reset_current_world = nullptr;
    ExternalData* _external_data = nullptr;
    // _td_unlocked serves twice: as a label in the description, and for the reading direction of
    // the title, the rules and the description.
    TranslationData *_td_maps = nullptr, *_td_flora_lines = nullptr, *_td_unlocked = nullptr;
    TranslationData *_td_yes = nullptr, *_td_no = nullptr;
    NEEDS(_data_persistent_container, _title, _description, _rules, _progress, _progress_label, _icon, _button,
          _restart_button, _locked_overlay, _reset_current_world, _external_data, _td_maps, _td_flora_lines,
          _td_unlocked, _td_yes, _td_no);

    void Setup(WorldData* world, const Callback<>& on_click);
    // Redraws what depends on the lock and the best result. Which of the two buttons shows is left
    // to SetSelected.
    void UpdateButton();
    void UpdateProgressText();
    void SetSelected(const WorldData* curr_selected_world);

    void GoToWorld() { _on_click(); }
    void ResetWorld();

private:
    void UpdateDescription();

    // Null until Setup.
    WorldData* _world = nullptr;
    Callback<> _on_click;
};

class WorldSelectionPanelUI : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    const Template* _world_selection_button_model = nullptr;
    const Template* _world_selection_section = nullptr;
    Ref<SceneObject> _content_panel;
    std::vector<Worlds*> _worlds;  // a section each
    // What the list shows as selected. It runs ahead of _current_world during OnClick and falls
    // back to it if the change didn't happen.
    WorldContainer* _curr_selected_world = nullptr;
    // The panel reads this one and never sets it; that is up to those who hear _go_to_world.
    WorldContainer* _current_world = nullptr;
    GameEventData* _go_to_world = nullptr;
    ExecutionState* _execution_state = nullptr;
    NEEDS(_canvas_group_controller, _world_selection_button_model, _world_selection_section, _content_panel,
          _curr_selected_world, _current_world, _go_to_world, _execution_state);

    void Load();
    void SetupWorldButtons();
    void UpdateButtons();
    void SetActive(bool active);
    void OnClick(WorldData* world_data);

protected:
    void Started() override;
    void Destroyed() override;

private:
    // In the order of the list, section after section. SetupWorldButtons appends without clearing,
    // so it is meant to run once for a panel.
    std::vector<Ref<WorldSelectionButton>> _world_buttons;
};

/*
 * Builds the list of worlds and keeps its rows in step with the selected one. The panel waits for
 * the execution state, takes over the current world as its selection, makes a heading per section
 * and a row per world, and then listens for changes of the selection. A click on a row comes back
 * to the panel, which moves the selection and raises the event that asks for the world. Each
 * change of the selection redraws the rows.
 */
#include "worlds/panels/world_selection.h"

#include "engine/render/sprite.h"
#include "flora/kinds/catalogue.h"
#include "gridmap/sections.h"
#include "input/external_data.h"
#include "persistence/execution_states.h"
#include "ui/panels/panels.h"
#include "ui/texts/translations.h"
#include "ui/widgets/buttons.h"
#include "worlds/worlds.h"

void WorldSelectionButton::Setup(WorldData* world, const Callback<>& on_click) {
    _world = world;
    _on_click = on_click;
    _title->SetText(world->title(), _td_unlocked->is_right_to_left);
    _rules->SetText(world->description(), _td_unlocked->is_right_to_left);
    _icon->SetSprite(world->screenshot);
    // A world without a screenshot hides the icon instead of showing an empty one.
    _icon->object().SetActive(world->screenshot != nullptr);
    SetClick(*_button, this, &WorldSelectionButton::GoToWorld);
    SetClick(*_restart_button, this, &WorldSelectionButton::ResetWorld);
    _restart_button->object().SetActive(false);
    UpdateButton();
}

void WorldSelectionButton::UpdateButton() {
    _button->SetInteractable(_world->unlocked);
    _locked_overlay->SetActive(!_world->unlocked);
    UpdateDescription();
    UpdateProgressText();
    // A hidden world has its row too, but the row shows only in test mode.
    object().SetActive(!_world->is_hidden_world || _external_data->test_mode);
}

void WorldSelectionButton::UpdateDescription() {
    const WorldGameplayData& rules = *_world->gameplay_data;
    // Counts the lines that are not weeds: of five lines with two weeds, the text says 3.
    const auto lines = std::ranges::count(rules.default_flora_lines->Value(), false, &FloraLine::is_weed);
    _description->SetText(Format("{0}\n<b>{1}</b>: {2}\n<b>{3}</b>: {4}\n<b>{5}</b>: {6}", _world->map_name(),
                                 _td_maps->text, rules.grid_sections->Value().size(), _td_flora_lines->text, lines,
                                 _td_unlocked->text, (_world->unlocked ? _td_yes : _td_no)->text),
                          _td_unlocked->is_right_to_left);
}

void WorldSelectionButton::UpdateProgressText() {
    const int best = _data_persistent_container->data->ints.Get(_world->score_key());
    _progress_label->SetText(_world->unlocked ? "" : _world->unlock_condition.GetDescription());
    // Locked gives an empty text, open with a best of 0 gives "--", and open with 42 gives "42".
    _progress->SetText(!_world->unlocked ? "" : best == 0 ? "--" : std::to_string(best));
}

// Shows the restart button in place of the normal one on the selected row. A selected world that
// isn't restartable shows neither.
void WorldSelectionButton::SetSelected(const WorldData* curr_selected_world) {
    const bool is_selected = curr_selected_world == _world;
    _button->object().SetActive(!is_selected);
    _restart_button->object().SetActive(is_selected && _world->restartable);
}

void WorldSelectionButton::ResetWorld() {
    _reset_current_world->Raise(name());
}

void WorldSelectionPanelUI::Started() {
    _execution_state->HasStarted(name(), {this, &WorldSelectionPanelUI::Load});
}

void WorldSelectionPanelUI::Destroyed() {
    // Undoes what Load added, so that the selection doesn't call a panel that is gone.
    _curr_selected_world->OnValueChanged.Remove(this, &WorldSelectionPanelUI::UpdateButtons);
}

void WorldSelectionPanelUI::Load() {
    // Comes before the rows and before the subscription: the rows read this value, and setting it
    // must not call UpdateButtons yet.
    _curr_selected_world->SetValue(_current_world->Value());
    SetupWorldButtons();
    _curr_selected_world->OnValueChanged.Add(this, &WorldSelectionPanelUI::UpdateButtons);
}

void WorldSelectionPanelUI::SetupWorldButtons() {
    for (const Worlds* section : _worlds) {
        _world_selection_section->Copy(_content_panel).Get<WorldSelectionSection>()->Setup(section->title());
        for (WorldData* world : section->list) {
            SceneObject& row = _world_selection_button_model->Copy(_content_panel);
            row.SetName(world->key);
            WorldSelectionButton* button = _world_buttons.emplace_back(row.Get<WorldSelectionButton>());
            // The world is bound into the callback, which is how OnClick learns whose row was
            // clicked.
            button->Setup(world, {this, &WorldSelectionPanelUI::OnClick, world});
            button->SetSelected(_curr_selected_world->Value());
        }
    }
}

void WorldSelectionPanelUI::UpdateButtons() {
    for (WorldSelectionButton* button : _world_buttons) {
        button->SetSelected(_curr_selected_world->Value());
        button->UpdateButton();
    }
}

void WorldSelectionPanelUI::SetActive(bool active) {
    // Redraws before showing, since unlocks and results may have changed while the selection did
    // not.
    UpdateButtons();
    _canvas_group_controller->SetActive(active);
}

void WorldSelectionPanelUI::OnClick(WorldData* world_data) {
    _curr_selected_world->SetValue(world_data);
    // The comparison below relies on the listeners having changed _current_world by the time this
    // returns.
    _go_to_world->Raise(name(), world_data);
    // He stays where he is when that can't be saved. The other world's "Restart" would then wipe this one.
    if (_current_world->Value() != world_data)
        _curr_selected_world->SetValue(_current_world->Value());
    _canvas_group_controller->SetActive(false);
}

/*
 * Waits for the saved data, sets the panel from the condition as it stands, then sets it again
 * when the trigger reports the condition met.
 */
#include "economy/panels/show_on_condition.h"

#include "persistence/save_containers.h"
#include "ui/panels/panels.h"

void ShowOnCondition::Started() {
    _data_persistent->data->IsLoaded({this, &ShowOnCondition::CheckState});
}

void ShowOnCondition::CheckState() {
    // With _is_hide, a met condition gives true != true, so the panel goes.
    _canvas_group_controller->SetActive(_condition_to_show_on.IsMet() != _is_hide);
    _breakdown_action = _condition_to_show_on.SetupTrigger({this, &ShowOnCondition::HandleConditionIsMet});
}

void ShowOnCondition::HandleConditionIsMet() {
    _canvas_group_controller->SetActive(!_is_hide);
    _breakdown_action();
}

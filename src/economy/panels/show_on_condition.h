// Lets a panel appear, or go, once a condition is met.
#pragma once

#include "economy/condition.h"
#include "engine/scene/component.h"

class CanvasGroupController;
class UserDataPersistentContainer;

class ShowOnCondition : public Component {
public:
    ConditionCount _condition_to_show_on;
    Ref<CanvasGroupController> _canvas_group_controller;
    UserDataPersistentContainer* _data_persistent = nullptr;
    // Turns the rule round: the panel shows until the condition is met, and then goes.
    bool _is_hide = false;
    NEEDS(_canvas_group_controller, _data_persistent);

protected:
    void Started() override;
    void Destroyed() override { _breakdown_action(); }

private:
    void CheckState();
    void HandleConditionIsMet();

    // What SetupTrigger returned in CheckState; both HandleConditionIsMet and Destroyed run it.
    Callback<> _breakdown_action;
};

// Shows how far a world's start-up is, step by step. It hides when the last step is complete, so it stays to be seen
// only where a start-up got stuck.
#pragma once

#include "engine/canvas/label.h"
#include "ui/panels/panels.h"

class ExecutionManager;

class ExecutionStateProgressPanel : public Component {
public:
    ExecutionManager* _execution_manager = nullptr;
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Label> _text;
    NEEDS(_execution_manager, _canvas_group_controller, _text);

    void Show() { _canvas_group_controller->Show(); }

protected:
    void Created() override;

private:
    void OnLoad();
    void UpdateText();
};

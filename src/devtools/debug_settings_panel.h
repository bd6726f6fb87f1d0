// For testers: how fast the game runs, on what machine, and the settings that change it.
#pragma once

#include "engine/canvas/label.h"
#include "engine/scene/routine.h"

class CanvasGroupController;
class LabelDropdownPanel;
class QualitySettingsAutoCheckerPanel;

class DebugSettingsMenuPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Label> _text, _text_fps;
    Ref<LabelDropdownPanel> _fps_dropdown, _fog_dropdown, _quality_general_dropdown;
    Ref<QualitySettingsAutoCheckerPanel> _auto_checker_panel;
    NEEDS(_canvas_group_controller, _text, _text_fps, _fps_dropdown, _fog_dropdown, _quality_general_dropdown,
          _auto_checker_panel);

    // Load and Refresh reload only the three dropdowns; the texts wait for the next show.
    void Load() { UpdateContent(); }
    void Refresh() { UpdateContent(); }
    void ShowAutoCheckerPanel();

protected:
    void Started() override;

private:
    void StartTextRoutine();
    void StopTextRoutine();
    void UpdateContent();
    void UpdateText();
    // Written once per show, so a resolution changed while the panel is open appears only at the
    // next one.
    void UpdateTextPersistent();

    // Kept so that a hide can stop it. The first show stops it before any routine was assigned.
    Routine _routine;
};

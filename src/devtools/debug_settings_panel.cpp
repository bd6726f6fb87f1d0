/*
 * Shows display and hardware facts when the panel is about to appear, and renews the frame rate
 * every second until it is about to hide. The canvas group's two signals start and stop that
 * routine.
 */
#include "devtools/debug_settings_panel.h"

#include "engine/core/format.h"
#include "engine/device/facts.h"
#include "engine/device/window.h"
#include "engine/scene/frame_time.h"
#include "framework/routines.h"
#include "ui/panels/panels.h"
#include "ui/settings/quality_settings.h"
#include "ui/widgets/options.h"

void DebugSettingsMenuPanel::Started() {
    _canvas_group_controller->OnBeforeShow.Add(this, &DebugSettingsMenuPanel::StartTextRoutine);
    _canvas_group_controller->OnBeforeHide.Add(this, &DebugSettingsMenuPanel::StopTextRoutine);
}

void DebugSettingsMenuPanel::ShowAutoCheckerPanel() {
    _canvas_group_controller->SetActive(true);
    _auto_checker_panel->Show();
}

void DebugSettingsMenuPanel::StartTextRoutine() {
    UpdateContent();
    UpdateText();
    UpdateTextPersistent();
    // Ends a routine left from an earlier show, so that two shows without a hide between them
    // don't leave two timers running.
    StopTextRoutine();
    _routine = RoutineHelpers::DoEvery(this, 1, [this] { UpdateText(); });
}

void DebugSettingsMenuPanel::StopTextRoutine() {
    _routine.Stop();
}

void DebugSettingsMenuPanel::UpdateContent() {
    _quality_general_dropdown->Load();
    _fps_dropdown->Load();
    _fog_dropdown->Load();
}

void DebugSettingsMenuPanel::UpdateText() {
    // The rate comes from a single frame and not from an average: a length of 0.02 gives 50.
    _text_fps->SetText(Format("fps: {0}\ntarget fps: {1}", 1 / FrameTime::Length(), Window::TargetFrameRate()));
}

void DebugSettingsMenuPanel::UpdateTextPersistent() {
    const Facts& facts = Facts::Get();
    // The casts keep the fraction when memory is divided: 1536 is shown as 1.5gb.
    _text->SetText(Format("Vsync: {0}\nResolution: {1}x{2}\n{3}\nGFXMem: {4}gb\nSysMem: {5}gb", Window::VSyncCount(),
                          Window::Size().x, Window::Size().y, Window::DisplayMode(),
                          float(facts.graphics_memory) / 1024, float(facts.system_memory) / 1024));
}

// Panels: every window, menu and bar fades in and out, and tells whoever cares before and after.
//
//     _panel->OnBeforeShow.Add(this, &SaveMenuPanel::Show);
//     _panel->SetActive(true);
//
// What the player opens he can use at once. What comes by itself takes no tap in its first second, since that was meant
// for what lies below. A panel that opens later than the answer to his tap or key is his if whoever opens it says so:
//
//     const PlayersDeed he_comes_back;
//     _panel->SetActive(true);
#pragma once

#include <vector>

#include "engine/canvas/canvas.h"
#include "engine/scene/tween.h"
#include "framework/event_listeners.h"
#include "framework/shared_collections.h"

class ExecutionState;

class CanvasGroupController : public Component {
public:
    bool _start_active = false;
    float _fade_duration = 0.25f;  // seconds
    bool _can_block_raycasts = true;
    bool _can_interact = true;
    bool _use_instant_on_awake = false;
    float _active_alpha = 1;

    // "After" is when the fade has begun; only OnAfterHideAnimation waits for its end, and doesn't come when the panel
    // is shown again before.
    Action<> OnAfterShow, OnBeforeShow;
    Action<> OnAfterHide, OnBeforeHide;
    Action<> OnAfterHideAnimation;
    Action<bool> OnAfterSetActive, OnBeforeSetActive;

    bool is_active() const { return _is_active; }

    // A hidden panel refuses the pointer at once, however long it fades. Hiding a hidden one does nothing, unless the
    // check is bypassed; showing a shown one does everything again.
    virtual void SetActive(bool active, bool instant = false, bool bypass_redundancy_check = false, bool notify = true);
    virtual void Show(bool instant = false, bool bypass_redundancy_check = false, bool notify = true) {
        SetActive(true, instant, bypass_redundancy_check, notify);
    }
    // For buttons and listeners of a scene.
    void SetActiveFromInspector(bool active) { SetActive(active); }
    void Toggle();

    // A fade of its own, which changes nothing else.
    virtual void SetAlpha(float alpha, bool instant);
    // Counts from the next show on.
    virtual void SetActiveAlpha(float alpha) { _active_alpha = alpha; }
    // Lets the player look and reach through the panel, and back again.
    void SetWindowSeeThrough(bool status, float active_alpha);
    void OnAfterAnimationActions(bool status);

protected:
    void Created() override;

    Ref<CanvasGroup> _canvas_group;

private:
    bool _is_active = false;
    Tween _animation;
};

// Switches a canvas on and off. While it is overridden, only the override counts.
class CanvasController : public Component {
public:
    void SetActive(bool active) { Set(_is_active, active); }
    void SetActiveOverride(bool active) { Set(_override_active, active); }
    void SetOverriden(bool active) { Set(_is_overriden, active); }
    void UpdateEnabled();

protected:
    void Created() override;

private:
    void Set(bool& flag, bool value);

    Ref<Canvas> _canvas;
    bool _is_active = true;
    bool _override_active = false;
    bool _is_overriden = false;
};

// Keeps a canvas on only while the panel beside it is shown.
// In no scene: the game uses CanvasGroupController.
class CanvasGroupControllerExtended : public Component {
public:
    Ref<Canvas> canvas;

    void Show() { SetActive(true); }
    void Hide() { SetActive(false); }
    void SetActive(bool active);

protected:
    void Started() override;

private:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<CanvasController> _canvas_controller;
};

// Switches all canvases below it off while anything blocks them.
class MasterCanvasToggle : public Component {
public:
    SharedBools* _blockers = nullptr;
    ExecutionState* _es_final = nullptr;  // nothing happens before it is complete
    NEEDS(_blockers, _es_final);

    void IsLoaded() { _is_loaded = true; }
    void UpdateState();
    void SetActive(bool active);

protected:
    void Started() override;

private:
    bool _is_loaded = false;
    bool _is_active = true;
    std::vector<Ref<CanvasController>> _canvas_controllers;
};

// What exclusive panels have in common: they tell a channel, with their own panel, that the others should go.
class ExclusivePanel : public Component {
public:
    GameEventData* _close_other_exclusive_canvas_groups = nullptr;  // the same for all panels of a screen
    std::vector<Ref<CanvasGroupController>> _linked_menus_to_keep_open;
    NEEDS(_close_other_exclusive_canvas_groups);

    void CloseOtherExclusiveCanvasGroups();

protected:
    void Listen(const std::string& listener_name);
    // None, or a panel that this one doesn't go with.
    virtual void OtherPanelShown() = 0;

    Ref<ComponentListener> _listener;
    Ref<CanvasGroupController> _canvas_group_controller;

private:
    void HandleShown(const Payload& data);
};

// Before its panel shows, all others of its screen close.
class ExclusiveCanvasGroup : public ExclusivePanel {
protected:
    void Started() override;
    void Destroyed() override;
    void OtherPanelShown() override { _canvas_group_controller->SetActive(false); }
};

// Does something of the scene's choice in place of closing.
class ExclusiveCanvasGroupAction : public ExclusivePanel {
public:
    Event<> action_if_not_sending_canvas_group;

protected:
    void Started() override { Listen("exclusive_canvas_group_action"); }
    void OtherPanelShown() override { action_if_not_sending_canvas_group.Invoke(); }
};

// Clears the screen, and brings everything back.
class HideUIManager : public Component {
public:
    std::vector<Ref<CanvasController>> _canvases_to_hide;
    std::vector<Ref<CanvasGroupController>> _canvas_groups_to_hide;

    void ToggleUIHidden() { SetStatusOfUI(!_ui_currently_showing); }
    void SetStatusOfUI(bool status);

private:
    bool _ui_currently_showing = true;
};

// Keeps the shown panels of a layout ahead of the hidden ones.
// In no scene.
class CanvasGroupOrderManager : public Component {
public:
    std::vector<Ref<CanvasGroupController>> _canvas_group_controllers;

    void ReorganizeCanvasGroupControllers();

protected:
    void Started() override;
    void Destroyed() override;
};

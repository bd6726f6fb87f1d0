/*
 * Shows and hides panels and whole canvases, and tells others when it happens.
 * CanvasGroupController::SetActive() is the centre: it switches input, fades the alpha and runs
 * callbacks, which the canvas, exclusive and ordering classes hook into. A CanvasController has a
 * state of its own and an override that beats it; the classes that hide many canvases at once use
 * the override, so that the own state survives. Exclusive panels do not call one another but meet
 * on a shared channel.
 */
#include "ui/panels/panels.h"

#include <algorithm>

#include "engine/canvas/canvas_tweens.h"
#include "engine/canvas/layout.h"
#include "engine/canvas/pointer_events.h"
#include "engine/core/format.h"
#include "engine/core/log.h"
#include "persistence/execution_states.h"

// --- A panel

void CanvasGroupController::Created() {
    _canvas_group = object().Get<CanvasGroup>();
    // Taken from the alpha the panel starts with, as SetActive() compares against what is visible
    // now.
    _is_active = _canvas_group && _canvas_group->alpha() > 0;
    // Bypasses the check, else a panel that starts at alpha 0 would skip the hide and keep its old
    // input flags.
    SetActive(_start_active, _use_instant_on_awake, true);
    if (_canvas_group)
        _canvas_group->interactable_from = 0;  // it comes with its screen
}

void CanvasGroupController::SetActive(bool active, bool instant, bool bypass_redundancy_check, bool notify) {
    // Only a repeated hide is dropped. A repeated show runs in full, callbacks included.
    if (!_canvas_group || (!bypass_redundancy_check && !active && !_is_active))
        return;
    // `_is_active` changes further down, so these listeners still see the old state.
    if (notify) {
        (active ? OnBeforeShow : OnBeforeHide).Run();
        OnBeforeSetActive.Run(active);
    }
    if (active && !_is_active)
        _canvas_group->GiveTimeToSee();
    _canvas_group->interactable = active && _can_interact;
    _canvas_group->takes_pointer = active && _can_block_raycasts;

    float alpha = active ? _active_alpha : 0;
    // A fade that is still running would go on writing its alpha against the new one.
    _animation.Kill();
    if (instant && _fade_duration != 0) {
        _canvas_group->SetAlpha(alpha);
    } else {
        _animation = Tweens::Alpha(*_canvas_group, alpha, double(_fade_duration));
        // Just a hide reports the end of its fade. OnAfterShow and OnAfterHide below do not wait
        // for it.
        if (!active)
            _animation.OnComplete(this, &CanvasGroupController::OnAfterAnimationActions, false);
    }
    _is_active = active;
    if (notify) {
        (active ? OnAfterShow : OnAfterHide).Run();
        OnAfterSetActive.Run(active);
    }
    // An alpha that is set directly has no tween to report the end, so an instant hide reports it
    // here.
    if (instant && !active)
        OnAfterHideAnimation.Run();
}

void CanvasGroupController::Toggle() {
    if (!PointerEvents::IsDoubleTap())
        SetActive(!_is_active);
}

// Changes the look alone: `_is_active`, the input flags and the callbacks are left out.
void CanvasGroupController::SetAlpha(float alpha, bool instant) {
    if (instant)
        _canvas_group->SetAlpha(alpha);
    else
        Tweens::Alpha(*_canvas_group, alpha, double(_fade_duration));
}

void CanvasGroupController::SetWindowSeeThrough(bool status, float active_alpha) {
    _canvas_group->SetAlpha(status ? active_alpha : _active_alpha);
    _canvas_group->interactable = _canvas_group->takes_pointer = !status;
}

void CanvasGroupController::OnAfterAnimationActions(bool status) {
    if (!status)
        OnAfterHideAnimation.Run();
}

// --- Canvases

void CanvasController::Created() {
    _canvas = object().Get<Canvas>();
}

// Takes the flag by reference, so that storing it and bringing the canvas in line are one step.
void CanvasController::Set(bool& flag, bool value) {
    flag = value;
    UpdateEnabled();
}

// While overridden, `_is_active` can still change; it takes effect when the override ends.
void CanvasController::UpdateEnabled() {
    if (_canvas)
        _canvas->SetEnabled(_is_overriden ? _override_active : _is_active);
}

void CanvasGroupControllerExtended::Started() {
    _canvas_group_controller = object().Get<CanvasGroupController>();
    if (canvas)
        _canvas_controller = canvas->object().Get<CanvasController>();
    _canvas_group_controller->OnBeforeShow.Add(this, &CanvasGroupControllerExtended::Show);
    _canvas_group_controller->OnAfterHide.Add(this, &CanvasGroupControllerExtended::Hide);
    // The callbacks tell of later changes only, so the present state is carried over once.
    SetActive(_canvas_group_controller->is_active());
}

void CanvasGroupControllerExtended::SetActive(bool active) {
    // Goes through the controller where there is one, so that an override keeps the last word.
    if (_canvas_controller)
        _canvas_controller->SetActive(active);
    else if (canvas)
        canvas->SetEnabled(active);
}

void MasterCanvasToggle::Started() {
    _es_final->HasCompleted(name(), Callback<>(this, &MasterCanvasToggle::IsLoaded));
    for (SharedBool* blocker : _blockers->value)
        blocker->OnValueChanged.Add(this, &MasterCanvasToggle::UpdateState);
    for (CanvasController* controller : object().GetAllBelow<CanvasController>())
        _canvas_controllers.push_back(controller);
}

void MasterCanvasToggle::UpdateState() {
    // Changes of the blockers before loading is done have no effect.
    if (!_is_loaded)
        return;
    std::vector<const SharedBool*> blocking;
    for (const SharedBool* blocker : _blockers->value)
        if (blocker->Value())
            blocking.push_back(blocker);
    Log::Message(
        Format("{0} Checking UpdateState active? {1}; blockers? {2}", &object(), _is_active, !blocking.empty()), this);
    // If two blockers are on and one goes off, one is left: the canvases stay hidden and this is
    // just logged. They come back when the last one goes off.
    if (!_is_active && !blocking.empty())
        Log::Message(Format("{0} Tried to UpdateState but blockers inhibiting ({1}) first:{2}", &object(),
                            int(blocking.size()), blocking.front()),
                     this);
    else
        SetActive(blocking.empty());
}

void MasterCanvasToggle::SetActive(bool active) {
    if (active == _is_active)
        return;
    _is_active = active;
    for (const Ref<CanvasController>& controller : _canvas_controllers)
        if (controller) {
            // Blocking forces each canvas off. Releasing lifts the override, and each returns to
            // its own state, which may be off as well.
            controller->SetOverriden(!active);
            controller->SetActiveOverride(false);
        }
}

// --- Panels that close one another

void ExclusivePanel::Listen(const std::string& listener_name) {
    // Set before the listener is added, as HandleShown() compares against it.
    _canvas_group_controller = object().Get<CanvasGroupController>();
    _listener = object().Add<ComponentListener>();
    _listener->Setup(listener_name);
    _listener->Add(_close_other_exclusive_canvas_groups, this, &ExclusivePanel::HandleShown);
}

void ExclusivePanel::CloseOtherExclusiveCanvasGroups() {
    _close_other_exclusive_canvas_groups->Raise(object().name(), _canvas_group_controller);
}

void ExclusivePanel::HandleShown(const Payload& data) {
    auto* shown = data.As<CanvasGroupController>();
    // The panel hears its own message too and has to stay open then. The list works one way: it
    // names the menus whose showing leaves this panel open. A payload without a panel counts as
    // another panel.
    bool goes_with_it = shown && (_canvas_group_controller == shown ||
                                  std::find(_linked_menus_to_keep_open.begin(), _linked_menus_to_keep_open.end(),
                                            shown) != _linked_menus_to_keep_open.end());
    if (!goes_with_it)
        OtherPanelShown();
}

void ExclusiveCanvasGroup::Started() {
    Listen("exclusive_canvas_group");
    // Runs before the show, so the others are told before this one appears.
    _canvas_group_controller->OnBeforeShow.Add(this, &ExclusiveCanvasGroup::CloseOtherExclusiveCanvasGroups);
}

void ExclusiveCanvasGroup::Destroyed() {
    // Not set if Started() has not run.
    if (_canvas_group_controller)
        _canvas_group_controller->OnBeforeShow.Remove(this, &ExclusiveCanvasGroup::CloseOtherExclusiveCanvasGroups);
}

// --- All of them

void HideUIManager::SetStatusOfUI(bool status) {
    _ui_currently_showing = status;
    for (const Ref<CanvasController>& canvas : _canvases_to_hide) {
        canvas->SetOverriden(!status);
        canvas->SetActiveOverride(status);
    }
    // There is no override for panels, so the listed ones are shown or hidden outright, whatever
    // their state was.
    for (const Ref<CanvasGroupController>& panel : _canvas_groups_to_hide)
        panel->SetActive(status);
}

void CanvasGroupOrderManager::Started() {
    for (const Ref<CanvasGroupController>& panel : _canvas_group_controllers) {
        // Waits for the end of the fade, so a panel keeps its place while it can still be seen.
        panel->OnAfterHideAnimation.Add(this, &CanvasGroupOrderManager::ReorganizeCanvasGroupControllers);
        panel->OnAfterShow.Add(this, &CanvasGroupOrderManager::ReorganizeCanvasGroupControllers);
    }
    ReorganizeCanvasGroupControllers();
}

void CanvasGroupOrderManager::Destroyed() {
    // A panel may be gone before this manager is.
    for (const Ref<CanvasGroupController>& panel : _canvas_group_controllers)
        if (panel) {
            panel->OnAfterHideAnimation.Remove(this, &CanvasGroupOrderManager::ReorganizeCanvasGroupControllers);
            panel->OnAfterShow.Remove(this, &CanvasGroupOrderManager::ReorganizeCanvasGroupControllers);
        }
}

void CanvasGroupOrderManager::ReorganizeCanvasGroupControllers() {
    // Moves the hidden ones behind the rest: A, B, C with B hidden becomes A, C, B. When B is
    // shown again it is not moved, so it stays last.
    for (const Ref<CanvasGroupController>& panel : _canvas_group_controllers)
        if (!panel->is_active())
            panel->object().MoveToEnd();
    // Comes after the moves, so that the layout is worked out once, for the final order.
    Layout::UpdateAll();
}

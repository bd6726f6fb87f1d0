// The tooltip: there is one on the screen, and everybody shows it.
//
//     ToolTipSystem::ShowWithDelayShort("Your bag is full", "");    // at the finger, for 2 seconds
//
// What it says comes before the header everywhere.
#pragma once

#include <string>
#include <string_view>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/canvas/layout.h"
#include "engine/scene/routine.h"
#include "framework/singleton.h"
#include "ui/panels/panels.h"

class ToolTipController : public Component {
public:
    Ref<Label> _content, _header;
    Ref<WidthLimit> _layout_element;  // on only for long texts
    Ref<Rectangle> _rect_transform;
    int _character_wrap_limit = 0;
    Ref<CanvasGroupController> _canvas_group_controller;
    Vec3 _position_offset{0, 100, 0};  // from the finger, in canvas units
    NEEDS(_content, _header, _layout_element, _rect_transform, _canvas_group_controller);

    // It follows the finger, unless it is placed afterwards.
    void SetText(std::string_view content, std::string_view header);
    void SetPosition(float x, float y, float z);
    void SetToMousePositionOnce();
    void SetActive(bool active);
    void SetInactiveAfterDelay(float delay);
    // The finger that it was for has gone. After a tap it stays for as long as it takes to read, or until the next one.
    void Release();

    // Shows something else in place of the texts. Its owner gets it back only by the callback, which runs when other
    // content comes.
    void SetSceneObjectAsContent(SceneObject& content, const Callback<>& on_return_early);
    // Forgets that content, and its owner is not told.
    void Clear();

protected:
    void Update() override;

private:
    void SetInactive();
    void MoveToPointer();
    void StayOnScreen(Vec2 place);

    bool _static_position = false;
    bool _active = false;
    bool _is_left_to_read = false;
    double _shown_at = 0;
    Ref<SceneObject> _curr_active_content;
    Callback<> _on_return_early;
    Routine _set_inactive_routine;
};

class ToolTipSystem : public Singleton<ToolTipSystem> {
public:
    Ref<ToolTipController> _tool_tip;

    // As long as nobody hides it, beside the finger or at a place of its own.
    static void Show(std::string_view content, std::string_view header);
    static void Show(float x, float y, float z, std::string_view content, std::string_view header);
    static void Show(SceneObject& content, const Callback<>& on_return_early = {});
    // For some seconds.
    static void ShowWithDelayAtMouseOnce(float delay, std::string_view content, std::string_view header);
    static void ShowWithDelay(float x, float y, float z, float delay, std::string_view content,
                              std::string_view header);
    static void ShowWithDelayShort(std::string_view content, std::string_view header);
    static void Hide();
    // Hides what was shown to a finger that now lifts: at once if it was held, and else when it has been read.
    static void Release();

private:
    static ToolTipController* WithToolTip();
};

// Explains something to a finger that is on it.
class ToolTipHoldButton : public Component {
public:
    Ref<HoldButton> _hold_button;
    std::string header_text, body_text;
    NEEDS(_hold_button);

    void SetupHoldButton(std::string header, std::string body);
    void ShowTooltip() { ToolTipSystem::Show(body_text, header_text); }
    void HideTooltip() { ToolTipSystem::Release(); }

protected:
    void Started() override;
    void Destroyed() override;
};

/*
 * Fills, places and hides the one tooltip on the screen. The static functions of ToolTipSystem
 * look up the controller and drive it in a fixed order: content first, because that makes the
 * tooltip follow the pointer again, then a fixed place if there is one, then SetActive, and last
 * the delay for hiding. From then on Update moves the tooltip with the pointer or closes it.
 * ToolTipHoldButton ties showing and releasing to a button's press and lift.
 */
#include "ui/messages/tooltips.h"

#include "engine/core/text.h"
#include "engine/device/input.h"
#include "engine/scene/frame_time.h"
#include "framework/routines.h"

namespace {

void ShowLine(Label& label, std::string_view text) {
    label.SetText(text, RunsRightToLeft(text));
    label.object().SetActive(!text.empty());
}

}  // namespace

void ToolTipController::SetText(std::string_view content, std::string_view header) {
    _static_position = false;
    ShowLine(*_header, header);
    ShowLine(*_content, content);
    // The longer of the two decides: with a limit of 40, a header of 12 and a content of 55 switch
    // the width limit on, while exactly 40 leaves it off.
    _layout_element->SetEnabled(int(std::max(TextLength(header), TextLength(content))) > _character_wrap_limit);
}

void ToolTipController::SetPosition(float x, float y, float z) {
    _static_position = true;
    object().SetLocalPosition({x, y, z});
    // Uses the position after the move, as the pivot depends on where the tooltip now is on the
    // screen.
    StayOnScreen(object().position());
}

// The nearer its place is to an edge of the screen, the more of the tooltip lies on the other side of it.
void ToolTipController::StayOnScreen(Vec2 place) {
    _rect_transform->SetPivot(object().GetAbove<ScreenCanvas>()->rectangle().SpotUnder(place));
}

void ToolTipController::SetToMousePositionOnce() {
    MoveToPointer();
    _static_position = true;
}

void ToolTipController::Update() {
    if (!_active)
        return;
    // A press in the same frame in which the tooltip appeared does not count, or it could close
    // the tooltip at once.
    const bool is_finger_elsewhere = _is_left_to_read && Input::PointerWentDown() && FrameTime::Now() > _shown_at;
    if (is_finger_elsewhere)
        SetInactive();
    else if (!_static_position)
        MoveToPointer();
}

void ToolTipController::MoveToPointer() {
    const Vec2 pointer = Input::PointerPosition();
    StayOnScreen(pointer);
    // The offset is in canvas units and the pointer in pixels: at 2 pixels per unit, an offset of
    // 100 becomes 200.
    object().SetPosition(Vec3(pointer, 0) + _position_offset * ScreenCanvas::PixelsPerUnit());
}

void ToolTipController::SetActive(bool active) {
    _active = active;
    _canvas_group_controller->SetActive(active);
    if (!active)
        return;
    // A timer from an earlier tooltip would hide this one too soon. For the same reason a new
    // delay has to be set after this call, not before it.
    _set_inactive_routine.Stop();
    _is_left_to_read = false;
    _shown_at = FrameTime::Now();
}

void ToolTipController::SetInactiveAfterDelay(float delay) {
    _set_inactive_routine = RoutineHelpers::DoAfterDelay(this, delay, [this] { SetInactive(); });
}

void ToolTipController::SetInactive() {
    SetActive(false);
}

void ToolTipController::Release() {
    constexpr double kTap = 0.4;
    const bool is_scene_ending = !object().awake();  // with the finger still down
    // Held for longer than a tap, it has been read and goes at once.
    if (!_active || is_scene_ending || FrameTime::Now() - _shown_at > kTap)
        return SetInactive();
    // The finger has lifted, so the tooltip stays where it is and no longer follows.
    if (!_static_position)
        SetToMousePositionOnce();
    _is_left_to_read = true;
    const size_t letters = TextLength(_header->text()) + TextLength(_content->text());
    // One second plus 0.06 for each letter: 50 letters stay for 4 seconds.
    SetInactiveAfterDelay(1 + 0.06f * float(letters));
}

void ToolTipController::SetSceneObjectAsContent(SceneObject& content, const Callback<>& on_return_early) {
    _static_position = false;
    _header->object().SetActive(false);
    _content->object().SetActive(false);
    // The callback is taken out before it runs, so it cannot run a second time if it leads back
    // here. It must also run before the new content is stored, as it belongs to the old one.
    const Callback<> give_back = std::exchange(_on_return_early, {});
    if (_curr_active_content)
        give_back();
    _curr_active_content = content;
    _on_return_early = on_return_early;
    content.SetParent(&object());
    content.SetLocalRotation(kNoRotation);
    content.SetLocalScale(1);
    content.SetActive(true);
    _layout_element->SetEnabled(false);
    // Lays everything out now, so that the new content has its size before the tooltip is shown.
    Layout::UpdateAll();
}

void ToolTipController::Clear() {
    // Drops the reference and the callback, but the content itself stays a child of the tooltip.
    _curr_active_content = nullptr;
    _on_return_early = {};
}

// None without one, and says so.
ToolTipController* ToolTipSystem::WithToolTip() {
    ToolTipSystem* system = Instance();
    if (system && system->_tool_tip)
        return system->_tool_tip;
    Log::Warning("[ToolTipSystem] Instance is null");
    return nullptr;
}

void ToolTipSystem::Show(std::string_view content, std::string_view header) {
    if (ToolTipController* tool_tip = WithToolTip()) {
        tool_tip->SetText(content, header);
        tool_tip->SetActive(true);
    }
}

void ToolTipSystem::Show(float x, float y, float z, std::string_view content, std::string_view header) {
    if (ToolTipController* tool_tip = WithToolTip()) {
        tool_tip->SetText(content, header);
        tool_tip->SetPosition(x, y, z);
        tool_tip->SetActive(true);
    }
}

void ToolTipSystem::Show(SceneObject& content, const Callback<>& on_return_early) {
    if (ToolTipController* tool_tip = WithToolTip()) {
        tool_tip->SetSceneObjectAsContent(content, on_return_early);
        tool_tip->SetActive(true);
    }
}

void ToolTipSystem::ShowWithDelayAtMouseOnce(float delay, std::string_view content, std::string_view header) {
    if (ToolTipController* tool_tip = WithToolTip()) {
        tool_tip->SetText(content, header);
        tool_tip->SetToMousePositionOnce();
        tool_tip->SetActive(true);
        tool_tip->SetInactiveAfterDelay(delay);
    }
}

void ToolTipSystem::ShowWithDelay(float x, float y, float z, float delay, std::string_view content,
                                  std::string_view header) {
    Show(x, y, z, content, header);
    // Comes after Show, whose SetActive would stop the timer.
    if (ToolTipController* tool_tip = WithToolTip())
        tool_tip->SetInactiveAfterDelay(delay);
}

void ToolTipSystem::ShowWithDelayShort(std::string_view content, std::string_view header) {
    ShowWithDelayAtMouseOnce(2, content, header);
}

void ToolTipSystem::Hide() {
    if (ToolTipController* tool_tip = WithToolTip()) {
        tool_tip->Clear();
        tool_tip->SetActive(false);
    }
}

void ToolTipSystem::Release() {
    if (ToolTipController* tool_tip = WithToolTip()) {
        tool_tip->Clear();
        tool_tip->Release();
    }
}

void ToolTipHoldButton::SetupHoldButton(std::string header, std::string body) {
    // The texts are read when the button is pressed, so they may be changed at any time before.
    header_text = std::move(header);
    body_text = std::move(body);
}

void ToolTipHoldButton::Started() {
    // Removes the handlers of others on this button as well, and keeps a second start from adding
    // these twice.
    _hold_button->onPointerDown.RemoveAll();
    _hold_button->onPointerUp.RemoveAll();
    _hold_button->onPointerDown.Add(this, &ToolTipHoldButton::ShowTooltip);
    _hold_button->onPointerUp.Add(this, &ToolTipHoldButton::HideTooltip);
}

void ToolTipHoldButton::Destroyed() {
    // The button may be gone before this component. If it is still there, it must not call a
    // component that no longer exists.
    if (!_hold_button)
        return;
    _hold_button->onPointerDown.RemoveAll();
    _hold_button->onPointerUp.RemoveAll();
}

/*
 * Offers several interactions as buttons on a ring and keeps that ring over its target while the
 * camera moves. Show fills the slots and then activates the canvas group, whose event calls
 * SetActive, which starts the Follow routine. A tap on a slot runs its action and then ActionDone,
 * which refreshes the slots and closes the group, and the same event stops the routine.
 */
#include "input/panels/ring_menu.h"

#include <numbers>

#include "engine/canvas/button.h"
#include "engine/canvas/image.h"
#include "engine/canvas/label.h"
#include "engine/core/log.h"
#include "engine/render/camera.h"
#include "framework/object_pools.h"
#include "ui/panels/panels.h"
#include "ui/view/off_screen.h"
#include "ui/widgets/bouncing_arrow_data.h"

void InteractionSlotPanel::Created() {
    // Listeners that the button already has are dropped, so that a short press leads to OnClick
    // alone.
    _long_press_button->onPointerDown.RemoveAll();
    _long_press_button->onShortPress.RemoveAll();
    _long_press_button->onPointerUp.RemoveAll();
    _long_press_button->onShortPress.Add(this, &InteractionSlotPanel::OnClick);
}

void InteractionSlotPanel::Setup(InteractionData interaction_data, Callback<> on_use) {
    _interaction_data = std::move(interaction_data);
    _on_use = std::move(on_use);
    // Has to come before UpdateContent, which does nothing for a slot that isn't set up.
    is_setup = true;
    UpdateContent();
}

void InteractionSlotPanel::UpdateContent() {
    if (!is_setup)
        return;
    if (_display_name && _interaction_data.game_object)
        _display_name->SetText(_interaction_data.game_object->name());
    _image->SetSprite(_interaction_data.sprite);
    _image->object().SetActive(_interaction_data.sprite);
}

void InteractionSlotPanel::OnClick() {
    if (_locked_panel && _locked_panel->active())
        return;
    // The action comes first, so the refresh in ActionDone already shows a name that it has
    // changed.
    _interaction_data.action();
    _on_use();
}

void InteractionSlotPanel::CheckButtonStatus() {
    if (std::exchange(_interactable, IsInteractable()) != _interactable)
        UpdateButtonStatus();
}

void InteractionSlotPanel::UpdateButtonStatus() {
    _background_image->SetColor(_interactable ? _active_color : _inactive_color);
    if (_fade_image_on_interactable)
        _image->SetColor(_interactable ? Color() : _inactive_color);
}

// --- The ring

void InputContextualRingPanel::Started() {
    _canvas_group_controller->OnBeforeSetActive.Add(this, &InputContextualRingPanel::SetActive);
    _canvas_group_controller->OnBeforeHide.Add(this, [this] { Log::Message(name() + " Hide", this); });
}

void InputContextualRingPanel::Destroyed() {
    if (_canvas_group_controller)
        _canvas_group_controller->OnBeforeSetActive.Remove(this, &InputContextualRingPanel::SetActive);
}

void InputContextualRingPanel::Show(const std::vector<InteractionData>& interaction_datas) {
    UpdateContents(interaction_datas);
    _canvas_group_controller->SetActive(true);
}

void InputContextualRingPanel::UpdateContents(const std::vector<InteractionData>& interaction_datas) {
    // An empty list changes nothing: slots, target and room stay as they were.
    if (interaction_datas.empty())
        return;
    // The ring follows the object of the first interaction, even if the others belong to different
    // ones.
    _target = interaction_datas.front().game_object;
    // Slots are taken from the pool on the first filling and then kept, so later calls find the
    // list full.
    while (int(_active_slot_list.size()) < _max_num_panels)
        _active_slot_list.push_back(_object_pooler_ui->Get<InteractionSlotPanel>());
    // Those beyond the last slot are only reported here; the loop below never reaches them.
    if (interaction_datas.size() > _active_slot_list.size())
        Log::Warning(name() + " Too many results returned to display", this);

    // Starts anew, because the loop can only widen it.
    _room = {};
    for (size_t i = 0; i < _active_slot_list.size(); ++i) {
        InteractionSlotPanel& slot = *_active_slot_list[i];
        // Without this, a slot from a longer earlier list would stay set up and visible.
        slot.Reset();
        if (i < interaction_datas.size())
            slot.Setup(interaction_datas[i], {this, &InputContextualRingPanel::ActionDone});
        slot.object().SetActive(slot.is_setup);
        // The circle is divided by all places, not by those taken, so a button's place doesn't
        // depend on how many are shown. With the default fields the first lies at 1 radian, about
        // (108, 168), and the second 60 degrees further, about (-92, 178).
        const float angle = 2 * std::numbers::pi_v<float> * float(i) / float(_active_slot_list.size()) +
                            _ring_position_offset_in_radians;
        const Vec2 place = _radius * Vec2(std::cos(angle), std::sin(angle));
        slot.object().SetLocalPosition(Vec3(place, 0));
        if (slot.is_setup)
            _room = {glm::min(_room.min, place - _slot_reach), glm::max(_room.max, place + _slot_reach)};
    }
}

void InputContextualRingPanel::RefreshContents() {
    for (InteractionSlotPanel* slot : _active_slot_list)
        slot->UpdateContent();
}

void InputContextualRingPanel::ActionDone() {
    RefreshContents();
    _canvas_group_controller->SetActive(false);
}

void InputContextualRingPanel::MakeWayFor(const BouncingArrowData& arrow) {
    // is_setup has to be asked first: Reset leaves the old interaction in place, so an unused slot
    // still returns its former target. An arrow without a transform matches no slot, and the ring
    // closes.
    const bool offers_it = std::ranges::any_of(_active_slot_list, [&](InteractionSlotPanel* slot) {
        return slot->is_setup && slot->target() && arrow.transform && slot->target()->IsBelow(*arrow.transform);
    });
    if (!offers_it)
        _canvas_group_controller->SetActive(false);
}

void InputContextualRingPanel::SetActive(bool active) {
    // Stopping first means that activating twice leaves one routine running. Forgetting the
    // camera's position lets a new target be placed though the camera has stood still.
    _following.Stop();
    _camera_last_position = Vec3(0);
    if (active)
        _following = StartRoutine(Follow());
}

Routine InputContextualRingPanel::Follow() {
    for (;;) {
        UpdatePosition();
        co_await Wait::Frame();
    }
}

void InputContextualRingPanel::UpdatePosition() {
    // Only the camera's position is compared, so a target that moves by itself doesn't take the
    // ring along.
    if (!_target || _camera->object().position() == _camera_last_position)
        return;
    _camera_last_position = _camera->object().position();
    const Vec2 pixel = _camera->WorldToScreen(_target->position());
    // The pixel becomes a place in the parent's space, and the shift is added to keep the room
    // around the shown buttons within the bounds.
    const Vec2 place =
        _rect_transform->parent()->FromPointer(pixel) + OffScreen::ShiftIntoBounds(*_camera, pixel, _room, *_bounds);
    _rect_transform->object().SetLocalPosition(Vec3(place, 0));
}

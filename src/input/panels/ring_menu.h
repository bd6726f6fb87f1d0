// The ring that opens where a tap could mean several things: a button for each, around what was tapped.
#pragma once

#include <vector>

#include "engine/scene/routine.h"
#include "input/tap_routing.h"

class Camera;
class CanvasGroupController;
class Image;
class Label;
class LongPressButton;
class ObjectPoolerUI;
class Rectangle;
struct BouncingArrowData;

class InteractionSlotPanel : public Component {
public:
    bool is_setup = false;
    bool _fade_image_on_interactable = false;
    Ref<Label> _display_name;  // the object's name; may be none
    Ref<Image> _image, _background_image;
    Color _active_color, _inactive_color;
    Ref<SceneObject> _locked_panel;  // while it is active, a tap does nothing; may be none
    Ref<LongPressButton> _long_press_button;
    NEEDS(_image, _background_image, _long_press_button);

    void Setup(InteractionData interaction_data, Callback<> on_use);
    void Reset() { is_setup = false; }
    SceneObject* target() const { return _interaction_data.game_object; }
    void UpdateContent();
    void OnClick();

    bool IsInteractable() const { return true; }
    void CheckButtonStatus();
    void UpdateButtonStatus();

protected:
    void Created() override;

private:
    InteractionData _interaction_data;
    Callback<> _on_use;
    bool _interactable = false;
};

class InputContextualRingPanel : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<ObjectPoolerUI> _object_pooler_ui;
    Ref<Camera> _camera;
    Ref<Rectangle> _rect_transform;  // the ring's middle
    Ref<Rectangle> _bounds;          // its buttons stay in here while the target is on the screen
    Vec2 _slot_reach{80};            // from a button's middle to its end
    int _max_num_panels = 6;         // the ring has so many places, however few are taken
    float _radius = 200;
    float _ring_position_offset_in_radians = 1;
    NEEDS(_canvas_group_controller, _object_pooler_ui, _camera, _rect_transform, _bounds);

    void Show(const std::vector<InteractionData>& interaction_datas);
    void UpdateContents(const std::vector<InteractionData>& interaction_datas);
    void RefreshContents();
    void ActionDone();
    // It may cover what the arrow points at, unless it offers just that.
    void MakeWayFor(const BouncingArrowData& arrow);
    void SetActive(bool active);
    // Only when the camera has moved.
    void UpdatePosition();

protected:
    void Started() override;
    void Destroyed() override;

private:
    Routine Follow();

    std::vector<Ref<InteractionSlotPanel>> _active_slot_list;
    Ref<SceneObject> _target;
    Rect _room;  // around the buttons that are shown, from its middle
    Vec3 _camera_last_position{0};
    Routine _following;
};

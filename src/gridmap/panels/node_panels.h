// A tap on a tree or a rock: one panel says what it is, the other offers to have it cleared.
#pragma once

#include "gridmap/terrain_objects.h"
#include "input/tap_routing.h"

class Button;
class Image;
class Label;

class NodeInteractionManager : public SceneObjectInteractionManager<NodeController> {
public:
    void HandleObjectTapped(NodeController& node_controller,
                            const InteractionModeAction& interaction_mode_action) override {
        Announce(&node_controller, interaction_mode_action);
    }
    const Sprite* GetSprite(NodeController& controller) override { return controller.Node_data->type->icon; }
    bool IsInteractionAllowed(NodeController& controller) override { return !controller.is_removed(); }
};

// Outlines its object, and closes when that is cleared.
class NodeManagementPanel : public Component {
public:
    Ref<Image> _image;
    Ref<Label> _name;
    Ref<Label> _description;
    Ref<CanvasGroupController> _canvas_group_controller;
    LineRendererHighlightManager* _line_renderer_highlight_manager = nullptr;
    NEEDS(_image, _name, _description, _canvas_group_controller, _line_renderer_highlight_manager);

    // The one that it shows already closes it.
    void Show(NodeController& node);
    // Lets go of the object.
    void Hide();
    void ClosePanel();
    void UpdateContentsPersistent();

private:
    void Started() override;

    Ref<NodeController> _node_controller;
};

class NodeRemovalPanel : public Component {
public:
    static constexpr double kPrice = 100;

    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Button> _clear_button;
    Ref<Label> _time_text;
    Ref<SceneObject> _offer;      // holds the button
    Ref<SceneObject> _paid_note;  // stands in its place while the object waits for its worker
    Currency* _gold_currency = nullptr;
    NEEDS(_canvas_group_controller, _clear_button, _time_text, _offer, _paid_note, _gold_currency);

    void Show(NodeController& node_object);
    void Clear();
    void SetActive(bool active);
    void UpdateInteractable();

private:
    void Started() override;
    void Close();
    void Watch(NodeController* node);

    Ref<NodeController> _current_node;
};

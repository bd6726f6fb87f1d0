// Small panels that come with a button: an explanation, an offer, a summary.
#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "ui/panels/panels.h"

// For whoever fills in all three.
// In no scene.
class SimpleImageButton : public Component {
public:
    Ref<Label> text;
    Ref<Image> image;
    Ref<Button> button;
};

// A panel with its own menu button, and one thing to do in it.
// In no scene.
class BasicOneButtonMenu : public CanvasGroupController {
public:
    Ref<Button> _menu_button;  // opens it
    Ref<Button> _close_button;
    Ref<Button> _action_button;
    Ref<Label> _title, _description;
    Event<> _action;  // before every show and hide, also the first one
    NEEDS(_menu_button, _close_button, _action_button, _title, _description);

    void SetActionButtonListener(const Callback<>& action);
    void SetActionButtonInteractable(bool is_interactable) { _action_button->SetInteractable(is_interactable); }
    void AddMenuButtonListener(const Callback<>& action) { _menu_button->on_click.Add(action); }
    void AddSetActiveListener(const Callback<>& action) { _action.Add(action); }
    void UpdateTitle(std::string_view text) { _title->SetText(text); }
    void UpdateDescription(std::string_view text) { _description->SetText(text); }

    void SetActive(bool active, bool instant = false, bool bypass_redundancy_check = false,
                   bool notify = true) override;

protected:
    void Started() override;
};

// Explains something. The text is asked for when the panel opens.
class InfoButtonLocal : public Component {
public:
    using GetString = std::function<std::pair<std::string, bool>()>;  // and whether it runs from right to left

    Ref<Button> _button;
    Ref<Label> _text;
    Ref<CanvasGroupController> _canvas_group_controller;
    NEEDS(_button, _text, _canvas_group_controller);

    void Setup(GetString get_string) { _get_string = std::move(get_string); }
    void Show();
    void Hide() { _canvas_group_controller->SetActive(false); }

protected:
    void Started() override;

private:
    GetString _get_string;
};

// A number with its picture, and what it means as long as a finger is on it.
// In no scene.
class StatDisplayPanel : public Component {
public:
    Ref<Image> _image;
    Ref<Label> _value, _name;
    Ref<HoldButton> _tooltip_button;
    Ref<CanvasGroupController> _tooltip_canvas;
    NEEDS(_image, _value, _name, _tooltip_button, _tooltip_canvas);

    void Setup(const Sprite* sprite, std::string_view name, std::string_view value);

protected:
    void Started() override;
};

// In no scene.
class LevelEndMenu : public Component {
public:
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Button> _close_button;
    NEEDS(_canvas_group_controller, _close_button);

    void SetActive(bool active) { _canvas_group_controller->SetActive(active); }

protected:
    void Started() override;
};

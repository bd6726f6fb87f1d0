// What somebody in the garden says or thinks, above his head.
#pragma once

#include <string_view>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/routine.h"
#include "ui/panels/panels.h"

class ChatBubble : public Component {
public:
    Ref<Image> _image;
    Ref<Label> _text;
    Ref<Button> _button;  // only a place to touch, and only when that does something
    Ref<CanvasGroupController> _canvas_group_controller;
    NEEDS(_image, _text, _button, _canvas_group_controller);

    // Either can be missing.
    void Show(const Sprite* sprite, std::string_view text, const Callback<>& on_click = {});
    void ShowAndHideAfterDelay(const Sprite* sprite, std::string_view text, float delay);
    void Hide();

private:
    Routine _hide_routine;
};

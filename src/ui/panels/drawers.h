// Panels that the player slides away or folds up to see more of the rest.
#pragma once

#include "engine/canvas/button.h"
#include "engine/scene/tween.h"

// Slides out of the screen and back, and is next time where the player has left it.
class SlideOutPanel : public Component {
public:
    enum Direction { Up, Down, Left, Right };

    Ref<Rectangle> _panel;    // the drawer
    Ref<Rectangle> _content;  // so far it slides
    Ref<Button> _button;
    Ref<Image> _button_image;              // an arrow to the right, or downwards for a drawer that goes up or down
    Direction _direction_of_slide = Left;  // in which it goes away
    bool _start_hidden = true;
    float _slide_duration = 0.5f;  // seconds
    Ease _slide_ease = Ease::kOutQuad;
    bool _player_pref_save_state = true;  // under the object's name, which no other drawer may have
    float _content_padding = 0;           // how much further it slides
    NEEDS(_panel, _content, _button, _button_image);

    bool hidden() const { return _hidden; }
    void Slide();
    // Whether the player can slide it. Either way it goes away.
    void SetEnabled(bool status);

protected:
    void Started() override;

private:
    std::string StateKey() const { return name() + "_start_hidden"; }
    void TurnArrow();

    bool _hidden = false;
    bool _setup = false;
    Tween _animation;
    Vec2 _default_position{0};
};

// Opens and closes a section of a list.
// In no scene.
class AccordionButton : public Component {
public:
    Ref<Button> _button;
    Ref<Image> _icon;
    const Sprite* _open_icon = nullptr;   // while it is closed
    const Sprite* _close_icon = nullptr;  // while it is open
    Ref<Rectangle> _transform_to_adjust;
    Vec2 _opened_sized{0}, _closed_size{0};  // Rectangle::size_delta
    bool _start_opened = false;
    NEEDS(_button, _icon, _transform_to_adjust);

    Callback<bool> on_accordion_toggled;

    bool opened() const { return _opened; }
    void OpenAccordion() { SetOpened(true); }
    void CloseAccordion() { SetOpened(false); }
    void ToggleAccordion();

protected:
    void Created() override;

private:
    void SetOpened(bool opened);

    bool _opened = false;
};

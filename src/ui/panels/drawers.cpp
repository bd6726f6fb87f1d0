/*
 * Moves a drawer between its resting place and a place off to one side, and switches a list
 * section between two fixed sizes. Both answer to taps and ignore double taps. A drawer's state
 * lives in `_hidden`, which Slide() flips before it starts the tween, turns the arrow and stores
 * the result for the next Started().
 */
#include "ui/panels/drawers.h"

#include "engine/canvas/canvas_tweens.h"
#include "engine/device/preferences.h"
#include "framework/routines.h"
#include "ui/widgets/buttons.h"

void SlideOutPanel::Started() {
    SetClick(*_button, this, [this] {
        if (!PointerEvents::IsDoubleTap())
            Slide();
    });
    TurnArrow();
    // The stored number is 1 for a drawer that is out, whatever its key says.
    if (_player_pref_save_state)
        _start_hidden = Preferences::GetInt(StateKey(), !_start_hidden) == 0;
    if (_start_hidden)
        RoutineHelpers::DoAfterDelay(this, 0.1f, [this] { Slide(); });
}

void SlideOutPanel::Slide() {
    // The resting place is read once, before the first move. Read later, it could be a place in
    // mid-slide or outside.
    if (!std::exchange(_setup, true))
        _default_position = _panel->anchored_position();
    _animation.Kill();
    _hidden = !_hidden;

    const bool is_vertical = _direction_of_slide == Up || _direction_of_slide == Down;
    const bool goes_back = _direction_of_slide == Down || _direction_of_slide == Left;
    Vec2 way(0);
    // With content 300 wide, a padding of 20 and Left, this gives (-320, 0).
    way[is_vertical] = (_content->size()[is_vertical] + _content_padding) * (goes_back ? -1 : 1);
    _animation =
        Tweens::AnchoredPosition(*_panel, _default_position + (_hidden ? way : Vec2(0)), double(_slide_duration))
            .Eased(_slide_ease);

    TurnArrow();
    if (_player_pref_save_state)
        Preferences::Set(StateKey(), int(!_hidden));
}

// To where the next slide goes.
void SlideOutPanel::TurnArrow() {
    // Going Left, a drawer that is out turns the arrow by 180 degrees; once hidden, the arrow is
    // back at 0.
    const bool goes_with_it = _direction_of_slide == Down || _direction_of_slide == Right;
    _button_image->object().SetLocalEuler({0, 0, _hidden == goes_with_it ? 180 : 0});
}

void SlideOutPanel::SetEnabled(bool status) {
    _button->SetInteractable(status);
    if (!_hidden)
        Slide();
}

void AccordionButton::Created() {
    _button->on_click.Add(this, &AccordionButton::ToggleAccordion);
    // Takes the same path as a tap, so on_accordion_toggled runs here too.
    SetOpened(_start_opened);
}

void AccordionButton::ToggleAccordion() {
    if (!PointerEvents::IsDoubleTap())
        SetOpened(!_opened);
}

void AccordionButton::SetOpened(bool opened) {
    _opened = opened;
    _transform_to_adjust->SetSizeDelta(opened ? _opened_sized : _closed_size);
    _icon->SetSprite(opened ? _close_icon : _open_icon);
    on_accordion_toggled(opened);
}

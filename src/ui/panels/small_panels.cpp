/*
 * Buttons are wired to their panels when a component starts, mostly through SetClick, and opening
 * or closing then goes through the panel's own SetActive.
 */
#include "ui/panels/small_panels.h"

#include "ui/widgets/buttons.h"

void BasicOneButtonMenu::Started() {
    SetClick(*_close_button, this, &BasicOneButtonMenu::SetActiveFromInspector, false);
    SetClick(*_menu_button, this, &BasicOneButtonMenu::SetActiveFromInspector, true);
}

void BasicOneButtonMenu::SetActive(bool active, bool instant, bool bypass_redundancy_check, bool notify) {
    // Runs ahead of the base class's redundancy check, so listeners also hear of a hide that then
    // changes nothing.
    _action();
    CanvasGroupController::SetActive(active, instant, bypass_redundancy_check, notify);
}

void BasicOneButtonMenu::SetActionButtonListener(const Callback<>& action) {
    SetClick(*_action_button, action);
}

void InfoButtonLocal::Started() {
    SetClick(*_button, this, &InfoButtonLocal::Show);
}

void InfoButtonLocal::Show() {
    // Without a Setup the label keeps the text it has. Otherwise it is filled before the panel
    // starts to fade in.
    if (_get_string) {
        auto [text, is_right_to_left] = _get_string();
        _text->SetText(text, is_right_to_left);
    }
    _canvas_group_controller->SetActive(true);
}

void StatDisplayPanel::Started() {
    CanvasGroupController* tooltip = _tooltip_canvas;
    // Clearing both events first keeps a repeated start from adding these listeners twice.
    _tooltip_button->onPointerDown.RemoveAll();
    _tooltip_button->onPointerDown.Add(tooltip, &CanvasGroupController::SetActiveFromInspector, true);
    _tooltip_button->onPointerUp.RemoveAll();
    _tooltip_button->onPointerUp.Add(tooltip, &CanvasGroupController::SetActiveFromInspector, false);
}

void StatDisplayPanel::Setup(const Sprite* sprite, std::string_view name, std::string_view value) {
    _image->SetSprite(sprite);
    _name->SetText(name);
    _value->SetText(value);
}

void LevelEndMenu::Started() {
    SetClick(*_close_button, this, &LevelEndMenu::SetActive, false);
}

/*
 * Puts numbers, sprites, colors and tooltips into small widgets. On a tile, the Set calls write
 * icon and texts and reset the colors, so SetTooltip and SetFillAmount have to come after them to
 * last. The hold button shows the tooltip while it is pressed.
 */
#include "buildings/panels/building_widgets.h"

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/render/sprite.h"
#include "ui/messages/tooltips.h"

void BuildingInventoryUI::Setup(const Sprite* icon, float curr_capacity, float max_capacity) {
    // The log line reads the icon's name, so icon must not be null.
    Log::Message(name() + " Setup " + icon->name(), this);
    _icon->SetSprite(icon);
    UpdateUI(curr_capacity, max_capacity);
}

void BuildingInventoryUI::UpdateUI(float curr_capacity, float max_capacity) {
    _max_capacity_text->SetText(Format("/ {0:N0}", max_capacity));
    _curr_capacity_text->SetText(Format("{0:N0}", curr_capacity));
}

void BuildingInventoryUI::UpdateFillImage(float start_value, float end_value, float duration) {
    // A tween still running would go on writing the same fill, so it is stopped before the new
    // start value is set.
    fill_routine.Kill();
    _fill_image->SetFill(start_value);
    fill_routine = Tweens::Value(*_fill_image, &Image::fill, &Image::SetFill, end_value, duration);
}

void ImageLabelWithBackground::Started() {
    _hold_button->onPointerDown.Add(this, [this] {
        if (_use_tooltip)
            ToolTipSystem::Show(_tooltip_content, _tooltip_header);
    });
    _hold_button->onPointerUp.Add(this, [this] {
        if (_use_tooltip)
            ToolTipSystem::Release();
    });
}

void ImageLabelWithBackground::Set(const Sprite* icon, std::string_view label, Color background_color,
                                   Color highlight_color, bool use_tooltip) {
    // This has to come first, because it makes both colors transparent.
    Set(icon, label, use_tooltip);
    SetBackgroundColor(background_color);
    SetHighlightColor(highlight_color);
}

void ImageLabelWithBackground::Set(const Sprite* icon, std::string_view label, std::string_view rank,
                                   bool use_tooltip) {
    _icon->SetSprite(icon);
    // Black turns the sprite into a silhouette, and white leaves its own colors as they are.
    _icon->SetColor(_is_blackout ? Color{0, 0, 0, 1} : Color{1, 1, 1, 1});
    _label->SetText(_is_blackout ? "???" : label);
    if (_rank)
        _rank->SetText(_is_blackout ? "" : rank);
    SetBackgroundColor({0, 0, 0, 0});
    SetHighlightColor({0, 0, 0, 0});
    // This overrides what an earlier SetTooltip switched on, but keeps its texts.
    _use_tooltip = use_tooltip;
}

void ImageLabelWithBackground::SetTooltip(std::string header, std::string content) {
    _tooltip_header = std::move(header);
    _tooltip_content = std::move(content);
    _use_tooltip = true;
}

void ImageLabelWithBackground::SetFillAmount(float amount) {
    _highlight->SetFill(amount);
    // An amount of 0.5 gets the filling color; 1 and above gets the filled one.
    SetHighlightColor(amount >= 1 ? _filled_color : _filling_color);
}

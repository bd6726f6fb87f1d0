/*
 * Builds a panel that shows the share of each kind of tile twice, as a slider from 0 to 1 and as a
 * text in percent. AddTileSettings makes the widgets and hands them to the fields; once started, a
 * field passes each change of one widget on to the other. The slider holds the value that counts,
 * and the text is a rounded view of it until somebody types.
 */
#include "workshop/maps/tile_settings.h"

#include "engine/canvas/canvas.h"
#include "engine/core/text.h"
#include "scenes/kit/pieces.h"

void MapTileTypeSettingsField::Started() {
    // Comes before the two are linked, so the rounded text doesn't flow back: a share of 0.12344
    // shows as 12.34, while the slider keeps 0.12344.
    UpdateLabel(_default_value);
    _percentage_slider->on_change.Add(this, &MapTileTypeSettingsField::UpdateLabel);
    _percentage_input_field->on_change.Add(this, &MapTileTypeSettingsField::UpdateSlider);
}

void MapTileTypeSettingsField::Destroyed() {
    if (_percentage_slider)
        _percentage_slider->on_change.Remove(this, &MapTileTypeSettingsField::UpdateLabel);
    if (_percentage_input_field)
        _percentage_input_field->on_change.Remove(this, &MapTileTypeSettingsField::UpdateSlider);
}

void MapTileTypeSettingsField::UpdateLabel(float value) {
    // 0.125 becomes "12.5" and 0.05 becomes "5". The # signs drop zeros, so a share of 0 would
    // leave an empty text, which is replaced by "0".
    const std::string percent = Format("{0:#.##}", value * 100);
    _percentage_input_field->SetText(percent.empty() ? "0" : percent);
}

void MapTileTypeSettingsField::UpdateSlider(const std::string& text) {
    if (float percent = 0; ParseNumber(text, percent))
        _percentage_slider->SetValue(percent / 100);
}

void MapTileSettingsUI::SetupButtons() {
    // Clears the button first, so that setting it up twice doesn't leave two handlers on it.
    _back_button->on_click.RemoveAll();
    _back_button->on_click.Add(this, [this] { _canvas_group_controller->SetActive(false); });
}

void MapTileSettingsUI::SaveCurrentValuesAsNewDefaults() {
    for (MapTileTypeSettingsField* field : _tile_settings_fields)
        field->SaveCurrentValueAsNewDefault();
}

MapTileSettingsUI& AddTileSettings(SceneObject& scene, const OrderedMap<std::string, float>& shares) {
    Rectangle& place = ScreenCanvas::New("Tile settings", &scene).New("Panel").At(Spot::kCenter, {1024, 900});
    auto& settings = place.Add<MapTileSettingsUI>();
    settings._canvas_group_controller = Pieces::Panel(place);
    settings._canvas_group_controller->_start_active = true;
    const Look::Panel panel = Look::ListPanel(place, "Tiles");
    settings._back_button = panel.close;

    for (const auto& [kind, share] : shares) {
        Rectangle& room = Pieces::Setting(panel.rows, kind).SetSize({620, 104});
        auto& field = room.object().parent()->Add<MapTileTypeSettingsField>();
        field._default_value = share;
        field._percentage_slider = Look::Slider(room.New("Slider").Fill({40, 0, 240, 0}));
        field._percentage_slider->SetValue(share);
        field._percentage_input_field = Look::Field(room.New("Percent").At(Spot::kRight, {180, 96}));
        field._percentage_input_field->content_type = ContentType::kDecimal;
        settings._tile_settings_fields.push_back(field);
    }
    return settings;
}

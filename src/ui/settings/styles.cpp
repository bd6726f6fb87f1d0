/*
 * Carries the chosen style from the saved settings to what is painted with it. StyleManager looks
 * up the saved key and puts the style into the shared value; a StyleController waits for the
 * execution state, then paints its target and listens for changes. A click on an option sets the
 * same shared value, which repaints the listening controllers and lets StyleManager store the key.
 * Dark mode is loaded and stored in much the same way, as a separate flag.
 */
#include "ui/settings/styles.h"

#include <algorithm>

#include "persistence/execution_states.h"

namespace {

// The saved choices are found under these names; under another name the defaults would be used.
constexpr const char* kStyleKey = "style_type";
constexpr const char* kDarkmodeKey = "darkmode_enabled";

}  // namespace

void StyleType::Fields(FieldList& field) {
    field("key", key);
    field("image_color", image_color);
    field("image_color_transparent", image_color_transparent);
    field("inside_image_color", inside_image_color);
    field("colored_image_color", colored_image_color);
    field("button_color", button_color);
    field("button_inactive_color", button_inactive_color);
    field("text_color", text_color);
    field("text_inactive_color", text_inactive_color);
    field("text_colored_background_color", text_colored_background_color);
}

void SharedStyleType::Fields(FieldList& field) {
    Shared::Fields(field);
    field("execution_state_to_load", execution_state_to_load);
}

SharedStyleType& SharedStyleType::Get() {
    constexpr const char* kName = "shared_style_type";
    if (auto* shared = Assets::Find<SharedStyleType>(kName))
        return *shared;
    // Without the designer's data there is one that never changes.
    auto* shared = Assets::Create<SharedStyleType>(kName);
    shared->_value = Assets::Create<StyleType>("style");
    shared->execution_state_to_load = Assets::Create<ExecutionState>("es_style");
    return *shared;
}

Color StyleColor::In(const StyleType& style) const {
    const Color &paper = style.image_color, own = of_style ? style.*of_style : Color();
    // With channels from 0 to 1 the sum is at most 3, and more than half of that counts as light:
    // cream paper FFF7E8 gives about 2.88 and takes on_light. Alpha is multiplied too, so 1 in the
    // style and 0.5 in the shade give 0.5.
    const Color& shade = paper.r + paper.g + paper.b > 1.5f ? on_light : on_dark;
    return {own.r * shade.r, own.g * shade.g, own.b * shade.b, own.a * shade.a};
}

// --- The player's choice

void StyleManager::Load() {
    _user_data_persistent->data->IsLoaded({this, &StyleManager::LoadSettings});
}

void StyleManager::LoadSettings() {
    const std::string key = _user_data_persistent->data->strings.Get(kStyleKey, _default_style_type->key);
    auto saved = std::find_if(_style_types.begin(), _style_types.end(), [&](auto* style) { return style->key == key; });
    if (saved == _style_types.end())
        Log::Warning("StyleTypeManager: No StyleType found for key '" + key + "', using default style type.", this);
    // SaveSettings is taken off while the value is set, so that loading doesn't write back, above
    // all not the default in place of an unknown key. This also keeps a second load from adding it
    // twice.
    _shared_style_type->OnValueChanged.Remove(this, &StyleManager::SaveSettings);
    _shared_style_type->SetValue(saved == _style_types.end() ? _default_style_type : *saved);
    _shared_style_type->OnValueChanged.Add(this, &StyleManager::SaveSettings);
    _is_setup = true;
}

void StyleManager::SaveSettings() {
    if (_is_setup)
        _user_data_persistent->data->strings.Set(kStyleKey, _shared_style_type->Value()->key);
}

void StyleManager::Destroyed() {
    if (_is_setup)
        _shared_style_type->OnValueChanged.Remove(this, &StyleManager::SaveSettings);
}

void DarkmodeController::Load() {
    // The same order as in StyleManager::LoadSettings, for the same reason. The settings are read
    // at once here, without waiting for them.
    _darkmode_enabled->OnValueChanged.Remove(this, &DarkmodeController::SaveSettings);
    _darkmode_enabled->SetValue(_user_data_persistent->data->bools.Get(kDarkmodeKey, _darkmode_default_state));
    _darkmode_enabled->OnValueChanged.Add(this, &DarkmodeController::SaveSettings);
    _is_setup = true;
}

void DarkmodeController::SaveSettings() {
    if (_is_setup)
        _user_data_persistent->data->bools.Set(kDarkmodeKey, _darkmode_enabled->Value());
}

void DarkmodeController::Destroyed() {
    if (_is_setup)
        _darkmode_enabled->OnValueChanged.Remove(this, &DarkmodeController::SaveSettings);
}

// --- What follows the style

void StyleController::Enabled() {
    if (!_is_setup && _shared_style_type)
        _shared_style_type->execution_state_to_load->HasCompleted(name(), {this, &StyleController::Setup});
}

void StyleController::Setup() {
    // The object may be enabled again before the state completes, and Setup may then be called
    // more than once; only the first call adds the listener.
    if (_is_setup)
        return;
    _shared_style_type->OnValueChanged.Add(this, &StyleController::UpdateColor);
    UpdateColor();
    _is_setup = true;
}

void StyleController::Destroyed() {
    if (_shared_style_type)
        _shared_style_type->OnValueChanged.Remove(this, &StyleController::UpdateColor);
}

void StyleController::UpdateColor() {
    Graphic* painted = target();
    // A colour that differs from the last one painted here was set by other code and stays,
    // through later style changes too. The first call paints in any case.
    if (_has_painted && !(painted->color() == _painted))
        return;
    _has_painted = true;
    _painted = ColorIn(*_shared_style_type->Value());
    painted->SetColor(_painted);
}

Color BackgroundStyleController::ColorIn(const StyleType& style) const {
    // With both _is_colored and _is_inside set, colored_image_color is taken.
    return _is_colored       ? style.colored_image_color
           : _is_inside      ? style.inside_image_color
           : _is_transparent ? style.image_color_transparent
                             : style.image_color;
}

void TextStyleController::Enabled() {
    // Must come before the base's Enabled, which leads to painting through target().
    if (!_text)
        AssignText();
    StyleController::Enabled();
}

// --- Where the player chooses it

void StyleTypeOptionPanel::Created() {
    _button->on_click.RemoveAll();
    _button->on_click.Add(this, &StyleTypeOptionPanel::OnClick);
}

void StyleTypeOptionPanel::Setup(StyleType* style) {
    _style_type = style;
    UpdateContents();
    _shared_style_type->OnValueChanged.AddOnce(this, &StyleTypeOptionPanel::UpdateContents);
    _is_setup = true;
}

void StyleTypeOptionPanel::Destroyed() {
    if (_is_setup)
        _shared_style_type->OnValueChanged.Remove(this, &StyleTypeOptionPanel::UpdateContents);
}

void StyleTypeOptionPanel::UpdateContents() {
    // These colours come from the option's own style, not from the one in force, so only the
    // highlight changes with the player's choice.
    _image->SetColor(_style_type->image_color);
    _image_button->SetColor(_style_type->button_color);
    _text_main->SetColor(_style_type->text_color);
    _highlight->SetActive(_shared_style_type->Value() == _style_type);
}

void StyleTypeOptionPanel::OnClick() {
    _shared_style_type->SetValue(_style_type);
    UpdateContents();
}

void StyleTypePanel::Started() {
    for (StyleType* style : _style_types) {
        auto* option = _pooler_ui->Get<StyleTypeOptionPanel>();
        option->Setup(style);
        option->object().SetActive(true);
    }
}

ASSET_CLASS(SharedStyleType);
ASSET_CLASS(StyleType);

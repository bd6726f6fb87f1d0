/*
 * Keeps the dark mode switch and the chosen style in agreement, and wires the loading of the
 * style, quality and frame rate settings to the app's events. NightSwitch listens to both shared
 * values and corrects whichever one lags behind. AddPlayerSettings creates the components, gives
 * them their choices and fixes the order in which they load.
 */
#include "scenes/settings.h"

#include "persistence/execution_states.h"
#include "scenes/wiring.h"
#include "ui/quality_settings.h"
#include "ui/styles.h"

namespace {

// The dark style is one of the styles, and also has a switch of its own.
class NightSwitch : public Component {
public:
    SharedStyleType* _shared_style_type = nullptr;
    StyleType* _default_style_type = nullptr;
    StyleType* _dark_style_type = nullptr;
    SharedBool* _darkmode_enabled = nullptr;

protected:
    // The four pointers above must be set before this runs. Starting from the default style gives
    // the switch a day style to return to even if the dark one is loaded first.
    void Created() override {
        _by_day = _default_style_type;
        _darkmode_enabled->OnValueChanged.Add(this, &NightSwitch::FollowSwitch);
        _shared_style_type->OnValueChanged.Add(this, &NightSwitch::FollowStyle);
    }
    void Destroyed() override {
        _darkmode_enabled->OnValueChanged.Remove(this, &NightSwitch::FollowSwitch);
        _shared_style_type->OnValueChanged.Remove(this, &NightSwitch::FollowStyle);
    }

private:
    bool IsNight() const { return _shared_style_type->Value() == _dark_style_type; }
    // Acts just on a mismatch, which keeps the two handlers from calling each other endlessly.
    // From meadow green, switching on sets the dark style; switching off brings meadow green back.
    void FollowSwitch() {
        if (_darkmode_enabled->Value() != IsNight())
            _shared_style_type->SetValue(IsNight() ? _by_day : _dark_style_type);
    }
    // A day style is remembered before the switch is corrected, so FollowSwitch finds the two in
    // agreement and does not set the style again.
    void FollowStyle() {
        if (!IsNight())
            _by_day = _shared_style_type->Value();
        if (_darkmode_enabled->Value() != IsNight())
            _darkmode_enabled->SetValue(IsNight());
    }

    // The last style seen that was not the dark one.
    StyleType* _by_day = nullptr;
};

}  // namespace

void AddPlayerSettings(SceneObject& scene) {
    Put<NightSwitch>(scene, "NightSwitch");
    auto& darkmode = Put<DarkmodeController>(scene, "DarkmodeController");
    auto& styles = Put<StyleManager>(scene, "StyleManager");
    styles._style_types = {style_cream, style_meadow_green, style_blossom, style_night};
    // es_style is completed last, so whatever waits for it finds dark mode and style loaded.
    When(user_loaded, darkmode, &DarkmodeController::Load)
        .Then(styles, &StyleManager::Load)
        .Then(es_style, &ExecutionState::Complete, styles.name());

    auto& quality = Put<QualitySettingsGeneral>(scene, "QualitySettingsGeneral");
    quality._string_options = quality_options;
    quality._quality_settings_templates = {quality_template_low, quality_template_medium, quality_template_high};
    auto& frame_rate = Put<QualitySettingsFPS>(scene, "QualitySettingsFPS");
    frame_rate._string_options = fps_options;
    auto& first_guess = Put<QualitySettingsAutoChecker>(scene, "QualitySettingsAutoChecker");
    // Loading hangs on app_loaded, the automatic choice below on app_loaded_first.
    When(app_loaded, quality, &QualitySettingsGeneral::Load).Then(frame_rate, &QualitySettingsFPS::Load);
    When(app_loaded_first, first_guess, &QualitySettingsAutoChecker::AutoSetQuality);
    When(set_quality, quality, &QualitySettingsGeneral::SetQuality);
}

// How fine the picture is, and how many frames there are a second. The player chooses both; the game makes a first
// guess from the device, and offers less when it doesn't keep up.
#pragma once

#include <string>
#include <vector>

#include "engine/canvas/button.h"
#include "engine/canvas/label.h"
#include "engine/scene/routine.h"
#include "framework/event_channels.h"
#include "ui/panels/panels.h"
#include "ui/widgets/ranges.h"
#include "ui/widgets/shared_string_loaders.h"

class TranslationData;

// --- What the designer sets

// Another setting that goes with a quality: its frame rate, say.
struct QualitySettingsPaired {
    SharedStringLoaderPersistent* _quality_loader = nullptr;
    StringOption* _string_option = nullptr;

    void Fields(FieldList& field);
};

class QualitySettingsTemplate : public Asset {
public:
    StringOption* string_option = nullptr;  // the quality it stands for
    std::vector<QualitySettingsPaired> _paired_settings;

    void Set();
    void Fields(FieldList& field) override;
};

// For devices that have less than this, unless an earlier tier has taken them.
class QualitySettingsTier : public Asset {
public:
    float graphics_memory_size_gb = 0;
    int android_api_level = 0;
    int ios_version_major = 0;
    QualitySettingsTemplate* template_ = nullptr;  // "template" in files

    void Fields(FieldList& field) override;
};

// The weakest devices come first. All that no tier has taken get the last one.
class QualitySettingsTiers : public SharedList<QualitySettingsTier*> {};

// --- The player's choices. The keys of their options end with the engine's level ("quality_low") and with the number
// of frames ("fps_30").

class QualitySettingsGeneral : public Component {
public:
    SharedStringLoaderPersistent* _quality_general_loader = nullptr;
    StringOptions* _string_options = nullptr;
    UserDataPersistentContainer* _data_persistent = nullptr;
    std::vector<QualitySettingsTemplate*> _quality_settings_templates;
    GameEvent* _refresh_settings_menu_debug = nullptr;
    NEEDS(_quality_general_loader, _string_options, _data_persistent, _refresh_settings_menu_debug);

    // As soon as the player's settings are there.
    void Load();
    void Save() { _quality_general_loader->Save(); }
    // Takes a key, and saves nothing.
    void SetQuality(const Payload& key);

private:
    void LoadData();
    void OnValueChanged();
    void UseQuality(const std::string& key, bool is_loading);
};

class QualitySettingsFPS : public Component {
public:
    SharedStringLoaderPersistent* _fps_loader = nullptr;
    StringOptions* _string_options = nullptr;
    UserDataPersistentContainer* _data_persistent = nullptr;
    NEEDS(_fps_loader, _string_options, _data_persistent);

    void Load();
    void Save() { _fps_loader->Save(); }

private:
    void LoadData();
    void OnValueChanged();
    void SetFPS(const std::string& key);
};

// --- The game's own proposals

class QualitySettingsAutoChecker : public Component {
public:
    GameEvent* _show_quality_settings_auto_checker_panel = nullptr;
    UserDataPersistentContainer* _user_data_persistent = nullptr;
    QualitySettingsTiers* _quality_settings_tiers = nullptr;
    SharedString* _shared_string_quality_general = nullptr;
    NEEDS(_show_quality_settings_auto_checker_panel, _user_data_persistent, _quality_settings_tiers,
          _shared_string_quality_general);

    // From what the device is.
    void AutoSetQuality();
    // Counts frames for half a minute, and offers less when there are far too few.
    void StartSampling();

private:
    Routine Sample();
    void CheckAverages();
    void Count(const std::string& key);

    std::vector<float> _samples;  // frames a second
    Routine _sample_routine;
};

class QualitySettingsAutoCheckerPanel : public Component {
public:
    Ref<Button> _button_yes, _button_no;
    Ref<CanvasGroupController> _canvas_group_controller;
    Ref<Label> _text_quality;
    StringOptions* _string_options_quality_general = nullptr;  // the lowest first
    TranslationData* _td_quality_setting = nullptr;
    SharedString* _shared_string_quality_general = nullptr;
    NEEDS(_button_yes, _button_no, _canvas_group_controller, _text_quality, _string_options_quality_general,
          _td_quality_setting, _shared_string_quality_general);

    void Show();
    void HandleYes();
    void HandleNo();

protected:
    void Started() override;

private:
    StringOption* _new_quality = nullptr;
};

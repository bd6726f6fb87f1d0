/*
 * Applies the quality level and the frame rate, which are kept as option keys in shared strings.
 * Loading fills a string and applies it; later changes arrive through OnValueChanged, which
 * applies and saves them. The auto checker proposes a level from the device's facts by writing
 * such a string, and later measures the frame rate. If that is too low it raises a channel, and
 * the panel can offer the next lower option, again by writing a string.
 */
#include "ui/settings/quality_settings.h"

#include <algorithm>
#include <numeric>
#include <optional>

#include "engine/core/rounding.h"
#include "engine/core/text.h"
#include "engine/device/facts.h"
#include "engine/device/window.h"
#include "engine/render/drawing.h"
#include "engine/scene/frame_time.h"
#include "framework/routines.h"
#include "persistence/save_containers.h"
#include "texts/common.h"
#include "ui/texts/translations.h"

namespace {

// At four samples a second, 120 take at least 30 seconds.
constexpr int kSampleSize = 120;
// The part of the target that may be missing: with a target of 60, an average below 40.2 is too
// slow.
constexpr float kTolerance = 0.33f;

std::string AfterLastUnderscore(const std::string& key) {
    // Without an underscore rfind gives npos, and npos + 1 is 0, so the whole key comes back.
    return key.substr(key.rfind('_') + 1);
}

// -1 when there is none.
int IndexOf(const StringOptions& options, const std::string& key) {
    auto found = std::find_if(options.value.begin(), options.value.end(),
                              [&](const StringOption* option) { return option->key() == key; });
    return found == options.value.end() ? -1 : int(found - options.value.begin());
}

// None when the system's name doesn't tell.
std::optional<int> AndroidApiLevel(const std::string& system_name) {
    constexpr std::string_view kMark = "API-";
    constexpr size_t kDigits = 3;
    const size_t mark = system_name.find(kMark);
    int level;
    // The test for npos must come first: adding to it wraps round to a small number, and the
    // digits would be read from the wrong place.
    if (mark == std::string::npos || mark + kMark.size() + kDigits > system_name.size() ||
        !ParseNumber(system_name.substr(mark + kMark.size(), kDigits), level))
        return {};
    return level;
}

}  // namespace

void QualitySettingsPaired::Fields(FieldList& field) {
    field("_quality_loader", _quality_loader);
    field("_string_option", _string_option);
}

void QualitySettingsTemplate::Set() {
    // Each value goes through SetValue, so whoever listens to a single setting hears of it.
    for (const QualitySettingsPaired& paired : _paired_settings)
        paired._quality_loader->shared_string->SetValue(paired._string_option->key());
}

void QualitySettingsTemplate::Fields(FieldList& field) {
    field("string_option", string_option);
    field("_paired_settings", _paired_settings);
}

void QualitySettingsTier::Fields(FieldList& field) {
    field("graphics_memory_size_gb", graphics_memory_size_gb);
    field("android_api_level", android_api_level);
    field("ios_version_major", ios_version_major);
    // The member has an underscore because the bare word is reserved in C++; the field's name does
    // without.
    field("template", template_);
}

// --- The quality

void QualitySettingsGeneral::Load() {
    _data_persistent->data->IsLoaded({this, &QualitySettingsGeneral::LoadData});
}

void QualitySettingsGeneral::LoadData() {
    SharedString& key = *_quality_general_loader->shared_string;
    // While the saved key is loaded nobody listens here, or it would count as a change, be saved
    // again and bring the template with it. Removing first also keeps a second load from listening
    // twice.
    key.OnValueChanged.Remove(this, &QualitySettingsGeneral::OnValueChanged);
    _quality_general_loader->Load();
    key.OnValueChanged.Add(this, &QualitySettingsGeneral::OnValueChanged);
    UseQuality(key.Value(), true);
}

void QualitySettingsGeneral::OnValueChanged() {
    const std::string& key = _quality_general_loader->shared_string->Value();
    // An unknown key is neither applied nor saved.
    if (IndexOf(*_string_options, key) < 0) {
        Log::Warning(name() + " Option not found " + key, this);
        return;
    }
    UseQuality(key, false);
    Save();
}

// Applies the key only: the shared string isn't written and nothing is saved.
void QualitySettingsGeneral::SetQuality(const Payload& key) {
    if (const auto* text = key.As<std::string>())
        UseQuality(*text, false);
    else
        Log::Warning(name() + " SetQuality key is null", this);
}

void QualitySettingsGeneral::UseQuality(const std::string& key, bool is_loading) {
    const auto& levels = Drawing::QualityLevels();
    // The levels are compared in lower case, so a key like "Quality_High" looks for a level named
    // "high".
    const std::string wanted = ToLower(AfterLastUnderscore(key));
    auto level = std::find(levels.begin(), levels.end(), wanted);
    // When the level is already in use the template isn't applied either, so single settings that
    // were changed since stay as they are.
    if (level == levels.end() || int(level - levels.begin()) == Drawing::Quality())
        return;
    Drawing::SetQuality(int(level - levels.begin()));
    // At loading only the level is set. The template would overwrite the single settings.
    if (is_loading)
        return;
    // Templates are found by the whole key, not by its last part as the levels are.
    auto its_own = std::find_if(_quality_settings_templates.begin(), _quality_settings_templates.end(),
                                [&](const auto* settings) { return settings->string_option->key() == key; });
    if (its_own == _quality_settings_templates.end())
        Log::Warning(name() + " No template found for " + key, this);
    else
        (*its_own)->Set();
    // Comes after the template has written its values, so listeners find the new ones.
    _refresh_settings_menu_debug->Raise(name());
}

// --- The frame rate

void QualitySettingsFPS::Load() {
    _data_persistent->data->IsLoaded({this, &QualitySettingsFPS::LoadData});
}

void QualitySettingsFPS::LoadData() {
    SharedString& key = *_fps_loader->shared_string;
    // As with the quality, loading must not look like a change.
    key.OnValueChanged.Remove(this, &QualitySettingsFPS::OnValueChanged);
    _fps_loader->Load();
    key.OnValueChanged.Add(this, &QualitySettingsFPS::OnValueChanged);
    SetFPS(key.Value());
}

void QualitySettingsFPS::OnValueChanged() {
    const std::string& key = _fps_loader->shared_string->Value();
    if (IndexOf(*_string_options, key) < 0) {
        Log::Warning(name() + " Option not found " + key, this);
        return;
    }
    SetFPS(key);
    Save();
}

void QualitySettingsFPS::SetFPS(const std::string& key) {
    int rate;
    // "fps_60" sets 60. A last part that is no number, or is zero or less, leaves the rate alone.
    if (ParseNumber(AfterLastUnderscore(key), rate) && rate > 0)
        Window::SetTargetFrameRate(rate);
    else
        Log::Warning(name() + " Option not found " + _fps_loader->shared_string->Value(), this);
}

// --- What the game proposes

void QualitySettingsAutoChecker::AutoSetQuality() {
    const Facts& device = Facts::Get();
    // From megabytes to the gigabytes of the tiers: 3072 becomes 3.
    const float graphics_memory = float(device.graphics_memory) / 1024;
    Log::Message(Format("{0} {1} {2} {3} {4} {5}", this, graphics_memory, float(device.system_memory) / 1024,
                        device.shader_level, device.processors, device.system_name),
                 this);
    const std::optional<int> api_level = AndroidApiLevel(device.system_name);
    const std::string checked =
        Format("{0} Checking Android API version {1} (could be wrong)", this, api_level.value_or(0));
    api_level ? Log::Warning(checked, this) : Log::Message(checked, this);

    const auto& tiers = _quality_settings_tiers->Value();
    // A tier's figures are limits the device stays below, and falling below one of them is enough.
    // Memory of 0 counts as unknown and is left out, or it would fit the first tier with a limit
    // above 0. The same goes for a missing API level.
    auto fits = [&](const QualitySettingsTier* tier) {
        return (device.graphics_memory > 0 && tier->graphics_memory_size_gb > graphics_memory) ||
               (api_level && tier->android_api_level > *api_level);
    };
    // The first fit wins, so the tiers must run from weak to strong. With limits of 2, 4 and 8 GB,
    // a device with 3 GB gets the second.
    auto chosen = std::find_if(tiers.begin(), tiers.end(), fits);
    // A device above all limits gets the last tier. The list must not be empty.
    const QualitySettingsTier& tier = chosen == tiers.end() ? *tiers.back() : **chosen;
    // Only the key is written here; applying it is up to whoever listens to the string.
    _shared_string_quality_general->SetValue(tier.template_->string_option->key());
    Count("auto_set_quality");
}

void QualitySettingsAutoChecker::Count(const std::string& key) {
    auto& ints = _user_data_persistent->data->ints;
    // Added as a double, so the sum can't overflow an int before ToInt gets it.
    ints.Set(key, ToInt(ints.Get(key) + 1.0));
}

void QualitySettingsAutoChecker::StartSampling() {
    // Stopped before the samples are cleared, or two routines would fill the same list.
    _sample_routine.Stop();
    _samples.clear();
    _sample_routine = StartRoutine(Sample());
}

Routine QualitySettingsAutoChecker::Sample() {
    // The first two seconds are left out of the average.
    co_await Yielders::Get(2);
    while (_samples.size() < kSampleSize) {
        co_await Yielders::Get(0.25f);
        // The rate of the one frame after the wait: 0.02 seconds give 50.
        _samples.push_back(1 / FrameTime::Length());
    }
    CheckAverages();
}

void QualitySettingsAutoChecker::CheckAverages() {
    // Counts every finished check, also when the panel isn't asked for.
    Count("ask_quality_down");
    const float target = float(Window::TargetFrameRate());
    // Needs at least one sample, which Sample has seen to.
    const float average = std::accumulate(_samples.begin(), _samples.end(), 0.f) / float(_samples.size());
    // A fast screen that sets its own pace is no reason to offer less.
    if ((target - average) / target > kTolerance)
        _show_quality_settings_auto_checker_panel->Raise(name());
}

void QualitySettingsAutoCheckerPanel::Started() {
    _button_yes->on_click.RemoveAll();
    _button_yes->on_click.Add(this, &QualitySettingsAutoCheckerPanel::HandleYes);
    _button_no->on_click.RemoveAll();
    _button_no->on_click.Add(this, &QualitySettingsAutoCheckerPanel::HandleNo);
}

void QualitySettingsAutoCheckerPanel::Show() {
    const auto& options = _string_options_quality_general->value;
    const int current = IndexOf(*_string_options_quality_general, _shared_string_quality_general->Value());
    // The options must run from low to high: at index 2 the offer is index 1. The lowest (0) and
    // an unknown key (-1) give none, which also clears an offer from an earlier show.
    _new_quality = current > 0 ? options[current - 1] : nullptr;
    if (!_new_quality)  // nothing to offer
        return;
    _canvas_group_controller->SetActive(true);
    _text_quality->SetText(_td_quality_setting->text + ": " +
                               Format(td_from_to->text, options[current]->display_name(), _new_quality->display_name()),
                           _td_quality_setting->is_right_to_left);
}

void QualitySettingsAutoCheckerPanel::HandleYes() {
    if (!_new_quality) {
        Log::Warning(name() + " No quality was set, shouldn't have gotten here", this);
        return;
    }
    // Writing the key is all; its listeners do the rest.
    _shared_string_quality_general->SetValue(_new_quality->key());
    _canvas_group_controller->SetActive(false);
}

void QualitySettingsAutoCheckerPanel::HandleNo() {
    // The refusal isn't stored, so a later Show can ask again.
    _canvas_group_controller->SetActive(false);
}

// QualitySettingsPaired isn't listed, since it lies within its template and is no asset of its
// own.
ASSET_CLASS(QualitySettingsTemplate);
ASSET_CLASS(QualitySettingsTier);
ASSET_CLASS(QualitySettingsTiers);

// The records in which the game kept its player before there were save containers.
#pragma once

#include <string>
#include <vector>

#include "persistence/save_fields.h"
#include "persistence/saved_scene_objects.h"

// The common part of the older records. A derived record that overrides SetDefaults, CheckData or
// Fields has to call the version here as well, or the time of the last save is left out.
class DataTemplate {
public:
    virtual ~DataTemplate() = default;

    // The clock is read when the record is constructed, so the default is that moment and not the
    // moment of a later SetDefaults.
    DataSimple<DateTime> Time_last_saved{"Time Last Saved", Clock::UtcNow()};

    virtual void SetDefaults();
    virtual void CheckData();
    // Fills in something to look at.
    virtual void TestData() {}
    // The records don't call this themselves: whoever saves one has to.
    void UpdateTimeLastSaved() { Time_last_saved.SetValue(Clock::UtcNow()); }

    virtual void Fields(FieldList& field);
};

class DataPrimary : public DataTemplate {
public:
    DataSimple<std::string> App_version{"App Version", "1"};
    DataSimple<std::string> Language{"Language", "en"};
    DataSimple<bool> Asked_to_rate{"Asked to Rate", false};
    // Only "required" starts as true. Analytics and advertising stay off until something sets
    // them.
    DataDictionary<std::string, bool> Data_consent{
        "Data Consent", {{"required", true}, {"asked", false}, {"analytics", false}, {"advertising", false}}};
    // Has no defaults, so a reader must expect a key to be absent.
    DataDictionary<std::string, bool> Paid{"Paid"};
    DataSimple<int> Save_version{"Save Version", 1};
    DataSimple<DateTime> Time_installed{"Time Installed", Clock::UtcNow()};

    void SetDefaults() override;
    void CheckData() override;
    void TestData() override;
    void Fields(FieldList& field) override;
};

class DataSettings : public DataTemplate {
public:
    // TestData cuts its keys to the date, which gives one entry per day with a list of values for
    // its sessions.
    DataDictionary<DateTime, std::vector<float>> List_sessions{"List Sessions"};
    DataDictionary<std::string, bool> Settings_bools{
        "Settings Bools", {{"sfx", true}, {"music", true}, {"social_connected", false}, {"notifications", false}}};
    // "sfx" and "music" are keys in Settings_bools too: there they are switches, here numbers.
    DataDictionary<std::string, float> Settings_floats{
        "Settings Floats", {{"sfx", 1}, {"music", 1}, {"music_track", 0}, {"time_sec", 30}, {"time_limit", 30}}};
    DataDictionary<std::string, float> Statistics{
        "Stats Dict", {{"total_time", 0}, {"total_sessions", 0}, {"consecutive_days", 0}, {"days_with_session", 0}}};
    // Starts at -1, which tells the entry apart from a score of 0.
    DataDictionary<std::string, int> Score_by_lives{"Score by Lives", {{"level_1", -1}}};
    DataDictionary<std::string, std::vector<SavedSceneObject>> Saved_scene_objects{"Saved Objects"};
    // A float holds every whole number only up to 16777216; beyond that, adding 1 can be lost.
    DataSimple<float> Currency{"Currency", 10};

    void SetDefaults() override;
    void CheckData() override;
    void TestData() override;
    void Fields(FieldList& field) override;
};

// Not a SaveField, so it can't join the lists that the records loop over.
class DataString {
public:
    std::string Value;

    explicit DataString(std::string name = {}, std::string default_value = {})
        : _name(std::move(name)), _default_value(std::move(default_value)) {}
    void SetValue(std::string value) { Value = std::move(value); }
    void SetDefault();

    void Fields(FieldList& field);

private:
    std::string _name;
    std::string _default_value;
};

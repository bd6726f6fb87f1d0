/*
 * Fills, checks and lists the fields of the older player records. DataPrimary and DataSettings
 * treat their own fields first when setting defaults or checking, then call DataTemplate for the
 * time of the last save; Fields goes the other way round and starts with the base. TestData
 * overwrites some values with invented ones, so it has no place on a real player's record.
 */
#include "persistence/older_user_data.h"

#include "engine/core/class_name.h"

void DataTemplate::SetDefaults() {
    // Logged before the reset, so that the log still shows the time that is about to be lost.
    Log::Message(Format("{0} Time Last Saved: {1}", ClassNameOf(*this), Time_last_saved.Value()));
    Time_last_saved.SetDefault(true);
}

void DataTemplate::CheckData() {
    Time_last_saved.CheckData(DateTime::kMin);
}

void DataTemplate::Fields(FieldList& field) {
    field("Time_last_saved", Time_last_saved);
}

void DataPrimary::SetDefaults() {
    Log::Message("UserData: SetDefaults");
    // The fields are of different template types, so the loop reaches them through their common
    // base, SaveField. A new field has to be added to this list by hand.
    for (SaveField* field : std::initializer_list<SaveField*>{&App_version, &Language, &Asked_to_rate, &Data_consent,
                                                              &Paid, &Save_version, &Time_installed})
        field->SetDefault(true);
    DataTemplate::SetDefaults();
}

void DataPrimary::CheckData() {
    Log::Message(Format("Save_version: {0}", Save_version.Value()));
    Data_consent.CheckData();
    Paid.CheckData();
    Log::Message(Format("Time_installed: {0}", Time_installed.Value()));
    Time_installed.CheckData(DateTime::kMin);
    DataTemplate::CheckData();
}

void DataPrimary::TestData() {
    // 60 days back, which is further than the oldest session, 45 days ago, that
    // DataSettings::TestData makes up.
    Time_installed.SetValue(Clock::UtcNow() - TimeSpan::FromDays(60));
}

void DataPrimary::Fields(FieldList& field) {
    DataTemplate::Fields(field);
    field("App_version", App_version);
    field("Language", Language);
    field("Asked_to_rate", Asked_to_rate);
    field("Data_consent", Data_consent);
    field("Paid", Paid);
    field("Save_version", Save_version);
    field("Time_installed", Time_installed);
}

void DataSettings::SetDefaults() {
    Log::Message("UserData: SetDefaults");
    for (SaveField* field : std::initializer_list<SaveField*>{&List_sessions, &Settings_bools, &Settings_floats,
                                                              &Statistics, &Saved_scene_objects, &Currency})
        field->SetDefault(true);
    DataTemplate::SetDefaults();
}

void DataSettings::CheckData() {
    for (SaveField* field : std::initializer_list<SaveField*>{&List_sessions, &Settings_bools, &Settings_floats,
                                                              &Statistics, &Score_by_lives, &Saved_scene_objects})
        field->CheckData();
    DataTemplate::CheckData();
}

void DataSettings::TestData() {
    List_sessions.Clear();
    // The days 0 to 8 are an unbroken run of 9, and the list has 15 days in all. The
    // consecutive_days, total_sessions and days_with_session below repeat these counts, so change
    // them together.
    for (int days : {0, 1, 2, 3, 4, 5, 6, 7, 8, 12, 13, 20, 27, 34, 45})
        List_sessions.Set((Clock::UtcNow() - TimeSpan::FromDays(days)).Date(), {5});
    Statistics.SetValue(
        {{"total_time", 100}, {"total_sessions", 15}, {"consecutive_days", 9}, {"days_with_session", 15}});
    Currency.SetValue(143242);
}

void DataSettings::Fields(FieldList& field) {
    DataTemplate::Fields(field);
    field("List_sessions", List_sessions);
    field("Settings_bools", Settings_bools);
    field("Settings_floats", Settings_floats);
    field("Statistics", Statistics);
    field("Score_by_lives", Score_by_lives);
    field("Saved_scene_objects", Saved_scene_objects);
    field("Currency", Currency);
}

// Needed even for a new object, because the constructor stores the default without putting it into
// Value.
void DataString::SetDefault() {
    Log::Message(Format("[{0}] Setting Defaults", _name));
    Value = _default_value;
}

// Name and default aren't listed; they come from the constructor.
void DataString::Fields(FieldList& field) {
    field("Value", Value);
}

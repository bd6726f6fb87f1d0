/*
 * Records what happens in a run and carries the records between the live lists and a file. The
 * lists stamp new records with the clock's time; the sheet gathers them by key into its save data,
 * and hands them out again after a reset. The manager loads or starts a run once the execution
 * state has completed, saves while a run is tracked, and deletes the file when the run ends. The
 * actions let a callback follow the changes of a single list.
 */
#include "worlds/run_statistics.h"

#include "engine/device/files.h"
#include "flora/kinds/catalogue.h"
#include "framework/event_channels.h"
#include "persistence/execution_states.h"
#include "persistence/game_clock.h"
#include "persistence/save_files.h"
#include "worlds/worlds.h"

namespace {

FloraInfo StampedAt(Vec3 place, const TimeData& clock) {
    return {TimestampedInfo(float(clock.GetTimeInSeconds())), {place.x, place.y, place.z}};
}

// The first list with a given key wins, so two lists of a sheet that share one would lose the
// second's records.
template <class List, class Record>
void Collect(const std::vector<List*>& lists, RecordsByKey<Record>& dictionary) {
    for (List* list : lists)
        dictionary.AddIfNotContained(list->key, list->Value());
}

template <class List, class Record>
void HandOut(const std::vector<List*>& lists, const RecordsByKey<Record>& dictionary) {
    for (List* list : lists)
        list->Load(dictionary);
}

// The statistics are not worth a world that doesn't start.
template <class T>
std::optional<T> ReadOrWarn(const std::string& path, bool encrypted) {
    // Turns a FileError into an empty result, for which the callers put in an empty value. Other
    // exceptions pass through.
    try {
        return JSONLoader::LoadDataFromFilePath<T>(path, encrypted);
    } catch (const FileError& error) {
        Log::Warning(error.what());
        return {};
    }
}

}  // namespace

// Rounds in double and narrows last: 12.3456 becomes 1234.56, then 1235, then 12.35.
TimestampedInfo::TimestampedInfo(float time) : time_stamp(float(std::round(double(time) * 100) / 100)) {}

void FloraInfo::Fields(FieldList& field) {
    TimestampedInfo::Fields(field);
    field("location", location);
}

void FloraTypeAndCostInfo::Fields(FieldList& field) {
    FloraInfo::Fields(field);
    field("key", key);
    field("cost", cost);
}

void FloraInfos::Add(Vec3 location_vector) {
    Add(StampedAt(location_vector, *_time_data));
}

void FloraInfos::Fields(FieldList& field) {
    AchievementSharedList::Fields(field);
    field("_time_data", _time_data);
}

void FloraTypeAndCostInfos::Add(const std::string& key, double cost, Vec3 location_vector) {
    Add({StampedAt(location_vector, *_time_data), key, cost});
}

int FloraTypeAndCostInfos::GetNumFloraOfType(const FloraData* flora_data) const {
    // Counts the records still in the list. Those that the size limit has pushed out are no longer
    // included.
    return int(std::ranges::count(Value(), flora_data->key, &FloraTypeAndCostInfo::key));
}

void FloraTypeAndCostInfos::Fields(FieldList& field) {
    AchievementSharedList::Fields(field);
    field("_time_data", _time_data);
}

void RunStatSheetSaveData::UpdateData(const RunStatSheet& run_stat_sheet) {
    // Has to come first: Collect skips keys that are already there, so old records would otherwise
    // stay.
    Clear();
    key = run_stat_sheet.key();
    Collect(run_stat_sheet.flora_infos, flora_infos_dict);
    Collect(run_stat_sheet.flora_type_and_cost_infos, flora_type_and_cost_infos_dict);
    Collect(run_stat_sheet.int_infos, int_infos_dict);
}

void RunStatSheetSaveData::Load(RunStatSheet& run_stat_sheet) const {
    const RunStatSheetSaveData saved = *this;  // this may be the sheet's own, which its reset empties
    // Resets the lists, so it must come before they are filled.
    run_stat_sheet.Setup(saved.key);
    HandOut(run_stat_sheet.flora_infos, saved.flora_infos_dict);
    HandOut(run_stat_sheet.flora_type_and_cost_infos, saved.flora_type_and_cost_infos_dict);
    HandOut(run_stat_sheet.int_infos, saved.int_infos_dict);
}

// The key stays, as UpdateData sets it anew anyway.
void RunStatSheetSaveData::Clear() {
    flora_infos_dict.Clear();
    flora_type_and_cost_infos_dict.Clear();
    int_infos_dict.Clear();
}

void RunStatSheetSaveData::Fields(FieldList& field) {
    field("key", key);
    field("flora_infos_dict", flora_infos_dict);
    field("flora_type_and_cost_infos_dict", flora_type_and_cost_infos_dict);
    field("int_infos_dict", int_infos_dict);
}

void RunStatSheet::Setup(const std::string& key) {
    _key = key;
    Reset();
}

void RunStatSheet::Load(RunStatSheetSaveData curr_save_data) {
    curr_save_data.Load(*this);
    // Stored after the lists are loaded, because the reset on the way there would empty it again.
    save_data = std::move(curr_save_data);
}

// Rebuilds the save data from the lists at each call. The reference is to the sheet's own copy,
// which the next call changes.
const RunStatSheetSaveData& RunStatSheet::Get() {
    save_data.UpdateData(*this);
    return save_data;
}

void RunStatSheet::ResetUnconditional() {
    std::ranges::for_each(flora_infos, &StateDataAsset::Reset);
    std::ranges::for_each(flora_type_and_cost_infos, &StateDataAsset::Reset);
    std::ranges::for_each(int_infos, &StateDataAsset::Reset);
    // Listeners go with the records, so they have to register again for the next run.
    OnStartRun.Clear();
    OnEndRun.Clear();
}

void RunStatSheet::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("flora_infos", flora_infos);
    field("flora_type_and_cost_infos", flora_type_and_cost_infos);
    field("int_infos", int_infos);
}

void RunStatSheetManager::Started() {
    _execution_state->HasCompleted(name(), {this, &RunStatSheetManager::Load});
}

void RunStatSheetManager::Load() {
    LoadCurrentRun();
    LoadPastRuns();
}

void RunStatSheetManager::LoadCurrentRun() {
    const std::string path = PathOf(StatSheetType::CurrentRun);
    // No file means that no run of this world is under way.
    if (!Files::FileExists(path))
        return StartTrackingRun();
    RunStatSheetSaveData empty;
    // The sheet takes its key from the data it loads, so the stand-by for an unreadable file must
    // name the world too.
    empty.key = _current_world->Value()->key;
    _current_run->Load(ReadOrWarn<RunStatSheetSaveData>(path, _encrypted).value_or(empty));
    // Set after loading, so that Save can't write the sheet before it is filled.
    _is_tracking = true;
    _stat_sheet_loaded->Raise(name());
}

void RunStatSheetManager::LoadPastRuns() {
    using Runs = std::vector<RunStatSheetSaveData>;
    _past_runs = ReadOrWarn<Runs>(PathOf(StatSheetType::PastRuns), _encrypted).value_or(Runs());
}

void RunStatSheetManager::StartTrackingRun() {
    const Action<> on_start_run = _current_run->OnStartRun;  // the reset drops them
    _current_run->Setup(_current_world->Value()->key);
    _is_tracking = true;
    // Runs after the reset, so that records added by a listener land in the new run and aren't
    // wiped.
    on_start_run.Run();
    _new_stat_sheet_started->Raise(name());
}

void RunStatSheetManager::Save() {
    if (_is_tracking)  // an empty sheet must not take the place of one that is not loaded yet, or of one that has ended
        SaveCurrentRun();
}

void RunStatSheetManager::SaveCurrentRun() {
    JSONLoader::Save(PathOf(StatSheetType::CurrentRun), JSONLoader::ToJson(_current_run->Get()), _encrypted);
}

void RunStatSheetManager::RunFinished() {
    // Must precede the reset, which would drop these listeners and the records they may want to
    // read.
    _current_run->OnEndRun.Run();
    _current_run->Reset();
    _is_tracking = false;
    // With the file gone, the next load of this world takes the way to StartTrackingRun.
    Files::Delete(PathOf(StatSheetType::CurrentRun));
}

std::string RunStatSheetManager::PathOf(StatSheetType type) const {
    // For a world with the key "meadow" the current run's file is "current_run_meadow.json".
    return Format("{0}/{1}/{2}_{3}.json", Files::DataFolder(), _directory_path,
                  type == StatSheetType::CurrentRun ? "current_run" : "past_runs", _current_world->Value()->key);
}

// Does nothing when no list is set, and so does Breakdown.
void RunStatSheetAction::Setup(const Callback<>& update_on_progress) {
    if (Action<>* notice = Notice())
        notice->AddOnce(update_on_progress);
}

// Takes the same callback that Setup was given, or there is nothing to remove.
void RunStatSheetAction::Breakdown(const Callback<>& update_on_progress) {
    if (Action<>* notice = Notice())
        notice->Remove(update_on_progress);
}

Action<>* FloraAction::Notice() const {
    return _flora_infos ? &_flora_infos->OnValueChanged : nullptr;
}

void FloraAction::Fields(FieldList& field) {
    // Optional, since an action without a list is allowed: Notice then gives null.
    field.Optional("_flora_infos", _flora_infos);
}

Action<>* FloraTypeAndCostAction::Notice() const {
    return _flora_type_and_cost_infos ? &_flora_type_and_cost_infos->OnValueChanged : nullptr;
}

void FloraTypeAndCostAction::Fields(FieldList& field) {
    field.Optional("_flora_type_and_cost_infos", _flora_type_and_cost_infos);
}

Action<>* IntAction::Notice() const {
    return _int_infos ? &_int_infos->OnValueChanged : nullptr;
}

void IntAction::Fields(FieldList& field) {
    field.Optional("_int_infos", _int_infos);
}

ASSET_CLASS(FloraInfos);
ASSET_CLASS(FloraTypeAndCostInfos);
ASSET_CLASS(IntInfos);
ASSET_CLASS(FloatInfos);
ASSET_CLASS(DoubleInfos);
ASSET_CLASS(RunStatSheet);
ASSET_CLASS(RunStatSheetAction);
ASSET_CLASS(FloraAction);
ASSET_CLASS(FloraTypeAndCostAction);
ASSET_CLASS(IntAction);

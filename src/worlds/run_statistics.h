// What has happened in this run of a world: which plants were sown and merged, when and where. Conditions count the
// records. Each world keeps its sheet in a file of its own.
#pragma once

#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "framework/per_world_assets.h"
#include "framework/value_types.h"
#include "persistence/save_fields.h"

class ExecutionState;
class FloraData;
class RunStatSheet;
class TimeData;

// --- Records

struct TimestampedInfo {
    float time_stamp = 0;  // seconds of the world's clock

    TimestampedInfo() = default;
    explicit TimestampedInfo(float time);  // keeps two decimals
    // Not virtual: each derived record hides this one and calls it first, so Fields has to be
    // called on the record's full type.
    void Fields(FieldList& field) { field("time_stamp", time_stamp); }
};

struct FloraInfo : TimestampedInfo {
    SerializableVector3Int location;
    void Fields(FieldList& field);
};

struct FloraTypeAndCostInfo : FloraInfo {
    std::string key;
    double cost = 0;
    void Fields(FieldList& field);
};

template <class Number>
struct NumberInfo : TimestampedInfo {
    // The number at that moment. One body serves the int, float and double records.
    Number value = 0;

    void Fields(FieldList& field) {
        TimestampedInfo::Fields(field);
        field("value", value);
    }
};
using IntInfo = NumberInfo<int>;
using FloatInfo = NumberInfo<float>;
using DoubleInfo = NumberInfo<double>;

// --- Lists of them

template <class T>
using RecordsByKey = DataDictionary<std::string, std::vector<T>>;

// Keeps only the latest ones.
template <class T>
class AchievementSharedList : public SharedList<T> {
public:
    std::string key;  // in the saved sheet
    // When false, the list grows without bound.
    bool limit_size = true;
    int max_size = 100;

    // Drops the oldest record when the list is full: with 100 of 100, the first goes and the new
    // one makes it 100 again. It drops one at a time, so a list loaded with 120 stays at 120.
    void Add(T item) override {
        // The test for empty keeps erase off an empty vector when max_size is 0 or less; such a
        // list still holds the newest record.
        if (auto& records = this->Value(); limit_size && !records.empty() && int(records.size()) >= max_size)
            records.erase(records.begin());
        SharedList<T>::Add(std::move(item));
    }
    // Replaces what the list held with the records saved under its key. The size limit isn't
    // applied here.
    void Load(const RecordsByKey<T>& dictionary) {
        this->Clear();
        this->SetValue(dictionary.Get(key));
    }

    // Describes the settings and leaves out the records, which are saved through the sheet.
    void Fields(FieldList& field) override {
        StateDataAsset::Fields(field);
        field("key", key);
        field("limit_size", limit_size);
        field("max_size", max_size);
    }
};

class FloraInfos : public AchievementSharedList<FloraInfo> {
public:
    // Read at each Add by place, without a test for null.
    TimeData* _time_data = nullptr;

    using AchievementSharedList::Add;
    // Stamps the place with the clock's present time. The using line above keeps the inherited Add
    // visible, which this one would otherwise hide and which it calls in the end.
    void Add(Vec3 location_vector);

    void Fields(FieldList& field) override;
};

class FloraTypeAndCostInfos : public AchievementSharedList<FloraTypeAndCostInfo> {
public:
    TimeData* _time_data = nullptr;

    using AchievementSharedList::Add;
    // The key is that of the flora kind, as GetNumFloraOfType compares it, and not the list's own
    // key.
    void Add(const std::string& key, double cost, Vec3 location_vector);
    int GetNumFloraOfType(const FloraData* flora_data) const;

    void Fields(FieldList& field) override;
};

// These number lists have no clock, so whoever adds a record brings the time stamp along.
class IntInfos : public AchievementSharedList<IntInfo> {};
class FloatInfos : public AchievementSharedList<FloatInfo> {};
class DoubleInfos : public AchievementSharedList<DoubleInfo> {};

// --- The sheet

struct RunStatSheetSaveData {
    std::string key;  // of the world
    // In each dictionary, one entry per list, found by the list's key.
    RecordsByKey<FloraInfo> flora_infos_dict{};
    RecordsByKey<FloraTypeAndCostInfo> flora_type_and_cost_infos_dict{};
    RecordsByKey<IntInfo> int_infos_dict{};

    void UpdateData(const RunStatSheet& run_stat_sheet);
    // Sets the sheet up for the saved world, which empties it, and then fills its lists.
    void Load(RunStatSheet& run_stat_sheet) const;
    void Clear();

    void Fields(FieldList& field);
};

// Ties together the lists that make up one run. The records live in the lists; the sheet has the
// world's key and a copy for saving.
class RunStatSheet : public StateDataAsset {
public:
    std::vector<FloraInfos*> flora_infos;
    std::vector<FloraTypeAndCostInfos*> flora_type_and_cost_infos;
    std::vector<IntInfos*> int_infos;

    Action<> OnStartRun;
    Action<> OnEndRun;
    // As of the last Get or Load; later records are in the lists alone.
    RunStatSheetSaveData save_data;

    const std::string& key() const { return _key; }
    void Setup(const std::string& key);  // an empty sheet for this world
    void Load(RunStatSheetSaveData curr_save_data);
    const RunStatSheetSaveData& Get();

    void ResetUnconditional() override;
    // Empties the copy for saving, while the lists keep their records.
    void ResetConditional() override { save_data.Clear(); }
    void Fields(FieldList& field) override;

private:
    std::string _key;
};

enum class StatSheetType { CurrentRun, PastRuns };

// Decides when the sheet is loaded, saved and ended, with one file per world and type.
class RunStatSheetManager : public Component {
public:
    std::string _directory_path;  // within the player's data folder
    GameEvent* _stat_sheet_loaded = nullptr;
    GameEvent* _new_stat_sheet_started = nullptr;
    WorldContainer* _current_world = nullptr;
    ExecutionState* _execution_state = nullptr;
    RunStatSheet* _current_run = nullptr;
    // Used for reading and writing alike, so files written under the other setting won't fit after
    // a change.
    bool _encrypted = true;
    NEEDS(_stat_sheet_loaded, _new_stat_sheet_started, _current_world, _execution_state, _current_run);

    void Load();
    void Save();
    void StartTrackingRun();
    void RunFinished();  // the next start of this world begins a new one
    // Empty until Load, and also when the file can't be read.
    const std::vector<RunStatSheetSaveData>& past_runs() const { return _past_runs; }

protected:
    void Started() override;

private:
    void LoadCurrentRun();
    void LoadPastRuns();
    void SaveCurrentRun();
    std::string PathOf(StatSheetType type) const;

    std::vector<RunStatSheetSaveData> _past_runs;
    // True from the load or start of a run until RunFinished. Save does nothing while it is false.
    bool _is_tracking = false;
};

// --- Following a list: the callback runs when the list is loaded

class RunStatSheetAction : public StateDataAsset {
public:
    // Setup and Breakdown are a pair: the first puts the callback on the list's notice, the second
    // takes it off.
    virtual void Setup(const Callback<>& update_on_progress);
    virtual void Breakdown(const Callback<>& update_on_progress);

    // An action has no state of its own beyond the list it points to, so both resets are empty.
    void ResetUnconditional() override {}
    void ResetConditional() override {}

protected:
    // Each derived class gives the OnValueChanged of its list, and Setup and Breakdown work
    // through that alone.
    virtual Action<>* Notice() const = 0;  // none without a list
};

class FloraAction : public RunStatSheetAction {
public:
    FloraInfos* _flora_infos = nullptr;
    void Fields(FieldList& field) override;

private:
    Action<>* Notice() const override;
};

class FloraTypeAndCostAction : public RunStatSheetAction {
public:
    FloraTypeAndCostInfos* _flora_type_and_cost_infos = nullptr;
    void Fields(FieldList& field) override;

private:
    Action<>* Notice() const override;
};

class IntAction : public RunStatSheetAction {
public:
    // May be null, as in the other actions; then there is nothing to follow.
    IntInfos* _int_infos = nullptr;
    void Fields(FieldList& field) override;

private:
    Action<>* Notice() const override;
};

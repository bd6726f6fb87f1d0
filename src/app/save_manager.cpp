/*
 * Sends each kind of save through the single method Save: those of the timer, those on request and
 * those with a name of their own. Load starts the timer, but Save turns everything down until the
 * final execution state has completed and a short delay has set _is_loaded. A failure is left in
 * _save_has_failed for whoever asked, while the data manager remembers whether something is still
 * unwritten. The alerts are built on these two.
 */
#include "app/save_manager.h"

#include "engine/core/format.h"
#include "engine/core/log.h"
#include "engine/device/app_notices.h"
#include "engine/device/files.h"
#include "engine/scene/scenes.h"
#include "framework/event_channels.h"
#include "framework/routines.h"
#include "framework/shared_collections.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"
#include "persistence/save_files.h"
#include "persistence/user_data_manager.h"
#include "services/backend_manager.h"
#include "ui/texts/translations.h"

namespace {

constexpr float kSecondsUntilSaving = 2;
constexpr float kSecondsUntilInSight = 5;  // the loading screen has gone by then
constexpr TimeSpan kLeastBetweenSaves{TimeSpan::kSecond};
constexpr TimeSpan kPlayerIsThere{6 * 60 * TimeSpan::kSecond};

// A moment that is still to come is from before the clock was set back, and must not hold up saving until then.
bool HasPassed(TimeSpan span, DateTime since) {
    DateTime now = Clock::UtcNow();
    // With a span of 1 s and a start at 12:00:05 this is true from 12:00:06 on, and also at
    // 12:00:04.
    return now - since >= span || now < since;
}

}  // namespace

void SaveManager::Load() {
    // Load may run again, and a second routine beside the first would save twice as often.
    _save_routine.Stop();
    _save_routine = StartRoutine(SaveEveryXMinutes());
    _local_timer_start = Clock::UtcNow();
    // With 60 and 180 the cloud timer starts 120 s in the past, so the first round, 60 s from now,
    // already finds the 180 s over and may upload.
    _cloud_timer_start = _local_timer_start.AddSeconds(_save_every_x_seconds - _save_to_cloud_every_x_seconds);

    const UserDataPersistent& saved = *_data_manager->_persistent_container->data;
    // A version of 0 means that nothing has been saved yet, so the stored time is not used.
    _last_local_save_time->SetValue(saved.Save_Version.Value() > 0 ? saved.Time_last_saved.Value()
                                                                   : UserDataManager::kNever);
    _last_cloud_save_time->SetValue(std::max(_last_cloud_save_time->Value(), UserDataManager::kNever));
}

void SaveManager::StopSaving() {
    _is_loaded = false;
    // Otherwise a delay that is still running would set _is_loaded again after saving was stopped.
    _opening.Stop();
}

void SaveManager::GameIsLoading() {
    StopSaving();
    _final_execution_state->HasCompleted(name(), {this, &SaveManager::GameIsLoaded});
}

void SaveManager::GameIsLoaded() {
    _opening.Stop();
    _opening = RoutineHelpers::DoAfterDelay(this, kSecondsUntilSaving, [this] { _is_loaded = true; });
    // Saving opens after 2 s and the second look comes after 5 s, so a save in between can still
    // make the alert needless.
    if (_data_manager->is_unwritten())  // on the way here: that of a New Dawn, or of a world that begins afresh
        RoutineHelpers::DoAfterDelay(this, kSecondsUntilInSight, [this] {
            if (_data_manager->is_unwritten())  // no save has got through since
                TellOfFailure();
        });
}

Routine SaveManager::SaveEveryXMinutes() {
    const Wait& interval = Yielders::Get(_save_every_x_seconds);
    while (true) {
        co_await interval;
        // An upload needs both: the cloud interval is over, and the last touch is less than six
        // minutes old. With a touch seven minutes ago the round still saves, but only on the
        // device.
        Save(HasPassed(TimeSpan::FromSeconds(_save_to_cloud_every_x_seconds), _cloud_timer_start) &&
                 !HasPassed(kPlayerIsThere, _input_mouse_down_time->Value()),
             false);
        TellOfFailureOnce();
    }
}

void SaveManager::RequestLocalSave() {
    // The flag lifts only the limit of one second. Blockers and a world that is still loading hold
    // up this save too.
    Save(false, AppNotices::IsQuitting() || AppNotices::IsPaused());  // no later save makes up for the last one
}

void SaveManager::RequestCloudSave() {
    Save(true, false);
    if (_save_has_failed->Value())
        TellOfFailure();
}

// He could not have seen the alert as he left.
void SaveManager::AppPaused(bool paused) {
    if (!paused)
        TellOfFailureOnce();
}

void SaveManager::TellOfFailure() {
    // If a blocker stopped the save and nothing is unwritten, this stays false, so that a write
    // that fails later is still told.
    _has_told = _data_manager->is_unwritten();
    _show_alert->Raise(name(), _td_save_failed->text);
}

void SaveManager::TellOfFailureOnce() {
    if (_data_manager->is_unwritten() && !_has_told)
        TellOfFailure();
}

void SaveManager::Save(bool save_to_cloud, bool ignore_save_requirements, const std::string& custom_save_location) {
    _save_has_failed->SetValue(false);  // a world that is only just starting has nothing to lose
    if (_loading_custom_save)
        return;
    DateTime now = Clock::UtcNow();
    std::string attempt = Format("{0:MM/dd hh:mm:ss} loaded: {1}; cloud: {2}", now, _is_loaded, save_to_cloud);
    _shared_string_save_debug->SetValue(attempt);
    if (!_is_loaded)
        return;

    int blockers = 0;
    const SharedBool* first = nullptr;
    // Counts all that are true but keeps the first for the log: false, true, true gives a count of
    // 2 and the second entry.
    for (const SharedBool* blocker : _saving_blockers->value)
        if (blocker->Value() && blockers++ == 0)
            first = blocker;
    if (first) {
        _shared_string_save_debug->SetValue(attempt + Format("\nblockers: {0}; {1}", blockers, first));
        Log::Message(Format("{0} Blockers inhibiting ({1}) first:{2}", name(), blockers, first), this);
        _save_has_failed->SetValue(true);
        return;
    }
    DateTime last = _local_timer_start;
    // Only plain local requests are dropped here. One that comes 0.4 s after the last save ends at
    // this point, while a cloud request goes on.
    if (!HasPassed(kLeastBetweenSaves, last) && !save_to_cloud && !ignore_save_requirements) {
        _shared_string_save_debug->SetValue(attempt +
                                            Format("\nSaved < 1s: {0:MM/dd hh:mm:ss} - {1:MM/dd hh:mm:ss}", now, last));
        Log::Message(name() + " Saved in the last 1 second", this);
        return;
    }

    const bool uploads = save_to_cloud && _backend_manager->TakesRecords();
    // He who leaves loses the focus first, and is paused or quits a moment later: that is one save, written twice.
    const bool counts = save_to_cloud || HasPassed(kLeastBetweenSaves, last);
    bool is_written = false;
    try {
        // This must come before the write, because the listeners fill the containers that are then
        // written.
        _save_notification->Raise(name());
        if (uploads) {
            _backend_manager->BeginUpload({this, &SaveManager::HandleCloudSaved});
            _data_manager->SendOtherWorlds();
        }
        is_written = _data_manager->Save(save_to_cloud, custom_save_location, counts);
    } catch (const std::exception& error) {  // the next save tries again
        Log::Error(Format("{0} Nothing is saved: {1}", name(), error.what()), this);
        _data_manager->HandleUnwritten();
    }
    // An exception ends here as well, as is_written is still false. The timers are left alone, so
    // the limit of one second doesn't hold up the next attempt and a due upload stays due.
    if (!is_written) {
        _save_has_failed->SetValue(true);
        return;
    }
    _has_told = false;
    _local_timer_start = Clock::UtcNow();
    // When the backend takes no records the timer stays as it is, so the next round asks for an
    // upload again.
    if (uploads)
        _cloud_timer_start = _local_timer_start;
    _last_local_save_time->SetValue(_local_timer_start);
    Log::Message(name() + " Save Success", this);
}

void SaveManager::HandleCloudSaved() {
    // An upload may end after a named save has been moved into place. The data manager is not told
    // then, but the time is still noted.
    if (!_loading_custom_save)
        _data_manager->HandleUploaded();
    _last_cloud_save_time->SetValue(Clock::UtcNow());
}

void SaveManager::SaveSpecificFileName(const std::string& file_name) {
    if (!SaveBatch::CheckName(file_name))
        return;
    Save(false, true, file_name);
    if (_save_has_failed->Value())
        TellOfFailure();
}

void SaveManager::LoadSpecificFileName(const std::string& file_name) {
    if (!SaveBatch::CheckName(file_name))
        return;
    // For the game key "g" and the name "test", "test/g_1.json" moves to "g_1.json", the place of
    // the ordinary save.
    const std::string folder = Files::DataFolder() + "/" + file_name, begins = _data_manager->_game_key + "_";
    FileMoves::Moves moves;
    if (Files::FolderExists(folder))
        for (const std::string& file : Files::FilesIn(folder))
            if (file.starts_with(begins) && file.ends_with(".json"))  // another may be left by a failed save
                moves[file_name + "/" + file] = file;
    // A folder that doesn't exist and one without fitting files both end here, before anything has
    // been moved.
    if (moves.empty()) {
        const std::string lack = Format("There is no save \"{0}\"", file_name);
        Log::Warning(name() + " " + lack, this);
        return _show_alert->Raise(name(), lack);
    }
    try {
        FileMoves::Run(moves);
    } catch (const FileError& error) {
        Log::Error(error.what(), this);
        return _show_alert->Raise(name(), std::string(error.what()));
    }
    // Both flags are set only after the move has succeeded; after a failed one the running game
    // goes on saving as before.
    _data_manager->SetDeviceSaveWins(true);
    _loading_custom_save = true;  // the game as it stands must not be saved over it
    Scenes::LoadAlone("App");
}

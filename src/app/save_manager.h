// Decides when the game is saved: every minute, when the player leaves, and when somebody asks for it. Before each save
// all features are told to put what they have into the save containers.
#pragma once

#include <string>

#include "engine/core/date_time.h"
#include "engine/scene/component.h"
#include "engine/scene/routine.h"

class BackendManager;
class ExecutionState;
class GameEvent;
class GameEventData;
class SharedBool;
class SharedBools;
class SharedDateTime;
class SharedString;
class TranslationData;
class UserDataManager;

class SaveManager : public Component {
public:
    GameEvent* _save_notification = nullptr;
    UserDataManager* _data_manager = nullptr;
    Ref<BackendManager> _backend_manager;
    float _save_every_x_seconds = 60;
    float _save_to_cloud_every_x_seconds = 180;
    SharedBools* _saving_blockers = nullptr;            // while one of them is true, nothing is saved
    SharedDateTime* _input_mouse_down_time = nullptr;   // when the player last touched the screen
    SharedDateTime* _last_local_save_time = nullptr;    // of the last save of either kind
    SharedDateTime* _last_cloud_save_time = nullptr;    // of the last one that has reached the player's account
    SharedString* _shared_string_save_debug = nullptr;  // how the last attempt went
    // The last request has left progress unsaved. Whoever asks for a save in order to leave the world must stay then.
    SharedBool* _save_has_failed = nullptr;
    GameEventData* _show_alert = nullptr;
    TranslationData* _td_save_failed = nullptr;
    ExecutionState* _final_execution_state = nullptr;
    NEEDS(_save_notification, _data_manager, _backend_manager, _saving_blockers, _input_mouse_down_time,
          _last_local_save_time, _last_cloud_save_time, _shared_string_save_debug, _save_has_failed, _show_alert,
          _td_save_failed, _final_execution_state);

    // The player's data is there: from now on it is saved again and again.
    void Load();
    // Nothing is saved until the world has started up. Call it with the execution states as new.
    void GameIsLoading();
    // The game is about to start anew from what is saved. One more save would forget how long the player was away.
    void StopSaving();

    // None of them waits: when the game can't be saved now, the request is dropped.
    void RequestLocalSave();
    // It comes of something that the player has done, so he is told when it fails.
    void RequestCloudSave();
    void ForceCloudSave() { RequestCloudSave(); }

    // Saves with a name of their own, for developers. Loading one uses it up, and starts the game anew.
    void SaveSpecificFileName(const std::string& file_name);
    void LoadSpecificFileName(const std::string& file_name);

protected:
    void AppPaused(bool paused) override;

private:
    void GameIsLoaded();
    Routine SaveEveryXMinutes();
    void Save(bool save_to_cloud, bool ignore_save_requirements, const std::string& custom_save_location = {});
    void HandleCloudSaved();
    void TellOfFailure();
    // For the saves that nobody has asked for: once, until one gets through again.
    void TellOfFailureOnce();

    bool _is_loaded = false;
    bool _loading_custom_save = false;
    bool _has_told = false;                           // that the last save has failed
    DateTime _local_timer_start, _cloud_timer_start;  // the last save that was sent off, or what Load makes up
    Routine _save_routine;
    Routine _opening;
};

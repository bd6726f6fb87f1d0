// The garden's music, and the player's choice of it.
#pragma once

#include "audio/sound.h"
#include "engine/scene/component.h"

class AudioSourceManager;
class DropdownMenuGameEvent;

class BackgroundMusicManager : public Component {
public:
    UserDataPersistentContainer* _data_persistent = nullptr;
    SharedString* _shared_background_music = nullptr;  // the key of the chosen one
    std::string _key = "default_background_music";     // under which that is saved
    Sound* _default_sound = nullptr;
    SoundType* _sound_type = nullptr;
    Sounds* _sound_options = nullptr;
    Ref<AudioSourceManager> _curr_audio_source_manager;
    NEEDS(_data_persistent, _shared_background_music, _sound_type, _sound_options, _curr_audio_source_manager);

    void HandleAppLoaded() { _data_persistent->data->IsLoaded(Callback<>(this, &BackgroundMusicManager::Load)); }
    // For now: it is not the player's choice, and isn't saved.
    void ChangeSound(Sound* new_sound);

private:
    void Load();
    void Save();
    void PlaySound();
    void StopSound();
    void OnSoundChanged();
    void OnVolumeChanged();
    Sound* FindChosen() const;

    Sound* _curr_sound = nullptr;
    bool _is_sound_playing = false;
};

// Lets the player choose the music by its name.
class SoundDropdown : public Component {
public:
    Sounds* _sound_options = nullptr;
    Ref<DropdownMenuGameEvent> _dropdown;
    SharedString* _shared_background_music = nullptr;
    NEEDS(_sound_options, _dropdown, _shared_background_music);

    void OnValueChanged(const std::string& value);

protected:
    void Started() override;
};

/*
 * Keeps one source playing the track whose key is in a shared string, and stores that key. The
 * dropdown only writes the shared string; the manager hears the change, looks up the track,
 * switches and saves. _is_sound_playing guards against a second start, so a track has to be
 * stopped before another can begin.
 */
#include "audio/background_music.h"

#include "audio/audio_source_manager.h"
#include "framework/dropdown_menu_game_event.h"

namespace {

// None when there is no such one.
Sound* FindBy(const std::string Sound::*text, const std::string& value, const Sounds& options) {
    // If several have the same text, the first in the list is taken.
    for (Sound* option : options.value)
        if (option->*text == value)
            return option;
    return nullptr;
}

}  // namespace

Sound* BackgroundMusicManager::FindChosen() const {
    return FindBy(&Sound::key, _shared_background_music->Value(), *_sound_options);
}

void BackgroundMusicManager::Load() {
    // Without a stored choice this is the key of the default track, or an empty one if there is no
    // default.
    _shared_background_music->SetValue(
        _data_persistent->data->strings.GetAndSaveDefault(_key, _default_sound ? _default_sound->key : ""));
    Sound* chosen = FindChosen();
    if (!chosen) {
        Log::Warning(name() + " Curr Background track doesn't exist, set default", this);
        chosen = _default_sound;
    }
    // After another load the same track plays on undisturbed. A different one must be stopped, or
    // PlaySound would return early and the old one would go on.
    if (chosen != _curr_sound)
        StopSound();
    _curr_sound = chosen;

    _sound_type->Load();
    // The listeners are added after both values have been read, so on the first load reading them
    // sets off neither a change of track nor a save.
    _sound_type->volume_modifier->OnValueChanged.AddOnce(this, &BackgroundMusicManager::OnVolumeChanged);
    _shared_background_music->OnValueChanged.AddOnce(this, &BackgroundMusicManager::OnSoundChanged);
    PlaySound();
}

void BackgroundMusicManager::Save() {
    if (_curr_sound)
        _data_persistent->data->strings.Set(_key, _curr_sound->key);
}

void BackgroundMusicManager::PlaySound() {
    if (_is_sound_playing) {
        Log::Message(name() + " Playsound but sound already playing", this);
        return;
    }
    // A muted track leaves _is_sound_playing false, and that lets OnVolumeChanged start it once
    // the volume is raised.
    if (!_curr_sound || _curr_sound->GetVolume() <= 0)
        return;
    _curr_audio_source_manager->object().SetActive(true);
    _curr_audio_source_manager->SetupAndReplay(_curr_sound);
    _is_sound_playing = true;
}

void BackgroundMusicManager::StopSound() {
    _curr_audio_source_manager->Stop();
    _is_sound_playing = false;
}

void BackgroundMusicManager::ChangeSound(Sound* new_sound) {
    StopSound();
    // With null the music just stays silent, as PlaySound then returns at once.
    _curr_sound = new_sound;
    PlaySound();
}

void BackgroundMusicManager::OnSoundChanged() {
    Sound* chosen = FindChosen();
    if (!chosen) {
        Log::Warning(name() + " New Sound doesnt exist in list", this);
    } else if (chosen != _curr_sound) {
        ChangeSound(chosen);
        Save();
    }
}

void BackgroundMusicManager::OnVolumeChanged() {
    // This starts music that was muted at load. Music turned down to 0 later is not stopped: it
    // runs on unheard and keeps its place.
    if (!_is_sound_playing)
        PlaySound();
    _curr_audio_source_manager->UpdateVolume(false);
    _sound_type->Save();
}

void SoundDropdown::Started() {
    const std::string& key = _shared_background_music->Value();
    Sound* chosen = FindBy(&Sound::key, key, *_sound_options);
    if (!chosen) {
        Log::Warning(name() + " Sound " + key + " not found", this);
        return;
    }
    std::vector<std::string> names;
    for (Sound* option : _sound_options->value)
        names.push_back(option->display_name);
    // The dropdown works with display names, so OnValueChanged has to find the key for the name it
    // gets.
    _dropdown->Setup(chosen->display_name, std::move(names), {this, &SoundDropdown::OnValueChanged});
}

void SoundDropdown::OnValueChanged(const std::string& value) {
    if (Sound* chosen = FindBy(&Sound::display_name, value, *_sound_options))
        _shared_background_music->SetValue(chosen->key);
    else
        Log::Warning(name() + " Sound not found", this);
}

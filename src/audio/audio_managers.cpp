/*
 * Turns requests for sounds into playing sources, which are taken from an object pool. A sound
 * that plays once gives its source back through a callback when it is over, while one that loops
 * keeps its source in a map and uses it again at the next request. Both managers read the stored
 * settings before they listen for changes, because their listeners write the settings back.
 */
#include "audio/audio_managers.h"

#include "audio/audio_source_manager.h"
#include "framework/object_pools.h"

void AudioManager::Load() {
    if (!_object_pooler) {
        _object_pooler = object().Add<ObjectPoolerWorld>();
        _object_pooler->Setup(_audio_source_template, &object());
    }
    // SetActive must not hear the stored value being set, or it would run here and again at the
    // end of Load. On the first load there is nothing to remove.
    _sound_state->OnValueChangedBool.Remove(this, &AudioManager::SetActive);
    _sound_state->SetValue(_data_persistent->data->bools.Get("sound_state_" + _sound_type->key, true));
    _sound_state->OnValueChangedBool.Add(this, &AudioManager::SetActive);
    SetActive(_sound_state->Value());
}

void AudioManager::SetActive(bool active) {
    is_active = active;
    Save();
    if (!active) {
        for (auto& [sound, source] : looped_sounds_music)
            source->Stop();
    } else if (_background_music) {
        // PlaySound toggles a loop that it already knows, so calling it for music that still
        // repeats would stop it.
        auto music = looped_sounds_music.find(_background_music);
        if (music == looped_sounds_music.end() || !music->second->IsRepeating())
            PlaySound(_background_music);
    }
}

void AudioManager::Save() {
    _data_persistent->data->bools.Set("sound_state_" + _sound_type->key, _sound_state->Value());
}

void AudioManager::PlaySound(const Payload& payload) {
    auto* sound = payload.As<Sound>();
    if (!is_active || !sound || sound->sound_type != _sound_type)
        return;
    if (auto looped = looped_sounds_music.find(sound); looped != looped_sounds_music.end()) {
        looped->second->Toggle();
        return;
    }
    SceneObject* taken = _object_pooler->Get();
    taken->SetActive(true);
    auto* source = taken->Get<AudioSourceManager>();
    if (sound->loop) {
        looped_sounds_music[sound] = source;
        source->SetupAndReplay(sound);
    } else {
        source->SetupAndReturn(
            sound, {this, [this](AudioSourceManager* done) { _object_pooler->Return(&done->object()); }}, false);
    }
}

void AudioManagerFloat::Load() {
    // Nobody may save a volume before all are read.
    for (SoundType* type : _sound_types)
        type->volume_modifier->OnValueChanged.Remove(this, &AudioManagerFloat::UpdateSounds);
    // UpdateSounds ends in Save, which writes all types. If it were still attached, reading the
    // first type would overwrite the stored volume of the second with a value not yet loaded.
    for (SoundType* type : _sound_types)
        type->Load();
    for (SoundType* type : _sound_types)
        type->volume_modifier->OnValueChanged.Add(this, &AudioManagerFloat::UpdateSounds);
}

void AudioManagerFloat::Save() {
    for (SoundType* type : _sound_types)
        type->Save();
}

void AudioManagerFloat::UpdateSounds() {
    for (const Ref<SceneObject>& object : _object_pooler->GetActive())
        if (object)
            object->Get<AudioSourceManager>()->UpdateVolume(false);
    Save();
}

void AudioManagerFloat::PlaySound(const Payload& payload) {
    if (payload.IsNone()) {
        Log::Warning(name() + " PlaySound sound is null", this);
        return;
    }
    Sound* sound = &payload.Get<Sound>();
    auto& playing = active_sounds[sound];
    // With a limit of 5 the sixth request is dropped while five still play; a muted type doesn't
    // take a source at all.
    if (sound->GetVolume() <= 0 || int(playing.size()) >= sound->number_limit_of_concurrent)
        return;
    // Unlike in AudioManager, a known loop is not toggled: it starts over on the source it has.
    if (auto looped = looped_sounds_music.find(sound); looped != looped_sounds_music.end()) {
        looped->second->SetupAndReplay();
        return;
    }

    AudioSourceManager& source = TakeSource();
    DateTime now = Clock::UtcNow();
    if (sound->loop) {
        looped_sounds_music[sound] = source;
        source.SetupAndReplay(sound);
    } else {
        auto last = sound_dictionary.find(sound);
        // If the longest clip lasts 3 s and the sound was last started at second 10, a request at
        // second 12 counts as overlapping, since 13 > 12. One at second 14 does not.
        bool still_plays = last != sound_dictionary.end() && last->second.AddSeconds(sound->GetLength()) > now;
        source.SetupAndReturn(sound, {this, &AudioManagerFloat::Requeue}, still_plays);
        // Requeue can't come before this, as the source waits at least 0.1 s before it reports its
        // end.
        playing.push_back(source);
    }
    sound_dictionary[sound] = now;
}

AudioSourceManager& AudioManagerFloat::TakeSource() {
    SceneObject* taken = _object_pooler->Get();
    taken->SetActive(true);
    return *taken->Get<AudioSourceManager>();
}

void AudioManagerFloat::Requeue(AudioSourceManager* source) {
    // This frees a place under the limit. It comes before the return to the pool, while the source
    // still holds the sound it has played.
    std::erase(active_sounds[source->sound()], source);
    _object_pooler->Return(&source->object());
}

// Who plays the sounds. A listener of the sounds' channel calls PlaySound of one of these two; the music has its own.
#pragma once

#include <unordered_map>
#include <vector>

#include "audio/sound.h"
#include "engine/scene/component.h"

class AudioSourceManager;
class ObjectPoolerWorld;
class Template;

// Plays what belongs to one type, which the player can only switch on and off.
// In no scene: the game uses AudioManagerFloat.
class AudioManager : public Component {
public:
    const Template* _audio_source_template = nullptr;  // has an AudioSourceManager
    Sound* _background_music = nullptr;
    SharedBool* _sound_state = nullptr;
    UserDataPersistentContainer* _data_persistent = nullptr;
    SoundType* _sound_type = nullptr;
    NEEDS(_audio_source_template, _sound_state, _data_persistent, _sound_type);

    void HandleAppLoaded() { _data_persistent->data->IsLoaded(Callback<>(this, &AudioManager::Load)); }

    // One that loops is stopped by the next call, and goes on with the one after that.
    void PlaySound(const Payload& sound);
    void SetActive(bool active);
    void Save();

private:
    void Load();

    Ref<ObjectPoolerWorld> _object_pooler;
    std::unordered_map<Sound*, Ref<AudioSourceManager>> looped_sounds_music;
    bool is_active = false;
};

// Plays sounds of all types, each as loud as the player wants its type to be, and only so many of one sound at once.
class AudioManagerFloat : public Component {
public:
    std::vector<SoundType*> _sound_types;
    UserDataPersistentContainer* _data_persistent = nullptr;
    Ref<ObjectPoolerWorld> _object_pooler;  // of objects with an AudioSourceManager
    NEEDS(_data_persistent, _object_pooler);

    void HandleAppLoaded() { _data_persistent->data->IsLoaded(Callback<>(this, &AudioManagerFloat::Load)); }

    void PlaySound(const Payload& payload);
    // A type's volume has changed.
    void UpdateSounds();
    void Save();

private:
    void Load();
    AudioSourceManager& TakeSource();
    void Requeue(AudioSourceManager* source);

    std::unordered_map<Sound*, DateTime> sound_dictionary;  // when each was started last
    std::unordered_map<Sound*, Ref<AudioSourceManager>> looped_sounds_music;
    std::unordered_map<Sound*, std::vector<Ref<AudioSourceManager>>> active_sounds;  // all others that play
};

// Sounds as the designer makes them. Whoever wants one heard calls Play; the audio managers listen to its channel.
#pragma once

#include <string>
#include <vector>

#include "framework/event_channels.h"
#include "framework/shared_collections.h"
#include "persistence/save_containers.h"

class AudioClip;
class Component;

// Music, effects and so on: the player sets how loud each of them is.
class SoundType : public Asset {
public:
    std::string key;
    SharedFloat* volume_modifier = nullptr;
    float default_volume = 0.5f;  // at which sounds are as loud as the designer made them
    UserDataPersistentContainer* _data_persistent = nullptr;

    void Load();
    void Save();

    void Fields(FieldList& field) override;
};

class Sound : public Asset {
public:
    std::string key;
    std::string display_name;
    std::vector<AudioClip*> audio_clips;
    float volume = 0;
    bool loop = false;
    GameEventData* game_event_data = nullptr;
    SoundType* sound_type = nullptr;
    int number_limit_of_concurrent = 5;
    bool modify_volume_if_already_playing = true;
    float playing_modifier_value = 0.4f;  // for one that starts while the same sound plays

    void Play() { game_event_data->Raise(name(), this); }
    void PlayAfterDelay(Component* host, float delay);
    // The managers hear the same as from Play. One that loops stops then.
    void Stop() { Play(); }

    // Another one each time, by chance.
    AudioClip* audio_clip() const;
    float GetVolume() const { return sound_type->volume_modifier->Value(); }
    float GetLength() const;  // of the longest, in seconds

    void Fields(FieldList& field) override;
};

class Sounds : public SharedObservableList<Sound*> {};

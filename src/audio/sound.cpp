/*
 * Stores the volume of each sound type under its key, and answers what the audio managers ask of a
 * sound: a clip to play and how long it may last. The sound itself plays nothing, it only raises
 * its event.
 */
#include "audio/sound.h"

#include "engine/core/random.h"
#include "engine/device/audio.h"
#include "framework/routines.h"

void SoundType::Load() {
    // A type that was never saved begins at its default volume.
    volume_modifier->SetValue(_data_persistent->data->floats.Get("sound_state_" + key, default_volume));
}

void SoundType::Save() {
    _data_persistent->data->floats.Set("sound_state_" + key, volume_modifier->Value());
}

void SoundType::Fields(FieldList& field) {
    field("key", key);
    field("volume_modifier", volume_modifier);
    field("default_volume", default_volume);
    field("_data_persistent", _data_persistent);
}

void Sound::PlayAfterDelay(Component* host, float delay) {
    // The sound is captured by its pointer, so it must still exist when the delay is over.
    RoutineHelpers::DoAfterDelay(host, delay, [this] { Play(); });
}

AudioClip* Sound::audio_clip() const {
    // Three clips give the bounds 0 and 3, for the indices 0 to 2.
    return audio_clips.empty() ? nullptr : audio_clips[size_t(Random::Range(0, int(audio_clips.size())))];
}

float Sound::GetLength() const {
    float longest = 0;
    // Which clip was picked is not recorded here, so the longest serves as the upper bound.
    // Without clips it is 0.
    for (const AudioClip* clip : audio_clips)
        longest = std::max(longest, clip->length());
    return longest;
}

void Sound::Fields(FieldList& field) {
    field("key", key);
    field("display_name", display_name);
    field("audio_clips", audio_clips);
    field("volume", volume);
    field("loop", loop);
    field("game_event_data", game_event_data);
    field("sound_type", sound_type);
    field("number_limit_of_concurrent", number_limit_of_concurrent);
    field("modify_volume_if_already_playing", modify_volume_if_already_playing);
    field("playing_modifier_value", playing_modifier_value);
}

ASSET_CLASS(SoundType);
ASSET_CLASS(Sound);
ASSET_CLASS(Sounds);

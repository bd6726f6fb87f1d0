/*
 * Plays the clip of a sound on one audio source and reckons its end from the clip's length instead
 * of asking the source. Setup chooses clip and volume; after that a routine either repeats the
 * clip or reports once that it is over.
 */
#include "audio/audio_source_manager.h"

#include "audio/sound.h"
#include "framework/routines.h"

void AudioSourceManager::Setup(Sound* sound, bool is_currently_playing) {
    _sound = sound;
    _audio_source.clip = sound->audio_clip();
    UpdateVolume(is_currently_playing);
}

void AudioSourceManager::UpdateVolume(bool is_currently_playing) {
    if (!_sound)
        return;
    // With a default of 0.5, a player's volume of 0.25 gives a factor of 0.5, and a sound of
    // volume 0.8 plays at 0.4. If it overlaps and its modifier is 0.4, that becomes 0.16. The
    // default must not be 0.
    float factor = _sound->GetVolume() / _sound->sound_type->default_volume;
    if (is_currently_playing && _sound->modify_volume_if_already_playing)
        factor *= _sound->playing_modifier_value;
    _audio_source.SetVolume(factor * _sound->volume);
}

void AudioSourceManager::SetupAndReplay(Sound* sound) {
    Setup(sound, false);
    Replay();
}

void AudioSourceManager::SetupAndReplay() {
    _audio_source.clip = _sound->audio_clip();
    Replay();
}

void AudioSourceManager::Replay() {
    _replay.Stop();  // else it would begin anew in the middle of the new round
    _replay = StartRoutine(PlayAgainAndAgain());
}

Routine AudioSourceManager::PlayAgainAndAgain() {
    // The clip is picked before the routine starts, so all rounds repeat the same one.
    do {
        _audio_source.Play();
        co_await UntilEnd();
    } while (_sound->loop);
}

void AudioSourceManager::SetupAndReturn(Sound* sound, Callback<AudioSourceManager*> on_done,
                                        bool is_currently_playing) {
    Setup(sound, is_currently_playing);
    _audio_source.Play();
    StartRoutine([=, this]() -> Routine {
        co_await UntilEnd();
        on_done(this);
    });
}

void AudioSourceManager::Toggle() {
    IsRepeating() ? Stop() : Replay();
}

void AudioSourceManager::Stop() {
    _audio_source.Stop();
    StopAllRoutines();
}

const Wait& AudioSourceManager::UntilEnd() const {
    // A clip of 2 s gives 2.1 s. Without a clip 0.1 s remains, which keeps a loop from running on
    // without a pause.
    return Yielders::Get((_audio_source.clip ? _audio_source.clip->length() : 0) + 0.1f);
}

// Plays one sound at a time: on the objects that the audio managers take from their pools, and for the music.
#pragma once

#include "engine/device/audio.h"
#include "engine/scene/routine.h"

class Sound;

class AudioSourceManager : public Component {
public:
    Sound* sound() const { return _sound; }
    bool is_playing() const { return _audio_source.IsPlaying(); }
    // Also in the short silence before it begins again.
    bool IsRepeating() const { return _replay.IsRunning(); }

    // Sounds that loop begin again after each end, until they are stopped.
    void SetupAndReplay(Sound* sound);
    void SetupAndReplay();  // the same sound, perhaps with another of its clips
    // Plays once and says when it is over.
    void SetupAndReturn(Sound* sound, Callback<AudioSourceManager*> on_done, bool is_currently_playing);
    void Toggle();
    void Stop();
    // After the player has changed how loud such sounds are. Quieter if the same sound already plays elsewhere.
    void UpdateVolume(bool is_currently_playing);

protected:
    void Disabled() override { _audio_source.Stop(); }

private:
    void Setup(Sound* sound, bool is_currently_playing);
    void Replay();
    Routine PlayAgainAndAgain();
    // Until the clip has ended, and a breath more.
    const Wait& UntilEnd() const;

    AudioSource _audio_source;
    Sound* _sound = nullptr;
    Routine _replay;
};

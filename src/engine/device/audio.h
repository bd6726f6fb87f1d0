// Recorded sounds, and the sources that play them. Many can play at once.
#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/core/action.h"

struct Mix_Chunk;

class AudioClip {
public:
    // Reads each .ogg and .wav file in the folder. They are named like their files and stay for the whole run. Reading
    // goes on beside the game: whoever needs a clip earlier waits for it.
    static void Load(const std::string& folder);
    // None when there is none.
    static AudioClip* Find(std::string_view name);
    AudioClip(const AudioClip&) = delete;
    ~AudioClip();

    const std::string& name() const { return name_; }
    float length() const;  // seconds

private:
    friend class AudioSource;
    friend class AudioDevice;
    AudioClip();

    // None when the file can't be read.
    Mix_Chunk* samples() const;

    std::string name_;
    std::string path_;
    struct Reading;
    const std::unique_ptr<Reading> reading_;
    mutable Mix_Chunk* samples_ = nullptr;
};

// Plays one clip at a time. Without a sound device all is the same, only silent.
class AudioSource {
public:
    AudioSource() = default;
    AudioSource(const AudioSource&) = delete;
    ~AudioSource() { Stop(); }

    // What the next Play plays, and whether it goes on until it is stopped.
    AudioClip* clip = nullptr;
    bool loop = false;

    // 1 is as loud as the recording. More is allowed, but not heard.
    float volume() const { return volume_; }
    void SetVolume(float volume);

    // From the start, also when it is playing.
    void Play();
    void Stop();
    // By the game's own clock.
    bool IsPlaying() const;

    // Every start of any source.
    static Action<const AudioSource&>& Started();

private:
    bool HasChannel() const;

    float volume_ = 1;
    double end_ = 0;
    int channel_ = -1;
};

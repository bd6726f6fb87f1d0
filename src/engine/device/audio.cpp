/*
 * Reads recordings into SDL_mixer chunks in the background and plays them on a fixed pool of mixer
 * channels. A clip is in the device's map as soon as its reading is ordered; whoever first needs
 * its samples or length waits for the future and keeps the chunk. A source that plays takes a free
 * channel and enters itself in a table shared by all sources, and it may touch that channel only
 * while the table still names it. Whether it is playing is told by frame time, not by the mixer.
 */
#include "engine/device/audio.h"

#include <algorithm>
#include <array>
#include <filesystem>
#include <future>
#include <limits>
#include <map>
#include <mutex>

#include <SDL.h>
#include <SDL_mixer.h>

#include "engine/core/log.h"
#include "engine/data/named_things.h"
#include "engine/device/app_notices.h"
#include "engine/device/files.h"
#include "engine/scene/frame_time.h"

namespace {

constexpr int kChannels = 64;
// Entries stay when a sound ends or its source is gone. They are compared with a source's address,
// never followed.
std::array<const AudioSource*, kChannels> played_by;  // the last one on each channel

NAMED_THINGS(AudioClip, AudioClip::Find);

}  // namespace

struct AudioClip::Reading {
    std::future<Mix_Chunk*> result;
};

// Opened with the first clips, closed with the program.
class AudioDevice {
public:
    static AudioDevice& Get() {
        static AudioDevice device;
        return device;
    }

    void Read(const std::string& path, const std::string& name) {
        // The first clip of a name stays. Names come without their ending and files in order, so
        // summer.ogg wins over summer.wav in the same folder.
        if (clips.contains(name))
            return;
        auto clip = std::unique_ptr<AudioClip>(new AudioClip);
        clip->name_ = name;
        clip->path_ = path;
        clip->reading_->result = std::async(std::launch::async, [path] {
            static std::mutex one_at_a_time;  // else the mixer's list of decoders breaks
            std::lock_guard turn(one_at_a_time);
            Mix_Chunk* samples = Mix_LoadWAV(path.c_str());
            SDL_TLSCleanup();  // SDL keeps something for each thread
            return samples;
        });
        clips[name] = std::move(clip);
    }

    std::map<std::string, std::unique_ptr<AudioClip>, std::less<>> clips;

private:
    AudioDevice() {
        if (!Open()) {
            Log::Message(std::string("The game is silent, since it found no sound device: ") + SDL_GetError());
            // The subsystem must stop first: the next Open then starts it anew and picks the
            // driver by the hint.
            SDL_QuitSubSystem(SDL_INIT_AUDIO);
            SDL_SetHintWithPriority(SDL_HINT_AUDIODRIVER, "dummy", SDL_HINT_OVERRIDE);
            Open();
        }
        Mix_AllocateChannels(kChannels);
        AppNotices::Paused().Add([](bool paused) { paused ? Mix_Pause(-1) : Mix_Resume(-1); });
    }
    ~AudioDevice() {
        // Each clip waits for its reading and frees its chunk, which has to happen while the mixer
        // is still open.
        clips.clear();
        Mix_CloseAudio();
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }

    // Mono, like all recordings: in stereo they would take twice the memory.
    static bool Open() { return Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 1, 1024) == 0; }
};

void AudioClip::Load(const std::string& folder) {
    for (const std::string& file : Files::FilesIn(folder)) {
        std::filesystem::path path(file);
        if (path.extension() == ".ogg" || path.extension() == ".wav")
            AudioDevice::Get().Read(folder + "/" + file, path.stem());
    }
}

AudioClip::AudioClip() : reading_(std::make_unique<Reading>()) {}

AudioClip::~AudioClip() {
    // A valid future means that nobody has asked for the samples yet, so the chunk is still in
    // there.
    Mix_FreeChunk(reading_->result.valid() ? reading_->result.get() : samples_);
}

Mix_Chunk* AudioClip::samples() const {
    if (reading_->result.valid()) {
        // get() leaves the future invalid, so the wait and the error come once. After a failure
        // samples_ stays null.
        samples_ = reading_->result.get();
        if (!samples_)
            Log::Error(path_ + " can't be read: it must be an .ogg or .wav file");
    }
    return samples_;
}

float AudioClip::length() const {
    int rate = 0, speakers = 0;
    uint16_t format = 0;
    Mix_QuerySpec(&rate, &format, &speakers);
    // Chunks are converted to the device's format when loaded, so bytes over bytes per second are
    // seconds. At 44100 Hz, one speaker and 16 bits, a second has 88200 bytes, and 176400 bytes
    // last 2 seconds.
    return samples() ? float(samples()->alen) / float(rate * speakers * SDL_AUDIO_BITSIZE(format) / 8) : 0;
}

AudioClip* AudioClip::Find(std::string_view name) {
    auto& clips = AudioDevice::Get().clips;
    auto found = clips.find(name);
    return found == clips.end() ? nullptr : found->second.get();
}

void AudioSource::SetVolume(float volume) {
    volume_ = volume;
    if (HasChannel())
        Mix_Volume(channel_, int(std::clamp(volume, 0.0f, 1.0f) * MIX_MAX_VOLUME));
}

void AudioSource::Play() {
    Stop();
    if (!clip || !clip->samples())
        return;
    end_ = loop ? std::numeric_limits<double>::infinity() : FrameTime::Now() + clip->length();
    // -1 when all channels are busy. The source then counts as playing until end_, but isn't
    // heard.
    channel_ = Mix_GroupAvailable(-1);
    if (channel_ >= 0) {
        played_by[size_t(channel_)] = this;
        // After the entry in played_by, since SetVolume asks HasChannel, and before the start,
        // since the channel still has the volume of its last sound.
        SetVolume(volume_);
        Mix_PlayChannel(channel_, clip->samples(), loop ? -1 : 0);
    }
    Started().Run(*this);
}

void AudioSource::Stop() {
    // The channel may have gone to another source since, whose sound must go on.
    if (HasChannel())
        Mix_HaltChannel(channel_);
    channel_ = -1;
    end_ = 0;
}

bool AudioSource::IsPlaying() const {
    return FrameTime::Now() < end_ - FrameTime::kTolerance;
}

bool AudioSource::HasChannel() const {
    return channel_ >= 0 && played_by[size_t(channel_)] == this;
}

Action<const AudioSource&>& AudioSource::Started() {
    static Action<const AudioSource&> started;
    return started;
}

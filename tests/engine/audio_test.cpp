/*
 * Checks that a source's playing time is reckoned from FrameTime and not from a sound device. A
 * sound made here goes through the data folder into AudioClip, and two sources share it, one of
 * them looping. Time passes just when FrameTime::Advance is called.
 */
#include "engine/device/audio.h"

#include <cstdlib>

#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/device/files.h"
#include "engine/scene/frame_time.h"

namespace {

// Half a second, 8000 samples a second, one byte each.
std::string Tone() {
    // The length is given because the header holds zero bytes, at which a plain C string would
    // end.
    std::string wav(
        "RIFF\xC4\x0F\0\0WAVEfmt \x10\0\0\0\x01\0\x01\0\x40\x1F\0\0\x40\x1F\0\0\x01\0\x08\0data\xA0\x0F\0\0", 44);
    for (int i = 0; i < 4000; ++i)
        wav += char(i % 20 < 10 ? 100 : 156);
    return wav;
}

TEST(Audio, PlayingFollowsTheGamesClockWithoutADevice) {
    setenv("SDL_AUDIODRIVER", "disk", 1);  // begins well, but has nowhere to go
    setenv("SDL_DISKAUDIOFILE", "/nowhere/at/all", 1);
    Files::Write(Files::DataFolder() + "/chime.wav", Tone());
    Files::Write(Files::DataFolder() + "/broken.ogg", "");
    AudioClip::Load(Files::DataFolder());
    AudioClip* chime = AudioClip::Find("chime");
    ASSERT_TRUE(chime);
    std::string told;
    auto listening = Log::Written().Add([&](const LogLine& line) { told += line.text; });
    Log::SetConsole(false);
    // The listener came after Load, so the complaint about the empty file must come when the clip
    // is looked up or measured.
    EXPECT_EQ(AudioClip::Find("broken")->length(), 0);
    Log::SetConsole(true);
    Log::Written().Remove(listening);
    EXPECT_NE(told.find("broken.ogg"), std::string::npos);
    EXPECT_NEAR(chime->length(), 0.5f, 0.001f);

    int started = 0;
    auto counting = AudioSource::Started().Add([&] { ++started; });
    AudioSource once, endless;
    once.Play();
    EXPECT_FALSE(once.IsPlaying()) << "nothing to play";
    once.clip = endless.clip = chime;
    endless.loop = true;
    once.SetVolume(2);
    once.Play();
    endless.Play();
    FrameTime::Advance(0.4);
    EXPECT_TRUE(once.IsPlaying());
    once.Play();
    // Played again at 0.4, the clip runs until 0.9: at 0.8 it still sounds, at 1.0 it is over.
    FrameTime::Advance(0.4);
    EXPECT_TRUE(once.IsPlaying()) << "from the start again";
    FrameTime::Advance(0.2);
    EXPECT_FALSE(once.IsPlaying());
    EXPECT_TRUE(endless.IsPlaying());
    endless.Stop();
    EXPECT_FALSE(endless.IsPlaying());
    // Two calls on once and one on endless; the first call on once had no clip and doesn't count.
    EXPECT_EQ(started, 3);
    AudioSource::Started().Remove(counting);
    FrameTime::Reset();  // the next test begins at zero
}

}  // namespace

// What is heard when the game asks for a sound, and what the player's choices do to it.
#include "audio/audio_managers.h"
#include "audio/audio_source_manager.h"
#include "audio/background_music.h"
#include "audio/volume_slider.h"
#include "engine/canvas/canvas.h"
#include "engine/canvas/dropdown.h"
#include "engine/canvas/label.h"
#include "engine/canvas/slider.h"
#include "engine/device/files.h"
#include "framework/dropdown_menu_game_event.h"
#include "framework/event_listeners.h"
#include "framework/object_pools.h"
#include "scenes/shared/screens.h"
#include "support/game_test.h"

namespace {

// Half a second, 8000 samples a second, one byte each.
AudioClip* Tone(const std::string& name) {
    // A clip stays for as long as the program runs, and would take the place of the game's own in later tests.
    EXPECT_FALSE(Files::FileExists(ContentFolder() + "sounds/" + name + ".ogg")) << "call it something else";
    // The length is given because the header holds zero bytes: made from the bare literal, the
    // string would end at the first of them.
    std::string wav(
        "RIFF\xC4\x0F\0\0WAVEfmt \x10\0\0\0\x01\0\x01\0\x40\x1F\0\0\x40\x1F\0\0\x01\0\x08\0data\xA0\x0F\0\0", 44);
    // 0x80 is the middle of unsigned 8-bit sound, so the clip is silent. 4000 of them at 8000 a
    // second last 0.5 s, and the waits in the tests below are reckoned from that.
    Files::Write(Files::DataFolder() + "/" + name + ".wav", wav + std::string(4000, '\x80'));
    AudioClip::Load(Files::DataFolder());
    AudioClip* clip = AudioClip::Find(name);
    EXPECT_GT(clip->length(), 0);  // which waits until it is read: its file goes with this test
    return clip;
}

// An object with one source, for the managers to copy: through the pool, as the template of
// AudioManager, or by hand for the background music.
const Template kSource("Source", [](SceneObject& source) { source.Add<AudioSourceManager>(); });

// Notes the volume of sources as they start, and holds two sound types that share one save. A
// sound and its manager meet only over the channel: Play raises it, and the listener made in
// Connect hands the sound to PlaySound.
struct SoundsTest : EngineTest {
    SoundsTest() {
        hearing_ =
            AudioSource::Started().Add([this](const AudioSource& source) { volumes.push_back(source.volume()); });
        // The managers read the save in HandleAppLoaded, so it has to be there and loaded before a
        // test makes one.
        saves->data = std::make_shared<UserDataPersistent>();
        saves->data->OnLoaded();
        for (SoundType* type : {effects, music}) {
            // The key becomes part of the name in the save: "music" is kept as
            // "sound_state_music".
            type->key = type->name();
            type->_data_persistent = saves;
            type->volume_modifier = Assets::Create<SharedFloat>(type->name() + "_volume");
        }
    }
    // The callback holds this fixture. Left in the list, it would write to a destroyed object when
    // a later test starts a sound.
    ~SoundsTest() override { AudioSource::Started().Remove(hearing_); }

    // Name, key and display name differ so that a test can tell which was used: "dusk" is heard,
    // "dusk_key" is saved and "The dusk" stands in the menu.
    Sound* NewSound(const std::string& name, SoundType* type, bool loop = false) {
        auto* sound = Assets::Create<Sound>(name);
        sound->key = name + "_key";
        sound->display_name = "The " + name;
        sound->audio_clips = {Tone(name)};
        sound->volume = 0.5f;
        sound->loop = loop;
        sound->game_event_data = channel;
        sound->sound_type = type;
        return sound;
    }
    template <class Manager>
    Manager& Connect(Manager& manager) {
        manager._data_persistent = saves;
        SceneObject& listener = SceneObject::New("Listener");
        // Inactive until the component has its channel and its method, so that it doesn't wake
        // half made.
        listener.SetActive(false);
        CreateComponent(listener, channel, &manager, &Manager::PlaySound);
        listener.SetActive(true);
        return manager;
    }
    AudioManagerFloat& NewManager() {
        auto& manager = Connect(SceneObject::New("Sounds").Add<AudioManagerFloat>());
        manager._sound_types = {effects, music};
        manager._object_pooler = manager.object().Add<ObjectPoolerWorld>();
        // The pool gets its template before the manager loads, so the first sound already finds a
        // source to take.
        manager._object_pooler->Setup(&kSource, &manager.object());
        manager.HandleAppLoaded();
        return manager;
    }
    // How loud the sounds began since the last time.
    std::vector<float> Volumes() { return std::exchange(volumes, {}); }

    UserDataPersistentContainer* saves = Assets::Create<UserDataPersistentContainer>("saves");
    GameEventData* channel = Assets::Create<GameEventData>("play_sound");
    SoundType* effects = Assets::Create<SoundType>("effects");
    SoundType* music = Assets::Create<SoundType>("music");
    std::vector<float> volumes;

private:
    Callback<const AudioSource&> hearing_;
};

TEST_F(SoundsTest, OnlySoManyCopiesPlayAtOnceAndAllButTheFirstAreQuieter) {
    AudioManagerFloat& manager = NewManager();
    Sound* tap = NewSound("tap", effects);
    // The sixth call starts nothing: five copies are the most at once. The first has the full 0.5,
    // the others 0.4 of that, which is 0.2.
    for (int i = 0; i < 6; ++i)
        tap->Play();
    EXPECT_EQ(Volumes(), (std::vector{0.5f, 0.2f, 0.2f, 0.2f, 0.2f}));
    // The clips end at 0.5 s but stay taken until 0.6 s. A tap at 0.55 s is therefore dropped, and
    // one at 0.65 s counts as a first copy again, at full volume.
    RunSeconds(0.55);
    tap->Play();
    EXPECT_EQ(Volumes().size(), 0u) << "they rest for a tenth of a second";
    RunSeconds(0.1);
    tap->Play();
    EXPECT_EQ(Volumes(), std::vector{0.5f});

    // At volume 0 no source starts at all, not even a silent one.
    effects->volume_modifier->SetValue(0);
    tap->Play();
    EXPECT_EQ(Volumes().size(), 0u);
    channel->Raise("test", nullptr);
    EXPECT_EQ(Complaints(), "Sounds PlaySound sound is null");
    // The one still out is the tap from 0.65 s. The five before it are back in the pool, and
    // neither the muted sound nor the null took one.
    EXPECT_EQ(manager._object_pooler->GetCountActive(), 1);
}

TEST_F(SoundsTest, EachTypeKeepsItsOwnVolume) {
    saves->data->floats.Set("sound_state_music", 1);
    // NewManager has loaded once already. The second load would bring to light anything the first
    // had written over the saved 1.
    NewManager().HandleAppLoaded();
    EXPECT_EQ(effects->volume_modifier->Value(), 0.5f);
    EXPECT_EQ(music->volume_modifier->Value(), 1) << "reading one volume must not save the others";
    NewSound("tune", music)->Play();
    // A type's volume of 0.5 leaves a sound as it was made, so the result is 0.5 * 1 / 0.5 = 1.
    EXPECT_EQ(Volumes(), std::vector{1.0f}) << "twice as loud as the designer made it";
    effects->volume_modifier->SetValue(0.25f);
    EXPECT_EQ(saves->data->floats.Get("sound_state_effects"), 0.25f);
}

TEST_F(SoundsTest, ASoundThatLoopsHasOneSourceThatBeginsAgain) {
    NewManager();
    Sound* rain = NewSound("rain", effects, true);
    rain->Play();
    RunSeconds(0.3);
    rain->Play();
    // Starts at 0 and 0.3 s; the first would not have come round before 0.5 s.
    EXPECT_EQ(Sounds(), "rain; rain");
    RunSeconds(1.25);
    // From the start at 0.3 s the clip comes round at 0.8 and 1.3 s, which makes two by 1.55 s.
    // Had the first start gone on as well, 0.5, 1.0 and 1.5 s would be heard too.
    EXPECT_EQ(Sounds(), "rain; rain") << "only the second start goes on";
}

TEST_F(SoundsTest, ASwitchStopsAndStartsTheMusic) {
    auto& manager = Connect(SceneObject::New("Music").Add<AudioManager>());
    manager._audio_source_template = &kSource;
    manager._background_music = NewSound("song", music, true);
    manager._sound_state = Assets::Create<SharedBool>("music_on");
    manager._sound_type = music;
    manager.HandleAppLoaded();
    // Loading again, or switching on what is on, must not start the song a second time.
    manager.HandleAppLoaded();
    manager._sound_state->SetValue(true);
    EXPECT_EQ(Sounds(), "song") << "it plays already";

    manager._sound_state->SetValue(false);
    // While the switch is off, other sounds of the same type are silent as well, not just the
    // background music.
    NewSound("bell", music)->Play();
    RunSeconds(1);
    EXPECT_EQ(Sounds(), "");
    // The default is true, so false can only come from the save.
    EXPECT_FALSE(saves->data->bools.Get("sound_state_music", true));
    manager._sound_state->SetValue(true);
    // A sound of another type is not this manager's: it isn't heard, and it doesn't cut the song
    // short.
    NewSound("click", effects)->Play();
    RunSeconds(1);
    EXPECT_EQ(Sounds(), "song; song") << "on again, it goes on for good";

    manager._background_music->Stop();
    RunSeconds(1);
    EXPECT_EQ(Sounds(), "");
    manager._background_music->Play();
    EXPECT_EQ(Sounds(), "song");
}

TEST_F(SoundsTest, ThePlayerChoosesTheMusic) {
    auto* options = Assets::Create<::Sounds>("music_options");
    for (const char* name : {"day", "dusk"})
        options->value.Add(NewSound(name, music, true));
    // A key that no option has, so the manager has to fall back on the default, "day".
    saves->data->strings.Set("default_background_music", "lost");
    saves->data->floats.Set("sound_state_music", 0);

    auto& manager = SceneObject::New("Music").Add<BackgroundMusicManager>();
    manager._data_persistent = saves;
    manager._shared_background_music = Assets::Create<SharedString>("chosen_music");
    manager._default_sound = options->value[0];
    manager._sound_type = music;
    manager._sound_options = options;
    manager._curr_audio_source_manager = kSource.Copy(&manager.object()).Get<AudioSourceManager>();
    manager.HandleAppLoaded();
    EXPECT_EQ(Complaints(), "Music Curr Background track doesn't exist, set default");
    EXPECT_EQ(Sounds(), "") << "its volume is 0";
    // The first step up from 0 starts the track; the second only changes its loudness, so "day" is
    // heard once.
    music->volume_modifier->SetValue(0.5f);
    music->volume_modifier->SetValue(0.4f);
    EXPECT_EQ(Sounds(), "day");

    auto& menu = ScreenCanvas::New("Menu").New("Choice");
    // Inactive while its fields are filled in, because the dropdown reads the options and the
    // chosen key when it wakes.
    menu.object().SetActive(false);
    auto& dropdown = menu.Add<SoundDropdown>();
    dropdown._sound_options = options;
    dropdown._shared_background_music = manager._shared_background_music;
    dropdown._dropdown = menu.Add<DropdownMenuGameEvent>();
    dropdown._dropdown->_dropdown = menu.Add<Dropdown>();
    // This is the track that plays already, so it doesn't begin again: the next thing heard is
    // "dusk".
    manager._shared_background_music->SetValue("day_key");
    menu.object().SetActive(true);
    RunFrame();
    EXPECT_EQ(menu.object().Get<Dropdown>()->options(), (std::vector<std::string>{"The day", "The dusk"}));
    EXPECT_EQ(menu.object().Get<Dropdown>()->index(), 0);
    // The choice travels through the shared string: the dropdown writes the key there, and the
    // manager hears the change, plays the track and saves the key.
    menu.object().Get<Dropdown>()->SetIndex(1);
    EXPECT_EQ(Sounds(), "dusk");
    EXPECT_EQ(saves->data->strings.Get("default_background_music"), "dusk_key");

    manager._shared_background_music->SetValue("lost");
    EXPECT_EQ(Complaints(), "Music New Sound doesnt exist in list");
    // Called directly, it changes what plays but not what is saved. The start and the repeat at
    // 0.5 s make two within 0.7 s, and "dusk" has stopped.
    manager.ChangeSound(options->value[0]);
    RunSeconds(0.7);
    EXPECT_EQ(Sounds(), "day; day");
    EXPECT_EQ(saves->data->strings.Get("default_background_music"), "dusk_key");
}

TEST_F(SoundsTest, AVolumeSliderWorksInBothDirections) {
    auto& row = ScreenCanvas::New("Settings").New("Volume");
    row.object().SetActive(false);
    auto& volume = row.Add<VolumeSlider>();
    volume._slider = row.Add<Slider>();
    volume._slider_handle = row.New("Handle").Add<Image>();
    volume._value_text = row.New("Text").Add<Label>();
    volume._float_to_slide = effects->volume_modifier;
    volume._sound_on_change = NewSound("click", effects);
    // Loading gives the effects their volume of 0.5, from which the slider takes its first
    // position, and lets the click be heard.
    NewManager();
    row.object().SetActive(true);
    RunFrame();
    // The slider has ten steps for the range from 0 to 1: 0.5 stands at 5, and 7 sets 0.7. Taking
    // its first position makes no click.
    EXPECT_EQ(volume._slider->value(), 5);
    EXPECT_EQ(volume._value_text->text(), "50%");
    EXPECT_EQ(Sounds(), "");

    volume._slider->SetValue(7);
    EXPECT_FLOAT_EQ(effects->volume_modifier->Value(), 0.7f);
    EXPECT_EQ(Sounds(), "click");
    // Changed from elsewhere, the volume moves the slider, its text and the colour of the handle.
    effects->volume_modifier->SetValue(0);
    EXPECT_EQ(volume._slider->value(), 0);
    EXPECT_EQ(volume._value_text->text(), "0%");
    EXPECT_EQ(volume._slider_handle->color(), (Color{1, 0, 0}));
}

struct HeardGameTest : GameTest {};

TEST_F(HeardGameTest, HasMusicAndSounds) {
    RunSeconds(1);
    EXPECT_EQ(Sounds(), "garden");
    for (Sound* sound : Assets::All<Sound>()) {
        EXPECT_GT(sound->GetLength(), 0.1f) << sound->name();
        // Music has its length checked but isn't played here: it is chosen by key, as below.
        if (sound->sound_type == sound_type_music)
            continue;
        sound->Play();
        // Reading the sounds also clears them, and no time passes in this loop, so neither the
        // sound before nor a repeat of the music can stand in for this one.
        EXPECT_NE(Sounds(), "") << sound->name();
    }
    chosen_music->SetValue("music_night");
    EXPECT_EQ(Sounds(), "night");
}

}  // namespace

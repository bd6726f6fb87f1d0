/*
 * Puts the players of sounds and of music into a scene, and builds the two settings that go with
 * them. Effects play from a pool of copies of one template, while music has a single copy of its
 * own. The settings get no reference to the managers: the choice of music meets the music manager
 * only in chosen_music and music_options, which both of them hold.
 */
#include "scenes/kit/sounds.h"

#include "audio/audio_managers.h"
#include "audio/audio_source_manager.h"
#include "audio/background_music.h"
#include "audio/volume_slider.h"
#include "engine/canvas/canvas.h"
#include "engine/render/sprite.h"
#include "engine/scene/template.h"
#include "framework/dropdown_menu_game_event.h"
#include "framework/object_pools.h"
#include "scenes/kit/look.h"
#include "scenes/wiring.h"

namespace {

const Template kSource("Sound source", [](SceneObject& source) { source.Add<AudioSourceManager>(); });

}  // namespace

GameSounds::Managers GameSounds::Add(SceneObject& app) {
    auto& sounds = Put<AudioManagerFloat>(app, "Sounds");
    sounds._sound_types = {sound_type_effects, sound_type_music};
    sounds._object_pooler = Put<ObjectPoolerWorld>(sounds.object());
    // The pool gets its template before play_sound is connected, so the first sound that is raised
    // finds it ready.
    sounds._object_pooler->Setup(&kSource, &sounds.object());
    When(play_sound, sounds, &AudioManagerFloat::PlaySound);

    auto& music = Put<BackgroundMusicManager>(app, "Music");
    music._shared_background_music = chosen_music;
    music._default_sound = music_garden;
    music._sound_type = sound_type_music;
    music._sound_options = music_options;
    music._curr_audio_source_manager = kSource.Copy(&music.object()).Get<AudioSourceManager>();
    return {sounds, music};
}

VolumeSlider& GameSounds::AddVolume(Rectangle& place, const SoundType& type) {
    auto& volume = place.Add<VolumeSlider>();
    volume._float_to_slide = type.volume_modifier;
    volume._sound_on_change = sound_tick;
    // The 180 left free on the right hold the number, which is 120 wide, and a gap of 60.
    Slider& slider = Look::Slider(place.New("Slider").Fill({40, 0, 180, 0}));
    slider.SetWhole(true);
    volume._slider = slider;
    auto& light = Look::Part<Rectangle>(slider, "Knob").New("Light").At(Spot::kCenter, {32, 32});
    light.Add<CanvasGroup>().SetAlpha(0.6f);  // its green and red are the purest there are
    // The handle given to VolumeSlider is this light and not the knob, so the knob's own sprite
    // stays as it is.
    volume._slider_handle = light.Add<Image>();
    volume._slider_handle->SetSprite(Sprites::Find("volume_light"));
    volume._value_text = Look::Text(place.New("Value").AlongRight(120), "", Look::kBody, Spot::kRight);
    return volume;
}

SoundDropdown& GameSounds::AddMusicChoice(Rectangle& place) {
    auto& choice = place.Add<SoundDropdown>();
    choice._sound_options = music_options;
    choice._shared_background_music = chosen_music;
    choice._dropdown = place.Add<DropdownMenuGameEvent>();
    choice._dropdown->_dropdown = Look::Choice(place);
    return choice;
}

// All that plays sounds and music, for the scene that stays loaded; and what the settings have to say about it.
#pragma once

class AudioManagerFloat;
class BackgroundMusicManager;
class Rectangle;
class SceneObject;
class SoundDropdown;
class SoundType;
class VolumeSlider;

namespace GameSounds {

struct Managers {
    AudioManagerFloat& sounds;
    BackgroundMusicManager& music;
};
// Once the app is loaded, HandleAppLoaded of both must be called, in this order.
Managers Add(SceneObject& app);

VolumeSlider& AddVolume(Rectangle& place, const SoundType& type);
SoundDropdown& AddMusicChoice(Rectangle& place);

}  // namespace GameSounds

// What all features use to show and sound: news, effects, sounds, and the player's settings.
#pragma once

#include "scenes/shared_assets.h"

// --- Sounds

CHANNEL(GameEventData, play_sound);  // Sound
// The macro's class keyword declares the type on the spot, so this header needs no include for it.
// Whoever uses the arrow on one of these does need the header of its class.
ASSET(SoundType, sound_type_effects);
ASSET(SoundType, sound_type_music);
ASSET(Sound, sound_build);
ASSET(Sound, sound_close);
ASSET(Sound, sound_coins);
ASSET(Sound, sound_collect);
ASSET(Sound, sound_dig);
ASSET(Sound, sound_discover);
ASSET(Sound, sound_fairy);
ASSET(Sound, sound_level_up);
ASSET(Sound, sound_merge);
ASSET(Sound, sound_open);
ASSET(Sound, sound_plant);
ASSET(Sound, sound_reward);
ASSET(Sound, sound_tap);
ASSET(Sound, sound_tick);
ASSET(Sound, sound_unlock);
ASSET(Sound, sound_water);
ASSET(Sound, sound_weed);
ASSET(Sound, music_garden);
ASSET(Sound, music_night);
ASSET(Sounds, music_options);
ASSET(SharedString, chosen_music);

// --- Effects

CHANNEL(GameEventData, spawn_particle_effect);        // ParticleEffectManagerData
CHANNEL(GameEventData, return_particle_effect);       // ParticleEffectReturnData
CHANNEL(GameEventData, return_all_particle_effects);  // SceneObject
ASSET(SharedFloat, effects_time_scale);

// --- Screens

CHANNEL(GameEventData, show_alert);         // std::string
CHANNEL(GameEventData, show_notification);  // RewardAlertInfo
// Stated without an underscore, but it serves a field called _notification_game_event as well,
// since one leading underscore is dropped on both sides.
FIELD(notification_game_event, show_notification);
CHANNEL(GameEventData, show_modal_window);                    // ModalWindowOptions
CHANNEL(GameEventData, close_other_exclusive_canvas_groups);  // the shown CanvasGroupController, or none
CHANNEL(GameEventData, subscribe_to_notification_channel);    // the panel

// --- The player's settings

CHANNEL(GameEventData, set_quality);  // std::string, its key
CHANNEL(GameEvent, show_quality_settings_auto_checker_panel);
CHANNEL(GameEvent, refresh_settings_menu_debug);
ASSET(ExecutionState, es_style);
ASSET(SharedStyleType, shared_style_type);
ASSET(StyleType, style_cream);
// The four styles share one class, so a general field name can mean just one of them:
// _default_style_type this one, _dark_style_type style_night.
FIELD(_default_style_type, style_cream);
ASSET(StyleType, style_meadow_green);
ASSET(StyleType, style_blossom);
ASSET(StyleType, style_night);
FIELD(_dark_style_type, style_night);
ASSET(SharedBool, darkmode_enabled);
ASSET(SharedString, quality_general);
FIELD(_shared_string_quality_general, quality_general);
// An asset apart from the SharedString that it is named after: a field gets it only if it points
// to a SharedStringLoaderPersistent.
ASSET(SharedStringLoaderPersistent, quality_general_loader);
ASSET(StringOptions, quality_options);
FIELD(_string_options_quality_general, quality_options);
// No FIELD line tells the three templates apart, so a component that calls its field otherwise has
// to be given its template by hand.
ASSET(QualitySettingsTemplate, quality_template_low);
ASSET(QualitySettingsTemplate, quality_template_medium);
ASSET(QualitySettingsTemplate, quality_template_high);
ASSET(QualitySettingsTiers, quality_settings_tiers);
ASSET(SharedString, fps);
ASSET(SharedStringLoaderPersistent, fps_loader);
ASSET(StringOptions, fps_options);

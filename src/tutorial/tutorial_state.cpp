/*
 * Holds the data of a tutorial step and tells listeners when it starts and ends. The flags
 * has_started and has_completed remember what the two actions announce, so that code which comes
 * too late for an action can still ask.
 */
#include "tutorial/tutorial_state.h"

#include "ui/texts/translations.h"

void TutorialTermData::Fields(FieldList& field) {
    field("icon", icon);
    field("td_text", td_text);
    field("color", color);
}

// English wins when there is no translation or when a manager says the language is English; with a
// translation but no manager the translated text is used. The result is a reference into the step
// or its translation, so it must not outlive them.
const std::string& TutorialStateData::Translated(const std::string& english, const TranslationData* translation) const {
    return !translation || (_translation_manager && _translation_manager->IsEnglish()) ? english : translation->text;
}

void TutorialStateData::HandleStart() {
    // The flag is set before the action runs, because listeners such as ShowOnTutorialState::Check
    // read it when they are called.
    has_started = true;
    OnStateStart();
}

void TutorialStateData::HandleComplete() {
    has_completed = true;
    OnStateExit();
}

// Drops the listeners only, so whoever still wants to hear of the step has to add itself again.
// The flags are left to ResetConditional.
void TutorialStateData::ResetUnconditional() {
    OnStateStart.Clear();
    OnStateExit.Clear();
}

// The two actions and the three progress flags are left out here, as they belong to a running game
// and not to the step's data.
void TutorialStateData::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("key", key);
    field("passthrough", passthrough);
    field("entrance_conditions", entrance_conditions);
    field("exit_conditions", exit_conditions);
    field("fallback_conditions", fallback_conditions);
    field("show_exit_button", show_exit_button);
    field.Optional("game_event_to_fire_on_completion", game_event_to_fire_on_completion);
    field.Optional("game_event_to_fire_on_start", game_event_to_fire_on_start);
    field("delay_before_step", delay_before_step);
    field("delay_after_step", delay_after_step);
    field("step_check_frequency", step_check_frequency);
    field.Optional("icon", icon);
    field("terms", terms);
    field("title", title);
    field("text", text);
    field.Optional("title_translation_data", title_translation_data);
    field.Optional("text_translation_data", text_translation_data);
    field.Optional("_translation_manager", _translation_manager);
    field("requirements", requirements);
    field("paths", paths);
    field("skip_queue", skip_queue);
    field("highlight_grid_location", highlight_grid_location);
    field("grid_location", grid_location);
    field.Optional("window_size", window_size);
    field.Optional("window_position", window_position);
    field("arrow", arrow);
    field.Optional("notification_game_event", notification_game_event);
    field("notification_contents", notification_contents);
}

void TutorialStates::Fields(FieldList& field) {
    field("disable_after_first_prestige", disable_after_first_prestige);
    field("list", list);
}

ASSET_CLASS(SharedTutorialStates);
ASSET_CLASS(TutorialStates);
ASSET_CLASS(TutorialStateData);
ASSET_CLASS(TutorialTermData);
ASSET_CLASS(TutorialWindowPosition);
ASSET_CLASS(TutorialWindowSize);

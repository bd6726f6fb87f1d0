/*
 * Gives worlds their texts, their saved unlock state and their lookup by key. A WorldData ties
 * scene data and gameplay data together and draws several of its texts from them. Load and Save
 * carry the unlocked flag from and to the persistent container under the world's key. UnlockWorld
 * sets the flag and tells the listeners but saves nothing, so its caller has to call Save
 * afterwards.
 */
#include "worlds/worlds.h"

#include "persistence/save_containers.h"
#include "persistence/scene_loader.h"
#include "ui/texts/translations.h"
#include "worlds/world_end.h"
#include "worlds/world_scores.h"

namespace {

// Hands back a reference, so the fallback must outlive its use; the callers pass members, not
// temporaries. Only a null translation leads to the fallback: one with an empty text is used as it
// is.
const std::string& Translated(const TranslationData* translation, const std::string& otherwise) {
    return translation ? translation->text : otherwise;
}

}  // namespace

const std::string& WorldGameplayData::display_name() const {
    return Translated(_td_name, _display_name);
}
const std::string& WorldGameplayData::description() const {
    return Translated(_td_description, _description);
}

void WorldGameplayData::Fields(FieldList& field) {
    field("_display_name", _display_name);
    field("_description", _description);
    field.Optional("_td_name", _td_name);
    field.Optional("_td_description", _td_description);
    field("tile_skin_manager", tile_skin_manager);
    field("fog_skin_manager", fog_skin_manager);
    field("map_directory", map_directory);
    field("maps", maps);
    field("default_flora_lines", default_flora_lines);
    field.Optional("flora_combined_options", flora_combined_options);
    field("tilled_plot_skin_manager", tilled_plot_skin_manager);
    field("skin_managers", skin_managers);
    field("grid_sections", grid_sections);
    // These two may be missing, and WorldData tests both for null before it asks them for a text.
    field.Optional("world_conditions", world_conditions);
    field.Optional("world_scores", world_scores);
    field("world_completion_rewards", world_completion_rewards);
    field("map_prestige_requirement", map_prestige_requirement);
    field("tutorial_state_sets", tutorial_state_sets);
    field("restrict_actions_based_on_tutorial", restrict_actions_based_on_tutorial);
    field("use_dynamic_zoom", use_dynamic_zoom);
    field("starting_buildings", starting_buildings);
    field("max_zoom", max_zoom);
}

const std::string& WorldSceneData::display_name() const {
    return Translated(_td_name, _display_name);
}
const std::string& WorldSceneData::description() const {
    return Translated(_td_description, _description);
}

void WorldSceneData::Fields(FieldList& field) {
    field("_display_name", _display_name);
    field("_description", _description);
    field.Optional("_td_name", _td_name);
    field.Optional("_td_description", _td_description);
    field("scene_group", scene_group);
}

std::string WorldData::display_name() const {
    // "Meadow" with "2" appended gives "Meadow 2". Translated or not, the name gets the same
    // suffix, and title() takes it over.
    return Translated(_td_name, _display_name) + " " + _append_text;
}
std::string WorldData::title() const {
    // Unlike the four texts below, this one needs gameplay_data to be set.
    return display_name() + " - " + gameplay_data->display_name();
}
std::string WorldData::map_name() const {
    // Here and in the next three methods a missing part gives an empty text, so a world that is
    // only partly filled in can still be shown.
    return scene_data ? scene_data->display_name() : "";
}
std::string WorldData::description() const {
    return gameplay_data ? gameplay_data->description() : "";
}
std::string WorldData::conditions() const {
    return gameplay_data && gameplay_data->world_conditions ? gameplay_data->world_conditions->GetString() : "";
}
std::string WorldData::scores() const {
    return gameplay_data && gameplay_data->world_scores ? gameplay_data->world_scores->GetString() : "";
}

void WorldData::UnlockWorld() {
    // Set before the listeners run, so that those who look at the flag find the world open.
    // ConditionWorldUnlocked is one of them: it hears this action and reads the flag in its check.
    unlocked = true;
    on_unlocked.Run();
}

void WorldData::Load(UserDataPersistentContainer* _data_persistent_container) {
    // A world that the save doesn't know yet, such as one added to the game later, takes
    // start_unlocked.
    unlocked = _data_persistent_container->data->world_unlock_status.Get(key, start_unlocked);
}

void WorldData::Save(UserDataPersistentContainer* _data_persistent_container) const {
    _data_persistent_container->data->world_unlock_status.Set(key, unlocked);
}

void WorldData::Fields(FieldList& field) {
    StateDataAsset::Fields(field);
    field("key", key);
    field("analytics_key", analytics_key);
    field("_display_name", _display_name);
    field("_append_text", _append_text);
    field.Optional("_td_name", _td_name);
    field("restartable", restartable);
    field("icon", icon);
    field.Optional("screenshot", screenshot);
    // Only the starting value is a field. The unlocked flag itself is state, which Load and
    // ResetConditional set.
    field("start_unlocked", start_unlocked);
    field("unlock_condition", unlock_condition);
    field("is_hidden_world", is_hidden_world);
    field("world_save_data", world_save_data);
    field("scene_data", scene_data);
    field("gameplay_data", gameplay_data);
}

const std::string& Worlds::title() const {
    return Translated(_td_title, _title);
}

// Compares the keys exactly and returns the first match, so a second world with the same key could
// never be found. WorldManager replaces a null result with the first world.
WorldData* Worlds::GetWorld(const std::string& key) const {
    for (WorldData* world : list)
        if (world->key == key)
            return world;
    return nullptr;
}

void Worlds::Fields(FieldList& field) {
    field.Optional("_td_title", _td_title);
    field("_title", _title);
    // The order matters: the first entry is the world that a player without a known saved one is
    // sent to.
    field("list", list);
}

ASSET_CLASS(WorldGameplayData);
ASSET_CLASS(WorldSceneData);
ASSET_CLASS(WorldData);
ASSET_CLASS(Worlds);

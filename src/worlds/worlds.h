// The worlds: each is a garden of its own, with its own map, its own rules and its own save.
#pragma once

#include <string>
#include <vector>

#include "buildings/starting_building.h"
#include "economy/condition.h"
#include "framework/per_world_assets.h"

class FloraCombinedOptions;
class FloraLines;
class GridSections;
class SceneGroup;
class SkinManager;
class SkinManagers;
class Sprite;
class TextAsset;
class TranslationData;
class TutorialStates;
class UserDataPersistentContainer;
class UserDataWorldContainer;
class WorldConditions;
class WorldReward;
class WorldScores;

// What a world is to play.
class WorldGameplayData : public Asset {
public:
    std::string _display_name;
    std::string _description;
    TranslationData* _td_name = nullptr;
    TranslationData* _td_description = nullptr;
    SkinManager* tile_skin_manager = nullptr;
    SkinManager* fog_skin_manager = nullptr;
    std::string map_directory;
    std::vector<TextAsset*> maps;
    FloraLines* default_flora_lines = nullptr;               // what grows there
    FloraCombinedOptions* flora_combined_options = nullptr;  // its random seeds
    SkinManager* tilled_plot_skin_manager = nullptr;
    SkinManagers* skin_managers = nullptr;  // those on the skins screen
    GridSections* grid_sections = nullptr;
    WorldConditions* world_conditions = nullptr;  // without them it never ends
    WorldScores* world_scores = nullptr;
    std::vector<WorldReward*> world_completion_rewards;
    int map_prestige_requirement = 1;  // sections of the map that must be open
    std::vector<BuildingDataAtPosition> starting_buildings;
    std::vector<TutorialStates*> tutorial_state_sets;
    bool restrict_actions_based_on_tutorial = false;
    bool use_dynamic_zoom = true;  // the camera sees farther with each open section
    float max_zoom = 30;           // else this far

    // Translated where there is a translation.
    const std::string& display_name() const;
    const std::string& description() const;

    void Fields(FieldList& field) override;
};

// What a world is made of.
class WorldSceneData : public Asset {
public:
    std::string _display_name;
    std::string _description;
    TranslationData* _td_name = nullptr;
    TranslationData* _td_description = nullptr;
    SceneGroup* scene_group = nullptr;

    const std::string& display_name() const;
    const std::string& description() const;

    void Fields(FieldList& field) override;
};

class WorldData : public StateDataAsset {
public:
    std::string key;  // saves know the world by it
    std::string analytics_key;
    std::string _display_name;
    std::string _append_text;
    TranslationData* _td_name = nullptr;
    bool restartable = false;
    Sprite* icon = nullptr;
    Sprite* screenshot = nullptr;
    bool start_unlocked = false;
    ConditionCount unlock_condition;
    bool is_hidden_world = false;  // only testers see it
    UserDataWorldContainer* world_save_data = nullptr;
    WorldSceneData* scene_data = nullptr;
    WorldGameplayData* gameplay_data = nullptr;

    bool unlocked = false;
    Action<> on_unlocked;

    std::string display_name() const;
    std::string title() const;
    std::string map_name() const;
    std::string description() const;
    std::string conditions() const;
    std::string scores() const;
    std::string score_key() const { return "score_" + key; }  // of the best result, among the player's whole numbers

    void UnlockWorld();
    void Load(UserDataPersistentContainer* _data_persistent_container);
    void Save(UserDataPersistentContainer* _data_persistent_container) const;

    void ResetUnconditional() override { on_unlocked.Clear(); }
    void ResetConditional() override { unlocked = start_unlocked; }
    void Fields(FieldList& field) override;
};

class Worlds : public Asset {
public:
    TranslationData* _td_title = nullptr;
    std::string _title;
    std::vector<WorldData*> list;

    const std::string& title() const;
    // None when no world has this key.
    WorldData* GetWorld(const std::string& key) const;

    void Fields(FieldList& field) override;
};

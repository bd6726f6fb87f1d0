// Brings the scenes of a world onto the game's base scene, in place of those that were there, behind the loading
// screen.
#pragma once

#include <string>
#include <vector>

#include "engine/data/asset.h"
#include "framework/singleton.h"

class GameEvent;
class SharedFloat;

class SceneData : public Asset {
public:
    std::string scene_name;

    void Fields(FieldList& field) override;
};

class SceneGroup : public Asset {
public:
    std::string group_name;
    std::vector<SceneData*> scenes;
    // Loaded first. A group that comes along two ways is loaded twice; none may require itself.
    std::vector<SceneGroup*> scene_groups_required;
    GameEvent* game_event = nullptr;

    void Fields(FieldList& field) override;
};

class SceneLoader : public Singleton<SceneLoader> {
public:
    GameEvent* _unload_game_event = nullptr;
    GameEvent* _show_loading_screen = nullptr;
    SharedFloat* _loading_progress = nullptr;  // from 0 to 1
    NEEDS(_unload_game_event, _show_loading_screen, _loading_progress);

    // The scenes come in the next frames.
    void LoadSceneGroup(SceneGroup* scene_group);
    // The game starts anew from its base scene.
    void Reload();

    void UnloadActiveScenes();
    void LoadRequirements(SceneGroup* scene_group);
    void LoadScenes(SceneGroup* scene_group);
    void LoadScene(SceneData* scene);
    void UnloadScene(SceneData* scene);

private:
    Routine ShowProgress();

    std::vector<SceneData*> _active_scenes;
    std::vector<SceneOperation> _operations;  // of all loads so far: they count in the progress of the next
    bool _is_reloading = false;
};

// For what a scene needs only when it is opened by itself: its object goes to sleep when there are other scenes.
// In no scene.
class DisableIfSceneNotStandalone : public Component {
protected:
    void Started() override;
};

/*
 * Swaps the active scenes for those of a group, required groups first, and shows the progress.
 * Unloads and loads are only started here and collected in _operations, which ShowProgress polls
 * once a frame until all are done. _active_scenes remembers what the next call has to unload.
 */
#include "persistence/scene_loader.h"

#include "engine/scene/routine.h"
#include "engine/scene/unloading.h"
#include "framework/event_channels.h"
#include "framework/shared_values.h"

void SceneLoader::LoadSceneGroup(SceneGroup* scene_group) {
    if (_is_reloading)  // the next base scene loads them, and they would be there twice
        return;
    _loading_progress->SetValue(0);
    _show_loading_screen->Raise(name());
    UnloadActiveScenes();
    LoadRequirements(scene_group);
    LoadScenes(scene_group);
    StartRoutine(ShowProgress());
}

void SceneLoader::Reload() {
    _is_reloading = true;
    Scenes::LoadAlone("App");
}

void SceneLoader::UnloadActiveScenes() {
    // With no active scenes, as on the first load, the unload event isn't raised.
    if (_active_scenes.empty())
        return;
    _unload_game_event->Raise(name());
    for (SceneData* scene : std::exchange(_active_scenes, {}))
        UnloadScene(scene);
}

void SceneLoader::LoadRequirements(SceneGroup* scene_group) {
    // Goes depth first: if A requires B and B requires C, the scenes are started in the order C,
    // B, A.
    for (SceneGroup* required : scene_group->scene_groups_required) {
        LoadRequirements(required);
        LoadScenes(required);
    }
}

void SceneLoader::LoadScenes(SceneGroup* scene_group) {
    for (SceneData* scene : scene_group->scenes)
        LoadScene(scene);
}

void SceneLoader::LoadScene(SceneData* scene) {
    _operations.push_back(Scenes::Load(scene->scene_name));
    _active_scenes.push_back(scene);
}

void SceneLoader::UnloadScene(SceneData* scene) {
    _operations.push_back(UnloadSceneEarly(scene->scene_name));  // or it would save into the next world
}

Routine SceneLoader::ShowProgress() {
    while (true) {
        bool is_done = true;
        float sum = 0;
        for (const SceneOperation& operation : _operations) {
            is_done &= operation.IsDone();
            sum += operation.Progress();
        }
        // With no operations is_done stays true, which spares the division by zero. Two operations
        // at 1 and 0.5 give 0.75.
        _loading_progress->SetValue(is_done ? 1 : sum / float(_operations.size()));
        if (is_done)
            co_return;
        co_await Wait::Frame();
    }
}

void SceneData::Fields(FieldList& field) {
    field("scene_name", scene_name);
}

void SceneGroup::Fields(FieldList& field) {
    field("group_name", group_name);
    field("scenes", scenes);
    field("scene_groups_required", scene_groups_required);
    field.Optional("game_event", game_event);
}

void DisableIfSceneNotStandalone::Started() {
    if (Scenes::Count() > 1)
        object().SetActive(false);
}

ASSET_CLASS(SceneData);
ASSET_CLASS(SceneGroup);

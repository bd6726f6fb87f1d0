/*
 * Keeps the scene builders by name and separates asking for a change from carrying it out. Load,
 * Unload and LoadAlone only queue a Change; RunChanges later takes the queue, destroys first, then
 * builds and wakes, and StartedNew reports the loads as finished. A progress number shared by the
 * caller's SceneOperation, the queue and the starting list links these steps: 0 is waiting, kBuilt
 * is built, and 1 is over, whether done, cancelled or refused.
 */
#include "engine/scene/scenes.h"

#include <algorithm>
#include <map>

#include "engine/core/log.h"
#include "engine/scene/life_cycle.h"
#include "engine/scene/unloading.h"

namespace {

using Progress = std::shared_ptr<float>;

// A static inside a function exists from its first use on, so Scene constants in other source
// files can register before this file's own globals are set up.
std::map<std::string, Scene::Builder>& Builders() {
    static std::map<std::string, Scene::Builder> builders;
    return builders;
}

struct LoadedScene {
    SceneObject* root;
    // While it waits for RunChanges it still counts as loaded; the mark makes a second Unload of
    // the same name look for another scene.
    bool goes = false;  // an unload has taken it
};

struct Change {
    bool loads;
    std::string scene;
    Progress progress;
    Ref<SceneObject> root;  // what an unload takes
    bool becomes_active = false;
    bool is_early = false;
};

std::vector<LoadedScene> loaded;
std::vector<SceneObject*> roots;
std::vector<Change> changes;
std::vector<Progress> starting;
Ref<SceneObject> active, kept, sleeping;

constexpr float kBuilt = 0.9f;  // what remains is that its components start

void TakeDown(SceneObject* root) {
    if (!root)
        return;
    // Off both lists before Destroy, so hooks that run while it goes no longer find it through
    // Roots or Count.
    std::erase(roots, root);
    std::erase_if(loaded, [=](const LoadedScene& scene) { return scene.root == root; });
    Destroy(root);
}

}  // namespace

Scene::Scene(std::string name, Builder build) {
    if (!Builders().emplace(name, std::move(build)).second)
        Log::Error("Two scenes are called \"" + name + "\": give one another name");
}

SceneOperation Scenes::Load(const std::string& name) {
    SceneOperation operation;
    operation.progress_ = std::make_shared<float>(0.0f);
    if (Builders().contains(name)) {
        changes.push_back({.loads = true, .scene = name, .progress = operation.progress_});
    } else {
        std::string others;
        for (const auto& [other, build] : Builders())
            others += (others.empty() ? "" : ", ") + other;
        Log::Error("There is no scene \"" + name + "\". There are: " + others);
        *operation.progress_ = 1;
    }
    return operation;
}

SceneOperation Scenes::Unload(const std::string& name) {
    SceneOperation operation;
    operation.progress_ = std::make_shared<float>(0.0f);
    for (LoadedScene& scene : loaded)
        if (scene.root->name() == name && !scene.goes) {
            scene.goes = true;
            changes.push_back({.loads = false, .progress = operation.progress_, .root = scene.root});
            return operation;
        }
    *operation.progress_ = 1;
    // Only a load that still waits can be taken back. Its Change stays queued, and RunChanges
    // skips it because its progress is 1.
    for (const Change& change : changes)
        if (change.loads && change.scene == name && *change.progress < 1) {
            *change.progress = 1;  // and so it never comes
            return operation;
        }
    Log::Error("There is no scene \"" + name + "\" to unload");
    return operation;
}

SceneOperation UnloadSceneEarly(const std::string& name) {
    const SceneOperation operation = Scenes::Unload(name);
    // An operation that is not done means that Unload has just queued its Change as the last one.
    // A load taken back or an unknown name comes back as done.
    if (!operation.IsDone())
        changes.back().is_early = true;
    return operation;
}

// The Change stays in the queue. When RunChanges comes to it, its root reads as none, TakeDown
// does nothing and the progress is set to 1.
void RunEarlyUnloads() {
    for (size_t i = 0; i < changes.size(); ++i)  // what goes may ask for more
        if (changes[i].is_early)
            TakeDown(changes[i].root);
}

SceneOperation Scenes::LoadAlone(const std::string& name) {
    if (!Builders().contains(name))
        return Load(name);  // which says so, and leaves the others alone
    for (const Change& change : changes)
        *change.progress = 1;
    changes.clear();
    for (LoadedScene& scene : loaded) {
        scene.goes = true;
        changes.push_back({.loads = false, .progress = std::make_shared<float>(0.0f), .root = scene.root});
    }
    SceneOperation operation = Load(name);
    changes.back().becomes_active = true;
    return operation;
}

int Scenes::Count() {
    return int(loaded.size());
}

std::string Scenes::Active() {
    return active ? active->name() : std::string();
}

void Scenes::KeepForever(SceneObject& object) {
    object.SetParent(&KeptRoot());
}

std::vector<SceneObject*> Scenes::FindTagged(std::string_view tag) {
    std::vector<SceneObject*> found;
    for (SceneObject* root : roots)
        for (SceneObject* object : root->FindTaggedBelow(tag))
            found.push_back(object);
    return found;
}

void Scenes::RunChanges() {
    if (changes.empty())
        return;
    // Hooks and builders may ask for changes meanwhile; those go into the emptied list and wait
    // for the next call.
    std::vector<Change> now = std::exchange(changes, {});
    for (Change& change : now) {
        if (change.loads)
            continue;
        TakeDown(change.root);
        *change.progress = 1;
    }
    // Between the two passes, so that the old scenes' memory is given back before new ones are
    // built.
    LifeCycle::FreeDestroyed();
    for (Change& change : now) {
        if (!change.loads || *change.progress == 1)
            continue;
        SceneObject& root = NewRoot(change.scene);
        loaded.push_back({&root});
        // The active Ref reads as none once its scene is destroyed, so the first scene loaded
        // after that takes over. It is set before the builder runs, because objects made without a
        // parent go to the active root.
        if (change.becomes_active || !active)
            active = &root;
        try {
            Needs::Check([&] { Builders()[change.scene](root); });
        } catch (const std::exception& error) {
            Log::Error("The scene \"" + change.scene + "\" is not whole: " + error.what());
        }
        LifeCycle::Wake(root);
        *change.progress = kBuilt;
        starting.push_back(change.progress);
    }
}

void Scenes::StartedNew() {
    for (const Progress& progress : starting)
        *progress = 1;
    starting.clear();
}

const std::vector<SceneObject*>& Scenes::Roots() {
    return roots;
}

SceneObject& Scenes::NewRoot(const std::string& name) {
    auto* root = new SceneObject(name);
    root->is_scene_ = true;
    roots.push_back(root);
    return *root;
}

SceneObject& Scenes::ActiveRoot() {
    return active ? *active : KeptRoot();
}

SceneObject& Scenes::KeptRoot() {
    if (!kept) {
        kept = &NewRoot("Kept");
        LifeCycle::Wake(*kept);
    }
    return *kept;
}

SceneObject& Scenes::SleepingRoot() {
    if (!sleeping) {
        sleeping = &NewRoot("Specimens");
        // NewRoot has listed it; off the list, Find and FindTagged do not come upon specimens.
        std::erase(roots, sleeping.get());
    }
    return *sleeping;
}

void Scenes::Clear() {
    changes.clear();
    starting.clear();
    loaded.clear();
    while (!roots.empty())  // one may come back while another goes
        for (SceneObject* root : std::exchange(roots, {}))
            Destroy(root);
    Destroy(sleeping.get());
    LifeCycle::FreeDestroyed();
    ++game;
}

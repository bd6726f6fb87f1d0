// Scenes: named building functions whose objects come and go together.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/scene_object.h"

// States a scene, once, where it is written:
//
//     const Scene kGarden("Garden", [](SceneObject& scene) { … });
class Scene {
public:
    using Builder = std::function<void(SceneObject&)>;
    Scene(std::string name, Builder build);
};

// A load or unload under way. It finishes in a later frame.
class SceneOperation {
public:
    float Progress() const { return progress_ ? *progress_ : 1; }
    bool IsDone() const { return Progress() >= 1; }

private:
    friend class Scenes;
    std::shared_ptr<float> progress_;
};

class Scenes {
public:
    // On top of the others.
    static SceneOperation Load(const std::string& name);
    // Of all that is asked for in one frame, unloads come first, and take what was loaded before. Where nothing was,
    // they take back a load.
    static SceneOperation Unload(const std::string& name);
    // Replaces all scenes. It is the active one then.
    static SceneOperation LoadAlone(const std::string& name);

    static int Count();
    static std::string Active();
    // The object leaves its scene and stays through all loads.
    static void KeepForever(SceneObject& object);

    // Searches all scenes; only what is awake.
    template <class T>
    static T* Find();
    static std::vector<SceneObject*> FindTagged(std::string_view tag);

    // --- The frame's side

    static void RunChanges();
    static void StartedNew();  // all that a load has brought has started
    static const std::vector<SceneObject*>& Roots();
    // Ends everything: scenes, kept objects, specimens.
    static void Clear();
    // Which game of this process is on: Clear ends one, and the next can begin.
    static int Game() { return game; }

private:
    friend class SceneObject;
    friend class Template;

    // Where objects without a parent go.
    static SceneObject& ActiveRoot();
    static SceneObject& KeptRoot();
    // Holds what never wakes.
    static SceneObject& SleepingRoot();
    static SceneObject& NewRoot(const std::string& name);

    static inline int game = 1;
};

template <class T>
T* Scenes::Find() {
    for (SceneObject* root : Roots())
        if (T* found = root->GetBelow<T>())
            return found;
    return nullptr;
}

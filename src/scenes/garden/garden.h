// What all worlds have. Each subject puts its managers, panels and wires into it with one call, from a folder of its
// own.
#pragma once

#include "engine/scene/scene_object.h"

class Camera;
class Hud;

struct Garden {
    SceneObject& scene;
    Camera& camera;
    Hud& hud;

    // What an earlier call has put there.
    template <class T>
    T& Find() const {
        return *Ref<T>(scene.GetBelow<T>(true));
    }
};

// In the order of their calls.
void AddEconomy(Garden& garden);
void AddInput(Garden& garden);
void AddGridMap(Garden& garden);
void AddSections(Garden& garden);
void AddInventory(Garden& garden);
void AddPlots(Garden& garden);
void AddFlora(Garden& garden);
void AddMerging(Garden& garden);
void AddBuildings(Garden& garden);
void AddWorkers(Garden& garden);
void AddFloraScreens(Garden& garden);
void AddQuests(Garden& garden);
void AddBoosts(Garden& garden);
void AddMinigames(Garden& garden);
void AddWorlds(Garden& garden);
void AddServices(Garden& garden);
void AddDeveloperTools(Garden& garden);
void AddTutorial(Garden& garden);

// What the engine can show beyond the game's needs. Each scene here has another page open:
//
//     build/game/showroom --scene "Showroom widgets" --picture widgets.png
#include "engine/scene/scenes.h"
#include "showroom/fair.h"
#include "showroom/pages.h"

namespace {

void BuildShowroom(SceneObject& scene, const char* open_page = "") {
    BuildFair(scene);
    Pages::New(scene, open_page);
}

const Scene kShowroom("Showroom", [](SceneObject& scene) { BuildShowroom(scene); });
const Scene kRows("Showroom rows", [](SceneObject& scene) { BuildShowroom(scene, "Rows"); });
const Scene kWidgets("Showroom widgets", [](SceneObject& scene) { BuildShowroom(scene, "Widgets"); });
const Scene kTexts("Showroom texts", [](SceneObject& scene) { BuildShowroom(scene, "Texts"); });
const Scene kCards("Showroom cards", [](SceneObject& scene) { BuildShowroom(scene, "Cards"); });
const Scene kDevice("Showroom device", [](SceneObject& scene) { BuildShowroom(scene, "Device"); });

}  // namespace

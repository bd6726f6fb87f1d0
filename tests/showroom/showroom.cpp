// Everything that the engine can show, in one scene. Each scene here begins at another place of it:
//
//     build/game/showroom --scene "Showroom fair" --picture fair.png
#include "engine/render/camera.h"
#include "engine/scene/scenes.h"
#include "showroom/fair.h"
#include "showroom/garden.h"
#include "showroom/hand.h"
#include "showroom/land.h"
#include "showroom/pages.h"
#include "showroom/talk.h"
#include "showroom/taps.h"

namespace {

Hand& BuildShowroom(SceneObject& scene, const char* open_page = "") {
    Camera& camera = BuildGarden(scene, kLandReach, {{0, 0}, kFairTile});
    SceneObject& tiles = BuildLand(scene);
    BuildFair(scene);
    Hand& hand = camera.object().Add<Hand>();
    Taps::New(scene, hand, Talk::New(scene, camera), tiles);
    Pages::New(scene, open_page);
    return hand;
}

const Scene kShowroom("Showroom", [](SceneObject& scene) { BuildShowroom(scene); });
const Scene kFair("Showroom fair", [](SceneObject& scene) {
    BuildShowroom(scene).LookAt(Vec3(kFairTile.x, 0, kFairTile.y) * kTileSize);
});
const Scene kLand("Showroom land", [](SceneObject& scene) { BuildShowroom(scene).SetDistance(110); });
const Scene kRows("Showroom rows", [](SceneObject& scene) { BuildShowroom(scene, "Bag"); });
const Scene kWidgets("Showroom widgets", [](SceneObject& scene) { BuildShowroom(scene, "Build"); });
const Scene kTexts("Showroom texts", [](SceneObject& scene) { BuildShowroom(scene, "Journal"); });
const Scene kCards("Showroom cards", [](SceneObject& scene) { BuildShowroom(scene, "Quests"); });
const Scene kDevice("Showroom device", [](SceneObject& scene) { BuildShowroom(scene, "Worlds"); });

}  // namespace

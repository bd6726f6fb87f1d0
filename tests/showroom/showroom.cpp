// Everything that the engine can show, in one scene.
#include "engine/render/camera.h"
#include "engine/scene/scenes.h"
#include "showroom/fair.h"
#include "showroom/garden.h"
#include "showroom/hand.h"
#include "showroom/land.h"

namespace {

Hand& BuildShowroom(SceneObject& scene) {
    Camera& camera = BuildGarden(scene, kLandReach, {{0, 0}, kFairTile});
    BuildLand(scene);
    BuildFair(scene);
    return camera.object().Add<Hand>();
}

const Scene kShowroom("Showroom", [](SceneObject& scene) { BuildShowroom(scene); });
const Scene kFair("Showroom fair", [](SceneObject& scene) {
    BuildShowroom(scene).LookAt({float(kFairTile.x) * kTileSize, 0, float(kFairTile.y) * kTileSize});
});
const Scene kLand("Showroom land", [](SceneObject& scene) { BuildShowroom(scene).SetDistance(110); });

}  // namespace

/*
 * Lays out a garden from fixed lists of places: tiles and mist first, then plants, trees,
 * buildings, a sign and figures, and last the camera that is returned. Chance comes from seeded
 * generators, so the same arguments give the same land each time. Tiles near a lit field become
 * ground with grass, the others clouds. What can be tapped gets a collider, a box from
 * MakeTappable or a capsule from StandFigure, and physics rays find it by that.
 */
#include "showroom/garden.h"

#include "engine/canvas/canvas.h"
#include "engine/physics/collider.h"
#include "engine/render/animator.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/models.h"
#include "engine/render/particle_system.h"
#include "engine/render/point_light.h"
#include "engine/render/shapes.h"
#include "scenes/kit/look.h"

namespace {

constexpr int kLitReach = 3;  // tiles from the middle
// Shared by the sign and the clouds: LayTiles leaves out clouds within 2.5 units of a point one
// step nearer to the camera, so that none covers the sign.
const Vec3 kSignPlace(-7.9f, 0, -2.2f);

// Places are in world units, not tiles. A null model means bare soil.
struct Planted {
    float x, z;
    const char* model;
};

// The larger of the two offsets counts, so each field lights a square of 7 x 7 tiles: for a field
// at 0, 0 tile 3, -3 is lit and 4, 0 is not. Without fields nothing is lit.
bool IsLit(Int2 tile, const std::vector<Int2>& fields) {
    return std::any_of(fields.begin(), fields.end(), [=](Int2 field) {
        const Int2 away = glm::abs(tile - field);
        return std::max(away.x, away.y) <= kLitReach;
    });
}

void LayTiles(SceneObject& scene, int reach, const std::vector<Int2>& fields) {
    SceneObject& tiles = SceneObject::New("Tiles", &scene);
    SceneObject& clouds = SceneObject::New("Clouds", &scene);
    Mist& mist = Visuals::World().mist;
    // Tiles are centred on their places, so the mist starts half a tile before the first one: at
    // -21 for a reach of 10. It covers as many cells as the loops below visit.
    mist.Cover(Vec2((float(-reach) - 0.5f) * kTileSize), kTileSize, 2 * reach, 2 * reach);
    for (int x = -reach; x < reach; ++x)
        for (int z = -reach; z < reach; ++z) {
            SeededRandom random(x * 1000 + z);  // the same clouds, however far the land reaches
            const Vec3 place(float(x) * kTileSize, 0, float(z) * kTileSize);
            if (IsLit({x, z}, fields)) {
                // Mist cells count from 0, tiles from -reach.
                mist.SetLit(x + reach, z + reach, true);
                Stand(tiles, "tile", place);
                // A slanted patch kept free for the soil that Plant lays: tile -1, 0 belongs to
                // it, tile 0, 0 does not. Elsewhere four lit tiles in ten get grass.
                const bool is_tilled = x <= 0 && z <= 1 && x + z >= -4 && x + z <= -1;
                if (!is_tilled && random.NextDouble() < 0.4)
                    Stand(tiles, "grass", place + Aside(random, 0.7f) + Vec3(0, kTileTop, 0), 45, "plant");
            } else if (glm::distance(place, kSignPlace - Vec3(1, 0, 1)) > 2.5f) {
                const char* model = std::array{"cloud_1", "cloud_2", "cloud_3"}[size_t(random.Next(0, 3))];
                const float width = Draw(random, 0.75f, 1.15f);
                Stand(clouds, model, place + Aside(random, 0.4f), Draw(random, 0, 360), "cloud")
                    .SetLocalScale({width, 0.85f, width});
            }
        }
    // Comes after the loops, when the lit cells are known.
    mist.Settle();
}

void AddMotes(SceneObject& flora) {
    SceneObject& object = SceneObject::New("Motes", &flora);
    object.SetLocalPosition({0, 1.4f, 0});
    auto& motes = object.Add<ParticleSystem>();
    // With lives of three to five seconds, about six to ten motes are in the air at once.
    motes.rate = 2;
    motes.seconds = {3, 5};
    motes.size = {0.06f, 0.16f};
    motes.speed = {0.05f, 0.15f};
    motes.area = {0.8f, 0.5f, 0.8f};
    motes.colors = {{{0, Color::Hex(0xFFF696)}, {1, Color::Hex(0xFFD66E)}}};
}

void Plant(SceneObject& scene) {
    // Two units make a tile: -4, 2 is tile -2, 1. These plots all lie on the tilled patch, so no
    // grass grows through them.
    for (Planted plot : {Planted{-4, 2, "stage_leaves"}, Planted{0, -2, "tulip_3_growing"},
                         Planted{-2, -2, "spire_1_growing"}, Planted{0, -4, "daisy_1_growing"},
                         Planted{-4, -2, "tulip_1_growing"}, Planted{-2, -4, "stage_seed"}, Planted{-4, -4, nullptr}}) {
        SceneObject& soil = Stand(scene, "soil", {plot.x, kTileTop, plot.z});
        if (plot.model)
            Stand(soil, plot.model, {0, 0, 0}, 45, "plant");
    }
    for (Planted ripe : {Planted{-2, 4, "spire_4"}, Planted{0, 0, "tulip_5"}, Planted{-2.2f, -0.2f, "daisy_3"},
                         Planted{-6.3f, 0, "daisy_5"}, Planted{4, -4, "tulip_2"}, Planted{2, -4, "spire_2"},
                         Planted{0, -6, "daisy_1"}}) {
        SceneObject& flora = MakeTappable(Stand(scene, ripe.model, {ripe.x, kTileTop, ripe.z}, 225, "plant"));
        flora.Add<PointLight>().SetStrength(0.2f);
        AddMotes(flora);
    }
}

void PlantTrees(SceneObject& scene) {
    // Each tree takes two draws, in the order of the list. A tree put in between changes the turn
    // and size of those after it.
    SeededRandom random(5);
    for (Planted tree :
         {Planted{1.2f, 7.9f, "conifer"}, Planted{5.2f, 7.5f, "conifer"}, Planted{8.2f, -0.6f, "conifer"},
          Planted{10.1f, 1.7f, "tree"}, Planted{4.4f, 10.2f, "tree"}, Planted{8.5f, 6.1f, "tree"},
          Planted{10.4f, 4.6f, "conifer"}, Planted{6.5f, 13, "tree"}, Planted{10, 10, "tree"},
          Planted{13, 7, "tree_pink"}, Planted{14, 2, "tree"}, Planted{2, 13, "tree"}, Planted{9, 15, "conifer"},
          Planted{13, 12, "tree"}, Planted{17, 6, "conifer"}, Planted{-2, 12, "conifer"}, Planted{14, 16, "tree"},
          Planted{17, 11, "tree_pink"}})
        Stand(scene, tree.model, {tree.x, 0, tree.z}, Draw(random, 0, 360), "plant")
            .SetLocalScale(Draw(random, 0.9f, 1.2f));
}

WorldLabel& Write(SceneObject& parent, std::string_view text, float size, Vec3 place) {
    SceneObject& object = SceneObject::New("Text", &parent);
    object.SetLocalPosition(place);
    auto& label = object.Add<WorldLabel>();
    label.SetText(text);
    label.SetFontSize(size);
    return label;
}

void OfferLand(SceneObject& scene) {
    SceneObject& sign = SceneObject::New("Sale sign", &scene);
    sign.SetLocalPosition(kSignPlace);
    sign.SetLocalEuler({0, 225, 0});
    // The model must have a part named "text"; the result is used without a check.
    SceneObject& plate = *AddModelParts(sign, "sale_sign").FindBelow("text");
    // Lays the text flat on the plate. The lines are then set apart along the plate's z, not its
    // height.
    const Quat lies_on_it = FromEuler({90, 180, 0});
    for (WorldLabel* line : {&Write(plate, "For sale", 0.36f, {0, 0, -0.28f}),
                             &Write(plate, "<sprite name=\"icon_lumen\"> 15K", 0.52f, {0, 0, 0.16f})}) {
        line->object().SetLocalRotation(lies_on_it);
        line->SetColor(Look::kText);
    }
}

void WantWater(SceneObject& scene, Vec3 place) {
    Rectangle& need = SceneObject::New("Need", &scene).Add<Canvas>().rectangle().SetSize({104, 104});
    need.object().SetPosition(place);
    // Turns canvas units into world units: 104 of them become about 1.14. The rotation below
    // equals the camera's, so the sign faces the view squarely.
    need.object().SetLocalScale(0.011f);
    need.object().SetLocalEuler({55, 45, 0});
    Look::Disc(need, "icon_water");
}

// Hung on the can with a local place and turn, so that the source of the drops moves with the tool
// in the worker's hand.
void DropWater(SceneObject& can) {
    SceneObject& object = SceneObject::New("Drops", &can);
    object.SetLocalPosition({0, -0.05f, 1.15f});
    object.SetLocalEuler({40, 0, 0});
    auto& drops = object.Add<ParticleSystem>();
    drops.rate = 40;
    drops.seconds = {0.5f, 0.7f};
    drops.speed = {1.6f, 2.2f};
    drops.spread = 12;
    drops.gravity = 7;
    drops.size = {0.05f, 0.09f};
    // Poured drops fall on their own instead of swinging along with the can.
    drops.follows_object = drops.shines = false;
    drops.colors = {{{0, Color::Hex(0xCDEBF5)}, {1, Color::Hex(0x9FD4EA)}}};
}

// Expects an Animator, which StandFigure adds. The kind of work goes first, so that it is known
// when working begins.
void Employ(SceneObject& worker, int work) {
    auto& animator = *worker.Get<Animator>();
    animator.SetInt("work", work);
    animator.SetBool("is_working", true);
}

Camera& AddCamera(SceneObject& scene) {
    SceneObject& object = SceneObject::New("Camera", &scene);
    object.SetLocalEuler({55, 45, 0});
    // The rotation must be set before, since forward depends on it. The camera stands 34 units
    // back from a point just beside the origin.
    object.SetLocalPosition(Vec3(0.55f, 0, 0.55f) - object.forward() * 34.0f);
    return object.Add<Camera>();
}

}  // namespace

Camera& BuildGarden(SceneObject& scene, int reach, const std::vector<Int2>& fields) {
    LayGround(scene);
    LayTiles(scene, reach, fields);
    Plant(scene);
    PlantTrees(scene);
    MakeTappable(Stand(scene, "mushroom_house", {4, kTileTop, 0}, 225));
    MakeTappable(Stand(scene, "lumen_jar", {4, kTileTop, 6}, 225));
    MakeTappable(Stand(scene, "compost", {0, kTileTop, 6}, 200));
    MakeTappable(Stand(scene, "lamp", {1.3f, kTileTop, -2})).Add<PointLight>();
    MakeTappable(Stand(scene, "rock", {-6, kTileTop, -6}));
    OfferLand(scene);
    StandFigure(scene, "fairy", {1.3f, 0.8f, 3.6f}, 225).Add<PointLight>();
    SceneObject& waterer = StandFigure(scene, "worker_red", {-4.1f, kTileTop, 3.5f}, 130, "watering_can");
    // The numbers go with the tools: 1 with the watering can here, 0 with the hoe below.
    Employ(waterer, 1);
    DropWater(*waterer.FindBelow("tool"));
    Employ(StandFigure(scene, "worker_amber", {-6, kTileTop, -3.9f}, 45, "hoe"), 0);
    StandFigure(scene, "worker_teal", {-2.3f, kTileTop, -6.1f}, 225);
    WantWater(scene, {0, 2.7f, -6});
    WorldLabel& gain = Write(scene, "+24 <sprite name=\"icon_lumen\">", 0.7f, {1.6f, 1.5f, 1.6f});
    gain.object().SetLocalEuler({55, 45, 0});
    gain.SetEdge(Look::kText);
    return AddCamera(scene);
}

// Needs a MeshRenderer that has its model already. The box follows the mesh bounds, whose half
// extents are doubled into a size. The same object comes back, so calls can be chained.
SceneObject& MakeTappable(SceneObject& object) {
    const Box& room = object.Get<MeshRenderer>()->mesh()->bounds;
    auto& collider = object.Add<BoxCollider>();
    collider.SetCenter(room.center);
    collider.SetSize(2.0f * room.half);
    return object;
}

SceneObject& StandFigure(SceneObject& parent, const char* model, Vec3 place, float turn, const char* tool) {
    SceneObject& object = SceneObject::New(model, &parent);
    // Kept inactive until the parts, the tool, the animator and the collider are there, so that
    // nothing starts on a half-built figure.
    object.SetActive(false);
    object.SetLocalPosition(place);
    object.SetLocalEuler({0, turn, 0});
    SceneObject& body = AddModelParts(object, model);
    if (tool)
        body.FindBelow("tool")->Add<MeshRenderer>().SetModel(tool);
    object.Add<Animator>();
    object.Add<CapsuleCollider>().SetCenter({0, 1, 0});
    object.SetActive(true);
    return object;
}

// Scales a draw between 0 and 1: from 0.75 to 1.15, a draw of 0.5 gives 0.95.
float Draw(SeededRandom& random, float from, float to) {
    return from + (to - from) * float(random.NextDouble());
}

// Both axes are drawn apart, x first, so the result lies in a square: with a reach of 0.7 a corner
// is almost 1 away.
Vec3 Aside(SeededRandom& random, float reach) {
    const float x = Draw(random, -reach, reach);
    return {x, 0, Draw(random, -reach, reach)};
}

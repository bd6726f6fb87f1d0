// What each world has of its own: its light, its trees and rocks, and the forest in the mist around its grid.
#include <deque>

#include "engine/core/noise.h"
#include "engine/render/daylight.h"
#include "engine/render/mesh_combiner.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/models.h"
#include "engine/scene/scenes.h"
#include "framework/garden_layers.h"
#include "framework/random_helpers.h"
#include "gridmap/fog.h"
#include "gridmap/sections.h"
#include "gridmap/terrain/node_generator.h"
#include "gridmap/terrain/scenery.h"
#include "gridmap/tile_grid_manager.h"
#include "scenes/gridmap/fog.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/worlds.h"
#include "scenes/wiring.h"

namespace {

constexpr char kSceneryTag[] = "Scenery";
constexpr float kGroundHeight = -0.12f;  // where the tiles have their feet

// The daylight of one world as data. The strings in Fields are the names under which the asset's
// data gives the values, so renaming one means changing the data too.
class WorldLight : public Asset {
public:
    Daylight light;

    void Fields(FieldList& field) override {
        field("to_sun", light.to_sun);
        field("sun", light.sun);
        field("from_above", light.from_above);
        field("from_below", light.from_below);
        field("in_clouds", light.in_clouds);
        field("mist_near", light.mist_near);
        field("mist_far", light.mist_far);
    }
};
ASSET_CLASS(WorldLight);

// The world lies in this light for as long as its land is there.
class Sky : public Component {
public:
    const WorldLight* _light = nullptr;
    NEEDS(_light);

private:
    void Enabled() override { Daylight::OfWorld() = _light->light; }
    // Goes back to the default light, whoever set the present one. When worlds change, the old
    // land must therefore be disabled before the new one is enabled, or this would wipe out the
    // new light.
    void Disabled() override { Daylight::OfWorld() = {}; }
};

// Thousands of models that never change: they need no objects, and come and go with this one.
class Backdrop : public Component {
public:
    // Can be called at any time: while the component works the piece shows at once, otherwise
    // Enabled shows it later along with the rest.
    void Add(const char* model, const char* material, const Mat4& place) {
        Piece& piece = _pieces.emplace_back(Models::Get(model), Material::Get(material), place);
        if (working())
            piece.Show();
    }
    void Clear() { _pieces.clear(); }

private:
    struct Piece {
        Piece(const Mesh& mesh, std::shared_ptr<Material> material, const Mat4& place)
            : mesh(mesh), material(std::move(material)), place(place) {}
        void Show() { instance.Show(Visuals::World(), mesh, material, place); }

        // Only a reference, so the mesh that Models gave out has to outlive the piece. The
        // material is shared and kept alive from here.
        const Mesh& mesh;
        std::shared_ptr<Material> material;
        Mat4 place;
        ModelInstance instance;
    };

    void Enabled() override { std::ranges::for_each(_pieces, &Piece::Show); }
    void Disabled() override {
        for (Piece& piece : _pieces)
            piece.instance.Hide();
    }

    // A deque leaves its elements where they are when it grows at the end, so a piece that is
    // already shown is never moved.
    std::deque<Piece> _pieces;
};

// Clouds and trees in rings around the grid, as far as any camera sees. Only a camera that is high up sees the outer
// ones, so these are larger and fewer.
class Surroundings : public Component {
public:
    TileGridManager* _tile_grid_manager = nullptr;
    std::vector<const char*> _trees;
    float _tree_share = 0;
    float _rim = 0;  // how far the trees come into the grid, where no section reaches
    Ref<Backdrop> _forest, _clouds;
    NEEDS(_tile_grid_manager, _trees, _forest, _clouds);

    // Lays ring after ring outwards, where out is the distance from the grid's edge and negative
    // inside it. With a rim of 4 the rings lie at -3, -0.8, 1.4, about 3.73 and so on, ever
    // further apart. The backdrops are emptied first, so that a second call does not double them.
    void Setup() {
        constexpr float kReach = 130;
        _forest->Clear();
        _clouds->Clear();
        for (float out = 1 - _rim; out < kReach; out += kSpacing * SizeAt(out))
            LayRing(out);
    }

private:
    static constexpr float kSpacing = 2.2f;

    // These clouds belong to the same look as those over the grid.
    void Started() override { Scenes::Find<FogManager>()->_fogs.push_back({fog_clouds, _clouds->object()}); }

    // 1 inside the grid and at its edge, 2 at a distance of 24. It stretches the models and the
    // gaps between them alike, which keeps the outer rings closed with fewer pieces.
    static float SizeAt(float out) { return 1 + std::max(out, 0.0f) / 24; }

    void LayRing(float out) {
        const Box grid = _tile_grid_manager->grid().GetBounds();
        const Vec3 half = grid.half + out;
        const Vec3 corners[] = {{-half.x, 0, -half.z}, {half.x, 0, -half.z}, {half.x, 0, half.z}, {-half.x, 0, half.z}};
        for (int side = 0; side < 4; ++side) {
            const Vec3 from = corners[side], to = corners[(side + 1) % 4];
            // Rounded down, and the places are then spread evenly over the side. If the grid is 40
            // wide, the ring at 1.4 has sides of 42.8, which gives 18 places about 2.38 apart. A
            // side shorter than one gap gets none, so nothing is divided by zero.
            const int count = int(glm::distance(from, to) / (kSpacing * SizeAt(out)));
            // Stops short of the far corner, which is the first place of the next side; otherwise
            // corners would be filled twice.
            for (int i = 0; i < count; ++i)
                Fill(grid.center + glm::mix(from, to, float(i) / float(count)) + Vec3(0, kGroundHeight, 0), out);
        }
    }

    // Puts a cloud at the place if it is outside the grid, and perhaps a tree, shifted the
    // opposite way so that the two do not share a centre. The number of draws depends on the
    // outcome, so any change here alters all that follows.
    void Fill(Vec3 place, float out) {
        const float size = SizeAt(out);
        const Vec3 aside = Vec3{Draw(-0.6f, 0.6f), 0, Draw(-0.6f, 0.6f)} * size;
        if (out > 0) {  // the grid has its own fog
            const float width = Draw(0.8f, 1.25f) * size;
            const char* cloud = Pick({"cloud_1", "cloud_2", "cloud_3"});
            _clouds->Add(cloud, "cloud", DrawPose(place + aside, {width, 0.85f * std::sqrt(size), width}));
        }
        // The noise makes the forest thick in some spots and thin in others. With a share of 0.35,
        // a noise of 0.5 gives a tree in 35 of 100 places, a noise of 1 in 70, and a noise of 0
        // practically none.
        if (Draw(0, 1) > _tree_share * 2 * Noise(place.x / 9, place.z / 9))
            return;
        const char* tree = Pick(_trees);
        const Vec3 scale(Draw(0.9f, 1.3f) * std::sqrt(size));
        // With a rim of 4 the first three rings, up to 1.4, become objects of their own.
        // Everything further out goes to the backdrop, which has no objects that could be found by
        // tag and removed.
        if (out > kSpacing)
            return _forest->Add(tree, "plant", DrawPose(place - aside, scale));
        // These may have to make way.
        SceneObject& scenery =
            Template::Find(tree + std::string(" as plant"))->Copy(&object(), place - aside, DrawTurn());
        scenery.SetLocalScale(scale);
        scenery.SetTag(kSceneryTag);
    }

    Mat4 DrawPose(Vec3 place, Vec3 scale) {
        // Read from the right: the model is scaled, then turned, then moved, so neither its place
        // nor its proportions suffer from the turn.
        return glm::scale(glm::translate(Mat4(1), place) * glm::mat4_cast(DrawTurn()), scale);
    }
    float Draw(float from, float to) { return float(RandomExtensions::NextDouble(_random, double(from), double(to))); }
    Quat DrawTurn() { return FromEuler({0, Draw(0, 360), 0}); }
    const char* Pick(const std::vector<const char*>& models) {
        // The list must not be empty. A model that is named twice is picked twice as often: "tree"
        // makes up half of the meadow's four entries.
        return models[size_t(_random.Next(0, int(models.size())))];
    }

    // The fixed seed gives the same forest for the same grid and trees whenever the land is built
    // anew.
    SeededRandom _random{5};
};

void AddScenery(SceneObject& land, std::vector<const char*> trees, float tree_share, int rim_cells) {
    Template::Find("ground")->Copy(&land, {0, kGroundHeight, 0});
    auto& surroundings = Put<Surroundings>(land, "Surroundings");
    surroundings._trees = std::move(trees);
    surroundings._tree_share = tree_share;
    // In world units, two for each cell: 4 in the meadow and 6 in the hollow.
    surroundings._rim = 2 * float(rim_cells);
    // The two backdrops hang under the land and not under the surroundings, which are what gets
    // baked. They are separate because the clouds are handed to the fog manager as part of a look,
    // and the forest is not.
    surroundings._forest = SceneObject::New("Forest", &land).Add<Backdrop>();
    surroundings._clouds = SceneObject::New("Clouds around", &land).Add<Backdrop>();

    auto& clearer = Put<TerrainClearer>(surroundings.object());
    clearer._tags = {kSceneryTag};
    // The same distance at which Setup starts its first ring, -3 for two rim cells and -5 for
    // three. Change them together.
    clearer._padding_around_grid = {1 - surroundings._rim, 0, 1 - surroundings._rim};
    clearer._padding_around_object = {2, 0, 2};
    When(remove_terrain_objects_around, clearer, &TerrainClearer::RemoveTerrainObjectsAround);

    auto& decorations = Put<DecorationSpawner>(land, "Decorations");
    decorations._decoration_objects = {Assets::Get<DecorationObject>("spawn_grass")};
    decorations._tile_type = tile_spawn;
    decorations._use_random_rotation = decorations._clear_around_decoration = true;
    When(set_seed, decorations, &DecorationSpawner::SetSeed);
    When(update_decoration, decorations, &DecorationSpawner::UpdateDecoration);
    When(on_map_stage, decorations, &DecorationSpawner::ClearDecorationsOutsideGrid);

    auto& baking = Put<MeshCombinerRuntime>(land, "Baked scenery");
    baking.mesh_combiner = baking.object().Add<MeshCombiner>();
    baking.parent = surroundings.object();

    // The order matters: the trees have to stand before the clearer deals with them, the
    // decorations follow, and baking comes last so that it works on what is there in the end.
    When(obstacles_generated, surroundings, &Surroundings::Setup)
        .Then(clearer, &TerrainClearer::Setup)
        .Then(decorations, &DecorationSpawner::SpawnDecorations)
        .Then(baking, &MeshCombinerRuntime::UpdateMesh);
}

// The world's name is the start of its assets' names: "meadow" needs meadow_size, meadow_tree and
// meadow_rock. The bounds give half extents, so they are doubled to get the full size of the
// terrain.
void AddTerrain(SceneObject& land, const std::string& world) {
    const Vec3 size = 2.0f * Assets::Get<GridSizeData>(world + "_size")->GetBounds().half;
    auto& terrain = Put<NodeGenerator>(land, "Terrain");
    terrain._nodes = {Assets::Get<NodeData>(world + "_tree"), Assets::Get<NodeData>(world + "_rock")};
    terrain._terrain_size = {size.x, 0, size.z};
    terrain._padding_around_center = 5;   // the first section
    terrain._padding_around_base = 0.5f;  // or a building would clear its neighbours for nothing
    terrain._terrain_group_holder_model = Template::Find("Terrain decoration");
    terrain._node_layer_mask = terrain._terrain_layer_mask = {kNodesLayer, kHiddenLayer};
    terrain._user_data_world_container = save_current_world;
    terrain._execution_state = es_terrain;
    When(set_seed, terrain, &NodeGenerator::SetSeed);
    When(save_notification, terrain, &NodeGenerator::SaveNodes);
    When(spawn_node, terrain, &NodeGenerator::SpawnNodeAtPosition);
    When(clear_nodes_around_position, terrain, &NodeGenerator::ClearNodesAroundPosition);
    When(harvest_node, terrain, &NodeGenerator::QueueForRemoval);
}

// Keeps the number of open sections where the conditions and scores of a race look for it.
class ClearingCounter : public Component {
public:
    GridSections* _grid_sections = nullptr;
    SharedInt* _hollow_clearings = nullptr;
    NEEDS(_grid_sections, _hollow_clearings);

private:
    // The shared value is written on this event only; until a section is unlocked it keeps what it
    // held before.
    void Created() override { _grid_sections->on_section_unlocked.Add(this, &ClearingCounter::Count); }
    // The score counts those beyond the first, and must not fall below nothing.
    void Count() { _hollow_clearings->SetValue(std::max(_grid_sections->count_unlocked(), 1)); }
};

const Scene kMeadow("Meadow", [](SceneObject& land) {
    land.Add<Sky>()._light = Assets::Get<WorldLight>("meadow_light");
    AddScenery(land, {"tree", "conifer", "tree", "tree_pink"}, 0.35f, 2);
    AddTerrain(land, "meadow");
});

const Scene kHollow("Hollow", [](SceneObject& land) {
    land.Add<Sky>()._light = Assets::Get<WorldLight>("hollow_light");
    AddScenery(land, {"conifer"}, 0.45f, 3);
    AddTerrain(land, "hollow");
    Put<ClearingCounter>(land, "Clearings");
});

}  // namespace

// Looks in the land that is loaded now, so one with Surroundings must be there. The list belongs
// to that component: use it at once and do not keep the reference beyond the land.
const std::vector<const char*>& TreesOfTheLand() {
    return Ref(Scenes::Find<Surroundings>())->_trees;
}

// Trees, rocks and scenery in the real game.
#include "economy/currency.h"
#include "engine/render/mesh_combiner.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/model_rays.h"
#include "engine/render/models.h"
#include "flora/kinds/catalogue.h"
#include "framework/garden_layers.h"
#include "framework/routines.h"
#include "gridmap/illuminated_tiles.h"
#include "gridmap/terrain/light_source.h"
#include "gridmap/terrain/node_generator.h"
#include "gridmap/terrain/scenery.h"
#include "gridmap/tile_grid_manager.h"
#include "input/outlines.h"
#include "persistence/execution_states.h"
#include "persistence/save_containers.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/input.h"
#include "scenes/wiring.h"
#include "support/garden_test.h"
#include "support/land_checksum.h"
#include "worlds/worlds.h"

namespace {

struct TerrainTest : GardenTest {
    static NodeGenerator& terrain() { return *Scenes::Find<NodeGenerator>(); }
    // Works from where the object stands in the world, so it tells the true cell even if a record
    // says otherwise.
    static Coord CellOf(const Component& thing) {
        return tile_grid_manager->grid().PositionToCoord(thing.object().position());
    }
    // The nearest to the middle.
    static NodeController& Nearest() {
        // Distance is taken from the world's origin, and of several equally near the first in the
        // list wins. There must be at least one node, since min_element gives the end of an empty
        // range and that must not be dereferenced.
        return **std::ranges::min_element(terrain().node_controllers(), {},
                                          [](NodeController* node) { return glm::length(node->object().position()); });
    }
    static NodeController& RevealNearest() {
        // Lighting the cell starts the reveal and the wait lets it run out. The node is looked up
        // again afterwards, not kept from before.
        tile_grid_manager->SetTileAsLit(CellOf(Nearest()), 0, 0);
        Play(1.2);
        return Nearest();
    }
    // All that stand, with their cells, looks and sizes.
    static std::string Everything() {
        // Tests compare the whole text, so the order of the list counts as well as its content.
        // Sizes are rounded to two decimals, and each node must have its look as its first child.
        std::string text;
        for (NodeController* node : terrain().node_controllers()) {
            const SceneObject& look = node->object().Child(0);
            text += Format("{0} {1} {2:F2}; ", CellOf(*node).ToString(), look.made_from(), look.local_scale().x);
        }
        return text;
    }
};

TEST_F(TerrainTest, EachWorldHasItsOwnFromItsSeed) {
    const std::string meadow = Everything();
    // The first entry takes 28 characters and the second 30, each with its closing semicolon and
    // space, which makes the 58.
    EXPECT_EQ(meadow.substr(0, 58), "(1, 14) tree as plant 0.91; (2, 7) conifer as plant 0.98; ");
    EXPECT_EQ(terrain().node_controllers().size(), 49u);
    EXPECT_EQ(LandChecksum(), kMeadowChecksum);
    // What holds for each node of a new land: its cell is an obstacle, its look stays on the
    // hidden layer until light reaches it, and the middle is left free for a radius of 5.
    for (NodeController* node : terrain().node_controllers()) {
        EXPECT_EQ(tile_grid->GetTileAtCoord(CellOf(*node)), tile_obstacle);
        EXPECT_EQ(node->object().Child(0).layer(), kHiddenLayer);
        EXPECT_GE(glm::length(node->object().position()), 5);
    }
    EXPECT_NEAR(Nearest().max_value, 501.2, 0.1);

    go_to_world->Raise("test", Assets::Get<WorldData>("world_2"));
    Play(5);
    EXPECT_EQ(tile_grid_manager->editor_tiles().width(), 16);
    EXPECT_EQ(terrain().node_controllers().size(), 42u);
    EXPECT_EQ(LandChecksum(), kHollowChecksum);
    // A tree of the Hollow is due to fall in the frame in which the player leaves, and must not be saved in the Meadow.
    RoutineHelpers::DoAfterDelay(&terrain(), 0.05f, [] { terrain().SaveNodes(); });
    // Raised right after the delayed save was set going, so its 0.05 s run out while the worlds
    // are changing. If that save put trees of the other world into this one's record, the
    // comparison with the text kept from the start would fail.
    go_to_world->Raise("test", Assets::Get<WorldData>("world_1"));
    Play(5);
    EXPECT_EQ(Everything(), meadow);
    EXPECT_EQ(LandChecksum(), kMeadowChecksum) << "none has turned";
}

TEST_F(TerrainTest, OneIsPaidForOnceAndStaysGone) {
    // Kept as a value, because once the node is gone Nearest() means another one and its cell
    // could no longer be asked for.
    const Coord cell = CellOf(RevealNearest());
    const size_t count = terrain().node_controllers().size();
    // One short of the price of 100, so the panel opens but its button refuses. Later 99 + 151
    // gives 250, and the 150 found after the restart shows that the price was taken exactly once.
    gold->Set(99);
    Tap(Nearest());
    Play(0.3);
    EXPECT_EQ(Read("Tree or rock/Name"), Nearest().Node_data->type->translated_name());
    EXPECT_EQ(line_renderer_highlight_manager->StateOf(Nearest().object()), HighlightState::InvalidSelection);
    EXPECT_EQ(Read("Removal/Time"), Format("{0}s", Nearest().Node_data->time_to_remove));
    EXPECT_EQ(Unreadable("Tree or rock"), "");
    EXPECT_NE(WhyNot("Removal/Clear"), "");
    Tap(Nearest());  // again
    Play(0.3);
    // A second tap on the selected node takes the selection back, and the panel and the outline
    // have to go together.
    EXPECT_FALSE(Sees("Tree or rock/Name"));
    EXPECT_EQ(line_renderer_highlight_manager->StateOf(Nearest().object()), HighlightState::Off);

    Tap(Nearest());
    Play(0.3);
    gold->Add(151);
    // Having enough gold changes nothing yet: the node may be worked on only once its removal is
    // paid, which is checked again after the restart.
    EXPECT_FALSE(Nearest().IsInteractable());
    Tap("Removal/Clear");
    Play(0.3);
    EXPECT_FALSE(Sees("Tree or rock/Name"));

    Restart();  // before anybody has come
    EXPECT_EQ(gold->Value, 150);
    // True only if the payment came back from the save. It is an assertion because the rest of the
    // test works on a paid node.
    ASSERT_TRUE(RevealNearest().IsInteractable());
    Tap(Nearest());
    Play(0.3);
    EXPECT_FALSE(Sees("Removal/Clear"));
    EXPECT_TRUE(Sees("Removal/Paid"));

    bool is_done = false;
    // The callback writes to a local variable, so it has to run before the test ends. It is
    // checked 0.2 s before the time is up and again 0.6 s after it (-0.2 + 0.8), which leaves room
    // for the length of a frame.
    Nearest().Interact([&] { is_done = true; });
    Play(Nearest().Node_data->time_to_remove - 0.2);
    EXPECT_FALSE(is_done);
    Play(0.8);
    EXPECT_TRUE(is_done);
    EXPECT_FALSE(Sees("Tree or rock/Name"));
    EXPECT_EQ(tile_grid->GetTileAtCoord(cell), tile_explored);

    const std::string left = Everything();
    const uint32_t land = LandChecksum();
    Restart();
    EXPECT_EQ(terrain().node_controllers().size(), count - 1);
    EXPECT_EQ(Everything(), left);
    EXPECT_EQ(LandChecksum(), land);
}

TEST_F(TerrainTest, ThePlayerBuysLandHasATreeClearedAndFindsAllAsItWas) {
    OpenFirstSection();
    Assets::Get<FloraData>("tulip_2")->Discover(true);
    lumen->Set(400);
    gold->Set(100);
    Play(2);
    CloseNews();
    BuyNextSection();
    CloseNews();

    const Coord tree(8, 5);
    TapCell(tree);
    Play(0.3);
    Tap("Removal/Clear");
    // Waits for the outcome and not for a fixed time, as the whole job takes longer than the
    // removal alone. The cell goes from obstacle to explored when the tree is gone.
    RunUntil([&] { return tile_grid->GetTileAtCoord(tree) == tile_explored; });
    // Set before both purchases, the 100 gold must be used up exactly by the section and the tree
    // together.
    EXPECT_EQ(gold->Value, 0);

    const std::string left = Everything();
    // A copy by value. A reference would look at whatever the restart leaves in its place, and the
    // comparison would prove nothing.
    const CellGrid<bool> lit = illuminated_tiles->illuminated_tiles();
    Restart();
    EXPECT_EQ(Everything(), left);
    EXPECT_EQ(tile_grid->GetTileAtCoord(tree), tile_explored);
    EXPECT_TRUE(illuminated_tiles->illuminated_tiles() == lit);
}

TEST_F(TerrainTest, ALandThatIsAllClearStaysSoAndBadRecordsAreNamed) {
    // A padding this wide takes in the whole grid, so a single event clears every node.
    terrain()._padding_around_base = 100;
    clear_nodes_around_position->Raise("test", Vec3(0));
    Play(0.3);
    Restart();
    // An empty record has to count as a cleared land. Were it taken for a missing one, the land
    // would be generated anew from its seed.
    EXPECT_EQ(Everything(), "");

    auto& saved = save_current_world->data->nodes;
    // The first record fails by its place, the second by its kind, and neither may keep the third
    // from being loaded. In the third, x 7 and z 1 fall into cell (13, 10), 70 is the value left
    // and 0.5 the size; its 9 and -9 must still lead to a look.
    saved.Set("Far", {"tree", {41, 0, 1}, 1, 1, 0, 0, 1});
    saved.Set("Odd", {"cactus", {7, 0, 1}, 1, 1, 0, 0, 1});
    saved.Set("Good", {"tree", {7, 0, 1}, 70, 501.2f, 9, -9, 0.5f});
    Restart();
    EXPECT_EQ(Complaints(),
              "The saved Far stands outside the grid; The saved Odd is a \"cactus\", which this world doesn't have");
    EXPECT_EQ(Everything(), "(13, 10) conifer as plant 0.50; ");
    EXPECT_EQ(Nearest().curr_value, 70);
}

TEST_F(TerrainTest, OneThatIsUsedUpLosesItsPartsAndLeavesAnotherBehind) {
    // Static because the terrain object below keeps its address, which has to stay valid for as
    // long as bushes can be made from it.
    static const Template kBush("Bush", [](SceneObject& bush) {
        for (const char* part : {"Berries", "Leaves"}) {
            auto& visual = Put<NodeVisualController>(bush, part);
            // Looks the settings up by the name of the part, so they must have been created before
            // the first bush is spawned.
            visual._settings = Assets::Get<NodeVisualControllerSettings>(part);
            visual.object().Add<MeshRenderer>();
        }
    });
    for (auto [part, cutoff] : {std::pair{"Berries", 0.3f}, {"Leaves", 0.9f}}) {
        auto& settings = *Assets::Create<NodeVisualControllerSettings>(part);
        settings.percentage_depleted_cutoff = cutoff;
        settings.collect_bend_strength = settings.duration = 0.5f;
    }
    NodeData& tree = *Assets::Get<NodeData>("meadow_tree");
    // What is left behind takes its size from the bush: 0.8 times the factor 0.5 gives the 0.40
    // expected at the end.
    tree.node_to_leave_behind_on_empty = Assets::Get<NodeData>("meadow_rock");
    tree.node_to_leave_behind_scale_factor = 0.5f;
    Assets::Get<TerrainObject>("conifers")->_models = {{&kBush}};
    tile_grid_manager->SetTileAsLit({9, 9}, 0, 0);
    NodeController& bush = *terrain().SpawnNodeWithDetails({-1, 0, -1}, 1, 0, 0.8f, tree, false);
    // The same place again gives null, because the cell is already taken by the first bush.
    EXPECT_FALSE(terrain().SpawnNodeWithDetails({-1, 0, -1}, 1, 0, 0.8f, tree, false));
    // With a maximum of 100 the amounts collected below are percentages, which makes them easy to
    // hold against the cutoffs.
    bush.curr_value = bush.max_value = 100;
    terrain().SaveNodes();

    // Occupying is exclusive: the first to ask gets the bush, the next is refused, and it is not
    // interactable until it has been released.
    bush.QueueForRemoval();
    EXPECT_TRUE(bush.TryToOccupy(&terrain().object()));
    EXPECT_FALSE(bush.TryToOccupy(nullptr) || bush.IsInteractable());
    bush.Unoccupy();
    EXPECT_TRUE(bush.IsInteractable());

    // 30 of 100 gone is a depletion of 0.3, which reaches the cutoff of the berries but not the
    // 0.9 of the leaves, so one part remains.
    EXPECT_EQ(bush.Collect(30), 30);
    ASSERT_EQ(bush.object().GetAllBelow<NodeVisualController>().size(), 1u);
    // The leaves' own material shows the bend directly: 0.5 just after collecting, and back at 0
    // when the 0.5 s of the settings have passed.
    const Material& leaves = bush.object().GetBelow<MeshRenderer>()->own_material();
    EXPECT_EQ(leaves.GetFloat("_bend_strength"), 0.5f);
    Play(0.6);
    EXPECT_EQ(leaves.GetFloat("_bend_strength"), 0);
    // Asking for more than there is yields only what is left, 100 - 30 = 70, and empties the bush,
    // which brings the rock in its place.
    EXPECT_EQ(bush.Collect(200), 70);
    Play(0.3);
    EXPECT_TRUE(Everything().ends_with("(9, 9) rock 0.40; "));
    // The rock is on the visible layer at once, since its cell was lit before the bush was
    // spawned.
    EXPECT_EQ(Nearest().object().layer(), kNodesLayer);
    EXPECT_EQ(tile_grid->GetTileAtCoord({9, 9}), tile_obstacle);

    // Its holder serves again, and is saved as what it is now.
    ASSERT_EQ(terrain().SpawnNodeWithDetails({-3, 0, -3}, 0, 0, 1, tree, false), &bush);
    terrain().SaveNodes();
    EXPECT_EQ(save_current_world->data->nodes.Get(bush.name()).position, Vector3Simple(-3, 0, -3));
}

TEST_F(TerrainTest, ScatteredDecorationsBlockNothingAndShowWithTheLight) {
    // Density and content are changed in a copy, so the world's own group keeps its values.
    TerrainObjectGroup& pebbles = *Assets::Copy(Assets::Get<TerrainObjectGroup>("meadow_rocks"));
    pebbles.density = 100;
    auto* daisies = Assets::Create<FloraTerrainObject>("daisies");
    daisies->_flora = {Assets::Get<FloraData>("daisy_1")};
    pebbles.terrain_objects[0].terrain_object = daisies;
    // The patch lies within 1.5 units of the middle, so the padding must be zero for anything to
    // be placed there.
    terrain()._padding_around_center = 0;
    terrain().GenerateTerrainObjectGroup(pebbles, {{-1, -1}, {-0.5f, -0.5f}});
    auto& decoration = *terrain().object().GetBelow<DesignNodeController>();
    EXPECT_EQ(decoration.object().Child(0).made_from(), daisies->flora()->GetModel());
    EXPECT_EQ(decoration.object().Child(0).layer(), kHiddenLayer);
    tile_grid_manager->SetTileAsLit({9, 9}, 0, 0);
    Play(1.2);
    EXPECT_EQ(decoration.object().Child(0).layer(), kDefaultLayer);
    // Unlike a tree, a decoration leaves its cell explored once lit, so it doesn't stand in the
    // way of planting.
    EXPECT_EQ(tile_grid->GetTileAtCoord({9, 9}), tile_explored);
    clear_nodes_around_position->Raise("test", Vec3(-1, 0, -1));
    Play(0.3);
    // It is put to sleep rather than destroyed, which is why the reference can still be used here.
    EXPECT_FALSE(decoration.object().awake());
}

TEST_F(TerrainTest, SceneryCanBeBakedIntoOneMeshAndAnewWhenItHasChanged) {
    SceneObject& grove = SceneObject::New("Grove");
    grove.SetPosition({50, 0, 0});
    auto& baking = grove.Add<MeshCombinerRuntime>();
    baking.parent = grove;
    baking.mesh_combiner = grove.Add<MeshCombiner>();
    // The place given to Copy is one in the world, not relative to the grove at x 50: the rock is
    // found below by a ray at x 45.1.
    SceneObject& rock = Template::Find("rock")->Copy(&grove, {45, 0, 0});
    Template::Find("tree")->Copy(&grove, {55, 0, 3}, FromEuler({0, 70, 0})).SetLocalScale(2);
    // Counts only renderers that are at work. Baking switches the originals off without removing
    // them, so they would otherwise be counted too.
    auto shown = [&] {
        std::vector<MeshRenderer*> models = grove.GetAllBelow<MeshRenderer>();
        std::erase_if(models, [](MeshRenderer* model) { return !model->working(); });
        return models;
    };
    // A ray from height 9 straight down: a hit after 7 units means a height of 2, and a miss
    // counts as 9, which gives 0.
    auto height_at = [&](float x, float z) { return 9 - DistanceToModels(grove, {{x, 9, z}, {0, -1, 0}}).value_or(9); };
    const float rock_top = height_at(45.1f, 0.1f), tree_top = height_at(55.5f, 3.5f);
    // Guards the comparisons below. If either ray missed, the product would be 0, and two misses
    // would later pass as equal heights.
    ASSERT_GT(rock_top * tree_top, 1);

    baking.UpdateMesh();
    ASSERT_EQ(shown().size(), 1u);
    EXPECT_NEAR(height_at(45.1f, 0.1f), rock_top, 0.001f);
    EXPECT_NEAR(height_at(55.5f, 3.5f), tree_top, 0.001f);

    Destroy(&rock);
    Template::Find("conifer as plant")->Copy(&grove);
    baking.UpdateMesh();
    ASSERT_EQ(shown().size(), 2u) << "one for each material";
    // As many indices as a single tree has, so the destroyed rock is gone from the bake and the
    // earlier bake was not baked in again.
    EXPECT_EQ(shown()[0]->mesh()->indices.size(), Models::Get("tree").indices.size());
    EXPECT_EQ(shown()[1]->shared_material(), Material::Get("plant"));
}

TEST_F(TerrainTest, TheTreesAroundTheGridAreBakedOnceForAllLoads) {
    auto bake = [] { return The<MeshCombiner>().object().GetBelow<MeshRenderer>()->mesh(); };
    const Mesh* first = bake();
    for (const MeshRenderer* tree : The<MeshCombinerRuntime>().parent->GetAllBelow<MeshRenderer>())
        EXPECT_FALSE(tree->working());
    Restart();
    // Compares addresses, not contents: the very same mesh must serve after a restart, without a
    // second baking.
    EXPECT_EQ(bake(), first);
}

TEST_F(TerrainTest, DecorationsFollowTheirCellsAndSceneryMakesWay) {
    auto& spawner = *Scenes::Find<DecorationSpawner>();
    const GridSizeData& grid = tile_grid_manager->grid();
    const Coord spawn = tile_grid->spawn_point();
    ASSERT_EQ(spawner.object().ChildCount(), 1);
    EXPECT_EQ(spawner.object().Child(0).position(), grid.CoordToPosition(spawn));
    // A tile placed on the decoration's cell removes it at once, without a frame in between.
    tile_grid_manager->PlaceTile(grid.CoordToPosition(spawn), 1, 1, tile_seed);
    EXPECT_EQ(spawner.object().ChildCount(), 0);

    // With the offset adjusted for edges, a decoration at the spawn point moves one cell outward
    // and ends up beyond the grid, where no tile is found.
    spawner._adjust_offset_for_edges = true;
    spawner._offset_amount = 1;
    spawner._clear_around_decoration = false;
    spawner.SpawnDecorations();
    SceneObject& outside = spawner.object().Child(0);
    EXPECT_EQ(grid.PositionToCoord(outside.position()).Distance(spawn), 1);
    EXPECT_FALSE(tile_grid->GetTileAtPosition(outside.position()));

    auto& clearer = *Scenes::Find<TerrainClearer>();
    // Held by Ref, because both get destroyed in this test and a Ref then turns false, where a
    // plain reference would dangle.
    const Ref<SceneObject> on_grid = SceneObject::New("On the grid", &clearer.object()),
                           near = SceneObject::New("Near", &clearer.object());
    near->SetPosition(outside.position() + Vec3(0, 50, 0));
    on_grid->SetTag("Scenery");
    near->SetTag("Scenery");
    // The tags have to be set before the objects are gathered, and Setup then removes those of
    // them that stand on the grid.
    clearer.FindTerrainObjects();
    clearer.Setup();
    EXPECT_TRUE(near && !on_grid);
    remove_terrain_objects_around->Raise("test", &outside);
    EXPECT_FALSE(near);
    spawner.ClearDecorationsOutsideGrid();
    EXPECT_EQ(spawner.object().ChildCount(), 0);
}

struct LightSourceTest : EngineTest {};

TEST_F(LightSourceTest, ShinesOnlyIfItMayAndKeepsWhatWasSetBeforeItsStart) {
    for (bool may : {true, false}) {
        auto& lamp = SceneObject::New("Lamp").Add<LightSourceController>();
        lamp._light = lamp.object().Add<PointLight>();
        lamp._illumination_collider = lamp.object().Add<SphereCollider>();
        lamp._use_light = may;
        // Half of the radius 8 set below gives the collider its 4. That is worked out even for a
        // lamp that may not shine.
        lamp._percentage_of_light_occupied_by_collider = 0.5f;
        lamp.SetLightActive(true);
        RunFrame();
        lamp.SetLight({.radius = 8});
        EXPECT_EQ(lamp._light->enabled(), may);
        EXPECT_EQ(lamp.illumination_collider()->radius(), 4);
        EXPECT_FALSE(lamp.illumination_collider()->enabled());
    }
}

}  // namespace

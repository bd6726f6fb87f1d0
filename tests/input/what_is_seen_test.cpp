// A tap means what the player sees under his finger, however tall it is and whatever lies behind it.
#include "buildings/house.h"
#include "engine/canvas/image.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "flora/merging/merge.h"
#include "flora/soil_test.h"
#include "gridmap/editor_tile.h"
#include "gridmap/terrain_objects.h"
#include "input/outlines.h"
#include "input/panels/ring_menu.h"
#include "scenes/shared/input.h"
#include "workers/npc_controllers.h"

namespace {

// The tests turn a place in the world into a pixel through the base camera, tap there, and then
// ask which panel, ring slot or selection came of it. TipOf finds the pixel for a tall thing from
// its meshes, PixelAt the one for a point on the ground. Since an open panel doesn't tell whose it
// is, IsOpen also asks for the plant's highlight, and RingOffers compares the slots' targets by
// address. Several tests close a panel or tap elsewhere between two checks, so that the second
// doesn't rest on the first.
struct WhatIsSeenTest : SoilTest {
    void SetUp() override {
        SoilTest::SetUp();
        Character("pim")->object().SetActive(false);  // he would walk into the way
    }
    static Vec2 PixelAt(Vec3 place) { return Camera::Base()->WorldToScreen(place); }
    // Just inside the upper edge of its picture.
    static Vec2 TipOf(const SceneObject& thing) {
        Vec2 tip(0);
        for (MeshRenderer* part : thing.GetAllBelow<MeshRenderer>()) {
            const Mesh& mesh = *part->mesh();
            // Three indices make a triangle. Its centre is projected and not its corners, because
            // a corner lies on the outline, where a tap could just miss the mesh.
            for (size_t i = 0; i < mesh.indices.size(); i += 3) {
                auto corner = [&](size_t n) { return mesh.vertices[mesh.indices[i + n]].position; };
                const Vec2 pixel = PixelAt(part->object().ToWorld((corner(0) + corner(1) + corner(2)) / 3.f));
                tip = pixel.y > tip.y ? pixel : tip;
            }
        }
        return tip;
    }
    static FloraController& Ripe(const std::string& kind, Coord cell) {
        FloraController& plant = Plant(kind, cell);
        Play(2);
        plant.ForceMature();
        Play(2);
        return plant;
    }
    std::vector<InteractionSlotPanel*> Ring() {
        auto slots = The<InputContextualRingPanel>().object().GetAllBelow<InteractionSlotPanel>();
        // Slots that are in the scene but not shown are dropped, so a hidden one can't count as an
        // offer.
        std::erase_if(slots, [&](InteractionSlotPanel* slot) { return !Sees(*slot); });
        return slots;
    }
    bool RingOffers(const SceneObject& thing) {
        return std::ranges::any_of(Ring(), [&](auto* slot) { return slot->target() == &thing; });
    }
    bool IsOpen(FloraController& plant) {
        return Sees("Plant/Close") && line_renderer_highlight_manager->StateOf(plant.object()) != HighlightState::Off;
    }
    void TapTheMist() { Use(PixelAt(PlaceOf({6, 10}))); }
};

TEST_F(WhatIsSeenTest, TheSignTakesTapsOnItsBoardAndNoOthers) {
    Kind("tulip_2")->Discover(true);
    lumen->Add(400, true);
    Play(4);
    CloseNews();
    const SceneObject& sign = Find("For sale/Sign");
    for (Coord cell : tile_grid_manager->grid().all_tile_coords())
        if (tile_grid->IsTileType(tile_explored, cell) && glm::distance(PlaceOf(cell), sign.position()) < 4) {
            Use(PixelAt(PlaceOf(cell) + Vec3(0.5f, 0, 0.5f)));
            EXPECT_FALSE(Sees("New ground/Buy")) << cell.ToString();
            TapTheMist();
        }
    // Both points are 2.2 up and lie on opposite sides of the sign's middle, so the board has to
    // answer at both ends.
    for (Vec3 on_board : {Vec3(0.85f, 2.2f, -0.85f), Vec3(-0.85f, 2.2f, 0.85f)}) {
        Use(PixelAt(sign.position() + on_board));
        EXPECT_TRUE(Sees("New ground/Buy"));
        TapTheMist();
    }
}

TEST_F(WhatIsSeenTest, ATallPlantIsTappedAtItsCrownAndASmallOneBehindIt) {
    FloraController& tall = Ripe("tulip_5", kYonder);
    CloseNews();
    Use(TipOf(tall.object()));
    EXPECT_TRUE(IsOpen(tall)) << "not the cell behind it, and without a question";
    Use("Plant/Close");

    // The small plant comes after the first check, so the tall one is tapped at its tip once alone
    // and once with a neighbour.
    FloraController& small = Ripe("daisy_1", kHere);
    CloseNews();
    for (FloraController* plant : {&tall, &small}) {
        Use(TipOf(plant->object()));
        EXPECT_TRUE(IsOpen(*plant)) << plant->flora_data->key;
        Use("Plant/Close");
    }
}

TEST_F(WhatIsSeenTest, APartnerIsPickedThroughAPlantThatIsNone) {
    FloraController& tall = Ripe("spire_5", kYonder);
    FloraController& hidden = Ripe("tulip_1", kHere);
    FloraController& first = Ripe("tulip_1", {10, 8});
    CloseNews();
    Use(TipOf(first.object()));
    Use("Plant/Merge");
    // The tap lands on the tall plant, yet the selection must hold the tulip at kHere: a spire is
    // no partner for a tulip.
    Use(TipOf(tall.object()));
    EXPECT_EQ(The<MergeManager>().GetFloraSelected(), (FloraSelector::Plants{first, hidden}));
}

TEST_F(WhatIsSeenTest, RoofsAndTreetopsAnswerAndTheRingHasWhatTheyHide) {
    OpenSections(8);
    CloseNews();
    const Coord behind{11, 12};
    move_camera_to_position->Raise("test", PlaceOf({11, 11}));
    Play(2);
    // An assertion, since the checks below mean nothing if this cell is not explored.
    ASSERT_EQ(TileAt(behind), "Explored");
    UseCell(behind);
    EXPECT_TRUE(RingOffers(The<HouseBuildingController>().object()));
    EXPECT_TRUE(RingOffers(tile_grid_manager->editor_tiles()[behind]->object()));
    for (InteractionSlotPanel* slot : Ring())
        EXPECT_TRUE(slot->_image->sprite()) << slot->target()->name();

    ReachCell({8, 5});
    // The tree is found by its cell. If none stood there, nothing would be tapped and the last
    // check would fail.
    for (NodeController* tree : Find("Meadow/Terrain").GetAllBelow<NodeController>())
        if (CellOf(*tree) == Coord(8, 5))
            Use(TipOf(tree->object()));
    EXPECT_TRUE(Sees("Tree or rock/Close"));
}

}  // namespace

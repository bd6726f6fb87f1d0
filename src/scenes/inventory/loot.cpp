/*
 * Builds what a piece of loot in the garden consists of and joins it to the rest of the game.
 * AddLoot makes a manager that spawns and collects pieces, a loader that runs when a world has
 * started, and a tap handler whose taps reach the collection manager over the loot_tapped channel.
 * Pieces, manager and loader share save_current_world. Pieces and collection manager must agree on
 * kLootLayer, or taps would not find the loot.
 */
#include "scenes/inventory/loot.h"

#include "audio/sound.h"
#include "engine/physics/collider.h"
#include "engine/render/camera.h"
#include "engine/render/line_renderer.h"
#include "framework/garden_layers.h"
#include "inventory/loot_pickups.h"
#include "scenes/input/input.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/input.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/worlds.h"
#include "texts/items.h"
#include "ui/view/face_camera.h"

namespace {

const Template kBeam("loot_beam", [](SceneObject& object) {
    auto& line = object.Add<LineRenderer>();
    // The points below count from this object, so the beam stands wherever the object is put.
    line.in_world = false;
    line.faces_camera = true;
    line.SetPoints({{0, 0, 0}, {0, 7, 0}});
    line.SetWidth(0.7f);
    // The second argument of Hex is the alpha: the beam is solid at the ground and has faded to
    // nothing at its top.
    line.SetColors(Color(), Color::Hex(0xFFF2B0, 0));  // white: lit grass is yellow itself
});

const Template kPickup("Loot", [](SceneObject& object) {
    object.SetLayer(kLootLayer);
    auto& reach = object.Add<SphereCollider>();
    // With its centre at 0.8 this sphere reaches from 1 below the piece to 2.6 above it.
    reach.SetRadius(1.8f);
    reach.SetCenter({0, 0.8f, 0});

    auto& pickup = Put<LootController>(object);
    pickup._user_data_world_container = save_current_world;
    pickup._hop = {0.85f, 0, -0.85f};  // to the right corner of the cell: it would hide the plant that shook it loose
    pickup._random_movement_x_z_magnitude = 0.25f;
    pickup._floating_combat_text_settings = {.color = Look::kCard, .duration = 1.4f};
    pickup._floating_combat_text_settings_boosted = {.color = Color::Hex(0xFFD57F), .duration = 1.8f, .bold = true};
    pickup._show_text = true;

    // Its name can be tapped, too: a capsule lies along it.
    SceneObject& name = SceneObject::New("Name", &object);
    name.SetLayer(kLootLayer);
    // Brings canvas sizes down to the world's: the label of 400 by 60 becomes 8 by 1.2, and the
    // capsule's radius of 30, half the label's height, becomes 0.6.
    name.SetLocalScale(0.02f);
    // This turn lays the capsule along the text. The label below is turned back by the same angle
    // to read level, so change both together.
    name.SetLocalEuler({0, 0, 90});
    pickup._face_camera = name.Add<FaceCamera>();
    pickup._face_camera->_ignore_z = true;
    pickup._name_reach = name.Add<CapsuleCollider>();
    pickup._name_reach->SetRadius(30);
    pickup._world_space_canvas = SceneObject::New("Label", &name).Add<Canvas>();
    Rectangle& label = pickup._world_space_canvas->rectangle().SetSize({400, 60});
    label.object().SetLocalEuler({0, 0, -90});
    pickup._canvas_group_controller = Pieces::Panel(label);
    pickup._canvas_group_controller->_can_block_raycasts = false;
    pickup._text = Look::Badge(label, "", Look::kCard);
    // Each piece listens for saves itself, from the moment the template builds it.
    When(save_notification, pickup, &LootController::Save);
});

}  // namespace

void AddLoot(Garden& garden) {
    auto& loot = Put<LootManager>(garden.scene, "LootManager");
    // The manager gets the template's address, which holds because kPickup lives as long as the
    // program.
    loot._loot_controller_template = &kPickup;
    loot._camera = garden.camera;
    loot._user_data_world_container = save_current_world;
    loot._td_menu_title_inventory = td_bag;
    loot._td_out_of_space = td_out_of_space;
    When(spawn_loot, loot, &LootManager::SpawnLoot);
    When(spawn_loot_at_base, loot, &LootManager::SpawnLootAtBase);
    When(collect_loot, loot, &LootManager::CollectLoot);
    // Prestige and a reset of the world end in the same method, so a change there touches both.
    When(prestige, loot, &LootManager::CollectWhatLasts);
    When(reset_current_world, loot, &LootManager::CollectWhatLasts);
    When(loot_collected, loot.object()).Then(sound_collect, &Sound::Play);

    auto& loader = Put<LootLoader>(garden.scene, "LootLoader");
    loader._loot_manager = loot;
    loader._user_data_world_container = save_current_world;
    When(world_started, loader, &LootLoader::Load);

    auto& nearby = Put<LootCollectionManager>(garden.scene, "LootCollectionManager");
    nearby._layer = kLootLayer;
    When(loot_tapped, nearby, &LootCollectionManager::CollectLoot);
    auto& taps = AddTapHandler<LootInteractionManager>(garden, "Loot taps");
    taps.AddAction(mode_default, loot_tapped);
    taps._auto_interact = true;
}

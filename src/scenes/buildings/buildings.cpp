// Buildings: how they are loaded, placed and tapped.
#include "scenes/buildings/buildings.h"

#include "buildings/builder.h"
#include "buildings/building_taps.h"
#include "buildings/placement.h"
#include "engine/render/material.h"
#include "scenes/garden/hud.h"
#include "scenes/input/input.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/economy.h"
#include "texts/buildings.h"

namespace {

// The ghost, and the card that takes the menu bar's place meanwhile. Gives that card.
SceneObject& AddGhost(Garden& garden) {
    auto& ghost = Put<BuildingMovementManager>(garden.scene, "BuildingMovementManager");
    // The turntable hangs under the ghost, so it goes wherever the ghost is put, while a turn
    // given to the turntable leaves the ghost's own position and rotation as they are.
    ghost._main_object = SceneObject::New("Ghost", &ghost.object());
    ghost._build_transform = SceneObject::New("Turntable", ghost._main_object);
    ghost._input_mouse_down_world_position = input_mouse_down_position;
    ghost._moving_building_material = Material::Get(kBuildingGhost);
    ghost._valid_color = {0.75f, 1.3f, 0.75f, 0.8f};
    ghost._invalid_color = {1.4f, 0.45f, 0.42f, 0.8f};
    When(setup_building_movement, ghost, &BuildingMovementManager::SetActive);

    // The height of 296 is the sum of its parts: 136 for the hint, 120 for the row of buttons and
    // 40 below that row. A higher hint or button needs a higher card.
    Rectangle& card = Look::Card(garden.hud.over_garden().New("Placing").At(Spot::kBottom, {1024, 296}, {0, 48}));
    ghost._hint = Look::Text(card.New("Hint").AlongTop(136, {32, 0}), td_choose_place, Look::kBody, Spot::kCenter);
    ghost._td_choose_place = td_choose_place;
    ghost._td_needs_four_squares = td_needs_four_squares;
    Rectangle& buttons = card.New("Buttons").AlongBottom(120, {32, 0, 32, 40}).AsRow(20);
    // The label starts empty because the ghost holds two wordings for it, one for giving up a new
    // building and one for giving up a move.
    ghost._cancel = Look::Button(buttons.New("Cancel"), "", Look::kSecond);
    ghost._cancel_text = Look::LabelOf(*ghost._cancel);
    ghost._td_cancel_building = td_cancel_building;
    ghost._td_cancel_moving = td_cancel_moving;
    ghost._rotate = Look::Button(buttons.New("Turn"), td_turn_building, Look::kSecond);
    ghost._confirm = Look::Button(buttons.New("Confirm"), td_build_free, Look::kDone);
    return card.object();
}

BuildingBuilder& AddBuilder(Garden& garden) {
    // The ghost has to come first: its card is handed to both the builder and the mover, which
    // share it as their panel.
    SceneObject& placing = AddGhost(garden);

    auto& builder = Put<BuildingBuilder>(garden.scene, "BuildingBuilder");
    builder._building_panel = placing;
    builder._main_house_type = Assets::Get<BuildingType>("type_house");
    builder._shared_default_house_controller = main_house;
    builder._build_interaction_mode = mode_build;
    builder._curr_world_container = current_world;
    builder._execution_state = es_buildings;
    When(load_building_data, builder, &BuildingBuilder::LoadBuilding);
    When(build_building, builder, &BuildingBuilder::Build);
    When(remove_building, builder, &BuildingBuilder::Remove);

    auto& mover = Put<BuildingMover>(garden.scene, "BuildingMover");
    mover._building_panel = placing;
    mover._move_interaction_mode = mode_move_building;
    mover._td_invalid_location = td_invalid_location;
    When(move_building, mover, &BuildingMover::Move);
    return builder;
}

void AddLoader(Garden& garden) {
    auto& loader = Put<BuildingLoader>(garden.scene, "BuildingLoader");
    loader._user_data_world_container = save_current_world;
    loader._user_data_prestige = save_prestige_world;
    loader._valid_buildings = {all_buildings};
    loader._execution_state = es_buildings;
    // Ordinary and prestige saves are separate events with separate handlers. The placed buildings
    // answer the same two, wired in AddBuilding in templates.cpp.
    When(save_notification, loader, &BuildingLoader::Save);
    When(save_notification_prestige, loader, &BuildingLoader::SavePrestige);

    auto& unlocks = Put<BuildingUnlockManager>(garden.scene, "BuildingUnlockManager");
    unlocks._valid_buildings = {all_buildings};
    unlocks._execution_state = es_world_ready;
    When(world_started, unlocks, &BuildingUnlockManager::SetupUnlocks);
}

ResourceStorageManager& AddJars(Garden& garden) {
    auto& jars = Put<ResourceStorageManager>(garden.scene, "ResourceStorageManager");
    jars._currency_to_effect = lumen;
    jars._controllers = resource_storage_controllers;
    jars._fill_material = Material::Get(kJarLight);
    // Controllers reach the manager through this pair of events, so nothing here needs to know
    // which jars stand in the garden.
    When(resource_storage_controller_register, jars, &ResourceStorageManager::RegisterController);
    When(resource_storage_controller_deregister, jars, &ResourceStorageManager::DeregisterController);
    return jars;
}

// Time away reads the kind of the moon dial, but the level is the placed dial's own.
class DialLevel : public Component {
public:
    // Looks up the placed dial, takes its cascade level and loads that level into the attributes
    // of the kind. Without a dial the lookup gives null, which passes through the cast and ends as
    // level 0. The cast is not checked at run time, so whatever is registered under type_dial must
    // derive from UpgradeableBuildingController.
    void Follow() {
        auto* kind = Assets::Get<BuildingTypeIdleIncome>("type_dial");
        auto* dial = static_cast<UpgradeableBuildingController*>(active_buildings->FirstOfKind(kind));
        const int level = dial ? dial->building_type_upgradeable->ia_level()->GetCascadeLevel() : 0;
        // The kind copies its attributes whenever it loads, and would keep them all for the whole run.
        CombinedIdleAttribute* levels = kind->combined_idle_attribute;
        // Assets::Find gives the shared asset of that name. If the kind points at something else
        // it already has its copy, and the level goes straight into that. While the two pointers
        // are equal the kind itself loads, which makes the copy.
        const bool has_its_copy = levels != Assets::Find<CombinedIdleAttribute>(levels->name());
        if (has_its_copy)
            levels->Load(level);
        else
            kind->Load(level);
    }

private:
    // This covers a dial that is placed or taken away. The end of setup and an upgrade leave the
    // list of buildings as it is, so AddBuildings wires those two events to Follow separately.
    void Started() override { active_buildings->value.Updated.Add(this, &DialLevel::Follow); }
};

}  // namespace

void AddBuildings(Garden& garden) {
    AddLoader(garden);
    BuildingBuilder& builder = AddBuilder(garden);
    // The jars hear that loading is over before the builder does, because Then adds the builder
    // behind them.
    When(buildings_loaded, AddJars(garden), &ResourceStorageManager::BuildingsLoaded)
        .Then(builder, &BuildingBuilder::BuildingsLoaded);

    auto& dial = builder.object().Add<DialLevel>();
    When(base_setup_finished, dial, &DialLevel::Follow);
    When(idle_income_building_upgraded, dial, &DialLevel::Follow);

    // This handler gets no panel event for its action, unlike the three below. Here all four are
    // given an action for mode_default alone, none for the modes of building and moving.
    AddTapHandler<UpgradeableBuildingInteractionManager>(garden, "Building taps").AddAction(mode_default, nullptr);
    AddTapHandler<ResourceStorageBuildingInteractionManager>(garden, "Jar taps")
        .AddAction(mode_default, show_storage_panel);
    AddTapHandler<CompostBuildingInteractionManager>(garden, "Compost taps")
        .AddAction(mode_default, show_compost_panel);
    AddTapHandler<DecorationInteractionManager>(garden, "Decoration taps")
        .AddAction(mode_default, show_decoration_panel);

    AddBuildMenu(garden);
    AddBuildingPanels(garden);
    AddResearchPanels(garden);
}

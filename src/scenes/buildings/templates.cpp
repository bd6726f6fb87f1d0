// The buildings as they stand in the garden, and the model of each level.
#include <deque>

#include "boosts/boost.h"
#include "buildings/compost.h"
#include "buildings/highlights.h"
#include "buildings/house.h"
#include "buildings/panels/house_signs.h"
#include "buildings/research/greenhouse.h"
#include "buildings/research/research.h"
#include "buildings/storage.h"
#include "buildings/stump_house.h"
#include "effects/particle_effects.h"
#include "engine/canvas/canvas.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/point_light.h"
#include "framework/object_pools.h"
#include "input/camera_tools.h"
#include "scenes/buildings/buildings.h"
#include "scenes/kit/effects.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/economy.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/input.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/quests.h"
#include "scenes/wiring.h"
#include "texts/buildings.h"
#include "tutorial/tutorial_state.h"
#include "ui/messages/rising_texts.h"
#include "ui/view/face_camera.h"
#include "ui/widgets/fill_bars.h"
#include "workers/collision_manager.h"
#include "workers/interactable_object.h"
#include "workers/npc_spawning.h"
#include "workers/stats.h"

namespace {

// The variable exists so that both materials are registered while the globals are set up, before a
// scene asks for them by name. The second one is added only if the first Add gives true.
const bool have_their_materials = Material::Add(std::make_shared<Material>(kJarLight)) &&
                                  Material::Add(std::make_shared<Material>(kBuildingGhost, Shading::kSeeThrough));

// A little smaller than its cells, so that no turn makes it reach into the next ones, and low, so that a finger finds
// the cells behind it.
BoxCollider& AddBox(SceneObject& object, int cells) {
    // A cell is 2 units wide. One cell gives a box of 2 * 1 - 0.1 = 1.9 and two cells give 3.9, so
    // a gap of 0.05 is left on each side. With a height of 1 and its centre at 0.5 the box stands
    // on the ground.
    auto& box = object.Add<BoxCollider>();
    box.SetSize({2 * cells - 0.1f, 1, 2 * cells - 0.1f});
    box.SetCenter({0, 0.5f, 0});
    return box;
}

// --- Models. Each is the template "<model> on its ground", and serves as the ghost too.

struct ModelOnGround {
    // The table of models fills these fields by position, so their order matters. What a line
    // leaves out keeps its default: one cell, no light, no glass and the common material.
    const char* model;
    int cells = 1;    // along each side
    float light = 0;  // how far it shines
    const char* glass = nullptr;
    const char* material = "model";
};

// Puts three children under the object: a footprint to measure, a feeler that notices what it
// touches, and the visible shape. The colliders are kept apart from the shape because that one is
// turned by 45 degrees, while they have to stay square to the cells.
void BuildModel(SceneObject& object, const ModelOnGround& look) {
    AddBox(SceneObject::New("Footprint", &object), look.cells).SetEnabled(false);  // it is only measured
    SceneObject& feeler = SceneObject::New("Feeler", &object);
    // As a trigger the box reports what overlaps it without pushing anything away.
    AddBox(feeler, look.cells).SetTrigger(true);
    // People are not in the way: they can walk out of it.
    feeler.Add<CollisionManager>().tags_to_monitor = {InteractableObject::kTag};

    SceneObject& shape = SceneObject::New("Shape", &object);
    shape.SetLocalEuler({0, 45, 0});  // the grid is seen from a corner
    auto& renderer = shape.Add<MeshRenderer>();
    renderer.SetModel(look.model);
    renderer.SetMaterial(Material::Get(look.material));
    // The hole would leave nothing of a small one but the shadow. A jar's light is in its shared material, and glass
    // can't be cut.
    if (look.cells == 1 || look.glass)
        shape.SetTag(CutoutObjectController::kNeverCut);
    // The glass is a template of its own, for the greenhouse "greenhouse_glass as ghost". It must
    // be registered by the time the model is copied, because the result of Find is used unchecked.
    // As a child of the shape it gets the same turn.
    if (look.glass)
        Template::Find(look.glass + std::string(" as ghost"))->Copy(&shape);
    if (look.light > 0)
        shape.Add<PointLight>().SetRange(look.light);
}

// A deque leaves its elements where they are when more are added at the end, so the address of a
// template stays good while the rest are made. A vector would move them as it grows.
const std::deque<Template> kModels = [] {
    // The jars write out nullptr for the glass just to reach the material after it. {"dial"} gives
    // nothing but the name and so takes one cell and sheds no light.
    const ModelOnGround looks[] = {
        {"mushroom_house", 2},
        {"mushroom_house_2", 2},
        {"mushroom_house_3", 2},
        {"cottage", 2},
        {"stump", 2},
        {"greenhouse", 2, 0, "greenhouse_glass"},
        {"lumen_jar", 1, 1.5f, nullptr, kJarLight},
        {"lumen_jar_2", 1, 1.5f, nullptr, kJarLight},
        {"lumen_jar_3", 1, 1.5f, nullptr, kJarLight},
        {"bower", 1, 1.2f},
        {"dial"},
        {"board"},
        {"compost"},
        {"lamp", 1, 1.8f},
        {"bench"},
        {"chime"},
    };
    std::deque<Template> models;
    // The table is local to this initialiser, but the templates build their objects later. That is
    // why the lambda copies its line of the table; a reference would point to something long gone.
    for (const ModelOnGround& look : looks)
        models.emplace_back(look.model + std::string(" on its ground"),
                            [look](SceneObject& object) { BuildModel(object, look); });
    return models;
}();

// --- Buildings

template <class Building>
Building& AddBuilding(SceneObject& object, int cells) {
    // The common base of the buildings below: the collider, the two containers for saved data and
    // the two save events. Each building writes its own data when these events come, so a new kind
    // made through here needs no further wiring for saves.
    AddBox(object, cells);
    auto& building = Put<Building>(object);
    building._user_data_world_container = save_current_world;
    building._user_data_prestige = save_prestige_world;
    When(save_notification, building, &Building::Save);
    When(save_notification_prestige, building, &Building::SavePrestige);
    return building;
}

template <class Highlight>
Highlight& AddSparkle(SceneObject& building) {
    // The highlight gets a child object of its own, so a building can carry several of them. The
    // greenhouse has three.
    auto& highlight = Put<Highlight>(building, "Sparkle");
    highlight._effects_on_upgrade_valid = {effect_upgrade};
    return highlight;
}

// The default highlight suits a plain building with levels; the moon dial and others with special
// needs name their own type. Building must have a _highlight_controller that accepts it.
template <class Building, class Highlight = BuildingUpgradeableUpgradeAvailableHighlightController>
Building& AddBuildingWithLevels(SceneObject& object, int cells) {
    auto& building = AddBuilding<Building>(object, cells);
    building._highlight_controller = AddSparkle<Highlight>(object);
    return building;
}

const Template kDecoration("Decoration", [](SceneObject& object) { AddBuilding<DecorationController>(object, 1); });

const Template kSmallBuilding("Building with levels", [](SceneObject& object) {
    AddBuildingWithLevels<UpgradeableBuildingController>(object, 1);
});

const Template kBoard("Notice board",
                      [](SceneObject& object) { AddBuildingWithLevels<DailyQuestBuildingController>(object, 1); });

const Template kDial("Moon dial", [](SceneObject& object) {
    AddBuildingWithLevels<IdleProgressionBuildingController, BuildingIdleIncomeUpgradeAvailableHighlightController>(
        object, 1);
});

const Template kStump("Stump", [](SceneObject& object) {
    auto& stump = AddBuildingWithLevels<StumpHouseBuildingController>(object, 2);
    stump._spawn_object_npc = Assets::Get<SpawnObjectNPC>("spawn_burdock");
    // The box of two cells ends 1.95 from the centre, so at -2.5 the spot lies outside the stump.
    stump._spawn_offset = {-0.4f, 0, -2.5f};
});

const Template kJar("Jar", [](SceneObject& object) {
    // The jar doesn't go through AddBuildingWithLevels, because its highlight belongs in a
    // different field and needs more data: the current world and the tutorial step t_jar. Its
    // capacity is a Stat on the same object, reached through the stats controller.
    auto& jar = AddBuilding<ResourceStorageController>(object, 1);
    jar.stats_controller = object.Add<StatsController>();
    jar.stats_controller->capacity = object.Add<Stat>();
    auto& sparkle = AddSparkle<ResourceStorageUpgradeAvailableHighlightController>(object);
    sparkle._curr_world = current_world;
    sparkle._tutorial_state_required = Assets::Get<TutorialStateData>("t_jar");
    sparkle._active_tutorial_states = live_tutorial_steps;
    jar.upgradeAvailableHighlightController = sparkle;
});

ResearchFillObjectController& AddFlask(SceneObject& greenhouse, Vec3 place) {
    auto& flask = Put<ResearchFillObjectController>(greenhouse, "Flask");
    flask.object().SetLocalPosition(place);
    flask._mesh_renderer = flask.object().Add<MeshRenderer>();
    flask._mesh_renderer->SetModel("research_flask");
    flask._in_progress_color = Color::Hex(0x7CC4F0);
    flask._almost_finished = Color::Hex(0xFFD060);
    flask._finished_color = Color::Hex(0x8FE070);
    return flask;
}

const Template kGreenhouse("Greenhouse", [](SceneObject& object) {
    auto& greenhouse = AddBuildingWithLevels<ResearchBuildingController>(object, 2);
    // Slots and flasks are two lists that are filled in order and have to stay equally long. The
    // panel in research.cpp makes the same number of slots through kSlots.
    for (const char* slot : {"research_slot_1", "research_slot_2", "research_slot_3"})
        greenhouse.research_slots.push_back(Assets::Get<ResearchSlot>(slot));
    // The flasks stand near three of the four corners, still inside the box, which reaches 1.95
    // from the centre.
    for (Vec3 place : {Vec3(1.55f, 0, 1.55f), Vec3(-1.5f, 0, 1.5f), Vec3(1.5f, 0, -1.5f)})
        greenhouse._research_fill_object_controllers.push_back(AddFlask(object, place));
    greenhouse.shared_quest_map = quest_map;
    greenhouse._valid_flora_datas = valid_flora;
    greenhouse._execution_state = es_quest_broadcast;
    // The greenhouse answers this event itself. It is the one that WayBackToGreenhouse raises
    // after a deposit for a research.
    When(show_research_management, greenhouse, &ResearchBuildingController::ShowResearchBuildingPanel);

    auto& available = AddSparkle<BuildingResearchAvailableHighlightController>(object);
    available._research_building_controller = greenhouse;
    available._effects_on_upgrade_valid = {effect_research};
    // Available gets 6 and complete 7, so the two never tie when both apply. The highlight for
    // upgrades keeps the priority it comes with.
    available.priority = 6;
    auto& complete = AddSparkle<BuildingResearchCompleteHighlightController>(object);
    complete._research_building_controller = greenhouse;
    complete._effects_on_upgrade_valid = {effect_upgrade, effect_research};
    complete.priority = 7;
    // Each of the three highlights is told about the other two, so the lists can be filled only
    // after all of them exist. A fourth one would have to be entered in every list.
    BuildingHighlightController& upgrade = *greenhouse._highlight_controller;
    upgrade._other_highlight_controllers = {available, complete};
    available._other_highlight_controllers = {upgrade, complete};
    complete._other_highlight_controllers = {upgrade, available};
});

// For what floats over a building.
Rectangle& AddCanvasAbove(SceneObject& building, float height) {
    // The canvas is laid out in its own units and then scaled by 0.008, so a width of 330 becomes
    // 2.64 in the garden, a little more than one cell. It has no height of its own: what is placed
    // at its bottom grows upwards from there.
    Rectangle& signs = SceneObject::New("Signs", &building).Add<Canvas>().rectangle().SetSize({330, 0});
    signs.object().SetLocalPosition({0, height, 0});
    signs.object().SetLocalScale(0.008f);
    return signs;
}

const Template kCompost("Compost", [](SceneObject& object) {
    auto& compost = AddBuildingWithLevels<CompostBuildingController>(object, 1);
    compost._inventory_space_copy = compost_heap;
    compost._compostable_item_types = {item_type_seed, item_type_flora};
    compost._compost_boost = Assets::Get<Boost>("boost_compost");
    // The compost and its boost share one value object, so what either writes the other sees. It
    // is taken from the boost, which therefore has to be set on the line before.
    compost._current_boost_value = compost._compost_boost->_current_boost_value;
    compost._particle_system = Template::Find("Steam")->Copy(&object);
    compost._particle_system->SetLocalPosition({0, 0.8f, 0});
    Rectangle& signs = AddCanvasAbove(object, 2);
    compost._face_camera = signs.Add<FaceCamera>();
    compost._rising_text_display = GameEffects::AddRisingTexts(signs.New("Gains"));
});

const Template kSleeper("Sleeper", [](SceneObject& object) {
    Rectangle& place = object.Add<Rectangle>().SetSize({330, 88});
    auto& row = object.Add<HouseRestingNPCPanel>();
    // The bar's 260 and the disc's 88 make 348, which is 18 more than the row is wide. The disc
    // therefore overlaps the start of the bar, and it is made second to lie on top.
    row._sliced_fill_image = Pieces::Amount(place.New("Stamina").At(Spot::kRight, {260, 56}));
    row._image = Look::Disc(place.New("Who").At(Spot::kLeft, {88, 88}), "icon_nap");
    // The signs float in front of the house, so they let the pointer through; a tap on a sleeper
    // still reaches what is behind it.
    object.Add<CanvasGroup>().takes_pointer = false;
});

void AddSigns(HouseBuildingController& house) {
    Rectangle& signs = AddCanvasAbove(house.object(), 4.4f);
    house._face_camera_canvas = signs.Add<FaceCamera>();

    // Fixed at the bottom and as high as its rows, the column grows upwards with each sleeper and
    // doesn't sink into the roof. Two rows take 88 + 8 + 88 = 184, about 1.5 units in the garden.
    Rectangle& sleepers = signs.New("Sleepers").At(Spot::kBottom, {330, 0}).AsColumn(8).FitHeight();
    house._house_resting_panel = sleepers.Add<HouseRestingPanel>();
    house._house_resting_panel->_object_pooler_ui = sleepers.Add<ObjectPoolerUI>();
    house._house_resting_panel->_object_pooler_ui->Setup(&kSleeper, &sleepers.object());

    // It sleeps: houses come out of the mist by themselves.
    Rectangle& unlock = signs.New("Unlock").At(Spot::kBottom, {330, 120});
    unlock.object().SetActive(false);
    // The widget sits on the canvas and not on the unlock panel, which has just been switched off.
    // There it stays active whatever happens to the panel.
    auto& widget = Put<HouseControllerUI>(signs.object());
    widget._unlock_button = Look::Button(unlock, td_unlock_house);
    widget._unlock_panel = Pieces::Panel(unlock);
    house._house_controller_ui = widget;
    house.on_unlock.Add(&house, &HouseBuildingController::Reveal, 0.0f, false);
}

const Template kHouse("House", [](SceneObject& object) {
    auto& house = AddBuildingWithLevels<HouseBuildingController>(object, 2);
    house._ia_recovery_value = Assets::Get<IdleAttribute>("ia_house_recovery");
    // One object serves as both points, so moving the doorstep moves both. Its 2.3 lies past the
    // edge of the cells at 2.
    house.spawn_point = house.rest_point = SceneObject::New("Doorstep", &object);
    house.spawn_point->SetLocalPosition({2.3f, 0, 2.3f});  // outside its cells, or no way would lead there
    AddSigns(house);
});

}  // namespace

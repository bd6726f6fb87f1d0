// What characters are built of: a controller that walks about, with a figure below it that turns and moves its limbs.
#include "audio/sound.h"
#include "engine/canvas/canvas.h"
#include "engine/render/animator.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/particle_system.h"
#include "engine/render/sprite.h"
#include "engine/scene/template.h"
#include "framework/garden_layers.h"
#include "scenes/kit/effects.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/buildings.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/workers.h"
#include "scenes/wiring.h"
#include "ui/messages/chat_bubble.h"
#include "ui/messages/rising_texts.h"
#include "ui/view/cameras.h"
#include "ui/view/face_camera.h"
#include "workers/focus_boost.h"
#include "workers/npc_controllers.h"
#include "workers/npc_figure.h"
#include "workers/sensors.h"

namespace {

// --- Figures

constexpr std::pair<const char*, const char*> kTools[] = {
    {"anim_till", "hoe"},           {"anim_sow", "seed_bag"}, {"anim_plant", "spade"},
    {"anim_water", "watering_can"}, {"anim_shovel", "spade"}, {"anim_discover", "looking_glass"},
    {"anim_chop", "axe"},           {"anim_mine", "pickaxe"},
};

// Only the pointer to the name is captured, so the string must outlive the template; the literals
// in kFigures do. The model must have a part called "tool", for the tools are hung below it and so
// move with the hand.
Template Figure(const char* model) {
    return Template(std::string("figure ") + model, [model](SceneObject& figure) {
        SceneObject& hand = Look::Part(AddModelParts(figure, model), "tool");
        figure.Add<Animator>();
        auto& tools = figure.Add<NPCToolManager>();
        // One object for each kind of work, not for each model: "spade" is made twice, once for
        // anim_plant and once for anim_shovel.
        for (auto [work, tool_model] : kTools) {
            auto& tool = SceneObject::New(tool_model, &hand).Add<NPCTool>();
            tool.animation_index = Assets::Get<AnimationIndex>(work);
            tool.object().Add<MeshRenderer>().SetModel(tool_model);
            tools.npc_tools.emplace_back(tool);
        }
        // Comes after the loop, when npc_tools holds the whole set.
        tools.SetInactive();
    });
}

// Each name serves as the model and as the end of the template's name: "pim" gives "figure pim".
const Template kFigures[] = {Figure("pim"),  Figure("hob"),  Figure("nettle"),
                             Figure("marl"), Figure("fenn"), Figure("burdock")};

// --- Controllers

StatsController& AddStats(SceneObject& character) {
    // Three of these are plain Stat components on one object, so a search by type could not tell
    // them apart. Only the fields do.
    auto& stats = character.Add<StatsController>();
    stats.speed = character.Add<Stat>();
    stats.speed_action = character.Add<Stat>();
    stats.strength = character.Add<Stat>();
    stats.stamina = character.Add<ConsumableStat>();
    stats.stamina->icon = Sprites::Find("icon_stamina");
    return stats;
}

// Put gives shared assets by the names of fields. The pathfinder's field is not called
// dijkstras_pathfinder, so it is set by hand. Here, as with every Put, the character must still be
// asleep.
FSMController& AddRunner(SceneObject& character) {
    auto& runner = Put<FSMController>(character);
    runner._pathfinder = dijkstras_pathfinder;
    // The senses get an object of their own, so that their sphere stays apart from the one on the
    // character that takes the taps.
    auto& sensor = SceneObject::New("Senses", &character).Add<InteractionColliderInteractableObject>();
    sensor._sphere_collider = sensor.object().Add<SphereCollider>();
    sensor._sphere_collider->SetTrigger(true);
    runner.interaction_collider_io = sensor;
    return runner;
}

// What shows over his hat.
void AddSigns(NPCController& controller) {
    SceneObject& place = SceneObject::New("Over his head", &controller.object());
    // At a scale of 0.011 the canvas of 400 by 200 measures about 4.4 by 2.2 in the garden.
    Rectangle& signs = place.Add<Canvas>().rectangle().SetSize({400, 200});
    place.SetLocalPosition({0, 2.6f, 0});
    place.SetLocalScale(0.011f);
    // Without a main camera the signs are still made, but nothing turns them.
    if (Camera* camera = CameraController::Main())
        place.Add<FaceCamera>().SetCamera(camera);
    controller._interaction_chat_bubble = Pieces::SpeechBubble(signs.New("Bubble").At(Spot::kTop, {0, 92}, {0, -10}));
    controller._rising_text_display = GameEffects::AddRisingTexts(signs.New("Gains"));
}

// What workers and the shopkeeper have in common. Controller must derive from NPCController, and
// the templates below call this first, because they go on with the fsm_controller that it sets.
template <class Controller>
Controller& AddCharacter(SceneObject& character, State* start_state) {
    character.SetTag(NPCController::kTag);
    character.SetLayer(kCharactersLayer);
    auto& head = character.Add<SphereCollider>();  // a tap at his feet means what he stands on
    // The sphere reaches from 0.9 to 2.0 above his origin (1.45 less and plus 0.55). Lower taps
    // pass him by.
    head.SetRadius(0.55f);
    head.SetCenter({0, 1.45f, 0});

    auto& controller = Put<Controller>(character);
    controller._start_state = start_state;
    controller._user_data_world_container = save_current_world;
    controller._user_data_prestige = save_prestige_world;
    controller.stats_controller = AddStats(character);
    controller.fsm_controller = AddRunner(character);
    AddSigns(controller);
    // Both listeners sit on the character, so he is told to save only while he is awake.
    When(save_notification, controller, &NPCController::Save);
    When(save_notification_prestige, controller, &NPCController::SavePrestige);
    return controller;
}

// Sets only what the two effects share. The caller adds the rate, the area and whatever else
// differs.
ParticleSystem& AddSparks(SceneObject& worker, const char* name, float height, uint32_t color) {
    auto& sparks = SceneObject::New(name, &worker).Add<ParticleSystem>();
    sparks.object().SetLocalPosition({0, height, 0});
    // From pale yellow to the given colour at half of a spark's life, then to the same colour at
    // no opacity, so that it fades out without changing its hue.
    sparks.colors = {{{0, Color::Hex(0xFFF696)}, {0.5f, Color::Hex(color)}, {1, Color::Hex(color, 0)}}};
    sparks.size = {0.1f, 0.22f};
    sparks.seconds = {0.6f, 1};
    return sparks;
}

void AddFocus(NPCWorkerController& controller) {
    auto& focus = controller.object().Add<NPCFocusBoost>();
    // Barely falls at first, still 0.9 at 0.6 of the way, and then drops to nothing.
    focus._boost_decay_curve = {{{0, 1}, {0.6f, 0.9f}, {1, 0}}};
    focus._decay_min_pct = 0.002f;  // slower than work fills it, or he never offers a boost
    controller.focus_boost = focus;
    When(increase_focus_boost, focus, &NPCFocusBoost::IncreaseModifierBig);

    ParticleSystem& offer = AddSparks(controller.object(), "Focus", 1.2f, 0xFF9A3C);
    offer.rate = 16;
    offer.area = {0.55f, 0.6f, 0.55f};
    offer.speed = {0.8f, 1.4f};
    // The offer's sparks belong to the focus component, the trail below to the controller: two
    // owners, each with its own object.
    focus._particle_effect = offer.object();

    ParticleSystem& trail = AddSparks(controller.object(), "Trail", 0.4f, 0xFFD66E);
    trail.rate = 30;
    trail.area = Vec3(0.3f);
    // Sparks stay where they were born while he walks on. If they followed him there would be no
    // trail.
    trail.follows_object = false;
    controller._speed_boost_particle_effect = trail.object();
}

const Template kWorker("Worker", [](SceneObject& worker) {
    auto& controller = AddCharacter<NPCWorkerController>(worker, state_idle);
    controller._lost_start_state = state_lost;
    FSMController& runner = *controller.fsm_controller;
    runner.idle_duration = {1, 2};
    runner._can_wander = true;
    // Half sizes: 3 to either side along x and z, thus a square of 6 by 6, and no height.
    runner._wander_bounds.half = {3, 0, 3};
    // The corners of its cell that the player sees left and right of it: there neither hides the other.
    runner._working_places = {{-0.92f, 0, 0.92f}, {0.92f, 0, -0.92f}};
    AddFocus(controller);
    When(new_interactable_object, runner, &FSMController::NewInteractableObjectAvailable);
    When(npc_all_cheer, controller, &NPCController::Cheer);
    // One chain, since the stats must be worked out from the level after its reset. Two separate
    // listeners would be heard in the reverse order of their registration.
    When(reset_npc_levels, controller, &NPCController::ResetLevel).Then(controller, &NPCController::UpdateStats);
    controller.on_experience_level.Add([] { sound_level_up->Play(); });
});

// Built like a worker, but without the focus boost and its sparks, and without the worker's
// channels.
const Template kShopkeeper("Shopkeeper", [](SceneObject& shopkeeper) {
    auto& controller = AddCharacter<NPCShopkeeperController>(shopkeeper, state_shop);
    controller._curr_buildable_objects = active_buildings;
    // This lets him walk from -3.5 to -0.5 along both x and z.
    controller.fsm_controller->_wander_bounds = {.center = {-2, 0, -2},
                                                 .half = {1.5f, 0, 1.5f}};  // he looks at the player
});

}  // namespace

// Plots, and what is sown and planted on them.
#include "flora/soil/plots.h"

#include "audio/sound.h"
#include "effects/particle_effects.h"
#include "engine/physics/collider.h"
#include "engine/render/mesh_renderer.h"
#include "engine/scene/template.h"
#include "flora/soil/queued_flora.h"
#include "flora/soil/seed_options.h"
#include "flora/soil/seeds.h"
#include "framework/garden_layers.h"
#include "gridmap/tile.h"
#include "scenes/input/input.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "scenes/shared/inventory.h"
#include "scenes/shared/quests.h"
#include "scenes/shared/worlds.h"
#include "worlds/skins.h"

namespace {

// Length of each of the seed's three stages, which makes 18 seconds in all.
constexpr float kSecondsOfStage = 6;
constexpr Vec3 kOnTheSoil{0, 0.1f, 0};

// What waits for a worker is pale, to stand out from the soil.
const bool has_waiting_look = bool(Material::Add(
    std::make_shared<Material>("waiting", Shading::kSeeThrough, MaterialValues{.color = {2.6f, 2.6f, 3.4f, 0.65f}})));

// It takes up its cell, up to this height.
template <class Job>
Job& AddJob(SceneObject& object, Layer layer, float height, std::string_view animation) {
    // What plots, seeds and queued flora have in common: a layer, a box for taps, an animation,
    // the world they are saved to, and saving on the common notification. The type must have these
    // fields and a Save of its own; the caller sets the rest.
    object.SetLayer(layer);
    Job& job = Put<Job>(object);
    job.interaction_collider = object.Add<BoxCollider>();
    job.interaction_collider->SetSize({1.9f, height, 1.9f});
    // Half the height, so the box stands on the ground: a height of 0.6 reaches from 0 to 0.6.
    job.interaction_collider->SetCenter({0, height / 2, 0});
    job.animation_index = Assets::Get<AnimationIndex>(animation);
    job._user_data_world_container = save_current_world;
    When(save_notification, job, &Job::Save);
    return job;
}

template <class Kind>
Kind& AddPlanting(SceneObject& object, std::string_view animation) {
    // Higher than the 0.25 of a plot, so the box of what is planted rises above that of the plot
    // beneath it.
    Kind& planting = AddJob<Kind>(object, kSeedsLayer, 0.6f, animation);
    planting._effect_npc_plant = Assets::Get<ParticleEffectDataTemplate>("effect_plant");
    planting._planting_sound = Assets::Get<Sound>("sound_plant");
    return planting;
}

SceneObject& AddLook(SceneObject& parent, const std::string& model, std::string_view material, Vec3 place) {
    SceneObject& look = SceneObject::New(model, &parent);
    look.SetLocalPosition(place);
    auto& renderer = look.Add<MeshRenderer>();
    renderer.SetModel(model);
    // The material is looked up by name when the object is built, so "waiting" has to be
    // registered by then. has_waiting_look does that while the program starts.
    renderer.SetMaterial(Material::Get(material));
    return look;
}

const Template kPlot("Plot", [](SceneObject& object) {
    auto& plot = AddJob<TilledPlotController>(object, kPlotsLayer, 0.25f, "anim_till");
    plot._cost = 1;
    plot._effect_npc_till = Assets::Get<ParticleEffectDataTemplate>("effect_till");
    plot._sound_tilling = Assets::Get<Sound>("sound_dig");
    plot._tilled_dirt_outline = AddLook(object, "plot_mark", "model", {0, 0.04f, 0});
    plot._skin_controller = Put<SkinController>(object, "Soil");
    // The soil is the skin controller's own object, so its scale and height hold for whichever
    // skin is shown in it.
    plot._tilled_dirt = plot._skin_controller->object();
    // Any higher, the ridges would bury a young plant's leaves.
    plot._tilled_dirt->SetLocalScale({1, 0.5f, 1});
    plot._unmatured_y_position = 0.01f;
    plot._matured_y_position = -0.02f;
    // The listener sits on the plot, but the call goes to the skin controller on its child.
    When(update_skins_with_requirement_data, object).Then(*plot._skin_controller, &SkinController::UpdateSkin);
});

const Template kSeed("Seed", [](SceneObject& object) {
    auto& seed = AddPlanting<SeedController>(object, "anim_sow");
    seed._shared_is_tools = tools_inventory;
    seed._es_quests_broadcast = es_quest_broadcast;
    seed._default_scale = Vec3(1.15f);
    // The outline shows the sprout in the pale material; the stages below use the material of the
    // plants.
    seed._seed_outline_model = AddLook(object, "stage_sprout", "waiting", kOnTheSoil);
    // Makes the model of one stage as a child of the seed and returns a reference to it for the
    // list below.
    auto stage = [&](const char* model, float scale) {
        SceneObject& look = AddLook(object, model, "plant", kOnTheSoil);
        look.SetLocalScale(scale);
        return Ref(look);
    };
    // The seed swells out of the soil, the sprout pushes up through it, and the leaves unfold with a turn.
    seed._seed_evolution = {
        {.duration = kSecondsOfStage, .game_object = stage("stage_seed", 1), .grow = true},
        {kSecondsOfStage, stage("stage_sprout", 1.05f), kOnTheSoil - Vec3(0, 0.15f, 0), kOnTheSoil},
        {kSecondsOfStage, stage("stage_leaves", 0.75f), kOnTheSoil - Vec3(0, 0.1f, 0), kOnTheSoil, true},
    };
});

// No model is added here, as the plant that waits differs from one object to the next; the
// template gives the place and the pale material for it.
const Template kQueuedFlora("Queued flora", [](SceneObject& object) {
    auto& queued = AddPlanting<QueuedFloraController>(object, "anim_plant");
    queued._tilled_plot_layer_mask = LayerSet{kPlotsLayer};
    queued._ghost_position = kOnTheSoil;
    queued._outline_material = Material::Get("waiting");
});

// The loader sits on its manager's object and is tied to a loading step. It is returned because
// each type names the field for its manager differently, and the caller has to fill that in.
template <class Loader>
Loader& AddLoader(Component& manager, ExecutionState* step) {
    Loader& loader = Put<Loader>(manager.object());
    loader._user_data_world_container = save_current_world;
    loader._execution_state = step;
    return loader;
}

void AddTilling(Garden& garden) {
    auto& plots = Put<TilledPlotManager>(garden.scene, "Plots");
    plots._controller_model = &kPlot;
    plots._tilled_land_tile = tile_tilled_plot;
    plots._valid_placement_tiles = Assets::Get<Tiles>("tiles_for_the_hoe");
    When(spawn_tilled_plot, plots, &TilledPlotManager::SpawnTilledLandVector3);
    // Plots, seeds and queued flora each have a step of their own, so they can be loaded one after
    // another. Seeds and queued flora refer to the tiles of tilled plots.
    AddLoader<TilledPlotLoader>(plots, es_plots)._tilled_plot_manager = plots;

    auto& taps = AddTapHandler<TilledPlotInteractionManager>(garden, "Plot taps");
    // Two kinds of use are kept apart: one for items used on a plot, the other for taking back a
    // plot that is still queued.
    taps._inventory_item_use_type = use_on_plot;
    taps._undo_use_type = use_on_queued_plot;
    taps.AddAction(mode_default, show_contextual_ring);
}

void AddSowing(Garden& garden) {
    // This manager has no loader and carries its step itself: the seed options belong to es_map,
    // the seeds to es_seeds.
    auto& options = Put<FloraCombinedManager>(garden.scene, "Seed options");
    options._flora_combined_options = seed_options;
    options._execution_state = es_map;

    auto& seeds = Put<SeedManager>(garden.scene, "Seeds");
    seeds._controller_model = &kSeed;
    seeds._tilled_land_tile = tile_tilled_plot;
    seeds._seed_tile = tile_seed;
    seeds._active_flora = active_flora_controllers;
    // Seeds are given the layer of the plots, and kSeedsLayer for their own boxes, so a search for
    // the plot does not meet the seeds. Queued flora does the same.
    seeds._tilled_plot_layer_mask = LayerSet{kPlotsLayer};
    When(spawn_seed, seeds, &SeedManager::SpawnItemSeedVector3);
    AddLoader<SeedLoader>(seeds, es_seeds)._seed_manager = seeds;

    auto& taps = AddTapHandler<SeedInteractionManager>(garden, "Seed taps");
    taps._undo_use_type = use_on_seed;
    // Plots, seeds and queued flora all raise the same ring on a tap in the default mode.
    taps.AddAction(mode_default, show_contextual_ring);
}

void AddReplanting(Garden& garden) {
    auto& queue = Put<QueuedFloraManager>(garden.scene, "Queued flora");
    queue._controller_model = &kQueuedFlora;
    queue._tilled_land_tile = tile_tilled_plot;
    queue._flora_tile = tile_flora;
    // Despite its name, the event ends in the queue: it creates an object that waits on a plot,
    // not a finished plant.
    When(spawn_matured_flora, queue, &QueuedFloraManager::SpawnQueuedFloraDataVector3);
    AddLoader<QueuedFloraLoader>(queue, es_queued_flora)._queued_flora_manager = queue;

    auto& taps = AddTapHandler<QueuedFloraInteractionManager>(garden, "Queued flora taps");
    taps._queued_flora_interaction_type = use_on_queued_flora;
    taps.AddAction(mode_default, show_contextual_ring);
}

}  // namespace

// The three parts do not look each other up here; they meet through shared tiles, layers and
// events.
void AddPlots(Garden& garden) {
    AddTilling(garden);
    AddSowing(garden);
    AddReplanting(garden);
}

// Picking plants, to merge them or to give them up.
#include "audio/sound.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/particle_system.h"
#include "engine/scene/template.h"
#include "flora/merging/consumption.h"
#include "flora/merging/merge.h"
#include "flora/plants/flora_taps.h"
#include "scenes/garden/hud.h"
#include "scenes/input/input.h"
#include "scenes/kit/pieces.h"
#include "scenes/shared/flora.h"
#include "scenes/shared/gridmap.h"
#include "texts/plots.h"
#include "ui/widgets/indicators.h"

namespace {

// It is shown at two to five times this size.
const Template kGlow("Merge glow", [](SceneObject& glow) {
    glow.Add<MeshRenderer>().SetModel("merge_sparks");

    auto& light = SceneObject::New("Light", &glow).Add<ParticleSystem>();
    // The light hangs still, as its specks have no speed. At 9 a second, living 0.5 to 0.7
    // seconds, about five of them overlap at a time, which hides the coming and going of single
    // ones.
    light.rate = 9;
    light.burst = 2;
    light.seconds = {0.5f, 0.7f};
    light.size = {0.2f, 0.34f};
    light.speed = {0, 0};
    light.colors = {{{0, Color::Hex(0xFFF696, 0.5f)}, {1, Color::Hex(0xFFB84E, 0.3f)}}};

    auto& trail = SceneObject::New("Trail", &glow).Add<ParticleSystem>();
    trail.rate = 30;
    trail.seconds = {0.5f, 1};
    trail.size = {0.02f, 0.05f};
    trail.speed = {0.1f, 0.35f};
    trail.spread = 180;
    trail.area = Vec3(0.1f);
    // Specks stay where they were born, so a glow that moves leaves them behind as a trail. At 30
    // a second and up to one second of life, there are at most about thirty.
    trail.follows_object = false;
    trail.colors = {{{0, Color::Hex(0xFFF696)}, {1, Color::Hex(0xFFD66E, 0)}}};
});

// In its mode, a tap on a plant goes to it through the channel.
template <class Selector>
Selector& AddSelector(Garden& garden, std::string name, InteractionMode* mode,
                      const SharedAsset<GameEventData>& flora_picked) {
    // Both selectors are made here and differ in their type, mode and channel. A tap on a plant in
    // the mode raises flora_picked, which adds the plant to the selection and plays the tap sound.
    // FloraInteractionManager must exist by now, so AddFlora comes first.
    Selector& selector = Put<Selector>(garden.scene, std::move(name));
    selector._interaction_mode = mode;
    garden.Find<FloraInteractionManager>().AddAction(mode, flora_picked);
    // AddToSelection is overloaded; the cast picks the version that takes the event's payload.
    When(flora_picked, selector, static_cast<void (FloraSelector::*)(const Payload&)>(&FloraSelector::AddToSelection))
        .Then(*Assets::Get<Sound>("sound_tap"), &Sound::Play);
    // Ripening, a discovery and the removal of a plant can each change what may be picked, so all
    // three ask for a new check.
    When(flora_matured, selector, &FloraSelector::CheckSoon);
    When(flora_kind_discovered, selector, &FloraSelector::CheckSoon);
    When(flora_removed_string, selector, &FloraSelector::CheckSoon);
    return selector;
}

void AddMergeButton(Hud& hud, MergeManager& merging) {
    Rectangle& place = hud.in_place_of_sheets().New("Merge button").At(Spot::kBottomRight, {168, 168}, {36, 44});
    Look::DiscButton(place, "icon_merge").on_click.Wire(&merging, &MergeManager::InitiateSelection);
    Look::Badge(place.New("Name").At(Spot::kBottom, {0, 56}, {0, -32}), td_start_merge);
    hud.AppearAt("t_merge", place);

    // The dot lights up when new merges are reported and goes out once the player starts a
    // selection. Starting is enough, whether or not he then merges.
    NotificationDot& dot = Pieces::Dot(place);
    When(new_merges_available, merging.object()).Then(dot, &NotificationDot::SetActive, true);
    When(merge_selection_started, merging.object()).Then(dot, &NotificationDot::SetActive, false);
    // A check can put the dot out but does not light it. If possibilities are left after the
    // player has looked at them, the dot therefore stays dark until new_merges_available comes
    // again.
    merging.OnChecked.Add(&dot, [&merging, &dot] {
        if (merging.current_merge_possibilities().empty())
            dot.SetActive(false);
    });
}

void AddMergeManager(Garden& garden) {
    auto& merging = AddSelector<MergeManager>(garden, "Merging", mode_merge, flora_picked_for_merge);
    merging._allow_auto_select = false;
    merging._show_selection_panel = show_merge_selection;
    merging._selection_started = merge_selection_started;
    merging._new_selection_available = new_merges_available;
    merging._merge_glow = &kGlow;
    merging._flora = all_flora;
    merging._es_grid_generated = es_map;
    // A second way into the same selection, for plants that are not tapped; it plays no tap sound.
    When(add_flora_to_merge_selection, merging,
         static_cast<void (FloraSelector::*)(const Payload&)>(&FloraSelector::AddToSelection));
    AddMergeButton(garden.hud, merging);
}

void AddConsumption(Garden& garden) {
    auto& giving =
        AddSelector<FloraConsumptionManager>(garden, "Giving up plants", mode_consume, flora_picked_for_consumption);
    giving._show_selection_panel = show_consumption_selection;
    giving._selection_started = consumption_selection_started;
    giving._flora_to_consume = flora_selected_for_consumption;
    // Both selectors share one glow template, so a change to kGlow shows in merging and in giving
    // up plants.
    giving._selection_glow = &kGlow;
    When(set_consumption_requirements_and_show, giving, &FloraConsumptionManager::SetConsumptionRequirementsAndShow);
    When(selection_completed_data, giving.object()).Then(*Assets::Get<Sound>("sound_merge"), &Sound::Play);
}

}  // namespace

void AddMerging(Garden& garden) {
    AddMergeManager(garden);
    AddConsumption(garden);
}

// One plant in the garden. It gives light, ripens by giving, runs dry and is tended, until it is merged or dug up. A
// wild one only stands there, until the player has it looked at, or pulled if it is a weed.
#pragma once

#include <string>
#include <vector>

#include "engine/core/date_time.h"
#include "engine/scene/routine.h"
#include "workers/interactable_object.h"

class FloraData;
class FloraDataGeneric;
class FloraModelController;
class FloraResourceController;
class GameEventData;
class LineRendererHighlightManager;
class MergeRecipe;
class MinigameController;
class ParticleEffectDataTemplate;
class RisingTextDisplay;
class SkinController;
class Sound;
class TilledPlotController;
class UserDataWorldContainer;
struct FloraSaveData;
struct ResourceData;

// What a plant would give in a stretch of time.
struct FloraYield {
    float value = 0;
    int cycles = 0;
};

class FloraController : public InteractableObject {
public:
    // What the player sees and hears of a moment in its life. Those that NEEDS doesn't name may be none.
    struct Flourish {
        ParticleEffectDataTemplate* effect = nullptr;
        Sound* sound = nullptr;
    };

    Ref<FloraResourceController> flora_resource_controller;
    UserDataWorldContainer* _user_data_world_container = nullptr;
    Ref<RisingTextDisplay> _rising_text_display;
    Ref<SceneObject> _scene_object_flora_depleted;  // shown while it is dry
    Ref<SceneObject> _scene_object_flora_removal;   // shown over a weed that waits for a worker
    FloraDataGeneric* _generic = nullptr;
    Ref<SkinController> _skin_controller;
    float _tend_cost = 1;  // a worker's stamina
    Flourish _on_appearing, _on_ripening, _on_tending, _on_moving, _on_digging_up;
    GameEventData* _return_all_particle_effects = nullptr;
    LineRendererHighlightManager* _line_renderer_highlight_manager = nullptr;
    NEEDS(interaction_collider, _return_all_particle_effects, _line_renderer_highlight_manager,
          flora_resource_controller, _user_data_world_container, _rising_text_display, _scene_object_flora_depleted,
          _scene_object_flora_removal, _generic, _skin_controller, _on_digging_up.effect, _on_digging_up.sound);

    FloraData* flora_data = nullptr;
    bool is_producing = false;
    bool is_merging = false;
    bool is_tending = false;
    bool is_removing = false;  // still listed while it hops away, but of no use to anybody
    bool is_wild = false;
    bool ready_to_discover = false;  // the player has marked the wild plant
    Action<> on_remove;
    // Its way of producing keeps these.
    Routine production_routine;
    std::vector<ParticleEffectDataTemplate*> production_particle_effect_data_templates;
    // A minigame on the plant keeps these.
    bool ignore_standard_input = false;
    Ref<MinigameController> minigame_controller;

    // --- Coming into the garden
    using InteractableObject::Setup;
    void Setup(FloraData* kind, Callback<FloraController*> action_to_return, bool wild,
               Callback<> action_on_status_changed, bool is_loading);
    void Load(const std::string& name, const FloraSaveData& flora_save_data, MergeRecipe* recipe_currently_merging_to);
    void PopInAnimation(Callback<> on_complete);
    void Save();
    std::string GetSaveKey() const { return name(); }
    // Its object serves one plant after another. This tells them apart: it changes whenever one leaves.
    int generation() const { return _generation; }

    // --- Giving and ripening
    // A moment later, so that neighbours don't give in step.
    void StartProductionWithOffset();
    void StartProduction();
    void StopProduction();
    // One production, paid after so many seconds.
    void AddResource(float value, float duration);
    bool IsMature() const;
    float MaturityPct() const { return GetMaturityProgress(0); }
    float GetMaturityProgress(int production_cycles) const;
    bool WouldReachMaturity(int production_cycles) const;
    // Without unlimited production it stops where it would run dry.
    FloraYield GetMaturityWithTime(float seconds, bool unlimited_production) const;
    void HandleMaturityWithCycles(int production_cycles);
    void ForceMature();

    // --- Thirst
    float EnergyPct() const;
    void CheckForDepletion();
    void HandleTendTap();
    void StartTend();
    void FinishTend();
    void ForceTend() { FinishTend(); }
    // Without a word to anybody.
    void StopTending();

    // --- As a worker's job
    using InteractableObject::Interact;
    float GetPriority() const override;
    void Interact(const Completion& action_on_complete) override;
    bool IsInteractable() const override;
    AnimationIndex* GetAnimationIndex() const override;
    float GetInteractTime() const override;
    float GetAnimationSpeed() const override;
    float Cost() const override;

    // --- Wild plants and weeds. A time below 0: no minigame was running.
    void QueueWildFloraForInteraction(bool loading, float existing_time_on_minigame);
    void DetermineFloraRemovalMethod(bool loading, float existing_time_on_minigame);
    void SpawnWeedMinigame(float existing_time_remaining);
    float LoadMinigame() const;
    // Whether workers notice it.
    void TurnOffInteractions();
    void SetObjectAsInteractable();
    void PlayInteractionAnimation();
    void HandleWildFloraInteraction();
    void RemoveWeed(float loot_modifier);
    void RemoveWeed(Vec3 direction, float loot_modifier);
    // A count of 0 leaves the count to its rank.
    void SpawnLoot(int count, bool is_guaranteed);
    void HandleDiscovered(FloraData* new_flora_data);

    // --- Merging
    // It is an ingredient, and about to be removed.
    void PrepareForMerge();
    // It carries the merge, and becomes the outcome after the delay. False when its kind has no part in the recipe.
    bool Upgrade(MergeRecipe* recipe, float delay);
    void FinalizeUpgrade(MergeRecipe* recipe);
    void LoadMerge(MergeRecipe* recipe_currently_merging_to);

    // --- Leaving
    // To another cell, which the board has given to it.
    void MoveTo(Vec3 position);
    // By the player's hand: it is gone at once, and the soil flies.
    void DigUp();
    void Remove(bool animate_removal);
    // Flung away from this direction.
    void Remove(Vec3 direction);
    void RemoveFromSaveData();
    void StopRoutines();

    // --- Its looks
    SkinController* skin_controller() const;
    // What only pleases the eye is left out while it is not.
    bool IsInSight() const;
    Vec3 GetVisualScale() const;
    void PopVisual(float duration);
    void UpdateVisuals();
    // After its skin has been changed.
    void UpdateVisualSceneObject();
    void UpdateTilledPlotVisual(bool animate);
    void UpdateModel();
    void CheckSetMaterialBlackout();
    void SetDepletedParticleSystem(bool active, bool force);
    void ScaleDepletedParticleSystem();

private:
    ResourceData& record() const;
    void Play(const Flourish& flourish);
    void ShowGain(float base, float bonus, float delay);
    void FindTilledPlot();
    void ReturnTilledPlot();
    void CheckForMaturityReached();
    void MaturityReached();
    Routine Tend();
    void SetTag(const char* tag);
    void PayForKnownPlant();
    void GiveUpWeed(float loot_modifier);
    Routine UpgradeAfterDelay(MergeRecipe* recipe, float delay);
    // False when it is leaving already.
    bool BeginRemoval();
    void CompleteRemovalActions();

    Callback<FloraController*> _action_to_return;
    Callback<> _action_on_status_changed;
    MergeRecipe* _recipe_currently_merging_to = nullptr;
    DateTime _time_merge_finished = DateTime::kMax;
    Routine _tend_routine;
    Ref<FloraModelController> _flora_model_controller;
    Ref<TilledPlotController> _tilled_plot;  // until it is ripe
    bool _is_depleted = false;
    bool _is_leaving = false;
    int _generation = 0;
};

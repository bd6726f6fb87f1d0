// What plots, seeds and plants that wait to be planted have in common: the player orders them, may think better of it,
// and a worker carries them out.
#pragma once

#include <string>

#include "input/tap_routing.h"
#include "workers/interactable_object.h"

class FillImageUI;
class GameEvent;
class GameEventData;
class ItemUseType;
class LineRendererHighlightManager;
class ParticleEffectDataTemplate;
class SharedInventorySpace;
class Sound;
class TilledPlotController;
class UserDataWorldContainer;

class SoilJob : public InteractableObject {
public:
    UserDataWorldContainer* _user_data_world_container = nullptr;
    LineRendererHighlightManager* _line_renderer_highlight_manager = nullptr;
    GameEvent* _new_interactable_object = nullptr;
    NEEDS(interaction_collider, animation_index, _user_data_world_container, _line_renderer_highlight_manager,
          _new_interactable_object);

    bool IsInteractable() const override { return _interactable; }
    std::string GetSaveKey() const { return name(); }
    void HighlightSelectedStatus(bool selected);
    // Opens the ring with the undo tools of this family, for as long as no worker has begun.
    void OfferUndo(ItemUseType* undo_use_type, const InteractionModeAction& action);

protected:
    // It is new, or fresh from its pool.
    void Arrive();
    // Its object may stay awake for a moment, but is no longer saved, tapped or worked on.
    void Leave();
    bool has_left() const { return _has_left; }
    void OfferToWorkers();
    // Also one who is still on his way.
    void ReleaseWorker();

    bool _interactable = false;

private:
    bool _has_left = false;
};

// An item out of the bag that lies on a plot until a worker puts it into the ground.
class Planting : public SoilJob {
public:
    GameEventData* _spawn_flora = nullptr;
    ParticleEffectDataTemplate* _effect_npc_plant = nullptr;
    Sound* _planting_sound = nullptr;  // may be none
    SharedInventorySpace* _shared_is_player = nullptr;
    Ref<FillImageUI> _fill_image_ui;  // may be none
    NEEDS(_spawn_flora, _effect_npc_plant, _shared_is_player);

    TilledPlotController* tilled_plot() const;
    // It is a job while its plot is tilled, until the work begins.
    void UpdatePlotStatus();

protected:
    // It arrives. The plot may be none.
    void LieOn(TilledPlotController* plot);
    void LeavePlot();
    // False when there is nothing to do, and the worker has been sent away.
    bool BeginPlanting(const Completion& action_on_complete);

    bool _has_begun = false;

private:
    Ref<TilledPlotController> _tilled_plot;
};

// A tap handler that outlines what was tapped.
template <class Job>
class SoilJobInteractionManager : public SceneObjectInteractionManager<Job> {
public:
    void HandleObjectDeselected() override {
        if (Ref<Job> selected = std::exchange(_controller, nullptr))
            selected->HighlightSelectedStatus(false);
    }

protected:
    void Select(Job& job) {
        _controller = job;
        job.HighlightSelectedStatus(true);
    }

private:
    Ref<Job> _controller;
};

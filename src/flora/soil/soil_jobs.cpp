/*
 * Holds the steps that jobs on the soil share: arriving, being offered to workers, being begun and
 * leaving. Planting ties such a job to a plot and lets the plot's state decide whether it is on
 * offer. LieOn has to come first, since it clears the flags that a former life of the object left
 * set; LeavePlot ends the tie.
 */
#include "flora/soil/soil_jobs.h"

#include "audio/sound.h"
#include "effects/particle_effects.h"
#include "engine/core/log.h"
#include "engine/physics/collider.h"
#include "flora/soil/plots.h"
#include "framework/event_channels.h"
#include "input/outlines.h"
#include "inventory/inventory_requests.h"
#include "ui/widgets/fill_bars.h"

void SoilJob::HighlightSelectedStatus(bool selected) {
    if (selected)
        _line_renderer_highlight_manager->SetHighlight(object(), *interaction_collider,
                                                       HighlightState::NeutralSelection, true);
    else
        _line_renderer_highlight_manager->TurnOffHighlight(object());
}

void SoilJob::OfferUndo(ItemUseType* undo_use_type, const InteractionModeAction& action) {
    InventoryContextualItem offer(undo_use_type, object(), true);
    // Asked again when the undo is used, as a worker may have begun or the job may be gone since
    // the tap.
    offer.can_use = [job = Ref<SoilJob>(this)] { return job && job->IsInteractable(); };
    action.game_event_data->Raise(name(), offer);
}

void SoilJob::Arrive() {
    InteractableObject::Setup();
    _has_left = false;
    _interactable = false;
    SetColliderActive(true);
}

void SoilJob::Leave() {
    _has_left = true;
    _interactable = false;
    SetColliderActive(false);
    HighlightSelectedStatus(false);
}

void SoilJob::OfferToWorkers() {
    // Set before the event, so a listener that reacts at once finds the job open.
    _interactable = true;
    _new_interactable_object->Raise(name());
}

void SoilJob::ReleaseWorker() {
    CompleteAction();
    Untarget();
}

TilledPlotController* Planting::tilled_plot() const {
    return _tilled_plot;
}

// The plot calls UpdatePlotStatus from now on, but the first look is taken here. A null plot is
// allowed.
void Planting::LieOn(TilledPlotController* plot) {
    Arrive();
    _has_begun = false;
    if (_fill_image_ui)
        _fill_image_ui->Setup(0, 1);
    _tilled_plot = plot;
    if (plot)
        plot->RegisterObject(&object(), {this, &Planting::UpdatePlotStatus});
    UpdatePlotStatus();
}

void Planting::UpdatePlotStatus() {
    // Without a plot it could otherwise neither be planted nor taken back.
    if (_has_begun || has_left() || (_tilled_plot && !_tilled_plot->tilled()))
        _interactable = false;
    else if (!_interactable)
        OfferToWorkers();
}

void Planting::LeavePlot() {
    // Emptied before the plot is told, so a second call does nothing. Object and callback are the
    // pair that LieOn registered.
    if (Ref<TilledPlotController> plot = std::exchange(_tilled_plot, nullptr))
        plot->UnRegisterObject(&object(), {this, &Planting::UpdatePlotStatus});
}

// When this returns false, the completion has already been called and the caller must simply stop.
// Otherwise it is kept for CompleteAction.
bool Planting::BeginPlanting(const Completion& action_on_complete) {
    if (!object().awake()) {
        Log::Warning(name() + " Not active", this);
        action_on_complete(this, true);
        return false;
    }
    if (_has_begun || has_left()) {
        action_on_complete(this, false);
        return false;
    }
    SetCompleteAction(action_on_complete);
    // Turns away a second worker and keeps the plot from offering the job again.
    _has_begun = true;
    _interactable = false;
    _effect_npc_plant->SpawnParticleEffect(&object());
    if (_planting_sound)
        _planting_sound->Play();
    return true;
}

// How a plant leaves its cell: it merges, is moved, or is taken out.
#include "audio/sound.h"
#include "effects/particle_effects.h"
#include "flora/kinds/catalogue.h"
#include "flora/merging/recipes.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_requests.h"
#include "framework/routines.h"
#include "input/outlines.h"
#include "persistence/save_containers.h"
#include "worlds/skins.h"

namespace {

// With 61 seconds left a loaded merge ends at once; with 60 it still waits them out.
constexpr double kLongestBelievableMerge = 60;  // seconds

}  // namespace

void FloraController::PrepareForMerge() {
    StopAllRoutines();
    StopTending();
    _recipe_currently_merging_to = nullptr;
    is_merging = true;
    CompleteAction();
}

// False leaves the plant untouched, since the tests come before any change. A plant that is
// already leaving can no longer begin a merge.
bool FloraController::Upgrade(MergeRecipe* recipe, float delay) {
    if (!recipe || !flora_data->CanFullfillRecipe(recipe) || _is_leaving)
        return false;
    // Has to come before the lines below: it clears the recipe and stops all routines, so later it
    // would undo what they set.
    PrepareForMerge();
    StopProduction();
    _recipe_currently_merging_to = recipe;
    _time_merge_finished = Clock::UtcNow().AddSeconds(double(delay));
    StartRoutine(UpgradeAfterDelay(recipe, delay));
    return true;
}

Routine FloraController::UpgradeAfterDelay(MergeRecipe* recipe, float delay) {
    _generic->merge_sound->Play();
    co_await Yielders::Get(delay);
    FinalizeUpgrade(recipe);
}

void FloraController::FinalizeUpgrade(MergeRecipe* recipe) {
    FloraData* outcome = recipe->outcome;
    if (!outcome->Discovered())
        HandleDiscovered(outcome);
    SpawnLoot(0, false);
    int& num_merged = _user_data_world_container->data->flora_analytics.GetAndSaveDefault(outcome->key).num_merged;
    num_merged = ToInt(num_merged + 1.0);
    // Last, because FloraManager::SpawnFloraDataMergedVector3 answers by removing this plant,
    // which may be back in the pool before Raise returns.
    _generic->spawn_flora_merged->Raise(name(), MergedFloraRequest{this, outcome, object().position()});
}

void FloraController::LoadMerge(MergeRecipe* recipe_currently_merging_to) {
    if (_time_merge_finished == DateTime::kMax)
        return;
    // The time is taken out first, so a refused Upgrade leaves none behind, while an accepted one
    // sets its own. A merge that ended 10 seconds ago gives -10, which becomes a delay of 0 below.
    double seconds = (std::exchange(_time_merge_finished, DateTime::kMax) - Clock::UtcNow()).TotalSeconds();
    if (seconds > kLongestBelievableMerge) {
        Log::Warning(Format("The merge of {0} ({1}) ends in the future; it ends now", name(), flora_data), this);
        seconds = 0;
    }
    if (!Upgrade(recipe_currently_merging_to, float(std::max(seconds, 0.0))))
        Log::Warning(Format("{0} ({1}) was saved in a merge that it has no recipe for", name(), flora_data), this);
}

void FloraController::MoveTo(Vec3 position) {
    Untarget();  // a worker would water the empty cell
    ReturnTilledPlot();
    object().SetPosition(position);
    Play(_on_moving);
}

void FloraController::DigUp() {
    // Not on the plant, which takes its effects along.
    ParticleEffectManagerData soil(_on_digging_up.effect->template_, object().parent());
    soil.position += object().local_position();
    _on_digging_up.effect->_spawn_particle_effect->Raise(name(), soil);
    _on_digging_up.sound->Play();
    Remove(false);
}

void FloraController::Remove(bool animate_removal) {
    if (!BeginRemoval())
        return;
    if (!animate_removal)
        return CompleteRemovalActions();
    _skin_controller->AnimateRemoval({this, &FloraController::CompleteRemovalActions});
}

void FloraController::Remove(Vec3 direction) {
    if (BeginRemoval())
        _skin_controller->AnimateRemoval(direction, {this, &FloraController::CompleteRemovalActions});
}

// Guards with _is_leaving and not with is_removing, because GiveUpWeed and
// HandleWildFloraInteraction set is_removing before they call Remove; a test of that flag would
// refuse them. False means that a removal has already begun.
bool FloraController::BeginRemoval() {
    if (std::exchange(_is_leaving, true))
        return false;
    is_removing = true;
    // The pooled object lives on, so holders of the old number learn from this that their plant is
    // gone: a delayed SetFloraActive, a move in progress, an overdue merge.
    ++_generation;
    if (!is_wild)
        StopProduction();
    RemoveFromSaveData();
    StopRoutines();
    ReturnTilledPlot();
    Untarget();
    FinishTend();
    SetDepletedParticleSystem(false, false);
    return true;
}

void FloraController::RemoveFromSaveData() {
    _generic->_user_data_world_container->data->flora.Remove(GetSaveKey());
}

void FloraController::StopRoutines() {
    _skin_controller->StopRoutines();
    StopAllRoutines();
}

void FloraController::CompleteRemovalActions() {
    // Until it is returned the plant stays in the list that FloraManager::Save walks, so this also
    // covers a record written during the animation.
    RemoveFromSaveData();
    CompleteAction();
    is_removing = false;
    std::exchange(on_remove, {}).Run();
    _skin_controller->ReturnSkin();
    // Or the next plant of this object would show them.
    _return_all_particle_effects->Raise(name(), &object());
    _line_renderer_highlight_manager->TurnOffHighlight(object());
    // Nothing may touch the plant after this, as it goes back to the pool.
    // FloraManager::ReturnFlora still reads is_wild and flora_data, so they must not be cleared
    // before.
    _action_to_return(this);
}

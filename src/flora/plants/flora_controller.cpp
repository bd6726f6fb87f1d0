// A planted plant's days. Its wild kin and its end stand in files of their own.
#include "flora/plants/flora_controller.h"

#include "audio/sound.h"
#include "economy/currency.h"
#include "engine/core/random.h"
#include "engine/render/camera.h"
#include "flora/kinds/catalogue.h"
#include "flora/kinds/flora_models.h"
#include "flora/merging/recipes.h"
#include "flora/plants/production.h"
#include "flora/plants/resources.h"
#include "flora/soil/plots.h"
#include "framework/number_display.h"
#include "framework/routines.h"
#include "ui/messages/rising_texts.h"
#include "ui/view/cameras.h"
#include "worlds/skins.h"
#include "worlds/talents.h"

namespace {

constexpr int kMostCyclesAway = 999;
constexpr float kTendSeconds = 10;
constexpr int kMostTendSteps = 20;

// A currency without a maximum is never full.
bool IsFull(const Currency& jars) {
    return jars.has_max_value && jars.Value >= jars.max_value();
}

}  // namespace

// --- Coming into the garden

void FloraController::Setup(FloraData* kind, Callback<FloraController*> action_to_return, bool wild,
                            Callback<> action_on_status_changed, bool) {
    InteractableObject::Setup();
    flora_data = kind;
    _action_to_return = std::move(action_to_return);
    _action_on_status_changed = std::move(action_on_status_changed);
    is_wild = wild;
    // The object still carries the flags of the plant it served before. is_tending is left out on
    // purpose: StopTending below needs its old value to know whether a routine has to be stopped.
    ready_to_discover = is_producing = is_merging = is_removing = ignore_standard_input = _is_leaving = false;
    minigame_controller = nullptr;
    _recipe_currently_merging_to = nullptr;
    _time_merge_finished = DateTime::kMax;
    // Must come before the visuals are updated, since size and model are read from this record.
    flora_resource_controller->Setup({}, kind->times_to_produce_before_tending, kind->flora_type);

    _skin_controller->Load(kind->GetSkinManager(), kind->start_scale());
    UpdateVisualSceneObject();
    // Forced, because _is_depleted still tells of the previous plant and an unchanged value would
    // otherwise be skipped.
    SetDepletedParticleSystem(false, true);
    _scene_object_flora_removal->SetActive(false);
    StopTending();

    if (!is_wild) {
        SetObjectAsInteractable();  // its object may have served a wild one
        FindTilledPlot();
        return;
    }
    TurnOffInteractions();
    if (kind->is_weed())
        _generic->weed_interaction->Raise(name(), "spawned");
    else
        _generic->effect_flora_wild->SpawnParticleEffect(&object());
}

void FloraController::FindTilledPlot() {
    _tilled_plot = TilledPlotController::Find(object().position(), _generic->tilled_plot_layer_mask);
    if (_tilled_plot)
        _tilled_plot->RegisterObject(&object());
}

void FloraController::ReturnTilledPlot() {
    // The member is emptied first, so a second call finds no plot and does nothing.
    if (TilledPlotController* plot = std::exchange(_tilled_plot, nullptr))
        plot->Return(false);
}

// Expects Setup to have run, as it needs flora_data. A plant saved as ripe doesn't pass through
// MaturityReached here, so its ripening isn't announced a second time.
void FloraController::Load(const std::string& name, const FloraSaveData& flora_save_data, MergeRecipe*) {
    object().SetName(name);
    flora_resource_controller->Load(flora_save_data.resource_data);
    _time_merge_finished = flora_save_data.time_merge_finished;
    // Reads the record that has just been loaded, so it can't move further up.
    CheckForDepletion();
    is_wild = flora_save_data.is_wild;
    if (is_wild) {
        TurnOffInteractions();
        if (flora_save_data.ready_to_discover)
            QueueWildFloraForInteraction(true, LoadMinigame());
        _skin_controller->StopRoutines();
    } else {
        StopProduction();
        flora_data->LoadDiscovered(true);
    }
    UpdateVisuals();
    if (record().matured)
        ReturnTilledPlot();  // it was saved while its plot was still sinking
}

void FloraController::PopInAnimation(Callback<> on_complete) {
    _skin_controller->PopInAnimation(GetVisualScale(), std::move(on_complete));
    if (!is_wild)
        Play(_on_appearing);
}

void FloraController::Save() {
    // Stands before the test for leaving, so that the currency is saved even when the plant itself
    // is not.
    if (flora_resource_controller->Settle())
        flora_resource_controller->resource_type->currency->HandleSave();  // its own turn may be over
    if (_is_leaving)
        return;  // or it would be back after a restart, beside what it has become
    FloraSaveData saved;
    saved.flora_data_key = flora_data->key;
    // A plant without a merge is saved with the word null as its recipe key.
    saved.recipe_currently_merging_to_key =
        _recipe_currently_merging_to ? _recipe_currently_merging_to->name() : "null";
    saved.position = object().position();
    saved.time_merge_finished = _time_merge_finished;
    saved.resource_data = record();
    saved.is_wild = is_wild;
    saved.ready_to_discover = ready_to_discover;
    _generic->_user_data_world_container->data->flora.Set(GetSaveKey(), std::move(saved));
}

ResourceData& FloraController::record() const {
    return flora_resource_controller->resource_data;
}

// --- Giving and ripening

void FloraController::StartProductionWithOffset() {
    // Without an interval there is nothing to work the delay out from, and the kind isn't started
    // here.
    if (flora_data->production_intervals.empty())
        return;
    // With a longest first interval of 20 the draw lies between 0 and 100, and the delay between 0
    // and 10, in whole numbers.
    const float delay = RoundHalfEven(Random::Range(0.0f, 5 * flora_data->production_intervals[0].max) / 10);
    RoutineHelpers::DoAfterDelay(this, delay, [this] { StartProduction(); });
}

void FloraController::StartProduction() {
    if (BaseFloraProductionType* production = flora_data->production_type())
        production->StartProduction(this);
}

void FloraController::StopProduction() {
    if (BaseFloraProductionType* production = flora_data->production_type())
        production->StopProduction(this);
}

void FloraController::AddResource(float value, float duration) {
    // An unripe plant still gains xp, so giving is of use even when the jars are full. For a ripe
    // one with full jars TryToBoost isn't even called.
    const bool is_of_use = !IsMature() || !IsFull(*flora_resource_controller->resource_type->currency);
    const bool is_rested = is_of_use && _generic->TryToBoost(value);
    // Credited whatever the yield comes to. If it rounds to 0 below, the production has still been
    // counted, and only the text and the check for ripeness are left out.
    record().AddXPAndIncrementTimesProduced(flora_data->GetAdjustedXPPerProduction() *
                                            (is_rested ? _generic->rested_xp_maturity_boost_rate() : 1));

    const TalentData* talent = _generic->lumen_talent_data;
    const float boost = _generic->lumen_production_boost->Value() * (talent ? talent->GetBonus() : 1);
    // Only the base is rounded, with halves going to the even number. A value of 5 with a boost of
    // 1.5 makes 7.5 and so 8; a rested rate of 1.5 then adds a bonus of 8 * 0.5 = 4, and 12 are
    // paid.
    const float base = RoundHalfEven(value * boost);
    const float bonus = is_rested ? base * (_generic->rested_xp_production_boost_rate() - 1) : 0;
    flora_resource_controller->Add(base + bonus, duration);
    CheckForDepletion();
    if (base <= 0)
        return;
    ShowGain(base, bonus, duration);
    CheckForMaturityReached();
}

void FloraController::ShowGain(float base, float bonus, float delay) {
    if (!IsInSight())
        return;
    const std::string icon = flora_resource_controller->resource_type->currency->type->sprite_string();
    // The inner callback copies its text because it runs after ShowGain has returned. The outer
    // one may hold references, as it is only called right here.
    auto show = [&](float amount, float after, bool is_bonus) {
        const std::string text = "+" + DisplayNumberConverter::ConvertNumber(double(amount), 10) + " " + icon;
        RoutineHelpers::DoAfterDelay(_rising_text_display, after,
                                     [=, this] { _rising_text_display->ShowValue(text, false, is_bonus); });
    };
    // The bonus follows one second after the base, so the two texts don't start together.
    show(base, delay, false);
    if (bonus > 0)
        show(bonus, delay + 1, true);
}

// Goes by xp alone, while record().matured tells that the ripening has been carried out. Between
// the two lies the moment in which CheckForMaturityReached acts. It also answers false before a
// kind is set, which GetMaturityProgress can't do.
bool FloraController::IsMature() const {
    return flora_data && flora_resource_controller && record().xp >= flora_data->maturity_xp();
}

// With 30 xp, 10 for each production and 100 needed, 3 cycles give 0.6, 7 give 1, and 9 are held
// at 1 as well. The xp needed must be above 0.
float FloraController::GetMaturityProgress(int production_cycles) const {
    const float xp = record().xp + float(production_cycles) * flora_data->GetAdjustedXPPerProduction();
    return std::min(xp / flora_data->maturity_xp(), 1.0f);
}

// False for a plant that is ripe already, so it answers only whether these cycles would make the
// difference.
bool FloraController::WouldReachMaturity(int production_cycles) const {
    return !IsMature() && GetMaturityProgress(production_cycles) >= 1;
}

// Only works out the yield and credits nothing; HandleMaturityWithCycles is what enters cycles in
// the record. A wild plant yields 0 in 0 cycles.
FloraYield FloraController::GetMaturityWithTime(float seconds, bool unlimited_production) const {
    if (is_wild)
        return {};
    const BaseFloraProductionType* production = flora_data->production_type();
    if (!production) {
        Log::Warning(name() + " " + flora_data->key + " has no production type", this);
        return {};
    }
    // Even unlimited production is held to 999 cycles for one stretch of time.
    const int most_cycles = unlimited_production ? kMostCyclesAway : flora_resource_controller->times_left_to_produce();
    const ProductionTotals totals = production->Produce(flora_data, seconds, most_cycles);
    return {totals.value, int(totals.cycles)};
}

// Enters many productions at once, without the rested boost of AddResource. It pays no currency
// and shows no text.
void FloraController::HandleMaturityWithCycles(int production_cycles) {
    record().AddXPAndIncrementTimesProduced(float(production_cycles) * flora_data->GetAdjustedXPPerProduction(),
                                            production_cycles);
    CheckForMaturityReached();
    CheckForDepletion();
}

// Sets the xp to exactly what ripeness needs and counts one production. It goes straight to
// MaturityReached, so the ripening is announced even if the plant was ripe before.
void FloraController::ForceMature() {
    record().IncrementTimesProduced();
    record().xp = flora_data->maturity_xp();
    MaturityReached();
}

// An unripe plant only has its looks brought up to date. One that has just got there ripens, and
// the matured flag keeps later productions from announcing it again.
void FloraController::CheckForMaturityReached() {
    if (!IsMature())
        UpdateVisuals();
    else if (!record().matured)
        MaturityReached();
}

void FloraController::MaturityReached() {
    // Set first, because UpdateModel shows the model of a planted plant only once this is true.
    record().matured = true;
    UpdateVisuals();
    // After the visuals, so the plot is still held when it is given the full percentage.
    ReturnTilledPlot();
    Play(_on_ripening);
    _action_on_status_changed();
    _generic->flora_matured->Raise(name());
    _generic->flora_matured_string->Raise(name(), flora_data->key);
}

// --- Thirst

float FloraController::EnergyPct() const {
    return flora_resource_controller->energy_pct();
}

void FloraController::CheckForDepletion() {
    const bool is_dry = flora_resource_controller->can_npc_tend();
    // A plant that stays dry only has its effect resized. Going through SetDepletedParticleSystem
    // would change nothing, since that skips an unchanged state.
    if (_is_depleted && is_dry)
        ScaleDepletedParticleSystem();
    else
        SetDepletedParticleSystem(is_dry, false);
}

void FloraController::SetDepletedParticleSystem(bool active, bool force) {
    // Keeps flora_depleted to the moment the plant turns dry, rather than raising it at each
    // check.
    if (!force && active == _is_depleted)
        return;
    _is_depleted = active;
    if (active) {
        _generic->flora_depleted->Raise(name());
        ScaleDepletedParticleSystem();
        _scene_object_flora_depleted->Turn({0, 1, 0}, Random::Range(-180.0f, 180.0f));
    }
    _scene_object_flora_depleted->SetActive(active);
}

void FloraController::ScaleDepletedParticleSystem() {
    // The fourth power keeps the effect tiny until the plant is nearly dry: at half energy the
    // size is 0.06, at a tenth 0.66, and at none 1. At full energy it would be 0, and the last
    // scale is left as it is.
    if (const float size = std::pow(1 - EnergyPct(), 4.0f); size > 0)
        _scene_object_flora_depleted->SetLocalScale({size, 1.2f * size, size});
}

void FloraController::HandleTendTap() {
    if (!is_wild && !is_merging && !is_removing && flora_resource_controller->can_tend())
        StartTend();
}

void FloraController::StartTend() {
    // The flag goes up before the routine starts, since FinishTend does nothing without it. A
    // second start while one is running is ignored.
    if (!std::exchange(is_tending, true))
        _tend_routine = StartRoutine(Tend());
}

Routine FloraController::Tend() {
    flora_resource_controller->PrepareForTend();
    const int times = flora_resource_controller->TimesToTend();
    // Spreads the tending over at most 20 steps, rounding each up so that none is lost: 50 times
    // become 20 steps of 3, and 7 become 7 steps of 1. With 0 times there is still one step, which
    // tends nothing but takes the full time.
    const int steps = std::clamp(times, 1, kMostTendSteps), times_each_step = (times + steps - 1) / steps;
    _generic->effect_flora_tending->SpawnParticleEffect(&object());
    Play(_on_tending);
    for (int step = 0; step < steps; ++step) {
        co_await Yielders::Get(kTendSeconds / float(steps));
        flora_resource_controller->TendTimes(times_each_step);
        // Resizes only, so the effect shrinks from step to step and is not switched off before
        // FinishTend.
        ScaleDepletedParticleSystem();
    }
    FinishTend();
}

// Reached at the end of Tend or early through ForceTend. Whichever comes second finds is_tending
// down and does nothing.
void FloraController::FinishTend() {
    if (!is_tending)
        return;
    StopTending();
    // Switched off before the check below, so a plant that is dry again counts as newly dry and
    // raises flora_depleted once more.
    SetDepletedParticleSystem(false, false);
    // A leaving plant must not start producing again, but its tending is still announced.
    if (!_is_leaving) {
        CheckForDepletion();  // time away may have dried it anew meanwhile
        StartProduction();
    }
    _generic->flora_tended_string->Raise(name(), flora_data->key);
    _generic->flora_tended->Raise(name());
}

void FloraController::StopTending() {
    if (!std::exchange(is_tending, false))
        return;
    std::exchange(_tend_routine, {}).Stop();
    _generic->effect_flora_tending->ReturnParticleEffect(&object(), true);
}

// --- As a worker's job

float FloraController::GetPriority() const {
    return is_wild ? 30 : 5;
}

bool FloraController::IsInteractable() const {
    if (is_removing)
        return false;
    // A wild plant waits for the player's mark. A planted one must be dry, with nobody tending it
    // and no merge under way.
    return is_wild ? ready_to_discover : flora_resource_controller->can_npc_tend() && !is_tending && !is_merging;
}

void FloraController::Interact(const Completion& action_on_complete) {
    // Has to be set first, because the early way out below already completes the action.
    SetCompleteAction(action_on_complete);
    // The plant may have been tended, merged or removed since the job was given out. The job then
    // ends at once.
    if (!object().awake() || !IsInteractable())
        return CompleteAction();
    const float seconds = GetInteractTime();
    if (is_wild) {
        RoutineHelpers::DoAfterDelay(this, seconds / 2, [this] { PlayInteractionAnimation(); });
        FinishInteractionAfterDuration({this, &FloraController::HandleWildFloraInteraction}, seconds);
    } else {
        // Tending runs on its own clock of ten seconds. The worker is done after the interaction
        // time, whether or not Tend has finished by then.
        StartTend();
        FinishInteractionAfterDuration({this, &FloraController::CompleteAction}, seconds);
    }
}

AnimationIndex* FloraController::GetAnimationIndex() const {
    if (!is_wild)
        return _generic->animation_index_tend;
    return flora_data->is_weed() ? _generic->animation_index_shovel : _generic->animation_index_discover;
}

// Splits into planted, weed and other wild plants just as GetAnimationIndex does. A change to one
// has to be matched in the other, or the time belongs to a different animation.
float FloraController::GetInteractTime() const {
    if (!is_wild)
        return InteractTimeFor(flora_data->time_to_tend());
    return InteractTimeFor(flora_data->is_weed() ? flora_data->time_shovel() : flora_data->time_discover());
}

float FloraController::GetAnimationSpeed() const {
    return AnimationSpeedToFit();
}

float FloraController::Cost() const {
    // A wild plant costs half its rank, so rank 4 takes 2.
    return is_wild ? float(flora_data->rank_value()) * 0.5f : _tend_cost;
}

// --- Its looks

SkinController* FloraController::skin_controller() const {
    return _skin_controller;
}

bool FloraController::IsInSight() const {
    constexpr float kReach = 0.6f;  // from the middle of the screen: a little beyond its edge
    const Camera* camera = CameraController::Main();
    // Without a camera it counts as seen, so effects are played rather than lost.
    if (!camera)
        return true;
    // Looks at a point 1 above the plant's position. The screen runs from 0 to 1 with its middle
    // at 0.5, so a reach of 0.6 accepts anything between -0.1 and 1.1; z above 0 means in front of
    // the camera.
    const Vec3 seen = camera->WorldToView(object().position() + Vec3(0, 1, 0));
    return seen.z > 0 && std::abs(seen.x - 0.5f) < kReach && std::abs(seen.y - 0.5f) < kReach;
}

void FloraController::Play(const Flourish& flourish) {
    if (!object().awake() || !IsInSight())
        return;
    if (flourish.effect)
        flourish.effect->SpawnParticleEffect(&object());
    if (flourish.sound)
        flourish.sound->Play();
}

Vec3 FloraController::GetVisualScale() const {
    // Grows in step with ripeness: from a start of 0.2 to a full scale of 1, a half ripe plant
    // stands at 0.6. Wild plants and weeds have their full size from the beginning.
    return glm::mix(flora_data->start_scale(), flora_data->scale(),
                    is_wild || flora_data->is_weed() ? 1 : MaturityPct());
}

void FloraController::PopVisual(float duration) {
    if (IsInSight())
        _skin_controller->PopVisual(duration);
}

void FloraController::UpdateVisuals() {
    _skin_controller->SetScale(GetVisualScale());
    UpdateTilledPlotVisual(false);
    UpdateModel();
}

void FloraController::UpdateVisualSceneObject() {
    SceneObject* model = _skin_controller->current_model();
    // The pointer kept so far belongs to the previous model and must be looked up anew. Without a
    // model it becomes null, which UpdateModel allows for.
    _flora_model_controller = model ? model->GetBelow<FloraModelController>(true) : nullptr;
    CheckSetMaterialBlackout();
    UpdateVisuals();
}

void FloraController::UpdateTilledPlotVisual(bool animate) {
    if (_tilled_plot)
        _tilled_plot->SetMaturityPercentage(MaturityPct(), animate);
}

void FloraController::UpdateModel() {
    // Goes by the matured flag and not by xp, so the model appears with the ripening itself.
    if (_flora_model_controller)
        _flora_model_controller->SetActive(is_wild || record().matured);
}

void FloraController::CheckSetMaterialBlackout() {
    // Weeds are never blacked out, and a planted plant isn't either, whatever its kind asks for.
    if (is_wild && !flora_data->is_weed() && flora_data->should_blackout())
        _skin_controller->SetMaterialBlackout();
}

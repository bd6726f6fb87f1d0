/*
 * Turns one plant at a time on a pedestal, under a panel of words and buttons, and pops a swelling
 * model up in the garden. A request opens the view through Switch, which changes the cameras over;
 * ShowFlora then takes a model from a pool, and CloseAfter sets the time at which it ends. In a
 * discovery the plant stands as a black silhouette until the reveal or a skip, which both end in
 * DiscoverFlora. Models and their materials are shared with the garden, so ReturnPreviousModel has
 * to restore them before a model goes back. Routines and tweens outlive the call that starts them,
 * so whatever replaces a showing stops them first.
 */
#include "flora_screens/showcase.h"

#include <cmath>

#include "effects/particle_effects.h"
#include "engine/canvas/canvas_tweens.h"
#include "engine/core/log.h"
#include "engine/core/random.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/world_tweens.h"
#include "flora/kinds/catalogue.h"
#include "flora/kinds/flora_models.h"
#include "flora_screens/showcase_request.h"
#include "flora_screens/showing.h"
#include "framework/object_pools.h"
#include "framework/routines.h"
#include "ui/texts/translations.h"
#include "ui/widgets/buttons.h"

namespace {

constexpr float kScreensaverTurn = 30;  // seconds for each plant
constexpr float kEndlessGrowth = 42;    // seconds, where the showing has no end
// A showing of 10 seconds grows for 7 and leaves the plant full-grown for the other 3.
constexpr float kGrowingPart = 0.7f;    // of a showing that has one
constexpr float kTapTextFade = 2;

// The list must hold at least one kind; both callers check that first.
FloraData* AnyOf(const std::vector<FloraData*>& kinds) {
    return kinds[size_t(Random::Range(0, int(kinds.size())))];
}

}  // namespace

// --- The words and buttons

void FloraRotationAnimationPanel::Started() {
    SetActive(false);
    SetClick(*_close_button, this, &FloraRotationAnimationPanel::HandleCloseButton);
    SetClick(*_discover_button, this, &FloraRotationAnimationPanel::HandleDiscoverButton);
    SetClick(*_skip_button, this, &FloraRotationAnimationPanel::HandleSkipButton);
    Showing::Text(_tap_text, "- " + _td_tap->text + " -", _td_tap);
}

// The reset comes with opening as well as closing, so a lock or an additional text has to be set
// after this call, or it is lost.
void FloraRotationAnimationPanel::SetActive(bool active) {
    ResetDefaults();
    _canvas_group_controller->SetActive(active);
}

void FloraRotationAnimationPanel::ResetDefaults() {
    SetLocked(false);
    ShowAdditionalText(nullptr);
}

void FloraRotationAnimationPanel::ShowAdditionalText(const TranslationData* text) {
    _additional_text_section->SetActive(text != nullptr);
    Showing::Text(_additional_text, TextOr(text), text);
}

// An earlier fade is killed first, or two of them would pull at the same alpha.
void FloraRotationAnimationPanel::SetTapTextActive(bool active, float delay) {
    Tweens::KillAllOf(_tap_text->object());
    Tweens::Alpha(*_tap_text, active ? 1 : 0, double(delay));
}

void FloraRotationAnimationPanel::UpdateContent(const FloraData* flora_data) {
    const FloraType& type = *flora_data->flora_type;
    Showing::Text(_title, type.GetName(), _td_tap);
    Showing::Text(_subtitle, type.GetNameMystery(), _td_tap);
    Showing::Text(_body, type.translated_description(), _td_tap);
}

// The lock holds back this button alone. When the time is up, HandlePlayerTappedClose is called
// directly, so a locked showing still ends by itself.
void FloraRotationAnimationPanel::HandleCloseButton() {
    if (!_is_locked)
        on_close_tapped();
}

// The button goes before anybody is told, so that a second tap can't start the reveal again.
void FloraRotationAnimationPanel::HandleDiscoverButton() {
    SetDiscoverButtonActive(false);
    on_discover_tapped();
}

// --- In the garden's place

bool ViewInPlaceOfGarden::Switch(bool active) {
    // Stores the new state and compares it with the old one in a single step; a repeated call ends
    // here and raises no event twice.
    if (std::exchange(_is_active, active) == active)
        return false;
    // Ends the loop of plants and the closing timer, which would otherwise go on behind a closed
    // view.
    if (!active)
        StopAllRoutines();
    (active ? _camera_set_culling_restricted : _camera_set_culling_default)->Raise(name());
    _camera->SetActive(active);
    return true;
}

void ViewInPlaceOfGarden::CloseAfter(float seconds, const Callback<>& on_complete) {
    if (on_complete)
        _on_complete.Add(on_complete);
    // The timer of the earlier showing would cut this one short. An infinite time sets no new one.
    _duration_routine.Stop();
    if (std::isfinite(seconds))
        _duration_routine = RoutineHelpers::DoAfterDelay(this, seconds, [this] { HandlePlayerTappedClose(); });
}

// Those who wait come last: they may ask for the next showing.
void ViewInPlaceOfGarden::HandlePlayerTappedClose() {
    // The list is taken out before anything else happens: a listener that asks for the next
    // showing adds its own callback to a fresh list. Were they called before Close, that next
    // showing would be closed at once.
    Action<> on_complete = std::exchange(_on_complete, {});
    _flora_rotation_animation_active->SetValue(false);
    Close();
    on_complete();
}

// --- Opening and closing

void FloraRotationAnimationController::Started() {
    _panel->on_close_tapped.Add(this, &FloraRotationAnimationController::HandlePlayerTappedClose);
    _panel->on_discover_tapped.Add(this, &FloraRotationAnimationController::HandlePlayerTappedDiscover);
    _panel->on_skip_tapped.Add(this, &FloraRotationAnimationController::HandlePlayerTappedSkip);
    // Set directly, since the view starts out as inactive and Switch(false) would change nothing.
    _camera->SetActive(false);
    _parent->SetActive(false);
}

void FloraRotationAnimationController::ShowWithData(const Payload& my_object) {
    const auto* data = my_object.As<FloraRotationAnimationData>();
    if (!data)
        return;
    // Opening resets the panel, so this comes before the lock and the additional text. If the view
    // is already open, the call does nothing, and the particle effect stays as it was.
    SetActive(true, data->show_particle_effect);
    FloraData* first = data->flora_data ? data->flora_data : GetFloraData();
    Manner manner{.is_blackout = data->is_discovery, .show_content = data->show_flora_text};
    if (data->show_maturity_process) {
        // In a loop the growth has to fit each plant's turn, not the whole showing: turns of 20
        // seconds give 14 of growth.
        const float seconds = data->loops ? data->loop_duration : data->duration;
        manner.maturity_duration = std::isfinite(seconds) ? kGrowingPart * seconds : kEndlessGrowth;
    }
    // Otherwise the loop of an earlier request would soon replace a plant that is shown alone.
    _new_flora_routine.Stop();
    if (data->loops)
        StartFloraLoop(data->loop_duration, manner, data->flora_datas, first);
    else
        ShowFlora(first, manner);
    _panel->SetLocked(data->lock_interaction);
    _panel->ShowAdditionalText(data->additional_text);
    // A discovery waits for the player, whatever duration was asked for.
    CloseAfter(data->is_discovery ? INFINITY : data->duration, data->on_complete);
}

void FloraRotationAnimationController::ShowRandomScreensaver(bool force) {
    if (is_active() && !force) {
        Log::Warning(name() + " is already active", this);
        return;
    }
    // Those who waited for the interrupted showing are dropped and don't hear of its end.
    _on_complete.Clear();
    SetActive(true, false);
    StartFloraLoop(kScreensaverTurn, {.show_content = true}, _discovered_flora, nullptr);
}

void FloraRotationAnimationController::ShowDiscoveryWithDataTest() {
    ShowWithData(
        FloraRotationAnimationData::Builder().WithSpecificFlora(_valid_flora->Value().front()).IsDiscovery().Build());
}

void FloraRotationAnimationController::Hide() {
    _on_complete.Clear();
    Close();
}

void FloraRotationAnimationController::SetActive(bool active, bool show_particle_effect) {
    if (!Switch(active))
        return;
    if (active) {
        _parent->SetActive(true);
        if (show_particle_effect)
            _pedt_flora_wild->SpawnParticleEffect(_parent);
        RotateObject();
    } else {
        // Comes before the rotation is killed, because stopping a reveal starts the slow turn
        // again.
        StopReveal();
        _rotation_tween.Kill();
        _pedt_flora_wild->ReturnParticleEffect(_parent, false);
        ReturnPreviousModel();
        _parent->SetActive(false);
    }
    _panel->SetActive(active);
}

// --- What stands on the pedestal

FloraData* FloraRotationAnimationController::GetFloraData() const {
    // The discovered kinds are those that StartFloraLoop last gathered. Without them the first
    // valid kind is shown, so there must be one.
    return _discovered_flora.empty() ? _valid_flora->Value().front() : AnyOf(_discovered_flora);
}

std::vector<FloraData*> FloraRotationAnimationController::GetDiscoveredFlora() const {
    std::vector<FloraData*> kinds = _valid_flora->Value();
    std::erase_if(kinds, [](const FloraData* kind) { return !kind->Discovered(); });
    return kinds;
}

void FloraRotationAnimationController::StartFloraLoop(float loop_duration, Manner manner,
                                                      std::vector<FloraData*> flora_datas, FloraData* starting_flora) {
    _new_flora_routine.Stop();
    if (flora_datas.empty())
        flora_datas = _discovered_flora = GetDiscoveredFlora();
    // With nothing discovered, the first valid kind is shown and no loop starts.
    if (flora_datas.empty())
        return ShowFlora(_valid_flora->Value().front(), manner);
    ShowFlora(starting_flora ? starting_flora : AnyOf(flora_datas), manner);
    // The routine keeps its own copies of the list and the manner. Each draw is independent, so
    // the same kind may come up twice running.
    _new_flora_routine =
        RoutineHelpers::DoEvery(this, loop_duration, [=, this] { ShowFlora(AnyOf(flora_datas), manner); });
}

void FloraRotationAnimationController::ShowFlora(FloraData* flora_data, Manner manner) {
    StopReveal();
    ReturnPreviousModel();
    _flora_to_discover = flora_data;
    const bool grows = manner.maturity_duration > 0;
    _curr_model = ObjectPoolerDispatcher::GetPooler(flora_data->GetModel())->Get(_parent.get());
    _curr_model->SetLocalScale(GetScale(*flora_data, grows ? 0 : 1));
    // A growing plant hides its blossom until the scale tween completes.
    ShowBlossom(!grows);
    _curr_model->SetActive(true);
    if (grows)
        _maturity_tween = Tweens::Scale(*_curr_model, GetScale(*flora_data, 1), double(manner.maturity_duration))
                              .OnComplete(this, &FloraRotationAnimationController::ShowBlossom, true);

    _panel->SetTapTextActive(manner.is_blackout, manner.is_blackout ? kTapTextFade : 0);
    _panel->SetDiscoverButtonActive(manner.is_blackout);
    _panel->SetSkipButtonActive(manner.is_blackout);
    _panel->SetCloseButtonActive(!manner.is_blackout);
    _panel->SetContentActive(!manner.is_blackout && manner.show_content);
    _panel->UpdateContent(flora_data);
    if (manner.is_blackout)
        SetMaterialBlackout();
    _flora_rotation_animation_active->SetValue(true);
}

void FloraRotationAnimationController::ShowBlossom(bool is_mature) {
    if (auto* looks = _curr_model->GetBelow<FloraModelController>(true))
        looks->SetActive(is_mature);
}

// The garden takes its plants from the same pools.
void FloraRotationAnimationController::ReturnPreviousModel() {
    // A growth still running would go on scaling a plant that may already stand in the garden.
    // Materials and scale are put back for the same reason.
    _maturity_tween.Kill();
    RevertSharedMaterials();
    if (SceneObject* model = std::exchange(_curr_model, nullptr)) {
        model->SetLocalScale(Vec3(1));
        model->Get<PooledObjectController>()->Return();
    }
}

// Maturity is halved, so a plant full-grown here stands midway between its two scales: from 0.2 to
// 1.0, maturity 0 gives 0.2 and maturity 1 gives 0.6.
Vec3 FloraRotationAnimationController::GetScale(const FloraData& flora_data, float maturity) {
    return glm::mix(flora_data.start_scale(), flora_data.scale(), maturity / 2);
}

void FloraRotationAnimationController::RotateObject() {
    _rotation_tween.Kill();
    // Half a turn in 30 seconds, each loop adding to the last, makes a full turn every minute
    // without a jump.
    _rotation_tween = Tweens::Turn(*_parent, {0, 180, 0}, 30).Eased(Ease::kLinear).Loops(kEndless, Loop::kAdd);
}

// --- The reveal

void FloraRotationAnimationController::SetMaterialBlackout() {
    for (MeshRenderer* renderer : _curr_model->GetAllBelow<MeshRenderer>(true)) {
        if (!_shared_material) {
            // A copy, because blackening the material itself would darken every plant that shares
            // it. All renderers get this one copy, so a single tint can light up the whole
            // silhouette.
            _shared_material = renderer->shared_material()->Copy();
            _shared_material->SetColor({0, 0, 0, 1});
        }
        _reverting_material_dict.emplace_back(renderer, renderer->shared_material());
        renderer->SetMaterial(_shared_material);
    }
}

void FloraRotationAnimationController::RevertSharedMaterials() {
    // Taking the list out leaves it empty, so a second call changes no renderer. Renderers that
    // are gone by now are skipped.
    for (auto& [renderer, material] : std::exchange(_reverting_material_dict, {}))
        if (renderer)
            renderer->SetMaterial(material);
    _shared_material = nullptr;
}

void FloraRotationAnimationController::HandlePlayerTappedDiscover() {
    _panel->SetDiscoverButtonActive(false);
    _panel->SetCloseButtonActive(false);
    _panel->SetSkipButtonActive(true);
    _panel->SetTapTextActive(false, 0);
    // The reveal turns the same pedestal, and the two tweens would fight over it.
    _rotation_tween.Kill();

    Sequence reveal;
    // 2880 degrees are eight full turns, so the pedestal ends as it began. The tint runs from 3 to
    // 3.9 seconds, before DiscoverFlora puts the plant's own materials back at 4.5.
    reveal.Insert(0, Tweens::Turn(*_parent, {0, 2880, 0}, 4).Eased(Ease::kInOutExpo));
    reveal.Insert(2, Tweens::PunchScale(*_parent, {0.25f, 0.5f, 0.1f}, 2, 2, 1));
    reveal.CallAt(2.5, this, &FloraRotationAnimationController::ShowDiscoveryEffect);
    if (_shared_material)
        reveal.Insert(3, Tweens::Tint(*_shared_material, Color(), 0.9));
    reveal.CallAt(4.5, this, &FloraRotationAnimationController::DiscoverFlora);
    reveal.Insert(4.5, Tweens::PunchScale(*_parent, {0.1f, 0.25f, 0.05f}, 1, 2, 1));
    _animation_sequence = reveal.OnComplete(this, &FloraRotationAnimationController::RotateObject);
}

void FloraRotationAnimationController::ShowDiscoveryEffect() {
    _pedt_flora_discovery->SpawnParticleEffect(_parent);
    _pedt_animation_discovery->SpawnParticleEffect(_parent);
}

// Perhaps in the middle of a punch.
void FloraRotationAnimationController::StopReveal() {
    // Without a reveal the slow turn is left alone. A killed one leaves the scale wherever the
    // punch had it, and its OnComplete can't be relied on to resume the turn, so both are done
    // here.
    if (!_animation_sequence.IsAlive())
        return;
    _animation_sequence.Kill();
    _parent->SetLocalScale(Vec3(1));
    RotateObject();
}

// Works before the reveal as well as during it: StopReveal then finds nothing to stop, and
// DiscoverFlora sets the final state either way.
void FloraRotationAnimationController::HandlePlayerTappedSkip() {
    StopReveal();
    _panel->SetTapTextActive(false, 0);
    DiscoverFlora();
}

void FloraRotationAnimationController::DiscoverFlora() {
    RevertSharedMaterials();
    _panel->UpdateContent(_flora_to_discover);
    _panel->SetContentActive(true);
    _pedt_flora_discovery->ReturnParticleEffect(_parent, false);
    _pedt_animation_discovery->ReturnParticleEffect(_parent, false);
    _panel->SetCloseButtonActive(true);
    _panel->SetDiscoverButtonActive(false);
    _panel->SetSkipButtonActive(false);
    _panel->SetTapTextActive(true, kTapTextFade);
}

// --- A pop in the garden

void FloraDiscoveryAnimationManager::Started() {
    _animation_object_pooler = ObjectPoolerDispatcher::GetPooler(_model);
    _animation_object_pooler->Setup(_model, &object());
}

void FloraDiscoveryAnimationManager::SpawnAnimation(const Payload& spawn_data) {
    const auto* pop = spawn_data.As<DiscoveryPop>();
    if (!pop)
        return;
    SceneObject* model = _animation_object_pooler->Get(pop->position);
    // The last use shrank this pooled model to 0.
    model->SetLocalScale(Vec3(1));
    model->SetActive(true);
    // A duration of 1 second makes a pop of 1.25: the model swells to 5, shrinks to nothing in the
    // last quarter and returns itself to the pool.
    Sequence()
        .Append(Tweens::Scale(*model, 5, double(pop->duration)))
        .Append(Tweens::Scale(*model, 0, 0.25))
        .OnComplete(model->Get<PooledObjectController>(), &PooledObjectController::Return);
}

/*
 * Carries a tutorial arrow from the start of a step to its end. A target controller waits until
 * its step starts, sits out the delay, then raises an event for its own object or hands over to a
 * finder, which raises one for each matching thing. HandOutArrow turns such a payload into a
 * pooled arrow, which listens for the step's exit and then gives itself back through the callback
 * it was handed. ArrowTarget is a separate path: it sends only a position and rotation, and later
 * a dismissal. Listeners are added and removed in pairs, guarded by flags such as
 * _registered_actions and _is_active.
 */
#include "tutorial/tutorial_arrows.h"

#include "buildings/buildable_object.h"
#include "engine/canvas/button.h"
#include "flora/kinds/catalogue.h"
#include "flora/plants/flora_controller.h"
#include "flora/plants/flora_list.h"
#include "framework/event_channels.h"
#include "framework/routines.h"
#include "inventory/loot_pickups.h"
#include "persistence/execution_states.h"
#include "tutorial/tutorial_state.h"
#include "ui/widgets/repeated_animations.h"
#include "ui/widgets/touch_helpers.h"

namespace {

void HandOutArrow(ObjectPooler& pool, const Payload& payload, Callback<SceneObject*> return_function) {
    const auto* data = payload.As<BouncingArrowData>();
    // A payload of another type, or one whose target is gone, takes no arrow from the pool.
    if (!data || !data->transform)
        return;
    auto* arrow = pool.Get<BouncingArrow>();
    // Waking comes before Setup, while _is_active is still false from the last dismissal. The
    // other way round, Enabled would take the arrow for a stale one and dismiss it.
    arrow->object().SetActive(true);
    arrow->Setup(*data, std::move(return_function));
    arrow->Show();
}

}  // namespace

// --- When an arrow shows

void BouncingArrowTargetData::Fields(FieldList& field) {
    field("state_to_trigger_on", state_to_trigger_on);
    field("offset_from_center", offset_from_center);
    field("arrow_rotation", arrow_rotation);
    field("delay_to_show", delay_to_show);
}

void BouncingArrowFloraTargetData::Fields(FieldList& field) {
    // The shared settings are listed by the base; without this call the step, offset, rotation and
    // delay would be missing here.
    BouncingArrowTargetData::Fields(field);
    field("flora_data", flora_data);
    field("mature_only", mature_only);
}

void BouncingArrowLootTargetData::Fields(FieldList& field) {
    BouncingArrowTargetData::Fields(field);
    field("loot_data", loot_data);
}

void BouncingArrowBuildableObjectTargetData::Fields(FieldList& field) {
    BouncingArrowTargetData::Fields(field);
    field("building_type", building_type);
}

// --- Targets

void BouncingArrowTargetController::Setup(BouncingArrowTargetData* data, Callback<BouncingArrowTargetData*> action) {
    _data = data;
    _action = std::move(action);
}

void BouncingArrowTargetController::Started() {
    // Register reads the flags and the list of live steps, so it waits until the execution state
    // reports that they are complete.
    _execution_state->HasCompleted(name(), {this, &BouncingArrowTargetController::Register});
}

void BouncingArrowTargetController::Register() {
    TutorialStateData* step = _data ? _data->state_to_trigger_on : nullptr;
    if (!step || _shared_active_states->value.Count() == 0)
        return;
    // The step is already running, so its start event has passed and waiting for it would be in
    // vain. Nothing is subscribed here, and _registered_actions stays false.
    if (_shared_active_states->value.Contains(step) && step->has_started && !step->has_completed)
        return SetupArrow();
    // A finished step needs no arrow. A key that isn't found counts as unfinished, and the target
    // goes on to subscribe.
    if (const bool* is_done = _shared_state_status->Value().Find(step->key); is_done && *is_done)
        return;
    step->OnStateStart.Add(this, &BouncingArrowTargetController::SetupArrow);
    _registered_actions = true;
}

void BouncingArrowTargetController::Destroyed() {
    _execution_state->on_complete.Remove(this, &BouncingArrowTargetController::Register);
    // The flag also vouches for _data and its step, since Register sets it only after checking
    // both.
    if (_registered_actions)
        _data->state_to_trigger_on->OnStateStart.Remove(this, &BouncingArrowTargetController::SetupArrow);
}

void BouncingArrowTargetController::SetupArrow() {
    if (_data->delay_to_show > 0)
        RoutineHelpers::DoAfterDelay(this, _data->delay_to_show, [this] { AskForArrow(); });
    else
        AskForArrow();
}

void BouncingArrowTargetController::AskForArrow() {
    if (_data->state_to_trigger_on->has_completed)
        return;  // during the delay: nothing would take an arrow on the screen away again
    // With an action, as a finder sets, the search for things to point at happens now and not when
    // the target registered.
    if (_action)
        _action(_data);
    else
        _show_arrow->Raise(name(), BouncingArrowData{_data, object()});
}

void BouncingArrowFinder::Started() {
    for (BouncingArrowTargetData* data : _target_data) {
        auto* target = _object_pooler->Get<BouncingArrowTargetController>();
        // Data and action are set before the target wakes, so that its start finds them in place.
        target->Setup(data, {this, &BouncingArrowFinder::Spawn});
        target->object().SetActive(true);
    }
}

void BouncingArrowFinder::Spawn(BouncingArrowTargetData* data) {
    // The search runs once per call: two matches raise two events, none raises nothing, and a
    // thing that appears later gets no arrow from this call.
    for (SceneObject* found : Find(data))
        _show_arrow->Raise(name(), BouncingArrowData{data, found});
}

// Matches by key and passes over plants that are being removed. With mature_only set, one ripe and
// two young plants of the kind give one result; without it, three.
std::vector<SceneObject*> BouncingArrowFloraManager::Find(const BouncingArrowTargetData* data) const {
    std::vector<SceneObject*> found;
    if (auto* wanted = dynamic_cast<const BouncingArrowFloraTargetData*>(data))
        for (FloraController* plant : _active_flora_controllers->value)  // wild ones too
            if (plant && !plant->is_removing && plant->flora_data->key == wanted->flora_data->key &&
                (!wanted->mature_only || plant->IsMature()))
                found.push_back(&plant->object());
    return found;
}

std::vector<SceneObject*> BouncingArrowLootManager::Find(const BouncingArrowTargetData* data) const {
    std::vector<SceneObject*> found;
    if (auto* wanted = dynamic_cast<const BouncingArrowLootTargetData*>(data))
        for (LootController* loot : _shared_loot_controllers->GetActiveControllersOfType(wanted->loot_data))
            found.push_back(&loot->object());
    return found;
}

std::vector<SceneObject*> BouncingArrowBuildableObjectManager::Find(const BouncingArrowTargetData* data) const {
    std::vector<SceneObject*> found;
    if (auto* wanted = dynamic_cast<const BouncingArrowBuildableObjectTargetData*>(data))
        for (BuildableObject* building : _curr_buildable_objects->value)
            if (building && building->building_type->key == wanted->building_type->key)
                found.push_back(&building->object());
    return found;
}

void ArrowTarget::Started() {
    // Without a step nothing is subscribed, and _registered_actions stays false, so Destroyed
    // won't touch the null pointer.
    if (!_state_to_trigger_on)
        return;
    _state_to_trigger_on->OnStateStart.Add(this, &ArrowTarget::SetupArrow);
    _state_to_trigger_on->OnStateExit.Add(this, &ArrowTarget::DismissArrow);
    for (Button* button : _buttons_to_dismiss_on_click)
        button->on_click.Add(this, &ArrowTarget::DismissArrow);
    _registered_actions = true;
}

void ArrowTarget::Destroyed() {
    if (!_registered_actions)
        return;
    _state_to_trigger_on->OnStateStart.Remove(this, &ArrowTarget::SetupArrow);
    _state_to_trigger_on->OnStateExit.Remove(this, &ArrowTarget::DismissArrow);
    for (Button* button : _buttons_to_dismiss_on_click)
        if (button)
            button->on_click.Remove(this, &ArrowTarget::DismissArrow);
}

void ArrowTarget::SetupArrow() {
    _is_active = true;
    // The offset is added to the object's position as it is now: (100, 200, 0) with an offset of
    // (0, 50, 0) gives (100, 250, 0). Later movement isn't followed.
    _show_arrow->Raise(name(), PositionAndRotation{object().position() + _offset_from_center, _arrow_rotation});
}

void ArrowTarget::DismissArrow() {
    // Only the first dismissal after a SetupArrow is raised. A step's exit after a button press
    // would otherwise send a second one, which could hit an arrow that another widget has called
    // since.
    if (std::exchange(_is_active, false))
        _dismiss_arrow->Raise(name());
}

// --- Arrows

void BouncingArrow::Setup(const BouncingArrowData& data, Callback<SceneObject*> return_function) {
    // The data must be stored first, because step() below reads the step out of them.
    _bouncing_arrow_data = data;
    _return_function = std::move(return_function);
    object().SetParent(data.transform);
    step().OnStateExit.Add(this, &BouncingArrow::DismissArrow);
    _is_active = true;
}

void BouncingArrow::Show() {
    const BouncingArrowTargetData& data = *_bouncing_arrow_data.data;
    // An object with a Rectangle is placed by its anchor in two dimensions, and any other by its
    // local position. Both are relative to the parent that Setup gave it, so Show must come after
    // Setup.
    if (Rectangle* place = Rectangle::Of(object()))
        place->SetAnchoredPosition(Vec2(data.offset_from_center));
    else
        object().SetLocalPosition(data.offset_from_center);
    _pointer->SetLocalEuler(data.arrow_rotation);
    Animate();
}

void BouncingArrow::DismissArrow() {
    // Several paths can lead here, such as the step's exit and the delayed checks; the flag keeps
    // the arrow from being returned twice.
    if (!std::exchange(_is_active, false))
        return;
    animations().CancelAnimation();
    // Ends delayed checks that are still pending, which could otherwise dismiss the arrow in its
    // next use.
    StopAllRoutines();
    // Must happen while the data still name this step; after the next Setup, step() would give
    // another one and this listener would remain.
    step().OnStateExit.Remove(this, &BouncingArrow::DismissArrow);
    _return_function(&object());
}

void BouncingArrow::BounceAfterDelay() {
    if (_is_active)
        animations().BounceAfterDelay();
}

void BouncingArrowController::Setup(const BouncingArrowData& data, Callback<SceneObject*> return_function) {
    BouncingArrow::Setup(data, std::move(return_function));
    // The step may have ended before Setup began to listen for its exit. This second look, 0.1
    // seconds later, catches that case.
    RoutineHelpers::DoAfterDelay(this, 0.1f, [this] {
        if (step().has_completed)
            DismissArrow();
    });
}

// It went into a pool with what it pointed at, which is another thing now.
void BouncingArrowController::Enabled() {
    // After a normal dismissal the flag is false, so an arrow freshly taken from the pool passes
    // by here.
    if (_is_active)
        RoutineHelpers::DoAfterDelay(this, 0, [this] { DismissArrow(); });
}

RepeatedAnimations& BouncingArrowController::animations() const {
    return *_object_animations;
}

void BouncingArrowController::Animate() {
    _object_animations->BounceAndRotate();
}

RepeatedAnimations& BouncingArrowControllerUI::animations() const {
    return *_button_animations;
}

void BouncingArrowControllerUI::Animate() {
    _button_animations->Bounce();
}

void BouncingArrowManager::ShowArrowWorldSpace(const Payload& bouncing_arrow_data) {
    // The callback leads to this manager's own DismissArrow, so the arrow goes back to the pool it
    // came from.
    HandOutArrow(*_object_pooler, bouncing_arrow_data, {this, &BouncingArrowManager::DismissArrow});
}

void BouncingArrowManagerUI::ShowArrowScreenSpace(const Payload& bouncing_arrow_data) {
    HandOutArrow(*_object_pooler_ui, bouncing_arrow_data, {this, &BouncingArrowManagerUI::DismissArrow});
}

ASSET_CLASS(BouncingArrowTargetData);
ASSET_CLASS(BouncingArrowFloraTargetData);
ASSET_CLASS(BouncingArrowLootTargetData);
ASSET_CLASS(BouncingArrowBuildableObjectTargetData);

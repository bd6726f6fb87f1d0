/*
 * Decides what a tap or press does. The router's Route gathers candidates from the handlers whose
 * objects are active, then runs the first automatic one, or else the front one, or raises the menu
 * channel with all of them. Handlers look up their action by the current interaction mode, a
 * shared object that is read at the moment of asking, so the same tap can mean something else
 * after a mode change.
 */
#include "input/tap_routing.h"

#include "framework/event_channels.h"
#include "framework/shared_collections.h"
#include "tutorial/tutorial_state.h"
#include "worlds/worlds.h"

const InteractionModeAction* InteractionModeActions::GetInteractionModeAction() const {
    // With two entries for one mode, the earlier one wins. The result points into the vector, so
    // it is good only until the next AddAction; GetAction copies the entry for that reason.
    auto found = std::ranges::find(_interaction_mode_actions, _current_interaction_mode->value,
                                   &InteractionModeAction::interaction_mode);
    return found == _interaction_mode_actions.end() ? nullptr : &*found;
}

bool InteractionModeActions::HasActionForMode(InteractionModeType type) const {
    return std::ranges::any_of(_interaction_mode_actions, [&](const InteractionModeAction& action) {
        return action.interaction_mode == _current_interaction_mode->value && action.type == type;
    });
}

bool TapHandler::IsAllowedByTutorialState() const {
    // The world is read only when a tutorial state is set, so a handler without one needs no world
    // container.
    return !_allow_after_tutorial_state ||
           !_world_container->Value()->gameplay_data->restrict_actions_based_on_tutorial ||
           _allow_after_tutorial_state->has_completed;
}

void TapHandler::Announce(const Payload& tapped, const InteractionModeAction& action) const {
    if (action.game_event_data)
        action.game_event_data->Raise(name(), tapped);
}

void UntypedSceneObjectInteractionManager::Set(const Payload& tapped) {
    auto* tapped_object = tapped.As<SceneObject>();
    if (!tapped_object)
        return;
    // Comes before the lookup, so a tap on an object clears the old selection even in a mode
    // without an action.
    HandleObjectDeselected();
    if (const InteractionModeAction* action = GetInteractionModeAction())
        HandleObjectTapped(*tapped_object, *action);
}

void UntypedSceneObjectInteractionManager::MouseButtonDown(const Payload& pressed) {
    const InteractionModeAction* action = GetInteractionModeAction();
    if (auto* pressed_object = pressed.As<SceneObject>(); pressed_object && action)
        HandleObjectPressed(*pressed_object, *action);
}

// --- The router

void InputInteractionManager::Route(InteractionModeType type) {
    TappedObjects objects = _shared_game_object_list->value.GetList();
    // Works on a copy, so the shared list keeps its entries.
    std::erase_if(objects, [](SceneObject* tapped) { return !tapped || !tapped->awake(); });  // gone since the press
    std::vector<InteractionData> candidates;
    for (ScriptInteractionManager* handler : _interaction_mode_managers)
        if (handler->object().active())
            std::ranges::move(handler->GetInteractionData(objects, type), std::back_inserter(candidates));

    // Runs without the Deselect below, and the first in handler order wins.
    if (auto automatic = std::ranges::find(candidates, true, &InteractionData::auto_interact);
        automatic != candidates.end())
        return automatic->action();
    if (candidates.empty())
        return;
    // Must come before the action, which may select something new that a later Deselect would
    // clear again.
    Deselect();
    if (candidates.size() > 1 && _current_interaction_mode->value->allow_multi_interact)
        _show_interaction_menu->Raise(name(), candidates);
    else
        candidates.front().action();
}

void InputInteractionManager::PressAll() {
    // Goes over a copy, so a handler may change the shared list meanwhile.
    for (SceneObject* pressed : TappedObjects(_shared_game_object_list->value.GetList()))
        MouseButtonDown(pressed);
}

void InputInteractionManager::Set(const Payload& tapped) {
    for (ScriptInteractionManager* handler : _interaction_mode_managers)
        handler->Set(tapped);
}

void InputInteractionManager::MouseButtonDown(const Payload& pressed) {
    for (ScriptInteractionManager* handler : _interaction_mode_managers)
        handler->MouseButtonDown(pressed);
}

void InputInteractionManager::Deselect() {
    for (ScriptInteractionManager* handler : _interaction_mode_managers)
        handler->Deselect();
}

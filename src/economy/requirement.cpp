/*
 * Gives names, icons and amounts to the things that counts refer to, and describes their fields
 * for files. The kind of requirement decides where its name comes from: its currency, a
 * translation, or a display_name in the file. Code that holds a plain Requirement finds the kind
 * by dynamic_cast, as CurrencyOf and SetupListener do, and gets an empty result for a kind that
 * does not fit. The Fields methods of derived kinds call their base first, so an entry carries the
 * shared fields as well as its own.
 */
#include "economy/requirement.h"

#include <cmath>

#include "economy/currency.h"
#include "economy/idle_attribute.h"
#include "engine/core/format.h"
#include "engine/render/sprite.h"
#include "framework/event_channels.h"
#include "framework/game_events_manager.h"
#include "ui/texts/translations.h"

void RequirementType::Fields(FieldList& field) {
    field("display_name", display_name);
    field("order", order);
}

std::string Requirement::GetOutputString() const {
    return Format("{0} {1}", this, type);
}

void Requirement::Fields(FieldList& field) {
    field.Optional("type", type);
    field.Optional("action_text", action_text);
    field.Optional("icon", icon);
}

std::string RequirementCount::GetOutputString() const {
    // The requirement must be set: it is followed without a test, as in DisplayName and type.
    return Format("{0} {1}", requirement->GetOutputString(), count);
}

void RequirementCount::Items(FieldList& item) {
    // Position gives the meaning here, not a name, so the requirement has to stay before the
    // count.
    item(requirement);
    item(count);
}

float AmountOfCount(float count, bool is_exponent) {
    // Rounding comes after the power: with is_exponent a count of 2.5 gives 316.23 and so 316, and
    // -1 gives 0.1 and so 0. Without it 2.5 gives 2 and 3.5 gives 4.
    return std::nearbyint(is_exponent ? std::pow(10.0f, count) : count);
}

std::string RequirementCurrency::GetName() const {
    return _currency->type->GetName();
}

Sprite* RequirementCurrency::Icon() const {
    return _currency->type->icon;
}

void RequirementCurrency::Fields(FieldList& field) {
    Requirement::Fields(field);
    field("_currency", _currency);
    field("_use_exponential", _use_exponential);
}

Currency* CurrencyOf(Requirement* requirement) {
    // The cast gives null for a null requirement too, so callers need not test first.
    auto* money = dynamic_cast<RequirementCurrency*>(requirement);
    return money ? money->currency() : nullptr;
}

void NamedRequirement::Fields(FieldList& field) {
    Requirement::Fields(field);
    field("display_name", display_name);
}

void RequirementGameEvent::Fields(FieldList& field) {
    NamedRequirement::Fields(field);
    field("game_event", game_event);
}

void RequirementGameEventData::Fields(FieldList& field) {
    NamedRequirement::Fields(field);
    field("game_event_data", game_event_data);
}

void RequirementGameEventString::Fields(FieldList& field) {
    NamedRequirement::Fields(field);
    field("game_event_string", game_event_string);
}

Callback<> GameEventListenerExtensions::SetupListener(const Requirement* requirement, Callback<> on_triggered) {
    // The three kinds are siblings under NamedRequirement, so at most one cast succeeds and the
    // order of the tests is free.
    if (auto* plain = dynamic_cast<const RequirementGameEvent*>(requirement))
        return SetupGameEventListener(plain->game_event, on_triggered);
    if (auto* text = dynamic_cast<const RequirementGameEventString*>(requirement))
        return SetupGameEventStringListener(text->game_event_string, on_triggered);
    if (auto* data = dynamic_cast<const RequirementGameEventData*>(requirement))
        return SetupGameEventDataListener(data->game_event_data, on_triggered);
    // A null requirement ends up here as well.
    return {};
}

void RequirementIdleAttribute::Fields(FieldList& field) {
    NamedRequirement::Fields(field);
    field("idle_attribute", idle_attribute);
}

std::string RequirementSeconds::GetName() const {
    return TextOr(_td_seconds);
}

void RequirementSeconds::Fields(FieldList& field) {
    Requirement::Fields(field);
    field("seconds", seconds);
    field.Optional("_td_seconds", _td_seconds);
}

std::string RequirementGridIndex::GetName() const {
    return TextOr(_td_map);
}

void RequirementGridIndex::Fields(FieldList& field) {
    Requirement::Fields(field);
    field("_td_map", _td_map);
}

std::string RequirementMisc::GetName() const {
    return TextOr(_td_name, "?");
}

void RequirementMisc::Fields(FieldList& field) {
    Requirement::Fields(field);
    field.Optional("_td_name", _td_name);
}

// NamedRequirement has no entry: it is just the shared base of four kinds in this list.
ASSET_CLASS(RequirementType);
ASSET_CLASS(Requirement);
ASSET_CLASS(RequirementDatas);
ASSET_CLASS(Requirements);
ASSET_CLASS(RequirementCurrency);
ASSET_CLASS(RequirementGameEvent);
ASSET_CLASS(RequirementGameEventData);
ASSET_CLASS(RequirementGameEventString);
ASSET_CLASS(RequirementIdleAttribute);
ASSET_CLASS(RequirementSeconds);
ASSET_CLASS(RequirementGridIndex);
ASSET_CLASS(RequirementMisc);

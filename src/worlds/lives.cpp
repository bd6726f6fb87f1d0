/*
 * Keeps the count of lives in a shared value and tells the rest of the game through events when
 * some are lost; Set raises none of them itself.
 */
#include "worlds/lives.h"

#include "economy/currency.h"
#include "engine/core/log.h"
#include "framework/event_channels.h"

void Lives::Set(int n_value) {
    value->SetValue(n_value);
}

void Lives::Reduce(int num, Vec3 position) {
    const int left = value->Value() - num;
    Log::Message(Format("Lives Lost: {0} - {1} = {2}", value->Value(), num, left), this);
    // Stored before the events, so listeners read the new count. It may fall below zero: 2 - 3
    // leaves -1, which also raises out_of_lives.
    value->SetValue(left);
    life_lost->Raise(name());
    _lives_to_remove->Raise(name(), CurrencyPairing{_type, float(num), position});
    if (value->Value() <= 0)
        out_of_lives->Raise(name());
}

void Lives::Fields(FieldList& field) {
    field("value", value);
    field("life_lost", life_lost);
    field("out_of_lives", out_of_lives);
    field("_lives_to_remove", _lives_to_remove);
    field("_type", _type);
}

ASSET_CLASS(Lives);

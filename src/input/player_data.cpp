/*
 * Names the player asset's fields, the queue being optional, and registers both asset classes.
 */
#include "input/player_data.h"

void PlayerData::Fields(FieldList& field) {
    field("level", level);
    field("currencies", currencies);
    field.Optional("currency_gained_from_enemies", currency_gained_from_enemies);
}

ASSET_CLASS(PlayerData);
ASSET_CLASS(SharedCurrencyQueue);

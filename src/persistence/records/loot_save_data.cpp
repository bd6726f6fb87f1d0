/*
 * Lists the key, optional position and count of loot.
 */
#include "persistence/records/loot_save_data.h"

void LootSaveData::Fields(FieldList& field) {
    field("loot_data_key", loot_data_key);
    field("position", position);
    field("count", count);
}

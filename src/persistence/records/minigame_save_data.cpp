/*
 * Lists a waiting minigame's key and its remaining time.
 */
#include "persistence/records/minigame_save_data.h"

void MinigameSaveData::Fields(FieldList& field) {
    field("time_remaining", time_remaining);
    field("minigame_key", minigame_key);
}
